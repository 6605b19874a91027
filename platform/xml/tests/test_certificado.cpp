/*
 * Tests how certificates are found, opened, listed and used to sign, both from PFX files and from
 * the system's repository. A test authority issues them into a temporary folder, and the
 * signatures made with them are checked again, also after tampering. The tests share that folder
 * and the serial of the first certificate, and Qt Test runs them in the order of declaration. The
 * counts in abrePeloNumeroDeSerie therefore rely on its running before others issue more files.
 */
#include <QTemporaryDir>
#include <QTest>

#include "platform/base/caminhos.h"
#include "platform/testing/teste.h"
#include "platform/xml/assinatura.h"
#include "platform/xml/chave_do_windows.h"
#include "platform/xml/testing/repositorio_de_teste.h"
#include "tools/certificadora/certificadora.h"

class TesteDeCertificado : public QObject {
    Q_OBJECT

    QTemporaryDir pasta;
    // Must stay below pasta: members are built in the order of declaration, and this one needs the
    // folder's path.
    Certificadora autoridade{pasta.filePath("ac")};
    const QString cnpj = "11222333000181";
    QString serie;

private slots:
    // Qt Test runs this slot once before the others, which count on serie and on the folder being
    // set.
    void initTestCase() {
        qputenv("PASTA_PROGRAMA", pasta.path().toLocal8Bit());
        serie = autoridade.emite({.cnpj = cnpj, .senha = "maçã", .titular = "PADARIA SÃO JOÃO"}, "Certificados/a.pfx");
    }

    void abrePeloNumeroDeSerie() {
        // Without a serial the password has to suffice, and here there is just one file.
        QCOMPARE(Certificado::abre("", "maçã").dados().numeroSerie, serie);
        const QString antigo =
            autoridade.emite({.cnpj = "99888777000100", .validoAte = QDate(2098, 12, 31), .cifraAntiga = true}, "Certificados/B.PFX");
        QCOMPARE(Certificado::abre(antigo, "1234").dados().cnpj, "99888777000100");
        // A serial may be typed with leading zeros, blanks, colons and small letters: 1A2B3C would
        // become "00 1a2b:3c" here and must still find its certificate.
        const DadosDoCertificado dados = Certificado::abre("00 " + serie.toLower().insert(4, ':'), "maçã").dados();
        QCOMPARE(dados.titular, "PADARIA SÃO JOÃO");
        QCOMPARE(dados.cnpj, cnpj);
        QCOMPARE(Certificado::lista().size(), 2);  // both were opened once
        QCOMPARE(Certificado::lista()[0].numeroSerie, serie);
        // With a password given, only the file that it opens counts: B.PFX has 1234, a.pfx has
        // another.
        QCOMPARE(Certificado::lista("1234").size(), 1);

        QCOMPARE(erroDe([&] { Certificado::abre(serie, "1234"); }), "Senha do certificado inválida");
        // Only the first line is compared, because the message goes on after it.
        QCOMPARE(erroDe([&] { Certificado::abre("ABC", "1234"); }).section('\n', 0, 0), "Certificado não encontrado: ABC");
        QVERIFY(erroDe([&] { Certificado::abre("", "1234"); }).startsWith("Certificado não encontrado"));
        gravaArquivo("lixo.pfx", "lixo");
        QVERIFY(erroDe([&] { Certificado::abre("", "1234", "lixo.pfx"); }).startsWith("O arquivo não contém um certificado"));
    }

    void assinaturaConfereSoComOMesmoConteudo() {
        // The unused prefix, the accent and the escaped quotes are places where the signed bytes
        // could come to differ from the text.
        const QByteArray xml = "<r xmlns=\"urn:x\" xmlns:alheio=\"urn:y\"><inf Id=\"X1\"><v>pão &quot;1&quot;</v></inf></r>";
        const QByteArray assinado = assinaXml(xml, "inf", Certificado::abre(serie, "maçã"));
        // Without its last four bytes, the closing tag of r, the text must reappear unchanged:
        // signing adds something before that tag and rewrites nothing. Line breaks are not allowed
        // either.
        QVERIFY(assinado.startsWith(xml.chopped(4)) && !assinado.contains('\n'));
        const auto confere = [](const QByteArray& texto) { return erroDe([&] { confereAssinatura(DocumentoXml(texto), "inf"); }); };
        // Works on a copy, so each forgery starts from the intact signed text.
        const auto trocado = [&](const char* de, const char* para) { return QByteArray(assinado).replace(de, para); };
        QCOMPARE(confereAssinatura(DocumentoXml(assinado), "inf").dados().numeroSerie, serie);
        // Changed content keeps the form of a signature but fails the check. A text without a
        // signature, or with a reference to something other than the element, is already refused
        // for its form.
        QVERIFY(confere(trocado("pão", "pao")).contains("não confere"));
        QVERIFY(confere(xml).contains("fora do padrão"));
        QVERIFY(confere(trocado("URI=\"#X1\"", "URI=\"file:///etc/passwd\"")).contains("fora do padrão"));
        // A forged element in front of the signed one.
        QVERIFY(confere(trocado("<inf ", "<inf Id=\"X1\"><v>falso</v></inf><inf ")).contains("não confere"));
    }

    void certificadoQueOSistemaGuarda() {
        RepositorioDeTeste repositorio;
        // Both certificates have the same serial, as after a renewal, but different CNPJs, which
        // shows below which of them was opened.
        const PedidoDeCertificado vencido{.cnpj = "44555666000181", .validoAte = QDate(2001, 1, 31), .numeroSerie = 0xABC1};
        const PedidoDeCertificado renovado{.cnpj = "44555666000262", .numeroSerie = vencido.numeroSerie};
        // The expired one goes in last, so that simply taking the newest entry would give the
        // wrong CNPJ. Both use the same file name, since the repository keeps what it has read.
        for (const PedidoDeCertificado& pedido : {renovado, vencido}) {
            autoridade.emite(pedido, "token.pfx");
            repositorio.guarda("token.pfx");
        }
        const auto lista = Certificado::lista();
        // Looks for one entry instead of counting, because on Windows the user's real store may
        // hold others. An empty arquivo tells it from a certificate in a file.
        const bool listado =
            std::ranges::any_of(lista, [](const auto& dados) { return dados.numeroSerie == "ABC1" && dados.arquivo.isEmpty(); });
        QVERIFY(listado);

        // The password is empty because the system holds the key.
        const Certificado certificado = Certificado::abre("abc1", "");
        QCOMPARE(certificado.dados().cnpj, renovado.cnpj);
        QCOMPARE(certificado.autoridades().size(), 1);
        const QByteArray assinado = assinaXml("<r><inf Id='X1'/></r>", "inf", certificado);
        QCOMPARE(confereAssinatura(DocumentoXml(assinado), "inf").der(), certificado.der());

        autoridade.emite({.cnpj = cnpj, .numeroSerie = 0xABC2}, "token.pfx");
        repositorio.guarda("token.pfx");
        // Opened while the certificate is there and kept while it is gone: the absence must show
        // at signing, not earlier.
        const Certificado retirado = Certificado::abre("ABC2", "");
        repositorio.esvazia();
        // Without its first letter the text fits both a capital and a small one.
        VERIFICA_TEXTO(erroDe([&] { retirado.assinaSha1("x"); }), "onecte o token");
        VERIFICA_TEXTO(erroDe([&] { Certificado::abre("ABC2", ""); }), "Certificado não encontrado: ABC2\nSe ele está em um token");
        // A file whose password is unknown might be the one sought, so the message must name it
        // besides suggesting the token.
        autoridade.emite({.cnpj = cnpj, .senha = "outra"}, "Certificados/nunca aberto.pfx");
        VERIFICA_TEXTO(
            erroDe([&] { Certificado::abre("ABC2", ""); }), "conecte-o e tente de novo.\nA senha não abre o arquivo nunca aberto.pfx");
        // token.pfx still holds ABC2. The object opened before must sign again without being
        // reopened, because the key is looked up by the certificate's DER at each signature.
        repositorio.guarda("token.pfx");
        QVERIFY(retirado.confereSha1("x", retirado.assinaSha1("x")));
    }

    // Wine keeps no key of CNG beyond the program, so none can belong to a certificate.
    void chaveDeCng() {
#ifdef Q_OS_WIN
        NCRYPT_PROV_HANDLE provedor = 0;
        NCRYPT_KEY_HANDLE chave = 0;
        QCOMPARE(NCryptOpenStorageProvider(&provedor, MS_KEY_STORAGE_PROVIDER, 0), 0);
        // Without a name the key is ephemeral and leaves nothing behind in the user's profile. It
        // can be used only once it is finalized.
        QCOMPARE(NCryptCreatePersistedKey(provedor, &chave, BCRYPT_RSA_ALGORITHM, nullptr, 0, 0), 0);
        QCOMPARE(NCryptFinalizeKey(chave, 0), 0);
        const ChaveDoWindows aberta(chave);
        // 32 bytes is the length of a SHA-256 digest. Its content does not matter, since neither
        // side hashes anything here.
        QByteArray resumo(32, 'r'), assinatura;
        QCOMPARE(aberta.assina(NID_sha256, resumo, assinatura), 0);
        BCRYPT_PKCS1_PADDING_INFO enchimento{BCRYPT_SHA256_ALGORITHM};
        const auto bytes = [](QByteArray& texto) { return reinterpret_cast<BYTE*>(texto.data()); };
        // Verified by Windows directly, with the same padding and hash name; zero means success.
        QCOMPARE(NCryptVerifySignature(chave, &enchimento, bytes(resumo), DWORD(resumo.size()), bytes(assinatura), DWORD(assinatura.size()),
                     BCRYPT_PAD_PKCS1),
            0);
#else
        QSKIP("only on Windows");
#endif
    }

    // Another library verifies, so it must arrive at the same canonical bytes.
    void formaCanonica() {
        const Certificado certificado = Certificado::abre(serie, "maçã");
        // Each text aims at a rule of canonical XML. Attributes are sorted, a CRLF becomes a
        // single line feed while &#13; stays a carriage return, and CDATA turns into escaped text.
        // An empty xmlns must stay where it cancels an outer name space, as in the second text,
        // and vanish where there is none, as in the third.
        for (const QByteArray xml : {
                 "<r xmlns='urn:x'><inf z='1' Id='X1' a=''><v/> <v b='&quot;&lt;>&amp;&#9;&#10;&#13;\n "
                 "é'>\"'&lt;&gt;&amp;&#13;\r\n\tç</v></inf></r>",
                 "<r xmlns='urn:x'><inf Id='X1' xmlns='urn:x'><a xmlns=''><b xmlns='urn:y'><c/></b></a></inf></r>",
                 "<r><inf Id='X1'><a xmlns=''/></inf></r>",
                 "<r xml:lang='pt'><inf Id='X1'/></r>",
                 "<r><inf Id='X1'><a xmlns:p='urn:p' p:k='1'><p:b/></a></inf></r>",
                 "<r><inf Id='X1'>a<!-- b --><?c d?><![CDATA[<e>]]></inf></r>",
             })
            QVERIFY2(erroDe([&] { confereAssinatura(DocumentoXml(assinaXml(xml, "inf", certificado)), "inf"); }).isEmpty(), xml);
    }
};

QTEST_GUILESS_MAIN(TesteDeCertificado)
#include "test_certificado.moc"
