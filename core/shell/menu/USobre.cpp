#include "core/forms/telas.h"
#include "core/shell/login/painel_da_marca.h"
#include "platform/base/diario.h"

static const QString versaoDoSistema = "7.10";  // the table VERSAO numbers the database

struct TFrmSobre : TForm {
    Janela janela{this, "Bravimar - Gestão empresarial", 4};
    Controle<PainelDaMarca> Marca{this, {.colunas = 0, .altura = 120, .semMargem = true}};
    TRotulo Recursos{this, "NFe 4.0 - NFCe 4.0 - PDV - Sintegra\nTEF( Discado e Dedicado ) - Boletos",
        {.colunas = 0, .grupo = "Sistema de Automação Comercial Inteligente"}};
    TRotulo Versoes{this, "Versão do sistema " + versaoDoSistema + "\nRelease do sistema\nVersão da base de dados ",
        {.colunas = 0, .grupo = "Versões"}};
    TSair BtnSair{this};

    TFrmSobre() { Marca->nome = "Bravimar " + versaoDoSistema; }

    void abre(const Linha&) override {
        try {
            const Linha versao =
                leLinha("SELECT FIRST 1 S.VERSION, V.NUM_RELEASE FROM SP_VERSION S CROSS JOIN VERSAO V ORDER BY V.IDVERSAO DESC");
            const QString banco = versao["VERSION"].texto();
            Versoes.escreve(QString("Versão do sistema: %1\nRelease do sistema: %2\nVersão do Banco: %3.%4.%5")
                                .arg(versaoDoSistema, versao["NUM_RELEASE"].texto(), banco.mid(0, 1), banco.mid(1, 1), banco.mid(2, 1)));
        } catch (const ErroBanco& erro) {
            anota(erro.texto());  // the rest of the box needs no database
        }
    }
};

static Tela tela = Tela::de<TFrmSobre>();
