#include "cobranca.h"

#include "core/session/sessao.h"
#include "platform/base/diario.h"
#include "platform/controls/mensagem.h"
#include "platform/report/impresso.h"

namespace receber {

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
