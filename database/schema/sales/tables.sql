CREATE TABLE VENDAS (
    COD_VEN INTEGER NOT NULL,                           -- sale code, created by SP_INICIA_VENDA
    ACRESCIMO_VEN NUMERIC(18,2) DEFAULT 0,              -- surcharge
    AUXILIAR VARCHAR(100),                              -- auxiliary text copied from the quote sold
    CANCELADA_VEN INTEGER DEFAULT 0 NOT NULL,           -- 1 = sale cancelled
    CANCEL_PC VARCHAR(60),                              -- station that cancelled; filled by the database's audit
    CANCEL_USER VARCHAR(60),                            -- user who cancelled; filled from the transaction context
    CER INTEGER DEFAULT 0,                              -- CER counter of the account check
    CHAVE_NFCE VARCHAR(100),                            -- 44-digit NFC-e access key
    CODIFICACAO_FISCAL VARCHAR(2),                      -- fiscal coding; 2D from the counter
    CODIGO_PAF VARCHAR(50),                             -- PAF code
    COD_CAI INTEGER NOT NULL,                           -- register (CAIXA with COD_EMP); NFC-e numbering
    COD_CLI INTEGER NOT NULL,                           -- client; rewritten by the card, cheque and client dialogs
    COD_CONTA INTEGER,                                  -- table, room or delivery account that was sold
    COD_EMP INTEGER NOT NULL,                           -- company; NFC-e numbering
    COD_NF INTEGER,                                     -- nota fiscal made from the sale
    COD_TPV INTEGER NOT NULL,                           -- sale type
    COD_USU INTEGER NOT NULL,                           -- user who opened the sale, then whoever closed it first
    COD_VEND INTEGER NOT NULL,                          -- seller
    CONSIGNADA VARCHAR(1) DEFAULT 'N',                  -- S goods left on consignment
    CUPOM_FISCAL_VEN INTEGER DEFAULT 0,                 -- coupon number (COO); 0 without a fiscal printer
    DATACANCELAMENTO TIMESTAMP,                         -- moment of the NFC-e cancellation
    DATAINUTILIZACAO TIMESTAMP,                         -- moment of the voiding
    DATAVALIDACAO TIMESTAMP,                            -- moment the NFC-e was validated or answered
    DATA_HORA_INS TIMESTAMP DEFAULT CURRENT_TIMESTAMP,  -- moment the row was inserted, or the sale was moved to the later day of its closing
    DATA_HORA_VEN TIMESTAMP NOT NULL,                   -- sale date-time; handed to the accounting integration
    DATA_VEN DATE NOT NULL,                             -- sale date; the newest sale of today on the register is looked at for resuming
    DESCONTO_ANTES NUMERIC(18,2),                       -- the discount of a closed sale that is altered, for its next closing
    DESCONTO_VEN NUMERIC(18,2) DEFAULT 0,               -- sale discount, stored positive
    DESC_PESSOA_AUTORIZADA VARCHAR(60),                 -- authorised person of an instalment sale, up to 60 characters
    DINHEIRO_VEN NUMERIC(18,2) DEFAULT 0,               -- cash taken
    EXPORTA_CANCELADA SMALLINT DEFAULT 0,               -- export state of a cancellation
    ID_INTEG_ONVIO VARCHAR(80),                         -- identifier or text returned by the accounting integration
    IMPORTADO_NFE VARCHAR(1) DEFAULT 'N',               -- imported into an NF-e
    INUTILIZADA INTEGER DEFAULT 0,                      -- 1 = number voided (written by the NFC-e manager)
    NFCE_AMBIENTE INTEGER,                              -- where the NFC-e went, as in PARAMETROS: 0 production, 1 homologation
    NFCE_CANCELADA CHAR(1) DEFAULT 'N',                 -- S = NFC-e cancelled (written by the NFC-e manager)
    NFCE_EMISSAO DATE,                                  -- date in the NFC-e; tax files go by it, and by DATA_VEN where it is null
    NFCE_NUM INTEGER,                                   -- NFC-e number; null until recorded; an existing one is reused
    NFCE_PROTOCOLO VARCHAR(50),                         -- authorisation protocol; empty when not authorised or offline
    NFCE_SERIE INTEGER,                                 -- NFC-e series
    NUMERO_NOTA_FISCAL INTEGER,                         -- printed-invoice number; null from the counter
    OBS VARCHAR(8000),                                  -- observation
    OFFLINE INTEGER DEFAULT 0,                          -- 1 = issued offline, waiting to be sent; 0 otherwise
    PERC_DESCONTO_CLI NUMERIC(18,2),                    -- percentage that the client's agreement grants at the counter's close
    POSTO_KILOMETRAGEM VARCHAR(10),                     -- vehicle mileage
    POSTO_PLACA VARCHAR(10),                            -- vehicle plate
    R04_CCF INTEGER DEFAULT 0,                          -- fiscal coupon counter (CCF)
    R04_CNPJ_CLIENTE VARCHAR(18),                       -- consumer CPF or CNPJ as typed, with punctuation
    R04_NOME_CLIENTE VARCHAR(40),                       -- consumer name typed at the close
    SERIE_NOTA_FISCAL VARCHAR(3),                       -- printed-invoice series; null from the counter
    STATUS_EXPORTA SMALLINT DEFAULT 0,                  -- export state
    TAXA_ENTREGA NUMERIC(18,2),                         -- delivery fee; vOutro of the first NFC-e item
    TOTAL_VEN NUMERIC(18,2) DEFAULT 0,                  -- sale total; 0 or less marks an unfinished sale
    TROCO_VEN NUMERIC(18,2) DEFAULT 0,                  -- change given
    CONSTRAINT PK_VENDAS PRIMARY KEY (COD_VEN)
);
CREATE DESCENDING INDEX IX_VENDAS_NFCE_NUM ON VENDAS (COD_EMP, COD_CAI, NFCE_SERIE, NFCE_NUM);
CREATE INDEX IX_VENDAS_CAIXA_DATA ON VENDAS (COD_CAI, DATA_VEN);
CREATE INDEX IX_VENDAS_DATA_VEN ON VENDAS (DATA_VEN);
CREATE INDEX IX_VENDAS_DATA_HORA ON VENDAS (DATA_HORA_VEN);
CREATE INDEX IX_VENDAS_CONTA ON VENDAS (COD_CONTA);
CREATE INDEX IX_VENDAS_CHAVE_NFCE ON VENDAS (CHAVE_NFCE);
CREATE DESCENDING INDEX IX_VENDAS_ULTIMAS ON VENDAS (COD_EMP, COD_CAI, COD_VEN);
CREATE INDEX IX_VENDAS_CUPOM ON VENDAS (CUPOM_FISCAL_VEN);
CREATE INDEX IX_VENDAS_CCF ON VENDAS (R04_CCF);
CREATE INDEX IX_VENDAS_NOTA ON VENDAS (NUMERO_NOTA_FISCAL);
CREATE INDEX IX_VENDAS_NUMERO_NFCE ON VENDAS (NFCE_NUM);
CREATE INDEX IX_VENDAS_MES_DA_CHAVE ON VENDAS COMPUTED BY (SUBSTRING(CHAVE_NFCE FROM 3 FOR 4));
CREATE INDEX IX_VENDAS_NFCE_EMISSAO ON VENDAS (NFCE_EMISSAO);
CREATE INDEX IX_VENDAS_OFFLINE ON VENDAS (OFFLINE);
CREATE INDEX IX_VENDAS_TOTAL ON VENDAS (TOTAL_VEN);  -- finds the unfinished ones

CREATE TABLE ITENS_VENDA (
    COD_VEN INTEGER NOT NULL,                    -- sale (key with ORDEM)
    ORDEM INTEGER NOT NULL,                      -- line number within the sale, kept by cancelled lines
    CANCELADO INTEGER DEFAULT 0 NOT NULL,        -- 1 = line cancelled
    CODIGO_LOCAL_ESTOQUE INTEGER,                -- location the line was taken from; filled by the database on insert with the company's sales location
    COD_EMP INTEGER NOT NULL,                    -- company
    COD_PRO INTEGER NOT NULL,                    -- product
    COD_VEND INTEGER,                            -- seller of the line
    DATACANCELAMENTO TIMESTAMP,                  -- when the sale was cancelled (server time)
    DATA_DA_VENDA DATE,                          -- VENDAS.DATA_VEN, kept by the database: a product's past is read without its sales
    DESCONTO NUMERIC(18,4) DEFAULT 0,            -- discount amount of the line, given with four decimals
    ORDEM_CONTA INTEGER,                         -- the account's line (ITENS_CONTA_CLIENTE.ORDEM), in a sale of an account
    PRODUTO_PROMOCAO CHAR(1) DEFAULT 'N',        -- S = sold on promotion, N = not
    QUANT NUMERIC(18,3) NOT NULL,                -- quantity
    STATUS_EXPORTA SMALLINT DEFAULT 0,           -- export state, last field of the items file
    VALOR NUMERIC(18,4) NOT NULL,                -- unit price
    VALOR_CUSTO NUMERIC(18,4),                   -- cost; filled by the database
    VENDA_CANCELADA INTEGER DEFAULT 0 NOT NULL,  -- 1 = the whole sale was cancelled
    CONSTRAINT PK_ITENS_VENDA PRIMARY KEY (COD_VEN, ORDEM)
);
CREATE DESCENDING INDEX IX_ITENS_VENDA_ULTIMOS ON ITENS_VENDA (COD_PRO, COD_VEN);

-- The document that an open sale is selling. The row is also the claim on it, and goes when the sale is finished or cancelled.
CREATE TABLE VENDAS_ORIGENS (
    COD_VENDA INTEGER NOT NULL,
    TIPO CHAR(1) NOT NULL,                 -- P pre-sale, O quote, C account
    CODIGO INTEGER NOT NULL,               -- PRE_VENDA.COD_PRE, ORCAMENTO.CODIGO or CONTA_CLIENTE.CODIGO
    PARCIAL CHAR(1) DEFAULT 'N' NOT NULL,  -- S only picked items of the account
    DESCONTO NUMERIC(18,2) DEFAULT 0,      -- what the pre-sale or the sale file grants at the close
    CONSTRAINT PK_VENDAS_ORIGENS PRIMARY KEY (COD_VENDA),
    CONSTRAINT UQ_VENDAS_ORIGENS UNIQUE (TIPO, CODIGO)
);

-- Finished sales of picked items. The service charge that they took is not asked again of what is left on the account. When one is
-- cancelled its items go back there, and this row goes.
CREATE TABLE VENDAS_PARCIAIS (
    COD_VENDA INTEGER NOT NULL,
    COD_CONTA INTEGER NOT NULL,  -- CONTA_CLIENTE.CODIGO; it follows the account into a merge
    CONSTRAINT PK_VENDAS_PARCIAIS PRIMARY KEY (COD_VENDA)
);

CREATE TABLE VENDAS_FORMAS_PAGAMENTO (
    COD_FORMA INTEGER NOT NULL,    -- payment form; exactly one row of a TR or TV form holds the change
    COD_VENDA INTEGER NOT NULL,    -- sale; several rows may carry the same form, so no unique key with COD_FORMA
    TEF_AUT VARCHAR(50),           -- card authorisation code
    TEF_BANDEIRA VARCHAR(50),      -- card brand code 01 to 27 or 99
    VALOR NUMERIC(18,2) NOT NULL   -- amount paid or change (0 when none)
);

-- The payments of a counter sale that is not finished: those taken ahead of the close, and all while its NFC-e is on the way. Their
-- discount is in VENDAS.DESCONTO_VEN. They move to VENDAS_FORMAS_PAGAMENTO when the sale is finished.
CREATE TABLE VENDAS_FORMAS_PENDENTES (
    COD_VENDA INTEGER NOT NULL,
    ORDEM INTEGER NOT NULL,
    ANTECIPADO CHAR(1) DEFAULT 'N' NOT NULL,          -- S taken ahead of the close: a share of a split bill, foreign money
    COD_FORMA INTEGER NOT NULL,
    TEF_AUT VARCHAR(50),
    TEF_BANDEIRA VARCHAR(50),
    TROCO CHAR(1) DEFAULT 'N' NOT NULL,               -- S on the one row that holds the change, written by the close
    TROCO_ENTREGUE NUMERIC(18,2) DEFAULT 0 NOT NULL,  -- the part of VALOR that has been handed back already
    VALOR NUMERIC(18,2) NOT NULL,
    CONSTRAINT PK_VENDAS_FORMAS_PENDENTES PRIMARY KEY (COD_VENDA, ORDEM)
);

CREATE TABLE TIPO_VENDA (
    COD_TPV INTEGER NOT NULL,                       -- sale type code, highest + 1; shared by all companies
    CODIGO_CLASSIFICACAO INTEGER NOT NULL,          -- CLASSIFICACAO_CONTAS_RECEBER.CODIGO given to the instalments; may dangle (lookups then hide the type)
    DIASENTREPARC_TPV INTEGER,                      -- days between two instalments
    DIASPRIPARC_TPV INTEGER,                        -- days from the sale to the first instalment
    NOME_TPV VARCHAR(50) NOT NULL,                  -- description, upper case
    PERC_ENTRADA NUMERIC(18,2),                     -- down payment, percent of the sale total; null reads as 0
    POSSUI_ENTRADA CHAR(1) DEFAULT 'N' NOT NULL,    -- S down payment, N none (may be stored blank when no item was chosen)
    QTDPARCELAS_TPV INTEGER DEFAULT 0 NOT NULL,     -- number of instalments; 0 = cash sale
    TABELA_PRECO_TPV CHAR(1) DEFAULT 'N' NOT NULL,  -- N normal prices, P credit prices (any value but N counts as credit)
    CONSTRAINT PK_TIPO_VENDA PRIMARY KEY (COD_TPV)
);

CREATE TABLE ORCAMENTO (
    CODIGO INTEGER GENERATED BY DEFAULT AS IDENTITY,  -- key, returned by SP_INSERT_ORCAMENTO
    AUXILIAR VARCHAR(100),                            -- auxiliary text copied into VENDAS.AUXILIAR
    CCF_VENDA INTEGER,                                -- CCF of that sale
    COD_CAI INTEGER,                                  -- register that closed or printed it
    COD_CLI INTEGER NOT NULL,                         -- client
    COD_EMP INTEGER NOT NULL,                         -- company
    COD_TPV INTEGER NOT NULL,                         -- sale type
    COD_VENDA INTEGER,                                -- the sale that sold it
    COD_VEND INTEGER NOT NULL,                        -- seller
    COO INTEGER,                                      -- COO of the fiscal-printer report that printed it; null when none
    COO_VENDA INTEGER,                                -- COO of that sale
    DATA DATE NOT NULL,                               -- date of the quote
    DESCONTO NUMERIC(18,2) DEFAULT 0 NOT NULL,        -- closing discount in money, from a sale file; TOTAL is before it
    SEQUENCIA_DAV BIGINT NOT NULL,                    -- DAV number, returned as SEQUENCIA; shown left-padded with "0" to 10 digits
    STATUS INTEGER DEFAULT 0 NOT NULL,                -- 0 open, 1 sold, 3 printed by the query
    STATUS_ALTERADO INTEGER DEFAULT 0,                -- change marker of the PAF-ECF checks; set to 0 on a fiscal print and when sold
    TOTAL NUMERIC(18,2) DEFAULT 0,                    -- net total, written when the quote is closed
    CONSTRAINT PK_ORCAMENTO PRIMARY KEY (CODIGO),
    CONSTRAINT UQ_ORCAMENTO UNIQUE (SEQUENCIA_DAV)
);
CREATE INDEX IX_ORCAMENTO_VENDA ON ORCAMENTO (COD_VENDA);
CREATE INDEX IX_ORCAMENTO_DATA ON ORCAMENTO (DATA);

CREATE TABLE ITENS_ORCAMENTO (
    CODIGO INTEGER NOT NULL,                        -- the quote
    ORDEM INTEGER NOT NULL,                         -- item order from 1; never reused
    CANCELADO INTEGER DEFAULT 0 NOT NULL,           -- 0 live, 1 cancelled (the row stays)
    CHAVE VARCHAR(100),                             -- not written by the point of sale
    COD_EMP INTEGER NOT NULL,                       -- company
    COD_PRO INTEGER NOT NULL,                       -- product
    DATA_INCLUSAO DATE DEFAULT CURRENT_DATE,        -- not written by the point of sale
    DESCONTO NUMERIC(18,2) DEFAULT 0 NOT NULL,      -- discount of the item in money
    PRODUTO_NOVO CHAR(1) DEFAULT 'N' NOT NULL,      -- "S" registered with this quote: sold although its stock was not entered yet
    PRODUTO_PROMOCAO CHAR(1) DEFAULT 'N' NOT NULL,  -- "S" in promotion when typed, else "N"
    QUANT NUMERIC(18,3) NOT NULL,                   -- quantity
    VALOR NUMERIC(18,3) NOT NULL,                   -- unit price
    CONSTRAINT PK_ITENS_ORCAMENTO PRIMARY KEY (CODIGO, ORDEM)
);

CREATE TABLE ITENS_ORCAMENTO_LOG (
    CANCELADO INTEGER NOT NULL,       -- 0 live, 1 cancelled
    CODIGO INTEGER NOT NULL,          -- the quote
    COD_PRO INTEGER NOT NULL,         -- product
    DATA_ALT DATE NOT NULL,           -- date of the change
    DESCONTO NUMERIC(18,2) NOT NULL,  -- discount
    HORA_ALT TIME NOT NULL,           -- time of the change
    ORDEM INTEGER NOT NULL,           -- item order
    QUANT NUMERIC(18,3) NOT NULL,     -- quantity before or after the change
    TIPO CHAR(1) NOT NULL,            -- kind of change (TIP_ALT of the PAF-ECF D4 record: "I" included, "A" altered, "E" deleted)
    VALOR NUMERIC(18,3) NOT NULL      -- unit price
);
CREATE INDEX IX_ITENS_ORCAMENTO_LOG_CODIGO ON ITENS_ORCAMENTO_LOG (CODIGO);

CREATE TABLE PRE_VENDA (
    COD_PRE INTEGER GENERATED BY DEFAULT AS IDENTITY,       -- key, returned by SP_INSERT_PREVENDA as CODPRE
    COD_CLI INTEGER NOT NULL,                               -- client
    COD_EMP INTEGER NOT NULL,                               -- company
    COD_TPV INTEGER NOT NULL,                               -- sale type
    COD_VEND INTEGER NOT NULL,                              -- seller
    COD_VENDA INTEGER,                                      -- the sale that sold it
    DATA_PRE DATE NOT NULL,                                 -- date of the screen
    DESCONTO_PRE NUMERIC(18,2) DEFAULT 0,                   -- closing discount in money; becomes the discount of the sale
    DOCUMENTO VARCHAR(20),                                  -- null when created at the point of sale
    HORA_PRE TIME NOT NULL,                                 -- time of the header save
    OBS_PRE VARCHAR(500),                                   -- observation, null when blank
    SENHA_FECHAR_VENDA VARCHAR(20),                         -- pick-up password; unique among the open pre-sales, reusable after sale or cancellation
    SEQUENCIA_PAF BIGINT GENERATED BY DEFAULT AS IDENTITY,  -- pre-sale number, returned as SEQUENCIA; shown left-padded with "0" to 10 digits
    STATUS_PRE INTEGER DEFAULT 0 NOT NULL,                  -- 0 open, 1 sold, 2 cancelled
    TOTAL_PRE NUMERIC(18,3) DEFAULT 0,                      -- net total after the closing discount
    CONSTRAINT PK_PRE_VENDA PRIMARY KEY (COD_PRE),
    CONSTRAINT UQ_PRE_VENDA UNIQUE (SEQUENCIA_PAF)
);
CREATE INDEX IX_PRE_VENDA_VENDA ON PRE_VENDA (COD_VENDA);
CREATE INDEX IX_PRE_VENDA_DATA ON PRE_VENDA (DATA_PRE);
-- A password is free again once its pre-sale is sold or cancelled.
CREATE UNIQUE INDEX UQ_PRE_VENDA_SENHA ON PRE_VENDA COMPUTED BY (IIF(STATUS_PRE = 0, NULLIF(TRIM(SENHA_FECHAR_VENDA), ''), NULL));

CREATE TABLE ITENS_PRE_VENDA (
    COD_PRE INTEGER NOT NULL,                       -- the pre-sale
    ORDEM INTEGER NOT NULL,                         -- item order from 1
    CANCELADO INTEGER DEFAULT 0 NOT NULL,           -- 0 live, 1 cancelled
    COD_EMP INTEGER NOT NULL,                       -- company
    COD_PRO INTEGER NOT NULL,                       -- product
    DESCONTO NUMERIC(18,2) DEFAULT 0 NOT NULL,      -- typed discount + promotional difference x quantity
    PRODUTO_PROMOCAO CHAR(1) DEFAULT 'N' NOT NULL,  -- "S" in promotion, else "N"
    QUANT NUMERIC(18,3) NOT NULL,                   -- quantity
    VALOR NUMERIC(18,3) NOT NULL,                   -- unit price
    CONSTRAINT PK_ITENS_PRE_VENDA PRIMARY KEY (COD_PRE, ORDEM)
);

CREATE TABLE ORDEM_SERVICO (
    CODIGO INTEGER GENERATED BY DEFAULT AS IDENTITY,  -- key, returned by SP_INSERT_ORDEM_SERVICO
    ANO_FABRICACAO INTEGER,                           -- year of manufacture
    CCF_VENDA INTEGER,                                -- CCF of that sale
    CODIGO_MARCA INTEGER NOT NULL,                    -- brand
    CODIGO_MODELO INTEGER NOT NULL,                   -- model
    COD_CAI INTEGER NOT NULL,                         -- register
    COD_CLI INTEGER NOT NULL,                         -- client
    COD_EMP INTEGER NOT NULL,                         -- company
    COD_TPV INTEGER NOT NULL,                         -- sale type
    COO INTEGER,                                      -- COO of the report that printed it; null when not printed
    COO_VENDA INTEGER,                                -- COO of that sale
    DATA_ABERTURA DATE NOT NULL,                      -- opening date
    DATA_FECHAMENTO DATE,                             -- null while open; set by the counter sale that sells it
    FLAG_TRANSFERIDA INTEGER DEFAULT 0 NOT NULL,      -- 0; 1 once absorbed by another order
    NUMERO_SERIE VARCHAR(30),                         -- serial (manufacture) number
    PLACA VARCHAR(10),                                -- plate with hyphen, AAA-9999; an untouched field stores "   -    "
    RENAVAM VARCHAR(20),                              -- vehicle registry number
    SEQUENCIA_DAV BIGINT NOT NULL,                    -- DAV number, returned as SEQUENCIA; 10 digits with "0"
    TOTAL NUMERIC(18,2) DEFAULT 0,                    -- total written when the order is closed with F5
    CONSTRAINT PK_ORDEM_SERVICO PRIMARY KEY (CODIGO),
    CONSTRAINT UQ_ORDEM_SERVICO UNIQUE (SEQUENCIA_DAV)
);

CREATE TABLE ITENS_ORDEM_SERVICO (
    CODIGO INTEGER NOT NULL,                        -- the order
    ORDEM INTEGER NOT NULL,                         -- item order from 1
    CANCELADO INTEGER DEFAULT 0 NOT NULL,           -- 0 live, 1 cancelled
    COD_EMP INTEGER NOT NULL,                       -- company
    COD_PRO INTEGER NOT NULL,                       -- product or service
    COD_VEND INTEGER NOT NULL,                      -- seller of the line
    DESCONTO NUMERIC(18,2) DEFAULT 0 NOT NULL,      -- discount in money
    PRODUTO_PROMOCAO CHAR(1) DEFAULT 'N' NOT NULL,  -- "S" in promotion, else "N"
    QUANT NUMERIC(18,3) NOT NULL,                   -- quantity
    VALOR NUMERIC(18,3) NOT NULL,                   -- unit price
    CONSTRAINT PK_ITENS_ORDEM_SERVICO PRIMARY KEY (CODIGO, ORDEM)
);

CREATE TABLE ORDEM_SERVICO_ANTERIOR (
    CODIGO INTEGER NOT NULL,        -- an order
    SEQUENCIA_DAV BIGINT NOT NULL,  -- DAV number of an order it absorbed, directly or through an absorbed one
    CONSTRAINT PK_ORDEM_SERVICO_ANTERIOR PRIMARY KEY (CODIGO, SEQUENCIA_DAV)
);

CREATE TABLE PXO_CONFIG (
    COD INTEGER GENERATED BY DEFAULT AS IDENTITY,  -- row number, left to the database on the first save
    TERMO_ENTRADA BLOB SUB_TYPE TEXT,              -- entry terms (service contract of the opening report)
    TERMO_SAIDA BLOB SUB_TYPE TEXT,                -- exit terms (guarantee terms of the closing report)
    CONSTRAINT PK_PXO_CONFIG PRIMARY KEY (COD)
);

CREATE TABLE PXO_ORDEM_SERVICO (
    COD INTEGER NOT NULL,                                     -- order number, from GEN_PXO_ORDEM_SERVICO_ID on insert
    APARELHO_MARCA VARCHAR(60),                               -- appliance brand
    APARELHO_MODELO VARCHAR(100),                             -- appliance model
    APARELHO_SERIE VARCHAR(150),                              -- appliance serial number
    CARRO_ANO_FAB VARCHAR(50),                                -- fabrication and model years
    CARRO_CHASSI VARCHAR(150),                                -- vehicle PLATE
    CARRO_MARCA VARCHAR(60),                                  -- vehicle brand
    CARRO_MODELO VARCHAR(60),                                 -- vehicle model
    CLIENTE VARCHAR(150),                                     -- customer name, copied, editable
    COD_CAI INTEGER,                                          -- SELLER responsible (VENDEDOR.COD_VEND), not a cash register; may be empty
    COD_CLI INTEGER,                                          -- customer; may be empty, so no plain FK on 0
    COD_EMP INTEGER NOT NULL,                                 -- company
    COD_RETORNO INTEGER,                                      -- order it comes back from (may have been deleted: no FK)
    COD_TPV INTEGER,                                          -- never set by the back office
    COD_USU INTEGER,                                          -- user who opened it
    COD_VENDA INTEGER,                                        -- the sale that it was exported to
    DATA_ENTRADA DATE DEFAULT CURRENT_DATE,                   -- entry date; no program writes it, printouts show it
    DATA_FECHAMENTO DATE,                                     -- delivery date
    DATA_ORCAMENTO DATE,                                      -- quote date; laundry: expected delivery
    DEFEITO_RECLAMADO BLOB SUB_TYPE TEXT,                     -- defect reported; "Serviço Realizado" when stock control is off
    DESCONTO DOUBLE PRECISION,                                -- discount on the order
    OBS BLOB SUB_TYPE TEXT,                                   -- notes, copied into VENDAS.OBS by the export
    RETORNO CHAR(1),                                          -- S return order, N ordinary
    STATUS VARCHAR(20) NOT NULL,                              -- ABERTA, ORÇAMENTO, AGUARDANDO AUT., AUTORIZADO, NÃO AUT., PRONTO, PRONTO FINALIZAR, RETORNO, CANCELADA, ENTREGUE PRONTO, ENTREGUE SEM CONS., EXPORTADO
    TECNICO VARCHAR(100),                                     -- never set by the back office
    TELEFONE VARCHAR(20),                                     -- phone, copied, editable
    TIPO_VENDA VARCHAR(150),                                  -- never set by the back office
    TOTAL_PROD DOUBLE PRECISION,                              -- total of charged product items
    TOTAL_SERVICOS NUMERIC(18,2),                             -- total of charged service items
    VENDEDOR VARCHAR(150),                                    -- seller's name, copied
    CODIGO_LOCAL_ESTOQUE INTEGER,                             -- location its items were taken from; filled by the database at the delivery
    SUB_TOTAL DOUBLE PRECISION COMPUTED BY (CAST(COALESCE(TOTAL_PROD, 0) + COALESCE(TOTAL_SERVICOS, 0) - COALESCE(DESCONTO, 0) AS NUMERIC(18,2))),  -- amount the order is charged; read-only
    CONSTRAINT PK_PXO_ORDEM_SERVICO PRIMARY KEY (COD)
);
CREATE INDEX IX_PXO_ORDEM_SERVICO_VENDA ON PXO_ORDEM_SERVICO (COD_VENDA);

CREATE TABLE PXO_ORDEM_ITENS (
    COD INTEGER GENERATED BY DEFAULT AS IDENTITY,             -- item number, given by the database on insert; reading order
    COBRAR CHAR(1),                                           -- S charged, N listed only
    COD_OS INTEGER NOT NULL,                                  -- the order
    COD_PROD INTEGER NOT NULL,                                -- product or service
    CONTROLA_ESTOQUE CHAR(1),                                 -- S moves stock (workstation with OS_SEM_ESTOQUE = N), else N
    DESCONTO DOUBLE PRECISION DEFAULT 0,                      -- discount amount of the item
    DESCRICAO VARCHAR(151) NOT NULL,                          -- description (151, not 150)
    QUANT DOUBLE PRECISION,                                   -- quantity
    UNID VARCHAR(10),                                         -- unit text
    VALOR_UNID DOUBLE PRECISION,                              -- unit value
    VALOR_TOTAL DOUBLE PRECISION COMPUTED BY (CAST(COALESCE(QUANT, 0) * COALESCE(VALOR_UNID, 0) - COALESCE(DESCONTO, 0) AS NUMERIC(18,2))),  -- total of the item; read-only
    CONSTRAINT PK_PXO_ORDEM_ITENS PRIMARY KEY (COD)
);

CREATE TABLE PXO_ORDEM_HISTORICO (
    COD INTEGER GENERATED BY DEFAULT AS IDENTITY,  -- event number, given by the database on insert
    COD_OS INTEGER NOT NULL,                       -- the order
    DATA DATE NOT NULL,                            -- event date; automatic rows use the database's current date
    DESCRICAO VARCHAR(100) NOT NULL,               -- what happened
    CONSTRAINT PK_PXO_ORDEM_HISTORICO PRIMARY KEY (COD)
);

CREATE TABLE COMISSOES (
    COD INTEGER NOT NULL,           -- run number, highest + 1
    COD_EMP INTEGER NOT NULL,       -- company
    DATA DATE,                      -- day of the run
    DATAFIN DATE,                   -- last day of the period
    DATAINI DATE,                   -- first day of the period
    PAGO CHAR(1),                   -- N when generated
    TOTAL_COMISSOES NUMERIC(18,3),  -- sum of the run's commissions
    TOTAL_VENDAS NUMERIC(18,3),     -- sum of the run's sale totals
    VENDEDOR INTEGER,               -- seller code
    CONSTRAINT PK_COMISSOES PRIMARY KEY (COD)
);

CREATE TABLE COMISSOES_VENDAS (
    COD INTEGER GENERATED BY DEFAULT AS IDENTITY,  -- row number, given by the database
    COD_COMISSOES INTEGER NOT NULL,                -- the run (this table says COD_COMISSOES, the items table COD_COMISSAO)
    COMISSAO_APLICADA NUMERIC(18,3),               -- not written by the run
    PORC_DESCONTO NUMERIC(18,3),                   -- not written by the run
    TOTAL_COMISSAO NUMERIC(18,3),                  -- sum of the items' commissions
    TOTAL_DESCONTOS NUMERIC(18,3),                 -- discounts of all items of the sale + the sale's own
    TOTAL_VENDA NUMERIC(18,3),                     -- seller's share before discounts
    VENDA INTEGER,                                 -- sale (VENDAS.COD_VEN); a sale already here under the same seller is skipped
    CONSTRAINT PK_COMISSOES_VENDAS PRIMARY KEY (COD)
);
CREATE INDEX IX_COMISSOES_VENDAS_VENDA ON COMISSOES_VENDAS (VENDA);

CREATE TABLE COMISSOES_VENDAS_ITENS (
    COD INTEGER GENERATED BY DEFAULT AS IDENTITY,  -- row number, given by the database
    COD_COMISSAO INTEGER NOT NULL,                 -- the run
    COD_EMP INTEGER,                               -- company
    COD_PRO INTEGER,                               -- product
    COD_VENDA INTEGER,                             -- the sale
    COMISSAO_APLICADA NUMERIC(18,3),               -- commission percent from the bands
    ORDEM INTEGER,                                 -- ITENS_VENDA.ORDEM
    PERC_DESCONTO NUMERIC(18,3),                   -- discount x 100 / TOTAL
    SUB_TOTAL NUMERIC(18,3),                       -- TOTAL - TOTAL_DESCONTOS
    TOTAL NUMERIC(18,3),                           -- quantity x unit value
    TOTAL_COMISSAO NUMERIC(18,3),                  -- SUB_TOTAL x COMISSAO_APLICADA / 100
    TOTAL_DESCONTOS NUMERIC(18,3),                 -- the item's discount
    CONSTRAINT PK_COMISSOES_VENDAS_ITENS PRIMARY KEY (COD)
);
