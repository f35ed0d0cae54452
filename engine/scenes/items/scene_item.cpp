#include "engine/scenes/items/scene_item.h"

#include "engine/database/data_access.h"
#include "engine/effects/effect_kinds.h"
#include "engine/scenes/camera_manager.h"
#include "engine/scenes/items/polygons.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

Vector2 Turned(Vector2 place, Vector2 center, float degrees) {
    const float angle = degrees * std::numbers::pi_v<float> / 180, c = std::cos(angle), s = std::sin(angle);
    const Vector2 way = place - center;
    return center + Vector2(c * way.x - s * way.y, s * way.x + c * way.y);
}

}  // namespace

// --- Shown, enabled

void SceneItemAbstract::KeepVisible(bool isVisible) {
    if (Host().IsActive() == isVisible) return;
    if (scene_) DataAccess::SceneValueSet({}, scene_->SceneName(), Name(), isVisible, "item_vis");
    Host().SetActive(isVisible);
}

void SceneItemAbstract::KeepDisabled(bool isDisabled) {
    if (isDisabled_ == isDisabled) return;
    if (scene_) DataAccess::SceneValueSet({}, scene_->SceneName(), Name(), isDisabled, "item_dis");
    isDisabled_ = isDisabled;
}

// --- Place

void SceneItemAbstract::OrderedInit() {
    defaultPosition_ = Host().WorldPosition();
    defaultScale_ = Host().Scale();
    defaultTurn_ = Host().Turn();
}

void SceneItemAbstract::SetPosition(Vector2 position) {
    Host().SetWorldPosition(position + shift_);
    PlaceChanged();
}

void SceneItemAbstract::SetAngle(Vector2 center, float degrees) {
    const Vector2 position = Position(), turned = Turned(position, center, degrees);
    angle_ = degrees;
    shift_ = turned - position;
    Host().SetTurn(defaultTurn_ + degrees);
    Host().SetWorldPosition(turned);
    PlaceChanged();
}

void SceneItemAbstract::SetAngleSelf(Vector2 center, float degrees) { SetAngle(Position() + center * Size(), degrees); }

void SceneItemAbstract::ResetToDefault() {
    angle_ = 0;
    shift_ = {};
    Host().SetTurn(defaultTurn_);
    Host().SetScale(defaultScale_);
    if (auto* sorting = Host().Get<SortingOrderProvider>()) sorting->ResetToDefault();
    SetPosition(defaultPosition_);
}

void SceneItemAbstract::PlaceChanged() {
    auto* polygons = Host().Root().Get<PolygonsCache>();
    if (polygons && Host().Get<Polygon>()) polygons->UpdatePolygon(ItemId(), angle_);
}

SortingOrderProvider& SceneItemAbstract::Sorting() const {
    auto* sorting = Host().Get<SortingOrderProvider>();
    return sorting ? *sorting : Host().Add<SortingOrderProvider>();
}

// --- Colours and pictures

Color ColoredSceneItem::GetColor() const {
    const Graphic* shown = Shown();
    return shown ? shown->GetColor() : Color();
}
void ColoredSceneItem::SetColor(Color color) {
    if (Graphic* shown = Shown()) shown->SetColor(color);
}
void ColoredSceneItem::SetAlpha(float alpha) {
    Color color = GetColor();
    color.a = alpha;
    SetColor(color);
}
void ColoredSceneItem::OrderedInit() {
    SceneItemAbstract::OrderedInit();
    defaultColor_ = GetColor();
}
void ColoredSceneItem::ResetToDefault() {
    SceneItemAbstract::ResetToDefault();
    SetColor(defaultColor_);
}

std::string SceneItemSprite::Sprite() const {
    const auto* image = Host().Get<Image>();
    return image ? image->Sprite() : "";
}
void SceneItemSprite::SetSprite(const std::string& name) {
    auto* image = Host().Get<Image>();
    if (!image) return;
    image->SetSprite(name);
    image->SetNativeSize();
}
void SceneItemSprite::SetHighlightIntensity(float intensity) {
    if (std::exchange(highlight_, intensity) == intensity) return;
    const auto effect = Effects().Set<EffectHighlight>(intensity > 0);
    effect->Change(&EffectHighlight::amount, 1 + intensity);
}
void SceneItemSprite::OrderedInit() {
    ColoredSceneItem::OrderedInit();
    if (auto* effects = Host().Get<ShaderEffects>()) defaultEffects_ = effects->GetState();
}
void SceneItemSprite::ResetToDefault() {
    ColoredSceneItem::ResetToDefault();
    highlight_ = 0;
    if (defaultEffects_)
        Effects().SetState(*defaultEffects_);
    else if (auto* effects = Host().Get<ShaderEffects>())
        effects->RemoveAll();
}

void SceneSizeFitter::OnEnabled() {
    auto* item = Host().Get<SceneItemAbstract>();
    const Ref<Camera> camera = CameraManager::ActiveCamera();
    if (!item || !camera || item->NativeSize().x <= 0 || item->NativeSize().y <= 0) return;
    const Rect seen = CameraManager::GetCameraWorldRect(*camera);
    item->SetScale({seen.width / item->NativeSize().x, seen.height / item->NativeSize().y});
    item->SetCenterPosition(seen.Center());
}

// --- For scripts and templates

void SceneItemAbstract::Describe() {
    Enumeration<SceneItemType> type("DeduzUrazod.Scene.SceneItems.SceneItemType");
    type.value("Rect", SceneItemType::Rect);
    type.value("ColorRect", SceneItemType::ColorRect);
    type.value("Mask", SceneItemType::Mask);
    type.value("Sprite", SceneItemType::Sprite);
    type.value("Button", SceneItemType::Button);

    Class<SceneItemAbstract> c("DeduzUrazod.Scene.SceneItems.SceneItemAbstract");
    c.bases<Component>();
    c.property("Type", &SceneItemAbstract::Type);
    c.property("Id", &SceneItemAbstract::ItemId);
    c.property("Name", &SceneItemAbstract::Name);
    c.method("Show", &SceneItemAbstract::Show);
    c.method("Hide", &SceneItemAbstract::Hide);
    c.method("Enable", &SceneItemAbstract::Enable);
    c.method("Disable", &SceneItemAbstract::Disable);
    c.property("Active", &SceneItemAbstract::IsShown, &SceneItemAbstract::SetShown);
    c.property("Disabled", &SceneItemAbstract::Disabled, &SceneItemAbstract::SetDisabled);
    c.property("Position", &SceneItemAbstract::Position, &SceneItemAbstract::SetPosition);
    c.property("CenterPosition", &SceneItemAbstract::CenterPosition, &SceneItemAbstract::SetCenterPosition);
    c.property("Scale", &SceneItemAbstract::Scale, &SceneItemAbstract::SetScale);
    c.property("NativeSize", &SceneItemAbstract::NativeSize);
    c.property("Size", &SceneItemAbstract::Size);
    c.property("Angle", &SceneItemAbstract::Angle);
    c.method("SetAngle", &SceneItemAbstract::SetAngle);
    c.method("SetAngleSelf", &SceneItemAbstract::SetAngleSelf);
    c.method("ResetToDefault", &SceneItemAbstract::ResetToDefault);

    ColoredSceneItem::Describe();
    SceneItemSprite::Describe();
    Class<SceneItemRect> rect("DeduzUrazod.Scene.SceneItems.SceneItemRect");
    rect.bases<SceneItemAbstract>();
    Class<SceneItemMask> mask("DeduzUrazod.Scene.SceneItems.SceneItemMask");
    mask.bases<SceneItemAbstract>();
    Class<SceneItemColorRect> colorRect("DeduzUrazod.Scene.SceneItems.SceneItemColorRect");
    colorRect.bases<ColoredSceneItem>();
    Class<SceneSizeFitter> fitter("DeduzUrazod.Scene.SceneSizeFitter");
    fitter.bases<Component>();
}

void ColoredSceneItem::Describe() {
    Class<ColoredSceneItem> c("DeduzUrazod.Scene.SceneItems.ColoredSceneItem");
    c.bases<SceneItemAbstract>();
    c.property("Color", &ColoredSceneItem::GetColor, &ColoredSceneItem::SetColor);
    c.property("Alpha", &ColoredSceneItem::Alpha, &ColoredSceneItem::SetAlpha);
}

void SceneItemSprite::Describe() {
    Class<SceneItemSprite> c("DeduzUrazod.Scene.SceneItems.SceneItemSprite");
    c.bases<ColoredSceneItem>();
    c.property("Sprite", &SceneItemSprite::Sprite, &SceneItemSprite::SetSprite);
    c.property("Effects", +[](const SceneItemSprite& item) -> ShaderEffects* { return &item.Effects(); });
    c.property("HighlightIntensity", &SceneItemSprite::HighlightIntensity, &SceneItemSprite::SetHighlightIntensity);
}

}  // namespace DeduzUrazod
