#pragma once

#include "core/forms/ficha.h"

// A head and one `Detalhe`, whose items move the stock. They are free only after the head was saved in this showing.
class TFrmDocumentoDeEstoque : public TFrmCadastroNovo {
protected:
    // A document that has these is open from the save of its head until it is finished or deleted. An empty text refuses nothing.
    struct RecusasDeAberto {
        QString novo = {}, cancelar = {}, sair = {};
    };
    RecusasDeAberto recusas_;
    bool aberto_ = false;

    bool itensLivres() const { return gravadoAqui() && modo == G; }

    void abre(const Linha& valores) override;
    void acertaBase() override;
    void limpo() override { aberto_ = false; }
    void alterando() override { itens().novoItem(); }  // a half-typed item would hold the keyboard in a locked field
    void gravado() override { aberto_ = !recusas_.sair.isEmpty(); }
    void deixa(char porque) override;
    bool confirmaExclusao() override { return pergunta(op_.confirma, "Atenção", Resposta::Nao); }

private:
    Detalhe& itens() const { return *membros<Detalhe>().front(); }
};
