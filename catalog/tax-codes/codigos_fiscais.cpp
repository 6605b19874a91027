#include "codigos_fiscais.h"

namespace {

TComboBox::Itens lista(std::initializer_list<const char*> textos) {
    TComboBox::Itens itens;
    for (const QString texto : textos) itens.push_back({texto, texto.section(' ', 0, 0)});
    return itens;
}

}  // namespace

TComboBox::Itens origensDaMercadoria() {
    return lista({
        "0 - Nacional",
        "1 - Estrangeira Importada Direta",
        "2 - Estrangeira Adquirida no Mercado Interno",
        "3 - Nacional, Conteúdo de Importação acima de 40% e até 70%",
        "4 - Nacional, Produzida conforme Processos Produtivos Básicos",
        "5 - Nacional, Conteúdo de Importação de até 40%",
        "6 - Estrangeira Importada Direta, sem Similar Nacional (CAMEX)",
        "7 - Estrangeira Adquirida no Mercado Interno, sem Similar Nacional (CAMEX)",
        "8 - Nacional, Conteúdo de Importação acima de 70%",
    });
}

TComboBox::Itens cstsDoIcms() {
    return lista({
        "00 - Tributada integralmente",
        "10 - Tributada e com cobrança do ICMS por substituição tributária",
        "20 - Com redução de base de cálculo",
        "30 - Isenta ou não tributada e com cobrança do ICMS por substituição tributária",
        "40 - Isenta",
        "41 - Não tributada",
        "50 - Suspensão",
        "51 - Diferimento",
        "60 - ICMS cobrado anteriormente por substituição tributária",
        "70 - Com redução de base de cálculo e cobrança do ICMS por substituição tributária",
        "90 - Outras",
    });
}

TComboBox::Itens csosns() {
    return lista({
        "101 - Tributada pelo Simples Nacional com permissão de crédito",
        "102 - Tributada pelo Simples Nacional sem permissão de crédito",
        "103 - Isenção do ICMS no Simples Nacional para faixa de receita bruta",
        "201 - Tributada pelo S.N com permissão de crédito e com cob. do ICMS por ST",
        "202 - Tributada pelo S.N sem permissão de crédito e com cob. do ICMS por ST",
        "203 - Isenção do ICMS no S.N para faixa de receita bruta e com cob. do ICMS por ST",
        "300 - Imune",
        "400 - Não tributada pelo Simples Nacional",
        "500 - ICMS cob. anteriormente por ST (substituído) ou por antecipação",
        "900 - Outros",
    });
}

TComboBox::Itens cstsDoIpi() {
    return lista({
        "00 - Entrada com recuperação de crédito",
        "01 - Entrada tributada com alíquota zero",
        "02 - Entrada isenta",
        "03 - Entrada não-tributada",
        "04 - Entrada imune",
        "05 - Entrada com suspensão",
        "49 - Outras entradas",
        "50 - Saída tributada",
        "51 - Saída tributada com alíquota zero",
        "52 - Saída isenta",
        "53 - Saída não-tributada",
        "54 - Saída imune",
        "55 - Saída com suspensão",
        "99 - Outras Saídas",
    });
}

TComboBox::Itens cstsDoPisCofins() {
    return lista({
        "01 - Operação Tributável com Alíquota Básica",
        "02 - Operação Tributável com Alíquota Diferenciada",
        "03 - Operação Tributável com Alíquota por Unidade de Medida de Produto",
        "04 - Operação Tributável Monofásica - Revenda a Alíquota Zero",
        "05 - Operação Tributável por Substituição Tributária",
        "06 - Operação Tributável a Alíquota Zero",
        "07 - Operação Isenta da Contribuição",
        "08 - Operação sem Incidência da Contribuição",
        "09 - Operação com Suspensão da Contribuição",
        "49 - Outras Operações de Saída",
        "50 - Operação com Direito a Crédito - Vinculada Exclusivamente a Receita Tributada no Mercado Interno",
        "51 - Operação com Direito a Crédito - Vinculada Exclusivamente a Receita Não-Tributada no Mercado Interno",
        "52 - Operação com Direito a Crédito - Vinculada Exclusivamente a Receita de Exportação",
        "53 - Operação com Direito a Crédito - Vinculada a Receitas Tributadas e Não-Tributadas no Mercado Interno",
        "54 - Operação com Direito a Crédito - Vinculada a Receitas Tributadas no Mercado Interno e de Exportação",
        "55 - Operação com Direito a Crédito - Vinculada a Receitas Não-Tributadas no Mercado Interno e de Exportação",
        "56 - Operação com Direito a Crédito - Vinculada a Receitas Tributadas e Não-Tributadas no Mercado Interno e de Exportação",
        "60 - Crédito Presumido - Operação de Aquisição Vinculada Exclusivamente a Receita Tributada no Mercado Interno",
        "61 - Crédito Presumido - Operação de Aquisição Vinculada Exclusivamente a Receita Não-Tributada no Mercado Interno",
        "62 - Crédito Presumido - Operação de Aquisição Vinculada Exclusivamente a Receita de Exportação",
        "63 - Crédito Presumido - Operação de Aquisição Vinculada a Receitas Tributadas e Não-Tributadas no Mercado Interno",
        "64 - Crédito Presumido - Operação de Aquisição Vinculada a Receitas Tributadas no Mercado Interno e de Exportação",
        "65 - Crédito Presumido - Operação de Aquisição Vinculada a Receitas Não-Tributadas no Mercado Interno e de Exportação",
        "66 - Crédito Presumido - Operação de Aquisição Vinculada a Receitas Tributadas e Não-Tributadas no Mercado Interno e de "
        "Exportação",
        "67 - Crédito Presumido - Outras Operações",
        "70 - Operação de Aquisição sem Direito a Crédito",
        "71 - Operação de Aquisição com Isenção",
        "72 - Operação de Aquisição com Suspensão",
        "73 - Operação de Aquisição a Alíquota Zero",
        "74 - Operação de Aquisição sem Incidência da Contribuição",
        "75 - Operação de Aquisição por Substituição Tributária",
        "98 - Outras Operações de Entrada",
        "99 - Outras Operações",
    });
}
