/*
 * Collects the choices for a Sintegra file and has livros::geraSintegra write it on a worker
 * thread. gera checks the fields, builds the request and asks for the file name; comeca starts the
 * worker and terminou ends the run in the window. Step texts go through Andamento to the progress
 * field, while warnings and observations reach mostraRelato by way of naTela. emCurso ties it
 * together: it is set while a run is under way, keeps OK disabled and lets fecha ask for a stop.
 */
#include <QFileDialog>
#include <QPlainTextEdit>
#include <QProcess>

#include "core/forms/conferencias.h"
#include "core/forms/filtros.h"
#include "core/forms/telas.h"
#include "core/tax/tax-movement/geracao_do_sintegra.h"
#include "core/tax/tax-movement/movimento.h"
#include "platform/base/caminhos.h"
#include "platform/base/diario.h"
#include "platform/base/lista_threads.h"
#include "platform/base/tarefas.h"
#include "platform/files/programas.h"

using livros::RelatoDoSintegra;

namespace {

// A check box that carries its record type, so gera can collect the ticked ones in a loop. A
// further record needs just one more member of this type.
struct TRegistro : TCheckBox {
    const QString tipo;
    TRegistro(Lugar* lugar, const QString& qual, const QString& conteudo, const QString& grupo = {})
        : TCheckBox(lugar, "Registro " + qual + " [" + conteudo + ']', "", {.inicial = "S", .colunas = 4, .grupo = grupo}), tipo(qual) {}
};

struct TFrmSintegra : TForm {
    Janela janela{this, "Gera Arquivo Sintegra", 8};
    TPeriodo Periodo{this, "Período", ""};
    TComboBox ComboNatureza{this, "Identificação da Natureza das Operações Informadas", "",
        {{"[1] Interestaduais somente operações c/sub. tributária", "1"}, {"[2] Interestaduais - operações com ou sem sub.tributária", "2"},
            {"[3] Totalidade das operações do informantes", "3"}},
        {.inicial = "3", .colunas = 4, .novaLinha = true}};
    TComboBox ComboFinalidade{this, "Finalidades da Apresentação do Arquivo Magnético", "",
        {{"[1] Normal", "1"}, {"[2] Retificação total de arquivo", "2"}, {"[3] Retificação aditiva de arquivo", "3"},
            {"[5] Desfazimento", "5"}},
        {.colunas = 4}};
    TRegistro Check50{this, "50", "Nota Fiscal Entradas/Saídas", "Registros"};
    TRegistro Check54{this, "54", "Itens de Mercadorias - Nota Fiscal"};
    TRegistro Check60M{this, "60M", "Mestre - ECF"};
    TRegistro Check60A{this, "60A", "Analítico - ECF"};
    TRegistro Check60D{this, "60D", "Resumo Diário - ECF"};
    TRegistro Check60I{this, "60I", "Itens de Mercadorias - ECF"};
    TRegistro Check60R{this, "60R", "Resumo Mensal - ECF"};
    TRegistro Check61{this, "61", "Nota Fiscal de Venda a Consumidor Mod.2"};
    TRegistro Check61R{this, "61R", "Resumo Mensal Nota Fiscal Mod.2"};
    TRegistro Check70{this, "70", "Conhecimento de Frete"};
    TRegistro Check74{this, "74", "Registro de Inventário"};
    TRegistro Check75{this, "75", "Cadastro dos Produtos"};
    TCheckBox chkcanc{this, "Incluir Cancelados", "", {.inicial = "S", .colunas = 4}};
    TEdit EdtRegistro{this, "Andamento", "", {.soLeitura = true, .colunas = 8, .novaLinha = true}};
    TMemo Memo{this, "Observações", "", {.soLeitura = true, .linhas = 3}};
    TBotao BtnOK2{this, "&OK", "", [this] { gera(); }, {.principal = true}};
    TBotao Button1{this, "Validador Sintegra", "", [this] { abreValidador(); }};
    TSair BtnSair{this};

    QString sCaminhoValidador;
    // Set by comeca and emptied by terminou; null means that no run is under way.
    std::shared_ptr<Andamento> emCurso;

    void abre(const Linha&) override {
        sCaminhoValidador =
            leValor("SELECT CAMINHO_VALIDADOR_SINTEGRA FROM EMPRESA WHERE COD_EMP = :E", {{"E", sessao().iEmp}}).texto().trimmed();
    }

    // A second run would replace emCurso, the handle through which fecha stops the first.
    void acerta() override { BtnOK2.libera(!emCurso); }

    void fecha() override {
        // This only asks. The worker ends at its own pace, and terminou then says nothing.
        if (emCurso) emCurso->pedeParada();
    }

    void gera() {
        confereCampos();
        Memo.limpa();
        livros::PedidoDeSintegra pedido{sessao().iEmp, Periodo.inicio.data(), Periodo.fim.data(), {}, {}, {}, ComboNatureza.texto(),
            ComboFinalidade.texto(), bool(chkcanc)};
        exigeDatasEmOrdem(pedido.inicio, pedido.fim, Periodo.fim);
        for (const TRegistro* registro : membros<TRegistro>())
            if (*registro) pedido.registros << registro->tipo;
        // Looked up before the file dialog, so a missing inventory stops the user before a name is
        // chosen. With 74 unticked no inventory is needed.
        if (Check74) pedido.inventario = inventarioDoUltimoDia();
        pedido.arquivo = QFileDialog::getSaveFileName(this, "Salvar Arquivo Sintegra", caminho("sintegra.txt"));
        // An empty name means the dialog was cancelled: nothing starts, and a file already there
        // is not touched.
        if (!pedido.arquivo.isEmpty()) comeca(pedido);
    }

    int inventarioDoUltimoDia() {
        // MAX gives a row even when no inventory matches, with a null in it, which then fails the
        // check for codigo > 0. With several inventories on the last day, the highest code is
        // taken.
        int codigo = 0;
        comErro("erro ao buscar o código do inventário", [&] {
            codigo = leValor("SELECT MAX(COD_INVENTARIO) FROM INVENTARIO_ESTOQUE WHERE DATA_INVENTARIO = :DIA AND COD_EMP = :E",
                {{"DIA", Periodo.fim.data()}, {"E", sessao().iEmp}})
                         .inteiro();
        });
        // A period that starts after today gets an extra first line, since a mistyped year would
        // explain the missing inventory better than the inventory itself.
        const QString aviso = Periodo.inicio.data() > QDate::currentDate() ? QString(livros::periodoPorComecar) + '\n' : "";
        exige(codigo > 0, aviso + "Não existe Inventário Gerando no dia " + Periodo.fim.texto());
        return codigo;
    }

    // The worker has its own connection and its own copy of the choices: it may outlive the window by a moment.
    void comeca(livros::PedidoDeSintegra pedido) {
        // The connection data is taken here, in the window's thread. The QPointer turns null once
        // the window is destroyed, and mutable lets the worker set relata on its own copy of the
        // request.
        const auto executa = [pedido, conexao = sessao().banco->conexao(), tela = QPointer(this)](Andamento& andamento) mutable {
            pedido.relata = [&](RelatoDoSintegra tipo, const QString& texto) {
                // After a stop request, warnings and observations are dropped instead of being
                // sent to a closing window. The inner lambda holds tipo and texto by reference, so
                // it depends on naTela waiting until it has run.
                if (tipo == RelatoDoSintegra::Passo)
                    andamento.informa({texto});
                else if (!andamento.paradaPedida())
                    naTela(tela, [&] { tela->mostraRelato(tipo, texto); });
            };
            Banco proprio(conexao);
            livros::geraSintegra(proprio, pedido);
        };
        // The last callback gets the error text, which is empty when the file was written.
        emCurso = ListaThreads().Start(this, {executa, [this](const Progresso& progresso) { EdtRegistro = progresso.texto; },
                                                 [this](const QString& erro) { terminou(erro); }});
    }

    void mostraRelato(RelatoDoSintegra tipo, const QString& texto) {
        // Aviso opens a message at once; the other kinds gather as lines in Memo.
        if (tipo == RelatoDoSintegra::Aviso) return informa(texto);
        // There may be thousands: the text is not set anew for each.
        const QSignalBlocker doPrograma(Memo.controle());
        static_cast<QPlainTextEdit*>(Memo.controle())->appendPlainText(texto);
    }

    void terminou(const QString& erro) {
        // emCurso is emptied before the test, so a stopped run also gives the window back its idle
        // state. Without the early return, closing the window would still bring up a message.
        if (std::exchange(emCurso, {})->paradaPedida()) return;
        static_cast<QPlainTextEdit*>(Memo.controle())->moveCursor(QTextCursor::Start);  // what the whole file lacks stands first
        acao([&] {
            if (!erro.isEmpty()) throw Erro("O arquivo não foi gerado.\n" + erro);
            informa("Arquivo Criado com Êxito");
        });
    }

    // The setting is a command line, or a path with blanks as the company's form stores it. A wrong one only leaves a line in the log.
    void abreValidador() {
        if (sCaminhoValidador.isEmpty()) return;
        // An existing file is taken whole, so blanks in its path don't split it. Otherwise
        // "val.exe /x" becomes the program val.exe with the argument /x.
        const QStringList comando =
            existeArquivo(sCaminhoValidador) ? QStringList{sCaminhoValidador} : QProcess::splitCommand(sCaminhoValidador);
        try {
            iniciaPrograma(comando.value(0), comando.mid(1));
        } catch (const Erro& erro) {
            anota("Validador Sintegra: " + erro.texto());
        }
    }
};

Tela telas[] = {Tela::de<TFrmSintegra>()};

}  // namespace
