/*
 * Turns the declaration of a record type into a list of field descriptions, and lets records reach
 * their fields through it. Each description holds a field's distance in bytes from the start of
 * the record, so one list serves every object of the type.
 */
#include "sped_registro.h"

#include <QScopeGuard>
#include <atomic>

#include "platform/files/texto_delimitado.h"

namespace sped {

namespace {
qptrdiff distancia(const void* inicio, const void* valor) { return static_cast<const char*>(valor) - static_cast<const char*>(inicio); }
}  // namespace

void Caderno::anota(const void* valor, Forma forma, int tamanho, int casas, int escala) {
    campos.push_back(
        {.forma = forma, .tamanho = tamanho, .casas = casas, .escala = escala, .lugar = distancia(inicio, valor), .vale = vale});
}

void Caderno::repete(const void* valor) {
    // The field must have been noted before. The repeat shares its place and measures and differs
    // only in when it applies.
    Campo campo = *std::ranges::find(campos, distancia(inicio, valor), &Campo::lugar);
    campo.vale = vale;
    campos.push_back(campo);
}

std::vector<Campo> descreve(void (*fazExemplar)()) {
    Caderno aberto;
    caderno = &aberto;
    // Runs even if the specimen throws; otherwise later fields on this thread would write into a
    // notebook that is gone.
    const auto fecha = qScopeGuard([] { caderno = nullptr; });
    fazExemplar();
    return aberto.campos;
}

qint64 emEscala(const Decimal& numero, int casas, int escala) {
    // With 2 decimals and scale 4, 12.346 is rounded to 1235 and then held as 123500.
    const auto bruto = numero.escalado(casas);
    if (!bruto) throw EFiscSPEDException("O valor " + numero.formata() + " é grande demais para o arquivo.");
    return PontoFixo{*bruto, casas}.comCasas(escala).bruto;
}

size_t Tipo::novoIndice() {
    static std::atomic<size_t> proximo;
    return proximo++;
}

// Empties the numbers from `de` to `ate`, both included. It needs `tipo_`, which is set only when
// the record joins the tree.
void Registro::limpa(const void* de, const void* ate, bool soZeros) {
    for (const Campo& campo : tipo_->campos) {
        if (campo.forma == Forma::Texto || campo.forma == Forma::Data) continue;
        if (campo.lugar < distancia(this, de) || campo.lugar > distancia(this, ate)) continue;
        if (!soZeros || valor<qint64>(campo) == 0) valor<qint64>(campo) = Nada::bruto;
    }
}

}  // namespace sped
