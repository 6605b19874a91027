# The build folder's bin becomes a folder as a shop has it: whatever the programs load lies beside them.
function(bv_beside folder)
    file(MAKE_DIRECTORY ${CMAKE_RUNTIME_OUTPUT_DIRECTORY}/${folder})
    file(GLOB files ${ARGN})
    foreach(file ${files})
        cmake_path(GET file FILENAME name)
        file(CREATE_LINK ${file} ${CMAKE_RUNTIME_OUTPUT_DIRECTORY}/${folder}/${name} SYMBOLIC)
    endforeach()
endfunction()

bv_beside(. ${BV_WINDOWS}/bin/*.dll ${BV_WINDOWS}/firebird/*.dll ${BV_WINDOWS}/firebird/firebird.msg
    ${BV_WINDOWS}/lib/ossl-modules/legacy.dll /usr/x86_64-w64-mingw32/lib/zlib1.dll)
foreach(folder platforms styles imageformats tls)
    bv_beside(${folder} ${BV_WINDOWS}/plugins/${folder}/*.dll)
endforeach()
bv_beside(plugins ${BV_WINDOWS}/firebird/engine12.dll)
bv_beside(intl ${BV_WINDOWS}/firebird/fbintl.*)
