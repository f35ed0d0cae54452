# An update as it reaches a player: published from changed sources, installed in the player's folder, seen in the game.
file(REMOVE_RECURSE content server player)
file(COPY ${SOURCE}/content DESTINATION .)
set(texts content/templates/win_prefabs/WinSettings.txt)
file(READ ${texts} text)
string(REGEX REPLACE "GAME_VERSION = [^\n]*" "GAME_VERSION = A new garden" text "${text}")
file(WRITE ${texts} "${text}")

set(mustWork COMMAND_ERROR_IS_FATAL ANY)
execute_process(COMMAND ${BUILD}/content_builder content ${BUILD}/types.json --publish server ${mustWork})
file(GLOB version server/*.version)
file(READ ${version} number)
file(GLOB packs server/res/*)
file(COPY ${packs} server/${number}/__info.json DESTINATION player/assetpack)
file(COPY_FILE ${version} player/assetpack/resources.ver)

file(WRITE update.steps "until merge_game\ntap btnSettings\nwait 0.5\ntext gameVersion A new garden\n")
execute_process(COMMAND ${BUILD}/pondra --offscreen --data player --settings ${SOURCE}/tests/play/settings.json
                        --steps update.steps ${mustWork})
