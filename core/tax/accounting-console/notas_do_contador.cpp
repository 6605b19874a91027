#include "notas_do_contador.h"

#include "core/session/sessao.h"
#include "platform/base/caminhos.h"
#include "platform/base/texto.h"

namespace contabil {

namespace {

class Envio {
public:
    Envio(const Notas& notas, const Linha& nota, Destino destino) : notas_(notas), nota_(nota), onvio_(destino == Destino::Onvio) {}

    QString autorizada() const {
        const Documento nota = documento(Documento::Autorizado, "DATAVALIDACAO", xmlDaNota("XML da %1 transmitida"));
        const std::vector<CartaDeCorrecao> correcoes = cartas();
        const QString id = EnviaDocumento(nota, true);
        for (const CartaDeCorrecao& carta : correcoes) EnviaCartaDeCorrecao(carta, true);
        return id;
    }

    QString cancelada() const {
        const QString xml = onvio_ ? QString() : xmlDaNota("XML completo da %1 cancelada");
        const QString evento = xmlDoEvento("XML da %1 cancelada", teCancelamento, 1);
        if (!onvio_) EnviaDocumento(documento(Documento::Autorizado, "DATACANCELAMENTO", xml), true);
        return EnviaDocumento(documento(Documento::Cancelamento, "DATACANCELAMENTO", evento), true);
    }

    QString inutilizada() const {
        const QString xml = procura("XML da %1 inutilizada", [this](const TArquivosConf& pastas) {
            return pastas.GetPathInu(nota_["DATAINUTILIZACAO"].data(), sessao().sCNPJEmpresa) + chave_ + "-procInutNFe.xml";
        });
        return EnviaDocumento(documento(Documento::Inutilizacao, "DATAINUTILIZACAO", xml), true);
    }

private:
    // Another company's file would go under this one's CNPJ and token.
    QString procura(const QString& qual, const std::function<QString(const TArquivosConf&)>& onde) const {
        if (nota_["COD_EMP"] == sessao().iEmp && !chave_.isEmpty())
            for (const TArquivosConf& pastas : notas_.pastas())
                if (const QString arquivo = onde(pastas); !arquivo.isEmpty() && existeArquivo(arquivo)) return arquivo;
        throw XmlAusente(onvio_ ? "Não encontrado arquivo XML." : "Erro: " + qual.arg(notas_.sigla) + " não encontrado!");
    }
    QString xmlDaNota(const QString& qual) const {
        return procura(qual, [this](const TArquivosConf& pastas) { return pastas.caminhoNFe(chave_); });
    }
    QString xmlDoEvento(const QString& qual, TFiscTipoEvento tipo, int sequencia) const {
        return procura(qual, [&](const TArquivosConf& pastas) { return pastas.caminhoEvento(tipo, chave_, sequencia); });
    }

    Documento documento(Documento::Tipo tipo, const char* registro, const QString& arquivo) const {
        return {tipo, notas_.modelo, serie_, nota_["NUMERO"].inteiro(), chave_, nota_["EMISSAO"].dataHora(), nota_[registro].dataHora(),
            arquivo};
    }

    std::vector<CartaDeCorrecao> cartas() const {
        std::vector<CartaDeCorrecao> todas;
        if (onvio_ || notas_.cartas.isEmpty()) return todas;
        for (const Linha& carta : leTabela(notas_.cartas, {{"CODIGO", nota_["CODIGO"]}})) {
            const int sequencia = carta["SEQ"].inteiro();
            todas.push_back({serie_, nota_["NUMERO"].inteiro(), sequencia, chave_, carta["CORRECAO"].texto(),
                xmlDoEvento("XML da carta de correção da %1", teCCe, sequencia), {carta["DATA_AUT"].data(), carta["HORA_AUT"].hora()}});
        }
        return todas;
    }

    const Notas& notas_;
    const Linha& nota_;
    const bool onvio_;
    const QString chave_ = soDigitos(nota_["CHAVE"].texto());
    const int serie_ = soDigitos(nota_["SERIE"].texto()).toInt();
};

}  // namespace

QString enviaNota(const Notas& notas, const Linha& nota, Destino destino) {
    const Envio envio(notas, nota, destino);
    const Documento::Tipo tipo = notas.situacao(nota).tipo.value();
    const QString id = tipo == Documento::Autorizado     ? envio.autorizada()
                       : tipo == Documento::Cancelamento ? envio.cancelada()
                                                         : envio.inutilizada();
    exige(!id.isEmpty(), "Enontrado problema de comunicação.");
    return id;
}

}  // namespace contabil
