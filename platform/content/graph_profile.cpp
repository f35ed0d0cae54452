/*
 * Builds the graphics profiles and picks one, either by a device's memory and screen or by a
 * pack's file name. ProfileOf() makes the named profiles, and FormatAt() and NameOf() convert
 * between formats and words through one shared table. Each of the two lists is created when it is
 * first asked for. Both choices go through ProfilesList(), which is the etc1 list: ChooseFor()
 * returns a reference into it, ProfileOfPack() a copy or a profile of its own.
 */
#include "platform/content/graph_profile.h"

#include <fmt/format.h>

#include <algorithm>

#include "platform/base/texts.h"
#include "platform/content/known_profiles.h"

namespace pond {

namespace {

// In the order of GraphResourcesFormat, since a word's position is the value of its format: "dxt"
// is at 3, like Dxt.
constexpr std::string_view words[] = {"png", "etc1", "etc2", "dxt", "pvrtc", "jng", "webp", "rgbx"};

GraphResourcesFormat FormatAt(std::string_view text) {
    const auto found = std::ranges::find_if(words, [&](std::string_view word) { return text.starts_with(word); });
    return found == std::end(words) ? GraphResourcesFormat::None
                                    : static_cast<GraphResourcesFormat>(found - std::begin(words));
}

GraphProfile ProfileOf(GraphResourcesFormat format, int ppu) {
    const Vector2 smallest(1024, 768);
    return {fmt::format("{} {}x", NameOf(format), ppu), smallest * static_cast<float>(ppu), format, ppu};
}

}  // namespace

std::string_view NameOf(GraphResourcesFormat format) {
    // None is -1, which becomes the largest size_t and so fails the range check.
    const auto index = static_cast<size_t>(format);
    return index < std::size(words) ? words[index] : "none";
}

namespace GraphProfilesConsts {

const std::array<GraphProfile, 2>& ProfilesList() { return AndroidBaseProfiles(); }

using enum GraphResourcesFormat;
const GraphProfile DXT_1x = ProfileOf(Dxt, 1), DXT_2x = ProfileOf(Dxt, 2);
const GraphProfile &ETC1_1x = AndroidBaseProfiles()[0], &ETC1_2x = AndroidBaseProfiles()[1];
const GraphProfile &ETC2_1x = AndroidETC2Profiles()[0], &ETC2_2x = AndroidETC2Profiles()[1];
const GraphProfile JNG_1x = ProfileOf(Jng, 1), JNG_2x = ProfileOf(Jng, 2);
const GraphProfile PVRTC_1x = ProfileOf(Pvrtc, 1), PVRTC_2x = ProfileOf(Pvrtc, 2);
const GraphProfile WEBP_1x = ProfileOf(Webp, 1), WEBP_2x = ProfileOf(Webp, 2);
const GraphProfile RGBX_1x = ProfileOf(Rgbx, 1), RGBX_2x = ProfileOf(Rgbx, 2);

const std::array<GraphProfile, 2>& AndroidBaseProfiles() {
    // 1x has to come first: ChooseFor() and the ETC1 references go by position.
    static const std::array list{ProfileOf(Etc1, 1), ProfileOf(Etc1, 2)};
    return list;
}

const std::array<GraphProfile, 2>& AndroidETC2Profiles() {
    static const std::array list{ProfileOf(Etc2, 1), ProfileOf(Etc2, 2)};
    return list;
}

const GraphProfile& ChooseFor(int memoryMegabytes, float screenPixels) {
    constexpr int little = 1024;
    const auto& [small, large] = ProfilesList();
    // Both limits are exclusive: 1024 megabytes, or a screen of 1024 pixels, still gives 1x.
    return memoryMegabytes > little && screenPixels > small.resolution.x ? large : small;
}

std::optional<GraphProfile> ProfileOfPack(std::string_view name) {
    name = name.substr(0, name.rfind('.'));
    GraphProfile profile;
    size_t format = name.npos;
    // In "ui_etc1@2x" the '@' is at 7, so the underscore is searched backwards from 3 and found at
    // 2. FormatAt() then gets "etc1@2x" and compares only its start.
    if (const size_t at = name.rfind('@'); at != name.npos) {
        const bool hasScale = at + 2 < name.size() && name[at + 2] == 'x' && name[at + 1] >= '0' && name[at + 1] <= '9';
        if (hasScale) profile.ppu = name[at + 1] - '0';
        constexpr size_t minFormatLength = 4;  // including the underscore
        if (at >= minFormatLength) format = name.rfind('_', at - minFormatLength);
    } else {
        // Names without '@', such as "ui.images_webp", keep the scale 1.
        constexpr std::string_view mark = ".images_";
        const auto found = std::ranges::find_end(name, mark, {}, LowerCase);
        if (!found.empty()) format = static_cast<size_t>(found.end() - name.begin()) - 1;
    }
    if (format == name.npos) return {};
    profile.format = FormatAt(name.substr(format + 1));

    // "ui_webp@2x" finds no equal format, but takes 2048 x 1536 from the 2x profile. For a scale
    // that isn't in the list, the first profile's resolution is used.
    const GraphProfile* scaled = &ProfilesList().front();
    for (const GraphProfile& existing : ProfilesList()) {
        if (existing.ppu != profile.ppu) continue;
        if (existing.format == profile.format) return existing;
        scaled = &existing;
    }
    profile.name = fmt::format("FORCED {} {}x", NameOf(profile.format), profile.ppu);
    profile.resolution = scaled->resolution;
    return profile;
}

}  // namespace GraphProfilesConsts

}  // namespace pond
