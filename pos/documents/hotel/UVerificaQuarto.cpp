#include "campos_do_hotel.h"
#include "reservas.h"

using namespace pos;

// Takes QUARTO, the number as typed, and for a guest who is there already DT_PREV_SAIDA, perhaps null. Gives DT_PREV_SAIDA and
// COD_RESERVA, 0 for a guest without one. It writes nothing: the reservation is taken in with the account, so that giving up later loses
// neither it nor its advance.
struct TfrmVerificaQuarto : TForm {
    Janela janela{this, "Verifica Disponibilidade", 9};
    TEdit EdtQuarto{this, "Quarto", "", {.soLeitura = true, .colunas = 1}};
    TDateEdit EdtSaida{this, "Previsão de saída (F2)", "", {.colunas = 2}};
    TEdit EdtNome{this, "Nome da Reserva (F3)", "", {.tamanho = 60, .colunas = 6}};
    TDBGrid DBGrid{this,
        {{"Cod.", "COD_RESERVA"}, {"Nome da Reserva", "NOME_RESERVA"}, colunaDeMomento("Entrada", "DT_ENTRADA"),
            colunaDeMomento("Saida", "DT_SAIDA"), {"Adiantamento", "ADIANTAMENTO"}},
        {.linhas = 5, .chave = {"COD_RESERVA"}, .grupo = "Reservas do quarto nesta estadia"}};
    TBotao BtnConfirmar{this, "Confirmar", "F5", [this] { confirma(); }, {.principal = true}};
    TBotao BtnSaida{this, "Saída", "F2", [this] { EdtSaida.focaliza(); }, {.desiste = true, .soTecla = true}};
    TBotao BtnNome{this, "Nome", "F3",
        [this] {
            EdtNome.focaliza();
            EdtNome.edicao().selectAll();
        },
        {.soTecla = true}};
    TSair BtnCancelar{this, "Cancelar"};

    QTime horaDeSaida;
    Valor proposta;  // the departure while the clerk types none
    bool ocupado = false, digitou = false, listou = false;

    TfrmVerificaQuarto() {
        EdtSaida.aoMudar([this] {
            digitou = true;
            if (EdtSaida.data().isValid()) VerificaDisponibilidade();  // half typed, it waits until it is left
        });
        EdtSaida.aoSair([this] { VerificaDisponibilidade(); });
        EdtSaida.confere([this] { return saidaValida() ? "" : "A saída não pode ser anterior à entrada"; });
        EdtNome.aoMudar([this] { VerificaDisponibilidade(); });
        DBGrid.aoMudarLinha = [this] { digitou ? void() : EdtSaida.poe(saida()); };
    }

    void abre(const Linha& valores) override {
        const QDate hoje = QDate::currentDate();
        horaDeSaida = leValor("SELECT COALESCE(MAX(REST_HORA_SAI), TIME '00:00') FROM PARAMETROS WHERE COD_EMP = :CODEMP").hora();
        EdtQuarto = valores["QUARTO"];
        ocupado = valores.tem("DT_PREV_SAIDA");
        proposta = valores.ou("DT_PREV_SAIDA");
        if (proposta.data() < hoje) proposta = Valor::deDataEHora(hoje.addDays(1), horaDeSaida);  // also of who has stayed longer
        EdtSaida = proposta;
        VerificaDisponibilidade();
        EdtSaida.focaliza();
    }

    void acerta() override { BtnConfirmar.libera(listou); }

    bool saidaValida() const { return EdtSaida.data() >= QDate::currentDate(); }

    Valor saidaSemReserva() const { return digitou ? Valor::deDataEHora(EdtSaida.data(), horaDeSaida) : proposta; }

    // A typed day holds over that of the reservation under the cursor.
    Valor saida() const { return digitou || DBGrid.indice() < 0 ? saidaSemReserva() : DBGrid.atual()["DT_SAIDA"]; }

    void VerificaDisponibilidade() {
        listou = false;
        if (!saidaValida()) return DBGrid.esvazia();
        // Who leaves today may have come after the check-out hour.
        const Valor agora = QDateTime::currentDateTime(), ate = saidaSemReserva();
        DBGrid.carrega(pos::reservasDoQuarto(EdtQuarto.texto(), {agora, ate.compara(agora) > 0 ? ate : agora}, EdtNome.texto()));
        listou = true;
    }

    // Whoever is there already, or comes before its day, is hardly the one who has booked and paid in advance.
    static bool confirmaBaixa(const Linha& reserva, bool doProximo) {
        const QString pedido = "Tem certeza que deseja dar baixa na reserva de  \n";
        return doProximo ? pergunta(pedido + pos::nomeEChegada(reserva) + '?', "Reservas", Resposta::Nao)
                         : pergunta(pedido + reserva["NOME_RESERVA"].texto(), "Reservas");
    }

    void confirma() {
        const Linha reserva = DBGrid.atual();
        if (reserva.vazia() || confirmaBaixa(reserva, ocupado || reserva["DT_ENTRADA"].data() > QDate::currentDate()))
            devolve({{"DT_PREV_SAIDA", saida()}, {"COD_RESERVA", reserva["COD_RESERVA"].inteiro()}});
    }
};

static Tela tela = Tela::de<TfrmVerificaQuarto>().exemplo([] { return Linha{{"QUARTO", "2"}}; });
