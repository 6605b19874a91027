#pragma once

#include "core/forms/testing/linhas.h"
#include "platform/testing/guarda.h"
#include "pos/documents/board/UMesas.h"
#include "pos/testing/caixa_de_teste.h"

using pos::DM;
using enum pos::PainelDasMesas::Visor;

// Somebody in front of the table board. The demonstration shop has tables 1 to 10; table 5 is open, with 82,00.
struct Garcom : CaixaDeTeste {
    Impressos impressos;
    QPointer<TFrmMesas> tela;

    // Anew each time, as after a power cut: the board reads the parameters when it opens.
    void entra(const QString& parametros = {}) {
        if (!parametros.isEmpty()) sql("UPDATE PARAMETROS SET " + parametros);
        delete tela;
        reinicia();
        tela = abre<TFrmMesas>();
    }
    void ctrl(Qt::Key letra) { tecla(letra, Qt::ControlModifier); }

    // From the number field to the product field, through the question that a free point asks.
    void atende(const QString& ponto) { digita(ponto + "\n\n"), mensagens(); }
    void lanca(const QString& produto, const QString& quantidade = {}) { digita(produto + '\n' + quantidade + '\n'); }
    void respondera(const QString& janela, const QString& texto) {
        na(janela, [=, this] { digita(texto), ctrl(Key_Return); });
    }
    void retrata(const QString& modo) const { tela->grab().save(artefato("tables/board-" + modo + ".png")); }

    static void cozinhaImprime() {
        sql("UPDATE REST_LOCAIS_IMP SET UTILIZA_MONITOR = 'NAO', IMPRESSORA = 'COZINHA' WHERE DESCRICAO = 'COZINHA'");
    }

    QString ve(pos::PainelDasMesas::Visor visor) const { return tela->painel.texto(visor); }
    QString itens() const { return emTexto(tela->DBGrid.linhas(), {"COD_PRO", "QUANT", "VALOR", "COD_VEND"}); }

    // The tiles: a number, and behind it "*" open, "+" joined, "~" being cleaned, ">" out for delivery.
    QString salao() const {
        static const QStringList sinais{"", "*", "~", ">", "+"};
        QStringList ladrilhos;
        for (const pos::Ladrilho& ladrilho : tela->Pontos->ladrilhos()) ladrilhos << ladrilho.numero + sinais[ladrilho.figura];
        return ladrilhos.join(' ');
    }
};

// The list follows half a second later, or much later on a loaded machine.
#define VERIFICA_SALAO(garcom, esperado) QTRY_COMPARE_WITH_TIMEOUT((garcom).salao(), QString(esperado), 60'000)
