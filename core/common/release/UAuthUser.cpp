#include "core/forms/conferencias.h"
#include "liberacao.h"
#include "platform/base/segredos.h"
#include "platform/base/texto.h"

namespace {

const QString usuarios =
    "SELECT U.COD_USU, U.NOME_USU, U.SENHA_USU, G.SUPER_GRUPO FROM USUARIO U LEFT JOIN GRUPO_USUARIO G ON G.COD_GRUPO = U.COD_GRUPO ";

Linha usuarioDeNome(const TEdit& nome) { return leLinha(usuarios + "WHERE U.NOME_USU = :NOME", {{"NOME", nome.texto().trimmed()}}); }

}  // namespace

struct TfrmAuthUser : TFrmDialogo {
    Janela janela{this, "Autorização de Usuário Supervisor", 4};
    TRotulo Operacao{this};
    TEdit EdtUsuario{this, "Usuário", "", {.colunas = 2, .novaLinha = true}};
    TEdit EdtSenha{this, "Senha", "", {.letras = Op::ComoDigitado, .colunas = 2, .senha = true}};

    TfrmAuthUser() {
        enterNaoPassaVazio(EdtUsuario);
        EdtUsuario.aoSair([this] { recusaCodigoDeBarras(); });
        EdtSenha.tecla("Return", "", [this] { BtnOK.clica(); });
    }
    void abre(const Linha& valores) override { Operacao.escreve(valores.ou("OPERACAO").texto(), tinta); }

    // Whoever goes on scanning does not see that the last item asks for a supervisor.
    void recusaCodigoDeBarras() {
        constexpr int menorPedaco = 4;  // of a barcode: the window may have opened while it was being read
        const QString lido = EdtUsuario.texto();
        if (lido.size() < menorPedaco || soDigitos(lido) != lido || !usuarioDeNome(EdtUsuario).vazia()) return;
        EdtUsuario.limpa();
        throw Recusa("Um código de barras foi lido aqui.\nDepois da autorização, passe o produto de novo.", &EdtUsuario);
    }

    Linha confirma() override {
        const Linha usuario = usuarioDeNome(EdtUsuario);
        exige(!usuario.vazia(), "Usuário não Cadastrado", EdtUsuario);
        const QString senha = EdtSenha.texto();
        EdtSenha.limpa();
        exige(senhaConfere(senha, usuario["SENHA_USU"].texto()), "Senha Inválida", EdtSenha);
        exige(usuario["SUPER_GRUPO"].sim(), "Usuário não é supervisor", EdtUsuario);
        return {{"COD_USU", usuario["COD_USU"]}, {"NOME_USU", usuario["NOME_USU"]}};
    }
};

static Tela tela = Tela::de<TfrmAuthUser>().exemplo([] { return Linha{{"OPERACAO", "Autenticação de Supervisor - Cancelar Venda"}}; });

TAuthUser usuarioDaSessao() { return {true, sessao().sUsuario, sessao().iCodUsu}; }

TAuthUser Autenticar(const QString& operacao) {
    if (leLinha(usuarios + "WHERE U.COD_USU = :U", {{"U", sessao().iCodUsu}})["SUPER_GRUPO"].sim()) return usuarioDaSessao();
    const Linha supervisor = Tela::executa("TfrmAuthUser", {{"OPERACAO", operacao}});
    return {!supervisor.vazia(), supervisor["NOME_USU"].texto(), supervisor["COD_USU"].inteiro()};
}
