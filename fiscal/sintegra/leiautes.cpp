/*
 * Holds the column layout of each record type and turns a record of named values into its
 * fixed-width line. Leiaute::de looks a type up in a table built once; escreve fills in defaults,
 * fetches each field by name, passes it through the field's `prepara` and lets `linha_` lay the
 * values out. When that fails, alargada renders the line again with wider fields so that the error
 * can show it. trecho goes the other way and cuts fields out of a finished line, which is what the
 * sorting and matching of records work on.
 */
#include "leiautes.h"

#include "platform/base/texto.h"

namespace sintegra {

namespace {

Campo texto(const char* nome, int tamanho) { return {fixo::texto(nome, tamanho)}; }
// Trimmed at both ends, because `NumSerie` ties a 60A, 60D or 60I to its 60M by the written text:
// ' AB1' and 'AB1' must come out alike.
Campo aparado(const char* nome, int tamanho) {
    return {fixo::texto(nome, tamanho), [](const QString& t) { return t.trimmed(); }};
}
// Loses its punctuation but keeps letters, so '5.102' is written as 5102 and 'ISENTO' stays whole.
Campo limpo(const char* nome, int tamanho) { return {fixo::texto(nome, tamanho), semPontuacao}; }
Campo codigo(const char* nome, int tamanho) {
    return {fixo::codigo(nome, tamanho), [](const QString& t) { return t.trimmed(); }};
}
Campo digitos(const char* nome, int tamanho) {
    return {fixo::codigo(nome, tamanho), [](const QString& t) { return soDigitos(t); }};
}
// Keeps the last six digits, so '1234567' becomes 234567. Keys cut from the line hold the
// shortened number, and numbers that differ only further left compare as equal.
Campo ultimosSeis(const char* nome) {
    return {fixo::codigo(nome, 6), [](const QString& t) { return soDigitos(t).right(6); }};
}
// The width is a template argument because `prepara` is a plain function pointer, which a lambda
// with a capture cannot become. It keeps the first digits, not the last: '01/2024' gives 012024
// for `MesAno`, and an item '1234' gives 123.
template <int tamanho>
Campo digitosCortados(const char* nome) {
    return {fixo::codigo(nome, tamanho), [](const QString& t) { return soDigitos(t).left(tamanho); }};
}
Campo inteiro(const char* nome, int tamanho) { return {fixo::numero(nome, tamanho).semSinal()}; }
// valor and quantidade differ only in the last argument of `numero`, 2 against 3. Swapping them
// leaves the line as long as before, so no length check would notice.
Campo valor(const char* nome, int tamanho) { return {fixo::numero(nome, tamanho, 2).semSinal()}; }
Campo quantidade(const char* nome, int tamanho) { return {fixo::numero(nome, tamanho, 3).semSinal()}; }
// Year first, then month and day, so that lines compared as text fall in order of date; the sorts
// by `DataDocumento` and `Emissao` rest on this.
Campo data(const char* nome) { return {fixo::momento(nome, "yyyymmdd")}; }
Campo dataOuZeros(const char* nome) { return {data(nome).fixo.ouZeros()}; }
Campo brancos(int tamanho) { return {fixo::brancos(tamanho)}; }

// Each line begins with its type. All have 126 characters but 88SP02, 88SP03, 88STES and 88STITNF.
std::vector<Leiaute> todos() {
    // A field's place follows from the widths before it: in 50 the type fills 1 to 2, `CPFCNPJ` 3
    // to 16, `Inscricao` 17 to 30, and `DataDocumento` starts at 31. Widening one field shifts all
    // that follow, and the positions that the reader under testing keeps for itself must then
    // change as well. Callers spell the names as the row does: 54 has `CFOP`, 56 has `Cfop`.
    return {{"10", {digitos("CNPJ", 14), limpo("Inscricao", 14), texto("RazaoSocial", 35), texto("Cidade", 30), texto("Estado", 2),
                       digitosCortados<10>("Telefone"), data("DataInicial"), data("DataFinal"), texto("CodigoConvenio", 1),
                       texto("NaturezaInformacoes", 1), texto("FinalidadeArquivo", 1)}},
        {"11", {texto("Endereco", 34), digitos("Numero", 5), texto("Complemento", 22), texto("Bairro", 15), digitos("Cep", 8),
                   texto("Responsavel", 28), digitos("Telefone", 12)}},
        {"50", {digitos("CPFCNPJ", 14), limpo("Inscricao", 14), data("DataDocumento"), texto("UF", 2), codigo("Modelo", 2),
                   texto("Serie", 3), ultimosSeis("Numero"), limpo("Cfop", 4), texto("EmissorDocumento", 1), valor("ValorContabil", 13),
                   valor("BasedeCalculo", 13), valor("Icms", 13), valor("Isentas", 13), valor("Outras", 13), valor("Aliquota", 4),
                   texto("Situacao", 1)}},
        {"51", {digitos("CPFCNPJ", 14), limpo("Inscricao", 14), data("DataDocumento"), texto("Estado", 2), texto("Serie", 3),
                   ultimosSeis("Numero"), limpo("CFOP", 4), valor("ValorContabil", 13), valor("ValorIpi", 13), valor("ValorIsentas", 13),
                   valor("ValorOutras", 13), brancos(20), texto("Situacao", 1)}},
        {"53", {digitos("CPFCNPJ", 14), limpo("Inscricao", 14), data("DataDocumento"), texto("Estado", 2), codigo("Modelo", 2),
                   aparado("Serie", 3), ultimosSeis("Numero"), limpo("CFOP", 4), texto("Emitente", 1), valor("BaseST", 13),
                   valor("IcmsRetido", 13), valor("Despesas", 13), texto("Situacao", 1), texto("CodigoAntecipacao", 1), brancos(29)}},
        {"54", {digitos("CPFCNPJ", 14), codigo("Modelo", 2), texto("Serie", 3), ultimosSeis("Numero"), limpo("CFOP", 4), texto("CST", 3),
                   digitosCortados<3>("NumeroItem"), texto("Codigo", 14), quantidade("Quantidade", 11), valor("Valor", 12),
                   valor("ValorDescontoDespesa", 12), valor("BasedeCalculo", 12), valor("BaseST", 12), valor("ValorIpi", 12),
                   valor("Aliquota", 4)}},
        {"55", {digitos("CNPJ", 14), limpo("Inscricao", 14), data("DataPagamento"), texto("UF", 2), texto("UFFavorecida", 2),
                   inteiro("Banco", 3), inteiro("Agencia", 4), texto("Numero", 20), valor("Valor", 13), data("Vencimento"),
                   digitosCortados<6>("MesAno"), texto("NumeroConvenio", 30)}},
        {"56", {digitos("Cnpj", 14), codigo("Modelo", 2), texto("Serie", 3), codigo("Numero", 6), limpo("Cfop", 4), texto("Cst", 3),
                   digitosCortados<3>("NumeroItem"), texto("Codigo", 14), texto("TipoOperacao", 1), digitos("CnpjConcessionaria", 14),
                   valor("Ipi", 4), {fixo::codigo("Chassi", 17), semPontuacao}, brancos(39)}},
        {"60M",
            {data("Emissao"), aparado("NumSerie", 20), inteiro("NumOrdem", 3), texto("ModeloDoc", 2), ultimosSeis("CooInicial"),
                ultimosSeis("CooFinal"), inteiro("CRZ", 6), inteiro("CRO", 3), valor("VendaBruta", 16), valor("ValorGT", 16), brancos(37)}},
        {"60A", {data("Emissao"), aparado("NumSerie", 20), limpo("StAliquota", 4), valor("Valor", 12), brancos(79)}},
        {"60D", {data("Emissao"), aparado("NumSerie", 20), texto("Codigo", 14), quantidade("Quantidade", 13), valor("Valor", 16),
                    valor("BaseDeCalculo", 16), limpo("StAliquota", 4), valor("ValorIcms", 13), brancos(19)}},
        {"60I", {data("Emissao"), aparado("NumSerie", 20), aparado("ModeloDoc", 2), ultimosSeis("Cupom"), inteiro("Item", 3),
                    texto("Codigo", 14), quantidade("Quantidade", 13), valor("Valor", 13), valor("BaseDeCalculo", 12),
                    limpo("StAliquota", 4), valor("ValorIcms", 12), brancos(16)}},
        {"60R", {digitosCortados<6>("MesAno"), texto("Codigo", 14), quantidade("Qtd", 13), valor("Valor", 16), valor("BaseDeCalculo", 16),
                    limpo("Aliquota", 4), brancos(54)}},
        {"61", {brancos(28), data("Emissao"), codigo("Modelo", 2), texto("Serie", 3), texto("SubSerie", 2), ultimosSeis("NumOrdemInicial"),
                   ultimosSeis("NumOrdemFinal"), valor("Valor", 13), valor("BaseDeCalculo", 13), valor("ValorIcms", 12),
                   valor("Isentas", 13), valor("Outras", 13), valor("Aliquota", 4), brancos(1)}},
        {"61R", {digitosCortados<6>("MesAno"), texto("Codigo", 14), quantidade("Qtd", 13), valor("Valor", 16), valor("BaseDeCalculo", 16),
                    valor("Aliquota", 4), brancos(54)}},
        {"70",
            {digitos("CPFCNPJ", 14), limpo("Inscricao", 14), data("DataDocumento"), texto("UF", 2), codigo("Modelo", 2), texto("Serie", 1),
                texto("SubSerie", 2), ultimosSeis("Numero"), limpo("Cfop", 4), valor("ValorContabil", 13), valor("BasedeCalculo", 14),
                valor("Icms", 14), valor("Isentas", 14), valor("Outras", 14), codigo("CifFobOutros", 1), texto("Situacao", 1)}},
        {"71",
            {digitos("CPFCNPJ", 14), limpo("Inscricao", 14), data("DataDocumento"), texto("UF", 2), codigo("Modelo", 2), texto("Serie", 1),
                texto("SubSerie", 2), ultimosSeis("Numero"), texto("UFNF", 2), digitos("CPFCNPJNF", 14), limpo("InscricaoNF", 14),
                data("DataNF"), codigo("ModeloNF", 2), texto("SerieNF", 3), codigo("NumeroNF", 6), valor("ValorNF", 14), brancos(12)}},
        {"74", {data("Data"), texto("Codigo", 14), quantidade("Quantidade", 13), valor("ValorProduto", 13), texto("CodigoPosse", 1),
                   codigo("CNPJPossuidor", 14), texto("InscricaoPossuidor", 14), texto("UFPossuidor", 2), brancos(45)}},
        {"75", {data("DataInicial"), data("DataFinal"), texto("Codigo", 14), texto("NCM", 8), aparado("Descricao", 53), texto("Unidade", 6),
                   valor("AliquotaIpi", 5), valor("AliquotaICMS", 4), valor("Reducao", 5), valor("BaseST", 13)}},
        {"76", {digitos("CPFCNPJ", 14), limpo("Inscricao", 14), digitosCortados<2>("Modelo"), texto("Serie", 2), texto("SubSerie", 2),
                   digitosCortados<10>("Numero"), limpo("Cfop", 4), inteiro("TipoReceita", 1), data("DataDocumento"), texto("Uf", 2),
                   valor("ValorTotal", 13), valor("BasedeCalculo", 13), valor("Icms", 12), valor("Isentas", 12), valor("Outras", 12),
                   digitosCortados<2>("Aliquota"), texto("Situacao", 1)}},
        {"77",
            {digitos("CPFCNPJ", 14), digitosCortados<2>("Modelo"), texto("Serie", 2), texto("SubSerie", 2), digitosCortados<10>("Numero"),
                limpo("Cfop", 4), inteiro("TipoReceita", 1), digitosCortados<3>("NumeroItem"), texto("Codigo", 11),
                quantidade("Quantidade", 13), valor("ValorServico", 12), valor("ValorDesconto", 12), valor("BaseDeCalculo", 12),
                digitosCortados<2>("Aliquota"), digitos("CNPJMF", 14), digitosCortados<10>("NumeroTerminal")}},
        {"85", {digitos("Declaracao", 11), data("DataDeclaracao"), texto("NaturezaExportacao", 1), texto("RegistroExportacao", 12),
                   dataOuZeros("DataRegistro"), texto("Conhecimento", 16), dataOuZeros("DataConhecimento"), digitos("TipoConhecimento", 2),
                   digitos("Pais", 4), {fixo::zeros(8)}, data("DataAverbacao"), codigo("NumeroNotaFiscal", 6), data("DataNotaFiscal"),
                   codigo("Modelo", 2), texto("Serie", 3), brancos(19)}},
        {"86", {texto("RegistroExportacao", 12), data("DataRegistro"), digitos("CPFCNPJ", 14), limpo("Inscricao", 14), texto("UF", 2),
                   codigo("NumeroNotaFiscal", 6), data("DataDocumento"), codigo("Modelo", 2), texto("Serie", 3), texto("Codigo", 14),
                   quantidade("Quantidade", 11), valor("ValorUnitario", 12), valor("ValorTotalProduto", 12), texto("Relacionamento", 1),
                   brancos(5)}},
        {"88EAN", {inteiro("VersaoEan", 2), inteiro("Codigo", 14), texto("Descricao", 53), texto("Unidade", 6), texto("CodigoBarras", 14),
                      brancos(32)}},
        {"88EC", {texto("NomeContabilista", 39), limpo("CPFContabilista", 11), texto("CRCContabilista", 10),
                     texto("TelefoneContabilista", 11), texto("EmailContabilista", 50), inteiro("AlteraContabilista", 1)}},
        {"88SF", {texto("NomeEmpresa", 35), limpo("CNPJEmpresa", 14), limpo("CPFTecnico", 11), texto("TelefoneEmpresa", 11),
                     texto("EmailEmpresa", 50), inteiro("AlteraEmpresa", 1)}},
        {"88SME", {digitos("CNPJ", 14), {fixo::literal("Sem Movimento de Entradas", 34)}, brancos(73)}},
        {"88SMS", {digitos("CNPJ", 14), {fixo::literal("Sem Movimento de Saídas", 34)}, brancos(73)}},
        {"88C", {digitos("CPFCNPJ", 14), codigo("Modelo", 2), texto("Serie", 3), ultimosSeis("Numero"), limpo("CFOP", 4),
                    digitosCortados<3>("NumeroItem"), texto("Codigo", 14), quantidade("Quantidade", 11), valor("BaseST", 12),
                    valor("ValorIcmsSTRepassar", 12), valor("ValorIcmsSTComplementar", 12), valor("BasedeCalculoRetencao", 12),
                    valor("ValorParcelaImpostoRetido", 12), brancos(6)}},
        {"88D", {digitos("CPFCNPJ", 14), limpo("Inscricao", 14), texto("UF", 2), codigo("Modelo", 2), texto("Serie", 3),
                    ultimosSeis("Numero"), texto("EmissorDocumento", 1), data("DataDocumento"), data("DataSaidaEntrada"),
                    digitos("CNPJLocalSaida", 14), texto("UFLocalSaida", 2), limpo("IeLocalSaida", 14), digitos("CNPJLocalEntrega", 14),
                    texto("UFLocalEntrega", 2), limpo("IeLocalEntrega", 14), brancos(5)}},
        {"88E", {digitos("CPFCNPJ", 14), limpo("Inscricao", 14), texto("CodigoInformante", 14), texto("CodigoSefaz", 14), brancos(67)}},
        {"88T", {digitos("CPFCNPJ", 14), data("DataDocumento"), texto("UF", 2), codigo("Modelo", 2), texto("Serie", 3),
                    ultimosSeis("Numero"), texto("EmissorDocumento", 1), texto("CifFob", 1), digitos("CPFCNPJFrete", 14),
                    texto("UFFrete", 2), limpo("IeFrete", 14), digitosCortados<1>("Modal"), texto("Placa1", 7), texto("UFPlaca1", 2),
                    texto("Placa2", 7), texto("UFPlaca2", 2), texto("Placa3", 7), texto("UFPlaca3", 2), brancos(28)}},
        {"88SP02", {data("DataEstoque"), texto("CodProduto", 14), texto("Descricao", 53), texto("UnidadeMedida", 6),
                       quantidade("Quantidade", 13), valor("ValorUnitario", 13), valor("ValorTotal", 13), texto("CodigoPosse", 1),
                       digitos("Cnpj", 14), limpo("Ie", 14), texto("Uf", 2)}},
        {"88SP03", {digitos("Cnpj", 14), limpo("Ie", 14), data("DataRecebimento"), texto("Uf", 2), texto("Modelo", 2), texto("Serie", 3),
                       codigo("Numero", 6), texto("Cfop", 4), texto("Emitente", 1), valor("ValorTotal", 13), valor("BaseCalculo", 13),
                       valor("ValorIcms", 13), valor("Isentas", 13), valor("Outras", 13), valor("Aliquota", 4), texto("Situacao", 1),
                       texto("BeneficioFiscal", 1), valor("AliquotaInterna", 4), data("DataEmissao"), texto("MicroEmpresa", 1)}},
        {"88STES", {digitos("CNPJ", 14), data("DataInventario"), codigo("CodigoProduto", 14), valor("Quantidade", 13),
                       valor("VlrICMSST", 12), valor("VlrICMSOP", 12)}},
        {"88STITNF", {digitos("CNPJ", 14), texto("Modelo", 2), texto("Serie", 3), codigo("Numero", 9), texto("CFOP", 4), texto("CST", 3),
                         inteiro("NumeroItem", 3), data("DataEntrada"), codigo("CodigoProduto", 60), valor("Quantidade", 11),
                         valor("VlrProduto", 12), valor("ValorDesconto", 12), valor("BaseICMSOP", 12), valor("BaseICMSST", 12),
                         valor("AliquotaICMSOP", 4), valor("AliquotaICMSST", 4), valor("VlrIPI", 12), digitos("ChaveNFE", 44)}}};
}

// Runs before the fields are matched, so whatever it puts into the record must be a field of that
// layout, or escreve would refuse the record.
void completa(const QString& tipo, Linha& registro) {
    // Item numbers above 990 cite no product: 991 goes out with a blank `Codigo`, 990 keeps its
    // own.
    if (tipo == u"54" && registro.ou("NumeroItem").inteiro() > 990) registro.poe("Codigo", "");
    if ((tipo == u"76" || tipo == u"77") && !registro.tem("TipoReceita")) registro.poe("TipoReceita", int(trPropria));
    if (tipo == u"88EAN" && registro.ou("VersaoEan").inteiro() == eanIndefinido) {
        const int tamanho = int(registro.ou("CodigoBarras").texto().size());
        // The enum values are the lengths themselves, so 8, 12 and 14 characters map to their own
        // number. Other lengths, an empty code included, become 13: ten characters give 13.
        registro.poe("VersaoEan", tamanho == ean8 || tamanho == ean12 || tamanho == ean14 ? tamanho : int(ean13));
    }
}

}  // namespace

// Takes these characters out wherever they stand, not just at the ends, so 'AB 12-3/4' becomes
// AB1234. It works on a copy, as removeIf changes the string it is called on.
QString semPontuacao(const QString& texto) {
    return QString(texto).removeIf([](QChar letra) { return QStringView(u" (),-./:").contains(letra); });
}

// Only builds the error; the caller throws it. The size is counted in bytes, which equals the
// number of positions because code page 1252 has one byte for each character.
Erro registroInvalido(const QByteArray& texto) {
    return Erro(QString("Registro inválido!\nDeve conter 126 posições. \nRegistro: %1\npossui %2 posições.")
                    .arg(de1252(texto), QString::number(texto.size())));
}

// `linha_` is built from fixos(), which reads `tipo_` and `campos_`. Members are initialized in
// the order of their declaration, so `linha_` has to stay the last of the three in the class.
Leiaute::Leiaute(const QString& tipo, std::vector<Campo> campos) : tipo_(tipo), campos_(std::move(campos)), linha_(tipo, fixos()) {}

// Builds the table on the first call and keeps it until the program ends, so the reference may be
// held. An unknown type throws, which Add uses to turn a record away at once. The comparison is
// exact: '60m' is not '60M'.
const Leiaute& Leiaute::de(const QString& tipo) {
    static const std::vector<Leiaute> leiautes = todos();
    const auto achado = std::ranges::find(leiautes, tipo, &Leiaute::tipo_);
    if (achado == leiautes.end()) throw Erro("O Sintegra não tem o registro " + tipo + '.');
    return *achado;
}

std::vector<CampoFixo> Leiaute::fixos() const {
    // The type goes first as a literal, so positions count from the start of the line, and a
    // longer type, such as 88STITNF with 8 characters, pushes its fields further right.
    std::vector<CampoFixo> fixos{fixo::literal(tipo_)};
    for (const Campo& campo : campos_) fixos.push_back(campo.fixo);
    return fixos;
}

// Takes the record by value because completa changes it; the caller's own stays as it was.
QByteArray Leiaute::escreve(Linha registro) const {
    completa(tipo_, registro);
    std::vector<Valor> valores;
    int reconhecidos = 0;
    for (const auto& [fixo, prepara] : campos_) {
        // Blanks, zeros and literals have no name; a value pushed for them would shift those of
        // the fields behind.
        if (fixo.nome.isEmpty()) continue;
        const int indice = registro.indice(fixo.nome);
        const Valor dado = indice < 0 ? Valor() : registro.em(indice);
        reconhecidos += indice >= 0;
        // A field with `prepara` is reduced to its text; numbers and dates have none and keep the
        // value as it was given.
        valores.push_back(prepara ? prepara(dado.texto()) : dado);
    }
    // Catches misspelled names, which would otherwise just leave their field blank: with three
    // fields given and two recognized, 2 < 3 throws. The message lists all the given names, since
    // the count does not tell which one was wrong.
    if (reconhecidos < registro.tamanho()) throw Erro("O registro " + tipo_ + " não tem um destes campos: " + registro.nomes().join(' '));
    try {
        return linha_.escreve(valores);
    } catch (const ErroDeLinhaFixa&) {
        // `valores` is already prepared, so alargada only lays it out again. The two bytes chopped
        // off are the CR LF, which must not count in the length that the message gives.
        throw registroInvalido(alargada(valores).chopped(2));
    }
}

// The line with each number written whole, for the message. What no width can take fails by itself.
QByteArray Leiaute::alargada(const std::vector<Valor>& valores) const {
    std::vector<CampoFixo> campos = fixos();
    for (;;) {
        try {
            return LinhaFixa(tipo_, campos).escreve(valores);
        } catch (const ErroDeLinhaFixa& erro) {
            // Each failure widens the field it names by one and tries again, so several narrow
            // fields grow in turn. A field of 13 that needs 15 fails twice and fits the third
            // time, and a line of 126 is then reported with 128 positions. Past 126 the error goes
            // on to the caller, which ends the loop for a value that fails at any width.
            if (++std::ranges::find(campos, erro.campo, &CampoFixo::nome)->tamanho > 126) throw;
        }
    }
}

// Joins the fields in the order of `nomes`, not of the layout, so the first name weighs most in a
// sort. Slices from two layouts can be compared if the named fields are equally wide. With no
// names the result is empty.
QByteArray Leiaute::trecho(const QByteArray& linha, const QStringList& nomes) const {
    QByteArray junto;
    // `posicao` counts from 1 and mid from 0: a field at 31 with 8 characters is mid(30, 8).
    for (const QString& nome : nomes) junto += linha.mid(linha_.campo(nome).posicao - 1, linha_.campo(nome).tamanho);
    return junto;
}

}  // namespace sintegra
