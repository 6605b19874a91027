#include "uExcel.h"

#include "platform/base/caminhos.h"
#include "platform/base/datas.h"
#include "platform/files/planilha.h"
#include "platform/files/programas.h"

QString TExcel::Export(const Tabela& dados, const std::vector<int>& campos, const QStringList& titulos) {
    std::vector<ColunaDaPlanilha> colunas(dados.colunas().size());
    for (int i = 0; const size_t posicao : campos) {
        const QString titulo = titulos.value(i++);
        if (posicao < colunas.size()) colunas[posicao] = {dados.colunas()[posicao].nome, titulo};
    }
    const QString nome = "Registro de Saída";
    const QString arquivo =
        caminho("Planilhas/" + nome + formataDataHora(QDateTime::currentDateTime(), u" yyyy-mm-dd hhnnsszzz") + ".xlsx");
    gravaPlanilha(arquivo, dados, colunas, nome);
    abreParaOUsuario(arquivo);
    return arquivo;
}
