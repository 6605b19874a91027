#include <ranges>

#include "campos_da_promocao.h"
#include "core/forms/ficha.h"
#include "platform/base/datas.h"
#include "platform/base/ini.h"
#include "platform/base/tarefas.h"
#include "selecao_de_produtos.h"

namespace {

constexpr char arquivo[] = "configlocal.ini", secao[] = "ConfiguracaoLocal";

QDate dataGuardada(const QString& chave) { return QDate::fromString(LeIni(arquivo, secao, chave), "dd/MM/yyyy"); }

}  // namespace

// One promotion for each of the given PRODUTOS, or for none of them.
struct TFrmAuxPromocao : TFrmDialogo {
    Janela janela{this, "Promoção"};
    CamposDaPromocao campos{this, "Empresa", "Pr.Promocional"};

    SelecaoDeProdutos produtos;

    void abre(const Linha& valores) override {
        exigeDireito("C031", 'I');
        produtos = SelecaoDeProdutos(valores);
        anuncia(produtos.resumo());
        campos.inicio = dataGuardada("InicioPromocao");
        campos.termino = dataGuardada("FinalPromocao");
        campos.tipo.focaliza();
    }

    void exigeConfirmacao(const Promocao& promocao) const {
        QStringList linhas;
        Resposta preferida = Resposta::Sim;
        for (const int codigo : produtos.codigos() | std::views::take(5)) {
            const Linha produto = leLinha("SELECT NOME_PRO, VALOR_PRO, PRECO_CUSTO FROM PRODUTO WHERE COD_PRO = :P", {{"P", codigo}});
            exige(!produto.vazia(), "Produto não Cadastrado");
            linhas << QString("%1: de R$ %2 por R$ %3")
                          .arg(produto["NOME_PRO"].texto(), produto["VALOR_PRO"].moeda().formata(), promocao.preco.formata());
            if (!promocao.avisoDoCusto(produto["PRECO_CUSTO"].moeda()).isEmpty()) preferida = Resposta::Nao;
        }
        const auto outros = std::ssize(produtos.codigos()) - linhas.size();
        if (outros > 0) linhas << "e mais " + QString::number(outros);
        linhas << confirmaAPromocao;
        exige(pergunta(linhas.join('\n'), "Promoção", preferida));
    }

    Linha confirma() override {
        produtos.exigeAlgum();
        const Promocao promocao = campos.conferida();
        exigeConfirmacao(promocao);
        aguarda([&] { escreve([&](Transacao& t) { promocao.incluiEmTodos(t, produtos.codigos()); }); });
        // The promotions are stored: a settings file that cannot be written must not invite a second "OK".
        acao([&] {
            GravaIni(arquivo, secao, "InicioPromocao", formataData(promocao.inicio));
            GravaIni(arquivo, secao, "FinalPromocao", formataData(promocao.termino));
        });
        return ficha.valores();
    }
};

static Tela tela = Tela::de<TFrmAuxPromocao>().exemplo([] { return Linha{{"PRODUTOS", "1,2"}}; });
