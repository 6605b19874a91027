#pragma once

#include <QString>
#include <memory>

class QLabel;

namespace pos {

// The wait window: in front, painted at once, gone with its scope. It never takes the keyboard. Without a text it begins hidden.
class Espera {
public:
    explicit Espera(const QString& texto = "Aguarde...", const QString& titulo = "Aguarde");
    ~Espera();

    void mostra(const QString& texto);
    void esconde();

private:
    std::unique_ptr<QLabel> janela_;
};

}  // namespace pos
