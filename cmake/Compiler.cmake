find_program(CCACHE ccache)
if(CCACHE AND NOT DEFINED CMAKE_CXX_COMPILER_LAUNCHER)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/tools/compile)
endif()
# ccache shares objects: with an absolute __FILE__, a failed test could name a file in another checkout.
add_compile_options(-fmacro-prefix-map=${CMAKE_SOURCE_DIR}/=)

# mold links faster. But on ARM, Debian 12's version crashes on a library as large as the game's.
find_program(MOLD mold)
if(MOLD AND NOT CMAKE_SYSTEM_PROCESSOR STREQUAL aarch64)
    add_link_options(-fuse-ld=mold)
endif()

# For phones, where a plain `char` is unsigned. Without absolute paths in its debug information, a commit gives the same
# library with the same build ID in every folder, so that crashes on phones can be found in the sources.
if(CMAKE_BUILD_TYPE STREQUAL Release)
    add_compile_options(-funsigned-char -ffile-prefix-map=${CMAKE_SOURCE_DIR}/=)
endif()

# quarantine_size_mb: the usual 256 MB for freed memory would slow down each test, which has to fill them.
# intercept_tls_get_addr: the leak check guesses the size of a library's thread-local memory, and crashes if it is wrong.
set(sanitizing ASAN_OPTIONS=quarantine_size_mb=16:intercept_tls_get_addr=0:detect_stack_use_after_return=1)
if(SANITIZE)
    # Some checks of pointers would more than double the library's size, and make the build and the tests a fifth
    # slower. The address sanitizer checks each access anyway, and -Wcast-align finds misaligned casts.
    set(checks -fsanitize=address,undefined,float-cast-overflow,float-divide-by-zero
        -fno-sanitize=null,alignment,pointer-overflow)
    add_compile_options(${checks} -fno-sanitize-recover=all -fno-omit-frame-pointer)
    add_compile_definitions(_GLIBCXX_ASSERTIONS)
    add_link_options(${checks})
endif()

# Only with the compilers of .ci/run, GCC 12, GCC 14 and Clang 22: a newer one's warnings must not keep anybody from
# playing and testing. The release build has no warnings: when optimising, GCC 12 gives false ones about the standard
# library.
if("${CMAKE_CXX_COMPILER_ID} ${CMAKE_CXX_COMPILER_VERSION}" MATCHES "^(GNU 12|GNU 14|Clang 22)\\.")
    set(errors -Werror)
endif()
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
    set(compilers_own -Wcast-align=strict -Wlogical-op -Wduplicated-cond -Wduplicated-branches
        -Wno-subobject-linkage)  # wrong when sources are compiled together, as below
else()
    set(compilers_own -Wno-deprecated-declarations)  # GCC's library uses some
endif()
set(warnings -Wall -Wextra ${compilers_own} -Wcast-qual -Woverloaded-virtual -Wsuggest-override -Wredundant-move
    -Wpessimizing-move -Wconversion -Wno-sign-conversion)
function(own_code target)
    set(strictness ${warnings} ${errors})
    target_compile_options(${target} PRIVATE "$<IF:$<CONFIG:Release>,-w,${strictness}>" ${ARGN})
endfunction()

# Reading the standard library's headers takes a third of a source's time. The precompiled file has 80 MB, which ccache
# would have to read for every source; it uses the short file .sum instead.
function(precompile_library target)
    set(headers <algorithm> <array> <chrono> <cmath> <filesystem> <functional> <map> <memory> <optional> <set> <span>
        <string> <unordered_map> <variant> <vector> ${ARGN})
    target_precompile_headers(${target} PRIVATE ${headers})
    # Otherwise ccache would return tests that were compiled with another version of gmock.
    string(REPLACE "<gmock/gmock.h>" "gmock ${GTest_VERSION}" contents "${headers}")
    file(WRITE ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${target}.dir/cmake_pch.hxx.gch.sum "${contents}")
endfunction()

# Replaces a list of sources by files that include several of them, up to TOGETHER bytes from the same folder. This
# saves reading headers, but two sources of a folder must not have the same static names. CMake's own UNITY_BUILD would
# write absolute paths, and ccache could not share the files between checkouts.
function(compile_together list)
    if(NOT TOGETHER)
        return()
    endif()
    # A release has to be the same in every folder, so its groups must follow from the present sizes.
    if(CMAKE_BUILD_TYPE STREQUAL Release)
        set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${${list}})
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
        file(CONFIGURE OUTPUT ${group} CONTENT "${text_of_${group}}" @ONLY)  # writes only changed files
    endforeach()
    set(${list} ${groups} PARENT_SCOPE)
endfunction()
