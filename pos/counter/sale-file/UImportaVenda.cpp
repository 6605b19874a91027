#include <QDir>

#include "core/forms/telas.h"
#include "platform/base/caminhos.h"
#include "platform/base/datas.h"
#include "pos/core/dm_pdv.h"
#include "pos/counter/sale/venda_de_exemplo.h"

// Lists the station's folder of sale files, the oldest first, and gives the path of the chosen one in CAMINHO.
struct TfrmImportaVenda : TForm {
    Janela janela{this, "Importar Venda"};
    TDBGrid DBGrid{this, {{"Arquivo", "ARQUIVO", 40}, {"Gravado em", "GRAVADO"}}, {.linhas = 10, .chave = {"ARQUIVO"}, .busca = "ARQUIVO"}};
    TBotao BtnImportar{this, "&Importar", "", [this] { importa(); }, {.principal = true}};
    TBotao BtnAtualizar{this, "&Atualizar", "F5", [this] { lista(); }};
    TSair BtnSair{this};

    TfrmImportaVenda() {
        DBGrid.aoEscolher = [this] { importa(); };
    }

    void abre(const Linha&) override { lista(); }
    void acerta() override { BtnImportar.libera(DBGrid.indice() >= 0); }

    void lista() {
        const QString& nome = pos::DM.terminal.sPastaArquivoVenda;
        const QDir pasta(caminho(nome));
        exige(pasta.exists(), "A pasta dos arquivos de venda não foi encontrada: " + nome);
        Tabela arquivos;
        for (const QFileInfo& arquivo : pasta.entryInfoList(QDir::Files, QDir::Time | QDir::Reversed))
            if (arquivo.suffix() != "lock")
                arquivos.acrescenta({{"ARQUIVO", arquivo.fileName()}, {"GRAVADO", formataDataHora(arquivo.lastModified())},
                    {"CAMINHO", arquivo.absoluteFilePath()}});
        DBGrid.carrega(arquivos);
        anuncia(nome);
    }

    void importa() { devolve(DBGrid.atual()); }
};

static Tela tela = Tela::de<TfrmImportaVenda>().exemplo([] {
    pos::caixaDeExemplo();
    return Linha();
});
