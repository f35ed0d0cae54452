#include "game/hud/ui_top_panel.h"

#include "engine/core/container.h"
#include "engine/ui/windows/windows_manager.h"
#include "platform/types/describe.h"

namespace Game::UI {
namespace {

using DeduzUrazod::Container, DeduzUrazod::IWindowsManager;

struct TrackedWindow {
    const char* name;
    bool isBelowBar;
    CurrencyType sells;  // the counter's button that leads here rests meanwhile
};
constexpr TrackedWindow trackedWindows[] = {
    {"WinBuyEnergy", true, CurrencyType::Energy},  {"WinBuyEventEnergy", true, CurrencyType::EventEnergy},
    {"WinShop", true, CurrencyType::Diamonds},     {"WinDecorEarnCoins", false, CurrencyType::Unknown},
    {"WinSettings", false, CurrencyType::Unknown}, {"WinGoldenPass", false, CurrencyType::Unknown},
};

// The windows' canvas has the order 100 (scenes/ui_windows.lua).
constexpr int belowWindows = 90, aboveWindows = 110;

}  // namespace

void UiTopPanel::OnCreated() {
    Container::CallOnRegister<IWindowsManager>({*this, [this](const std::shared_ptr<IWindowsManager>& windows) {
        windows->OnOpenWindowEvent.Add(*this, &UiTopPanel::OnWindowOpened);
        windows->OnCloseWindowEvent.Add(*this, [this](const Ref<DeduzUrazod::WindowAbstract>&) { Follow(); });
    }});
}

void UiTopPanel::OnWindowOpened(Ref<DeduzUrazod::WindowAbstract> window) {
    const auto windows = Container::Get<IWindowsManager>();
    const auto isTracked = [&](const TrackedWindow& tracked) { return window && window->Name() == tracked.name; };
    if (std::ranges::any_of(trackedWindows, isTracked)) {
        for (const TrackedWindow& tracked : trackedWindows) {
            // Also one of the same name: quick fingers tap twice.
            for (const Ref<DeduzUrazod::WindowAbstract>& other : windows->GetWindows(tracked.name))
                if (other && other != window && !other->IsClosing()) other->Close();
        }
    }
    Follow();
}

void UiTopPanel::SetInFlight(bool isInFlight) {
    isInFlight_ = isInFlight;
    Follow();
}

void UiTopPanel::Follow() {
    const auto windows = Container::Get<IWindowsManager>();
    CurrencyType sold = CurrencyType::Unknown;
    bool isAbove = false;
    for (const TrackedWindow& tracked : trackedWindows) {
        if (!windows->GetWindow(tracked.name)) continue;
        isAbove |= tracked.isBelowBar;
        sold = tracked.sells;
    }
    Host().Get<Canvas>()->SetSorting(0, isAbove || isInFlight_ ? aboveWindows : belowWindows);
    const bool isHeldUp = windows->GetWindow("WinWaiting") != nullptr;
    Host().Get<Group>()->SetTakesPointer(!isHeldUp && (isAbove || !isInFlight_));
    for (CurrencyCounter* counter : Host().GetAllInChildren<CurrencyCounter>()) {
        counter->SetShopEnabled(counter->Currency() != sold);
    }
}

void UiTopPanel::Describe() {
    Class<UiTopPanel> c("Game.UI.UiTopPanel");
    c.bases<Component>();
}

}  // namespace Game::UI
