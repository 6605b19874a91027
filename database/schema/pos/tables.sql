CREATE TABLE CAIXA (
    COD_EMP INTEGER NOT NULL,                               -- company
    COD_CAI INTEGER NOT NULL,                               -- register number, typed (key with COD_EMP)
    BAUD_BALANCA INTEGER,                                   -- 1200, 2400, 4800, 9600, 19200 or 38400; null when none
    CAMINHO_BANCO VARCHAR(255),                             -- database path of the terminal's data exchange; null when empty
    CAMINHO_MONITOR VARCHAR(80),                            -- monitor path, stored as typed, empty text included
    CASAS_DECIMAIS INTEGER DEFAULT 3,                       -- decimals of quantities: 2 or 3
    CASAS_DECIMAIS_UNITARIO INTEGER DEFAULT 2 NOT NULL,     -- decimals of unit prices: 2 or 3
    CODIGO_NACIONAL_IDENTIFICACAO VARCHAR(6),               -- national identification code of the printer model
    CORTA_PAPEL VARCHAR(1),                                 -- S cut the paper after a receipt, N not
    DESC_CAI VARCHAR(50) NOT NULL,                          -- name, capitals
    DIAS_ATUALIZACAO_PAF INTEGER DEFAULT 0 NOT NULL,        -- days between PAF updates; 0 when empty
    ECF_MFD CHAR(1) DEFAULT 'N' NOT NULL,                   -- S the fiscal printer has a detail memory, N not
    EXPORTAR_DADOS CHAR(1) DEFAULT 'N' NOT NULL,            -- S/N; only edited
    ID_LOJA_TEF VARCHAR(8),                                 -- TEF store identifier; 1 dial-up, 6 dedicated
    ID_TERMINAL_TEF VARCHAR(8),                             -- TEF terminal identifier
    IMPRIME_FICHA VARCHAR(1),                               -- S print order tickets, N not
    IMPRIMIR_COMPROVANTE_ECF CHAR(1) DEFAULT 'N' NOT NULL,  -- S print the non-fiscal promissory receipt, N not
    INDICE_BALANCA INTEGER DEFAULT 0 NOT NULL,              -- scale: 0 none, 1 Filizola, 2 Toledo, 3 Toledo2180, 4 Urano, 5 LucasTec, 6 Magna, 7 no scale, -1 nothing chosen
    INDICE_GAVETA INTEGER DEFAULT 3 NOT NULL,               -- cash drawer: 1 BEMATECH, 2 DARUMA, 3 none fitted, 0 nothing chosen
    INDICE_GER_MESA VARCHAR(15),                            -- the same for table checks; 1
    INDICE_GER_ORCAMENTO VARCHAR(15),                       -- the same for quotes; 1
    INDICE_GER_OS VARCHAR(15),                              -- management-report index of service orders; new registers get 1
    INTERVALO_RECEBE INTEGER DEFAULT 0 NOT NULL,            -- receive interval in seconds; 0 when empty
    INTERVALO_TRANSMITE INTEGER DEFAULT 0 NOT NULL,         -- transmit interval in seconds; 0 when empty
    IP_SERVIDOR_TEF VARCHAR(15),                            -- TEF server address
    LINHA1 VARCHAR(48),                                     -- first message line of the receipt
    LINHA2 VARCHAR(48),                                     -- second message line
    LINHA3 VARCHAR(48),                                     -- third message line
    NFCE_NUMERO INTEGER,                                    -- last NFC-e number used in the series; written only by the point of sale
    NFCE_SERIE INTEGER,                                     -- NFC-e series of the terminal; written only by the point of sale, never by the back office
    PORTA_BALANCA INTEGER,                                  -- serial port of the scale, 1 to 9; null when none
    PORTA_IMP CHAR(4),                                      -- COM1 or COM2; empty when none
    R01_CNPJ_USUARIO VARCHAR(14),                           -- CNPJ of the printer's user
    R01_DATAHORA_SB TIMESTAMP,                              -- date and time of the basic-software installation
    R01_IE_USUARIO VARCHAR(14),                             -- state registration of the printer's user
    R01_MARCA_ECF VARCHAR(20),                              -- fiscal printer's brand; R01 columns are read-only in the registry
    R01_MF_ADICIONAL CHAR(1),                               -- additional fiscal-memory letter
    R01_MODELO_ECF VARCHAR(20),                             -- model
    R01_NUMERO_SERIE VARCHAR(20),                           -- serial number
    R01_NUMERO_USUARIO INTEGER,                             -- user order number in the printer
    R01_TIPO_ECF VARCHAR(7),                                -- printer type
    R01_VERSAO_SB VARCHAR(10),                              -- basic-software version
    TAMANHO_DESC_CUPOM INTEGER,                             -- characters of the item description on the coupon; must be typed here
    TEF_CAI CHAR(1) DEFAULT 'N' NOT NULL,                   -- S card payments through TEF, N not
    TP_EMISSAO INTEGER DEFAULT 0,                           -- 0 both, 1 NFC-e only, 2 quotes only, -1 none chosen
    TRUNCAR_CAI CHAR(1) DEFAULT 'N' NOT NULL,               -- S truncate at the last decimal, N round
    USO_CONEXAO BIGINT,                                     -- who holds the register (OCUPA_CAIXA): a connection of MON$ATTACHMENTS,
    USO_MAQUINA VARCHAR(64),                                -- the name of its machine
    USO_PASTA VARCHAR(255),                                 -- and the program's folder there; null for a register never used
    CONSTRAINT PK_CAIXA PRIMARY KEY (COD_EMP, COD_CAI)
);

CREATE TABLE INDICE_ECF (
    COD_EMP INTEGER NOT NULL,         -- company
    COD_CAI INTEGER NOT NULL,         -- register (key: register, company, group)
    COD_GRP INTEGER NOT NULL,         -- ICMS group (GRUPO_ICMS.COD_GRP) with ECF = S
    INDICE_ECF VARCHAR(5) NOT NULL,   -- the printer's rate index of the group
    INDICE_R03 VARCHAR(10) NOT NULL,  -- partial-totaliser code of the group in record R03 (01T1800, F1, I1, N1, Can-T ...)
    CONSTRAINT PK_INDICE_ECF PRIMARY KEY (COD_EMP, COD_CAI, COD_GRP)
);

CREATE TABLE INDICE_FORMA_PAGAMENTO (
    COD_EMP INTEGER NOT NULL,            -- company
    COD_CAIXA INTEGER NOT NULL,          -- register (here COD_CAIXA, elsewhere COD_CAI)
    COD_FORMA INTEGER NOT NULL,          -- payment form (FORMAS_PAGAMENTO.CODIGO)
    DESCRICAO_ECF VARCHAR(20) NOT NULL,  -- its description in the printer
    INDICE VARCHAR(20) NOT NULL,         -- the printer's index of the payment form
    CONSTRAINT PK_INDICE_FORMA_PAGAMENTO PRIMARY KEY (COD_EMP, COD_CAIXA, COD_FORMA)
);

CREATE TABLE ABRE_FECHA_CAIXA (
    CODIGO INTEGER NOT NULL,  -- register day
    COD_CAI INTEGER,          -- register (terminal)
    COD_EMP INTEGER,          -- company
    COD_USU INTEGER,          -- user who opened the day
    DATA_ABRE DATE NOT NULL,  -- opening date as typed on the form (today's row = day opened)
    DATA_FECHA DATE,          -- closing date = the printer's movement date; null while the day is open
    HORA_ABRE TIME,           -- opening time as typed
    HORA_FECHA TIME,          -- closing time as typed; null while open
    CONSTRAINT PK_ABRE_FECHA_CAIXA PRIMARY KEY (CODIGO)
);

CREATE TABLE SANGRIAS_ECF (
    CODIGO INTEGER NOT NULL,  -- withdrawal; generator GNT_COD_SANGRIAS_ECF
    COD_CAI INTEGER,          -- register
    COD_EMP INTEGER,          -- company
    COD_USU INTEGER,          -- user
    COO INTEGER,              -- coupon number of the printer; 0 when unreadable
    DATA_HORA TIMESTAMP,      -- date and time read from the printer after the withdrawal; day summary filters on it
    VALOR NUMERIC(18,2),      -- amount taken out
    CONSTRAINT PK_SANGRIAS_ECF PRIMARY KEY (CODIGO)
);
CREATE INDEX IX_SANGRIAS_ECF_DATA ON SANGRIAS_ECF (DATA_HORA);

CREATE TABLE SUPRIMENTOS_ECF (
    CODIGO INTEGER NOT NULL,      -- supply; generator GNT_COD_SUPRIMENTOS_ECF
    COD_CAI INTEGER NOT NULL,     -- register
    COD_EMP INTEGER NOT NULL,     -- company
    COD_USU INTEGER,              -- user
    COO INTEGER,                  -- coupon number; 0 when unreadable, one less for printer model 2
    DATA_HORA TIMESTAMP,          -- date and time read from the printer
    FORMA_PAGAMENTO VARCHAR(30),  -- printer's description of the cash form (type DN)
    VALOR NUMERIC(18,2),          -- amount put in; the day's opening supply is stored here too
    CONSTRAINT PK_SUPRIMENTOS_ECF PRIMARY KEY (CODIGO)
);
CREATE INDEX IX_SUPRIMENTOS_ECF_DATA ON SUPRIMENTOS_ECF (DATA_HORA);

CREATE TABLE OUTROS_DOCUMENTOS_ECF (
    CODIGO INTEGER NOT NULL,   -- code, from GNT_COD_OUTROS_DOCUMENTOS
    CDC INTEGER,               -- credit/debit counter, only for kind CC, else 0
    COD_CAI INTEGER NOT NULL,  -- register
    COD_EMP INTEGER NOT NULL,  -- company
    COO INTEGER,               -- coupon number
    DATA_FINAL DATE,           -- date
    DESCRICAO VARCHAR(2),      -- CN non-fiscal voucher, CC credit/debit voucher, RG gerencial report
    GNF INTEGER,               -- non-fiscal counter
    GRG INTEGER,               -- gerencial counter, only for kind RG, else 0
    HORA_FINAL TIME,           -- time
    CONSTRAINT PK_OUTROS_DOCUMENTOS_ECF PRIMARY KEY (CODIGO)
);

CREATE TABLE MEIOS_PAGAMENTOS_ECF (
    CODIGO INTEGER NOT NULL,              -- code, from GNT_COD_MEIOS_PAGAMENTO
    CCF INTEGER,                          -- coupon counter
    COD_CAI INTEGER NOT NULL,             -- register
    COD_EMP INTEGER NOT NULL,             -- company
    COO INTEGER,                          -- coupon number
    DATA DATE NOT NULL,                   -- date
    GNF INTEGER,                          -- non-fiscal counter
    MEIO_PAGAMENTO VARCHAR(15) NOT NULL,  -- printer description of the form, cut to 15 characters
    TIPO_DOCUMENTO VARCHAR(20) NOT NULL,  -- CUPOM FISCAL or COMP.NAO FISCAL
    VALOR_PAGO NUMERIC(18,2) NOT NULL,    -- amount
    CONSTRAINT PK_MEIOS_PAGAMENTOS_ECF PRIMARY KEY (CODIGO)
);

-- Written by position: the order of the columns counts.
CREATE TABLE TROCO_CARTAO_H2 (
    COD_EMP INTEGER NOT NULL,      -- company
    COD_CAIXA INTEGER NOT NULL,    -- register
    COO INTEGER NOT NULL,          -- coupon number
    CCF INTEGER,                   -- coupon counter
    DATA DATE NOT NULL,            -- date
    VALOR NUMERIC(18,2) NOT NULL,  -- change given on a card
    CNPJ_CRED VARCHAR(18),         -- accrediting company
    CPF VARCHAR(18),               -- client's CPF/CNPJ
    TITULO VARCHAR(7)              -- title of the INI section TEFTROCO, up to 7 characters
);

CREATE TABLE MOEDAS (
    COTACAO NUMERIC(18,4) NOT NULL,  -- quotation
    DESCRICAO VARCHAR(40) NOT NULL,  -- currency name; its first three characters are the symbol
    FATOR CHAR(1) NOT NULL           -- D = reais divided by the quotation, M = multiplied; other values are not shown
);

CREATE TABLE ALTERACOES_EXTERNAS (
    CHAVE1 INTEGER,                                 -- key of the row (first column)
    CHAVE2 INTEGER,                                 -- second key column, null when there is none
    COD_EMP INTEGER,                                -- company of the row, null when it has none
    DATA DATE,                                      -- the document's date, null when it has none
    DATA_HORA TIMESTAMP DEFAULT CURRENT_TIMESTAMP,  -- moment of the change
    TABELA VARCHAR(31) NOT NULL,                    -- table that was changed; one row for each change made outside the programs
    TIPO CHAR(1) NOT NULL                           -- I inserted, U updated, D deleted
);
CREATE INDEX IX_ALTERACOES_EXTERNAS_CHAVE1 ON ALTERACOES_EXTERNAS (TABELA, CHAVE1);
