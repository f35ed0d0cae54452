/*
 * Registers the cloud save, the reset and the installation of repaired gardens under the names by
 * which scripts find them. The members of the cloud helper are described on its interface, and the
 * implementation adds just its base and a constructor.
 */
#include "game/cloud_save/cloud_helper.h"
#include "game/cloud_save/database_patcher.h"
#include "game/cloud_save/reset_game.h"
#include "platform/types/describe.h"

using namespace Game;

void DescribeCloudSave() {
    Class<ICloudHelper> helper("Game.ICloudHelper");
    helper.method("ScheduleUploadProgress", &ICloudHelper::ScheduleUploadProgress);
    helper.method("SyncProgress", &ICloudHelper::SyncProgress).optional();
    helper.property("HasSyncFeature", &ICloudHelper::HasSyncFeature);
    helper.property("HasFacebook", &ICloudHelper::HasFacebook);
    helper.property("HasSignInWithApple", &ICloudHelper::HasSignInWithApple);
    helper.property("HasSignInWithGoogle", &ICloudHelper::HasSignInWithGoogle);
    helper.property("HasLoginWithAmazon", &ICloudHelper::HasLoginWithAmazon);
    helper.property("HasLogin", &ICloudHelper::HasLogin);
    helper.property("HasFacebookLogin", &ICloudHelper::HasFacebookLogin);
    // The registered name differs from that of the C++ method. Whoever looks up the property
    // depends on this string, so renaming the method alone changes nothing for them.
    helper.property("HasSighInWithAppleLogin", &ICloudHelper::HasAppleLogin);
    helper.property("HasGoogleLogin", &ICloudHelper::HasGoogleLogin);
    helper.property("HasAmazonLogin", &ICloudHelper::HasAmazonLogin);
    helper.method("LogInFacebook", &ICloudHelper::LogInFacebook);
    helper.method("LogInApple", &ICloudHelper::LogInApple);
    helper.method("LogInGoogle", &ICloudHelper::LogInGoogle);
    helper.method("LogInAmazon", &ICloudHelper::LogInAmazon);
    helper.method("SignOut", &ICloudHelper::SignOut);
    Class<CloudHelper> implementation("Game.CloudHelper");
    implementation.bases<ICloudHelper>();
    implementation.constructor<>();

    Class<ResetGameHandler> reset("Game.ResetGameHandler");
    reset.constructor<>();
    // Execute() is static, so a lambda takes the object and ignores it. The plus sign turns the
    // lambda into a plain function pointer.
    reset.method("Execute", +[](ResetGameHandler&) { ResetGameHandler::Execute(); });
    Class<DbFilePatcher> patcher("Game.DbFilePatcher");
    patcher.constructor<>();
    // Install() isn't registered, since it needs a closed database.
    patcher.method("Execute", +[](DbFilePatcher&) { DbFilePatcher::Execute(); });
}
