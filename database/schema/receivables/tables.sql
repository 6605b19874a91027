CREATE TABLE CONTAS_RECEBER (
    COD_CTR INTEGER NOT NULL,                        -- instalment code
    SEQUENCIA_CTR INTEGER NOT NULL,                  -- stage: 1, then one more for each remainder of a partial receipt
    ACRESCIMO_CTR NUMERIC(18,2) DEFAULT 0,           -- late interest computed at the receipt
    ACRESCIMO_RECEBIDO_CTR NUMERIC(18,2) DEFAULT 0,  -- surcharge really charged
    CAIXA_EMISSAO_CTR INTEGER,                       -- register on which the instalment was issued
    CODIGO_CLASSIFICACAO INTEGER NOT NULL,           -- receivable classification (inner joins: a row without one disappears)
    CODIGO_DUPLICATA INTEGER,                        -- duplicate number, stored by SP_DUPLICATA
    CODIGO_FORMA_PAGAMENTO INTEGER,                  -- payment method of the receipt
    COD_BOLETO INTEGER,                              -- boleto (BOLETOS.COD); set by the database when the boleto is inserted
    COD_CAI INTEGER,                                 -- register on which the stage was received; kept when the receipt is cancelled
    COD_CLI INTEGER NOT NULL,                        -- customer who owes it
    COD_COB INTEGER NOT NULL,                        -- collection type
    COD_EMP INTEGER NOT NULL,                        -- company; its PARAMETROS row gives rate and grace days
    COD_NF INTEGER,                                  -- nota fiscal whose instalment it is; no FK: what was received outlives a deleted note
    COD_OS_PXO INTEGER,                              -- service order it comes from; no FK: the row outlives a deleted order
    COD_VENDA INTEGER,                               -- sale (VENDAS.COD_VEN); empty or 0 when none, so no foreign key
    DATA_CTR DATE NOT NULL,                          -- issue date
    DESCONTO_CONCEDIDO_CTR NUMERIC(18,2) DEFAULT 0,  -- discount really granted
    DESCONTO_CTR NUMERIC(18,2) DEFAULT 0,            -- discount due; the receipt stores 0
    DEVOLUCAO_CTR NUMERIC(18,2) DEFAULT 0,           -- value of goods returned; lowers what is due; never above VALOR_CTR
    DTPAGTO_CTR DATE,                                -- date of receipt; empty = open
    NUMDOCUMENTO_CTR VARCHAR(20),                    -- document number, upper case; searched on the receipt screen
    OBS_CTR VARCHAR(60),                             -- remark, upper case; the receipt screen writes it to all stages
    PARCELA_CTR INTEGER NOT NULL,                    -- instalment number within its sale; a remainder keeps it
    VALOR_CTR NUMERIC(18,2) NOT NULL,                -- gross value of this stage
    VENCTO_CTR DATE NOT NULL,                        -- due date
    VLRPAGO_CTR NUMERIC(18,2) DEFAULT 0,             -- amount received for this stage
    CONSTRAINT PK_CONTAS_RECEBER PRIMARY KEY (COD_CTR, SEQUENCIA_CTR)
);
CREATE INDEX IX_CONTAS_RECEBER_VENDA ON CONTAS_RECEBER (COD_VENDA);
CREATE INDEX IX_CONTAS_RECEBER_NF ON CONTAS_RECEBER (COD_NF);
CREATE INDEX IX_CONTAS_RECEBER_OS_PXO ON CONTAS_RECEBER (COD_OS_PXO);
CREATE INDEX IX_CONTAS_RECEBER_VENCTO_CTR ON CONTAS_RECEBER (VENCTO_CTR);
CREATE INDEX IX_CONTAS_RECEBER_DATA_CTR ON CONTAS_RECEBER (DATA_CTR);
CREATE INDEX IX_CTR_NUMDOCUMENTO_CTR ON CONTAS_RECEBER (NUMDOCUMENTO_CTR);
CREATE INDEX IX_CONTAS_RECEBER_DTPAGTO_CTR ON CONTAS_RECEBER (DTPAGTO_CTR);

CREATE TABLE CLASSIFICACAO_CONTAS_RECEBER (
    CODIGO INTEGER NOT NULL,         -- key, highest + 1
    DESCRICAO VARCHAR(60) NOT NULL,  -- name, upper case, stored trimmed
    CONSTRAINT PK_CLASSIFICACAO_CONTAS_RECEBER PRIMARY KEY (CODIGO)
);

CREATE TABLE TIPO_COBRANCA (
    COD_COB INTEGER NOT NULL,       -- key, highest + 1
    NOME_COB VARCHAR(50) NOT NULL,  -- name, upper case, stored as typed
    CONSTRAINT PK_TIPO_COBRANCA PRIMARY KEY (COD_COB)
);

CREATE TABLE TIPO_DOCUMENTO (
    COD_DOC INTEGER NOT NULL,       -- key, highest + 1; row 1 is written by the card settlement and must exist
    NOME_DOC VARCHAR(50) NOT NULL,  -- name, upper case, stored as typed
    CONSTRAINT PK_TIPO_DOCUMENTO PRIMARY KEY (COD_DOC)
);

CREATE TABLE FORMAS_PAGAMENTO (
    CODIGO INTEGER NOT NULL,                           -- key, highest + 1
    ABRE_GAVETA CHAR(1) DEFAULT 'N' NOT NULL,          -- S/N: opens the cash drawer
    CODIGO_CENTRO_CUSTO_CTP_ESTORNO INTEGER,           -- cost centre of the reversal of a bill payment (there is no cost centre for the payment itself)
    CODIGO_CENTRO_CUSTO_CTR INTEGER,                   -- cost centre of instalment receipts
    CODIGO_CENTRO_CUSTO_CTR_ESTORNO INTEGER,           -- cost centre of the reversal of a receipt
    CODIGO_CENTRO_CUSTO_VENDAS INTEGER,                -- cost centre of those sales; kept, read by nothing
    CODIGO_CENTRO_CUSTO_VEN_ESTORNO INTEGER,           -- cost centre of the reversal of a sale
    CODIGO_CONTA_CTP INTEGER,                          -- current account that bills in this method are paid from; proposed by the bill payment
    CODIGO_CONTA_CTP_ESTORNO INTEGER,                  -- current account of the reversal of a bill payment
    CODIGO_CONTA_CTR INTEGER,                          -- current account of instalment receipts
    CODIGO_CONTA_CTR_ESTORNO INTEGER,                  -- current account of the reversal of a receipt
    CODIGO_CONTA_VENDAS INTEGER,                       -- current account of sales in this method; kept, read by nothing
    CODIGO_CONTA_VEN_ESTORNO INTEGER,                  -- current account of the reversal of a sale
    CONCEDER_DESCONTO CHAR(1) DEFAULT 'N' NOT NULL,    -- S/N: a sale paid so may carry a discount
    DESCRICAO VARCHAR(50) NOT NULL,                    -- name, upper case, trimmed
    TABELA_PRECO INTEGER DEFAULT 0 NOT NULL,           -- price table: 0 A VISTA, 1 A PRAZO
    TIPO CHAR(2) NOT NULL,                             -- DN cash, PR promissory, CH cheque, CA card, BO boleto, TI ticket, CV credit voucher, TR change, CC cheque consultation, TV change voucher, DP deposit, PI PIX
    USAR_CONTAS_PAGAR CHAR(1) DEFAULT 'N' NOT NULL,    -- S/N: offered when a bill is paid
    USAR_CONTAS_RECEBER CHAR(1) DEFAULT 'N' NOT NULL,  -- S/N: offered when an instalment is received
    USAR_PAF_ECF CHAR(1) DEFAULT 'N' NOT NULL,         -- S/N: offered on the point of sale's payment screen
    USA_TEF CHAR(1) DEFAULT 'N' NOT NULL,              -- S/N: payment goes through the TEF client at the point of sale
    CONSTRAINT PK_FORMAS_PAGAMENTO PRIMARY KEY (CODIGO)
);

CREATE TABLE ADMINISTRADORA_CARTAO (
    CODIGO INTEGER NOT NULL,          -- key, highest + 1
    CODIGO_TEF VARCHAR(10) NOT NULL,  -- code for the TEF integration; empty text when not given
    DESCRICAO VARCHAR(50) NOT NULL,   -- name, upper case, trimmed
    CONSTRAINT PK_ADMINISTRADORA_CARTAO PRIMARY KEY (CODIGO)
);

CREATE TABLE BANDEIRAS_CARTAO (
    CODIGO INTEGER NOT NULL,                 -- key, highest of the whole table + 1
    ATIVO CHAR(1) DEFAULT 'S' NOT NULL,      -- S/N; N = no longer in use (red in grids, refused by the card data of a sale)
    CODIGO_ADMINISTRADORA INTEGER NOT NULL,  -- owning administrator
    CODIGO_TEF VARCHAR(10) NOT NULL,         -- code for the TEF integration, trimmed
    DESCRICAO VARCHAR(50) NOT NULL,          -- brand name, upper case, trimmed
    DIAS_CREDITO INTEGER NOT NULL,           -- days between credit sale and payment of each instalment step
    DIAS_DEBITO INTEGER NOT NULL,            -- the same for debit
    TAXA_CREDITO NUMERIC(18,2) NOT NULL,     -- fee percentage on a credit sale
    TAXA_DEBITO NUMERIC(18,2) NOT NULL,      -- fee percentage on a debit sale
    TIPO_CARTAO CHAR(1) NOT NULL,            -- C credit, D debit, A both; only C uses the credit rate and days; may hold an empty text
    CONSTRAINT PK_BANDEIRAS_CARTAO PRIMARY KEY (CODIGO)
);

CREATE TABLE CONTAS_RECEBER_ADM_CARTAO (
    CODIGO INTEGER NOT NULL,                      -- key
    ACRESCIMO NUMERIC(18,2) DEFAULT 0 NOT NULL,   -- surcharge share of the settlement
    CODIGO_BANDEIRA INTEGER NOT NULL,             -- brand; the administrator is the brand's
    CODIGO_DUPLICATA INTEGER,                     -- number of the printed duplicate, given at the first print
    COD_CAI INTEGER NOT NULL,                     -- register that recorded it (CAIXA.COD_CAI)
    COD_CLI INTEGER NOT NULL,                     -- customer of the sale
    COD_EMP INTEGER NOT NULL,                     -- company
    COD_VEN INTEGER,                              -- sale; null for a manual entry without sale
    DATA_PAGAMENTO DATE,                          -- settlement date; null = open
    DESCONTO NUMERIC(18,2) DEFAULT 0 NOT NULL,    -- discount share of the settlement
    DOCUMENTO VARCHAR(20),                        -- document number; "NF " + number after a nota fiscal of the sale
    EMISSAO DATE NOT NULL,                        -- date of the sale
    PARCELA INTEGER NOT NULL,                     -- instalment number, 1 to n within one card line
    TAXA NUMERIC(18,2) NOT NULL,                  -- fee percentage; net = VALOR - VALOR * TAXA / 100
    VALOR NUMERIC(18,2) NOT NULL,                 -- gross value of the instalment
    VALOR_PAGO NUMERIC(18,2) DEFAULT 0 NOT NULL,  -- amount received at settlement
    VENCIMENTO DATE NOT NULL,                     -- date on which the administrator pays the instalment
    CONSTRAINT PK_CONTAS_RECEBER_ADM_CARTAO PRIMARY KEY (CODIGO)
);
CREATE INDEX IX_CTR_ADM_CARTAO_VEN ON CONTAS_RECEBER_ADM_CARTAO (COD_VEN);
CREATE INDEX IX_CTR_ADM_CARTAO_EMISSAO ON CONTAS_RECEBER_ADM_CARTAO (EMISSAO);
CREATE DESCENDING INDEX IX_CTR_ADM_CARTAO_PAGAMENTO ON CONTAS_RECEBER_ADM_CARTAO (DATA_PAGAMENTO);
CREATE INDEX IX_CTR_ADM_CARTAO_VENCIMENTO ON CONTAS_RECEBER_ADM_CARTAO (VENCIMENTO);

CREATE TABLE CHEQUE (
    COD_CHE INTEGER NOT NULL,          -- key, highest + 1
    AGENCIA_CHE VARCHAR(10),           -- bank branch
    COD_BANCO INTEGER NOT NULL,        -- bank
    COD_CAIXA INTEGER,                 -- register (CAIXA.COD_CAI) of a cheque entered in the registry or at the point of sale
    COD_CLI INTEGER NOT NULL,          -- customer who handed the cheque over
    COD_CONTA INTEGER,                 -- current account of the last deposit
    COD_CTR INTEGER,                   -- instalment the cheque settles (CONTAS_RECEBER.COD_CTR); the back office leaves it empty
    COD_EMITENTE INTEGER NOT NULL,     -- customer record of the issuer
    COD_EMP INTEGER NOT NULL,          -- company that received the cheque
    COD_REPASSE INTEGER,               -- number of the pass-on batch, from GNT_COD_REPASSE
    COD_USUARIO INTEGER,               -- user who entered the cheque
    COD_VENDA INTEGER,                 -- sale in whose closing the cheque was entered; null from the registry
    CONTA_CHE VARCHAR(10),             -- issuer's account number
    DEPOSITO_REPASSE SMALLINT,         -- the date that the pass-on filled: 1 PRIDEP_CHE, 2 SEGDEP_CHE
    DESC_BANCO VARCHAR(50),            -- bank's name as shown; filled only by the point of sale
    DESC_CLI VARCHAR(60),              -- customer's name as shown; filled only by the point of sale
    DESC_EMI VARCHAR(60),              -- issuer's name as shown; filled only by the point of sale
    DESTINO_CHE VARCHAR(60),           -- to whom the cheque was passed on
    EMISSAO_CHE DATE NOT NULL,         -- date written on the cheque
    EMITENTE_CHE VARCHAR(50),          -- issuer's name as typed with the cheques of a sale; empty from the registry
    NUMERO_CHE VARCHAR(10),            -- number printed on the cheque
    OBS_CHE VARCHAR(50),               -- remark
    PAGTODEV_CHE DATE,                 -- settlement of a returned cheque
    PRIDEP_CHE DATE,                   -- first deposit, or pass-on of a cheque never deposited; null = open
    PRIDEV_CHE DATE,                   -- first return by the bank
    SEGDEP_CHE DATE,                   -- second deposit or pass-on after the first return
    SEGDEV_CHE DATE,                   -- second return
    SELECIONADO_CHE CHAR(1),           -- S/N (null reads as N) selection mark of the pass-on screen, shared by all workstations
    VALOR_CHE NUMERIC(18,2) NOT NULL,  -- amount
    VENCTO_CHE DATE NOT NULL,          -- due date; may be deposited from this day on
    CONSTRAINT PK_CHEQUE PRIMARY KEY (COD_CHE)
);
CREATE INDEX IX_CHEQUE_VENDA ON CHEQUE (COD_VENDA);
CREATE INDEX IX_CHEQUE_EMISSAO_CHE ON CHEQUE (EMISSAO_CHE);
CREATE INDEX IX_CHEQUE_VENCTO_CHE ON CHEQUE (VENCTO_CHE);

CREATE TABLE BOLETOS_SACADO (
    COD INTEGER NOT NULL,                  -- boleto issuer (cedente) code, argument of SetarCedente
    ACEITE CHAR(1),                        -- acceptance flag
    AGENCIA VARCHAR(30),                   -- branch
    AGENCIA_DIGITO VARCHAR(10),            -- branch check digit
    BANCO INTEGER,                         -- bank number; selects the bank layout
    CARTEIRA VARCHAR(30),                  -- portfolio
    CODIGO_CEDENTE VARCHAR(30),            -- issuer code at the bank
    COD_EMP INTEGER NOT NULL,              -- company (not tested by SetarCedente)
    CONTA VARCHAR(30),                     -- account
    CONTA_DIGITO VARCHAR(10),              -- account check digit
    CONVENIO VARCHAR(30),                  -- bank agreement number
    DIAS_PROTESTO INTEGER DEFAULT 0,       -- days before protest
    ESPECIE_DOC VARCHAR(30),               -- document kind
    ESPECIE_MOEDA VARCHAR(30),             -- currency kind
    INSTRUCOES_DE_PAGAMENTO VARCHAR(255),  -- payment instructions
    MENSAGEM_PAGAMENTO VARCHAR(200),       -- payment message
    MULTA_ATRASO NUMERIC(18,3),            -- late fine
    NOSSO_NUMERO INTEGER DEFAULT 0,        -- last title number given; the database raises it with each boleto
    NUMERO_REMESSA INTEGER DEFAULT 0,      -- last remittance number given, raised by PEGA_REMESSA
    SACADO_BAIRRO VARCHAR(50),             -- district
    SACADO_CEP VARCHAR(10),                -- postal code
    SACADO_CIDADE VARCHAR(50),             -- city
    SACADO_CNPJ VARCHAR(18),               -- CNPJ of the issuing company
    SACADO_ENDERECO VARCHAR(100),          -- street
    SACADO_NOME VARCHAR(60),               -- name of the issuing company
    SACADO_NUMERO VARCHAR(15),             -- house number
    SACADO_UF VARCHAR(2),                  -- state
    TIPO_IMPRESSAO INTEGER,                -- print layout: 0 normal, 1 booklet, 2 statement
    TIPO_REMESSA INTEGER,                  -- remittance layout: non-zero CNAB 400, 0 CNAB 240
    VALOR_DIA_ATRASO NUMERIC(18,3),        -- daily late interest
    CONSTRAINT PK_BOLETOS_SACADO PRIMARY KEY (COD)
);

CREATE TABLE BOLETOS (
    COD INTEGER GENERATED BY DEFAULT AS IDENTITY,  -- key given by the database
    ACEITE VARCHAR(3),                             -- S or N, from the issuer
    CARTEIRA VARCHAR(30),                          -- wallet, from the issuer
    COD_CEDENTE INTEGER NOT NULL,                  -- issuer
    COD_CLI INTEGER NOT NULL,                      -- payer
    COD_CTR INTEGER,                               -- instalment the boleto collects (CONTAS_RECEBER.COD_CTR, no key by itself: no hard foreign key)
    COD_EMP INTEGER NOT NULL,                      -- company
    DATA_ABATIMENTO DATE,                          -- abatement date
    DATA_DESCONTO DATE,                            -- discount date
    DATA_DOCUMENTO DATE,                           -- document date (the instalment's emission)
    DATA_MORA_JUROS DATE,                          -- date from which interest runs
    DATA_PAGAMENTO DATE,                           -- day of payment; filled = paid
    DATA_PROCESSAMENTO DATE,                       -- processing date
    DATA_PROTESTO DATE,                            -- protest date; null = no protest
    ESPECIE_DOC VARCHAR(30),                       -- document kind, from the issuer
    LOCAL_PAGAMENTO VARCHAR(200),                  -- payment place
    NOSSO_NUMERO VARCHAR(30),                      -- the bank's number of the boleto, plain digits without leading zeros, given by the database
    NUMERO_DOC VARCHAR(30),                        -- document number
    OCORRENCIA VARCHAR(200),                       -- last occurrence in words
    PORCENTUAL_MULTA NUMERIC(18,3),                -- fine in percent
    REMESSA INTEGER,                               -- remittance the boleto belongs to; null = none; kept by the database, never written by the program
    STATUS VARCHAR(2),                             -- RR waits for a remittance, EM issued (issuer without remittance), BR set by the database only (may enter a remittance again)
    VALOR_ABATIMENTO NUMERIC(18,3),                -- abatement; not sent in the remittance
    VALOR_DESCONTO NUMERIC(18,3),                  -- discount; not sent in the remittance
    VALOR_DOCUMENTO NUMERIC(18,3),                 -- boleto value
    VALOR_MORA_JURUS NUMERIC(18,3),                -- interest per day of delay (spelled JURUS)
    VALOR_RECEBIDO NUMERIC(18,3),                  -- value received
    VENCIMENTO DATE,                               -- due date
    CONSTRAINT PK_BOLETOS PRIMARY KEY (COD)
);
CREATE INDEX IX_BOLETOS_CTR ON BOLETOS (COD_CTR);
CREATE UNIQUE INDEX UQ_BOLETOS_NOSSO_NUMERO ON BOLETOS COMPUTED BY (COD_CEDENTE || '/' || NULLIF(TRIM(NOSSO_NUMERO), ''));
-- BOLETOS_NOSSO_NUMERO asks by this very expression.
CREATE INDEX IX_BOLETOS_NOSSO_NUMERO ON BOLETOS
    COMPUTED BY (IIF(NOSSO_NUMERO SIMILAR TO '[[:DIGIT:]]{1,9}', CAST(NOSSO_NUMERO AS INTEGER), NULL));

CREATE TABLE REMESSAS (
    COD INTEGER NOT NULL,          -- key, highest + 1
    COD_CEDENTE INTEGER NOT NULL,  -- issuer
    COD_EMP INTEGER NOT NULL,      -- company at creation
    DATA_ENVIADA DATE,             -- day the file was last written; null = never
    DATA_REMESSA DATE NOT NULL,    -- creation day; part of the file name
    NUMER_REMESSA INTEGER,         -- bank remittance number of the file (spelled without O)
    STATUS VARCHAR(10) NOT NULL,   -- ABERTA when created, GERADA once its file was written
    CONSTRAINT PK_REMESSAS PRIMARY KEY (COD)
);

CREATE TABLE REMESSAS_BOLETOS (
    COD INTEGER GENERATED BY DEFAULT AS IDENTITY,  -- key given by the database on insert
    COD_BOLETO INTEGER NOT NULL,                   -- boleto
    COD_REMESSA INTEGER NOT NULL,                  -- remittance
    CONSTRAINT PK_REMESSAS_BOLETOS PRIMARY KEY (COD),
    CONSTRAINT UQ_REMESSAS_BOLETOS UNIQUE (COD_REMESSA, COD_BOLETO)
);

CREATE GLOBAL TEMPORARY TABLE PRAZO_ATRASO_MEDIO (
    TIPO INTEGER NOT NULL,                   -- 1 sale-term histogram, 2 receipt-delay histogram
    DIAS INTEGER NOT NULL,                   -- day count of the bucket; may be 0 or negative
    VALOR NUMERIC(18,2) DEFAULT 0 NOT NULL,  -- sum of the amounts of the bucket
    CONSTRAINT PK_PRAZO_ATRASO_MEDIO PRIMARY KEY (TIPO, DIAS)
) ON COMMIT PRESERVE ROWS;
