#include "cenario.h"

#include <QLockFile>

#include "platform/base/caminhos.h"

namespace {

struct LinhaDoCenario {
    explicit LinhaDoCenario(const QString& texto) : fica(texto.startsWith('*')) {
        QStringList palavras = texto.mid(fica ? 1 : 0).split(' ', Qt::SkipEmptyParts);
        if (palavras.value(0).startsWith("NFe") || palavras.value(0).startsWith("MDFe")) operacao = palavras.takeFirst();
        cena = {palavras.value(0), palavras.mid(1).join(' ')};
    }

    bool valePara(const QString& pedida) const {
        if (!operacao.isEmpty()) return operacao == pedida;
        return cena.efeito != "parado" || pedida.contains("StatusServico") || pedida == "NFeAutorizacao4" || pedida == "MDFeRecepcaoSinc";
    }

    bool fica;
    QString operacao;
    Cena cena;
};

}  // namespace

void Cenario::diz(const QString& linha) const {
    QLockFile trava(arquivo_ + ".lock");
    trava.lock();
    grava(linha.trimmed() == "normal" ? QStringList() : linhas() << linha.simplified());
}

Cena Cenario::toma(const QString& operacao) const {
    QLockFile trava(arquivo_ + ".lock");
    trava.lock();
    QStringList todas = linhas();
    Cena permanente;
    for (qsizetype i = 0; i < todas.size(); ++i) {
        LinhaDoCenario linha(todas[i].simplified());
        if (!linha.valePara(operacao)) continue;
        // A number after a status is a count, not a reason.
        const int vezes = linha.cena.cStat() ? linha.cena.resto.toInt() : 0;
        if (vezes > 0) linha.cena.resto.clear();
        if (linha.fica) {
            if (permanente.efeito.isEmpty()) permanente = linha.cena;
            continue;
        }
        if (vezes > 1)
            todas[i] = QString("%1 %2 %3").arg(linha.operacao, linha.cena.efeito).arg(vezes - 1);
        else
            todas.removeAt(i);
        grava(todas);
        return linha.cena;
    }
    return permanente;
}

QStringList Cenario::linhas() const {
    return existeArquivo(arquivo_) ? QString::fromUtf8(leArquivo(arquivo_)).remove('\r').split('\n', Qt::SkipEmptyParts) : QStringList();
}

void Cenario::grava(const QStringList& linhas) const { gravaArquivo(arquivo_, (linhas.join('\n') + '\n').toUtf8()); }
