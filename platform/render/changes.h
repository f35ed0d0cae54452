// Differences between a picture and the one before it, so that the rest needn't be drawn again.
#pragma once
#include "platform/render/draw_list.h"

namespace gfx {

struct Area {
    float left, bottom, right, top;  // world units

    Area With(const Area& other) const;
    bool Contains(const Area& other) const;
    float Size() const { return (right - left) * (top - bottom); }
};

class Changes {
  public:
    // Since the last call: a few areas.
    const std::vector<Area>& Next(std::span<const Vertex> vertices, std::span<const Batch> batches);

    // So many quads at the back are as they were in the picture before, and so is all that they show.
    int Steady() const { return steady_; }

    // A part of a texture isn't what it was; x and y go down from its upper left corner.
    void TextureWritten(const Texture& texture, int layer, int x, int y, int width, int height);

    static constexpr Area Everything{-1e6f, -1e6f, 1e6f, 1e6f};

  private:
    struct Written {
        const Texture* texture;
        int layer;
        float left, top, right, bottom;  // shares of the texture
    };
    int CountSteady(std::span<const Vertex> vertices, std::span<const Batch> batches) const;
    void Compare(std::span<const Vertex> before, std::span<const Vertex> now);
    void AddQuads(std::span<const Vertex> vertices);
    void AddWritten(std::span<const Vertex> vertices, const Batch& batch);
    void Add(Area area);

    std::vector<Area> areas_;
    std::vector<Written> written_;
    int steady_ = 0;
    std::vector<Vertex> vertices_;  // of the last picture
    std::vector<Batch> batches_;
};

}  // namespace gfx
