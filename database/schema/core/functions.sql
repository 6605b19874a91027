-- The one exception; whoever raises it gives the text that the user reads.
CREATE EXCEPTION RECUSA 'Operação recusada';

SET TERM ^ ;

-- Whoever authorised the change of this transaction, else the database user.
CREATE FUNCTION USUARIO_DA_TRANSACAO RETURNS VARCHAR(60) AS
BEGIN
    RETURN LEFT(COALESCE(NULLIF(RDB$GET_CONTEXT('USER_TRANSACTION', 'TRANS_USER_NAME'), ''), TRIM(CURRENT_USER)), 60);
END^

CREATE FUNCTION ESTACAO_DA_CONEXAO RETURNS VARCHAR(60) AS
BEGIN
    RETURN LEFT(COALESCE(NULLIF(RDB$GET_CONTEXT('SYSTEM', 'CLIENT_HOST'), ''), RDB$GET_CONTEXT('SYSTEM', 'CLIENT_ADDRESS')), 60);
END^

CREATE FUNCTION SEM_PONTUACAO (TEXTO VARCHAR(20)) RETURNS VARCHAR(20) AS
BEGIN
    RETURN REPLACE(REPLACE(REPLACE(REPLACE(COALESCE(TEXTO, ''), '.', ''), '/', ''), '-', ''), ' ', '');
END^

-- A company that has no parameters yet sells from the first location.
CREATE FUNCTION LOCAL_DAS_VENDAS (CODEMP INTEGER) RETURNS INTEGER AS
BEGIN
    RETURN COALESCE((SELECT CODIGO_LOCAL_ESTOQUE_VENDAS FROM PARAMETROS WHERE COD_EMP = :CODEMP), 1);
END^

-- The kind of payment form that an account's advance counts as; what is neither PIX nor credit card counts as cash.
CREATE FUNCTION TIPO_DO_ADIANTAMENTO (FORMASPAGTO VARCHAR(30)) RETURNS VARCHAR(2) AS
BEGIN
    RETURN DECODE(FORMASPAGTO, 'PIX', 'PI', 'CARTAO DE CREDITO', 'CA', 'DN');
END^

-- For what a company does once a day: of two stations, the second sees what the first did, or is refused.
CREATE PROCEDURE TRAVA_PARAMETROS (CODEMP INTEGER) AS
    DECLARE TRAVADA INTEGER;
BEGIN
    SELECT COD_EMP FROM PARAMETROS WHERE COD_EMP = :CODEMP WITH LOCK INTO TRAVADA;
END^

-- For a row that something names without a reference: a new row would take its code, and with it whatever still bears it.
-- USO is the place, "na venda", and ONDE its number, or nothing.
CREATE PROCEDURE EXIGE_SEM_USO (USO VARCHAR(80), ONDE INTEGER) AS
BEGIN
    IF (ONDE IS NOT NULL) THEN EXCEPTION RECUSA 'Não pode ser excluído: está ' || USO || ' ' || ONDE || '.';
END^

-- The programs themselves write code 1: voided numbers, bank entries of cards, customers made at the counter. No new row gets it again.
CREATE PROCEDURE EXIGE_CODIGO_LIVRE (CODIGO INTEGER) AS
BEGIN
    IF (CODIGO = 1) THEN EXCEPTION RECUSA 'O código 1 é usado pelo próprio sistema e não pode ser excluído. O seu nome pode ser alterado.';
END^

SET TERM ; ^
