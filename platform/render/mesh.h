// Quads that were made once and are drawn again and again: what a picture or a text looks like in its object's space.
#pragma once
#include <array>
#include <vector>

#include "platform/render/sprites.h"

namespace gfx {

uint32_t Premultiplied(Color color);  // as vertices hold it

struct Mesh {
    struct Run {  // of quads with one texture
        std::shared_ptr<const Texture> texture;
        int quads;
    };
    std::vector<Vertex> vertices;
    std::vector<Run> runs;
    std::vector<std::shared_ptr<const Sprite>> pictures;  // that are drawn: as long as they are held, they stay loaded

    void Clear();
    Vertex* AddQuad(const std::shared_ptr<const Texture>& texture);
    // A part of a picture that lies straight; `uv` as Sprite::area.
    void AddRect(const std::shared_ptr<const Sprite>& picture, const Rect& place, const Rect& uv, uint32_t color);
    void Append(const Mesh& other);
    // Keeps what lies on the side of a line to which `towards` points, seen from `point`.
    void Cut(Vector2 point, Vector2 towards);

  private:
    void Hold(const std::shared_ptr<const Sprite>& picture);
};

// A convex piece that is being cut.
struct Polygon {
    static constexpr int Most = 16;
    std::array<Vertex, Most> corners;
    int count = 0;

    explicit Polygon(const Vertex* quad) : count(4) { std::copy(quad, quad + 4, corners.begin()); }
    void Cut(Vector2 point, Vector2 towards);
    // As quads, the last one with a double corner where need be.
    template <class AddQuad>
    void Emit(AddQuad&& add) const {
        for (int i = 1; i + 1 < count; i += 2) {
            Vertex* quad = add();
            const int parts[] = {0, i, i + 1, std::min(i + 2, count - 1)};
            for (int k = 0; k < 4; ++k) quad[k] = corners[parts[k]];
        }
    }
};

}  // namespace gfx
