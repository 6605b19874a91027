SET TERM ^ ;

CREATE PROCEDURE SP_VERSION RETURNS (VERSION VARCHAR(10)) AS
BEGIN
    SELECT FIRST 1 NUM_VERSAO FROM VERSAO ORDER BY IDVERSAO DESC INTO VERSION;
    SUSPEND;
END^

-- An index keeps the selectivity of the day it was measured, and plans made from an empty table's read whole tables.
-- Run after the first rows are in and after each backup; takes effect at the commit.
CREATE PROCEDURE SP_ATUALIZA_ESTATISTICAS AS
    DECLARE INDICE VARCHAR(31);
BEGIN
    FOR SELECT TRIM(RDB$INDEX_NAME) FROM RDB$INDICES WHERE COALESCE(RDB$SYSTEM_FLAG, 0) = 0 INTO INDICE DO
        EXECUTE STATEMENT 'SET STATISTICS INDEX "' || REPLACE(INDICE, '"', '""') || '"';
END^

SET TERM ; ^
