#include <QRegularExpression>

#include "platform/base/caminhos.h"
#include "platform/base/texto.h"
#include "pos/counter/day/reducao_z.h"
#include "pos/paf/printer/arquivo_fiscal.h"
#include "pos/paf/printer/janela_fiscal.h"
#include "relatorios_fiscais.h"

using namespace pos;

namespace {

const OpBotao noMenu{.naFolha = true, .colunas = 2}, emOutraFila{.naFolha = true, .novoGrupo = true, .colunas = 2};

Acao naImpressora(void (*comando)()) {
    return [comando] {
        if (temImpressoraFiscal()) comando();
    };
}

std::function<Linha()> modo(int numero) {
    return [numero] { return Linha{{"MODO", numero}}; };
}

void geraArquivoMF() {
    const QString memoria = pastaDoPAF + "ArqMF.bin";
    exige(existeArquivo(memoria), "O arquivo da memória fiscal não foi encontrado: " + caminhoVisivel(memoria));
    geraArquivoFiscal({pastaDoPAF + "ArqMF.txt", "Gerando Arq MF", "Arquivo Gerado em : \r%1\r" + caminhoVisivel(memoria)},
        [&](const QString& provisorio, Espera&) { gravaArquivo(provisorio, leArquivo(memoria)); });
}

QString tabelaDeProducao() {
    const auto emUmaLinha = [](const Valor& nome) { return nome.texto().replace(QRegularExpression("[\r\n]"), " ") + "\r\n"; };
    const Tabela componentes = leTabela(R"(
        SELECT C.COD_PRO, P.NOME_PRO, C.COD_PRO_COMPOSICAO, C.QUANT, I.NOME_PRO COMPONENTE
        FROM PRODUTOS_COMPOSICAO C JOIN PRODUTO P ON P.COD_PRO = C.COD_PRO JOIN PRODUTO I ON I.COD_PRO = C.COD_PRO_COMPOSICAO
        ORDER BY C.COD_PRO, C.COD_PRO_COMPOSICAO)");
    QString texto;
    for (int i = 0; i < componentes.tamanho(); ++i) {
        const Linha& c = componentes[i];
        if (i == 0 || componentes[i - 1]["COD_PRO"] != c["COD_PRO"])
            texto += comZeros(c["COD_PRO"].inteiro(), 6) + ' ' + emUmaLinha(c["NOME_PRO"]);
        texto += "   " + comZeros(c["COD_PRO_COMPOSICAO"].inteiro(), 6) + ' ' + enchePelaEsquerda(c["QUANT"].formata(u"#,##0.000"), 10) +
                 "  " + emUmaLinha(c["COMPONENTE"]);
        if (i + 1 == componentes.tamanho() || componentes[i + 1]["COD_PRO"] != c["COD_PRO"]) texto += "\r\n";
    }
    return texto;
}

void geraTabelaDeProducao() {
    geraArquivoFiscal({pastaDoPAF + "TabelaProducao.TXT", "Gerando Tabela de Produção"}, [](const QString& provisorio, Espera&) {
        QString texto;
        comErro("erro ao buscar os produto", [&] { texto = tabelaDeProducao(); });
        gravaArquivo(provisorio, para1252(texto));
    });
}

}  // namespace

// It opens before the login too: nothing here asks for a user.
struct TFrmMenuFiscal : TForm {
    Janela janela{this, "Menu Fiscal", 6};
    TBotao BtnLX{this, "LX", "", naImpressora([] {
                     fechaRelatorioInterrompido();
                     DM.ECF->leituraX();
                 }),
        noMenu};
    TBotao BtnLMFC{this, "LMFC", "", "TFrmLMF", modo(0), noMenu};
    TBotao BtnLMFS{this, "LMFS", "", "TFrmLMF", modo(1), noMenu};
    TBotao BtnEspelhoMFD{this, "Arq. MF", "", naImpressora(geraArquivoMF), noMenu};
    TBotao BtnArquivoMFD{this, "Arq. MFD", "", "TFrmEspelhoMFD", modo(1), noMenu};
    TBotao BtnIdentificacao{this, "Identificação PAF-ECF", "", naImpressora(ImprimeIdentificacaoPAF), noMenu};
    TBotao BtnVendasPeriodo{this, "Vendas do Período", "", "TFrmVendasPeriodo", {}, noMenu};
    TBotao BtnTransfMesa{this, "Transf. Mesas", "", naImpressora(ImprimeTransferenciasDeMesas), noMenu};
    TBotao BtnProducao{this, "Tab.Índice Técnico Produção", "", geraTabelaDeProducao, noMenu};
    TBotao btnParametros{this, "Parametros de Configuração", "", naImpressora(ImprimeConfiguracaoPAF), noMenu};
    TBotao btnRegistrosPafEcf{this, "Registros do PAF-ECF", "", "TfrmRegistrosDoPafEcf", {}, noMenu};
    TBotao BtnTabelaProdutos{this, "Tabela de Produtos", "", "TFrmPafEcfTabelaProduto", {}, emOutraFila};
    TBotao BtnDavEmitidos{this, "DAV Emitidos", "", "TFrmDavEmitidos", {}, noMenu};
    TBotao BtnMovECF{this, "Movimento por ECF", "", "TFrmMovimentoPorECF", {}, noMenu};
    TBotao BtnMeiosPagto{this, "Meios de Pagamento", "", "TFrmMeiosPagamento", {}, noMenu};
    TBotao BtnMesasAbertas{this, "Mesas Abertas", "", GerencialMesasAbertas, noMenu};
    TSair BtnSair{this};

    void abre(const Linha&) override { anuncia("ESC p/Sair"); }
};

static Tela tela = telaFiscal<TFrmMenuFiscal>();
