/*
 * Drives the windows of the fiscal menu as an operator would, with a simulated printer or none,
 * and reads back the files, the messages, the paper and the database. Each test builds its own
 * Fiscal, which prepares the signing key and the registers. Files are checked by resumo, which
 * gives their record types, lengths and signature in one line, and by linhasDe, which picks
 * records by a pattern. The expected amounts come from the example sales and quotes and are
 * checked at fixed positions.
 */
#include <QMenu>
#include <ctime>

#include "fiscal/paf/assinatura_digital.h"
#include "fiscal/paf/testing/confere_assinatura.h"
#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "platform/fiscal-printer/impressora_simulada.h"
#include "pos/core/menu_fiscal.h"
#include "pos/counter/sale/fecha_cupom.h"
#include "pos/counter/sale/venda_em_curso.h"
#include "pos/counter/screen/tests/operador.h"
#include "pos/paf/printer/arquivo_fiscal.h"
#include "pos/station/UPadraoPafEcf.h"

using namespace pos;

namespace {

QDate ontem() { return QDate::currentDate().addDays(-1); }
// The name GeraMovimento gives to a file from yesterday to today. The argument is the register's
// suffix, such as "_001", used when there is one file for each register.
QString registros(const QString& caixa = {}) {
    return "RegistrosPAF" + ontem().toString("ddMMyyyy") + QDate::currentDate().toString("ddMMyyyy") + caixa + ".TXT";
}

// Latin-1 gives one character for each byte, so positions in a line are positions in the record.
// The type is a pattern tied to the start of the line, and an empty one gives all the lines that
// aren't empty.
QStringList linhasDe(const QString& nome, const QString& tipo = {}) {
    return QString::fromLatin1(leArquivo(pastaDoPAF + nome)).split("\r\n", Qt::SkipEmptyParts).filter(QRegularExpression('^' + tipo));
}

// "U1 3A2 120P2": the types in the file's order. A line of the wrong length, or a bad signature, shows in it.
QString resumo(const QString& nome) {
    // Lengths without the line break.
    static const QMap<QString, int> tamanhos{{"U1", 94}, {"A2", 48}, {"P2", 105}, {"E2", 96}, {"E3", 84}, {"D2", 212}, {"D3", 196},
        {"D4", 200}, {"H2", 138}, {"S2", 115}, {"S3", 177}, {"R01", 310}, {"R02", 101}, {"R03", 72}, {"R04", 191}, {"R05", 268},
        {"R06", 84}, {"P1", 94}, {"P9", 36}, {"D1", 94}, {"D9", 36}, {"EAD", 259}};
    std::vector<std::pair<QString, int>> tipos;
    for (const QString& linha : linhasDe(nome)) {
        // Three letters are tried first, for R01 and EAD; the rest have two. A type not in the
        // table has length 0, so such a line is returned as it stands and the comparison shows it.
        const QString tipo = linha.left(tamanhos.contains(linha.left(3)) ? 3 : 2);
        if (linha.size() != tamanhos[tipo]) return linha;
        // Counts runs and not totals: a type that comes back after another one appears twice in
        // the summary, so a wrong order of blocks is noticed.
        if (tipos.empty() || tipos.back().first != tipo) tipos.emplace_back(tipo, 0);
        ++tipos.back().second;
    }
    QStringList partes;
    for (const auto& [tipo, quantos] : tipos) partes << (quantos > 1 ? QString::number(quantos) : QString()) + tipo;
    return assinaturaConfere(caminho(pastaDoPAF + nome)) ? partes.join(' ') : "bad signature";
}

void guarda(const QString& arquivo) { gravaArquivo(artefato("fiscal-menu/" + arquivo), leArquivo(pastaDoPAF + arquivo)); }

// Changes the database through a connection of its own, without the steps the program takes when
// it connects. Such a change must show as '?' in the records.
void porFora(const QString& comando) {
    Conexao conexao = sessao().banco->conexao();
    conexao.aoConectar.clear();
    Banco banco(conexao);
    Transacao t(banco);
    t.executa(comando);
    t.confirma();
}

// Without a database path GeraMovimento refuses the register, and without a key the file can't be
// signed. The serial number carries the register's code, SERIE1 or SERIE2, so the tests can tell
// whose printer a record names.
struct Fiscal : Operador {
    Fiscal() {
        criaChavePAF();
        sql("UPDATE CAIXA SET CAMINHO_BANCO = 'loja', ECF_MFD = 'S', R01_NUMERO_SERIE = 'SERIE' || COD_CAI, R01_MF_ADICIONAL = 'A', "
            "R01_TIPO_ECF = 'ECF-IF', R01_MARCA_ECF = 'MARCA', R01_MODELO_ECF = 'SIMULADA', R01_VERSAO_SB = '01.00.02', "
            "R01_DATAHORA_SB = '2020-03-04 05:06:07', R01_NUMERO_USUARIO = 1, R01_CNPJ_USUARIO = '11222333000181', R01_IE_USUARIO = '123'");
    }
    void noMenu(const QString& botao, const QString& titulo = {}, const Acao& acao = {}) {
        const QPointer menu = abre("TFrmMenuFiscal");
        // The action has to be arranged before the click, because the click opens the window it
        // works in. Escape then closes that window, and reject closes the menu.
        if (acao) na(titulo, [&] { acao(), tecla(Key_Escape); });
        clica(botao);
        menu->reject();
    }
    TForm& frente() { return *dynamic_cast<TForm*>(janela()); }
    // Changes just the first date of the window; the end of the period stays at today, as the name
    // built by registros expects.
    void desdeOntem() { preenche(*frente().membros<TDateEdit>()[0], ontem().toString("ddMMyyyy")); }
    void geraRegistros() {
        noMenu("Registros do PAF-ECF", "Registros", [&] { desdeOntem(), clica("Gerar Arquivo"); });
    }
    int vende() {
        const int venda = vendaDeExemplo();
        pagaExemplo(1, 70);
        exige(FinalizaCupom(), "not closed");
        return venda;
    }
    void cancelaUltimo() { abre("TFrmCancelaCupomFiscal"), clica("Confirma"); }
};

bool cancelada(int venda) { return leValor("SELECT CANCELADA_VEN FROM VENDAS WHERE COD_VEN = :V", {{"V", venda}}).sim(); }

}  // namespace

class TesteDoMenuFiscal : public QObject {
    Q_OBJECT

private slots:
    void umDiaESeuArquivo() {
        Fiscal u;
        u.ligaImpressoraFiscal(true);
        // Discounts and cancellations need tax groups with an index of their own, or their totals
        // would not appear in R03.
        for (const Linha& grupo : {Linha{{"G", 90}, {"T", "DES"}, {"I", "DT"}}, Linha{{"G", 91}, {"T", "CAN"}, {"I", "Can-T"}}}) {
            sql("INSERT INTO GRUPO_ICMS (COD_GRP, NOME_GRP, TIPO_GRP) VALUES (:G, :I, :T)", grupo);
            sql("INSERT INTO INDICE_ECF (COD_EMP, COD_CAI, COD_GRP, INDICE_ECF, INDICE_R03) VALUES (1, 1, :G, :I, :I)", grupo);
        }
        u.abreODiaEVendeDuasVezes();
        u.abre("TFrmCancelaCupomFiscal");
        u.digita("\n\n");
        u.abre("TFrmFechamento");
        u.digita("\n\n");
        QCOMPARE(u.mensagens(), QStringList({"Deseja abrir o Caixa com R$ 100,00 de suprimento?", "Confirma o Cancelamento do Cupom: 4 ?",
                                    "Deseja fechar o Caixa?", "Fechamento Concluído!"}));
        QVERIFY(u.papel().contains("COO 000001 a 000007\nCRZ:000001"));
        // The cancelled coupon is out of the sum; 53.82 is the net total of the one that stands.
        QCOMPARE(leValor("SELECT SUM(TOTAL_VEN) FROM VENDAS WHERE CUPOM_FISCAL_VEN > 0 AND CANCELADA_VEN = 0").moeda(), 53.82_c);
        gravaArquivo(artefato("fiscal-menu/papel.txt"), leArquivo(ImpressoraSimulada::papel));
        gravaArquivo(artefato("fiscal-menu/chave-publica.pem"), chavePublicaPAF());
        // Once the day is closed an item can't be sold until the next day.
        u.digita(arroz);
        QVERIFY(u.mensagem().contains("só volta a vender amanhã"));

        u.na("Menu Fiscal", [&] { u.fotografa("TFrmMenuFiscal"), u.tecla(Key_Escape); });
        u.tecla(Key_M, Qt::AltModifier);
        u.geraRegistros();
        QCOMPARE(u.mensagens(), QStringList{"Arquivo " + caminhoVisivel(pastaDoPAF + registros()) + " gerado com sucesso"});
        guarda(registros());
        // The order is that of the calls in GeraMovimento. 120 P2 are the cash and term prices of
        // 60 products, and a single E3 follows the stock.
        QCOMPARE(resumo(registros()), "U1 3A2 120P2 51E2 E3 D2 2D3 S2 2S3 R01 R02 11R03 2R04 5R05 2R06 EAD");
        // After the unit come the "T" for truncation, the kind of production, the tax situation
        // with its rate of 7.00, and the price of 27.90.
        QVERIFY(linhasDe(registros(), "P2")[0].endsWith("UN    TTT0700000000002790"));
        // The quote adds up to 364.00, in 8 digits with two for the cents.
        QCOMPARE(linhasDe(registros(), "D2")[0].mid(141, 8), "00036400");
        // 10.000 units at 27.90 without a discount give 279.00.
        QCOMPARE(linhasDe(registros(), "D3")[0].mid(140), "0010000UN 00002790000000000000000000000000027900T0700N32");
        // A gross sale of 104.70, which counts the discount and the cancelled coupon too.
        QCOMPARE(linhasDe(registros(), "R02")[0].mid(86), "00000000010470N");
        // The parts make up the gross sale of R02: 25.11 + 17.10 + 11.61 is 53.82, the net sale;
        // with 5.98 of discount it is 59.80, and with 44.90 of cancellations 104.70.
        for (const char* total : {"T0700\\d{9}2511", "F1 +0+1710", "I1 +0+1161", "DT +0+598", "Can-T +0+4490"})
            QVERIFY2(linhasDe(registros(), QString("R03.*%1$").arg(total)).size() == 1, total);
        // Subtotal 59.80, discount 5.98, no surcharge and total 53.82, with the subtotal worked
        // out by Gera_R04_R05.
        QCOMPARE(linhasDe(registros(), "R04")[0].mid(66, 57), "000000000059800000000000598V0000000000000V00000000005382N");
        QString cancelados;
        // The cancellation flag stands at position 122 of an R04 and 230 of an R05. In the string
        // the two coupons come first, then the five items: the first coupon stands and the second
        // is cancelled, along with the last two items.
        for (const QString& linha : linhasDe(registros(), "R0[45]")) cancelados += linha[linha[2] == '4' ? 122 : 230];
        QCOMPARE(cancelados, "NSNNNSS");

        // Nothing was changed from outside yet, so no record may carry the mark.
        QCOMPARE(linhasDe(registros(), ".*\\?"), QStringList());
        porFora("UPDATE PRODUTO SET VALOR_PRO = 1 WHERE COD_PRO = 1");
        u.geraRegistros();
        // The mark takes the blanks after the unit. Only the two price records of product 1 have
        // it, and they are the first two because P2 is sorted by product code.
        QCOMPARE(linhasDe(registros(), ".*\\?"), linhasDe(registros(), "P2.*UN\\?{4}"));
        QCOMPARE(linhasDe(registros(), ".*\\?"), linhasDe(registros(), "P2").first(2));
        // A deleted row has no record left to mark, so it must show in U1.
        porFora("DELETE FROM ESTOQUE WHERE COD_PRO = 3 AND COD_EMP = 1");
        u.geraRegistros();
        QVERIFY(linhasDe(registros(), "U1")[0].endsWith("??"));
    }

    void semImpressoraSoOsArquivos() {
        Fiscal u;
        sessao().iCodUsu = 0;
        // These buttons depend on the printer; without one they must do nothing and show no
        // message.
        for (const char* botao : {"LX", "Arq. MF", "Identificação PAF-ECF", "Transf. Mesas", "Parametros de Configuração", "Mesas Abertas"})
            u.noMenu(botao);
        u.noMenu("LMFC", "LMFC", [&] { u.clica("Imprimir"), u.clica("Gravar Arquivo"); });
        QCOMPARE(u.mensagens(), QStringList());

        u.noMenu("Tab.Índice Técnico Produção");
        const QStringList producao = linhasDe("TabelaProducao.TXT");
        QVERIFY2(producao.size() == 5 && producao[0].startsWith("000053 ") && producao[1].startsWith("   000001      1,000  ARROZ"),
            qPrintable(producao.join('\n')));
        QVERIFY(leArquivo(pastaDoPAF + "TabelaProducao.TXT").contains("\r\n\r\nEAD"));

        // Just product 2 gets a term price, so the term file must hold a single product. Its name
        // has an accent, a line break and a sign that could break the record.
        sql("UPDATE PRODUTO SET PRECO_PRAZO_PRO = IIF(COD_PRO = 2, 9.15, 0), NOME_PRO = IIF(COD_PRO = 2, :NOME, NOME_PRO)",
            {{"NOME", "PÃO\r\n½ KG"}});
        u.noMenu("Tabela de Produtos", "Tabela", [&] { u.clica("Gerar Arquivo"), u.fotografa("TFrmPafEcfTabelaProduto"); });
        QCOMPARE(u.mensagens().last(), "Arquivo Gerado");
        // The normal file uses one price for each product, hence 60 records and not the 120 of the
        // registers file.
        QCOMPARE(resumo("TABELA_PRODUTOS_NORMAL.TXT"), "P1 60P2 P9 EAD");
        QCOMPARE(resumo("TABELA_PRODUTOS_PRAZO.TXT"), "P1 P2 P9 EAD");
        // The accent is gone, the line stayed in one piece and the price is 9.15.
        QCOMPARE(linhasDe("TABELA_PRODUTOS_PRAZO.TXT", "P2.*PAO .*0915$").size(), 1);
        // The trailer repeats the number of P2 records.
        QVERIFY(linhasDe("TABELA_PRODUTOS_NORMAL.TXT", "P9")[0].endsWith("000060"));

        u.noMenu("DAV Emitidos", "DAV", [&] { u.desdeOntem(), u.clica("Arquivo TXT"), u.clica("OK"), u.fotografa("TFrmDavEmitidos"); });
        QCOMPARE(resumo("DAV_EMITIDOS.TXT"), "D1 D2 2D3 D9 EAD");
        // The quote was neither printed nor sold, so its record names no printer.
        QVERIFY(!linhasDe("DAV_EMITIDOS.TXT", "D2")[0].contains("SERIE"));
        for (const char* nome : {"TabelaProducao.TXT", "TABELA_PRODUTOS_NORMAL.TXT", "TABELA_PRODUTOS_PRAZO.TXT", "DAV_EMITIDOS.TXT"})
            guarda(nome);
    }

    void cadaCaixaTemSeuArquivo() {
        Fiscal u;
        // Belongs to register 2, so it must appear in that register's file and be absent from the
        // other's.
        sql("INSERT INTO TROCO_CARTAO_H2 VALUES (1, 2, 8, 9, CURRENT_DATE, 3.21, '11.222.333/0001-81', '529.982.247-25', '77')");
        // With a sale's counter the quote keeps its printer fields, and they must be those of
        // register 2.
        sql("UPDATE ORCAMENTO SET COD_CAI = 2, COO_VENDA = 44");
        sql("INSERT INTO ITENS_ORCAMENTO_LOG (CODIGO, ORDEM, COD_PRO, QUANT, VALOR, DESCONTO, CANCELADO, TIPO, DATA_ALT, HORA_ALT) "
            "SELECT CODIGO, 1, 1, 3, 27.90, 1.20, 0, 'A', DATA, '10:11:12' FROM ORCAMENTO");
        // One of the two items of the open account is cancelled, which leaves one S3.
        sql("UPDATE ITENS_CONTA_CLIENTE SET CANCELADO = 1 WHERE ORDEM = 1");
        u.noMenu("Movimento por ECF", "Movimento", [&] { u.desdeOntem(), u.clica("OK"), u.fotografa("TFrmMovimentoPorECF"); });
        // One message for each register, since "Todas" is the choice when the window opens.
        QCOMPARE(u.mensagens().size(), 2);
        QCOMPARE(linhasDe(registros("_001"), "H2"), QStringList());
        QCOMPARE(linhasDe(registros("_002"), "H211222333000181SERIE2.*0000080000090000000000321\\d{8}000529982247250000077$").size(), 1);
        QCOMPARE(linhasDe(registros("_002"), "E3SERIE2").size(), 1);
        // The quote of register 2 is found in the file of register 1, because the D records cover
        // the whole company.
        QCOMPARE(linhasDe(registros("_001"), "D2.*SERIE2.*000044002").size(), 1);
        // 3.000 units at 27.90 less 1.20 give 82.50, and the final A is the kind of change.
        QCOMPARE(linhasDe(registros("_001"), "D4.{21}101112.{114}0003000UN 00002790000001200{18}8250T0700N32A$").size(), 1);
        QCOMPARE(linhasDe(registros("_001"), "S3").size(), 1);

        // Makes the S records fall back on the company's CNPJ, checked at the end of the test.
        sql("UPDATE CAIXA SET R01_CNPJ_USUARIO = NULL");

        // Moved to another company, the quote must leave the file, so S2 follows E3 with no D
        // record between them.
        sql("UPDATE ORCAMENTO SET COD_EMP = 2, COD_CAI = 1");
        sql("UPDATE ESTOQUE SET ESTOQUE_INICIAL = -2.5 WHERE COD_PRO = 1 AND CODIGO_LOCAL_ESTOQUE = 1");
        u.noMenu("Registros do PAF-ECF", "Registros", [&] {
            u.desdeOntem();
            u.frente().membros<Pagina>()[1]->entra();
            // Nothing was added yet, so the first click must be refused with the message checked
            // below.
            u.clica("Gerar Arquivo");
            // The same product is chosen twice and the grid must keep one row.
            for (int vez = 0; vez < 2; ++vez) u.na("Tabela de Produtos", [&] { u.digita("ARROZ\n\n"); }), u.clica("Adicionar");
            u.fotografa("TfrmRegistrosDoPafEcf");
            QCOMPARE(u.frente().membros<TDBGrid>()[0]->linhas().tamanho(), 1);
            u.clica("Gerar Arquivo");
        });
        QCOMPARE(u.mensagem(), "Você precisa selecionar ao menos um produto!");
        // The choice of products limits E2 to one record, while P2 still covers all the products.
        QVERIFY2(resumo(registros()).contains("120P2 E2 E3 S2"), qPrintable(resumo(registros())));
        QVERIFY(linhasDe(registros(), "E2")[0].endsWith("-000002500"));
        QCOMPARE(linhasDe(registros(), "S[23]11222333000181").size(), 2);
    }

    // Makes one good file, then has three later runs fail for different reasons: no key, a value
    // that doesn't fit and a register without a path. Each time the good file must remain, byte
    // for byte.
    void depoisDeUmaFalhaFicaOArquivoAnterior() {
        Fiscal u;
        u.geraRegistros();
        // Clears the message of the good run, so that falha sees just its own.
        u.mensagens();
        const QByteArray anterior = leArquivo(pastaDoPAF + registros());
        const auto falha = [&](const QString& trecho) {
            u.geraRegistros();
            const QStringList ditas = u.mensagens();
            QVERIFY2(ditas.size() == 1 && ditas[0].contains(trecho), qPrintable(ditas.join('\n')));
            QCOMPARE(leArquivo(pastaDoPAF + registros()), anterior);
            // No provisional file may be left in the folder either.
            QCOMPARE(QDir(caminho(pastaDoPAF)).entryList(QDir::Files), QStringList{registros()});
        };
        // Changes the contents a new file would have; otherwise a wrongly replaced file would look
        // the same as the old one.
        sql("UPDATE PRODUTO SET VALOR_PRO = 3");
        QFile::remove(caminho(arquivoDaChavePAF));
        falha("chave de assinatura");
        criaChavePAF();
        // The total has 8 digits with the cents, so it ends at 999,999.99 and 1,000,000.00 is too
        // long. The message has to name the field.
        sql("UPDATE ORCAMENTO SET TOTAL = 1000000");
        falha("VLT_DAV");
        sql("UPDATE CAIXA SET CAMINHO_BANCO = NULL");
        falha("Caixa desejado não configurado");
    }

    void leiturasERelatorios() {
        Fiscal u;
        u.ligaImpressoraFiscal();
        u.vende();
        // Only the first item came from another table, so the report must have one heading, for
        // origin 7.
        sql("UPDATE ITENS_CONTA_CLIENTE SET CONTA_ORIGEM = IIF(ORDEM = 1, 7, 0)");
        sql("UPDATE ORCAMENTO SET SEQUENCIA_DAV = 42");
        GravaIni(iniDoTerminal, "IDENTIFICACAO_PAF", "NUMERO_LAUDO", "ABC0012020");
        for (const char* botao : {"LX", "Identificação PAF-ECF", "Transf. Mesas", "Parametros de Configuração", "Mesas Abertas"})
            u.noMenu(botao);
        u.noMenu("DAV Emitidos", "DAV", [&] { u.desdeOntem(), u.clica("OK"); });
        u.noMenu("Meios de Pagamento", "Meios", [&] { u.clica("OK"); });
        u.noMenu("LMFS", "LMFS", [&] {
            // The CRZ fields are still empty at the first click, and then they hold 7 to 5; each
            // case has its own message.
            u.clica("Intervalo CRZ"), u.clica("Imprimir");
            u.digita("7\n5"), u.clica("Imprimir");
            u.fotografa("TFrmLMF");
            u.clica("Período de data"), u.clica("Imprimir");
        });
        QCOMPARE(u.mensagens(), QStringList({"Verifique as Reduções digitadas", "A Redução Final esta menor que Redução Inicial"}));
        gravaArquivo(artefato("fiscal-menu/relatorios.txt"), leArquivo(ImpressoraSimulada::papel));
        for (const char* trecho : {"LEITURA X", "Laudo: ABC0012020", "Mesa Origem: 007 Mesa Destino: 005", " 2,000 32,00\n",
                 "Mesas Abertas", "0000000042 ORCAMENTO", "DINHEIRO CUPOM FISCAL 70,00", "FISCAL SIMPLIFICADA"})
            QVERIFY2(u.papel().contains(trecho), trecho);
        QCOMPARE(u.papel().count("Mesa Origem"), 1);

        // Without the printer's memory file there is just a message. Once it is in the folder, the
        // same button must produce a signed text.
        u.noMenu("Arq. MF");
        QVERIFY(u.mensagem().contains("não foi encontrado"));
        gravaArquivo(pastaDoPAF + "ArqMF.bin", "memoria");
        u.noMenu("Arq. MF");
        QVERIFY(assinaturaConfere(caminho(pastaDoPAF + "ArqMF.txt")));
        u.noMenu("Arq. MFD", "Arquivo MFD", [&] {
            u.clica("Intervalo COO"), u.digita("2\n2"), u.clica("Gravar Arquivo");
            QCOMPARE(u.mensagens().last(), "Processo Concluído");
            // A start in 2099 lies after the end date and must be refused.
            u.clica("Período de data"), u.digita("01012099"), u.clica("Gravar Arquivo");
        });
        QCOMPARE(u.mensagens(), QStringList{"A data final não pode ser menor que a data inicial"});
        // The date file checked here comes from the window's other mode, not from the COO range
        // used first.
        QVERIFY(leArquivo(pastaDoPAF + "MFD_DATA.txt").contains("LEITURA X") && assinaturaConfere(caminho(pastaDoPAF + "MFD_DATA.txt")));
    }

    void oMenuDaImpressoraSoExisteComEla() {
        Fiscal u;
        const auto itens = [] {
            const TFrmPadraoPafECf principal;
            for (const QMenu* menu : principal.findChildren<QMenu*>())
                if (menu->title() == "&Impressora Fiscal") return int(menu->actions().size());
            return 0;
        };
        // The menu is built with the main window, so the printer has to be connected before the
        // window is created; hence the restart.
        QCOMPARE(itens(), 0);
        u.reinicia(), u.ligaImpressoraFiscal();
        QCOMPARE(itens(), 6);
    }

    void programacao() {
        Fiscal u;
        u.ligaImpressoraFiscal();
        u.abre("TFrmHorarioVerao");
        u.clica("Habilitar"), u.clica("Habilitar"), u.fotografa("TFrmHorarioVerao");
        QCOMPARE(u.frente().membros<TMemo>()[0]->texto(), QString("Impressora programada para horário de verão"));
        u.abre("TFrmAliquota");
        u.digita("2,5"), u.clica("Programar");
        QCOMPARE(u.mensagens(), QStringList());
        // The same rate can be programmed again as a service tax, and the totalizer then ends in
        // S.
        u.clica("ISS"), u.clica("Programar"), u.fotografa("TFrmAliquota");
        QCOMPARE(DM.ECF->aliquotas().back().totalizador(), "2,5S");
        u.abre("TFrmProgramaRelGerencial");
        u.digita("3\nmesas\n\n");
        QCOMPARE(u.mensagens().last(), QString("Relatório Gerencial programado"));
        u.abre("TFrmLMFRed");
        // 7 to 5 is an inverted range, refused here with another text than in the LMFS window.
        u.digita("7\n5\n\n");
        QCOMPARE(u.mensagem(), "A redução final não pode ser menor que a inicial");
        u.abre("TfrmNotaFiscalComcomitante");
        u.digita("1a2"), u.tecla(Key_Backspace), u.clica("OK");
        QCOMPARE(DM.venda.NumeroNF, 12);
    }

    // Goes through the reasons to refuse a cancellation and then through a database that fails
    // after the printer has cancelled.
    void soOUltimoCupomSemNotaSeCancela() {
        Fiscal u;
        u.ligaImpressoraFiscal();
        levaMenuFiscalAsJanelasComuns(u);
        const int primeira = u.vende(), ultima = u.vende();
        // The first sale now belongs to another register, so the cancellations that follow must
        // leave it alone.
        sql("UPDATE VENDAS SET CUPOM_FISCAL_VEN = 2, COD_CAI = 2 WHERE COD_VEN = :V", {{"V", primeira}});
        u.abre("TFrmCancelaCupomFiscal");
        bool abriu = false;
        u.na("Menu Fiscal", [&] { abriu = true, u.tecla(Key_Escape); });
        u.tecla(Key_F10);
        QVERIFY(abriu);
        // Only the last coupon can be cancelled, and 1 isn't it.
        u.preenche(*u.frente().membros<TAlignEdit>()[0], "1"), u.clica("Confirma");
        QCOMPARE(u.mensagens(), QStringList{"Cupom Fiscal não pode ser cancelado"});

        sql("UPDATE VENDAS SET CHAVE_NFCE = '35' WHERE COD_VEN = :V", {{"V", ultima}});
        u.cancelaUltimo();
        // The refusal has to come before the printer is used: the coupon can still be cancelled
        // there.
        QVERIFY(u.mensagens().last().contains("tem NFC-e") && DM.ECF->podeCancelarUltimo());

        sql("UPDATE VENDAS SET CHAVE_NFCE = NULL WHERE COD_VEN = :V", {{"V", ultima}});
        // An instalment of this sale counts as received, which blocks the cancellation until its
        // payment date is cleared.
        sql("UPDATE CONTAS_RECEBER SET COD_VENDA = :V, DTPAGTO_CTR = DATA_CTR + 1 ROWS 1", {{"V", ultima}});
        u.cancelaUltimo();
        QVERIFY(u.mensagens().last().contains("parcelas recebidas") && DM.ECF->podeCancelarUltimo());

        sql("UPDATE CONTAS_RECEBER SET DTPAGTO_CTR = NULL WHERE COD_VENDA = :V", {{"V", ultima}});
        // Makes each update of a sale fail, so the printer cancels the coupon and the database
        // can't record it.
        sql("CREATE TRIGGER RECUSA_VENDA FOR VENDAS BEFORE UPDATE AS BEGIN EXCEPTION RECUSA; END");
        u.cancelaUltimo();
        QVERIFY(u.mensagens().last().startsWith("O cupom foi cancelado, mas") && !cancelada(ultima));
        sql("DROP TRIGGER RECUSA_VENDA");
        u.reinicia();
        // After the restart this check brings the database into line with the printer, and just
        // for the last sale.
        DM.VerificaCaixaAberto();
        QVERIFY(cancelada(ultima) && !cancelada(primeira));
    }

    void oCupomInterrompidoConstaComoCancelado() {
        Fiscal u;
        u.ligaImpressoraFiscal();
        const int venda = vendaDeExemplo();
        // Restarting with the sale still open stands for a power cut. The sale has no total and no
        // payment, which is what Gera_R04_R05 takes as a cancelled coupon.
        u.reinicia();
        u.geraRegistros();
        QCOMPARE(linhasDe(registros(), "R04.{119}S").size(), 1);
        // Comparing with all the R05 records shows that the items follow their coupon.
        QCOMPARE(linhasDe(registros(), "R05.{227}S"), linhasDe(registros(), "R05"));

        BuscaVendaAberta();
        // Puts the interrupted sale on the previous day before it is taken up again and cancelled.
        sql("UPDATE VENDAS SET DATA_VEN = :DIA WHERE COD_VEN = :V", {{"DIA", ontem()}, {"V", venda}});
        CancelaVenda({.AUTORIZADO = true});
        u.geraRegistros();
        const QStringList cupons = linhasDe(registros(), "R04.{119}S");
        QCOMPARE(cupons.size(), 2);
        // The counter takes 6 digits and the date 8: coupons 1 and 2, both with today's date
        // although the sale had been moved to yesterday.
        for (int i : {0, 1}) QCOMPARE(cupons[i].mid(52, 14), "00000" + QString::number(i + 1) + QDate::currentDate().toString("yyyyMMdd"));
        QCOMPARE(linhasDe(registros(), "R05.{227}S").size(), 6);
    }

    void oRelatorioInterrompidoNaoPrendeAImpressora() {
        Fiscal u;
        u.ligaImpressoraFiscal();
        // A report is left open before each button, and the button has to work all the same.
        for (const char* botao : {"LX", "Identificação PAF-ECF"}) DM.ECF->abreRelatorio(0), u.noMenu(botao);
        u.entra();
        DM.ECF->abreRelatorio(0);
        u.digita(arroz);
        QCOMPARE(u.mensagens(), QStringList());
        QCOMPARE(DM.venda.itens.size(), 1);
        // Three reports opened by the test and the one of the identification make four.
        QCOMPARE(leValor("SELECT COUNT(*) FROM OUTROS_DOCUMENTOS_ECF WHERE DESCRICAO = 'RG'").inteiro(), 4);
    }

    void aReducaoSemResumoEGravadaUmaVez() {
        Fiscal u;
        u.ligaImpressoraFiscal();
        u.vende();
        // Sent straight to the printer, so the program has no summary of this reduction.
        DM.ECF->reducaoZ();
        // The first start records the summary and the second must not add it again, or the sum
        // would be twice 63.80.
        for (int vez = 0; vez < 2; ++vez) u.reinicia(), DM.VerificaCaixaAberto();
        QCOMPARE(leValor("SELECT SUM(VENDA_BRUTA) FROM MAPA_RESUMO").moeda(), 63.80_c);
        QCOMPARE(u.mensagens(), QStringList());
        QVERIFY(DM.CaixaFechado());
    }

    void aReducaoPendenteSaiAntesDoItem() {
        // The C library reads TZ again only after tzset; an empty name removes the variable.
        const auto fuso = [](const QByteArray& zona) { zona.isEmpty() ? qunsetenv("TZ") : qputenv("TZ", zona), tzset(); };
        // The zone belongs to the whole process, so it is put back even when a check ends the test
        // early.
        const auto restaura = qScopeGuard([&, anterior = qgetenv("TZ")] { fuso(anterior); });
        // In POSIX zones the sign is reversed: +12 is 12 hours behind UTC and the -14 used later
        // is 14 hours ahead. The clock jumps 26 hours, so the date changes at whatever time the
        // test runs.
        fuso("OESTE+12");
        Fiscal u;
        u.ligaImpressoraFiscal();
        u.vende();
        fuso("LESTE-14");
        // Leaves a pre-sale from an earlier day, which must reach status 2 when the new day
        // starts.
        sql("UPDATE PRE_VENDA SET DATA_PRE = :DIA", {{"DIA", ontem().addDays(-1)}});
        u.entra();
        // The operator refuses to open the register, yet the reduction of the day before must have
        // been recorded.
        u.responde(Resposta::Nao);
        u.digita(arroz);
        QCOMPARE(u.mensagens(), QStringList{"Caixa ainda não foi aberto, deseja abrir o caixa?"});
        QCOMPARE(leValor("SELECT SUM(VENDA_BRUTA) FROM MAPA_RESUMO").moeda(), 63.80_c);
        QCOMPARE(leValor("SELECT STATUS_PRE FROM PRE_VENDA"), Valor(2));
        QVERIFY(u.papel().contains("Mesas Abertas"));
    }
};

QTEST_MAIN(TesteDoMenuFiscal)
#include "test_menu_fiscal.moc"
