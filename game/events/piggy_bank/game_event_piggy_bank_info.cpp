/*
 * Keeps the balance of the piggy bank: filled orders raise it through AddValue() up to the second
 * limit, and OnPaid() turns it into diamonds and completes a started run. OnActivate() empties the
 * bank and copies both limits, so later changes to the settings don't move the goals of a run in
 * progress. previous_ trails value_ by one call of AddValue(), and the difference is the latest
 * gain.
 */
#include "game/events/piggy_bank/game_event_piggy_bank_info.h"

#include "engine/database/after_commit.h"
#include "engine/scripting/lua_script_helper.h"
#include "game/orders/tasks.h"
#include "game/rewards/currency_helper.h"
#include "game/rewards/reward.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

void GameEventPiggyBankInfo::ReadSettings() {
    RewardEvent::ReadSettings();
    pause_ = FromDays(settings_->RestartTime);
    sku_ = ReadScript()->LuaObject->Get("SKU").To<std::optional<std::string>>().value_or("");
    // previous_ isn't among the fields in Describe(), so it is set from the balance here;
    // otherwise the whole balance would look like a new gain.
    previous_ = value_;
    Container::Get<IDelivery>()->RegisterOwner(sku_, {*this, &GameEventPiggyBankInfo::OnPaid});
}

void GameEventPiggyBankInfo::OnActivate() {
    value_ = previous_ = 0;
    limit1_ = settings_->Limit1;
    limit2_ = settings_->Limit2;
}

void GameEventPiggyBankInfo::OnOrderFilled(const MergeGames::BaseTask& order,
                                           const std::vector<MergeGames::BoardEvent>&) {
    if (AddValue(order.PiggyBankReward)) ShowWhenGuestPays();
}

bool GameEventPiggyBankInfo::AddValue(int value) {
    // Set before the checks, so that a refused call also leaves a gain of 0.
    previous_ = value_;
    if (State() != EventState::Started || value < 1 || value_ >= limit2_) return false;
    // Only what still fits is added: with 190 of 200 in the bank, a reward of 25 adds 10.
    value_ += std::min(value, limit2_ - value_);
    Store();
    // True only in the call that crosses the limit: going from 95 to 105 reaches 100, going on to
    // 110 doesn't. Crossing both limits at once still opens one window.
    const auto reaches = [this](int limit) { return previous_ < limit && value_ >= limit; };
    if (reaches(limit1_) || reaches(limit2_)) AfterCommit([this] { PushWindow(); });
    return true;
}

// The payment may arrive only after this piggy bank has ended, or without there having been one. It always brings at
// least the first limit.
void GameEventPiggyBankInfo::OnPaid(const Payment& payment) {
    // limit1_ is 0 until a run has been activated; the settings then supply the minimum.
    const int minimum = limit1_ > 0 ? limit1_ : settings_->Limit1;
    Reward reward("piggy_bank");
    // The exchange empties the bank, so a further payment brings only the minimum. With a first
    // limit of 100, a balance of 150 pays 150 and a balance of 0 pays 100.
    reward.AddCurrency(CurrencyType::Diamonds, std::max(std::exchange(value_, 0), minimum));
    if (!payment.isRewardGranted) Container::Get<ICurrencyHelper>()->Reward(reward);
    if (State() == EventState::Started)
        Complete();
    else
        Store();
}

void PiggyBankSettings::Describe() {
    Class<PiggyBankSettings> c("Game.GameEvents.PiggyBankSettings");
    c.bases<EventSettings>();
    c.field("Limit1", &PiggyBankSettings::Limit1).json("limit1");
    c.field("Limit2", &PiggyBankSettings::Limit2).json("limit2");
    c.field("RestartTime", &PiggyBankSettings::RestartTime).json("r_time");
}

void GameEventPiggyBankInfo::Describe() {
    Class<GameEventPiggyBankInfo> c("Game.GameEvents.GameEventPiggyBankInfo");
    c.bases<GameEventInfo>();
    using Bank = GameEventPiggyBankInfo;
    c.field("value", &Bank::value_).json("value").hidden();
    c.field("limit1", &Bank::limit1_).json("limit1").hidden();
    c.field("limit2", &Bank::limit2_).json("limit2").hidden();
    c.property("Value", &Bank::Value, &SetProgress<Bank, &Bank::value_>);
    c.property("Limit1", &Bank::Limit1, &SetProgress<Bank, &Bank::limit1_>);
    c.property("Limit2", &Bank::Limit2, &SetProgress<Bank, &Bank::limit2_>);
    c.property("PrevValue", &GameEventPiggyBankInfo::PrevValue);
    c.property("Sku", &GameEventPiggyBankInfo::Sku);
    c.method("AddValue", &GameEventPiggyBankInfo::AddValue);
    // Completes a started run without adding diamonds here; those come from OnPaid().
    c.method("RegisterPurchase", +[](GameEventPiggyBankInfo& event) {
        if (event.State() == EventState::Started)
            event.Complete();
        else
            event.LogStateError("RegisterPurchase");
    });
}

}  // namespace Game::GameEvents
