#include <QDeadlineTimer>
#include <QKeyEvent>
#include <QProgressDialog>
#include <QScopeGuard>

#include "leitura_filtrada.h"
#include "platform/base/tarefas.h"
#include "platform/base/texto.h"
#include "telas.h"

namespace {

// Enough to fill the window at once; the rest comes when somebody goes there.
constexpr int primeirasLinhas = 300, pausaDaDigitacaoMs = 250;

QByteArray semAlias(const QString& coluna) { return coluna.section('.', -1).toLatin1(); }

QString aliasDe(const QString& coluna) { return coluna.left(coluna.lastIndexOf('.') + 1); }

bool cabeNumInteiro(const QString& digitado) {
    bool cabe = false;
    digitado.toInt(&cabe);
    return cabe;
}

std::vector<Modo> modosDe(const Consulta& c) {
    if (!c.op.modos.empty()) return c.op.modos;
    return {{"Palavra Chave", c.nome + " LIKE '%' || :T || '%'", c.nome}, {"Nome", c.nome + " LIKE :T || '%'", c.nome},
        {"Código", c.codigo + " = :T", c.codigo}};
}

bool chegou(const std::future<Tabela>& linhas, std::chrono::milliseconds espera = {}) {
    return linhas.wait_for(espera) == std::future_status::ready;
}

Tabela esperaPor(std::future<Tabela> linhas) {
    if (!chegou(linhas)) atendeTelaAte([&] { return chegou(linhas); });
    return linhas.get();
}

bool pedeTexto(const Modo& modo) { return modo.condicao.contains(":T"); }

bool peloCodigo(const Consulta& c, const Modo& modo) { return modo.condicao == c.codigo + " = :T" && c.codigoNumerico(); }

// The first search by name.
int peloNome(const Consulta& c, const std::vector<Modo>& modos) {
    const auto modo = std::ranges::find_if(
        modos, [&](const Modo& m) { return m.consulta.isEmpty() && pedeTexto(m) && m.condicao.startsWith(c.nome + ' '); });
    return modo == modos.end() ? -1 : int(modo - modos.begin());
}

// Where the code is asked for, whatever a code field finds is found too.
QString condicaoDo(const Consulta& c, const Modo& modo, const QString& digitado) {
    const QString doCampo = peloCodigo(c, modo) && c.op.condicao ? c.op.condicao(digitado) : QString();
    return doCampo.isEmpty() ? modo.condicao : doCampo;
}

bool temNomeLargo(const std::vector<Modo>& modos) {
    return std::ranges::any_of(modos, [](const Modo& modo) { return modo.nome.size() > 18 && modo.nome.isUpper(); });
}

TComboBox::Itens nomesDe(const std::vector<Modo>& modos) {
    TComboBox::Itens itens;
    for (const Modo& modo : modos) itens.push_back({modo.nome});
    return itens;
}

std::vector<ColunaDaGrade> colunasDe(const Consulta& c) {
    if (!c.op.colunas.empty()) return c.op.colunas;
    return {{"CÓD.", c.colunaDoCodigo()}, {"DESCRIÇÃO", c.colunaDoNome()}};
}

}  // namespace

QByteArray Consulta::colunaDoCodigo() const { return semAlias(codigo); }

QByteArray Consulta::colunaDoNome() const { return semAlias(nome); }

QByteArray Consulta::colunaDigitada() const { return semAlias(op.digitada.isEmpty() ? codigo : op.digitada); }

bool Consulta::codigoNumerico() const {
    const auto* campo = sessao().banco->estrutura(tabela).campo(colunaDoCodigo());
    return !campo || campo->tipo == Valor::Numero;
}

QByteArrayList Consulta::restoDaChave() const {
    QByteArrayList chave = sessao().banco->estrutura(tabela).chave;
    return chave.removeOne(colunaDoCodigo()) ? chave : QByteArrayList();
}

QString Consulta::comando(QStringList onde, const Linha& ambito, bool todasAsEmpresas) const {
    if (!op.onde.isEmpty()) onde << op.onde;
    for (const QByteArray& coluna : restoDaChave()) {
        if (ambito.tem(coluna))
            onde << aliasDe(codigo) + coluna + " = :" + coluna;
        else if (coluna == "COD_EMP" && !todasAsEmpresas)
            onde << aliasDe(codigo) + "COD_EMP = :CODEMP";
    }
    const QString base = op.sql.isEmpty() ? "SELECT * FROM " + tabela + ' ' + aliasDe(codigo).remove('.') : op.sql;
    return onde.isEmpty() ? base : base + " WHERE (" + onde.join(") AND (") + ')';
}

Linha Consulta::acha(const QString& digitado, const Linha& ambito, bool soPeloCodigo) const {
    QString condicao = op.condicao && !soPeloCodigo ? op.condicao(digitado) : QString();
    if (condicao.isEmpty() && !soPeloCodigo && !op.digitada.isEmpty()) condicao = op.digitada + " = :T";
    if (condicao.isEmpty()) {
        if (codigoNumerico() && !cabeNumInteiro(digitado)) return {};
        condicao = codigo + " = :T";
    }
    return leLinha(comando({condicao}, ambito), Linha(ambito).poe("T", digitado));
}

TFrmConsNovo::TFrmConsNovo(const Consulta& c)
    : consulta((camposNaFaixa_ = true, c)),
      ComboCons(this, "Consultar por", {}, nomesDe(modosDe(c)), {.colunas = temNomeLargo(modosDe(c)) ? 3 : 2}),
      EdtCons(this, "Palavra Chave", {}, {.tamanho = 80, .colunas = 3}),
      EdtCod(this, "Código", {}, {}, {.colunas = 3}),
      BtnOK(this, "&OK", {},
          [this] {
              DBGrid.focaliza();
              pedeBusca();
          },
          {.naFolha = true}),
      DBGrid(this, colunasDe(c), {.linhas = 12, .chave = {c.colunaDoCodigo()}, .busca = c.colunaDoNome()}),
      BtnLocalizar(this, "&Localizar", {}, [this] { escolhe(inteira(DBGrid.atual())); }, {.principal = true}),
      BtnSair(this),
      modos_(modosDe(c)) {
    setWindowTitle(c.titulo);
    const auto colunas = DBGrid.colunas().size();
    colunas_ = c.op.largura ? c.op.largura : colunas > 6 ? 12 : colunas > 3 ? 9 : 6;
    if (colunas_ == 12) DBGrid.linhasVisiveis = 16;
    DBGrid.corDoTexto = [this](const Linha& linha) { return cor(linha); };
    DBGrid.corDoFundo = [this](const Linha& linha) { return fundo(linha); };
    DBGrid.aoEscolher = [this] { BtnLocalizar.clica(); };
    DBGrid.tecla("F2", "Consultar por", [this] { vaiParaABusca(); });
    DBGrid.setStatusTip("Uma letra vai ao próximo nome que começa com ela");
    ComboCons.aoMudar([this] {
        modoDoCodigo_ = -1;
        desisteDaBusca();
        if (!modo().mantemTexto) EdtCons = "";
        EdtCod = Valor();
    });
    // The search by name that took the code's place can be chosen for good too, though the list shows it already.
    auto* const modos = static_cast<Lista*>(ComboCons.controle());
    connect(modos, &Lista::activated, this, [this, modos](int escolhido) {
        if (modoDoCodigo_ < 0) return;
        ComboCons.escolhe(std::exchange(modoDoCodigo_, -1));
        emit modos->activated(escolhido);
    });
    EdtCons.edicao().ehCodigo = true;  // the next search replaces the last one
    EdtCons.tecla("Return", "Buscar", [this] { BtnOK.clica(); });
    EdtCons.tecla("Down", "", [this] { BtnOK.clica(); });
    EdtCons.aoMudar([this] {
        segueOTexto();
        desisteDaBusca();
        pausa_.start(pausaDaDigitacaoMs);
    });
    pausa_.setSingleShot(true);
    connect(&pausa_, &QTimer::timeout, this, &TFrmConsNovo::buscaEnquantoDigita);
}

void TFrmConsNovo::vaiParaABusca() { pedeTexto(modo()) ? campoDoModo().focaliza() : ComboCons.focaliza(); }

void TFrmConsNovo::abre(const Linha& valores) {
    recebidos_ = valores;
    if (const auto inicial = std::ranges::find(modos_, true, &Modo::inicial); inicial != modos_.end())
        ComboCons.escolhe(int(inicial - modos_.begin()));
    ComboCons.lembra("ComboCons", consulta.op.ini);
    for (TFiltro* filtro : membros<TFiltro>()) filtro->aoMudar([this] { busca_.sql.isEmpty() ? void() : pedeBusca(); });
    aoFundo_.conecta();
    ComboCons.focaliza();
    if (!valores.tem("T")) return;
    acertaBase();
    EdtCons = valores["T"];
}

// Whoever types a name where the code is asked for means the name, until he types a code again. That may have the signs of its printed
// form: "5.102", or a document's.
void TFrmConsNovo::segueOTexto() {
    const QString texto = EdtCons.texto().trimmed(), digitos = soDigitos(texto);
    const bool comLetra = std::ranges::any_of(texto, [](QChar letra) { return letra.isLetter(); });
    const bool ehCodigo = !comLetra && !digitos.isEmpty() && (consulta.op.condicao || cabeNumInteiro(digitos));
    if (peloCodigo(consulta, modo()) && !ehCodigo && !texto.isEmpty() && peloNome(consulta, modos_) >= 0) {
        modoDoCodigo_ = ComboCons.indice();
        ComboCons.escolhe(peloNome(consulta, modos_));
    } else if (modoDoCodigo_ >= 0 && ehCodigo) {
        ComboCons.escolhe(std::exchange(modoDoCodigo_, -1));
    }
}

void TFrmConsNovo::acertaBase() {
    const bool porCodigo = !modo().consulta.isEmpty();
    EdtCons.mostra(!porCodigo && pedeTexto(modo()));
    EdtCod.mostra(porCodigo);
    campoDoModo().rotula(modo().rotulo.isEmpty() ? modo().nome : modo().rotulo);
    if (porCodigo) EdtCod.de(modo().consulta);
    const bool soDigitos = peloCodigo(consulta, modo()) && peloNome(consulta, modos_) < 0;
    EdtCons.edicao().entrada = soDigitos ? Edicao::Digitos : Edicao::Maiusculas;
    EdtCons.edicao().maximo = soDigitos && !consulta.op.condicao ? 9 : 80;
    BtnLocalizar.libera(DBGrid.indice() >= 0 && !recebidos_.tem("VER"));
}

bool TFrmConsNovo::tecla(QKeyEvent& evento) {
    // A key typed ahead is meant for the rows that are coming, unless it leaves the list.
    const bool deixaALista = evento.key() == Qt::Key_Escape || evento.key() == Qt::Key_F2;
    const bool naLista = DBGrid.temFoco();
    if (emCurso_.valid() && pedida_ && naLista && !deixaALista) mostraResultado();

    // Whoever starts typing at once, or in a list without rows, means the search.
    const bool letra = evento.text().size() == 1 && evento.text().at(0).isLetterOrNumber() && !(evento.modifiers() & Qt::AltModifier);
    const bool paraABusca = ComboCons.temFoco() || (naLista && DBGrid.linhas().vazia());
    if (!letra || !paraABusca || !pedeTexto(modo())) return false;
    auto* edicao = static_cast<Edicao*>(campoDoModo().controle());
    edicao->setFocus();
    edicao->selectAll();
    edicao->insert(evento.text());
    return true;
}

// Of its own table; none when the list must read whole rows.
QByteArrayList TFrmConsNovo::colunasLidas() const {
    const Estrutura& estrutura = sessao().banco->estrutura(consulta.tabela);
    const bool calcula = std::ranges::any_of(DBGrid.colunas(), [](const ColunaDaGrade& c) { return c.texto || c.sinais; });
    const bool sabeOQueLe = !consulta.op.ocultas.isEmpty() || (!calcula && typeid(*this) == typeid(TFrmConsNovo));
    const QString alias = aliasDe(consulta.codigo);
    const bool pedeTodas = consulta.op.sql.isEmpty() || (!alias.isEmpty() && consulta.op.sql.startsWith("SELECT " + alias + '*'));
    if (!sabeOQueLe || !pedeTodas || estrutura.chave.isEmpty()) return {};

    QByteArrayList usadas = estrutura.chave + consulta.op.ocultas, lidas;
    usadas << consulta.colunaDoCodigo() << consulta.colunaDoNome();
    for (const ColunaDaGrade& coluna : DBGrid.colunas()) usadas << coluna.campo;
    for (const Estrutura::Campo& campo : estrutura.campos)
        if (usadas.contains(campo.nome)) lidas << alias.toLatin1() + campo.nome;
    return lidas;
}

QString TFrmConsNovo::comandoDaLista(const QStringList& onde) const {
    QString sql = consulta.comando(onde, recebidos_, !membros<TEmpresas>().empty());
    if (const QByteArrayList lidas = colunasLidas(); !lidas.isEmpty()) sql = "SELECT " + lidas.join(", ") + sql.mid(sql.indexOf('*') + 1);
    return sql + (modo().ordem.isEmpty() ? "" : " ORDER BY " + modo().ordem);
}

Linha TFrmConsNovo::inteira(const Linha& listada) const {
    if (listada.vazia() || colunasLidas().isEmpty()) return listada;
    Linha chave;
    for (const QByteArray& coluna : sessao().banco->estrutura(consulta.tabela).chave) chave.poe(coluna, listada[coluna]);
    Linha linha = leLinha(consulta.comando({igualdades(chave, aliasDe(consulta.codigo))}, chave), Linha(mostrada_.valores).junta(chave));
    exige(!linha.vazia(), "O registro foi alterado ou excluído por outra estação.");
    return linha.junta(listada);  // a join may give one key several rows
}

TFrmConsNovo::Busca TFrmConsNovo::montaBusca() {
    Campo& digitado = campoDoModo();
    exige(!digitado.vazio() || modo().falta.isEmpty(), modo().falta, digitado);
    Busca busca{{}, recebidos_};
    QString texto = modo().formata ? modo().formata(digitado.texto()) : digitado.vazio() ? "" : digitado.texto();
    if (peloCodigo(consulta, modo())) texto = soDigitos(texto);
    busca.valores.poe("T", !texto.isEmpty() ? Valor(texto) : modo().exato ? Valor() : Valor(""));
    QStringList onde;
    if (!digitado.vazio() || modo().exato || !pedeTexto(modo())) onde << condicaoDo(consulta, modo(), texto);
    for (Restricao* filtro : membros<Restricao>()) filtro->restringe(onde, busca.valores);
    condicoes(onde, busca.valores);
    busca.sql = comandoDaLista(onde);
    return busca;
}

// Enter takes over the search that the typing has begun.
void TFrmConsNovo::comecaBusca(const Busca& nova, bool pedida) {
    pausa_.stop();
    if (!emCurso_.valid() || nova != busca_) emCurso_ = aoFundo_.le({nova.sql + " ROWS " + QString::number(primeirasLinhas), nova.valores});
    busca_ = nova;
    pedida_ = pedida;
}

void TFrmConsNovo::busca() {
    desisteDaBusca();
    comecaBusca(montaBusca(), true);
    mostraResultado(busca_ == mostrada_);
}

void TFrmConsNovo::rele() {
    desisteDaBusca();
    comecaBusca(Busca(mostrada_), true);
    mostraResultado(true);
}

void TFrmConsNovo::pedeBusca() {
    comecaBusca(montaBusca(), true);
    if (chegou(emCurso_, paciencia)) return mostraResultado();
    DBGrid.esvazia("Buscando...");  // nobody may choose a row of the search before
}

// Nobody asked for this search, so it has nothing to complain of: what is wrong is said when the user does ask.
void TFrmConsNovo::buscaEnquantoDigita() {
    try {
        comecaBusca(montaBusca(), false);
    } catch (const Erro&) {
    }
}

void TFrmConsNovo::buscaTerminou() {
    if (!emCurso_.valid() || !chegou(emCurso_) || !isVisible()) return;
    acao([this] {
        try {
            mostraResultado();
        } catch (const Erro&) {
            if (pedida_) throw;
        }
    });
}

void TFrmConsNovo::desisteDaBusca() {
    pausa_.stop();
    aoFundo_.desiste();
    if (std::exchange(emCurso_, {}).valid() && pedida_) DBGrid.esvazia();
}

void TFrmConsNovo::mostraResultado(bool releitura) {
    auto falhou = qScopeGuard([this] { DBGrid.esvazia(); });
    Tabela primeiras = esperaPor(std::move(emCurso_));
    falhou.dismiss();
    if (!releitura) DBGrid.esvazia();  // what was selected in another search would stay so, out of sight
    mostrada_ = busca_;
    std::function<Tabela()> todas;
    if (primeiras.tamanho() == primeirasLinhas) todas = [this, busca = busca_] { return todasAsLinhas(busca); };
    DBGrid.carregaInicio(std::move(primeiras), todas);
    if (!pedida_ || !DBGrid.linhas().vazia()) return;
    if (std::ranges::none_of(membros<TFiltro>(), &Peca::temFoco)) vaiParaABusca();
    nadaAchado();
}

// A hundred thousand rows take seconds: then the user may give up, and keeps the first ones.
Tabela TFrmConsNovo::todasAsLinhas(const Busca& busca) {
    desisteDaBusca();
    devolveMemoriaLivre();
    const bool deDocumentos = !membros<TPeriodo>().empty();
    std::future<Tabela> todas = aoFundo_.le({deDocumentos ? comLimiteDeLinhas(busca.sql) : busca.sql, busca.valores});
    const auto lidas = [&] { return deDocumentos ? dentroDoLimite(todas.get()) : todas.get(); };
    QTimer relogio;
    relogio.start(20);
    const QDeadlineTimer prazo(10 * paciencia);
    atendeTelaAte([&] { return chegou(todas) || prazo.hasExpired(); });
    if (chegou(todas)) return lidas();

    QProgressDialog aviso("Lendo todos os registros...", "Cancelar", 0, 0, this);
    aviso.setWindowTitle(windowTitle());
    relogio.callOnTimeout([&] { chegou(todas) ? aviso.accept() : void(); });
    aviso.exec();
    if (chegou(todas)) return lidas();
    aoFundo_.desiste();
    throw Recusa();
}

void TFrmConsNovo::escolhe(const Linha& linha) {
    if (isModal()) return devolve(linha);
    if (Tela::abre(consulta.op.cadastro, linha)) conclui();
}

void TFrmConsNovo::demonstra() {
    for (TPeriodo* periodo : membros<TPeriodo>()) periodo->inicio = QDate::currentDate().addDays(-60);
    const auto semTexto = std::ranges::find_if(modos_, [](const Modo& outro) { return outro.falta.isEmpty(); });
    if (!modo().falta.isEmpty() && semTexto != modos_.end()) acao([&] { ComboCons.escolhe(int(semTexto - modos_.begin())); });
    if (modo().falta.isEmpty()) BtnOK.clica();
}

void TFrmConsNovo::prova() {
    TForm::prova();
    const auto prepara = [this] {
        acertaTudo();
        QStringList onde{modo().condicao};
        Linha valores = recebidos_;
        for (Restricao* filtro : membros<Restricao>()) filtro->restringe(onde, valores);
        condicoes(onde, valores);
        const Tabela vazia(Transacao(*sessao().banco).descreve(comandoDaLista(onde)));
        for (const ColunaDaGrade& coluna : DBGrid.colunas())
            if (!coluna.texto && !coluna.sinais && !vazia.coluna(coluna.campo)) throw Erro("A consulta não traz a coluna " + coluna.campo);
    };
    for (int i = int(modos_.size()) - 1; i >= 0; --i) {
        ComboCons.escolhe(i);
        prepara();
    }
    for (Restricao* filtro : membros<Restricao>()) filtro->percorre(prepara);
    consulta.acha("1", recebidos_);
    if (consulta.op.ocultas.isEmpty()) return;
    for (const Linha& linha : leTabela(comandoDaLista({}) + " ROWS " + QString::number(primeirasLinhas), recebidos_)) {
        cor(linha);
        fundo(linha);
        for (const ColunaDaGrade& coluna : DBGrid.colunas())
            coluna.sinais ? void(coluna.sinais(linha)) : void(DBGrid.textoDaCelula(linha, coluna));
    }
}
