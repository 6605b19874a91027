/*
 * Stops a command until a valid access code is typed. exigeCodigoDeAcesso reads the codes from the
 * station's settings, runs TfSenha by its registered name and compares the SENHA it returns; a
 * failed check throws, so the caller goes no further.
 */
#include "USenhaDeAcesso.h"

#include "core/forms/telas.h"
#include "platform/base/ini.h"
#include "platform/base/segredos.h"

struct TfSenha : TForm {
    Janela janela{this, "Informe Senha", 3};
    TEdit EdtSenha{this, "Senha", "SENHA", {.tamanho = 60, .letras = Op::ComoDigitado, .colunas = 3, .senha = true}};

    TfSenha() {
        EdtSenha.tecla("Return", "", [this] { devolve({{"SENHA", EdtSenha}}); });
    }
    void abre(const Linha&) override { anuncia("Enter confirma / ESC cancela"); }
};

static Tela tela = Tela::de<TfSenha>();

void exigeCodigoDeAcesso() {
    QStringList codigos;
    for (const char* chave : {"CodigoAcesso1", "CodigoAcesso2"}) codigos << revela(LeIni(iniDaEstacao, "ConfiguracaoLocal", chave));
    exige(!codigos.join("").isEmpty(),
        QString("Defina o código de acesso na chave CodigoAcesso1 da seção [ConfiguracaoLocal] do arquivo %1.").arg(iniDaEstacao));
    const QString digitado = Tela::executa("TfSenha")["SENHA"].texto();
    // Tried in capitals and then as typed: "ab1" is compared as "AB1" first, so a code kept in
    // capitals also accepts small letters.
    const auto confere = [&](const QString& codigo) { return senhaConfere(digitado.toUpper(), codigo) || senhaConfere(digitado, codigo); };
    exige(std::ranges::any_of(codigos, confere), "Senha inválida!");
}
