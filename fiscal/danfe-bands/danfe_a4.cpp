// The full DANFE, portrait and landscape.

#include "dados_do_danfe.h"
#include "fiscal/nfe-model/access_key.h"
#include "leiautes_do_danfe.h"
#include "platform/base/datas.h"
#include "platform/base/texto.h"

namespace danfe {
namespace {

// A blank that holds the place of an empty cell, so that the lines of neighbouring columns stay level.
QString celula(const QString& texto) { return texto.isEmpty() ? QString(QChar::Nbsp) : texto; }

// The rows dealt out to groups that stand side by side: VALOR2 holds, one a line, the values of the second group.
Linha emGrupos(const Tabela& tabela, int grupos) {
    // LINHAS counts the rows of the table, not the lines of a group. Five rows in two groups put
    // rows 0, 2 and 4 in VALOR1 and rows 1 and 3 in VALOR2, with LINHAS at 5.
    Linha campos{{"LINHAS", tabela.tamanho()}};
    for (const Coluna& coluna : tabela.colunas())
        for (int grupo = 0; grupo < grupos; ++grupo) {
            // With fewer rows than groups this stays empty, yet the field is still set, so the
            // template finds each name it may ask for.
            QStringList valores;
            for (int i = grupo; i < tabela.tamanho(); i += grupos) valores << celula(tabela[i][coluna.nome].texto());
            campos.poe(QByteArray(coluna.nome + QByteArray::number(grupo + 1)), valores.join(u'\n'));
        }
    return campos;
}

// Fills the report for one invoice. It keeps references to report, options and invoice, so it must
// not outlive them; preencheA4 uses it as a temporary. The orientation is read once, at
// construction, and decides many of the cases below.
class DanfeA4 {
public:
    DanfeA4(Relatorio& relatorio, const TFiscNFeDANFeRL& opcoes, const TNFe& nota)
        : r_(relatorio), opcoes_(opcoes), nota_(nota), paisagem_(opcoes.TipoDANFE() == tiPaisagem) {}

    void preenche() {
        poeOpcoes();
        // The first page is shared out here, but the resulting height is used only at the end,
        // when the additional data is cut to it.
        const int alturaDosAdicionais = reparteAPrimeiraPagina();
        r_.dados("ITENS", itens());
        r_.registro("NOTA", identificacao().junta(situacao()).junta(protocolo()).junta(totais()));
        r_.registro("DESTINATARIO", pessoa(nota_.Dest));
        // The street alone decides whether this frame shows. sobraEmPaisagem makes the same test,
        // and the two must stay in step.
        r_.registro("RETIRADA", pessoa(nota_.Retirada).poe("EXIBE", !nota_.Retirada.xLgr.isEmpty()));
        r_.registro("ENTREGA", pessoa(nota_.Entrega).poe("EXIBE", !nota_.Entrega.xLgr.isEmpty()));
        // Even a single group gets its number, so the template reads QUANTIDADE1, ESPECIE1 and so
        // on.
        r_.registro("TRANSPORTE", transporte()).registro("VOLUMES", emGrupos(volumes(), 1));
        poeCobranca();
        preencheEmitenteA4(r_, opcoes_, nota_);
        divideDadosAdicionais(alturaDosAdicionais);
    }

private:
    void poeOpcoes() {
        // Least height of an item row, in 1/96 inch. Landscape lets the spacing option replace it
        // only when more than 2 above: with 11, a spacing of 13 still gives 11 and 14 gives 14. In
        // portrait 13 already beats 12.
        const int linhaMinima = !paisagem_ ? 12 : opcoes_.Fonte.Nome == nfCourierNew ? 10 : 11;
        const int espaco = opcoes_.EspacoEntreProdutos;
        r_.variavel("paisagem", paisagem_)
            .variavel("continuo", opcoes_.FormularioContinuo)
            .variavel("alturaDoItem", espaco > linhaMinima + (paisagem_ ? 2 : 0) ? espaco : linhaMinima)
            .variavel("alternaCores", opcoes_.AlternaCoresProdutos)
            .variavel("canhotoNoFim", opcoes_.PosCanhoto == prRodape)
            .variavel("canhotoComBarras", !paisagem_ && opcoes_.PosCanhotoLayout == prlBarra)
            .variavel("comEan", paisagem_ && opcoes_.ExibeEAN())
            .variavel("comDesconto", opcoes_.ManterColunaDesconto(nota_.Total.ICMSTot.vDesc))
            .variavel("emPercentual", paisagem_ && opcoes_.ImprimeDescPorPercentual)
            .variavel("liquido", totalLiquido())
            .variavel("doSimples", nota_.Emit.CRT == crtSimplesNacional || nota_.Emit.CRT == crtMEI)
            .variavel("continuaNaPrimeira", opcoes_.ImprimeContinuacaoDadosAdicionaisPrimeiraPagina);
    }

    // Without the discount column there would be no place for the net value.
    bool totalLiquido() const {
        return paisagem_ && opcoes_.ImprimeTotalLiquido && opcoes_.ManterColunaDesconto(nota_.Total.ICMSTot.vDesc);
    }

    QString resumoDoCanhoto() const {
        // Switched off wins over a text of the user's own, and that one wins over the summary
        // built from the invoice.
        if (!opcoes_.ExibeResumoCanhoto) return {};
        if (!opcoes_.TextoResumoCanhoto.isEmpty()) return opcoes_.TextoResumoCanhoto;
        return "EMISSÃO: " + formataData(nota_.Ide.dEmi.date()) + "  -  DEST. / REM.: " + nota_.Dest.xNome + "  -  VALOR TOTAL: R$ " +
               dinheiro(nota_.Total.ICMSTot.vNF);
    }

    Linha identificacao() const {
        const TIde& ide = nota_.Ide;
        // Layout 2 has the hour in a field of its own; the others carry it inside the date.
        // Midnight counts as not informed and prints blank.
        const QTime saida = nota_.infNFe.Versao == 2 ? ide.hSaiEnt : ide.dSaiEnt.time();
        // Series 1 prints as 001 in portrait and as 1 in landscape.
        return {{"CHAVE", chaveDe(nota_)}, {"CHAVE_EM_GRUPOS", FormatarChaveAcesso(chaveDe(nota_))},
            {"NUMERO", opcoes_.numeroDaNota(nota_)}, {"SERIE", comZeros(ide.serie, paisagem_ ? 1 : 3)}, {"TIPO", codigo(ide.tpNF)},
            {"NATUREZA", ide.natOp}, {"EMISSAO", ide.dEmi.date()}, {"SAIDA", ide.dSaiEnt.date()},
            {"HORA_DA_SAIDA", saida == QTime(0, 0) ? "" : formataHora(saida)}, {"RESUMO", resumoDoCanhoto()},
            {"DO_FISCO", nota_.procNFe.xMsg}};
    }

    Linha situacao() const {
        // Each field starts out empty, so the template finds them all and sobraEmPaisagem can test
        // them whatever the case.
        Linha campos{{"SITUACAO", ""}, {"TARJA", ""}, {"NO_LUGAR_DO_PROTOCOLO", ""}, {"SEM_PROTOCOLO", false}, {"SEM_VALOR", ""}};
        if (nota_.Ide.tpAmb == taHomologacao) campos.poe("SEM_VALOR", "AMBIENTE DE HOMOLOGAÇÃO - NF-E SEM VALOR FISCAL");
        const Situacao situacao = opcoes_.NFeCancelada ? Situacao::Cancelada : situacaoDe(nota_.procNFe.cStat);
        if (situacao == Situacao::Cancelada || situacao == Situacao::Denegada) {
            const char* marca = situacao == Situacao::Cancelada ? "NF-e CANCELADA" : "NF-e DENEGADA";
            campos.poe("SITUACAO", marca).poe("TARJA", marca);
        } else if (situacao == Situacao::Outra) {
            // Any other answer prints the reason that came with it where the protocol would stand.
            campos.poe("SEM_PROTOCOLO", true).poe("NO_LUGAR_DO_PROTOCOLO", nota_.procNFe.xMotivo);
        } else if (situacao == Situacao::NaoEnviada && (nota_.Ide.tpEmis == teNormal || nota_.Ide.tpEmis == teSCAN)) {
            // Only the normal and SCAN modes get here: in the other contingency modes paper may
            // rightly precede the transmission.
            campos.poe("SEM_PROTOCOLO", true).poe("NO_LUGAR_DO_PROTOCOLO", "NF-E NÃO ENVIADA PARA SEFAZ");
            // Writes the same field as the test-environment text above, so in portrait this one
            // takes its place.
            if (!paisagem_) campos.poe("SEM_VALOR", "NF-e NÃO PROTOCOLADA NA SEFAZ - SEM VALOR FISCAL");
        }
        return campos;
    }

    Linha protocolo() const {
        const TIde& ide = nota_.Ide;
        Linha campos{{"TITULO_DO_PROTOCOLO", "PROTOCOLO DE AUTORIZAÇÃO DE USO"}, {"PROTOCOLO", ""}, {"CHAVE_DE_CONTINGENCIA", ""},
            {"PORTAL", false}, {"AVISO", ""}, {"CONTINGENCIA", ""}};
        // A first value for every mode but the normal one; the DPEC cases below replace it.
        if (ide.tpEmis != teNormal) campos.poe("AVISO", "DANFE em Contingência - Impresso em decorrência de problemas técnicos");
        if (ide.dhCont.isValid() && !ide.xJust.isEmpty())
            campos.poe("CONTINGENCIA",
                QString("Data / Hora da entrada em contingência: " + formataDataHora(ide.dhCont) + " Motivo contingência: " + ide.xJust));

        if (emFormularioDeSeguranca(nota_)) {
            // On security paper there is no protocol to show: a second key, made from the invoice,
            // takes its place, raw for the bars and grouped for reading.
            const QString chave = GerarChaveContingencia(nota_);
            campos.poe("TITULO_DO_PROTOCOLO", "DADOS DA NF-E")
                .poe("CHAVE_DE_CONTINGENCIA", chave)
                .poe("PROTOCOLO", FormatarChaveAcesso(chave));
        } else if (ide.tpEmis == teDPEC && nota_.procNFe.nProt.isEmpty()) {
            // Until the invoice has a protocol of its own, the number comes from the ProtocoloNFe
            // option.
            campos.poe("PORTAL", true).poe("TITULO_DO_PROTOCOLO", "NÚMERO DE REGISTRO DO EPEC").poe("PROTOCOLO", opcoes_.ProtocoloNFe);
            campos.poe("AVISO", "DANFE impresso em contingência - DPEC regularmente recebida pela Receita Federal do Brasil");
        } else if (ide.tpEmis == teDPEC) {
            // Once authorized, the warning set above is taken back. An empty text also stops
            // sobraEmPaisagem from reserving a strip for it.
            campos.poe("PORTAL", true).poe("AVISO", "");
            campos.poe("PROTOCOLO", QString(nota_.procNFe.nProt + seHouver(" ", formataDataHora(nota_.procNFe.dhRecbto))));
        } else if (ide.tpEmis != teOffLine) {
            // The normal mode ends up here too. The portal note needs an answer, that is a status
            // above zero. Offline invoices skip this and keep the empty protocol.
            campos.poe("PORTAL", nota_.procNFe.cStat > 0).poe("PROTOCOLO", protocoloDe(opcoes_, nota_));
        }
        return campos;
    }

    Linha totais() const {
        const TICMSTot& t = nota_.Total.ICMSTot;
        const TISSQNtot& iss = nota_.Total.ISSQNtot;
        // Service amounts alone are not enough: without a municipal registration the ISSQN frame
        // shows only when the option forces it.
        const bool temServicos = iss.vServ + iss.vBC + iss.vISS > 0 && !nota_.Emit.IM.isEmpty();
        return {{"vBC", t.vBC}, {"vICMS", t.vICMS}, {"vBCST", t.vBCST}, {"vST", t.vST}, {"vTotTrib", t.vTotTrib}, {"vProd", t.vProd},
            {"vFrete", t.vFrete}, {"vSeg", t.vSeg}, {"vDesc", t.vDesc}, {"vOutro", t.vOutro}, {"vIPI", t.vIPI}, {"vNF", t.vNF},
            {"COM_TRIBUTOS", t.vTotTrib > 0 && opcoes_.ImprimeTributos == trbNormal}, {"COM_ISSQN", opcoes_.ExibeDadosISSQN || temServicos},
            {"IM", nota_.Emit.IM}, {"vServ", iss.vServ}, {"vBCISS", iss.vBC}, {"vISS", iss.vISS}};
    }

    Linha transporte() const {
        const TTransporta& t = nota_.Transp.Transporta;
        const TveicTransp& veiculo = nota_.Transp.veicTransp;
        return {{"NOME", t.xNome}, {"FRETE", modFreteToDesStr(nota_.Transp.modFrete, DblToVersaoDF(nota_.infNFe.Versao))},
            {"ANTT", veiculo.RNTC}, {"PLACA", veiculo.placa}, {"UF_DA_PLACA", veiculo.UF}, {"DOCUMENTO", t.CNPJCPF}, {"ENDERECO", t.xEnder},
            {"MUNICIPIO", t.xMun}, {"UF", t.UF}, {"IE", t.IE}};
    }

    Tabela volumes() const {
        // A weight of zero counts as not informed and leaves the cell blank; 12.5 shows with three
        // decimals.
        const auto peso = [](Currency quilos) { return quilos > 0 ? comCasas(quilos, 3) : QString(); };
        // emGrupos walks the columns, so naming them beforehand gives the template its fields even
        // when the invoice has no volumes.
        Tabela tabela(std::vector<Coluna>{{"QUANTIDADE"}, {"ESPECIE"}, {"MARCA"}, {"NUMERACAO"}, {"BRUTO"}, {"LIQUIDO"}});
        for (const auto& v : nota_.Transp.Vol)
            tabela.acrescentaValores(
                {v.qVol > 0 ? QString::number(v.qVol) : QString(), v.esp, v.marca, v.nVol, peso(v.pesoB), peso(v.pesoL)});
        return tabela;
    }

    void poeCobranca() {
        // Cells side by side on a line. sobraEmPaisagem counts landscape lists with the same five,
        // so both have to change together.
        const int grupos = paisagem_ ? 5 : 4;
        Linha fatura = faturaDe(nota_, "DADOS DA FATURA");
        if (!opcoes_.ExibeCampoFatura) fatura.poe("EXIBE", false);
        r_.registro("FATURA", fatura);
        // A limit of 0 empties the list when the option is off. In landscape 15 makes three lines
        // of five, the most that sobraEmPaisagem reserves; in portrait 60 makes fifteen lines of
        // four.
        r_.registro("DUPLICATAS", emGrupos(duplicatasDe(nota_, !opcoes_.ExibeCampoDuplicata ? 0 : paisagem_ ? 15 : 60), grupos));
        r_.registro("PAGAMENTOS", emGrupos(pagamentosDe(nota_, opcoes_.ExibeCampoDePagamento != eipQuadro ? 0
                                                               : paisagem_                                ? 15
                                                                                                          : 16),
                                      grupos));
    }

    // When both units are wanted and differ, each cell holds two lines, commercial above taxable,
    // and the three columns stay level.
    Linha medidas(const TProd& p) const {
        if (opcoes_.ImprimeValor == iuComercialETributavel && p.uCom != p.uTrib)
            return {{"UNIDADE", opcoes_.ManterUnidades(p.uCom, p.uTrib)}, {"QUANTIDADE", opcoes_.ManterQuantidades(p.qTrib, p.qCom)},
                {"UNITARIO", opcoes_.ManterValoresUnitarios(p.vUnTrib, p.vUnCom)}};
        // Also reached when both units are wanted but equal: the commercial values then stand once
        // for both.
        const bool tributavel = opcoes_.ImprimeValor == iuTributavel;
        return {{"UNIDADE", tributavel ? p.uTrib : p.uCom}, {"QUANTIDADE", opcoes_.FormatarQuantidade(tributavel ? p.qTrib : p.qCom)},
            {"UNITARIO", opcoes_.FormatarValorUnitario(tributavel ? p.vUnTrib : p.vUnCom)}};
    }

    Linha item(int i) const {
        // The index is not checked here; itens() passes only valid ones.
        const TDetCollectionItem& det = nota_.Det[size_t(i)];
        const auto& [p, icms, ipi] = std::tie(det.Prod, det.Imposto.ICMS, det.Imposto.IPI);
        // An item with a service code prints no CST in portrait, as it falls under ISSQN.
        const bool servico = !paisagem_ && !det.Imposto.ISSQN.cListServ.isEmpty();
        const Decimal desconto = paisagem_ ? opcoes_.ManterVDesc(p.vDesc, p.vUnCom, p.qCom) : Decimal(p.vDesc);
        // Landscape has a separate EAN field, so CODIGO keeps the product's own code there; in
        // portrait the EAN may replace it. CST joins origin and code: origin 0 with 60 gives 060.
        // ADICIONAL is filled only in separate mode, since ManterXProd puts the same text in the
        // description in the other one.
        return medidas(p).junta({{"CODIGO", paisagem_ ? p.cProd : opcoes_.ManterCodigo(p.cEAN, p.cProd)}, {"EAN", p.cEAN},
            {"DESCRICAO", opcoes_.ManterXProd(nota_, i)}, {"NCM", p.NCM}, {"CFOP", p.CFOP},
            {"CST", servico ? QString() : codigo(icms.orig) + opcoes_.ManterCst(nota_.Emit.CRT, icms.CSOSN, icms.CST)}, {"TOTAL", p.vProd},
            {"DESCONTO", desconto}, {"BASE_ICMS", icms.vBC}, {"ICMS", icms.vICMS}, {"BASE_ST", icms.vBCST}, {"ST", icms.vICMSST},
            {"IPI", ipi.vIPI}, {"ALIQUOTA_ICMS", icms.pICMS}, {"ALIQUOTA_IPI", ipi.pIPI},
            {"ADICIONAL", opcoes_.ExibeInforAdicProduto == infSeparadamente ? opcoes_.comQuebras(det.infAdProd.trimmed()) : QString()}});
    }

    Tabela itens() const {
        Tabela tabela;
        for (int i = 0; i < std::ssize(nota_.Det); ++i) tabela.acrescenta(item(i));
        return tabela;
    }

    // What the first landscape page has left, in 1/96 inch, when its frames have rows of that height and it shows two items.
    int sobraEmPaisagem(int linha) const {
        // Heights in 1/96 inch. With rows of 30 and no optional frames, 440 - 10 * 30 leaves 140;
        // with rows of 26 it leaves 180.
        constexpr int semAsLinhas = 440, linhasFixas = 10, entreQuadros = 2, daLista = 11, tituloDaLista = 17, tarja = 24;
        // A frame of two rows of 30 takes 62, a hidden one nothing.
        const auto quadro = [&](bool exibe, int linhas) { return exibe ? linhas * linha + entreQuadros : 0; };
        const auto lista = [&](bool exibe, size_t celulas) {
            // Rounds up to full lines of five, at most three: 7 cells give (7 + 4) / 5 = 2 lines,
            // so 17 + 22 = 39.
            return exibe && celulas > 0 ? tituloDaLista + daLista * std::min(int(celulas + 4) / 5, 3) : 0;
        };
        // The very records that go to the report, so a strip is reserved exactly when its text
        // prints.
        const Linha marcas = situacao().junta(protocolo());
        // Each condition mirrors the one that shows the frame in preenche and poeCobranca. The
        // first volume is already in the fixed part; each further one takes 15.
        int ocupado = linhasFixas * linha + quadro(!nota_.Retirada.xLgr.isEmpty(), 2) + quadro(!nota_.Entrega.xLgr.isEmpty(), 2) +
                      quadro(opcoes_.ExibeCampoFatura && faturaDe(nota_, {})["EXIBE"].sim(), 1) + quadro(totais()["COM_ISSQN"].sim(), 1) +
                      lista(opcoes_.ExibeCampoDuplicata, nota_.Cobr.Dup.size()) +
                      lista(opcoes_.ExibeCampoDePagamento == eipQuadro, nota_.pag.size()) +
                      15 * std::max(int(nota_.Transp.Vol.size()) - 1, 0);
        for (const char* marca : {"TARJA", "AVISO", "CONTINGENCIA", "SEM_VALOR"}) ocupado += marcas[marca].vazio() ? 0 : tarja;
        // May be negative, which tells reparteAPrimeiraPagina that the page is overfull.
        return semAsLinhas - ocupado;
    }

    // A crowded landscape page gets lower rows, then a lower box of additional data, so that frames and items begin on it.
    // Gives the height up to which that box may be filled: even one that may grow has to leave room for the frames above it.
    int reparteAPrimeiraPagina() {
        constexpr int linhaBaixa = 26, caixaBaixa = 40;
        // Portrait keeps these values: the box starts at 136 and may be filled up to 420.
        int linha = opcoes_.AltLinhaComun, caixa = 136, maiorCaixa = 420;
        if (paisagem_) {
            // Taking the smaller one keeps a row height that the user already set below 26. Going
            // from 30 to 26 gains 40 on the ten fixed rows alone.
            if (sobraEmPaisagem(linha) < 0) linha = std::min(linha, linhaBaixa);
            // Measured again with the final row height. The box gives up what the page lacks or
            // gains what is left: -30 allows 82, 20 allows 132, always between 40 and 230.
            maiorCaixa = std::clamp(112 + sobraEmPaisagem(linha), caixaBaixa, 230);
            caixa = std::min(maiorCaixa, 112);
        }
        r_.variavel("alturaDaLinha", linha).variavel("alturaDosAdicionais", caixa);
        // Without automatic expansion the text may only fill the starting height.
        return opcoes_.ExpandirDadosAdicionaisAuto ? maiorCaixa : caixa;
    }

    // The longest beginning that fits the box and ends before a blank or line break; the rest follows the items.
    void divideDadosAdicionais(int altura) {
        const QString texto = opcoes_.ManterInformacoesDadosAdicionais(nota_);
        // Measures a beginning of the text in the style it will print in. The search below relies
        // on a longer beginning never being lower than a shorter one.
        const auto cabe = [&](qsizetype fim) { return r_.alturaDoTexto("complementares", texto.left(fim)) <= altura; };
        // When everything fits, both stay at the end and the continuation is empty.
        qsizetype corte = texto.size(), resto = corte;
        if (!cabe(corte)) {
            std::vector<qsizetype> cortes;
            for (qsizetype i = 0; i < texto.size(); ++i)
                if (texto[i] == u' ' || texto[i] == u'\r' || texto[i] == u'\n') cortes.push_back(i);
            // Finds the first break whose beginning no longer fits by halving, so a thousand
            // breaks need about ten measurements; the break before it is the last that fits.
            const auto demais = std::ranges::partition_point(cortes, cabe);
            // If not even the first word fits, or the text has no break at all, the whole of it
            // goes to the continuation.
            corte = demais == cortes.begin() ? 0 : *(demais - 1);
            // Skips the blank itself: "AB CD EF" cut at 5 gives "AB CD" and "EF". After a cut at a
            // carriage return, trimmed() drops the line feed left over.
            resto = demais == cortes.begin() ? 0 : corte + 1;
        }
        r_.variavel("adicionais", texto.left(corte)).variavel("continuacao", texto.mid(resto).trimmed());
    }

    Relatorio& r_;
    const TFiscNFeDANFeRL& opcoes_;
    const TNFe& nota_;
    const bool paisagem_;
};

}  // namespace

void preencheA4(Relatorio& relatorio, const TFiscNFeDANFeRL& opcoes, const TNFe& nota) { DanfeA4(relatorio, opcoes, nota).preenche(); }

}  // namespace danfe
