find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
find_package(PkgConfig REQUIRED)

# What nearly every file includes is compiled once and shared by all.
set(HALCYON_PRECOMPILED ${CMAKE_SOURCE_DIR}/engine/Precompiled.h)

# What tests and benchmarks need besides their folder: the practice server, the bundle builder, and where things are.
add_library(halcyon_test_flags INTERFACE)
target_link_libraries(halcyon_test_flags INTERFACE halcyon_flags practice pack GTest::gtest benchmark::benchmark)
target_compile_definitions(halcyon_test_flags INTERFACE HALCYON_SOURCE="${CMAKE_SOURCE_DIR}" HALCYON_BUILD="${CMAKE_BINARY_DIR}")

add_library(halcyon_test_main OBJECT EXCLUDE_FROM_ALL engine/core/tests/main.cpp)
target_link_libraries(halcyon_test_main PRIVATE halcyon_test_flags)
target_precompile_headers(halcyon_test_main PRIVATE ${HALCYON_PRECOMPILED} <gtest/gtest.h>)

# halcyon_test(NAME COMMAND...)
#
# One that stalls fails. The tests run side by side, so software drawing gets no threads of its own.
function(halcyon_test name)
    add_test(NAME ${name} COMMAND ${ARGN})
    set_tests_properties(${name} PROPERTIES TIMEOUT 600 ENVIRONMENT LP_NUM_THREADS=0)
endfunction()

# halcyon_library(NAME [LIBS public...] [PRIVATE libraries behind its .cpp files...] [COST seconds of its tests])
#
# The library of one top folder: every .cpp below it. Those in tests/ join the program halcyon_tests, which runs the tests of
# one folder after the other as CTest asks, the dearest first. Those in bench/ join halcyon_bench. New files are found by
# themselves.
function(halcyon_library name)
    cmake_parse_arguments(ARG "" "COST" "LIBS;PRIVATE" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp)
    list(FILTER sources EXCLUDE REGEX "/main.cpp$")
    set(tests ${sources})
    set(bench ${sources})
    list(FILTER sources EXCLUDE REGEX "/(tests|bench)/")

    add_library(${name} STATIC ${sources})
    target_link_libraries(${name} PUBLIC halcyon_flags ${ARG_LIBS} PRIVATE ${ARG_PRIVATE})
    if(name STREQUAL engine)
        target_precompile_headers(engine PRIVATE ${HALCYON_PRECOMPILED})
    else()
        target_precompile_headers(${name} REUSE_FROM engine)
    endif()
    set_property(GLOBAL APPEND PROPERTY HALCYON_LIBRARIES ${name})

    foreach(kind tests bench)
        list(FILTER ${kind} INCLUDE REGEX "/${kind}/")
        if(${kind})
            add_library(${name}_${kind} OBJECT EXCLUDE_FROM_ALL ${${kind}})
            target_link_libraries(${name}_${kind} PRIVATE ${name} ${ARG_PRIVATE} halcyon_test_flags)
            target_precompile_headers(${name}_${kind} REUSE_FROM halcyon_test_main)
            set_property(GLOBAL APPEND PROPERTY HALCYON_${kind} $<TARGET_OBJECTS:${name}_${kind}>)
        endif()
    endforeach()
    if(tests)
        file(RELATIVE_PATH folder ${CMAKE_SOURCE_DIR} ${CMAKE_CURRENT_SOURCE_DIR})
        halcyon_test(${name} halcyon_tests ${folder} --gtest_brief=1)
        if(ARG_COST)
            set_tests_properties(${name} PROPERTIES COST ${ARG_COST})
        endif()
    endif()
endfunction()

# halcyon_program(NAME SOURCES files... LIBS libraries...)
#
# Links our libraries whole: classes register themselves from their own .cpp files, which nothing else names.
function(halcyon_program name)
    cmake_parse_arguments(ARG "" "" "SOURCES;LIBS" ${ARGN})
    add_executable(${name} ${ARG_SOURCES})
    target_link_libraries(${name} PRIVATE ${ARG_LIBS})
    get_property(libraries GLOBAL PROPERTY HALCYON_LIBRARIES)
    foreach(library ${libraries})
        set_property(TARGET ${name} PROPERTY LINK_LIBRARY_OVERRIDE_${library} WHOLE_ARCHIVE)
    endforeach()
endfunction()
