// The sizes and places of a template's objects, settled by the game's own layouts and letters.
#pragma once
#include "platform/base/math.h"

class MeasuringTree {
  public:
    // Without a font, widths follow a rule of thumb.
    explicit MeasuringTree(const std::filesystem::path& font);
    ~MeasuringTree();

    struct Place {
        Rect rect;      // from the parent's upper left corner, y down
        Vector2 needs;  // of a text, row, column or grid: the least room for its content
    };
    // The places of a flat tree's lines (templates.h). An axis of `room` that is 0 follows the root's content.
    std::vector<Place> Measure(std::string_view tree, Vector2 room) const;

    // A text's lines in a rectangle, as they are drawn there.
    struct Lines {
        std::vector<std::string> texts;
        struct Picture {
            size_t line;     // from 1
            float x, width;  // in a centred text
        };
        std::vector<Picture> pictures;  // their places hold blanks
        float scale = 1;                // of a text that shrinks to its place
    };
    Lines Break(std::string_view text, float size, Vector2 room, bool wraps, bool fits) const;

  private:
    struct Letters;
    std::unique_ptr<Letters> letters_;
};
