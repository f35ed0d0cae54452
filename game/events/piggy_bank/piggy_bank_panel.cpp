/*
 * Shows diamonds flying into the piggy bank. When earnings are thrown, the panel starts from the
 * balance before the last gain, slides in, and counts up as each piece lands; the end of the
 * flight sends it out again. The balance itself has changed before that, so the numbers here are
 * only for display.
 */
#include "game/events/piggy_bank/piggy_bank_panel.h"

#include "engine/core/container.h"
#include "game/events/piggy_bank/game_event_piggy_bank_info.h"
#include "game/hud/counters.h"
#include "game/settings/tools.h"
#include "platform/audio/audio.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace Game::GameEvents {

void PiggyBankPanel::OnCreated() {
    bank_ = Container::Get<IGameEventsManager>()->GetEvent<GameEventPiggyBankInfo>();
    // Without a bank nothing is subscribed, which is why ShowNewDiamonds() can use bank_
    // unchecked.
    if (bank_) bank_->OnEarningsThrown.Add(*this, &PiggyBankPanel::ShowNewDiamonds);
}

void PiggyBankPanel::ShowNewDiamonds(Vector2 from) {
    const int before = bank_->PrevValue(), gain = bank_->Value() - before;
    // A gain of 1 sends 1 piece, a gain of 15 sends 12.
    const int pieces = UI::CalcObjectsQuantity(gain, 1, 15, 1, 12);
    progressSlider_->SetMaximum(static_cast<float>(std::max(bank_->Limit2(), 1)));
    Show(before);
    Slide(true).RunDetached();
    Container::Get<UI::ICurrencyUIHandlersManager>()->Fly(
        {.original = diamondIcon_,
         .pieces = pieces,
         .from = from,
         .goal = diamondIcon_,
         .onArrived = {*this,
                       [this, before, gain, pieces](int piece) {
        // Pieces count from 0, hence the + 1. With a gain of 15 in 12 pieces, the first adds 1.25,
        // shown as 1, and the last ends exactly at 15.
        Show(before + static_cast<int>(std::nearbyint(static_cast<float>((piece + 1) * gain) / pieces)));
        audio::Play("merge_game:piggy_coin");
    }},
         .onComplete = {*this, [this](bool) { Slide(false).RunDetached(); }}});
}

void PiggyBankPanel::Show(int value) {
    progressSlider_->SetValue(static_cast<float>(value));
    progressText_->SetText(Tools::NumberToString(value) + "/" + Tools::NumberToString(bank_->Limit2()));
}

// Slides out after a pause, unless more diamonds are thrown meanwhile.
Task<> PiggyBankPanel::Slide(bool isEntering) {
    // Remembered once, before the first movement; later the panel may be anywhere on its way.
    if (!shownPosition_) shownPosition_ = Host().AnchoredPosition();
    // Read before SetActive(true) below: a visible panel moves on from where it is, a hidden one
    // starts outside.
    const bool isHere = Host().IsActive();
    movements_.CancelAll();
    Host().SetActive(true);
    // Half of the width that the canvas has beyond the reference page, so that the panel also
    // clears the margin on its side.
    const float besidePage = (TheScreen().CanvasSize().x - Screen::reference.x) / 2;
    const Vector2 away = *shownPosition_ + Vector2{Host().Size().x + 10 + besidePage, 0};
    const Vector2 from = isHere ? Host().AnchoredPosition() : away, to = isEntering ? *shownPosition_ : away;
    const bool isForced = co_await movements_.Play(
        {.seconds = isEntering ? 0.2f : 0.25f,
         .delay = isEntering ? 0 : 0.5f,
         .ease = isEntering ? Ease::OutQuad : Ease::InQuad,
         .step = [this, from, to](float t) { Host().SetAnchoredPosition(Lerp(from, to, t)); }});
    // A cancelled slide must not hide the panel, since the newer one is using it.
    if (!isEntering && !isForced) Host().SetActive(false);
}

void PiggyBankPanel::Describe() {
    Class<PiggyBankPanel> c("Game.GameEvents.PiggyBankPanel");
    c.bases<Component>();
    c.parts<&PiggyBankPanel::diamondIcon_, &PiggyBankPanel::progressSlider_, &PiggyBankPanel::progressText_>();
}

}  // namespace Game::GameEvents
