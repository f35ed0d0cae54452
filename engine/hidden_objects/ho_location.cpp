#include "engine/hidden_objects/ho_location.h"

#include "engine/core/app_global.h"
#include "engine/core/container.h"
#include "engine/scenes/items/item_found.h"
#include "engine/scenes/items/items_collection.h"
#include "engine/scenes/scenes_manager.h"
#include "platform/audio/audio.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace DeduzUrazod {
namespace {

constexpr int hintsAtOnce = 3;

void ShowShadow(const SceneItemAbstract& item, bool isShown) {
    if (Object* shadow = item.Host().Parent()->Find(item.Name() + "_shadow")) shadow->SetActive(isShown);
}

void GoBack() { Container::Get<IScenesManager>()->SwitchSceneBackward().LetRun(); }

}  // namespace

void HoLocation::OnInit() {
    AbstractHoLocation::OnInit();
    btnBack_->OnClick.Add(*this, [] { GoBack(); });
    btnHint_->OnClick.Add(*this, &HoLocation::OnClickHint);
    foundFill_->MovePivot({0, 0.5f});
}

void HoLocation::OnActivate() {
    AbstractHoLocation::OnActivate();
    AppGlobal::CalcTouchPoly(TheScreen().CanvasSize().y, TheScreen().Pixels().y);
    ++visit_;
    allFound_->SetActive(false);
    hintsLeft_ = hintsAtOnce;
    ShowHintsLeft();
}

void HoLocation::OnDeactivate() {
    AbstractHoLocation::OnDeactivate();
    for (const auto& [id, effect] : std::exchange(hinted_, {})) {
        if (effect) Destroy(effect->Host());
    }
}

// The scene lies on the screen, in whose middle is (0, 0).
Rect HoLocation::VisibleArea() const {
    const Vector2 size = TheScreen().CanvasSize();
    const Rect safe = AppGlobal::SafeArea().value_or(Rect{0, 0, 1, 1});
    return {(safe.x - 0.5f) * size.x, (safe.y - 0.5f) * size.y, safe.width * size.x, safe.height * size.y};
}

// --- The panel

void HoLocation::SetTaskData(int place, const std::string& hoItemName, int left) {
    const HiddenObjectBase& first = *GetMembers(hoItemName)->front();
    const auto* picture = first.sceneItem->Host().Get<Image>();
    const std::string& key = first.setName.empty() ? hoItemName : first.setName;
    tasks_[place]->Show(picture->Sprite(), Translated(SceneName(), key), left);
}

void HoLocation::OnSearchChanged() {
    if (ItemsFound() == 0) {
        for (const Ref<SceneItemAbstract>& item : Items()->Objects()) ShowShadow(*item, item->IsShown());
    }
    constexpr float least = 30, edges = 8;
    const float part = static_cast<float>(ItemsFound()) / static_cast<float>(std::max(1, ItemsToFindTotal()));
    foundText_->SetText(fmt::format("{}/{}", ItemsFound(), ItemsToFindTotal()));
    foundFill_->SetActive(ItemsFound() > 0);
    foundFill_->SetWidth(std::max(least, (foundFill_->Parent()->Size().x - edges) * part));
}

// --- Finds

void HoLocation::StartItemFoundAnim(SceneItemAbstract& item) {
    ShowShadow(item, false);
    Burst(found_, item.CenterPosition());
    BringItemToFront(item);
    const Object& target = tasks_[TaskOf(item)]->Place();
    const float size = std::min(target.Size().x / item.NativeSize().x, target.Size().y / item.NativeSize().y);
    AnimationHelper::FlyAnim(Movements(), item, target.ToWorld(target.Rectangle().Center()), size,
                             SearchTask::FlightSeconds,
                             Action<bool>(*this, [this, found = Ref<SceneItemAbstract>(&item)](bool forced) {
                                 if (found) CompleteItemFoundAnim(*found, forced);
                             }));
}

void HoLocation::PlayItemFoundSound() { audio::Play("preload:collect_reward"); }
void HoLocation::PlayShowHintSound() { audio::Play("preload:window_open"); }

Skeleton& HoLocation::Burst(const Ref<Skeleton>& effect, Vector2 place) {
    Skeleton& copy = Object::Copy(*effect, effects_.Get());
    copy.Host().SetWorldPosition(place);
    copy.Ended.Add(*this, [object = Ref<Object>(&copy.Host())] {
        if (object) Destroy(*object);
    });
    return copy;
}

Task<> HoLocation::Celebrate() {
    const int visit = visit_;
    audio::Play("common:level_complete");
    allFound_->SetActive(true);
    const auto grow = [sign = allFound_](float t) { sign->SetScale(t); };
    Movements().Register({.seconds = 0.5f, .ease = Ease::OutBack, .target = allFound_, .step = grow});
    for (const Vector2 place : {Vector2(0, 330), Vector2(-240, 60), Vector2(240, 140), Vector2(0, -200)}) {
        Burst(celebration_, place);
        co_await Seconds(0.35f);
    }
    co_await Seconds(3);
    if (visit == visit_ && InFocus()) GoBack();
}

void HoLocation::FadeItem(const std::string& name, bool isShown) {
    const Ref<ColoredSceneItem> item = dynamic_cast<ColoredSceneItem*>(Items()->Get(name).Get());
    if (!item) return;
    item->SetShown(true);
    const auto fade = [item, isShown](float t) { item->SetAlpha(isShown ? t : 1 - t); };
    Movements().Register({.seconds = 1.2f, .ease = Ease::InOutSine, .target = item, .step = fade},
                         [item, isShown](bool) { item->SetShown(isShown); });
}

// --- Hints

void HoLocation::OnClickHint() {
    if (hintsLeft_ == 0 || !ShowHint(1)) return PointAtHints();
    --hintsLeft_;
    ShowHintsLeft();
    GiveHintBack().LetRun();
}

Task<> HoLocation::GiveHintBack() {
    constexpr float seconds = 40;
    const int visit = visit_;
    co_await Seconds(seconds);
    if (visit != visit_) co_return;
    ++hintsLeft_;
    ShowHintsLeft();
}

void HoLocation::ShowHintsLeft() {
    hints_->SetActive(hintsLeft_ > 0);
    hintsText_->SetText(fmt::format("{}", hintsLeft_));
    btnHint_->SetInteractable(hintsLeft_ > 0);
}

void HoLocation::PointAtHints() {
    const auto swing = [button = Ref<Object>(&btnHint_->Host())](float t) {
        button->SetTurn(14 * std::sin(t * 6 * std::numbers::pi_v<float>) * (1 - t));
    };
    Movements().CancelGroup("lamp");
    Movements().Register({.seconds = 0.8f, .target = btnHint_, .step = swing, .settles = true}, {}, "lamp");
}

void HoLocation::CreateHintAnimation(SceneItemAbstract& item) {
    Skeleton& shown = Object::Copy(*hint_, effects_.Get());
    shown.Host().SetWorldPosition(item.CenterPosition());
    hinted_[item.ItemId()] = &shown;
    // It plays twice.
    shown.Ended.Add(
        *this, [this, effect = Ref<Skeleton>(&shown), found = Ref<SceneItemAbstract>(&item), isFirst = true]() mutable {
            if (std::exchange(isFirst, false)) {
                effect->Play("start");
            } else if (found) {
                CancelHintAnimation(*found);
            }
        });
}

void HoLocation::CancelHintAnimation(SceneItemAbstract& item) {
    const auto hinted = hinted_.extract(item.ItemId());
    if (hinted && hinted.mapped()) Destroy(hinted.mapped()->Host());
}

void HoLocation::Describe() {
    Class<HoLocation> c("DeduzUrazod.HiddenObjects.HoLocation");
    c.bases<AbstractHoLocation>();
    c.method("Celebrate", +[](HoLocation& l) { l.Celebrate().LetRun(); });
    c.method("FadeItem", &HoLocation::FadeItem);
    c.method("PointAtHints", &HoLocation::PointAtHints);
    c.parts("tasks", &HoLocation::tasks_, "foundFill", &HoLocation::foundFill_, "effects", &HoLocation::effects_,
            "hints", &HoLocation::hints_, "allFound", &HoLocation::allFound_, "foundText", &HoLocation::foundText_,
            "hintsText", &HoLocation::hintsText_, "btnBack", &HoLocation::btnBack_, "btnHint", &HoLocation::btnHint_,
            "hint", &HoLocation::hint_, "found", &HoLocation::found_, "celebration", &HoLocation::celebration_);
}

}  // namespace DeduzUrazod
