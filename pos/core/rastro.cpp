#include "rastro.h"

#include <QDir>

#include "platform/base/caminhos.h"
#include "platform/base/datas.h"
#include "platform/base/diario.h"
#include "platform/base/erro.h"

namespace pos {

Rastro::Rastro(const QString& nome, int venda, Currency total) {
    // By its exact name: caminho(), and Windows, would take the folder "Log" of the error log for this one.
    const QDir programa(pastaDoPrograma());
    if (programa.entryList({"log"}, QDir::Dirs | QDir::CaseSensitive).isEmpty()) return;
    arquivo_ = programa.filePath("log/" + nome + ".txt");
    escreve("Valor da venda       : " + total.formata() + "\r\nData/Hora venda      : " + formataDataHora(QDateTime::currentDateTime()) +
            "\r\nNro. Venda           : " + QString::number(venda));
}

void Rastro::passo(const QString& terminado) {
    if (arquivo_.isEmpty()) return;
    escreve(
        terminado + ": " + formataHora(QTime::currentTime(), u"hh:nn:ss.zzz") + QString("\r\nTempo total: %1 ms").arg(relogio_.elapsed()));
}

void Rastro::escreve(const QString& linhas) {
    texto_ += linhas + "\r\n\r\n";
    try {
        gravaArquivo(arquivo_, texto_.toUtf8());
    } catch (const Erro& erro) {
        anota(erro.texto());  // a trace must not stop a sale
        arquivo_.clear();
    }
    relogio_.start();
}

}  // namespace pos
