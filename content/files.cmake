# What lies in files/ ships as it is, but for the lists: there ships what they make.
file(GLOB_RECURSE names CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR}/files files/*)
foreach(name IN LISTS names)
    if(name MATCHES ${lists_of_assets})
        set(stamp ${CMAKE_CURRENT_BINARY_DIR}/file-lists/${name})
        make_assets(files ${name} ${CONTENT_FOLDER} ${stamp})
        list(APPEND content_files ${stamp})
        continue()
    endif()
    add_custom_command(OUTPUT ${CONTENT_FOLDER}/${name}
        COMMAND ${CMAKE_COMMAND} -E copy ${CMAKE_CURRENT_SOURCE_DIR}/files/${name} ${CONTENT_FOLDER}/${name}
        DEPENDS files/${name}
        VERBATIM)
    list(APPEND content_files ${CONTENT_FOLDER}/${name})
endforeach()
