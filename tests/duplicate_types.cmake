# Finds types that are defined twice under the same full name. Neither compiler nor linker reports them, and the program
# then mixes their members. Relies on formatted sources: namespaces and their types begin at the start of a line.
cmake_minimum_required(VERSION 3.25)
get_filename_component(root ${CMAKE_CURRENT_LIST_DIR}/.. ABSOLUTE)
set(duplicates "")
file(GLOB_RECURSE files RELATIVE ${root} ${root}/platform/*.h ${root}/platform/*.cpp ${root}/engine/*.h ${root}/engine/*.cpp
     ${root}/game/*.h ${root}/game/*.cpp ${root}/tools/*.h ${root}/tools/*.cpp ${root}/tests/*.h ${root}/tests/*.cpp)
foreach(file ${files})
    file(READ ${root}/${file} text)
    string(REGEX REPLACE "\nnamespace [^\n]*{\n[^\n]+;\n}" "" text "${text}")  # a single declaration
    string(REGEX MATCHALL "\n(namespace [^\n]*{|}  // namespace|(class|struct|union|enum|enum class) [A-Za-z0-9_]+( final)?( :| {))"
        lines "${text}")
    set(scopes "")
    foreach(line ${lines})
        if(line MATCHES "^\nnamespace ([A-Za-z0-9_:]*)")
            list(APPEND scopes "${CMAKE_MATCH_1}::")
        elseif(line MATCHES "^\n}")
            list(POP_BACK scopes)
        elseif(NOT "::" IN_LIST scopes)  # no unnamed namespace, whose types belong to the file alone
            string(REGEX MATCH "([A-Za-z0-9_]+)( final)?( :| {)$" line "${line}")
            string(JOIN "" type ${scopes} ${CMAKE_MATCH_1})
            if(DEFINED "file_of_${type}")
                string(APPEND duplicates "\n  ${type}: ${file_of_${type}} and ${file}")
            endif()
            set("file_of_${type}" ${file})
        endif()
    endforeach()
endforeach()
if(duplicates)
    message(FATAL_ERROR "These types are defined twice. Rename one, or put it into an unnamed namespace:${duplicates}")
endif()
