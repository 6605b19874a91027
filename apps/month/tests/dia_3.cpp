// Tuesday, 31 March. Money comes in and goes out.

#include "backoffice/receivables/receiving/UContasRecRec.h"
#include "mes.h"
#include "platform/base/caminhos.h"
#include "tools/cobranca/banco_cobrador.h"

using namespace caderno;

namespace {

// Leaves the window open with the cursor on the customer's instalment of exactly this value, so
// whatever the caller clicks next acts on that row. If no row has the value, the step fails.
TFrmContasRecRec& atende(Loja& u, int cliente, Currency parcela) {
    auto& recebimento = *u.abre<TFrmContasRecRec>();
    u.digita(QString::number(cliente) + '\n');
    u.vaiPara(recebimento.DBGAReceber, "VALOR_CTR", parcela);
    return recebimento;
}

void recebe(Loja& u, const Loja::Dados& dados, const QString& recibo) {
    u.na("Recebimento", [&] { u.informa(dados), u.clica("OK"); });
    // Answers are laid down before the click and used in the order of the questions heard below:
    // yes to the receipt of money, yes to printing, no to the 40 columns.
    u.responde(Resposta::Sim), u.responde(Resposta::Sim), u.responde(Resposta::Nao);
    u.clica("Receber");
    u.ouviu({"Confirma o Recebimento de R$ ", "Confirma a Impressão do Recibo?", "Imprimir em 40 colunas?"});
    u.guardaImpresso(recibo);
    u.sai();
}

void abreOEscritorio(Loja& u) { u.amanhece(terceiroDia), u.entraNaRetaguarda(); }

void recebeDaAna(Loja& u) {
    // What she still owes is the total less what she paid at once; she now brings pagoPelaAna of
    // it.
    atende(u, ana, aPrazo.total() - entradaDaAna);
    recebe(u, {{"RECEBIDO", pagoPelaAna}}, "3-recibo-da-ana");
}

// To close the sale again would make its instalment anew, and forget what came back.
void devolveUmPacote(Loja& u) {
    // Nothing was paid down on this sale, so its instalment equals the total.
    atende(u, ana, naContaDaAna.total());
    u.na("Devolução", [&] {
        u.informa({{"DEVOLUCAO_CTR", devolvidoPelaAna}});
        u.clica("OK");
    });
    u.clica("Devolução");
    u.sai();

    u.abreVenda(segundoDia, naContaDaAna.total());
    u.na("Fechamento da Venda", [&] {
        u.clica("OK");
        // The refusal is what is wanted here. It is one message of two lines, not two messages.
        u.ouviu({"erro atualizando a tabela vendas\nA venda tem devoluções"});
        u.sai();
    });
    u.tecla(Key_F12);
    u.sai();
}

void emiteOBoleto(Loja& u) {
    atende(u, padaria, paraAPadaria.total());
    u.clica("Gerar Boletos");
    u.tecla(Key_PageDown, Qt::ControlModifier), u.tecla(Key_PageDown, Qt::ControlModifier);
    u.clica("Imprimir Boletos");
    // guardaImpresso gives back the text it keeps, so the printed boleto is also searched for its
    // amount.
    VERIFICA_TEXTO(u.guardaImpresso("3-boleto"), paraAPadaria.total().formata());
    u.sai();

    u.abre("TfrmGerenciaRemessas");
    u.na("Cadastro de Remessa", [&] {
        // Two buttons bear the same caption: the one in "Cadastro de Remessa" opens "Boletos
        // Pendentes", and the one in there adds them. The inner answer must be ready before the
        // outer click.
        u.na("Boletos Pendentes", [&] { u.clica("Acrescentar Boletos"); });
        u.clica("Acrescentar Boletos"), u.sai();
    });
    u.clica("Nova Remessa"), u.clica("Gerar Remessa");
    u.ouviu({"Gerado com sucesso"});
    // Takes the first file in the folder and keeps a copy, from which the bank reads in the next
    // step. The window of remittances stays open, and that step goes on in it.
    u.guardaArquivo("3-remessa.rem", QDir(caminho("Remessas")).entryInfoList(QDir::Files).value(0).filePath());
}

void oBancoResponde(Loja& u) {
    const auto conta = receber::Cedente::daLinha(BancoCobrador::contaDaDemonstracao().poe("SACADO_NOME", "CASA DO CAFÉ LTDA"));
    // The bank's answer is worked out from the very file that the program wrote, so the two steps
    // cannot be run apart.
    const BancoCobrador banco(conta, leArquivo(Loja::guardado("3-remessa.rem")));
    gravaArquivo("Retornos/banco.ret", banco.retorno({{1, BancoCobrador::Paga}}, terceiroDia));
    u.guardaArquivo("3-retorno.ret", "Retornos/banco.ret");

    u.na("Importação de Retorno", [&] {
        u.tecla(Key_Return);
        // The second grid of the window, since positions count from 0. The amount is checked
        // before "Importar" is pressed.
        QCOMPARE(u.o<TDBGrid>(1).linhas().soma("VALOR_RECEBIDO"), paraAPadaria.total());
        u.clica("Importar"), u.sai();
    });
    u.clica("Importar Retorno");
    u.ouviu({"Importado com exito"});
    u.sai();
}

// The return file has not settled the instalment: it is still found in the customer's list at its
// full value, and received like any other.
void baixaOBoleto(Loja& u) {
    atende(u, padaria, paraAPadaria.total());
    recebe(u, {{"FORMA", "09-DEPOSITO"}}, "3-recibo-da-padaria");
}

void lancaOCartao(Loja& u) {
    u.abre("TFrmLancCTRADM");
    u.informa(
        {{"EMISSAO", primeiroDia}, {"CODIGO_BANDEIRA", bandeira}, {"COD_CLI", consumidor}, {"VALOR", noCartao.total()}, {"PARCELA", 1}});
    // Only lays down the answer to the lookup; F2 opens it.
    u.escolheraVenda(primeiroDia, noCartao.total());
    u.tecla(Key_F2);
    // The lookup has filled in both fields: for a sale with code 12 the document must read "CF
    // 12".
    QCOMPARE(u.campo("DOCUMENTO").texto(), "CF " + u.campo("COD_VEN").texto());  // as the counter names a sale without a printer
    u.tecla(Key_F6), u.sai();
}

void oCartaoCaiNaConta(Loja& u) {
    u.abre("TFrmRECADM");
    u.digita(QString("%1\n\n\n").arg(administradora)), u.clica("Selecionar");
    u.na("[Recebimento]", [&] { u.informa({{"Conta", contaNoBanco}, {"Centro de Custo", "201001"}}), u.clica("OK"); });
    u.clica("Baixar");
    u.ouviu({"Confirma o Recebimento de R$ "});
    u.sai();
}

void pagaOFornecedor(Loja& u) {
    u.abre("TFrmContasPagarPag");
    u.periodo(inicioDoMes, fimDoMes), u.clica("OK");
    // The sum of the month must be the first bill alone, which also shows that no other bill falls
    // in the period. Once it is paid, the list must be empty.
    QCOMPARE(u.leFigura(), primeiraDuplicata);
    u.na("Pagamento", [&] { u.informa({{"CODIGO_FORMA_PAGAMENTO", "07-PIX"}}), u.clica("OK"); });
    u.clica("Pagar");
    u.ouviu({"Confirma o Pagamento de R$ " + primeiraDuplicata.formata() + " em PIX?"});
    QVERIFY(u.o<TDBGrid>().linhas().vazia());
    u.sai();
}

}  // namespace

// Later steps use what earlier ones made: the return file needs the remittance, and the card can
// be settled only after it was typed.
Passos mes::terceiroDia() {
    return {
        {"the office opens", abreOEscritorio},
        {"Ana pays a part, a fortnight late", recebeDaAna},
        {"and brings a packet back; her sale is not closed anew", devolveUmPacote},
        {"the bakery's boleto is printed, and goes to the bank", emiteOBoleto},
        {"the bank says that it is paid", oBancoResponde},
        {"so its instalment is received by hand", baixaOBoleto},
        {"the card payment is typed as a receivable", lancaOCartao},
        {"and settled into the bank account", oCartaoCaiNaConta},
        {"the supplier's first bill is paid", pagaOFornecedor},
    };
}
