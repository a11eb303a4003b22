# Most of a file's compile time goes to its headers. So the common ones are precompiled, and the files of a folder are
# compiled together.
option(GAME_BATCHES "Compile the files of a folder in batches" ON)

set(COMMON_HEADERS
    <algorithm> <array> <atomic> <charconv> <chrono> <cmath> <condition_variable> <coroutine> <cstdint> <deque>
    <filesystem> <functional> <list> <map> <memory> <mutex> <optional> <set> <span> <stdexcept> <string>
    <string_view> <thread> <unordered_map> <unordered_set> <variant> <vector>
    <boost/mp11.hpp> <boost/unordered/unordered_flat_map.hpp> <fmt/format.h>
    <engine/core/Event.h> <engine/core/Log.h> <engine/core/types/TypeOf.h> <engine/core/Value.h>
    <engine/scene/Component.h> <engine/scene/SceneObject.h> <engine/scene/Transform.h> <engine/scene/World.h>
)

# Batches are small, so that one edit stays cheap. Names that are local to a file must differ within a folder,
# and those of tests within a top folder.
function(compile_in_batches target)
    if(NOT GAME_BATCHES)
        return()
    endif()
    set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
    get_target_property(sources ${target} SOURCES)
    list(FILTER sources EXCLUDE REGEX "Types\\.cpp$")  # a list of described types is a long compile by itself
    foreach(source IN LISTS sources)
        cmake_path(GET source PARENT_PATH folder)
        cmake_path(RELATIVE_PATH folder BASE_DIRECTORY ${PROJECT_SOURCE_DIR})
        string(REGEX REPLACE "^(tests/[^/]+)/.*" "\\1" folder ${folder})  # most folders of tests have a single file
        string(MAKE_C_IDENTIFIER ${folder} folder)
        list(LENGTH in_${folder} count)
        list(APPEND in_${folder} ${source})
        math(EXPR batch "${count} / 8")
        set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${folder}_${batch})
    endforeach()
endfunction()
