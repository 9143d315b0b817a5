find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/tools/compile)
endif()

find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

# Lines are enough for a stack trace, and the build takes a quarter less time. Some optimising costs no time at all, and
# the tests take less. To see variables in a debugger, configure with -DCMAKE_CXX_FLAGS_DEBUG=-g.
if(CMAKE_CXX_FLAGS_DEBUG STREQUAL "-g")
    set(CMAKE_CXX_FLAGS_DEBUG "-g1")
    if(NOT SANITIZE)
        string(APPEND CMAKE_CXX_FLAGS_DEBUG " -Og")
    endif()
endif()

if(SANITIZE)
    set(checks -fsanitize=address,undefined,float-cast-overflow,float-divide-by-zero)
    add_compile_options(${checks} -fno-sanitize-recover=all -fno-omit-frame-pointer)
    add_compile_definitions(_GLIBCXX_ASSERTIONS)
    add_link_options(${checks})
endif()

# Warnings are errors in our own code, but only for developers, who have what the tests need: a newer compiler's new warning
# keeps nobody from playing. The release build turns them off: when optimising, GCC 12 gives false warnings about the
# standard library's strings and variants.
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
    set(compilers_own -Wlogical-op -Wduplicated-cond -Wduplicated-branches)
else()
    set(compilers_own -Wno-deprecated-declarations)  # GCC's library uses what it calls deprecated
endif()
set(warnings -Wall -Wextra ${compilers_own} -Wcast-qual -Woverloaded-virtual -Wsuggest-override -Wredundant-move
    -Wpessimizing-move -Wconversion -Wno-sign-conversion)
function(own_code target)
    set(strictness ${warnings} $<$<BOOL:${GTest_FOUND}>:-Werror>)
    target_compile_options(${target} PRIVATE "$<IF:$<CONFIG:Release>,-w,${strictness}>" ${ARGN})
endfunction()

# Reading the standard library takes a third of the time of a source, so a target with many sources reads it once. ccache
# would read the 80 MB that come of it for every source; it trusts the short file beside them instead.
function(precompile_library target)
    set(headers <algorithm> <array> <chrono> <cmath> <filesystem> <functional> <map> <memory> <optional> <set> <span>
        <string> <unordered_map> <variant> <vector> ${ARGN})
    target_precompile_headers(${target} PRIVATE ${headers})
    file(WRITE ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${target}.dir/cmake_pch.hxx.gch.sum "${headers}")
endfunction()
