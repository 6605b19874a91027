// The entry form as the back office works it: the head is saved, then each item, and "Finalizar" closes the note.

#include "UNotaFiscal.h"
#include "nfe-issuer/invoice/dados_da_nota.h"
#include "nfe-issuer/invoice/faturas_da_nota.h"
#include "nfe-issuer/invoice/itens_de_vendas.h"
#include "nfe-issuer/invoice/livro_da_nota.h"
#include "platform/base/texto.h"

namespace {

const QString jaFoiEnviada = "NF-e ja foi enviada não pode ser alterada!";

QString resumoPorCst(const NotaEmMemoria& nota) {
    std::map<std::pair<QString, Currency>, Currency> somas;
    for (const Linha& item : nota.itens) somas[{item["CST"].texto(), item["ALIQ"].moeda()}] += brutoDoItem(item);
    const auto coluna = [](Currency valor) { return enchePelaEsquerda(valor.formata(), 10); };
    QStringList linhas;
    for (const auto& [chave, soma] : somas) {
        const auto& [cst, aliquota] = chave;
        linhas << "CST " + cst + "   " + coluna(soma) + (aliquota > 0 ? coluna((soma * aliquota / 100).arredonda(2)) : "");
    }
    return linhas.join('\n');
}

QString linhasDosCupons(const Linha& nota) {
    QStringList linhas;
    for (const Linha& cupom : leTabela("SELECT COO, ECF, DATA FROM NOTA_FISCAL_CF WHERE COD_NF = :COD_NF ORDER BY COD_VEN", nota))
        linhas << "LANÇAMENTO efetuado em decorrência de emissão do CUPOM FISCA N." + cupom["COO"].texto() + " ECF." +
                      cupom["ECF"].texto() + ", de " + cupom["DATA"].texto();
    return linhas.join('\n');
}

}  // namespace

std::optional<ItensPorPartes> TFrmNotaFiscal::itensPorPartes() {
    if (!porPartes_) return {};
    return ItensPorPartes{.grava = [this](const std::vector<Linha>& itens, const QString& erro) { gravaItens(itens, erro); },
        .trocaInformacoes = [this](const QString& texto) { MemoInformacoes = texto; },
        .cliente = [this] { return deFornecedor() ? Valor() : EdtCliFor.valor(); },
        .incluiCupons = [this] { incluiCupons(); }};
}

void TFrmNotaFiscal::acertaModo() {
    const bool noCabecalho = modo_ == Modo::Nova || modo_ == Modo::Alterando, gravada = modo_ == Modo::Gravada;
    for (Campo* campo : std::initializer_list<Campo*>{
             &ComboCliFor, &EdtCliFor, &ComboTipoCliente, &EdtCodTPV, &EdtCodTra, &EdtSerie, &EdtModelo, &EdtEmissao, &EdtSaida, &EdtHora})
        campo->libera(noCabecalho);
    ComboTipo.libera(modo_ == Modo::Nova);
    if (!noCabecalho) EdtNumero.libera(false);
    for (Peca* peca : std::initializer_list<Peca*>{&Itens, &Complementares, &Faturas, &BtnAlterar, &BtnFinalizar}) peca->libera(gravada);
    BtnNovo.libera(!noCabecalho);
    BtnGravar.libera(noCabecalho);
    BtnCancelar.libera(noCabecalho);
    BtnExcluir.mostra(true);
    BtnExcluir.libera(gravada || modo_ == Modo::Alterando);
    BtnConsultar.libera(podeConsultar_ && !bNotaAberta);
    BtnEnviar.libera(gravada && saidasDaNota.envia);
    BtnEmail.libera(gravada && saidasDaNota.enviaEmail);
    BtnGravar.destaca(noCabecalho);
    BtnFinalizar.destaca(gravada && bNotaAberta);
}

void TFrmNotaFiscal::exigeFinalizada() {
    exige(!bNotaAberta, "Nota Fiscal Aberta!, Finalize.");
    fecha();
}

void TFrmNotaFiscal::esvazia() {
    modo_ = Modo::Vazia;
    bNotaAberta = incluida_ = numeroRecusado_ = false;
    podeConsultar_ = true;
    Itens.cancela();
    carrega({});
    ficha.limpa();
    Itens.revela();
}

void TFrmNotaFiscal::inclui() {
    exigeFinalizada();
    exigeDireito(direito, 'I');
    esvazia();
    carrega({});
    modo_ = Modo::Nova;
    incluida_ = true;
    podeConsultar_ = false;
    ComboTipo.focaliza();
}

void TFrmNotaFiscal::consulta() {
    exigeFinalizada();
    if (const Linha nota = Tela::executa("TFrmConsNotaFiscal"); !nota.vazia()) exibe(nota["COD_NF"].inteiro());
}

void TFrmNotaFiscal::exibe(int codigo) {
    esvazia();
    mostraGravada(codigo);
    modo_ = Modo::Gravada;
    Itens.EdtCodPro.focaliza();
}

void TFrmNotaFiscal::alteraCabecalho() {
    exigeDireito(direito, 'A');
    if (encerrada_) throw Recusa(jaFoiEnviada, nullptr, atencao);
    Itens.cancela();
    Itens.revela();
    modo_ = Modo::Alterando;
    podeConsultar_ = false;
    EdtEmissao.focaliza();
}

// Whatever is written leaves the note open, so that its book record is not forgotten.
void TFrmNotaFiscal::gravaParte(const QString& erro, const NotaEmMemoria& nota) {
    exigeDireito(direito, incluida_ ? 'I' : 'A');
    bNotaAberta = false;  // if the save fails: a note that was sent or deleted meanwhile would hold the window for ever
    bool gravou = false;
    comErro(erro, [&] { gravou = guarda(nota); });
    if (!gravou) recusaPelaOutraEstacao();
    bNotaAberta = true;
    EdtDesconto = nota.cabecalho["DESCONTO_NF"];  // as typed, while the items are still worth less
    totaliza();
}

void TFrmNotaFiscal::gravaCabecalho() {
    confereCabecalho();
    gravaParte("Erro ao Gravar a Nota Fiscal", digitada());
    modo_ = Modo::Gravada;
    Itens.novo();
}

void TFrmNotaFiscal::gravaItens(const std::vector<Linha>& itens, const QString& erro) {
    NotaEmMemoria nota = digitada();
    nota.itens = itens;
    if (parametrosDaEmpresa()["SOMAR_POR_CST_NF"].sim()) nota.cabecalho.poe("INF_COMPL_NF", resumoPorCst(nota));
    gravaParte(erro, nota);
}

void TFrmNotaFiscal::incluiCupons() {
    const Linha escolha = Tela::executa("TFrmConsVendasCF", {{"COD_NF", EdtCodigo}});
    if (escolha.vazia()) return;
    const Operacao operacao = VerificaEstadoFora();
    Transacao t(*sessao().banco);
    NotaEmMemoria dosCupons = itensDosCupons(t, vendasEscolhidas(escolha), operacao), nota = digitada();
    t.confirma();
    const Valor tipo = dosCupons.cabecalho["TIPO_NOTA_FISCAL"];
    exige(nota.itens.empty() || tipo == nota.cabecalho["TIPO_NOTA_FISCAL"],
        "Estas vendas não têm NFC-e nem cupom: inclua-as em uma nota nova, ainda sem itens.");
    nota.cabecalho.poe("TIPO_NOTA_FISCAL", tipo);
    for (int ordem = Itens.proximaOrdem(); Linha & item : dosCupons.itens) nota.itens.push_back(item.poe("ORDEM", ordem++));
    for (const char* coluna : {"DESCONTO_NF", "OUTRAS_DESPESAS_NF"})
        nota.cabecalho.poe(coluna, nota.cabecalho[coluna].moeda() + dosCupons.cabecalho[coluna].moeda());
    (nota.referencias << dosCupons.referencias).removeDuplicates();
    nota.cupons = dosCupons.cupons;
    gravaParte("Erro ao Cadastra venda na NF-e. ", nota);
}

void TFrmNotaFiscal::refazRegistro() {
    if (!registroDaNota(ficha.lida).codigo || pergunta("Refazer o Registro Fiscal?", atencao)) escritura();
}

void TFrmNotaFiscal::finaliza() {
    if (encerrada_) throw Recusa(jaFoiEnviada, nullptr, atencao);
    exige(EdtDesconto <= EdtProdutos, "O Desconto não pode ser superior ao valor liquido da NF-e", EdtDesconto);
    if (TipoDeNota(ComboTipo.codigo()) == TipoDeNota::VendasComCupom) MemoInformacoes = linhasDosCupons(ficha.lida);
    grava();
    bNotaAberta = false;
    refazRegistro();
    if (const RegistroDaNota registro = registroDaNota(ficha.lida); registro.codigo)
        Tela::executa(registro.tela, {{"CODIGO", registro.codigo}});
    if (EdtModelo.texto() != "55") ofereceImpressao();
}

bool TFrmNotaFiscal::confirmaEnvio() const {
    Transacao t(*sessao().banco);
    const QString lembrete = lembreteDasFaturas(t, ficha.lida, true);
    const Resposta preferida = faturasDeOutroTipo(t, ficha.lida) ? Resposta::Nao : Resposta::Sim;
    t.confirma();
    return pergunta(lembrete, atencao, preferida);
}

void TFrmNotaFiscal::enviaFinalizada() {
    if (!ficha.lida["CHAVE_ACESSO_NFE"].vazio()) throw Recusa(jaFoiEnviada, nullptr, atencao);
    if (EdtModelo.texto() != "55") throw Recusa("Nota precisa ser modelo 55!", nullptr, "Aviso");
    if (bNotaAberta || alterada()) throw Recusa("Nota aberta precisa finalizar!", nullptr, "Aviso");
    if (!confirmaEnvio()) return;
    exigeComoMostrada();
    if (!registroDaNota(ficha.lida).emDia) refazRegistro();  // left open by a power cut; once sent, it can no longer be finished
    envia();
}
