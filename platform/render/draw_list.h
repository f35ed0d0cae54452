// What a frame shows, as plain data: quads in the order in which they lie over each other. Whoever paints fills it; a
// renderer draws it in a few calls, and a test reads it.
#pragma once
#include <array>
#include <memory>
#include <vector>

#include "platform/base/math.h"

namespace gfx {

// Pixels somewhere. Each renderer derives its own.
struct Texture {
    virtual ~Texture() = default;
    int width = 0, height = 0;
};

struct Sides {
    float left = 0, top = 0, right = 0, bottom = 0;
    friend bool operator==(const Sides&, const Sides&) = default;
};

// A picture on a texture. Lengths are canvas units.
struct Sprite {
    std::shared_ptr<const Texture> texture;
    Rect area;            // on the texture, in parts of it; y counts from the top
    Vector2 size;         // of the rectangle that it stands for
    Sides margin;         // it reaches so far beyond that rectangle: shadows
    Sides border;         // what never stretches, counted from the rectangle; all 0: it stretches as a whole
    bool isTile = false;  // fills its texture, to be repeated
};

enum class Kind : uint8_t {
    Picture,
    Letter,  // the texture's alpha tells the distance from the outline
};

struct Vertex {
    Vector2 place;     // in the world
    Vector2 uv;        // on the texture, y from the top
    uint32_t color;    // red, green, blue, alpha as bytes, premultiplied
    uint32_t outline;  // of letters
    uint8_t slot;      // which of the call's textures
    Kind kind;
    uint16_t reach;  // how far the outline reaches, in 1/65535 of what the texture knows of distance
};

uint32_t Premultiplied(Color color);

struct DrawCall {
    static constexpr int MostTextures = 8;
    std::array<std::shared_ptr<const Texture>, MostTextures> textures;
    int textureCount = 0;
    size_t firstQuad = 0, quadCount = 0;
};

struct DrawList {
    std::vector<Vertex> vertices;  // four a quad, round its edge
    std::vector<DrawCall> calls;

    void Clear();
    // The place for one quad's vertices, with slot and kind set.
    Vertex* AddQuad(const std::shared_ptr<const Texture>& texture, Kind kind = Kind::Picture);

  private:
    uint8_t SlotOf(const std::shared_ptr<const Texture>& texture);
    const Texture* last_ = nullptr;  // most quads use the same as the one before
    uint8_t lastSlot_ = 0;
};

}  // namespace gfx
