#include "cobranca.h"

#include "core/session/sessao.h"
#include "platform/base/diario.h"
#include "platform/controls/mensagem.h"
#include "platform/report/impresso.h"

namespace receber {

QString parcelaMudada(Transacao& t, const QString& condicao, const Linha& valores) {
    const Linha mudada = t.linha(
        "SELECT B.NOSSO_NUMERO, C.NOME_CLI, P.LIQUIDO, P.VENCTO_CTR FROM BOLETOS B JOIN CLIENTE C ON C.COD_CLI = B.COD_CLI "
        "JOIN PARCELAS_A_RECEBER P ON P.COD_CTR = B.COD_CTR AND P.COD_BOLETO = B.COD AND P.DTPAGTO_CTR IS NULL "
        "AND (P.LIQUIDO <> B.VALOR_DOCUMENTO OR P.VENCTO_CTR <> B.VENCIMENTO) " +
            condicao,
        valores);
    if (mudada.vazia()) return {};
    return QString(
        "A parcela do boleto %1, de %2, mudou: deve %3 com vencimento em %4.\n"
        "Exclua o boleto em Contas a Receber e gere outro.")
        .arg(mudada["NOSSO_NUMERO"].texto(), mudada["NOME_CLI"].texto(), mudada["LIQUIDO"].moeda().formata(), mudada["VENCTO_CTR"].texto());
}

CedenteCadastrado::CedenteCadastrado(const Valor& codigo)
    : linha(leLinha("SELECT S.*, E.TEL_EMP FROM BOLETOS_SACADO S LEFT JOIN EMPRESA E ON E.COD_EMP = S.COD_EMP WHERE S.COD = :COD",
          {{"COD", codigo}})) {
    static const QStringList modelos = {"Report\\BoletoFR.fr3", "Report\\BoletoCarne.fr3", "Report\\BoletoExtrato.fr3"};
    comErroSob("Emissão de boletos", "", [this] {
        if (linha.vazia()) throw Erro("Cedente não encontrado");
        modelo = modelos.value(linha["TIPO_IMPRESSAO"].inteiro());
        if (modelo.isEmpty() || !Relatorio::existe(modelo)) throw Erro("Arquivo de relatório não encontrado.\n" + modelo);
        conta = Cedente::daLinha(linha);
    });
}

QString pastaConfigurada(const char* coluna, const QString& rotulo) {
    const QString pasta = parametrosDaEmpresa()[coluna].texto().trimmed();
    exige(!pasta.isEmpty(), QString("Informe a \"%1\" em Configurações > Gerais, página \"Boleto Bancário\".").arg(rotulo));
    return pasta;
}

void exigeSob(const QString& titulo, bool condicao, const QString& texto) {
    if (!condicao) throw Recusa(texto, nullptr, titulo);
}

void comErroSob(const QString& titulo, const QString& mensagem, const Acao& trabalho) {
    try {
        trabalho();
    } catch (const Recusa&) {
        throw;
    } catch (const Erro& erro) {
        const auto* doBanco = dynamic_cast<const ErroBanco*>(&erro);
        anota(titulo + ": " + erro.texto() + (doBanco ? " (" + doBanco->motor + ')' : QString()));
        mostraErro(mensagem + erro.texto(), titulo);
        throw Recusa();
    }
}

void eRele(const Acao& trabalho, const Acao& lista) {
    try {
        trabalho();
    } catch (const Recusa&) {
        lista();
        throw;
    }
    lista();
}

}  // namespace receber
