find_program(CCACHE ccache)
if(CCACHE AND NOT DEFINED CMAKE_CXX_COMPILER_LAUNCHER)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/tools/compile)
endif()
# Makes __FILE__ relative: a cached object may come from another checkout, whose paths a failed test would show.
add_compile_options(-fmacro-prefix-map=${CMAKE_SOURCE_DIR}/=)

# On ARM, Debian 12's mold crashes on a library as big as the game.
find_program(MOLD mold)
if(MOLD AND NOT CMAKE_SYSTEM_PROCESSOR STREQUAL aarch64)
    add_link_options(-fuse-ld=mold)
endif()

# The release build is for phones, whose ARM processors have a plain `char` without a sign. The others keep this machine's.
# Its debug lines, for the crashes that phones report, have no absolute paths: so a commit gives the same library, with the
# same build ID, in every folder.
if(CMAKE_BUILD_TYPE STREQUAL Release)
    add_compile_options(-funsigned-char -ffile-prefix-map=${CMAKE_SOURCE_DIR}/=)
endif()

# The quarantine for freed memory has 16 MB instead of 256, which every test would fill anew. The leak check guesses the
# size of a loaded library's thread-local block, such as the GL driver's, and crashes when it guesses wrong.
set(sanitizing ASAN_OPTIONS=quarantine_size_mb=16:intercept_tls_get_addr=0:detect_stack_use_after_return=1)
if(SANITIZE)
    # Without the checks of pointers: they would more than double the library, and make the build and the tests a fifth
    # slower. The address sanitizer watches each access anyway, and -Wcast-align finds misaligned casts.
    set(checks -fsanitize=address,undefined,float-cast-overflow,float-divide-by-zero
        -fno-sanitize=null,alignment,pointer-overflow)
    add_compile_options(${checks} -fno-sanitize-recover=all -fno-omit-frame-pointer)
    add_compile_definitions(_GLIBCXX_ASSERTIONS)
    add_link_options(${checks})
endif()

# Warnings are errors in our own code, but only with the compilers of .ci/run, GCC 12 and 14 and Clang 22: a newer one's new
# warning keeps nobody from playing and testing. The release build turns them off: when optimising, GCC 12 gives false
# warnings about the standard library's strings and variants.
if("${CMAKE_CXX_COMPILER_ID} ${CMAKE_CXX_COMPILER_VERSION}" MATCHES "^(GNU 12|GNU 14|Clang 22)\\.")
    set(errors -Werror)
endif()
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
    set(compilers_own -Wcast-align=strict -Wlogical-op -Wduplicated-cond -Wduplicated-branches
        -Wno-subobject-linkage)  # false for sources that a unity build includes
else()
    set(compilers_own -Wno-deprecated-declarations)  # GCC's library uses what it calls deprecated
endif()
set(warnings -Wall -Wextra ${compilers_own} -Wcast-qual -Woverloaded-virtual -Wsuggest-override -Wredundant-move
    -Wpessimizing-move -Wconversion -Wno-sign-conversion)
function(own_code target)
    set(strictness ${warnings} ${errors})
    target_compile_options(${target} PRIVATE "$<IF:$<CONFIG:Release>,-w,${strictness}>" ${ARGN})
endfunction()

# Reading the standard library takes a third of the time of a source, so a target with many sources reads it once.
# ccache would hash the resulting 80 MB for every source; instead it trusts the short .sum file beside them.
function(precompile_library target)
    set(headers <algorithm> <array> <chrono> <cmath> <filesystem> <functional> <map> <memory> <optional> <set> <span>
        <string> <unordered_map> <variant> <vector> ${ARGN})
    target_precompile_headers(${target} PRIVATE ${headers})
    file(WRITE ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${target}.dir/cmake_pch.hxx.gch.sum "${headers}")
endfunction()

# A unity build: sources of a folder are compiled together, in groups of TOGETHER bytes, since reading headers takes
# most of the time. So static names, and those in anonymous namespaces, must differ within a folder. CMake's own
# UNITY_BUILD would write absolute paths into these files, and the compiler's cache would serve no other checkout.
function(compile_together list)
    if(NOT TOGETHER)
        return()
    endif()
    set(last_folder "")
    set(filled 0)
    foreach(source ${${list}})
        cmake_path(RELATIVE_PATH source BASE_DIRECTORY ${CMAKE_SOURCE_DIR})
        cmake_path(GET source PARENT_PATH folder)
        file(SIZE ${CMAKE_SOURCE_DIR}/${source} size)
        math(EXPR filled "${filled} + ${size}")
        if(NOT folder STREQUAL last_folder OR filled GREATER TOGETHER)
            set(group ${CMAKE_BINARY_DIR}/together/${source})
            list(APPEND groups ${group})
            set(last_folder ${folder})
            set(filled ${size})
        endif()
        string(APPEND text_of_${group} "#include \"${source}\"\n")
    endforeach()
    foreach(group ${groups})
        file(CONFIGURE OUTPUT ${group} CONTENT "${text_of_${group}}" @ONLY)  # leaves a file alone that stays the same
    endforeach()
    set(${list} ${groups} PARENT_SCOPE)
endfunction()
