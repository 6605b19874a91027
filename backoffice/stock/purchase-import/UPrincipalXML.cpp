#include "abertura_da_importacao.h"
#include "core/forms/ficha.h"

struct TPrincipalXML : TForm {
    Janela janela{this, "Importador XML Zelquor System"};
    TCaminho CaminhoArquivo{
        this, "Caminho do arquivo XML :", "", estoque::filtroDeXml, {.tamanho = 255, .colunas = 5, .grupo = "Importação Direta"}};
    TBotao BtnDireta{this, "Importar", "", [this] { importa(); }, {.naFolha = true, .colunas = 1}};
    TEdit edtChave{this, "Chave da Nota :", "", {.letras = Op::ComoDigitado, .colunas = 5, .grupo = "Download do XML"}};
    TBotao BtnDownload{this, "Importar", "", [this] { baixa(); }, {.naFolha = true, .colunas = 1}};
    TSair BtnSair{this};

    TPrincipalXML() {
        CaminhoArquivo.edicao().setPlaceholderText("Selecione o Caminho do Arquivo");
        edtChave.edicao().setPlaceholderText("Digite a Chave Aqui");
    }

    void importa() {
        if (estoque::abreImportacao(CaminhoArquivo.texto())) conclui();
    }

    void baixa() {
        Tela::abre("TfrmBuscarXML", {{"CHAVE", edtChave}});
        conclui();
    }
};

static Tela tela = Tela::de<TPrincipalXML>();
