/*
 * Builds one tax file from a tree of records and writes it block by block. New records hang under
 * the last record of their parent type, and blocks keep the order in which their first record
 * came. Writing moves through phases: `IniciaGeracao` checks dates and name, `WriteBloco` writes
 * and frees records, and block 9 closes what is left, adds the totals and commits. `usos_` ties
 * both halves together, holding for each type its last record, its fields in force and its count
 * of lines. A failure while blocks are being written discards the output, and the object then
 * refuses to go on.
 */
#include "sped_arquivo.h"

#include <QScopeGuard>
#include <numeric>

#include "platform/base/caminhos.h"

namespace sped {

namespace {

// 1 July 2012 becomes 20120701, so comparing the numbers compares the dates, in the form that
// `desde(20120701)` takes.
int comoNumero(QDate dia) { return dia.year() * 10000 + dia.month() * 100 + dia.day(); }

// Texts and whole numbers swap their size, the other forms their decimals. The field comes by
// value, so the description shared through `Tipo` keeps the current measure.
Campo naMedidaAntiga(Campo campo) {
    (campo.forma == Forma::Texto || campo.forma == Forma::Inteiro ? campo.tamanho : campo.casas) = campo.medidaAntes;
    return campo;
}

qint64 soma(auto inicio, auto fim) {
    return std::accumulate(inicio, fim, qint64(0), [](qint64 total, const auto& contagem) { return total + contagem.second; });
}

}  // namespace

TFiscSPED::TFiscSPED() : Path(pastaDoPrograma()) {}

// The tree

TFiscSPED::Uso& TFiscSPED::uso(const Tipo& tipo) {
    // Indexes are given out for the whole program, so growing may leave entries for types that
    // this file has not used. Their `tipo` stays null, and loops over `usos_` must allow for that.
    if (tipo.indice >= usos_.size()) usos_.resize(tipo.indice + 1);
    return usos_[tipo.indice];
}

std::vector<TFiscSPED::Bloco>::iterator TFiscSPED::bloco(char letra) { return std::ranges::find(blocos_, letra, &Bloco::letra); }

// The last record of a type counts only while it hangs under the last record of each level above.
Registro* TFiscSPED::ultimoDe(const Tipo& tipo) {
    Registro* ultimo = uso(tipo).ultimo;
    // The check climbs to the root. After a second C100, the last C190 still hangs under the first
    // one, so there is no current C190 until a new one is made.
    return ultimo && (!tipo.pai || ultimo->pai_ == ultimoDe(*tipo.pai)) ? ultimo : nullptr;
}

Registro& TFiscSPED::existente(const Tipo& tipo) {
    Registro* registro = ultimoDe(tipo);
    if (!registro) throw EFiscSPEDException(QString("Não existe nenhum registro %1!").arg(tipo.sigla.texto()));
    return *registro;
}

Registro& TFiscSPED::pendura(const Tipo& tipo, std::unique_ptr<Registro> registro) {
    auto dono = bloco(tipo.sigla.bloco());
    if (dono == blocos_.end()) dono = blocos_.insert(dono, {tipo.sigla.bloco()});
    if (dono->gravado)
        throw EFiscSPEDException(QString("O registro %1 não pode mais ser incluído: seu bloco já foi gravado!").arg(tipo.sigla.texto()));

    // Both refusals come before the record is attached, so a rejected one is simply freed with its
    // `unique_ptr`.
    Registro* pai = tipo.pai ? ultimoDe(*tipo.pai) : nullptr;
    if (tipo.pai && !pai)
        throw EFiscSPEDException(QString("O registro %1 deve ser filho do registro %2, e não existe nenhum %2 pai!")
                                     .arg(tipo.sigla.texto(), tipo.pai->sigla.texto()));
    registro->tipo_ = &tipo;
    registro->pai_ = pai;
    // The list holds pointers, so the record keeps its address when the list grows; `ultimo` and
    // the references handed to callers rely on that.
    Registro& novo = *(pai ? pai->filhos_ : dono->raizes).emplace_back(std::move(registro));
    Uso& usado = uso(tipo);
    usado.tipo = &tipo;
    usado.ultimo = &novo;
    return novo;
}

// The generation

void TFiscSPED::IniciaGeracao() {
    // A repeated call does nothing, which lets `SaveFileTXT` follow earlier passes of
    // `WriteBloco`.
    if (fase_ != Fase::Nova) return;
    if (!DT_INI.isValid()) throw EFiscSPEDException("Informe a data inicial das informações contidas no arquivo!");
    if (!DT_FIN.isValid()) throw EFiscSPEDException("Informe a data final das informações contidas no arquivo!");
    const bool temPasta = Arquivo.contains(u'/') || Arquivo.contains(u'\\');
    if (Arquivo.trimmed().isEmpty() || (!temPasta && Path.trimmed().isEmpty()))
        throw EFiscSPEDException("Caminho ou nome do arquivo não informado!");

    // From here on the checks only warn through `exige`, while the ones above stop the generation.
    // The phase changes at the very end, so after an exception the call can be repeated with
    // corrected data.
    exige(DT_INI.day() == 1, "CHECAGEM INICIAL: A data inicial deve corresponder ao primeiro dia do mês informado!");
    exige(DT_FIN >= DT_INI, "CHECAGEM INICIAL: A data final deve se maior que a data inicial!");
    confereInicio();
    exige(DT_FIN.day() == DT_FIN.daysInMonth(), "CHECAGEM INICIAL: A data final deve corresponder ao último dia do mês informado!");

    NomeArquivo = caminho(temPasta ? Arquivo : Path + u'/' + Arquivo);
    Reset();
    fase_ = Fase::Iniciada;
}

// Must be called before the first record is written: `preparado` asks once per type which fields
// are in force and keeps the answer.
void TFiscSPED::defineLeiaute(qint64 versao, const QString& UF, const QString& perfil) {
    leiaute_ = {int(versao), comoNumero(DT_INI), comoNumero(DT_FIN), UF, perfil};
}

void TFiscSPED::WriteBloco(char letra, bool FechaBloco) {
    if (fase_ == Fase::Concluida) return;
    if (fase_ == Fase::Nova) throw EFiscSPEDException("Métodos \"IniciaGeracao\" não foi executado");
    if (fase_ == Fase::Interrompida) throw EFiscSPEDException("A geração foi interrompida: o arquivo " + NomeArquivo + " não foi gravado.");
    const auto pedido = bloco(letra);
    // Asking for an unknown block throws before the guard below exists, so this mistake does not
    // cancel the file.
    if (pedido == blocos_.end() && letra != '9') throw EFiscSPEDException(QString("Este arquivo não tem o bloco %1!").arg(letra));

    // After a failure some records are missing, and no later call may pass the rest off as a whole file.
    auto seFalhar = qScopeGuard([this] { CancelaGeracao(); });
    blocoPedido_ = letra;
    // Earlier blocks are closed for good; `FechaBloco` applies only to the block asked for. With
    // '9' there is normally no such block in the tree, so the loop closes them all and the totals
    // follow.
    for (auto anterior = blocos_.begin(); anterior != pedido; ++anterior) gravaBloco(*anterior, true);
    if (pedido != blocos_.end())
        gravaBloco(*pedido, FechaBloco);
    else
        encerraArquivo();
    seFalhar.dismiss();
}

void TFiscSPED::SaveFileTXT() {
    IniciaGeracao();
    WriteBloco('9');
}

// A finished file is left alone. In any other phase, even before the start, the object ends up
// interrupted and can write no more.
void TFiscSPED::CancelaGeracao() {
    if (fase_ == Fase::Concluida) return;
    Discard();
    fase_ = Fase::Interrompida;
}

void TFiscSPED::gravaBloco(Bloco& bloco, bool fecha) {
    if (bloco.gravado) return;
    // Writing frees the records, so no "last record" may go on pointing at one.
    for (Uso& usado : usos_)
        if (usado.tipo && usado.tipo->sigla.bloco() == bloco.letra && !usado.tipo->fica) usado.ultimo = nullptr;
    for (const auto& raiz : bloco.raizes) escreve(*raiz, true);

    // The cast relies on the last root being the block's opening record.
    bloco.gravado = fecha || !static_cast<TOpenBlocos&>(*bloco.raizes.back()).comDados();
    if (bloco.gravado) encerraBloco(bloco.letra);
}

void TFiscSPED::encerraBloco(char letra) {
    std::vector<std::pair<QString, qint64>> doBloco;
    for (const Uso& usado : usos_)
        if (usado.linhas > 0 && usado.tipo->sigla.bloco() == letra)
            doBloco.emplace_back(usado.tipo->sigla.texto().toString(), usado.linhas);
    if (doBloco.empty()) return;  // a block that this period does not have

    // `usos_` follows the order of first use in the program, so the types are sorted by their code
    // for record 9900.
    std::ranges::sort(doBloco);
    // The closing record counts itself. With one C001, two C100 and three C190, C990 reports 7,
    // while its own entry for record 9900 stays 1.
    doBloco.emplace_back(QLatin1Char(letra) + QString("990"), 1);
    escreveContagem(doBloco.back().first, soma(doBloco.begin(), doBloco.end()));
    contagens_.insert(contagens_.end(), doBloco.begin(), doBloco.end());
}

void TFiscSPED::encerraArquivo() {
    // One 9900 line per type, plus four for block 9's own types. Ten types so far give 14 lines,
    // and 9990 then reports 17, adding 9001, 9990 and 9999 itself.
    const qint64 tipos = qint64(contagens_.size()) + 4;
    contagens_.insert(contagens_.end(), {{"9001", 1}, {"9900", tipos}, {"9990", 1}, {"9999", 1}});

    escreveContagem("9001", 0);
    for (const auto& [sigla, linhas] : contagens_) {
        LFill(u"9900");
        escreveContagem(sigla, linhas);
    }
    escreveContagem("9990", tipos + 3);
    escreveContagem("9999", soma(contagens_.begin(), contagens_.end()));
    // The phase changes only after `Commit`: should that throw, `CancelaGeracao` must still find
    // an unfinished file, or it would return without discarding.
    Commit();
    fase_ = Fase::Concluida;
}

// The fields gather until `Add`, so a 9900 put in first by the caller yields one line such as
// |9900|C100|2|.
void TFiscSPED::escreveContagem(const QString& sigla, qint64 numero) {
    LFill(sigla);
    LFill(numero);
    Add();
}

// The lines

const TFiscSPED::Uso& TFiscSPED::preparado(const Tipo& tipo) {
    Uso& usado = uso(tipo);
    if (std::exchange(usado.preparado, true)) return usado;
    usado.vale = vale(tipo.vale);
    for (const Campo& campo : tipo.campos)
        if (vale(campo.vale)) usado.campos.push_back(vale(campo.antes) ? naMedidaAntiga(campo) : campo);
    return usado;
}

void TFiscSPED::escreve(Registro& registro, bool primeiroDoTipo) {
    if (registro.estado_ == Registro::Estado::Novo) {
        // Omitted until proven written, so each way out below leaves the right state. Children
        // look at it: under an omitted parent they are omitted too, yet still visited and freed. A
        // record kept from an earlier pass is no longer `Novo`, so only its new children are
        // written.
        registro.estado_ = Registro::Estado::Omitido;
        const Uso& usado = preparado(*registro.tipo_);
        const bool aparece = !registro.pai_ || (registro.pai_->estado_ == Registro::Estado::Escrito && registro.pai_->mostra(registro));
        if (aparece && usado.vale && registro.existe(*this)) {
            if (primeiroDoTipo) registro.lista(*this);
            registro.confere(*this);
            if (escreveLinha(registro, usado.campos)) {
                registro.estado_ = Registro::Estado::Escrito;
                ++uso(*registro.tipo_).linhas;
            }
        }
    }
    if (!registro.filhos_.empty()) escreveFilhos(registro);
}

void TFiscSPED::escreveFilhos(Registro& pai) {
    const auto ordem = [](const std::unique_ptr<Registro>& filho) { return filho->tipo_->ordem; };
    // Groups the children by type in layout order; the stable sort keeps records of one type in
    // the order they were added.
    if (!std::ranges::is_sorted(pai.filhos_, {}, ordem)) std::ranges::stable_sort(pai.filhos_, {}, ordem);

    const Tipo* anterior = nullptr;
    for (auto& filho : pai.filhos_) {
        // True where the type differs from that of the sibling before: types A, A, B give true,
        // false, true. The exchange also leaves this child's type in `anterior` for the next line.
        escreve(*filho, std::exchange(anterior, filho->tipo_) != filho->tipo_);
        if (!anterior->fica) filho.reset();
    }
    // Freed children leave null slots during the loop, since erasing there would upset the
    // iteration.
    std::erase(pai.filhos_, nullptr);
}

bool TFiscSPED::escreveLinha(Registro& registro, const std::vector<Campo>& campos) {
    LFill(registro.REG());
    for (const Campo& campo : campos) escreveCampo(registro, campo);
    if (!aoEscrever) {
        Add();
        return true;
    }

    QString linha = Retira();
    if (!aoEscrever(registro, linha) || linha.isEmpty()) return false;
    Add(linha);
    return true;
}

inline void TFiscSPED::escreveCampo(Registro& registro, const Campo& campo) {
    if (campo.forma == Forma::Texto) {
        const QString& texto = registro.valor<QString>(campo);
        // An empty text with a size goes on to `LFill` to be filled, unless the field is marked
        // `ouVazio`.
        if (texto.isEmpty() && campo.tamanho == 0) return Vazio();
        return campo.ouVazio && QStringView(texto).trimmed().isEmpty() ? Vazio() : LFill(texto, campo.tamanho);
    }
    if (campo.forma == Forma::Data) return LFill(registro.valor<QDate>(campo));

    // Reads the stored number itself, because the field's own accessors turn `Nada` into 0 and an
    // empty field would be written as a zero.
    const qint64 bruto = registro.valor<qint64>(campo);
    if (bruto == Nada::bruto || (bruto == 0 && campo.ouVazio)) return Vazio();
    if (campo.forma == Forma::Inteiro) return LFill(bruto, campo.tamanho);
    if (campo.forma == Forma::Valor) return LFill(PontoFixo{bruto, campo.escala}, campo.tamanho, campo.casas);
    // Left here are `Mascara` and `Decimal`. A raw 123456 held with scale 4 means 12.3456 and is
    // written with `casas` decimals.
    DFill({bruto, campo.escala}, campo.casas);
}

}  // namespace sped
