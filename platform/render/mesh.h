// Quads that are built once and drawn many times: a picture or a text in the space of its object.
#pragma once
#include <algorithm>
#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "platform/render/sprites.h"

namespace pond::gfx {

uint32_t Premultiplied(Color color);  // the format of Vertex::color

struct Mesh {
    struct Run {  // of consecutive quads with one texture
        std::shared_ptr<const Texture> texture;
        int quads;
    };
    std::vector<Vertex> vertices;
    std::vector<Run> runs;
    std::vector<std::shared_ptr<const Sprite>> pictures;  // pictures in use; holding them keeps them loaded

    void Clear();
    Vertex* AddQuad(const std::shared_ptr<const Texture>& texture);
    // Adds an upright rectangle with part of a picture; `uv` is given as in Sprite::area.
    void AddRect(const std::shared_ptr<const Sprite>& picture, const Rect& rect, const Rect& uv, uint32_t color);
    void Append(const Mesh& other);
    // Cuts along the line through `point` at right angles to `towards`, and keeps the side in that direction.
    void Cut(Vector2 point, Vector2 towards);

  private:
    void Hold(const std::shared_ptr<const Sprite>& picture);
};

// A convex polygon to be cut.
struct Polygon {
    static constexpr int MaxCorners = 16;
    std::array<Vertex, MaxCorners> corners;
    int count = 0;

    explicit Polygon(const Vertex* quad) : count(4) { std::copy(quad, quad + 4, corners.begin()); }
    void Cut(Vector2 point, Vector2 towards);
    // Splits the polygon into quads. The last one repeats a corner if need be.
    template <class AddQuad>
    void Emit(AddQuad&& add) const {
        for (int i = 1; i + 1 < count; i += 2) {
            Vertex* quad = add();
            const int parts[] = {0, i, i + 1, std::min(i + 2, count - 1)};
            for (int k = 0; k < 4; ++k) quad[k] = corners[parts[k]];
        }
    }
};

}  // namespace pond::gfx
