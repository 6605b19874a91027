#include "referencias_da_nota.h"

#include <QFile>
#include <QFileDialog>

#include "fiscal/nfe-model/access_key.h"
#include "platform/base/texto.h"

namespace {

// A line names a key in any field, or in its third and fourth the register and the coupon of a sale with NFC-e.
QString chaveDaLinha(const QString& linha) {
    const QStringList campos = linha.split(';');
    for (const QString& campo : campos)
        if (ValidarChave(soDigitos(campo))) return soDigitos(campo);
    const int caixa = campos.value(2).toInt(), cupom = campos.value(3).toInt();
    if (cupom <= 0) return {};
    const Tabela vendas = leTabela(
        "SELECT CHAVE_NFCE FROM VENDAS WHERE CUPOM_FISCAL_VEN = :CUPOM "
        "AND COD_EMP + 0 = :CODEMP AND COD_CAI + 0 = :CAIXA AND CHAVE_NFCE <> ''",
        {{"CAIXA", caixa}, {"CUPOM", cupom}});
    return vendas.tamanho() == 1 ? soDigitos(vendas[0]["CHAVE_NFCE"].texto()) : QString();
}

}  // namespace

ReferenciasDaNota::ReferenciasDaNota(Lugar* lugar)
    : EdtChave(lugar, "Chave", "", {.tamanho = 60, .colunas = 5, .grupo = "Notas Referênciadas ( Devoluções )"}),
      BtnIncluir(lugar, "&Incluir", "",
          [this] {
              exige(!EdtChave.vazio(), "Digite a chave", EdtChave);
              incluiDigitada();
          }),
      BtnImportar(lugar, "Importar &TXT", "",
          [this] {
              const QString arquivo = QFileDialog::getOpenFileName(&Lista.janela(), "Importar TXT", {}, "Arquivos TXT (*.txt)");
              if (!arquivo.isEmpty()) importa(arquivo);
          }),
      Lista(lugar, {{.titulo = "Chave", .campo = "CHAVE", .texto = [](const Linha& l) { return FormatarChaveAcesso(l["CHAVE"].texto()); }}},
          {.linhas = 3}) {
    EdtChave.tecla("Return", "Incluir", [this] { EdtChave.vazio() ? procura() : incluiDigitada(); });
    Lista.setStatusTip("Del exclui a referência");
    Lista.aoExcluir = [this] {
        if (Lista.indice() < 0 || !Lista.lugar().editavel()) return;
        if (pergunta("Tem certeza que deseja excluir esta nota?", Lista.janela().windowTitle())) Lista.remove(Lista.indice());
    };
}

QStringList ReferenciasDaNota::chaves() const {
    QStringList chaves;
    for (const Linha& linha : Lista.linhas()) chaves << linha["CHAVE"].texto();
    return chaves;
}

void ReferenciasDaNota::mostraChaves(const QStringList& chaves) {
    Lista.esvazia();
    for (const QString& chave : chaves) InsereReferencia(chave);
}

void ReferenciasDaNota::InsereReferencia(const QString& chave) {
    if (!chaves().contains(soDigitos(chave))) Lista.acrescenta({{"CHAVE", soDigitos(chave)}});
}

void ReferenciasDaNota::incluiDigitada() {
    if (EdtChave.vazio() || !EdtChave.visivel()) return;
    exige(ValidarChave(soDigitos(EdtChave.texto())), "Chave de acesso inválida. Confira os seus 44 dígitos.", EdtChave);
    InsereReferencia(EdtChave.texto());
    EdtChave.limpa();
}

void ReferenciasDaNota::procura() { EdtChave = Tela::executa("TFrmConsNotaFiscal").ou("CHAVE_ACESSO_NFE"); }

void ReferenciasDaNota::importa(const QString& arquivo) {
    QFile texto(arquivo);
    if (!texto.open(QIODevice::ReadOnly)) throw Erro("Não foi possível abrir " + arquivo + '\n' + texto.errorString());
    QStringList falhas;
    for (int numero = 1; !texto.atEnd(); ++numero) {
        const QString linha = deUtf8Ou1252(texto.readLine()).trimmed();
        if (linha.isEmpty()) continue;
        const QString chave = chaveDaLinha(linha);
        chave.isEmpty() ? falhas.append(QString::number(numero)) : InsereReferencia(chave);
    }
    constexpr int maisLinhasNaMensagem = 30;
    const QString quais = falhas.mid(0, maisLinhasNaMensagem).join(", ") + (falhas.size() > maisLinhasNaMensagem ? "..." : "");
    if (!falhas.isEmpty()) throw Erro("Linhas não importadas, sem chave válida nem cupom com NFC-e: " + quais);
    informa("Importação Concluida");
}

void ReferenciasDaNota::acerta(bool doTipoDaNota) {
    for (Peca* peca : std::initializer_list<Peca*>{&EdtChave, &BtnIncluir, &BtnImportar, &Lista})
        peca->mostra(doTipoDaNota || !Lista.linhas().vazia());
    for (TBotao* botao : {&BtnIncluir, &BtnImportar}) botao->libera(Lista.lugar().editavel());
}
