# The bundles, with the asset list and the resource list. They are packed from a copy of bundles/ in which each list
# has given way to what it makes.
file(GLOB_RECURSE sources CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR}/bundles bundles/*)
set(copy ${CMAKE_CURRENT_BINARY_DIR}/bundle-sources)
write_names(needs bundles ${sources})
set(replace_lists "")
foreach(name IN LISTS sources)
    list(APPEND needs ${CMAKE_CURRENT_SOURCE_DIR}/bundles/${name})
    if(name MATCHES ${lists_of_assets})
        set(stamp ${CMAKE_CURRENT_BINARY_DIR}/bundle-lists/${name})
        make_assets(bundles ${name} ${stamp}.made ${stamp})
        list(APPEND needs ${stamp})
        list(APPEND replace_lists
            COMMAND ${CMAKE_COMMAND} -E rm ${copy}/${name}
            COMMAND ${CMAKE_COMMAND} -E copy_directory ${stamp}.made ${copy})
    endif()
endforeach()

# The world map's scenery, from a seed. Its tool is relinked with every change to the game, which alone is no reason to
# make the files again.
set(scenery_seed 2257)
set(scenery ${CMAKE_CURRENT_BINARY_DIR}/scenery)
add_custom_command(OUTPUT ${scenery}.stamp
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${scenery}
    COMMAND pack scenery ${scenery_seed} ${scenery}
    COMMAND ${CMAKE_COMMAND} -E touch ${scenery}.stamp
    DEPENDS ${PROJECT_SOURCE_DIR}/tools/pack/Scenery.cpp
            ${PROJECT_SOURCE_DIR}/src/map/framework/scenery/MapWorldTool.cpp
            ${PROJECT_SOURCE_DIR}/src/map/framework/scenery/SceneryRecords.cpp
    VERBATIM)

set(lists ${CONTENT_FOLDER}/Config/Common/AssetList.bytes ${CONTENT_FOLDER}/Config/Common/ResList.json)
add_custom_command(OUTPUT ${lists}
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${copy}
    COMMAND ${CMAKE_COMMAND} -E copy_directory ${CMAKE_CURRENT_SOURCE_DIR}/bundles ${scenery} ${copy}
    ${replace_lists}
    COMMAND pack bundles ${copy} ${CONTENT_FOLDER}
    DEPENDS pack ${needs} ${scenery}.stamp
    VERBATIM)
list(APPEND packed_files ${lists})
