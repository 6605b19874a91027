#include "codigo_barras.h"

#include <zint.h>

#include <QRegularExpression>

#include "platform/base/digitos.h"
#include "platform/base/erro.h"

namespace papel {
namespace {

struct Simbologia {
    const char* tipo;
    int numero;
    const char* aceita;
    const char* exigencia;
    int silencio;
    int digitosComVerificador = 0;
};

// The encoder chooses the character set of Code 128 itself; pairs of digits always go into set C.
constexpr Simbologia simbologias[] = {
    {"128", BARCODE_CODE128, "[\\x00-\\xFF]+", "só aceita letras, algarismos e sinais comuns", 10},
    {"128A", BARCODE_CODE128, "[\\x00-\\x5F]+", "só aceita maiúsculas sem acento, algarismos e sinais", 10},
    {"128C", BARCODE_CODE128, "([0-9]{2})+", "exige um número par de algarismos", 10},
    {"ean13", BARCODE_EANX, "[0-9]{12,13}", "exige 12 ou 13 algarismos", 9, 13},
    {"ean8", BARCODE_EANX_CHK, "[0-9]{7,8}", "exige 7 ou 8 algarismos", 7, 8},
    {"i25", BARCODE_C25INTER, "[0-9]+", "só aceita algarismos", 10},
    {"qr", BARCODE_QRCODE, "[\\s\\S]+", "não pode ser vazio", 4},
};

const Simbologia& simbologiaDe(const QString& tipo) {
    for (const Simbologia& simbologia : simbologias)
        if (tipo.compare(QLatin1String(simbologia.tipo), Qt::CaseInsensitive) == 0) return simbologia;
    throw Erro("Tipo de código de barras desconhecido: " + tipo);
}

// The modules of a row are bits, the lowest first.
Barras barrasDe(const zint_symbol& simbolo, int silencio) {
    const int acima = simbolo.rows > 1 ? silencio : 0;
    Barras barras{QSizeF(simbolo.width + 2 * silencio, simbolo.rows + 2 * acima), {}};
    for (int y = 0; y < simbolo.rows; ++y) {
        const auto escuro = [&](int x) { return x < simbolo.width && (simbolo.encoded_data[y][x / 8] >> (x % 8) & 1); };
        for (int x = 0; x < simbolo.width; ++x) {
            const int inicio = x;
            while (escuro(x)) ++x;
            if (x > inicio) barras.formas.emplace_back(silencio + inicio, acima + y, x - inicio, 1);
        }
    }
    return barras;
}

}  // namespace

CodigoDeBarras::CodigoDeBarras(const QString& tipo, const QString& dados) : legenda(dados) {
    const Simbologia& simbologia = simbologiaDe(tipo);
    const auto falha = [&](const QString& motivo) { return Erro("Código de barras inválido \"" + dados.left(60) + "\": " + motivo); };
    if (!QRegularExpression(QRegularExpression::anchoredPattern(simbologia.aceita)).match(dados).hasMatch())
        throw falha("o tipo " + tipo + " " + simbologia.exigencia);
    if (simbologia.digitosComVerificador) {
        if (legenda.size() < simbologia.digitosComVerificador) legenda += QString::number(digitoGtin(dados));
        if (!gtinValido(legenda)) throw falha("o dígito verificador não confere");
    }

    const std::unique_ptr<zint_symbol, decltype(&ZBarcode_Delete)> simbolo(ZBarcode_Create(), ZBarcode_Delete);
    simbolo->symbology = simbologia.numero;
    simbolo->input_mode = UNICODE_MODE;
    const QByteArray bytes = legenda.toUtf8();
    if (simbologia.numero == BARCODE_QRCODE) {
        constexpr int correcaoM = 2, utf8 = 26;
        simbolo->option_1 = correcaoM;
        if (bytes.size() != legenda.size()) simbolo->eci = utf8;
    }
    if (ZBarcode_Encode(simbolo.get(), reinterpret_cast<const unsigned char*>(bytes.constData()), int(bytes.size())) >= ZINT_ERROR)
        throw falha(QString::fromUtf8(simbolo->errtxt));
    barras = barrasDe(*simbolo, simbologia.silencio);
}

}  // namespace papel
