// Graphics profiles: the format and the screen size that the pictures of a pack were made for.
#pragma once
#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "platform/base/math.h"

namespace pond {

enum class GraphResourcesFormat { None = -1, Png, Etc1, Etc2, Dxt, Pvrtc, Jng, Webp, Rgbx };
// Returns the name that the format has in names of files and profiles: "etc2".
std::string_view NameOf(GraphResourcesFormat format);

struct GraphProfile {
    std::string name;    // "etc1 2x"
    Vector2 resolution;  // of the screen that its pictures were drawn for
    GraphResourcesFormat format = GraphResourcesFormat::None;
    int ppu = 1;  // pixels per unit

    friend bool operator==(const GraphProfile&, const GraphProfile&) = default;
};

namespace GraphProfilesConsts {

// The profiles that devices use: "etc1 1x" and "etc1 2x".
const std::array<GraphProfile, 2>& ProfilesList();
// Returns the largest profile that suits the device's memory and the longer side of its screen.
const GraphProfile& ChooseFor(int memoryMegabytes, float screenPixels);
// Derives the profile from a pack's name: "ui_etc1@2x.zip" has one of the list, "ui_webp@2x.zip" has one of its own,
// named "FORCED webp 2x". Returns nullopt if it isn't the name of a pack with pictures.
std::optional<GraphProfile> ProfileOfPack(std::string_view name);

}  // namespace GraphProfilesConsts

}  // namespace pond
