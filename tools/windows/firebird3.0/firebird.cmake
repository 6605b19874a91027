# Firebird 3.0 for 64-bit Windows: client, embedded engine and character sets, from its SOURCES and what "generate" wrote into GENERATED.
cmake_minimum_required(VERSION 3.25)
project(firebird C CXX)
set(CMAKE_CXX_STANDARD 98)
set(CMAKE_SHARED_LIBRARY_PREFIX "")

include_directories(${GENERATED}/include ${GENERATED} ${SOURCES}/src/include ${SOURCES}/src/include/gen ${SOURCES}/src)
include_directories(AFTER SYSTEM ${BV_WINDOWS}/include)
add_compile_definitions(MINGW _WIN32_WINNT=0x0600)
# As Debian compiles it: the code compares "this" with null, and its operator new clears the memory beforehand.
add_compile_options(-w -fno-strict-aliasing -fno-lifetime-dse -fno-delete-null-pointer-checks)
add_link_options(-static -s)

function(firebird_sources variable)
    list(TRANSFORM ARGN PREPEND ${SOURCES}/src/)
    file(GLOB found ${ARGN})
    set(${variable} ${found} PARENT_SCOPE)
endfunction()

firebird_sources(common common/*.cpp common/classes/*.cpp common/config/*.cpp common/os/win32/*.cpp common/sha2/*.cpp)
add_library(common STATIC ${common})
set_source_files_properties(${SOURCES}/src/common/CRC32C.cpp PROPERTIES COMPILE_OPTIONS -msse4.2)
target_link_libraries(common PUBLIC ${BV_WINDOWS}/lib/libtommath.a ws2_32 mpr version ole32 shell32 secur32 psapi)

firebird_sources(client yvalve/*.cpp yvalve/config/os/win32/*.cpp remote/*.cpp remote/client/*.cpp remote/os/win32/*.cpp
    plugins/crypt/arc4/*.cpp auth/SecureRemotePassword/*.cpp auth/SecureRemotePassword/client/*.cpp auth/SecurityDatabase/LegacyClient.cpp
    auth/trusted/AuthSspi.cpp jrd/os/win32/ibinitdll.cpp)
add_library(fbclient SHARED ${client} ${GENERATED}/yvalve/array.cpp ${GENERATED}/yvalve/blob.cpp
    ${SOURCES}/builds/win32/defs/firebird.def)
target_link_libraries(fbclient PRIVATE common)

firebird_sources(engine dsql/*.cpp jrd/*.cpp jrd/extds/*.cpp jrd/recsrc/*.cpp jrd/trace/*.cpp jrd/os/win32/winnt.cpp alice/*.cpp burp/*.cpp
    lock/lock.cpp utilities/gsec/gsec.cpp utilities/gstat/ppg.cpp utilities/nbackup/nbackup.cpp)
file(GLOB generated ${GENERATED}/dsql/*.cpp ${GENERATED}/jrd/*.cpp ${GENERATED}/alice/*.cpp ${GENERATED}/burp/*.cpp
    ${GENERATED}/utilities/gstat/*.cpp)
add_library(engine12 SHARED ${engine} ${generated} ${SOURCES}/builds/win32/defs/plugin.def)
# The parser has a token STRING, and the system's headers a type: the headers first.
set_source_files_properties(${GENERATED}/dsql/parse.cpp PROPERTIES
    COMPILE_OPTIONS "-include;firebird.h;-include;auth/trusted/AuthSspi.h")
target_link_libraries(engine12 PRIVATE common fbclient)

firebird_sources(intl intl/*.cpp)
add_library(fbintl SHARED ${intl})
target_link_libraries(fbintl PRIVATE common fbclient)

add_library(ib_util SHARED ${SOURCES}/src/extlib/ib_util.cpp ${SOURCES}/builds/win32/defs/ib_util.def)

install(TARGETS fbclient engine12 fbintl ib_util RUNTIME DESTINATION firebird ARCHIVE DESTINATION lib)
install(FILES ${GENERATED}/host/firebird.msg ${SOURCES}/builds/install/misc/fbintl.conf DESTINATION firebird)
install(FILES /usr/include/ibase.h DESTINATION include)
install(DIRECTORY /usr/include/firebird DESTINATION include)
