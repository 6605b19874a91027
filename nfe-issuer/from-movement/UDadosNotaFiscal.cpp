#include "core/forms/ficha.h"
#include "nfe-issuer/invoice/livro_da_nota.h"
#include "nfe-issuer/invoice/pendencias_da_nota.h"
#include "nfe-issuer/invoice/saidas_da_nota.h"
#include "nota_do_movimento.h"

namespace {

// Opened with COD_VENDA, CODIGO_OUTRA_SAIDA or CODIGO_OUTRA_ENTRADA; gives back the NOTA_FISCAL row that it made.
struct TFrmDadosNotaFiscal : TForm {
    Janela janela{this, "Dados Nota Fiscal"};
    Ficha ficha{"NOTA_FISCAL"};
    TDateEdit EdtDataEmissao{this, "Data Emissão", "DATA_EMISSAO_NF", {.soLeitura = true}};
    TDateEdit EdtDataSaida{this, "Data Saida", "DATA_SAIDA_NF", {.falta = "Digite a data da saída", .inicial = QDate::currentDate()}};
    TTimeEdit EdtHoraSaida{this, "Hora Saída", "HORA_SAIDA_NF", {.inicial = QTime::currentTime()}};
    TRadioGroup RdgFrete{this, "Frete", "FRETE_CONTA_NF", {{"1 Emitente", "1"}, {"2 Destinatário", "2"}}, {.inicial = "1", .colunas = 3}};
    TCodigo EdtCodTransp{this, "Transportadora", "COD_TRA", "TFrmConsTransp", {.falta = "Digite o código da transportadora", .colunas = 6}};
    TAlignEdit EdtQuantidade{this, "Quantidade", "QUANTIDADE_NF", {.tamanho = 9, .grupo = "Volumes Transportados"}};
    TEdit EdtEspecie{this, "Espécie", "ESPECIE_NF", {.colunas = 1}};
    TEdit EdtMarca{this, "Marca", "MARCA_NF", {.colunas = 1}};
    TEdit EdtNum{this, "Número", "NUMERO_NF", {.colunas = 1}};
    TCurrencyEdit EdtPesoBruto{this, "Peso Bruto", "PESO_BRUTO_NF", {.semNegativo = true}};
    TCurrencyEdit EdtPesoLiquido{this, "Peso Líquido", "PESO_LIQUIDO_NF", {.semNegativo = true}};
    TMemo MemoObs{this, "Informações Complementares", "INF_COMPL_NF", {.linhas = 4}};
    TBotao BtnGeraNF{this, "&Gerar NF", "", [this] { gera(); }, {.principal = true}};
    TSair BtnSair{this};

    Linha origem, nota;

    Ficha* fichaDoLugar() override { return &ficha; }
    bool editavel() const override { return nota.vazia(); }
    void acerta() override { BtnGeraNF.libera(editavel()); }

    void abre(const Linha& valores) override {
        origem = valores;
        Transacao t(*sessao().banco);
        const Linha cabecalho = notaDoMovimento(t, origem).cabecalho;
        EdtDataEmissao = cabecalho["DATA_EMISSAO_NF"];
        MemoObs = cabecalho.ou("INF_COMPL_NF");
        EdtDataSaida.focaliza();
    }

    void gera() {
        ficha.confere();
        exige(EdtDataSaida.data() >= EdtDataEmissao.data(), "Data da saída não pode ser menor que data da emissão", EdtDataSaida);
        const Linha digitado = ficha.valores().junta(
            {{"QUANTIDADE_NF", EdtQuantidade.codigo()}, {"INF_COMPL_NF", MemoObs.vazio() ? Valor() : MemoObs.texto().trimmed()}});
        Linha gerada;
        comErro("erro ao gravar a NF", [&] { escreve([&](Transacao& t) { gerada = geraNotaDoMovimento(t, origem, digitado); }); });
        responde(nota = gerada);

        // The note stands, whatever fails from here on.
        acao([this] { comErro("A nota foi gerada, mas não o arquivo dos serviços.", [this] { gravaArquivoDosServicos(nota); }); });
        acao([this] {
            const RegistroDaNota registro = registroDaNota(nota);
            Tela::executa(registro.tela, {{"CODIGO", registro.codigo}});
        });
        nota["CODIFICACAO_FISCAL"] == "55" ? envia() : ImprimeNotaFiscal();
    }

    void envia() {
        anuncia("Nota Fiscal n. " + nota["NUMERO_NOTA_NF"].texto() + " gerada");
        const QString peloGerenciador = "Enviar nota pelo gerenciador de NF-e!";
        if (ehDeDevolucao(tipoDaNota(nota))) return informa(faltaChaveDevolvida + ('\n' + peloGerenciador));
        if (nota["COD_VENDA"].sim() || !saidasDaNota.envia) return informa(peloGerenciador);
        saidasDaNota.envia(nota["COD_NF"].inteiro());
    }

    void ImprimeNotaFiscal() {
        if (saidasDaNota.imprime && pergunta("Confirma a Impressão da Nota Fiscal n. " + nota["NUMERO_NOTA_NF"].texto(), "Atenção"))
            acao([this] { saidasDaNota.imprime(nota["COD_NF"].inteiro()); });
        conclui();
    }
};

Tela tela = Tela::de<TFrmDadosNotaFiscal>().exemplo([] { return Linha{{"COD_VENDA", 1}}; });

}  // namespace
