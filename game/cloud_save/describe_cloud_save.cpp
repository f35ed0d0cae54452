#include "game/cloud_save/cloud_helper.h"
#include "platform/types/describe.h"

void DescribeCloudSave() {
    using namespace Game;
    Class<ICloudHelper> helper("Game.ICloudHelper");
    helper.method("ScheduleUploadProgress", &ICloudHelper::ScheduleUploadProgress);
    helper.property("HasSyncFeature", &ICloudHelper::HasSyncFeature);
    Class<CloudHelper> made("Game.CloudHelper");
    made.bases<ICloudHelper>();
    made.constructor<>();
}
