find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/tools/compile)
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
