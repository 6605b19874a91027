#include "caminhos.h"

#include <QCoreApplication>
#include <QDir>

#include "arquivos_em_uso.h"
#include "erro.h"
#include "ini.h"

namespace {

#ifdef Q_OS_WIN
constexpr bool temUnidades = true;
#else
constexpr bool temUnidades = false;
#endif

QString comBarras(QString texto) { return texto.replace(u'\\', u'/'); }

bool comecaComUnidade(const QString& texto) { return texto.size() >= 2 && texto[0].isLetter() && texto[1] == u':'; }

QString aPartirDoPrograma(const QString& texto) {
    const bool absoluto = !texto.startsWith(u'\\') && QDir::isAbsolutePath(texto) && !texto.startsWith(u':');
    return absoluto ? comBarras(texto) : pastaDoPrograma() + u'/' + comBarras(texto);
}

QString naUnidade(const QString& texto) {
    const QString letra = texto.left(1).toUpper();
    const QString pasta = LeIni(iniDaEstacao, "Pastas", letra);
    if (pasta.isEmpty() && temUnidades) return comBarras(texto);
    return aPartirDoPrograma(pasta.isEmpty() ? letra : pasta) + u'/' + comBarras(texto.mid(2));
}

QString naRede(const QString& texto) {
    const QStringList partes = comBarras(texto).split(u'/', Qt::SkipEmptyParts);
    const QString compartilhamento = "\\\\" + partes.mid(0, 2).join(u'\\');
    const QString pasta = LeIni(iniDaEstacao, "Pastas", compartilhamento);
    if (!pasta.isEmpty()) return aPartirDoPrograma(pasta) + u'/' + partes.mid(2).join(u'/');
    if (temUnidades) return comBarras(texto);
    throw Erro(QString("A pasta de rede %1 não está configurada. Informe onde ela fica nesta máquina na seção [Pastas] de %2.")
                   .arg(compartilhamento, iniDaEstacao));
}

// Documents named by a key or a moment were named by us, in one spelling, and lie by the ten thousand in their folders: listing one
// for each new name would hold up the sale.
bool temUmaSoGrafia(const QString& nome) {
    if (std::ranges::none_of(nome, [](QChar c) { return c.isLetter(); })) return true;
    return nome.front().isDigit() && (nome.endsWith(u".xml") || nome.endsWith(u".pdf"));
}

// Each part as written, else as the one existing name that differs in letter case only.
QString comoExiste(const QString& absoluto) {
    const qsizetype barra = absoluto.lastIndexOf(u'/');
    if (temUnidades || barra < 0 || QFileInfo::exists(absoluto)) return absoluto;
    const QString pasta = comoExiste(absoluto.first(barra)) + u'/';
    const QString nome = absoluto.sliced(barra + 1);
    if (temUmaSoGrafia(nome)) return pasta + nome;
    QStringList parecidos = QDir(pasta).entryList(QDir::AllEntries | QDir::Hidden, QDir::Unsorted);
    parecidos.removeIf([&](const QString& outro) { return outro.compare(nome, Qt::CaseInsensitive) != 0; });
    return pasta + (parecidos.size() == 1 ? parecidos[0] : nome);
}

}  // namespace

QString pastaDoPrograma() {
    const QString pasta = qEnvironmentVariable("PASTA_PROGRAMA");
    return pasta.isEmpty() ? QCoreApplication::applicationDirPath() : QDir(pasta).absolutePath();
}

QString caminho(const QString& texto) {
    const QString absoluto = comecaComUnidade(texto)    ? naUnidade(texto)
                             : texto.startsWith("\\\\") ? naRede(texto)
                                                        : aPartirDoPrograma(texto);
    const QString local = comoExiste(QDir::cleanPath(absoluto));
    return comBarras(texto).endsWith(u'/') && !local.endsWith(u'/') ? local + u'/' : local;
}

QString caminhoDentroDe(const QString& pasta, const QString& nome) {
    const QString relativo = QDir::cleanPath(comBarras(nome));
    const QString primeiro = relativo.section(u'/', 0, 0);
    if (primeiro.isEmpty() || primeiro == u"." || primeiro == u".." || relativo.contains(u':') || relativo.contains(QChar(0)))
        throw Erro(QString("O nome \"%1\" não designa um arquivo dentro da pasta %2.").arg(nome, pasta));
    return comoExiste(QDir::cleanPath(caminho(pasta) + u'/' + relativo));
}

bool existeArquivo(const QString& arquivo) { return QFileInfo(caminho(arquivo)).isFile(); }

QByteArray leArquivo(const QString& arquivo) {
    QFile origem(caminho(arquivo));
    insiste([&] { return origem.open(QIODevice::ReadOnly) || !origem.exists(); });
    const QByteArray conteudo = origem.isOpen() ? origem.readAll() : QByteArray();
    if (origem.error() != QFile::NoError)
        throw Erro(QString("Não foi possível ler o arquivo %1: %2").arg(origem.fileName(), origem.errorString()));
    return conteudo;
}

QString caminhoParaGravar(const QString& arquivo) {
    const QString local = caminho(arquivo);
    const QString pasta = QFileInfo(local).path();
    if (!QDir().mkpath(pasta)) throw Erro(QString("Não foi possível criar a pasta %1. Verifique o caminho e as permissões.").arg(pasta));
    return local;
}

void gravaArquivo(const QString& arquivo, QByteArrayView conteudo) {
    ArquivoNovo destino(caminhoParaGravar(arquivo));
    // Unbuffered, so that a full disk shows in write() and not in a flush whose failure commit() overlooks.
    if (!destino.open(QIODevice::WriteOnly | QIODevice::Unbuffered) || destino.write(conteudo.data(), conteudo.size()) != conteudo.size() ||
        !destino.flush() || !destino.commit())
        throw Erro(QString("Não foi possível gravar o arquivo %1: %2").arg(destino.fileName(), destino.errorString()));
}
