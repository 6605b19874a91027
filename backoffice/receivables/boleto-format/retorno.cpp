#include "retorno.h"

#include "bancos.h"
#include "layouts.h"
#include "platform/base/digitos.h"
#include "platform/base/texto.h"

namespace receber {
namespace {

// The record of a title; in CNAB 240 its segment T, and the U after it.
struct Registro {
    int linha;
    QString texto, segmentoU = {};

    QStringList le(const Valor& celula) const {
        QStringList partes;
        for (const Trecho& trecho : Trecho::de(celula.texto()))
            partes << (trecho.segmento == u"U" ? segmentoU : texto).mid(trecho.inicio, trecho.tamanho).trimmed();
        return partes;
    }
};

Erro danificado(int linha) { return Erro(QString("O arquivo de retorno está danificado na linha %1.").arg(linha)); }

// Banks end lines either way, cut off closing blanks, and may close the file with 0x1A.
QStringList linhasDe(QByteArray arquivo) {
    arquivo = arquivo.replace('\r', "").trimmed();
    if (arquivo.endsWith('\x1A')) arquivo = arquivo.chopped(1).trimmed();
    if (arquivo.isEmpty()) throw Erro("O arquivo está vazio.");
    if (std::ranges::any_of(arquivo, [](char c) { return uchar(c) < ' ' && c != '\n' && c != '\t'; }))
        throw Erro("O arquivo não é um retorno de cobrança.");
    return de1252(arquivo).split(u'\n');
}

LayoutCnab layoutDoArquivo(const QString& cabecalho, const Cedente& cedente) {
    const bool cnab400 = cabecalho.startsWith("02RETORNO");
    const QString tipoEm240 = !cnab400 && cabecalho.mid(3, 5) == u"00000" ? cabecalho.mid(142, 1) : "";
    if (cabecalho.startsWith("01REMESSA") || cabecalho.startsWith("DCB") || tipoEm240 == u"1")
        throw Erro("O arquivo é uma remessa, não um retorno.");
    if (!cnab400 && tipoEm240 != u"2") throw Erro("O arquivo não é um retorno de cobrança.");
    const QString banco = cabecalho.mid(cnab400 ? 76 : 0, 3), esperado = bancoDeCobranca(cedente.banco).codigo;
    if ((banco == u"353" ? "033" : banco) != esperado)
        throw Erro(QString("O arquivo de retorno é do banco %1, e o cedente selecionado é do banco %2.").arg(banco, esperado));
    return LayoutCnab::exige(cedente, !cnab400);
}

std::vector<Registro> registrosDe(const QStringList& linhas, const LayoutCnab& layout) {
    if (linhas.size() < 2 || linhas.last().mid(layout.cnab240() ? 7 : 0, 1) != u"9") throw Erro("O arquivo de retorno está incompleto.");
    const auto ehSegmento = [&](int i, QChar letra) { return linhas[i].mid(7, 1) == u"3" && linhas[i].mid(13, 1) == letra; };
    std::vector<Registro> registros;
    for (int i = 1; i < linhas.size() - 1; ++i) {
        if (linhas[i].trimmed().size() > layout.tamanho()) throw danificado(i + 1);
        if (!layout.cnab240()) {
            if (linhas[i].startsWith(layout.retorno["record"].texto())) registros.push_back({i + 1, linhas[i]});
        } else if (ehSegmento(i, u'T')) {
            if (!ehSegmento(i + 1, u'U')) throw danificado(i + 1);
            registros.push_back({i + 1, linhas[i], linhas[i + 1]});
        }
    }
    return registros;
}

void confereDono(const Registro& registro, const Valor& celula, const Cedente& c) {
    const QString dado = celula.texto().section(u' ', -1), noArquivo = registro.le(celula).join("");
    const bool porCnpj = dado == u"cnpj";
    const QString nosso = porCnpj ? c.cnpj : dado == u"conta" ? c.conta : c.convenio;
    const QString rotulo = porCnpj ? "Cnpj" : dado == u"conta" ? "Conta" : "Convênio";
    if (semZeros(noArquivo) != semZeros(nosso))
        throw Erro(QString("Arquivo retorno não é do cedente selecionado!\n%1 retorno : %2\n%1 Cedente : %3")
                       .arg(rotulo, porCnpj ? formataCpfCnpj(noArquivo) : noArquivo, nosso));
}

// The bank's fee, which it reports as a title of nobody.
bool ehTarifa(const Registro& registro, const Valor& dono, const Linha& tabela) {
    const QString campos = (registro.le(dono) + registro.le(tabela["sequence"]) + registro.le(tabela["value"])).join("");
    return !campos.isEmpty() && semZeros(campos).isEmpty();
}

Currency quantiaDe(const Registro& registro, const Valor& celula) {
    Currency soma;
    for (const QString& centavos : registro.le(celula)) {
        if (centavos != soDigitos(centavos)) throw danificado(registro.linha);
        soma += Decimal(centavos.toLongLong(), 2);
    }
    return soma;
}

QDate dataDe(const QString& texto) {
    const int ano = texto.mid(4).toInt() + (texto.size() == 6 ? 2000 : 0);
    return texto.size() == 6 || texto.size() == 8 ? QDate(ano, texto.mid(2, 2).toInt(), texto.left(2).toInt()) : QDate();
}

QString sequenciaDe(const Registro& registro, const Linha& tabela) {
    const QString campo = registro.le(tabela["sequence"]).join(""), dentro = tabela["within"].texto();
    if (dentro.isEmpty()) return campo;
    const Trecho trecho = Trecho::de(dentro).front();
    return campo.right(dentro.section(u' ', 0, 0).toInt()).mid(trecho.inicio, trecho.tamanho);
}

Ocorrencia ocorrenciaDe(const Registro& registro, const Linha& tabela) {
    static const std::pair<const char*, QString> descricoes[] = {{"confirmed", "Entrada confirmada"}, {"rejected", "Entrada rejeitada"},
        {"settled", "Liquidação"}, {"partial", "Liquidação parcial"}, {"written_off", "Baixa"}};
    const QString codigo = registro.le(tabela["occurrence"]).join("");
    if (codigo.isEmpty()) throw danificado(registro.linha);
    const auto estaEm = [&](const char* coluna) { return tabela[coluna].texto().split(u' ').contains(codigo); };
    Ocorrencia ocorrencia{sequenciaDe(registro, tabela), "Ocorrência " + codigo, estaEm("settled"),
        estaEm("rejected") || estaEm("written_off"), dataDe(registro.le(tabela["date"]).join("")), quantiaDe(registro, tabela["value"]),
        quantiaDe(registro, tabela["paid"])};
    for (const auto& [coluna, descricao] : descricoes)
        if (estaEm(coluna)) ocorrencia.descricao = descricao;
    const bool semValorPago = registro.le(tabela["paid"]).first().size() < Trecho::de(tabela["paid"].texto()).front().tamanho;
    if (ocorrencia.pagamento && (!ocorrencia.data.isValid() || semValorPago)) throw danificado(registro.linha);
    return ocorrencia;
}

}  // namespace

std::vector<Ocorrencia> leRetorno(const QByteArray& arquivo, const Cedente& cedente) {
    const QStringList linhas = linhasDe(arquivo);
    const LayoutCnab layout = layoutDoArquivo(linhas.first(), cedente);
    const std::vector<Registro> registros = registrosDe(linhas, layout);
    const Valor &noCabecalho = layout.retorno["file_issuer"], &noTitulo = layout.retorno["title_issuer"];
    if (!noCabecalho.vazio()) confereDono({1, linhas.first()}, noCabecalho, cedente);
    std::vector<Ocorrencia> ocorrencias;
    for (const Registro& registro : registros) {
        if (!noTitulo.vazio()) {
            if (ehTarifa(registro, noTitulo, layout.retorno)) continue;
            confereDono(registro, noTitulo, cedente);
        }
        ocorrencias.push_back(ocorrenciaDe(registro, layout.retorno));
    }
    return ocorrencias;
}

}  // namespace receber
