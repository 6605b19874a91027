#include "core/forms/ficha.h"
#include "core/forms/segredo.h"
#include "core/routines/conta_de_email.h"
#include "platform/base/segredos.h"
#include "platform/base/tarefas.h"
#include "provedores_de_email.h"
#include "regras_da_administracao.h"

struct TFrmCadUsu : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Usuário", "USUARIO", "B003", {.erro = "Erro ao Gravar o Usuário: "}};

    Pagina Dados{this, "Usuário"};
    TAlignEdit cod_usu{&Dados, "Código", "COD_USU"};
    TEdit EdtNome{&Dados, "Nome", "NOME_USU", {.falta = "Digite o Nome do Usuário", .colunas = 3}};
    TSegredo EdtSenha{&Dados, "Senha", "SENHA_USU", TSegredo::Resumo,
        {.letras = Op::ComoDigitado, .vazioNulo = false, .colunas = 2, .dica = "Sem digitar, vale a gravada"}};
    TCodigo Cod_grupo{&Dados, "Cód.Grupo", "COD_GRUPO", "TFrmConsGrupoUsuario", {.falta = "Grupo de Usuário não Cadastrado", .colunas = 4}};
    TCheckBox CheckOperador{&Dados, "Operador de Caixa", "OPERADOR_CAIXA"};

    Detalhe Empresas{&Dados, "Empresas Autorizadas", "EMPRESA_USUARIO",
        {.colunas = {{"EMP.", "COD_EMP"}, {"DESCRIÇÃO DA EMPRESA", "RAZAO_EMP"}},
            .sql = "SELECT U.*, E.RAZAO_EMP FROM EMPRESA_USUARIO U JOIN EMPRESA E ON E.COD_EMP = U.COD_EMP",
            .erro = "erro ao gravar a empresa/usuário\nVerifique se já foi gravado",
            .confirma = "Confirma a Exclusão?",
            .erroExcluir = "Erro ao Excluir a Empresa/Usuário",
            .edita = false,
            .linhas = 4}};
    TCodigo cod_emp{&Empresas, "Cod.Emp.", "COD_EMP", "TFrmConsEmp", {.falta = "Digite o Código da Empresa", .colunas = 6}};

    Pagina Email{this, "Email"};
    TEdit EdtEmail{&Email, "Email de Envio", "EMAIL", {.letras = Op::ComoDigitado, .colunas = 4}};
    TSegredo EdtSenhaEmail{&Email, "Senha", "SENHA", TSegredo::Cifrado,
        {.inicial = "", .tamanho = 58, .letras = Op::ComoDigitado, .vazioNulo = false, .colunas = 2}};
    TEdit EdtRemetente{&Email, "Nome do Remetente", "REMETENTE", {.letras = Op::ComoDigitado, .colunas = 3}};
    TEdit EdtRetorno{&Email, "Retorno de Email", "EMAIL_RETORNO", {.letras = Op::ComoDigitado, .colunas = 3}};
    TEdit EdtSmtp{&Email, "Servidor SMTP", "SMTP", {.letras = Op::ComoDigitado, .colunas = 5, .grupo = "Servidor"}};
    TAlignEdit EdtPorta{&Email, "Porta", "PORTA", {.tamanho = 5}};
    TRadioGroup RadioSegura{&Email, "Utilizar conexão segura SSL/TLS", "CONEXAOSEGURA", {{"Sim", 0}, {"Não", 1}},
        {.inicial = 0, .colunas = 3, .dica = "TLS 1.2 ou mais novo, com o certificado do servidor conferido"}};
    TRadioGroup RadioAutenticacao{&Email, "Autenticação", "AUTENTICACAO", {{"Sim", 0}, {"Não", 1}}, {.inicial = 0, .colunas = 3}};
    TBotao BtnTestar{&Email, "Testar Conexão", "", [this] { testaConexao(); }, {.novoGrupo = true, .colunas = 2}};

    QString enderecoAnterior;

    TFrmCadUsu() {
        aparaTextosAoSair(*this);
        EdtEmail.aoSair([this] { sugereServidor(); });
        Empresas.aoExcluir([this](Transacao& t) { exigeUmAdministrador(t, Empresas.ficha.chaveDe(Empresas.DBGrid.atual())); });
    }

    void exigePermissao(char) override { exigeSuperGrupo(); }

    // A password that begins with 1, typed a field too late, makes an administrator.
    void confere() override {
        const bool outroGrupo = ficha.insere || ficha.alterados().tem("COD_GRUPO");
        if (outroGrupo && Cod_grupo["SUPER_GRUPO"].sim())
            exige(pergunta(EdtNome.texto() + " terá acesso total ao sistema. Confirma?", "Atenção", Resposta::Nao), "", Cod_grupo);
    }

    void grava(Transacao& t) override { exigeUmAdministrador(t); }
    void exclui(Transacao& t) override { exigeUmAdministrador(t, ficha.chave()); }
    void limpo() override { enderecoAnterior.clear(); }
    void mostrado() override {
        enderecoAnterior = EdtEmail.texto();
        for (TRadioGroup* escolha : membros<TRadioGroup>())
            if (escolha->vazio()) escolha->limpa();
    }

    // Without a digest, not even the empty password would let the new user in.
    Linha calculadas() override { return ficha.insere && EdtSenha.vazio() ? Linha{{"SENHA_USU", resumoDaSenha("")}} : Linha(); }

    void sugereServidor() {
        if (std::exchange(enderecoAnterior, EdtEmail.texto()) == EdtEmail.texto()) return;
        const ServidorDeEnvio sugerido = servidorDoEndereco(EdtEmail.texto());
        EdtPorta = sugerido.porta;
        if (!sugerido.servidor.isEmpty()) EdtSmtp = sugerido.servidor;
    }

    void testaConexao() {
        exigeSuperGrupo();
        if (!EdtEmail.texto().contains('@')) throw Recusa("Campo Email não pode ser vazio!", &EdtEmail, "ATENÇÃO");
        if (!EdtRetorno.texto().contains('@')) throw Recusa("Campo Email de Retorno não pode ser vazio!", &EdtRetorno, "ATENÇÃO");
        if (EdtSmtp.vazio()) throw Recusa("Campo SMTP não pode ser vazio!", &EdtSmtp, "ATENÇÃO");
        const ContaDeEmail conta = contaDeEmail(ficha.valores());
        const MensagemDeEmail mensagem{.remetente = EdtEmail.texto(),
            .nomeDoRemetente = EdtRemetente.texto(),
            .respostaPara = EdtEmail.texto(),
            .para = EdtRetorno.texto(),
            .assunto = "Teste de Conexão",
            .texto = "Mensagem de teste de conexão recebida com sucesso!"};
        try {
            aguarda([&] { enviaEmail(conta, mensagem); });
        } catch (const ErroDeEmail& erro) {
            if (erro.causa != ErroDeEmail::ConexaoOuAutenticacao) return mostraErro("Erro ao enviar a mensagem: " + erro.texto(), "ERRO!");
            return mostraErro("Erro na conexão ou autenticação: " + erro.texto(), "Erro Autenticação");
        }
        informa("Mensagem enviada com sucesso!", "SMS Enviado!");
    }
};

static Tela telas[] = {Tela::de<TFrmCadUsu>(),
    {"TFrmConsUsu", {"Consulta de Usuário", "USUARIO", "U.COD_USU", "U.NOME_USU",
                        {.naoCadastrado = "Usuário não Cadastrado",
                            .cadastro = "TFrmCadUsu",
                            .colunas = {{"CÓD.", "COD_USU"}, {"NOME", "NOME_USU"}, {"GRUPO", "NOME_GRUPO"}},
                            .sql = "SELECT U.COD_USU, U.NOME_USU, U.COD_GRUPO, U.OPERADOR_CAIXA, G.NOME_GRUPO FROM USUARIO U "
                                   "JOIN GRUPO_USUARIO G ON G.COD_GRUPO = U.COD_GRUPO"}}}};
