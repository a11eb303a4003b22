set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR}/bin)

add_compile_options(
    -Wall -Wextra -Werror
    -Wno-missing-field-initializers  # leaving members out is what designated initialisers are for
    -Wno-restrict                    # g++ 12 sees overlaps in std::string's operator+ that aren't there
    -ffp-contract=off                # geometry gives the same bits on every processor
)

# Thin archives: the libraries are only ever linked here, so copying their objects is wasted time.
set(CMAKE_CXX_ARCHIVE_CREATE "<CMAKE_AR> qcT <TARGET> <OBJECTS>")
set(CMAKE_CXX_ARCHIVE_APPEND "<CMAKE_AR> qT <TARGET> <OBJECTS>")

find_program(CCACHE ccache)
if(CCACHE)
    # Relative paths let checkouts in different folders share results; the sloppiness admits precompiled headers,
    # and the inode cache spares hashing their 100 MB for every file.
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1
        CCACHE_INODECACHE=1 CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
endif()

find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

# What nearly every file includes. Only other people's headers: ours change too often.
set(COMMON_HEADERS
    <algorithm> <array> <atomic> <charconv> <chrono> <cmath> <condition_variable> <coroutine> <cstdint> <deque>
    <filesystem> <functional> <list> <map> <memory> <mutex> <optional> <set> <span> <stdexcept> <string>
    <string_view> <thread> <unordered_map> <unordered_set> <variant> <vector>
    <boost/mp11.hpp> <boost/unordered/unordered_flat_map.hpp> <fmt/format.h>
)

# Sources are found, not listed, so that adding a file touches no other.
function(find_sources variable folder)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
    set(${variable} ${sources} PARENT_SCOPE)
endfunction()

function(find_folders variable)
    file(GLOB entries CONFIGURE_DEPENDS LIST_DIRECTORIES true RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} *)
    list(FILTER entries EXCLUDE REGEX "\\.")
    set(${variable} ${entries} PARENT_SCOPE)
endfunction()
