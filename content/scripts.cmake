# The script package: all of scripts/ in one zip.
file(GLOB_RECURSE names CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR}/scripts scripts/*.as)
list(TRANSFORM names PREPEND ${CMAKE_CURRENT_SOURCE_DIR}/scripts/ OUTPUT_VARIABLE sources)
add_custom_command(OUTPUT ${CONTENT_FOLDER}/scripts.zip
    COMMAND ${CMAKE_COMMAND} -E make_directory ${CONTENT_FOLDER}
    COMMAND ${CMAKE_COMMAND} -E tar cf ${CONTENT_FOLDER}/scripts.zip --format=zip ${names}
    WORKING_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR}/scripts
    DEPENDS ${sources})
list(APPEND content_files ${CONTENT_FOLDER}/scripts.zip)
