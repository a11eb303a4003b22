# The puzzle's level files.
file(GLOB sources CONFIGURE_DEPENDS puzzle/levels/*.level)
list(TRANSFORM sources REPLACE ".*/(.*)\\.level$" "${CONTENT_FOLDER}/Level/\\1.json" OUTPUT_VARIABLE levels)
set(elements ${CONTENT_FOLDER}/Tables/0/m3_element_0.json)
add_custom_command(OUTPUT ${levels}
    COMMAND pack levels ${elements} ${CONTENT_FOLDER}/Level ${sources}
    DEPENDS pack ${elements} ${sources}
    VERBATIM)
list(APPEND packed_files ${levels})
