#pragma once

#include <QDate>
#include <QMap>
#include <QStringList>
#include <list>
#include <vector>

// The reader's own picture of a file, and the rules that both files share.
namespace leitor {

struct Registro;
using Registros = std::vector<const Registro*>;

struct Registro {
    QString tipo, linha;
    QMap<QString, QString> campos = {};  // only of the records that a rule looks at
    const Registro* pai = nullptr;
    std::list<Registro> filhos = {};

    QString operator[](const QString& campo) const { return campos.value(campo); }
    qint64 valor(const QString& campo) const;  // in millionths
    QDate data(const QString& campo) const { return QDate::fromString(campos.value(campo), "ddMMyyyy"); }
    QString junta(const QString& nomes) const;     // names and types come separated by blanks
    Registros abaixo(const QString& tipos) const;  // at any depth; without types, all
};

qint64 soma(const Registros& registros, const QString& campo);
bool entre(const QString& valor, const QString& lista);

class Leitura {
public:
    // `leiaute` is the table of record:parent:fields; `nomes` gives the fields' names, a record to a line.
    Leitura(const QString& arquivo, const QString& leiaute, const QStringList& nomes);

    QStringList defeitos;
    Registro raiz;
    const Registro* abertura = nullptr;  // 0000; null when the file cannot be read any further
    QDate inicio, fim;

    void exige(bool certo, const char* regra, const QString& oQue, const Registro& registro);
    void exigeUnicos(const Registros& registros, const QString& campos, const char* regra);
    void exigeSoma(const Registro& total, const QString& campo, qint64 somado, const char* regra);

    void conferePeriodo(const char* regra, int leiaute);
    void confereBlocos(const char* regra);
    void confereTabelas(const Registro& tabelas, const Registros& usuarios);
    void confereDocumentos(const Registros& documentos, const QString& cnpj);

private:
    void monta(const QStringList& linhas, const QString& leiaute, const QStringList& nomes);
    void confereFormatos();
    void confereParticipante(const Registro& participante);
    void confereChave(const Registro& documento, const QString& cnpj);
    void confereDatasEItens(const Registro& documento);
};

inline bool cancelado(const Registro& documento) { return entre(documento["COD_SIT"], "02 03 04 05"); }

}  // namespace leitor
