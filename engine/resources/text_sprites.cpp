/*
 * Supplies pictures for names within text, taken from sprites in graphic groups. An asset that
 * begins joins the active list and fills its pictures from groups already loaded; for the others
 * it subscribes and fills them in OnLoaded(). The text side asks through one callback, which
 * searches the active assets in order. OnEnd() undoes all this for an asset, and the holder ends
 * its assets when it is disposed of.
 */
#include "engine/resources/text_sprites.h"

#include "engine/resources/graph_resource.h"
#include "engine/resources/resource_helper.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

namespace DeduzUrazod {
namespace {

// The active assets, the latest first.
auto& Active() {
    // Never freed, so it still exists while static objects are destroyed. The pointers don't own
    // the assets, so an asset must leave through OnEnd() before it dies.
    static auto& active = *new std::vector<Tavro_TMP_SpriteAsset*>;
    return active;
}

float PixelsPerUnit(const std::string& group) {
    const GraphProfile* profile = app::TheContent().ProfileOf(group);
    return profile ? static_cast<float>(profile->ppu) : 1;
}

lettering::InlinePicture Measured(const GlyphData& glyph, std::shared_ptr<const gfx::Sprite> sprite) {
    constexpr float capital = 0.95f;  // relative to the font size
    // Converts sprite heights to font sizes. At scale 1 a sprite 50 high gives 0.019, so a bearing
    // of 40 puts the bottom at 0.76 - 0.95 = -0.19. The height must not be 0.
    const float unit = capital * glyph.scale / sprite->size.y;
    return {.sprite = std::move(sprite),
            .height = capital * glyph.scale,
            .bottom = glyph.horizontalBearingY * unit - capital * glyph.scale,
            .left = glyph.horizontalBearingX / PixelsPerUnit(glyph.group) * unit,
            .advance = glyph.horizontalAdvance * unit};
}

}  // namespace

Tavro_TMP_SpriteAsset::Tavro_TMP_SpriteAsset(Glyphs glyphs, std::shared_ptr<Tavro_TMP_SpriteAsset> fallback)
    : glyphs_(std::move(glyphs)), fallback_(std::move(fallback)) {}

void Tavro_TMP_SpriteAsset::OnBegin() {
    // Makes a repeated OnBegin() start afresh, without a second list entry or subscription.
    OnEnd();
    if (const auto holder = Container::Find<ITMP_SpriteAssetsHolder>())
        holder->Register(std::static_pointer_cast<Tavro_TMP_SpriteAsset>(shared_from_this()));
    // The fallback begins first, so this asset lands in front of it and wins where both know a
    // name.
    if (fallback_) fallback_->OnBegin();
    Active().insert(Active().begin(), this);
    std::set<Group> groups;
    for (const auto& [name, glyph] : glyphs_) {
        if (glyph.resType == ResourceType::UISprite || glyph.resType == ResourceType::SceneSprite)
            groups.emplace(glyph.resType, glyph.group);
    }
    for (const Group& group : groups) Fill(group);
    lettering::SetInlinePictures([](std::string_view name) {
        for (const Tavro_TMP_SpriteAsset* asset : Active()) {
            if (auto picture = asset->Find(name)) return picture;
        }
        return std::optional<lettering::InlinePicture>();
    });
}

void Tavro_TMP_SpriteAsset::OnEnd() {
    for (const auto& [type, group] : std::exchange(awaited_, {}))
        ResManagerProvider::Get(type)->UnsubscribeFromResourceLoadEnd(group, {*this, &Tavro_TMP_SpriteAsset::OnLoaded});
    // The pictures go before SpritesChanged(), which is called only if the asset was active.
    pictures_.clear();
    if (std::erase(Active(), this) > 0) gfx::SpritesChanged();
}

void Tavro_TMP_SpriteAsset::Fill(const Group& group) {
    IResManager& manager = *ResManagerProvider::Get(group.first);
    const auto resource = manager.GetResource<GraphResource>(group.second, LogLevel::Mute);
    if (!resource || !resource->Loaded()) {
        manager.SubscribeToResourceLoadEnd(group.second, {*this, &Tavro_TMP_SpriteAsset::OnLoaded});
        // Remembered so that OnEnd() can unsubscribe and OnLoaded() can tell which types are still
        // missing.
        awaited_.insert(group);
        return;
    }
    for (const auto& [name, glyph] : glyphs_) {
        if (group != Group(glyph.resType, glyph.group)) continue;
        if (const auto sprite = resource->GetLoadedSprite(name, LogLevel::Mute))
            pictures_[name] = Measured(glyph, sprite->Picture);
        else
            LogError("Can't load sprite with name '{}' from group '{}'!", name, group.second);
    }
}

void Tavro_TMP_SpriteAsset::OnLoaded(const std::string& group) {
    for (const ResourceType type : {ResourceType::UISprite, ResourceType::SceneSprite}) {
        IResManager& manager = *ResManagerProvider::Get(type);
        const auto resource = manager.GetResource<GraphResource>(group, LogLevel::Mute);
        // The event names only the group, so both types are tried. The erase() comes last in the
        // condition: a type that isn't loaded yet must stay awaited.
        if (!resource || !resource->Loaded() || awaited_.erase({type, group}) == 0) continue;
        manager.UnsubscribeFromResourceLoadEnd(group, {*this, &Tavro_TMP_SpriteAsset::OnLoaded});
        Fill({type, group});
    }
    gfx::SpritesChanged();
}

std::optional<lettering::InlinePicture> Tavro_TMP_SpriteAsset::Find(std::string_view name) const {
    const auto found = pictures_.find(name);
    if (found != pictures_.end()) return found->second;
    // An empty picture still counts as found, so the search ends at this asset; only an unknown
    // name passes on to the next.
    if (glyphs_.contains(std::string(name))) return lettering::InlinePicture();  // not loaded yet
    return {};
}

void GlyphData::Describe() {
    Class<GlyphData> c("DeduzUrazod.GlyphData");
    // The json() names are the keys in the data file, and renaming one breaks reading it.
    c.field("group", &GlyphData::group).json("group");
    c.field("resType", &GlyphData::resType).json("resType");
    c.field("horizontalBearingX", &GlyphData::horizontalBearingX).json("horizontalBearingX");
    c.field("horizontalBearingY", &GlyphData::horizontalBearingY).json("horizontalBearingY");
    c.field("horizontalAdvance", &GlyphData::horizontalAdvance).json("horizontalAdvance");
    c.field("scale", &GlyphData::scale).json("scale");
}

void TMP_SpriteAssetsHolder::Dispose() {
    for (const auto& asset : std::exchange(assets_, {})) asset->OnEnd();
}

void TMP_SpriteAssetsHolder::Start() {
    Container::Register<ITMP_SpriteAssetsHolder>(std::make_shared<TMP_SpriteAssetsHolder>());
    // The holder must be registered before this, because OnBegin() looks it up to hand over the
    // asset, and nothing here keeps the asset after the statement.
    if (const auto text = ResourceHelper::ReadAsset("Assets/GameData/text_sprites.json"))
        Make<Tavro_TMP_SpriteAsset>(FromJson<Glyphs>(*text))->OnBegin();
}

}  // namespace DeduzUrazod
