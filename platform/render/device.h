// The graphics device: OpenGL ES in the game, a recorder in tests. It draws quads with textures and nothing else.
//
// A texture has layers of equal size, so that thousands of pictures can be drawn in one call. Colours are
// premultiplied, so a colour with alpha 0 adds light. Main thread only.
#pragma once
#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "platform/base/math.h"
#include "platform/render/material.h"
#include "platform/render/pixels.h"

namespace pond::gfx {

enum class VertexKind : uint8_t {
    Picture,
    Shape,  // only the picture's alpha, filled with the vertex colour
    // Letters: one channel holds the distance from the outline, 0.5 on the outline and 1/16 more per pixel inwards.
    LetterInRed,
    LetterInGreen,
    LetterInBlue,
    LetterInAlpha,
};

struct Vertex {
    float x, y;      // world units
    float u, v;      // fractions of the texture; v goes down
    uint32_t color;  // red in the lowest byte
    uint16_t layer;
    VertexKind kind;
    uint8_t grow;  // letters only: widens the outline, with 255 up to the end of its distance field
};
static_assert(sizeof(Vertex) == 24);

enum class TextureUse {
    Atlas,  // many pictures, with mipmaps: uploads are aligned to 4 pixels
    Plain,
    Tile,          // repeated beyond its edges
    OpaquePlanes,  // see planes.h
    ClearPlanes,   // the same, with alpha
};

class Texture {
  public:
    virtual ~Texture() = default;
    int Width() const { return width_; }
    int Height() const { return height_; }
    int Layers() const { return layers_; }

    // Throws std::out_of_range if the pixels don't fit into the texture.
    void Upload(int layer, int x, int y, const PixelRows& pixels);
    void AddLayer();
    void KeepLayers(int layers);                    // drops all layers behind the first ones
    virtual bool HasRoomFor(int layers) const = 0;  // if not, AddLayer() copies the whole texture
    // Does part of that copying, in a fraction of a millisecond. Returns true once there is room for one more layer.
    virtual bool MakeRoom() = 0;
    virtual size_t Bytes() const = 0;  // of graphics memory

  protected:
    Texture(int width, int height) : width_(width), height_(height) {}
    virtual void DoUpload(int layer, int x, int y, const PixelRows& pixels) = 0;
    virtual void Shrink(int layers) = 0;

  private:
    int width_, height_, layers_ = 1;
};

// Consecutive quads, four vertices each, that share a texture and are drawn in the same way.
struct Batch {
    const Texture* texture;
    int firstQuad, quads;
    uint8_t masks = 0;                   // drawn only where this many masks overlap
    int8_t mask = 0;                     // 1: isn't drawn, but adds a mask where it is opaque; -1 removes that mask
    const Material* material = nullptr;  // null for plain drawing; must exist until the frame is drawn
    uint32_t look = 0;                   // the material's checksum

    bool DrawsLike(const Batch& other) const {
        return texture == other.texture && masks == other.masks && mask == other.mask && look == other.look;
    }
};

class Device {
  public:
    virtual ~Device() = default;
    // Makes an empty texture with one layer. It may outlive the device.
    virtual std::shared_ptr<Texture> MakeTexture(int width, int height, TextureUse use) = 0;

    // Draws a whole frame. The world's (0, 0) is the middle of the screen; `scale` is in pixels per unit.
    virtual void Draw(std::span<const Vertex> vertices, std::span<const Batch> batches, Vector2 pixels,
                      float scale) = 0;
    virtual Pixels Read() = 0;  // the frame drawn last
    // Draws into a picture of its own instead of the screen.
    virtual Pixels DrawOffscreen(std::span<const Vertex> vertices, std::span<const Batch> batches, Vector2 pixels,
                                 float scale) = 0;
    virtual void Present() {}  // shows the frame in the window, if there is one
};

// Draws nothing and records its input, for tests and for runs without graphics.
class Recorder final : public Device {
  public:
    std::shared_ptr<Texture> MakeTexture(int width, int height, TextureUse use) override;
    void Draw(std::span<const Vertex> vertices, std::span<const Batch> batches, Vector2 pixels, float scale) override;
    Pixels Read() override { return Pixels(static_cast<int>(size.x), static_cast<int>(size.y)); }
    Pixels DrawOffscreen(std::span<const Vertex> vertices, std::span<const Batch> batches, Vector2 pixels,
                         float scale) override;

    std::vector<Vertex> vertices;  // of the last frame
    std::vector<Batch> batches;
    Vector2 size{1, 1};
    int pictures = 0;
};

// The current device; a recorder while none is set.
Device& TheDevice();
void SetDevice(Device* device);  // must exist until it is replaced; null before it is destroyed

}  // namespace pond::gfx
