/*
 * Holds the table of card clients that are reached through files, with the paths each one uses for
 * request, temporary, status and answer, and looks a client up by number. comum fills in the paths
 * that follow the shared naming pattern; the entries that depart from it are written out in full.
 */
#include "clientes_tef.h"

namespace {

// For folders req and resp it gives req\intpos.001, resp\intpos.sts and resp\intpos.001. nome
// changes those three, not the temporary: with IntPos the request is req\IntPos.001 and the
// temporary still req\intpos.tmp.
ClienteTEF comum(int numero, const QString& pedidos, const QString& respostas, const QString& programa, const QString& nome = "intpos") {
    const QString pedido = pedidos + '\\' + nome, resposta = respostas + '\\' + nome;
    return {numero, pedido + ".001", pedidos + R"(\intpos.tmp)", resposta + ".sts", resposta + ".001", programa};
}

}  // namespace

const std::vector<ClienteTEF>& clientesPorArquivo() {
    // Built on the first call and constant from then on, so references and pointers into it stay
    // good until the program ends.
    static const std::vector<ClienteTEF> clientes{
        comum(1, R"(C:\TEF_DIAL\req)", R"(C:\TEF_DIAL\resp)", R"(C:\TEF_DIAL\tef_dial.exe)"),
        comum(2, R"(C:\TEF_Disc\req)", R"(C:\TEF_Disc\resp)", R"(C:\TEF_Disc\tef_Disc.exe)"),
        comum(3, R"(C:\HiperTEF\req)", R"(C:\HiperTEF\resp)", R"(C:\HiperTEF\HiperTEF.exe)", "IntPos"),
        comum(5, R"(C:\TEF_GPU\req)", R"(C:\TEF_GPU\resp)", R"(C:\TEF_GPU\GPU.exe)"),
        {7, R"(C:\bcard\req\pergunta.txt)", R"(C:\bcard\req\pergunta.tmp)", R"(C:\bcard\resp\status.txt)", R"(C:\bcard\resp\resposta.txt)",
            ""},
        comum(8, R"(C:\Auttar_TefIP\req)", R"(C:\Auttar_TefIP\resp)", R"(C:\Program Files\Auttar\IntegradorTEF-IP.exe)"),
        {9, R"(C:\good\getreq.dat)", R"(C:\good\gettemp.dat)", R"(C:\good\getstat.dat)", R"(C:\good\getresp.dat)",
            R"(C:\good\GETGoodMed.exe)"},
        comum(10, R"(C:\FwTEF\req)", R"(C:\FwTEF\rsp)", R"(C:\FwTEF\bin\FwTEF.exe)"),
        comum(12, R"(C:\CardTech\req)", R"(C:\CardTech\resp)", R"(C:\CardTech\sac.exe)"),
        comum(13, R"(C:\tef_cshp\req)", R"(C:\tef_cshp\resp)", R"(C:\tef_cshp\vpos_tef.exe)"),
        {14, R"(C:\TCS\TX\INTTCS.001)", R"(C:\TCS\TX\INTTCS.tmp)", R"(C:\TCS\RX\INTTCS.RET)", R"(C:\TCS\RX\INTTCS.001)",
            R"(C:\TCS\tcs.exe)"},
        {15, R"(C:\ger_convenio\tx\crtsol.001)", R"(C:\ger_convenio\tx\crtsol.tmp)", R"(C:\ger_convenio\rx\crtsol.ok)",
            R"(C:\ger_convenio\rx\crtsol.001)", R"(C:\ger_convcard\convcard.exe)"},
        comum(17, R"(C:\PAYGO\REQ)", R"(C:\PAYGO\RESP)", ""),
        comum(19, R"(C:\Client\req)", R"(C:\Client\resp)", R"(C:\Client\ClientSiTef.exe)"),
        comum(20, R"(C:\TEF_DIAL\req)", R"(C:\TEF_DIAL\resp)", R"(C:\DPOS8\Bin\GPDirecao.exe)"),
        comum(22, R"(C:\Cliente\req)", R"(C:\Cliente\resp)", R"(C:\ELGIN\TEFPassivo\E1_TEFPay_Passivo.exe)"),
    };
    return clientes;
}

const ClienteTEF* clientePorArquivo(int numero) {
    // The numbers have gaps, there is no 4 for one, so they are searched for and not used as an
    // index.
    const auto cliente = std::ranges::find(clientesPorArquivo(), numero, &ClienteTEF::numero);
    return cliente == clientesPorArquivo().end() ? nullptr : &*cliente;
}
