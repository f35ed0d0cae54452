/*
 * Shows balances as labels that count towards the player's amount. A change of balance sets a goal
 * and a speed in CountTo(), OnUpdate() moves the number there frame by frame, and the virtual
 * Show() draws it; ShowNow() skips the counting. While a counter is held, changes are ignored, and
 * ResumeUpdate() reads the balance afresh. The energy and level variants override Show() to draw
 * their own state, and return early from it until OnPlayer() has given them the player's data.
 */
#include "game/hud/currency_counter.h"

#include "engine/core/container.h"
#include "engine/time/time_tools.h"
#include "engine/time/timers_scheduler.h"
#include "game/economy/player_game.h"
#include "game/hud/counters.h"
#include "game/rewards/currency_helper.h"
#include "game/settings/tools.h"
#include "platform/base/format.h"
#include "platform/base/frame.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace Game::UI {

namespace {

constexpr double maxSeconds = 1.5;  // maximum seconds of counting
constexpr double minSpeed = 50;     // minimum units per second

}  // namespace

void CurrencyCounter::OnCreated() {
    const std::string& text = label_->GetText();
    if (text.contains("{0}")) format_ = text;  // the label of a copied counter already shows an amount
    Container::CallOnRegister<IPlayerGame>(
        {*this, [this](const std::shared_ptr<IPlayerGame>& player) { OnPlayer(*player); }});
    if (plus_) {
        plus_->OnClick.Add(*this, [this] { Container::Get<ICurrencyHelper>()->OpenShop(currency_); });
    }
}

void CurrencyCounter::OnPlayer(IPlayerGame& player) {
    player.OnCurrencyChanged.Add(*this, &CurrencyCounter::OnCurrencyChanged);
}

void CurrencyCounter::OnEnabled() {
    Container::CallOnRegister<ICurrencyUIHandlersManager>(
        {*this,
         [this](const std::shared_ptr<ICurrencyUIHandlersManager>& manager) { manager->RegisterHandler(*this); }});
    // Changes were ignored while the counter was inactive, so the label may be out of date.
    ShowNow();
}

// A hold doesn't survive hiding: a later ResumeUpdate() finds nothing to resume, and OnEnabled()
// shows the balance without counting.
void CurrencyCounter::OnDisabled() { isHeld_ = isCounting_ = false; }

int64_t CurrencyCounter::GetValue() const { return Container::Get<IPlayerGame>()->GetCurrencyValue(currency_); }

void CurrencyCounter::Show(int64_t value) {
    const std::string amount = Tools::NumberToString(value);
    label_->SetText(format_.empty() ? amount : Format(format_, amount));
}

void CurrencyCounter::ShowNow() {
    isCounting_ = false;
    Show(shown_ = GetValue());
}

void CurrencyCounter::OnCurrencyChanged(CurrencyType currency, int64_t, int64_t now) {
    // A held counter drops the new amount instead of storing it; ResumeUpdate() asks the player
    // for the balance.
    if (currency == currency_ && IsActive() && !isHeld_) CountTo(now);
}

// Hidden counters show the current balance when they appear.
void CurrencyCounter::SuspendUpdate() { isHeld_ = IsActive(); }

void CurrencyCounter::ResumeUpdate() {
    // Does nothing on a counter that isn't held, so the manager can call it on all its counters
    // whenever a flight ends.
    if (std::exchange(isHeld_, false)) CountTo(GetValue());
}

// --- Counting

void CurrencyCounter::CountTo(int64_t value) {
    goal_ = value;
    if (value == shown_) {
        isCounting_ = false;
        return;
    }
    const auto difference = static_cast<double>(value - shown_);
    // The time limit sets the speed of large changes, the minimum that of small ones: 3000 units
    // run at 2000 per second for 1.5 seconds, 30 units at 50 per second for 0.6. The sign gives
    // the direction.
    speed_ = std::copysign(std::max(std::abs(difference) / maxSeconds, minSpeed), difference);
    // A count already under way keeps its fraction when the goal moves; a new one starts from the
    // number on the label.
    if (!std::exchange(isCounting_, true)) exact_ = static_cast<double>(shown_);
}

void CurrencyCounter::OnUpdate() {
    if (!isCounting_) return;
    exact_ += speed_ * static_cast<double>(ThisFrame().gameStep);
    // A step can be less than one unit: at 50 per second, a frame of 0.01 seconds adds a half.
    // exact_ keeps such fractions, which would be lost if shown_ were added to directly.
    auto now = static_cast<int64_t>(exact_);
    // The comparison depends on the direction. A step past the goal is cut back to it, so the
    // count ends exactly there.
    if (speed_ > 0 ? now >= goal_ : now <= goal_) {
        now = goal_;
        isCounting_ = false;
    }
    if (std::exchange(shown_, now) != now) Show(now);
}

void CurrencyCounter::SetShopEnabled(bool enabled) const {
    if (plus_) plus_->SetInteractable(enabled);
}

void CurrencyCounter::Pulse() {
    // Pulses and shakes share this list, so each cuts short whichever is still running.
    animations_.CancelAll();
    const Ref<Object> icon = icon_;
    Tween swelling{.seconds = 0.09f, .ease = Ease::OutQuad, .target = icon, .back = true};
    swelling.step = [icon](float t) { icon->SetScale(1 + 0.18f * t); };
    animations_.Register(swelling, [icon](bool) { icon->SetScale(1); });
}

void CurrencyCounter::Shake() {
    constexpr float degrees = 5, swings = 3;
    animations_.CancelAll();
    animations_.Register({.seconds = 0.5f, .target = &Host(), .step = [host = &Host()](float t) {
        // Three full swings that fade out: at t = 1/12 the angle is 5 * 11/12, about 4.6 degrees,
        // and at t = 1 it is 0, so the counter ends upright.
        host->SetRotation(degrees * (1 - t) * std::sin(t * swings * 2 * std::numbers::pi_v<float>));
    }, .settles = true});
}

void CurrencyCounter::Describe() {
    Class<CurrencyCounter> c("Game.UI.CurrencyCounter");
    c.bases<Component>();
    c.parts<&CurrencyCounter::currency_, &CurrencyCounter::label_, &CurrencyCounter::icon_>();
    c.field("piece", &CurrencyCounter::piece_).optional().hidden();
    c.field("plus", &CurrencyCounter::plus_).optional().hidden();
    c.property("CurrencyType", &CurrencyCounter::Currency);
    c.property("AnimationTarget",
               +[](const CurrencyCounter& counter) { return Ref<Object>(&counter.AnimationTarget()); });
    c.property("RootCanvas",
               +[](const CurrencyCounter& counter) { return Ref<Canvas>(counter.Host().GetInParents<Canvas>()); });
    c.method("SuspendUpdate", &CurrencyCounter::SuspendUpdate);
    c.method("ResumeUpdate", &CurrencyCounter::ResumeUpdate);
    Class<GoldInfo>("Game.UI.GoldInfo").bases<CurrencyCounter>();
    Class<DiamondsInfo>("Game.UI.DiamondsInfo").bases<CurrencyCounter>();
}

// --- Energy

void EnergyInfo::OnPlayer(IPlayerGame& player) {
    CurrencyCounter::OnPlayer(player);
    // EventEnergyInfo differs from its base in nothing but the currency, which picks the handler
    // here.
    energy_ = Currency() == CurrencyType::EventEnergy ? &player.EventEnergyHandler() : &player.EnergyHandler();
    // Both events change how energy is drawn while the balance may stay the same, so no count
    // would redraw it.
    energy_->OnInfiniteEnergyChanged.Add(*this, [this](int) { ShowNow(); });
    energy_->OnEnergyCapChanged.Add(*this, [this](int) { ShowNow(); });
    Host().SetActive(true);
}

void EnergyInfo::Show(int64_t value) {
    if (!energy_) return;
    const bool isInfinite = energy_->InfiniteEnergy();
    if (infEnergyIcon_) infEnergyIcon_->SetActive(isInfinite);
    label_->Host().SetActive(!isInfinite);
    if (plus_) plus_->Host().SetActive(!isInfinite);
    // The default gives "12/30" for 12 points with a cap of 30.
    label_->SetText(Format(format_.empty() ? "{0}/{1}" : format_, Tools::NumberToString(value),
                           Tools::NumberToString(energy_->EnergyCap())));
    if (energyBar_) {
        energyBar_->SetMaximum(static_cast<float>(energy_->EnergyCap()));
        energyBar_->SetValue(static_cast<float>(isInfinite ? energy_->EnergyCap() : value));
    }
    ShowTime();
}

void EnergyInfo::OnUpdate() {
    CurrencyCounter::OnUpdate();
    const auto second = static_cast<int64_t>(ThisFrame().real);
    // Refreshes the time once per second instead of in every frame, whether or not the number is
    // counting.
    if (std::exchange(second_, second) != second) ShowTime();
}

void EnergyInfo::ShowTime() {
    if (!energy_ || !energyTimerText_) return;
    const bool isInfinite = energy_->InfiniteEnergy();
    const auto timer = isInfinite ? energy_->InfEnergyTimer() : energy_->EnergyTimer();
    energyTimerText_->Host().SetActive(timer->IsActive());
    if (!timer->IsActive()) return;
    // If the timer's end has already passed, the text shows zero and not a negative time.
    const TimeSpan remaining = std::max(timer->GetTimeRemains(), TimeSpan());
    energyTimerText_->SetText(Format(Translated("common", isInfinite ? "INF_ENERGY_TIMER" : "ENERGY_TIMER"),
                                     TimeTools::TimeToString(remaining, TimeFormat::DigitsHmsAuto)));
}

void EnergyInfo::Describe() {
    Class<EnergyInfo> c("Game.UI.EnergyInfo");
    c.bases<CurrencyCounter>();
    c.field("energyTimerText", &EnergyInfo::energyTimerText_).optional().hidden();
    c.field("infEnergyIcon", &EnergyInfo::infEnergyIcon_).optional().hidden();
    c.field("energyBar", &EnergyInfo::energyBar_).optional().hidden();
    Class<EventEnergyInfo>("Game.UI.EventEnergyInfo").bases<EnergyInfo>();
}

// --- Level

void XpPointsInfo::OnPlayer(IPlayerGame& player) {
    CurrencyCounter::OnPlayer(player);
    player_ = &player;
    Host().SetActive(true);
}

// Level and ring always show the current state: counting only decides when.
void XpPointsInfo::Show(int64_t) {
    if (!player_) return;
    const IXpPointsHandler& levels = player_->XpPointsHandler();
    fillImage_->SetFill(levels.CurLevelValue());
    label_->SetText(Tools::NumberToString(levels.Level()));
}

void XpPointsInfo::Describe() {
    Class<XpPointsInfo> c("Game.UI.XpPointsInfo");
    c.bases<CurrencyCounter>();
    c.field("fillImage", &XpPointsInfo::fillImage_).hidden();
}

void CurrencyUIHandlerStub::OnCreated() {
    // The stub created last replaces any earlier one for scripts.
    latest_ = this;
    // Makes the host a stack, the goal of flights whose currency has no active counter.
    Container::CallOnRegister<ICurrencyUIHandlersManager>(
        {*this, [this](const std::shared_ptr<ICurrencyUIHandlersManager>& manager) { manager->AddStack(&Host()); }});
}

void CurrencyUIHandlerStub::Describe() {
    using Stub = CurrencyUIHandlerStub;
    Class<Stub> c("Game.UI.CurrencyUIHandlerStub");
    c.bases<Component>();
    c.staticProperty("Instance", &Stub::Instance);
    c.property("CurrencyType", +[](const Stub&) { return CurrencyType::Unknown; });
    c.property("AnimationTarget", +[](const Stub& stub) { return Ref<Object>(&stub.Host()); });
    c.property("RootCanvas", +[](const Stub& stub) { return Ref<Canvas>(stub.Host().GetInParents<Canvas>()); });
    // Scripts may treat the stub like a counter, but it shows no amount, so there is nothing to
    // hold or resume.
    c.method("SuspendUpdate", +[](Stub&) {});
    c.method("ResumeUpdate", +[](Stub&) {});
}

}  // namespace Game::UI
