/*
 * One window class makes two files, the Sped Fiscal and the Sped Pis Cofins; the constructor's
 * argument decides the title, the visible fields, the file name and the generator. gera checks the
 * dates, makes the inventory if asked, and then GeraSped runs the generator under aguarda while
 * its reports fill lista. Errogeracao remembers whether an alert came and decides the closing
 * line. ultimoInventario is shared by the windows of this program run, so an inventory made once
 * serves later fiscal files.
 */
#include <QElapsedTimer>
#include <QFile>
#include <QScopeGuard>

#include "core/forms/telas.h"
#include "core/tax/tax-movement/geracao_do_sped.h"
#include "platform/base/caminhos.h"
#include "platform/base/tarefas.h"
#include "platform/base/texto.h"

using livros::Andamento;

namespace {

// It outlives the window: the files of the following months take it too.
std::optional<livros::InventarioGerado> ultimoInventario;

// The icon also decides what counts as an error: GeraSped sets Errogeracao for whatever maps to
// Alerta. Moving a kind to another icon changes the final verdict too.
Icone sinalDe(Andamento tipo) {
    if (tipo == Andamento::Pendencia || tipo == Andamento::Checagem) return Icone::Alerta;
    if (tipo == Andamento::Observacao) return Icone::Informacao;
    return tipo == Andamento::Etapa ? Icone::Pasta : Icone::Documento;
}

// The icon is kept as a number in SINAL, which lets gera look up the first alert by value.
Icone sinalDa(const Linha& linha) { return Icone(linha["SINAL"].inteiro()); }

// By the ninth field of its first record. A branch has a CNPJ of its own, and a file too.
bool deOutraEmpresa(const QString& efd) {
    QFile arquivo(efd);
    // A file that can't be opened, such as one not yet made, counts as not another company's, so
    // the plain name is used.
    if (!arquivo.open(QIODevice::ReadOnly)) return false;
    // Records begin with '|', so section 0 is empty and section 9 is the ninth field.
    const QString cnpj = QString::fromLatin1(arquivo.readLine()).section(u'|', 9, 9);
    return !cnpj.isEmpty() && cnpj != soDigitos(leValor("SELECT CNPJ_EMP FROM EMPRESA WHERE COD_EMP = :E", {{"E", sessao().iEmp}}).texto());
}

struct TfrmSped : TForm {
    enum Arquivo { Fiscal, Contribuicoes };
    // Must stay the first member: the initialisers of titulo, janela and chkInventario read it,
    // and members are initialised in the order of their declaration.
    const Arquivo arquivo;
    const QString titulo = arquivo == Fiscal ? "Sped Fiscal" : "Sped Pis Cofins";

    Janela janela{this, titulo, 9};
    TDateEdit Data_INI{this, "Data de Inicio :", "", {.inicial = QDate::currentDate(), .colunas = 2}};
    TDateEdit Data_Fim{this, "Data final", "", {.inicial = QDate::currentDate(), .colunas = 2}};
    TCheckBox CheckMatrizFilial{this, "Gerar Matriz Filial"};
    TCheckBox chkInventario{this, "Gerar Inventário", "", {.colunas = 2, .grupo = arquivo == Fiscal ? "Inventário :" : ""}};
    TDateEdit data_ini_inv{this, "Data inicial", "", {.colunas = 2}};
    TDateEdit data_fim_inv{this, "Data do inventário", "", {.colunas = 2}};
    TCheckBox chkZerados{this, "Incluir Estoques Zerados"};
    TDBGrid ListaErro{this,
        {{.titulo = "", .sinais = [](const Linha& linha) { return std::vector{sinalDa(linha)}; }}, {"Andamento", "TEXTO"}}, {.linhas = 12}};
    TBotao BtnGerar{this, "&Gerar", "", [this] { gera(); }, {.principal = true}};
    TSair BtnSair{this};

    Tabela lista;
    bool gerando = false, Errogeracao = false;

    explicit TfrmSped(Arquivo qual) : arquivo(qual) {
        Data_Fim.terminaOPeriodoDe(Data_INI);
        data_fim_inv.terminaOPeriodoDe(data_ini_inv);
        ListaErro.corDoTexto = [](const Linha& linha) {
            return sinalDa(linha) == Icone::Alerta || sinalDa(linha) == Icone::Cruz ? vermelho : tinta;
        };
    }

    void abre(const Linha&) override { AdicionaItem("Aguardando Geração", Icone::Espera); }

    void acerta() override {
        // The branch option belongs to Pis Cofins and the inventory fields to the Fiscal file. The
        // choice of zero stocks shows only once an inventory is ticked.
        CheckMatrizFilial.mostra(arquivo == Contribuicoes);
        for (Campo* campo : std::vector<Campo*>{&chkInventario, &data_ini_inv, &data_fim_inv}) campo->mostra(arquivo == Fiscal);
        chkZerados.mostra(bool(chkInventario));
        BtnGerar.libera(!gerando);
    }

    // Touches only lista and no control, which is why the worker may call it. simplified() folds
    // line breaks, so a report stays on one row.
    void anota(const QString& texto, Icone sinal) { lista.acrescenta({{"SINAL", int(sinal)}, {"TEXTO", texto.simplified()}}); }

    void mostraLista() {
        ListaErro.carrega(lista);
        ListaErro.vaiPara(lista.tamanho() - 1);
    }

    // Adds a row and redraws at once, so it is for the window's thread; the worker uses anota
    // instead.
    void AdicionaItem(const QString& texto, Icone sinal) {
        anota(texto, sinal);
        mostraLista();
    }

    void gera() {
        confereCampos();
        exige(!Data_INI.vazio(), "Informe a data inicial das informações contidas no arquivo!", Data_INI);
        exige(!Data_Fim.vazio(), "Informe a data final das informações contidas no arquivo!", Data_Fim);
        // Only the inventory's final date is required. GeraInventario copes with an empty initial
        // one.
        exige(!chkInventario || !data_fim_inv.vazio(), "Informe a data do inventário", data_fim_inv);
        gerando = true;
        // Clears the flag on every way out, exceptions included; otherwise a failed run would
        // leave the button disabled.
        const auto libera = qScopeGuard([this] { gerando = false; });
        acertaTudo();
        // Cleared only after the checks above, so a refused request leaves the former list on the
        // screen.
        lista.limpa();
        Errogeracao = false;

        if (chkInventario) GeraInventario();
        const QString destino = nomeDoArquivo();
        try {
            GeraSped(destino);
        } catch (const std::exception&) {
            // The list gets its closing line, and the exception goes on to the caller, past the
            // success line and the message below.
            AdicionaItem("O arquivo não foi gerado.", Icone::Cruz);
            throw;
        }
        AdicionaItem(Errogeracao ? "Sped Gerado com erros!" : "Sped gerado com sucesso!", Errogeracao ? Icone::Cruz : Icone::Visto);
        ListaErro.posiciona({{"SINAL", int(Icone::Alerta)}});  // the first error may stand hundreds of lines above
        informa("Arquivo gerado em : \n" + destino, titulo);
    }

    QString nomeDoArquivo() const {
        const QString dia = Data_INI.data().toString("ddMMyyyy");
        // Company 2 with a start on 1 November 2026 gives 2SPEDFiscal_01112026.txt: the company is
        // part of the name, so companies don't collide.
        if (arquivo == Fiscal) return caminho(QString("SPED_Fiscal\\%1SPEDFiscal_%2.txt").arg(sessao().iEmp).arg(dia));
        const QString nome = caminho("C:\\Bravimar\\SPEDPisCofins\\PIS_COFINS_" + dia);
        // The plain name holds only the date. If a file of another CNPJ already has it, company 2
        // writes PIS_COFINS_01112026_2.txt; its own earlier file is written over.
        return deOutraEmpresa(nome + ".txt") ? QString("%1_%2.txt").arg(nome).arg(sessao().iEmp) : nome + ".txt";
    }

    void GeraInventario() {
        // Dropped before the attempt: after a failure, later files get no inventory rather than
        // the former one.
        ultimoInventario.reset();
        AdicionaItem("Gerando inventário", Icone::Pasta);
        livros::InventarioGerado novo{0, sessao().iEmp, data_fim_inv.data()};
        // Without an initial date the inventory starts on its own final day.
        const Valor desde = data_ini_inv.vazio() ? novo.data : data_ini_inv.data(), comZerados = chkZerados ? "S" : "N";
        try {
            aguarda([&] {
                // Both procedures share one transaction: the first gives the code under which the
                // second fills the inventory, and neither should stand without the other.
                escreve([&](Transacao& t) {
                    novo.codigo = t.procedimento("SP_INSERT_INVENTARIO", {novo.data, novo.empresa})["CODIGO"].inteiro();
                    t.procedimento("SP_GERA_INVENTARIO", {novo.empresa, desde, novo.data, novo.codigo, comZerados});
                });
            });
        } catch (const std::exception&) {
            AdicionaItem("Erro ao gravar inventário!", Icone::Cruz);
            throw;
        }
        // Kept only now that the transaction has gone through, so the code refers to an inventory
        // that exists.
        ultimoInventario = novo;
        anota(QString("Código Inventário : %1").arg(novo.codigo), Icone::Documento);
        anota("Processando...", Icone::Documento);
        AdicionaItem("Inventário Concluido!", Icone::Prancheta);
    }

    // The worker fills the list, and the window shows it a few times a second. The NFC-e take turns in one line.
    void GeraSped(const QString& destino) {
        QElapsedTimer desdeQueMostrou;
        desdeQueMostrou.start();
        const QPointer<TfrmSped> tela(this);
        Andamento anterior = Andamento::Etapa;
        const auto relata = [&](Andamento tipo, const QString& texto) {
            // Two NFC-e reports in a row share a line: the second removes the first before adding
            // itself. Any other kind in between ends this, so rows of other kinds are not removed.
            if (std::exchange(anterior, tipo) == Andamento::NFCe && tipo == Andamento::NFCe) lista.remove(lista.tamanho() - 1);
            anota(texto, sinalDe(tipo));
            if (sinalDe(tipo) == Icone::Alerta) Errogeracao = true;
            // Redraws are at least 200 ms apart. Rows skipped here still appear, since gera ends
            // with AdicionaItem, which shows the whole list.
            if (!desdeQueMostrou.hasExpired(200)) return;
            // The window reads lista here while the worker is the one that fills it, so the worker
            // must not go on before mostraLista is done.
            naTela(tela, [this] { mostraLista(); });
            desdeQueMostrou.restart();
        };
        // The controls are read here, before the worker starts, because Qt allows widgets to be
        // used only in the window's thread.
        const livros::PedidoDeSped pedido{sessao().iEmp, Data_INI.data(), Data_Fim.data(), destino, relata};
        const bool comAsFiliais = bool(CheckMatrizFilial);
        aguarda([&] {
            // The inventory goes only to the Fiscal file. It may be empty, or come from an earlier
            // run or window.
            if (arquivo == Fiscal)
                livros::geraEFD(*sessao().banco, pedido, ultimoInventario);
            else
                livros::geraEFDContribuicoes(*sessao().banco, pedido, comAsFiliais);
        });
    }
};

// The two registered names open the same class and differ only in the Arquivo they pass.
Tela telas[] = {{"TfrmSpedFiscal", [] { return new TfrmSped(TfrmSped::Fiscal); }},
    {"TfrmSpedPis", [] { return new TfrmSped(TfrmSped::Contribuicoes); }}};

}  // namespace
