# The bundles, with the asset list and the resource list.
file(GLOB_RECURSE sources CONFIGURE_DEPENDS bundles/*)
set(lists ${CONTENT_FOLDER}/Config/Common/AssetList.bytes ${CONTENT_FOLDER}/Config/Common/ResList.json)
add_custom_command(OUTPUT ${lists}
    COMMAND pack-bundles ${CMAKE_CURRENT_SOURCE_DIR}/bundles ${CONTENT_FOLDER}
    DEPENDS pack-bundles ${sources})
list(APPEND packed_files ${lists})
