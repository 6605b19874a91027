#include <QDir>

#include "core/forms/conferencias.h"
#include "core/forms/ficha.h"
#include "platform/base/caminhos.h"
#include "platform/base/texto.h"
#include "remessas.h"

using namespace receber;

struct TfrmGerenciaRemessas : TForm {
    Janela janela{this, "Gerenciamento de Remessas", 9};
    Filtros filtros{this};
    TComboBox edtSelCedente{&filtros, "Cedente", "", {}, {.colunas = 5}};
    TDateEdit edtDataInicial{&filtros, "Data Inicial", "", {.inicial = QDate::currentDate()}};
    TDateEdit edtDataFinal{&filtros, "Data Final", "", {.inicial = QDate::currentDate()}};
    TBotao btnAtualizar{&filtros, "Atualizar", "", [this] { atualiza(); }};
    TDBGrid DBGrid{this,
        {{"Código", "COD"}, {"Número Remessa", "NUMER_REMESSA"}, {"Status", "STATUS"}, {"Data da Remessa", "DATA_REMESSA"},
            {"Data Enviada", "DATA_ENVIADA"}},
        {.linhas = 10, .chave = {"COD"}}};
    TRotulo lblPasta{this};
    TBotao btnNova{this, "&Nova Remessa", "", [this] { nova(); }, {.principal = true}};
    TBotao btnExcluir{this, "E&xcluir Remessa", "", [this] { exclui(); }};
    TBotao btnEditar{this, "&Editar Remessa", "", [this] { edita(); }};
    TBotao btnGerar{this, "&Gerar Remessa", "", [this] { gera(); }};
    TBotao btnRetorno{this, "&Importar Retorno", "", "TfrmImportaRetorno", [this] { return Linha{{"COD_CEDENTE", edtSelCedente}}; }};
    TSair BtnSair{this};
    Linha buscada;

    TfrmGerenciaRemessas() {
        edtDataFinal.terminaOPeriodoDe(edtDataInicial);
        edtSelCedente.aoMudar([this] { lista(); });
        DBGrid.aoEscolher = [this] { edita(); };
    }

    void abre(const Linha&) override {
        preparaPasta();
        TComboBox::Itens cedentes;
        for (const Linha& c : leTabela("SELECT * FROM BOLETOS_SACADO WHERE COD_EMP = :CODEMP ORDER BY COD"))
            cedentes.push_back(
                {comZeros(c["COD"].inteiro(), 3) + " - " + c["CODIGO_CEDENTE"].texto() + '.' + c["SACADO_NOME"].texto(), c["COD"]});
        if (cedentes.empty()) return informa("Nenhum cedente Cadastrado", "Gerenciador de Remessas");
        edtSelCedente.itens(cedentes);
        edtSelCedente.escolhe(0);
        lista();
    }
    void acerta() override {
        for (Peca* peca : std::initializer_list<Peca*>{&edtSelCedente, &edtDataInicial, &edtDataFinal, &btnAtualizar, &DBGrid, &btnNova,
                 &btnExcluir, &btnEditar, &btnGerar, &btnRetorno})
            peca->libera(!edtSelCedente.vazio());
    }

    // Remittances can be put together without it.
    void preparaPasta() {
        try {
            lblPasta.escreve("Pasta das remessas: " + QDir::toNativeSeparators(caminhoParaGravar(pastaDasRemessas() + '/')));
        } catch (const Erro& erro) {
            lblPasta.escreve(erro.texto(), vermelho);
        }
    }

    void atualiza() {
        for (TDateEdit* data : {&edtDataInicial, &edtDataFinal}) exige(!data->vazio(), "Data Inválida", *data);
        exigeDatasEmOrdem(edtDataInicial.data(), edtDataFinal.data(), edtDataInicial);
        lista();
    }
    void lista() {
        Linha busca{{"COD_CEDENTE", edtSelCedente}, {"DE", edtDataInicial}, {"ATE", edtDataFinal}};
        if (std::exchange(buscada, busca) != busca) DBGrid.esvazia();  // another search begins on its first row
        DBGrid.carrega(remessasDoPeriodo(busca.poe("ATUAL", DBGrid.atual().ou("COD"))));
    }
    void mostraRemessa(Linha remessa) {
        Tela::executa("TfrmCadRemessa", remessa.poe("CEDENTE", edtSelCedente.currentText()));
        lista();
    }

    void nova() {
        exigeDireito("C1027", 'I');
        Linha remessa;
        comErroSob(tituloDasRemessas, "Erro ao cadastrar remessa\n", [&] { remessa = criaRemessa(edtSelCedente.codigo()); });
        lista();
        DBGrid.posiciona({{"COD", remessa["COD"]}});
        mostraRemessa(remessa);
    }
    void edita() {
        if (DBGrid.atual().vazia()) return;
        exigeDireito("C1027", 'A');
        mostraRemessa(DBGrid.atual());
    }
    void exclui() {
        exigeDireito("C1027", 'E');
        const Linha remessa = DBGrid.atual();
        if (remessa.vazia()) return;
        exigeNaoEnviada(remessa);
        if (!pergunta("tem certeza que deseja excluir está remessa", "Gerenciamento de remessas", Resposta::Nao)) return;
        eRele([&] { excluiRemessa(remessa); }, [this] { lista(); });
    }
    void gera() {
        const Linha remessa = DBGrid.atual();
        if (remessa.vazia()) return;
        const CedenteCadastrado cedente(remessa["COD_CEDENTE"]);
        QString arquivo;
        const auto grava = [&] {
            arquivo = arquivoDaRemessa(remessa);
            if (existeArquivo(arquivo) && outraRemessaTemOMesmoArquivo(remessa))
                exige(pergunta(
                    "O arquivo " + QDir::toNativeSeparators(arquivo) + " já existe, e pode ser a remessa de outro cedente. Substituir?",
                    tituloDasRemessas, Resposta::Nao));
            geraRemessa(remessa, cedente.conta, arquivo);
        };
        eRele([&] { comErroSob("Gerenciador de Remessas", "Erro ao gerar remessa\n", grava); }, [this] { lista(); });
        informa("Gerado com sucesso em : \n" + QDir::toNativeSeparators(arquivo), "Gerenciador de remessas");
    }
};

static Tela tela = Tela::de<TfrmGerenciaRemessas>();
