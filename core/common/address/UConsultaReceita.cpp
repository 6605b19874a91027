/*
 * Obtains a company's card from the register by either of two routes. The direct one loads a
 * captcha, then sends the typed answer with the session that came with it, both on a worker. The
 * other puts the number on the clipboard, opens the browser and reads the copied page back. Both
 * end in devolveCartao(), which gives the parsed card to the caller.
 */
#include "UConsultaReceita.h"

#include <QClipboard>
#include <QDesktopServices>
#include <QGuiApplication>

#include "cartao_cnpj.h"
#include "platform/base/lista_threads.h"
#include "platform/base/texto.h"

namespace {
constexpr char erroNaConsulta[] = "Erro na Consulta...", soEmpresas[] = "A Receita só fornece os dados de um CNPJ.";
}

TfmConsultaReceita::TfmConsultaReceita() {
    Image1->setAlignment(Qt::AlignLeft | Qt::AlignTop);
    EditCaptcha.tecla("Return", "Consultar", [this] { ButBuscar.clica(); });
}

void TfmConsultaReceita::abre(const Linha& valores) {
    // Any value but "CPF", or none, leaves the CNPJ mask in place.
    deCpf_ = valores.ou("TipoConsulta") == "CPF";
    if (deCpf_) {
        // Must precede the assignment below, so that the number goes through the mask of its own
        // kind.
        EditCNPJ.mascara("000.000.000-00;1;_");
        EditCNPJ.rotula("Digite o CPF:");
    }
    EditCNPJ = valores.ou("CPFCNPJ");
    // Without an address for direct queries only the browser route is left, and no captcha is
    // requested.
    if (site_.endereco.isEmpty()) return BtnNavegador.focaliza();
    EditCaptcha.focaliza();
    carregaCaptcha();
}

void TfmConsultaReceita::acerta() {
    const bool direta = !site_.endereco.isEmpty();
    for (Peca* peca : std::initializer_list<Peca*>{&Image1, &EditCaptcha, &LabAtualizarCaptcha, &ButBuscar, &lblStatus})
        peca->mostra(direta);
    BtnColar.destaca(!direta);
    // Both buttons stay off during a request, so that requests do not overlap.
    LabAtualizarCaptcha.libera(!ocupada_);
    ButBuscar.libera(!ocupada_);
}

// `trabalho` runs on a worker that may outlive the window, so it holds copies only. `depois` runs here, while the window exists.
void TfmConsultaReceita::emSegundoPlano(const QString& andamento, const QString& falha, Acao trabalho, Acao depois) {
    ocupada_ = true;
    lblStatus.escreve(andamento);
    const auto aoTerminar = [this, falha, depois](const QString& erro) {
        // Cleared before `depois` runs, so a failure there does not leave the buttons disabled.
        ocupada_ = false;
        try {
            // Rethrown so that a failure of the worker and one of `depois` end in the same red
            // message.
            if (!erro.isEmpty()) throw Erro(erro);
            depois();
        } catch (const Erro& motivo) {
            lblStatus.escreve(falha + '\n' + motivo.texto(), vermelho);
        }
    };
    ListaThreads().Start(this, {.executa = [trabalho](Andamento&) { trabalho(); },
                                   .aoTerminar = [this, aoTerminar](const QString& erro) { acao([&] { aoTerminar(erro); }); }});
}

void TfmConsultaReceita::carregaCaptcha() {
    Image1->clear();
    // Shared by the worker, which fills it, and the step after it, which reads it. It stays valid
    // even when the window closes in between.
    const auto captcha = std::make_shared<SiteDaReceita::Captcha>();
    emSegundoPlano(
        "Carregando Captcha...", "Erro ao Carregar o Captcha...", [captcha, site = site_] { *captcha = site.captcha(); },
        [this, captcha] {
            QPixmap imagem;
            // Bytes that are no PNG, such as an error page, end here and keep the old session.
            if (!imagem.loadFromData(captcha->png, "PNG")) throw Erro("A Receita não enviou uma imagem.");
            Image1->setPixmap(imagem.scaled(medida::largura(2), alturaDoCaptcha, Qt::KeepAspectRatio, Qt::SmoothTransformation));
            // Belongs to the image just shown; consulta() must send the answer and this session
            // together.
            sessao_ = captcha->sessao;
            EditCaptcha = "";
            EditCaptcha.focaliza();
            lblStatus.escreve("Captcha Pronto...");
        });
}

void TfmConsultaReceita::consulta() {
    EditCaptcha.focaliza();
    if (EditCaptcha.vazio()) return lblStatus.escreve("É necessário Digitar o Captcha!", vermelho);
    if (deCpf_) return lblStatus.escreve(QString(erroNaConsulta) + '\n' + soEmpresas, vermelho);
    const auto pagina = std::make_shared<QString>();
    // The field texts are copied here, before the worker starts, since it may not touch the
    // controls.
    emSegundoPlano(
        "Consultando...", QString(erroNaConsulta) + " Confira o CNPJ, atualize o captcha e tente de novo.",
        [pagina, site = site_, cnpj = EditCNPJ.texto(), digitado = EditCaptcha.texto(), sessao = sessao_] {
            *pagina = site.comprovante(cnpj, digitado, sessao);
        },
        [this, pagina] { devolveCartao(textoDaPagina(*pagina)); });
}

void TfmConsultaReceita::abreNavegador() {
    exige(!deCpf_, soEmpresas);
    // Digits only: 12.345.678/0001-95 is copied as 12345678000195.
    QGuiApplication::clipboard()->setText(soDigitos(EditCNPJ.texto()));
    if (!QDesktopServices::openUrl(QUrl(site_.pagina))) throw Erro("Não foi possível abrir o navegador em " + site_.pagina);
    BtnColar.focaliza();
}

void TfmConsultaReceita::cola() {
    exige(!deCpf_, soEmpresas);
    comErro(
        "Copie da página da Receita o comprovante inteiro deste CNPJ.", [this] { devolveCartao(QGuiApplication::clipboard()->text()); });
}

// Parsing comes before devolve(), so a text that is no card, or another company's, throws and
// nothing is returned.
void TfmConsultaReceita::devolveCartao(const QString& texto) {
    devolve(leCartaoCnpj(texto, EditCNPJ.texto(), bool(ckRemoverEspacosDuplos)));
}

static Tela tela = Tela::de<TfmConsultaReceita>().exemplo([] {
    return Linha{{"TipoConsulta", "CNPJ"}, {"CPFCNPJ", "12.345.678/0001-95"}};
});
