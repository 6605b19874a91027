/*
 * Stores passwords in two ways: as a salted scrypt digest when they only have to be checked, and
 * under AES-256-GCM when the program needs them back. The marker at the start of a stored text
 * tells which form it has, and text without one is taken as plain, so older settings go on
 * working. The key lives in a file that the first `protege` creates; `revela` only reads it, since
 * a new key could open nothing. `leSegredo` joins both, protecting a plain setting as it reads it.
 */
#include "segredos.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <QTemporaryFile>

#include "caminhos.h"
#include "diario.h"
#include "erro.h"
#include "ini.h"

namespace {

#ifdef Q_OS_WIN
// OpenSSL would take its settings, and libraries that they name, from a folder that any user of the machine could make.
[[maybe_unused]] const int semConfiguracao = OPENSSL_init_crypto(OPENSSL_INIT_NO_LOAD_CONFIG, nullptr);
#endif

constexpr QLatin1String marcaDoResumo("$s1$"), marcaDoProtegido("$g1$");
// Base64 turns 12 bytes into 16 characters and 18 into 24; with the marker's 4 and one "$" that
// makes 45. Both sizes are multiples of three, so there is no padding.
constexpr int bytesDoSal = 12, bytesDoResumo = 18, tamanhoDoResumo = 45;
constexpr int bytesDaChave = 32, bytesDoVetor = 12, bytesDoSelo = 16;

const uchar* entrada(const QByteArray& bytes) { return reinterpret_cast<const uchar*>(bytes.constData()); }
uchar* saida(QByteArray& bytes) { return reinterpret_cast<uchar*>(bytes.data()); }

void exige(int resultado) {
    if (resultado != 1) throw Erro("Falha na biblioteca de criptografia (OpenSSL).");
}

QByteArray aleatorios(int quantos) {
    QByteArray bytes(quantos, 0);
    exige(RAND_bytes(saida(bytes), quantos));
    return bytes;
}

// The cost numbers are not kept in the result, so changing them, or either size, would make the
// digests already stored stop matching.
QString resumo(const QString& senha, const QByteArray& sal) {
    const QByteArray clara = senha.toUtf8();
    QByteArray derivada(bytesDoResumo, 0);
    exige(EVP_PBE_scrypt(
        clara.constData(), size_t(clara.size()), entrada(sal), size_t(sal.size()), 16384, 8, 1, 0, saida(derivada), bytesDoResumo));
    return marcaDoResumo + QString::fromLatin1(sal.toBase64() + '$' + derivada.toBase64());
}

// CRYPTO_memcmp takes the same time wherever the bytes differ.
bool iguais(const QByteArray& a, const QByteArray& b) {
    return a.size() == b.size() && CRYPTO_memcmp(a.constData(), b.constData(), size_t(a.size())) == 0;
}

// The rename never replaces a file: of two programs that make the key at once, both go on with the first one's.
void criaChave(const QString& arquivo) {
    QTemporaryFile nova(caminhoParaGravar(arquivo));
    const QByteArray texto = aleatorios(bytesDaChave).toHex() + '\n';
    const bool criada = nova.open() && nova.write(texto) == texto.size() && nova.flush() && nova.rename(arquivo);
    // Once renamed, the temporary file is the key itself and must not be deleted with this object.
    nova.setAutoRemove(!criada);
    if (!criada && !existeArquivo(arquivo))
        throw Erro(QString("Não foi possível criar a chave da instalação em %1: %2").arg(arquivo, nova.errorString()));
}

QByteArray leChave(const QString& arquivo) {
    // fromHex skips the line break at the end; the size check then catches a file that was cut
    // short.
    const QByteArray chave = QByteArray::fromHex(leArquivo(arquivo));
    if (chave.size() != bytesDaChave)
        throw Erro(QString("A chave da instalação em %1 está danificada. Copie o arquivo de outra estação.").arg(arquivo));
    return chave;
}

// The values matter: OpenSSL takes 0 for deciphering and 1 for enciphering.
enum Sentido { Decifra, Cifra };

// AES-256-GCM. Writes the seal when enciphering; when deciphering checks it, and gives nothing if it is wrong.
std::optional<QByteArray> transforma(
    Sentido sentido, const QByteArray& chave, const QByteArray& vetor, QByteArray dados, QByteArray& selo) {
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> contexto(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    uchar* bytes = saida(dados);
    int escritos = 0;
    exige(EVP_CipherInit_ex(contexto.get(), EVP_aes_256_gcm(), nullptr, entrada(chave), entrada(vetor), sentido));
    // Works in place on this function's own copy, which is possible because GCM output is as long
    // as its input.
    exige(EVP_CipherUpdate(contexto.get(), bytes, &escritos, bytes, int(dados.size())));
    // The expected seal must be set before the final call, which compares it; when enciphering,
    // the seal exists only after that call.
    if (sentido == Decifra) exige(EVP_CIPHER_CTX_ctrl(contexto.get(), EVP_CTRL_GCM_SET_TAG, bytesDoSelo, selo.data()));
    if (EVP_CipherFinal_ex(contexto.get(), bytes + escritos, &escritos) != 1) return {};
    if (sentido == Cifra) exige(EVP_CIPHER_CTX_ctrl(contexto.get(), EVP_CTRL_GCM_GET_TAG, bytesDoSelo, selo.data()));
    return dados;
}

}  // namespace

QString resumoDaSenha(const QString& senha) { return resumo(senha, aleatorios(bytesDoSal)); }

bool senhaConfere(const QString& digitada, const QString& guardada) {
    if (guardada.isEmpty()) return false;
    // A stored text that is not a digest is compared as the password itself.
    if (!ehResumo(guardada)) return iguais(digitada.toUtf8(), guardada.toUtf8());
    // The text begins with "$", so field 0 is empty, 1 is the version, 2 the salt and 3 the
    // digest.
    const QByteArray sal = QByteArray::fromBase64(guardada.section(u'$', 2, 2).toLatin1());
    return iguais(resumo(digitada, sal).toUtf8(), guardada.toUtf8());
}

// The length counts too: a plain password that merely begins with the marker is not taken for a
// digest.
bool ehResumo(const QString& guardada) { return guardada.size() == tamanhoDoResumo && guardada.startsWith(marcaDoResumo); }

QString arquivoDaChave() {
    const QString configurado = LeIni(iniDaEstacao, "Seguranca", "ArquivoChave");
    return caminho(configurado.isEmpty() ? "instalacao.chave" : configurado);
}

QString protege(const QString& segredo) {
    if (segredo.isEmpty()) return segredo;
    const QString arquivo = arquivoDaChave();
    if (!existeArquivo(arquivo)) criaChave(arquivo);
    // GCM must not use a vector twice with one key, so each call draws a new one, and the same
    // secret gives a different text each time.
    const QByteArray vetor = aleatorios(bytesDoVetor);
    QByteArray selo(bytesDoSelo, 0);
    // The key is read back from the file even when it was just created, as another program's file
    // may have won.
    const auto cifrado = transforma(Cifra, leChave(arquivo), vetor, segredo.toUtf8(), selo);
    exige(cifrado.has_value());
    // `revela` cuts the bytes in this same order: vector, seal, enciphered text.
    return marcaDoProtegido + QString::fromLatin1((vetor + selo + *cifrado).toBase64(QByteArray::OmitTrailingEquals));
}

QString revela(const QString& guardado) {
    if (!ehProtegido(guardado)) return guardado;
    const QString arquivo = arquivoDaChave();
    const QByteArray bytes = QByteArray::fromBase64(guardado.sliced(marcaDoProtegido.size()).toLatin1());
    // More than 28 bytes, since an empty secret is never enciphered. A missing key, a short text
    // and a wrong seal all end in the error below; a damaged key file throws its own from
    // `leChave`.
    if (existeArquivo(arquivo) && bytes.size() > bytesDoVetor + bytesDoSelo) {
        QByteArray selo = bytes.sliced(bytesDoVetor, bytesDoSelo);
        const auto claro = transforma(Decifra, leChave(arquivo), bytes.first(bytesDoVetor), bytes.sliced(bytesDoVetor + bytesDoSelo), selo);
        if (claro) return QString::fromUtf8(*claro);
    }
    throw Erro(
        QString("A senha guardada foi protegida com outra chave de instalação, ou está danificada. Copie para %1 a chave de outra estação "
                "e rode \"bvbanco estacao\" de novo. Só se nenhuma a tiver mais, informe a senha novamente nas configurações e copie a "
                "nova chave para todas as outras.")
            .arg(arquivo));
}

bool ehProtegido(const QString& guardado) { return guardado.startsWith(marcaDoProtegido); }

// A file that cannot be written, such as one copied with its protection, is no reason to refuse an invoice.
QString leSegredo(const QString& arquivo, const QString& secao, const QString& chave) {
    const QString guardado = LeIni(arquivo, secao, chave);
    try {
        if (!guardado.isEmpty() && !ehProtegido(guardado)) GravaIni(arquivo, secao, chave, protege(guardado));
    } catch (const Erro& erro) {
        anota(erro.texto());
    }
    // Outside the try: a failure to protect is only logged and the plain text still returned, but
    // a secret that cannot be opened reaches the caller as an error.
    return revela(guardado);
}
