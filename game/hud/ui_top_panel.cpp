/*
 * Derives the panel's visibility, sorting order, pointer handling and shop buttons from three
 * flags and the windows that are open. SetInFlight, SetTopMost and SetHidden store their flag and
 * call Follow, which also runs when the windows manager reports a change, so the flags outlast the
 * windows that override them. OnWindowOpened closes competing tracked windows. The remaining
 * methods look up counters and buttons for scripts; a part that a screen lacks gives null or is
 * left alone.
 */
#include "game/hud/ui_top_panel.h"

#include "engine/core/container.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/hud/energy_boost_info.h"
#include "game/hud/rect_transform_anim.h"
#include "game/hud/top_panel.h"
#include "game/settings/tools.h"
#include "platform/types/describe.h"

namespace Game::UI {
namespace {

// The canvas of the windows has sorting order 100 (scenes/ui_windows.lua).
constexpr int belowWindows = 90, aboveWindows = 110;

}  // namespace

void UiTopPanel::OnCreated() {
    Container::CallOnRegister<IWindowsManager>({*this, [this](const std::shared_ptr<IWindowsManager>& windows) {
        windows->OnOpenWindowEvent.Add(*this, &UiTopPanel::OnWindowOpened);
        windows->OnWindowsChanged.Add(*this, &UiTopPanel::Follow);
    }});
}

// Done at each enabling rather than once at creation, so that the service points to the panel of
// the screen that appeared last. Without the service, the panel still works on its own.
void UiTopPanel::OnEnabled() {
    if (const auto panels = Container::Find<ITopPanel>()) panels->Setup(*this);
}

// Windows that aren't tracked close nothing. With A and B tracked, opening B closes A, and opening
// a second B closes the first one too; those already closing are left alone.
void UiTopPanel::OnWindowOpened(Ref<WindowAbstract> window) {
    if (!window || !std::ranges::count(trackedWindows_, window->Name())) return;
    const auto windows = Container::Get<IWindowsManager>();
    for (const std::string& name : trackedWindows_) {
        for (const Ref<WindowAbstract>& other : windows->GetWindows(name))
            if (other && other != window && !other->IsClosing()) other->Close();
    }
}

void UiTopPanel::SetInFlight(bool isInFlight) {
    isInFlight_ = isInFlight;
    Follow();
}

// Reads the order back from the canvas, so it can differ from the last SetTopMost: it is also true
// during a flight, and false while a tracked window that isn't in windowsBelow_ is open.
bool UiTopPanel::IsTopMost() const { return Host().Get<Canvas>()->SortingOrder() == aboveWindows; }

void UiTopPanel::SetTopMost(bool isTopMost) {
    isTopMost_ = isTopMost;
    Follow();
}

void UiTopPanel::SetHidden(bool isHidden) {
    isHidden_ = isHidden;
    // Follow changes the active state only of a hidden panel, so without this line a panel that
    // was hidden would not come back.
    if (!isHidden) Host().SetActive(true);
    Follow();
}

void UiTopPanel::Follow() {
    const auto windows = Container::Get<IWindowsManager>();
    const auto isOpen = [&](const std::string& name) { return windows->GetWindow(name) != nullptr; };
    const bool isTracking = std::ranges::any_of(trackedWindows_, isOpen);
    // A hidden panel comes back while a tracked window is open and goes again at the first change
    // after it has closed.
    if (isHidden_) Host().SetActive(isTracking);
    // A tracked window suspends isTopMost_ without clearing it. After SetTopMost(true) the order
    // is 110; when a tracked window opens, it drops to 90, unless that window or another open one
    // is in windowsBelow_; once no tracked window is open, it is 110 again.
    const bool isAbove = (isTopMost_ && !isTracking) || std::ranges::any_of(windowsBelow_, isOpen);
    Host().Get<Canvas>()->SetSorting(0, isAbove || isInFlight_ ? aboveWindows : belowWindows);
    // Needed only if the flight alone has lifted the panel over such a window. If isAbove holds,
    // the panel would be there without the flight as well.
    flightGround_->SetActive(isInFlight_ && !isAbove && std::ranges::any_of(wholeWindows_, isOpen));
    const bool isHeldUp = windows->GetWindow("WinWaiting") != nullptr;
    const bool coversWindow = isInFlight_ && windows->IsModalWindowOpened();
    // WinWaiting blocks presses in every case. Otherwise only a flight over a modal window does,
    // as the panel then covers something it normally lies below; a flight with no modal window
    // open leaves the panel usable.
    Host().Get<Group>()->SetTakesPointer(!isHeldUp && (isAbove || !coversWindow));
    for (CurrencyCounter* counter : Host().GetAllInChildren<CurrencyCounter>()) {
        // Set for each counter at every change, so that closing a shop enables its button again.
        // While the shop is open, the button would only lead to where the player already is.
        counter->SetShopEnabled(!isOpen(ShopOf(counter->Currency())));
    }
}

// --- Its parts

CurrencyCounter* UiTopPanel::Counter(CurrencyType currency) const {
    for (CurrencyCounter* counter : Host().GetAllInChildren<CurrencyCounter>()) {
        if (counter->Currency() == currency) return counter;
    }
    return nullptr;
}

void UiTopPanel::SetVisible(CurrencyType currency, bool isVisible) const {
    if (const auto* counter = Counter(currency)) counter->Host().SetActive(isVisible);
}

void UiTopPanel::SetTickets(int tickets) {
    if (ticketsText_) ticketsText_->SetText(Tools::NumberToString(tickets));
}

// Returns null if the screen doesn't have the button. It may be outside the panel.
Component* UiTopPanel::EventButton(std::string_view name, std::string_view className) const {
    const Object* button = Host().Root().Find(name);
    const Type* type = FindType(className);
    if (!button || !type) return nullptr;
    const auto& components = button->Components();
    const auto found = std::ranges::find_if(components, [type](const auto* one) { return IsA(one->GetType(), *type); });
    return found == components.end() ? nullptr : *found;
}

void UiTopPanel::Describe() {
    static constexpr auto buttonOf = [](const UiTopPanel& panel, CurrencyType currency) {
        const auto* counter = panel.Counter(currency);
        return counter ? counter->ShopButton() : nullptr;
    };
    Class<UiTopPanel> c("Game.UI.UiTopPanel");
    c.bases<Component>();
    c.method("UpdateXpInfo", +[](UiTopPanel& panel) {
        if (auto* level = panel.Host().GetInChildren<XpPointsInfo>()) level->UpdateView();
    });
    c.method("SetTickets", &UiTopPanel::SetTickets);
    c.method("SetVisibleGoldInfo",
             +[](UiTopPanel& panel, bool isVisible) { panel.SetVisible(CurrencyType::Gold, isVisible); });
    c.method("SetVisibleTicketsInfo", +[](UiTopPanel& panel, bool isVisible) {
        if (panel.ticketsPanel_) panel.ticketsPanel_->SetActive(isVisible);
    });
    // The two energies exclude each other: one counter is shown and the other hidden. The boost is
    // switched separately, whichever of them is shown.
    c.method("SetupEnergyPanels", +[](UiTopPanel& panel, bool isEventEnergy, bool hasBoost) {
        panel.SetVisible(CurrencyType::Energy, !isEventEnergy);
        panel.SetVisible(CurrencyType::EventEnergy, isEventEnergy);
        if (auto* boost = panel.Host().GetInChildren<EnergyBoostInfo>()) boost->SetVisible(hasBoost);
    });
    // The boost belongs to the energy counter, so both have the same button.
    c.property("EnergyButton", +[](const UiTopPanel& panel) { return buttonOf(panel, CurrencyType::Energy); });
    c.property("EnergyBoostButton", +[](const UiTopPanel& panel) { return buttonOf(panel, CurrencyType::Energy); });
    c.property("EventEnergyButton",
               +[](const UiTopPanel& panel) { return buttonOf(panel, CurrencyType::EventEnergy); });
    c.property("DiamodsButton", +[](const UiTopPanel& panel) { return buttonOf(panel, CurrencyType::Diamonds); });
    c.property("RtAnim",
               +[](const UiTopPanel& panel) { return Ref<RectTransformAnim>(panel.Host().Get<RectTransformAnim>()); });
    c.property("GoldenPassButton", +[](const UiTopPanel& panel) {
        return Ref<Component>(panel.EventButton("btnGoldenPass", "Game.GameEvents.GoldenPassIngameButton"));
    });
    c.property("MergeMinerPanel", +[](const UiTopPanel& panel) {
        return Ref<Component>(panel.EventButton("timeLeft", "Game.GameEvents.GameEventButton"));
    });
    c.property("XpInfoPanel", +[](const UiTopPanel& panel) {
        const auto* level = panel.Host().GetInChildren<XpPointsInfo>();
        return Ref<Object>(level ? &level->Host() : nullptr);
    });
    // Follow uses flightGround_ without a null check, so it isn't marked optional like the two
    // ticket fields below, which are checked before each use.
    c.parts<&UiTopPanel::trackedWindows_, &UiTopPanel::windowsBelow_, &UiTopPanel::wholeWindows_,
            &UiTopPanel::flightGround_>();
    c.field("ticketsPanel", &UiTopPanel::ticketsPanel_).optional().hidden();
    c.field("ticketsText", &UiTopPanel::ticketsText_).optional().hidden();
}

}  // namespace Game::UI
