# The modules in order: a module may include itself and the ones before it in this list.
set(modules
    platform/base platform/files platform/digests platform/preferences platform/types platform/outside platform/http platform/input
    platform/sqlite platform/audio platform/zip platform/content platform/objects platform/lua platform/render platform/video
    platform/text platform/ui platform/effects platform/system_ui platform/kits platform/app
    engine/core engine/logging engine/texts engine/database engine/scripting engine/time engine/resources engine/effects
    engine/scenes engine/ui engine/services engine/support engine/updates engine/application engine/extras
    game/settings game/economy game/analytics game/merge_board/items game/merge_board/rules game/merge_board/view
    game/rewards game/ads game/hud game/decor game/orders game/tasks game/tutorial game/cloud_save game/links game/shop
    game/bots game/events game/tournaments game/merge_screen game/mining/rules game/mining/view game/mining/screen game/mining/event
    game/windows game/main_screen game/startup tools tests)
get_filename_component(root ${CMAKE_CURRENT_LIST_DIR}/.. ABSOLUTE)
set(broken "")
file(GLOB_RECURSE files RELATIVE ${root} ${root}/platform/*.h ${root}/platform/*.cpp ${root}/engine/*.h
     ${root}/engine/*.cpp ${root}/game/*.h ${root}/game/*.cpp)
function(find_module path result)
    set(index 0)
    foreach(module ${modules})
        string(FIND "${path}" "${module}/" at)
        if(at EQUAL 0)
            set(${result} ${index} PARENT_SCOPE)
            return()
        endif()
        math(EXPR index "${index}+1")
    endforeach()
    message(FATAL_ERROR "${path} belongs to no module in tests/borders.cmake: add its folder to the list")
endfunction()
foreach(file ${files})
    find_module(${file} own)
    file(STRINGS ${root}/${file} lines REGEX "^#include \"(platform|engine|game|tools|tests)/")
    foreach(line ${lines})
        string(REGEX REPLACE "^#include \"([^\"]+)\".*" "\\1" used "${line}")
        find_module(${used} other)
        if(other GREATER own)
            string(APPEND broken "\n  ${file}: ${used}")
        endif()
    endforeach()
    # Only platform/ calls the operating system, so that the rest needn't change for another one.
    if(NOT file MATCHES "^platform/")
        file(STRINGS ${root}/${file} lines REGEX "^#include <.*\\.h>")
        list(FILTER lines EXCLUDE REGEX "<(fmt/format|sqlite3)\\.h>")
        foreach(line ${lines})
            string(APPEND broken "\n  ${file}: ${line}")
        endforeach()
    endif()
endforeach()
if(broken)
    message(FATAL_ERROR "These files include a header of a later module in tests/borders.cmake, or of the system:${broken}")
endif()

# Headers of platform/ declare everything in its namespace, except for types of libraries: struct sqlite3;
list(FILTER files INCLUDE REGEX "^platform/.*\\.h$")
list(REMOVE_ITEM files platform/base/namespace.h)
foreach(file ${files})
    file(READ ${root}/${file} text)
    string(REGEX REPLACE "\nnamespace pond.*\n}  // namespace pond[^\n]*" "" text "${text}")
    string(REGEX REPLACE "\n(struct|union|static_assert)[^\n{]*;" "" text "${text}")
    if(text MATCHES "\n([A-Za-z][^\n]*)")
        string(APPEND broken "\n  ${file}: ${CMAKE_MATCH_1}")
    endif()
endforeach()
if(broken)
    message(FATAL_ERROR "These headers declare something outside the namespace pond:${broken}")
endif()
