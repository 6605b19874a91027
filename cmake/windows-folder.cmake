# The build folder's bin becomes a folder as a shop has it: whatever the programs load lies beside them.
function(bv_beside folder)
    file(MAKE_DIRECTORY ${CMAKE_RUNTIME_OUTPUT_DIRECTORY}/${folder})
    file(GLOB files ${ARGN})
    foreach(file ${files})
        cmake_path(GET file FILENAME name)
        file(CREATE_LINK ${file} ${CMAKE_RUNTIME_OUTPUT_DIRECTORY}/${folder}/${name} SYMBOLIC)
    endforeach()
endfunction()

execute_process(COMMAND ${CMAKE_CXX_COMPILER} -print-file-name=libstdc++-6.dll OUTPUT_VARIABLE standard OUTPUT_STRIP_TRAILING_WHITESPACE)
cmake_path(GET standard PARENT_PATH compiler)
bv_beside(. ${BV_WINDOWS}/bin/*.dll ${BV_WINDOWS}/firebird/*.dll ${BV_WINDOWS}/firebird/firebird.msg
    ${BV_WINDOWS}/lib/ossl-modules/legacy.dll ${compiler}/*.dll /usr/x86_64-w64-mingw32/lib/*.dll)
foreach(folder platforms styles imageformats tls)
    bv_beside(${folder} ${BV_WINDOWS}/plugins/${folder}/*.dll)
endforeach()
bv_beside(plugins ${BV_WINDOWS}/firebird/engine12.dll)
bv_beside(intl ${BV_WINDOWS}/firebird/fbintl.*)
