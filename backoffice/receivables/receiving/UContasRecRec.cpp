#include "UContasRecRec.h"

#include "URecebimento.h"
#include "backoffice/receivables/instalments/parcela.h"
#include "core/common/credit/mostra_saldo.h"
#include "core/common/release/liberacao.h"
#include "core/forms/pede.h"
#include "core/forms/tenta_escrever.h"
#include "core/forms/vira_pagina.h"
#include "recibos.h"

using namespace receber;

namespace {

std::vector<ColunaDaGrade> colunasDasAbertas() {
    const auto temBoleto = [](const Linha& p) { return std::vector{p["COD_BOLETO"].inteiro() > 0 ? Icone::Documento : Icone::Nenhum}; };
    return {{.titulo = "Boleto", .sinais = temBoleto}, {"CÓD.", "COD_CTR"}, {"DOCUMENTO", "NUMDOCUMENTO_CTR"}, {"PAR", "PARCELA_CTR"},
        {"SEQ.", "SEQUENCIA_CTR"}, {"TIPO", "DESCRICAO"}, {"TIPO VENDA", "NOME_TPV"}, {"EMISSÃO", "DATA_CTR"}, {"VENCTO", "VENCTO_CTR"},
        {"VLR. BRUTO", "VALOR_CTR"}, {"DEVOL.", "DEVOLUCAO_CTR"}, emDinheiro("ACRÉSCIMO", "ACRESCIMO"), emDinheiro("TOTAL", "TOTAL"),
        emDinheiro("JUROS(%)", "JUROS_ATRASO"), {"DIAS", "DIAS"}, {"DUPLICATA", "CODIGO_DUPLICATA"}, {"COB", "COD_COB"},
        {"VENDA", "COD_VENDA"}, {"AUTORIZADO", "DESC_PESSOA_AUTORIZADA"}, {"OBSERVAÇÃO", "OBS_CTR"}, {"CX", "CAIXA_EMISSAO_CTR"},
        {"EMP", "COD_EMP"}};
}

std::vector<ColunaDaGrade> colunasDasRecebidas() {
    return {{"COD.", "COD_CTR"}, {"DOCUMENTO", "NUMDOCUMENTO_CTR"}, {"PAR", "PARCELA_CTR"}, {"SEQ.", "SEQUENCIA_CTR"},
        {"TIPO", "DESCRICAO"}, {"TIPO VENDA", "NOME_TPV"}, {"EMISSÃO", "DATA_CTR"}, {"VENCTO", "VENCTO_CTR"}, {"PAGTO.", "DTPAGTO_CTR"},
        {"VALOR", "VALOR_CTR"}, {"DEVOL.", "DEVOLUCAO_CTR"}, {"ACRÉSCIMO", "ACRESCIMO_CTR"}, {"ACRÉSC.REC.", "ACRESCIMO_RECEBIDO_CTR"},
        {"DESC.CONC.", "DESCONTO_CONCEDIDO_CTR"}, {"VLR. PAGO", "VLRPAGO_CTR"}, {"AUTORIZADO", "DESC_PESSOA_AUTORIZADA"},
        {"OBSERVAÇÃO", "OBS_CTR"}, {"VENDA", "COD_VENDA"}, {"CX", "COD_CAI"}, {"CX EMISSÃO", "CAIXA_EMISSAO_CTR"}, {"EMP", "COD_EMP"}};
}

Linha clienteDe(const Valor& codigo) {
    return leLinha(
        "SELECT COD_CLI, NOME_CLI, CNPJ_CLI, ENDRES_CLI, NUMRES_CLI, BAIRES_CLI, CIDRES_CLI, ESTRES_CLI, CEPRES_CLI, TIPO_CREDITO_CLI, "
        "LIMITE_CLI, LIMITE_CHEQUE, BLOQUEADO_CLI, (SELECT DIAS_NEGATIVACAO FROM PARAMETROS WHERE COD_EMP = :CODEMP) DIAS_NEGATIVACAO "
        "FROM CLIENTE WHERE COD_CLI = :C",
        {{"C", codigo}});
}

// By the oldest that is still owed. The days are counted to the date of interest.
QString situacaoPela(const Tabela& abertas, int diasParaNegativar) {
    const auto devida = std::ranges::find_if(abertas, [](const Linha& parcela) { return parcela["LIQUIDO"].moeda() > 0; });
    const int dias = devida == abertas.end() ? 0 : (*devida)["DIAS"].inteiro();
    if (dias == 0) return "OK";
    if ((*devida)["VENCTO_CTR"].data() >= QDate::currentDate()) return "PENDENTE";
    return dias > diasParaNegativar ? "NEGATIVADO" : "ATRASADO";
}

Currency liquidoVencido(const Tabela& abertas) {
    Currency vencido;
    for (const QDate hoje = QDate::currentDate(); const Linha& parcela : abertas)
        if (parcela["VENCTO_CTR"].data() < hoje) vencido += parcela["LIQUIDO"].moeda();
    return vencido;
}

QString recusaDaDataDosJuros(QDate data) {
    return data >= QDate::currentDate() ? "" : "A data referência para juros não pode ser menor que hoje";
}

}  // namespace

TFrmContasRecRec::TFrmContasRecRec() {
    DBGAReceber.defineColunas(colunasDasAbertas());
    DBGRecebidas.defineColunas(colunasDasRecebidas());
    DBGBoletos.defineColunas(colunasDosBoletos());
    for (TDBGrid* grade : membros<TDBGrid>()) grade->tecla("F2", "Outro cliente", [this] { procurado().focaliza(); });
    DBGAReceber.tecla("Return", "", [this] { BtnReceber.focaliza(); });
    DBGAReceber.setStatusTip("Shift e Ctrl selecionam várias; Ctrl+PgDn muda de aba");
    DBGRecebidas.tecla("Return", "", [this] { BtnRecibo.focaliza(); });
    DBGBoletos.tecla("Return", "", [this] { BtnImprimeBoletos.focaliza(); });

    RdgModo.aoMudar([this] {
        EdtCodCli = Valor();
        esvazia();
        procurado().focaliza();
    });
    for (Campo* campo : std::initializer_list<Campo*>{&EdtCodCli, &EdtDocumento}) {
        campo->aoMudar([this] { esvazia(); });
        campo->aoSair([this] {
            if (!procurado().vazio()) mudouDeCliente();
        });
        campo->tecla("Return", "", [this] {
            procurado().poe(procurado().valor());
            mudouDeCliente();
        });
    }
    EdtDataRec.aoMudar([this] { recebidasApos_ = {}; });
    EdtDataJuros.confere([this] { return recusaDaDataDosJuros(EdtDataJuros.data()); });
    const auto recalculaJuros = [this] {
        if (naPagina(AReceber) && DBGAReceber.indice() >= 0) leAbertas();
    };
    EdtDataJuros.aoSair(recalculaJuros);
    CheckSemJuros.aoMudar(recalculaJuros);

    for (Pagina* pagina : {&AReceber, &Recebidas, &Boletos})
        pagina->aoMostrar([this] {
            if (!virando_) lista();
        });
    Crediario.aoMostrar([this] {
        if (!virando_ && porCliente()) mostraPagina(AReceber);
    });
    Cheques.aoMostrar([this] {
        if (!virando_ && porCliente()) lista();
    });
}

void TFrmContasRecRec::abre(const Linha& valores) {
    RdgModo.lembra("ComboCons");
    if (valores.ou("COD_CLI").inteiro() <= 0) return procurado().focaliza();
    RdgModo.escolhe(0);
    EdtCodCli = valores["COD_CLI"];
    acao([this] { mudouDeCliente(); });
}

void TFrmContasRecRec::demonstra() {
    acao([this] { abre({{"COD_CLI", 3}}); });
}

void TFrmContasRecRec::acerta() {
    EdtCodCli.mostra(porCliente());
    EdtCredito.mostra(porCliente());
    EdtDocumento.mostra(!porCliente());
    EdtCredito = cliente_["TIPO_CREDITO_CLI"];
    LLimite = cliente_["LIMITE_CLI"];
    LLiquido.rotula(naPagina(Recebidas) && porCliente() ? "Total Recebido:" : "Total a Receber:");

    const bool abertas = naPagina(AReceber) && DBGAReceber.indice() >= 0, recebidas = naPagina(Recebidas) && DBGRecebidas.indice() >= 0;
    for (TBotao* botao : {&BtnReceber, &BtnSelecionar, &BtnDevolucao, &BtnObservacao, &BtnExtrato, &BtnGeraBoletos, &BtnExcluiBoleto})
        botao->libera(abertas);
    BtnRecibo.libera(recebidas);
    BtnItens.libera(abertas || recebidas);
    BtnDadosVenda.libera(abertas || recebidas);
    BtnFicha.libera(!cliente_.vazia());
    BtnLancar.libera(!naPagina(Boletos));
    BtnImprimeBoletos.mostra(naPagina(Boletos));
    BtnExcluiBoleto.mostra(!naPagina(Boletos));
    BtnImprimeBoletos.libera(DBGBoletos.indice() >= 0);
}

// The base turns only the outer pages.
bool TFrmContasRecRec::tecla(QKeyEvent& evento) {
    const int passo = passoDasPaginas(evento);
    if (passo == 0) return false;
    const std::array<Pagina*, 4> paginas{&AReceber, &Recebidas, &Boletos, &Cheques};
    const auto atual = Cheques.atual() ? paginas.end() - 1 : std::ranges::find_if(paginas, &Pagina::atual);
    assenta();
    mostraPagina(*paginas[(atual - paginas.begin() + passo + paginas.size()) % paginas.size()]);
    return true;
}

// Nothing of one customer stays on the screen under another's code.
void TFrmContasRecRec::esvazia() {
    cliente_ = {};
    if (recebidasApos_) EdtDataRec = *std::exchange(recebidasApos_, {});
    for (TDBGrid* grade : {&DBGAReceber, &DBGRecebidas, &DBGBoletos}) grade->esvazia();
    Cheques.carrega({}, true);
    mostraTotais({});
    for (Campo* campo : std::initializer_list<Campo*>{&LDevedor, &LSaldo, &LAtrasado, &LSituacao}) campo->limpa();
}

void TFrmContasRecRec::mudouDeCliente() {
    if (porCliente() || EdtDataJuros.data() < QDate::currentDate()) EdtDataJuros.limpa();
    mostraPagina(AReceber);
}

void TFrmContasRecRec::mostraPagina(Pagina& pagina) {
    virando_ = true;
    pagina.revela();
    virando_ = false;
    lista();
}

void TFrmContasRecRec::lista() {
    if (!porCliente()) return listaAbertas();
    leCliente();
    if (Cheques.atual()) {
        Cheques.carrega(cliente_, bool(CheckEmp));
        return Cheques.ComboGrupo.focaliza();
    }
    if (AReceber.atual()) return listaAbertas();
    if (Recebidas.atual()) return listaRecebidas();
    listaBoletos();
}

void TFrmContasRecRec::rele() {
    if (!procurado().vazio()) lista();
}

void TFrmContasRecRec::leCliente() {
    exige(!EdtCodCli.vazio(), Cheques.atual() ? "Digite o código do cliente" : "Digite o Código do Cliente", EdtCodCli);
    comErro("Erro ao buscar o cliente", [this] { cliente_ = clienteDe(EdtCodCli); });
    exige(!cliente_.vazia(), "Cliente não Cadastrado", EdtCodCli);
}

FiltrosDaLista TFrmContasRecRec::filtrosDaBusca() const {
    FiltrosDaLista busca = filtrosDe(*this);
    busca.onde << (porCliente() ? "R.COD_CLI = :PROCURADO" : "R.NUMDOCUMENTO_CTR = :PROCURADO");
    busca.valores.poe("PROCURADO", porCliente() ? EdtCodCli.valor() : EdtDocumento.vazio() ? Valor() : EdtDocumento.texto().trimmed());
    return busca;
}

void TFrmContasRecRec::listaAbertas() {
    leAbertas();
    if (DBGAReceber.linhas().vazia())
        procurado().focaliza();
    else if (naPagina(AReceber))
        DBGAReceber.focaliza();
}

void TFrmContasRecRec::leAbertas() {
    const QString recusa = recusaDaDataDosJuros(EdtDataJuros.data());
    exige(recusa.isEmpty(), recusa, EdtDataJuros);
    const auto le = [this] { return parcelasAbertas(filtrosDaBusca(), EdtDataJuros.data(), !CheckSemJuros); };
    Tabela lidas = le();
    const Valor devedor = porCliente() ? EdtCodCli.valor() : lidas.vazia() ? devedor_ : lidas[0]["COD_CLI"];
    // What was granted to one customer is not the next one's.
    if (const Valor anterior = std::exchange(devedor_, devedor); CheckSemJuros && !anterior.vazio() && anterior != devedor) {
        CheckSemJuros = "N";
        lidas = le();
    }
    DBGAReceber.carrega(std::move(lidas));
    const Tabela& abertas = DBGAReceber.linhas();
    const Totais totais = totaisDasAbertas(abertas);
    mostraTotais(totais);
    if (!porCliente()) return;
    LDevedor = totais.liquido;
    mostraSaldo(LSaldo, cliente_["LIMITE_CLI"].moeda() - totais.liquido);
    LAtrasado = liquidoVencido(abertas) + totais.acrescimo;
    mostraSituacao(situacaoPela(abertas, cliente_["DIAS_NEGATIVACAO"].inteiro()));
}

void TFrmContasRecRec::listaRecebidas() {
    exige(EdtDataRec.data().isValid(), "Data Inválida", EdtDataRec);
    FiltrosDaLista busca = filtrosDaBusca();
    busca.onde << "R.DTPAGTO_CTR + 0 >= :APOS";
    busca.valores.poe("APOS", EdtDataRec);
    DBGRecebidas.carrega(parcelasRecebidas(busca));
    mostraTotais(totaisDasRecebidas(DBGRecebidas.linhas()));
    DBGRecebidas.linhas().vazia() ? EdtCodCli.focaliza() : DBGRecebidas.focaliza();
}

void TFrmContasRecRec::listaBoletos() {
    DBGBoletos.carrega(boletosDoCliente(EdtCodCli.codigo(), bool(CheckEmp)));
    mostraTotais({});
    LDevedor = 0;
    LAtrasado = 0;
    mostraSaldo(LSaldo, cliente_["LIMITE_CLI"].moeda());
    mostraSituacao("");
    DBGBoletos.linhas().vazia() ? EdtCodCli.focaliza() : DBGBoletos.focaliza();
}

void TFrmContasRecRec::mostraTotais(const Totais& totais) {
    LBruto = totais.bruto;
    LAcrescimo = totais.acrescimo;
    LDesconto = totais.desconto;
    LDevolucao = totais.devolucao;
    LLiquido = totais.liquido;
}

void TFrmContasRecRec::mostraSituacao(const QString& seLiberado) {
    const bool bloqueado = cliente_["BLOQUEADO_CLI"].sim();
    LSituacao = bloqueado ? "BLOQUEADO" : seLiberado;
    destaca(LSituacao, bloqueado);
}

void TFrmContasRecRec::recebeSelecionadas() {
    const std::vector<Linha> parcelas = DBGAReceber.selecionadas();
    exige(!parcelas.empty(), "Nenhuma parcela selecionada");
    exige(std::ranges::none_of(parcelas, [](const Linha& p) { return p["LIQUIDO"].moeda() < 0; }), "Impossível receber valor negativo");
    const Recebimento recebimento = recebe(parcelas);
    if (!recebimento.tentado) return DBGAReceber.focaliza();
    lista();
    if (recebimento.baixadas.vazia()) return;

    if (!EdtDataRec.data().isValid() || recebimento.data < EdtDataRec.data()) {
        if (!recebidasApos_) recebidasApos_ = EdtDataRec.data();
        EdtDataRec = recebimento.data;
    }
    if (porCliente()) mostraPagina(Recebidas);
    procurado().focaliza();
    acertaTudo();
    if (recebimento.emCheque) Tela::executa("TFrmCadCheque");
    if (!porCliente() || !parametrosDaEmpresa()["IMP_RECIBO_PAGAMENTO"].sim()) return;
    ofereceRecibo(DBGRecebidas.linhas().filtra([&](const Linha& p) { return recebimento.baixadas.procura(chaveDaParcela(p)) >= 0; }));
}

void TFrmContasRecRec::ofereceRecibo(const Tabela& recebidas) {
    if (!pergunta("Confirma a Impressão do Recibo?", "Atenção")) return;
    pergunta("Imprimir em 40 colunas?", "Atenção") ? imprimeReciboEm40Colunas(cliente_, recebidas) : imprimeRecibo(cliente_, recebidas);
}

// A company that wants no receipts is not asked after each payment, but whoever asks for one is told why there is none.
void TFrmContasRecRec::pedeRecibo() {
    exige(parametrosDaEmpresa()["IMP_RECIBO_PAGAMENTO"].sim(),
        "Para imprimir recibos, marque \"Imprimir Recibo de Pagamento\" em Configurações, Gerais, \"Comprovantes/Etiquetas\".");
    ofereceRecibo(DBGRecebidas.linhas());
}

// One document number may stand on the instalments of several customers; a statement is of one.
void TFrmContasRecRec::extrato() {
    const Valor codigo = DBGAReceber.atual()["COD_CLI"];
    const Linha cliente = clienteDe(codigo);
    exige(!cliente.vazia(), "Erro ao buscar dados do cliente");
    const bool em40Colunas = pergunta("Imprimir em 40 colunas?", "Tipo de Coluna", Resposta::Nao);
    imprimeExtrato(cliente, DBGAReceber.linhas().filtra([&](const Linha& p) { return p["COD_CLI"] == codigo; }), em40Colunas);
}

void TFrmContasRecRec::devolveMercadoria() {
    exige(parametrosDaEmpresa()["HABILITAR_DEVOLUCAO"].sim(), "Não Habilitado");
    Tela::executa("TFrmCTRDevolucao", DBGAReceber.atual());
    lista();
}

void TFrmContasRecRec::anotaObservacao() {
    const Linha parcela = DBGAReceber.atual();
    const auto texto = pedeTexto("Observação", "Observação", {.inicial = parcela["OBS_CTR"], .tamanho = 60});
    if (!texto) return DBGAReceber.focaliza();
    const Linha observacao{{"OBS_CTR", texto->trimmed().isEmpty() ? Valor() : texto->trimmed()}};
    const auto grava = [&](Transacao& t) { t.altera("CONTAS_RECEBER", observacao, {{"COD_CTR", parcela["COD_CTR"]}}); };
    tentaEscrever(*this, "Erro ao gravar o observação", grava);
    lista();
}

void TFrmContasRecRec::mostraVenda() {
    const int venda = parcelaAtual()["COD_VENDA"].inteiro();
    exige(venda > 0, "Parcela sem referência de venda");
    Tela::executa("TFrmDadosVenda", {{"COD_VEN", venda}});
}

void TFrmContasRecRec::alteraSituacao() {
    if (!pedeSenhaDeLiberacao(MotivoDaLiberacao::Credito) || EdtCodCli.vazio()) return;
    Valor bloqueado;
    comErro("Erro ao verificar a situação do cliente", [&] { bloqueado = clienteDe(EdtCodCli)["BLOQUEADO_CLI"]; });
    const bool bloqueia = bloqueado == "N";
    if (bloqueado.vazio() || !pergunta(bloqueia ? "Deseja Bloquear o Cliente?" : "Deseja Desbloquear o Cliente?", "Atenção")) return;
    comErro("Erro ao atualizar a situação do cliente", [&] {
        escreve([&](Transacao& t) { t.altera("CLIENTE", {{"BLOQUEADO_CLI", bloqueia ? "S" : "N"}}, {{"COD_CLI", EdtCodCli}}); });
    });
    mostraPagina(AReceber);
}

void TFrmContasRecRec::comAsSelecionadas(void (*trabalho)(const std::vector<Linha>&)) {
    acao([&] { trabalho(DBGAReceber.selecionadas()); });
    lista();
}

static Tela tela = Tela::de<TFrmContasRecRec>();
