#include "arquivo_de_venda.h"

#include <QMap>

#include "core/session/recusa.h"
#include "platform/base/datas.h"
#include "platform/base/texto.h"
#include "platform/devices/total_item.h"
#include "pos/counter/rules/item_do_caixa.h"

namespace pos {

namespace {

void confere(bool condicao, const QString& falha) {
    if (!condicao) throw Erro(falha);
}

// The fields behind a record's letter, from 1. Those that are missing at its end are empty.
struct Registro {
    QStringList campos;

    QString texto(int campo) const { return campos.value(campo).trimmed(); }
    QString maiusculo(int campo) const { return texto(campo).toUpper(); }

    // No dot is taken: it might be a decimal point, and "1.500" would be read a thousand times too high.
    Currency numero(int campo, int casas) const {
        constexpr Currency impossivel = 100'000'000;
        confere(!texto(campo).contains('.'), '"' + texto(campo) + "\" deve ter vírgula decimal, sem pontos");
        const Currency valor = Currency::deTexto(texto(campo));
        confere(valor >= 0 && valor < impossivel, '"' + texto(campo) + "\" não é um valor aceito");
        return valor.arredonda(casas);
    }

    QString tipoDaForma(int campo) const {
        static const QMap<QString, QString> tipos{
            {"CARTAO", "CA"}, {"CHEQUE", "CH"}, {"PRAZO", "PR"}, {"DINHEIRO", "DN"}, {"TICKET", "TI"}};
        const QString forma = maiusculo(campo), tipo = tipos.value(forma, forma);
        confere(tipos.values().contains(tipo), "Forma de pagamento desconhecida: " + forma);
        return tipo;
    }
};

ArquivoDeVenda::Item leItem(const Registro& r, int linha, bool bTruncar) {
    constexpr int maiorCodigo = 14;
    const ArquivoDeVenda::Item item{linha, r.texto(1), r.maiusculo(2), r.maiusculo(3), r.numero(4, 3), r.numero(5, 3), r.numero(6, 2)};
    confere(!item.barras.isEmpty() && item.barras.size() <= maiorCodigo, "Código de barras inválido");
    confere(item.quantidade > 0, "Item sem quantidade");
    confere(item.preco > 0, "Produto sem Valor");
    confere(item.desconto <= totalItem(item.quantidade, item.preco, bTruncar), "Desconto maior que o valor do item");
    const QString recusa = recusaDaQuantidade(item.quantidade, 0);
    confere(recusa.isEmpty(), recusa);
    return item;
}

TParcelas leParcela(const Registro& r) {
    const TParcelas parcela{r.texto(1).toInt(), r.tipoDaForma(2), r.numero(3, 2), leData(r.texto(4)), r.texto(5)};
    confere(parcela.Tipo == "PR" || parcela.Tipo == "CH", "Só há parcelas a prazo ou em cheque");
    confere(parcela.Parcela > 0 && parcela.Valor > 0 && parcela.Vencimento.isValid(), "Parcela sem número, valor ou vencimento");
    return parcela;
}

void leRegistro(ArquivoDeVenda& arquivo, const Registro& r, int linha, bool bTruncar) {
    const QString letra = r.maiusculo(0);
    if (letra == "V") {
        arquivo.auxiliar = r.texto(1);
        arquivo.desconto = r.numero(2, 2);
        arquivo.emDinheiro = r.maiusculo(3) == "DINHEIRO";
    } else if (letra == "C") {
        arquivo.cliente = {
            linha, r.texto(1), r.maiusculo(2), r.maiusculo(3), r.maiusculo(4), r.maiusculo(5), r.maiusculo(6), r.maiusculo(7)};
    } else if (letra == "I") {
        arquivo.itens.push_back(leItem(r, linha, bTruncar));
    } else if (letra == "F") {
        arquivo.formas.push_back({r.tipoDaForma(1), r.numero(2, 2)});
    } else if (letra == "P") {
        arquivo.parcelas.push_back(leParcela(r));
    } else {
        throw Erro("Registro desconhecido");
    }
}

// The instalments are stored as they stand, whatever the payment says.
void confereParcelas(const ArquivoDeVenda& arquivo) {
    if (arquivo.formas.empty() || arquivo.parcelas.empty()) return;
    Currency diferenca;
    for (const TParcelas& parcela : arquivo.parcelas) diferenca += parcela.Valor;
    for (const TFormasC& forma : arquivo.formas)
        if (forma.Tipo == "PR" || forma.Tipo == "CH") diferenca -= forma.Valor;
    confere(diferenca == 0, "As parcelas não somam o que é pago a prazo e em cheque");
}

}  // namespace

void naLinha(int linha, const std::function<void()>& trabalho) { comErro(QString("Linha %1 do arquivo de venda:").arg(linha), trabalho); }

Currency ArquivoDeVenda::totalLiquido(bool bTruncar) const {
    Currency total = -desconto;
    for (const Item& item : itens) total += totalItem(item.quantidade, item.preco, bTruncar) - item.desconto;
    return total;
}

ArquivoDeVenda leArquivoDeVenda(const QByteArray& conteudo, bool bTruncar) {
    ArquivoDeVenda arquivo;
    QMap<QString, int> linhaDe;  // of the last record of each kind
    for (int linha = 0; const QString& texto : de1252(conteudo).split('\n')) {
        ++linha;
        if (texto.trimmed().isEmpty()) continue;
        const Registro registro{texto.split('|')};
        const QString letra = registro.maiusculo(0);
        naLinha(linha, [&] {
            confere((letra != "V" && letra != "C") || !linhaDe.contains(letra), "O arquivo só pode ter um registro " + letra);
            leRegistro(arquivo, registro, linha, bTruncar);
        });
        linhaDe[letra] = linha;
    }
    confere(linhaDe.contains("V") && linhaDe.contains("I"), "O arquivo de venda deve ter o registro V e ao menos um registro I.");
    naLinha(linhaDe["V"], [&] { confere(arquivo.totalLiquido(bTruncar) >= 0, "O desconto não pode ser maior que o total da venda"); });
    naLinha(linhaDe.value("P"), [&] { confereParcelas(arquivo); });
    return arquivo;
}

}  // namespace pos
