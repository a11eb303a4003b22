# The protected package: all of package/, enciphered under the test key.
file(GLOB_RECURSE sources CONFIGURE_DEPENDS package/*)
write_names(names package ${sources})
add_custom_command(OUTPUT ${CONTENT_FOLDER}/Package.bytes
    COMMAND pack package files/deployment.json package ${CONTENT_FOLDER}/Package.bytes
    WORKING_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR}
    DEPENDS pack files/deployment.json ${sources} ${names}
    VERBATIM)
list(APPEND packed_files ${CONTENT_FOLDER}/Package.bytes)
