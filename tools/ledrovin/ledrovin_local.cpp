// Sends nothing: it writes each call as a line into the folder PASTA_PROGRAMA, and answers what a file there says.
#include <QFile>
#include <QStringList>

#include "core/tax/accounting/ledrovin.h"

namespace {

QString naEstacao(const QString& nome) { return qEnvironmentVariable("PASTA_PROGRAMA", ".") + '/' + nome; }

void grava(const QString& nome, const QString& texto, QIODevice::OpenMode modo) {
    if (QFile arquivo(naEstacao(nome)); arquivo.open(modo)) arquivo.write(texto.toUtf8());
}

void configura(const QString& empresa, int tipo, const QString& token) {
    grava("LEDROVIN_" + empresa + ".ini", QString("[GERAL]\nTIPO=%1\n[TROVANCE]\nTOKEN=%2\n").arg(tipo).arg(token), QIODevice::WriteOnly);
}

QString comoTexto(int numero) { return QString::number(numero); }
QString comoTexto(ledrovin::Texto texto) { return QString::fromUtf16(texto); }

template <class... Argumentos>
void atende(char16_t* resultado, const QString& funcao, Argumentos... argumentos) {
    grava("ledrovin-chamadas.txt", QStringList{funcao, comoTexto(argumentos)...}.join('|') + '\n', QIODevice::Append);
    QFile resposta(naEstacao("ledrovin-resposta.txt"));
    const QString texto = resposta.open(QIODevice::ReadOnly) ? QString::fromUtf8(resposta.readAll()) : "4711";
    resultado[texto.toStdU16String().copy(resultado, ledrovin::tamanhoDoResultado - 1)] = 0;
}

}  // namespace

namespace ledrovin {

void ValidaGeraTokenIni(char16_t* resultado, Texto empresa, int reservado) {
    configura(comoTexto(empresa), 1, "RENOVADO");
    atende(resultado, __func__, empresa, reservado);
}

void AddOrUpdateNota(char16_t* resultado, Texto token, Texto chave, Texto serie, Texto cnpj, int tipo, int numero, int modelo,
    Texto emissao, Texto registro, Texto arquivo) {
    atende(resultado, __func__, token, chave, serie, cnpj, tipo, numero, modelo, emissao, registro, arquivo);
}

void AddCceBV(char16_t* resultado, Texto empresa, Texto serie, Texto chave, Texto cnpj, int numero, Texto registro, int sequencia,
    Texto correcao, Texto arquivo) {
    atende(resultado, __func__, empresa, serie, chave, cnpj, numero, registro, sequencia, correcao, arquivo);
}

void EnviaXmlTidHTTP(char16_t* resultado, Texto empresa, Texto arquivo) { atende(resultado, __func__, empresa, arquivo); }
void ConsultaIntegraApiTidHTTP(char16_t* resultado, Texto empresa, Texto id) { atende(resultado, __func__, empresa, id); }
void GetNotaChave(char16_t* resultado, Texto token, Texto chave) { atende(resultado, __func__, token, chave); }
void ConfiguraApiTrv(const char* empresa) { configura(empresa, 1, "VENCIDO"); }
void Configura(const char* empresa) { configura(empresa, 2, {}); }

}  // namespace ledrovin
