#include "entrada_do_usuario.h"

#include <QCryptographicHash>
#include <QPointer>
#include <QRandomGenerator>

#include "USelEmp.h"
#include "USenha.h"
#include "partida.h"
#include "platform/base/segredos.h"

namespace {

struct Interessado {
    QPointer<QObject> dono;
    Acao acao;
};

std::vector<Interessado>& interessados() {
    static std::vector<Interessado> lista;
    return lista;
}

void entra(const QString& nome, const std::function<bool(const QString& guardada)>& confere) {
    Linha usuario;
    try {
        usuario = leLinha("SELECT COD_USU, NOME_USU, SENHA_USU FROM USUARIO WHERE NOME_USU = :USUARIO", {{"USUARIO", nome}});
    } catch (const ErroBanco& erro) {
        throw ErroBanco(erro.tipo, "Erro ao Selecionar o Usuário\n\n" + erro.texto(), erro.motor, erro.comando);
    }
    if (usuario.vazia()) throw LoginRecusado(LoginRecusado::SemUsuario);
    if (!confere(usuario["SENHA_USU"].texto().trimmed())) throw LoginRecusado(LoginRecusado::SenhaErrada);
    GravaIni(iniDaEstacao, "ConfiguracaoLocal", "Usuario", nome.trimmed());
    sessao().iCodUsu = usuario["COD_USU"].inteiro();
    sessao().sUsuario = usuario["NOME_USU"].texto().trimmed();
}

// Nobody can guess a random ticket, so that it needs no salt.
QString resumoDoBilhete(const QString& bilhete) {
    return QCryptographicHash::hash(bilhete.trimmed().toLatin1(), QCryptographicHash::Sha256).toHex();
}

void avisaInteressados() {
    std::erase_if(interessados(), [](const Interessado& interessado) { return !interessado.dono; });
    // One that fails neither undoes the choice nor leaves the others with the former company.
    for (const Interessado& interessado : std::vector(interessados())) {
        try {
            if (interessado.dono) interessado.acao();
        } catch (const Erro& erro) {
            relata(erro);
        }
    }
}

bool entraParaFoto() {
    if (!tirandoFoto()) return false;
    try {
        entraComSenha(LeIni(iniDaEstacao, "ConfiguracaoLocal", "Usuario"), qEnvironmentVariable("BV_SENHA"));
        return true;
    } catch (const LoginRecusado&) {
        return false;
    }
}

bool escolheEmpresa(bool semPerguntar) {
    if (const Tabela empresas = semPerguntar ? empresasDoUsuario() : Tabela(); !empresas.vazia()) {
        entraNaEmpresaDoUsuario(empresas[0]["COD_EMP"].inteiro());
        return true;
    }
    return !TFrmSelEmp().executa().vazia();
}

}  // namespace

bool pedeLogin(const OpLogin& op) {
    bool versaoPendente = op.verificaVersao;
    try {
        if (versaoPendente && !VerificaVersao()) return false;
        versaoPendente = false;
    } catch (const ErroBanco& erro) {
        relata(erro);  // the server may be back by the time the password is typed
    }
    const bool semPerguntar = entraParaFoto();
    if (!semPerguntar && TFrmSenha(op.menuFiscal).executa().vazia()) return false;
    if (versaoPendente && !VerificaVersao()) return false;
    return !op.escolheEmpresa || escolheEmpresa(semPerguntar);
}

void entraComSenha(const QString& usuario, const QString& senha) {
    entra(usuario, [&](const QString& guardada) { return senhaConfere(senha, guardada); });
}

void entraComBilhete(const QString& usuario, const QString& bilhete) {
    entra(usuario, [&](const QString&) {
        int usados = 0;
        escreve([&](Transacao& t) {
            usados = t.executa(
                "DELETE FROM BILHETE_DE_ENTRADA WHERE RESUMO = :R AND SERVE_ATE >= CURRENT_TIMESTAMP "
                "AND COD_USU = (SELECT COD_USU FROM USUARIO WHERE NOME_USU = :U)",
                {{"R", resumoDoBilhete(bilhete)}, {"U", usuario}});
        });
        return usados == 1;
    });
}

QString bilheteDeEntrada() {
    quint32 sorte[8];
    QRandomGenerator::system()->fillRange(sorte);
    const QString bilhete = QByteArray(reinterpret_cast<const char*>(sorte), sizeof sorte).toHex();
    escreve([&](Transacao& t) {
        t.executa("DELETE FROM BILHETE_DE_ENTRADA WHERE SERVE_ATE < CURRENT_TIMESTAMP");
        t.executa("INSERT INTO BILHETE_DE_ENTRADA (RESUMO, COD_USU, SERVE_ATE) VALUES (:R, :U, DATEADD(1 MINUTE TO CURRENT_TIMESTAMP))",
            {{"R", resumoDoBilhete(bilhete)}, {"U", sessao().iCodUsu}});
    });
    return bilhete;
}

void entraNaEmpresaDoUsuario(int empresa) {
    if (leValor("SELECT 1 FROM EMPRESA_USUARIO WHERE COD_USU = :U AND COD_EMP = :E", {{"U", sessao().iCodUsu}, {"E", empresa}}).nulo())
        throw Erro(QString("O usuário %1 não tem acesso à empresa %2.").arg(sessao().sUsuario).arg(empresa));
    sessao().entraNaEmpresa(empresa);
    avisaInteressados();
}

void releEmpresa() {
    sessao().entraNaEmpresa(sessao().iEmp);
    avisaInteressados();
}

void aoMudarEmpresa(QObject* dono, std::function<void()> acao) { interessados().push_back({dono, std::move(acao)}); }
