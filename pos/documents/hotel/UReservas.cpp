#include "campos_do_hotel.h"
#include "core/forms/ficha.h"
#include "platform/base/diario.h"
#include "pos/core/dinheiro_digitado.h"
#include "reservas.h"

using namespace pos;

namespace {

std::vector<ColunaDaGrade> colunasDaReserva() {
    return {{"Cod.", "COD_RESERVA"}, colunaDeMomento("Dt.Reserva", "DT_RESERVA"), {"Quarto", "DESCRICAO"},
        {"Nome da Reserva", "NOME_RESERVA"}, {"Adultos", "NUMERO_ADULTOS"}, {"Crianças", "NUMERO_CRIANCAS"}, {"Bebês", "NUMERO_BEBES"},
        colunaDeMomento("Entrada", "DT_ENTRADA"), colunaDeMomento("Saida", "DT_SAIDA"), {"Adiantamento", "ADIANTAMENTO"},
        {"Status", "SITUACAO"}};
}

}  // namespace

struct TfrmReservas : TForm {
    Janela janela{this, "Reservas", 12};
    Ficha reserva{"HOTEL_RESERVAS"};

    Pagina Consulta{this, "Consulta / Cancelamentos"};
    TEdit EdtBusca{&Consulta, "Nome da Reserva (F3)", "", {.tamanho = 60, .colunas = 5}};
    TCheckBox CheckReservados{&Consulta, "Somente Reservados", "", {.inicial = "S"}};
    TDBGrid GradeReservas{&Consulta, colunasDaReserva(), {.linhas = 11, .chave = {"COD_RESERVA"}}};
    TBotao BtnCancelar{&Consulta, "&Cancelar Reserva", "", [this] { cancela(); }};

    Pagina Nova{this, "Nova Reserva", &reserva};
    TDateEdit EdtEntrada{&Nova, "Previsão de entrada", "", {.falta = "Digite a data de entrada", .colunas = 2}};
    TTimeEdit EdtHoraEntrada{&Nova, "Hora", "", {.falta = "Digite a hora de entrada"}};
    TDateEdit EdtSaida{&Nova, "Previsão de Saida", "", {.falta = "Digite a data de saída", .colunas = 2}};
    TTimeEdit EdtHoraSaida{&Nova, "Hora", "", {.falta = "Digite a hora de saída"}};
    TBotao BtnVerificar{&Nova, "&Verificar Disponibilidade", "", [this] {
                            listaQuartos();
                            GradeQuartos.focaliza();
                        }};
    TDBGrid GradeQuartos{
        &Nova, {{"Quarto", "DESCRICAO"}, {"Descrição do Quarto", "NOME_PRO"}, {"Valor da diária", "VALOR_PRO"}}, {.chave = {"COD"}}};
    TEdit EdtQuarto{&Nova, "Quarto Selecionado:", "", {.soLeitura = true, .colunas = 2}};
    TEdit EdtNome{&Nova, "Nome da Reserva", "NOME_RESERVA", {.falta = "Digite o nome da reserva", .colunas = 5}};
    THospedes EdtAdultos{&Nova, "Adultos", "NUMERO_ADULTOS", {.inicial = 1}};
    THospedes EdtCriancas{&Nova, "Crianças", "NUMERO_CRIANCAS", {.inicial = 0}};
    THospedes EdtBebes{&Nova, "Bebês", "NUMERO_BEBES", {.inicial = 0}};
    TCurrencyEdit EdtAdiantamento{&Nova, "Valor do Adiantamento", "ADIANTAMENTO", {.colunas = 2, .semNegativo = true}};
    TBotao BtnConfirmar{&Nova, "Confirmar Reserva", "F6", [this] { confirma(); }, {.principal = true}};

    TBotao BtnNova{this, "Nova Reserva", "F2", [this] { Nova.revela(); }, {.soTecla = true}};
    TBotao BtnBuscar{this, "Buscar", "F3",
        [this] {
            Consulta.revela();
            EdtBusca.focaliza();
            EdtBusca.edicao().selectAll();
        },
        {.desiste = true, .soTecla = true}};
    TSair BtnSair{this};

    TfrmReservas() {
        Consulta.aoMostrar([this] {
            reserva.limpa();
            listaReservas();
        });
        EdtBusca.aoMudar([this] { listaReservas(); });
        CheckReservados.aoMudar([this] { listaReservas(); });
        Nova.aoMostrar([this] { limpaNova(); });
        GradeQuartos.aoMudarLinha = [this] { EdtQuarto = GradeQuartos.atual()["DESCRICAO"]; };
        // Who comes after midnight still has yesterday's room.
        EdtEntrada.confere([this] {
            const QDate entrada = EdtEntrada.data();
            return entrada.isValid() && entrada < QDate::currentDate().addDays(-1) ? "Esta data já passou" : "";
        });
        EdtBebes.confere([this] { return EdtBebes.codigo() > 20 ? "Número de hóspedes inválido" : ""; });  // 100 of them are the advance
        EdtAdiantamento.confere([this] { return recusaDoDinheiro(EdtAdiantamento); });
    }

    void abre(const Linha&) override {
        listaReservas();
        EdtBusca.focaliza();
    }

    void acerta() override { BtnCancelar.libera(GradeReservas.atual()["STATUS"] == int(Reservado)); }

    void listaReservas() { GradeReservas.carrega(leReservas(EdtBusca.texto(), bool(CheckReservados))); }

    void cancela() {
        const Linha escolhida = GradeReservas.atual();
        const QString texto = "Tem certeza que deseja cancelar a reserva de \n" + escolhida["NOME_RESERVA"].texto() + '?';
        if (!pergunta(texto, "Cancelamento de reserva", Resposta::Nao)) return;
        const bool cancelada = cancelaReserva(escolhida["COD_RESERVA"].inteiro());
        listaReservas();
        exige(cancelada, "A reserva já foi baixada ou cancelada por outra estação.");
    }

    // A new reservation that waited for the night begins today. The keyboard stays where it is.
    void amanhece(QDate) override {
        if (!Nova.atual() || reserva.mexida()) return;
        propoeEstadia();
        listaQuartos();
    }

    void propoeEstadia() {
        const QDateTime agora = QDateTime::currentDateTime();
        const Linha parametros = parametrosDaEmpresa();
        const auto horaDoHotel = [&](const char* coluna) {
            return parametros[coluna].nulo() ? QTime(agora.time().hour(), agora.time().minute()) : parametros[coluna].hora();
        };
        EdtEntrada = agora.date();
        EdtSaida = agora.date().addDays(1);
        EdtHoraEntrada = horaDoHotel("REST_HORA_ENTRA");
        EdtHoraSaida = horaDoHotel("REST_HORA_SAI");
    }

    void limpaNova() {
        reserva.limpa();
        propoeEstadia();
        GradeQuartos.esvazia();
        EdtEntrada.focaliza();
        listaQuartos();
    }

    PeriodoDaEstadia periodo() {
        Ficha::confere({&EdtEntrada, &EdtHoraEntrada, &EdtSaida, &EdtHoraSaida});
        const PeriodoDaEstadia digitado{
            Valor::deDataEHora(EdtEntrada.data(), EdtHoraEntrada.hora()), Valor::deDataEHora(EdtSaida.data(), EdtHoraSaida.hora())};
        exige(digitado.saida.compara(digitado.entrada) > 0, "A saída deve ser posterior à entrada", EdtSaida);
        return digitado;
    }

    void listaQuartos() { GradeQuartos.carrega(quartosLivres(periodo())); }

    void confirma() {
        if (!Nova.atual()) return;
        exige(GradeQuartos.indice() >= 0, "Nenhum quarto disponível neste período", EdtEntrada);
        reserva.confere();
        const PeriodoDaEstadia estadia = periodo();
        const Linha quarto = GradeQuartos.atual();
        try {
            if (!reservaQuarto(quarto["COD"].inteiro(), estadia, reserva.valores())) {
                listaQuartos();
                throw Recusa("O quarto " + quarto["DESCRICAO"].texto() + " não está disponível neste período.", &GradeQuartos, "Reservas");
            }
        } catch (const ErroBanco& erro) {
            anota("Reservas: " + erro.texto());
            mostraErro("Houve um erro ao gravar reserva!", "Reservas");
            return limpaNova();
        }
        informa("Reserva gravada: " + resumo() + '.', "Reservas");
        limpaNova();
    }

    // What one Enter too few or too many has put into another field is seen here.
    QString resumo() const {
        const QString adiantamento = EdtAdiantamento > 0 ? "adiantamento R$ " + EdtAdiantamento.quantia().formata() : "sem adiantamento";
        const QString estadia = EdtEntrada.data().toString("dd/MM") + " a " + EdtSaida.data().toString("dd/MM");
        return EdtNome.texto().trimmed() + ", " + estadia + ", " + adiantamento;
    }
};

static Tela tela = Tela::de<TfrmReservas>();
