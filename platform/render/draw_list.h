// The content of a frame as plain data: quads from the back to the front, ready for Device::Draw.
#pragma once
#include <forward_list>
#include <vector>

#include "platform/render/device.h"

namespace gfx {

struct DrawList {
    std::vector<Vertex> vertices;  // four a quad, round its edge
    std::vector<Batch> batches;
    uint8_t masks = 0;  // of the quads that are added from now on
    int8_t mask = 0;
    const Material* material = nullptr;
    std::forward_list<Material> ownMaterials;  // that stand as long as the list

    void Clear();
    // The place for one quad. Quads that share their texture are drawn together.
    Vertex* AddQuad(const Texture& texture);
};

}  // namespace gfx
