#include "access_key.h"

#include <QRandomGenerator>
#include <algorithm>

#include "fiscal/nfe-model/codes/nfe_codes.h"
#include "platform/base/digitos.h"
#include "platform/base/texto.h"

namespace {

QString parte(const QString& digitos, int largura) { return enchePelaEsquerda(digitos, largura, u'0').left(largura); }
QString parte(int numero, int largura) { return parte(QString::number(numero), largura); }

// Positions count from 1, as in the published layout.
QString posicoes(QStringView chave, int primeira, int ultima) { return soDigitos(chave).mid(primeira - 1, ultima - primeira + 1); }

int digitoDaChave(QStringView digitos) {
    const int resto = restoModulo11(digitos);
    return resto < 2 ? 0 : 11 - resto;
}

bool emitenteEhPessoaFisica(QStringView chave) {
    const int modelo = ExtrairModeloChaveAcesso(chave).toInt();
    const int serie = ExtrairSerieChaveAcesso(chave);
    const bool regimeEspecial = ExtrairTipoEmissaoChaveAcesso(chave) == 3;
    if (modelo == 55 || modelo == 65) return regimeEspecial ? posicoes(chave, 30, 30) == "2" : serie >= 910 && serie <= 969;
    if (modelo == 58) return serie >= 920 && serie <= 969;
    return modelo == 57 && regimeEspecial;
}

}  // namespace

QString GerarChaveAcesso(int cUF, QDate emissao, const QString& CNPJCPF, int serie, int numero, int tpEmis, int codigoNumerico, int modelo,
    int siteAutorizador) {
    const int digitosDoCodigo = siteAutorizador == -1 ? 8 : 7;
    if (codigoNumerico == 0 || codigoNumerico == -1) codigoNumerico = GerarCodigoDFe(numero, digitosDoCodigo);
    QString chave = parte(cUF, 2) + parte(emissao.year() % 100, 2) + parte(emissao.month(), 2) + parte(soDigitos(CNPJCPF), 14) +
                    parte(modelo, 2) + parte(serie, 3) + parte(numero, 9) + parte(tpEmis, 1);
    if (siteAutorizador != -1) chave += parte(siteAutorizador, 1);
    chave += parte(std::max(codigoNumerico, 0), digitosDoCodigo);
    return chave + QString::number(digitoDaChave(chave));
}

int GerarCodigoDFe(int numero, int digitos) {
    const int limite = digitos == 7 ? 9'999'999 : 99'999'999;
    for (;;) {
        const int sorteado = QRandomGenerator::global()->bounded(limite);
        if (ValidarCodigoDFe(sorteado, numero, digitos)) return sorteado;
    }
}

bool ValidarCodigoDFe(int codigoNumerico, int numero, int digitos) {
    const QString texto = comZeros(codigoNumerico, digitos);
    const bool repetido = texto.count(texto.front()) == texto.size();
    const bool emSequencia = QLatin1StringView("01234567890123456").contains(texto);
    return codigoNumerico != numero && !repetido && !emSequencia;
}

int codigoDoNumero(int serie, int numero) {
    constexpr int digitos = 8, limite = 100'000'000;
    const QString corpo = QString::number(serie) + QString::number(numero);
    int codigo = (corpo + QString::number(digitoDaChave(corpo))).right(digitos).toInt();
    while (!ValidarCodigoDFe(codigo, numero)) codigo = (codigo + 1) % limite;  // the authority refuses 12345678 and its like
    return codigo;
}

bool GerarDigito(int& digito, QStringView chaveSemDigito) {
    const QString digitos = soDigitos(chaveSemDigito);
    digito = digitos.size() < 43 ? 0 : digitoDaChave(digitos.left(43));
    return digitos.size() == 43;
}

bool ValidarChave(QStringView chave) {
    const QString digitos = soDigitos(chave);
    if (digitos.size() != 44 || digitoDaChave(digitos.left(43)) != ExtrairDigitoChaveAcesso(digitos)) return false;
    return ValidarCodigoUF(ExtrairUFChaveAcesso(digitos)) && ValidarAAMM(posicoes(digitos, 3, 6)) &&
           cpfOuCnpjValido(ExtrairCNPJCPFChaveAcesso(digitos));
}

// 90 and 91 are the national environments.
bool ValidarCodigoUF(int cUF) { return cUF == 90 || cUF == 91 || !CUFtoUF(cUF).isEmpty(); }

bool ValidarAAMM(QStringView AAMM) {
    if (AAMM.size() != 4 || !ValidarNumeros(AAMM)) return false;
    const int mes = AAMM.right(2).toInt();
    return mes >= 1 && mes <= 12;
}

bool ValidarNumeros(QStringView texto) {
    return !texto.isEmpty() && std::all_of(texto.begin(), texto.end(), [](QChar letra) { return letra >= u'0' && letra <= u'9'; });
}

QString ExigeChaveSemLetras(QStringView chave) {
    chave = chave.trimmed();
    if (chave.startsWith(u"NFe", Qt::CaseInsensitive)) chave = chave.sliced(3);
    if (std::any_of(chave.begin(), chave.end(), [](QChar letra) { return letra.isLetter(); }))
        throw Erro(
            QString("A chave de acesso %1 contém letras. Este programa só imprime e arquiva documentos de chave numérica.").arg(chave));
    return soDigitos(chave);
}

QString FormatarChaveAcesso(QStringView chave) {
    const QString digitos = soDigitos(chave);
    QStringList grupos;
    for (qsizetype inicio = 0; inicio < digitos.size(); inicio += 4) grupos << digitos.mid(inicio, 4);
    return grupos.join(u' ');
}

QString FormatarNumeroDocumentoFiscal(const QString& numero) { return parte(numero.trimmed(), 9).insert(6, u'.').insert(3, u'.'); }

int ExtrairUFChaveAcesso(QStringView chave) { return posicoes(chave, 1, 2).toInt(); }

QString ExtrairModeloChaveAcesso(QStringView chave) { return posicoes(chave, 21, 22); }

QString ExtrairCNPJCPFChaveAcesso(QStringView chave) { return posicoes(chave, emitenteEhPessoaFisica(chave) ? 10 : 7, 20); }

int ExtrairSerieChaveAcesso(QStringView chave) { return posicoes(chave, 23, ExtrairModeloChaveAcesso(chave) == "59" ? 31 : 25).toInt(); }

int ExtrairTipoEmissaoChaveAcesso(QStringView chave) {
    return ExtrairModeloChaveAcesso(chave) == "59" ? 0 : posicoes(chave, 35, 35).toInt();
}

int ExtrairCodigoChaveAcesso(QStringView chave) {
    const int modelo = ExtrairModeloChaveAcesso(chave).toInt();
    const bool temSite = modelo == 62 || modelo == 66 || modelo == 99;
    return posicoes(chave, modelo == 59 ? 38 : temSite ? 37 : 36, 43).toInt();
}

int ExtrairDigitoChaveAcesso(QStringView chave) { return soDigitos(chave).right(1).toInt(); }
