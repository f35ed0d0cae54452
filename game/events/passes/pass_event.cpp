/*
 * Runs a pass, in which collected keys advance a chain of prizes that the player claims singly or
 * receives at the end. ReadTrack loads the prizes and fits the stored progress to them, which the
 * other methods rely on when they index items_. OnActivate clears the last run's progress,
 * OnStarting applies a prepaid pass, AddKeys moves reached_ forward and ClaimItem marks claims_.
 * GrantRewards hands out what is left. Payments arrive in OnPaid, which credits them to the
 * current run, the ended one or, through paidAhead_, a later one.
 */
#include "game/events/passes/pass_event.h"

#include "engine/database/after_commit.h"
#include "engine/database/data_requester.h"
#include "engine/scripting/lua_script_helper.h"
#include "engine/ui/components/badges.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/rewards/currency_helper.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

namespace Game::GameEvents {

// --- Prizes

void PassEvent::ReadSettings() {
    CadencedEvent::ReadSettings();
    ReadTrack();
    // Has to follow ReadTrack, which reads sku_ from the script.
    Container::Get<IDelivery>()->RegisterOwner(sku_, {*this, &PassEvent::OnPaid});
}

std::shared_ptr<LuaTable> PassEvent::ReadPrizes(LuaScriptHelper& script) const {
    return TableOf(script.LuaObject->Get("items"));
}

void PassEvent::ReadTrack() {
    const auto script = ReadScript(ScriptName());
    sku_ = script->LuaObject->Get("SKU").To<std::optional<std::string>>().value_or("");
    std::vector<PassItem> items;
    for (const auto& [key, value] : ReadPrizes(*script)->GetData()) {
        const auto prize = value.To<std::shared_ptr<LuaTable>>();
        const auto reward = [&](const std::string& name) { return Reward(TableOf(prize->Get(name)), AnalyticsId()); };
        const auto cost = prize->Get("Cost").To<double>();
        // Keys are counted in whole numbers, so a fractional cost is rejected instead of being cut
        // off by the cast below.
        if (cost != std::floor(cost)) throw std::runtime_error("A prize's cost must be a whole number");
        items.push_back({reward("RewardFree"), reward("RewardPaid"), static_cast<int>(cost)});
    }
    // Cost() needs at least one item, since it falls back to the last one.
    if (items.empty()) throw std::runtime_error("There are no prizes");
    // The new list replaces the old one only after every entry has been read, so an exception
    // leaves items_ as it was.
    items_ = std::move(items);
    if (claims_) {
        claims_->resize(2);
        // Added prizes start as unclaimed, and the marks of removed ones are dropped. Before the
        // first activation there is no table to resize.
        for (auto& claims : *claims_) claims.resize(items_.size());
    }
    // A prize whose cost has been lowered to the keys that the player has counts as reached.
    if (!IsAllReached() && keys_ >= Cost()) {
        reached_++;
        // Surplus keys aren't carried over: with 7 keys and a cost lowered from 10 to 5, the
        // player reaches this prize and starts the next one at 0.
        keys_ = 0;
    }
    FitProgress();
}

// Scripts can't make the player reach a prize by setting the keys, which stay below its cost.
void PassEvent::FitProgress() {
    // This clamp comes first because the limits below depend on reached_, both directly and
    // through Cost().
    reached_ = std::clamp(reached_, 0, Count());
    seen_ = std::clamp(seen_, 0, reached_);
    // With a cost of 10, at most 9 keys remain. After the last prize there is nothing left to
    // reach, so keys may pile up freely.
    keys_ = std::clamp(keys_, 0, IsAllReached() ? INT32_MAX : std::max(Cost() - 1, 0));
    seenKeys_ = std::max(seenKeys_, 0);
}

int PassEvent::Cost() const { return items_[std::min<size_t>(reached_, items_.size() - 1)].Cost; }

// An index outside the track throws here, so callers check it first. Before the first activation
// nothing counts as claimed.
bool PassEvent::IsClaimed(int itemIndex, PassPrize prize) const {
    return claims_ && claims_->at(static_cast<size_t>(prize)).at(static_cast<size_t>(itemIndex)) != 0;
}

// --- Lifecycle

// Between two runs, the timer measures the pause.
bool PassEvent::IsAvailable() const {
    return MeetsConditions() && (State() != EventState::Inactive || !Timer().IsActive());
}

void PassEvent::CatchUp() {
    CadencedEvent::CatchUp();
    // The run is active but not started, so the player is invited again.
    if (State() == EventState::Active) PushWindow(IntroWindow());
}

// A run that ended while the game was closed may have been the last one, which only the script knows.
void PassEvent::OnScheduled() {
    if (State() != EventState::Inactive) return;
    db::UnitOfWork work(DataRequesterLocal::Connection());
    GrantPaidAhead();
    work.CommitOrRestart();
}

void PassEvent::OnActivate() {
    // paidAhead_ is left alone on purpose: it holds passes bought for runs still to come, and
    // OnStarting takes one from it.
    keys_ = seenKeys_ = reached_ = seen_ = 0;
    isPaid_ = false;
    claims_.emplace(2, std::vector<int>(items_.size()));
    SetBadges(0);
}

void PassEvent::SetBadges(int value) {
    for (const std::string& badge : BadgeNames()) Container::Get<IBadgeHandler>()->SetBadgeStatus(badge, value);
}

bool PassEvent::OnStarting() {
    if (paidAhead_ > 0) {
        // Uses up one prepaid pass; further ones wait for later runs.
        paidAhead_--;
        isPaid_ = true;
        SetEnergyBonus(EnergyCapBonus());
    }
    return true;
}

void PassEvent::OnMainButtonClickAction() {
    if (State() == EventState::Active) Start();
    // Checked after Start, so that the event is entered only if the run is really on, whether it
    // was started now or earlier.
    if (!IsStarted("OnMainButtonClickAction")) return;
    Container::Get<IWindowsManager>()->RemoveWindowFromQueue(IntroWindow());
    Enter();
}

void PassEvent::Enter() { Container::Get<IWindowsManager>()->OpenWindow(WindowName(), {Ref<IGameEventInfo>(this)}); }

void PassEvent::PushWindow(const std::string& name) {
    Container::Get<IWindowsManager>()->PushWindow(name, {Ref<IGameEventInfo>(this)});
}

void PassEvent::Finish(EventEnd end) {
    // A run with all prizes reached counts as completed, whatever reason the caller gives for
    // ending it.
    const bool isDone = State() == EventState::Started && IsAllReached();
    CadencedEvent::Finish(isDone ? EventEnd::Completed : end);
}

void PassEvent::GrantRewards(EventEnd) {
    SetEnergyBonus(0);  // first, so that the bonus ends even if a prize can't be granted
    GiveUnclaimed(PassPrize::Free);
    if (isPaid_) GiveUnclaimed(PassPrize::Paid);
    GrantPaidAhead();
}

static void Give(const Reward& prize) { Container::Get<ICurrencyHelper>()->Reward(prize); }

void PassEvent::GiveUnclaimed(PassPrize prize) {
    // Covers the reached prizes only, and leaves claims_ unchanged. Callers must therefore make
    // sure that it runs once per kind of prize and run.
    for (int i = 0; i < reached_; i++)
        if (!IsClaimed(i, prize)) Give(items_[static_cast<size_t>(i)].Of(prize));
}

// Each pass brings all its prizes.
void PassEvent::GrantPaidAhead() {
    // As long as another run can come, the prepaid passes are kept for it.
    if (HasLaterRuns() || paidAhead_ == 0) return;
    for (; paidAhead_ > 0; paidAhead_--)
        for (const PassItem& item : items_) Give(item.Paid);
    Store();
}

void PassEvent::OnRunEnded(EventEnd) {
    // An invitation still waiting in the queue would lead to a run that is over.
    Container::Get<IWindowsManager>()->RemoveWindowFromQueue(IntroWindow());
    PushWindow(ClosingWindow());
}

// --- Player actions

void PassEvent::AddKeys(int value) {
    if (!IsStarted("AddKeys")) return;
    if (value <= 0) return Log().Error("Invalid value '{}'!", value);
    db::UnitOfWork work(DataRequesterLocal::Connection());
    const int before = reached_;
    // Adding in 64 bits avoids an overflow; the sum then stops at INT32_MAX.
    keys_ = static_cast<int>(std::min<int64_t>(int64_t{keys_} + value, INT32_MAX));
    // One call can reach several prizes. With costs of 10 and 15, 8 keys and 20 new ones make 28:
    // the first prize leaves 18, the second 3, and waypoints are sent for 1 and 2.
    while (!IsAllReached() && keys_ >= Cost()) {
        keys_ -= Cost();
        SendWaypoint(++reached_);
    }
    Store();
    if (reached_ > before) SetBadges(1);
    // Listeners redraw from the stored progress, so they are told only once it has been committed.
    AfterCommit([this] { OnKeysChanged.Raise(); }, &OnKeysChanged);
    work.CommitOrRestart();
}

bool PassEvent::ClaimItem(int itemIndex, PassPrize prize) {
    const auto refuse = [this](const char* reason) {
        Log().Error(reason);
        return false;
    };
    if (prize == PassPrize::Paid && !isPaid_) return refuse("Couldn't claim not paid item!");
    // Has to precede IsClaimed, which throws for an index outside the track. The test of claims_
    // also protects the write further down.
    if (itemIndex < 0 || itemIndex >= Count() || !claims_) return refuse("Item index out of range!");
    if (IsClaimed(itemIndex, prize)) return refuse("Item already claimed!");
    if (itemIndex >= reached_) return refuse("Item is not available!");
    if (!IsStarted("ClaimItem")) return false;  // the end of the run has granted everything
    db::UnitOfWork work(DataRequesterLocal::Connection());
    Give(items_[static_cast<size_t>(itemIndex)].Of(prize));
    // The reward and its mark share one unit of work, so a prize can't be given without being
    // recorded as claimed.
    claims_->at(static_cast<size_t>(prize))[static_cast<size_t>(itemIndex)] = 1;
    Store();
    return work.Commit();
}

void PassEvent::ResetHandledKeys() {
    // Avoids a write when the player has seen nothing new.
    if (seen_ == reached_ && seenKeys_ == keys_) return;
    seen_ = reached_;
    seenKeys_ = keys_;
    Store();
}

void PassEvent::Purchase() {
    SetEnergyBonus(EnergyCapBonus());
    isPaid_ = true;
    Store();
    // Raised after the commit, so that windows reacting to it find Paid() true and stored.
    AfterCommit([this] { OnPurchase.Raise(); }, &OnPurchase);
}

// The store may report a purchase only after the run has ended: its prizes are granted at once then. A purchase that
// would bring nothing, since no prize was reached or the pass was already bought, is kept for the next run that starts.
// After the last run, each purchase brings all prizes.
void PassEvent::OnPaid(const Payment&) {
    const bool isRunning = State() == EventState::Started;
    // For example, a second payment during a run is kept, as is one that arrives between runs when
    // no prize was reached. A first payment after a run with 3 reached prizes skips this branch
    // and brings those 3 paid prizes below, provided that later runs exist.
    if (isPaid_ || (!isRunning && (reached_ == 0 || !HasLaterRuns()))) {
        paidAhead_++;
        // In the other states a run is on or about to start, and OnStarting or the end of the run
        // deals with the prepaid passes.
        if (State() == EventState::Inactive) GrantPaidAhead();
        return Store();
    }
    if (isRunning) return Purchase();
    // Marks the ended run as bought, so another late payment is kept for later instead of granting
    // the same prizes twice. Paid prizes can't have been claimed before, since ClaimItem refuses
    // them without a pass.
    isPaid_ = true;
    GiveUnclaimed(PassPrize::Paid);
    Store();
}

void PassSettings::Describe() {
    Class<PassSettings> c("Game.GameEvents.PassSettings");
    c.bases<EventSettings>();
    c.field("EnergyCapBonus", &PassSettings::EnergyCapBonus).json("ecap_bonus");
}

void PassEvent::Describe() {
    Class<PassItem> item("Game.GameEvents.PassItem");
    item.field("RewardFree", &PassItem::Free);
    item.field("RewardPaid", &PassItem::Paid);
    // Scripts see the cost under this name, while the tables that ReadTrack parses call it Cost.
    item.field("RequireKeys", &PassItem::Cost);
    Class<PassEvent> c("Game.GameEvents.PassEvent");
    c.bases<GameEventInfo>();
    // The json names differ from the field names and belong to the saved data: renaming one would
    // cut players off from their progress.
    c.field("keys", &PassEvent::keys_).json("keys").hidden();
    c.field("seenKeys", &PassEvent::seenKeys_).json("hkeys").hidden();
    c.field("reached", &PassEvent::reached_).json("cur_index").hidden();
    c.field("seen", &PassEvent::seen_).json("handled_index").hidden();
    c.field("isPaid", &PassEvent::isPaid_).json("paid").hidden();
    c.field("itemsState", &PassEvent::claims_).json("items_state").hidden();
    c.field("paidAhead", &PassEvent::paidAhead_).json("paid_ahead").hidden();
    c.property("Keys", &PassEvent::Keys, &SetProgress<PassEvent, &PassEvent::keys_>);
    c.property("HandledKeys", &PassEvent::HandledKeys, &SetProgress<PassEvent, &PassEvent::seenKeys_>);
    c.property("CurItemIndex", &PassEvent::CurItemIndex, &SetProgress<PassEvent, &PassEvent::reached_>);
    c.property("HandledItemIndex", &PassEvent::HandledItemIndex, &SetProgress<PassEvent, &PassEvent::seen_>);
    c.property("Paid", &PassEvent::isPaid_);
    c.property("Cadence", &PassEvent::Cadence);
    c.property("Items", +[](const PassEvent& event) { return Shared(event.items_); });
    c.property("ItemsState", +[](const PassEvent& event) { return event.claims_; });
    c.property("Sku", &PassEvent::Sku);
    c.property("EnergyCapBonus", &PassEvent::EnergyCapBonus);
    c.field("OnStart", &PassEvent::OnStart);
    c.field("OnKeysChanged", &PassEvent::OnKeysChanged);
    c.field("OnPurchase", &PassEvent::OnPurchase);
    c.method("AddKeys", &PassEvent::AddKeys);
    c.method("ClaimItem", +[](PassEvent& event, int itemIndex, bool isPaid) {
        return event.ClaimItem(itemIndex, isPaid ? PassPrize::Paid : PassPrize::Free);
    });
    c.method("ResetHandledKeys", &PassEvent::ResetHandledKeys);
    c.method("Purchase", &PassEvent::Purchase);
}

}  // namespace Game::GameEvents
