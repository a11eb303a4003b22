set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
if(NOT GAME_BATCHES)  # each file has a command of its own here, and editors look for it in the project's folder
    file(CREATE_LINK ${PROJECT_BINARY_DIR}/compile_commands.json ${PROJECT_SOURCE_DIR}/compile_commands.json SYMBOLIC)
endif()
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR}/bin)

add_compile_options(
    -Wall -Wextra -Werror
    -Wno-missing-field-initializers        # leaving members out is what designated initialisers are for
    -Wno-potentially-evaluated-expression  # typeid(*ref) is meant to go through the Ref
    -ffp-contract=off                      # geometry gives the same bits on every processor
)

# Thin archives: the libraries are only ever linked here, so copying their objects is wasted time.
set(CMAKE_CXX_ARCHIVE_CREATE "<CMAKE_AR> qcT <TARGET> <OBJECTS>")
set(CMAKE_CXX_ARCHIVE_APPEND "<CMAKE_AR> qT <TARGET> <OBJECTS>")

find_program(CCACHE ccache)
if(CCACHE)
    # The sloppiness admits precompiled headers, and the inode cache spares hashing them anew for every file. They name
    # their sources by absolute path, so checkouts in different folders must not share results.
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_DEPEND=1 CCACHE_INODECACHE=1
        CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
    add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
endif()

find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold -Wl,--thread-count=2)  # more threads mostly wait for each other
endif()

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
