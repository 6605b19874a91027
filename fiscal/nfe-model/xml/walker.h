#pragma once

// Walks a document field by field, in either direction, so that each group is described once:
//
//     if (const auto grupo = x.grupo("fat", temFatura)) {           // the condition counts only when writing
//         x.texto("Y03", "nFat", fatura.nFat, 1, 60);               // left out when empty
//         x.valor("Y04", "vOrig", fatura.vOrig, obrigatorio);       // 0.00 is written
//     }
//
// Writing never stops: what is wrong with a value becomes an alert under its id in the layout. Reading gives an absent tag its empty
// value and leaves an absent group alone. A condition on values must never gate the reading: put it in `se`.

#include <string>
#include <string_view>

#include "fiscal/nfe-model/nfe_xml.h"

struct _xmlNode;

enum Ocorrencia : bool { opcional, obrigatorio };

inline constexpr char conteudoInvalido[] = "Conteúdo inválido";
inline constexpr char nenhumValor[] = "Nenhum valor informado";

template <class... Quantias>
constexpr bool algumPositivo(Quantias... quantias) {
    return ((quantias.bruto() > 0) || ...);
}

inline bool temTexto(const QString& texto) { return !QStringView(texto).trimmed().isEmpty(); }

QString descricaoDaTag(std::string_view tag);

class XmlNFe {
public:
    using Nome = std::string_view;
    static constexpr int semLimite = 0;

    XmlNFe(TNFe& origem, const TNFeXmlWriterOptions& opcoes);  // writes
    XmlNFe(TNFe& destino, _xmlNode* elemento);                 // reads what is in the element

    const bool le;
    TNFe& nfe;
    const TNFeXmlWriterOptions& opcoes;
    int versao = 400;  // the layout, in hundredths

    bool se(bool escreve) const { return le || escreve; }
    XmlGerado resultado() const;

    // An open group; it closes at the end of the scope.
    class Grupo {
    public:
        explicit Grupo(XmlNFe* x) : x_(x) {}
        Grupo(const Grupo&) = delete;
        ~Grupo() {
            if (x_) x_->sai();
        }
        explicit operator bool() const { return x_; }

    private:
        XmlNFe* x_;
    };
    [[nodiscard]] Grupo grupo(Nome tag, bool escreve = true) { return Grupo(entra(tag, escreve) ? this : nullptr); }

    // One group for each item. The limit only draws an alert: no list is cut.
    template <class T, class Campos>
    void lista(const char* id, Nome tag, T& itens, int maximo, Campos campos) {
        if (le) {
            itens = T();
            itens.resize(conta(tag));
        } else
            confereQuantidade(id, tag, itens.size(), maximo);
        _xmlNode* anterior = nullptr;
        int posicao = 0;
        for (auto& item : itens) {
            anterior = entraNoItem(tag, anterior, ++posicao);
            const Grupo aberto(this);
            campos(*this, item);
        }
    }
    int posicaoNaLista() const { return niveis_.back().posicao; }
    void confereQuantidade(const char* id, Nome tag, size_t quantidade, int maximo);

    // Of the group just opened. False when the one being read has none.
    bool atributo(const char* nome, QString& valor);

    void texto(const char* id, Nome tag, QString& valor, int minimo, int maximo, Ocorrencia = opcional);
    void textos(const char* id, Nome tag, QStringList& valores, int tamanho, int maximoDeItens);
    void textoIntacto(Nome tag, QString& valor);  // neither filtered nor measured, and always written
    void digitos(const char* id, Nome tag, QString& valor, int minimo, int maximo, Ocorrencia = opcional);
    void inteiro(const char* id, Nome tag, int& valor, int minimo, int maximo, Ocorrencia = opcional);  // zeros fill the minimum
    void numero(const char* id, Nome tag, QString& valor, int minimo, int maximo);                      // the same, held as a text

    void decimal(const char* id, Nome tag, Currency& valor, int casas, int digitos, Ocorrencia = opcional);
    void decimal(const char* id, Nome tag, Decimal& valor, int casas);
    void valor(const char* id, Nome tag, Currency& quantia, Ocorrencia ocorrencia = opcional) {
        decimal(id, tag, quantia, 2, 15, ocorrencia);
    }
    void quantidade(const char* id, Nome tag, Currency& quantia, Ocorrencia ocorrencia = opcional) {
        decimal(id, tag, quantia, 4, 15, ocorrencia);
    }
    void aliquota(const char* id, Nome tag, Currency& percentual, Ocorrencia = opcional);

    void data(const char* id, Nome tag, QDate& valor, Ocorrencia = opcional);
    void mes(const char* id, Nome tag, QDate& valor);
    void hora(Nome tag, QTime& valor);
    void dataHora(const char* id, Nome tag, QDateTime& valor, Ocorrencia = opcional, int desdeQuandoTemFuso = 300);

    template <class E>
    void codigo(const char* id, Nome tag, E& membro, Ocorrencia ocorrencia = opcional) {
        if (!le) return escreveCampo(id, tag, linhaDoCodigo(membro).codigo, ocorrencia);
        const QStringView lido = codigoLido(tag);
        bool achou = false;
        membro = doCodigo<E>(lido, &achou);
        if (!achou && lido.size() == 2 && lido.front() == u'0') membro = doCodigo<E>(lido.last(1));  // some issuers write "07" for "7"
    }

    // Fields that bring their own check.
    void cnpjOuCpf(const char* idCnpj, const char* idCpf, QString& valor, Ocorrencia, bool completaComZeros = true);
    void cnpj(const char* id, QString& valor);
    void inscricaoEstadual(const char* id, QString& valor, Ocorrencia = opcional);  // digits, or "ISENTO"
    void estado(const char* id, Nome tag, QString& valor, Ocorrencia = opcional);
    void municipio(const char* id, Nome tag, int& valor, Ocorrencia = opcional);
    void chaveDeAcesso(const char* id, Nome tag, QString& valor);
    void telefone(const char* id, QString& valor, Ocorrencia = opcional);

    void acrescenta(QByteArrayView xmlPronto);
    void alerta(const char* id, Nome tag, const QString& mensagem, const char* descricao = nullptr);  // nothing when reading
    void alertaDeTamanho(const char* id, Nome tag, QStringView valor, int minimo, int maximo);

private:
    struct Nivel {
        Nome tag;
        int posicao = 0;  // in its list, from 1
        _xmlNode* elemento = nullptr;
    };

    bool entra(Nome tag, bool escreve);
    _xmlNode* entraNoItem(Nome tag, _xmlNode* anterior, int posicao);
    void sai();

    _xmlNode* procura(Nome tag, _xmlNode* anterior = nullptr) const;
    int conta(Nome tag);                          // fails when all the lists of the document together grow too long
    QByteArrayView conteudo(_xmlNode* elemento);  // trimmed; valid until the next call
    QByteArrayView conteudo(Nome tag) { return conteudo(procura(tag)); }
    QString textoLido(Nome tag);
    QStringView codigoLido(Nome tag);

    void escreveMarca(std::string_view abertura, Nome tag);
    void escreveCampo(const char* id, Nome tag, std::string_view escapado, Ocorrencia ocorrencia);
    void escreveTexto(const char* id, Nome tag, const QString& valor, int minimo, int maximo, Ocorrencia ocorrencia);
    void escreveDecimal(const char* id, Nome tag, qint64 escalado, int casas, int digitos);

    std::vector<Nivel> niveis_;
    int itensLidos_ = 0;
    std::string saida_;
    std::string rascunho_;
    char16_t codigoLido_[8]{};
    QStringList alertas_;
};
