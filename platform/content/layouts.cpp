#include "platform/content/layouts.h"

#include "platform/base/log.h"
#include "platform/content/list_lines.h"

namespace pond {

std::string LayoutFile(int pixelsPerUnit) {
    return pixelsPerUnit == 1 ? "layouts.list" : fmt::format("layouts@{}x.list", pixelsPerUnit);
}

PictureLayout ReadLayout(std::string_view list, int pixelsPerUnit, std::string_view group) {
    PictureLayout places;
    const float scale = 1 / static_cast<float>(pixelsPerUnit);
    while (const auto line = TakeLine(list)) {
        auto parts = SplitLine(*line);
        const auto place = parts ? TakeNumbers(parts->block, "Position=", 2) : std::vector<int>();
        if (place.empty()) {
            LogWarning(fmt::format("Can't parse layout data string: '{}' for graph resource '{}'!", *line, group));
            continue;
        }
        places[std::string(parts->name)] = Vector2(static_cast<float>(place[0]), static_cast<float>(place[1])) * scale;
    }
    return places;
}

}  // namespace pond
