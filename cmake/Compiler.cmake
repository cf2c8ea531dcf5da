# Flags shared by every target.
add_library(halcyon_flags INTERFACE)
target_include_directories(halcyon_flags INTERFACE ${CMAKE_SOURCE_DIR})
target_compile_options(halcyon_flags INTERFACE -Wall -Wextra -Wpedantic -Werror=return-type -Wno-unused-parameter -Wno-missing-field-initializers
    -fno-math-errno -ffp-contract=off)

if(HALCYON_SANITIZE)
    add_compile_options(-fsanitize=address,undefined,float-cast-overflow -fno-sanitize-recover=all
        -fno-omit-frame-pointer -D_GLIBCXX_ASSERTIONS
        -Wno-maybe-uninitialized)  # false alarms in instrumented code
    add_link_options(-fsanitize=address,undefined,float-cast-overflow)
endif()

find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

# Build folders side by side share their objects.
find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_NOHASHDIR=1 ${CCACHE})
    set(CMAKE_C_COMPILER_LAUNCHER ${CMAKE_CXX_COMPILER_LAUNCHER})
endif()
