/*
 * Plays a scene with hidden objects: panning that runs on after a drag, a light that follows the
 * finger in the dark, flights of found items to the panel, hints that come back after a while, and
 * a closing celebration. The base class drives it through the overridden methods, and many of
 * these call the base version first. Movements go to Movements(), some under a group name so that
 * a new one can replace the old. Coroutines copy visit_ before they wait and compare it
 * afterwards, so that a reward, a return or a hint from an earlier visit doesn't reach a later
 * one.
 */
#include "engine/hidden_objects/ho_location.h"

#include "engine/core/container.h"
#include "engine/core/tuned.h"
#include "engine/scenes/camera_manager.h"
#include "engine/scenes/items/item_found.h"
#include "engine/scenes/items/items_collection.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/scenes/touch/input_manager.h"
#include "platform/audio/audio.h"
#include "platform/base/frame.h"
#include "platform/input/input.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace DeduzUrazod {
namespace {

// Each activation sets the count to this number. It isn't a ceiling: GiveHint() can raise
// hintsLeft_ above it.
constexpr int hintsAtOnce = 3;

Tuned places{"find.spot", -1, "place of each hidden object: 1, 2, ...; negative: random"};

}  // namespace

// The shadow is looked up by name from the item's parent: for "cup" it is "cup_shadow". Items
// without a shadow are passed over.
void HoLocation::ShowShadow(const SceneItemAbstract& item, bool isShown) {
    if (Object* shadow = item.Host().Parent()->Find(item.Name() + "_shadow")) shadow->SetActive(isShown);
}

void HoLocation::OnInit() {
    // Until this has made carriedTool_, GameCursor() and InventoryView() return null, so it comes
    // before the base class's own setup.
    InitTools();
    AbstractHoLocation::OnInit();
    btnBack_->OnClick.Add(*this, &HoLocation::GoBack);
    if (btnHint_) btnHint_->OnClick.Add(*this, &HoLocation::OnClickHint);
    // With the pivot at the left edge, the SetWidth() in OnSearchChanged() lets the bar grow to
    // the right only.
    if (foundFill_) foundFill_->MovePivot({0, 0.5f});
    // Only scenes that have darkness_ listen to these touches. Whether it is shown at the moment
    // is checked by MoveLightTo() each time.
    if (!darkness_) return;
    auto& fingers = InputSystem::InputManager::Events().scene;
    fingers.pointerDown.Add(*this, &HoLocation::MoveLightTo);
    fingers.drag.Add(*this, [this](const InputSystem::DragEventData& drag) { MoveLightTo(drag.place); });
}

// Serves the back button and the end of Celebrate(). The switch to another scene is a task and
// runs on by itself, as neither caller waits for it.
void HoLocation::GoBack() {
    const auto scenes = Container::Get<IScenesManager>();
    scenes->IsCloseup() ? scenes->CloseCloseup() : scenes->SwitchSceneBackward().RunDetached();
}

// While a close-up is open above this scene, touches pass through the interface.
void HoLocation::OnFocusGained() {
    AbstractHoLocation::OnFocusGained();
    interface_->SetTakesPointer(true);
}
void HoLocation::OnFocusLost() {
    AbstractHoLocation::OnFocusLost();
    interface_->SetTakesPointer(false);
}

void HoLocation::OnActivate() {
    AbstractHoLocation::OnActivate();
    // From here on, a coroutine that copied the former number finds that its visit is over.
    ++visit_;
    speed_ = {};
    // Screen places count from the middle of the screen, so the light starts there.
    if (darkness_) darkness_->SetPosition(FromScreen({0, 0}));
    if (sign_) sign_->SetActive(false);
    hintsLeft_ = hintsAtOnce;
    ShowHintsLeft();
}

void HoLocation::OnDeactivate() {
    AbstractHoLocation::OnDeactivate();
    // hinted_ is emptied before the effects are destroyed, so IsHinted() is already false for all
    // items in the meantime. An effect may be gone by now, hence the test.
    for (const auto& [id, effect] : std::exchange(hinted_, {})) {
        if (effect) Destroy(effect->Host());
    }
}

// --- World and screen

// The area between the bar at the top and the panel at the bottom.
Rect HoLocation::SceneViewArea() const {
    // The result is in fractions of the screen counted from its lower edge, while canvas places
    // count from the middle; hence the 0.5. With a canvas 1000 high, a panel whose top is at -300
    // and a back button whose lower edge is at 400 give y = 0.2 and a height of 0.7.
    const float height = TheScreen().CanvasSize().y;
    const Object& panel = searchPanel_->Host();
    const float foot = panel.ToWorld(panel.Rectangle().Center()).y + panel.Size().y / 2;
    const float head = btnBack_->Host().WorldPosition().y - btnBack_->Host().Size().y / 2;
    return {0, foot / height + 0.5f, 1, (head - foot) / height};
}

// Without a camera, screen and world coordinates are taken as the same, and the place comes back
// unchanged.
Vector2 HoLocation::FromScreen(Vector2 place) const {
    const Ref<Camera> camera = SceneCamera();
    return camera ? camera->ToScene(place) : place;
}

// Sizes meant for the screen are multiplied by this, so that an item looks equally large however
// much the camera shows. With a camera size of 300 and an area 500 high, one unit is 2 * 300 / 500
// = 1.2.
float HoLocation::ScreenUnit() const {
    const Ref<Camera> camera = SceneCamera();
    return camera ? 2 * camera->Size() / camera->Area().height : 1;
}

// The target is recomputed each frame, since the player may pan the scene during the flight.
void HoLocation::FlyToPanel(SceneItemAbstract& item, const Object& cell, float share, float seconds,
                            Action<bool> done) {
    // The smaller ratio keeps the item's proportions and fits both sides into the cell: an item of
    // 200 x 100 in a cell of 100 x 100 gets min(0.5, 1) = 0.5, times the share.
    const float size = std::min(cell.Size().x / item.NativeSize().x, cell.Size().y / item.NativeSize().y) * share;
    const auto place = [this, target = Ref<const Object>(&cell)] {
        return target ? FromScreen(target->ToWorld(target->Rectangle().Center())) : Vector2();
    };
    AnimationHelper::FlyAnim(Movements(), item, place, size * ScreenUnit(), seconds, done);
}

// --- Panning, and the light at night

bool HoLocation::IsNight() const { return darkness_ && darkness_->Host().IsActive(); }

// At night, dragging moves the light instead of the scene.
void HoLocation::OnSceneDrag(Vector2 pixels) {
    if (IsNight()) return;
    AbstractHoLocation::OnSceneDrag(pixels);
    // Half of the new speed is mixed with the former one, so that a single uneven event doesn't
    // decide it: from rest, two drags at 400 per second give 200, then 300. A gameStep of 0 would
    // divide by zero.
    if (ThisFrame().gameStep > 0) speed_ = Lerp(speed_, pixels / ThisFrame().gameStep, 0.5f);
}

void HoLocation::OnLateUpdate() {
    AbstractHoLocation::OnLateUpdate();
    if (!InFocus() || !SceneCamera()) return;
    IsNight() ? PanWithLight() : ContinuePanning();
}

// After a drag, the scene keeps moving until the player touches it.
void HoLocation::ContinuePanning() {
    constexpr float friction = 5, slow = 20;
    const auto input = InputSystem::InputManager::Instance();
    if (!input || speed_ == Vector2()) return;
    // While a finger is down, only OnSceneDrag() moves the scene, and speed_ waits for the
    // release. The loss of 30 % per frame makes a drag that ends with a pause stop there instead
    // of running on.
    if (!TheInput().Touches().empty()) {
        if (!input->CurrentEvent().Drag()) speed_ = speed_ * 0.7f;  // the finger is held still
        return;
    }
    const float step = ThisFrame().gameStep;
    // The base version is called directly, because the override would take this step for a drag of
    // the player and mix it into speed_.
    if (IsSceneDragEnabled()) AbstractHoLocation::OnSceneDrag(speed_ * step);
    // The exponential makes the slowing independent of the frame rate: after 0.2 s, in however
    // many steps, about 37 % is left. As it approaches zero without reaching it, the next line
    // ends the movement below `slow`.
    speed_ = speed_ * std::exp(-friction * step);
    if (speed_.Length() < slow || !IsSceneDragEnabled()) speed_ = {};
}

// Pans the scene while the light is close to an edge of the screen.
void HoLocation::PanWithLight() {
    constexpr float edge = 0.25f, speed = 2.5f;
    const Ref<Camera> camera = SceneCamera();
    const auto input = InputSystem::InputManager::Instance();
    if (!camera || !input || !input->CurrentEvent().Drag() || !IsSceneDragEnabled()) return;
    const Rect view = CameraManager::GetCameraWorldRect(*camera);
    const Vector2 finger = input->PointerPosition(), inner(view.width * edge, view.height * edge);
    // The finger's place limited to the middle half of the view. The distance beyond it sets the
    // pace, and inside it the step is zero. In a view from 0 to 1000, a finger at 900 is 150 past
    // the limit of 750, so the camera moves at 150 * 2.5 = 375 per second.
    const Vector2 kept(std::clamp(finger.x, view.x + inner.x, view.XMax() - inner.x),
                       std::clamp(finger.y, view.y + inner.y, view.YMax() - inner.y));
    const Vector2 step = (finger - kept) * (speed * static_cast<float>(ThisFrame().gameStep));
    camera->Host().SetWorldPosition(NearestView(camera->Host().WorldPosition() + step));
}

// The light follows the finger with a short delay.
void HoLocation::MoveLightTo(Vector2 place) {
    if (!InFocus() || !IsNight()) return;
    // The movement starts from where the light is now, so replacing one that is still under way
    // causes no jump.
    const auto move = [light = darkness_, from = darkness_->Position(), place](float t) {
        light->SetPosition(from + (place - from) * t);
    };
    Movements().CancelGroup("light");
    Movements().Register({.seconds = 0.12f, .target = darkness_, .step = move}, {}, "light");
}

// --- The panel

void HoLocation::SetTaskData(int place, const std::string& hoItemName, int left) {
    // The first member stands for the whole group, so hoItemName must have at least one. If that
    // member belongs to a set, the set's name is translated, and all alternatives are asked for by
    // the same words.
    const HiddenObjectBase& first = *GetMembers(hoItemName)->front();
    const auto* picture = first.sceneItem->Host().Get<Image>();
    const std::string& key = first.setName.empty() ? hoItemName : first.setName;
    tasks_[place]->Show(picture->Sprite(), GetLocalizedName(key, left), left);
}

void HoLocation::OnSearchChanged() {
    // Nothing found yet means that a search begins. Shadows are matched to the items that are
    // shown, and the panel is brought back from the state in which ShowFinds() leaves it.
    if (ItemsFound() == 0) {
        for (const Ref<SceneItemAbstract>& item : Items()->Objects()) ShowShadow(*item, item->IsShown());
        searchPanel_->SwitchToContent("list");
        if (searchPanel_->HasContent("inventory")) searchPanel_->SetContentActive("inventory", true);
    }
    if (!foundFill_) return;
    constexpr float minimumWidth = 30, edges = 8;
    // The lower limit of 1 avoids a division by zero when there is nothing to find.
    const float part = static_cast<float>(ItemsFound()) / static_cast<float>(std::max(1, ItemsToFindTotal()));
    foundText_->SetText(fmt::format("{}/{}", ItemsFound(), ItemsToFindTotal()));
    foundFill_->SetActive(ItemsFound() > 0);
    // A small share stays visible: in a parent 308 wide, 1 of 20 would be 15 wide and becomes 30,
    // while 10 of 20 gives 150.
    foundFill_->SetWidth(std::max(minimumWidth, (foundFill_->Parent()->Size().x - edges) * part));
}

// --- Found objects

void HoLocation::StartItemFoundAnim(SceneItemAbstract& item) {
    ShowShadow(item, false);
    Burst(found_, item.CenterPosition());
    BringItemToFront(item);
    // The find is completed on arrival, not at the start of the flight. The item may be gone by
    // then, so it is held as a Ref and tested.
    const Action<bool> arrived(*this, [this, found = Ref<SceneItemAbstract>(&item)](bool forced) {
        if (found) CompleteItemFoundAnim(*found, forced);
    });
    FlyToPanel(item, tasks_[TaskOf(item)]->Place(), 1, SearchTask::FlightSeconds(), arrived);
}

// Finds in quick succession are played at a rising pitch, always in tune with the music.
void HoLocation::PlayItemFoundSound() {
    constexpr double soon = 5;
    constexpr std::array semitones{0, 2, 5, 7, 9, 12};
    // The exchange stores the present time and returns that of the previous find. A third find in
    // quick succession has a count of 2, hence 5 semitones and a rate of about 1.33; from the
    // sixth on it stays an octave up. Tools taken with TakeTool() count too.
    quickFinds_ = ThisFrame().game - std::exchange(lastFind_, ThisFrame().game) < soon ? quickFinds_ + 1 : 0;
    const int step = semitones[std::min<size_t>(quickFinds_, semitones.size() - 1)];
    audio::Play("greenhouse:find", 1, 0, std::exp2(static_cast<float>(step) / 12));
}
void HoLocation::AfterClickItem(bool isGood) {
    AbstractHoLocation::AfterClickItem(isGood);
    const auto input = InputSystem::InputManager::Instance();
    if (isGood || !input) return;
    Burst(miss_, input->PointerPosition());
    audio::Play("greenhouse:miss");
}

void HoLocation::PlayShowHintSound() { audio::Play("preload:window_open"); }

// `effect` is a template that stays untouched. Each copy destroys its own object when it ends, so
// several can play at once, and the returned reference mustn't be kept beyond that.
Skeleton& HoLocation::Burst(const Ref<Skeleton>& effect, Vector2 place) {
    Skeleton& copy = Object::Copy(*effect, effects_.Get());
    copy.Host().SetWorldPosition(place);
    copy.Ended.Add(*this, [object = Ref<Object>(&copy.Host())] {
        if (object) Destroy(*object);
    });
    return copy;
}

Task<> HoLocation::Celebrate(Action<> reward) {
    const int visit = visit_;
    audio::Play("common:level_complete");
    // Runs beside the bursts below instead of delaying them.
    ShowFinds().RunDetached();
    const std::array places{Vector2(0, 330), Vector2(-240, 60), Vector2(240, 140), Vector2(0, -200)};
    for (const Vector2 place : places) {
        Burst(celebration_, FromScreen(place));
        co_await Seconds(0.35f);
    }
    co_await Seconds(2);
    if (visit != visit_) co_return;
    reward();
    // The reward may open windows that take the focus. This waits at least one second, then until
    // the focus is back.
    do co_await Seconds(1);
    while (visit == visit_ && !InFocus());
    if (visit == visit_) GoBack();
}

// Shows all found objects together in the panel.
Task<> HoLocation::ShowFinds() {
    if (!searchPanel_->HasContent("finds")) co_return;
    const int visit = visit_;
    const Ref<PanelContentBase> finds = searchPanel_->GetContent("finds");
    finds->Clear();
    searchPanel_->SwitchToContent("finds");
    if (searchPanel_->HasContent("inventory")) searchPanel_->SetContentActive("inventory", false);
    // The names are copied, as the loop is suspended between them.
    const Names names = ItemsToFind();
    for (const std::string& name : names) {
        finds->AddItem<PanelImage>("find")->Show(GetMembers(name)->front()->sceneItem->Host().Get<Image>()->Sprite());
        co_await Seconds(0.1f);
        if (visit != visit_) co_return;
    }
}

void HoLocation::Say(const std::string& key) { ShowSign(Translated(SceneName(), key)); }

void HoLocation::ShowSign(const std::string& text) {
    constexpr float change = 0.1f;  // fraction of the time in which it appears, and disappears
    if (!sign_) return;
    Movements().CancelGroup("sign");
    signText_->SetText(text);
    sign_->SetActive(true);
    // Of the 3 seconds, the first 0.3 let the sign grow and the last 0.3 let it shrink: at t =
    // 0.95 the scale is 0.05 / 0.1 = 0.5. It ends at scale 0 while still active.
    const auto show = [sign = sign_](float t) {
        sign->SetScale(t < 1 - change ? Eased(Ease::OutBack, std::min(t / change, 1.0f)) : (1 - t) / change);
    };
    Movements().Register({.seconds = 3, .target = sign_, .step = show, .settles = true}, {}, "sign");
}

void HoLocation::FadeItem(const std::string& name, bool isShown) {
    const Ref<ColoredSceneItem> item = dynamic_cast<ColoredSceneItem*>(Items()->Get(name).Get());
    if (!item) return;
    // Needed for fading out as well, so that the item is there while its alpha changes. The final
    // state is set when the movement ends.
    item->SetShown(true);
    const auto fade = [item, isShown](float t) { item->SetAlpha(isShown ? t : 1 - t); };
    Movements().Register({.seconds = 1.2f, .ease = Ease::InOutSine, .target = item, .step = fade},
                         [item, isShown](bool) { item->SetShown(isShown); });
}

// --- Hints

void HoLocation::OnClickHint() {
    // A hint is spent only if ShowHint() has succeeded; otherwise the lamp swings and the count
    // stays.
    if (hintsLeft_ == 0 || !ShowHint(1)) return PointAtHints();
    --hintsLeft_;
    ShowHintsLeft();
    // Each spent hint has its own wait, so two used at once also return at once.
    GiveHintBack().RunDetached();
}

Task<> HoLocation::GiveHintBack() {
    constexpr float seconds = 40;
    const int visit = visit_;
    co_await Seconds(seconds);
    // OnActivate() has refilled the count in a new visit, so a hint from the former one would be
    // one too many.
    if (visit == visit_) GiveHint();
}

void HoLocation::GiveHint() {
    ++hintsLeft_;
    ShowHintsLeft();
}

void HoLocation::ShowHintsLeft() {
    if (!btnHint_) return;
    hints_->SetActive(hintsLeft_ > 0);
    hintsText_->SetText(fmt::format("{}", hintsLeft_));
    btnHint_->SetInteractable(hintsLeft_ > 0);
}

void HoLocation::PointAtHints() {
    if (!btnHint_) return;
    // Three full swings whose reach shrinks evenly to 0: at t = 1/12 the rotation is 14 * 1 *
    // 11/12, about 12.8. It begins and ends at 0, so the button is left straight.
    const auto swing = [button = Ref<Object>(&btnHint_->Host())](float t) {
        button->SetRotation(14 * std::sin(t * 6 * std::numbers::pi_v<float>) * (1 - t));
    };
    Movements().CancelGroup("lamp");
    Movements().Register({.seconds = 0.8f, .target = btnHint_, .step = swing, .settles = true}, {}, "lamp");
}

void HoLocation::CreateHintAnimation(SceneItemAbstract& item) {
    Skeleton& shown = Object::Copy(*hint_, effects_.Get());
    shown.Host().SetWorldPosition(item.CenterPosition());
    hinted_[item.ItemId()] = &shown;
    if (darkness_) MoveLightTo(item.CenterPosition());
    shown.Ended.Add(
        *this, [this, effect = Ref<Skeleton>(&shown), found = Ref<SceneItemAbstract>(&item), isFirst = true]() mutable {
        // The copy's initial animation ends first and is followed by "start"; the end of that
        // removes the hint. The flag lives in the mutable lambda, so each effect has its own.
        if (std::exchange(isFirst, false)) {
            effect->Play("start");
        } else if (found) {
            CancelHintAnimation(*found);
        }
    });
}

void HoLocation::CancelHintAnimation(SceneItemAbstract& item) {
    // extract() gives an empty node for an item without a hint, so TakeTool() and UseTool() can
    // call this without asking first.
    const auto hinted = hinted_.extract(item.ItemId());
    if (hinted && hinted.mapped()) Destroy(hinted.mapped()->Host());
}

int HoLocation::GetSpecifiedSetIndex() const { return static_cast<int>(places); }

void HoLocation::Describe() {
    Class<HoLocation> c("DeduzUrazod.HiddenObjects.HoLocation");
    c.bases<AbstractHoLocation>();
    c.method("Celebrate", +[](HoLocation& l, const Action<>& reward) { l.Celebrate(reward).RunDetached(); });
    c.method("Say", &HoLocation::Say);
    c.method("FadeItem", &HoLocation::FadeItem);
    c.method("PointAtHints", &HoLocation::PointAtHints);
    c.method("TakeTool", &HoLocation::TakeTool);
    c.method("UseTool", &HoLocation::UseTool);
    c.method("GiveHint", &HoLocation::GiveHint);
    c.method("IsItemOnCursorOver", &HoLocation::IsItemOnCursorOver);
    // These parts are used without a test, so a scene has to have them. Of the optional ones
    // below, some belong together: btnHint needs hints and hintsText, foundFill needs foundText,
    // and sign needs signText, as only the first of each is tested.
    c.parts<&HoLocation::tasks_, &HoLocation::btnBack_, &HoLocation::effects_, &HoLocation::hint_, &HoLocation::found_,
            &HoLocation::miss_, &HoLocation::celebration_>();
    c.parts<&HoLocation::interface_, &HoLocation::searchPanel_>();
    c.field("darkness", &HoLocation::darkness_).hidden().optional();
    c.field("btnHint", &HoLocation::btnHint_).hidden().optional();
    c.field("hints", &HoLocation::hints_).hidden().optional();
    c.field("hintsText", &HoLocation::hintsText_).hidden().optional();
    c.field("foundFill", &HoLocation::foundFill_).hidden().optional();
    c.field("foundText", &HoLocation::foundText_).hidden().optional();
    c.field("sign", &HoLocation::sign_).hidden().optional();
    c.field("signText", &HoLocation::signText_).hidden().optional();
}

}  // namespace DeduzUrazod
