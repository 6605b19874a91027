/*
 * Writes a table as an xlsx file with one sheet, using libxlsxwriter. Each chosen column is
 * written from top to bottom, title first, and its width follows from its longest content. The
 * file is built in a temporary folder and copied to its destination only after the library has
 * closed it without error. While it is being built, the C runtime's number locale is switched to
 * "C" and afterwards restored.
 */
#include "planilha.h"

#include <xlsxwriter.h>

#include <QFile>
#include <QScopeGuard>
#include <QTemporaryDir>
#include <clocale>

#include "platform/base/caminhos.h"
#include "platform/base/erro.h"

namespace {

constexpr int larguraMaxima = 80, folgaDaColuna = 3;
constexpr double msPorDia = 86'400'000;

void exige(lxw_error resultado) {
    if (resultado != LXW_NO_ERROR) throw Erro(QString("Não foi possível gerar a planilha: %1").arg(lxw_strerror(resultado)));
}

// A spreadsheet knows numbers, and dates as counts of days, in floating point only.
double numeroDaCelula(const Valor& valor) {
    // Goes through a text with a decimal point, so the double is the one nearest to the decimal
    // value.
    if (valor.tipo() == Valor::Numero) return valor.decimal().comPonto(valor.casas()).toDouble();
    // Day 0 is 30 December 1899 and the time is a fraction of a day: 1 January 2000 at 06:00 gives
    // 36526.25. A time alone has no days and stays below 1.
    const qint64 dias = valor.tipo() == Valor::Hora ? 0 : QDate(1899, 12, 30).daysTo(valor.data());
    return double(dias) + valor.hora().msecsSinceStartOfDay() / msPorDia;
}

// Files hold formats in English notation; the user's program shows them in his own.
QByteArray formatoDaCelula(const Valor& valor) {
    // The mask is also the key under which formats are shared, so equal masks give one format in
    // the file.
    switch (valor.tipo()) {
        case Valor::Numero:
            return valor.casas() == 0 ? "0" : " #,##0.00_);( #,##0.00)";
        case Valor::Data:
            return "dd/mm/yyyy";
        case Valor::Hora:
            return "hh:mm:ss";
        case Valor::DataHora:
            return "dd/mm/yyyy hh:mm:ss";
        default:
            return "@";
    }
}

qsizetype larguraDaCelula(const Valor& valor) {
    // The mask is as long as the text it shows, 19 characters, so the value need not be formatted.
    if (valor.tipo() == Valor::DataHora) return formatoDaCelula(valor).size();
    return (valor.tipo() == Valor::Numero && valor.casas() > 0 ? valor.formata(u"(,0.00)") : valor.texto()).size();
}

class Pasta {
public:
    Pasta(const QString& arquivo, QString nomeDaFolha) : pasta_(workbook_new(QFile::encodeName(arquivo)), lxw_workbook_free) {
        if (!pasta_) exige(LXW_ERROR_MEMORY_MALLOC_FAILED);
        // Spreadsheet programs refuse these characters and longer names. Removal comes before the
        // cut, so "Vendas 01/02" becomes "Vendas 0102"; a name left empty gets a default.
        nomeDaFolha = nomeDaFolha.removeIf([](QChar c) { return QStringView(u"[]:*?/\\'").contains(c); }).left(LXW_SHEETNAME_MAX);
        folha_ = workbook_add_worksheet(pasta_.get(), nomeDaFolha.isEmpty() ? "Planilha1" : qUtf8Printable(nomeDaFolha));
        if (!folha_) exige(LXW_ERROR_PARAMETER_VALIDATION);
        titulo_ = workbook_add_format(pasta_.get());
        format_set_font_color(titulo_, LXW_COLOR_BLUE);
    }

    void escreveColuna(lxw_col_t posicao, const ColunaDaPlanilha& coluna, const Tabela& dados) {
        const QString titulo = coluna.titulo.isEmpty() ? QString::fromLatin1(coluna.campo) : coluna.titulo;
        exige(worksheet_write_string(folha_, 0, posicao, qUtf8Printable(titulo), titulo_));
        qsizetype largura = titulo.size();
        lxw_row_t linha = 0;
        for (const Linha& registro : dados) {
            const Valor& valor = registro[coluna.campo];
            // Row 0 holds the title, so the increment comes first and the data start in row 1.
            escreveCelula(++linha, posicao, valor);
            largura = std::max(largura, larguraDaCelula(valor));
        }
        // Ten characters give a width of 13; anything from 77 upwards stays at 80, so one long
        // text cannot push the other columns out of sight.
        exige(worksheet_set_column(folha_, posicao, posicao, double(std::min<qsizetype>(largura + folgaDaColuna, larguraMaxima)), nullptr));
    }

    // The library writes the file here and frees the workbook even on failure, so ownership is
    // given up before the call. Nothing may be written afterwards.
    void fecha() { exige(workbook_close(pasta_.release())); }

private:
    void escreveCelula(lxw_row_t linha, lxw_col_t coluna, const Valor& valor) {
        // A null stays an empty cell, distinct from zero or an empty text.
        if (valor.nulo()) return;
        lxw_format* estilo = formato(formatoDaCelula(valor));
        if (valor.tipo() == Valor::Texto || valor.tipo() == Valor::Bytes)
            exige(worksheet_write_string(folha_, linha, coluna, qUtf8Printable(valor.texto()), estilo));
        else
            exige(worksheet_write_number(folha_, linha, coluna, numeroDaCelula(valor), estilo));
    }

    lxw_format* formato(const QByteArray& mascara) {
        // The lookup inserts a null pointer for a new mask, and the reference lets it be filled in
        // place. The workbook owns the formats, so the table only borrows them.
        lxw_format*& guardado = formatos_[mascara];
        if (!guardado) {
            guardado = workbook_add_format(pasta_.get());
            format_set_num_format(guardado, mascara.constData());
        }
        return guardado;
    }

    std::unique_ptr<lxw_workbook, decltype(&lxw_workbook_free)> pasta_;
    lxw_worksheet* folha_ = nullptr;
    lxw_format* titulo_ = nullptr;
    QHash<QByteArray, lxw_format*> formatos_;
};

// The library prints numbers with the C runtime, which Qt has set to the user's language: a decimal comma would spoil the file.
auto comPontoDecimal() {
    // Copied at once, because the next `setlocale` may overwrite the string returned. The setting
    // holds for the whole process, and the caller must keep the returned guard for as long as
    // numbers are printed.
    const std::string anterior = std::setlocale(LC_NUMERIC, nullptr);
    std::setlocale(LC_NUMERIC, "C");
    return qScopeGuard([anterior] { std::setlocale(LC_NUMERIC, anterior.c_str()); });
}

}  // namespace

void gravaPlanilha(const QString& arquivo, const Tabela& dados, std::vector<ColunaDaPlanilha> colunas, const QString& nomeDaFolha) {
    if (colunas.empty())
        for (const Coluna& coluna : dados.colunas()) colunas.push_back({coluna.nome});
    const QTemporaryDir rascunhos;
    if (!rascunhos.isValid()) throw Erro("Não foi possível gerar a planilha: " + rascunhos.errorString());
    const QString rascunho = rascunhos.filePath("planilha.xlsx");
    // Declared before `pasta`, so it outlives the workbook: the numbers are still printed with a
    // point when the file is closed.
    const auto restauraIdioma = comPontoDecimal();

    Pasta pasta(rascunho, nomeDaFolha);
    // A column without a field is skipped but keeps its place, which leaves an empty column in the
    // sheet.
    for (size_t i = 0; i < colunas.size(); ++i)
        if (!colunas[i].campo.isEmpty()) pasta.escreveColuna(lxw_col_t(i), colunas[i], dados);
    pasta.fecha();
    gravaArquivo(arquivo, leArquivo(rascunho));
}
