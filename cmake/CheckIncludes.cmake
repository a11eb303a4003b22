# Fails on each include that points up the order of the top folders of src, or out of src, and names it.
#   cmake -D SOURCES=$PWD/src -P cmake/CheckIncludes.cmake
cmake_minimum_required(VERSION 3.25)

include(${CMAKE_CURRENT_LIST_DIR}/Folders.cmake)

# Where an include of the project may lead, apart from src.
file(GLOB outside RELATIVE ${SOURCES}/.. ${SOURCES}/../tools/* ${SOURCES}/../tests/*)
list(TRANSFORM outside REPLACE ".*/" "")

function(check file)
    string(REGEX MATCH "^[^/]+" folder ${file})
    list(FIND FOLDER_ORDER ${folder} rank)
    if(rank EQUAL -1)
        message(SEND_ERROR "src/${file} lies in no folder of the order")
        return()
    endif()

    file(STRINGS ${SOURCES}/${file} lines REGEX "^[ \t]*#[ \t]*include")
    foreach(line IN LISTS lines)
        if(NOT line MATCHES "([<\"])(([^/>\"]+)/[^>\"]*)")
            continue()
        endif()
        set(mark ${CMAKE_MATCH_1})
        set(included ${CMAKE_MATCH_2})
        set(top ${CMAKE_MATCH_3})
        list(FIND FOLDER_ORDER ${top} included_rank)
        if(included_rank GREATER rank)
            message(SEND_ERROR "src/${file} includes ${included}: ${top} stands above ${folder}")
        elseif(included MATCHES "\\.\\./" OR (included_rank EQUAL -1 AND (mark STREQUAL "\"" OR top IN_LIST outside)))
            message(SEND_ERROR "src/${file} includes ${included}, which is no path from the top of src")
        endif()
    endforeach()
endfunction()

file(GLOB_RECURSE files RELATIVE ${SOURCES} ${SOURCES}/*.h ${SOURCES}/*.cpp)
if(NOT files)
    message(FATAL_ERROR "No sources in '${SOURCES}'")
endif()
foreach(file IN LISTS files)
    check(${file})
endforeach()
