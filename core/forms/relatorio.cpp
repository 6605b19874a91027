#include "relatorio.h"

#include "platform/base/ini.h"
#include "platform/base/tarefas.h"

Relacao::Relacao(TFrmRelatorio* form, const QString& titulo, const QString& modelo, const QString& sql) {
    form->setWindowTitle(titulo);
    form->modelo_ = modelo;
    form->sql_ = sql;
}

TFrmRelatorio::TFrmRelatorio()
    : BtnVis(this, "&Visualizar", {}, [this] { imprime(true); }, {.principal = true}),
      BtnImp(this, "&Imprimir", {}, [this] { imprime(false); }),
      BtnSair(this) {}

QString TFrmRelatorio::comando(Linha& valores) {
    QStringList onde, ordem{grupo()};
    for (Restricao* filtro : membros<Restricao>()) filtro->restringe(onde, valores);
    condicoes(onde, valores);
    for (TOrdem* escolhida : membros<TOrdem>()) ordem << escolhida->sql();
    ordem.removeAll("");
    return consulta() + (onde.isEmpty() ? "" : " WHERE (" + onde.join(") AND (") + ')') +
           (ordem.isEmpty() ? "" : " ORDER BY " + ordem.join(", "));
}

Relatorio TFrmRelatorio::relatorio() {
    confereCampos();
    Linha valores;
    const QString sql = comando(valores);
    Relatorio impresso(modelo());
    impresso.dados("DADOS", aguarda([&] { return leTabela(sql, valores); }));
    impresso.variavel("titulo", windowTitle()).variavel("empresa", sessao().sRazaoEmpresa).variavel("agrupado", !grupo().isEmpty());
    if (!grupo().isEmpty()) impresso.campo("Grupo", grupo().section('.', -1));
    variaveis(impresso);
    return impresso;
}

void TFrmRelatorio::imprime(bool visualiza) {
    relatorio().imprime({.impressora = LeIni(iniDaEstacao, "ConfiguracaoLocal", "IMPRESSORA_REL"), .visualiza = visualiza});
}

void TFrmRelatorio::prova() {
    TForm::prova();
    const auto prepara = [this] {
        acertaTudo();
        Linha valores;
        Transacao(*sessao().banco).descreve(comando(valores));
        if (!Relatorio::existe(modelo())) throw Erro("Não há o modelo " + modelo());
    };
    prepara();
    for (TFiltro* filtro : membros<TFiltro>())
        for (int i = filtro->quantas() - 1; i >= 0; --i) filtro->escolhe(i), prepara();
}
