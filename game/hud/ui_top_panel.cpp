#include "game/hud/ui_top_panel.h"

#include "engine/core/container.h"
#include "engine/ui/windows/windows_manager.h"
#include "platform/types/describe.h"

namespace Game::UI {
namespace {

using DeduzUrazod::Container, DeduzUrazod::IWindowsManager;

// The canvas of the windows has sorting order 100 (scenes/ui_windows.lua).
constexpr int belowWindows = 90, aboveWindows = 110;

}  // namespace

void UiTopPanel::OnCreated() {
    Container::CallOnRegister<IWindowsManager>({*this, [this](const std::shared_ptr<IWindowsManager>& windows) {
        windows->OnOpenWindowEvent.Add(*this, &UiTopPanel::OnWindowOpened);
        windows->OnWindowsChanged.Add(*this, &UiTopPanel::Follow);
    }});
}

void UiTopPanel::OnWindowOpened(Ref<DeduzUrazod::WindowAbstract> window) {
    if (!window || !std::ranges::count(trackedWindows_, window->Name())) return;
    const auto windows = Container::Get<IWindowsManager>();
    for (const std::string& name : trackedWindows_) {
        for (const Ref<DeduzUrazod::WindowAbstract>& other : windows->GetWindows(name))
            if (other && other != window && !other->IsClosing()) other->Close();
    }
}

void UiTopPanel::SetInFlight(bool isInFlight) {
    isInFlight_ = isInFlight;
    Follow();
}

void UiTopPanel::Follow() {
    const auto windows = Container::Get<IWindowsManager>();
    const auto isOpen = [&](const std::string& name) { return windows->GetWindow(name) != nullptr; };
    const bool isAbove = std::ranges::any_of(windowsBelow_, isOpen);
    Host().Get<Canvas>()->SetSorting(0, isAbove || isInFlight_ ? aboveWindows : belowWindows);
    flightGround_->SetActive(isInFlight_ && !isAbove && std::ranges::any_of(wholeWindows_, isOpen));
    const bool isHeldUp = windows->GetWindow("WinWaiting") != nullptr;
    const bool coversWindow = isInFlight_ && windows->IsModalWindowOpened();
    Host().Get<Group>()->SetTakesPointer(!isHeldUp && (isAbove || !coversWindow));
    for (CurrencyCounter* counter : Host().GetAllInChildren<CurrencyCounter>()) {
        counter->SetShopEnabled(!isOpen(ShopOf(counter->Currency())));
    }
}

void UiTopPanel::Describe() {
    Class<UiTopPanel> c("Game.UI.UiTopPanel");
    c.bases<Component>();
    c.parts<&UiTopPanel::trackedWindows_, &UiTopPanel::windowsBelow_, &UiTopPanel::wholeWindows_,
            &UiTopPanel::flightGround_>();
}

}  // namespace Game::UI
