#include "tabela_em_texto.h"

#include "platform/base/caminhos.h"
#include "platform/base/erro.h"
#include "platform/base/texto.h"
#include "platform/controls/mensagem.h"

QByteArray tabelaEmTexto(const Tabela& tabela) {
    QString texto;
    for (const Linha& linha : tabela) {
        QStringList valores;
        for (int i = 0; i < linha.tamanho(); ++i) valores << linha.em(i).texto().replace(u'|', u' ');
        texto += valores.join(u'|').replace("\r\n", " ").replace(u'\r', u' ').replace(u'\n', u' ') + "\r\n";
    }
    return para1252(texto);
}

void exportaComItens(const QString& nome, const Tabela& documentos, const Tabela& itens) {
    const QByteArray textoDosDocumentos = tabelaEmTexto(documentos), textoDosItens = tabelaEmTexto(itens);
    const QString dia = QDate::currentDate().toString("dd_MM_yyyy");
    const auto grava = [&](const QString& pasta) {
        const QString dosDocumentos = pasta + nome + '_' + dia + ".txt", dosItens = pasta + "Itens_" + dia + ".txt";
        gravaArquivo(dosDocumentos, textoDosDocumentos);
        gravaArquivo(dosItens, textoDosItens);
        return "Arquivos gerados :\n" + caminho(dosDocumentos) + '\n' + caminho(dosItens);
    };
    QString gerados;
    try {
        gerados = grava("C:\\");
    } catch (const Erro&) {  // Windows keeps the root for administrators
        gerados = grava("");
    }
    informa(gerados);
}
