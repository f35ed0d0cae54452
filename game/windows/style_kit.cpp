/*
 * Brings the style page to life: it connects buttons, slider and bar when the page is created, and
 * answers taps with short effects. `OnCreated` gives three buttons their own actions and passes
 * the others to `AddEffect`. Effects go through `Burst`, which plays a throwaway copy of a
 * template. `Describe` also adds the console command that opens the page.
 */
#include "game/windows/style_kit.h"

#include "engine/core/container.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/ui/console/commands.h"
#include "engine/ui/windows/dialogs.h"
#include "game/economy/player_game.h"
#include "game/hud/counters.h"
#include "platform/audio/audio.h"
#include "platform/base/format.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game::Windows {
namespace {

using DeduzUrazod::Container, DeduzUrazod::IScenesManager, DeduzUrazod::IWindowsManager;

}  // namespace

void StyleKit::OnCreated() {
    btnBack_->OnClick.Add(*this, [] {
        Container::Get<IWindowsManager>()->DestroyAllWindows();
        Container::Get<IScenesManager>()->SwitchSceneBackward().RunDetached();
    });
    btnWindow_->OnClick.Add(*this, &StyleKit::Ask);
    btnBurst_->OnClick.Add(*this, [this] {
        Burst(*burst_, *btnBurst_);
        audio::Play("preload:collect_reward");
        const auto counters = DeduzUrazod::Container::Get<UI::ICurrencyUIHandlersManager>();
        // Suspended before the gold is added, so that the counter doesn't show the new amount
        // before the coins fly.
        counters->SuspendUpdate();
        DeduzUrazod::Container::Get<IPlayerGame>()->ModifyCurrency(CurrencyType::Gold, 250);
        counters->AnimateCharging(CurrencyType::Gold, 7, btnBurst_->Host().WorldPosition());
    });
    for (Button* button : Host().GetAllInChildren<Button>()) AddEffect(*button);
    slider_->OnChanged.Add(*this, [this](float value) { bar_->SetValue(value); });
    // The handler above runs on changes, so the bar has to be given the starting value separately.
    bar_->SetValue(slider_->Value());
}

// Each button gets an effect, so that no tap on this page goes without a response.
void StyleKit::AddEffect(Button& button) {
    // These three already have handlers from `OnCreated`; a second one would add a spark to their
    // own response.
    if (std::ranges::count(std::array{btnBack_, btnWindow_, btnBurst_}, Ref<Button>(&button)) > 0) return;
    button.OnClick.Add(*this, [this, pressed = Ref<Button>(&button)] {
        Burst(*spark_, *pressed);
        // A button named "plus" needs a sibling named "label" that has a `Text`: `CountUp` uses
        // both without a check.
        if (pressed->Host().Name() == "plus") CountUp(*pressed);
    });
}

void StyleKit::CountUp(const Button& plus) {
    Text& label = *plus.Host().Parent()->Find("label")->Get<Text>();
    std::string digits = label.GetText();
    // `std::stoi` stops at the first comma and would read "1,250" as 1. Without commas it reads
    // 1250, and the label becomes "1,260". The label has to start with a number, or `std::stoi`
    // throws.
    std::erase(digits, ',');
    label.SetText(Format("{0:N0}", std::stoi(digits) + 10));
}

void StyleKit::Burst(const Skeleton& effect, const Button& button) {
    // The template itself isn't played, so quick taps get overlapping effects that don't disturb
    // each other. Each copy removes itself when its animation ends.
    Skeleton& copy = Object::Copy(effect, effects_.Get());
    copy.Host().SetWorldPosition(button.Host().WorldPosition());
    copy.Ended.Add(*this, [object = Ref<Object>(&copy.Host())] { Destroy(*object); });
}

Task<> StyleKit::Ask() {
    // The coroutine waits here until the dialog is answered. Any answer but yes ends it without an
    // effect.
    const bool isYes =
        co_await DeduzUrazod::Open<DeduzUrazod::Win2BtnDlg>(Translated("style_kit", "QUESTION"))->Result();
    if (isYes) Burst(*burst_, *btnWindow_);
}

void StyleKit::Describe() {
    Class<StyleKit> c("Game.Windows.StyleKit");
    c.bases<Component>();
    c.parts<&StyleKit::btnBack_, &StyleKit::btnWindow_, &StyleKit::btnBurst_, &StyleKit::burst_, &StyleKit::spark_,
            &StyleKit::slider_, &StyleKit::bar_>();
    c.field("effects", &StyleKit::effects_).hidden();
    // Registered together with the type, so the command exists before any page has been created.
    // The back button reverses the scene switch.
    DeduzUrazod::Console::TheCommands().Add<>("workshop", "Opens a page with all widgets of the game's style", [] {
        Container::Get<IWindowsManager>()->DestroyAllWindows();
        Container::Get<IScenesManager>()->SwitchSceneForward("style_kit").RunDetached();
    });
}

}  // namespace Game::Windows
