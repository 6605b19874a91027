#include "core/forms/pede.h"
#include "fluxo.h"

namespace {

// The latest opening ("A") or closing ("F") of a day, or of the days before it; empty without one.
Linha registroDoDia(QDate dia, const char* af, const char* comparacao = "=") {
    return leLinha(QString("SELECT DATA, CAST(VALOR_COLOCADO AS NUMERIC(18,2)) COLOCADO, CAST(VALOR_RETIRADO AS NUMERIC(18,2)) RETIRADO, "
                           "CAST(VALOR_RESTANTE AS NUMERIC(18,2)) RESTANTE FROM FLUXO_ABRE_FECHA "
                           "WHERE COD_EMP = :CODEMP AND DATA %1 :DIA AND AF = :AF ORDER BY DATA DESC, HORA DESC, COD DESC")
                       .arg(comparacao),
        {{"DIA", dia}, {"AF", af}});
}

// Only what yesterday left is added to the opening: whoever counts the drawer would type that twice, and forget what Saturday left.
QString pedidoDaAbertura(QDate dia) {
    const Linha ultimo = registroDoDia(dia, "F", "<");
    const Currency restante = ultimo["RESTANTE"].moeda();
    const bool deOntem = ultimo["DATA"] == dia.addDays(-1);
    if (deOntem ? restante == 0 : restante <= 0) return "Valor a colocar :";  // what yesterday lacks is taken off too
    const QString quantia = restante.formata(QString(emReais)), fechado = ultimo["DATA"].data().toString("dd/MM");
    return deOntem ? "Valor a colocar, além dos " + quantia + " que restaram :"
                   : "Valor a colocar, contando os " + quantia + " de " + fechado + " :";
}

}  // namespace

struct TfrmAbreFecha_Caixa : TForm {
    Janela janela{this, "Abertura e fechamento do caixa"};
    TDateEdit dia{this, "Escolha a data das operações :", "", {.inicial = QDate::currentDate(), .colunas = 2}};

    Pagina Abertura{this, "Abertura"};
    TRotulo Status_Abertura{&Abertura};
    TReais colocado_ab{&Abertura, "Valor colocado na abertura :"};
    TReais anterior_ab{&Abertura, "Valor restante no dia anterior :"};
    TReais total_ab{&Abertura, "Total após abertura :"};
    TBotao AbreCaixaButton{&Abertura, "&Abrir Caixa", "", [this] { abreODia(); }, {.principal = true, .novoGrupo = true, .colunas = 2}};

    Pagina Fechamento{this, "Fechamento"};
    TRotulo Status_Fechamento{&Fechamento};
    pagar::TotaisDoDia totais{&Fechamento};
    TReais retirado_f{&Fechamento, "Valor retirado :"};
    TReais restante_f{&Fechamento, "Valor restante :"};
    TBotao fecha_caixa{&Fechamento, "&Fechar Caixa", "", [this] { fechaODia(); }, {.principal = true, .colunas = 2}};
    TSair BtnSair{this};
    bool lido = false;

    TfrmAbreFecha_Caixa() {
        dia.aoSair([this] {
            Abertura.revela();
            carrega();
        });
        Fechamento.aoMostrar([this] { carrega(); });
    }

    // Entries are made in another window, while this one stays open. After a failed read, its message would bring this back for ever.
    // A day that is half typed is no day yet.
    void changeEvent(QEvent* evento) override {
        TForm::changeEvent(evento);
        if (evento->type() == QEvent::ActivationChange && isActiveWindow() && lido && dia.data().isValid()) acao([this] { carrega(); });
    }

    void abre(const Linha&) override { carrega(); }

    void carrega() {
        lido = false;
        const Linha abertura = registroDoDia(dia.data(), "A"), fechamento = registroDoDia(dia.data(), "F");
        const bool aberto = !abertura.vazia(), fechado = !fechamento.vazia();
        const Currency anterior = registroDoDia(dia.data().addDays(-1), "F")["RESTANTE"].moeda();
        Status_Abertura.escreve(aberto ? "Abertura referente ao dia : " + dia.texto() : "Caixa não está aberto", tinta);
        colocado_ab = abertura["COLOCADO"];
        anterior_ab = anterior;
        total_ab = abertura["COLOCADO"].moeda() + anterior;
        for (Peca* quantia : {&colocado_ab, &anterior_ab, &total_ab}) quantia->mostra(aberto);
        AbreCaixaButton.mostra(!aberto);
        AbreCaixaButton.libera(dia.data().isValid());

        Status_Fechamento.escreve(fechado ? "Caixa fechado" : "Caixa ainda não foi fechado", tinta);
        totais.le(dia.data());
        retirado_f = fechamento["RETIRADO"];
        restante_f = fechamento["RESTANTE"];
        fecha_caixa.libera(!fechado && dia.data().isValid());
        lido = true;
    }

    void abreODia() {
        if (dia.data() < QDate::currentDate()) throw Recusa("Você não pode abrir o caixa desta data ", nullptr, "Zelquor - Gestão");
        registra("Abertura do caixa", pedidoDaAbertura(dia.data()), "ABRE_CAIXA(:EMPRESA, :VALOR, :DIA)");
    }

    void fechaODia() { registra("Fechamento do caixa", "Valor a retirar :", "FECHA_CAIXA(:EMPRESA, :DIA, :VALOR)"); }

    // A refusal comes of another station's work, so the tabs are read again after one too.
    void registra(const QString& titulo, const QString& rotulo, const QString& procedimento) {
        const std::optional<Currency> valor = pedeValor(titulo, rotulo);
        if (!valor) return;
        const Linha valores{{"EMPRESA", sessao().iEmp}, {"DIA", dia}, {"VALOR", *valor}};
        acao([&] { escreve([&](Transacao& t) { t.consulta("SELECT COD FROM " + procedimento, valores); }); });
        carrega();
        BtnSair.focaliza();  // from the date, a few more Enters would close the day just opened, and that is for good
    }
};

static Tela tela = Tela::de<TfrmAbreFecha_Caixa>();
