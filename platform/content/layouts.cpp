/*
 * Reads the positions of pictures from a list, line by line, and converts them from pixels to
 * units.
 */
#include "platform/content/layouts.h"

#include <fmt/format.h>

#include "platform/base/log.h"
#include "platform/content/list_lines.h"

namespace pond {

std::string LayoutFile(int pixelsPerUnit) {
    return pixelsPerUnit == 1 ? "layouts.list" : fmt::format("layouts@{}x.list", pixelsPerUnit);
}

PictureLayout ReadLayout(std::string_view list, int pixelsPerUnit, std::string_view group) {
    PictureLayout layout;
    // At 2 pixels per unit, "mill {Position=-26 548}" gives (-13, 274).
    const float scale = 1 / static_cast<float>(pixelsPerUnit);
    while (const auto line = TakeLine(list)) {
        auto parts = SplitLine(*line);
        const auto position = parts ? TakeNumbers(parts->block, "Position=", 2) : std::vector<int>();
        if (position.empty()) {
            LogWarning("Can't parse layout data string: '{}' for graph resource '{}'!", *line, group);
            continue;
        }
        // If a name occurs again, even in other case, the later position replaces the earlier one.
        layout[std::string(parts->name)] =
            Vector2(static_cast<float>(position[0]), static_cast<float>(position[1])) * scale;
    }
    return layout;
}

}  // namespace pond
