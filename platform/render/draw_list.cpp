/*
 * Collects quads and groups consecutive ones that need the same drawing state into one batch.
 */
#include "platform/render/draw_list.h"

namespace pond::gfx {

void DrawList::Clear() {
    vertices.clear();
    batches.clear();
    ownMaterials.clear();
}

Vertex* DrawList::AddQuad(const Texture& texture) {
    const auto fits = [&](const Batch& batch) {
        return batch.texture == &texture && batch.masks == masks && batch.mask == mask && batch.material == material;
    };
    // Only the last batch can grow, which keeps the order from back to front.
    if (batches.empty() || !fits(batches.back())) {
        const uint32_t look = material ? material->Checksum() : 0;
        batches.push_back({&texture, static_cast<int>(vertices.size() / 4), 0, masks, mask, material, look});
    }
    ++batches.back().quads;
    vertices.resize(vertices.size() + 4);
    // Valid until the next quad, since growth may move the vertices.
    return &vertices[vertices.size() - 4];
}

}  // namespace pond::gfx
