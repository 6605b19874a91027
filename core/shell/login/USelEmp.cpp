#include "USelEmp.h"

#include "entrada_do_usuario.h"
#include "platform/base/ini.h"

namespace {

void anotaNaEstacao() {
    GravaIni("Update.ini", "Update", "CNPJEmp", sessao().sCNPJEmpresa);
    GravaIni("Update.ini", "Update", "UpdateAuto", "S");
}

void avisaSeNaoHaCaixa() {
    comErro("Erro ao Verificar se tem caixa cadastrado nesta empresa", [] {
        if (leValor("SELECT FIRST 1 COD_CAI FROM CAIXA WHERE COD_EMP = :CODEMP").nulo())
            informa(
                "Empresa sem caixa cadastrado, \r- Não deixe de cadastrar o(s) caixas para esta empresa\r- Não esqueça das configurações");
    });
}

}  // namespace

Tabela empresasDoUsuario() {
    return leTabela(
        "SELECT U.COD_EMP, E.RAZAO_EMP FROM EMPRESA_USUARIO U JOIN EMPRESA E ON E.COD_EMP = U.COD_EMP WHERE U.COD_USU = :CODUSU "
        "ORDER BY U.COD_EMP",
        {{"CODUSU", sessao().iCodUsu}});
}

TFrmSelEmp::TFrmSelEmp() {
    DBGrid.aoEscolher = [this] { entra(); };
}

void TFrmSelEmp::abre(const Linha&) {
    DBGrid.carrega(empresasDoUsuario());
    anuncia(
        DBGrid.indice() >= 0 ? "Selecione a empresa desejada" : "Este usuário não tem acesso a nenhuma empresa. Fale com o administrador.");
}

void TFrmSelEmp::entra() {
    const Linha empresa = DBGrid.atual();
    // Screens ask the session for the company at each step: what was begun in one would be saved in the other.
    if (empresa["COD_EMP"] != sessao().iEmp) fechaAsOutras("Para mudar de empresa");
    entraNaEmpresaDoUsuario(empresa["COD_EMP"].inteiro());
    // Their failures are shown, and the company stays chosen.
    acao(anotaNaEstacao);
    acao(avisaSeNaoHaCaixa);
    devolve(empresa);
}

static Tela tela = Tela::de<TFrmSelEmp>();
