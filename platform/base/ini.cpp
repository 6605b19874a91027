#include "ini.h"

#include <QLockFile>

#include "caminhos.h"
#include "erro.h"
#include "texto.h"

namespace {

constexpr int esperaPelaTravaMs = 40'000;  // longer than the lock of a dead program lasts
constexpr char marcaUtf8[] = "\xEF\xBB\xBF";

std::optional<QStringView> secaoDe(QStringView linha) {
    linha = linha.trimmed();
    const qsizetype fim = linha.startsWith(u'[') ? linha.indexOf(u']') : -1;
    return fim < 0 ? std::nullopt : std::optional(linha.sliced(1, fim - 1).trimmed());
}

std::optional<QStringView> chaveDe(QStringView linha) {
    linha = linha.trimmed();
    const qsizetype igual = linha.startsWith(u';') ? -1 : linha.indexOf(u'=');
    return igual < 0 ? std::nullopt : std::optional(linha.first(igual).trimmed());
}

bool mesmoNome(std::optional<QStringView> lido, QStringView procurado) {
    return lido && lido->compare(procurado.trimmed(), Qt::CaseInsensitive) == 0;
}

QByteArray conteudo(const QString& arquivo) { return existeArquivo(arquivo) ? leArquivo(arquivo) : QByteArray(); }

QByteArray codificadoComo(const QByteArray& anterior, const QString& texto) {
    if (anterior.startsWith(marcaUtf8)) return marcaUtf8 + texto.toUtf8();
    const bool eraUtf8 = anterior.isValidUtf8() && std::any_of(anterior.begin(), anterior.end(), [](uchar byte) { return byte >= 0x80; });
    return eraUtf8 ? texto.toUtf8() : para1252(texto);
}

}  // namespace

TextoIni::TextoIni(const QString& texto)
    : linhas_(QString(texto).remove(u'\r').split(u'\n')), quebra_(texto.contains(u'\n') && !texto.contains(u'\r') ? "\n" : "\r\n") {
    if (linhas_.constLast().isEmpty()) linhas_.removeLast();
}

std::optional<TextoIni::Trecho> TextoIni::trecho(const QString& secao) const {
    const auto titulo =
        std::find_if(linhas_.begin(), linhas_.end(), [&](const QString& linha) { return mesmoNome(secaoDe(linha), secao); });
    if (titulo == linhas_.end()) return {};
    const auto seguinte = std::find_if(titulo + 1, linhas_.end(), [](const QString& linha) { return secaoDe(linha).has_value(); });
    return Trecho{titulo + 1 - linhas_.begin(), seguinte - linhas_.begin()};
}

qsizetype TextoIni::linhaDe(Trecho secao, const QString& chave) const {
    for (qsizetype i = secao.inicio; i < secao.fim; ++i)
        if (mesmoNome(chaveDe(linhas_[i]), chave)) return i;
    return -1;
}

QString TextoIni::le(const QString& secao, const QString& chave, const QString& padrao) const {
    const auto lugar = trecho(secao);
    const qsizetype i = lugar ? linhaDe(*lugar, chave) : -1;
    if (i < 0) return padrao;
    const QString valor = linhas_[i].sliced(linhas_[i].indexOf(u'=') + 1).trimmed();
    return valor.isEmpty() ? "" : valor;
}

void TextoIni::grava(const QString& secao, const QString& chave, const QString& valor) {
    // A line break would start another key.
    const QString numaLinha = QString(valor).remove(u'\r').replace(u'\n', u' ');
    const auto lugar = trecho(secao);
    if (!lugar) {
        linhas_ << u'[' + secao + u']' << chave + u'=' + numaLinha;
    } else if (const qsizetype i = linhaDe(*lugar, chave); i >= 0) {
        linhas_[i] = linhas_[i].first(linhas_[i].indexOf(u'=') + 1) + numaLinha;
    } else {
        qsizetype fim = lugar->fim;
        while (fim > lugar->inicio && !chaveDe(linhas_[fim - 1])) --fim;
        linhas_.insert(fim, chave + u'=' + numaLinha);
    }
}

QStringList TextoIni::secoes() const {
    QStringList nomes;
    for (const QString& linha : linhas_)
        if (const auto nome = secaoDe(linha)) nomes << nome->toString();
    return nomes;
}

QStringList TextoIni::chaves(const QString& secao) const {
    QStringList nomes;
    if (const auto lugar = trecho(secao))
        for (qsizetype i = lugar->inicio; i < lugar->fim; ++i)
            if (const auto nome = chaveDe(linhas_[i])) nomes << nome->toString();
    return nomes;
}

QString TextoIni::texto() const { return linhas_.isEmpty() ? "" : linhas_.join(quebra_) + quebra_; }

QString LeIni(const QString& arquivo, const QString& secao, const QString& chave, const QString& padrao) {
    return TextoIni(deUtf8Ou1252(conteudo(arquivo))).le(secao, chave, padrao);
}

void GravaIni(const QString& arquivo, const QString& secao, const QString& chave, const QString& valor) {
    const QString local = caminhoParaGravar(arquivo);
    QLockFile trava(local + ".lock");
    if (!trava.tryLock(esperaPelaTravaMs)) {
        const bool emUso = trava.error() == QLockFile::LockFailedError;
        throw Erro(
            QString("Não foi possível gravar o arquivo %1: %2")
                .arg(local, emUso ? "ele está em uso por outro programa." : "verifique as permissões da pasta e o espaço em disco."));
    }
    const QByteArray anterior = conteudo(local);
    TextoIni ini(deUtf8Ou1252(anterior));
    ini.grava(secao, chave, valor);
    if (const QByteArray novo = codificadoComo(anterior, ini.texto()); novo != anterior) gravaArquivo(local, novo);
}
