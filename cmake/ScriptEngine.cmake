# The script engine: Debian's source package, as script-engine.patch changes it. prepare.sh fetches the archive.
set(SCRIPT_ENGINE_ARCHIVE /usr/src/angelscript_2.35.1+ds.orig.tar.xz)
set(engine_patch ${PROJECT_SOURCE_DIR}/cmake/script-engine.patch)
set(engine_folder ${PROJECT_BINARY_DIR}/script-engine)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${engine_patch})

if(${engine_patch} IS_NEWER_THAN ${engine_folder}/unpacked)
    if(NOT EXISTS ${SCRIPT_ENGINE_ARCHIVE})
        message(FATAL_ERROR "${SCRIPT_ENGINE_ARCHIVE} is missing. ./run fetches it.")
    endif()
    file(REMOVE_RECURSE ${engine_folder})
    file(ARCHIVE_EXTRACT INPUT ${SCRIPT_ENGINE_ARCHIVE} DESTINATION ${engine_folder}
        PATTERNS */angelscript/include/* */angelscript/source/* */scriptarray/* */scriptmath/*)
    # Half of its files have Windows' ends of lines, which editors and git wouldn't leave alone in the patch.
    execute_process(
        COMMAND sh -ec "find sdk -type f -exec sed -i 's/\\r$//' {} +
            mv sdk original
            cp -r original changed
            patch --silent --no-backup-if-mismatch --strip 1 --directory changed
            touch unpacked"
        INPUT_FILE ${engine_patch} WORKING_DIRECTORY ${engine_folder} COMMAND_ERROR_IS_FATAL ANY)
endif()

set(engine_folder ${engine_folder}/changed)
file(GLOB_RECURSE sources ${engine_folder}/*.cpp)
if(CMAKE_SYSTEM_PROCESSOR STREQUAL aarch64)
    set(calls ${engine_folder}/angelscript/source/as_callfunc_arm64_gcc.S)
    set_source_files_properties(${calls} PROPERTIES LANGUAGE CXX)
    list(APPEND sources ${calls})
endif()
add_library(script-engine STATIC ${sources})
target_include_directories(script-engine SYSTEM PUBLIC
    ${engine_folder}/angelscript/include ${engine_folder}/angelscript/source ${engine_folder}/add_on)
# Always fast, and always with its own assertions, since its compiler ends at them where it can't go on.
target_compile_options(script-engine PRIVATE
    -O2 -UNDEBUG -fno-strict-aliasing -fno-sanitize=undefined,float-cast-overflow -w)
# It lets its garbage collector read lengths and flags while other threads change them. So the thread sanitizer watches
# only its counts of holders, by which objects pass from thread to thread.
list(FILTER sources EXCLUDE REGEX as_atomic)
set_source_files_properties(${sources} PROPERTIES COMPILE_OPTIONS -fno-sanitize=thread)
# Its calls of native functions move the stack by hand, and tell the way back for exceptions only as it is without
# sanitizers.
set_source_files_properties(${engine_folder}/angelscript/source/as_callfunc_x64_gcc.cpp
    PROPERTIES COMPILE_OPTIONS -fno-sanitize=all)
