#include "engine/scenes/items/layout_position.h"

#include "engine/core/parsing.h"
#include "engine/effects/tavro_sprite.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/content/content.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

constexpr float pixelsPerUnit = 2;  // of what lies in layouts@2x.list

}  // namespace

std::map<std::string, Vector2> LayoutOf(const std::string& group) {
    if (!app::HasApp()) return {};
    const auto pack = app::TheApp().GetContent().Pack(group + ".zip");
    const auto text = pack ? pack->GetEntryData("layouts@2x.list") : std::nullopt;
    return text ? ReadLayout(*text) : std::map<std::string, Vector2>();
}

std::map<std::string, Vector2> ReadLayout(std::string_view text) {
    constexpr std::string_view mark = " {Position=";
    std::map<std::string, Vector2> places;
    while (!text.empty()) {
        const std::string_view line = text.substr(0, text.find('\n'));
        text.remove_prefix(std::min(text.size(), line.size() + 1));
        const size_t begin = line.find(mark), end = line.find('}', begin == line.npos ? 0 : begin);
        if (begin == line.npos || end == line.npos) continue;
        const size_t from = begin + mark.size();
        Vector2 pixels;
        if (Utils::Vector2TryParse(line.substr(from, end - from), pixels))
            places[std::string(line.substr(0, begin))] = pixels / pixelsPerUnit;
    }
    return places;
}

std::optional<Vector2> LayoutPosition::Find() const {
    const auto layout = LayoutOf(Host().Root().Name());
    const auto* picture = Host().Get<TavroAbstractSprite>();
    auto found = layout.find(Host().Name());
    if (found == layout.end() && picture) found = layout.find(picture->SpriteName());
    return found == layout.end() ? std::nullopt : std::optional(found->second);
}

void LayoutPosition::ApplyPosition(bool forceApply) {
    if (forceApply || !place_) place_ = Find();
    if (place_) return Host().SetWorldPosition(*place_ + offset_);
    LogError(fmt::format("LayoutPosition: Can't get resolution info for object '{}'!", Host().Name()), this);
}

void LayoutPositionSetter::ApplyPositions(bool forceApply) {
    for (auto* each : Host().GetAllInChildren<LayoutPosition>()) each->ApplyPosition(forceApply);
}

void LayoutPosition::Describe() {
    Class<LayoutPosition> c("DeduzUrazod.LayoutPosition");
    c.bases<Component>();
    c.field("Offset", &LayoutPosition::offset_);
    c.property("DefaultPosition", &LayoutPosition::DefaultPosition);
    c.method("ApplyPosition", &LayoutPosition::ApplyPosition);
}

void LayoutPositionSetter::Describe() {
    Class<LayoutPositionSetter> c("DeduzUrazod.LayoutPositionSetter");
    c.bases<Component>();
    c.method("ApplyPositions", &LayoutPositionSetter::ApplyPositions);
}

}  // namespace DeduzUrazod
