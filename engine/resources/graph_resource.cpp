/*
 * Finds out which pictures belong to a key, loads them and hands them out. FindParts() comes
 * first: it fills `atlases_`, which Preload(), LoadStep() and Take() index without a check. Take()
 * then wraps the sprites of a part and stores them by name in `sprites_`, where the getters look.
 * Positions, sizes and profiles aren't stored but asked from the content when needed.
 */
#include "engine/resources/graph_resource.h"

#include <cmath>
#include <ranges>

#include "platform/app/app.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

namespace DeduzUrazod {
namespace {

const VortaLog log = LogManager::GetLogger("GraphResource");

}  // namespace

std::optional<GraphProfile> ProfileOf(const std::string& group) {
    const GraphProfile* profile = app::TheContent().ProfileOf(group);
    // Returns a copy, so the result doesn't depend on how long the content keeps its own profile.
    return profile ? std::optional(*profile) : std::nullopt;
}

std::shared_ptr<LoadedSprite> LoadedSprite::Of(const std::string& sprite, std::shared_ptr<const gfx::Sprite> picture,
                                               ResourceType type) {
    // Guarantees that a LoadedSprite made here has a picture, which FileOf() dereferences without
    // a check.
    if (!picture) return nullptr;
    // "shop:panel" gives the group "shop" and the name "panel"; an empty text gives a default key
    // instead of being parsed.
    const CompositeKey key = sprite.empty() ? CompositeKey() : CompositeKey(sprite);
    return std::make_shared<LoadedSprite>(key.GroupName(), key.ResourceName(), type, std::move(picture));
}

std::shared_ptr<GraphResource> GraphResource::Load(const std::string& key, Owner& holder) {
    IResManager& pictures = *ResManagerProvider::Get(ResourceType::Sprite);
    // The load runs only if `holder` doesn't have the picture yet. It is muted because the caller
    // learns of a failure from the null result.
    const bool isLoaded =
        pictures.HasResource(key, &holder) || pictures.LoadResource(key, &holder, false, LogLevel::Mute);
    return isLoaded ? pictures.GetResource<GraphResource>(key) : nullptr;
}

const std::string& GraphResource::Key() const {
    // Decided by the type, not by the form of the key: "shop:panel" is "panel" as a Sprite, but
    // stays whole as a UISprite.
    return Type() == ResourceType::Sprite ? GetKey().ResourceName() : FullKey();
}

std::optional<size_t> GraphResource::FindParts(LogLevel level) {
    // Starts afresh, since a second call would otherwise append to the old parts and shift their
    // numbers.
    sprites_.clear();
    atlases_.clear();
    if (GetKey().HasResourceName()) {
        // A single picture is one part with one name. Whether it exists isn't checked here; Take()
        // stores null if it can't be found.
        atlases_.push_back({GetKey().ResourceName()});
        return 1;
    }
    // Zero parts means that there is nothing to load, while nullopt below reports an error.
    if (Type() == ResourceType::Sprite) return 0;
    if (!app::TheContent().ProfileOf(FullKey())) {
        log.Error(level, "Can't determine appropriate graph profile for resource '{}:{}'", DeduzUrazod::NameOf(Type()),
                  FullKey());
        return std::nullopt;
    }
    for (const PictureSheet& sheet : app::TheContent().Pictures(FullKey())) {
        // A sheet without pictures still gets an entry, so sheets with 3 and 0 pictures make two
        // parts. Preload() and LoadStep() therefore check for an empty one before they call
        // front().
        auto& names = atlases_.emplace_back();
        for (const SheetPicture& picture : sheet.pictures) names.push_back(picture.name);
    }
    return atlases_.size();
}

void GraphResource::Preload(size_t part) {
    if (!atlases_[part].empty()) gfx::PreloadSprite(NameOf(atlases_[part].front()));
}

gfx::SpriteState GraphResource::LoadStep(size_t part) {
    // Only the first picture is stepped, and Take() then looks up all names of the part. An empty
    // part is ready at once, so waiting for it ends.
    return atlases_[part].empty() ? gfx::SpriteState::Ready : gfx::LoadSpriteStep(NameOf(atlases_[part].front()));
}

void GraphResource::Take(size_t part) {
    // Names are compared ignoring case, so if two parts share a name, the one taken later wins. A
    // picture that isn't found is stored as null, which keeps its name known.
    for (const std::string& name : atlases_[part])
        sprites_[name] = LoadedSprite::Of(NameOf(name), gfx::FindSprite(NameOf(name)), Type());
}

const PictureLayout& GraphResource::Layout() const { return app::TheContent().Layout(GetKey().GroupName()); }

std::optional<Vector2> GraphResource::Position() const {
    const PictureLayout& layout = Layout();
    const auto found = layout.find(GetKey().ResourceName());
    // Nullopt differs from a position of (0, 0), which is a valid place.
    return found == layout.end() ? std::nullopt : std::optional(found->second);
}

bool GraphResource::HasAny() const {
    // Null entries don't count: a group whose pictures all failed has names but nothing to show.
    return std::ranges::any_of(sprites_, [](const auto& one) { return one.second != nullptr; });
}

GraphResource::Sprite GraphResource::GetLoadedSprite(const std::string& name, LogLevel level) const {
    const auto found = sprites_.find(name);
    // Pictures already taken are withheld until End(true), so callers don't see a half-loaded
    // group.
    if (Loaded() && found != sprites_.end()) return found->second;
    if (Loaded())
        log.Error(level, "Can't get sprite '{}' for resource '{}'", name, FullKey());
    else if (AsyncMode())
        log.Error(level, "Can't get sprites for resource '{}' because it is still loading", FullKey());
    else
        log.Error(level, "Can't get sprites for resource '{}'", FullKey());
    return nullptr;
}

// --- For scripts

// Returns what the content lists about this picture. One that was downloaded has no language.
static PictureSheet FileOf(const LoadedSprite& sprite) {
    // A copy of the list, because the search removes pictures from it.
    std::vector<PictureSheet> sheets = app::TheContent().Pictures(sprite.GroupName);
    for (PictureSheet& sheet : std::views::reverse(sheets)) {  // later ones replace pictures of earlier ones
        // Leaves just this sprite in the sheet, so callers can read pictures[0].
        std::erase_if(sheet.pictures, [&](const auto& one) { return !EqualIgnoringCase(one.name, sprite.Name); });
        if (!sheet.pictures.empty()) return std::move(sheet);
    }
    const auto [x, y, width, height] = sprite.Picture->area;
    const gfx::Texture* texture = sprite.Picture->texture.get();
    // The area is in fractions of the texture: a width of 0.25 in a texture 1024 wide gives 256.
    // Rounding keeps 255.99 from becoming 255. Without a texture the size is 0.
    const int w = texture ? std::lround(width * static_cast<float>(texture->Width())) : 0,
              h = texture ? std::lround(height * static_cast<float>(texture->Height())) : 0;
    // Returns exactly one picture, as callers rely on pictures[0]. The whole size equals the
    // visible one, since removed edges aren't known here.
    return {.pictures = {{.width = w, .height = h, .wholeWidth = w, .wholeHeight = h}}};
}

void LoadedSprite::Describe() {
    Class<LoadedSprite> c("DeduzUrazod.LoadedSprite");
    c.property("GroupName", &LoadedSprite::GroupName);
    c.property("Name", &LoadedSprite::Name);
    c.property("ResType", &LoadedSprite::ResType);
    c.property("SizeInTexture", +[](const LoadedSprite& sprite) {
        const SheetPicture picture = FileOf(sprite).pictures[0];
        return Vector2(static_cast<float>(picture.width), static_cast<float>(picture.height));
    });
    c.property("SizeOriginal", +[](const LoadedSprite& sprite) {  // before its transparent edges were removed
        const SheetPicture picture = FileOf(sprite).pictures[0];
        return Vector2(static_cast<float>(picture.wholeWidth), static_cast<float>(picture.wholeHeight));
    });
    c.property("Profile", +[](const LoadedSprite& sprite) { return ProfileOf(sprite.GroupName); });
    c.property("Language", +[](const LoadedSprite& sprite) { return FileOf(sprite).language; });
}

void GraphResource::Describe() {
    Class<GraphResource> c("DeduzUrazod.GraphResource");
    c.bases<IResource>();
    c.property("FullKey", &GraphResource::FullKey);
    c.property("LoadedSprite", &GraphResource::LoadedSprite);
    // The copy is sorted by the default order, so lookups in it are case-sensitive, unlike those
    // in `sprites_`.
    c.property("LoadedSprites", +[](const GraphResource& self) {
        return std::map<std::string, Sprite>(self.sprites_.begin(), self.sprites_.end());
    });
    c.method("GetLoadedSprite", +[](const GraphResource& self, const std::string& name, std::optional<LogLevel> level) {
        return self.GetLoadedSprite(name, level.value_or(LogLevel::Info));
    });
    c.method("TryGetSprite",
             +[](const GraphResource& self, const std::string& name, std::shared_ptr<gfx::Sprite>& picture) {
        const auto found = self.sprites_.find(name);
        const bool isKnown = found != self.sprites_.end();
        // A known picture that can't be shown still returns true but leaves `picture` unchanged,
        // so scripts should look at both.
        if (isKnown && found->second) picture = ForScripts(found->second->Picture);
        return isKnown;
    });
    c.property("Layout", +[](const GraphResource& self) {
        return std::map<std::string, Vector2>(self.Layout().begin(), self.Layout().end());
    });
    c.property("Position", &GraphResource::Position);
    c.property("LoadedProfile", &GraphResource::LoadedProfile);
}

}  // namespace DeduzUrazod
