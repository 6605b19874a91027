CREATE TABLE EMPRESA (
    COD_EMP INTEGER NOT NULL,                                -- company code, highest + 1 at first save
    BAIRRO_CONTADOR VARCHAR(50),                             -- accountant's district, upper case
    BAI_EMP VARCHAR(30),                                     -- district, upper case
    CADASTRAR_CLIENTE_SEM_CPF CHAR(1) DEFAULT 'N' NOT NULL,  -- S/N: customers may be registered without CPF/CNPJ
    CAMINHO_FOTO_EMP VARCHAR(150),                           -- path of the picture file; null when none
    CAMINHO_VALIDADOR_SINTEGRA VARCHAR(80),                  -- path of the Sintegra validator program, upper case, trimmed
    CEP_CONTADOR CHAR(9),                                    -- accountant's postal code as shown, trimmed; an empty one stores "-"
    CEP_EMP CHAR(9),                                         -- postal code with hyphen "99999-999"; an empty one stores the blank mask
    CID_EMP VARCHAR(30),                                     -- city, upper case
    CNPJ_CONTADOR VARCHAR(18),                               -- accountant's CNPJ, the 14 digits
    CNPJ_EMP VARCHAR(18),                                    -- CNPJ, the 14 digits without punctuation
    CODIGO_MUNICIPIO VARCHAR(7),                             -- IBGE municipality code
    CODIGO_MUNICIPIO_CONTADOR VARCHAR(7),                    -- accountant's IBGE municipality code
    CPF_CONTADOR VARCHAR(14),                                -- accountant's CPF, the 11 digits
    CRC_CONTADOR VARCHAR(15),                                -- accountant's CRC registration, upper case
    EMAIL_CONTADOR VARCHAR(255),                             -- accountant's e-mail; at most 80 characters typed
    END_CONTADOR VARCHAR(60),                                -- accountant's street, upper case
    END_EMP VARCHAR(50),                                     -- street, upper case
    EST_EMP CHAR(2),                                         -- state code AC..TO; a new company starts on ES
    FANTASIA_EMP VARCHAR(50),                                -- trade name, upper case
    FAX_CONTADOR VARCHAR(15),                                -- accountant's fax, digits only
    FAX_EMP VARCHAR(15),                                     -- fax, digits only
    INSCRICAO_MUNICIPAL VARCHAR(20),                         -- municipal registration, upper case, trimmed
    INSC_EMP VARCHAR(20),                                    -- state registration, upper case
    MOSTRAR_SITCLI_PREVENDA CHAR(1) DEFAULT 'N' NOT NULL,    -- S/N: show the customer's situation on pre-sales
    NOME_CONTADOR VARCHAR(80),                               -- accountant's name, upper case
    NOME_EMP_ETIQUETA VARCHAR(15),                           -- short company name printed on labels, upper case
    NUMERO_CONTADOR VARCHAR(10),                             -- accountant's street number, upper case
    NUMERO_EMP VARCHAR(10),                                  -- street number, upper case
    PERFIL_EFD CHAR(1),                                      -- EFD profile A, B or C
    RAZAO_EMP VARCHAR(60) NOT NULL,                          -- legal name, upper case
    RESP_EMP VARCHAR(50),                                    -- responsible person, upper case
    TEL_CONTADOR VARCHAR(15),                                -- accountant's telephone, digits only
    TEL_EMP VARCHAR(15),                                     -- telephone as typed
    TIPO_ATIVIDADE_EFD INTEGER,                              -- EFD activity: 0 industrial, 1 others; an empty or non-numeric text makes the save fail
    TIPO_CARGA_BALANCA INTEGER DEFAULT 0 NOT NULL,           -- scale load: 0 by product code, 1 by barcode; -1 nothing chosen
    TIPO_EMP INTEGER DEFAULT 0 NOT NULL,                     -- tax regime: 0 Simples Nacional, 1 Lucro Real, 2 Lucro Presumido; -1 nothing chosen
    VALIDA_CPFCNPJ CHAR(1),                                  -- S/N: validate CPF/CNPJ
    VERSAO_EFD INTEGER,                                      -- EFD layout: 0 newest, 1 "1.0.3", 2 "1.0.4", 3 "1.0.5", 4 "1.0.8"; the screen demands a choice
    CONSTRAINT PK_EMPRESA PRIMARY KEY (COD_EMP)
);

CREATE TABLE EMPRESA_USUARIO (
    COD_USU INTEGER NOT NULL,  -- user (key with COD_EMP; a second row for the pair must be refused)
    COD_EMP INTEGER NOT NULL,  -- company the user may enter
    CONSTRAINT PK_EMPRESA_USUARIO PRIMARY KEY (COD_USU, COD_EMP)
);

CREATE TABLE USUARIO (
    COD_USU INTEGER NOT NULL,         -- user code, highest plus one
    AUTENTICACAO INTEGER DEFAULT 0,   -- the server needs a login: 0 yes, 1 no
    COD_GRUPO INTEGER NOT NULL,       -- the user's group; an empty group fails the save
    CONEXAOSEGURA INTEGER DEFAULT 0,  -- TLS: 0 yes, 1 no
    EMAIL VARCHAR(150),               -- sender address and login of the mail account
    EMAIL_RETORNO VARCHAR(150),       -- reply and test address
    NOME_USU VARCHAR(10) NOT NULL,    -- login name, upper case; matched exactly at login, first row wins, so names must be unique
    OPERADOR_CAIXA CHAR(1),           -- S/N works as cashier
    PORTA VARCHAR(10),                -- mail port, a whole number as text (465 implicit TLS, else explicit)
    PROTOCOLOSSL INTEGER DEFAULT 0,   -- 0 TLS 1.0, 1 SSL 2, 2 SSL 2/3, 3 SSL 3
    REMETENTE VARCHAR(100),           -- sender name
    SENHA VARCHAR(200),               -- mail account password, reversible protected form; empty when none
    SENHA_USU VARCHAR(255),           -- login password: salted one-way digest; an older clear value is accepted and replaced at the next save
    SMTP VARCHAR(100),                -- mail server of the user's account
    CONSTRAINT PK_USUARIO PRIMARY KEY (COD_USU),
    CONSTRAINT UQ_USUARIO UNIQUE (NOME_USU)
);

CREATE TABLE BILHETE_DE_ENTRADA (
    RESUMO CHAR(64) NOT NULL,   -- ticket with which a program hands its user over to another: its SHA-256 in hexadecimal
    COD_USU INTEGER NOT NULL,   -- that user
    SERVE_ATE TIMESTAMP NOT NULL,
    CONSTRAINT PK_BILHETE_DE_ENTRADA PRIMARY KEY (RESUMO)
);

CREATE TABLE GRUPO_USUARIO (
    COD_GRUPO INTEGER NOT NULL,       -- user group code, highest plus one
    NOME_GRUPO VARCHAR(50) NOT NULL,  -- group name, upper case
    SUPER_GRUPO CHAR(1),              -- S/N super group: every right, whatever its function list holds
    CONSTRAINT PK_GRUPO_USUARIO PRIMARY KEY (COD_GRUPO)
);

CREATE TABLE FUNCOES (
    COD_FUNCAO INTEGER NOT NULL,  -- function code; rows come with the database, no screen writes them
    ITEM_MENU VARCHAR(60),        -- main-menu item name = access code given to Acesso (C007, M300 ...)
    NOME_FUNCAO VARCHAR(80),      -- name shown in the rights editor
    TIPO_MENU CHAR(1),            -- S = insert, alter and delete flags can be chosen; any other value grants all three
    CONSTRAINT PK_FUNCOES PRIMARY KEY (COD_FUNCAO)
);

CREATE TABLE FUNCOES_GRUPO_USUARIO (
    COD_GRUPO INTEGER NOT NULL,   -- group
    COD_FUNCAO INTEGER NOT NULL,  -- granted function (key with COD_GRUPO)
    ALTERAR CHAR(1),              -- S/N kind A allowed
    EXCLUIR CHAR(1),              -- S/N kind E allowed
    INSERIR CHAR(1),              -- S/N kind I allowed
    CONSTRAINT PK_FUNCOES_GRUPO_USUARIO PRIMARY KEY (COD_GRUPO, COD_FUNCAO)
);

CREATE TABLE PARAMETROS (
    COD_EMP INTEGER NOT NULL,                                 -- company code, one row per company
    ALIQUOTA_COFINS NUMERIC(18,2),                            -- COFINS on sales, percent
    ALIQUOTA_CSLL NUMERIC(18,2),                              -- social contribution on sales, percent
    ALIQUOTA_IR NUMERIC(18,2),                                -- income tax on sales, percent
    ALIQUOTA_OUTRAS NUMERIC(18,2),                            -- other taxes on sales, percent
    ALIQUOTA_PIS NUMERIC(18,2),                               -- PIS on sales, percent
    ALTERAR_PARCELAS CHAR(1) DEFAULT 'N' NOT NULL,            -- S/N the point of sale may change and delete instalments
    AMBIENTE_DANFE CHAR(1),                                   -- P production, H homologation (any value other than P)
    ASSUNTO_EMAIL_DANFE VARCHAR(150),                         -- subject of the e-mail sent
    ATIVAONVIO CHAR(1),                                       -- S/N invoices are handed to the accounting integration
    ATRASO_MAXIMO INTEGER DEFAULT 0 NOT NULL,                 -- days overdue above which a sale needs the release password; 0 = no limit
    BUSCAR_VENDEDOR_VENDAS CHAR(1) DEFAULT 'N' NOT NULL,      -- S/N; the configuration screen does not write it
    CAMINHO_ARQUIVOS_PDF VARCHAR(100),                        -- folder of NF-e PDF files; root searched by the monthly archive
    CAMINHO_CERTIFICADO VARCHAR(100),                         -- path of the PFX file; read, not applied
    CAMINHO_LOGOMARCA_DANFE VARCHAR(100),                     -- path of the logo (bitmap) on the DANFE and on receipts
    CAMINHO_LOG_DANFE VARCHAR(100),                           -- folder of those files; the restore copies recovered XML files there
    CAMINHO_RELATORIO_DANFE VARCHAR(100),                     -- path of the DANFE template (.fr3)
    CFOP_CUPOM_ESTADO INTEGER,                                -- CFOP for sales with fiscal receipt inside the state; null when empty
    CFOP_CUPOM_FORA INTEGER,                                  -- CFOP for sales with fiscal receipt outside the state; null when empty
    CIOT VARCHAR(20),                                         -- transport data of the MDF-e
    CLIENTE_PADRAO_VENDA INTEGER NOT NULL,                    -- customer of a counter sale with no customer
    CODIFICACAO_FISCAL CHAR(2),                               -- model code of the nota fiscal; empty text when empty
    CODIGO_COBRANCA INTEGER NOT NULL,                         -- collection type of instalments that sales and invoices generate
    CODIGO_FICHA VARCHAR(60),                                 -- verification code of the consumption cards, read-only on the screen
    CODIGO_LOCAL_ESTOQUE_VENDAS INTEGER NOT NULL,             -- stock location that sales draw from
    CODVENDA_INICIO_REC CHAR(1),                              -- S/N show the sale code at the start of the receipt screen
    COD_CEDENTE INTEGER,                                      -- default boleto issuer; null when empty
    COD_DOC INTEGER NOT NULL,                                 -- document type of the entries that the system posts to a current account by itself
    COFINS_ENTRADAS NUMERIC(18,2),                            -- COFINS on purchases, percent
    CONSULTAR_PRODUTO CHAR(1) DEFAULT 'N' NOT NULL,           -- S/N product lookup at the point of sale
    CONS_PROD_RAPIDA_VENDAS CHAR(1),                          -- S/N quick product lookup in sales
    CONT_SOCIAL_ENTRADA NUMERIC(18,2),                        -- social contribution on purchases, percent
    DADOS_CONVENIO_COMPROVANTE CHAR(1) DEFAULT 'N' NOT NULL,  -- S/N agreement data on the sale receipt
    DATA_ATUALIZACAO_ESTOQUE DATE,                            -- date of the point of sale's last stock update
    DATA_INICIO_ESTOQUE DATE DEFAULT CURRENT_DATE NOT NULL,   -- first day of the stock records
    DEFAULT_LOCAL_DESTINO INTEGER NOT NULL,                   -- default destination of a transfer between stock locations
    DEFAULT_LOCAL_ORIGEM INTEGER NOT NULL,                    -- default source of a transfer between stock locations
    DELIVERY CHAR(1),                                         -- S/N the delivery module is used
    DELIVERY_TAXA_ENTREGA NUMERIC(18,2),                      -- default delivery fee
    DESCONTO_ITEM_VENDA CHAR(1),                              -- S/N discounts on single items allowed
    DESCONTO_MAXIMO_VENDA NUMERIC(18,2) DEFAULT 0,            -- highest discount allowed on a sale, percent
    DESCONTO_TOTAL_VENDA CHAR(1) DEFAULT 'S',                 -- S/N discount on the sale total allowed
    DIAS_CARENCIA INTEGER,                                    -- days after the due date before late interest is charged
    DIAS_NEGATIVACAO INTEGER,                                 -- customer shows NEGATIVADO when the oldest open instalment is more days overdue than this
    DUASLINHAS_ITENS_COMPROVANTE CHAR(1),                     -- S/N two lines per item on the receipt
    ESPECIE_NF VARCHAR(10),                                   -- kind of volumes, upper case; null when empty
    ESTADO_NFE VARCHAR(2),                                    -- state code whose web services are used
    EST_REMESSA VARCHAR(10),                                  -- extension of the remittance file, upper case
    FORMA_EMISSAO_DANFE INTEGER,                              -- 1 normal, 2 contingency, 3 SCAN, 4 DPEC, 5 FS-DA; 0 none chosen
    FROM_SMTP VARCHAR(100),                                   -- from address, lower case
    GERAR_NF_VENDAS CHAR(1) DEFAULT 'N' NOT NULL,             -- S/N generate a nota fiscal in sales
    GERAR_SINTEGRA CHAR(1) DEFAULT 'N' NOT NULL,              -- S/N read when purchase entries and notas fiscais are finished
    HABILITAR_DEVOLUCAO CHAR(1) DEFAULT 'N' NOT NULL,         -- S/N returns may be made from the receipt screen
    HORA_ATUALIZACAO_ESTOQUE TIME,                            -- time of the point of sale's last stock update
    IMPRIMIR_FATURA_NOTA_FISCAL CHAR(1) DEFAULT 'N' NOT NULL,  -- S/N print the fatura on the nota fiscal
    IMPRIMIR_NOME_OPERADOR CHAR(1),                           -- S/N operator's name on the fiscal receipt
    IMPRIMIR_NOTA_PROMISSORIA CHAR(1),                        -- S/N print the promissory note
    IMPRIMIR_PARCELAS_PENDENTES CHAR(1),                      -- S/N pending instalments on the receipt
    IMPRIMIR_SEMCONSUMO CHAR(1),                              -- S/N print without consumption
    IMPRIMIR_SERVICO_ECF CHAR(1) DEFAULT 'N' NOT NULL,        -- S/N service items are printed on the fiscal printer
    IMP_CABECALHO CHAR(1),                                    -- S/N company data in the receipt header
    IMP_RECIBO_ECF CHAR(1),                                   -- S/N payment receipt on the fiscal printer; always N when IMP_RECIBO_PAGAMENTO is N
    IMP_RECIBO_PAGAMENTO CHAR(1),                             -- S/N print the payment receipt
    INCLUIR_FRETE_PRIMEIRA_PARCELA CHAR(1) DEFAULT 'N' NOT NULL,  -- S/N the freight of an invoice goes into its first instalment
    INDICE_NOTA_FISCAL INTEGER,                               -- printed nota fiscal layout 1 to 4; 0 none chosen
    INICIAR_VENDAS_FORMA_PAGAMENTO CHAR(1) DEFAULT 'N' NOT NULL,  -- S/N a sale starts by asking the payment form
    INSTRUCOES_BOLETO VARCHAR(200),                           -- instructions printed on boletos; only spaces saves null
    IR_ENTRADAS NUMERIC(18,2),                                -- income tax on purchases, percent
    ISENTAS_OUTRAS_LIVROS_FISCAIS CHAR(1) DEFAULT 'O' NOT NULL,  -- fiscal-book column for accounting value less tax base: I isentas, O outras (any value other than I)
    JUROS_ATRASO NUMERIC(18,2),                               -- late interest rate of overdue instalments, percent
    LANCAR_CHEQUES_CC CHAR(1) DEFAULT 'N' NOT NULL,           -- S/N deposited cheques are posted to the current account
    LANCAR_CHEQUE_CAIXA CHAR(1) DEFAULT 'N' NOT NULL,         -- S/N cheques taken at a sale are registered
    LANC_CONTABIL CHAR(1),                                    -- S/N accounting entries are posted
    LINHAS_FINAL INTEGER,                                     -- blank lines fed after a printed receipt
    LOCAL_BACKUP VARCHAR(255),                                -- backup folder; the backup screen uses the settings-file key of the same name instead
    MANTER_DATA_NOTINHA CHAR(1),                              -- S/N keep the note's date in a receipt on account
    MARCA_NF VARCHAR(10),                                     -- brand of volumes, upper case; null when empty
    MDFE_HAMBIENTE INTEGER,                                   -- MDF-e environment
    MDFE_IMP INTEGER,                                         -- MDF-e print option
    MDFE_NUMERO INTEGER,                                      -- MDF-e number, updated by the MDF-e screen
    MDFE_PASTA VARCHAR(1024),                                 -- MDF-e folder
    MDFE_SERIE INTEGER,                                       -- MDF-e series, updated by the MDF-e screen
    MENSAGEM_EMAIL_DANFE VARCHAR(200),                        -- text of the e-mail sent
    MODELO_ETIQUETA_MATRICIAL INTEGER DEFAULT 1 NOT NULL,     -- matrix shelf-label layout 1, 2 or 3; 0 none chosen
    MOSTRAR_ESTOQUE_VENDA CHAR(1) DEFAULT 'N' NOT NULL,       -- S/N product lookups at the sale show the stock
    MOSTRAR_PROMOCAO_VENDAS CHAR(1),                          -- S/N the point of sale shows promotion prices
    MOSTRAR_SOMENTE_PROD_COM_EST CHAR(1),                     -- S/N point-of-sale product lookups list only products with stock
    NFCE_AMBIENTE INTEGER,                                    -- 0 production, 1 homologation
    NFCE_ID_TOKEN VARCHAR(100),                               -- identifier of the taxpayer's security code (CSC)
    NFCE_NUMERO INTEGER,                                      -- initial number of the NFC-e numbering; null when empty
    NFCE_PASTA_CANCELADAS VARCHAR(240),                       -- folder of cancelled NFC-e
    NFCE_PASTA_INUTILIZADAS VARCHAR(240),                     -- folder of voided NFC-e numbers
    NFCE_PASTA_PDF VARCHAR(240),                              -- folder of NFC-e PDF files
    NFCE_PASTA_TRANSMITIDAS VARCHAR(240),                     -- folder of transmitted NFC-e
    NFCE_SERIE INTEGER,                                       -- series of the NFC-e; null when empty
    NFCE_TIPO_FRENTE INTEGER,                                 -- kind of point of sale: 0 shop, 1 restaurant, 2 fuel station
    NFCE_TOKEN VARCHAR(255),                                  -- the CSC itself, reversible protected form; an older clear value is accepted
    NFE_NOMEEMAIL VARCHAR(60),                                -- e-mail name
    NFE_SINCRONO CHAR(1),                                     -- synchronous sending
    NFE_TIPOEMAIL INTEGER,                                    -- kind of e-mail
    NFE_VERSAO VARCHAR(10),                                   -- NF-e version
    NUMERO_INICIAL_NOTA_FISCAL INTEGER,                       -- initial number of the nota fiscal numbering; empty saves 1
    NUMERO_SERIE_CERTIFICADO VARCHAR(80),                     -- serial number of the certificate in the certificate store
    NUMERO_VIAS_COMPROVANTE INTEGER DEFAULT 1 NOT NULL,       -- copies of each receipt
    OUTRAS_ENTRADAS NUMERIC(18,2),                            -- other taxes on purchases, percent
    PADROES_CFOP_D INTEGER,                                   -- CFOP of a new product, inside the state; null when empty
    PADROES_CFOP_F INTEGER,                                   -- CFOP of a new product, outside the state; null when empty
    PADROES_CST_D VARCHAR(3),                                 -- CST of a new product, inside the state
    PADROES_CST_F VARCHAR(3),                                 -- CST of a new product, outside the state
    PADROES_ICMS_D INTEGER,                                   -- ICMS group of a new product, inside the state; null when empty
    PADROES_ICMS_F INTEGER,                                   -- ICMS group of a new product, outside the state; null when empty
    PASTA_CANCELADAS_DANFE VARCHAR(100),                      -- folder of NF-e event files
    PASTA_INUTILIZADAS_DANFE VARCHAR(100),                    -- folder of voiding files
    PASTA_REMESSA VARCHAR(255),                               -- folder of the remittance files
    PASTA_RETORNOS VARCHAR(255),                              -- folder of the return files
    PASTA_TRANSMITIDAS_DANFE VARCHAR(100),                    -- folder of transmitted NF-e files; root searched by the monthly archive
    PASTA_TXT_SERV VARCHAR(255),                              -- folder of the service-invoice text files
    PDV_AGRUPAR_ITENS CHAR(1),                                -- S equal items are grouped on checks and tickets (bAgruparItens)
    PERGUNTA_PARCELA_PENDENTE CHAR(1) DEFAULT 'N' NOT NULL,   -- S/N the receipt screen asks whether to generate a pending note
    PIS_ENTRADAS NUMERIC(18,2),                               -- PIS on purchases, percent
    PORTA_SMTP VARCHAR(10),                                   -- mail port
    PRECO_PESO_BALANCA INTEGER DEFAULT 0 NOT NULL,            -- scale-label barcode carries 0 price, 1 weight
    QUANT_MAXIMA_VENDAS NUMERIC(18,2),                        -- highest quantity of one item
    REPLICA_COD_ESTOQUE CHAR(1),                              -- S/N keep the main product's code when replicating
    REST_ABRIR_ANDROID CHAR(1),                               -- S/N tables and comandas may be opened on the tablet
    REST_ATRAZO TIME,                                         -- duration after which an order counts as late
    REST_ATRAZO_PISCA TIME,                                   -- duration after which a late order blinks
    REST_COMISSAO NUMERIC(18,2),                              -- commission, percent
    REST_CONSUMOPADRAO NUMERIC(18,2),                         -- default consumption limit
    REST_COR_IA VARCHAR(20),                                  -- colour of an item, late
    REST_COR_IP VARCHAR(20),                                  -- colour of an item, ready
    REST_COR_IT VARCHAR(20),                                  -- colour of an item, normal; colour name or $00BBGGRR
    REST_COR_PA VARCHAR(20),                                  -- colour of an order, late
    REST_COR_PP VARCHAR(20),                                  -- colour of an order, ready
    REST_COR_PT VARCHAR(20),                                  -- colour of an order, normal
    REST_HORA_ENTRA TIME,                                     -- hotel check-in time
    REST_HORA_SAI TIME,                                       -- hotel check-out time
    REST_LIMITECONSUMO CHAR(1),                               -- S/N consumption limit of tables and comandas is controlled
    REST_PISCAR CHAR(1),                                      -- S/N order boxes blink after the second time limit
    REST_SERVICO INTEGER,                                     -- service product that carries the commission
    REST_TIPO VARCHAR(10),                                    -- bar module: MESA, COMANDA or HOTEL; null none; HOTEL shows the menu items Frigobar and Hotelaria
    REST_USA_COMISSAO CHAR(1),                                -- S/N a service commission is added to table accounts
    RNTRC VARCHAR(20),                                        -- transport data of the MDF-e
    SAIDAS_ESTOQUE_NEGATIVO CHAR(1) DEFAULT 'N' NOT NULL,     -- S/N sales and other exits may take the stock below zero
    SALDO_CONCILIADO_CC CHAR(1),                              -- S/N account statements use the reconciled balance
    SALVAR_LOG_DANFE CHAR(1),                                 -- S/N web-service requests and answers are stored as files
    SENHACONFAPP VARCHAR(60),                                 -- that password, as typed (the tablet app reads it); empty when USASENHACONFAPP is N
    SENHA_CERTIFICADO VARCHAR(255),                           -- certificate password, reversible protected form; an older clear value is accepted
    SENHA_EXCLUIR_VENDA VARCHAR(255),                         -- supervisor password (release a blocked sale, delete a sale): salted one-way digest; an older clear value is accepted; null = none
    SENHA_SMTP VARCHAR(255),                                  -- mail password, reversible protected form; an older clear value is accepted
    SERIE_NF VARCHAR(3),                                      -- series of the nota fiscal, upper case; null when empty
    SERVIDOR_SMTP VARCHAR(100),                               -- mail server
    SMTP_CONEXAO_SEGURA CHAR(1),                              -- 0 normal, 1 SSL, 2 without authentication, 3 TLS (text; no number = 0)
    SOMAR_POR_CST_NF CHAR(1),                                 -- S/N sum of the items per CST in the notes of the nota fiscal
    SOMAR_QTD_ITENS_NF CHAR(1),                               -- S/N equal items are added up on a nota fiscal
    TAMANHO_CODIGO_BALANCA INTEGER,                           -- digits of the product code inside a scale-label barcode: 4, 5 or 6; null = none chosen
    TAMANHO_COMPROVANTE CHAR(1),                              -- receipt paper: B roll 89 x 60, R full page (any value other than B)
    TIPO_COMPROVANTE INTEGER DEFAULT 0 NOT NULL,              -- non-fiscal sale receipt layout: 0 standard, 1 model 01
    TIPO_ENVIO_EMAIL INTEGER,                                 -- authentication required: 0 yes, 1 no
    TIPO_FRETE_NF INTEGER,                                    -- default freight payer: 0 issuer, 1 recipient
    TIPO_IMPRESSAO_DANFE CHAR(1),                             -- R portrait, P landscape (any value other than R)
    TIPO_VENDA_PADRAO_PRAZO INTEGER,                          -- default sale type of credit sales; an empty field writes null
    TIPO_VENDA_PADRAO_VENDA INTEGER NOT NULL,                 -- default sale type of counter sales
    USAIMGPROD CHAR(1),                                       -- S/N the mobile ordering app uses product pictures
    USASENHACONFAPP CHAR(1),                                  -- S/N the tablet app asks a confirmation password
    USUARIO_SMTP VARCHAR(80),                                 -- mail user
    VALOR_MAXIMO_VENDAS NUMERIC(18,2) DEFAULT 0,              -- highest unit price of one item
    VENDEDOR_PADRAO_VENDA INTEGER DEFAULT 1 NOT NULL,         -- default seller of a counter sale; the configuration screen does not write it
    VISUALIZAR_RELATORIOS CHAR(1) DEFAULT 'N' NOT NULL,       -- S/N; the configuration screen does not write it
    CONSTRAINT PK_PARAMETROS PRIMARY KEY (COD_EMP)
);

CREATE TABLE VERSAO (
    IDVERSAO INTEGER NOT NULL,         -- ordering key; the highest is the newest row
    NUM_RELEASE VARCHAR(10) NOT NULL,  -- release, e.g. 10 (010 differs)
    NUM_VERSAO VARCHAR(10) NOT NULL,   -- version; compared as text NUM_VERSAO.NUM_RELEASE with versao.txt
    CONSTRAINT PK_VERSAO PRIMARY KEY (IDVERSAO)
);

CREATE TABLE LOGS (
    ACAO VARCHAR(60),     -- action, e.g. SELECT
    COD_EMP INTEGER,      -- company
    MODULO VARCHAR(60),   -- module, e.g. FORMASPAGAMENTO
    OBS VARCHAR(4000),    -- text; first 400 characters of a failed statement, or the error text
    TABELA VARCHAR(60),   -- table, or the name of the query that failed
    USUARIO VARCHAR(60)   -- user
);

CREATE TABLE MENSAGENS (
    COD INTEGER GENERATED BY DEFAULT AS IDENTITY,  -- message code, assigned by the database on insert
    COD_EMP INTEGER NOT NULL,                      -- company that wrote it (the point of sale shows every company's messages)
    MENSAGEN VARCHAR(255),                         -- message text shown to the cashiers
    CONSTRAINT PK_MENSAGENS PRIMARY KEY (COD)
);

CREATE GLOBAL TEMPORARY TABLE TEMP_BACKUPS (
    COD INTEGER NOT NULL,       -- key from GEN_TEMP_BACKUPS_ID, restarted at every listing
    ARQ VARCHAR(500) NOT NULL,  -- full path of a .dts archive
    DATA DATE,                  -- date read from the archive's name
    HORA TIME,                  -- time read from the archive's name
    CONSTRAINT PK_TEMP_BACKUPS PRIMARY KEY (COD)
) ON COMMIT PRESERVE ROWS;

CREATE TABLE MUNICIPIOS (
    CODIGO_MUNICIPIO INTEGER NOT NULL,  -- IBGE municipality code, seven digits; read-only reference table
    DESCRICAO VARCHAR(80) NOT NULL,     -- municipality name
    UF CHAR(2),                         -- state code
    CONSTRAINT PK_MUNICIPIOS PRIMARY KEY (CODIGO_MUNICIPIO)
);

CREATE TABLE PAISES (
    COD INTEGER NOT NULL,    -- country code, 1058 BRASIL; read-only reference table
    DESCRICAO VARCHAR(100),  -- country name
    CONSTRAINT PK_PAISES PRIMARY KEY (COD)
);
