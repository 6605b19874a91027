#include "pagina_da_nota.h"

#include <QDir>

#include "platform/base/caminhos.h"

PaginaNotaFiscal::PaginaNotaFiscal(Lugar* lugar) : PaginaDeParametros(lugar, "Nota Fiscal (NFe)") {
    Arquivos.mostra(false);
    EdtNumeroInicial.aoSair([this] {
        if (EdtNumeroInicial.vazio()) EdtNumeroInicial.limpa();
    });
}

void PaginaNotaFiscal::carregaCaminhoPadrao() {
    if (!pergunta("Deseja carregar o caminho padrão?", "Atenção", Resposta::Nao)) return;
    // A path that the column cannot hold would fail the save, in a field that nobody sees. The relative one leads to the same place.
    const auto poeCaminho = [](TCaminho& campo, const QString& relativo) {
        const QString inteiro = QDir::toNativeSeparators(caminho(relativo));
        campo = inteiro.size() <= campo.edicao().maximo ? inteiro : relativo;
    };
    if (const QString modelo = "Report\\DANFE.fr3"; existeArquivo(modelo)) poeCaminho(EdtRelatorio, modelo);
    const std::pair<TCaminho*, QString> pastas[] = {{&EdtPastaLog, "Logs"}, {&EdtPastaCanceladas, "Canceladas"},
        {&EdtPastaInutilizadas, "Inutilizadas"}, {&EdtPastaTransmitidas, "Transmitidas"}, {&EdtPastaPdf, "PDFs"}};
    for (const auto& [campo, nome] : pastas) {
        const QString pasta = "XMLs\\NFE\\" + nome;
        exige(QDir().mkpath(caminho(pasta)), "Não foi possível criar a pasta " + caminho(pasta));
        poeCaminho(*campo, pasta);
    }
}

void PaginaNotaFiscal::escolheCertificado() {
    const Linha escolhido =
        Tela::executa("TfrmSelecionaCertificado", {{"SENHA", EdtSenha.claro()}, {"ARQUIVO", EdtCertificado}, {"COD_EMP", sessao().iEmp}});
    if (!escolhido.vazia()) EdtNumeroSerie = escolhido["NUMERO_SERIE"];
}
