#include "sessao.h"

namespace {
Linha comEmpresa(const Linha& parametros) { return Linha{{"CODEMP", sessao().iEmp}}.junta(parametros); }

Banco& banco() {
    if (!sessao().banco) throw ErroBanco(ErroBanco::SemConexao, "O programa não está conectado ao banco de dados.");
    return *sessao().banco;
}
}  // namespace

Sessao& sessao() {
    static Sessao unica;
    return unica;
}

void Sessao::entraNaEmpresa(int codigo) {
    const Linha empresa = leLinha("SELECT TIPO_EMP, CNPJ_EMP, RAZAO_EMP, EST_EMP FROM EMPRESA WHERE COD_EMP = :C", {{"C", codigo}});
    if (empresa.vazia()) throw Erro("Empresa não Cadastrada");
    iEmp = codigo;
    iTipoEmp = empresa["TIPO_EMP"].inteiro();
    sCNPJEmpresa = empresa["CNPJ_EMP"].texto();
    sRazaoEmpresa = empresa["RAZAO_EMP"].texto();
    sUFEmpresa = empresa["EST_EMP"].texto().trimmed();
}

Tabela leTabela(const QString& sql, const Linha& parametros) {
    return banco().le([&](Transacao& t) { return t.consulta(sql, comEmpresa(parametros)); });
}

Linha leLinha(const QString& sql, const Linha& parametros) {
    return banco().le([&](Transacao& t) { return t.linha(sql, comEmpresa(parametros)); });
}

Valor leValor(const QString& sql, const Linha& parametros) {
    return banco().le([&](Transacao& t) { return t.valor(sql, comEmpresa(parametros)); });
}

Linha parametrosDaEmpresa() { return leLinha("SELECT * FROM PARAMETROS WHERE COD_EMP = :CODEMP"); }

void escreve(const std::function<void(Transacao&)>& trabalho) {
    // A waiting update still ends in a conflict when the other station commits; by then its row is free.
    constexpr int tentativas = 5;
    constexpr qint64 pacienciaMs = 15000;
    const QDateTime inicio = QDateTime::currentDateTimeUtc();
    for (int tentativa = 1;; ++tentativa) {
        try {
            Transacao t(banco(), Transacao::Espera);
            trabalho(t);
            return t.confirma();
        } catch (const ErroBanco& erro) {
            const bool insiste = tentativa < tentativas && inicio.msecsTo(QDateTime::currentDateTimeUtc()) < pacienciaMs;
            if (erro.tipo != ErroBanco::Bloqueado || !insiste) throw;
        }
    }
}

QString igualdades(const Linha& valores, const QString& prefixo) {
    QStringList partes;
    for (const QByteArray& nome : valores.nomes()) partes << prefixo + nome + " = :" + nome;
    return partes.isEmpty() ? "1 = 1" : partes.join(" AND ");
}

int Prxcod(Transacao& t, const QString& tabela, const QString& campo, const Linha& onde) {
    return t.valor("SELECT MAX(" + campo + ") FROM " + tabela + " WHERE " + igualdades(onde), onde).inteiro() + 1;
}

Linha insereComPrxcod(Transacao& t, const QString& tabela, const QString& campo, Linha valores, const Linha& onde) {
    int codigo = Prxcod(t, tabela, campo, onde);
    for (;;) {
        try {
            return t.insere(tabela, valores.poe(campo, codigo));
        } catch (const ErroBanco& erro) {
            // The same code again means that another key was the duplicate.
            const int recusado = codigo;
            if (erro.tipo != ErroBanco::Duplicado || (codigo = Prxcod(t, tabela, campo, onde)) == recusado) throw;
        }
    }
}
