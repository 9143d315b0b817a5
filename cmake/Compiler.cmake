find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/tools/compile)
endif()

find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

if(SANITIZE)
    # -g1 keeps lines in the reports and the build small.
    string(REPLACE "-g" "-g1" CMAKE_CXX_FLAGS_DEBUG "${CMAKE_CXX_FLAGS_DEBUG}")
    add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=all -fno-omit-frame-pointer)
    add_link_options(-fsanitize=address,undefined)
endif()

# Warnings are errors in our own code. The release build turns them off: when optimising, GCC 12 gives false warnings
# about the standard library's strings and variants.
function(own_code target)
    target_compile_options(${target} PRIVATE $<IF:$<CONFIG:Release>,-w,-Wall;-Wextra;-Werror>)
endfunction()
