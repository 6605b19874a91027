#include "nota_emitida.h"

#include <QFileInfo>
#include <QSet>

#include "core/session/recusa.h"
#include "core/session/sessao.h"
#include "core/tax/nfe-settings/pastas_dos_documentos.h"
#include "dados_da_nfe.h"
#include "fiscal/nfe-model/access_key.h"
#include "fiscal/nfe-services/fisc_nfe.h"
#include "nfe-issuer/invoice/dados_da_nota.h"
#include "platform/base/texto.h"

Linha leCabecalho(int codNF) {
    const Linha nota = leLinha("SELECT * FROM NOTA_FISCAL WHERE COD_NF = :CODNF AND COD_EMP = :CODEMP", {{"CODNF", codNF}});
    exige(!nota.vazia(), "Selecione uma NFe!");
    return nota;
}

NotaEmMemoria leNotaInteira(int codNF) {
    leCabecalho(codNF);
    Transacao t(*sessao().banco);
    return leNota(t, codNF);
}

void marcaComoEnviada(const NotaEmMemoria& lida, const QString& chave2) {
    const Linha qual{{"COD_NF", lida.codigo()}};
    const auto marca = [&](Transacao& t) {
        t.linha("SELECT COD_NF FROM NOTA_FISCAL WHERE COD_NF = :COD_NF WITH LOCK", qual);
        const NotaEmMemoria atual = leNota(t, lida.codigo());
        exige(atual.cabecalho == lida.cabecalho && atual.itens == lida.itens && atual.referencias == lida.referencias,
            "A nota não foi enviada: outra estação acaba de alterá-la. Confira-a e envie de novo.");
        t.altera("NOTA_FISCAL",
            {{"CHAVE2", chave2}, {"STATUS_TRANSMITIDA", "S"}, {"MOTIVO_REJEICAO", "Sem resposta da SEFAZ: use \"Consulta NF-e\""}}, qual);
    };
    comErro("Erro gravando a Chave2", [&] { escreve(marca); });
}

void alteraNota(const Linha& nota, const Linha& valores) {
    escreve([&](Transacao& t) { alteraNota(t, nota, valores); });
}

void alteraNota(Transacao& t, const Linha& nota, const Linha& valores) {
    if (t.altera("NOTA_FISCAL", valores, {{"COD_NF", nota["COD_NF"]}}) == 0) throw Erro("A nota foi excluída em outra estação.");
}

void LimpaNota(int codNF) {
    Linha nulos;
    for (const char* coluna :
        {"PROTOCOLO_NFE", "CHAVE_ACESSO_NFE", "STATUS_TRANSMITIDA", "STATUS_RETORNO", "STATUS_EMAIL", "CHAVE2", "MOTIVO_REJEICAO"})
        nulos.poe(coluna, {});
    alteraNota(leCabecalho(codNF), nulos);
}

QString chaveDe(const Linha& nota) { return aparado(nota["CHAVE_ACESSO_NFE"]); }

bool jaEnviada(const Linha& nota) { return !nota["PROTOCOLO_NFE"].vazio() && nota["DEPEC"].inteiro() != 1; }

bool semDesfecho(const Linha& nota) { return nota["STATUS_TRANSMITIDA"].sim() && chaveDe(nota).isEmpty() && !nota["CHAVE2"].vazio(); }

bool emContingencia(const Linha& nota) {
    const QString tpEmis = soDigitos(nota["CHAVE2"].texto()).mid(34, 1);
    return semDesfecho(nota) && (tpEmis == codigo(teContingencia) || tpEmis == codigo(teFSDA));
}

void exigeTransmitida(const Linha& nota) { exige(aparado(nota["STATUS_TRANSMITIDA"]) != "N", "NFe não transmitida"); }

void exigeChaveEProtocolo(const Linha& nota) {
    exige(!chaveDe(nota).isEmpty(), "NFe sem chave de acesso");
    exige(!nota["PROTOCOLO_NFE"].vazio(), "NFe sem protocolo");
}

// The newest: one program may have kept an attempt that was rejected before the other had the note authorised.
QString arquivoDaNota(const TFiscNFe& nfe, const QString& chave) {
    QString achado = nfe.Configuracoes.Arquivos.caminhoNFe(chave);
    // The company's CNPJ may have changed since.
    for (const QString& cnpj : QSet{soDigitos(sessao().sCNPJEmpresa), ExtrairCNPJCPFChaveAcesso(chave)})
        for (const PastasDeDocumentos& pastas : pastasDosDocumentos(cnpj)) {
            const QString outro = pastas.arquivos.caminhoNFe(chave);
            if (!outro.isEmpty() && (achado.isEmpty() || QFileInfo(outro).lastModified() > QFileInfo(achado).lastModified()))
                achado = outro;
        }
    return achado;
}

NotaFiscal& carregaXml(TFiscNFe& nfe, const QString& chave, const QString& seFalta) {
    const TArquivosConf& pastas = nfe.Configuracoes.Arquivos;
    const QString arquivo = arquivoDaNota(nfe, chave);
    if (arquivo.isEmpty())
        throw Recusa(seFalta + "\r\n" + pastas.GetPathNFe(QDate(2000 + chave.mid(2, 2).toInt(), 1, 1)) + nomeDoArquivoDaNota(chave));
    nfe.NotasFiscais.Clear();
    nfe.NotasFiscais.LoadFromFile(arquivo);
    return nfe.NotasFiscais[0];
}

QString codigoDoAmbiente(TFiscTipoAmbiente ambiente) { return ambiente == taProducao ? "P" : "H"; }
