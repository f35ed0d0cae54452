# Tests an update as it reaches a player: published from changed sources, loaded from the backend, visible in the game.
file(REMOVE_RECURSE content server player)
file(COPY ${SOURCE}/content DESTINATION .)
set(texts content/templates/win_prefabs/WinSettings.txt)
file(READ ${texts} text)
string(REGEX REPLACE "GAME_VERSION = [^\n]*" "GAME_VERSION = A new garden" text "${text}")
file(WRITE ${texts} "${text}")

set(mustWork COMMAND_ERROR_IS_FATAL ANY)
execute_process(COMMAND ${BUILD}/content_builder content ${BUILD}/types.json --publish server ${mustWork})
file(WRITE settings.json [[{
    "seed": 1, "clock": "2024-05-01T09:00:00Z", "zone": "UTC", "device": { "development": true },
    "hosts": { "content": "peer://content" },
    "answers": { "peer.Content": "server", "peer.CutAfter": [1000, 30000, null], "peer.GET /res/": [{ "after": 1 }, null] }
}]])
file(WRITE update.steps [[
until lsBar
shot update.png
kill
until merge_game
tap btnSettings
wait 0.5
text gameVersion A new garden
]])
execute_process(COMMAND ${BUILD}/pondra --offscreen --data player --settings settings.json --steps update.steps ${mustWork})

# Content isn't published if it has a mistake that only the game notices, or would ruin players' progress.
set(story content/scripts/merge_game/story.lua)
file(READ ${story} text)
function(refuse from to reason)
    string(REPLACE "${from}" "${to}" changed "${text}")
    file(WRITE ${story} "${changed}")
    execute_process(COMMAND ${BUILD}/content_builder content ${BUILD}/types.json --publish server
        RESULT_VARIABLE result ERROR_VARIABLE mistakes)
    file(GLOB versions RELATIVE ${CMAKE_CURRENT_BINARY_DIR}/server server/*/__info.json)
    if(result EQUAL 0 OR NOT mistakes MATCHES "${reason}" OR NOT versions STREQUAL "0.1.0.1/__info.json")
        message(FATAL_ERROR "published ${versions}: ${mistakes}")
    endif()
endfunction()
refuse("aa2, ab2," "aa2, az2," "unknown item az2")
refuse("aa2, ab2," "aa2, aa3, ab2," "day 1 of the story had 18 orders and now has 19")
