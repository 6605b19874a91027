#pragma once

#include "itens_do_documento.h"

namespace pos {

// The window in which a document is written: the head, then the items one by one, then F5, which begins the next.
class TFrmDocumentoDoCaixa : public TForm {
    // Where a kind of document puts the head's fields of its own.
    struct Grupo : Peca, Lugar {
        explicit Grupo(TForm* form) : Peca(form), Lugar(form, form) {}
        void coloca(Folha& folha) override { colocaPecas(folha); }
    };

public:
    explicit TFrmDocumentoDoCaixa(const Documento& documento);

    const Documento& documento;
    Ficha ficha{documento.tabela};
    Janela janela{this, documento.textos.titulo, 12};
    TBotao BtnGravar{this, "Salvar", "F6", [this] { gravaCabecalho(); }, {.principal = true, .dica = "Salvar Registro (F6)"}};
    TBotao BtnAlterar{this, "Alterar", "F8", [this] { alteraCabecalho(); }, {.desiste = true, .dica = "Alterar Registro (F8)"}};
    TBotao BtnFechar{this, documento.textos.fechar, "F5", [this] { fechaDocumento(); }, {.desiste = true}};
    TBotao BtnSair{this, "Sair", "Esc", [this] { reject(); }, {.desiste = true, .dica = "Sair [ESC]"}};
    TBotao BtnPreco{this, "Consultar Preço", "Ctrl+P",
        [this] {
            Tela::executa(Itens.EdtCodPro.consulta(), {{"VER", "S"}});
        },
        {.desiste = true, .soTecla = true}};
    TBotao BtnJuntar{this, documento.textos.juntar, "F9", [this] { pedeJuncao(); }, {.desiste = true, .soTecla = true}};
    TBotao BtnMenuFiscal{this, "Menu Fiscal", "F10", "TFrmMenuFiscal", {}, {.desiste = true, .soTecla = true}};

    TDateEdit EdtData{
        this, "Data", documento.data, {.falta = "Data Inválida", .inicial = QDate::currentDate(), .soLeitura = !documento.ehVenda}};
    TEdit EdtSequencia{this, documento.ehVenda ? "Código" : "Sequencia", "", {.soLeitura = true, .colunas = documento.ehVenda ? 1 : 2}};
    Grupo Proprios{this};
    TCodigo EdtCodCli{this, "Cliente", "COD_CLI", "TFrmConsCliDocumento", {.obrigatorio = true, .colunas = 4, .novaLinha = true}};
    TCodigo EdtCodVend{this, "Vendedor", documento.deOficina ? "" : "COD_VEND", "TFrmConsVend", {.obrigatorio = true, .colunas = 4}};
    TCodigo EdtCodTPV{this, "Tipo de Venda", "COD_TPV", "TFrmConsTipoVenda", {.obrigatorio = true, .colunas = 4, .naoCadastrado = semTipo}};

    ItensDoDocumento Itens{this, documento};
    TFigura EdtTotalBruto{this, documento.deOficina ? "Total Produtos:" : "Total Bruto:"}, EdtTotalServicos{this, "Total Serviços:"};
    TFigura EdtTotalDesconto{this, documento.deOficina ? "Desconto:" : "Desconto Item:"};
    TFigura EdtTotalLiquido{this, documento.deOficina ? "Total Geral:" : "Total Líquido:", TFigura::Escura};

    int codigo() const { return ficha.lida[documento.chave].inteiro(); }  // 0 until the head is saved
    TotaisDoDocumento totais() const { return TotaisDoDocumento(Itens.DBGrid.linhas()); }

    Ficha* fichaDoLugar() override { return &ficha; }
    bool editavel() const override { return noCabecalho_; }
    void demonstra() override;

protected:
    virtual int insere(Transacao& t) = 0;  // the head; gives its code
    virtual bool encerra() = 0;            // F5 on one that has items; false leaves it on the screen
    virtual void junta() {}                // F9, once the head is saved
    virtual std::vector<Campo*> codigosExigidos() { return {&EdtCodCli, &EdtCodVend, &EdtCodTPV}; }

    // Asks for the other document until `absorve` takes it, which is false when there is none.
    struct Juncao {
        QString rotulo, falta, naoAchado;
        std::function<bool(const QString& digitado)> absorve;
    };
    void perguntaQualJuntar(const Juncao& juncao);
    qint64 numeroDeOutro(const QString& digitado, const QString& recusa) const;  // refuses its own, and what is no number

    void mostraGravado(int codigo);
    bool emAberto();

    void abre(const Linha&) override { novoDocumento(); }
    void acertaBase() override;
    void amanhece(QDate ontem) override { ficha.amanhece(ontem); }
    void fecha() override;

private:
    static constexpr char semTipo[] = "Tipo de Venda não Cadastrado";

    int tabelaDePreco() const;  // of the stored head
    void novoDocumento();
    void confereCliente();
    void saiDoTipoDeVenda();
    void gravaCabecalho();
    void alteraCabecalho();
    void pedeJuncao();
    void fechaDocumento();

    bool noCabecalho_ = true;
    bool avisouDosPrecos_ = false;  // when the head was saved last
};

Linha exemploDoCaixa();

}  // namespace pos
