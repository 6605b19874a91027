#pragma once

#include <QStringList>
#include <functional>
#include <memory>
#include <vector>

class QIODevice;
namespace papel {
struct Pagina;
}

struct Impressao {
    QString impressora{};  // a name that is not installed ("Default", "") means the default printer
    bool visualiza = false;
    bool dialogo = false;  // the printer dialog first; not with the preview, which has its own
    int copias = 1;
};

// Whatever makes pages. Preview, printer and PDF are the same three outputs for all of them.
class Imprimivel {
public:
    using RecebePagina = std::function<void(papel::Pagina&&)>;
    virtual ~Imprimivel() = default;

    QString titulo, autor, assunto, palavrasChave;

    // With PASTA_IMPRESSAO the job becomes a PDF in that folder; off screen, where nobody could close it, so does a preview.
    // False when the user left the printer dialog, or a preview from which he neither printed nor saved.
    bool imprime(const Impressao& como = {}) const;
    void gravaPdf(const QString& arquivo) const;  // the whole file or none
    QByteArray pdf() const;
    QString textoSimples() const;  // pages apart by form feeds

    // Hands over each page as it is finished.
    virtual void compoe(const RecebePagina& recebe) const = 0;

private:
    void escrevePdf(QIODevice& destino) const;
};

// Several printouts in one job, each with page numbers of its own.
class LoteDeImpressos : public Imprimivel {
public:
    template <std::derived_from<Imprimivel> T>
    void acrescenta(T impresso) {
        if (titulo.isEmpty()) titulo = impresso.titulo;
        impressos_.push_back(std::make_shared<T>(std::move(impresso)));
    }
    bool vazio() const { return impressos_.empty(); }
    void compoe(const RecebePagina& recebe) const override;

private:
    std::vector<std::shared_ptr<const Imprimivel>> impressos_;
};

QStringList impressorasInstaladas();
