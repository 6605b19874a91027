#include "pastas_nfe.h"

#include <QDir>

#include "fiscal/nfe-model/access_key.h"
#include "platform/base/caminhos.h"
#include "platform/base/datas.h"
#include "platform/base/texto.h"

namespace {

// A kind of document in the folders.
struct Prateleira {
    QString base, cnpj;
    int modelo;
    QString literal;
};

QString prefixoDoModelo(int modelo) { return modelo == 65 ? "NFCe" : modelo == 58 ? "MDFe" : "NFe"; }

QString pastaDe(const TArquivosConf& conf, const Prateleira& prateleira, QDate data) {
    QStringList niveis{prateleira.base.trimmed(), conf.PathSalvar.trimmed(), "XML"};
    niveis.removeAll("");
    niveis.resize(1);
    if (!data.isValid()) data = QDate::currentDate();
    if (conf.SepararPorCNPJ) niveis << soDigitos(prateleira.cnpj);
    if (conf.SepararPorModelo) niveis << prefixoDoModelo(prateleira.modelo);
    if (conf.SepararPorAno) niveis << formataData(data, u"yyyy");
    if (conf.SepararPorMes) niveis << formataData(data, u"yyyymm");
    if (conf.SepararPorMes && conf.SepararPorDia) niveis << formataData(data, u"dd");
    if (conf.AdicionarLiteral) niveis << prateleira.literal;
    return caminho(niveis.join('/') + '/');
}

QString criada(const QString& pasta) {
    if (!QDir().mkpath(pasta)) throw Erro("Não foi possível criar a pasta " + pasta + ". Verifique o caminho e as permissões.");
    return pasta;
}

// The key tells the month of emission, but not the day, nor when an event followed.
QString procura(const TArquivosConf& conf, const Prateleira& prateleira, const QString& chave, const QString& nome) {
    const QDate mes(2000 + chave.mid(2, 2).toInt(), chave.mid(4, 2).toInt(), 1);
    const QDate hoje = QDate::currentDate();
    const int periodo = conf.SepararPorMes ? 1 : 12;
    const int dias = conf.SepararPorMes && conf.SepararPorDia ? 31 : 1;
    for (const QDate data : {mes, mes.addMonths(periodo), hoje, hoje.addMonths(-periodo)})
        for (int dia = 1; dia <= std::min(dias, data.daysInMonth()); ++dia)
            if (const QString arquivo = pastaDe(conf, prateleira, QDate(data.year(), data.month(), dia)) + nome; existeArquivo(arquivo))
                return caminho(arquivo);
    return {};
}

}  // namespace

QString TArquivosConf::GetPathSalvar() const {
    TArquivosConf semNiveis;
    semNiveis.PathSalvar = PathSalvar;
    return semNiveis.GetPathNFe();
}

QString TArquivosConf::GetPathNFe(QDate data, const QString& cnpj, const QString&, int modelo) const {
    return criada(pastaDe(*this, {PathNFe, cnpj, modelo, prefixoDoModelo(modelo)}, data));
}

QString TArquivosConf::GetPathEvento(TFiscTipoEvento tipo, QDate data, const QString& cnpj) const {
    return criada(pastaDe(*this, {PathEvento, cnpj, 55, descricao(tipo)}, data));
}

QString TArquivosConf::GetPathInu(QDate data, const QString& cnpj) const {
    return criada(pastaDe(*this, {PathInu, cnpj, 55, "Inutilizacao"}, data));
}

QString TArquivosConf::caminhoNFe(const QString& chave) const {
    const int modelo = ExtrairModeloChaveAcesso(chave).toInt();
    return procura(
        *this, {PathNFe, ExtrairCNPJCPFChaveAcesso(chave), modelo, prefixoDoModelo(modelo)}, soDigitos(chave), nomeDoArquivoDaNota(chave));
}

QString TArquivosConf::caminhoEvento(TFiscTipoEvento tipo, const QString& chave, int sequencia) const {
    const Prateleira prateleira{PathEvento, ExtrairCNPJCPFChaveAcesso(chave), 55, descricao(tipo)};
    return procura(*this, prateleira, soDigitos(chave), nomeDoArquivoDoEvento(tipo, chave, sequencia));
}

QString nomeDoArquivoDaNota(const QString& chave) { return soDigitos(chave) + "-nfe.xml"; }

QString nomeDoArquivoDoEvento(TFiscTipoEvento tipo, const QString& chave, int sequencia) {
    return codigo(tipo) + soDigitos(chave) + comZeros(sequencia, 2) + "-procEventoNFe.xml";
}
