# Cross compiler for 64-bit Windows. BV_WINDOWS is the folder of its libraries, which tools/windows/libraries fills.
if(NOT BV_WINDOWS)
    set(cache $ENV{XDG_CACHE_HOME})
    if(NOT cache)
        set(cache $ENV{HOME}/.cache)
    endif()
    set(BV_WINDOWS ${cache}/bravimar-windows/libraries CACHE PATH "")
endif()
set(CMAKE_SYSTEM_NAME Windows)
set(CMAKE_SYSTEM_PROCESSOR x86_64)
set(CMAKE_C_COMPILER x86_64-w64-mingw32-gcc-posix)
set(CMAKE_CXX_COMPILER x86_64-w64-mingw32-g++-posix)
set(CMAKE_RC_COMPILER x86_64-w64-mingw32-windres)

set(CMAKE_TRY_COMPILE_PLATFORM_VARIABLES BV_WINDOWS)
set(CMAKE_PREFIX_PATH ${BV_WINDOWS})
set(CMAKE_FIND_ROOT_PATH /usr/x86_64-w64-mingw32 ${BV_WINDOWS})
set(CMAKE_FIND_ROOT_PATH_MODE_PROGRAM NEVER)
set(CMAKE_FIND_ROOT_PATH_MODE_LIBRARY ONLY)
set(CMAKE_FIND_ROOT_PATH_MODE_INCLUDE ONLY)
set(CMAKE_FIND_ROOT_PATH_MODE_PACKAGE ONLY)
set(ENV{PKG_CONFIG_LIBDIR} ${BV_WINDOWS}/lib/pkgconfig)

set(QT_HOST_PATH /usr CACHE PATH "")
set(QT_HOST_PATH_CMAKE_DIR /usr/lib/x86_64-linux-gnu/cmake CACHE PATH "")
set(ICU_INCLUDE_DIR ${BV_WINDOWS}/include CACHE PATH "")
set(ICU_UC_LIBRARY_RELEASE ${BV_WINDOWS}/firebird/icuuc72.dll CACHE FILEPATH "")
set(ICU_I18N_LIBRARY_RELEASE ${BV_WINDOWS}/firebird/icuin72.dll CACHE FILEPATH "")
set(BV_MOLD OFF CACHE FILEPATH "")
set(FIREBIRD_ROOT ${BV_WINDOWS}/firebird CACHE PATH "")

# Tests, and programs that the build itself runs, start in Wine.
set(CMAKE_CROSSCOMPILING_EMULATOR env WINEDEBUG=-all WINEPREFIX=${CMAKE_BINARY_DIR}/wine WINEQT_QPA_PLATFORM=offscreen
    WINEQT_QPA_FONTDIR=Z:/usr/share/fonts/truetype/liberation WINEQT_FORCE_STDERR_LOGGING=1 wine)
