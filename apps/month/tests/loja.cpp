/*
 * Plays one user who works in three programs, one at a time, by keys and clicks. Entering a
 * program first closes what is open, then lays down the answers to the login and opens it; from
 * there on fields and lists are sought in the window in front. Answers to windows must be given
 * through na before the key or click that brings them, and their titles wait in esperadas_ until
 * they come. Messages pile up until ouviu compares them, so each step must account for its own.
 */
#include "loja.h"

#include <QLabel>

#include "core/forms/filtros.h"
#include "core/shell/login/USenha.h"
#include "core/shell/login/partida.h"
#include "core/shell/menu/UGalvorim.h"
#include "core/tax/nfe-settings/parametros_da_nfe.h"
#include "nfe-issuer/invoice/saidas_da_nota.h"
#include "nfe-issuer/sending/UImprimeNotaFiscal.h"
#include "platform/base/caminhos.h"
#include "platform/controls/figura.h"
#include "platform/testing/guarda.h"
#include "pos/station/partida_do_pdv.h"

Loja::Loja() : Usuario(BancoDeTeste::Novo) {
    sessao() = {};
    // Empties the folder of results, so that nothing in it comes from an earlier run.
    QDir(guardado("")).removeRecursively();
}

Loja::~Loja() { saiDoPrograma(); }

void Loja::seIdentifica() {
    na("Usuário e Senha", [this] {
        auto& login = dynamic_cast<TFrmSenha&>(tela());
        preenche(login.Edtusu, "adm"), preenche(login.Edtsenha, senha);
    });
}

void Loja::entraNaRetaguarda() {
    saiDoPrograma(), seIdentifica();
    na("Selecionar Empresa", [this] { tecla(Key_Return); });
    // The programs run in one process, so what one has set would last into the next. The issuer
    // therefore puts this back to its default.
    escolhasDaNota = escolhasDaRetaguarda;
    programa_ = abreRetaguarda();
    exige(bool(programa_), "The back office has not opened.");
    ConfiguraNFe();
    programa_->show();
}

void Loja::entraNoCaixa() {
    saiDoPrograma(), seIdentifica();
    programa_ = pos::abrePontoDeVenda({});
    exige(bool(programa_), "The point of sale has not opened.");
    programa_->show();
}

// No main window is kept here: programa_ stays empty, and the issuer's screens are opened by the
// steps.
void Loja::entraNoEmissor() {
    saiDoPrograma(), seIdentifica();
    na("Selecionar Empresa", [this] { tecla(Key_Return); });
    escolhasDaNota = {};
    saidasDaNota.envia = NotaFiscalEletronica;
    preparaEstacao();
    exige(pedeLogin(), "The issuer has not opened.");
}

void Loja::saiDoPrograma() {
    // Windows go first, then the main one, and the session last, so that it is still there while
    // they are destroyed. With nothing open it does no more than reset the session.
    for (const auto& aberta : Tela::abertas()) delete aberta;
    programa_.reset();
    sessao() = {};
}

void Loja::amanhece(QDate dia) {
    relogio::amanhece(dia);
    // There are two clocks: relogio waits for this process's own, and the server is asked here
    // until its date has moved as well.
    const auto noServidor = [dia] { return leValor("SELECT CURRENT_DATE FROM RDB$DATABASE").data() == dia; };
    exige(QTest::qWaitFor(noServidor, 60'000), "The server's clock has not moved.");
}

// A column name wins over a caption. By caption only visible fields count, through the label's
// buddy and without colons: "Data final:" is found as "Data final".
Campo& Loja::campo(const QString& nome) const {
    const std::vector<Campo*> campos = tela().membros<Campo>();
    if (const auto daColuna = std::ranges::find(campos, nome.toUtf8(), &Campo::coluna); daColuna != campos.end()) return **daColuna;
    for (const QLabel* rotulo : tela().findChildren<QLabel*>())
        for (Campo* campo : campos)
            if (rotulo->buddy() == campo->controle() && campo->visivel() && rotulo->text().remove(':').trimmed() == nome) return *campo;
    throw Erro(tela().classe() + " has no field " + nome);
}

Currency Loja::leFigura() const { return Currency::deTexto(o<TFigura>().figura().texto()); }

void Loja::escolhe(TComboBox& lista, const QString& trecho) {
    lista.focaliza();
    tecla(Key_Home);
    // Goes down from the first entry until one contains the piece. The index before the last key
    // is kept in antes; when Down no longer changes it, the list has ended and the step fails. It
    // starts at -2, which no list gives, so that the first turn passes even with -1, no entry.
    for (int antes = -2; !lista.currentText().contains(trecho); tecla(Key_Down))
        exige(std::exchange(antes, lista.indice()) != lista.indice(), lista.coluna() + " does not offer " + trecho);
    tecla(Key_Return);
}

void Loja::informa(const Dados& dados) {
    for (const Dado& dado : dados) {
        Campo& onde = campo(dado.campo);
        if (auto* lista = dynamic_cast<TComboBox*>(&onde))
            escolhe(*lista, dado.texto);
        else if (!dynamic_cast<TCheckBox*>(&onde))
            preenche(onde, dado.texto);
        else if (onde.valor().sim() != (dado.texto == "S"))
            onde.focaliza(), tecla(Key_Space);
    }
}

void Loja::cadastra(const QString& tela, const Dados& dados) {
    const auto& cadastro = dynamic_cast<TFrmCadastroNovo&>(*abre(tela));
    informa(dados);
    tecla(Key_F6);
    // A record still being edited after F6 was refused.
    exige(!cadastro.editando(), tela + " has not saved.");
    sai();
}

void Loja::periodo(QDate de, QDate ate) {
    preenche(o<TPeriodo>().inicio, de.toString("ddMMyyyy"));
    preenche(o<TPeriodo>().fim, ate.toString("ddMMyyyy"));
}

void Loja::vaiPara(TDBGrid& lista, const QByteArray& coluna, const Valor& valor) {
    const int linha = lista.linhas().procura({{coluna, valor}});
    exige(linha >= 0, tela().classe() + " lists no " + coluna + ' ' + valor.texto());
    lista.focaliza();
    // From row 2 to row 5 there are 3 steps down; from row 2 to row 0, 2 up; on the row itself, no
    // key.
    for (int passos = linha - lista.indice(); passos != 0; passos -= passos > 0 ? 1 : -1) tecla(passos > 0 ? Key_Down : Key_Up);
}

void Loja::na(const QString& titulo, std::function<void()> acao) {
    esperadas_ << titulo;
    // The title is struck off before the action runs, so a failure inside it is not also reported
    // as a window that never came. Only one is removed, since the same title may be awaited twice.
    // The copies are needed because the action runs after na has returned.
    Usuario::na(titulo, [this, titulo, acao] { esperadas_.removeOne(titulo), acao(); });
}

void Loja::fechara(const QString& titulo) {
    na(titulo, [this] { sai(); });
}

void Loja::escolheraVenda(QDate dia, Currency total) {
    na("Consulta de Vendas", [this, dia, total] {
        periodo(dia, dia);
        clica("OK");
        vaiPara(o<TDBGrid>(), "TOTAL_VEN", total);
        tecla(Key_Return);
    });
}

void Loja::abreVenda(QDate dia, Currency total) {
    abre("TFrmVenda");
    tecla(Key_F7);
    // Before F2, which opens the lookup that this answers.
    escolheraVenda(dia, total);
    tecla(Key_F2);
}

void Loja::ouviu(const QStringList& comecos) {
    const QStringList ditas = mensagens();
    const auto comeca = [](const QString& dita, const QString& comeco) { return dita.startsWith(comeco); };
    // Number and order must match too, but only the beginnings are compared: "Confirma o
    // Recebimento de R$ " passes with any amount.
    exige(std::ranges::equal(ditas, comecos, comeca), "Expected: " + comecos.join(" | ") + "\nHeard: " + ditas.join(" | "));
}

QString Loja::guardaImpresso(const QString& nome) { return guarda(impressos, "month/" + nome); }

void Loja::guardaArquivo(const QString& nome, const QString& arquivo) { gravaArquivo(guardado(nome), leArquivo(arquivo)); }
