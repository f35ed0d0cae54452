// Finds the dirty rectangles: the areas of a frame that differ from the previous one. Only these are drawn again.
#pragma once
#include <span>
#include <vector>

#include "platform/render/draw_list.h"

namespace pond::gfx {

struct Area {
    float left, bottom, right, top;  // world units

    Area With(const Area& other) const;
    bool Contains(const Area& other) const;
    float Size() const { return (right - left) * (top - bottom); }
};

class Changes {
  public:
    // Compares a frame with that of the previous call and returns the few areas that differ.
    const std::vector<Area>& Next(std::span<const Vertex> vertices, std::span<const Batch> batches);

    // The number of quads at the back that are unchanged since the previous frame, along with their textures.
    int UnchangedQuads() const { return steady_; }

    // Marks part of a texture as changed. x and y are those of its upper left corner; y goes down.
    void TextureWritten(const Texture& texture, int layer, int x, int y, int width, int height);

    static constexpr Area Everything{-1e6f, -1e6f, 1e6f, 1e6f};

  private:
    struct Written {
        const Texture* texture;
        int layer;
        float left, top, right, bottom;  // fractions of the texture
    };
    int CountSteady(std::span<const Vertex> vertices, std::span<const Batch> batches) const;
    void Compare(std::span<const Vertex> before, std::span<const Vertex> now);
    void AddQuads(std::span<const Vertex> vertices);
    void AddWritten(std::span<const Vertex> vertices, const Batch& batch);
    void Add(Area area);

    std::vector<Area> areas_;
    std::vector<Written> written_;
    int steady_ = 0;
    std::vector<Vertex> vertices_;  // of the previous frame
    std::vector<Batch> batches_;
};

}  // namespace pond::gfx
