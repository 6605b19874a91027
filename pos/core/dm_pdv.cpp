#include "dm_pdv.h"

#include <QRandomGenerator>
#include <QRegularExpression>

#include "core/forms/falha_do_banco.h"
#include "core/forms/telas.h"
#include "deveres_da_impressora.h"
#include "platform/base/diario.h"
#include "platform/base/ini.h"
#include "platform/devices/cupom_virtual.h"
#include "platform/fiscal-printer/impressora_simulada.h"
#include "posse_do_caixa.h"

namespace pos {

TDM DM;

namespace {

Linha indiceDaForma(int forma) {
    Linha indice;
    comErro("erro ao buscar o indice da forma de pagamento", [&] {
        indice = leLinha("SELECT * FROM INDICE_FORMA_PAGAMENTO WHERE COD_EMP = :CODEMP AND COD_CAIXA = :CODCAI AND COD_FORMA = :FORMA",
            doCaixa({{"FORMA", forma}}));
    });
    return indice;
}

QDate diaAberto() {
    return leValor(
        "SELECT MAX(DATA_ABRE) FROM ABRE_FECHA_CAIXA WHERE COD_EMP = :CODEMP AND COD_CAI = :CODCAI AND DATA_FECHA IS NULL", doCaixa())
        .data();
}

// LOGS gets the statement without its values. User 1 is who installs the system: he also sees the statement of an unforeseen failure.
QString registraFalha(const QString& modulo, const ErroBanco& erro) {
    DM.TextoLog(modulo + ": " + erro.texto());
    if (erro.tipo == ErroBanco::SemConexao || erro.comando.isEmpty()) return {};
    static const QRegularExpression tabela(R"(\b(?:FROM|INTO|UPDATE|PROCEDURE)\s+"?(\w+))", QRegularExpression::CaseInsensitiveOption);
    const QString comando = erro.comando.left(400);
    DM.gravaLOG(modulo, "ERRO", comando, tabela.match(erro.comando).captured(1));
    return sessao().iCodUsu == 1 && erro.tipo == ErroBanco::Outro ? "\n\n" + comando : QString();
}

}  // namespace

Linha doCaixa(const Linha& valores) { return Linha{{"CODEMP", sessao().iEmp}, {"CODCAI", sessao().iCaixa}}.junta(valores); }

void TDM::inicia() {
    encerra();
    defineRegistroDeFalha(registraFalha);
    ligaImpressora();
    carregaTerminal();
    novaVenda();
}

// A printer that does not start must not keep the register from selling.
void TDM::ligaImpressora() {
    const int modelo = LeIni(iniDoTerminal, secaoLocal, "ModeloECF").toInt();
    if (modelo <= 0 || modelo == modeloSemImpressora) return;
    registraImpressoraSimulada();
    try {
        ECF = abreImpressoraFiscal(modelo);
        terminal_.iModeloECF = modelo;
    } catch (const Erro& erro) {
        terminal_.sFalhaDaImpressora = erro.texto();
        TextoLog(erro.texto() + " O caixa segue sem impressora fiscal.");
    }
}

void TDM::encerra() {
    defineRegistroDeFalha({});
    terminal_ = {};
    venda_ = {};
    ECF.reset();
    nfce_.reset();
    posse_.reset();
}

void TDM::ocupaCaixa() { posse_ = std::make_shared<PosseDoCaixa>(); }

QString TDM::outraNoCaixa(Transacao& t) const {
    if (!posse_) return {};
    const Linha caixa = t.linha("SELECT USO_MAQUINA, USO_PASTA FROM CAIXA WHERE COD_EMP = :CODEMP AND COD_CAI = :CODCAI", doCaixa());
    if (caixa == posse_->estacao) return {};
    return QString("O caixa %1 passou a ser usado no computador %2, pasta %3.")
        .arg(QString::number(sessao().iCaixa), caixa["USO_MAQUINA"].texto(), caixa["USO_PASTA"].texto());
}

void TDM::carregaTerminal() {
    Terminal lido = terminal_;
    Linha caixa;
    comErro("Erro ao Buscar os Parâmetros", [&] {
        caixa = leLinha("SELECT * FROM CAIXA WHERE COD_EMP = :CODEMP AND COD_CAI = :CODCAI", doCaixa());
        lido.leEmpresa();
        lido.leParametros(parametrosDaEmpresa());
        lido.iFormaDinheiro = leValor("SELECT MIN(CODIGO) FROM FORMAS_PAGAMENTO WHERE TIPO = 'DN'").inteiro();
    });
    if (caixa.vazia()) throw Erro("Caixa não Cadastrado");
    lido.leCaixa(caixa);
    lido.leArquivos();
    lido.VendaEspelho = Terminal::vendeEspelho(lido.TP_EMISSAO, lido.VendaEspelho);

    if (!ECF) ECF = std::make_unique<CupomVirtual>(diaAberto);
    // An open coupon keeps the rounding that it began with: the invoice must agree with it.
    if (venda.iCodVenda > 0 && ECF->estado() != EstadoECF::livre) lido.bTruncar = terminal.bTruncar;
    terminal_ = std::move(lido);
}

bool TDM::servidorConectado() {
    try {
        return leValor("SELECT 1 FROM RDB$DATABASE").sim();
    } catch (const ErroBanco& erro) {
        if (erro.tipo != ErroBanco::SemConexao) throw;
        return false;
    }
}

void TDM::novaVenda() {
    venda_ = {};
    BuscaPadroes();
}

void TDM::BuscaPadroes() {
    vendedorDoCaixa(terminal.iCodVendedorCaixa ? terminal.iCodVendedorCaixa : terminal.iVendedorPadrao);
    venda_.iCodClienteVenda = terminal.iCodClientePadrao;
    venda_.iCodTipoVenda = terminal.iTipoVendaPadrao;
    venda_.preselecionaForma(terminal.iFormaDinheiro);
    venda_.iTabelaPreco = 0;
    venda_.cPercDescontoCliente = venda_.cSaldoCliente = 0;
    venda_.bControlaLimite = venda_.bVendaLiberada = false;
    venda_.sNomeClienteVenda.clear();
    venda_.sEnderecoClienteVenda.clear();
    venda_.sDocumentoClienteVenda = semDocumento;
    venda_.sPessoaAutorizada.clear();
}

void TDM::VendaEspelho(bool espelho) {
    const int emissao = leValor("SELECT TP_EMISSAO FROM CAIXA WHERE COD_EMP = :CODEMP AND COD_CAI = :CODCAI", doCaixa()).inteiro();
    espelho = Terminal::vendeEspelho(emissao, espelho);
    GravaIni(iniDoTerminal, secaoLocal, "VENDA_ESPELHO", espelho ? "S" : "N");
    terminal_.TP_EMISSAO = std::max(emissao, 0);
    terminal_.VendaEspelho = espelho;
}

void TDM::vendedorDoCaixa(int codigo) { terminal_.iCodVendedorCaixa = venda_.iCodVendedor = codigo; }

bool TDM::VerificaCaixaAberto() {
    deveresDaImpressora.GravaReducaoZAutomatica();
    return !leLinha("SELECT CODIGO FROM ABRE_FECHA_CAIXA WHERE COD_EMP = :CODEMP AND COD_CAI = :CODCAI AND DATA_ABRE = :DATA",
        doCaixa({{"DATA", QDate::currentDate()}}))
                .vazia();
}

bool TDM::CaixaFechado() { return !diaAberto().isValid(); }

// Where the Z has ended the fiscal day, nothing opens it again.
void TDM::exigeCaixaAberto() {
    exige(!CaixaFechado(), terminal.temImpressora() ? "Caixa Fechado" : "Caixa Fechado\nAbra-o em Movimentos, Abertura do Caixa.");
}

bool TDM::AbrirCaixaSeFecado() {
    while (!VerificaCaixaAberto()) {
        if (!pergunta("Caixa ainda não foi aberto, deseja abrir o caixa?", "BVPDV Informação")) return false;
        Tela::executa("TFrmAberturaCaixa");
    }
    return true;
}

void TDM::VerificaFicha() {
    const QString sinais = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ";
    QString codigo;
    while (codigo.size() < 3) codigo += sinais[QRandomGenerator::global()->bounded(sinais.size())];
    escreve([&](Transacao& t) { t.procedimento("SP_ATUALIZA_FICHA", {sessao().iEmp, codigo, QDate::currentDate()}); });
}

bool TDM::VerificaTecla(const QString& letra) { return !leLinha("SELECT 1 FROM GRUPO_TECLAS WHERE TECLA = :T", {{"T", letra}}).vazia(); }

FormaDePagamento TDM::FormaUsaTEF(int forma) {
    const Linha linha = leLinha("SELECT DESCRICAO, USA_TEF FROM FORMAS_PAGAMENTO WHERE CODIGO = :F", {{"F", forma}});
    return {linha["DESCRICAO"].texto().toUpper(), linha["USA_TEF"].sim()};
}

QString TDM::BuscaIndiceForma(int forma) { return indiceDaForma(forma)["INDICE"].texto().trimmed(); }

QString TDM::BuscaDescricaoFormaNaECF(int forma) { return indiceDaForma(forma)["DESCRICAO_ECF"].texto().trimmed(); }

int TDM::TabelaPreco(int tipoDeVenda) {
    return leValor("SELECT TABELA_PRECO_TPV FROM TIPO_VENDA WHERE COD_TPV = :T", {{"T", tipoDeVenda}}).texto().trimmed() == "P";
}

Currency TDM::BuscaTrocoVenda(int codigoDaVenda) {
    return leValor(
        "SELECT P.VALOR FROM VENDAS_FORMAS_PAGAMENTO P JOIN FORMAS_PAGAMENTO F ON F.CODIGO = P.COD_FORMA + 0 "
        "WHERE P.COD_VENDA = :V AND F.TIPO = 'TR'",
        {{"V", codigoDaVenda}})
        .moeda();
}

void TDM::GravarDadosTrasacaoUsuario(Transacao& t, const QString& usuario, int codigo) {
    t.linha(
        "SELECT RDB$SET_CONTEXT('USER_TRANSACTION', 'TRANS_USER_NAME', CAST(:NOME AS VARCHAR(60))), "
        "RDB$SET_CONTEXT('USER_TRANSACTION', 'TRANS_USER_COD', CAST(:CODIGO AS INTEGER)) FROM RDB$DATABASE",
        {{"NOME", usuario}, {"CODIGO", codigo}});
}

void TDM::gravaLOG(const QString& modulo, const QString& acao, const QString& texto, const QString& tabela) {
    const Linha registro{{"COD_EMP", sessao().iEmp}, {"USUARIO", sessao().sUsuario}, {"MODULO", modulo.left(60)}, {"TABELA", tabela},
        {"ACAO", acao.left(60)}, {"OBS", texto.left(4000)}};
    try {
        escreve([&](Transacao& t) { t.insere("LOGS", registro); });
    } catch (const Erro& erro) {
        TextoLog(QStringList{modulo, acao, texto, erro.texto()}.join(" | "));
    }
}

void TDM::TextoLog(const QString& texto) { anota(texto, diarioDoPDV); }

}  // namespace pos
