#include "arquivos_da_copia.h"

#include <QDir>
#include <QRegularExpression>

#include "platform/base/caminhos.h"
#include "platform/base/datas.h"

QString nomeComMomento(const QString& prefixo, const QDateTime& momento, const QString& extensao) {
    return prefixo + '_' + formataDataHora(momento, u"ddmmyyyy_hhnn") + extensao;
}

QDateTime momentoDoNome(const QString& arquivo) {
    static const QRegularExpression forma(R"(_(\d\d)(\d\d)(\d{4})_(\d\d)(\d\d)[^/_]*$)");
    const auto partes = forma.match(arquivo);
    const auto numero = [&](int parte) { return partes.captured(parte).toInt(); };
    const QDate dia(numero(3), numero(2), numero(1));
    const QTime hora(numero(4), numero(5));
    return dia.isValid() && hora.isValid() ? QDateTime(dia, hora) : QDateTime();
}

bool ehArquivoDeTrabalho(const QString& nome) {
    static const QRegularExpression forma(R"(^(Quorlan_\d{8}_\d{4}\.bck|(BKPBANCO|BKPXML_.+)_\d{8}_\d{4}\.zip)$)");
    return forma.match(nome).hasMatch();
}

std::vector<CopiaGuardada> copiasDaPasta(const QString& pasta) {
    std::vector<CopiaGuardada> copias;
    for (const QFileInfo& arquivo : QDir(caminho(pasta)).entryInfoList({"*.dts"}, QDir::Files))
        if (const QDateTime momento = momentoDoNome(arquivo.fileName()); momento.isValid()) copias.push_back({arquivo.filePath(), momento});
    std::ranges::stable_sort(copias, std::greater(), &CopiaGuardada::momento);
    return copias;
}
