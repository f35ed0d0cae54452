/*
 * Keeps the progress through a list of rewards: index_ is the next one to grant, and a value equal
 * to Count() means that all are done. A subclass fills the list while it reads its settings, and
 * then has the index limited to it. ClaimItem() and GivePaid() both grant, advance, and then store
 * the progress or complete the run. A claim must match the index, while a payment is honoured even
 * if it doesn't.
 */
#include "game/events/marathons/marathon_event.h"

#include "engine/database/data_requester.h"
#include "game/rewards/currency_helper.h"
#include "platform/lua/state.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

void MarathonEvent::AddReward(const Value& table) { rewards_.emplace_back(TableOf(table), Name()); }

void MarathonEvent::LimitIndex() {
    if (rewards_.empty()) throw std::runtime_error("There are no rewards");
    // Count() itself is allowed, as it marks a finished run. With 3 rewards, an index of 5 becomes
    // 3, and CatchUp() then completes a run still in progress.
    index_ = std::clamp(index_, 0, Count());
}

// A script that now has fewer rewards may leave none to a run in progress.
void MarathonEvent::CatchUp() {
    RewardEvent::CatchUp();
    if (State() == EventState::Started && index_ == Count()) Complete();
}

// A script's own window completes the event after the last reward, which has already done so.
void MarathonEvent::Finish(EventEnd end) {
    const bool isDone = State() == EventState::Inactive && index_ == Count();
    if (!isDone || end != EventEnd::Completed) RewardEvent::Finish(end);
}

bool MarathonEvent::ClaimItem(int itemIndex, bool isGranted) {
    if (!IsStarted("ClaimItem")) return false;
    if (itemIndex != index_ || index_ >= Count()) {
        Log().Error("Invalid claim order!");
        return false;
    }
    db::UnitOfWork work(DataRequesterLocal::Connection());
    if (!isGranted) Grant(itemIndex);
    Advance();
    if (index_ < Count())
        Store();
    else
        Complete();
    return work.Commit();
}

// Only the last reward itself ends the run.
void MarathonEvent::SetCurItemIndex(int index) {
    // With 4 rewards, 7 becomes 3. LimitIndex() rejects an empty list, for which the upper bound
    // would be -1.
    SetProgress<MarathonEvent, &MarathonEvent::index_>(*this, std::clamp(index, 0, Count() - 1));
}

void MarathonEvent::GivePaid(int from, int to, bool isGranted) {
    // Settled before the loop, since Advance() moves index_. With 5 rewards and index_ at 2,
    // GivePaid(2, 5) covers 2, 3 and 4 and completes the run. A late payment still grants its
    // rewards but leaves index_ alone.
    const bool isInTime = State() == EventState::Started && from == index_;
    for (int i = from; i < to; i++) {
        if (!isGranted) Grant(i);
        if (isInTime) Advance();
    }
    if (isInTime) {
        if (index_ < Count())
            Store();
        else
            Complete();
    }
}

void MarathonEvent::Grant(int itemIndex) const {
    Container::Get<ICurrencyHelper>()->Reward(rewards_[static_cast<size_t>(itemIndex)]);
}

void MarathonEvent::Describe() {
    Class<MarathonEvent> c("Game.GameEvents.MarathonEvent");
    c.bases<GameEventInfo>();
    c.property("Cadence", &MarathonEvent::Cadence);
    c.field("index", &MarathonEvent::index_).json("c_index").always().hidden();
    c.property("CurItemIndex", &MarathonEvent::CurItemIndex, &MarathonEvent::SetCurItemIndex);
    // The flag is inverted on the way: leaving out chargeReward grants the reward, and false
    // merely advances.
    c.method("ClaimItem", +[](MarathonEvent& event, int itemIndex, std::optional<bool> chargeReward) {
        return event.ClaimItem(itemIndex, !chargeReward.value_or(true));
    });
}

}  // namespace Game::GameEvents
