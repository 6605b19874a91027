#include <QClipboard>
#include <QDesktopServices>
#include <QGuiApplication>

#include "core/common/address/UConsultaReceita.h"
#include "core/common/address/busca_de_endereco.h"
#include "core/common/address/cartao_cnpj.h"
#include "core/common/address/cep.h"
#include "core/forms/testing/usuario.h"
#include "platform/base/ini.h"
#include "platform/base/lista_threads.h"
#include "platform/base/segredos.h"
#include "platform/base/tarefas.h"
#include "tools/enderecos/servidor_de_enderecos.h"

namespace {

struct ComEndereco : TFrmDialogo {
    TDocumento documento{this, "CNPJ", "CNPJ_FOR"};
    TEdit nome{this, "Nome", "RAZAO_FOR"}, rua{this, "Rua", "END_FOR"}, numero{this, "Número", "NUM_FOR"};
    TEdit bairro{this, "Bairro", "BAI_FOR"}, cidade{this, "Cidade", "CID_FOR"};
    TComboBox uf{this, "UF", "EST_FOR", siglasDosEstados()};
    TMaskEdit cep{this, "CEP", "99999-999", "CEP_FOR"};
    TAlignEdit ibge{this, "IBGE", "CODIGO_IBGE", {.inicial = 3509502}};
    BuscaDeEndereco busca{{&documento, &nome, nullptr, &rua, &numero, &bairro, &cidade, &uf, &cep, &ibge}};

    ComEndereco() : TFrmDialogo("FORNECEDOR") {}
    QString endereco() const {
        return QStringList{rua.texto(), numero.texto(), bairro.texto(), cidade.texto(), uf.texto(), cep.texto(), ibge.texto()}.join('|');
    }
};
Tela tela = Tela::de<ComEndereco>();

const QString cnpjDoMoinho = "12.345.678/0001-95";
const QString enderecoDoMoinho = "RUA DO ROSARIO|88|CENTRO|JUNDIAI|SP|13201-015|3525904";
const QString cartaoCopiado =
    "REPÚBLICA FEDERATIVA DO BRASIL\r\nNÚMERO DE INSCRIÇÃO\r\n12.345.678/0001-95\r\nFILIAL\tCOMPROVANTE DE INSCRIÇÃO E DE SITUAÇÃO "
    "CADASTRAL\tDATA DE ABERTURA\r\n03/11/2005\r\n\r\nNOME EMPRESARIAL\r\nMOINHO  SERRA LTDA \r\n"
    "TÍTULO DO ESTABELECIMENTO (NOME DE FANTASIA)\r\n********\tPORTE\r\nME\r\nLOGRADOURO\r\nRUA DO ROSARIO\t \tNÚMERO\r\n88\t"
    "COMPLEMENTO\r\n\r\nCEP\r\n13.201-015\tBAIRRO/DISTRITO\r\nCENTRO\tMUNICÍPIO\r\nJUNDIAI\tUF\r\nSP\r\nSITUAÇÃO CADASTRAL\r\nATIVA";

QString quandoPronta(TfmConsultaReceita& janela) {
    atendeTelaAte([&] { return !janela.ocupada(); });
    return janela.lblStatus.texto();
}

TfmConsultaReceita& receita(Usuario& u) { return dynamic_cast<TfmConsultaReceita&>(*u.janela()); }

}  // namespace

class TesteDeEnderecos : public QObject {
    Q_OBJECT

    QTemporaryDir autoridade_;
    ServidorDeEnderecos servidor_{autoridade_.path()};
    QUrl aberta_;

    ComEndereco& abreComServidor(Usuario& u) {
        servidor_.apontaEstacao(u.estacao.path());
        return *u.abre<ComEndereco>();
    }
    void consultaPeloCaptcha(Usuario& u) {
        u.na("Consultar Receita", [&] {
            auto& janela = receita(u);
            QCOMPARE(quandoPronta(janela), "Captcha Pronto...");
            janela.ckRemoverEspacosDuplos = "S";
            u.digita(servidor_.ultimoCaptcha());
            u.fotografa("consulta-receita");
            u.tecla(Key_Return);
            quandoPronta(janela);
        });
        u.digita(cnpjDoMoinho);
        u.tecla(Key_F2);
    }

public slots:
    void navega(const QUrl& endereco) { aberta_ = endereco; }

private slots:
    void init() { servidor_.foraDoAr.clear(); }

    void cnpjPreencheOCadastro() {
        Usuario u;
        auto& f = abreComServidor(u);
        consultaPeloCaptcha(u);
        QCOMPARE(u.mensagens(), QStringList());
        QCOMPARE(f.nome.texto(), "MOINHO SERRA & VALE INDUSTRIA, COMERCIO E IMPORTACAO DE FARI");
        QCOMPARE(f.endereco(), enderecoDoMoinho);
        QVERIFY(ehProtegido(LeIni(iniDaEstacao, "CEP", "Senha")));
    }

    void semServicoDeCepOCodigoVemDaTabela() {
        Usuario u;
        auto& f = abreComServidor(u);
        servidor_.foraDoAr = "/cep";
        consultaPeloCaptcha(u);
        QVERIFY(u.mensagem().startsWith("Os dados da Receita foram preenchidos"));
        QCOMPARE(f.endereco(), enderecoDoMoinho);
    }

    void falhasAparecemNaJanela() {
        Usuario u;
        servidor_.apontaEstacao(u.estacao.path());
        servidor_.foraDoAr = "/receita";
        auto& janela = *u.abre<TfmConsultaReceita>({{"TipoConsulta", "CNPJ"}, {"CPFCNPJ", cnpjDoMoinho}});
        QVERIFY(quandoPronta(janela).startsWith("Erro ao Carregar o Captcha..."));
        servidor_.foraDoAr.clear();
        u.tecla(Key_F5);
        QCOMPARE(quandoPronta(janela), "Captcha Pronto...");

        const int pedidos = servidor_.pedidos;
        u.clica("Consultar");
        QCOMPARE(quandoPronta(janela), QString("É necessário Digitar o Captcha!"));
        QCOMPARE(servidor_.pedidos, pedidos);
        u.digita("errado\n");
        QVERIFY(quandoPronta(janela).startsWith("Erro na Consulta..."));
        QVERIFY(janela.isVisible());
        u.fotografa("consulta-receita-erro");

        auto& deCpf = *u.abre<TfmConsultaReceita>({{"TipoConsulta", "CPF"}, {"CPFCNPJ", "529.982.247-25"}});
        quandoPronta(deCpf);
        QCOMPARE(deCpf.EditCNPJ.texto(), "529.982.247-25");
        u.digita("1\n");
        QVERIFY(quandoPronta(deCpf).startsWith("Erro na Consulta..."));
    }

    void fecharDuranteAConsultaNadaPreenche() {
        Usuario u;
        auto& f = abreComServidor(u);
        u.na("Consultar Receita", [&] {
            quandoPronta(receita(u));
            receita(u).EditCaptcha = servidor_.ultimoCaptcha();
            receita(u).ButBuscar.clica();
            receita(u).reject();
        });
        u.digita(cnpjDoMoinho);
        u.tecla(Key_F2);
        ListaThreads().TerminarTodos();
        QCoreApplication::processEvents();
        QVERIFY(f.nome.vazio());
    }

    void peloNavegador() {
        Usuario u;
        QDesktopServices::setUrlHandler("https", this, "navega");
        auto& f = *u.abre<ComEndereco>();
        u.na("Consultar Receita", [&] {
            u.tecla(Key_Return);
            QCOMPARE(aberta_.toString(), siteDaReceita().pagina);
            QCOMPARE(QGuiApplication::clipboard()->text(), "12345678000195");
            u.tecla(Key_F4);
            QVERIFY(u.mensagem().startsWith("Copie da"));
            QGuiApplication::clipboard()->setText(cartaoCopiado);
            u.tecla(Key_F4);
        });
        u.digita(cnpjDoMoinho);
        u.tecla(Key_F2);
        QDesktopServices::unsetUrlHandler("https");
        QCOMPARE(u.mensagens(), QStringList());
        QCOMPARE(f.endereco(), enderecoDoMoinho);
    }

    void leituraDoCartao() {
        const Linha empresa = leCartaoCnpj(cartaoCopiado, cnpjDoMoinho, false);
        const Linha esperada{{"Razao", "MOINHO  SERRA LTDA"}, {"Tipo", "FILIAL"}, {"Fantasia", ""}, {"Complemento", ""},
            {"Situacao", "ATIVA"}, {"Abertura", QDate(2005, 11, 3)}};
        for (const QByteArray& nome : esperada.nomes()) QCOMPARE(empresa[nome], esperada[nome]);
        QVERIFY_THROWS_EXCEPTION(Erro, leCartaoCnpj(cartaoCopiado, "11222333000181", false));
    }

    void cepPreencheOEndereco() {
        Usuario u;
        auto& f = abreComServidor(u);
        const auto busca = [&](const char* cep) {
            f.acao([&] { f.cep = cep, f.cep.focaliza(); });
            u.tecla(Key_F2);
            return u.mensagem();
        };
        QCOMPARE(busca("70040-010"), "");
        QCOMPARE(f.endereco(), QString("SETOR BANCÁRIO NORTE, QUADRA 1||ASA NORTE|BRASÍLIA|DF|70040-010|5300108"));
        QVERIFY(f.numero.temFoco());
        QCOMPARE(busca("99999-999"), QString("CEP não encontrado"));
        QCOMPARE(busca("999"), "Digite o CEP completo");
        GravaIni(iniDaEstacao, "CEP", "Senha", "outra");
        QVERIFY(busca("29010-002").contains("ou senha"));
        GravaIni(iniDaEstacao, "CEP", "Endereco", "");
        QVERIFY(busca("29010-002").contains("[CEP]"));
        QCOMPARE(f.ibge.codigo(), 5300108);
    }

    void codigoSegueACidadeDigitada() {
        Usuario u;
        auto& f = *u.abre<ComEndereco>();
        const auto codigoDe = [&](const char* cidade) {
            u.preenche(f.cidade, cidade);
            return f.ibge.texto();
        };
        f.uf = "SP";
        QCOMPARE(codigoDe("londrina"), "");
        f.uf.focaliza();
        u.digita("PR\n");
        QCOMPARE(f.ibge.texto(), "4113700");
        QCOMPARE(codigoDe("curitiba"), "4106902");
        QCOMPARE(codigoDe("são josé dos pinhais"), "4125506");
        QCOMPARE(codigoDe("lugar nenhum"), "");
        f.uf = "MT";
        QCOMPARE(codigoDe("vila bela da santissima trindade"), "5105507");
    }

    void demaisOperacoesDoServico() {
        Usuario u;
        servidor_.apontaEstacao(u.estacao.path());
        const CEPServicePort servico = GetCEPServicePort();
        QCOMPARE(aguarda([&] { return servico.obterVersao(); }), "1.0");
        QVERIFY(aguarda([&] { return servico.obterLogradouro("81560000"); }).endsWith("4106902"));
        QCOMPARE(aguarda([&] { return servico.obterCEPAuth("torres", "curitiba", "PR"); }), QStringList{"81560000"});
        QCOMPARE(aguarda([&] { return servico.obterCEP("<nenhuma>", "curitiba", "PR"); }), QStringList());
    }
};

QTEST_MAIN(TesteDeEnderecos)
#include "test_enderecos.moc"
