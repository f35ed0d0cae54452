/*
 * Shows one stage of a garden: the sign with its price, the spot on the ground and the restored
 * pictures. RestoreAnimation() reveals the pictures from bottom to top: Veil() puts each under a
 * mask, ShowUpTo() moves the edge of all masks and the light to a common height, and Unveil() puts
 * the pictures back where they were. Between Veil() and Unveil(), veiled_ and light_ hold what has
 * to be undone.
 */
#include "game/decor/ui_decor_stage.h"

#include "engine/core/container.h"
#include "game/economy/player_game.h"
#include "game/settings/tools.h"
#include "platform/audio/audio.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace Game {

// --- Sign

void UiDecorActionSpot::Setup(int price) {
    price_ = price;
    for (const auto& text : unlockPrice_) text->SetText(Tools::NumberToString(price));
    UpdateHighlight();
}

void UiDecorActionSpot::UpdateHighlight() {
    const bool isAffordable = Container::Get<IPlayerGame>()->GetCurrencyValue(CurrencyType::Gold) >= price_;
    affordable_->SetActive(isAffordable);
    tooDear_->SetActive(!isAffordable);
    // Leaves a breathing icon alone if nothing has changed, since this runs at every change of the
    // gold. At a price of 100, going from 150 to 120 changes nothing here; going to 80 stops the
    // breathing.
    if (isAffordable == animations_.Exists(breath_)) return;
    const Ref<Object> icon = &Icon();
    if (isAffordable) {
        Tween breathing{.seconds = 1, .ease = Ease::InOutSine, .target = icon, .times = 0, .back = true};
        breathing.step = [icon](float t) { icon->SetScale(Lerp(1, 1.3f, t)); };
        breath_ = animations_.Register(breathing);
    } else {
        animations_.Cancel(breath_);
        // The cancelled animation may have left the icon at a scale between 1 and 1.3.
        icon->SetScale(1);
    }
}

// The whole sign counts, not only its icon, which makes it easier to grab.
bool UiDecorActionSpot::CanDrag(Vector2 worldPosition) const {
    return Host().Rectangle().Contains(Host().ToLocal(worldPosition));
}

void UiDecorActionSpot::Describe() {
    Class<UiDecorActionSpot> c("Game.UiDecorActionSpot");
    c.bases<Component>();
    c.property("ActionIconRt", &UiDecorActionSpot::Icon);
    c.method("SetVisible", +[](UiDecorActionSpot& spot, bool isVisible) { spot.Host().SetActive(isVisible); });
    c.method("SetVisibleIcon", &UiDecorActionSpot::SetVisibleIcon);
    c.method("CanDrag", &UiDecorActionSpot::CanDrag);
    c.parts<&UiDecorActionSpot::unlockPrice_, &UiDecorActionSpot::actionIcon_, &UiDecorActionSpot::affordable_,
            &UiDecorActionSpot::tooDear_>();
}

// --- Stage

void UiDecorStage::Setup(const Look& look) {
    actionSpot_->Host().SetActive(look.hasActionSpot);
    restoreSpot_->SetActive(look.hasRestoreSpot);
    for (const auto& image : images_) image->Host().SetActive(look.isCompleted);
}

// Measured in the coordinates of the pictures' parents. During the animation those are the masks,
// so callers have to measure before the pictures are veiled.
Rect UiDecorStage::Bounds() const {
    BoundingBox box;
    for (const auto& image : images_) {
        const Rect picture = image->Host().RectangleIn(*image->Host().Parent());
        box.Add({picture.x, picture.y});
        box.Add({picture.XMax(), picture.YMax()});
    }
    return box.ToRect();
}

namespace {
constexpr float softness = 34;  // height of the mask's soft edge, as in the template
constexpr float speed = 600;    // units per second
}  // namespace

Task<bool> UiDecorStage::RestoreAnimation(Ref<Object> stageAnimPrefab) {
    if (images_.empty()) co_return false;
    CancelAnimation();
    const Rect bounds = Bounds();
    Veil(*stageAnimPrefab);
    audio::Play("main_screen:restore_fragment");
    // The edge travels the height of the pictures plus its own softness, so that it leaves them
    // completely. A height of 266 takes (266 + 34) / 600 = 0.5 seconds.
    Tween rising{.seconds = (bounds.height + softness) / speed};
    rising.step = [this, bounds](float t) { ShowUpTo(Lerp(bounds.y, bounds.YMax() + softness, t)); };
    const bool isForced = co_await animations_.Play(rising);
    // Also needed after a cancellation: the pictures must leave their masks, and they then appear
    // in full.
    Unveil();
    if (!isForced) Breathe();
    co_return isForced;
}

// Lets the restored pictures swell for a moment.
void UiDecorStage::Breathe() {
    for (const auto& image : images_) {
        const Ref<Object> picture = &image->Host();
        // Grows a picture by 3%, but by no more than 8 units of width: 200 units wide gives 0.03,
        // 800 gives 0.01. The inner maximum avoids a division by zero.
        const float more = std::min(0.03f, 8 / std::max(picture->Size().x, 1.0f));
        Tween breathing{.seconds = 0.16f, .ease = Ease::OutSine, .target = picture, .back = true, .settles = true};
        breathing.step = [picture, more](float t) { picture->SetScale(1 + more * t); };
        animations_.Register(breathing);
    }
}

// Each picture gets its own mask, so that it stays between its neighbours. A single light runs over all of them.
void UiDecorStage::Veil(const Object& stageAnimPrefab) {
    const Rect bounds = Bounds();
    // Needs at least one picture, which RestoreAnimation() has checked. The light fades at the top
    // of the largest picture, even if a smaller one reaches higher.
    const Object& largest = std::ranges::max(images_, {}, [](const auto& image) {
        const Vector2 size = image->Host().Size();
        return size.x * size.y;
    })->Host();
    lightEnds_ = largest.RectangleIn(*largest.Parent()).YMax();
    for (const auto& image : images_) {
        Object& picture = image->Host();
        Object& mask = Object::Copy(stageAnimPrefab, picture.Parent());
        // The template's first child must be the light. The first copy's light is moved out of its
        // mask to serve all pictures; those of the other copies are destroyed.
        Object& light = *mask.Children().front();
        if (light_) {
            Destroy(light);
        } else {
            light_ = &light;
            light.SetParent(picture.Parent());
            light.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
            light.SetWidth(bounds.width);
        }
        // Saved before the picture changes its parent, because Unveil() restores this placement.
        // The mask takes over the picture's placement and its index among its siblings.
        veiled_.push_back({&picture, &mask, picture.GetPlacement()});
        mask.SetPlacement(picture.GetPlacement());
        mask.SetIndex(picture.Index());
        mask.SetActive(true);
        picture.SetParent(&mask, Object::Keep::WorldPlacement);
        picture.SetActive(true);
    }
    light_->SetActive(true);
    light_->MoveToEnd();
    light_->SetLocalPosition({bounds.Center().x, bounds.y});
}

void UiDecorStage::ShowUpTo(float height) const {
    for (const auto& [picture, mask, home] : veiled_) {
        const Rect bounds = mask->RectangleIn(*mask->Parent());
        // How much of the picture's top is still hidden. For a picture from 0 to 200, height 50
        // hides 150, and height 234 gives -34, which pushes the soft edge out above the picture.
        // The negative padding at the bottom keeps that side from looking faded.
        const float hidden = std::clamp(bounds.YMax() - height, -softness, bounds.height);
        mask->Get<Clip>()->SetPadding({.top = hidden, .bottom = -softness});
    }
    light_->SetLocalPosition({light_->LocalPosition().x, height - softness / 2});
    // With lightEnds_ at 200, the light is fully visible up to height 200, half at 217 and gone at
    // 234.
    light_->Get<Group>()->SetAlpha(std::clamp((lightEnds_ + softness - height) / softness, 0.0f, 1.0f));
}

// Can be called again without effect, since the list and light_ are emptied. Each picture leaves
// its mask before that is destroyed, and gets its placement back only under its old parent, to
// which it refers.
void UiDecorStage::Unveil() {
    for (const auto& [picture, mask, home] : std::exchange(veiled_, {})) {
        const int index = mask->Index();
        picture->SetParent(mask->Parent(), Object::Keep::WorldPlacement);
        picture->SetPlacement(home);
        picture->SetIndex(index);
        Destroy(*mask);
    }
    if (light_) Destroy(*light_);
    // Veil() takes a light from the template only if this is null.
    light_ = nullptr;
}

void UiDecorStage::Describe() {
    Class<UiDecorStage> c("Game.UiDecorStage");
    c.bases<Component>();
    c.property("Active", &UiDecorStage::Active);
    c.property("ActionSpot", &UiDecorStage::ActionSpot);
    c.property("ActionSpotIconRt", +[](const UiDecorStage& stage) { return &stage.ActionSpot().Icon(); });
    c.property("RestoreSpotRt", &UiDecorStage::RestoreSpot);
    c.parts<&UiDecorStage::actionSpot_, &UiDecorStage::restoreSpot_, &UiDecorStage::images_>();
}

}  // namespace Game
