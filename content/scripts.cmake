# The script package: all of scripts/ in one zip.
file(GLOB_RECURSE names CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR}/scripts scripts/*.as)
list(TRANSFORM names PREPEND ${CMAKE_CURRENT_SOURCE_DIR}/scripts/ OUTPUT_VARIABLE sources)
add_custom_command(OUTPUT ${CONTENT_FOLDER}/scripts.zip
    COMMAND ${CMAKE_COMMAND} -E make_directory ${CONTENT_FOLDER}
    COMMAND ${CMAKE_COMMAND} -E tar cf ${CONTENT_FOLDER}/scripts.zip --format=zip ${names}
    WORKING_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR}/scripts
    DEPENDS ${sources}
    VERBATIM)
list(APPEND content_files ${CONTENT_FOLDER}/scripts.zip)

# The same as it ships, signed. The key here is for tests and local play: a publisher keeps his own elsewhere.
set(SCRIPT_SIGNING_KEY ${CMAKE_CURRENT_SOURCE_DIR}/signing-key.txt CACHE FILEPATH "The private key for script packages")
function(sign_scripts version package)
    add_custom_command(OUTPUT ${package}
        COMMAND pack scripts ${SCRIPT_SIGNING_KEY} ${version} ${CONTENT_FOLDER}/scripts.zip ${package}
        DEPENDS pack ${SCRIPT_SIGNING_KEY} ${CONTENT_FOLDER}/scripts.zip
        VERBATIM)
endfunction()
sign_scripts(1 ${CONTENT_FOLDER}/HotFixProjectDll.bytes)
list(APPEND packed_files ${CONTENT_FOLDER}/HotFixProjectDll.bytes)
