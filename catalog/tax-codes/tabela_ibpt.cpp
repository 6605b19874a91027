#include "tabela_ibpt.h"

#include <QRegularExpression>

#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "platform/base/tarefas.h"
#include "platform/base/texto.h"
#include "platform/net/http.h"

namespace {

constexpr char arquivo[] = "tabela.csv";

TFiscIBPTax baixaTabela() {
    const QString endereco = LeIni(iniDaEstacao, "IBPT", "URL");
    if (endereco.isEmpty()) throw Erro(QString("A tabela do IBPT (%1) não está na pasta do programa.").arg(arquivo));
    const RespostaHttp resposta = aguarda([&] { return httpGet(endereco); });
    if (resposta.status != 200) throw Erro(QString("Não foi possível baixar a tabela do IBPT (resposta %1).").arg(resposta.status));
    TFiscIBPTax tabela(deUtf8Ou1252(resposta.corpo));  // read before it is kept: an error page would stay for good
    gravaArquivo(arquivo, resposta.corpo);
    return tabela;
}

}  // namespace

TFiscIBPTax TFiscIBPTax::daEstacao() { return existeArquivo(arquivo) ? TFiscIBPTax(deUtf8Ou1252(leArquivo(arquivo))) : baixaTabela(); }

TFiscIBPTax TFiscIBPTax::renovada() { return LeIni(iniDaEstacao, "IBPT", "URL").isEmpty() ? daEstacao() : baixaTabela(); }

TFiscIBPTax::TFiscIBPTax(const QString& csv) {
    // Code; exception; kind; description, which may hold semicolons when it is quoted; the four rates.
    static const QRegularExpression formato(R"(^(\d+);([^;]*);[^;]*;(?:".*"|[^;]*);([\d.,]+);([\d.,]+);([\d.,]+);([\d.,]+))");
    for (const QString& linha : csv.split('\n')) {
        const auto campos = formato.match(linha);
        if (!campos.hasMatch()) continue;
        const bool excecao = !campos.captured(2).isEmpty();
        if (excecao && porCodigo_.contains(campos.captured(1))) continue;
        const auto aliquota = [&](int campo) { return Currency::deArquivo(campos.captured(campo).replace(',', '.')); };
        porCodigo_[campos.captured(1)] = {aliquota(3), aliquota(4), aliquota(5), aliquota(6)};
    }
    if (porCodigo_.isEmpty()) throw Erro("A tabela do IBPT não pôde ser lida.");
}

std::optional<TFiscIBPTax::Aliquotas> TFiscIBPTax::procura(const QString& ncm) const {
    const auto achada = porCodigo_.constFind(ncm);
    return achada == porCodigo_.cend() ? std::nullopt : std::optional(*achada);
}
