# Flags shared by every target.
add_library(halcyon_flags INTERFACE)
target_include_directories(halcyon_flags INTERFACE ${CMAKE_SOURCE_DIR})
target_compile_options(halcyon_flags INTERFACE -Wall -Wextra -Wpedantic -Werror=return-type -Wno-unused-parameter -Wno-missing-field-initializers
    -Wno-deprecated-declarations  # the standard library's own stable_sort
    -fno-math-errno -ffp-contract=off)

if(HALCYON_SANITIZE)
    add_compile_options(-fsanitize=address,undefined,float-cast-overflow -fno-sanitize-recover=all
        -fno-omit-frame-pointer -D_GLIBCXX_ASSERTIONS
        -D__SANITIZE_ADDRESS__)  # as GCC says it by itself
    add_link_options(-fsanitize=address,undefined,float-cast-overflow)
endif()

find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

# Build folders side by side share their objects, also those that stand on a precompiled header.
find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_NOHASHDIR=1 CCACHE_SLOPPINESS=pch_defines,time_macros ${CCACHE})
    add_compile_options(SHELL:-Xclang -fno-pch-timestamp)
endif()
