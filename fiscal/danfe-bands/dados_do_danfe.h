#pragma once

// Pieces of a fiscal document as all its printouts show them.

#include "danfe_base.h"
#include "platform/report/impresso.h"

namespace danfe {

QString dinheiro(const Decimal& valor);
QString comCasas(const Decimal& valor, int casas);
QString cep(int numero);
QString telefone(const QString& fone);
QString chaveDe(const TNFe& nota);
QString ambiente(TFiscTipoAmbiente tpAmb);
QString numeroNaRua(const QString& nro);  // ", 12"; nothing for "0"
QString seHouver(const QString& antes, const QString& texto);
QString protocoloDe(const TFiscDFeDANFeReport& opcoes, const TNFe& nota);

enum class Situacao { NaoEnviada, Autorizada, Cancelada, Denegada, Outra };
Situacao situacaoDe(int cStat);
inline bool emFormularioDeSeguranca(const TNFe& nota) { return nota.Ide.tpEmis == teContingencia || nota.Ide.tpEmis == teFSDA; }

// NOME, DOCUMENTO, IE, ENDERECO, BAIRRO, CEP, MUNICIPIO, UF, FONE
Linha pessoa(const TEmit& emitente);
Linha pessoa(const TDest& destinatario);
Linha pessoa(const TLocalNFe& local);

Linha camposDoEvento(const TInfEventoCollectionItem& evento);
Linha faturaDe(const TNFe& nota, const QString& tituloAtual);  // EXIBE, PAGAMENTO, NUMERO, ORIGINAL, DESCONTO, LIQUIDO
Tabela duplicatasDe(const TNFe& nota, int maximo);             // NUMERO, VENCIMENTO, VALOR
Tabela pagamentosDe(const TNFe& nota, int maximo);             // DESCRICAO, VALOR

bool temLogo(const TFiscDFeDANFeReport& opcoes);
void posiciona(Relatorio& relatorio, const QString& nome, const QRectF& area);
void AjustarLogo(Relatorio& relatorio, const TExpandeLogoMarcaConfig& config);

}  // namespace danfe
