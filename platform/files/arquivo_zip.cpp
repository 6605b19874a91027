/*
 * Writes, lists, checks and extracts zip archives through libzip. Writing builds a draft in a
 * private folder beside the destination, flushes it to disk, reads all of it back and only then
 * gives it the final name, so a failure up to that point leaves an existing archive as it was.
 * Reading goes through one class that validates the directory and the entry names when it opens
 * the archive, and then hands out contents block by block. The writer checks its draft with that
 * same class, so an archive that the reader would refuse is not delivered.
 */
#include "arquivo_zip.h"

#include <zip.h>

#include <QDir>
#include <QScopeGuard>
#include <QUuid>
#include <cerrno>
#include <cstring>

#ifdef Q_OS_WIN
#include <io.h>
#else
#include <unistd.h>
#endif

#include "platform/base/arquivos_em_uso.h"
#include "platform/base/caminhos.h"
#include "platform/base/erro.h"

namespace {

using Pacote = std::unique_ptr<zip_t, decltype(&zip_discard)>;

Erro erroAoGravar(const QString& zip, const QString& motivo) {
    return Erro(QString("Não foi possível gravar o arquivo compactado %1: %2").arg(zip, motivo));
}

// The library's own texts are English.
QString textoDoErro(zip_error_t* erro) {
    // A system error says more than the library's code, so it is preferred when there is one.
    // ENOSPC and EACCES get texts of their own; others use the system's wording.
    if (zip_error_system_type(erro) == ZIP_ET_SYS && zip_error_code_system(erro) != 0) {
        const int codigo = zip_error_code_system(erro);
        return codigo == ENOSPC ? "o disco está cheio" : codigo == EACCES ? "sem permissão" : QString::fromLocal8Bit(strerror(codigo));
    }
    switch (zip_error_code_zip(erro)) {
        case ZIP_ER_NOZIP:
            return "está incompleto ou não é um arquivo zip";
        case ZIP_ER_CRC:
        case ZIP_ER_ZLIB:
        case ZIP_ER_COMPRESSED_DATA:
        case ZIP_ER_INCONS:
            return "o conteúdo não confere";
        default:
            return QString::fromUtf8(zip_error_strerror(erro));
    }
}

// For `zip_open`, which on failure returns a bare code because there is no archive object to hold
// the error. The text is copied into a QString before the temporary error is released.
QString textoDoErro(int codigo) {
    zip_error_t erro;
    zip_error_init_with_code(&erro, codigo);
    const QString texto = textoDoErro(&erro);
    zip_error_fini(&erro);
    return texto;
}

// An open archive for reading. Construction either yields a fully checked list of entries or
// throws, so the methods need not look at names again.
class Leitor {
public:
    // The index is the entry's place in the archive, not in `entradas`: with "a/" and "a/x.txt"
    // the list holds one element, whose index is 1.
    struct Entrada {
        zip_uint64_t indice;
        QString nome;
    };

    explicit Leitor(const QString& zip) : zip_(caminho(zip)) {
        if (!existeArquivo(zip_)) throw Erro("Arquivo não encontrado: " + zip_);
        int codigo = 0;
        pacote_.reset(zip_open(qUtf8Printable(zip_), ZIP_RDONLY | ZIP_CHECKCONS, &codigo));
        if (!pacote_) falha(textoDoErro(codigo));
        for (zip_int64_t i = 0; i < zip_get_num_entries(pacote_.get(), 0); ++i) {
            const QString nome = QString::fromUtf8(zip_get_name(pacote_.get(), zip_uint64_t(i), 0));
            // One bad name refuses the whole archive, before anything is listed or extracted. An
            // entry whose name cannot be read arrives here as an empty string and is refused as
            // well.
            if (saiDaPasta(nome)) throw Erro(QString("O arquivo compactado %1 tem uma entrada de nome inválido: \"%2\".").arg(zip_, nome));
            if (!nome.endsWith(u'/')) entradas.push_back({zip_uint64_t(i), nome});
        }
    }

    // The CRC is compared by the read that finds the end.
    void le(const Entrada& entrada, const std::function<void(QByteArrayView)>& recebe) {
        const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> dados(zip_fopen_index(pacote_.get(), entrada.indice, 0), zip_fclose);
        if (!dados) falha(entrada.nome + ": " + textoDoErro(zip_get_error(pacote_.get())));
        // The loop runs until a read gives 0; stopping earlier would skip the CRC comparison. A
        // negative result is not zero, so it enters the body and is reported there. The view
        // passed to `recebe` points into the shared block and is overwritten by the next read.
        while (const zip_int64_t lidos = zip_fread(dados.get(), bloco_.data(), zip_uint64_t(bloco_.size()))) {
            if (lidos < 0) falha(entrada.nome + ": " + textoDoErro(zip_file_get_error(dados.get())));
            recebe({bloco_.constData(), lidos});
        }
    }

    std::vector<Entrada> entradas;

private:
    // Backslashes count as separators, so "a\..\b" is refused like "a/../b". Whole parts are
    // compared, so a name such as "a..b" passes. The colon rules out drive letters.
    static bool saiDaPasta(QString nome) {
        nome.replace(u'\\', u'/');
        return nome.isEmpty() || nome.startsWith(u'/') || nome.contains(u':') || nome.split(u'/').contains("..");
    }

    [[noreturn]] void falha(const QString& motivo) const {
        throw Erro(QString("O arquivo compactado %1 está danificado ou não pôde ser lido (%2).").arg(zip_, motivo));
    }

    QString zip_;
    Pacote pacote_{nullptr, zip_discard};
    QByteArray bloco_{256 << 10, Qt::Uninitialized};
};

// Numbers go before the last suffix: if "nota.txt" and "nota (2).txt" are taken, the result is
// "nota (3).txt". Only entries already added to the archive are seen, so each file must be added
// before the next name is chosen.
QString nomeLivre(zip_t* pacote, const QString& nome) {
    const QString sufixo = QFileInfo(nome).suffix(), fim = sufixo.isEmpty() ? "" : u'.' + sufixo;
    QString livre = nome;
    for (int n = 2; zip_name_locate(pacote, qUtf8Printable(livre), 0) >= 0; ++n)
        livre = nome.chopped(fim.size()) + " (" + QString::number(n) + u')' + fim;
    return livre;
}

void acrescenta(zip_t* pacote, const EntradaZip& entrada, const OpcoesZip& opcoes) {
    const QFileInfo origem(caminho(entrada.arquivo));
    // Checked here because libzip reads the contents only when the archive is closed, when the
    // failure would be harder to tie to one file.
    if (!origem.isFile() || !origem.isReadable()) throw Erro("não foi possível ler " + origem.filePath());
    // One file with a colon in its name must not make the whole archive one that we refuse.
    QString nome = QString(entrada.nome.isEmpty() ? origem.fileName() : entrada.nome).replace(u':', u'_');
    if (opcoes.numeraRepetidos) nome = nomeLivre(pacote, nome);
    zip_source_t* fonte = zip_source_file(pacote, qUtf8Printable(origem.filePath()), 0, 0);
    // With ZIP_FL_OVERWRITE, a repeated name replaces the earlier entry unless `nomeLivre` has
    // already changed it.
    const zip_int64_t indice = fonte ? zip_file_add(pacote, qUtf8Printable(nome), fonte, ZIP_FL_ENC_UTF_8 | ZIP_FL_OVERWRITE) : -1;
    // A successful add hands the source over to the archive; after a failed one it is still ours
    // to free.
    if (indice < 0) zip_source_free(fonte);
    // The library's own level, 9, takes several times as long for a database and saves next to nothing.
    constexpr int nivel = 6;
    if (indice < 0 || zip_set_file_compression(pacote, zip_uint64_t(indice), ZIP_CM_DEFLATE, nivel) < 0)
        throw Erro(origem.filePath() + ": " + textoDoErro(zip_get_error(pacote)));
}

void compacta(const QString& rascunho, const std::vector<EntradaZip>& entradas, const OpcoesZip& opcoes) {
    // The library writes no archive without entries: that is the closing record alone.
    if (entradas.empty()) return gravaArquivo(rascunho, QByteArray("PK\x05\x06") + QByteArray(18, '\0'));
    int codigo = 0;
    // ZIP_EXCL makes this fail if the draft already exists. Until the close succeeds, the deleter
    // drops the archive without writing it.
    Pacote pacote(zip_open(qUtf8Printable(rascunho), ZIP_CREATE | ZIP_EXCL, &codigo), zip_discard);
    if (!pacote) throw Erro(textoDoErro(codigo));
    for (const EntradaZip& entrada : entradas) acrescenta(pacote.get(), entrada, opcoes);
    // Only now are the files read.
    if (zip_close(pacote.get()) < 0) throw Erro(textoDoErro(zip_get_error(pacote.get())));
    // A successful `zip_close` has freed the archive, so the pointer must be let go or it would be
    // freed twice. After a failed close the archive still exists: its error can be read, and the
    // deleter discards it.
    std::ignore = pacote.release();
}

// Forces the draft's contents out of the system's cache, so that the final name cannot come to
// refer to data that a power cut would lose. The file is opened for writing because Windows
// flushes only through a writable handle.
void levaAoDisco(const QString& local) {
    QFile arquivo(local);
    if (!arquivo.open(QIODevice::ReadWrite | QIODevice::ExistingOnly)) throw Erro(arquivo.errorString());
#ifdef Q_OS_WIN
    if (_commit(arquivo.handle()) != 0) throw Erro(qt_error_string());
#else
    if (fsync(arquivo.handle()) != 0) throw Erro(qt_error_string());
#endif
}

void daNomeLivre(const QString& rascunho, const QString& destino) {
    QFile arquivo(rascunho);
    // `QFile::rename` does not overwrite, so a destination that appears after the check still
    // survives. The second look at the destination only picks the message.
    if (!insiste([&] { return !QFile::exists(destino) && arquivo.rename(destino); }))
        throw Erro(QFile::exists(destino) ? "o arquivo já existe." : arquivo.errorString());
}

// What lies in a folder takes its rights in Windows, and keeps them when it moves out: there it is made with those of the folder around it.
bool criaPasta(const QString& pasta) {
#ifdef Q_OS_WIN
    return QDir().mkdir(pasta);
#else
    return QDir().mkdir(pasta, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
#endif
}

}  // namespace

void gravaZip(const QString& zip, const std::vector<EntradaZip>& entradas, const OpcoesZip& opcoes) {
    // The draft's folder lies beside the destination, and so normally on the same volume, where
    // taking the final name is a rename and not a copy.
    const QString destino = caminhoParaGravar(zip);
    // In a folder of its own, so that what a power cut leaves is never taken for a file of the user's.
    const QString aoLado = QFileInfo(destino).path() + "/.compactando-" + QUuid::createUuid().toString(QUuid::Id128).left(8);
    if (!criaPasta(aoLado)) throw erroAoGravar(destino, "verifique as permissões da pasta e o espaço em disco.");
    // Set only once the folder is ours. It runs on success and on failure alike, and removes a
    // draft that was not moved away.
    const auto limpa = qScopeGuard([&] { QDir(aoLado).removeRecursively(); });
    const QString rascunho = aoLado + "/rascunho";
    try {
        compacta(rascunho, entradas, opcoes);
        // The order matters: flush, read back, restrict the rights, and only then the final name,
        // so the archive does not appear there unchecked or readable by others.
        levaAoDisco(rascunho);
        confereZip(rascunho);
        if (opcoes.soDoDono) QFile::setPermissions(rascunho, QFile::ReadOwner | QFile::WriteOwner);
        if (!opcoes.substituiArquivo) daNomeLivre(rascunho, destino);
    } catch (const Erro& erro) {
        throw erroAoGravar(destino, erro.texto());
    }
    // Outside the `try`, so an error from the replacement reaches the caller as it is, without the
    // wrapping text.
    if (opcoes.substituiArquivo) substituiArquivo(destino, rascunho);
}

QStringList listaZip(const QString& zip) {
    const Leitor leitor(zip);
    QStringList nomes;
    for (const Leitor::Entrada& entrada : leitor.entradas) nomes << entrada.nome;
    return nomes;
}

void confereZip(const QString& zip) {
    Leitor leitor(zip);
    // The contents are thrown away: reading to the end is what makes the library compare each CRC.
    for (const Leitor::Entrada& entrada : leitor.entradas) leitor.le(entrada, [](QByteArrayView) {});
}

// The mask sees only the last part of the name, so "*.bck" takes "dados/loja.bck". Entries are
// committed one at a time: a failure at the third leaves the first two in place.
QStringList extraiZip(const QString& zip, const QString& pasta, const QString& mascara) {
    Leitor leitor(zip);
    QStringList extraidos;
    for (const Leitor::Entrada& entrada : leitor.entradas) {
        if (mascara != u"*" && !QDir::match(mascara, QFileInfo(entrada.nome).fileName())) continue;
        ArquivoNovo destino(caminhoParaGravar(caminhoDentroDe(pasta, entrada.nome)));
        const auto exige = [&](bool gravou) {
            if (!gravou) throw Erro(QString("Não foi possível extrair %1 de %2: %3").arg(destino.fileName(), zip, destino.errorString()));
        };
        // Unbuffered, so that a full disk shows in the result of the very write that hit it.
        exige(destino.open(QIODevice::WriteOnly | QIODevice::Unbuffered));
        leitor.le(entrada, [&](QByteArrayView bloco) { exige(destino.write(bloco.data(), bloco.size()) == bloco.size()); });
        // Reached only after `le` has read the entry to its end, and so after its CRC was found
        // right.
        exige(destino.commit());
        extraidos << destino.fileName();
    }
    return extraidos;
}
