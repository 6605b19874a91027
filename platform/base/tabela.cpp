#include "tabela.h"

#include "erro.h"
#include "texto.h"

namespace {

Valor cortado(const Valor& valor, const Coluna& coluna) {
    const bool excede = coluna.tamanho > 0 && valor.tipo() == Valor::Texto && valor.texto().size() > coluna.tamanho;
    return excede ? Valor(valor.texto().left(coluna.tamanho)) : valor;
}

}  // namespace

Tabela::Tabela(std::vector<Coluna> colunas) : colunas_(std::move(colunas)) {
    for (Coluna& coluna : colunas_) {
        coluna.nome = coluna.nome.toUpper();
        nomes_.append(coluna.nome);
    }
}

Tabela::Tabela(std::initializer_list<Linha> linhas) {
    for (const Linha& linha : linhas) acrescenta(linha);
}

const Coluna* Tabela::coluna(const Nome& nome) const {
    const int i = Linha(nomes_, {}).indice(nome);
    return i < 0 ? nullptr : &colunas_[size_t(i)];
}

size_t Tabela::posicao(const Nome& nome) const {
    const Coluna* achada = coluna(nome);
    if (!achada) throw Erro(QString("Campo \"%1\" não encontrado.").arg(QLatin1String(nome.bytes)));
    return size_t(achada - colunas_.data());
}

// A column made by a NULL learns its type from the first value it gets.
size_t Tabela::garanteColuna(const Nome& nome, const Valor& exemplo) {
    if (!coluna(nome)) {
        nomes_.append(nome.bytes.toByteArray().toUpper());
        colunas_.push_back({.nome = nomes_.constLast(), .tipo = Valor::Nulo});
        for (Linha& linha : linhas_) {
            linha.nomes_ = nomes_;
            linha.valores_.reserve(colunas_.size());  // or each row would double its room
            linha.valores_.emplace_back();
        }
    }
    const size_t i = posicao(nome);
    if (colunas_[i].tipo == Valor::Nulo) {
        colunas_[i].tipo = exemplo.tipo();
        colunas_[i].casas = exemplo.casas();
    }
    return i;
}

void Tabela::acrescenta(const Linha& linha) {
    const Linha copia = linha;  // it may be one of ours, which move when the table grows
    acrescentaValores({});
    altera(tamanho() - 1, copia);
}

void Tabela::acrescentaValores(std::vector<Valor> naOrdemDasColunas) {
    naOrdemDasColunas.resize(colunas_.size());
    linhas_.emplace_back(nomes_, std::move(naOrdemDasColunas));
}

void Tabela::altera(int i, const Linha& valores) {
    Linha& linha = linhas_.at(size_t(i));
    for (int v = 0; v < valores.tamanho(); ++v) {
        const bool mesmoLugar = v < nomes_.size() && nomes_.at(v) == valores.nomes()[v] && colunas_[size_t(v)].tipo != Valor::Nulo;
        const size_t c = mesmoLugar ? size_t(v) : garanteColuna(valores.nomes()[v], valores.em(v));
        linha.valores_[c] = cortado(valores.em(v), colunas_[c]);
    }
}

void Tabela::remove(int i) {
    if (i < 0 || i >= tamanho()) throw Erro("Registro não encontrado na lista.");
    linhas_.erase(linhas_.begin() + i);
}

void Tabela::calcula(const Nome& nome, const std::function<Valor(const Linha&)>& formula) {
    garanteColuna(nome, {});
    for (Linha& linha : linhas_) {
        const Valor valor = formula(linha);
        const size_t c = garanteColuna(nome, valor);
        linha.valores_[c] = cortado(valor, colunas_[c]);
    }
}

void Tabela::ordena(const QByteArrayList& colunas) {
    if (vazia()) return;
    std::vector<std::pair<int, bool>> chaves;
    for (const QByteArray& nome : colunas) {
        const bool decrescente = nome.startsWith('-');
        chaves.emplace_back(int(posicao(nome.mid(decrescente))), decrescente);
    }
    std::stable_sort(linhas_.begin(), linhas_.end(), [&](const Linha& a, const Linha& b) {
        for (const auto& [c, decrescente] : chaves)
            if (const int ordem = a.em(c).compara(b.em(c))) return decrescente ? ordem > 0 : ordem < 0;
        return false;
    });
}

Tabela Tabela::filtra(const std::function<bool(const Linha&)>& fica) const {
    Tabela filtrada;
    filtrada.colunas_ = colunas_;
    filtrada.nomes_ = nomes_;
    std::copy_if(begin(), end(), std::back_inserter(filtrada.linhas_), std::cref(fica));
    return filtrada;
}

int Tabela::procura(const Linha& valores) const {
    if (vazia()) return -1;
    std::vector<int> posicoes;
    for (const QByteArray& nome : valores.nomes()) posicoes.push_back(int(posicao(nome)));
    const auto achada = std::find_if(begin(), end(), [&](const Linha& linha) {
        for (int v = 0; v < valores.tamanho(); ++v)
            if (linha.em(posicoes[size_t(v)]) != valores.em(v)) return false;
        return true;
    });
    return achada == end() ? -1 : int(achada - begin());
}

int Tabela::procuraInicio(const Nome& coluna, const QString& inicio, int de) const {
    for (int i = std::max(de, 0); i < tamanho(); ++i) {
        const QString texto = (*this)[i][coluna].texto();
        if (comparaSemAcentos(QStringView(texto).left(inicio.size()), inicio) == 0) return i;
    }
    return -1;
}

Decimal Tabela::soma(const Nome& coluna) const {
    Decimal total;
    for (const Linha& linha : linhas_) total += linha[coluna].decimal();
    return total;
}
