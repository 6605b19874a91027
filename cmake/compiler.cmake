option(BV_SANITIZE "Build with the address and undefined-behaviour sanitizers" OFF)

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR}/bin)

if(MSVC)
    add_compile_options(/W4 /WX /utf-8)
    return()
endif()

# A failing test names its file from the project's root: checkouts share the compiler cache, which would name another's. A debugger that is
# started there finds the sources.
add_compile_options(-Wall -Wextra -Werror -fPIC -pthread -pipe -ffile-prefix-map=${PROJECT_SOURCE_DIR}/=)
add_link_options(-pthread)

# Without a build type only the engines are optimised: screens and tests wait for people and databases, and compile three times as fast.
if(BV_SANITIZE)
    add_compile_options(-g1 -fsanitize=address,undefined -fno-sanitize-recover=all -fno-omit-frame-pointer)
    add_link_options(-fsanitize=address,undefined)
elseif(NOT CMAKE_BUILD_TYPE)
    set(BV_OPTIMISE -O2)
elseif(CMAKE_BUILD_TYPE STREQUAL Release)
    add_compile_options(-g1)  # a crash at a till gives an address, and the developer needs its line
endif()

find_program(BV_MOLD mold)
if(BV_MOLD)
    add_link_options(-fuse-ld=mold)
endif()

# Paths are made relative, so that several checkouts on one machine share the cache. Leave inode_cache off: ccache 4.7 can hang on it.
find_program(BV_CCACHE ccache)
if(BV_CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1 CCACHE_PCH_EXTSUM=1
        CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime,locale ${BV_CCACHE})
endif()
