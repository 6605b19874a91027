/*
 * Fills the address fields of a screen from the company register, the postal-code service or the
 * list of municipalities. All three paths pass city and state through poeMunicipio(), which ends
 * in poeCodigo(), the gatekeeper for a missing IBGE code. Fields the screen lacks are null
 * pointers, and the helpers skip them. Leaving the city or state field looks the code up again in
 * our own table.
 */
#include "busca_de_endereco.h"

#include "cep.h"
#include "core/forms/telas.h"
#include "core/routines/rotinas_de_texto.h"
#include "platform/base/tarefas.h"
#include "platform/base/texto.h"

namespace {

// As if it had been typed: an outside text that is longer than its column would fail the save.
void preenche(Campo* campo, const QString& texto) {
    // Lets callers hand over every value without asking whether the screen has the field.
    if (!campo) return;
    const auto* edit = dynamic_cast<TEdit*>(campo);
    // 0 stands for no limit. With a limit of 8, "Rua das Flores" becomes "RUA DAS": the cut leaves
    // a blank at the end, which the trim removes.
    const int maximo = edit ? edit->edicao().maximo : 0;
    campo->poe(maximo ? texto.toUpper().left(maximo).trimmed() : texto.toUpper());
}

// By as many letters as a registry holds.
Valor codigoDoMunicipio(const QString& cidade, const QString& uf) {
    // Both names are cut to 30 letters before they are compared, so a name shortened at the source
    // still matches. The second trim drops a blank left at the cut.
    const auto guardado = [](const QString& nome) { return nome.trimmed().left(30).trimmed(); };
    for (const Linha& municipio : leTabela("SELECT CODIGO_MUNICIPIO, DESCRICAO FROM MUNICIPIOS WHERE UF = :UF", {{"UF", uf.left(2)}}))
        if (comparaSemAcentos(guardado(municipio["DESCRICAO"].texto()), guardado(cidade)) == 0) return municipio["CODIGO_MUNICIPIO"];
    // Null, not 0, tells poeCodigo() that the city was not found.
    return {};
}

EnderecoDoCep consultaCep(const QString& cep) {
    const CEPServicePort servico = GetCEPServicePort();
    return ProcessaRetConsCep(aguarda([&] { return servico.obterLogradouroAuth(cep); }));
}

}  // namespace

BuscaDeEndereco::BuscaDeEndereco(CamposDoEndereco campos) : campos_(campos) {
    // The actions hold `this`, which is why the class cannot be copied and must last as long as
    // the fields can call it.
    if (campos_.documento) campos_.documento->procuraCom("Localizar na Receita", [this] { peloDocumento(); });
    if (campos_.cep) campos_.cep->procuraCom("Buscar o endereço", [this] { peloCep(); });
    if (campos_.cidade) campos_.cidade->procuraCom("Consultar", [this] { peloMunicipio(); });
    // The name is looked up within its state and the result needs a field, so all three must be
    // there.
    if (campos_.cidade && campos_.uf && campos_.ibge)
        for (Campo* campo : {static_cast<Campo*>(campos_.cidade), campos_.uf})
            campo->aoSair([this] { poeCodigo(codigoDoMunicipio(campos_.cidade->texto(), campos_.uf->texto())); });
}

// An invoice with the code of another city is taken without a word; one without a code is refused before it is sent.
void BuscaDeEndereco::poeCodigo(const Valor& ibge) {
    // A null clears the former city's code, unless ibgeFica asks to keep it.
    if (campos_.ibge && (!ibge.nulo() || !campos_.ibgeFica)) campos_.ibge->poe(ibge);
}

void BuscaDeEndereco::poeMunicipio(const QString& cidade, const QString& uf, const Valor& ibge) {
    preenche(campos_.cidade, cidade);
    const TComboBox::Itens siglas = siglasDosEstados();
    // A state outside the 27, such as "EX", leaves the field as it was.
    if (std::ranges::count(siglas, uf, &TComboBox::Item::texto)) preenche(campos_.uf, uf);
    poeCodigo(ibge);
}

void BuscaDeEndereco::peloDocumento() {
    TDocumento& documento = *campos_.documento;
    documento.janela().assenta();
    exige(!documento.vazio(), documento.pessoaFisica() ? "Digite o CPF" : "Digite o CNPJ", documento);
    const Linha empresa =
        Tela::executa("TfmConsultaReceita", {{"TipoConsulta", documento.pessoaFisica() ? "CPF" : "CNPJ"}, {"CPFCNPJ", documento}});
    // The window was closed without a card, so the fields keep their content.
    if (empresa.vazia()) return;

    const auto dado = [&](const char* nome) { return empresa[nome].texto(); };
    preenche(campos_.nome, dado("Razao"));
    preenche(campos_.fantasia, dado("Fantasia"));
    // Without a field for the number, "RUA A" and "10" become "RUA A, 10"; an empty number adds no
    // comma.
    preenche(campos_.rua, campos_.numero || dado("Numero").isEmpty() ? dado("Endereco") : dado("Endereco") + ", " + dado("Numero"));
    preenche(campos_.numero, dado("Numero"));
    preenche(campos_.bairro, dado("Bairro"));
    preenche(campos_.cep, FormataCEP(dado("CEP")));

    // Our own table first, so that the code of the former city never stays when the postal-code service is away.
    poeMunicipio(dado("Cidade"), dado("UF"), codigoDoMunicipio(dado("Cidade"), dado("UF")));
    // The service is asked only when its answer has a field to go to and it can be reached with a
    // postal code.
    if (!campos_.ibge || dado("CEP").isEmpty() || !GetCEPServicePort().configurado()) return;
    comErro("Os dados da Receita foram preenchidos, mas o serviço de CEP não informou o código IBGE: confira-o.", [&] {
        // An empty answer must not wipe the code that our own table gave.
        if (const QString ibge = consultaCep(FormataCEP(dado("CEP"))).ibge; !ibge.isEmpty()) campos_.ibge->poe(ibge);
    });
}

void BuscaDeEndereco::peloCep() {
    TMaskEdit& cep = *campos_.cep;
    exige(soDigitos(cep.texto()).size() == 8, "Digite o CEP completo", cep);
    EnderecoDoCep endereco;
    comErro("Erro ao Consultar o CEP", [&] { endereco = consultaCep(cep.texto()); });
    // An answer without an IBGE code counts as not found, and this is settled before the first
    // field is written.
    exige(!endereco.ibge.isEmpty(), "CEP não encontrado", cep);
    // A small town has one code for all its streets.
    if (!endereco.Rua.isEmpty()) preenche(campos_.rua, endereco.Rua);
    if (!endereco.Bairro.isEmpty()) preenche(campos_.bairro, endereco.Bairro);
    poeMunicipio(endereco.Cidade, endereco.Estado, endereco.ibge);
    if (campos_.numero) campos_.numero->focaliza();
}

void BuscaDeEndereco::peloMunicipio() {
    const Linha municipio = Tela::executa("TFrmConsMunicipios");
    // An empty row means that no city was chosen.
    if (municipio.vazia()) return;
    poeMunicipio(municipio["DESCRICAO"].texto(), municipio["UF"].texto(), municipio["CODIGO_MUNICIPIO"]);
    if (campos_.cep) campos_.cep->focaliza();
}
