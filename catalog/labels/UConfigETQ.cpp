/*
 * Runs the window that prints clothing labels on a thermal printer. abre takes the label size,
 * pedido gathers the choices when a job is built, and envia carries both the test label and the
 * real strips to the port. testa records in testeFalhou_ whether the test went through, and acerta
 * locks the print button by it.
 */
#include "UConfigETQ.h"

#include <QThread>

#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "platform/base/tarefas.h"
#include "platform/devices/porta.h"

static Tela tela = Tela::de<TfrmConfigETQ>();

TfrmConfigETQ::TfrmConfigETQ() {
    Nota.escreve("Descrição do produto 46 caracteres", vermelho);
    Logo.aoSair([this] { leLogotipo(); });
}

void TfrmConfigETQ::abre(const Linha& valores) {
    // Any other TIPO leaves the 50x70 default.
    if (valores.ou("TIPO").inteiro() == EtiquetasDeRoupa::De35x60) tipo_ = EtiquetasDeRoupa::De35x60;
}

void TfrmConfigETQ::acerta() {
    // Only the large label's design has a place for a logo.
    for (Peca* doLogotipo : std::initializer_list<Peca*>{&Logo, &Imagem, &BtnApagar})
        doLogotipo->mostra(tipo_ == EtiquetasDeRoupa::De50x70);
    OutraPorta.libera(portaDigitada());
    BtnImprimir.libera(!testeFalhou_);
}

void TfrmConfigETQ::leLogotipo() {
    if (Logo.vazio() || !existeArquivo(Logo.texto())) return;
    const QImage imagem(caminho(Logo.texto()));
    exige(!imagem.isNull(), "O arquivo não é uma imagem.", Logo);
    exige(imagem.width() <= 500 && imagem.height() <= 560, "A imagem é maior que a etiqueta. Use uma de 180x100.", Logo);
    mostraLogotipo(imagem);
}

void TfrmConfigETQ::mostraLogotipo(const QImage& logotipo) { Imagem->setPixmap(QPixmap::fromImage(logotipo_ = logotipo)); }

EtiquetasDeRoupa TfrmConfigETQ::pedido() const {
    EtiquetasDeRoupa pedido{tipo_, EscritorDeEtiqueta::Linguagem(Modelo.codigo()), logotipo_};
    // A blank key keeps the default letters of EtiquetasDeRoupa.
    if (const QString letras = LeIni(iniDaEstacao, "Etiquetas", "LetrasDoPreco").trimmed(); !letras.isEmpty())
        pedido.letrasDoPreco = letras;
    return pedido;
}

void TfrmConfigETQ::envia(const QByteArrayList& trabalhos) {
    const QString nome = (portaDigitada() ? OutraPorta.texto() : Portas.texto()).trimmed();
    exige(!nome.isEmpty(), "Digite a porta", OutraPorta);
    aguarda([&] {
        // The port is opened and closed for each strip, and each opening has its wait: seven small
        // labels make three jobs and 600 ms of pauses.
        for (const QByteArray& trabalho : trabalhos) {
            Porta porta = Porta::deImpressao(nome);
            QThread::msleep(200);  // these printers lose what comes right after the port is opened
            porta.escreve(trabalho);
            porta.fecha();
        }
    });
}

void TfrmConfigETQ::testa() {
    // Set before the attempt, so that an exception skips the reset below and leaves printing
    // locked.
    testeFalhou_ = true;
    BtnImprimir.rotula("Erro...");
    comErro("Erro ao imprimir teste!", [this] { envia({pedido().teste()}); });
    testeFalhou_ = false;
    BtnImprimir.rotula("Imprimir Etiq.");
}
