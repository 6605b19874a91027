#pragma once

#include "core/tax/nfe-settings/responsavel_tecnico.h"
#include "fiscal/nfe-model/document/nfe_document.h"
#include "platform/base/valor.h"

namespace pos {

// A live line of the sale, with its product's tax data.
struct ItemDaNFCe {
    int COD_PRO = 0;
    Currency QUANT = 1, VALOR = {};
    Currency DESCONTO = {};  // negative for a surcharge
    QString CODIGO_BARRA_PRO = {}, DESC_CUPOM = {}, UNIDADE = {}, COD_NCM = {}, CEST = {}, ANP = {}, CFOP = {};
    QString CST = {};  // origin and CST, three digits
    QString CSOSN = {}, ORIG = {};
    Currency ALIQUOTA = {}, REDUCAO = {}, ALIQ_IBPT = {};
};

struct PagamentoDaNFCe {
    QString DESCRICAO;
    Currency VALOR;
    bool USA_TEF = false;
    QString TEF_BANDEIRA = {}, TEF_AUT = {};
};

struct PessoaDaNFCe {
    QString nome = {}, documento = {};
};

struct DadosDaNFCe {
    int serie = 0, numero = 0;
    QDateTime emissao;
    TFiscTipoAmbiente ambiente = taHomologacao;
    bool offline = false;
    bool reenvio = false;  // of a closed sale, whose only payment may have been stored too low

    Linha empresa;            // its EMPRESA row
    PessoaDaNFCe cliente;     // empty for the default client
    PessoaDaNFCe consumidor;  // as typed at the close
    std::vector<ItemDaNFCe> itens;
    std::vector<PagamentoDaNFCe> pagamentos;
    Currency desconto, taxaDeEntrega, troco;

    bool agrupaItens = false, truncar = false, reformaTributaria = false;
    QString CNPJCredenciadora;
    TResponsavelTecnico responsavel;
};

// The same data always give the same document, and so the same key. Fails on a tax code that does not exist, naming the product.
TNFe montaNFCe(const DadosDaNFCe& dados);

int codigoNumericoDaNFCe(int serie, int numero);  // cNF

// Whether two documents sell the same quantities of the same products for the same total.
bool mesmaVenda(const TNFe& uma, const TNFe& outra);

}  // namespace pos
