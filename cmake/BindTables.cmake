# A linker takes from a library only what somebody calls, so tables can't enter themselves. This writes the function
# that calls BindFooTables of each src/config/tables/**/FooTables.cpp, and gives the path of its file.
function(write_table_bindings variable)
    file(GLOB_RECURSE files CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/src/config/tables/*Tables.cpp)
    foreach(file IN LISTS files)
        get_filename_component(name ${file} NAME_WE)
        string(APPEND declarations "void Bind${name}(TableRegistry&);\n")
        string(APPEND calls "    Bind${name}(tables);\n")
    endforeach()
    set(result ${CMAKE_CURRENT_BINARY_DIR}/BindAllTables.cpp)
    file(CONFIGURE OUTPUT ${result} CONTENT
        "namespace game {\nclass TableRegistry;\n${declarations}void BindAllTables(TableRegistry& tables) {\n${calls}}\n}\n")
    set(${variable} ${result} PARENT_SCOPE)
endfunction()
