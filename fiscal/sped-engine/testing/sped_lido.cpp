#include "sped_lido.h"

#include <QRegularExpression>
#include <QSet>

#include "platform/base/caminhos.h"
#include "platform/base/inscricoes.h"
#include "platform/testing/teste.h"
#include "sped_leitor.h"

namespace leitor {

namespace {

const QStringList nomesComuns{"0100 NOME CPF CRC CNPJ CEP END NUM COMPL BAIRRO FONE FAX EMAIL COD_MUN",
    "0150 COD_PART NOME COD_PAIS CNPJ CPF IE COD_MUN SUFRAMA END", "0190 UNID DESCR", "0200 COD_ITEM DESCR_ITEM COD_BARRA COD_ANT UNID_INV",
    "0400 COD_NAT", "0450 COD_INF TXT", "0500 DT_ALT COD_NAT_CC IND_CTA NIVEL COD_CTA",
    "C100 IND_OPER IND_EMIT COD_PART COD_MOD COD_SIT SER NUM_DOC CHV_NFE DT_DOC DT_E_S VL_DOC IND_PGTO VL_DESC VL_ABAT_NT VL_MERC IND_FRT "
    "VL_FRT VL_SEG VL_OUT_DA VL_BC_ICMS VL_ICMS VL_BC_ICMS_ST VL_ICMS_ST VL_IPI VL_PIS VL_COFINS VL_PIS_ST VL_COFINS_ST",
    "C110 COD_INF",
    "C170 NUM_ITEM COD_ITEM DESCR_COMPL QTD UNID VL_ITEM VL_DESC IND_MOV CST_ICMS CFOP COD_NAT VL_BC_ICMS ALIQ_ICMS VL_ICMS VL_BC_ICMS_ST "
    "ALIQ_ST VL_ICMS_ST IND_APUR CST_IPI COD_ENQ VL_BC_IPI ALIQ_IPI VL_IPI CST_PIS VL_BC_PIS ALIQ_PIS QUANT_BC_PIS ALIQ_QUANT_PIS VL_PIS "
    "CST_COFINS VL_BC_COFINS ALIQ_COFINS QUANT_BC_COFINS ALIQ_QUANT_COFINS VL_COFINS COD_CTA",
    "C405 DT_DOC CRO CRZ NUM_COO_FIN GT_FIN VL_BRT"};

QString doProjeto(const QString& arquivo) { return pastaDoProjeto() + u'/' + arquivo; }

// The last digit, by weights that rise from 2 at the right and begin again after `maiorPeso`.
bool modulo11(const QString& numero, int maiorPeso) {
    int total = 0;
    for (int i = 0; i < numero.size() - 1; ++i) total += numero[numero.size() - 2 - i].digitValue() * (2 + i % (maiorPeso - 1));
    return numero.back().digitValue() == (total % 11 < 2 ? 0 : 11 - total % 11);
}

bool digitos(const QString& texto, int quantos) {
    return texto.size() == quantos && std::ranges::all_of(texto, qOverload<>(&QChar::isDigit));
}

bool doisDigitosCertos(const QString& numero, int tamanho, int maiorPeso) {
    return digitos(numero, tamanho) && numero.count(numero[0]) < tamanho && modulo11(numero, maiorPeso) &&
           modulo11(numero.chopped(1), maiorPeso);
}

QString estadoDoMunicipio(const QString& codigo) {
    static const QString lista = QString::fromUtf8(leArquivo(doProjeto("database/seed/MUNICIPIOS.tsv")));
    const qsizetype inicio = lista.indexOf(u'\n' + codigo + u'\t');
    return inicio < 0 ? QString() : lista.mid(inicio, 100).section(u'\t', 2, 2).left(2);
}

}  // namespace

qint64 Registro::valor(const QString& campo) const {
    const QString texto = campos.value(campo);
    return (texto.section(u',', 0, 0) + texto.section(u',', 1).leftJustified(6, u'0', true)).toLongLong();
}

QString Registro::junta(const QString& nomes) const {
    QStringList valores;
    for (const QString& nome : nomes.split(u' ')) {
        const bool numero = nome.startsWith("ALIQ") || nome.startsWith("NUM_");
        valores << (numero ? QString::number(valor(nome)) : campos.value(nome));
    }
    return valores.join(u'|');
}

Registros Registro::abaixo(const QString& tipos) const {
    Registros achados;
    for (const Registro& filho : filhos) {
        if (tipos.isEmpty() || tipos.contains(filho.tipo)) achados.push_back(&filho);
        std::ranges::copy(filho.abaixo(tipos), std::back_inserter(achados));
    }
    return achados;
}

qint64 soma(const Registros& registros, const QString& campo) {
    qint64 total = 0;
    for (const Registro* registro : registros) total += registro->valor(campo);
    return total;
}

bool entre(const QString& valor, const QString& lista) { return lista.split(u' ').contains(valor); }

Leitura::Leitura(const QString& arquivo, const QString& leiaute, const QStringList& nomes) {
    const QStringList linhas = linhasDe(arquivo);
    for (const QString& linha : linhas)
        if (linha.size() < 6 || linha[0] != u'|' || linha[5] != u'|') defeitos << "no record: " + linha;
    if (!linhas.value(0).startsWith("|0000|")) defeitos << "no record 0000";
    if (!defeitos.isEmpty()) return;

    defeitos = defeitosDeContagem(arquivo) + defeitosDeLeiaute(arquivo, doProjeto(leiaute));
    monta(linhas, QString::fromUtf8(leArquivo(doProjeto(leiaute))), nomesComuns + nomes);
    abertura = &raiz.filhos.front();
    inicio = abertura->data("DT_INI");
    fim = abertura->data("DT_FIN");
    confereFormatos();
}

void Leitura::monta(const QStringList& linhas, const QString& leiaute, const QStringList& nomes) {
    QMap<QString, QStringList> nomesPorTipo;
    for (const QString& lista : nomes) nomesPorTipo[lista.left(4)] = lista.mid(5).split(u' ');
    QMap<QString, QString> pais;
    for (const QString& entrada : leiaute.simplified().split(u' ')) pais[entrada.left(4)] = entrada.section(u':', 1, 1);

    QMap<QString, Registro*> ultimos;
    for (const QString& linha : linhas) {
        const QString tipo = linha.mid(1, 4);
        Registro* pai = ultimos.value(pais.value(tipo), &raiz);
        Registro& registro = pai->filhos.emplace_back(Registro{.tipo = tipo, .linha = linha, .pai = pai});
        const QStringList valores = linha.split(u'|');
        for (int i = 2; const QString& nome : nomesPorTipo.value(tipo)) registro.campos[nome] = valores.value(i++);
        ultimos[tipo] = &registro;
    }
}

void Leitura::confereFormatos() {
    static const QRegularExpression numerico("^(VL|QTD|QUANT|ALIQ|GT_)"), numero("^\\d+(,\\d+)?$");
    for (const Registro* registro : raiz.abaixo({}))
        for (const auto [nome, texto] : registro->campos.asKeyValueRange()) {
            if (texto.isEmpty()) continue;
            if (nome.contains(numerico)) exige(texto.contains(numero), "E12", nome + " is negative or no number", *registro);
            if (nome.startsWith("DT_")) exige(registro->data(nome).isValid(), "E12", nome + " is no date", *registro);
        }
}

void Leitura::exige(bool certo, const char* regra, const QString& oQue, const Registro& registro) {
    if (!certo) defeitos << QString("%1 %2: %3").arg(regra, oQue, registro.linha);
}

void Leitura::exigeUnicos(const Registros& registros, const QString& campos, const char* regra) {
    QSet<QString> vistos;
    for (const Registro* registro : registros) {
        const QString chave = registro->junta(campos);
        exige(!vistos.contains(chave), regra, "repeats " + campos, *registro);
        vistos << chave;
    }
}

void Leitura::exigeSoma(const Registro& total, const QString& campo, qint64 somado, const char* regra) {
    if (total.valor(campo) != somado) exige(false, regra, QString("%1 should be %2 cents").arg(campo).arg(somado / 10'000), total);
}

void Leitura::conferePeriodo(const char* regra, int leiaute) {
    exige(inicio.day() == 1 && fim == inicio.addMonths(1).addDays(-1), regra, "no whole month", *abertura);
    exige((*abertura)["COD_VER"].toInt() == leiaute, regra, QString("the period's layout is %1").arg(leiaute), *abertura);
}

void Leitura::confereBlocos(const char* regra) {
    for (const Registro& bloco : raiz.filhos)
        if (bloco.tipo.endsWith("001") && bloco.tipo != u"9001")
            exige(bloco.linha.mid(6) == (bloco.filhos.empty() ? u"1|" : u"0|"), regra, "wrong about its data", bloco);
}

void Leitura::confereTabelas(const Registro& tabelas, const Registros& usuarios) {
    const std::pair<QString, QString> chaves[]{
        {"0150", "COD_PART"}, {"0190", "UNID"}, {"0200", "COD_ITEM"}, {"0400", "COD_NAT"}, {"0450", "COD_INF"}};
    for (const auto& [tipo, campo] : chaves) {
        QMap<QString, const Registro*> citados;
        for (const Registro* usuario : usuarios) citados[(*usuario)[campo]] = usuario;
        if (campo == u"UNID")
            for (const Registro* item : tabelas.abaixo("0200 0220")) citados[(*item)["UNID_INV"] + (*item)["UNID_CONV"]] = item;
        citados.remove({});
        exigeUnicos(tabelas.abaixo(tipo), campo, "E3");
        for (const Registro* listado : tabelas.abaixo(tipo)) exige(citados.remove((*listado)[campo]), "E4", "nothing names it", *listado);
        for (const Registro* usuario : citados) exige(false, "E3", campo + " is not in " + tipo, *usuario);
    }
    for (const Registro* participante : tabelas.abaixo("0150")) confereParticipante(*participante);
}

void Leitura::confereParticipante(const Registro& p) {
    exige(p["COD_PAIS"].toInt() > 0, "E5", "no country", p);
    if (p["COD_PAIS"].toInt() != 1058) return;
    const bool documentoCerto = p["CPF"].isEmpty() ? doisDigitosCertos(p["CNPJ"], 14, 9) : doisDigitosCertos(p["CPF"], 11, 11);
    exige(documentoCerto && (p["CPF"].isEmpty() || p["CNPJ"].isEmpty()), "E5", "needs one valid CNPJ or CPF", p);
    const QString estado = estadoDoMunicipio(p["COD_MUN"]);
    exige(!estado.isEmpty(), "E5", "no such municipality", p);
    exige(p["IE"].isEmpty() || (p["IE"] != u"ISENTO" && inscricaoEstadualValida(p["IE"], estado)), "E5", "invalid IE", p);
    exige(!p["END"].isEmpty(), "E5", "no address", p);
}

void Leitura::confereDocumentos(const Registros& documentos, const QString& cnpj) {
    exigeUnicos(documentos, "IND_EMIT COD_PART COD_MOD SER NUM_DOC", "E7");
    for (const Registro* documento : documentos) {
        const Registro& d = *documento;
        exige(entre(d["COD_MOD"], d["IND_OPER"] == u"1" ? "01 1B 04 55 65" : "01 1B 04 55"), "E7", "wrong model", d);
        exige(d.valor("NUM_DOC") > 0, "E7", "no number", d);
        if (entre(d["COD_MOD"], "55 65")) confereChave(d, cnpj);
        exige(!entre(d["COD_SIT"], "04 05") || inicio.year() < 2023, "E9", "denied or voided", d);
        if (!cancelado(d)) {
            exige(d["COD_MOD"] == u"65" || !d["COD_PART"].isEmpty(), "E3", "no party", d);
            confereDatasEItens(d);
            continue;
        }
        const QString resto = d["COD_PART"] + d.linha.section(u'|', 10).remove(u'|');
        exige(resto.isEmpty() && d.filhos.empty(), "E9", "a cancelled document has data", d);
    }
}

void Leitura::confereChave(const Registro& d, const QString& cnpj) {
    const QString chave = d["CHV_NFE"];
    const bool proprio = d["IND_EMIT"] == u"0";
    exige(digitos(d["SER"], 3), "E8", "the series has not three digits", d);
    if (chave.isEmpty() && (!proprio || d["COD_SIT"] == u"05")) return;
    exige(digitos(chave, 44) && modulo11(chave, 9), "E8", "invalid key", d);
    exige(chave.mid(20, 14) == d["COD_MOD"] + d["SER"] + d["NUM_DOC"].rightJustified(9, u'0'), "E8", "another document's key", d);
    exige(!proprio || chave.mid(6, 14) == cnpj, "E8", "another issuer's key", d);
}

void Leitura::confereDatasEItens(const Registro& d) {
    const QDate emissao = d.data("DT_DOC"), movimento = d.data("DT_E_S"), escriturada = d["IND_OPER"] == u"1" ? emissao : movimento;
    exige(emissao.isValid() && inicio <= escriturada && escriturada <= fim, "E12", "outside the period", d);
    exige(!movimento.isValid() || (emissao <= movimento && movimento <= fim), "E12", "DT_E_S before the issue or after the period", d);

    const Registros itens = d.abaixo("C170");
    exigeUnicos(itens, "NUM_ITEM", "E13");
    for (const Registro* item : itens) exige(item->valor("QTD") > 0, "E13", "no quantity", *item);
    if (!itens.empty()) exigeSoma(d, "VL_MERC", soma(itens, "VL_ITEM"), "E13");
}

}  // namespace leitor
