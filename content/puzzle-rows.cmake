# The puzzle's wide tables. tools/pack-rows/main.cpp tells their notation.
file(GLOB sources CONFIGURE_DEPENDS puzzle/*.rows)
foreach(source IN LISTS sources)
    cmake_path(GET source STEM key)
    set(table ${CONTENT_FOLDER}/Tables/0/${key}_0.json)
    add_custom_command(OUTPUT ${table} COMMAND pack-rows ${source} ${table} DEPENDS pack-rows ${source}
        VERBATIM)
    list(APPEND packed_files ${table})
endforeach()
