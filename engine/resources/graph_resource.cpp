#include "engine/resources/graph_resource.h"

#include "platform/app/app.h"

namespace DeduzUrazod {
namespace {

const VortaLog log = LogManager::GetLogger("GraphResource");

}  // namespace

const std::string& GraphResource::Key() const {
    return Type() == ResourceType::Sprite ? GetKey().ResourceName() : FullKey();
}

std::optional<size_t> GraphResource::FindParts(LogLevel level) {
    sprites_.clear();
    atlases_.clear();
    if (GetKey().HasResourceName()) {
        atlases_.push_back({GetKey().ResourceName()});
        return 1;
    }
    if (Type() == ResourceType::Sprite) return 0;
    if (!app::TheContent().ProfileOf(FullKey())) {
        log.Error(fmt::format("Can't determine appropriate graph profile for resource '{}:{}'",
                              DeduzUrazod::NameOf(Type()), FullKey()),
                  level);
        return std::nullopt;
    }
    for (const PictureSheet& sheet : app::TheContent().Pictures(FullKey())) {
        auto& names = atlases_.emplace_back();
        for (const SheetPicture& picture : sheet.pictures) names.push_back(picture.name);
    }
    return atlases_.size();
}

void GraphResource::Preload(size_t part) {
    if (!atlases_[part].empty()) gfx::PreloadSprite(NameOf(atlases_[part].front()));
}

gfx::SpriteState GraphResource::LoadStep(size_t part) {
    return atlases_[part].empty() ? gfx::SpriteState::Ready : gfx::LoadSpriteStep(NameOf(atlases_[part].front()));
}

void GraphResource::Take(size_t part) {
    for (const std::string& name : atlases_[part]) sprites_[name] = gfx::FindSprite(NameOf(name));
}

const PictureLayout& GraphResource::Layout() const { return app::TheContent().Layout(GetKey().GroupName()); }

std::optional<Vector2> GraphResource::Position() const {
    const PictureLayout& layout = Layout();
    const auto found = layout.find(GetKey().ResourceName());
    return found == layout.end() ? std::nullopt : std::optional(found->second);
}

bool GraphResource::HasAny() const {
    return std::ranges::any_of(sprites_, [](const auto& one) { return one.second != nullptr; });
}

std::string GraphResource::Profile() const {
    const GraphProfile* profile = app::TheContent().ProfileOf(GetKey().GroupName());
    return profile ? profile->name : "";
}

GraphResource::Sprite GraphResource::GetLoadedSprite(const std::string& name, LogLevel level) const {
    const auto found = sprites_.find(name);
    if (Loaded() && found != sprites_.end()) return found->second;
    if (Loaded())
        log.Error(fmt::format("Can't get sprite '{}' for resource '{}'", name, FullKey()), level);
    else if (AsyncMode())
        log.Error(fmt::format("Can't get sprites for resource '{}' because it is still loading", FullKey()), level);
    else
        log.Error(fmt::format("Can't get sprites for resource '{}'", FullKey()), level);
    return nullptr;
}

}  // namespace DeduzUrazod
