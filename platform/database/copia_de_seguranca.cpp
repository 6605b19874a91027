/*
 * Backs up and restores a database through the Firebird service manager. `Servico` attaches to it,
 * starts a request built by `pedido`, and asks again until an answer holds no output, no wish for
 * input and no sign of more. An embedded engine writes the backup file itself and reports lines; a
 * server sends the backup as output, which `recebeCopia` writes on this machine. A restore feeds
 * the file to the service in both cases, as it asks for it. Engine exceptions leave as ErroBanco.
 */
#include "copia_de_seguranca.h"

#include <QScopeGuard>
#include <QtEndian>

#include "anexo.h"
#include "erros_do_banco.h"
#include "platform/base/texto.h"
#include "silencio_do_servidor.h"

using Firebird::FbException;
using Firebird::IProvider;
using Firebird::IService;

namespace {

constexpr qint64 maiorPedaco = 32'000;  // of the backup, in one request; 64 KB take the server several times as long
constexpr qint64 mega = 1 << 20, entreAvisos = 10 * mega;

// "servidor/3050:", or nothing for the embedded engine.
QString servidorDe(const Conexao& conexao) {
    const QString& endereco = conexao.endereco;
    // The colons inside a bracketed IPv6 address do not count: the search starts at the closing
    // bracket. "servidor/3050:C:\a.fdb" gives "servidor/3050:"; without a colon, -1 + 1 leaves an
    // empty text.
    const qsizetype fimDoIpv6 = endereco.startsWith(u'[') ? endereco.indexOf(u']') : 0;
    return enderecoEmbutido(endereco) ? QString() : endereco.left(endereco.indexOf(u':', fimDoIpv6) + 1);
}

QString arquivoDe(const Conexao& conexao) { return conexao.endereco.mid(servidorDe(conexao).size()); }

// An item of a request: its code, its length in as many bytes as `Tamanho` has, its bytes.
template <class Tamanho>
QByteArray item(unsigned char codigo, const QByteArray& valor) {
    // Cut to what the length field can count, 255 or 65,535 bytes, so that the length and the
    // bytes after it agree.
    const QByteArray cabe = valor.left(std::numeric_limits<Tamanho>::max());
    const Tamanho tamanho = qToLittleEndian(Tamanho(cabe.size()));
    return QByteArray(1, char(codigo)).append(reinterpret_cast<const char*>(&tamanho), sizeof tamanho).append(cabe);
}

QByteArray pedido(unsigned char acao, const Conexao& conexao, const QString& arquivo, quint32 opcoes) {
    opcoes = qToLittleEndian(opcoes);
    return QByteArray(1, char(acao))
        .append(item<quint16>(isc_spb_dbname, arquivoDe(conexao).toUtf8()))
        .append(item<quint16>(isc_spb_bkp_file, arquivo.toUtf8()))
        .append(char(isc_spb_options))
        .append(reinterpret_cast<const char*>(&opcoes), sizeof opcoes);
}

const unsigned char* bytesDe(const QByteArray& bytes) { return reinterpret_cast<const unsigned char*>(bytes.constData()); }

class Servico {
public:
    explicit Servico(const Conexao& conexao) : reserva_(conexao.endereco) {
        QByteArray opcoes = QByteArray(1, isc_spb_version).append(isc_spb_current_version) + item<quint8>(isc_spb_utf8_filename, {});
        if (const QString usuario = usuarioDe(conexao); !usuario.isEmpty()) opcoes += item<quint8>(isc_spb_user_name, usuario.toUtf8());
        if (!conexao.senha.isEmpty()) opcoes += item<quint8>(isc_spb_password, conexao.senha.toUtf8());
        Situacao situacao;
        try {
            const auto aoSair = qScopeGuard(devolveOsSinais);
            const Referencia<IProvider> provedor(clienteFirebird()->getDispatcher());
            // Embedded, the name is just "service_mgr"; otherwise the server's part goes before
            // it, as in "servidor/3050:service_mgr".
            const QByteArray nome = servidorDe(conexao).toUtf8() + "service_mgr";
            servico_.reset(provedor->attachServiceManager(&situacao, nome, unsigned(opcoes.size()), bytesDe(opcoes)));
            limitaSilencioDoServidor();
        } catch (const FbException& falha) {
            throw erroDeConexao(falha, conexao.endereco);
        }
    }
    ~Servico() { finalizaSePuder(servico_.get(), &IService::detach); }

    // The service says how much of `entrada` it wants next; an empty piece tells it that there is no more.
    void executa(const QByteArray& pedido, const AndamentoDaCopia& andamento, QFile* entrada = nullptr) {
        inicia(pedido + char(isc_spb_verbose));
        // Each turn sends what the last answer asked for, so the first turn sends nothing.
        for (QByteArray envio;;) {
            const Resposta resposta = pergunta(isc_info_svc_line, envio, entrada != nullptr);
            if (!resposta.saida.isEmpty() && andamento) andamento(deUtf8Ou1252(resposta.saida).trimmed());
            if (resposta.fim()) return;
            // `querBytes` is above zero only if input was offered, so `entrada` is set here. At
            // the end of the file an item still goes, with length 0; when nothing was asked for,
            // no item goes at all.
            envio = resposta.querBytes > 0 ? item<quint16>(isc_info_svc_line, pedacoDe(*entrada, resposta.querBytes)) : QByteArray();
        }
    }

    // What the service writes to its "stdout".
    void recebe(const QByteArray& pedido, const std::function<void(const QByteArray&)>& pedaco) {
        inicia(pedido);
        for (Resposta resposta; !(resposta = pergunta(isc_info_svc_to_eof)).fim();) pedaco(resposta.saida);
    }

private:
    struct Resposta {
        QByteArray saida;
        qint64 querBytes = 0;
        bool continua = false;

        // A service that has ended may still hold the last of its output, and does not say so.
        bool fim() const { return saida.isEmpty() && querBytes == 0 && !continua; }
    };

    void inicia(const QByteArray& pedido) {
        Situacao situacao;
        servico_->start(&situacao, unsigned(pedido.size()), bytesDe(pedido));
    }

    static QByteArray pedacoDe(QFile& arquivo, qint64 pedidos) {
        const QByteArray pedaco = arquivo.read(std::min(pedidos, maiorPedaco));
        // An empty piece means the end of the file to the service, so a failed read must throw:
        // otherwise a cut backup would pass as whole.
        if (arquivo.error() != QFile::NoError)
            throw ErroBanco(ErroBanco::Outro, QString("Não foi possível ler \"%1\": %2").arg(arquivo.fileName(), arquivo.errorString()));
        return pedaco;
    }

    Resposta pergunta(unsigned char oQue, const QByteArray& envio = {}, bool comEntrada = false) {
        const unsigned char itens[] = {oQue, isc_info_svc_stdin};
        // Zero-filled, and eight bytes longer than the service is told: the loop below thus meets
        // a 0 even if the answer fills its space and lacks the end mark.
        QByteArray bytes(oQue == isc_info_svc_line ? 8192 : maiorPedaco, '\0');
        Situacao situacao;
        servico_->query(&situacao, unsigned(envio.size()), bytesDe(envio), comEntrada ? 2 : 1, itens, unsigned(bytes.size()) - 8,
            reinterpret_cast<unsigned char*>(bytes.data()));
        Resposta resposta;
        for (const char* p = bytes.constData(); *p != isc_info_end && *p != 0;) {
            const char codigo = *p++;
            if (codigo == oQue) {
                resposta.saida = QByteArray(p + 2, qFromLittleEndian<quint16>(p));
                p += 2 + resposta.saida.size();
            } else if (codigo == isc_info_svc_stdin) {
                resposta.querBytes = qFromLittleEndian<quint32>(p);
                p += 4;
            } else {
                resposta.continua = true;  // not ready yet, or there is more
            }
        }
        return resposta;
    }

    // Declared before the service, so it is taken before the attach and given up after the detach.
    ReservaDoArquivo reserva_;
    Referencia<IService> servico_;
};

QString falhaDaCopia(const QString& arquivo) { return QString("Não foi possível gravar a cópia de segurança \"%1\".").arg(arquivo); }

void recebeCopia(Servico& servico, const Conexao& origem, const QString& arquivo, const AndamentoDaCopia& andamento) {
    QFile copia(arquivo);
    const auto exige = [&](bool gravou) {
        const char conselho[] = " Verifique se a pasta aceita novos arquivos e se há espaço no disco.";
        if (!gravou) throw ErroBanco(ErroBanco::Outro, falhaDaCopia(arquivo) + conselho, copia.errorString());
    };
    exige(copia.open(QIODevice::WriteOnly | QIODevice::Unbuffered));
    // Set only after the opening succeeded, so a file that could not be opened is not removed.
    // From here until `dismiss`, an exception removes the unfinished copy.
    auto seFalhar = qScopeGuard([&] { copia.remove(); });
    copia.setPermissions(QFile::ReadOwner | QFile::WriteOwner);
    qint64 proximoAviso = entreAvisos;
    servico.recebe(pedido(isc_action_svc_backup, origem, "stdout", 0), [&](const QByteArray& pedaco) {
        exige(copia.write(pedaco) == pedaco.size());
        // The marks stand at 10, 20, 30, 40 and 50 MB and then move on by a quarter: 50 + 12.5
        // gives 62.5, shown as "62 MB". A piece is far smaller than the 10 MB between marks, so it
        // passes one at most.
        if (copia.pos() < proximoAviso) return;
        if (andamento) andamento(QString("%1 MB").arg(proximoAviso / mega));
        proximoAviso += std::max(entreAvisos, proximoAviso / 4);  // a large backup makes few lines too
    });
    copia.close();
    exige(copia.error() == QFile::NoError);  // a folder of the network may only now say that it is full
    seFalhar.dismiss();
}

}  // namespace

void copiaBanco(const Conexao& origem, const QString& arquivo, const AndamentoDaCopia& andamento) {
    try {
        Servico servico(origem);
        // An embedded engine runs in this process and reaches the path itself; a server would take
        // it for one of its own disk.
        if (enderecoEmbutido(origem.endereco))
            servico.executa(pedido(isc_action_svc_backup, origem, arquivo, 0), andamento);
        else
            recebeCopia(servico, origem, arquivo, andamento);
    } catch (const FbException& falha) {
        throw erroDeServico(falha, origem.endereco, falhaDaCopia(arquivo));
    }
}

// With the name "stdin" the server need not see the file.
void restauraBanco(const Conexao& destino, const QString& arquivo, Restauracao como, const AndamentoDaCopia& andamento) {
    QFile copia(arquivo);
    // Opened before the service is attached, so an unreadable backup leaves the database as it
    // was.
    if (!copia.open(QIODevice::ReadOnly))
        throw ErroBanco(ErroBanco::Outro, QString("Não foi possível ler \"%1\": %2").arg(arquivo, copia.errorString()));
    const quint32 opcoes = como == Restauracao::Substitui ? isc_spb_res_replace : isc_spb_res_create;
    try {
        // The temporary ends with this statement, so the service is detached before
        // `terminaArquivoNovo` runs.
        Servico(destino).executa(pedido(isc_action_svc_restore, destino, "stdin", opcoes), andamento, &copia);
        if (enderecoEmbutido(destino.endereco)) terminaArquivoNovo(destino.endereco);
    } catch (const FbException& falha) {
        throw erroDeServico(falha, destino.endereco, "Não foi possível restaurar a cópia de segurança.");
    }
}

void apagaBanco(const Conexao& conexao) { Anexo(conexao).apagaBanco(); }

Conexao noMesmoServidor(Conexao conexao, const QString& arquivo) {
    // Embedded, the server's part is empty and the address becomes `arquivo` alone.
    conexao.endereco = servidorDe(conexao) + arquivo;
    return conexao;
}
