#include "cedente.h"

#include "bancos.h"
#include "platform/base/texto.h"

namespace receber {

Titulo Titulo::daLinha(const Linha& l) {
    const auto texto = [&](const char* coluna) { return l[coluna].texto().simplified(); };
    const QDate vencimento = l["VENCIMENTO"].data();
    return {.sequencia = l["NOSSO_NUMERO"].longo(),
        .carteira = texto("CARTEIRA"),
        .documento = l["NUMERO_DOC"].vazio() ? texto("COD_CTR") : texto("NUMERO_DOC"),
        .especie = texto("ESPECIE_DOC"),
        .aceite = l["ACEITE"].sim(),
        .emissao = l["DATA_DOCUMENTO"].data(),
        .processamento = l["DATA_PROCESSAMENTO"].data(),
        .vencimento = vencimento,
        .valor = l["VALOR_DOCUMENTO"].moeda().arredonda(2),
        .mora = l["VALOR_MORA_JURUS"].moeda().arredonda(2),
        .multa = l["PORCENTUAL_MULTA"].moeda(),
        .diasDeProtesto = std::max(int(vencimento.daysTo(l["DATA_PROTESTO"].data())), 0),
        .pagador = {texto("NOME_CLI"), soDigitos(texto("CNPJ_CLI")), texto("FJ_CLI") == u"J", texto("ENDRES_CLI"), texto("NUMRES_CLI"),
            texto("BAIRES_CLI"), texto("CIDRES_CLI"), texto("ESTRES_CLI"), soDigitos(texto("CEPRES_CLI"))}};
}

Cedente Cedente::daLinha(const Linha& l) {
    const auto texto = [&](const char* coluna) { return l.ou(coluna).texto().trimmed(); };
    const int tipo = l.ou("TIPO_REMESSA").inteiro();
    Cedente cedente;
    cedente.banco = bancoDeCobranca(l["BANCO"].inteiro()).numero;
    cedente.nome = texto("SACADO_NOME");
    cedente.cnpj = soDigitos(texto("SACADO_CNPJ"));
    cedente.agencia = texto("AGENCIA");
    cedente.agenciaDv = texto("AGENCIA_DIGITO");
    cedente.conta = texto("CONTA");
    cedente.contaDv = texto("CONTA_DIGITO");
    cedente.codigoNoBanco = texto("CODIGO_CEDENTE");
    cedente.convenio = texto("CONVENIO");
    cedente.remessa = tipo == Cnab240 || tipo == SemRemessa ? Remessa(tipo) : Cnab400;
    return cedente.naCarteira(texto("CARTEIRA"));
}

Cedente Cedente::naCarteira(const QString& digitada) const {
    Cedente outro = *this;
    if (digitada.isEmpty()) return outro;
    outro.carteira = digitada.section(u'/', 0, 0).trimmed();
    outro.variacao = digitada.section(u'/', 1).trimmed();
    if (outro.variacao.isEmpty()) outro.variacao = bancoDeCobranca(banco).variacaoUsual;
    return outro;
}

Erro erroDoCedente(const QString& campo, const QString& motivo) {
    return Erro(QString("O campo \"%1\" do cedente %2.\nVerifique o Cadastro de Cedentes.").arg(campo, motivo));
}

QString semZeros(const QString& digitos) {
    return digitos.sliced(std::ranges::find_if(digitos, [](QChar c) { return c != u'0'; }) - digitos.begin());
}

}  // namespace receber
