SET TERM ^ ;

-- Whether an instalment was the down payment: it is settled on the day of issue and has no payment form. Anything else was received
-- after the closing, in a drawer of its own.
CREATE FUNCTION FOI_ENTRADA (EMISSAO DATE, PAGAMENTO DATE, FORMA INTEGER) RETURNS BOOLEAN AS
BEGIN
    RETURN PAGAMENTO IS NOT NULL AND PAGAMENTO <= EMISSAO AND FORMA IS NULL;
END^

-- Whether what was paid for a sale counts. One that is altered after its closing keeps it, but has neither total nor change until the next.
CREATE FUNCTION PAGAMENTO_CONTA (TOTAL NUMERIC(18,2), TROCO NUMERIC(18,2)) RETURNS BOOLEAN AS
BEGIN
    RETURN COALESCE(TOTAL, 0) + COALESCE(TROCO, 0) > 0;
END^

-- What forbids replacing or removing a sale's debts, or null. The bank goes on collecting a boleto, whatever becomes of its instalment.
CREATE FUNCTION RECEBIMENTO_DA_VENDA (CODVEN INTEGER) RETURNS VARCHAR(40) AS
BEGIN
    IF (EXISTS (SELECT 1 FROM CONTAS_RECEBER WHERE COD_VENDA = :CODVEN AND DTPAGTO_CTR IS NOT NULL
                    AND NOT FOI_ENTRADA(DATA_CTR, DTPAGTO_CTR, CODIGO_FORMA_PAGAMENTO))) THEN
        RETURN 'parcelas recebidas';
    IF (EXISTS (SELECT 1 FROM CONTAS_RECEBER_ADM_CARTAO WHERE COD_VEN = :CODVEN AND DATA_PAGAMENTO IS NOT NULL)) THEN
        RETURN 'cartões recebidos';
    IF (EXISTS (SELECT 1 FROM CHEQUE WHERE COD_VENDA = :CODVEN AND PRIDEP_CHE IS NOT NULL)) THEN
        RETURN 'cheques depositados ou repassados';
    IF (EXISTS (SELECT 1 FROM CHEQUE WHERE COD_VENDA = :CODVEN AND PAGTODEV_CHE IS NOT NULL)) THEN
        RETURN 'cheques pagos';
    IF (EXISTS (SELECT 1 FROM CONTAS_RECEBER R JOIN BOLETOS B ON B.COD = R.COD_BOLETO
                WHERE R.COD_VENDA = :CODVEN AND B.DATA_PAGAMENTO IS NOT NULL)) THEN
        RETURN 'boletos pagos';
    IF (EXISTS (SELECT 1 FROM CONTAS_RECEBER WHERE COD_VENDA = :CODVEN AND COD_BOLETO IS NOT NULL)) THEN
        RETURN 'boletos emitidos';
    IF (EXISTS (SELECT 1 FROM CONTAS_RECEBER WHERE COD_VENDA = :CODVEN AND DEVOLUCAO_CTR <> 0)) THEN
        RETURN 'devoluções de mercadoria';
    RETURN NULL;
END^

-- A register has it unfinished, and may still change it: nothing of it is received, settled, deposited or collected meanwhile.
CREATE FUNCTION VENDA_NO_CAIXA (CODVEN INTEGER) RETURNS BOOLEAN AS
BEGIN
    RETURN EXISTS (SELECT 1 FROM VENDAS WHERE COD_VEN = :CODVEN AND CODIFICACAO_FISCAL = '2D' AND TOTAL_VEN <= 0 AND CANCELADA_VEN = 0)
        AND NOT EXISTS (SELECT 1 FROM VENDAS_FORMAS_PAGAMENTO WHERE COD_VENDA = :CODVEN);
END^

-- Closed with every line given away: nothing to pay, and nothing kept of what was paid before it was altered.
CREATE FUNCTION VENDA_DADA (CODVEN INTEGER) RETURNS BOOLEAN AS
BEGIN
    RETURN (SELECT SUM(IIF(F.TIPO IN ('TR', 'TV'), -P.VALOR, P.VALOR))
            FROM VENDAS_FORMAS_PAGAMENTO P JOIN FORMAS_PAGAMENTO F ON F.CODIGO = P.COD_FORMA + 0
            WHERE P.COD_VENDA = :CODVEN) IS NOT DISTINCT FROM 0
        AND (SELECT ROUND(SUM(I.QUANT * I.VALOR - COALESCE(I.DESCONTO, 0)), 2) + COALESCE(MAX(V.TAXA_ENTREGA), 0)
             FROM VENDAS V JOIN ITENS_VENDA I ON I.COD_VEN = V.COD_VEN AND I.CANCELADO = 0
             WHERE V.COD_VEN = :CODVEN) IS NOT DISTINCT FROM 0;
END^

-- Not cancelled, and never closed, or altered since. Its closing writes a total, or the discount that makes it nothing; a register stores
-- that one before. It hides every index: where many sales are searched, ask for TOTAL_VEN <= 0 as well.
CREATE FUNCTION VENDA_ABERTA (CODVEN INTEGER) RETURNS BOOLEAN AS
BEGIN
    RETURN EXISTS (SELECT 1 FROM VENDAS WHERE COD_VEN = :CODVEN AND CANCELADA_VEN = 0 AND COALESCE(TOTAL_VEN, 0) <= 0
                       AND COALESCE(DESCONTO_VEN, 0) = 0 AND NOT VENDA_DADA(COD_VEN))
        OR VENDA_NO_CAIXA(CODVEN);
END^

-- Refuses a document that a register is selling. Lock the document's row first, as whoever claims it does.
CREATE PROCEDURE EXIGE_DOCUMENTO_LIVRE (TIPO CHAR(1), CODIGO INTEGER) AS
BEGIN
    FOR SELECT V.COD_CAI FROM VENDAS_ORIGENS O LEFT JOIN VENDAS V ON V.COD_VEN = O.COD_VENDA
        WHERE O.TIPO = :TIPO AND O.CODIGO = :CODIGO AS CURSOR VENDA DO
        EXCEPTION RECUSA 'Em recebimento no caixa ' || VENDA.COD_CAI;
END^

-- What one unit costs: without a cost of its own, what its parts cost, whether the sale takes them or they were put together before.
CREATE FUNCTION CUSTO_DA_VENDA (CODPRO INTEGER, ACIMA VARCHAR(2000) = ' ') RETURNS NUMERIC(18,4) AS
    DECLARE CUSTO NUMERIC(18,4);
BEGIN
    SELECT PRECO_CUSTO FROM PRODUTO WHERE COD_PRO = :CODPRO INTO CUSTO;
    IF (CUSTO <> 0) THEN RETURN CUSTO;
    ACIMA = ACIMA || CODPRO || ' ';
    RETURN COALESCE((SELECT SUM(QUANT * CUSTO_DA_VENDA(COD_PRO_COMPOSICAO, :ACIMA)) FROM PRODUTOS_COMPOSICAO
                     WHERE COD_PRO = :CODPRO AND POSITION(' ' || COD_PRO_COMPOSICAO || ' ', :ACIMA) = 0), 0);
END^

SET TERM ; ^
