CREATE TABLE NOTA_FISCAL (
    COD_NF INTEGER NOT NULL,                       -- note code; 99999 is the placeholder of NOTA_FISCAL_CF and never a real code
    AMBIENTE CHAR(1),                              -- who answered for it: P production, H homologation
    BASE_CALCULO_ICMS_NF NUMERIC(18,2) DEFAULT 0,  -- sum of item ICMS bases
    BASE_SUBST_NF NUMERIC(18,2) DEFAULT 0,         -- sum of item ICMS-ST bases
    CANCELADA_NF VARCHAR(1) DEFAULT 'N',           -- S cancelled in the back office; entry form update writes N
    CHAVE2 VARCHAR(255),                           -- "NFe" + 44-digit key of the last generated XML, stored before sending
    CHAVE_ACESSO_NFE VARCHAR(44),                  -- 44-digit key when authorised; 41-digit voiding id (or empty) when voided; empty = note may still change
    CHAVE_NFE_ESTORNO VARCHAR(200),                -- key of the reversed NF-e (copied from its CHAVE2, so it may begin with "NFe")
    CODIFICACAO_FISCAL VARCHAR(2) NOT NULL,        -- document model, "55" NF-e
    CODIGO_OUTRA_ENTRADA INTEGER,                  -- other entry the note came from; back office only
    CODIGO_OUTRA_SAIDA INTEGER,                    -- other exit the note came from; back office only
    COD_CLI INTEGER,                               -- client; null when the party is a supplier
    COD_EMP INTEGER NOT NULL,                      -- company
    COD_FOR INTEGER,                               -- supplier; null when the party is a client
    COD_TPV INTEGER,                               -- sale type, gives the instalment plan
    COD_TRA INTEGER,                               -- carrier
    COD_VEND INTEGER,                              -- seller; written by other programs
    COD_VENDA INTEGER,                             -- sale the note came from; back office only
    CORRECAO VARCHAR(1),                           -- S has an authorised correction letter
    DATACANCELAMENTO TIMESTAMP,                    -- when cancelled
    DATAINUTILIZACAO TIMESTAMP,                    -- when voided
    DATAVALIDACAO TIMESTAMP,                       -- when authorised
    DATA_EMISSAO_NF DATE NOT NULL,                 -- issue date; names the XML year folder
    DATA_SAIDA_NF DATE,                            -- date the goods leave or enter
    DEPEC INTEGER,                                 -- 1 issued in DPEC contingency, 0 normal
    DESCONTO_NF NUMERIC(18,2) DEFAULT 0,           -- sum of item discounts (back office: discount typed for the note)
    ESPECIE_NF VARCHAR(10),                        -- kind of the volumes
    FRETE_CONTA_NF VARCHAR(1),                     -- freight payer: 1 issuer, 2 addressee, 3 third parties, 4 none (PARAMETROS.TIPO_FRETE_NF + 1)
    HORA_SAIDA_NF TIME,                            -- time of leaving; set to the current time at authorisation
    ID_INTEG_ONVIO VARCHAR(80),                    -- id returned by the accounting integration
    INFO_ESTORNO VARCHAR(255),                     -- text of the reversal, goes to infAdFisco
    INF_COMPL_NF BLOB SUB_TYPE TEXT,               -- complementary information
    JUSTIFICATIVA_CANCEL_INUTIL VARCHAR(100),      -- justification of cancellation or voiding
    MARCA_NF VARCHAR(10),                          -- brand of the volumes
    MOTIVO_REJEICAO VARCHAR(255),                  -- why the last attempt to send it failed; null once authorised or voided
    NOTA_IMPRESSA VARCHAR(1),                      -- S printed on the matrix printer
    NUMERO_NF VARCHAR(10),                         -- numbering of the volumes (not the note number)
    NUMERO_NOTA_NF INTEGER,                        -- number within company, model and series; given by SP_INSERT_NOTA_FISCAL; update writes null when the field is empty
    OUTRAS_DESPESAS_NF NUMERIC(18,2) DEFAULT 0,    -- other expenses
    PAF_ECF VARCHAR(1),                            -- written by other programs; copied by the reversal
    PESO_BRUTO_NF NUMERIC(18,2),                   -- gross weight
    PESO_LIQUIDO_NF NUMERIC(18,2),                 -- net weight
    PLACA_TRANSP VARCHAR(8),                       -- vehicle plate; back office only
    PROTOCOLO_NFE VARCHAR(50),                     -- authorisation protocol
    QUANTIDADE_NF INTEGER DEFAULT 0,               -- number of volumes; insert 0, finish 1 when empty
    SERIE_NOTA VARCHAR(3),                         -- series; default PARAMETROS.SERIE_NF
    STATUS_CANCELADO VARCHAR(2),                   -- S cancelled at the authority
    STATUS_EMAIL VARCHAR(2),                       -- S e-mail sent
    STATUS_INUTILIZADO VARCHAR(2),                 -- S number voided
    STATUS_RETORNO VARCHAR(2),                     -- S answer received
    STATUS_TRANSMITIDA VARCHAR(2),                 -- S sent/authorised, N or empty not sent
    TIPO_CLIENTE VARCHAR(1),                       -- C contributor of ICMS, F final consumer
    TIPO_EMP INTEGER,                              -- the company's tax regime when it was authorised
    TIPO_NOTA_FISCAL INTEGER NOT NULL,             -- kind: 0 vendas, 1 com cupom, 2 transferencia, 3 devolucao saida, 4 outras saidas, 5 entradas, 6 estorno, 7 devolucao entrada; >4 = entry
    UF_PLACA_TRANSP VARCHAR(2),                    -- state of the plate; back office only
    VALOR_COFINS NUMERIC(18,2) DEFAULT 0,          -- sum of item COFINS
    VALOR_FRETE_NF NUMERIC(18,2) DEFAULT 0,        -- freight of the note
    VALOR_ICMS_NF NUMERIC(18,2) DEFAULT 0,         -- sum of item ICMS
    VALOR_IPI_NF NUMERIC(18,2) DEFAULT 0,          -- sum of item IPI
    VALOR_PIS NUMERIC(18,2) DEFAULT 0,             -- sum of item PIS
    VALOR_SEGURO_NF NUMERIC(18,2) DEFAULT 0,       -- insurance
    VALOR_SUBST_NF NUMERIC(18,2) DEFAULT 0,        -- sum of item ICMS-ST
    VALOR_TOTAL_NF NUMERIC(18,2) DEFAULT 0,        -- total of the note
    VALOR_TOTAL_PROD_NF NUMERIC(18,2) DEFAULT 0,   -- sum of quantity x unit price
    CONSTRAINT PK_NOTA_FISCAL PRIMARY KEY (COD_NF)
);
CREATE INDEX IX_NOTA_FISCAL_DATA_EMISSAO_NF ON NOTA_FISCAL (DATA_EMISSAO_NF);
CREATE INDEX IX_NOTA_FISCAL_VENDA ON NOTA_FISCAL (COD_VENDA);
CREATE INDEX IX_NOTA_FISCAL_CHAVE ON NOTA_FISCAL (CHAVE_ACESSO_NFE);
CREATE INDEX IX_NOTA_FISCAL_TIPO ON NOTA_FISCAL (COD_EMP, TIPO_NOTA_FISCAL);  -- the few returns among the sales
CREATE DESCENDING INDEX IX_NOTA_FISCAL_NUMERO ON NOTA_FISCAL (COD_EMP, CODIFICACAO_FISCAL, SERIE_NOTA, NUMERO_NOTA_NF);
-- Null for a note without number. It also keeps two stations from drawing one number.
CREATE UNIQUE INDEX UQ_NOTA_FISCAL_NUMERO ON NOTA_FISCAL
    COMPUTED BY (COD_EMP || '/' || TRIM(CODIFICACAO_FISCAL) || '/' || TRIM(COALESCE(SERIE_NOTA, '')) || '/' || NUMERO_NOTA_NF);

CREATE TABLE ITENS_NOTA_FISCAL (
    COD_NF INTEGER NOT NULL,                        -- note
    ORDEM INTEGER NOT NULL,                         -- item number from 1; gaps of deleted items stay
    ALIQ NUMERIC(18,2) DEFAULT 0,                   -- ICMS rate %; set to 0 when the CFOP does not show ICMS
    ALIQUOTA_FORA_ESTADO NUMERIC(18,2) DEFAULT 0,   -- ICMS rate of the destination state
    ALIQ_COFINS NUMERIC(18,2),                      -- COFINS rate %
    ALIQ_IPI NUMERIC(18,2) DEFAULT 0,               -- IPI rate %
    ALIQ_PIS NUMERIC(18,2),                         -- PIS rate %
    BASE_CALCULO NUMERIC(18,2) DEFAULT 0,           -- ICMS base
    BASE_SUBTRIB NUMERIC(18,2) DEFAULT 0,           -- ICMS-ST base
    BC_COFINS NUMERIC(18,2),                        -- COFINS base
    BC_PIS NUMERIC(18,2),                           -- PIS base
    CANCELADO INTEGER,                              -- 1 item cancelled; back office only
    CLASSIFICACAO_FISCAL VARCHAR(1),                -- product's fiscal classification letter
    COD_CFO INTEGER NOT NULL,                       -- CFOP
    COD_EMP INTEGER NOT NULL,                       -- company
    COD_GRP INTEGER NOT NULL,                       -- ICMS group
    COD_PRO INTEGER,                                -- product; back office writes null when the field is empty
    CSOSN VARCHAR(3),                               -- CSOSN of a Simples Nacional issuer
    CST VARCHAR(3),                                 -- ICMS CST: origin digit + 2 digits
    CST_COFINS VARCHAR(2),                          -- CST of COFINS
    CST_IPI VARCHAR(2),                             -- CST of IPI
    CST_PIS VARCHAR(2),                             -- CST of PIS
    DESCONTO DOUBLE PRECISION,                      -- item discount in money
    FRETE DOUBLE PRECISION,                         -- item's share of the freight
    ISENTAS NUMERIC(18,2),                          -- item total when the ICMS group is exempt (ISE), else 0
    NF_CANCELADA INTEGER,                           -- 1 its note cancelled; back office only
    OUTRAS NUMERIC(18,2),                           -- item total for groups ST, NT, SN, OUT, else 0
    QUANT NUMERIC(18,3) NOT NULL,                   -- quantity
    REDUCAO_ICMS NUMERIC(18,2) DEFAULT 0 NOT NULL,  -- reduction of the ICMS base %
    SUB_TRIBUTARIA VARCHAR(1) DEFAULT 'N',          -- S item bears ICMS-ST; the NF-e issuer always writes N, the back office S or N
    UNIDADE VARCHAR(10),                            -- unit of measure text
    UNIT NUMERIC(18,3) NOT NULL,                    -- unit price
    VALOR_COFINS NUMERIC(18,2),                     -- COFINS value
    VALOR_FCP_ST NUMERIC(18,2) DEFAULT 0,           -- poverty fund on the ICMS-ST
    VALOR_ICMS NUMERIC(18,2) DEFAULT 0,             -- ICMS value
    VALOR_IPI NUMERIC(18,2) DEFAULT 0,              -- IPI value
    VALOR_PIS NUMERIC(18,2),                        -- PIS value
    VALOR_SUBTRIB NUMERIC(18,2) DEFAULT 0,          -- ICMS-ST value
    VALOR_TOTAL NUMERIC(18,2) DEFAULT 0,            -- quantity x unit price + IPI + ICMS-ST; 0 until the note is finished
    VEN_COD_VEN INTEGER,                            -- counter sale the item came from; read by the builder, not written by the NF-e issuer
    VR_AGREGADO NUMERIC(18,2) DEFAULT 0,            -- MVA margin % for ICMS-ST
    CONSTRAINT PK_ITENS_NOTA_FISCAL PRIMARY KEY (COD_NF, ORDEM)
);

CREATE TABLE FATURAS_NOTAS_FISCAIS (
    COD_NF INTEGER NOT NULL,   -- note
    PARCELA INTEGER NOT NULL,  -- 1 down payment, instalments from 2 also without a down payment
    VALOR NUMERIC(18,2),       -- amount
    VENCIMENTO DATE,           -- due date
    CONSTRAINT PK_FATURAS_NOTAS_FISCAIS PRIMARY KEY (COD_NF, PARCELA)
);

CREATE TABLE NOTA_FISCAL_CCE (
    COD INTEGER GENERATED BY DEFAULT AS IDENTITY,  -- letter; the database gives it at insert
    CHAVE VARCHAR(100),                            -- access key of the note
    COD_NF INTEGER,                                -- corrected note
    CORRECAO VARCHAR(1000),                        -- correction text
    DATA DATE,                                     -- date chosen in the dialog
    DATA_AUT DATE,                                 -- registration date of the event
    HORA_AUT TIME,                                 -- registration time of the event
    PROTOCOLO VARCHAR(100),                        -- event protocol; with status A or C = sent
    RETORNO BLOB SUB_TYPE TEXT,                    -- full answer of the event service
    SEQ INTEGER,                                   -- event sequence within the note, highest + 1
    STATUS_TRANSMITIDA VARCHAR(1) DEFAULT 'N',     -- N new, A authorised, S duplicate answer, C replaced by a later letter
    CONSTRAINT PK_NOTA_FISCAL_CCE PRIMARY KEY (COD)
);

CREATE TABLE NOTA_FISCAL_CF (
    COD_NF INTEGER NOT NULL,  -- note; 99999 placeholder while the imported note is not saved, so no foreign key to NOTA_FISCAL
    COD_VEN INTEGER,          -- counter sale included in the note
    COO INTEGER,              -- coupon number of the sale
    DATA VARCHAR(10),         -- date of the sale as text dd/mm/yyyy
    ECF VARCHAR(20)           -- serial number of the register's fiscal printer (CAIXA.R01_NUMERO_SERIE)
);
CREATE INDEX IX_NOTA_FISCAL_CF_NF ON NOTA_FISCAL_CF (COD_NF);
CREATE INDEX IX_NOTA_FISCAL_CF_VEN ON NOTA_FISCAL_CF (COD_VEN);

CREATE TABLE NOTA_FISCAL_REF (
    COD_NF INTEGER NOT NULL,  -- referring note
    ORDEM INTEGER NOT NULL,   -- reference number within the note; the database assigns it
    CHAVE VARCHAR(50),        -- key of the referred NF-e or NFC-e, digits only
    COD_EMP INTEGER,          -- company
    COO INTEGER DEFAULT 0,    -- coupon number of a referred coupon; 0
    ECF INTEGER DEFAULT 0,    -- fiscal printer of a referred coupon; 0
    CONSTRAINT PK_NOTA_FISCAL_REF PRIMARY KEY (COD_NF, ORDEM)
);

CREATE TABLE NOTAS_MANIFESTACAO (
    COD_EMP INTEGER NOT NULL,  -- company code
    COD INTEGER NOT NULL,      -- note code (key with COD_EMP)
    CHAVE_NOTA VARCHAR(44),    -- access key
    CNPJ_EMI VARCHAR(18),      -- issuer CNPJ
    DATA_ENTRADA TIMESTAMP,    -- date of entry
    EMITENTE VARCHAR(60),      -- issuer name
    IE_EMI VARCHAR(20),        -- issuer state registration
    SIT_CONF VARCHAR(10),      -- recipient confirmation situation
    SIT_NF VARCHAR(10),        -- note situation
    TIPO_NF VARCHAR(10),       -- note type
    VALOR_NF NUMERIC(18,2),    -- note total
    CONSTRAINT PK_NOTAS_MANIFESTACAO PRIMARY KEY (COD_EMP, COD)
);

CREATE TABLE ICMS_INTER (
    UF_ORI CHAR(2) NOT NULL,   -- origin state (key with UF_DEST)
    UF_DEST CHAR(2) NOT NULL,  -- destination state; row with origin = destination holds that state's internal rate
    ALIQ NUMERIC(18,2),        -- ICMS rate
    CONSTRAINT PK_ICMS_INTER PRIMARY KEY (UF_ORI, UF_DEST)
);

-- What an authorised NFC-e declares, by CST, CFOP and rate. It is taken from the document: the products may have changed since.
CREATE TABLE SOMAS_DA_NFCE (
    COD_VEN INTEGER NOT NULL,            -- sale
    CST CHAR(3) NOT NULL,                -- origin and CST
    CFOP INTEGER NOT NULL,               -- CFOP
    ALIQUOTA NUMERIC(18,2) NOT NULL,     -- ICMS rate in percent, 0 without a base
    MERCADORIAS NUMERIC(18,2) NOT NULL,  -- goods, before discount
    DESCONTO NUMERIC(18,2) NOT NULL,     -- discount
    ACRESCIMO NUMERIC(18,2) NOT NULL,    -- surcharge and delivery fee
    BASE NUMERIC(18,2) NOT NULL,         -- ICMS base
    ICMS NUMERIC(18,2) NOT NULL,         -- ICMS
    CONSTRAINT PK_SOMAS_DA_NFCE PRIMARY KEY (COD_VEN, CST, CFOP, ALIQUOTA)
);

CREATE TABLE MDFE_NEW (
    CODIGO INTEGER GENERATED BY DEFAULT AS IDENTITY,  -- manifest code, given by the database on insert (the screen sends none)
    CARGA_CMUN INTEGER,                               -- loading municipality, IBGE code
    CARGA_QUANT NUMERIC(18,2),                        -- quantity of cargo
    CARGA_UNID INTEGER DEFAULT 0,                     -- unit: 0 M3, 1 KG, 2 TONELADA, 3 UNIDADE, 4 LITROS
    CARGA_VALOR NUMERIC(18,2),                        -- value of the cargo
    CARGA_XMUN VARCHAR(100),                          -- loading municipality name
    COD_EMP INTEGER NOT NULL,                         -- company
    COND_CPF VARCHAR(20),                             -- driver's CPF, may hold punctuation
    COND_NOME VARCHAR(100),                           -- driver's name
    DESCARGA_CHAVE VARCHAR(50),                       -- access key of the NF-e carried
    DESCARGA_CMUN INTEGER,                            -- unloading municipality, IBGE code
    DESCARGA_XMUN VARCHAR(100),                       -- unloading municipality name
    DH_EMI DATE,                                      -- emission date, today on insert
    DH_SAIDA DATE,                                    -- departure date, set when first sent
    INFO_ADD VARCHAR(5048),                           -- additional information
    MODELO INTEGER DEFAULT 58,                        -- 58
    NUMERO INTEGER,                                   -- number, PARAMETROS.MDFE_NUMERO + 1 on the first save
    RET_CHAVE VARCHAR(50),                            -- 44-digit access key, without the prefix MDFe
    RET_PROTOCOLO VARCHAR(50),                        -- authorisation protocol
    RET_RECIBO VARCHAR(50),                           -- local row identifier: MDFE + yyyymmddhhnnss + random number; used to find the row again after insert
    RET_RECIBO_MENS VARCHAR(255),                     -- answer text (xMotivo)
    RET_STATUS INTEGER DEFAULT 0,                     -- 0 being edited; after a send the answer's cStat; list names 0 EDITANDO, 1 ENVIADO, 2 CONCLUIDO
    SERIE INTEGER,                                    -- series, from PARAMETROS.MDFE_SERIE on the first save
    TP_EMI INTEGER DEFAULT 1,                         -- issuer kind: 1 own cargo, 0 transport provider (component code = value + 1)
    UF_FIM VARCHAR(2),                                -- end state
    UF_INI VARCHAR(2),                                -- start state
    VEIC_CAPKG INTEGER,                               -- capacity in kg
    VEIC_CAPM3 INTEGER,                               -- capacity in cubic metres
    VEIC_CAR INTEGER,                                 -- body: 0 Nao Aplicavel, 1 Aberta, 2 Fechada, 3 Graneleira, 4 Porta Container, 5 Sider
    VEIC_PLACA VARCHAR(10),                           -- plate
    VEIC_RENAVAM VARCHAR(30),                         -- vehicle registry number
    VEIC_TARA INTEGER,                                -- tare in kg
    VEIC_TIPO INTEGER,                                -- wheels: 0 Truck, 1 Toco, 2 Cavalo Mecanico, 3 VAN, 4 Utilitario, 5 Outros
    VEIC_UF VARCHAR(2),                               -- state of the vehicle
    CONSTRAINT PK_MDFE_NEW PRIMARY KEY (CODIGO)
);
