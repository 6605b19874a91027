/*
 * Declares the thermal label window, with its controls as members. The caller fills etiquetas, a
 * row for each copy, before executa; printing turns those rows into strips.
 */
#pragma once

#include <QLabel>

#include "core/forms/ficha.h"
#include "etiquetas_de_roupa.h"

// Prints `etiquetas` on a thermal printer; it is opened with TIPO. Nothing that is chosen here is kept.
class TfrmConfigETQ : public TForm {
public:
    TfrmConfigETQ();
    Tabela etiquetas;

    Janela janela{this, "Configuração de etiquetas"};
    // pedido casts these codes straight to EscritorDeEtiqueta::Linguagem, so they have to follow
    // that enum's values.
    TComboBox Modelo{this, "Modelo:", "MODELO", {{"etqNenhuma", 0}, {"etqPpla", 1}, {"etqPPlb", 2}, {"etqZPLII", 3}, {"etqEpl2", 4}},
        {.inicial = 1, .colunas = 2}};
    TComboBox Portas{this, "Porta:", "",
        {{"LPT1"}, {"LPT2"}, {"COM1"}, {"COM2"}, {"COM3"}, {"\\\\localhost\\ZEBRA"}, {"\\\\127.0.0.1\\ARGOX"}, {"Digite a porta", 0}},
        {.colunas = 2}};
    TEdit OutraPorta{this, "Outra porta:", "", {.letras = Op::ComoDigitado, .colunas = 2}};
    TCaminho Logo{this, "Imagen 180x100 :", "LOGO", "BMP Monocromático (*.bmp)"};
    Controle<QLabel> Imagem{this, {.colunas = 0, .altura = 100}};
    TRotulo Nota{this};
    TBotao BtnApagar{this, "&Apagar Imagen", "", [this] {
                         Logo.limpa();
                         // Emptying the path is not enough: jobs take the picture from logotipo_.
                         mostraLogotipo({});
                     }};
    TBotao BtnTestar{this, "&Testar Etiqueta", "", [this] { testa(); }};
    TBotao BtnImprimir{this, "Clique Testar", "", [this] { envia(pedido().tiras(etiquetas)); }, {.principal = true}};
    TSair BtnSair{this};

private:
    void abre(const Linha& valores) override;
    void acerta() override;
    // "Digite a porta" is the one entry of Portas with a number as its value. A port added to the
    // list must stay a plain text, or it would open the free field.
    bool portaDigitada() const { return Portas.valor().tipo() == Valor::Numero; }
    void leLogotipo();
    void mostraLogotipo(const QImage& logotipo);
    EtiquetasDeRoupa pedido() const;
    void envia(const QByteArrayList& trabalhos);
    void testa();

    EtiquetasDeRoupa::Tipo tipo_ = EtiquetasDeRoupa::De50x70;
    QImage logotipo_;
    // Starts false, so printing is open until a test fails.
    bool testeFalhou_ = false;
};
