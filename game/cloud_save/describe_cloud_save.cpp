#include "game/cloud_save/cloud_helper.h"
#include "game/cloud_save/database_patcher.h"
#include "platform/types/describe.h"

void DescribeCloudSave() {
    Class<Game::ICloudHelper> helper("Game.ICloudHelper");
    helper.method("ScheduleUploadProgress", &Game::ICloudHelper::ScheduleUploadProgress);
    helper.method("RemoveAllAssets", &Game::ICloudHelper::RemoveAllAssets);
    helper.method("SyncProgress", &Game::ICloudHelper::SyncProgress).optional();
    helper.property("HasSyncFeature", &Game::ICloudHelper::HasSyncFeature);
    helper.property("HasFacebook", &Game::ICloudHelper::HasFacebook);
    helper.property("HasSignInWithApple", &Game::ICloudHelper::HasSignInWithApple);
    helper.property("HasSignInWithGoogle", &Game::ICloudHelper::HasSignInWithGoogle);
    helper.property("HasLoginWithAmazon", &Game::ICloudHelper::HasLoginWithAmazon);
    helper.property("HasLogin", &Game::ICloudHelper::HasLogin);
    helper.property("HasFacebookLogin", &Game::ICloudHelper::HasFacebookLogin);
    helper.property("HasSighInWithAppleLogin", &Game::ICloudHelper::HasAppleLogin);
    helper.property("HasGoogleLogin", &Game::ICloudHelper::HasGoogleLogin);
    helper.property("HasAmazonLogin", &Game::ICloudHelper::HasAmazonLogin);
    helper.method("LogInFacebook", &Game::ICloudHelper::LogInFacebook);
    helper.method("LogInApple", &Game::ICloudHelper::LogInApple);
    helper.method("LogInGoogle", &Game::ICloudHelper::LogInGoogle);
    helper.method("LogInAmazon", &Game::ICloudHelper::LogInAmazon);
    helper.method("SignOut", &Game::ICloudHelper::SignOut);
    Class<Game::CloudHelper> implementation("Game.CloudHelper");
    implementation.bases<Game::ICloudHelper>();
    implementation.constructor<>();

    Class<Game::DbFilePatcher> patcher("Game.DbFilePatcher");
    patcher.constructor<>();
    patcher.method("Execute", +[](Game::DbFilePatcher&) { Game::DbFilePatcher::Execute(); });
}
