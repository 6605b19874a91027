#include "pastas_dos_documentos.h"

#include <QRegularExpression>

#include "core/session/sessao.h"
#include "fiscal/nfe-model/access_key.h"
#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "platform/base/texto.h"

namespace {

TArquivosConf porAno(const QString& raiz) {
    TArquivosConf arquivos;
    arquivos.PathNFe = raiz + "Autorizadas";
    arquivos.PathEvento = raiz + "Eventos";
    arquivos.PathInu = raiz + "Inutilizadas";
    arquivos.SepararPorAno = true;
    return arquivos;
}

}  // namespace

QStringList PastasDeDocumentos::raizes() const {
    const QString padrao = arquivos.PathSalvar.isEmpty() ? "XML" : arquivos.PathSalvar;
    QStringList pastas;
    for (const QString& pasta : {arquivos.PathNFe, arquivos.PathEvento, arquivos.PathInu, padrao})
        pastas << caminho(pasta.isEmpty() ? padrao : pasta);
    if (!pdf.isEmpty()) pastas << caminho(pdf);
    pastas.removeDuplicates();
    return pastas;
}

PastasDeDocumentos pastasDoEmissor(const QString& cnpj) {
    TArquivosConf arquivos = porAno("c:\\Bravimar\\XML\\" + soDigitos(cnpj) + "\\NFe\\");
    arquivos.PathSalvar = arquivos.PathEvento;
    return {arquivos, "c:\\Bravimar\\PDF\\" + soDigitos(cnpj) + "\\NFe"};
}

PastasDeDocumentos pastasDoPdv(const QString& cnpj) {
    const QString escolhida = LeIni("PafEcf.ini", "ConfiguracaoLocal", "PASTA_NFCE").trimmed();
    TArquivosConf arquivos = porAno((escolhida.isEmpty() ? "c:\\BVNFCe" : escolhida) + "\\XML\\" + soDigitos(cnpj) + "\\NFCe\\");
    arquivos.PathSalvar = arquivos.PathNFe;
    return {arquivos, {}};
}

PastasDeDocumentos pastasDaRetaguarda(const Linha& parametros) {
    const auto texto = [&](const char* coluna) { return parametros[coluna].texto().trimmed(); };
    TArquivosConf arquivos;
    arquivos.PathSalvar = texto("CAMINHO_LOG_DANFE");
    arquivos.PathEvento = texto("PASTA_CANCELADAS_DANFE");
    arquivos.PathInu = texto("PASTA_INUTILIZADAS_DANFE");
    arquivos.PathNFe = texto("PASTA_TRANSMITIDAS_DANFE");
    arquivos.AdicionarLiteral = true;
    return {arquivos, texto("CAMINHO_ARQUIVOS_PDF")};
}

TArquivosConf pastasDaNFCe(const QString& chave) { return pastasDoPdv(ExtrairCNPJCPFChaveAcesso(chave)).arquivos; }

QString pastaDoDocumento(const QString& nomeDoArquivo) {
    static const QRegularExpression forma(R"(^(?:(\d{6})(\d{44})\d{2}-procEventoNFe|(\d{44})-nfe)\.xml$)");
    const auto partes = forma.match(nomeDoArquivo);
    if (!partes.hasMatch()) return {};
    const QString tipoDoEvento = partes.captured(1), chave = partes.captured(2) + partes.captured(3);
    const QString cnpj = ExtrairCNPJCPFChaveAcesso(chave);
    const QDate mes(2000 + chave.mid(2, 2).toInt(), chave.mid(4, 2).toInt(), 1);
    const int modelo = ExtrairModeloChaveAcesso(chave).toInt();
    const TArquivosConf arquivos = (modelo == 65 ? pastasDoPdv(cnpj) : pastasDoEmissor(cnpj)).arquivos;
    return tipoDoEvento.isEmpty() ? arquivos.GetPathNFe(mes, cnpj, {}, modelo)
                                  : arquivos.GetPathEvento(doCodigo<TFiscTipoEvento>(tipoDoEvento), mes, cnpj);
}

std::vector<PastasDeDocumentos> pastasDosDocumentos(const QString& cnpj) {
    std::vector pastas{pastasDoEmissor(cnpj), pastasDoPdv(cnpj)};
    for (const Linha& parametros : leTabela("SELECT P.* FROM PARAMETROS P JOIN EMPRESA E ON E.COD_EMP = P.COD_EMP "
                                            "WHERE SEM_PONTUACAO(E.CNPJ_EMP) = :CNPJ ORDER BY P.COD_EMP",
             {{"CNPJ", soDigitos(cnpj)}}))
        pastas.push_back(pastasDaRetaguarda(parametros));
    return pastas;
}

QStringList raizesDosDocumentos(const QString& cnpj) {
    QStringList raizes;
    for (const PastasDeDocumentos& doPrograma : pastasDosDocumentos(cnpj)) raizes << doPrograma.raizes();
    raizes.removeDuplicates();
    return raizes;
}

QStringList cnpjsDaEmpresa(const Valor& empresa, const QString& mes) {
    QString consulta = "SELECT SEM_PONTUACAO(CNPJ_EMP) CNPJ FROM EMPRESA WHERE COD_EMP = :EMPRESA";
    for (const auto& [tabela, chave] : {std::pair{"NOTA_FISCAL", "CHAVE_ACESSO_NFE"}, {"VENDAS", "CHAVE_NFCE"}})
        consulta += QString(
            " UNION SELECT SUBSTRING(%2 FROM 7 FOR 14) FROM %1 WHERE COD_EMP = :EMPRESA AND CHAR_LENGTH(%2) = 44 "
            "AND SUBSTRING(%2 FROM 3 FOR 4) STARTING WITH :MES")
                        .arg(tabela, chave);
    QStringList cnpjs;
    for (const Linha& linha : leTabela(consulta, {{"EMPRESA", empresa}, {"MES", mes}})) cnpjs << linha["CNPJ"].texto().trimmed();
    return cnpjs;
}
