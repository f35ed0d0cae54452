// What pictures are drawn with: OpenGL ES in play, a recorder in tests. It knows quads, textures and nothing else.
//
// Every texture is an array of layers of one size, so that thousands of pictures can be drawn in one call. Colours are
// premultiplied; a colour with alpha 0 adds its light. Main thread only.
#pragma once
#include <cstdint>
#include <memory>
#include <span>

#include "platform/base/math.h"
#include "platform/render/pixels.h"

namespace gfx {

enum class VertexKind : uint8_t { Picture, Letter };

struct Vertex {
    float x, y;             // world units
    float u, v;             // shares of the texture; v goes down
    uint32_t color;         // red in the lowest byte
    uint8_t layer;
    VertexKind kind;
    uint8_t gray;           // a picture's: 255 takes all colour away
    uint8_t grow;           // a letter's: so much beyond its edge, 255 for as far as its field reaches
};
static_assert(sizeof(Vertex) == 24);

class Texture {
  public:
    virtual ~Texture() = default;
    int Width() const { return width_; }
    int Height() const { return height_; }
    int Layers() const { return layers_; }

    // Smaller sizes for things that are drawn small are made along. For them, x and y are multiples of 4.
    virtual void Upload(int layer, int x, int y, const Pixels& pixels) = 0;

  protected:
    Texture(int width, int height, int layers) : width_(width), height_(height), layers_(layers) {}

  private:
    int width_, height_, layers_;
};

// A run of quads, four vertices each, that share their texture and the part of the screen on which they can be seen.
struct Batch {
    const Texture* texture;
    int firstQuad, quads;
    Rect clip;              // pixels, from below
};

class Device {
  public:
    virtual ~Device() = default;
    // Copies what `grownFrom` held into the first layers.
    virtual std::shared_ptr<Texture> MakeTexture(int width, int height, int layers, const Texture* grownFrom = nullptr) = 0;

    // The whole picture at once. (0, 0) of the world is the middle, `scale` the pixels of one unit.
    virtual void Draw(std::span<const Vertex> vertices, std::span<const Batch> batches, Vector2 pixels, float scale) = 0;
    virtual Pixels Read() = 0;          // what was drawn last
    virtual void Present() {}           // shows it, where there is a window
};

}  // namespace gfx
