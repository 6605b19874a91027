#include "cartas_da_nota.h"

#include "core/forms/ficha.h"
#include "nfe-issuer/sending/carta_de_correcao.h"
#include "nfe-issuer/sending/nota_emitida.h"

namespace {

constexpr int menorCorrecao = 15, maiorCorrecao = 1000;

struct TfrmCadCartaCorrecao : TFrmDialogo {
    Janela janela{this, "Manutenção Carta de correção"};
    TDateEdit Data{this, "Data", "DATA", {.obrigatorio = true, .inicial = QDate::currentDate()}};
    TMemo Correcao{this, "Correção", "CORRECAO", {.falta = "Digite a correção", .linhas = 8}};

    void abre(const Linha& valores) override {
        TFrmDialogo::abre(valores);
        Correcao.focaliza();
    }
    void confere() override {
        const qsizetype tamanho = Correcao.texto().simplified().size();
        exige(tamanho >= menorCorrecao && Correcao.texto().size() <= maiorCorrecao,
            QString("A correção deve ter de %1 a %2 caracteres.").arg(menorCorrecao).arg(maiorCorrecao), Correcao);
    }
};

std::vector<Icone> sinalDaCarta(const Linha& carta) {
    static const QMap<QString, Icone> sinais{{"A", Icone::Visto}, {"S", Icone::Cruz}, {"C", Icone::Troca}};
    return {sinais.value(carta["STATUS_TRANSMITIDA"].texto(), Icone::Proibido)};
}

struct TFrmCartasDaNota : TForm {
    Janela janela{this, "Cartas de correção", 9};
    TAlignEdit EdtNumero{this, "Número da NF-e", "", {.soLeitura = true}};
    TDBGrid DBGrid{this,
        {{"Sequencia", "SEQ"}, {"Data", "DATA", 10}, {.titulo = "Correção", .campo = "CORRECAO", .texto = numaLinha},
            {.titulo = "Status", .sinais = sinalDaCarta}, {"Protocolo", "PROTOCOLO", 16}},
        {.chave = {"COD"}}};
    TRotulo aviso{this, "Cada carta autorizada substitui a anterior: a nova deve repetir as correções que continuam valendo."};
    TBotao BtnNova{this, "&Nova Carta", "", [this] { nova(); }};
    TBotao BtnEditar{this, "E&ditar Carta", "", [this] { edita(); }};
    TBotao BtnExcluir{this, "E&xcluir Carta", "", [this] { exclui(); }};
    TBotao BtnEnviar{this, "&Envia a Carta", "", [this] { envia(); }, {.principal = true}};
    TBotao BtnImprimir{this, "&Imprimir Carta", "", [this] { ImprimeCCe(DBGrid.atual()["COD"].inteiro()); }};
    TSair BtnFechar{this, "&Fechar"};
    Linha nota;

    static QString numaLinha(const Linha& carta) { return carta["CORRECAO"].texto().simplified(); }

    void abre(const Linha& valores) override {
        nota = leCabecalho(valores["COD_NF"].inteiro());
        EdtNumero = nota["NUMERO_NOTA_NF"];
        lista();
    }
    void acerta() override {
        for (TBotao* botao : {&BtnEditar, &BtnExcluir, &BtnEnviar, &BtnImprimir}) botao->libera(DBGrid.indice() >= 0);
    }
    // By what is shown: the window must also close when the server is gone.
    void fecha() override {
        const Tabela& cartas = DBGrid.linhas();
        const bool falta = !cartas.vazia() && cartas[0]["STATUS_TRANSMITIDA"] == "N";
        if (falta) exigeDesistencia("Atenção", "A carta não foi enviada à SEFAZ. Fechar assim mesmo?");
    }
    void lista() {
        DBGrid.carrega(leTabela("SELECT * FROM NOTA_FISCAL_CCE WHERE COD_NF = :COD_NF ORDER BY SEQ DESC", nota));
        DBGrid.focaliza();
    }

    // As it is now: another station may have sent it.
    Linha cartaAberta() {
        const Linha carta = leLinha("SELECT * FROM NOTA_FISCAL_CCE WHERE COD = :COD", {{"COD", DBGrid.atual()["COD"]}});
        exige(!carta.vazia(), "Carta não selecionada!");
        exige(!cartaEnviada(carta), "Carta de correção ja foi envianda não pode ser alterada!");
        return carta;
    }

    void nova() {
        const bool primeira = DBGrid.linhas().vazia();
        const QString anteriores = primeira ? "" : " | CORRECOES ANTERIORES : " + DBGrid.linhas()[0]["CORRECAO"].texto();
        Linha carta = Tela::executa("TfrmCadCartaCorrecao", {{"CORRECAO", anteriores}});
        if (carta.vazia()) return;
        carta.junta({{"COD_NF", nota["COD_NF"]}, {"CHAVE", chaveDe(nota)}, {"STATUS_TRANSMITIDA", "N"}});
        escreve([&](Transacao& t) { insereComPrxcod(t, "NOTA_FISCAL_CCE", "SEQ", carta, {{"COD_NF", nota["COD_NF"]}}); });
        if (!primeira) informa("Esta nova carta ira substituir a anterior!");
        lista();
        DBGrid.vaiPara(0);
    }
    void edita() {
        const Linha editada = Tela::executa("TfrmCadCartaCorrecao", cartaAberta());
        if (editada.vazia()) return;
        const Linha carta = cartaAberta();  // the typing took its time
        escreve([&](Transacao& t) { t.altera("NOTA_FISCAL_CCE", editada, {{"COD", carta["COD"]}}); });
        lista();
    }
    void exclui() {
        const Linha carta = cartaAberta();
        escreve([&](Transacao& t) { t.exclui("NOTA_FISCAL_CCE", {{"COD", carta["COD"]}}); });
        lista();
    }
    void envia() {
        acao([this] { EnviarCCe(cartaAberta()["COD"].inteiro()); });
        lista();
    }
};

Tela telas[] = {Tela::de<TfrmCadCartaCorrecao>(), Tela::de<TFrmCartasDaNota>().exemplo([] { return Linha{{"COD_NF", 3}}; })};

}  // namespace

void abreCartasDaNota(int codNF) {
    const Linha nota = leCabecalho(codNF);
    exige(!nota["STATUS_INUTILIZADO"].sim(), "NFe inutilizada!");
    exigeTransmitida(nota);
    exige(!nota["STATUS_CANCELADO"].sim(), "NFe Cancelada");
    exigeChaveEProtocolo(nota);
    Tela::executa("TFrmCartasDaNota", nota);
}
