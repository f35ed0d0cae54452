#include "game/cloud_save/cloud_helper.h"
#include "game/cloud_save/database_patcher.h"
#include "platform/types/describe.h"

void DescribeCloudSave() {
    Game::CloudHelper::Describe();
    Class<Game::DbFilePatcher> patcher("Game.DbFilePatcher");
    patcher.constructor<>();
    patcher.method("Execute", +[](Game::DbFilePatcher&) { Game::DbFilePatcher::Execute(); });
}
