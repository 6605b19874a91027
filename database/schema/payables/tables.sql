CREATE TABLE CONTAS_PAGAR (
    COD_CPT INTEGER NOT NULL,                         -- payable; key with SEQUENCIA_CTP; one new code for each inserted row
    SEQUENCIA_CTP INTEGER NOT NULL,                   -- sequence; 1 from the forms, 1, 2, ... from the supplier XML import
    ACRESCIMO_CTP NUMERIC(18,2) DEFAULT 0,            -- surcharge at payment; 0 when new, null after a cancelled payment
    CHEQUE VARCHAR(10),                               -- number of the cheque that paid it; empty text when none
    CODIGO_CENTRO_CUSTO INTEGER,                      -- cost centre
    CODIGO_FORMA_PAGAMENTO INTEGER,                   -- payment form used
    COD_CLASSIFICACAO INTEGER NOT NULL,               -- classification; imported bills carry 1
    COD_EMP INTEGER NOT NULL,                         -- company of the writer
    COD_ENTRADA INTEGER,                              -- purchase entry, null when typed by hand
    COD_FOR INTEGER NOT NULL,                         -- supplier
    DATA_CTP DATE NOT NULL,                           -- issue date of the document
    DESCONTO_CTP NUMERIC(18,2) DEFAULT 0,             -- discount at payment; 0 when new, null after a cancelled payment
    DTPAGTO_CTP DATE,                                 -- payment date, null while open
    DTVENCTO_CTP DATE NOT NULL,                       -- due date
    DUPLICATA_PENDENTE CHAR(1) DEFAULT 'S' NOT NULL,  -- S pending duplicate (drawn in red), N not; new payables start with S
    NUM_DOC_CTP VARCHAR(20),                          -- document number, free upper-case text
    OBS_CTP VARCHAR(60),                              -- observation; empty text on insert, null on alteration
    TIPO_DOC_CTP VARCHAR(20),                         -- document kind, free upper-case text
    VALOR_CTP NUMERIC(18,2) NOT NULL,                 -- amount due
    VALOR_PAGO_CTP NUMERIC(18,2) DEFAULT 0,           -- VALOR_CTP + surcharge - discount; 0 when new, null after a cancelled payment
    CONSTRAINT PK_CONTAS_PAGAR PRIMARY KEY (COD_CPT, SEQUENCIA_CTP)
);
CREATE INDEX IX_CONTAS_PAGAR_DTVENCTO_CTP ON CONTAS_PAGAR (DTVENCTO_CTP);
CREATE INDEX IX_CONTAS_PAGAR_DATA_CTP ON CONTAS_PAGAR (DATA_CTP);
CREATE INDEX IX_CONTAS_PAGAR_ENTRADA ON CONTAS_PAGAR (COD_ENTRADA);
CREATE INDEX IX_CONTAS_PAGAR_DTPAGTO_CTP ON CONTAS_PAGAR (DTPAGTO_CTP);

CREATE TABLE CLASSIFICACAO_CONTAS_PAGAR (
    CODIGO INTEGER NOT NULL,         -- classification, highest + 1; shared by all companies; row 1 = imported bills
    DESCRICAO VARCHAR(80) NOT NULL,  -- name, upper case; the registry lets 50 characters be typed
    CONSTRAINT PK_CLASSIFICACAO_CONTAS_PAGAR PRIMARY KEY (CODIGO)
);

CREATE TABLE BANCO (
    COD_BAN INTEGER NOT NULL,         -- bank code, typed by the user
    COL_DOC_BOLETO INTEGER,           -- column of the document number on the boleto; empty is stored as 0
    COL_EMISSAO_BOLETO INTEGER,       -- column of the issue date on the boleto; empty is stored as 0
    COL_INST_BOLETO INTEGER,          -- column of the instructions on the boleto; empty is stored as 0
    COL_SACADO_BOLETO INTEGER,        -- column of the payer on the boleto; empty is stored as 0
    COL_VALOR_BOLETO INTEGER,         -- column of the amount on the boleto; empty is stored as 0
    COL_VENC_BOLETO INTEGER,          -- column of the due date on the boleto; empty is stored as 0
    IMPRIMIR_PARCELA_BOLETO CHAR(1),  -- S print the instalment number on the boleto, N not
    LINHAS_FINAL_BOLETO INTEGER,      -- number of final lines; empty is stored as 0
    LINHA_DOC_BOLETO INTEGER,         -- line of the document number on the boleto; empty is stored as 0
    LINHA_EMISSAO_BOLETO INTEGER,     -- line of the issue date on the boleto; empty is stored as 0
    LINHA_INST_BOLETO INTEGER,        -- line of the instructions on the boleto; empty is stored as 0
    LINHA_SACADO_BOLETO INTEGER,      -- line of the payer on the boleto; empty is stored as 0
    LINHA_VALOR_BOLETO INTEGER,       -- line of the amount on the boleto; empty is stored as 0
    LINHA_VENC_BOLETO INTEGER,        -- line of the due date on the boleto; empty is stored as 0
    NOME_BAN VARCHAR(50) NOT NULL,    -- name, upper case
    CONSTRAINT PK_BANCO PRIMARY KEY (COD_BAN)
);

CREATE TABLE CONTAS_CORRENTE (
    COD_CONTA INTEGER NOT NULL,       -- current account, highest + 1; shared by all companies
    NOME_CONTA VARCHAR(50) NOT NULL,  -- name, upper case
    CONSTRAINT PK_CONTAS_CORRENTE PRIMARY KEY (COD_CONTA)
);

CREATE TABLE LANCAMENTOS_CONTAS_CORRENTE (
    COD_LAN INTEGER NOT NULL,                   -- entry, from generator GNT_COD_CC
    COD_CONTA INTEGER NOT NULL,                 -- current account
    COD_DOC INTEGER NOT NULL,                   -- document kind
    COD_EMP INTEGER NOT NULL,                   -- company that made the entry; kept on alteration
    CONCILIADO_LAN INTEGER DEFAULT 0 NOT NULL,  -- 0 reconciled, 1 pending (note the sense)
    DATAEMI_LAN DATE NOT NULL,                  -- issue date
    DATAVENC_LAN DATE NOT NULL,                 -- due date; statement, balances and open cheques go by it
    DC_LAN INTEGER NOT NULL,                    -- 0 debit (out), 1 credit (in); the other way round in LANCAMENTOS_CONTABEIS
    DOCUMENTO_LAN VARCHAR(20),                  -- document number, null when none
    HISTORICO_LAN VARCHAR(100) NOT NULL,        -- history, upper case
    NUM_CHEQUE_LAN VARCHAR(10),                 -- cheque number, null when none
    VALOR_LAN NUMERIC(18,2) NOT NULL,           -- amount as typed; the direction is in DC_LAN
    CONSTRAINT PK_LANCAMENTOS_CONTAS_CORRENTE PRIMARY KEY (COD_LAN)
);
CREATE INDEX IX_LANC_CC_CONTA_VENCIMENTO ON LANCAMENTOS_CONTAS_CORRENTE (COD_CONTA, DATAVENC_LAN);

CREATE TABLE CENTRO_CUSTO (
    CODIGO INTEGER NOT NULL,           -- account code, highest + 1; shared by all companies
    CONTA VARCHAR(6) NOT NULL,         -- account number without separators: 1 digit category, 3 group, 6 account; result rows such as 10=TC
    DEBCRED INTEGER NOT NULL,          -- 0 debit, 1 credit; kept; no program acts on it
    DESCRICAO VARCHAR(60) NOT NULL,    -- name, upper case
    OPERACIONAL CHAR(1),               -- O operational, E extra-operational
    RECEITA_DESPESA CHAR(1) NOT NULL,  -- R revenue, D expense
    TIPO CHAR(1) NOT NULL,             -- A analytic, S synthetic (never posted to)
    CONSTRAINT PK_CENTRO_CUSTO PRIMARY KEY (CODIGO),
    CONSTRAINT UQ_CENTRO_CUSTO UNIQUE (CONTA)
);

CREATE TABLE LANCAMENTOS_CENTRO_CUSTO (
    COD_LAN INTEGER NOT NULL,           -- entry (LANCAMENTOS_CONTAS_CORRENTE.COD_LAN)
    COD_CENTRO_CUSTO INTEGER NOT NULL,  -- analytic cost centre (CENTRO_CUSTO.CODIGO); once for each entry
    VALOR NUMERIC(18,2) NOT NULL,       -- part of the entry's amount; negative allowed, the sum need not match
    CONSTRAINT PK_LANCAMENTOS_CENTRO_CUSTO PRIMARY KEY (COD_LAN, COD_CENTRO_CUSTO)
);

CREATE TABLE FLUXO_CAIXA (
    COD INTEGER GENERATED BY DEFAULT AS IDENTITY,  -- entry, numbered by the database on insert
    COD_CENTROCUSTO INTEGER,                       -- cost centre; null in entries of BVNFe
    COD_CTP INTEGER,                               -- payable; never written by these screens
    COD_CTR INTEGER,                               -- receivable; never written by these screens
    COD_EMP INTEGER NOT NULL,                      -- company
    DATA_MOVIMENTO DATE NOT NULL,                  -- database server's date at insert
    DC VARCHAR(1) NOT NULL,                        -- D debit (out), C credit (in)
    ESPECIE VARCHAR(20),                           -- kind of money, normally a payment form's name
    HORA_MOVIMENTO TIME NOT NULL,                  -- database server's time at insert
    MOTIVO VARCHAR(250),                           -- reason, capitals
    VALOR_MOVIMENTO DOUBLE PRECISION,              -- amount as typed, not 0; sums are cast to two decimals
    CONSTRAINT PK_FLUXO_CAIXA PRIMARY KEY (COD)
);
CREATE INDEX IX_FLUXO_CAIXA_DATA_MOVIMENTO ON FLUXO_CAIXA (COD_EMP, DATA_MOVIMENTO);

CREATE TABLE FLUXO_ABRE_FECHA (
    COD INTEGER GENERATED BY DEFAULT AS IDENTITY,             -- row, numbered by the database
    AF VARCHAR(1) NOT NULL,                                   -- A opening, F closing
    COD_EMP INTEGER NOT NULL,                                 -- company
    DATA DATE NOT NULL,                                       -- cash day
    HORA TIME,                                                -- time; of several rows of one kind the latest counts
    VALOR_COLOCADO DOUBLE PRECISION,                          -- amount put in at the opening
    VALOR_FINAL DOUBLE PRECISION,                             -- cash at the end of the day
    VALOR_INICIAL DOUBLE PRECISION,                           -- cash at the start of the day (opening row)
    VALOR_RETIRADO DOUBLE PRECISION,                          -- taken out at the closing; carried by the day's opening row as well
    VALOR_RESTANTE DOUBLE PRECISION COMPUTED BY (COALESCE(VALOR_FINAL, 0) - COALESCE(VALOR_RETIRADO, 0)),  -- cash left after the closing; read-only
    CONSTRAINT PK_FLUXO_ABRE_FECHA PRIMARY KEY (COD)
);
CREATE INDEX IX_FLUXO_ABRE_FECHA_DATA ON FLUXO_ABRE_FECHA (COD_EMP, DATA);

CREATE TABLE PLANO_CONTAS (
    COD_CTA INTEGER NOT NULL,         -- account; no screen of the system writes this table
    NOME_CTA VARCHAR(80) NOT NULL,    -- name
    NUMERO_CTA VARCHAR(14) NOT NULL,  -- classification number
    CONSTRAINT PK_PLANO_CONTAS PRIMARY KEY (COD_CTA)
);

CREATE TABLE HISTORICO_PADRAO (
    COD_HIS INTEGER NOT NULL,        -- standard history, highest + 1
    NOME_HIS VARCHAR(100) NOT NULL,  -- text, capitals; 50 characters can be typed
    CONSTRAINT PK_HISTORICO_PADRAO PRIMARY KEY (COD_HIS)
);

CREATE TABLE LANCAMENTO_PADRAO (
    COD_LAN INTEGER NOT NULL,       -- standard entry, highest + 1
    COD_HIS INTEGER NOT NULL,       -- standard history (HISTORICO_PADRAO.COD_HIS); stored unchecked, so no foreign key
    CONTA_CREDITO INTEGER,          -- account to credit (PLANO_CONTAS.COD_CTA), stored unchecked
    CONTA_DEBITO INTEGER,           -- account to debit (PLANO_CONTAS.COD_CTA), stored unchecked
    NOME_LAN VARCHAR(60) NOT NULL,  -- description, capitals, trimmed
    CONSTRAINT PK_LANCAMENTO_PADRAO PRIMARY KEY (COD_LAN)
);

CREATE TABLE LANCAMENTOS_CONTABEIS (
    COD_LAN INTEGER GENERATED BY DEFAULT AS IDENTITY,  -- row, one for each account side; key of a deletion
    COD_CONTAS_PAGAR INTEGER,                          -- payable COD_CPT (origin kind 1)
    COD_CONTAS_RECEBER INTEGER,                        -- receivable COD_CTR (origin kind 0)
    COD_CTA INTEGER NOT NULL,                          -- account
    COD_EMP INTEGER NOT NULL,                          -- company
    COD_ENTRADA INTEGER,                               -- purchase entry (origin kind 6)
    COD_FLUXO_CAIXA INTEGER,                           -- cash-flow entry; never set
    COD_PAGAMENTO INTEGER,                             -- payment (origin kind 4)
    COD_SEQ_CONTAS_PAGAR INTEGER,                      -- its SEQUENCIA_CTP
    COD_SEQ_CONTAS_RECEBER INTEGER,                    -- its SEQUENCIA_CTR
    DATA_LAN DATE NOT NULL,                            -- posting date
    DC_LAN INTEGER NOT NULL,                           -- 1 debit, any other value credit (the other way round in LANCAMENTOS_CONTAS_CORRENTE)
    HISTORICO_LAN VARCHAR(200) NOT NULL,               -- history
    SEQ_PAGAMENTO INTEGER,                             -- its sequence
    VALOR_LAN NUMERIC(18,2) NOT NULL,                  -- value
    CONSTRAINT PK_LANCAMENTOS_CONTABEIS PRIMARY KEY (COD_LAN)
);
CREATE INDEX IX_LANC_CONTABEIS_CTR ON LANCAMENTOS_CONTABEIS (COD_CONTAS_RECEBER);
