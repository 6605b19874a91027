/*
 * Compresses and expands whole byte arrays in gzip format with zlib. Both directions prepare a
 * stream over the caller's bytes and let one shared loop run zlib's step function until the stream
 * ends. That loop grows the output block by block and reports an unfinished stream, which the
 * callers turn into their own errors.
 */
#include "gzip.h"

#define ZLIB_CONST
#include <zlib.h>

#include <QScopeGuard>

#include "platform/base/erro.h"

namespace {

// Adding 16 to the window bits asks zlib for a gzip header and trailer instead of its own.
constexpr int janelaComCabecalhoGzip = MAX_WBITS + 16, usoDeMemoria = 8;
constexpr qsizetype tamanhoDoBloco = 64 << 10;

// The stream only points at the caller's bytes, which must outlive it. It is returned before zlib
// is initialised; afterwards the structure must not be copied, because zlib's state refers back to
// it.
z_stream fluxoDe(QByteArrayView entrada) {
    if (entrada.size() > std::numeric_limits<int>::max()) throw Erro("Dados grandes demais para o formato gzip.");
    z_stream fluxo{};
    fluxo.next_in = reinterpret_cast<const Bytef*>(entrada.data());
    fluxo.avail_in = uInt(entrada.size());
    return fluxo;
}

// Nothing when the stream does not come to its proper end.
std::optional<QByteArray> esgota(z_stream& fluxo, int (*passo)(z_streamp, int), int modo, qsizetype limite) {
    QByteArray saida;
    int estado = Z_OK;
    while (estado == Z_OK) {
        // Growing may move the buffer, so the output pointer is set again each time. For 150 KiB
        // the passes yield 64, 64 and 22 KiB, and the unused 42 KiB are chopped. Cut input ends
        // the loop with Z_BUF_ERROR, hence no result.
        saida.resize(saida.size() + tamanhoDoBloco);
        fluxo.next_out = reinterpret_cast<Bytef*>(saida.end() - tamanhoDoBloco);
        fluxo.avail_out = tamanhoDoBloco;
        estado = passo(&fluxo, modo);
        saida.chop(fluxo.avail_out);
        // Checked after each block, so the output passes the limit by at most one block before
        // this throws.
        if (saida.size() > limite) throw Erro("Os dados compactados (gzip) excedem o tamanho permitido.");
    }
    return estado == Z_STREAM_END ? std::optional(saida) : std::nullopt;
}

}  // namespace

QByteArray comprimeGzip(QByteArrayView dados) {
    z_stream fluxo = fluxoDe(dados);
    const auto encerra = qScopeGuard([&] { deflateEnd(&fluxo); });
    if (deflateInit2(&fluxo, Z_DEFAULT_COMPRESSION, Z_DEFLATED, janelaComCabecalhoGzip, usoDeMemoria, Z_DEFAULT_STRATEGY) == Z_OK)
        if (const auto saida = esgota(fluxo, deflate, Z_FINISH, std::numeric_limits<qsizetype>::max())) return *saida;
    throw Erro("Não foi possível compactar os dados (gzip).");
}

QByteArray descomprimeGzip(QByteArrayView comprimido, qsizetype limite) {
    z_stream fluxo = fluxoDe(comprimido);
    const auto encerra = qScopeGuard([&] { inflateEnd(&fluxo); });
    if (inflateInit2(&fluxo, janelaComCabecalhoGzip) == Z_OK)
        if (const auto saida = esgota(fluxo, inflate, Z_NO_FLUSH, limite)) return *saida;
    throw Erro("Os dados compactados (gzip) estão danificados ou incompletos.");
}
