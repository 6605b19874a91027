CREATE TABLE CLIENTE (
    COD_CLI INTEGER NOT NULL,                             -- customer code; a new customer gets the highest code plus one
    ATIVO_CLI CHAR(1) DEFAULT 'S' NOT NULL,               -- S active, N deactivated
    ATRAZO_MAXIMO_CLI INTEGER,                            -- maximum delay in days
    BAICOB_CLI VARCHAR(30),                               -- billing address: district
    BAICOM_CLI VARCHAR(30),                               -- commercial address: district
    BAIRES_CLI VARCHAR(30),                               -- residential address: district
    BLOQUEADO_CLI CHAR(1) DEFAULT 'N' NOT NULL,           -- S blocked (refused by the back-office sale), N not; also switched by the receivables screens
    CELULAR_CLI VARCHAR(15),                              -- mobile phone
    CEPCOB_CLI CHAR(9),                                   -- billing postal code
    CEPCOM_CLI CHAR(9),                                   -- commercial postal code
    CEPRES_CLI CHAR(9),                                   -- residential postal code 99999-999; never typed keeps the blank mask
    CIDCOB_CLI VARCHAR(30),                               -- billing address: city
    CIDCOM_CLI VARCHAR(30),                               -- commercial address: city
    CIDRES_CLI VARCHAR(30),                               -- residential address: city
    CNPJ_CLI VARCHAR(18),                                 -- CPF or CNPJ as masked text; without a number the mask's blank text, not NULL
    CODIGO_IBGE INTEGER,                                  -- IBGE code of the residential municipality; not enforced when saving (MUNICIPIOS.CODIGO_MUNICIPIO)
    COD_CLA INTEGER NOT NULL,                             -- customer classification
    COD_CON INTEGER NOT NULL,                             -- agreement
    COD_DEPENDENTE INTEGER,                               -- holder customer this one depends on; NULL when it has none (CLIENTE.COD_CLI)
    COD_PAIS INTEGER,                                     -- country code, 1058 BRASIL; not enforced when saving (PAISES.COD)
    COD_VENDEDOR INTEGER,                                 -- seller who attends the customer; not enforced when saving (VENDEDOR.COD_VEND)
    CONJUGE_CLI VARCHAR(50),                              -- spouse's name
    CONTATO_CLI VARCHAR(70),                              -- contact person of a company
    CONTROLAR_LIMITE CHAR(1) DEFAULT 'N' NOT NULL,        -- S the credit limit is enforced, N not
    DATACADASTRO_CLI DATE DEFAULT CURRENT_DATE NOT NULL,  -- registration date
    DATA_CONSULTA_SPC DATE,                               -- last query at the credit-protection service (SPC)
    DATA_REABILITACAO_SPC DATE,                           -- date of rehabilitation at the SPC
    DATA_REGISTRO_SPC DATE,                               -- date of registration at the SPC
    DELIVERY_TAXA_ENTREGA NUMERIC(18,2),                  -- delivery fee of this client; null = the company's; Ctrl+F12 writes it
    DOC_CLI VARCHAR(20),                                  -- identity document of a person; NULL for a company
    EMAIL_CLI VARCHAR(100),                               -- e-mail address, lower case
    EMPRESA_TRAB_CLI VARCHAR(50),                         -- employer
    ENDCOB_CLI VARCHAR(50),                               -- billing address: street
    ENDCOM_CLI VARCHAR(50),                               -- commercial address: street
    ENDRES_CLI VARCHAR(50),                               -- residential address: street
    ESTCIVIL_CLI CHAR(1),                                 -- C CASADO, S SOLTEIRO, O OUTROS; NULL when not given
    ESTCOB_CLI CHAR(2),                                   -- billing address: state (27 codes, no EX)
    ESTCOM_CLI CHAR(2),                                   -- commercial address: state (27 codes, no EX)
    ESTRES_CLI CHAR(2),                                   -- residential address: state, one of 27 codes or EX (abroad); empty is NULL
    FJ_CLI CHAR(1) DEFAULT 'F' NOT NULL,                  -- F person (física), J company (jurídica)
    GRAU_PARENTESCO VARCHAR(20),                          -- kinship of the dependent to the holder
    IMP_SALDO_PENDENTE_CLI CHAR(1) DEFAULT 'S' NOT NULL,  -- S: print the pending balance on the sale receipt
    INSC_ESTADUAL VARCHAR(30),                            -- state registration of a company; NULL for a person
    LIMITE_CHEQUE NUMERIC(18,2),                          -- cheque limit
    LIMITE_CLI NUMERIC(18,2),                             -- credit limit
    MAE_CLI VARCHAR(50),                                  -- mother's name
    NASCIMENTO_CLI DATE,                                  -- birth date of a person
    NOME_CLI VARCHAR(60) NOT NULL,                        -- name or razão social, upper case, trimmed
    NOME_DEPENDENTE VARCHAR(60),                          -- holder's name as it was when the link was made
    NOME_FANTASIA VARCHAR(60),                            -- nickname of a person or trade name of a company
    NUMCOB_CLI VARCHAR(10),                               -- billing address: number
    NUMCOM_CLI VARCHAR(10),                               -- commercial address: number
    NUMRES_CLI VARCHAR(10),                               -- residential address: number
    OBS_CLI VARCHAR(500),                                 -- other remarks
    OBS_VENDA VARCHAR(200),                               -- remarks for the sale
    PAIS VARCHAR(60),                                     -- country name
    PAI_CLI VARCHAR(50),                                  -- father's name
    PONTO_REFERENCIA VARCHAR(80),                         -- reference point of the residential address
    PROFISSAO_CLI VARCHAR(50),                            -- profession
    PROF_CONJUGE VARCHAR(50),                             -- spouse's profession
    RENDA_CLI NUMERIC(18,2),                              -- income
    RENDA_CONJUGE NUMERIC(18,2),                          -- spouse's income
    ROTA_CLI INTEGER,                                     -- route number; no screen writes it
    SELECIONADO_CLI CHAR(1),                              -- S selected for letters and mailing list, else N
    TELCOB_CLI CHAR(15),                                  -- billing phone
    TELCOM_CLI CHAR(15),                                  -- commercial phone
    TELRES_CLI CHAR(15),                                  -- residential phone as typed
    TIPO_CREDITO_CLI CHAR(2) DEFAULT 'DN' NOT NULL,       -- DN cash/card/ticket only (default), PR promissory, CH cheque, PC promissory/cheque/boleto, BO boleto
    TRABALHO_CONJUGE VARCHAR(50),                         -- where the spouse works
    CONSTRAINT PK_CLIENTE PRIMARY KEY (COD_CLI)
);
CREATE INDEX IX_CLIENTE_NOME_CLI ON CLIENTE (NOME_CLI);
CREATE INDEX IX_CLIENTE_CNPJ_CLI ON CLIENTE (CNPJ_CLI);

CREATE TABLE CLASSIF_CLIENTE (
    COD_CLA INTEGER NOT NULL,       -- code; highest plus one
    NOME_CLA VARCHAR(30) NOT NULL,  -- description, upper case
    CONSTRAINT PK_CLASSIF_CLIENTE PRIMARY KEY (COD_CLA)
);

CREATE TABLE CONVENIO (
    COD_CON INTEGER NOT NULL,                -- code; highest plus one
    ATIVO_CON CHAR(1) DEFAULT 'S' NOT NULL,  -- S active, N not
    BAI_CON VARCHAR(30),                     -- district; NULL when empty
    CEP_CON CHAR(9),                         -- postal code with the dash
    CID_CON VARCHAR(30),                     -- city; NULL when empty
    CNPJ_CON CHAR(18),                       -- CNPJ with punctuation; the blank mask when none
    DESCONTO_CON NUMERIC(18,2),              -- discount percentage that sales apply; NULL only when the edit's text is exactly 0
    DIA_REFERENCIA_CON INTEGER,              -- reference day of the month 1 to 31; NULL when none is chosen
    END_CON VARCHAR(50),                     -- street; NULL when empty
    EST_CON CHAR(2),                         -- state code; empty text (not NULL) when none is chosen
    FAX_CON CHAR(15),                        -- fax, same mask
    INSC_CON VARCHAR(20),                    -- state registration, as typed
    NOME_CON VARCHAR(60) NOT NULL,           -- name, upper case
    OBS_AUTORIZACAO_CON VARCHAR(200),        -- responsibility term printed on the sale receipt; NULL when empty
    RESPONSAVEL_CON VARCHAR(50),             -- responsible person; NULL when empty
    TEL_CON CHAR(15),                        -- phone with mask punctuation (99)9999-9999
    CONSTRAINT PK_CONVENIO PRIMARY KEY (COD_CON)
);

CREATE TABLE FILHOS (
    COD_CLI INTEGER,                -- parent customer; read only, no form of the system writes the table
    DATA_NASCIMENTO DATE NOT NULL,  -- birth date
    NOME VARCHAR(80)                -- child's name
);

CREATE TABLE CARTAS (
    COD_CARTA INTEGER NOT NULL,         -- letter code; highest code plus 1
    CONTEUDO_CARTA BLOB SUB_TYPE TEXT,  -- letter text, the editor's lines joined by line breaks
    NOME_CARTA VARCHAR(50) NOT NULL,    -- description, upper case
    CONSTRAINT PK_CARTAS PRIMARY KEY (COD_CARTA)
);

CREATE TABLE FORNECEDOR (
    COD_FOR INTEGER NOT NULL,             -- supplier code; highest code plus 1; shared by all companies
    BAI_FOR VARCHAR(30),                  -- district; null when empty
    CEP_FOR CHAR(9),                      -- postal code 99999-999; untyped stores the blank mask
    CID_FOR VARCHAR(30),                  -- city; null when empty
    CNPJ_FOR VARCHAR(18),                 -- CNPJ or CPF with mask characters; untyped stores the empty mask
    CODIGO_IBGE INTEGER,                  -- IBGE code of the municipality; null when empty; not enforced (MUNICIPIOS.CODIGO_MUNICIPIO)
    CONTATO_FOR VARCHAR(50),              -- contact person; empty text when empty
    EMAIL_FOR VARCHAR(100),               -- e-mail, lower case; null when empty
    END_FOR VARCHAR(50),                  -- street; null when empty
    EST_FOR CHAR(2),                      -- one of the 27 state codes
    FAX_FOR VARCHAR(15),                  -- fax, empty text when empty
    FJ_FOR CHAR(1) DEFAULT 'J' NOT NULL,  -- F person (CPF), J company (CNPJ); anything but F loads as a company
    INSC_FOR VARCHAR(20),                 -- state registration of a company, identity document of a person; empty text when empty
    NUM_FOR VARCHAR(10),                  -- house number, trimmed
    RAZAO_FOR VARCHAR(60) NOT NULL,       -- corporate name, upper case
    TEL_FOR VARCHAR(15),                  -- phone, empty text when empty
    CONSTRAINT PK_FORNECEDOR PRIMARY KEY (COD_FOR)
);

CREATE TABLE FUNCIONARIO (
    COD_FUN INTEGER NOT NULL,       -- employee code; highest code plus 1 (the registry's key edit is cod_func, not cod_fun)
    BAI_FUN VARCHAR(30),            -- district; null when empty
    CEL_FUN VARCHAR(15),            -- mobile as typed; older rows have the mask 9999-9999, also where it is empty
    CEP_FUN CHAR(9),                -- postal code with its mask
    CID_FUN VARCHAR(30),            -- city; null when empty
    CPF_FUN CHAR(14),               -- CPF with its mask
    DATA_ADM_FUN DATE NOT NULL,     -- admission date
    DATA_DEM_FUN DATE,              -- dismissal date; null when empty
    DOC_FUN VARCHAR(20),            -- identity document; null when empty
    END_FUN VARCHAR(50),            -- address; null when empty
    EST_FUN CHAR(2),                -- state code
    NOME_FUN VARCHAR(60) NOT NULL,  -- name
    OBS VARCHAR(100),               -- contact note; null when empty
    TEL_FUN VARCHAR(15),            -- phone as typed; older rows have the mask (27)9999-9999, also where it is empty
    CONSTRAINT PK_FUNCIONARIO PRIMARY KEY (COD_FUN)
);

CREATE TABLE VALES_FUNCIONARIO (
    COD_VALE INTEGER NOT NULL,          -- voucher code; highest code plus 1
    AUTORIZADO_VALE VARCHAR(80),        -- who authorised it, trimmed
    COD_FUN INTEGER NOT NULL,           -- employee
    DATA_PAGTO DATE,                    -- settlement date; null while the voucher is open
    DATA_VALE DATE NOT NULL,            -- date of the voucher
    VALOR_VALE NUMERIC(18,2) NOT NULL,  -- amount
    CONSTRAINT PK_VALES_FUNCIONARIO PRIMARY KEY (COD_VALE)
);

CREATE TABLE REGIAO (
    COD INTEGER NOT NULL,    -- region code; highest code plus 1
    DESCRICAO VARCHAR(100),  -- description, upper case
    CONSTRAINT PK_REGIAO PRIMARY KEY (COD)
);

CREATE TABLE REGIAO_CIDADES (
    COD_REGIAO INTEGER NOT NULL,     -- region (REGIAO.COD)
    COD_MUNICIPIO INTEGER NOT NULL,  -- IBGE code of the municipality
    DESCRICAO VARCHAR(100),          -- municipality name; compared with CLIENTE.CIDRES_CLI by the sales reports
    CONSTRAINT PK_REGIAO_CIDADES PRIMARY KEY (COD_REGIAO, COD_MUNICIPIO)
);

CREATE TABLE TRANSPORTADORA (
    COD_TRA INTEGER NOT NULL,             -- carrier code; highest code plus 1
    CID_TRA VARCHAR(40),                  -- city (registry accepts 30); null when empty
    CNPJ_TRA VARCHAR(18),                 -- CNPJ or CPF with mask characters; null when only an empty mask
    END_TRA VARCHAR(60),                  -- address (registry accepts 50); null when empty
    EST_TRA CHAR(2),                      -- state; null when none chosen
    FJ_TRA CHAR(1) DEFAULT 'J' NOT NULL,  -- F person (CPF), J company (CNPJ)
    INSC_TRA VARCHAR(20),                 -- state registration or identity document; null when empty
    NOME_TRA VARCHAR(60) NOT NULL,        -- name
    PLACA_TRA VARCHAR(10),                -- vehicle plate; null when empty
    UF_PLACA_TRA CHAR(2),                 -- state of the plate; null when none chosen
    CONSTRAINT PK_TRANSPORTADORA PRIMARY KEY (COD_TRA)
);

CREATE TABLE VENDEDOR (
    COD_VEND INTEGER NOT NULL,                -- seller code; highest code plus 1
    ATIVO_VEND CHAR(1) DEFAULT 'S' NOT NULL,  -- S active, N inactive (drawn red; refused by the sale form)
    COD_REGIAO INTEGER,                       -- sales region REGIAO.COD; null when none; may outlive a deleted region
    COMISSAO_VEND NUMERIC(18,2),              -- commission in percent on sales without discount
    NOME_VEND VARCHAR(50) NOT NULL,           -- name, upper case
    SENHA_VEND VARCHAR(50),                   -- seller password in a protected form that still accepts the stored values; never shown back
    CONSTRAINT PK_VENDEDOR PRIMARY KEY (COD_VEND)
);

CREATE TABLE VENDEDOR_DESC_COMISSAO (
    COD_VEND INTEGER NOT NULL,                     -- seller (VENDEDOR.COD_VEND)
    COD INTEGER GENERATED BY DEFAULT AS IDENTITY,  -- band key with COD_VEND; assigned by the database, never written by the program
    PORC_COMISSAO NUMERIC(18,3) NOT NULL,          -- commission percent of the band, above 0
    PORC_DESCONTO NUMERIC(18,3) NOT NULL,          -- discount percent covered by the band, above 0
    CONSTRAINT PK_VENDEDOR_DESC_COMISSAO PRIMARY KEY (COD_VEND, COD)
);
