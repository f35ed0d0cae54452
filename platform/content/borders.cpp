#include "platform/content/borders.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

PictureBorders ReadBorders(std::string_view json, int pixelsPerUnit) {
    PictureBorders borders;
    const std::string scale = std::to_string(pixelsPerUnit);
    for (const auto& [picture, scales] : nlohmann::json::parse(json).items()) {
        const auto sides = scales.find(scale);
        if (sides == scales.end()) continue;
        const auto side = [&](const char* key) {
            constexpr double longest = 16384;  // no texture is larger
            const double pixels = sides->value(key, 0.0);
            if (pixels < 0 || pixels > longest)
                throw std::runtime_error(fmt::format("'{}' has an invalid border of {} pixels", picture, pixels));
            return static_cast<int>(pixels);
        };
        borders[picture] = {.left = side("x"), .top = side("w"), .right = side("z"), .bottom = side("y")};
    }
    return borders;
}
