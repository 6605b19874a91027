#include "ficha.h"

Linha Ficha::chaveDe(const Linha& linha) const {
    Linha chave;
    for (const QByteArray& coluna : sessao().banco->estrutura(tabela).chave)
        chave.poe(coluna, linha.ou(coluna, coluna == "COD_EMP" ? sessao().iEmp : Valor()));
    if (chave.vazia()) throw Erro("A tabela " + tabela + " não tem chave primária");
    return chave;
}

void Ficha::limpa() {
    insere = true;
    lida = mostrada_ = semResposta_ = {};
    for (Campo* campo : campos_) {
        campo->limpa();
        campo->emFalta_ = false;
    }
    mexida_ = false;
}

void Ficha::amanhece(QDate ontem) {
    if (!insere || mexida_) return;
    for (Campo* campo : campos_)
        if (campo->comecaHoje_ && campo->valor() == Valor(ontem)) campo->limpa();
}

void Ficha::mostra(const Linha& guardada) {
    insere = false;
    lida = guardada;
    semResposta_ = {};
    for (Campo* campo : campos_) {
        if (campo->coluna().isEmpty()) continue;
        campo->poe(lida.ou(campo->coluna()));
        campo->conferido_ = true;
    }
    mostrada_ = valores();
    mexida_ = false;
}

Linha Ficha::linhaDe(Transacao& t, const Linha& chave) const {
    return t.linha("SELECT * FROM " + tabela + " WHERE " + igualdades(chave), chave);
}

bool Ficha::le(const Linha& chave) {
    const Linha guardada = sessao().banco->le([&](Transacao& t) { return linhaDe(t, chave); });
    guardada.vazia() ? limpa() : mostra(guardada);
    return !guardada.vazia();
}

void Ficha::copia() {
    for (Campo* campo : campos_) {
        if (campo->ehChave_) campo->limpa();
        campo->conferido_ = false;
    }
    insere = true;
    lida = mostrada_ = semResposta_ = {};
}

void Ficha::confere() { confere(campos_); }

// All missing fields turn pink at once; one that has a message of its own speaks for them.
void Ficha::confere(const std::vector<Campo*>& todos) {
    std::vector<Campo*> campos;
    std::ranges::copy_if(
        todos, std::back_inserter(campos), [](Campo* c) { return c->podeEditar() && c->visivel() && c->lugar().alcancavel(); });
    for (Campo* campo : campos) campo->emFalta_ = campo->obrigatorio() && campo->falta();
    auto primeiro = std::ranges::find_if(campos, [](Campo* c) { return c->emFalta_ && c->op_.falta.isEmpty(); });
    if (primeiro == campos.end()) primeiro = std::ranges::find_if(campos, &Campo::emFalta);
    if (primeiro != campos.end()) {
        const QString& propria = (*primeiro)->op_.falta;
        (*primeiro)->janela().acertaTudo();
        throw Recusa(propria.isEmpty() ? "Preencha todos os campos obrigatórios!" : propria, *primeiro);
    }
    for (Campo* campo : campos)
        if (!campo->conferido_) campo->conferePorInteiro();
}

Linha Ficha::valores() const {
    Linha valores;
    for (Campo* campo : campos_)
        if (!campo->coluna().isEmpty()) valores.poe(campo->coluna(), campo->valor());
    return valores;
}

// Compared as shown: a cost stored with four decimals and shown with two is not rewritten by a save that did not touch it.
Linha Ficha::alterados() const {
    const Linha agora = valores();
    Linha mudados;
    for (const QByteArray& coluna : agora.nomes())
        if (insere || agora[coluna].texto() != mostrada_.ou(coluna).texto()) mudados.poe(coluna, agora[coluna]);
    return mudados;
}

Linha Ficha::grava(Transacao& t, const Linha& calculadas) const {
    const Estrutura& estrutura = t.banco().estrutura(tabela);
    Linha propostos = alterados(), valores;
    for (const QByteArray& coluna : calculadas.nomes())
        if (insere || propostos.tem(coluna) || calculadas[coluna] != lida.ou(coluna)) propostos.poe(coluna, calculadas[coluna]);
    for (const QByteArray& coluna : propostos.nomes()) {
        const auto* campo = estrutura.campo(coluna);
        const bool ficaComOBanco =
            campo && (campo->calculado || (insere && propostos[coluna].nulo() && !campo->aceitaNulo && campo->temPadrao));
        if (!ficaComOBanco) valores.poe(coluna, propostos[coluna]);
    }
    if (insere) return linhaDe(t, insereLinha(t, valores));

    if (!valores.vazia()) t.altera(tabela, valores, chave());
    const Linha guardada = linhaDe(t, chaveDe(Linha(lida).junta(valores)));
    if (guardada.vazia()) throw Erro("O registro foi excluído por outra estação.");
    return reforma(t, guardada);
}

// From the row as it is now, not as it was shown: another station may have written these columns meanwhile.
Linha Ficha::reforma(Transacao& t, Linha guardada) const {
    Linha novos;
    for (const Campo* campo : campos_) {
        if (campo->coluna().isEmpty()) continue;
        const Valor& antigo = guardada[campo->coluna()];
        if (const Valor novo = campo->reforma(antigo); novo != antigo) novos.poe(campo->coluna(), novo);
    }
    if (!novos.vazia()) t.altera(tabela, novos, chaveDe(guardada));
    return guardada.junta(novos);
}

Linha Ficha::insereLinha(Transacao& t, Linha valores) const {
    const Estrutura& estrutura = t.banco().estrutura(tabela);
    const bool ehAEmpresa = estrutura.chave == QByteArrayList{"COD_EMP"} && tabela == "EMPRESA";
    if (estrutura.campo("COD_EMP") && !valores.tem("COD_EMP") && !ehAEmpresa) valores.poe("COD_EMP", sessao().iEmp);

    Linha dados;
    QByteArray aNumerar;
    for (const QByteArray& coluna : estrutura.chave) {
        if (!valores.ou(coluna).vazio())
            dados.poe(coluna, valores[coluna]);
        else if (const auto* campo = estrutura.campo(coluna); !campo->automatico && campo->tipo == Valor::Numero)
            aNumerar = coluna;
    }
    return aNumerar.isEmpty() ? t.insere(tabela, valores) : insereComPrxcod(t, tabela, aNumerar, valores, dados);
}

void Ficha::exclui(Transacao& t) const { t.exclui(tabela, chave()); }

void Ficha::salva(const Linha& calculadas, const std::function<void(Transacao&)>& junto) {
    std::vector<Campo*> semCodigo;
    std::ranges::copy_if(campos_, std::back_inserter(semCodigo), [](Campo* campo) { return campo->ehChave_ && campo->vazio(); });
    gravando = {};
    try {
        escreve([&](Transacao& t) {
            gravando = grava(t, calculadas);
            // The new code is lent to its field: should the commit fail, the next try draws another.
            const auto devolve = qScopeGuard([&] {
                for (Campo* campo : semCodigo) campo->poe({});
            });
            for (Campo* campo : semCodigo) campo->poe(gravando[campo->coluna()]);
            if (!junto) return;
            junto(t);
            gravando = linhaDe(t, chaveDe(gravando));
        });
    } catch (const ErroBanco& erro) {
        if (insere && erro.tipo == ErroBanco::SemConexao) {
            semResposta_ = gravando;
            mostrada_ = valores();
        }
        throw;
    }
    mostra(std::exchange(gravando, {}));
}

bool Ficha::retoma() {
    if (semResposta_.vazia()) return false;
    const Linha guardada = sessao().banco->le([this](Transacao& t) { return linhaDe(t, chaveDe(semResposta_)); });
    // Another station's record may have its code by now.
    if (guardada != std::exchange(semResposta_, {})) return false;
    insere = false;
    lida = guardada;
    for (Campo* campo : campos_) {
        if (!campo->ehChave_) continue;
        campo->poe(lida[campo->coluna()]);
        mostrada_.poe(campo->coluna(), campo->valor());
    }
    return true;
}
