#pragma once

#include <QSet>

#include "fiscal/paf/registros_paf.h"
#include "platform/database/banco.h"

namespace pos {

struct MovimentoDoPAF {
    int caixa = 0;
    QDate inicio = {}, fim = {};
    QSet<int> produtos = {};  // of the stock; none is all
};

enum class PrecosDoPAF { AVista, APrazo, Ambos };

// Writes the blocks of one file as it reads them, all from one snapshot of the current company.
class BlocosDoPAF {
public:
    BlocosDoPAF(const QString& arquivo, const MovimentoDoPAF& movimento);

    void cabecalho(const paf::Registro& registro, bool incluidoOuExcluido);
    void rodape(const paf::Registro& registro, int registros);
    void fecha() { arquivo_.fecha(); }

    // Whether rows were inserted or deleted from outside.
    bool Verifica_IncExc_P1() { return acusa("SP_VERIFICA_INCEXC_P1"); }
    bool VerificaIncExc_D1() { return acusa("SP_VERIFICA_INCEXC_D1(:D1, :D2)"); }
    bool Verifica_IncExc_U1();

    void MontaA2_MeiosPagamento();
    int MontaP2_Produtos(PrecosDoPAF precos, const std::function<void(int lidos)>& andamento = {});  // gives the number of records
    void MontaE_Estoque();
    int MontaRegistrosD(bool comAlteracoes);  // gives the number of quotes
    void MontaRegistrosH2();
    void MontaRegistrosS();
    void Gera_R01();
    void Gera_R02_R03();
    void Gera_R04_R05();
    void Gera_R06();

private:
    using Completa = std::function<void(Linha&)>;

    bool acusa(const QString& procedimento);
    // The query names its columns as the record's fields; `comuns` and `completa` give the others.
    int escreve(const paf::Registro& registro, const QString& sql, const Linha& comuns = {}, const Completa& completa = {});
    // These keep the memory small: one day (":DIA") or one batch of products (those after ":APOS") at a time.
    void porDia(const QString& dias, const std::function<void()>& escreveODia);
    void porLote(const QString& sql, const std::function<void(const Tabela&)>& escreveOLote);

    Transacao t_;
    MovimentoDoPAF movimento_;
    Linha parametros_, empresa_, impressora_;
    paf::Arquivo arquivo_;
};

// The registers file of a period. With `caixaNoNome` the files of several registers can lie side by side.
void GeraMovimento(const MovimentoDoPAF& movimento, bool caixaNoNome = false);

}  // namespace pos
