#include "core/forms/telas.h"
#include "core/forms/tenta_escrever.h"

// Grants and revokes a group's functions, each in a transaction of its own.
struct TFrmAcesso : TForm {
    Janela janela{this, "Definição de Acesso aos Grupos de Usuário", 12};
    TCodigo Cod_grupo{this, "Grupo", "COD_GRUPO", "TFrmConsGrupoUsuario", {.colunas = 5}};
    TBotao BtnOK{this, "&OK", "", [this] { escolheGrupo(); }, {.naFolha = true}};

    TDBGrid Disponiveis{this, {{"Cód.", "COD_FUNCAO"}, {"Função", "NOME_FUNCAO"}, {"Tipo", "TIPO_MENU"}},
        {.linhas = 13, .colunas = 6, .busca = "NOME_FUNCAO", .grupo = "Funções Disponíveis"}};
    TDBGrid Utilizadas{this,
        {{"Cód.", "COD_FUNCAO"}, {"Função", "NOME_FUNCAO"}, {"Ins", "INSERIR"}, {"Alt", "ALTERAR"}, {"Exc", "EXCLUIR"}},
        {.linhas = 13, .colunas = 6, .busca = "NOME_FUNCAO", .grupo = "Funções Utilizadas"}};
    TCheckBox CheckInserir{this, "Inserir", "INSERIR", {.inicial = "S", .colunas = 1, .grupo = "Direitos na função"}};
    TCheckBox CheckAlterar{this, "Alterar", "ALTERAR", {.inicial = "S", .colunas = 1}};
    TCheckBox CheckExcluir{this, "Excluir", "EXCLUIR", {.inicial = "S", .colunas = 2}};
    TBotao BtnGravar{this, "&Gravar", "F6", [this] { concede(); }, {.principal = true, .naFolha = true, .colunas = 2}};
    TBotao BtnExcluir{this, "&Excluir", "F9", [this] { revoga(); }, {.naFolha = true, .colunas = 2}};
    TSair BtnSair{this};

    TFrmAcesso() {
        // The lists never stay under the name of another group.
        Cod_grupo.aoMudar([this] {
            Disponiveis.esvazia();
            Utilizadas.esvazia();
        });
        Disponiveis.aoMudarLinha = [this] {
            for (TCheckBox* direito : membros<TCheckBox>()) direito->limpa();
        };
    }

    void acerta() override {
        for (TCheckBox* direito : membros<TCheckBox>()) direito->libera(Disponiveis.atual()["TIPO_MENU"].sim());
        BtnGravar.libera(Disponiveis.indice() >= 0);
        BtnExcluir.libera(Utilizadas.indice() >= 0);
    }

    void demonstra() override {
        Cod_grupo = leValor("SELECT MIN(COD_GRUPO) FROM GRUPO_USUARIO WHERE SUPER_GRUPO IS DISTINCT FROM 'S'");
        if (!Cod_grupo.vazio()) BtnOK.clica();
    }

    void escolheGrupo() {
        exige(!Cod_grupo.vazio(), "Digite o Código do Grupo", Cod_grupo);
        exige(!Cod_grupo["SUPER_GRUPO"].sim(), "Este Grupo de Usuário é Super Grupo, tem acesso total ao sistema", Cod_grupo);
        lista();
        Disponiveis.focaliza();
    }

    // Each cursor keeps its place, which the next function has taken.
    void recarrega(TDBGrid& grade, const QString& sql) {
        const int lugar = std::max(grade.indice(), 0);
        const Tabela linhas = leTabela(sql + " ORDER BY F.NOME_FUNCAO, F.COD_FUNCAO", {{"GRUPO", Cod_grupo}});
        grade.carrega(linhas);
        if (linhas.tamanho() > 0) grade.vaiPara(std::min(lugar, linhas.tamanho() - 1));
    }

    void lista() {
        recarrega(Utilizadas,
            "SELECT G.*, F.NOME_FUNCAO FROM FUNCOES_GRUPO_USUARIO G JOIN FUNCOES F ON F.COD_FUNCAO = G.COD_FUNCAO "
            "WHERE G.COD_GRUPO = :GRUPO");
        comErro("Erro ao Buscar as Funções Disponíveis", [this] {
            recarrega(Disponiveis,
                "SELECT F.* FROM FUNCOES F WHERE NOT EXISTS "
                "(SELECT 1 FROM FUNCOES_GRUPO_USUARIO G WHERE G.COD_FUNCAO = F.COD_FUNCAO AND G.COD_GRUPO = :GRUPO)");
        });
        Disponiveis.aoMudarLinha();
    }

    Linha chaveDe(const TDBGrid& grade) const { return {{"COD_GRUPO", Cod_grupo}, {"COD_FUNCAO", grade.atual()["COD_FUNCAO"]}}; }

    // Also after a failure, whose likely cause is that another station did the same, the lists show what is stored.
    void escreveELista(const QString& erro, const std::function<void(Transacao&)>& trabalho) {
        tentaEscrever(*this, erro, trabalho);
        lista();
    }

    void concede() {
        Linha direitos = chaveDe(Disponiveis);
        for (TCheckBox* direito : membros<TCheckBox>()) direitos.poe(direito->coluna(), *direito);
        escreveELista("Erro ao Gravar a Função", [&](Transacao& t) { t.insere("FUNCOES_GRUPO_USUARIO", direitos); });
    }

    void revoga() {
        escreveELista("Erro ao Excluir a Função", [this](Transacao& t) { t.exclui("FUNCOES_GRUPO_USUARIO", chaveDe(Utilizadas)); });
    }
};

static Tela tela = Tela::de<TFrmAcesso>();
