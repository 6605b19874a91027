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

    Linha confirma() override {
        produtos.exigeAlgum();
        const Promocao promocao = campos.conferida();
        exige(pergunta("Confirma a Promoção?", "Promoção"));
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
