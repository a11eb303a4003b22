# The table files and the locale files.
function(pack_tables kind source result)
    write_names(names ${result} ${ARGN})
    add_custom_command(OUTPUT ${CONTENT_FOLDER}/Config/Common/${result}
        COMMAND pack tables ${kind} ${CMAKE_CURRENT_SOURCE_DIR}/${source} ${CONTENT_FOLDER}/Config/Common/${result}
        DEPENDS pack ${ARGN} ${names}
        VERBATIM)
    set(packed_files ${packed_files} ${CONTENT_FOLDER}/Config/Common/${result} PARENT_SCOPE)
endfunction()

file(GLOB sources CONFIGURE_DEPENDS tables/*.table)
pack_tables(tables1 tables Meta1.bytes ${sources})
pack_tables(tables2 tables Meta2.bytes ${sources})
pack_tables(tables3 tables Meta.bytes ${sources})

file(GLOB languages CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR}/locale locale/*)
foreach(language IN LISTS languages)
    file(GLOB sources CONFIGURE_DEPENDS locale/${language}/*.txt locale/English/*.txt)  # which it is checked against
    pack_tables(locale locale/${language} Locale_${language}.bytes ${sources})
endforeach()
