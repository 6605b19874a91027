#include "ficha.h"

Detalhe::Detalhe(Lugar* lugar, const QString& titulo, const QString& tabela, OpDetalhe op)
    : Detalhe(lugar, nullptr, titulo, tabela, std::move(op)) {}

Detalhe::Detalhe(Detalhe* cabeca, const QString& titulo, const QString& tabela, OpDetalhe op)
    : Detalhe(&cabeca->lugar(), cabeca, titulo, tabela, std::move(op)) {
    cabeca->pendurados_.push_back(this);
}

Detalhe::Detalhe(Lugar* lugar, Detalhe* cabeca, const QString& titulo, const QString& tabela, OpDetalhe op)
    : Peca(lugar),
      Lugar(&lugar->form(), lugar),
      ficha(tabela),
      DBGrid(this, op.colunas, {.linhas = op.linhas, .grupo = titulo}),
      cabeca_(cabeca),
      op_(std::move(op)) {
    if (op_.edita) DBGrid.aoEscolher = [this] { editaItem(); };
    if (op_.edita) DBGrid.setStatusTip("Duplo Clique para Alterar");
    DBGrid.aoExcluir = [this] { exclui_->clica(); };
    DBGrid.aoMudarLinha = [this] {
        for (Detalhe* pendurado : pendurados_) pendurado->segue(ficha, DBGrid.atual());
    };
}

// The buttons come after the fields, which are declared after the detail.
void Detalhe::prepara() {
    DBGrid.chave = sessao().banco->estrutura(ficha.tabela).chave;
    const QString letra = janela().membros<Detalhe>().size() == 1 ? "&" : "";  // between two lists it would be ambiguous
    grava_ = std::make_unique<TBotao>(this, letra + "Grava", "", [this] { gravaItem(); });
    novo_ = std::make_unique<TBotao>(
        this, "Novo", "", [this] { novoItem(); }, OpBotao{.desiste = true});
    exclui_ = std::make_unique<TBotao>(
        this, letra + "Exclui", "", [this] { excluiItem(); }, OpBotao{.desiste = true});
}

void Detalhe::coloca(Folha& folha) { colocaPecas(folha); }

void Detalhe::atualiza() {
    for (Peca* peca : pecas())
        if (visivel_ != estavaVisivel_) peca->mostra(visivel_);
    estavaVisivel_ = visivel_;
    grava_->libera(editavel());
    novo_->libera(editavel());
    exclui_->libera(editavel() && DBGrid.indice() >= 0);
    DBGrid.setFocusPolicy(DBGrid.indice() >= 0 ? Qt::StrongFocus : Qt::ClickFocus);
}

void Detalhe::prova() {
    const Ficha* cabeca = cabeca_ ? &cabeca_->ficha : lugar().fichaDoLugar();
    const Linha ligados = cabeca && !cabeca->tabela.isEmpty() ? ligacaoCom(*cabeca, {}) : ligados_;
    const Tabela vazia(Transacao(*sessao().banco).descreve(comando(ligados)));
    for (const ColunaDaGrade& coluna : DBGrid.colunas())
        if (!coluna.texto && !coluna.sinais && !vazia.coluna(coluna.campo)) throw Erro("A lista não traz a coluna " + coluna.campo);
}

Linha Detalhe::ligacaoCom(const Ficha& cabeca, const Linha& linha) const {
    Linha ligados;
    for (const auto& [propria, daCabeca] : op_.ligacao) ligados.poe(propria, linha[daCabeca]);
    if (!ligados.vazia()) return ligados;
    for (const QByteArray& coluna : sessao().banco->estrutura(cabeca.tabela).chave) ligados.poe(coluna, linha[coluna]);
    return ligados;
}

QString Detalhe::comando(const Linha& ligados) const {
    const QString origem = op_.sql.isEmpty() ? ficha.tabela : '(' + op_.sql + ')';
    return "SELECT * FROM " + origem + " WHERE " + igualdades(ligados) + " ORDER BY " +
           (op_.ordem.isEmpty() ? DBGrid.chave.join(", ") : op_.ordem);
}

void Detalhe::segue(const Ficha& cabeca, const Linha& linha) { liga(linha.vazia() ? Linha() : ligacaoCom(cabeca, linha)); }

void Detalhe::liga(const Linha& cabeca) {
    const bool outra = std::exchange(ligados_, cabeca) != cabeca;
    lista();
    if (outra) limpaItem();
}

void Detalhe::lista() {
    ligados_.vazia() ? DBGrid.esvazia() : DBGrid.carrega(leTabela(comando(ligados_), ligados_));
    if (aoListar_) aoListar_();
}

void Detalhe::limpaItem() {
    std::vector<Valor> valores;
    for (Campo* campo : mantidos_) valores.push_back(campo->valor());
    ficha.limpa();
    for (size_t i = 0; i < mantidos_.size(); ++i) mantidos_[i]->poe(valores[i]);
    if (aoNovo_ && editavel()) aoNovo_();
}

void Detalhe::focalizaPrimeiro() {
    const auto primeiro = std::ranges::find_if(ficha.campos(), &Campo::podeEditar);
    if (primeiro != ficha.campos().end()) (*primeiro)->focaliza();
}

void Detalhe::novoItem() {
    limpaItem();
    focalizaPrimeiro();
}

// Items change their document: whoever may neither insert nor alter it may not write them.
void Detalhe::exigePermissao() const {
    if (auto* cadastro = dynamic_cast<TFrmCadastroNovo*>(&janela())) cadastro->exigePermissao(cadastro->incluido_ ? 'I' : 'A');
}

void Detalhe::gravaItem() {
    comErro(op_.erro, [this] {
        exigePermissao();
        ficha.confere();
        if (confere_) confere_();
        ficha.salva(Linha(ligados_).junta(calculadas_ ? calculadas_() : Linha()), aoGravar_);
    });
    const Linha gravada = ficha.chave();
    novoItem();
    lista();
    DBGrid.posiciona(gravada);
}

void Detalhe::editaItem() {
    if (!editavel()) return;
    exige(ficha.le(ficha.chaveDe(DBGrid.atual())), "O item foi excluído por outra estação.");
    focalizaPrimeiro();
    if (aoEditar_) aoEditar_();
}

void Detalhe::excluiItem() {
    exigePermissao();
    if (!op_.confirma.isEmpty() && !pergunta(op_.confirma, "Atenção", Resposta::Nao)) return;
    comErro(op_.erroExcluir, [this] {
        escreve([this](Transacao& t) {
            if (aoExcluir_) aoExcluir_(t);
            t.exclui(ficha.tabela, ficha.chaveDe(DBGrid.atual()));
        });
    });
    limpaItem();
    lista();
}
