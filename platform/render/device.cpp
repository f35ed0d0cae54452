#include "platform/render/device.h"

#include <fmt/format.h>

#include <stdexcept>

namespace pond::gfx {

void Texture::Upload(int layer, int x, int y, const PixelRows& pixels) {
    const bool fits =
        layer >= 0 && layer < layers_ && x >= 0 && y >= 0 && x + pixels.width <= width_ && y + pixels.height <= height_;
    if (!fits)
        throw std::out_of_range(fmt::format("{} x {} pixels at {}, {} don't fit into layer {} of a texture of {} x {}",
                                            pixels.width, pixels.height, x, y, layer, width_, height_));
    DoUpload(layer, x, y, pixels);
}

void Texture::AddLayer() {
    while (!MakeRoom()) {
    }
    ++layers_;
}

void Texture::KeepLayers(int layers) {
    if (layers >= layers_) return;
    layers_ = layers;
    Shrink(layers);
}

namespace {

struct RecordedTexture final : Texture {
    RecordedTexture(int width, int height) : Texture(width, height) {}
    void DoUpload(int, int, int, const PixelRows&) override {}
    bool MakeRoom() override { return true; }
    void Shrink(int) override {}
    size_t Bytes() const override { return size_t{4} * Width() * Height() * Layers(); }
    bool HasRoomFor(int layers) const override { return layers <= 4; }
};

}  // namespace

std::shared_ptr<Texture> Recorder::MakeTexture(int width, int height, TextureUse) {
    return std::make_shared<RecordedTexture>(width, height);
}

void Recorder::Draw(std::span<const Vertex> drawn, std::span<const Batch> runs, Vector2 pixels, float) {
    vertices.assign(drawn.begin(), drawn.end());
    batches.assign(runs.begin(), runs.end());
    size = pixels;
    ++pictures;
}

Pixels Recorder::DrawOffscreen(std::span<const Vertex> drawn, std::span<const Batch> runs, Vector2 pixels,
                               float scale) {
    Draw(drawn, runs, pixels, scale);
    return Read();
}

namespace {
Device* device = nullptr;
}

Device& TheDevice() {
    static Recorder& recorder = *new Recorder;
    return device ? *device : recorder;
}

void SetDevice(Device* newDevice) { device = newDevice; }

}  // namespace pond::gfx
