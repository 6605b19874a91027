/*
 * Turns an engine exception into an ErroBanco: a kind the program can act on, a text for the user
 * and the engine's own message. `Diagnostico` unpacks the status vector once, and the functions
 * after it only ask which codes it holds. Statements, connecting and services each have their own
 * entry, because the same code can mean different things there. In each chain the first test that
 * fits wins, so moving one changes the result when codes come together. What no test knows ends in
 * a text that quotes the engine.
 */
#include "erros_do_banco.h"

#include <cerrno>

#include "cliente_firebird.h"
#include "motor_embutido.h"
#include "platform/base/texto.h"

#ifndef EDQUOT  // Windows lacks it, but a server on Linux sends it
#define EDQUOT 122
#endif

namespace {

// The engine's status vector: codes, each with its arguments.
class Diagnostico {
public:
    explicit Diagnostico(const Firebird::FbException& falha) {
        // One byte is held back from the engine, so the text ends in a zero even when it fills the
        // rest.
        char texto[4096] = {};
        clienteFirebird()->getUtilInterface()->formatStatus(texto, sizeof texto - 1, falha.getStatus());
        motor = deUtf8Ou1252(QByteArray(texto));
        // The vector is a row of pairs, kind and value, up to `isc_arg_end`; only a counted text
        // takes three places: kind, length, address. A wrong step would read values as kinds.
        for (const intptr_t* item = falha.getStatus()->getErrors(); *item != isc_arg_end; item += *item == isc_arg_cstring ? 3 : 2)
            le(item);
    }

    // One of the codes anywhere in the vector is enough: the engine often puts a general code
    // first and the telling one behind it.
    bool tem(std::initializer_list<intptr_t> codigos) const {
        return std::ranges::find_first_of(itens_, codigos, {}, &Item::codigo) != itens_.end();
    }
    // All arguments of that code, also where it comes more than once.
    QStringList argumentos(intptr_t codigo) const {
        QStringList todos;
        for (const Item& item : itens_)
            if (item.codigo == codigo) todos += item.argumentos;
        return todos;
    }
    // A server may send the system's error as a text.
    bool doSistema(int posix, int windows) const {
        // Both numbers are compared, since the server's system need not be this one's. A field
        // left at 0 matches nothing, as no caller asks for 0.
        return erroPosix_ == posix || erroWindows_ == windows || motor.contains(QString::fromLocal8Bit(strerror(posix)));
    }

    // The backup service has words of its own for it.
    bool discoCheio() const {
        return doSistema(ENOSPC, 112) || doSistema(EFBIG, 223) || doSistema(EDQUOT, 1295) || motor.contains("free disk space exhausted");
    }

    QString motor;

private:
    // A code opens an item, and the numbers and texts that follow join it until the next code:
    // `isc_not_valid` with two texts becomes one item with two arguments. Arguments before the
    // first code are dropped, but the system's error is kept in its own field even then.
    void le(const intptr_t* item) {
        if (item[0] == isc_arg_gds) itens_.push_back({item[1], {}});
        if (item[0] == isc_arg_unix) erroPosix_ = item[1];
        if (item[0] == isc_arg_win32) erroWindows_ = item[1];
        if (itens_.empty()) return;
        QStringList& argumentos = itens_.back().argumentos;
        if (item[0] == isc_arg_number) argumentos << QString::number(item[1]);
        if (item[0] == isc_arg_string) argumentos << deUtf8Ou1252(QByteArray(reinterpret_cast<const char*>(item[1])));
        if (item[0] == isc_arg_cstring) argumentos << deUtf8Ou1252({reinterpret_cast<const char*>(item[2]), item[1]});
    }

    struct Item {
        intptr_t codigo;
        QStringList argumentos;
    };
    std::vector<Item> itens_;
    intptr_t erroPosix_ = 0;
    intptr_t erroWindows_ = 0;
};

QString textoSemPermissao(const QString& endereco) {
    return QString("Sem permissão para usar o banco de dados \"%1\". Verifique as permissões do arquivo e da pasta.").arg(endereco);
}

// Returns an empty text when the failure is not about the file, which sends the caller on to its
// next test. An `isc_io_error` is first split by its cause, and only what no cause explains falls
// through to the text about a damaged file.
QString problemaDoArquivo(const Diagnostico& d, const QString& endereco) {
    if (d.tem({isc_already_opened})) return textoDeArquivoEmUso(endereco);
    if (d.tem({isc_instance_conflict}))
        return "Outro usuário do Windows, ou um programa aberto como administrador, está usando o banco de dados neste computador. "
               "Feche-o lá, ou conecte-se pelo servidor.";
    if (d.tem({isc_io_error})) {
        if (d.discoCheio()) return QString("O disco do banco de dados \"%1\" está cheio. Libere espaço e repita a operação.").arg(endereco);
        // Before the permissions: an engine that may not write its log reports that refusal in place of the disk's.
        if (d.tem({isc_io_write_err}))
            return QString("Não foi possível gravar no banco de dados \"%1\". Verifique se o disco está cheio ou com defeito.")
                .arg(endereco);
        if (d.doSistema(EEXIST, 80)) return textoDeArquivoExistente(endereco);
        if (d.doSistema(EACCES, 5) || d.doSistema(EROFS, 19)) return textoSemPermissao(endereco);
        if (d.doSistema(EAGAIN, 32)) return textoDeArquivoEmUso(endereco);
        // Last of the causes: a file that is locked or forbidden also fails on opening, and would
        // be reported as missing.
        if (d.tem({isc_io_open_err, isc_io_create_err}))
            return QString("O banco de dados \"%1\" não foi encontrado. Verifique o caminho na configuração.").arg(endereco);
    }
    if (d.tem({isc_wrong_ods}))
        return QString("O banco de dados \"%1\" é de outra versão do Firebird. Restaure uma cópia de segurança no Firebird 3.")
            .arg(endereco);
    // `isc_io_error` stands here again for the failures that no test above explained, such as a
    // failed read.
    if (d.tem({isc_bad_db_format, isc_db_corrupt, isc_bug_check, isc_bad_checksum, isc_badpagtyp, isc_io_error}))
        return QString(
            "O arquivo \"%1\" está danificado ou não é um banco de dados. Restaure a última cópia de segurança ou chame o suporte.")
            .arg(endereco);
    if (d.tem({isc_unavailable, isc_charset_not_installed}))
        return QString("Não foi possível abrir o banco de dados \"%1\". %2").arg(endereco, textoDaInstalacaoIncompleta());
    return {};
}

// Always gives a text, in the end one with the engine's own words. Login, network and maintenance
// are asked before the file.
QString problemaDaConexao(const Diagnostico& d, const QString& endereco) {
    if (d.tem({isc_login})) return "O servidor do banco de dados recusou o usuário ou a senha. Corrija-os na configuração da conexão.";
    if (enderecoEmbutido(endereco) && d.tem({isc_network_error}))  // a missing drive, or one of another computer
        return QString(
            "O banco de dados \"%1\" não está neste computador. Verifique o caminho. O de outro computador é aberto pelo servidor dele, "
            "com o endereço servidor:caminho.")
            .arg(endereco);
    if (d.tem({isc_network_error, isc_net_read_err, isc_net_write_err, isc_connect_reject}))
        return QString(
            "O servidor do banco de dados \"%1\" não responde. Verifique se ele está ligado, a rede e o endereço na configuração.")
            .arg(endereco);
    if (d.tem({isc_shutdown, isc_shutinprog}))
        return QString("O banco de dados \"%1\" está em manutenção. Tente novamente mais tarde.").arg(endereco);
    if (const QString texto = problemaDoArquivo(d, endereco); !texto.isEmpty()) return texto;
    if (d.tem({isc_no_priv})) return textoSemPermissao(endereco);  // in Windows the engine can still read such a file, and then refuses it
    return QString("Não foi possível abrir o banco de dados \"%1\". Informe ao suporte:\n%2").arg(endereco, d.motor);
}

QString problemaDoValor(const Diagnostico& d) {
    if (d.tem({isc_not_valid})) {
        const QStringList argumentos = d.argumentos(isc_not_valid);
        // The first argument names the column behind its table: "CLIENTES"."NOME" gives NOME, the
        // part after the last dot without its quotes. `value` returns an empty text where an
        // argument is absent.
        const QString campo = argumentos.value(0).section(u'.', -1).remove(u'"');
        if (argumentos.value(1).contains("*** null ***"))
            return QString("O campo %1 é obrigatório. Preencha-o e grave novamente.").arg(campo);
        return QString("O campo %1 não aceita o valor \"%2\". Corrija-o e grave novamente.").arg(campo, argumentos.value(1));
    }
    if (d.tem({isc_check_constraint}))
        return QString("Os dados não atendem à regra %1. Corrija-os e grave novamente.").arg(d.argumentos(isc_check_constraint).value(0));
    // Asked before the plain truncation below, as this code brings the length to show.
    if (d.tem({isc_trunc_limits}))
        return QString("Um texto é longo demais: o campo aceita %1 caracteres. Abrevie-o e tente novamente.")
            .arg(d.argumentos(isc_trunc_limits).value(0));
    if (d.tem({isc_string_truncation})) return "Um texto é longo demais para o seu campo. Abrevie-o e tente novamente.";
    if (d.tem({isc_numeric_out_of_range, isc_exception_integer_overflow}))
        return "Um número é grande demais para o seu campo. Confira os valores.";
    if (d.tem({isc_exception_integer_divide_by_zero, isc_exception_float_divide_by_zero}))
        return "Um cálculo dividiu por zero. Confira os valores.";
    if (d.tem({isc_convert_error}))
        return QString("\"%1\" não é um número ou uma data válida. Corrija o valor.").arg(d.argumentos(isc_convert_error).value(0));
    return {};
}

// After the exception's number come its name and its text.
QString textoDaRecusa(const Diagnostico& d) {
    // A formatted text is used as it is. Otherwise the last `isc_random` is the exception's text,
    // as the name comes before it; with neither, the whole message serves.
    const QStringList formatado = d.argumentos(isc_formatted_exception);
    if (!formatado.isEmpty()) return formatado.first();
    const QStringList textos = d.argumentos(isc_random);
    return textos.isEmpty() ? d.motor : textos.last();
}

// A refusal raised by the database itself goes first and keeps its own words, whatever other codes
// come along. The kinds a caller can tell apart follow; problems of values and files come after
// them and share `Outro`.
std::pair<ErroBanco::Tipo, QString> classifica(const Diagnostico& d, const QString& endereco) {
    if (d.tem({isc_except})) return {ErroBanco::Recusa, textoDaRecusa(d)};
    if (d.tem({isc_cancelled})) return {ErroBanco::Cancelado, "A operação foi cancelada."};
    if (d.tem({isc_unique_key_violation, isc_no_dup}))
        return {ErroBanco::Duplicado, "Já existe um registro com este código ou com estes dados. Altere-os ou use o registro existente."};
    if (d.tem({isc_obj_in_use}))
        return {
            ErroBanco::Bloqueado, "Outro programa está usando o que seria alterado no banco de dados. Feche os outros programas e repita."};
    if (d.tem({isc_lock_conflict, isc_deadlock, isc_update_conflict, isc_lock_timeout}))
        return {ErroBanco::Bloqueado, "O registro está sendo alterado por outro usuário. Aguarde um instante e tente novamente."};
    // Must stay before the plain foreign key: `isc_foreign_key` comes along here too, and its
    // second argument names the table shown. Alone, that code means a reference to a record that
    // does not exist.
    if (d.tem({isc_foreign_key_references_present}))
        return {ErroBanco::EmUso, QString("O registro não pode ser excluído nem mudar de código, pois está em uso em %1.")
                                      .arg(d.argumentos(isc_foreign_key).value(1))};
    if (d.tem({isc_foreign_key}))
        return {ErroBanco::SemReferencia,
            "Um dos códigos informados não está cadastrado ou foi excluído. Confira os códigos e grave novamente."};
    // The value's text wins over the file's when both have one.
    for (const QString& texto : {problemaDoValor(d), problemaDoArquivo(d, endereco)})
        if (!texto.isEmpty()) return {ErroBanco::Outro, texto};
    return {ErroBanco::Outro, "O banco de dados não pôde executar a operação. Informe ao suporte:\n" + d.motor};
}

}  // namespace

// The codes of a lost connection are tested before `classifica`. `isc_shutdown` during a statement
// means that the connection was cut, while on connecting it is reported as maintenance.
ErroBanco erroDeComando(const Firebird::FbException& falha, const QString& endereco, const QString& comando) {
    const Diagnostico d(falha);
    // The last is what the client says when some answers break off half way.
    if (d.tem({isc_network_error, isc_net_read_err, isc_net_write_err, isc_lost_db_connection, isc_att_shutdown, isc_shutdown,
            isc_bad_db_handle, isc_req_sync}))
        return erroDeConexaoPerdida(comando, d.motor);
    const auto [tipo, texto] = classifica(d, endereco);
    return {tipo, texto, d.motor, comando};
}

ErroBanco erroDeConexao(const Firebird::FbException& falha, const QString& endereco) {
    const Diagnostico d(falha);
    // A trigger on connecting may refuse the user with an exception, whose text is then shown;
    // every other failure here is `SemConexao`.
    if (d.tem({isc_except})) return {ErroBanco::Recusa, textoDaRecusa(d), d.motor};
    return {ErroBanco::SemConexao, problemaDaConexao(d, endereco), d.motor};
}

ErroBanco erroDeServico(const Firebird::FbException& falha, const QString& endereco, const QString& oQueFalhou) {
    const Diagnostico d(falha);
    // The backup service has its own codes for a database that is in use or already exists, which
    // `classifica` does not ask for.
    if (d.tem({isc_gbak_db_in_use, isc_obj_in_use}))
        return {ErroBanco::Bloqueado,
            "O banco de dados está em uso. Feche os outros programas do sistema, aqui e nas outras estações, e repita.", d.motor};
    if (d.tem({isc_gbak_db_exists})) return {ErroBanco::Duplicado, textoDeArquivoExistente(endereco), d.motor};
    if (d.tem({isc_network_error, isc_net_read_err, isc_net_write_err, isc_att_shutdown}))
        return {
            ErroBanco::SemConexao, oQueFalhou + " A conexão com o servidor foi perdida: verifique a rede e o servidor, e repita.", d.motor};
    if (d.discoCheio()) return {ErroBanco::Outro, oQueFalhou + " O disco está cheio: libere espaço e repita.", d.motor};
    // Recognised by the engine's English words and not by a code, so this depends on `motor`
    // staying as the engine wrote it.
    if (d.motor.contains("cannot open backup file"))
        return {ErroBanco::Outro, oQueFalhou + " A pasta não existe ou não aceita novos arquivos: escolha outra.", d.motor};
    return {ErroBanco::Outro, oQueFalhou + " Informe ao suporte:\n" + d.motor, d.motor};
}

// Only the answer is known to be lost: the server may have finished the work, so the text asks the
// user to check before repeating.
ErroBanco erroDeConexaoPerdida(const QString& comando, const QString& motor) {
    return {ErroBanco::SemConexao,
        "A conexão com o banco de dados foi perdida. Verifique a rede e o servidor, e confira a última operação antes de repeti-la.", motor,
        comando};
}

QString textoDeArquivoEmUso(const QString& endereco) {
    return QString("O banco de dados \"%1\" está bloqueado por outro programa ou usuário. Feche-o, ou conecte-se pelo servidor.")
        .arg(endereco);
}

QString textoDeArquivoExistente(const QString& endereco) {
    return QString("O banco de dados \"%1\" já existe. Escolha outro nome.").arg(endereco);
}

// The advice is chosen when compiling, by the system the program is built for.
QString textoDaInstalacaoIncompleta() {
#ifdef Q_OS_WIN
    return "Faltam arquivos do sistema na pasta dos programas. Extraia nela, de novo, todo o zip do sistema: os dados da loja ficam.";
#else
    return "Verifique o caminho e se o Firebird 3 está instalado (pacote firebird3.0-server-core).";
#endif
}
