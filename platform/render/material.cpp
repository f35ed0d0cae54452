/*
 * Keeps the keywords and properties a material is made of, and condenses them with its shader and
 * soft masks into one checksum. A new keyword or value drops the cached checksum and asks for a
 * redraw; setting what is already there does neither. Checksum() computes the number when it is
 * next wanted.
 */
#include "platform/render/material.h"

#include <cstddef>

#include "platform/objects/redraw.h"

namespace pond::gfx {

void Material::SetKeyword(const std::string& keyword) {
    if (!keywords_.insert(keyword).second) return;
    checksum_.reset();
    Redraw();
}

std::optional<Material::Numbers> Material::Get(std::string_view property) const {
    const auto found = properties_.find(property);
    return found == properties_.end() ? std::nullopt : std::optional(found->second);
}

void Material::Set(const std::string& property, Numbers value) {
    const auto [it, isNew] = properties_.try_emplace(property, value);
    // The new value is stored either way and the old one compared, so setting the same numbers
    // again and again causes no redraw.
    if (!isNew && std::exchange(it->second, value) == value) return;
    checksum_.reset();
    Redraw();
}

uint32_t Material::Checksum() const {
    if (checksum_) return *checksum_;
    uint32_t sum = 2166136261;  // FNV-1a
    const auto add = [&sum](const void* data, size_t size) {
        for (const char c : std::string_view(static_cast<const char*>(data), size))
            sum = (sum ^ static_cast<uint8_t>(c)) * 16777619;
    };
    // The closing zero is counted too, so that "ab", "c" and "a", "bc" are different input.
    const auto addText = [&add](const std::string& text) { add(text.c_str(), text.size() + 1); };
    addText(shader_);
    for (const std::string& keyword : keywords_) addText(keyword);
    for (const auto& [property, value] : properties_) {
        addText(property);
        add(value.data(), sizeof value);
    }
    for (const SoftMask& mask : softMasks_) {
        add(&mask.texture, sizeof mask.texture);
        for (const float number :
             {mask.area.x, mask.area.y, mask.toPicture.a, mask.toPicture.b, mask.toPicture.c, mask.toPicture.d,
              mask.toPicture.tx, mask.toPicture.ty, static_cast<float>(mask.layer), mask.isInverse ? 1.0f : 0.0f})
            add(&number, sizeof number);
    }
    checksum_ = sum;
    return sum;
}

}  // namespace pond::gfx
