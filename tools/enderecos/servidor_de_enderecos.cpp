#include "servidor_de_enderecos.h"

#include <QBuffer>
#include <QImage>
#include <QRandomGenerator>
#include <QSslConfiguration>
#include <QUrlQuery>
#include <QUuid>

#include "platform/base/digitos.h"
#include "platform/base/ini.h"
#include "platform/base/texto.h"
#include "platform/net/soap.h"
#include "registros_de_exemplo.h"
#include "tools/certificadora/certificadora.h"

namespace {

constexpr char usuario[] = "demonstracao";

QByteArray pagina(int status, const QString& corpo, const QString& cabecalhos = {}) {
    return respostaHttp(status, ("<html><body>" + corpo + "</body></html>").toUtf8(), "text/html", cabecalhos);
}

// Digits of three by five dots, an octal figure for each line: a server has no fonts.
QByteArray imagemDe(const QString& digitos) {
    constexpr int formas[] = {075557, 026227, 071747, 071717, 055711, 074717, 074757, 071111, 075757, 075717};
    constexpr int ponto = 8;
    QImage imagem(int(digitos.size()) * 4 + 1, 7, QImage::Format_RGB32);
    imagem.fill(Qt::white);
    for (int i = 0; i < digitos.size(); ++i)
        for (int n = 0; n < 15; ++n)
            if (formas[digitos[i].digitValue()] >> (14 - n) & 1) imagem.setPixelColor(1 + i * 4 + n % 3, 1 + n / 3, Qt::darkGray);
    QBuffer png;
    imagem.scaled(imagem.size() * ponto).save(&png, "PNG");
    return png.data();
}

QString cartaoDe(const EmpresaDeExemplo& empresa) {
    const auto registrado = [](const char* texto) { return *texto ? semAcentos(texto).toUpper().toHtmlEscaped() : "********"; };
    const std::pair<const char*, QString> quadros[] = {{"NÚMERO DE INSCRIÇÃO", formataCpfCnpj(empresa.cnpj) + "<br>MATRIZ"},
        {"DATA DE ABERTURA", "03/11/2005"}, {"NOME EMPRESARIAL", registrado(empresa.razao)},
        {"TÍTULO DO ESTABELECIMENTO (NOME DE FANTASIA)", registrado(empresa.fantasia)}, {"PORTE", "DEMAIS"},
        {"LOGRADOURO", registrado(empresa.rua.logradouro)}, {"N&Uacute;MERO", empresa.numero}, {"COMPLEMENTO", ""},
        {"CEP", comMascara(empresa.rua.cep, u"99.999-999")}, {"BAIRRO/DISTRITO", registrado(empresa.rua.bairro)},
        {"MUNICÍPIO", registrado(empresa.rua.cidade)}, {"UF", empresa.rua.uf}, {"SITUAÇÃO CADASTRAL", "ATIVA"}};
    QString celulas;
    for (const auto& [rotulo, valor] : quadros) celulas += QString("<td><font>%1</font><br><b>%2</b></td>\n").arg(rotulo, valor);
    return "<table><tr>" + celulas + "</tr></table>";
}

QString logradouroDe(const QString& cep) {
    for (const RuaDeExemplo& rua : ruasDeExemplo)
        if (soDigitos(cep) == rua.cep) return QStringList{rua.logradouro, rua.bairro, rua.cidade, rua.uf, rua.ibge}.join(", ");
    return "CEP não encontrado";
}

QByteArray cepsDe(const ElementoXml& pedido) {
    QByteArray itens;
    for (const RuaDeExemplo& rua : ruasDeExemplo)
        if (semAcentos(rua.logradouro).contains(semAcentos(pedido["logradouro"].texto()), Qt::CaseInsensitive) &&
            comparaSemAcentos(QString(rua.cidade), pedido["localidade"].texto()) == 0 && pedido["UF"].texto() == rua.uf)
            itens += grupoXml("item", rua.cep);
    return itens;
}

QByteArray envelope(int status, const QByteArray& corpo) { return respostaHttp(status, envelopeSoap(corpo, VersaoSoap::v11), "text/xml"); }

}  // namespace

ServidorDeEnderecos::ServidorDeEnderecos(const QString& pasta) : senha_(QUuid::createUuid().toString(QUuid::Id128)) {
    const Certificadora autoridade(pasta);
    raiz_ = autoridade.raiz();
    QSslConfiguration tls = autoridade.tlsDoServidor();
    tls.setPeerVerifyMode(QSslSocket::VerifyNone);  // public services: their clients have no certificate
    setSslConfiguration(tls);
    abre(0);
}

void ServidorDeEnderecos::apontaEstacao(const QString& estacao) const {
    const QString ini = estacao + '/' + iniDaEstacao, base = QString("https://127.0.0.1:%1").arg(serverPort());
    GravaIni(ini, "Receita", "Endereco", base + "/receita");
    GravaIni(ini, "Receita", "Autoridades", raiz_);
    GravaIni(ini, "CEP", "Endereco", base + "/cep");
    GravaIni(ini, "CEP", "Autoridades", raiz_);
    GravaIni(ini, "CEP", "Usuario", usuario);
    GravaIni(ini, "CEP", "Senha", senha_);
}

void ServidorDeEnderecos::atende(QTcpSocket* cliente, const PedidoHttp& pedido) {
    ++pedidos;
    try {
        cliente->write(resposta(pedido));
    } catch (const Erro& erro) {
        cliente->write(pagina(400, erro.texto().toHtmlEscaped()));
    }
    cliente->disconnectFromHost();
}

QByteArray ServidorDeEnderecos::resposta(const PedidoHttp& pedido) {
    const QString sessao = pedido.cabecalhos.value("cookie");
    if (!foraDoAr.isEmpty() && pedido.endereco.startsWith(foraDoAr)) return pagina(503, "Service Unavailable");
    if (pedido.endereco == "/cep") return respondeCep(pedido);
    if (pedido.endereco == "/receita/captcha/gerarCaptcha.asp") return novoCaptcha();
    if (pedido.endereco == "/receita/valida.asp") return valida(sessao, pedido.corpo);
    if (pedido.endereco != "/receita/Cnpjreva_Comprovante.asp") return pagina(404, "Not Found");
    const QString cnpj = liberados_.take(sessao);
    for (const EmpresaDeExemplo& empresa : empresasDeExemplo)
        if (cnpj == empresa.cnpj) return pagina(200, cartaoDe(empresa));
    return pagina(200, "Não existe no Cadastro de Pessoas Jurídicas o número de CNPJ informado.");
}

QByteArray ServidorDeEnderecos::novoCaptcha() {
    const QString sessao = "sessao=" + QUuid::createUuid().toString(QUuid::Id128);
    captchas_[sessao] = ultimoCaptcha_ = comZeros(QRandomGenerator::global()->bounded(100000), 5);
    return respostaHttp(200, imagemDe(ultimoCaptcha_), "image/png", "Set-Cookie: " + sessao + "\r\n");
}

// A picture is good for one try.
QByteArray ServidorDeEnderecos::valida(const QString& sessao, const QByteArray& formulario) {
    const QUrlQuery campos(QString::fromLatin1(formulario));
    const QString esperado = captchas_.take(sessao);
    if (esperado.isEmpty() || esperado != campos.queryItemValue("txtTexto_captcha_serpro_gov_br"))
        return pagina(200, "Digite os caracteres acima.");
    liberados_[sessao] = campos.queryItemValue("cnpj");
    return pagina(302, {}, "Location: Cnpjreva_Comprovante.asp\r\n");
}

QByteArray ServidorDeEnderecos::respondeCep(const PedidoHttp& pedido) const {
    const DocumentoXml documento(pedido.corpo);
    const ElementoXml chamada = documento.raiz()["Body"].primeiroFilho();
    const QByteArray operacao(chamada.nome().data(), qsizetype(chamada.nome().size()));
    if (operacao.endsWith("Auth") && (chamada["usuario"].texto() != usuario || chamada["senha"].texto() != senha_))
        return envelope(500, grupoXml("Fault", grupoXml("faultstring", "Usuário ou senha inválidos")));
    const QByteArray resultado = operacao.startsWith("obterLogradouro") ? escapaXml(logradouroDe(chamada["cep"].texto()))
                                 : operacao.startsWith("obterCEP")      ? cepsDe(chamada)
                                                                        : "1.0";
    return envelope(200, grupoXml(operacao + "Response", "<return>" + resultado + "</return>"));
}
