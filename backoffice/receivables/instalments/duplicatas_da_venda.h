#pragma once

#include "core/forms/ficha.h"

namespace receber {

// What tells a customer's instalments from those of a card.
struct TitulosDaVenda {
    QString tabela;
    QByteArrayList chave;
    QByteArray colunaDoDocumento;
    // The rows of :COD_VEN, with their key and PARCELA, EMISSAO, VENCIMENTO, VALOR, DOCUMENTO, CODIGO_DUPLICATA, DESCRICAO, COD_CLI.
    QString sql;
    QString tituloDaDescricao;
    QString numerador;  // the procedure that takes the key and gives the duplicate its number
    QString editor;     // the window that is opened with a row
    std::function<QString(const Linha& venda, const Linha& parcela, const Tabela& todas)> referencia;
};

// The members of a duplicates window: the sale's head, its instalments, their document numbers and their printing.
// The window calls acerta() from its own.
class DuplicatasDaVenda {
    TitulosDaVenda titulos_;
    Linha venda_;

public:
    DuplicatasDaVenda(Lugar* lugar, TitulosDaVenda titulos);

    TAlignEdit EdtCodVenda;
    TBotao BtnConfirma;
    TDateEdit EdtData;
    TCurrencyEdit EdtTotal;
    TEdit EdtCupom, EdtNota, EdtCliente, EdtTipoVenda;
    TDBGrid DBGrid;
    TBotao BtnTodas, BtnDocumento, BtnImprime, BtnAltera;

    const Linha& venda() const { return venda_; }  // the last one confirmed
    void carrega(int venda);
    void procura();
    void acerta();

private:
    void le(int venda);
    void rele() { le(venda_["COD_VEN"].inteiro()); }
    void pedeDocumento();
    void imprime();
    Linha chaveDe(const Linha& parcela) const;
};

// The number that a procedure gives, and stores, once. A failure is said here, and gives none.
std::optional<int> numeraDuplicata(TForm& janela, const QString& numerador, const Linha& chave);

}  // namespace receber
