# cmake -D SOURCE=... -D OUTPUT=... -P commit.cmake: a source that names the project's commit, written anew only when that is another one.
execute_process(COMMAND git --git-dir=${SOURCE}/.git rev-parse --short=8 HEAD
    OUTPUT_VARIABLE commit OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
file(CONFIGURE OUTPUT ${OUTPUT} @ONLY CONTENT [[
extern const char* commitDoPrograma;
static const char* const daqui = commitDoPrograma = "@commit@";
]])
