include(${CMAKE_CURRENT_LIST_DIR}/Folders.cmake)

# Writes the two functions of src/scripting/Subsystems.h, so that a subsystem joins by its place in Folders.cmake and
# its files, and gives the path of their file. The launch stands above the scripts' binding, and lists its types itself.
function(write_subsystem_bindings variable)
    find_folders(without_place)
    list(REMOVE_ITEM without_place ${FOLDER_ORDER})
    if(without_place)
        message(FATAL_ERROR "cmake/Folders.cmake has no place for these folders of src: ${without_place}")
    endif()

    set(subsystems ${FOLDER_ORDER})
    list(REMOVE_ITEM subsystems engine scripting boot)
    foreach(folder IN LISTS subsystems)
        string(SUBSTRING ${folder} 0 1 initial)
        string(SUBSTRING ${folder} 1 -1 rest)
        string(TOUPPER ${initial} initial)
        set(name ${initial}${rest})
        if(EXISTS ${PROJECT_SOURCE_DIR}/src/${folder}/${name}Types.cpp)
            string(APPEND declarations "void Add${name}Types();\n")
            string(APPEND types "    Add${name}Types();\n")
        endif()
        if(EXISTS ${PROJECT_SOURCE_DIR}/src/scripting/adapters/${name}Adapters.cpp)
            string(APPEND declarations "void Add${name}Adapters(engine::Domain&);\n")
            string(APPEND adapters "    Add${name}Adapters(domain);\n")
        endif()
    endforeach()
    set(result ${CMAKE_CURRENT_BINARY_DIR}/Subsystems.cpp)
    file(CONFIGURE OUTPUT ${result} CONTENT [[
#include "scripting/Subsystems.h"
namespace game {
@declarations@void AddSubsystemTypes() {
@types@}
void AddSubsystemAdapters(engine::Domain& domain) {
@adapters@}
}
]] @ONLY)
    set(${variable} ${result} PARENT_SCOPE)
endfunction()
