// Monday, 2 March, early. The shop is installed, and the owner tells it what he sells and to whom.

#include "database/testing/linha_de_comando.h"
#include "fiscal/nfe-services/fisc_nfe.h"
#include "mes.h"
#include "platform/base/caminhos.h"
#include "platform/base/ini.h"

using namespace caderno;

namespace {

// Creates the database with the password that the supervisor's window asks for later. The back
// office entered here stays open for the rest of these steps.
void instala(Loja& u) {
    instalaLoja(u.servidor.conexao("loja.fdb"), Loja::senha);
    GravaIni(iniDaEstacao, "ConfiguracaoLocal", "OS_SEM_ESTOQUE", "N");  // he delivers his repairs; no window offers this
    u.entraNaRetaguarda();
}

void descreveAEmpresa(Loja& u) {
    u.abre("TFrmConsEmp");
    // Finds the company's record, opens it and puts it in edit mode; F6 at the end saves it.
    u.clica("OK"), u.tecla(Key_Return), u.tecla(Key_F8);
    // This CNPJ must be the one that the supplier's invoice is addressed to, and both take it from
    // the same constant.
    u.informa({{"RAZAO_EMP", "casa do café ltda"}, {"FANTASIA_EMP", "casa do café"}, {"CNPJ_EMP", cnpjDeTeste}, {"INSC_EMP", "082560692"},
        {"END_EMP", "rua sete"}, {"NUMERO_EMP", 120}, {"BAI_EMP", "centro"}, {"CID_EMP", "vitória"}, {"CEP_EMP", "29015000"},
        {"RESP_EMP", "joaquim prado"}, {"TEL_EMP", "2733221100"}, {"TIPO_EMP", "LUCRO REAL"}, {"CODIGO_MUNICIPIO", "3205309"}});
    u.informa({{"NOME_CONTADOR", "lúcia ramos"}, {"CPF_CONTADOR", "45317828791"}, {"CRC_CONTADOR", "ES012345"},
        {"CODIGO_MUNICIPIO_CONTADOR", "3205309"}, {"EMAIL_CONTADOR", "lucia@example.com"}});
    // Two windows are open by now, the form and the search behind it, so it leaves twice.
    u.tecla(Key_F6), u.sai(), u.sai();
}

// Has to come before the purchases, since both of them expect the window of the book of entries.
void ligaOsLivros(Loja& u) {
    u.abre("TFrmConfiguracoes");
    u.informa({{"GERAR_SINTEGRA", "S"}}), u.clica("OK");
}

// Builds the supplier's invoice with the program's own NF-e types, so it always agrees with the
// test's products, costs and quantities.
QByteArray xmlDoFornecedor() {
    TNFe nota;
    nota.infNFe.Versao = 4;
    nota.Ide.modelo = 55;
    nota.Ide.tpAmb = taHomologacao;
    // Fills a complete test note with as many items as there are products. It must run before the
    // assignments below, which replace parts of what it wrote, and before Det is indexed.
    preencheNotaDeTeste(nota, 4711, int(compraImportada.size()), "42333444000199");
    nota.Emit.xNome = "TORREFACAO SERRANA LTDA";
    nota.Emit.CRT = crtRegimeNormal;
    nota.Dest.CNPJCPF = cnpjDeTeste;
    for (int i = 0; const auto& [quantidade, produto] : compraImportada) {
        TDetCollectionItem& item = nota.Det[i++];
        item.Prod.xProd = produto.nome, item.Prod.cEAN = produto.barras, item.Prod.NCM = produto.ncm;
        // The commercial and the taxed unit are the same, so quantity and price are repeated for
        // both.
        item.Prod.qCom = item.Prod.qTrib = quantidade;
        item.Prod.vUnCom = item.Prod.vUnTrib = produto.custo;
        item.Prod.vProd = quantidade * produto.custo;
        item.Imposto.ICMS.CST = cst00;
    }
    // The total, the payment and the single bill all take the cost of the purchase, which has to
    // equal the sum of the line amounts set above.
    nota.Total.ICMSTot.vProd = nota.Total.ICMSTot.vNF = nota.pag[0].vPag = compraImportada.custo();
    // Due 45 days after 2 March, on 16 April.
    nota.Cobr.Dup = {{"001", primeiroDia.addDays(45), compraImportada.custo()}};
    return GerarXml(nota).xml;
}

void importaAPrimeiraCompra(Loja& u) {
    // The import window reads the file from disk, so it is written first; a copy is kept with the
    // other papers of the day.
    gravaArquivo("fornecedor.xml", xmlDoFornecedor());
    u.guardaArquivo("1-compra-importada.xml", "fornecedor.xml");
    u.abre("TFrmEntradas");
    u.tecla(Key_F7), u.clica("Importar XML");
    u.informa({{"Caminho do arquivo XML", "fornecedor.xml"}}), u.clica("Importar");

    u.informa({{"Tipo de Entradas", 1}});
    u.tecla(Key_F5), u.tecla(Key_F8);  // finds that supplier and products are new, and registers them
    // The tax window comes up once for each product, so as many answers are lined up, and the F6
    // after the loop goes on with the import.
    for (size_t i = 0; i < compraImportada.size(); ++i)
        u.na("Tributos Produto", [&] {
            u.informa({{"COD_CFOP_DENTRO", "1102"}});
            u.ouviu({"Pegar Tributações do CFOP?"});
            u.tecla(Key_F6);
        });
    u.tecla(Key_F6);
    u.ouviu({"Nota importada com sucesso!"});
    u.sai();
}

void escrituraAPrimeiraCompra(Loja& u) {
    // The import made the first entry of a new database, so its code is 1.
    u.abre("TFrmEntradas", {{"COD_ENT", 1}});
    u.tecla(Key_F8), u.tecla(Key_F6);
    u.fechara("Registro de Entradas");
    u.na("Lançamento Contas a Pagar", [&] {
        // The bills came with the XML, so nothing is typed here. Their sum must already be the
        // cost of the purchase.
        QCOMPARE(u.o<TDBGrid>().linhas().soma("VALOR_CTP"), compraImportada.custo());
        u.sai();
    });
    u.tecla(Key_F12);
    u.sai(), u.sai();
}

// The costs came with the purchase.
void poeOsPrecos(Loja& u) {
    u.fechara("Grupo");
    // The section is made before any product is given its code.
    u.cadastra("TFrmCadSecao", {{"NOME_SEC", "oficina"}});
    for (const auto& [quantidade, produto] : compraImportada) {
        // The products are opened by code, so the codes in the test's data must be those that the
        // import gave them.
        u.abre("TFrmCadProduto", {{"COD_PRO", produto.codigo}});
        u.informa({{"VALOR_PRO", produto.preco}, {"COD_SEC", produto.secao}});
        u.fechara("Especificações");
        u.tecla(Key_F6), u.sai();
    }
}

void cadastraProduto(Loja& u, const Produto& produto, Loja::Dados dados) {
    // The common fields go in front, so those of the caller are filled in after them. The list
    // comes by value and can be changed freely.
    dados.insert(dados.begin(), {{"NOME_PRO", produto.nome}, {"COD_NCM", produto.ncm}, {"PRECO_CUSTO", produto.custo},
                                    {"VALOR_PRO", produto.preco}, {"COD_SEC", produto.secao}});
    // This window comes up while the product is being registered, so it is announced before
    // cadastra.
    u.fechara("Especificações");
    u.cadastra("TFrmCadProduto", dados);
}

void cadastraPecaEServicos(Loja& u) {
    constexpr int grupoDosServicos = 9;
    cadastraProduto(u, resistencia, {{"CODIGO_BARRA_PRO", resistencia.barras}});
    // Services keep no stock, which is why the stock check goes through the goods alone. They also
    // have a tax group of their own.
    for (const Produto& servico : {conserto, gorjeta})
        cadastraProduto(u, servico, {{"CODIGO_TIPO", "SERVICOS"}, {"CONTROLA_ESTOQUE_PRO", "N"}, {"ICMS_CONT_EST", grupoDosServicos}});
}

void digitaASegundaCompra(Loja& u) {
    u.abre("TFrmEntradas");
    // The supplier is number 1, the one that the import registered, so this step cannot come
    // before it.
    u.informa({{"CODIGO_ES", 1}, {"NUMNF_ENT", 358}, {"CODIFICACAO_FISCAL", "01"}, {"SERIE_ENT", 1}, {"COD_FOR", 1},
        {"TOTAL_PRODUTOS", compraDigitada.custo()}, {"TOTAL_ENT", compraDigitada.custo()}});
    // The header is saved first, and the items are then added to it one by one.
    u.tecla(Key_F6);
    for (const auto& [quantidade, produto] : compraDigitada) {
        u.informa({{"COD_PRO", produto.barras}, {"COD_GRP", grupoDasMercadorias}, {"CST", "000"}, {"Quant.UN", quantidade},
            {"Vl.UN", produto.custo}});
        u.clica("Grava");
    }

    u.fechara("Registro de Entradas");
    u.na("Lançamento Contas a Pagar", [&] {
        // Classification, cost centre and kind of document are given once and serve for both
        // bills; just amount and due date change between them.
        u.informa({{"COD_CLASSIFICACAO", 1}, {"CODIGO_CENTRO_CUSTO", "202002"}, {"TIPO_DOC_CTP", "duplicata"}});
        u.informa({{"VALOR_CTP", primeiraDuplicata}, {"DTVENCTO_CTP", terceiroDia}}), u.clica("Grava");
        // The second bill falls due twenty days after the first, which is due on the third day.
        u.informa({{"VALOR_CTP", segundaDuplicata}, {"DTVENCTO_CTP", terceiroDia.addDays(20)}}), u.clica("Grava");
        u.sai();
    });
    u.tecla(Key_F12);
    u.sai(), u.sai();
}

void cadastraAsPessoas(Loja& u) {
    // Adds what both customers share after their own fields. The two are registered in the order
    // that their codes in the test's data expect, Ana before the bakery.
    const auto cliente = [&](Loja::Dados dados) {
        dados.insert(dados.end(), {{"COD_CLA", 1}, {"COD_CON", 1}, {"TIPO_CREDITO_CLI", "PROMISSORIA"}, {"BAIRES_CLI", "centro"},
                                      {"CIDRES_CLI", "vitória"}, {"CEPRES_CLI", "29010000"}, {"CODIGO_IBGE", "3205309"}});
        u.cadastra("TFrmCadCli", dados);
    };
    cliente(
        {{"NOME_CLI", "ana lima"}, {"CNPJ_CLI", "52998224725"}, {"LIMITE_CLI", 600}, {"ENDRES_CLI", "rua da praia"}, {"NUMRES_CLI", 8}});
    cliente({{"FJ_CLI", "JURÍDICA"}, {"NOME_CLI", "padaria aurora ltda"}, {"CNPJ_CLI", "11444777000161"}, {"Insc.Estadual", "081234562"},
        {"LIMITE_CLI", 2500}, {"ENDRES_CLI", "avenida beira mar"}, {"NUMRES_CLI", 310}});
    u.cadastra("TFrmCadVend", {{"NOME_VEND", "rita"}});
}

void cadastraOsMeiosDeReceber(Loja& u) {
    // These are the terms of Ana's sale on credit: a part down and one instalment for the rest,
    // diasDaAna days later.
    u.cadastra("TFrmCadTipoVenda", {{"NOME_TPV", "entrada e resto"}, {"PERC_ENTRADA", percentualDeEntrada}, {"QTDPARCELAS_TPV", 1},
                                       {"DIASPRIPARC_TPV", diasDaAna}, {"CODIGO_CLASSIFICACAO", 1}});
    u.cadastra("TFrmCadConta", {{"NOME_CONTA", "banco do brasil"}});

    u.abre("TFrmCadAdmCartaoCredito");
    u.digita("rede modelo\n"), u.tecla(Key_F6);
    // With 28 days, the card sale of 2 March is paid on 30 March, still within the month that the
    // bank statement is checked for.
    u.digita("mastercard\n"), u.informa({{"TAXA_CREDITO", taxaDoCartao}, {"DIAS_CREDITO", 28}});
    u.clica("Grava"), u.sai();
}

void cadastraOCedente(Loja& u) {
    // Must exist before configuraORestante, which refers to it as COD_CEDENTE 1.
    u.cadastra(
        "TfrmCadSacadoBoleto", {{"SACADO_NOME", "casa do café ltda"}, {"SACADO_CNPJ", cnpjDeTeste}, {"SACADO_ENDERECO", "rua sete"},
                                   {"SACADO_NUMERO", 120}, {"SACADO_BAIRRO", "centro"}, {"SACADO_CIDADE", "vitória"},
                                   {"SACADO_CEP", "29015000"}, {"CODIGO_CEDENTE", "1234567"}, {"AGENCIA", "1234"}, {"AGENCIA_DIGITO", "3"},
                                   {"CONTA", "12345"}, {"CONTA_DIGITO", "6"}, {"CONVENIO", "1234567"}, {"CARTEIRA", "17"}});
}

void configuraORestante(Loja& u) {
    u.abre("TFrmConfiguracoes");
    u.informa({{"JUROS_ATRASO", jurosAoMes}, {"MANTER_DATA_NOTINHA", "S"}, {"IMP_RECIBO_PAGAMENTO", "S"}, {"HABILITAR_DEVOLUCAO", "S"},
        {"COD_CEDENTE", 1}, {"PASTA_REMESSA", "Remessas"}, {"PASTA_RETORNOS", "Retornos"}, {"SENHA_CERTIFICADO", SefazDeTeste::senha}});
    // The service charge is sold as a product, so gorjeta must already be registered for its code
    // to be valid here.
    u.informa({{"REST_USA_COMISSAO", "S"}, {"REST_SERVICO", gorjeta.codigo}, {"REST_COMISSAO", percentualDeServico}});
    u.clica("OK");
}

}  // namespace

// Later steps use the codes that earlier ones create, such as supplier, products, section and
// issuer of boletos. A record added in between shifts the numbers that the rest of the month
// counts on.
Passos mes::primeiroDiaNoEscritorio() {
    return {
        {"a new database is installed on the server", instala},
        {"the owner describes his company", descreveAEmpresa},
        {"asks for the fiscal books to be kept", ligaOsLivros},
        {"imports his supplier's invoice", importaAPrimeiraCompra},
        {"finishes it, which enters it in the book", escrituraAPrimeiraCompra},
        {"prices the goods", poeOsPrecos},
        {"adds a spare part and two services", cadastraPecaEServicos},
        {"types a paper invoice with its two bills", digitaASegundaCompra},
        {"registers two customers and a seller", cadastraAsPessoas},
        {"and two kinds of credit, a bank account and a card", cadastraOsMeiosDeReceber},
        {"registers himself as an issuer of boletos", cadastraOCedente},
        {"sets interest, boletos, certificate and service charge", configuraORestante},
    };
}
