#include "UDocumentoDoCaixa.h"
#include "dav.h"

namespace pos {

static const Documento& ordemDeServico() {
    static const Documento documento{.tabela = "ORDEM_SERVICO",
        .tabelaDosItens = "ITENS_ORDEM_SERVICO",
        .chave = "CODIGO",
        .data = "DATA_ABERTURA",
        .sequencia = "SEQUENCIA_DAV",
        .aberto = "DATA_FECHAMENTO IS NULL AND FLAG_TRANSFERIDA = 0",
        .textos = {.titulo = "Ordem de Serviço",
            .fechar = "Fechar Ordem Serviço",
            .erroAoGravar = "Erro ao Gravar a OS",
            .semCabecalho = "Primeiro gravar o cabeçalho da OS",
            .semItens = "Ordem de Serviço sem itens",
            .naoEstaAberto = "A OS não está mais aberta",
            .emAberto = "OS Aberta",
            .juntar = "Buscar Itens OS"},
        .deOficina = true};
    return documento;
}

struct TFrmDAVOrdemServico : TFrmDocumentoDoCaixa {
    TMaskEdit EdtPlaca{&Proprios, "Placa", ">aaa-9n99", "PLACA", {.vazioNulo = false}};  // a newer plate has a fourth letter
    TAlignEdit EdtAno{&Proprios, "Ano Fab.", "ANO_FABRICACAO", {.tamanho = 4}};
    TEdit EdtRenavam{&Proprios, "Renavam", "RENAVAM", {.colunas = 3}};
    TEdit EdtNumeroSerie{&Proprios, "Número Fabricação", "NUMERO_SERIE", {.colunas = 4}};
    TCodigo EdtCodMarca{&Proprios, "Marca", "CODIGO_MARCA", "TFrmConsMarcas", {.obrigatorio = true, .colunas = 4, .novaLinha = true}};
    TCodigo EdtCodModelo{&Proprios, "Modelo", "CODIGO_MODELO", "TFrmConsModelos", {.obrigatorio = true, .colunas = 4}};

    TFrmDAVOrdemServico() : TFrmDocumentoDoCaixa(ordemDeServico()) {}

    std::vector<Campo*> codigosExigidos() override { return {&EdtCodCli, &EdtCodMarca, &EdtCodModelo, &EdtCodTPV}; }

    int insere(Transacao& t) override {
        const auto aparado = [](const Campo& campo) { return campo.vazio() ? Valor() : campo.texto().trimmed(); };
        return t
            .procedimento("SP_INSERT_ORDEM_SERVICO", {EdtData, EdtCodMarca, EdtCodModelo, EdtAno, EdtPlaca, aparado(EdtRenavam), EdtCodCli,
                                                         EdtCodTPV, aparado(EdtNumeroSerie), sessao().iCaixa, sessao().iEmp})["CODIGO"]
            .inteiro();
    }

    bool encerra() override {
        DAV dav = leDAV(documento, codigo());
        dav.objeto = {"Marca  : " + EdtCodMarca.nome(), "Modelo : " + EdtCodModelo.nome(),
            "Ano Fab: " + EdtAno.texto() + "    Placa: " + EdtPlaca.texto(), "Renavam: " + EdtRenavam.texto()};
        for (const Linha& anterior : leTabela("SELECT * FROM ORDEM_SERVICO_ANTERIOR WHERE CODIGO = :CODIGO ORDER BY 2", ficha.chave()))
            dav.anteriores << numeroDoDocumento(anterior["SEQUENCIA_DAV"]);
        fechaDAV(documento, dav, "OS", "Erro ao atualizar a OS");
        return true;
    }

    void junta() override {
        perguntaQualJuntar({"Número Ordem de Serviço", "Digite o Número da OS", {}, [this](const QString& digitado) {
                                const qint64 numero = numeroDeOutro(digitado, "Verifique o Número da OS");
                                comErro("Erro ao buscar os itens da OS", [&] { escreve([&](Transacao& t) { absorve(t, numero); }); });
                                return true;
                            }});
    }

    void absorve(Transacao& t, qint64 numero) {
        const QString aberta = "SELECT CODIGO FROM ORDEM_SERVICO WHERE SEQUENCIA_DAV = :N AND COD_EMP = :EMP AND " + documento.aberto;
        const int outra = t.valor(aberta + " WITH LOCK", {{"N", numero}, {"EMP", sessao().iEmp}}).inteiro();
        exige(outra > 0, "OS não encontrada");
        documento.trava(t, codigo());
        documento.copiaItens(t, outra, codigo(), true);
        for (Linha anterior : t.consulta("SELECT * FROM ORDEM_SERVICO_ANTERIOR WHERE CODIGO = :CODIGO", documento.chaveDe(outra)))
            t.insere("ORDEM_SERVICO_ANTERIOR", anterior.poe("CODIGO", codigo()));
        t.insere("ORDEM_SERVICO_ANTERIOR", {{"CODIGO", codigo()}, {"SEQUENCIA_DAV", numero}});
        t.altera(documento.tabela, {{"FLAG_TRANSFERIDA", 1}}, documento.chaveDe(outra));
    }
};

static Tela tela = Tela::de<TFrmDAVOrdemServico>().exemplo(exemploDoCaixa);

}  // namespace pos
