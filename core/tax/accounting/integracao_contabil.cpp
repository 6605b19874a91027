#include "integracao_contabil.h"

#include <QDir>
#include <QLibrary>

#include "core/session/sessao.h"
#include "ledrovin.h"
#include "platform/base/caminhos.h"
#include "platform/base/datas.h"
#include "platform/base/ini.h"
#include "platform/base/texto.h"

namespace contabil {

namespace {

QString empresa() { return comZeros(sessao().iEmp, 2); }
QString arquivoIni() { return "LEDROVIN_" + empresa() + ".ini"; }
QString biblioteca() { return QDir(pastaDoPrograma()).filePath("Ledrovin"); }  // never from the system's search path
QString momento(const QDateTime& quando) { return formataDataHora(quando, u"yyyy-mm-dd hh:nn:ss"); }
QString caminhoNativo(const QString& arquivo) { return QDir::toNativeSeparators(caminho(arquivo)); }

template <class Funcao>
Funcao* funcao(const char* nome) {
    const QFunctionPointer endereco = QLibrary::resolve(biblioteca(), nome);
    if (!endereco) throw Erro(QString("A biblioteca de integração contábil não está instalada ou não tem a função %1.").arg(nome));
    return reinterpret_cast<Funcao*>(endereco);
}

int argumento(int numero) { return numero; }
ledrovin::Texto argumento(const QString& texto) { return reinterpret_cast<ledrovin::Texto>(texto.utf16()); }

template <class Funcao, class... Argumentos>
QString chama(const char* nome, const Argumentos&... argumentos) {
    std::vector<char16_t> resultado(ledrovin::tamanhoDoResultado + 1);
    try {
        funcao<Funcao>(nome)(resultado.data(), argumento(argumentos)...);
    } catch (const Erro&) {
        throw;
    } catch (...) {
        throw Erro(QString("A biblioteca de integração contábil falhou em %1.").arg(nome));
    }
    return QString::fromUtf16(resultado.data()).trimmed();
}

#define CHAMA(nome, ...) chama<decltype(ledrovin::nome)>(#nome, __VA_ARGS__)

// The library renews a token that has run out, and writes it into the file.
QString tokenValido() {
    CHAMA(ValidaGeraTokenIni, empresa(), 0);
    return LeIniIntegracaoContabil().TOKEN;
}

Destino destinoDoEnvio(bool aPedido) {
    const Destino destino = LeIniIntegracaoContabil().TIPO;
    return destino != Destino::Desligado && (aPedido || parametrosDaEmpresa()["ATIVAONVIO"].sim()) ? destino : Destino::Desligado;
}

QString exigeNumero(const QString& retorno) {
    if (!ehId(retorno)) throw EnvioRecusado(retorno);
    return retorno;
}

QString enviaAoOnvio(const QString& arquivo) {
    if (!existeArquivo(arquivo)) throw Erro("Erro ao localizar xml no caminho " + arquivo);
    return CHAMA(EnviaXmlTidHTTP, "0" + QString::number(sessao().iEmp), caminhoNativo(arquivo));
}

}  // namespace

bool ehId(const QString& retorno) {
    bool numero = false;
    retorno.toLongLong(&numero);
    return numero;
}

std::optional<Destino> DestinoEscolhido() {
    if (!existeArquivo(arquivoIni())) return {};
    const QString tipo = LeIni(arquivoIni(), "GERAL", "TIPO").trimmed();
    return tipo == "1" ? Destino::ApiPropria : tipo == "2" ? Destino::Onvio : Destino::Desligado;
}

Configuracao LeIniIntegracaoContabil() {
    const Destino destino = DestinoEscolhido().value_or(Destino::Desligado);
    if (destino == Destino::Desligado || !QLibrary(biblioteca()).load()) return {};
    const auto le = [](const char* chave) { return LeIni(arquivoIni(), "TROVANCE", chave); };
    return {destino, le("TOKEN"), le("DATA"), le("HORA"), le("ACESSO_EMP")};
}

void DesligaIntegracaoContabil() { GravaIni(arquivoIni(), "GERAL", "TIPO", "0"); }

void ConfiguraIntegracaoContabil(Destino destino) {
    switch (destino) {
        case Destino::Desligado:
            return DesligaIntegracaoContabil();
        case Destino::ApiPropria:
            return funcao<decltype(ledrovin::ConfiguraApiTrv)>("ConfiguraApiTrv")(empresa().toLatin1().constData());
        case Destino::Onvio:
            return funcao<decltype(ledrovin::Configura)>("Configura")(empresa().toLatin1().constData());
    }
}

QString EnviaDocumento(const Documento& documento, bool aPedido) {
    const Destino destino = destinoDoEnvio(aPedido);
    if (destino != Destino::ApiPropria) return destino == Destino::Onvio ? enviaAoOnvio(documento.arquivo) : QString();
    return exigeNumero(CHAMA(AddOrUpdateNota, tokenValido(), "#" + documento.chave, comZeros(documento.serie, 3),
        soDigitos(sessao().sCNPJEmpresa), int(documento.tipo), documento.numero, documento.modelo, momento(documento.emissao),
        momento(documento.registro), caminhoNativo(documento.arquivo)));
}

QString EnviaCartaDeCorrecao(const CartaDeCorrecao& carta, bool aPedido) {
    const Destino destino = destinoDoEnvio(aPedido);
    if (destino != Destino::ApiPropria) return destino == Destino::Onvio ? enviaAoOnvio(carta.arquivo) : QString();
    tokenValido();
    return exigeNumero(CHAMA(AddCceBV, empresa(), comZeros(carta.serie, 3), "#" + carta.chave, soDigitos(sessao().sCNPJEmpresa),
        carta.numero, momento(carta.registro), carta.sequencia, carta.correcao, caminhoNativo(carta.arquivo)));
}

QString GetNotaChave(const QString& chave) { return CHAMA(GetNotaChave, tokenValido(), chave); }

QString ConsultaIntegraApiTidHTTP(const QString& id) { return CHAMA(ConsultaIntegraApiTidHTTP, empresa(), id); }

}  // namespace contabil
