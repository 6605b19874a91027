#include "core/forms/ficha.h"
#include "core/routines/rotinas_de_busca.h"
#include "pagina_da_nota.h"
#include "pagina_de_padroes.h"
#include "pagina_do_restaurante.h"
#include "paginas_de_controle.h"
#include "paginas_de_venda.h"
#include "platform/base/ini.h"
#include "platform/pages/imprimivel.h"
#include "regras_da_administracao.h"

namespace {
constexpr char secaoLocal[] = "ConfiguracaoLocal", chaveDaImpressora[] = "IMPRESSORA_REL";
}

// The current company's row of PARAMETROS. The point of sale's configurator writes to it too, so only what changed here is stored.
struct TFrmConfiguracoes : TForm {
    Ficha ficha{"PARAMETROS"};
    Ficha* fichaDoLugar() override { return &ficha; }

    Janela janela{this, "Configurações", 12};
    PaginaVendasCaixa VendasCaixa{this};
    PaginaContasReceber ContasReceber{this};
    PaginaComprovantes Comprovantes{this};
    PaginaEstoque Estoque{this};
    PaginaContasCorrente ContasCorrente{this};
    PaginaNotaFiscal NotaFiscal{this};
    PaginaBoleto Boleto{this};
    PaginaPadroes Padroes{this};
    PaginaRestaurante Restaurante{this};

    // Mail and NFC-e are set up elsewhere. Their secrets stand here, hidden, so that a save protects those still in the clear.
    Pagina Ocultos{this, "Email / NFC-e"};
    TSegredo EdtSenhaSmtp{&Ocultos, "Senha", "SENHA_SMTP", TSegredo::Cifrado};
    TSegredo EdtToken{&Ocultos, "Token", "NFCE_TOKEN", TSegredo::Cifrado};

    TBotao BtnOK{this, "&OK", "", [this] { grava(); }, {.principal = true}};
    TSair BtnCancelar{this, "&Cancelar"};

    TFrmConfiguracoes() {
        Ocultos.mostra(false);
        aparaTextosAoSair(*this);
    }

    void acerta() override {
        for (PaginaDeParametros* pagina : membros<PaginaDeParametros>()) pagina->acerta();
    }

    void abre(const Linha&) override {
        listaImpressoras();
        ficha.le({{"COD_EMP", sessao().iEmp}});
        mostraComoValem();
        if (const TCodigo& prazo = Padroes.EdtCodTVPrazo; !prazo.vazio() && prazo.linha().vazia()) informa("Tipo de Venda não Cadastrado");
    }

    void listaImpressoras() {
        const QStringList instaladas = impressorasInstaladas();
        TComboBox::Itens itens{{"(nenhuma)", ""}};
        for (const QString& nome : instaladas) itens.push_back({nome});
        Padroes.ComboImpressora.itens(itens);
        Padroes.ComboImpressora.escolhe(int(instaladas.indexOf(LeIni(iniDaEstacao, secaoLocal, chaveDaImpressora))) + 1);
    }

    // Whoever reads the row takes an unknown choice or a missing number as the field's initial value.
    void mostraComoValem() {
        for (TComboBox* escolha : membros<TComboBox>())
            if (escolha->indice() < 0 && !dynamic_cast<TCor*>(escolha)) escolha->limpa();
        for (TAlignEdit* numero : membros<TAlignEdit>())
            if (numero->vazio()) numero->limpa();
        if (!ficha.insere) Restaurante.EdtLimite = consumoPadrao();
    }

    void grava() {
        GravaIni(iniDaEstacao, secaoLocal, chaveDaImpressora, Padroes.ComboImpressora.texto());
        comErro("Erro ao gravar as Configurações: ", [this] {
            ficha.confere();
            if (ficha.insere) {  // another station may have made the row meanwhile
                ficha.lida = parametrosDaEmpresa();
                ficha.insere = ficha.lida.vazia();
            }
            const Linha daLinhaNova{{"SMTP_CONEXAO_SEGURA", "0"}, {"TIPO_ENVIO_EMAIL", 0}, {"NFCE_AMBIENTE", 0}, {"NFCE_TIPO_FRENTE", 0}};
            const Linha comoMostrado{{"REST_CONSUMOPADRAO", Restaurante.EdtLimite.quantia()}};  // a missing one too, typed over or not
            ficha.salva(ficha.insere ? daLinhaNova : comoMostrado,
                [this](Transacao& t) { Restaurante.confereServico(t, ficha.lida["REST_SERVICO"]); });
        });
        devolve(ficha.chave());
    }
};

static Tela tela = Tela::de<TFrmConfiguracoes>();
