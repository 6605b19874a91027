#include "carga_da_balanca.h"
#include "core/forms/ficha.h"
#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "platform/base/tarefas.h"

namespace {

TComboBox::Itens modelos() {
    TComboBox::Itens itens;
    for (const QString& nome : modelosDeBalanca()) itens.push_back({nome});
    return itens;
}

struct TFrmGeraBalanca : TForm {
    Janela janela{this, "Gera Arquivos Balança"};
    TComboBox ComboBalanca{this, "Modelo Balança", "MODELO", modelos(), {.inicial = "Filizola", .colunas = 2}};
    TCaminho EdtPasta{this, "Diretório da Balança", "PASTA", TCaminho::pasta};
    TBotao BtnOK{this, "&OK", "", [this] { gera(); }, {.principal = true}};
    TSair BtnSair{this};

    void abre(const Linha&) override { EdtPasta = LeIni(iniDaEstacao, "configuracaolocal", "caminhobalanca"); }
    void fecha() override {
        acao([this] { GravaIni(iniDaEstacao, "configuracaolocal", "caminhobalanca", EdtPasta.texto()); });  // closes even if that fails
    }

    void gera() {
        constexpr int linhasPorMensagem = 15;
        exige(ComboBalanca.indice() >= 0, "Selecione o tipo de balança", ComboBalanca);
        exige(!EdtPasta.vazio(), "Informe o diretório da balança", EdtPasta);
        const bool porBarras = leValor("SELECT TIPO_CARGA_BALANCA FROM EMPRESA WHERE COD_EMP = :CODEMP").inteiro() == 1;
        const QString modelo = ComboBalanca.texto(), pasta = EdtPasta.texto().trimmed();
        CargaDaBalanca carga;
        QString semSetor;
        aguarda([&] {
            Transacao t(*sessao().banco, Transacao::SoLeitura);
            carga = cargaDaBalanca(modelo, produtosDaBalanca(t), porBarras);
            semSetor = avisoDosSemSetor(t);
            for (const QString& nome : carga.arquivos.keys()) gravaArquivo(pasta + '/' + nome, carga.arquivos[nome]);
        });
        for (int i = 0; i < carga.recusados.size(); i += linhasPorMensagem) informa(carga.recusados.mid(i, linhasPorMensagem).join('\n'));
        const QString resultado = carga.arquivos.isEmpty() ? "Nenhum arquivo gravado" : "processo concluido";
        informa(semSetor.isEmpty() ? resultado : resultado + '\n' + semSetor);
    }
};

Tela tela = Tela::de<TFrmGeraBalanca>();

}  // namespace
