#include "platform/render/draw_list.h"

namespace gfx {

void DrawList::Clear() {
    vertices.clear();
    batches.clear();
}

Vertex* DrawList::AddQuad(const Texture& texture) {
    const auto fits = [&](const Batch& batch) {
        return batch.texture == &texture && batch.masks == masks && batch.mask == mask;
    };
    if (batches.empty() || !fits(batches.back()))
        batches.push_back({&texture, static_cast<int>(vertices.size() / 4), 0, masks, mask});
    ++batches.back().quads;
    vertices.resize(vertices.size() + 4);
    return &vertices[vertices.size() - 4];
}

}  // namespace gfx
