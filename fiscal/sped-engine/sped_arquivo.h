#pragma once

#include <deque>

#include "platform/files/texto_delimitado.h"
#include "sped_registro.h"

namespace sped {

// One tax file: its tree of records, and the writing of its blocks in their order. An object writes one file.
//
//     efd.novo<TRegistroC001>().IND_MOV = imComDados;
//     efd.novo<TRegistroC100>().VL_DOC = total;
//     efd.novo<TRegistroC190>().CFOP = "5102";   // goes under that C100
//     efd.WriteBloco('C', false);                // a pass: the documents are written and freed
//     efd.SaveFileTXT();
//
// A reference to a record is good until its block, or a pass of it, is written.
class TFiscSPED : public TFiscTXTClass {
public:
    QDate DT_INI, DT_FIN;
    QString Path;     // at first the program's folder
    QString Arquivo;  // with a folder of its own, `Path` is not used

    // Sees each record with its finished line, "|C100|...|", and may change the line; false leaves out the record and all below it.
    // The lines that only count (X990 and block 9) do not pass here, so the counts are always right.
    std::function<bool(const Registro&, QString& linha)> aoEscrever;

    // A new record under the last one of its parent type. A type of which there is only one is made once, and then returned.
    template <class R>
    R& novo() {
        const Tipo& tipo = tipoDe<R>();
        if constexpr (R::unico)
            if (Registro* existente = ultimoDe(tipo)) return static_cast<R&>(*existente);
        auto& registro = static_cast<R&>(pendura(tipo, std::make_unique<R>()));
        cria(typename R::Nasce{});
        return registro;
    }

    template <class R>
    R& ultimo() {
        return static_cast<R&>(existente(tipoDe<R>()));
    }

    // The first record of the type, under the last parent and not yet written, that suits; or none.
    template <class R>
    R* LocalizaRegistro(const std::function<bool(const R&)>& serve) {
        const Registro* ultimo = ultimoDe(tipoDe<R>());
        if (!ultimo || !ultimo->pai_) return nullptr;
        for (const auto& irmao : ultimo->pai_->filhos_)
            if (irmao && irmao->tipo_ == ultimo->tipo_ && serve(static_cast<R&>(*irmao))) return static_cast<R*>(irmao.get());
        return nullptr;
    }

    template <class R>
    qint64 linhasEscritas() {
        return uso(tipoDe<R>()).linhas;
    }

    void IniciaGeracao();
    // Writes the block and every earlier one that is still open. Block 9 ends the file, and only then does it appear under its name.
    // With false the block stays open for more records, unless its opening says that it has no data.
    void WriteBloco(char letra, bool FechaBloco = true);
    void SaveFileTXT();
    void CancelaGeracao();

    // For the rules of the records.
    void defineLeiaute(qint64 versao, const QString& UF, const QString& perfil = {});
    bool vale(const Vale& quando) const { return quando.em(leiaute_); }
    char blocoPedido() const { return blocoPedido_; }
    // Reports to `OnError`, and the record is written all the same. The texts stand for %1, %2...
    void exige(bool condicao, const char* aviso, const auto&... textos) const {
        if (condicao || !OnError) return;
        if constexpr (sizeof...(textos) == 0)
            OnError(QString::fromUtf8(aviso));
        else
            OnError(QString::fromUtf8(aviso).arg(QStringView(textos)...));
    }

protected:
    TFiscSPED();

    // A component makes its record 0000 and then its openings, in the order of the file.
    template <class... Registros>
    void cria(Com<Registros...>) {
        (novo<Registros>(), ...);
    }
    virtual void confereInicio() {}

private:
    enum class Fase { Nova, Iniciada, Concluida, Interrompida };

    // What this file knows of one record type.
    struct Uso {
        const Tipo* tipo = nullptr;
        Registro* ultimo = nullptr;
        qint64 linhas = 0;
        bool preparado = false;
        bool vale = false;
        std::vector<Campo> campos;  // those in force
    };

    struct Bloco {
        char letra;
        std::vector<std::unique_ptr<Registro>> raizes{};  // the last one is the opening
        bool gravado = false;
    };

    Uso& uso(const Tipo& tipo);
    const Uso& preparado(const Tipo& tipo);
    Registro* ultimoDe(const Tipo& tipo);
    Registro& existente(const Tipo& tipo);
    Registro& pendura(const Tipo& tipo, std::unique_ptr<Registro> registro);
    std::vector<Bloco>::iterator bloco(char letra);

    void gravaBloco(Bloco& bloco, bool fecha);
    void encerraBloco(char letra);
    void encerraArquivo();
    void escreve(Registro& registro, bool primeiroDoTipo);
    void escreveFilhos(Registro& pai);
    bool escreveLinha(Registro& registro, const std::vector<Campo>& campos);
    void escreveCampo(Registro& registro, const Campo& campo);
    void escreveContagem(const QString& sigla, qint64 numero);

    Fase fase_ = Fase::Nova;
    Leiaute leiaute_;
    char blocoPedido_ = 0;
    std::deque<Uso> usos_;  // by the index of the type; growing moves none of them
    std::vector<Bloco> blocos_;
    std::vector<std::pair<QString, qint64>> contagens_;  // of the closed blocks, for record 9900
};

}  // namespace sped
