// In which format and for which screens the pictures of a pack were made.
#pragma once
#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "platform/base/math.h"

enum class GraphResourcesFormat { None = -1, Png, Etc1, Etc2, Dxt, Pvrtc, Jng, Webp, Rgbx };
// The word for it in the names of files and profiles: "etc2".
std::string_view NameOf(GraphResourcesFormat format);

struct GraphProfile {
    std::string name;    // "etc1 2x"
    Vector2 resolution;  // of the screen that its pictures were drawn for
    GraphResourcesFormat format = GraphResourcesFormat::None;
    int ppu = 1;  // pixels per unit

    friend bool operator==(const GraphProfile&, const GraphProfile&) = default;
};

namespace GraphProfilesConsts {

// A device takes its profile from these: "etc1 1x" and "etc1 2x".
const std::array<GraphProfile, 2>& ProfilesList();
// The largest that is good for a device's memory and the larger side of its screen.
const GraphProfile& ChooseFor(int memoryMegabytes, float screenPixels);
// Told by a pack's name: "ui_etc1@2x.zip" is one of the list, "ui_webp@2x.zip" gets its own, "FORCED webp 2x". Nothing
// when the name is none of a pack with pictures.
std::optional<GraphProfile> ProfileOfPack(std::string_view name);

}  // namespace GraphProfilesConsts
