#pragma once

#include <memory>

#include "platform/base/erro.h"
#include "sped_campos.h"

namespace sped {

class TFiscSPED;

struct EFiscSPEDException : Erro {
    using Erro::Erro;
};

// "C190" as a template argument.
struct Sigla {
    char16_t letras[5]{};

    constexpr Sigla(const char (&texto)[5]) { std::copy_n(texto, 4, letras); }
    constexpr QStringView texto() const { return {letras, 4}; }
    constexpr char bloco() const { return char(letras[0]); }
    constexpr quint32 numero() const { return quint32(letras[0]) << 24 | letras[1] << 16 | letras[2] << 8 | letras[3]; }
};

// What all records of one type share.
struct Tipo {
    Sigla sigla;
    quint32 ordem;  // among the children of one parent
    const Tipo* pai;
    Vale vale;
    bool unico;
    bool fica;
    size_t indice = novoIndice();
    std::vector<Campo> campos{};

    static size_t novoIndice();
};

template <class... Registros>
struct Com {};

class Registro {
public:
    // A record type hides these where it differs.
    using Nasce = Com<>;                  // children that are made with it, and written even when nobody touched them
    static constexpr bool unico = false;  // one under each parent
    static constexpr bool fica = false;   // kept after it is written, because later records ask for it

    Registro() {
        if (caderno) caderno->inicio = this;
    }
    Registro(const Registro&) = delete;
    Registro& operator=(const Registro&) = delete;
    virtual ~Registro() = default;

    QStringView REG() const { return tipo_->sigla.texto(); }

    // The rules of a type, in the order in which they are asked.
    virtual bool existe(TFiscSPED&) { return true; }             // false leaves out the record and all below it
    virtual void lista(TFiscSPED&) {}                            // once for all siblings of its type
    virtual void confere(TFiscSPED&) {}                          // before its line: reports and corrections
    virtual bool mostra(const Registro&) const { return true; }  // whether that child is written

protected:
    // Both act on the numbers from one field to another.
    void esvazia(const auto& de, const auto& ate) { limpa(&de, &ate, true); }  // the zeros among them become empty fields
    void apaga(const auto& de, const auto& ate) { limpa(&de, &ate, false); }   // all of them do

    Registro* pai_ = nullptr;

private:
    friend class TFiscSPED;
    enum class Estado : quint8 { Novo, Escrito, Omitido };

    void limpa(const void* de, const void* ate, bool soZeros);
    template <class T>
    T& valor(const Campo& campo) {
        return *reinterpret_cast<T*>(reinterpret_cast<char*>(this) + campo.lugar);
    }

    const Tipo* tipo_ = nullptr;
    std::vector<std::unique_ptr<Registro>> filhos_;
    Estado estado_ = Estado::Novo;
};

// A record type with the fields of `Base` under the parent type `P` (void for none). `quando` hides its subtree too.
template <class Base, class P, Sigla S, Vale quando = sempre>
struct Como : Base {
    using Pai = P;
    using Nasce = Com<>;
    static constexpr Sigla sigla = S;
    static constexpr Sigla ordem = S;
    static constexpr Vale vale = quando;

    auto& acima() const { return static_cast<Pai&>(*this->pai_); }
};

template <class Pai, Sigla S, Vale quando = sempre>
using Reg = Como<Registro, Pai, S, quando>;

template <class Pai, Sigla S, Vale quando = sempre>
struct Unico : Reg<Pai, S, quando> {
    static constexpr bool unico = true;
};

inline constexpr Codigo imComDados{u"0"}, imSemDados{u"1"};

// The first line of a block. Without data it hides whatever stands below it.
struct TOpenBlocos : Registro {
    static constexpr bool unico = true, fica = true;
    Texto IND_MOV{imSemDados};

    bool comDados() const { return IND_MOV == imComDados; }
    bool mostra(const Registro&) const override { return comDados(); }
};

template <Sigla S, Vale quando = sempre>
using Abertura = Como<TOpenBlocos, void, S, quando>;

std::vector<Campo> descreve(void (*fazExemplar)());

template <class R>
const Tipo& tipoDe() {
    static const Tipo tipo = [] {
        const Tipo* pai = nullptr;
        if constexpr (!std::is_void_v<typename R::Pai>) pai = &tipoDe<typename R::Pai>();
        Tipo novo{R::sigla, R::ordem.numero(), pai, R::vale, R::unico, R::fica};
        novo.campos = descreve([] { R exemplar; });
        return novo;
    }();
    return tipo;
}

}  // namespace sped
