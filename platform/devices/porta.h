#pragma once

#include <QString>
#include <memory>

class QIODevice;

// A raw device, opened by the text the user knows: "LPT1", "COM3", "\\estacao\ETIQUETA", a file, "maquina:9100".
// [Portas] of the station's settings says what a name is on this machine: a device, a file, "maquina:porta" or "fila:IMPRESSORA".
// It is used on the thread that opened it, and closes when it goes out of scope.
class Porta {
public:
    explicit Porta(const QString& nome, int velocidade = 9600);
    static Porta deImpressao(const QString& nome);  // the same, or a new file in PASTA_IMPRESSAO when that is set
    Porta(Porta&&) noexcept;
    ~Porta();

    void escreve(QByteArrayView bytes);  // all of them, at once
    QByteArray le(int limiteMs);         // what has come, or comes first within the limit; empty when nothing does
    void fecha();                        // only this hands a job to a printer queue: half a job is never printed there

private:
    void abreSerial(const QString& destino, int velocidade);
    void abreRede(const QString& maquina, quint16 numero);
    void abreArquivo(const QString& destino);
    QIODevice& aberta() const;
    [[noreturn]] void falha(const char* acao, const QString& motivo) const;

    QString nome_, fila_;
    std::unique_ptr<QIODevice> dispositivo_;
};
