# Content that the build makes from a recipe. It is packed like the files that people write.
set(HALCYON_MADE ${CMAKE_BINARY_DIR}/made)

# halcyon_make(PATH [FROM file] [DEPENDS files or programs...] COMMAND words...)
#
# One file, made again only when what it comes from has changed. PATH begins with "content/" or "builtin/". In the
# command, <IN> stands for the FROM file and <OUT> for the file to write.
function(halcyon_make path)
    cmake_parse_arguments(PARSE_ARGV 1 ARG "" "FROM" "DEPENDS;COMMAND")
    set(output ${HALCYON_MADE}/${path})
    string(REPLACE "<IN>" "${ARG_FROM}" command "${ARG_COMMAND}")
    string(REPLACE "<OUT>" "${output}" command "${command}")
    add_custom_command(OUTPUT ${output} COMMAND ${command} DEPENDS ${ARG_FROM} ${ARG_DEPENDS}
        COMMENT "Making ${path}" VERBATIM)
    set_property(GLOBAL APPEND PROPERTY HALCYON_MADE_FILES ${output})
endfunction()

# halcyon_make_each(FOLDER FROM_EXTENSION TO_EXTENSION [DEPENDS ...] COMMAND words...)
#
# The same for every file of one kind below a folder: FOLDER/content/A/B.svg becomes content/A/B.png.
function(halcyon_make_each folder from to)
    file(GLOB_RECURSE recipes CONFIGURE_DEPENDS RELATIVE ${folder} ${folder}/*${from})
    foreach(recipe ${recipes})
        string(REGEX REPLACE "${from}$" "${to}" path ${recipe})
        halcyon_make(${path} FROM ${folder}/${recipe} ${ARGN})
    endforeach()
endfunction()

# Answers with all files named so far, and deletes those whose recipe has gone: they must not be packed.
function(halcyon_collect_made result)
    get_property(made GLOBAL PROPERTY HALCYON_MADE_FILES)
    file(GLOB_RECURSE stale ${HALCYON_MADE}/*)
    list(REMOVE_ITEM stale ${made})
    if(stale)
        file(REMOVE ${stale})
    endif()
    set(${result} ${made} PARENT_SCOPE)
endfunction()
