#include "core/forms/ficha.h"
#include "platform/pages/imprimivel.h"

namespace {

// When pantry or kitchen is missing it is made, and the products that are flagged for either are linked.
void semeiaLocais(Transacao& t) {
    const Linha padroes{{"COPA", "ALERTA_COPA"}, {"COZINHA", "ALERTA_COZINHA"}};
    const auto doLocal = [](const QString& nome) { return Linha{{"COD_EMP", sessao().iEmp}, {"DESCRICAO", nome}}; };
    bool faltava = false;
    for (const QByteArray& nome : padroes.nomes()) {
        if (!t.linha("SELECT 1 FROM REST_LOCAIS_IMP WHERE " + igualdades(doLocal(nome)), doLocal(nome)).vazia()) continue;
        t.insere("REST_LOCAIS_IMP", doLocal(nome).poe("COD", Prxcod(t, "REST_LOCAIS_IMP", "COD")));
        faltava = true;
    }
    if (!faltava) return;
    for (const QByteArray& nome : padroes.nomes())
        t.executa(QString("INSERT INTO PRODUTO_REST_IMP (COD_PRO, COD_EMP, COD_LOCAL) SELECT P.COD_PRO, L.COD_EMP, L.COD "
                          "FROM REST_LOCAIS_IMP L JOIN PRODUTO P ON P.%1 = 'S' WHERE L.COD_EMP = :COD_EMP AND L.DESCRICAO = :DESCRICAO "
                          "AND NOT EXISTS (SELECT 1 FROM PRODUTO_REST_IMP X "
                          "WHERE X.COD_PRO = P.COD_PRO AND X.COD_EMP = L.COD_EMP AND X.COD_LOCAL = L.COD)")
                      .arg(padroes[nome].texto()),
            doLocal(nome));
}

// One that is shared by another machine has a name that only this workstation knows.
TComboBox::Itens impressorasLocais() {
    TComboBox::Itens itens{{""}};
    for (const QString& nome : impressorasInstaladas())
        if (!nome.contains("\\\\")) itens.push_back({nome});
    return itens;
}

}  // namespace

// The fields show the location under the cursor; typing in one begins its change.
struct TfrmRestLocaisImpressao : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Locais de Impressão Restaurantes", "REST_LOCAIS_IMP", "",
        {.confirma = "Tem certeza que deseja excluir este registro?", .colunas = 9}};
    TDBGrid DBGrid{this,
        {{"Código", "COD"}, {"Descrição", "DESCRICAO"}, {"Utiliza Monitor", "UTILIZA_MONITOR"}, {"Nome da Impressora", "IMPRESSORA"}},
        {.chave = {"COD"}}};
    TEdit EdtLocal{this, "Local", "DESCRICAO", {.falta = "Digite o Local", .colunas = 3}};
    TComboBox ComboMonitor{this, "Utiliza Monitor?", "UTILIZA_MONITOR", {{"SIM"}, {"NAO"}}, {.inicial = "NAO", .colunas = 2}};
    TComboBox ComboImpressora{this, "Nome da Impressora", "IMPRESSORA", impressorasLocais(), {.colunas = 4}};
    Modo modoAnterior = C;

    TfrmRestLocaisImpressao() {
        BtnGravar.rotula("Salvar");
        BtnConsultar.rotula("Atualizar");
        BtnConsultar.controle()->setStatusTip({});
        BtnAlterar.mostra(false);
        DBGrid.aoMudarLinha = [this] {
            if (DBGrid.indice() >= 0) mostraRegistro(DBGrid.atual());
        };
        for (Campo* campo : ficha.campos())
            campo->aoMudar([this] {
                if (modo == G) modo = A;
            });
        ComboMonitor.aoMudar([this] {
            if (!imprime()) ComboImpressora.limpa();
        });
    }

    bool imprime() const { return ComboMonitor.texto() == "NAO"; }
    bool editavel() const override { return editando() || modo == G; }
    void exigePermissao(char) override {}  // the menu item's right is all that is asked
    void demonstra() override {}

    void abre(const Linha&) override {
        try {
            escreve(semeiaLocais);
        } catch (const ErroBanco& erro) {
            mostraErro("Erro = " + erro.texto());
        }
        consultaRegistro();
    }

    void consultaRegistro() override {
        const Linha mostrado = ficha.lida;
        DBGrid.carrega(leTabela("SELECT * FROM REST_LOCAIS_IMP WHERE COD_EMP = :CODEMP ORDER BY COD"));
        if (!mostrado.vazia()) DBGrid.posiciona({{"COD", mostrado["COD"]}});
        DBGrid.libera(true);
        DBGrid.focaliza();
    }

    void acerta() override {
        DBGrid.libera(!editando());
        ComboImpressora.libera(imprime());
    }

    // After "Cancelar" and "Excluir" the fields would stay empty.
    void acertaBase() override {
        const Modo anterior = std::exchange(modoAnterior, modo);
        if (modo != anterior && (modo == C || modo == E)) consultaRegistro();
        TFrmCadastroNovo::acertaBase();
        BtnConsultar.mostra(true);
    }

    void confere() override {
        const Linha outro = leLinha("SELECT 1 FROM REST_LOCAIS_IMP WHERE COD_EMP = :CODEMP AND DESCRICAO = :NOME AND COD <> :COD",
            {{"NOME", EdtLocal}, {"COD", ficha.lida["COD"].inteiro()}});
        if (!outro.vazia()) throw Recusa("Local já está cadastrado.", &EdtLocal, "Atenção");
        if (imprime() && ComboImpressora.vazio()) throw Recusa("Selecione uma impressora!", &ComboImpressora, "Atenção");
    }

    void gravado() override { consultaRegistro(); }

    void fecha() override {
        if (editando()) exigeDesistencia("Trovance Informática");
    }

    void deixa(char porque) override {
        if (porque == 'E' && !leLinha("SELECT 1 FROM PRODUTO_REST_IMP WHERE COD_EMP = :CODEMP AND COD_LOCAL = :COD", ficha.lida).vazia())
            throw Recusa("Este Local está sendo utilizado por algum produto!\nPara excluí-lo é necessário deletar este local do produto. ",
                nullptr, "Atenção");
    }
};

static Tela tela = Tela::de<TfrmRestLocaisImpressao>();
