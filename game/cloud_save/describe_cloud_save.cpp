#include "game/cloud_save/cloud_helper.h"

void DescribeCloudSave() { Game::CloudHelper::Describe(); }
