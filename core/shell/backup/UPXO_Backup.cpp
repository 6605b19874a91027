#include "UPXO_Backup.h"

#include <QDir>
#include <QScopeGuard>

#include "core/session/direitos.h"
#include "core/tax/nfe-settings/pastas_dos_documentos.h"
#include "database/backup/arquivos_da_copia.h"
#include "database/backup/copia_aberta.h"
#include "database/backup/copia_da_loja.h"
#include "notas_sem_registro.h"
#include "platform/base/caminhos.h"
#include "platform/base/datas.h"
#include "platform/base/ini.h"
#include "platform/base/tarefas.h"

namespace {

constexpr char secao[] = "ConfiguracaoBackup";
constexpr int passosDoBackup = 28;  // about as many lines as its log gets

QString opcao(const char* chave) { return LeIni(iniDaEstacao, secao, chave).trimmed(); }

QStringList pastasDeTodasAsEmpresas() {
    QStringList pastas;
    for (const Linha& empresa : leTabela("SELECT COD_EMP FROM EMPRESA ORDER BY COD_EMP"))
        for (const QString& cnpj : cnpjsDaEmpresa(empresa["COD_EMP"])) pastas << raizesDosDocumentos(cnpj);
    pastas.removeDuplicates();
    return pastas;
}

// What was done after the backup and lives on outside: with the customers, at the bank, at the authority.
QStringList oQueNaoVoltou(const QDateTime& backup) {
    const NotasSemRegistro notas = notasSemRegistro(backup);
    QStringList avisos;
    if (!notas.offline.isEmpty())
        avisos << "Estas NFC-e foram emitidas offline e não enviadas. Venda de novo o que está nelas:\n" + notas.offline.join('\n');
    if (!leLinha("SELECT FIRST 1 COD FROM BOLETOS_SACADO").vazia())
        avisos << "Boletos feitos depois do backup não voltaram. Em Cadastro de Cedente, digite em Nosso Número e Numero Remessa os "
                  "últimos que um cliente ou o banco já tem.";
    if (!notas.autorizadas.isEmpty()) {
        const bool comNFe = !notas.autorizadas.filter("NF-e").isEmpty();  // a till skips the numbers of its NFC-e
        avisos << "Estas notas foram autorizadas depois do backup e estão em vigor, mas não voltaram" +
                      QString(comNFe ? ".\nPule os números das NF-e:\n" : ":\n") + notas.autorizadas.join('\n');
    }
    if (!notas.canceladas.isEmpty())
        avisos << "Estas notas foram canceladas depois do backup e voltaram como válidas. Use \"Consulta\" em cada uma:\n" +
                      notas.canceladas.join('\n');
    return avisos;
}

Tela tela = Tela::de<TfrmPXO_Backup>();

}  // namespace

TfrmPXO_Backup::TfrmPXO_Backup() {
    for (QPlainTextEdit* memo : {&*MStatus, &*Memo1}) {
        memo->setReadOnly(true);
        memo->setFocusPolicy(Qt::ClickFocus);
    }
    p_copia->setRange(0, passosDoBackup);
    p_copia->setTextVisible(false);
    connect(&Ini, &QTimer::timeout, this, [this] {
        Ini.stop();
        BtnBackup.clica();
    });
    Local.aoSair([this] {
        gravaPasta();
        if (Restaurar.atual()) lista();
    });
    Local.aoMudar([this] {
        const bool peloBotao = !Local.edicao().isModified();
        if (peloBotao && Restaurar.atual()) lista();
    });
    Restaurar.aoMostrar([this] { lista(); });
    for (Campo* caixa : {&CheckDias, &RecuperaXML}) caixa->aoMudar([this] { lista(); });
    Backups.corDoFundo = [](const Linha& no) { return no["ARQ"].nulo() ? paleta::faixa : QColor(); };
    Backups.aoEscolher = [this] { restaura(); };
}

void TfrmPXO_Backup::abre(const Linha& valores) {
    Local = opcao("LOCAL_BACKUP");
    CheckXML = opcao("XML") == "S" ? "S" : "N";
    CheckDias = opcao("DIAS") == "S" ? "S" : "N";
    RecuperaXML = opcao("RECUPERA_XML") == "S" ? "S" : "N";
    automatico_ = valores.ou("AUTOMATICO").sim();
    if (automatico_) Ini.start(1000);
}

void TfrmPXO_Backup::acerta() {
    CheckXML.libera(false);
    BtnBackup.libera(!feito_);
    Restaurar.mostra(!automatico_);
    Memo1.mostra(!Memo1->document()->isEmpty());
}

void TfrmPXO_Backup::fecha() {
    Ini.stop();
    // In an action of its own: a full disk must not keep the window open.
    acao([this] {
        gravaPasta();
        for (const auto& [chave, caixa] : {std::pair{"XML", &CheckXML}, {"DIAS", &CheckDias}, {"RECUPERA_XML", &RecuperaXML}})
            GravaIni(iniDaEstacao, secao, chave, *caixa ? "S" : "N");
    });
}

void TfrmPXO_Backup::gravaPasta() { GravaIni(iniDaEstacao, secao, "LOCAL_BACKUP", Local.texto().trimmed()); }

bool TfrmPXO_Backup::garantePasta() {
    exige(!Local.vazio(), "Informe a pasta de backup.", Local);
    const QString pasta = caminho(Local.texto().trimmed());
    if (QFileInfo(pasta).isDir()) return true;
    if (!pergunta("Pasta selecionada inexistente!\rCriar a pasta?")) {
        informa("Backup não executado!");
        return false;
    }
    exige(QDir().mkpath(pasta), "Não foi possível criar a pasta " + pasta, Local);
    return true;
}

void TfrmPXO_Backup::fazBackup() {
    Ini.stop();
    MStatus->clear();
    p_copia->setValue(0);
    if (garantePasta()) {
        const PedidoDeCopia pedido{
            sessao().banco->conexao(), Local.texto().trimmed(), bool(CheckXML), CheckXML ? pastasDeTodasAsEmpresas() : QStringList()};
        const QPointer<QObject> viva(this);
        const auto mostraPasso = [&](const QString& passo) {
            naTela(viva, [&] {
                MStatus->appendPlainText(passo);
                p_copia->setValue(std::min(p_copia->value() + 1, passosDoBackup - 1));
            });
        };
        comErro("O backup não foi concluído.", [&] { aguarda([&] { fazCopiaDaLoja(pedido, mostraPasso); }); });
        feito_ = true;
        p_copia->setValue(passosDoBackup);
        informa("Backup Finalizado!");
    }
    if (automatico_) reject();
}

void TfrmPXO_Backup::lista() {
    const QFileInfo pasta(caminho(Local.texto().trimmed()));
    if (Local.vazio() || !pasta.isDir() || !pasta.isReadable()) return Backups.esvazia("ERRO - Estrutura de disco inválida ou inacessível");
    Tabela nos({Coluna{"TEXTO"}, Coluna{"ARQ"}});
    QDate ultimoDia;
    int numero = 0;
    for (const auto& [arquivo, momento] : copiasDaPasta(pasta.filePath())) {
        const QDate dia = momento.date();
        if (CheckDias && dia <= QDate::currentDate().addDays(-10)) break;
        if (std::exchange(ultimoDia, dia) != dia) nos.acrescenta({{"TEXTO", "Dia " + formataData(dia).replace("/", " de ")}});
        const QString texto = QString("      %1 - %2 Hora %3").arg(++numero).arg(formataData(dia), formataHora(momento.time()));
        nos.acrescenta({{"TEXTO", texto}, {"ARQ", arquivo}});
    }
    Backups.esvazia();
    Backups.carrega(nos);
}

void TfrmPXO_Backup::restaura() {
    const QString arquivo = Backups.atual()["ARQ"].texto();
    if (arquivo.isEmpty()) return;
    exige(interrompida_ || superGrupo(), "Somente um usuário de um super grupo pode restaurar um backup.");
    if (!pergunta("Esta prestes a restaurar os dados deste arquivo! Continuar?", "Atenção", Resposta::Nao)) return;

    Memo1->setPlainText("### RESTAURANDO ###\n\n-> VERIFICANDO O ARQUIVO");
    acertaTudo();
    const Conexao conexao = sessao().banco->conexao();
    const auto copia = aguarda([&] { return std::make_unique<CopiaAberta>(arquivo, conexao); });
    fechaAsOutras("Para restaurar,");
    substituiBanco(*copia);

    // The database is another one now: whatever else fails, this session must not go on in it.
    const auto aoFim = qScopeGuard(recomeca);
    acao([&] {
        comErro("Os dados foram restaurados, mas o banco não pôde ser atualizado.", [&] { aguarda([&] { copia->preparaBanco(); }); });
        if (RecuperaXML) {
            const QString pastaDosXmls = parametrosDaEmpresa()["CAMINHO_LOG_DANFE"].texto().trimmed();
            Memo1->appendPlainText("-> RESTAURANDO XMLs");
            const QString destino = pastaDosXmls.isEmpty() ? "XML" : pastaDosXmls;
            const QStringList falhas = aguarda([&] { return copia->recuperaXmls(destino, pastaDoDocumento); });
            if (!falhas.isEmpty()) mostraErro(falhas.mid(0, 10).join('\n') + QString("\n\nFalhas: %1").arg(falhas.size()));
        }
        Memo1->appendPlainText("\n### FIM DO RESTAURAR ###");
        const QStringList avisos = oQueNaoVoltou(momentoDoNome(QFileInfo(arquivo).fileName()));
        informa((QStringList("Fim da restauração!") + avisos).join("\n\n"), "Informação");
    });
}

void TfrmPXO_Backup::substituiBanco(const CopiaAberta& copia) {
    Memo1->appendPlainText("-> RESTAURANDO BASE DE DADOS\n");
    const QPointer<QObject> viva(this);
    BuscaAoFundo::largaConexoes();
    try {
        aguarda([&] {
            Banco::desconectaTodos();
            copia.substituiBanco([&](const QString& linha) { naTela(viva, [&] { Memo1->appendPlainText(linha); }); });
        });
    } catch (const ErroBanco& erro) {
        interrompida_ = interrompida_ || erro.tipo != ErroBanco::Bloqueado;
        const QString conselho = !interrompida_
                                     ? "Os dados atuais não foram alterados."
                                     : "O banco de dados pode ter ficado incompleto: restaure o backup de novo antes de trabalhar.";
        throw Erro("Erro na restauração\n" + erro.texto() + '\n' + conselho);
    }
}
