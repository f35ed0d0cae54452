#include "game/cloud_save/cloud_helper.h"
#include "game/cloud_save/database_patcher.h"
#include "platform/types/describe.h"

void DescribeCloudSave() {
    Class<Game::ICloudHelper> helper("Game.ICloudHelper");
    helper.method("ScheduleUploadProgress", &Game::ICloudHelper::ScheduleUploadProgress);
    helper.method("SyncProgress", &Game::ICloudHelper::SyncProgress);
    helper.method("SignOut", &Game::ICloudHelper::SignOut);
    helper.property("HasSyncFeature", &Game::ICloudHelper::HasSyncFeature);
    helper.property("HasLogin", &Game::ICloudHelper::HasLogin);
    Class<Game::CloudHelper> made("Game.CloudHelper");
    made.bases<Game::ICloudHelper>();
    made.constructor<>();

    Class<Game::DbFilePatcher> patcher("Game.DbFilePatcher");
    patcher.constructor<>();
    patcher.method("Execute", +[](Game::DbFilePatcher&) { Game::DbFilePatcher::Execute(); });
}
