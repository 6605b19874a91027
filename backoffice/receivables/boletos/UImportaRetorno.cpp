#include <QDir>

#include "backoffice/receivables/boleto-format/retorno.h"
#include "cobranca.h"
#include "core/forms/ficha.h"
#include "platform/base/caminhos.h"
#include "platform/base/datas.h"
#include "platform/base/lista_abreviada.h"

using namespace receber;

namespace {

// Spelled as the index UQ_BOLETOS_NOSSO_NUMERO is.
constexpr char doCedenteENumero[] = " WHERE COD_CEDENTE || '/' || NULLIF(TRIM(NOSSO_NUMERO), '') = :CHAVE";

std::vector<Icone> sinalDeEncontrado(const Linha& titulo) { return {titulo["ENCONTRADO"].sim() ? Icone::Visto : Icone::Cruz}; }

QString nomeLivreNosBackups(const QString& pasta) {
    const QString base = pasta + "/backups/Importado" + formataDataHora(QDateTime::currentDateTime(), u"ddmmyyhhnnss");
    QString nome = base + ".ret";
    for (int n = 2; existeArquivo(nome); ++n) nome = base + '_' + QString::number(n) + ".ret";
    return nome;
}

// The shop may have boletos from elsewhere.
QString osPrimeiros(const QStringList& numeros) { return listaAbreviada(numeros, 10); }

}  // namespace

// Gets COD_CEDENTE.
struct TfrmImportaRetorno : TForm {
    Janela janela{this, "Importação de Retorno", 9};
    TDBGrid Arquivos{
        this, {{"Arquivo", "NOME"}}, {.linhas = 5, .chave = {"NOME"}, .busca = "NOME", .grupo = "Selecione o arquivo de retorno"}};
    TBotao btnAbrir{this, "&Abrir", "", [this] { abreArquivo(); }, {.naFolha = true}};
    TDBGrid DBGrid{this,
        {{.titulo = "Encontrado", .sinais = sinalDeEncontrado}, {"Nosso Número", "NOSSO_NUMERO"}, {"Ocorrência", "OCORRENCIA"},
            {"Data Ocorrência", "DATA_OCORRENCIA"}, {"Valor Doc.", "VALOR_DOC", 0, "R$ 0.00"},
            {"Valor Recebido", "VALOR_RECEBIDO", 0, "R$ 0.00"}},
        {.linhas = 8}};
    TBotao btnImportar{this, "&Importar", "", [this] { importa(); }, {.principal = true}};
    TSair BtnSair{this};

    int CodCedente = 0;
    Cedente cedente;
    QString PastaRetornos, ArquivoCarregado;
    QByteArray conteudo;
    std::vector<Ocorrencia> ocorrencias;

    TfrmImportaRetorno() {
        Arquivos.aoEscolher = [this] { abreArquivo(); };
    }
    void abre(const Linha& valores) override {
        CodCedente = valores["COD_CEDENTE"].inteiro();
        cedente = CedenteCadastrado(CodCedente).conta;
        PastaRetornos = caminho(pastaConfigurada("PASTA_RETORNOS", "Pasta do arquivo Retorno"));
        listaArquivos();
    }
    void acerta() override { btnImportar.libera(!ArquivoCarregado.isEmpty()); }

    void listaArquivos() {
        Tabela arquivos;
        for (const QString& nome : QDir(PastaRetornos).entryList(QDir::Files, QDir::Name | QDir::IgnoreCase))
            arquivos.acrescenta({{"NOME", nome}});
        arquivos.vazia() ? Arquivos.esvazia("Nenhum arquivo em " + QDir::toNativeSeparators(PastaRetornos)) : Arquivos.carrega(arquivos);
    }
    void fechaArquivo() {
        ArquivoCarregado.clear();
        DBGrid.esvazia();
    }
    Linha chaveDe(const Ocorrencia& o) const { return {{"CHAVE", QString::number(CodCedente) + '/' + semZeros(o.sequencia)}}; }

    void abreArquivo() {
        if (Arquivos.atual().vazia()) return;
        fechaArquivo();
        const QString arquivo = PastaRetornos + '/' + Arquivos.atual()["NOME"].texto();
        try {
            conteudo = leArquivo(arquivo);
            ocorrencias = leRetorno(conteudo, cedente);
        } catch (const Erro& erro) {
            listaArquivos();
            throw Recusa(erro.texto(), nullptr, "Importação de Retornos");
        }
        Tabela titulos;
        Transacao t(*sessao().banco, Transacao::SoLeitura);
        for (const Ocorrencia& o : ocorrencias) {
            const bool encontrado = !t.linha(QString("SELECT COD FROM BOLETOS") + doCedenteENumero, chaveDe(o)).vazia();
            titulos.acrescenta({{"NOSSO_NUMERO", o.sequencia}, {"OCORRENCIA", o.descricao}, {"DATA_OCORRENCIA", o.data},
                {"VALOR_DOC", o.valor}, {"VALOR_RECEBIDO", o.pago}, {"ENCONTRADO", encontrado ? "S" : "N"}});
        }
        DBGrid.carrega(titulos);
        ArquivoCarregado = arquivo;
    }

    // Gives those that belong to no boleto.
    QStringList gravaPagamentos() {
        // Banks use the same name every day: a newer file must not go to the backups unread.
        if (leArquivo(ArquivoCarregado) != conteudo) throw Erro("O arquivo mudou depois de aberto. Abra-o novamente.");
        QStringList semBoleto;
        escreve([&](Transacao& t) {
            semBoleto.clear();
            for (const Ocorrencia& o : ocorrencias) {
                if (!o.pagamento) continue;
                const int pagos = t.executa(QString("UPDATE BOLETOS SET VALOR_RECEBIDO = :PAGO, DATA_PAGAMENTO = :DIA") + doCedenteENumero,
                    chaveDe(o).junta({{"PAGO", o.pago}, {"DIA", o.data}}));
                if (pagos == 0) semBoleto << semZeros(o.sequencia) + " (R$ " + o.pago.formata() + ')';
            }
        });
        return semBoleto;
    }
    void guardaArquivo() {
        QFile arquivo(ArquivoCarregado);
        if (!arquivo.rename(caminhoParaGravar(nomeLivreNosBackups(PastaRetornos)))) throw Erro(arquivo.errorString());
    }
    void importa() {
        const QString titulo = "Importador de retornos";
        QStringList semBoleto, semCobranca;
        comErroSob(titulo, "Erro ao importar ( ABORTADO ):", [&] { semBoleto = gravaPagamentos(); });
        for (const Ocorrencia& o : ocorrencias)
            if (o.semCobranca) semCobranca << semZeros(o.sequencia);
        comErroSob(titulo, "Os pagamentos foram importados, mas o arquivo não pôde ser movido para a pasta backups.\n",
            [this] { guardaArquivo(); });
        fechaArquivo();
        listaArquivos();
        QString resultado = "Importado com exito";
        if (!semBoleto.isEmpty()) resultado += "\nPagamentos sem boleto: " + osPrimeiros(semBoleto) + '.';
        if (!semCobranca.isEmpty()) resultado += "\nRecusados ou baixados pelo banco: " + osPrimeiros(semCobranca) + '.';
        informa(resultado, titulo);
    }
};

static Tela tela = Tela::de<TfrmImportaRetorno>().exemplo([] { return Linha{{"COD_CEDENTE", 1}}; });
