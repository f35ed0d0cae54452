/*
 * Turns border JSON into whole pixels for one scale, skipping pictures without an entry for it.
 */
#include "platform/content/borders.h"

#include <fmt/format.h>

#include "platform/types/json.h"

namespace pond {

PictureBorders ReadBorders(std::string_view json, int pixelsPerUnit) {
    using Scales = std::map<std::string, std::map<std::string, double>>;
    PictureBorders borders;
    const std::string scale = std::to_string(pixelsPerUnit);
    for (const auto& [picture, scales] : FromJson<std::map<std::string, Scales>>(json)) {
        const auto sides = scales.find(scale);
        if (sides == scales.end()) continue;
        const auto side = [&](const char* key) {
            constexpr double maxPixels = 16384;  // no texture is larger
            const auto found = sides->second.find(key);
            // A side that isn't given counts as 0.
            const double pixels = found == sides->second.end() ? 0 : found->second;
            // Checked before the cast, since converting a double that doesn't fit into an int is
            // undefined.
            if (pixels < 0 || pixels > maxPixels)
                throw std::runtime_error(fmt::format("'{}' has an invalid border of {} pixels", picture, pixels));
            // Cuts off fractions: 2.9 becomes 2.
            return static_cast<int>(pixels);
        };
        borders[picture] = {.left = side("x"), .top = side("w"), .right = side("z"), .bottom = side("y")};
    }
    return borders;
}

}  // namespace pond
