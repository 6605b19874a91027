/*
 * Lists the invoices of a period and sends them to, or looks them up on, the chosen accounting
 * server. What differs between invoice kinds comes from notas_. Consulting and sending both pass
 * through exigeServidor first, and reenvia and enviaTodos share envia, which stores the returned
 * id in the note's row. That id marks a note as sent, and enviaTodos skips those that have one.
 */
#include "console_contabil.h"

#include <QAction>
#include <QClipboard>
#include <QGuiApplication>
#include <QPlainTextEdit>
#include <QTimer>

#include "USenhaDeAcesso.h"
#include "core/forms/UStatusNfe.h"
#include "core/forms/leitura_filtrada.h"

using namespace contabil;

namespace {

struct TformEnvio : TForm {
    Janela janela{this, "Status de envio", 6};
    Controle<QPlainTextEdit> Memo{this, {.colunas = 0, .elastica = true}};
    TSair BtnFechar{this, "&Fechar"};

    void abre(const Linha& valores) override {
        Memo->setReadOnly(true);
        // Tab leaves the text box instead of being caught by it, so the keyboard can reach the
        // button.
        Memo->setTabChangesFocus(true);
        setMinimumHeight(420);
        Memo->setPlainText(valores["TEXTO"].texto());
        BtnFechar.focaliza();
    }
};

// Only Onvio asks; for the other destinations the answer is yes at once.
bool confirmaEnvio(Destino destino) {
    return destino != Destino::Onvio || pergunta("Deseja reenviar o arquivo XML para Onvio ?", "Reenviar Onvio");
}

// The panel lives until the call returns or throws, so the notice goes away in both cases.
QString comAviso(const QString& aviso, const std::function<QString()>& chamada) {
    TFrmStatusNfe painel;
    painel.mostra(aviso);
    return chamada();
}

}  // namespace

ConsoleContabil::ConsoleContabil(Notas notas) : notas_(std::move(notas)) {
    RdServidor.aoMudar([this] {
        // Choosing the switched-off option is put into effect at once.
        if (Destino(RdServidor.indice()) == Destino::Desligado) configura();
    });
    auto* copiar = new QAction("Copiar Chave da " + notas_.sigla, this);
    connect(copiar, &QAction::triggered, this, &ConsoleContabil::copiaChave);
    DBGrid.addAction(copiar);
    DBGrid.setContextMenuPolicy(Qt::ActionsContextMenu);
}

void ConsoleContabil::abre(const Linha&) {
    const QDate hoje = QDate::currentDate();
    if (notas_.abreNoMes) Periodo.inicio = QDate(hoje.year(), hoje.month(), 1);
    QTimer::singleShot(0, this, [this] { acao([this] { lista(); }); });  // a month of notes is read with the window already in sight
    CarregaIni();
}

void ConsoleContabil::demonstra() {
    Periodo.inicio = QDate::currentDate().addYears(-1);
    lista();
}

void ConsoleContabil::acerta() {
    const QString desativado = desativado_ ? " / DESATIVADO" : "";
    GrupoPeriodo.escreve("Consulta de lançamentos por período" + desativado, desativado_ ? apagado : tinta);
    GrupoServidor.escreve(notas_.grupoDoServidor + desativado, desativado_ ? apagado : tinta);
    Periodo.libera(!desativado_);
    // RdServidor is not in the list, so a server can still be chosen while the console is switched
    // off.
    for (TBotao* botao : {&BtnFiltrar, &BtnAtualizar, &BtnConsultar, &BtnReenviar, &BtnEnviarTodos}) botao->libera(!desativado_);
}

void ConsoleContabil::CarregaIni() {
    // Without a stored choice the console counts as switched on, with ApiPropria.
    const Destino destino = DestinoEscolhido().value_or(Destino::ApiPropria);
    RdServidor.escolhe(int(destino));
    desativado_ = destino == Destino::Desligado;
}

void ConsoleContabil::configura() {
    acao([this] { ConfiguraIntegracaoContabil(Destino(RdServidor.indice())); });
    // The choice on screen may not have been saved; reading the settings again shows what really
    // holds.
    CarregaIni();
}

void ConsoleContabil::lista() {
    confereCampos();
    exige(Periodo.inicio.data() <= Periodo.fim.data(), "A data inicial é maior que a final", Periodo.inicio);
    Tabela notas = leParaALista(notas_.sql, {{"DATAINI", Periodo.inicio}, {"DATAFIN", Periodo.fim}});
    // STATUS is a grid column that the query does not bring, so it is worked out for each row
    // before loading.
    notas.calcula("STATUS", [this](const Linha& nota) { return notas_.situacao(nota).texto; });
    DBGrid.carrega(std::move(notas));
}

void ConsoleContabil::copiaChave() {
    if (const Valor chave = DBGrid.atual()["CHAVE"]; !chave.vazio()) QGuiApplication::clipboard()->setText(chave.texto());
}

Destino ConsoleContabil::exigeServidor() {
    // Read again at each command, since the settings may have changed after the window opened.
    CarregaIni();
    const Destino destino = LeIniIntegracaoContabil().TIPO;
    exige(destino != Destino::Desligado, "Não foi configurado o servidor de integração contábil, por favor clique em configurar!");
    // Asked for sending all as well, so an empty list is refused here.
    exige(DBGrid.indice() >= 0, "Erro: Nenhuma " + notas_.sigla + " foi selecionada para o envio!");
    return destino;
}

void ConsoleContabil::consulta() {
    const Destino destino = exigeServidor();
    const Linha nota = DBGrid.atual();
    if (destino == Destino::Onvio) {
        // Onvio is asked by the id it gave at sending, the other servers by the access key.
        exige(!nota["ID_INTEG_ONVIO"].vazio(), "Nota não enviada para ONVIO.");
        return informa(comAviso("Aguardando Consulta da Nota.", [&] { return ConsultaIntegraApiTidHTTP(nota["ID_INTEG_ONVIO"].texto()); }));
    }
    // Without a key the server is not asked, and the empty reply leads to the "not found" message.
    // Otherwise the reply is shown in both cases, as an id or as the reason.
    const QString resposta = nota["CHAVE"].vazio() ? QString() : GetNotaChave(nota["CHAVE"].texto().trimmed());
    informa((ehId(resposta) ? "Nota encontrada no servidor contábil, id: " : "Nota não encontrada no servidor contábil ! ") + resposta);
}

QString ConsoleContabil::envia(const Linha& nota, Destino destino) {
    const QString id = comAviso("Aguarde XML sendo processado...", [&] { return enviaNota(notas_, nota, destino); });
    // The note has already gone out here, so a failure to store its id gets a message of its own.
    // If the sending itself throws, the row is left as it was and enviaTodos will try it again.
    comErro("Algo errado com atualização do registro.", [&] {
        escreve([&](Transacao& t) { t.altera(notas_.tabela, {{"ID_INTEG_ONVIO", id.left(80)}}, {{notas_.codigo, nota["CODIGO"]}}); });
    });
    return id;
}

void ConsoleContabil::reenvia() {
    const Destino destino = exigeServidor();
    const Linha nota = DBGrid.atual();
    // A situation without a document kind means there is nothing to send yet.
    exige(notas_.situacao(nota).tipo.has_value(), notas_.siglaCurta + " pendente! por favor regularize o envio!");
    if (!confirmaEnvio(destino)) return;
    try {
        const QString id = envia(nota, destino);
        if (destino == Destino::ApiPropria) informa("Nota reenviada ao servidor, id: " + id);
    } catch (const EnvioRecusado& recusa) {
        // Only a refusal by the server is reworded, with its reply; other errors pass on
        // unchanged.
        throw Recusa("Erro ao gravar nota no servidor, erro: " + recusa.retorno);
    }
    lista();
}

void ConsoleContabil::enviaTodos() {
    const Destino destino = exigeServidor();
    // Asked after the server check, so nobody types a code for a command that could not run.
    exigeCodigoDeAcesso();
    lista();  // another station may have sent some meanwhile
    QStringList relato;
    int enviadas = 0;
    // Runs over a copy of the rows, so that changes to the grid during the sending do not disturb
    // the loop.
    for (const Linha& nota : Tabela(DBGrid.linhas())) {
        // Left out without a word: notes that have an id, those still pending and those the user
        // declines.
        if (!nota["ID_INTEG_ONVIO"].vazio() || !notas_.situacao(nota).tipo || !confirmaEnvio(destino)) continue;
        const QString xml = QString("XML da %1 %2/%3").arg(notas_.sigla, nota["SERIE"].texto(), nota["NUMERO"].texto());
        try {
            const QString id = envia(nota, destino);
            ++enviadas;
            if (notas_.fimDoEnvio.isEmpty()) relato << " O " + xml + " foi enviado! id: " + id;
        } catch (const XmlAusente&) {
            relato << xml + " não encontrado!";
        } catch (const Erro& erro) {
            // A failure becomes a line of the report, and the remaining notes are still tried.
            relato << " O " + xml + " não foi enviado! " + erro.texto().simplified();
        }
    }
    lista();
    // With three notes sent and one XML missing, NF-e shows a report of one line and then its
    // closing message, while NFC-e shows four lines and no closing message.
    if (!relato.isEmpty()) TformEnvio().executa({{"TEXTO", relato.join('\n')}});
    if (enviadas > 0 && !notas_.fimDoEnvio.isEmpty()) informa(notas_.fimDoEnvio);
    // Reached only if every note was passed over, since a failed attempt leaves a line in the
    // report.
    if (enviadas == 0 && relato.isEmpty()) informa("Nenhum registro foi enviado! ");
}
