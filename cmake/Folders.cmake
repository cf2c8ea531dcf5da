find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
find_package(PkgConfig REQUIRED)

add_library(halcyon_test_main OBJECT ${CMAKE_SOURCE_DIR}/engine/core/tests/main.cpp)
target_link_libraries(halcyon_test_main PUBLIC halcyon_flags GTest::gtest)

# halcyon_test(NAME COMMAND...)
#
# One that stalls fails. The tests run side by side, so software drawing gets no threads of its own.
function(halcyon_test name)
    add_test(NAME ${name} COMMAND ${ARGN})
    set_tests_properties(${name} PROPERTIES TIMEOUT 600 ENVIRONMENT LP_NUM_THREADS=0)
endfunction()

# halcyon_library(NAME [LIBS public...] [PRIVATE libraries behind its .cpp files...])
#
# The library of one top folder: every .cpp below it. Files in tests/ become the program NAME_tests, files in
# bench/ join the program halcyon_bench. New files are found by themselves.
function(halcyon_library name)
    cmake_parse_arguments(ARG "" "" "LIBS;PRIVATE" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp)
    set(tests ${sources})
    set(benches ${sources})
    list(FILTER sources EXCLUDE REGEX "/(tests|bench)/|/main.cpp$")
    list(FILTER tests INCLUDE REGEX "/tests/")
    list(FILTER tests EXCLUDE REGEX "/main.cpp$")
    list(FILTER benches INCLUDE REGEX "/bench/")

    add_library(${name} STATIC ${sources})
    target_link_libraries(${name} PUBLIC halcyon_flags ${ARG_LIBS} PRIVATE ${ARG_PRIVATE})
    set_property(GLOBAL APPEND PROPERTY HALCYON_LIBRARIES ${name})
    if(benches)
        add_library(${name}_bench OBJECT EXCLUDE_FROM_ALL ${benches})
        target_link_libraries(${name}_bench PRIVATE ${name} ${ARG_PRIVATE} benchmark::benchmark)
        set_property(GLOBAL APPEND PROPERTY HALCYON_BENCHES ${name}_bench)
    endif()

    if(tests)
        halcyon_program(${name}_tests SOURCES ${tests} LIBS ${name} ${ARG_PRIVATE} halcyon_test_main)
        halcyon_test(${name} ${name}_tests --gtest_brief=1)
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
