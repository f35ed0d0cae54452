// All graphics profiles by name, for builds that ship other pictures than this one.
#pragma once
#include "platform/content/graph_profile.h"

namespace pond::GraphProfilesConsts {

// For screens of 1024 x 768 pixels, and of twice that size.
extern const GraphProfile DXT_1x, JNG_1x, PVRTC_1x, WEBP_1x, RGBX_1x;
extern const GraphProfile DXT_2x, JNG_2x, PVRTC_2x, WEBP_2x, RGBX_2x;
extern const GraphProfile &ETC1_1x, &ETC1_2x, &ETC2_1x, &ETC2_2x;  // those in the lists

const std::array<GraphProfile, 2>& AndroidBaseProfiles();  // the same list as ProfilesList()
const std::array<GraphProfile, 2>& AndroidETC2Profiles();

}  // namespace pond::GraphProfilesConsts
