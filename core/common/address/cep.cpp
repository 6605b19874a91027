#include "cep.h"

#include "platform/base/ini.h"
#include "platform/base/segredos.h"
#include "platform/base/texto.h"
#include "platform/net/soap.h"

namespace {

using Argumentos = std::vector<std::pair<const char*, QString>>;

// The items of the result: those of a list, or the one text.
QStringList chama(const CEPServicePort& servico, const QByteArray& operacao, const Argumentos& argumentos) {
    if (!servico.configurado())
        throw Erro(QString("O serviço de CEP não está configurado. Informe Endereco, Usuario e Senha na seção [CEP] de ") + iniDaEstacao);
    QByteArray partes;
    for (const auto& [nome, valor] : argumentos) partes += grupoXml(nome, escapaXml(valor));
    const QByteArray corpo = grupoXml("cep:" + operacao, partes, atributoXml("xmlns:cep", servico.espacoDeNomes));
    const RespostaSoap resposta = chamaSoap({servico.endereco, "urn:CEPServiceAction", corpo, VersaoSoap::v11},
        {.autoridades = servico.autoridades, .msParaConectar = 5000, .msParaResponder = 15000});

    const ElementoXml resultado = resposta.documento.raiz()["Body"].primeiroFilho().primeiroFilho();
    if (!resultado) throw Erro("O serviço de CEP respondeu sem resultado.");
    QStringList itens;
    for (const ElementoXml& item : resultado.filhos()) itens << item.texto();
    if (itens.isEmpty() && !resultado.texto().trimmed().isEmpty()) itens << resultado.texto();
    return itens;
}

}  // namespace

// The name of a street may hold commas of its own.
EnderecoDoCep ProcessaRetConsCep(const QString& Ret) {
    QStringList partes = Ret.split(',');
    const auto ehCodigo = [](const QString& parte) { return parte.trimmed().size() == 7 && soDigitos(parte).size() == 7; };
    while (partes.size() > 5 && !ehCodigo(partes[4])) {
        const QString resto = partes.takeAt(1);
        partes[0] += ',' + resto;
    }
    const auto parte = [&](int i) { return partes.value(i).trimmed(); };
    return {parte(0), parte(1), parte(2), parte(3), ehCodigo(parte(4)) ? parte(4) : QString()};
}

QString CEPServicePort::obterVersao() const { return chama(*this, "obterVersao", {}).value(0); }

QString CEPServicePort::obterLogradouro(const QString& cep) const { return chama(*this, "obterLogradouro", {{"cep", cep}}).value(0); }

QString CEPServicePort::obterLogradouroAuth(const QString& cep) const {
    return chama(*this, "obterLogradouroAuth", {{"cep", cep}, {"usuario", usuario}, {"senha", senha}}).value(0);
}

QStringList CEPServicePort::obterCEP(const QString& logradouro, const QString& localidade, const QString& UF) const {
    return chama(*this, "obterCEP", {{"logradouro", logradouro}, {"localidade", localidade}, {"UF", UF}});
}

QStringList CEPServicePort::obterCEPAuth(const QString& logradouro, const QString& localidade, const QString& UF) const {
    return chama(*this, "obterCEPAuth",
        {{"logradouro", logradouro}, {"localidade", localidade}, {"UF", UF}, {"usuario", usuario}, {"senha", senha}});
}

CEPServicePort GetCEPServicePort() {
    const auto le = [](const char* chave, const char* padrao = "") { return LeIni(iniDaEstacao, "CEP", chave, padrao); };
    return {
        le("Endereco"), le("EspacoDeNomes", "urn:CEPService"), le("Usuario"), leSegredo(iniDaEstacao, "CEP", "Senha"), le("Autoridades")};
}
