CREATE TABLE PRODUTO (
    COD_PRO INTEGER NOT NULL,                                 -- product code, highest + 1 at first save; never edited
    ALERTA_COPA CHAR(1),                                      -- S/N: alert the pantry module
    ALERTA_COZINHA CHAR(1),                                   -- S/N: alert the kitchen module
    ALIQUOTA_COFINS NUMERIC(18,2),                            -- COFINS %; new: from PARAMETROS
    ALIQUOTA_CSLL NUMERIC(18,2),                              -- social contribution %; new: from PARAMETROS
    ALIQUOTA_IR NUMERIC(18,2),                                -- income tax %; new: from PARAMETROS
    ALIQUOTA_OUTRAS NUMERIC(18,2),                            -- other (operating) expenses % of the price; new: from PARAMETROS
    ALIQUOTA_PIS NUMERIC(18,2),                               -- PIS %; new: PARAMETROS.ALIQUOTA_PIS
    ALIQ_IBPT_IMP NUMERIC(18,2),                              -- approximate tax burden % of imported goods
    ALIQ_IBPT_NAC NUMERIC(18,2),                              -- approximate tax burden % of national goods, by NCM
    ANDROID_VISUALIZA CHAR(1),                                -- S/N: shown on the Android application
    ANP VARCHAR(20),                                          -- fuel code; its digits go to comb.cProdANP when not blank
    ATIVO_PRO CHAR(1) DEFAULT 'S' NOT NULL,                   -- S active, N inactive
    CAMINHO_FOTO_PRO VARCHAR(150),                            -- path of the picture under FOTOS\PRODUTOS\; null when none
    CEST VARCHAR(7),                                          -- CEST code
    CFOP_VENDAS_CF_EST INTEGER,                               -- sale CFOP, final consumer inside the state
    CFOP_VENDAS_CF_FORA INTEGER,                              -- sale CFOP, final consumer of another state
    CFOP_VENDAS_CONT_EST INTEGER,                             -- sale CFOP, taxpayer inside the state
    CFOP_VENDAS_CONT_FORA INTEGER,                            -- sale CFOP, taxpayer of another state
    CLASSIFICACAO_FISCAL CHAR(1),                             -- carried by the product query; no back-office writer
    CODIGO_BARRA_PRO VARCHAR(14) NOT NULL,                    -- barcode, trimmed; unique among products and packagings when not blank; an altered product may store it blank
    CODIGO_SETOR_ESTOQUE INTEGER DEFAULT 1 NOT NULL,          -- stock sector; inner join of the product query
    CODIGO_TIPO INTEGER DEFAULT 1 NOT NULL,                   -- product type; new: the first type
    CODIGO_UNIDADE_ENTRADA INTEGER DEFAULT 1 NOT NULL,        -- purchase unit; inner join of the product query
    CODIGO_UNIDADE_SAIDA INTEGER DEFAULT 1 NOT NULL,          -- sale unit; inner join of the product query
    COD_GRUPO INTEGER,                                        -- group inside COD_SEC; meaningless without the section
    COD_LAB INTEGER DEFAULT 1 NOT NULL,                       -- manufacturer; inner join of the product query
    COD_NCM VARCHAR(8),                                       -- NCM, 8 digits; null when empty
    COD_PRODUTO_ESTOQUE INTEGER NOT NULL,                     -- product whose stock this one moves; its own code unless another is named
    COD_SEC INTEGER DEFAULT 1 NOT NULL,                       -- section; inner join of the product query
    COD_SETOR INTEGER,                                        -- scale sector; null for a product that is not weighed
    COMISSAO_PRO NUMERIC(18,2),                               -- seller's commission in %
    COMPLEMENTO_PRO CHAR(1) DEFAULT 'N' NOT NULL,             -- S/N: complement in the description
    COMPOSICAO_VENDA INTEGER DEFAULT 0,                       -- 1 a sale lowers the stock of the components, 0 not
    CONFINS DOUBLE PRECISION,                                 -- carried by the product query (spelled so); no back-office writer
    CONTROLA_ESTOQUE_PRO CHAR(1) DEFAULT 'S' NOT NULL,        -- S/N: stock is controlled
    COR VARCHAR(40),                                          -- colour, upper case
    CREDITO_ICMS NUMERIC(18,4) DEFAULT 0,                     -- ICMS credit per unit; the registry inserts 0 and never updates it
    CSOSN VARCHAR(3) DEFAULT '102',                           -- Simples Nacional code; "400" when none is chosen
    CST_CF_EST VARCHAR(3),                                    -- ICMS CST, final consumer inside the state
    CST_CF_FORA VARCHAR(3),                                   -- ICMS CST, final consumer of another state
    CST_COFINS VARCHAR(3) DEFAULT '07',                       -- COFINS situation, two digits; "99" when none is chosen
    CST_CONT_EST VARCHAR(3),                                  -- ICMS CST with origin digit, taxpayer inside the state
    CST_CONT_FORA VARCHAR(3),                                 -- ICMS CST, taxpayer of another state
    CST_IPI VARCHAR(3) DEFAULT '53',                          -- IPI situation, two digits; "99" when none is chosen
    CST_PIS VARCHAR(3) DEFAULT '07',                          -- PIS situation, two digits; "99" when none is chosen
    DATA_VALIDADE DATE,                                       -- expiry date
    DESC_CUPOM VARCHAR(80) NOT NULL,                          -- description on receipts, upper case, trimmed
    DIAS_VALIDADE_PRO INTEGER,                                -- shelf life in days printed by the scale
    ESTOQUE_MINIMO_PRO NUMERIC(18,2),                         -- minimum stock (the price browser shows 3 decimals)
    FATOR_CONVERSAO NUMERIC(18,3),                            -- conversion factor
    FCP NUMERIC(18,2),                                        -- in-state poverty-fund rate %
    ICMS DOUBLE PRECISION,                                    -- carried by the product query; no back-office writer
    ICMS_CF_EST INTEGER NOT NULL,                             -- ICMS group, final consumer inside the state; inner join of the product query
    ICMS_CF_FORA INTEGER NOT NULL,                            -- ICMS group, final consumer of another state
    ICMS_CONT_EST INTEGER NOT NULL,                           -- ICMS group, sale to a taxpayer inside the state
    ICMS_CONT_FORA INTEGER NOT NULL,                          -- ICMS group, sale to a taxpayer of another state
    INDICE_RECEITA_PRO INTEGER,                               -- recipe or ingredient text of the scale label
    IPI DOUBLE PRECISION,                                     -- carried by the product query; no back-office writer
    IPI_CF_EST NUMERIC(18,2) DEFAULT 0 NOT NULL,              -- IPI %, final consumer inside the state
    IPI_CF_FORA NUMERIC(18,2) DEFAULT 0 NOT NULL,             -- IPI %, final consumer of another state
    IPI_CONT_EST NUMERIC(18,2) DEFAULT 0 NOT NULL,            -- IPI %, taxpayer inside the state
    IPI_CONT_FORA NUMERIC(18,2) DEFAULT 0 NOT NULL,           -- IPI %, taxpayer of another state
    ISENTO_PIS_COFINS_PRO CHAR(1) DEFAULT 'S' NOT NULL,       -- S/N: exempt from PIS and COFINS
    IVA DOUBLE PRECISION,                                     -- carried by the product query; no back-office writer
    LOCALIZACAO_PRO VARCHAR(20),                              -- shelf location; null when blank
    MARGEM_LUCRO_PRO NUMERIC(18,2),                           -- profit margin in % as typed
    NAO_COBRAR_GARCON INTEGER,                                -- 1 no waiter's commission, 0 commission
    NAO_PERMITE_FRAC INTEGER,                                 -- 1 fractional sale refused, 0 allowed
    NOME_PRO VARCHAR(80) NOT NULL,                            -- name, upper case, trimmed; a duplicate only warns
    OBS BLOB SUB_TYPE TEXT,                                   -- free remarks
    ORIG INTEGER DEFAULT 0,                                   -- origin digit of the NF-e, 0 to 8
    PERC_MARGEM_BRUTA NUMERIC(18,2),                          -- gross margin % over the final cost
    PIS DOUBLE PRECISION,                                     -- carried by the product query; no back-office writer
    PRECO_CUSTO NUMERIC(18,4),                                -- final unit cost
    PRECO_PRAZO_PRO NUMERIC(18,2) DEFAULT 0 NOT NULL,         -- term (credit) price; raised to the retail price when lower
    PRECO_PROGRAMADO NUMERIC(18,2),                           -- scheduled cash price; 0 = none
    PRECO_PROGRAMADO_PRAZO NUMERIC(18,2),                     -- scheduled term price; 0 = none
    PRODUTO_PESADO_PRO CHAR(1) DEFAULT 'N' NOT NULL,          -- N not weighed, P weighed by weight, U by unit at the scale
    PROMOCAO_PRO NUMERIC(18,2) DEFAULT 0,                     -- promotional retail price; 0 or null = none; rebuilt by the promotion update
    QUANT_UNIDADE_ENTRADA NUMERIC(18,2) DEFAULT 1,            -- sale units in one purchase unit; the form demands a value other than 0
    RED_CF_EST NUMERIC(18,2) DEFAULT 0 NOT NULL,              -- ICMS base reduction %, final consumer inside the state
    RED_CF_FORA NUMERIC(18,2) DEFAULT 0 NOT NULL,             -- ICMS base reduction %, final consumer of another state
    RED_CONT_EST NUMERIC(18,2) DEFAULT 0 NOT NULL,            -- ICMS base reduction %, taxpayer inside the state
    RED_CONT_FORA NUMERIC(18,2) DEFAULT 0 NOT NULL,           -- ICMS base reduction %, taxpayer of another state
    REFERENCIA_PRO VARCHAR(30),                               -- supplier or internal reference; null when empty
    REGIME VARCHAR(25),                                       -- text of the regime item without accents ("0 - Substituicao", "1 - Isento", "2 - Outros", "3 - Tributado"); null none
    RICMS DOUBLE PRECISION,                                   -- carried by the product query; no back-office writer
    SABORES INTEGER,                                          -- carried by the product query; no back-office writer
    SAIR_TABELA_PRECO CHAR(1) DEFAULT 'S',                    -- S: printed on the price table; N or null: not
    ST_CONT_EST CHAR(1) DEFAULT 'N' NOT NULL,                 -- S/N: tax substitution on in-state sales
    SUB_GRUPO INTEGER,                                        -- subgroup inside section and group
    TAMANHO VARCHAR(30),                                      -- size, upper case
    TECLA_ATALHO_PRO INTEGER,                                 -- key of the scale keyboard 1..191, unique within the scale sector; never 64, 128, 192
    TEMPO_PREPARO TIME DEFAULT '00:00:00',                    -- preparation time
    TIPO_PRODUCAO CHAR(1) DEFAULT 'T' NOT NULL,               -- P own production, T third parties
    ULTIMA_ALTERACAO DATE,                                    -- date of the last change; never written by the registry: the database keeps it
    VALOR_ATACADO NUMERIC(18,2),                              -- wholesale price
    VALOR_PRO NUMERIC(18,2) DEFAULT 0 NOT NULL,               -- retail (cash) price
    VR_AGREG_CONT_EST NUMERIC(18,2),                          -- MVA of the substitution in %; not 0 when ST_CONT_EST is S, set to 0 otherwise
    COD_GRP INTEGER COMPUTED BY (ICMS_CF_EST),                -- ICMS group, as the NF-e issuer names it
    PRECO_REVENDA NUMERIC(18,2) COMPUTED BY (VALOR_ATACADO),  -- wholesale price, as some reports name it
    CONSTRAINT PK_PRODUTO PRIMARY KEY (COD_PRO)
);
CREATE INDEX IX_PRODUTO_NOME_PRO ON PRODUTO (NOME_PRO);
CREATE INDEX IX_PRODUTO_REFERENCIA ON PRODUTO (REFERENCIA_PRO);
CREATE INDEX IX_PRODUTO_BARRA_PRO ON PRODUTO (CODIGO_BARRA_PRO);
-- Any number of products may have no barcode.
CREATE UNIQUE INDEX UQ_PRODUTO_CODIGO_BARRA ON PRODUTO COMPUTED BY (NULLIF(TRIM(CODIGO_BARRA_PRO), ''));

CREATE TABLE ALIQUOTA_PRODUTO_ESTADO (
    COD_PRO INTEGER NOT NULL,   -- product; the key pair refuses a state listed twice
    ESTADO CHAR(2) NOT NULL,    -- destination state
    ALIQUOTA NUMERIC(18,2),     -- ICMS rate %, not 0
    COD_CFO INTEGER,            -- CFOP
    CST VARCHAR(3),             -- tax situation code, trimmed
    VR_AGREGADO NUMERIC(18,2),  -- added-value margin %, may be 0
    CONSTRAINT PK_ALIQUOTA_PRODUTO_ESTADO PRIMARY KEY (COD_PRO, ESTADO)
);

CREATE TABLE CEST (
    CEST VARCHAR(7) NOT NULL,  -- CEST code, filled from SCRIPTS\cest_tab.sql while empty
    DESCRICAO VARCHAR(1024),   -- description
    NCM VARCHAR(8) NOT NULL    -- NCM code or prefix
);

CREATE TABLE CFOP (
    COD_CFO INTEGER NOT NULL,                           -- four-digit code, shown as 9.999, stored without the dot
    CALCULA_PIS_COFINS CHAR(1) DEFAULT 'N' NOT NULL,    -- S/N: PIS and COFINS are calculated
    DESTACA_ICMS CHAR(1) DEFAULT 'N' NOT NULL,          -- S/N: the invoice states the ICMS
    INF_COMPL_NF BLOB SUB_TYPE TEXT,                    -- complementary text of the invoice; empty is stored as null
    NOME_CFO VARCHAR(200) NOT NULL,                     -- description, upper case
    REGISTRADO_ECF CHAR(1) DEFAULT 'N' NOT NULL,        -- S/N: the operation comes from a fiscal-printer coupon
    SAIR_REL_RESUMO_ALIQ CHAR(1) DEFAULT 'N' NOT NULL,  -- S/N: enters the summary-by-rate and PIS/COFINS-exempt reports; seed: S for regimes 0 and 2
    TIPO CHAR(1) DEFAULT 'S' NOT NULL,                  -- E entry (first digit 1-3), S exit; set on insert, never changed
    USA_CSOSN CHAR(1),                                  -- S/N: documents use the CSOSN instead of the CST; seed: S for regime 0
    CONSTRAINT PK_CFOP PRIMARY KEY (COD_CFO)
);

CREATE TABLE CFOP_TRIBUTACOES (
    COD INTEGER GENERATED BY DEFAULT AS IDENTITY,  -- row key given by the database
    AGREG_DENTRO DOUBLE PRECISION,                 -- added-value % of the substitution
    COD_CFOP INTEGER,                              -- CFOP; one row per CFOP and company
    COD_EMP INTEGER,                               -- company
    COFINS DOUBLE PRECISION,                       -- COFINS %
    CONT_SOCIAL DOUBLE PRECISION,                  -- social contribution %
    CSOSN VARCHAR(3),                              -- Simples Nacional code
    CST_COFINS VARCHAR(2),                         -- COFINS CST
    CST_DENTRO VARCHAR(2),                         -- ICMS CST
    CST_FORA VARCHAR(2),                           -- out-of-state counterpart; written empty
    CST_IPI VARCHAR(2),                            -- IPI CST
    CST_PIS VARCHAR(2),                            -- PIS CST
    ICMS_DENTRO INTEGER,                           -- ICMS group inside the state; an unknown code is accepted by the screen
    ICMS_FORA INTEGER,                             -- out-of-state counterpart; the screen writes it empty
    IPI_DENTRO DOUBLE PRECISION,                   -- IPI %
    IPI_FORA DOUBLE PRECISION,                     -- out-of-state counterpart; written empty
    IR DOUBLE PRECISION,                           -- income tax %
    ISENTO_PIS_COFINS CHAR(1),                     -- S/N: exempt from PIS and COFINS
    ORIGEM CHAR(1),                                -- 0 national, 1 foreign imported directly, 2 foreign bought in the home market; empty none
    OUTRAS DOUBLE PRECISION,                       -- other %
    PIS DOUBLE PRECISION,                          -- PIS %
    REDU_ICMS_DENTRO DOUBLE PRECISION,             -- ICMS base reduction %
    REDU_ICMS_FORA DOUBLE PRECISION,               -- out-of-state counterpart; written empty
    TEM_SUBSTITUICAO CHAR(1),                      -- S/N: tax substitution
    CONSTRAINT PK_CFOP_TRIBUTACOES PRIMARY KEY (COD),
    CONSTRAINT UQ_CFOP_TRIBUTACOES UNIQUE (COD_CFOP, COD_EMP)
);

CREATE TABLE CLIENTE_PRECO (
    COD INTEGER GENERATED BY DEFAULT AS IDENTITY,  -- row key given by the database
    CLIENTE VARCHAR(60),                           -- customer name at the first insert
    COD_BARRA VARCHAR(14),                         -- product barcode at the first insert
    COD_CLIENTE INTEGER,                           -- customer; one row per customer and product
    COD_PRODUTO INTEGER,                           -- product
    PRODUTO VARCHAR(150),                          -- product name at the first insert
    VALOR_VENDA NUMERIC(18,2),                     -- the customer's price
    CONSTRAINT PK_CLIENTE_PRECO PRIMARY KEY (COD),
    CONSTRAINT UQ_CLIENTE_PRECO UNIQUE (COD_CLIENTE, COD_PRODUTO)
);

CREATE TABLE CODIGO_BARRA (
    CODIGO_BARRA VARCHAR(14) NOT NULL,  -- additional barcode of a product; only exported and imported
    COD_PRO INTEGER,                    -- product of the additional barcode
    CONSTRAINT PK_CODIGO_BARRA PRIMARY KEY (CODIGO_BARRA)
);

CREATE TABLE CST_PIS_COFINS (
    TIPO VARCHAR(6) NOT NULL,    -- "PIS" or "COFINS"
    CODIGO VARCHAR(2) NOT NULL,  -- PIS/COFINS situation code, two digits; key with TIPO
    DESCRICAO VARCHAR(255),      -- published description; shown as code, " - ", description
    CONSTRAINT PK_CST_PIS_COFINS PRIMARY KEY (TIPO, CODIGO)
);

CREATE TABLE ETIQUETA (
    COD_ETQ INTEGER NOT NULL,    -- key of the label queue, highest + 1
    COD_PRO INTEGER NOT NULL,    -- product
    DESCRICAO VARCHAR(80),       -- text printed as the product's name
    QUANT_ETQ INTEGER NOT NULL,  -- copies to print; 0 or less prints none
    CONSTRAINT PK_ETIQUETA PRIMARY KEY (COD_ETQ)
);

CREATE TABLE GRUPO_ICMS (
    COD_GRP INTEGER NOT NULL,                       -- group code, highest + 1; the regime presets expect 1, 2, 8 and 23
    ALIQUOTA_GRP NUMERIC(18,2) DEFAULT 0 NOT NULL,  -- ICMS rate %
    CST CHAR(3),                                    -- ICMS CST, free text
    ECF CHAR(1) DEFAULT 'N' NOT NULL,               -- S: the group is used in the fiscal printer
    ICMS_SERVICO_GRP CHAR(1) DEFAULT 'I' NOT NULL,  -- I ICMS, S service, N non-fiscal
    NOME_GRP VARCHAR(50) NOT NULL,                  -- description, upper case
    TIPO_GRP CHAR(3),                               -- TRI taxed, ST substitution, ISE exempt, NT not taxed, DES discount, ACR surcharge, CAN cancelled, ONF non-fiscal, OUT others
    CONSTRAINT PK_GRUPO_ICMS PRIMARY KEY (COD_GRP)
);

CREATE TABLE GRUPO_TECLAS (
    TECLA CHAR(1) NOT NULL,  -- keyboard key, upper case
    DESCRICAO VARCHAR(30),   -- group name, upper case; the screen demands it
    CONSTRAINT PK_GRUPO_TECLAS PRIMARY KEY (TECLA)
);

CREATE TABLE GRUPO_TECLAS_DETALHES (
    TECLA CHAR(1) NOT NULL,    -- group (GRUPO_TECLAS.TECLA)
    NUMERO SMALLINT NOT NULL,  -- number of the product in the group, 0 to 9
    COD_PRO INTEGER NOT NULL,  -- product
    CONSTRAINT PK_GRUPO_TECLAS_DETALHES PRIMARY KEY (TECLA, NUMERO)
);

CREATE TABLE INFORMACOES_NUTRICIONAIS (
    COD_PRO INTEGER NOT NULL,                 -- product, one row each
    CALCIO NUMERIC(18,1),                     -- calcium, one decimal
    CARBOIDRATO INTEGER,                      -- carbohydrates
    COLESTEROL INTEGER,                       -- cholesterol
    FERRO NUMERIC(18,1),                      -- iron, one decimal
    FIBRA_ALIMENTAR INTEGER,                  -- dietary fibre
    GORDURAS_SATURADAS NUMERIC(18,1),         -- saturated fat, one decimal
    GORDURAS_TOTAIS NUMERIC(18,1),            -- total fat, one decimal
    GORDURAS_TRANS NUMERIC(18,1),             -- trans fat, one decimal
    IMPRIMIR_INFORMACAO_NUTRICIONAL CHAR(1),  -- S/N: print the nutrition facts
    PORCAO VARCHAR(35),                       -- portion; null when left empty
    PROTEINAS INTEGER,                        -- proteins
    SODIO INTEGER,                            -- sodium
    VALOR_CALORICO INTEGER,                   -- calories; empty is stored as 0, as in every whole-number column here
    VD_CALCIO INTEGER,                        -- % daily value
    VD_CARBOIDRATO INTEGER,                   -- % daily value
    VD_COLESTEROL INTEGER,                    -- % daily value
    VD_FERRO INTEGER,                         -- % daily value
    VD_FIBRA_ALIMENTAR INTEGER,               -- % daily value
    VD_GORDURAS_SATURADAS INTEGER,            -- % daily value
    VD_GORDURAS_TOTAIS INTEGER,               -- % daily value
    VD_GORDURAS_TRANS INTEGER,                -- % daily value
    VD_PROTEINAS INTEGER,                     -- % daily value
    VD_SODIO INTEGER,                         -- % daily value
    VD_VALOR_CALORICO INTEGER,                -- % of the daily value, calories
    CONSTRAINT PK_INFORMACOES_NUTRICIONAIS PRIMARY KEY (COD_PRO)
);

CREATE TABLE LABORATORIO (
    COD_LAB INTEGER NOT NULL,             -- manufacturer code, highest + 1
    COMISSAO DOUBLE PRECISION DEFAULT 0,  -- no screen sets it
    COMISSAO_FIXA CHAR(1) DEFAULT 'N',    -- no screen sets it
    NOME_LAB VARCHAR(50) NOT NULL,        -- manufacturer name, upper case
    REDUCAO DOUBLE PRECISION DEFAULT 0,   -- no screen sets it
    CONSTRAINT PK_LABORATORIO PRIMARY KEY (COD_LAB)
);

CREATE TABLE MARCAS (
    CODIGO INTEGER NOT NULL,         -- brand code, highest + 1
    DESCRICAO VARCHAR(50) NOT NULL,  -- brand name, upper case
    CONSTRAINT PK_MARCAS PRIMARY KEY (CODIGO)
);

CREATE TABLE MODELOS (
    CODIGO INTEGER NOT NULL,         -- model code, highest + 1
    DESCRICAO VARCHAR(50) NOT NULL,  -- model name, upper case
    CONSTRAINT PK_MODELOS PRIMARY KEY (CODIGO)
);

CREATE TABLE POSTO_BICOS (
    COD_EMP INTEGER NOT NULL,      -- company
    COD_TAQ INTEGER NOT NULL,      -- tank (POSTO_TANQUES), typed
    CODIGO_BICO INTEGER NOT NULL,  -- nozzle number, typed
    CASA_ENCERRANTE INTEGER,       -- decimal places of the totaliser
    CASA_PRECO INTEGER,            -- decimal places of the price
    CASA_VOLUME INTEGER,           -- decimal places of the volume
    CODIGO_FISICO VARCHAR(3),      -- the nozzle's code on the concentrator
    CONSTRAINT PK_POSTO_BICOS PRIMARY KEY (COD_EMP, COD_TAQ, CODIGO_BICO)
);

CREATE TABLE POSTO_BOMBAS (
    COD_EMP INTEGER NOT NULL,    -- company
    COD_BOMBA INTEGER NOT NULL,  -- pump number, the company's highest + 1 computed by the insert statement
    DT_APLICACAO DATE,           -- date the seal was applied
    FABRICANTE VARCHAR(60),      -- maker
    MODELO VARCHAR(50),          -- model
    NUM_LACRE VARCHAR(20),       -- seal number
    SERIE VARCHAR(50),           -- serial number
    TIPO_MEDICAO INTEGER,        -- 0 digital, 1 analogue
    CONSTRAINT PK_POSTO_BOMBAS PRIMARY KEY (COD_EMP, COD_BOMBA)
);

CREATE TABLE POSTO_CONFIG (
    COD_EMP INTEGER NOT NULL,    -- company, one row each
    CONCENTRADOR INTEGER,        -- pump concentrator: position 0 or 1 in the screen's list
    IPCONCENTRADOR VARCHAR(15),  -- IP address of the concentrator
    PORTA VARCHAR(10),           -- serial port or TCP port
    TIPO_COMUNICAO INTEGER,      -- 0 serial, 1 TCP/IP (column spelled so)
    VELOCIDADE INTEGER,          -- serial speed
    CONSTRAINT PK_POSTO_CONFIG PRIMARY KEY (COD_EMP)
);

CREATE TABLE POSTO_TANQUES (
    COD_EMP INTEGER NOT NULL,     -- company
    COD_TAQ INTEGER NOT NULL,     -- tank number, the company's highest + 1 computed by the insert statement (column spelled so)
    CAPACIDADE NUMERIC(18,3),     -- capacity
    COD_PRO INTEGER,              -- product in the tank; left joined
    SALDO_INICIAL NUMERIC(18,3),  -- opening balance
    CONSTRAINT PK_POSTO_TANQUES PRIMARY KEY (COD_EMP, COD_TAQ)
);

CREATE TABLE PRODUTOS_ALTERADOS (
    CODIGO INTEGER GENERATED BY DEFAULT AS IDENTITY,  -- key of the change row; rows are written by the database
    COD_PRO INTEGER NOT NULL,                         -- product
    DATA_FIN DATE,                                    -- last day of the earlier description; a row whose DATA_FIN lies in the period becomes a record 0205
    DATA_HORA TIMESTAMP,                              -- moment of the change
    DATA_INI DATE,                                    -- first day of the earlier description
    DESCRICAO_ANT VARCHAR(200),                       -- earlier description
    CONSTRAINT PK_PRODUTOS_ALTERADOS PRIMARY KEY (CODIGO)
);

CREATE TABLE PRODUTOS_COLETADOS (
    CODIGO INTEGER NOT NULL,  -- next value of the generator GNT_COD_PRODUTOS_COLETADOS
    COD_PRO INTEGER,          -- product
    QUANT NUMERIC(18,3),      -- collected quantity
    CONSTRAINT PK_PRODUTOS_COLETADOS PRIMARY KEY (CODIGO)
);

CREATE TABLE PRODUTOS_COMPOSICAO (
    COD_PRO INTEGER NOT NULL,             -- the kit product; the key pair refuses a component listed twice
    COD_PRO_COMPOSICAO INTEGER NOT NULL,  -- component (PRODUTO.COD_PRO)
    QUANT NUMERIC(18,3) NOT NULL,         -- quantity of the component, above 0
    CONSTRAINT PK_PRODUTOS_COMPOSICAO PRIMARY KEY (COD_PRO, COD_PRO_COMPOSICAO)
);

CREATE TABLE PRODUTO_EMBALAGENS (
    CODIGO INTEGER NOT NULL,            -- packaging code, highest + 1; the barcode check returns this code, not the product's
    CODIGO_BARRA VARCHAR(14) NOT NULL,  -- barcode, unique among packagings and products
    COD_PRO INTEGER NOT NULL,           -- product
    DESCRICAO VARCHAR(80) NOT NULL,     -- description, upper case, trimmed; the edit admits 50
    QUANT NUMERIC(18,3) NOT NULL,       -- product units in one packaging, above 0
    UNIDADE VARCHAR(4),                 -- unit text, upper case
    VALOR NUMERIC(18,2),                -- price of the packaging
    CONSTRAINT PK_PRODUTO_EMBALAGENS PRIMARY KEY (CODIGO)
);
CREATE INDEX IX_PRODUTO_EMBALAGENS_BARRA ON PRODUTO_EMBALAGENS (CODIGO_BARRA);
CREATE UNIQUE INDEX UQ_PRODUTO_EMBALAGENS_BARRA ON PRODUTO_EMBALAGENS COMPUTED BY (NULLIF(TRIM(CODIGO_BARRA), ''));

CREATE TABLE PRODUTO_FORNECEDORES (
    COD_PRO INTEGER NOT NULL,  -- product; the key pair refuses a supplier listed twice
    COD_FOR INTEGER NOT NULL,  -- supplier (FORNECEDOR.COD_FOR)
    CONSTRAINT PK_PRODUTO_FORNECEDORES PRIMARY KEY (COD_PRO, COD_FOR)
);

CREATE TABLE PRODUTO_TRIBUTACOES_ENT (
    COD INTEGER GENERATED BY DEFAULT AS IDENTITY,  -- row key given by the database; screens find the row by COD_PROD and COD_EMP
    AGREG_DENTRO DOUBLE PRECISION,                 -- value-added margin % inside the state; 0 when ST is unticked
    COD_CFOP_DENTRO INTEGER,                       -- entry CFOP inside the state
    COD_CFOP_FORA INTEGER,                         -- entry CFOP from another state
    COD_EMP INTEGER NOT NULL,                      -- company
    COD_PROD INTEGER NOT NULL,                     -- product; unique together with COD_EMP
    COFINS DOUBLE PRECISION,                       -- COFINS %
    CONT_SOCIAL DOUBLE PRECISION,                  -- social contribution %
    CSOSN VARCHAR(3),                              -- Simples Nacional code; neither shown nor written by the registry
    CST_COFINS VARCHAR(2),                         -- COFINS situation, same codes
    CST_DENTRO VARCHAR(2),                         -- ICMS situation inside the state: 00,10,20,30,40,41,50,51,60,70,90
    CST_FORA VARCHAR(2),                           -- ICMS situation from another state, same codes
    CST_IPI VARCHAR(2),                            -- IPI situation: 00 to 05, 49 to 55, 99
    CST_PIS VARCHAR(2),                            -- PIS situation: 01-09,49,50-56,60-67,70-75,98,99
    ICMS_DENTRO INTEGER,                           -- ICMS group inside the state
    ICMS_FORA INTEGER,                             -- ICMS group from another state
    IPI_DENTRO DOUBLE PRECISION,                   -- IPI % inside the state
    IPI_FORA DOUBLE PRECISION,                     -- IPI % from another state
    IR DOUBLE PRECISION,                           -- income tax %
    ISENTO_PIS_COFINS CHAR(1) DEFAULT 'S',         -- S/N: exempt from PIS and COFINS; S when the row is created
    ORIGEM CHAR(1),                                -- 0 national, 1 foreign imported directly, 2 foreign bought in the home market
    OUTRAS DOUBLE PRECISION,                       -- other %
    PIS DOUBLE PRECISION,                          -- PIS %
    REDU_ICMS_DENTRO DOUBLE PRECISION,             -- base reduction % inside the state
    REDU_ICMS_FORA DOUBLE PRECISION,               -- base reduction % from another state
    TEM_SUBSTITUICAO CHAR(1) DEFAULT 'N',          -- S/N: tax substitution inside the state; N when the row is created
    CONSTRAINT PK_PRODUTO_TRIBUTACOES_ENT PRIMARY KEY (COD),
    CONSTRAINT UQ_PRODUTO_TRIBUTACOES_ENT UNIQUE (COD_PROD, COD_EMP)
);

CREATE TABLE PROMOCOES (
    COD_PROMOCAO INTEGER GENERATED BY DEFAULT AS IDENTITY,  -- promotion code given by SP_INSERT_PROMOCAO
    COD_EMP INTEGER,                                        -- company; null = every company
    COD_PRO INTEGER NOT NULL,                               -- product
    DATA_INICIO DATE NOT NULL,                              -- first day
    DATA_TERMINO DATE NOT NULL,                             -- last day
    TIPO_PROMOCAO INTEGER NOT NULL,                         -- 0 PANFLETO, 1 DA CASA, 2 VENCIMENTO
    VALOR_PROMOCAO NUMERIC(18,2),                           -- promotional price
    CONSTRAINT PK_PROMOCOES PRIMARY KEY (COD_PROMOCAO)
);

CREATE TABLE RECEITAS (
    COD_RECEITA INTEGER NOT NULL,        -- recipe code, highest + 1
    INGREDIENTES VARCHAR(200) NOT NULL,  -- ingredient text, case kept as typed
    CONSTRAINT PK_RECEITAS PRIMARY KEY (COD_RECEITA)
);

CREATE TABLE SECAO (
    COD_SEC INTEGER NOT NULL,                       -- section code, typed or highest + 1
    BEBIDAS_FUMO_SEC CHAR(1) DEFAULT 'N' NOT NULL,  -- S/N: alcoholic drinks or tobacco
    CAMINHO_FOTO_SEC VARCHAR(150),                  -- path of the section's picture; null when none
    NOME_SEC VARCHAR(50) NOT NULL,                  -- section name, upper case
    CONSTRAINT PK_SECAO PRIMARY KEY (COD_SEC)
);

CREATE TABLE SECAO_GRUPO (
    COD_SEC INTEGER NOT NULL,        -- owning section (SECAO.COD_SEC)
    COD_GRUPO INTEGER NOT NULL,      -- group code inside the section, typed or highest + 1 of the section
    DESCRICAO VARCHAR(80) NOT NULL,  -- group name, upper case
    CONSTRAINT PK_SECAO_GRUPO PRIMARY KEY (COD_SEC, COD_GRUPO)
);

CREATE TABLE SECAO_GRUPO_SUBGRUPO (
    COD_SEC INTEGER NOT NULL,        -- section of the owning group
    COD_GRUPO INTEGER NOT NULL,      -- owning group
    COD_SUBGRUPO INTEGER NOT NULL,   -- subgroup code inside the group, typed or highest + 1 of the group
    DESCRICAO VARCHAR(80) NOT NULL,  -- subgroup name, upper case
    CONSTRAINT PK_SECAO_GRUPO_SUBGRUPO PRIMARY KEY (COD_SEC, COD_GRUPO, COD_SUBGRUPO)
);

CREATE TABLE SETOR_BALANCA (
    COD_SET INTEGER NOT NULL,       -- scale sector code, highest + 1
    NOME_SET VARCHAR(50) NOT NULL,  -- sector name, upper case
    CONSTRAINT PK_SETOR_BALANCA PRIMARY KEY (COD_SET)
);

CREATE TABLE TABELAS_CAMPOS (
    NOME_TABELA VARCHAR(31) NOT NULL,  -- LABORATORIO, SECAO, CFOP, GRUPO_ICMS, PRODUTO or CODIGO_BARRA
    CODIGO INTEGER NOT NULL,           -- order of the column within its table (key with NOME_TABELA); the table's own key column must come first
    NOME_CAMPO VARCHAR(31),            -- column name
    TIPO_CAMPO CHAR(1),                -- I whole number, S text, N money or quantity, D date
    CONSTRAINT PK_TABELAS_CAMPOS PRIMARY KEY (NOME_TABELA, CODIGO)
);

CREATE TABLE TIPO_PRODUTO (
    CODIGO INTEGER NOT NULL,               -- type code, highest + 1
    DESCRICAO VARCHAR(60) NOT NULL,        -- type name, upper case; shown as "[01] NAME"
    EFD_TIPO VARCHAR(2),                   -- item type of the SPED product record
    SERVICO CHAR(1) DEFAULT 'N' NOT NULL,  -- S a type of services, N goods
    CONSTRAINT PK_TIPO_PRODUTO PRIMARY KEY (CODIGO)
);

CREATE TABLE UNIDADE_MEDIDA (
    CODIGO INTEGER NOT NULL,         -- unit code, highest + 1
    DESCRICAO VARCHAR(10) NOT NULL,  -- unit as shown on labels and in the registry, upper case
    CONSTRAINT PK_UNIDADE_MEDIDA PRIMARY KEY (CODIGO)
);
