// The contents of a frame as plain data: quads from back to front, ready for Device::Draw.
#pragma once
#include <cstdint>
#include <forward_list>
#include <vector>

#include "platform/render/device.h"

namespace pond::gfx {

struct DrawList {
    std::vector<Vertex> vertices;  // four per quad, in order around its edge
    std::vector<Batch> batches;
    uint8_t masks = 0;  // for quads added from now on, like the next two
    int8_t mask = 0;
    const Material* material = nullptr;
    std::forward_list<Material> ownMaterials;  // made for this frame; valid until Clear()

    void Clear();
    // Adds a quad and returns its vertices. Consecutive quads with the same texture are drawn together.
    Vertex* AddQuad(const Texture& texture);
};

}  // namespace pond::gfx
