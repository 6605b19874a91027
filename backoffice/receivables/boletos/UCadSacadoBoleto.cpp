#include "backoffice/receivables/boleto-format/bancos.h"
#include "cobranca.h"
#include "core/common/address/campos_de_pessoa.h"
#include "core/forms/ficha.h"
#include "platform/base/texto.h"

namespace {

Tabela bancos() {
    Tabela todos;
    for (const receber::BancoDeCobranca& banco : receber::bancosDeCobranca())
        todos.acrescenta({{"BANCO", comZeros(banco.numero, 3)}, {"NOME", banco.noCadastro.isEmpty() ? banco.nome : banco.noCadastro}});
    return todos;
}

struct TfrmBancosDeCobranca : TForm {
    Janela janela{this, "Bancos", 4};
    TDBGrid DBGrid{this, {{"Banco", "BANCO"}, {"Descrição", "NOME"}}, {.linhas = 14, .busca = "NOME"}};
    TBotao BtnOK{this, "&OK", "", [this] { devolve(DBGrid.atual()); }, {.principal = true}};
    TSair BtnSair{this};

    TfrmBancosDeCobranca() {
        DBGrid.aoEscolher = [this] { devolve(DBGrid.atual()); };
    }
    void abre(const Linha& atual) override {
        DBGrid.carrega(bancos());
        DBGrid.posiciona(atual);
    }
};

}  // namespace

struct TfrmCadSacadoBoleto : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Cedentes", "BOLETOS_SACADO", "C1025", {.erro = "Erro ao Gravar o Sacado", .colunas = 9}};

    Pagina Sacado{this, "Dados Sacado"};
    TAlignEdit COD{&Sacado, "Código", "COD"};
    TEdit EdtNome{&Sacado, "Razão Social", "SACADO_NOME", {.falta = "Digite a Razão Social", .colunas = 6}};
    TDocumento EdtCNPJ{&Sacado, "CNPJ", "SACADO_CNPJ"};
    TEdit EdtEnd{&Sacado, "Endereço", "SACADO_ENDERECO", {.tamanho = 50, .colunas = 5}};
    TEdit EdtNumero{&Sacado, "Número", "SACADO_NUMERO", {.tamanho = 10}};
    TEdit EdtBai{&Sacado, "Bairro", "SACADO_BAIRRO", {.tamanho = 30}};
    TEdit EdtCid{&Sacado, "Cidade", "SACADO_CIDADE", {.tamanho = 30, .colunas = 5}};
    TComboBox ComboEst{&Sacado, "Estado", "SACADO_UF", siglasDosEstados(), {.inicial = sessao().sUFEmpresa}};
    TMaskEdit EdtCep{&Sacado, "CEP", "99999-999", "SACADO_CEP", {.colunas = 3}};

    Pagina Cedente{this, "Dados Cedente"};
    TEdit edtBanco{&Cedente, "Banco", "", {.inicial = "001", .tamanho = 4, .colunas = 2}};
    TEdit edtDescricao{&Cedente, "Descrição", "", {.letras = Op::ComoDigitado, .soLeitura = true, .colunas = 4}};
    TEdit edtCedente{&Cedente, "Código Cedente", "CODIGO_CEDENTE", {.colunas = 3}};
    TEdit edtAgencia{&Cedente, "Agência", "AGENCIA", {.colunas = 1}};
    TEdit edtAgenciaDigito{&Cedente, "A. Digito", "AGENCIA_DIGITO"};
    TEdit edtConta{&Cedente, "Conta", "CONTA", {.colunas = 2}};
    TEdit edtContaDigito{&Cedente, "C. Digito", "CONTA_DIGITO"};
    TEdit edtConvenio{&Cedente, "Convenio", "CONVENIO", {.colunas = 3}};
    TEdit edtCarteira{&Cedente, "Carteira", "CARTEIRA", {.colunas = 1, .dica = "Carteira, ou carteira/variação"}};
    TEdit edtLocal{&Cedente, "Local de Pagamento", "MENSAGEM_PAGAMENTO", {.colunas = 9}};
    TEdit edtInstrucoes{&Cedente, "Instruções de pagamento", "INSTRUCOES_DE_PAGAMENTO", {.colunas = 9}};
    TCurrencyEdit edtMulta{&Cedente, "Multa por atrazo %", "MULTA_ATRASO", {.casas = 2, .colunas = 2, .semNegativo = true}};
    TCurrencyEdit edtoValorDia{&Cedente, "Valor por dia Atrazo", "VALOR_DIA_ATRASO", {.colunas = 2, .semNegativo = true}};
    TEdit edtEspecieDoc{&Cedente, "Espécie Doc.", "ESPECIE_DOC", {.colunas = 1, .dica = "DM, DS, NP ou RC"}};
    TEdit edtEspecieMoeda{&Cedente, "Espécie Moeda", "ESPECIE_MOEDA", {.colunas = 2}};
    TRadioGroup rgAceite{&Cedente, "Aceite", "ACEITE", {{"Sim", "S"}, {"Não", "N"}}, {.inicial = "S", .colunas = 2}};
    TAlignEdit edtNossoNumero{&Cedente, "Nosso Número", "NOSSO_NUMERO", {.colunas = 2, .dica = "O último usado"}};
    TAlignEdit edtDiasProtesto{&Cedente, "Dias Protesto", "DIAS_PROTESTO", {.tamanho = 3, .colunas = 2}};
    TAlignEdit edtRemessas{&Cedente, "Numero Remessa", "NUMERO_REMESSA", {.colunas = 2, .dica = "O último usado"}};
    TRadioGroup rgTipoImpressao{&Cedente, "Tipo de Impressao", "TIPO_IMPRESSAO",
        {{"Boleto Normal", 0}, {"Boleto Carne", 1}, {"Boleto Extrato", 2}}, {.inicial = 0, .colunas = 5, .novaLinha = true}};
    TRadioGroup rgLayout{
        &Cedente, "Layout Remessa", "TIPO_REMESSA", {{"CNAB 240", 0}, {"CNAB 400", 1}, {"Sem Remessa", 2}}, {.inicial = 0, .colunas = 4}};

    TfrmCadSacadoBoleto() {
        edtBanco.procuraCom("Bancos", [this] {
            const Linha escolhido = TfrmBancosDeCobranca().executa({{"BANCO", edtBanco}});
            if (!escolhido.vazia()) edtBanco = escolhido["BANCO"];
        });
        edtBanco.edicao().ehCodigo = true;  // typing replaces the proposed one
        edtBanco.aoMudar([this] { edtDescricao = descricaoDoBanco(); });
    }

    QString bancoDigitado() const { return edtBanco.texto().trimmed(); }
    bool bancoNumerico() const { return !edtBanco.vazio() && bancoDigitado() == soDigitos(bancoDigitado()); }
    QString descricaoDoBanco() const {
        if (!bancoNumerico()) return edtBanco.vazio() ? "" : "Banco Inválido";
        const Tabela todos = bancos();
        const int indice = todos.procura({{"BANCO", bancoDigitado().toInt()}});
        return indice < 0 ? "Banco não Encontrado" : todos[indice]["NOME"].texto();
    }

    void novo() override { EdtNome.focaliza(); }
    void alterando() override { EdtNome.focaliza(); }
    void mostrado() override {
        edtBanco = ficha.lida["BANCO"].formata(u"000");
        if (!ficha.lida["ACEITE"].sim()) rgAceite = "N";
    }
    void acerta() override { edtDescricao = descricaoDoBanco(); }
    void confere() override { exige(bancoNumerico(), "Banco Inválido", edtBanco); }
    Linha calculadas() override {
        Linha colunas{{"COD_EMP", sessao().iEmp}, {"BANCO", bancoDigitado().toInt()}, {"SACADO_CNPJ", soDigitos(EdtCNPJ.texto())}};
        for (const Campo* campo : {&edtNossoNumero, &edtDiasProtesto, &edtRemessas})
            if (campo->vazio()) colunas.poe(campo->coluna(), 0);
        return colunas;
    }

    // An open boleto is printed again, and its payment is found, by the account that it was issued for.
    void grava(Transacao& t) override {
        if (ficha.insere) return;
        const auto mudou = [this](const char* coluna) { return ficha.gravando[coluna].texto() != ficha.lida[coluna].texto(); };
        const std::initializer_list<const char*> daConta = {
            "BANCO", "AGENCIA", "AGENCIA_DIGITO", "CONTA", "CONTA_DIGITO", "CODIGO_CEDENTE", "CONVENIO"};
        if (std::ranges::none_of(daConta, mudou)) return;
        const QString emAberto = "SELECT 1 FROM BOLETOS B WHERE B.COD_CEDENTE = :COD AND B.DATA_PAGAMENTO IS NULL AND ";
        exige(t.linha(emAberto + receber::deParcelaAberta, ficha.chave()).vazia(),
            "Há boletos em aberto. Exclua-os ou cadastre outro cedente.", edtBanco);
    }
};

static Tela tela = Tela::de<TfrmCadSacadoBoleto>();
