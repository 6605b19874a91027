// Reads 100,000 rows of ten columns through the layer and through the bare client library, and compares the processor time.
#include <QTemporaryDir>
#include <cstring>

#include "bench/tempo.h"
#include "platform/database/banco.h"
#include "platform/database/cliente_firebird.h"

namespace {

// Fills a table in a new database and reads it whole in three ways by turns: through the layer,
// through LeitorDireto into one Produto a row, and through LeitorDireto keeping nothing. Each way
// counts by its best of seven rounds. Only the layer against the rows kept by the bare library
// decides the exit code; the fetch alone is printed for comparison.
constexpr int totalDeLinhas = 100'000;
constexpr double limite = 1.5;
constexpr char consulta[] = "SELECT * FROM PRODUTOS";
constexpr char esquema[] = R"(
    CREATE TABLE PRODUTOS (CODIGO INTEGER NOT NULL PRIMARY KEY, NOME VARCHAR(60), BARRAS VARCHAR(14), UNIDADE CHAR(3), SECAO INTEGER,
        PRECO NUMERIC(15, 2), CUSTO NUMERIC(15, 4), ESTOQUE NUMERIC(15, 3), CADASTRO DATE, ALTERADO TIMESTAMP);
    COMMIT;)";
// N counts down to 1 and every column derives from it: row 1234 gets section 34, price 86.38 and
// stock 1.234.
constexpr char carga[] = R"(
    EXECUTE BLOCK (N INTEGER = :N) AS BEGIN
        WHILE (N > 0) DO BEGIN
            INSERT INTO PRODUTOS VALUES (:N, 'CAFÉ TORRADO E MOÍDO ' || :N, 7890000000000 + :N, 'UN', MOD(:N, 40), :N * 0.07, :N * 0.0413,
                :N * 0.001, DATE '2024-01-01' + MOD(:N, 700), DATEADD(:N MINUTE TO TIMESTAMP '2024-01-01 08:00'));
            N = N - 1;
        END
    END)";

// The library alone, with its own layout of the row.
class LeitorDireto {
public:
    explicit LeitorDireto(const QString& arquivo) {
        // After the version byte, each option is a tag, the length of its value and the value: 4
        // bytes for UTF8, 6 for SYSDBA.
        static constexpr unsigned char opcoes[] = {
            isc_dpb_version1, isc_dpb_lc_ctype, 4, 'U', 'T', 'F', '8', isc_dpb_user_name, 6, 'S', 'Y', 'S', 'D', 'B', 'A'};
        const Referencia<Firebird::IProvider> provedor(clienteFirebird()->getDispatcher());
        anexo_.reset(provedor->attachDatabase(&s_, arquivo.toUtf8(), sizeof opcoes, opcoes));
    }

    // Calls `usa` with each row's buffer.
    template <class F>
    void percorre(F usa) {
        static constexpr unsigned char modo[] = {isc_tpb_version3, isc_tpb_read_committed, isc_tpb_rec_version, isc_tpb_nowait};
        Firebird::ITransaction* transacao = anexo_->startTransaction(&s_, sizeof modo, modo);
        Firebird::IResultSet* cursor =
            anexo_->openCursor(&s_, transacao, 0, consulta, SQL_DIALECT_V6, nullptr, nullptr, nullptr, nullptr, 0);
        const Referencia<Firebird::IMessageMetadata> formato(cursor->getMetadata(&s_));
        posicoes_.clear();
        // Only the offsets of the values are kept, not those of the null flags. That holds because
        // carga fills every column.
        for (unsigned i = 0; i < formato->getCount(&s_); ++i) posicoes_.push_back(formato->getOffset(&s_, i));
        // One buffer serves all rows: each fetch overwrites it, so `usa` must copy what it wants
        // to keep.
        linha_.resize(formato->getMessageLength(&s_));
        while (cursor->fetchNext(&s_, linha_.data()) == Firebird::IStatus::RESULT_OK) usa();
        // The cursor lives inside the transaction and goes first. Both calls release their
        // interface when they succeed, so these are bare pointers.
        cursor->close(&s_);
        transacao->commit(&s_);
    }

    template <class T>
    T numero(size_t coluna) const {
        T valor;
        // T must have exactly the size of the column. Copying the bytes avoids reading the char
        // buffer through a pointer of another type.
        std::memcpy(&valor, &linha_[posicoes_[coluna]], sizeof valor);
        return valor;
    }
    // A VARCHAR comes as a two-byte length followed by its bytes.
    QString texto(size_t coluna) const { return QString::fromUtf8(&linha_[posicoes_[coluna] + 2], numero<quint16>(coluna)); }
    // A CHAR has no length in front and is padded with spaces, which trimmed() takes off.
    // `tamanho` counts bytes, enough here since 'UN' is ASCII.
    QString textoFixo(size_t coluna, int tamanho) const { return QString::fromUtf8(&linha_[posicoes_[coluna]], tamanho).trimmed(); }

private:
    Situacao s_;
    Referencia<Firebird::IAttachment> anexo_;
    std::vector<unsigned> posicoes_;
    std::vector<char> linha_;
};

// What a program without the layer would read into.
struct Produto {
    qint32 codigo;
    QString nome, barras, unidade;
    qint32 secao;
    // NUMERIC arrives as an integer without its decimal point: a price of 86.38 is 8638.
    qint64 preco, custo, estoque;
    ISC_DATE cadastro;
    ISC_TIMESTAMP alterado;
};

int leDireto(LeitorDireto& l) {
    std::vector<Produto> produtos;
    l.percorre([&] {
        produtos.push_back({l.numero<qint32>(0), l.texto(1), l.texto(2), l.textoFixo(3, 3), l.numero<qint32>(4), l.numero<qint64>(5),
            l.numero<qint64>(6), l.numero<qint64>(7), l.numero<ISC_DATE>(8), l.numero<ISC_TIMESTAMP>(9)});
    });
    return int(produtos.size());
}

void mede(double& melhor, const std::function<int()>& leitura) {
    int lidas = 0;
    melhor = std::min(melhor, segundosDe([&] { lidas = leitura(); }));
    // A reading that lost rows would look fast, so it ends the run.
    if (lidas != totalDeLinhas) qFatal("rows are missing");
}

}  // namespace

int main() {
    const QTemporaryDir pasta;
    const Conexao conexao{pasta.filePath("bench.fdb")};
    Banco::cria(conexao);
    Banco banco(conexao);
    Transacao t(banco);
    t.script(esquema);
    t.executa(carga, {{"N", totalDeLinhas}});
    t.confirma();

    LeitorDireto leitor(conexao.endereco);
    double camada = 1e9, direto = 1e9, soBusca = 1e9;
    for (int rodada = 0; rodada < 7; ++rodada) {
        mede(camada, [&] { return Transacao(banco).consulta(consulta).tamanho(); });
        mede(direto, [&] { return leDireto(leitor); });
        mede(soBusca, [&] {
            int linhas = 0;
            leitor.percorre([&] { ++linhas; });
            return linhas;
        });
    }
    std::printf(
        "%d rows: layer %.3f s, bare library %.3f s, ratio %.2f (limit %.1f)\n", totalDeLinhas, camada, direto, camada / direto, limite);
    std::printf("fetching alone, keeping no value: %.3f s, ratio %.2f\n", soBusca, camada / soBusca);
    // True becomes exit code 1.
    return camada / direto > limite;
}
