/*
 * Tests reading and writing XML and validating it against a schema. Texts are written with the
 * helper functions and read back, damaged or dangerous ones must be refused, and messages are
 * compared literally where the user depends on them. The tests share no state; only the schema
 * test needs files, in a folder of its own.
 */
#include <QTemporaryDir>
#include <QTest>

#include "platform/base/caminhos.h"
#include "platform/testing/teste.h"
#include "platform/xml/esquema.h"

class TesteDeXml : public QObject {
    Q_OBJECT

private slots:
    void leOQueFoiEscrito() {
        const QString texto = "Pão & \"café\" <1>";
        // Three fields are written but two children arrive, since an empty text writes no element.
        // The control character, which XML forbids, comes back as a blank.
        const DocumentoXml documento(
            grupoXml("a", campoXml("b", texto) + campoXml("vazio", u"") + campoXml("b", u"x\x01y"), atributoXml("n", texto)));
        QCOMPARE(documento.raiz().atributo("n"), texto);
        QCOMPARE(documento.raiz()["b"].texto(), texto);
        QCOMPARE(documento.raiz().filhos().size(), 2);
        QCOMPARE(documento.raiz().filhos("b")[1].texto(), "x y");
        QCOMPARE(documento.raiz()["nada"]["abaixo"].texto(), "");
        // The byte E3 is ã in ISO-8859-1 but invalid here as UTF-8, so this passes only if the
        // declaration is obeyed.
        QCOMPARE(DocumentoXml("<?xml version='1.0' encoding='ISO-8859-1'?><a>p\xE3o</a>").raiz().texto(), "pão");
    }

    void elementoAvulsoLevaSoOsEspacosQueUsa() {
        // The element inherits urn:n from the envelope and must declare it itself once alone,
        // while the prefix s, which it does not use, must not come along.
        const DocumentoXml envelope("<s:E xmlns:s='urn:s' xmlns='urn:n'><s:B><a k='é'><b>ç</b></a></s:B></s:E>");
        const QByteArray avulso = envelope.raiz().procura("a").xml();
        QVERIFY(avulso.startsWith("<a xmlns=\"urn:n\" k="));
        QVERIFY(avulso.endsWith("<b>ç</b></a>"));
        // Compared after a new parse, so it does not matter whether é was written directly or as a
        // character reference.
        QCOMPARE(DocumentoXml(avulso).raiz().atributo("k"), "é");
    }

    void recusaOQueNaoEConfiavel() {
        for (const char* texto : {"", "lixo", "<a><b></a>", "<!DOCTYPE a [<!ENTITY x SYSTEM 'file:///etc/passwd'>]><a>&x;</a>"})
            QVERIFY2(erroDe([&] { DocumentoXml{QByteArrayView(texto)}; }).startsWith("XML inválido"), texto);
    }

    void marcaGrandeDemaisNaoChegaAoLeitor() {
        // Above the limit of 65,536 bytes, and made of the very character that ends a tag outside
        // quotes.
        const QByteArray longo(70'000, '>');
        QCOMPARE(erroDe([&] { DocumentoXml("<a b='" + longo + "'/>"); }), "XML inválido: uma das marcas é grande demais.");
        // The same length in a comment and in CDATA is allowed. The open quotes in them would
        // mislead a scan that took them for tags.
        const DocumentoXml documento("<?xml version='1.0'?><!-- <b ' " + longo + " --><a><![CDATA[<b \" " + longo + "]]></a>");
        QVERIFY(documento.raiz().texto().size() > longo.size());
    }

    void esquemaDizOndeEOQue() {
        // Blank, accent and ampersand in the path, since all three can break when a path is turned
        // into a URI.
        const QTemporaryDir pasta(QDir::tempPath() + "/Pão & Cia-XXXXXX");
        gravaArquivo(pasta.filePath("pacote/tipos.xsd"),
            "<x:schema xmlns:x='http://www.w3.org/2001/XMLSchema'><x:simpleType name='digitos'><x:restriction base='x:string'>"
            "<x:pattern value='[0-9]+'/></x:restriction></x:simpleType></x:schema>");
        // Lies in a subfolder and differs in case from the name asked for below. Its include must
        // be found beside it.
        gravaArquivo(pasta.filePath("pacote/Lista.XSD"),
            "<x:schema xmlns:x='http://www.w3.org/2001/XMLSchema'><x:include schemaLocation='tipos.xsd'/><x:element name='a'>"
            "<x:complexType><x:sequence><x:element name='n' type='digitos' maxOccurs='unbounded'/><x:element name='fim'/></x:sequence>"
            "</x:complexType></x:element></x:schema>");
        const EsquemaXml esquema = EsquemaXml::daPasta(pasta.path(), "lista.xsd");
        QCOMPARE(esquema.valida("<a><n>1</n><fim/></a>"), QStringList());
        // Positions count from one. After the second n either another n or fim could follow, so
        // the message names both.
        QCOMPARE(esquema.valida("<a><n>1</n><n>x</n></a>"), QStringList({"a/n[2] \"x\": formato inválido", "a: falta o elemento n, fim"}));
        QCOMPARE(erroDe([&] { EsquemaXml::daPasta(pasta.path(), "outro.xsd"); }), "Schema não encontrado: outro.xsd");
    }
};

QTEST_GUILESS_MAIN(TesteDeXml)
#include "test_xml.moc"
