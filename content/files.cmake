# What lies in files/ ships as it is.
file(GLOB_RECURSE names CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR}/files files/*)
foreach(name IN LISTS names)
    add_custom_command(OUTPUT ${CONTENT_FOLDER}/${name}
        COMMAND ${CMAKE_COMMAND} -E copy ${CMAKE_CURRENT_SOURCE_DIR}/files/${name} ${CONTENT_FOLDER}/${name}
        DEPENDS files/${name})
    list(APPEND content_files ${CONTENT_FOLDER}/${name})
endforeach()
