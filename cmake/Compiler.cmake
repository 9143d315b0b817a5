# One ccache serves every checkout: paths below the own checkout are stored relative to it.
find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env
        CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
        CCACHE_NOHASHDIR=1 CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} ${CCACHE})
endif()
add_compile_options(-fpch-preprocess)

find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

if(SANITIZE)
    # -g1 keeps lines in the reports and the build small.
    string(REPLACE "-g" "-g1" CMAKE_CXX_FLAGS_DEBUG "${CMAKE_CXX_FLAGS_DEBUG}")
    add_compile_options(-fsanitize=address,undefined -fno-omit-frame-pointer)
    add_link_options(-fsanitize=address,undefined)
endif()

# Warnings are errors in our own code.
function(own_code target)
    target_compile_options(${target} PRIVATE -Wall -Wextra -Werror
        $<$<CONFIG:Release>:-Wno-maybe-uninitialized>)  # GCC 12 takes unused parts of a variant for uninitialized
endfunction()
