#include <QFileInfo>
#include <QScopeGuard>

#include "core/forms/ficha.h"
#include "core/routines/conta_de_email.h"
#include "platform/base/tarefas.h"

namespace {

// Sends one mail through the logged user's account, and gives a row back only then. It is opened with PARA, ASSUNTO, MENSAGEM and
// ANEXOS, a path on each line.
struct TFrmSendEmail : TFrmDialogo {
    Janela janela{this, "Email"};
    TEdit EdtPara{
        this, "Para:", "PARA", {.falta = "Digite o endereço do destinatário", .tamanho = 500, .letras = Op::ComoDigitado, .colunas = 6}};
    TEdit EdtCC{this, "C.C:", "COPIA", {.tamanho = 500, .letras = Op::ComoDigitado, .colunas = 3}};
    TEdit EdtCCO{this, "C.C.O.:", "COPIA_OCULTA", {.tamanho = 500, .letras = Op::ComoDigitado, .colunas = 3}};
    TEdit EdtAssunto{this, "Assunto:", "ASSUNTO", {.tamanho = 200, .letras = Op::ComoDigitado, .colunas = 6}};
    TMemo MemoMensagem{this, "Mensagem:", "MENSAGEM", {.linhas = 6}};
    TMemo LbAnexos{this, "Anexos:", "", {.soLeitura = true, .linhas = 4}};
    QStringList anexos;

    TFrmSendEmail() { BtnOK.rotula("&Enviar"); }

    void abre(const Linha& valores) override {
        TFrmDialogo::abre(valores);
        anexos = valores.ou("ANEXOS").texto().split(u'\n', Qt::SkipEmptyParts);
        QStringList nomes;
        for (const QString& anexo : anexos) nomes << QFileInfo(anexo).fileName();
        LbAnexos = nomes.join(u'\n');
        anuncia("Aguardando envio de e-mail");
    }

    Linha confirma() override {
        const Linha usuario = leLinha("SELECT * FROM USUARIO WHERE COD_USU = :CODUSU", {{"CODUSU", sessao().iCodUsu}});
        if (usuario["EMAIL"].vazio() || usuario["SMTP"].vazio())
            throw Recusa("É necessário configurar o email no cadastro do USUÁRIO antes de enviar!", nullptr, "Envio de Email");
        ContaDeEmail conta;
        comErro("Erro ao enviar e-mail.", [&] { conta = contaDeEmail(usuario); });
        const MensagemDeEmail mensagem{.remetente = usuario["EMAIL"].texto().trimmed(),
            .nomeDoRemetente = usuario["REMETENTE"].texto(),
            .para = EdtPara.texto(),
            .copia = EdtCC.texto(),
            .copiaOculta = EdtCCO.texto(),
            .assunto = EdtAssunto.texto(),
            .texto = MemoMensagem.texto(),
            .anexos = anexos};
        anuncia("Aguarde... Enviando Email.");
        const auto aoFim = qScopeGuard([this] { anuncia("Aguardando envio de e-mail"); });
        try {
            aguarda([&] { enviaEmail(conta, mensagem); });
        } catch (const ErroDeEmail& erro) {
            const bool semConexao = erro.causa == ErroDeEmail::ConexaoOuAutenticacao;
            throw Erro((semConexao ? "Erro na conexão ou autenticação: " : "Erro ao enviar a mensagem: ") + erro.texto());
        }
        informa("Email enviado com sucesso!", "Envio de NFe");
        return ficha.valores();
    }
};

Tela tela = Tela::de<TFrmSendEmail>();

}  // namespace
