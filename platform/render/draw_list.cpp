#include "platform/render/draw_list.h"

namespace gfx {

uint32_t Premultiplied(Color color) {
    const auto byte = [](float part) { return static_cast<uint32_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); };
    return byte(color.r * color.a) | byte(color.g * color.a) << 8 | byte(color.b * color.a) << 16 | byte(color.a) << 24;
}

void DrawList::Clear() {
    vertices.clear();
    calls.clear();
    last_ = nullptr;
}

uint8_t DrawList::SlotOf(const std::shared_ptr<const Texture>& texture) {
    if (last_ == texture.get() && !calls.empty()) return lastSlot_;
    last_ = texture.get();
    if (!calls.empty()) {
        DrawCall& call = calls.back();
        const auto known = std::find(call.textures.begin(), call.textures.begin() + call.textureCount, texture);
        lastSlot_ = static_cast<uint8_t>(known - call.textures.begin());
        if (lastSlot_ < call.textureCount) return lastSlot_;
        if (call.textureCount < DrawCall::MostTextures) {
            call.textures[call.textureCount++] = texture;
            return lastSlot_;
        }
    }
    DrawCall& call = calls.emplace_back();
    call.firstQuad = vertices.size() / 4;
    call.textures[call.textureCount++] = texture;
    return lastSlot_ = 0;
}

Vertex* DrawList::AddQuad(const std::shared_ptr<const Texture>& texture, Kind kind) {
    const uint8_t slot = SlotOf(texture);
    ++calls.back().quadCount;
    const size_t first = vertices.size();
    vertices.resize(first + 4);
    for (size_t i = first; i < first + 4; ++i) {
        vertices[i].slot = slot;
        vertices[i].kind = kind;
    }
    return &vertices[first];
}

}  // namespace gfx
