/*
 * Gives scene items their shared behaviour: stored visibility, position and rotation, colour,
 * picture and a reset to the state at the start. OrderedInit() records that state, so
 * ResetToDefault() needs it to have run. A rotation moves the item by shift_, which later position
 * changes add again; both end in PositionChanged(), which keeps the root's polygon cache in step.
 * Scripts reach items through ISceneItem, whose members forward to the item, and the size fitter
 * uses the same methods to fill the view.
 */
#include "engine/scenes/items/scene_item.h"

#include "engine/database/data_access.h"
#include "engine/effects/effect_kinds.h"
#include "engine/effects/tavro_sprite.h"
#include "engine/scenes/camera_manager.h"
#include "engine/scenes/chapters.h"
#include "engine/scenes/items/polygons.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace DeduzUrazod {
namespace {

// Turns the point around the centre: (10, 0) around the origin by 90 degrees becomes (0, 10).
Vector2 Turned(Vector2 point, Vector2 center, float degrees) {
    const float angle = degrees * std::numbers::pi_v<float> / 180, c = std::cos(angle), s = std::sin(angle);
    const Vector2 offset = point - center;
    return center + Vector2(c * offset.x - s * offset.y, s * offset.x + c * offset.y);
}

}  // namespace

bool SceneItemAbstract::NameEquals(std::string_view name) const { return EqualIgnoringCase(Name(), name); }

// --- Visibility and input

void SceneItemAbstract::StoreVisible(bool isVisible) {
    // Nothing is written if the object's own flag already matches, whatever the state of its
    // parents.
    if (Host().IsActive() == isVisible) return;
    // The value is filed under chapter, scene and item name, so renaming an item detaches it from
    // what was stored. Without a scene only the object changes.
    if (scene_) DataAccess::SceneValueSet(CurChapterName(), scene_->SceneName(), Name(), isVisible, "item_vis");
    Host().SetActive(isVisible);
}

void SceneItemAbstract::StoreDisabled(bool isDisabled) {
    if (isDisabled_ == isDisabled) return;
    // The separate key keeps this apart from the visibility of the same item.
    if (scene_) DataAccess::SceneValueSet(CurChapterName(), scene_->SceneName(), Name(), isDisabled, "item_dis");
    isDisabled_ = isDisabled;
}

// --- Position and rotation

void SceneItemAbstract::OrderedInit() {
    // Layout positions are applied before this, so they are part of the default.
    defaultPosition_ = Host().WorldPosition();
    defaultScale_ = Host().Scale();
    defaultTurn_ = Host().Rotation();
    hotSpot_ = defaultHotSpot_;
    // Left empty if there is no effects component yet; ResetToDefault() then removes effects added
    // since.
    if (auto* effects = Host().Get<ShaderEffects>()) defaultEffects_ = effects->GetState();
}

void SceneItemAbstract::SetPosition(Vector2 position) {
    // shift_ is the offset from the last SetAngle(), so a turned item keeps it when moved. The
    // rotation centre stays where it was.
    Host().SetWorldPosition(position + shift_);
    PositionChanged();
}

Vector2 SceneItemAbstract::LocalPosition() const {
    const Object* parent = Host().Parent();
    return parent ? parent->ToLocal(Position()) : Position();
}

void SceneItemAbstract::SetLocalPosition(Vector2 position) {
    const Object* parent = Host().Parent();
    SetPosition(parent ? parent->ToWorld(position) : position);
}

// The angle counts from the default rotation, not from the current one. For example, position
// (100, 0) turned around (90, 0) by 90 degrees becomes (90, 10), and shift_ is (-10, 10).
void SceneItemAbstract::SetAngle(Vector2 center, float degrees) {
    const Vector2 position = Position(), turned = Turned(position, center, degrees);
    angle_ = degrees;
    rotationCenter_ = center;
    shift_ = turned - position;
    Host().SetRotation(defaultTurn_ + degrees);
    Host().SetWorldPosition(turned);
    PositionChanged();
}

// `center` is a share of the item's area, with (0.5, 0.5) as its middle. For an area at (-50, -20)
// of 100 by 40 and a scale of 2, (1, 0.5) lies at the position plus (100, 0).
void SceneItemAbstract::SetAngleSelf(Vector2 center, float degrees) {
    const Rect area = Area();
    SetAngle(Position() + (Vector2(area.x, area.y) + center * area.Size()) * Scale(), degrees);
}

// Adds a half and truncates, so negative values are rounded up as well: -10 becomes -9.
Vector2 SceneItemAbstract::HotSpotWithRotation() const {
    const Vector2 spot = Turned(hotSpot_, {}, angle_);
    return {std::trunc(spot.x + 0.5f), std::trunc(spot.y + 0.5f)};
}

void SceneItemAbstract::ResetToDefault() {
    // The angle and shift must be cleared before SetPosition() at the end, which adds shift_ and
    // passes angle_ on to the polygon cache.
    angle_ = 0;
    shift_ = {};
    Host().SetRotation(defaultTurn_);
    Host().SetScale(defaultScale_);
    hotSpot_ = defaultHotSpot_;
    // Looks the component up instead of calling Sorting(), which would add one.
    if (auto* sorting = Host().Get<SortingOrderProvider>()) {
        sorting->SetDefaultSortingLayer();
        sorting->SetDefaultOrderInLayer();
    }
    if (auto* effects = Host().Get<ShaderEffects>()) {
        if (defaultEffects_)
            effects->SetState(*defaultEffects_);
        else
            effects->RemoveAll();
    }
    SetPosition(defaultPosition_);
}

void SceneItemAbstract::PositionChanged() {
    auto* polygons = Host().Root().Get<PolygonsCache>();
    // Items without a polygon have no entry in the cache, and the update would log an error.
    if (polygons && Host().Get<Polygon>()) polygons->UpdatePolygon(ItemId(), angle_);
}

SortingOrderProvider& SceneItemAbstract::Sorting() const {
    auto* sorting = Host().Get<SortingOrderProvider>();
    return sorting ? *sorting : Host().Add<SortingOrderProvider>();
}

Rect SceneItemMask::Area() const {
    const auto* polygon = Host().Get<Polygon>();
    // Without an outline the box would have no points, so the object's rectangle is used.
    if (!polygon || polygon->Paths().empty()) return Host().Rectangle();
    BoundingBox box;
    for (const PolygonPoints& points : polygon->Paths()) {
        for (const Vector2 point : points) box.Add(point);
    }
    return box.ToRect();
}

// --- Colours and pictures

Color ColoredSceneItem::GetColor() const {
    // Items without a graphic report a default colour, and SetColor() does nothing for them.
    const Graphic* shown = Shown();
    return shown ? shown->GetColor() : Color();
}
void ColoredSceneItem::SetColor(Color color) {
    if (Graphic* shown = Shown()) shown->SetColor(color);
}
void ColoredSceneItem::SetAlpha(float alpha) {
    // Reads the whole colour first so that red, green and blue stay.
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
    const auto* picture = Host().Get<TavroAbstractSprite>();
    return picture ? picture->SpriteName() : "";
}
void SceneItemSprite::SetSprite(const std::string& name) {
    auto* picture = Host().Get<TavroAbstractSprite>();
    if (!picture) return;
    picture->ShowSprite(name);
    // Comes after the new picture, whose size it takes.
    picture->SetNativeSize();
}
float SceneItemSprite::HighlightIntensity() const {
    auto* effects = Host().Get<ShaderEffects>();
    const auto effect = effects ? effects->Get(EffectHighlight::name) : nullptr;
    // A missing effect reads as 0. The cast relies on the name belonging to EffectHighlight alone.
    return effect ? static_cast<const EffectHighlight&>(*effect).amount : 0;
}
void SceneItemSprite::SetHighlightIntensity(float intensity) {
    if (intensity > 0) {
        if (const auto effect = Effects().Set<EffectHighlight>(true))
            effect->Change(&EffectHighlight::amount, intensity);
        return;
    }
    // If the effect were only switched off, the next picture would switch it on again.
    if (HighlightIntensity() != 0) Effects().Remove(EffectHighlight::name);
}

void SceneSizeFitter::OnEnabled() {
    auto* item = Host().Get<SceneItemAbstract>();
    // Both sizes are divisors below, so an item without a size is left as it is.
    if (!item || item->NativeSize().x <= 0 || item->NativeSize().y <= 0) return;
    const Ref<Camera> camera = CameraManager::ActiveCamera();
    const Vector2 screen = TheScreen().CanvasSize();
    // Without a camera the view is the canvas centred on the origin: 1920 by 1080 starts at (-960,
    // -540).
    const Rect view =
        camera ? CameraManager::GetCameraWorldRect(*camera) : Rect{-screen.x / 2, -screen.y / 2, screen.x, screen.y};
    // Each direction is scaled on its own, so the proportions can change: a view of 1920 by 1080
    // and a size of 960 by 1080 give (2, 1).
    item->SetScale({view.width / item->NativeSize().x, view.height / item->NativeSize().y});
    item->SetCenterPosition(view.Center());
}

// --- Scripts and templates

namespace {

// `onItem<&SceneItemAbstract::Show>` calls Show() on the item of an ISceneItem.
template <auto method>
constexpr auto onItem = nullptr;
// Deduces class, result and arguments from the method pointer, so one line binds a method. The
// leading plus turns the lambda into a plain function pointer. C is the class that declares the
// method, so inherited ones work too.
template <class C, class R, class... A, R (C::*method)(A...)>
constexpr auto onItem<method> = +[](ISceneItem& one, A... a) -> R { return (one.Item().*method)(a...); };
// Const methods have a different pointer type and need this second form.
template <class C, class R, class... A, R (C::*method)(A...) const>
constexpr auto onItem<method> = +[](ISceneItem& one, A... a) -> R { return (one.Item().*method)(a...); };

}  // namespace

void ISceneItem::Describe() {
    using Item = SceneItemAbstract;
    Class<ISceneItem> c("DeduzUrazod.Scene.SceneItems.ISceneItem");
    c.property("Type", onItem<&Item::Type>);
    c.property("Id", onItem<&Item::ItemId>);
    c.property("Name", onItem<&Item::Name>);
    c.property("GameObject", onItem<&Item::Host>);
    c.method("NameEquals", onItem<&Item::NameEquals>);
    c.method("Show", onItem<&Item::Show>);
    c.method("Hide", onItem<&Item::Hide>);
    c.method("Enable", onItem<&Item::Enable>);
    c.method("Disable", onItem<&Item::Disable>);
    c.property("Active", onItem<&Item::IsShown>, onItem<&Item::SetShown>);
    // Reads the object's own flag, but writes like Active, through SetShown().
    c.property("ActiveSelf", +[](ISceneItem& one) { return one.Item().Host().IsActive(); }, onItem<&Item::SetShown>);
    c.property("Disabled", onItem<&Item::Disabled>, onItem<&Item::SetDisabled>);

    c.property("Position", onItem<&Item::Position>, onItem<&Item::SetPosition>);
    c.property("LocalPosition", onItem<&Item::LocalPosition>, onItem<&Item::SetLocalPosition>);
    c.property("CenterPosition", onItem<&Item::CenterPosition>, onItem<&Item::SetCenterPosition>);
    c.property("Scale", onItem<&Item::Scale>, onItem<&Item::SetScale>);
    c.property("NativeSize", onItem<&Item::NativeSize>);
    c.property("Size", onItem<&Item::Size>);
    c.property("Angle", onItem<&Item::Angle>);
    c.property("RotCenter", onItem<&Item::RotCenter>);
    c.method("SetAngle", onItem<&Item::SetAngle>);
    c.method("SetAngleSelf", onItem<&Item::SetAngleSelf>);
    c.property("DefaultHotSpot", onItem<&Item::DefaultHotSpot>);
    c.property("HotSpot", onItem<&Item::HotSpot>, onItem<&Item::SetHotSpot>);
    c.property("HotSpotWithRotation", onItem<&Item::HotSpotWithRotation>);

    // Sorting() adds the component if it is missing, so even a read can add it.
    c.property("SortingLayer", +[](ISceneItem& one) { return one.Item().Sorting().SortingLayer(); },
               +[](ISceneItem& one, Layer layer) { one.Item().Sorting().SetSortingLayer(layer); });
    c.property("OrderInLayer", +[](ISceneItem& one) { return one.Item().Sorting().OrderInLayer(); },
               +[](ISceneItem& one, int order) { one.Item().Sorting().SetOrderInLayer(order); });
    c.method("SetDefaultOrderInLayer", +[](ISceneItem& one) { one.Item().Sorting().SetDefaultOrderInLayer(); });
    c.method("ResetToDefault", onItem<&Item::ResetToDefault>);
}

void SceneItemAbstract::Describe() {
    Enumeration<SceneItemType> type("DeduzUrazod.Scene.SceneItems.SceneItemType");
    type.value("Custom", SceneItemType::Custom);
    type.value("Rect", SceneItemType::Rect);
    type.value("ColorRect", SceneItemType::ColorRect);
    type.value("Mask", SceneItemType::Mask);
    type.value("Sprite", SceneItemType::Sprite);
    type.value("Animation", SceneItemType::Animation);
    type.value("Text", SceneItemType::Text);
    type.value("Button", SceneItemType::Button);
    type.value("Video", SceneItemType::Video);
    type.value("ParticleSystem", SceneItemType::ParticleSystem);

    ISceneItem::Describe();
    Class<SceneItemAbstract> c("DeduzUrazod.Scene.SceneItems.SceneItemAbstract");
    c.bases<ISceneItem, Component>();  // in this order, since both have an "Id"
    c.parts<&SceneItemAbstract::defaultHotSpot_>();
    c.property("HasEffectsInstance", +[](const SceneItemAbstract& item) {  // unlike `Effects`, doesn't add any
        return item.Host().GetInChildren<ShaderEffects>() != nullptr;
    });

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
    // Effects() returns a reference, so unlike for particles the pointer isn't null.
    c.property("Effects", +[](const SceneItemSprite& item) -> ShaderEffects* { return &item.Effects(); });
    c.property("HighlightIntensity", &SceneItemSprite::HighlightIntensity, &SceneItemSprite::SetHighlightIntensity);
}

}  // namespace DeduzUrazod
