// Wednesday, 1 April. The bookkeeper closes March, and the owner tries whether his backup is worth anything.

#include "core/forms/testing/escolhe_arquivo.h"
#include "core/forms/testing/linhas.h"
#include "core/forms/testing/retrato.h"
#include "core/shell/backup/UPXO_Backup.h"
#include "database/testing/linha_de_comando.h"
#include "fiscal/sintegra/testing/sintegra_leitor.h"
#include "fiscal/sped-engine/testing/sped_leitor.h"
#include "mes.h"
#include "platform/base/caminhos.h"

using namespace caderno;

namespace {

// Filled by fazOBackup and compared by restauraEmOutroBanco. It stands outside them because a step
// is handed nothing but the shop.
QStringList naHoraDoBackup;

void abreOEscritorio(Loja& u) { u.amanhece(diaDoContador), u.entraNaRetaguarda(); }

void fazOInventario(Loja& u) {
    u.abre("TFrmGeraInventario");
    // The day is typed, for the clock already stands in April and the inventory is that of the
    // month's end.
    u.informa({{"Data p/geração", fimDoMes}}), u.clica("Gerar"), u.sai();

    u.abre("TFrmRelInventario");
    u.clica("OK");
    u.responde(Resposta::Nao), u.clica("Imprimir");
    u.ouviu({"Agrupar por Grupo de ICMS?"});
    u.guardaImpresso("4-inventario");
    u.sai();
}

// Done before the files for March are made, so Sintegra and both EFDs are written while the group
// already has April's rate. F8 opens the record for change and F6 saves it.
void mudaAAliquota(Loja& u) {
    u.abre("TFrmCadGICMS", {{"COD_GRP", grupoDasMercadorias}});
    u.tecla(Key_F8);
    u.informa({{"ALIQUOTA_GRP", aliquotaDeAbril}});
    u.tecla(Key_F6);
    u.sai();
}

void geraOSintegra(Loja& u) {
    const QString arquivo = Loja::guardado("4-sintegra.txt");
    u.abre("TFrmSintegra");
    u.periodo(inicioDoMes, fimDoMes);
    u.na("Salvar", [&] { escolheArquivo(u, arquivo); });
    u.clica("OK");
    QStringList ditas;
    // The file may take a while after the click, so the messages are gathered until one comes, for
    // two minutes at most. ouviu would look only once.
    QVERIFY(QTest::qWaitFor([&] { return !(ditas << u.mensagens()).isEmpty(); }, 120'000));
    QCOMPARE(ditas, {"Arquivo Criado com Êxito"});
    QCOMPARE(u.campo("Observações").texto(), "");
    // Comparing the joined faults with an empty text makes a failed test print them all.
    QCOMPARE(falhasDoSintegra(leArquivo(arquivo)).join('\n'), "");
    u.sai();
}

// The window must have nothing to complain of either.
QString geraSped(Loja& u, const QString& nome) {
    u.informa({{"Data de Inicio", inicioDoMes}, {"Data final", fimDoMes}}), u.clica("Gerar");
    const QString andamento = emTexto(u.o<TDBGrid>().linhas(), {"TEXTO"});
    // exige and not QVERIFY, which returns without a value and so does not fit a function that
    // returns a QString.
    exige(andamento.endsWith("Sped gerado com sucesso!"), andamento);
    // The path is all that follows the first line of the message: "A\nB" gives "B".
    u.guardaArquivo(nome, u.mensagem().section('\n', 1));
    u.sai();
    return Loja::guardado(nome);
}

void geraAEFD(Loja& u) {
    u.abre("TfrmSpedFiscal");
    QCOMPARE(defeitosDaEFD(geraSped(u, "4-efd-icms-ipi.txt")).join('\n'), "");
}

void geraAEFDContribuicoes(Loja& u) {
    u.abre("TfrmSpedPis");
    QCOMPARE(defeitosDaEFDContribuicoes(geraSped(u, "4-efd-contribuicoes.txt")).join('\n'), "");
}

void juntaOsXmls(Loja& u) {
    u.abre("TfrmEmailXML");
    u.informa({{"MES", "MARÇO"}}), u.clica("Gerar Backup");
    u.ouviu({"Backup Concluído!"});
    // The file is named by year and month, then "_XML".
    u.guardaArquivo("4-xml.zip", "FISCAIS/XML/202603_XML.zip");
    u.sai();
}

void fazOBackup(Loja& u) {
    u.abre("TfrmPXO_Backup");
    u.informa({{"Pasta de backup", "Backups"}}), u.clica("Fazer Backup");
    // The folder is not there yet, and the first message says so; the backup is made all the same.
    u.ouviu({"Pasta selecionada inexistente!", "Backup Finalizado!"});
    sql("UPDATE CAIXA SET USO_CONEXAO = NULL");  // as the restore leaves them: no till is connected to the new database
    // Taken after the line above, or the restored database would differ from it in CAIXA.
    naHoraDoBackup = retratoDoBanco();
    u.sai();
}

void restauraEmOutroBanco(Loja& u) {
    // The first database is left before the second is made. That one gets the same password,
    // because the login types Loja::senha.
    u.saiDoPrograma();
    instalaLoja(u.servidor.conexao("outra.fdb"), Loja::senha);
    u.entraNaRetaguarda();
    // Shows that the second database starts without sales, so what is found later came from the
    // backup.
    QCOMPARE(leValor("SELECT COUNT(*) FROM VENDAS"), 0);

    auto& backup = *u.abre<TfrmPXO_Backup>();
    backup.recomeca = [] {};  // the program would start again here
    u.tecla(Key_PageDown, Qt::ControlModifier);
    backup.Backups.focaliza(), u.tecla(Key_Down), u.tecla(Key_Return);
    u.ouviu({"Esta prestes a restaurar", "Fim da restauração!"});
    // Without this the comparison below could pass by reading the first database against itself.
    QVERIFY(sessao().banco->conexao().endereco.endsWith("outra.fdb"));
    QCOMPARE(retratoDoBanco(), naHoraDoBackup);
}

}  // namespace

// The restore stands last because it leaves the session on the second database.
Passos mes::diaDoContador() {
    return {
        {"the office opens", abreOEscritorio},
        {"the inventory of the last day is taken", fazOInventario},
        {"the state's rate rises with the new month", mudaAAliquota},
        {"Sintegra passes its reader", geraOSintegra},
        {"so does the EFD ICMS/IPI", geraAEFD},
        {"and the EFD-Contribuicoes", geraAEFDContribuicoes},
        {"the month's XML files are packed", juntaOsXmls},
        {"the owner makes a backup", fazOBackup},
        {"restored over a second new database, it is the first one, table by table", restauraEmOutroBanco},
    };
}
