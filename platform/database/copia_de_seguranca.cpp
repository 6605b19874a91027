#include "copia_de_seguranca.h"

#include <QScopeGuard>
#include <QtEndian>

#include "anexo.h"
#include "erros_do_banco.h"
#include "platform/base/texto.h"

using Firebird::FbException;
using Firebird::IProvider;
using Firebird::IService;

namespace {

constexpr qint64 maiorPedaco = 32'000;  // of the backup, in one request

// "servidor/3050:", or nothing for the embedded engine.
QString servidorDe(const Conexao& conexao) {
    const QString& endereco = conexao.endereco;
    const qsizetype fimDoIpv6 = endereco.startsWith(u'[') ? endereco.indexOf(u']') : 0;
    return enderecoEmbutido(endereco) ? QString() : endereco.left(endereco.indexOf(u':', fimDoIpv6) + 1);
}

QString arquivoDe(const Conexao& conexao) { return conexao.endereco.mid(servidorDe(conexao).size()); }

// An item of a request: its code, its length in as many bytes as `Tamanho` has, its bytes.
template <class Tamanho>
QByteArray item(unsigned char codigo, const QByteArray& valor) {
    const QByteArray cabe = valor.left(std::numeric_limits<Tamanho>::max());
    const Tamanho tamanho = qToLittleEndian(Tamanho(cabe.size()));
    return QByteArray(1, char(codigo)).append(reinterpret_cast<const char*>(&tamanho), sizeof tamanho).append(cabe);
}

QByteArray pedido(unsigned char acao, const Conexao& conexao, const QString& arquivo, quint32 opcoes) {
    opcoes = qToLittleEndian(opcoes);
    return QByteArray(1, char(acao))
        .append(item<quint16>(isc_spb_dbname, arquivoDe(conexao).toUtf8()))
        .append(item<quint16>(isc_spb_bkp_file, arquivo.toUtf8()))
        .append(char(isc_spb_verbose))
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
            const QByteArray nome = servidorDe(conexao).toUtf8() + "service_mgr";
            servico_.reset(provedor->attachServiceManager(&situacao, nome, unsigned(opcoes.size()), bytesDe(opcoes)));
        } catch (const FbException& falha) {
            throw erroDeConexao(falha, conexao.endereco);
        }
    }
    ~Servico() { finalizaSePuder(servico_.get(), &IService::detach); }

    // The service says how much of `entrada` it wants next; an empty piece tells it that there is no more.
    void executa(const QByteArray& pedido, const AndamentoDaCopia& andamento, QFile* entrada = nullptr) {
        Situacao situacao;
        servico_->start(&situacao, unsigned(pedido.size()), bytesDe(pedido));
        for (QByteArray envio;;) {
            const Resposta resposta = pergunta(envio, entrada != nullptr);
            if (!resposta.linha.isEmpty() && andamento) andamento(deUtf8Ou1252(resposta.linha).trimmed());
            if (resposta.linha.isEmpty() && resposta.querBytes == 0 && !resposta.continua) return;
            envio = resposta.querBytes > 0 ? item<quint16>(isc_info_svc_line, pedacoDe(*entrada, resposta.querBytes)) : QByteArray();
        }
    }

private:
    struct Resposta {
        QByteArray linha;
        qint64 querBytes = 0;
        bool continua = false;
    };

    static QByteArray pedacoDe(QFile& arquivo, qint64 pedidos) {
        const QByteArray pedaco = arquivo.read(std::min(pedidos, maiorPedaco));
        if (arquivo.error() != QFile::NoError)
            throw ErroBanco(ErroBanco::Outro, QString("Não foi possível ler \"%1\": %2").arg(arquivo.fileName(), arquivo.errorString()));
        return pedaco;
    }

    Resposta pergunta(const QByteArray& envio, bool comEntrada) {
        static constexpr unsigned char itens[] = {isc_info_svc_line, isc_info_svc_stdin};
        unsigned char bytes[8192] = {};
        Situacao situacao;
        servico_->query(&situacao, unsigned(envio.size()), bytesDe(envio), comEntrada ? 2 : 1, itens, sizeof bytes - 8, bytes);
        Resposta resposta;
        for (const unsigned char* p = bytes; *p != isc_info_end && *p != 0;) {
            const unsigned char codigo = *p++;
            if (codigo == isc_info_svc_line) {
                resposta.linha = QByteArray(reinterpret_cast<const char*>(p + 2), qFromLittleEndian<quint16>(p));
                p += 2 + resposta.linha.size();
            } else if (codigo == isc_info_svc_stdin) {
                resposta.querBytes = qFromLittleEndian<quint32>(p);
                p += 4;
            } else {
                resposta.continua = true;  // not ready yet, or a line that goes on
            }
        }
        return resposta;
    }

    ReservaDoArquivo reserva_;
    Referencia<IService> servico_;
};

}  // namespace

void copiaBanco(const Conexao& origem, const QString& arquivo, const AndamentoDaCopia& andamento) {
    try {
        Servico(origem).executa(pedido(isc_action_svc_backup, origem, arquivo, 0), andamento);
    } catch (const FbException& falha) {
        throw erroDeServico(falha, origem.endereco, QString("Não foi possível gravar a cópia de segurança \"%1\".").arg(arquivo));
    }
}

// With the name "stdin" the server need not see the file.
void restauraBanco(const Conexao& destino, const QString& arquivo, Restauracao como, const AndamentoDaCopia& andamento) {
    QFile copia(arquivo);
    if (!copia.open(QIODevice::ReadOnly))
        throw ErroBanco(ErroBanco::Outro, QString("Não foi possível ler \"%1\": %2").arg(arquivo, copia.errorString()));
    const quint32 opcoes = como == Restauracao::Substitui ? isc_spb_res_replace : isc_spb_res_create;
    try {
        Servico(destino).executa(pedido(isc_action_svc_restore, destino, "stdin", opcoes), andamento, &copia);
        if (enderecoEmbutido(destino.endereco)) terminaArquivoNovo(destino.endereco);
    } catch (const FbException& falha) {
        throw erroDeServico(falha, destino.endereco, "Não foi possível restaurar a cópia de segurança.");
    }
}

void apagaBanco(const Conexao& conexao) { Anexo(conexao).apagaBanco(); }

Conexao noMesmoServidor(Conexao conexao, const QString& arquivo) {
    conexao.endereco = servidorDe(conexao) + arquivo;
    return conexao;
}
