// Measures the objects of a template with the game's own layouts and fonts.
#pragma once
#include <cstddef>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/math.h"

class MeasuringTree {
  public:
    // Without a font, the widths of texts are estimated.
    explicit MeasuringTree(const std::filesystem::path& font);
    ~MeasuringTree();

    struct Measurement {
        pond::Rect rect;      // relative to the parent's upper left corner, y down
        pond::Vector2 needs;  // of a text, row, column or grid: the minimum size for its content
    };
    // Measures the object of each line of a flat tree (templates.h). Where `room` is 0, the root fits its content.
    std::vector<Measurement> Measure(std::string_view tree, pond::Vector2 room) const;

    // The lines of a text as they are drawn in a rectangle.
    struct Lines {
        std::vector<std::string> texts;
        struct Picture {
            size_t line;     // from 1
            float x, width;  // in a centred text
        };
        std::vector<Picture> pictures;  // replaced by blanks in `texts`
        float scale = 1;                // below 1 if the text was shrunk to fit
    };
    Lines Break(std::string_view text, float size, pond::Vector2 room, bool wraps, bool fits) const;

  private:
    struct Letters;
    std::unique_ptr<Letters> letters_;
};
