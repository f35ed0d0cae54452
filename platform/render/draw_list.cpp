#include "platform/render/draw_list.h"

namespace gfx {

void DrawList::Clear() {
    vertices.clear();
    batches.clear();
}

Vertex* DrawList::AddQuad(const Texture& texture) {
    if (batches.empty() || batches.back().texture != &texture)
        batches.push_back({.texture = &texture, .firstQuad = static_cast<int>(vertices.size() / 4)});
    ++batches.back().quads;
    vertices.resize(vertices.size() + 4);
    return &vertices[vertices.size() - 4];
}

}  // namespace gfx
