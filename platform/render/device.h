// The device that draws: OpenGL ES in play, a recorder in tests. It knows quads, textures and nothing else.
//
// A texture has layers of one size, so that thousands of pictures can be drawn in one call. Colours are premultiplied;
// a colour with alpha 0 adds its light. Main thread only.
#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "platform/base/math.h"
#include "platform/render/material.h"
#include "platform/render/pixels.h"

namespace gfx {

enum class VertexKind : uint8_t {
    Picture,
    Shape,  // a picture without its colours
    // One channel tells the distance from a letter's outline: one half on it, 1/16 more a pixel further inside.
    LetterInRed,
    LetterInGreen,
    LetterInBlue,
    LetterInAlpha,
};

struct Vertex {
    float x, y;      // world units
    float u, v;      // shares of the texture; v goes down
    uint32_t color;  // red in the lowest byte
    uint16_t layer;
    VertexKind kind;
    uint8_t grow;  // a letter's: so much beyond its outline, 255 for as far as its field reaches
};
static_assert(sizeof(Vertex) == 24);

enum class TextureUse {
    Pages,  // many pictures, also drawn much smaller than they are: uploads lie at multiples of 4
    Plain,
    Tile,          // repeated beyond its edges
    OpaquePlanes,  // see planes.h
    ClearPlanes,   // the same with alpha
};

class Texture {
  public:
    virtual ~Texture() = default;
    int Width() const { return width_; }
    int Height() const { return height_; }
    int Layers() const { return layers_; }

    // Throws std::out_of_range for pixels that leave the texture.
    void Upload(int layer, int x, int y, const PixelRows& pixels);
    void AddLayer();
    void KeepLayers(int layers);                    // only the first ones
    virtual bool HasRoomFor(int layers) const = 0;  // else the next one makes it copy all that it holds
    // A part of that copying, a fraction of a millisecond. True when there is room for one more layer.
    virtual bool MakeRoom() = 0;
    virtual size_t Bytes() const = 0;  // that the device needs for it

  protected:
    Texture(int width, int height) : width_(width), height_(height) {}
    virtual void DoUpload(int layer, int x, int y, const PixelRows& pixels) = 0;
    virtual void Shrink(int layers) = 0;

  private:
    int width_, height_, layers_ = 1;
};

// A run of quads, four vertices each, that share their texture.
struct Batch {
    const Texture* texture;
    int firstQuad, quads;
    uint8_t masks = 0;                   // it is seen only where so many masks lie over each other
    int8_t mask = 0;                     // it isn't seen itself: 1 lays a mask where it is opaque, -1 takes it away
    const Material* material = nullptr;  // none: the plain way. It stands until the picture is drawn
    uint32_t look = 0;                   // its checksum

    bool DrawsLike(const Batch& other) const {
        return texture == other.texture && masks == other.masks && mask == other.mask && look == other.look;
    }
};

class Device {
  public:
    virtual ~Device() = default;
    // Empty, with one layer. It may outlive the device.
    virtual std::shared_ptr<Texture> MakeTexture(int width, int height, TextureUse use) = 0;

    // The whole picture at once. (0, 0) of the world is the middle, `scale` the pixels of one unit.
    virtual void Draw(std::span<const Vertex> vertices, std::span<const Batch> batches, Vector2 pixels,
                      float scale) = 0;
    virtual Pixels Read() = 0;  // what was drawn last
    // The same as a picture of its own, which nobody sees on the screen.
    virtual Pixels DrawAside(std::span<const Vertex> vertices, std::span<const Batch> batches, Vector2 pixels,
                             float scale) = 0;
    virtual void Present() {}  // shows it, where there is a window
};

// Draws nothing and remembers what it was told, for tests and for plays without a picture.
class Recorder final : public Device {
  public:
    std::shared_ptr<Texture> MakeTexture(int width, int height, TextureUse use) override;
    void Draw(std::span<const Vertex> vertices, std::span<const Batch> batches, Vector2 pixels, float scale) override;
    Pixels Read() override { return Pixels(static_cast<int>(size.x), static_cast<int>(size.y)); }
    Pixels DrawAside(std::span<const Vertex> vertices, std::span<const Batch> batches, Vector2 pixels,
                     float scale) override;

    std::vector<Vertex> vertices;  // of the last picture
    std::vector<Batch> batches;
    Vector2 size{1, 1};
    int pictures = 0;
};

// The program's device: a recorder as long as nothing can be seen.
Device& TheDevice();
void SetDevice(Device* device);  // it outlives its use; null when it goes

}  // namespace gfx
