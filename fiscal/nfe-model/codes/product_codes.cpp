/*
 * Turns the numeric vehicle codes into printed texts by searching lists whose entries carry their
 * own number. The public functions differ in their list and in what they return for an unlisted
 * code, and they share one search, textoDoNumero. Codes that arrive as text are first read as
 * numbers. VeiculosVinStr stands apart, since its code is a letter.
 */
#include "product_codes.h"

namespace {

// Each text begins with its own number.
QString textoDoNumero(int numero, const QString& desconhecido, std::initializer_list<const char*> textos) {
    // atoi stops at the first character that is no digit and reads in base ten, so "08-LARANJA"
    // gives 8. An entry without a leading number would count as 0.
    for (const char* texto : textos)
        if (std::atoi(texto) == numero) return QString::fromUtf8(texto);
    return desconhecido;
}

}  // namespace

QString VeiculosRestricaoStr(int tpRest) {
    // 0 is a listed code here. An unlisted one is kept in front of the words: 5 gives "5NÃO
    // DEFINIDO".
    return textoDoNumero(tpRest, QString::number(tpRest) + "NÃO DEFINIDO",
        {"0-NÃO HÁ", "1-ALIENAÇÃO FIDUCIÁRIA", "2-RESERVA DE DOMICÍLIO", "3-RESERVA DE DOMÍNIO", "4-PENHOR DE VEÍCULOS", "9-OUTRAS"});
}

QString VeiculosCorDENATRANStr(const QString& cCorDENATRAN) {
    // "4" and "04" both give "04-BRANCA". Empty or non-numeric text becomes 0, which is not
    // listed, so it takes the fallback.
    return textoDoNumero(cCorDENATRAN.toInt(), cCorDENATRAN + "NÃO DEFINIDA",
        {"01-AMARELO", "02-AZUL", "03-BEGE", "04-BRANCA", "05-CINZA", "06-DOURADA", "07-GRENÁ", "08-LARANJA", "09-MARROM", "10-PRATA",
            "11-PRETA", "12-ROSA", "13-ROXA", "14-VERDE", "15-VERMELHA", "16-FANTASIA"});
}

QString VeiculosEspecieStr(int espVeic) {
    return textoDoNumero(espVeic, QString::number(espVeic) + "NÃO DEFINIDA",
        {"01-PASSAGEIRO", "02-CARGA", "03-MISTO", "04-CORRIDA", "05-TRAÇÃO", "06-ESPECIAL", "07-COLEÇÃO"});
}

QString VeiculosTipoStr(int tpVeic) {
    // The result has the two digits of the list even for a small number: 4 gives "04-MOTOCICLETA".
    return textoDoNumero(tpVeic, QString::number(tpVeic) + "NÃO DEFINIDO",
        {"01-BICICLETA", "02-CICLOMOTOR", "03-MOTONETA", "04-MOTOCICLETA", "05-TRICICLO", "06-AUTOMÓVEL", "07-MICROONIBUS", "08-ONIBUS",
            "09-BONDE", "10-REBOQUE", "11-SEMI-REBOQUE", "12-CHARRETE", "13-CAMIONETA", "14-CAMINHÃO", "15-CARROÇA", "16-CARRO DE MÃO",
            "17-CAMINHÃO TRATOR", "18-TRATOR DE RODAS", "19-TRATOR DE ESTEIRAS", "20-TRATOR MISTO", "21-QUADRICICLO",
            "22-CHASSI/PLATAFORMA", "23-CAMINHONETE", "24-SIDE-CAR", "25-UTILITÁRIO", "26-MOTOR-CASA"});
}

QString VeiculosCombustivelStr(const QString& tpComb) {
    return textoDoNumero(tpComb.toInt(), tpComb + "NÃO DEFINIDO",
        {"01-ÁLCOOL", "02-GASOLINA", "03-DIESEL", "04-GASOGÊNIO", "05-GÁS METANO", "06-ELETRICO/F INTERNA", "07-ELETRICO/F EXTERNA",
            "08-GASOLINA/GNC", "09-ÁLCOOL/GNC", "10-DIESEL / GNC", "11-VIDE CAMPO OBSERVAÇÃO", "12-ÁLCOOL/GNV", "13-GASOLINA/GNV",
            "14-DIESEL/GNV", "15-GÁS NATURAL VEICULAR", "16-ÁLCOOL/GASOLINA", "17-GASOLINA/ÁLCOOL/GNV", "18-GASOLINA/ELÉTRICO",
            "19-GASOLINA/ÁLCOOL/ELÉTRICO", "20-GÁS/NATURAL/LIQUEFEITO", "21-DIESEL/ELÉTRICO", "22-HÍBRIDO", "23-HÍBRIDO PLUG-IN",
            "24-ELÉTRICO", "25-CÉLULA COMBUSTÍVEL", "26-HÍBRIDO/GÁS NATURAL VEICULAR", "27-ETANOL/ELÉTRICO"});
}

QString descricaoDoCombustivel(const QString& tpComb) {
    // The list ends at 18, and the fallback is the bare code: "19" comes back as "19", whereas
    // VeiculosCombustivelStr has a text for it.
    return textoDoNumero(tpComb.toInt(), tpComb,
        {"01 - ALCOOL", "02 - GASOLINA", "03 - DIESEL", "04 - GASOGENIO", "05 - GAS METANO", "06 - ELETRICO/FONTE INTERNA",
            "07 - ELETRICO/FONTE EXTERNA", "08 - GASOL/GAS NATURAL COMBUSTIVEL", "09 - ALCOOL/GAS NATURAL COMBUSTIVEL",
            "10 - DIESEL/GAS NATURAL COMBUSTIVEL", "11 - VIDE/CAMPO/OBSERVACAO", "12 - ALCOOL/GAS NATURAL VEICULAR",
            "13 - GASOLINA/GAS NATURAL VEICULAR", "14 - DIESEL/GAS NATURAL VEICULAR", "15 - GAS NATURAL VEICULAR", "16 - ALCOOL/GASOLINA",
            "17 - GASOLINA/ALCOOL/GAS NATURAL", "18 - GASOLINA/ELETRICO"});
}

// Only the capitals match; anything else, empty text included, gives the same words without the
// code.
QString VeiculosVinStr(const QString& VIN) { return VIN == "R" ? "R-REMARCADO" : VIN == "N" ? "N-NORMAL" : "NÃO DEFINIDA"; }
