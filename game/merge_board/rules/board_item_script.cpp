// How items are stored, and what scripts can read and change. BoardMoves stores and shows what a script has changed.
#include <bit>

#include "engine/core/container.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/merge_board/rules/board_item.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"
#include "platform/types/shared_list.h"

namespace Game::MergeGames {

// Emitters and boxes store their counts under the same name. While an item is read, its settings aren't known yet.
int BoardItemState::ItemsCount() const {
    if (Emitter) return Emitter.itemsLeft_;
    return Box.IsStoryBox() ? Box.itemsTaken_ : Box.itemsLeft_;
}
void BoardItemState::SetItemsCount(int count) { Emitter.itemsLeft_ = Box.itemsTaken_ = Box.itemsLeft_ = count; }

namespace {

using Item = BoardItemState;

// Only stored for older versions of the game, which read it.
int CycleTimeForced(const Item& item) {
    const auto time = item.Emitter.GetRemainingTime(0);
    return time && time->Seconds == EmitterState::Unlimited ? time->Seconds : 0;
}

// Returns the pointer to a part's member, for describing it as the item's own.
template <class P, class M>
M Item::* In(P Item::* part, M P::* member) {
    return std::bit_cast<M Item::*>(std::bit_cast<ptrdiff_t>(part) + std::bit_cast<ptrdiff_t>(member));
}

// Passes one of the item's timers to a script, whose function returns whether there is one.
template <auto part, auto get>
bool RemainingTimeOf(const Item& item, int64_t timestamp, int& remainingTime, float& timerFill) {
    const std::optional<RemainingTime> timer = ((item.*part).*get)(timestamp);
    remainingTime = timer ? timer->Seconds : 0;
    timerFill = timer ? timer->Fill : 0;
    return timer.has_value();
}

// Gives access to an item for the duration of a call that may change it.
class Changing {
  public:
    explicit Changing(Item& item) : item_(item), before_(item) {}
    Changing(const Changing&) = delete;
    ~Changing() {
        const bool isSame =
            item_.Key == before_.Key && item_.GetData() == before_.GetData() && item_.Blocker == before_.Blocker;
        item_.IsChangedByScript = before_.IsChangedByScript || !isSame;
        if (item_.IsLocked() || item_.InBubble()) item_.TaskMark = false;  // no order can get it
    }
    Item* operator->() const { return &item_; }

  private:
    Item& item_;
    const Item before_;
};

// The content doesn't change while the board is open.
std::shared_ptr<const MergeGameSettings> Content() { return Container::Get<IMergeGameResourceManager>()->Settings(); }

// Replaces the whole item, including its state and a blocker.
void Replace(Item& item, Item replacement) {
    const Changing change(item);
    item = std::move(replacement);
}

// State that `data` leaves out stays as it is.
void AssignKey(Item& item, std::string_view itemKey, const std::optional<std::string>& data) {
    BoardItem parsed;
    if (!DataMapper::TryParseBoardItemKey(itemKey, parsed.Type, parsed.Level)) return;
    Item changed = item;
    const bool hasState = data && !data->empty();
    if (hasState) FillFromJson(changed, *data);
    if (changed.Assign(*Content(), parsed, hasState)) Replace(item, std::move(changed));
}

void DescribeContent(Class<Item>& c) {
    c.method("AssignKey", AssignKey);
    c.method("Assign", +[](Item& item, const Item& other) {
        AssignKey(item, other.Key, other.GetData());
        item.TaskMark = other.TaskMark;
    });
    c.method("Assign", +[](Item& item, const BoardItem& other) { Changing(item)->Assign(*Content(), other); });
    c.method("Assign", +[](Item& item, const std::string& type, int level, std::optional<bool> keepsState) {
        Changing(item)->Assign(*Content(), {.Type = type, .Level = level}, keepsState.value_or(false));
    });
    c.method("GetData", &Item::GetData);
    c.method("Hide", +[](Item& item) { Replace(item, {}); });
    // The next start closes the cell with the blocker that the content has for it.
    c.method("AssignBlocker", +[](Item& item, const std::shared_ptr<BlockerInfo>& blocker) {
        Replace(item, blocker ? Item::Blocked(blocker) : Item());
    }).optional();
    c.method("AssignBlockerItemKey",
             +[](Item& item, std::optional<bool> /*updateView*/) { Changing(item)->OpenBlocker(*Content()); });
}

void DescribeState(Class<Item>& c) {
    c.method("UpdateInfo", +[](Item&) {});  // the view follows by itself
    c.property("IsActive", &Item::IsActive);
    c.property("Settings", +[](Item& item) { return ForScripts(item.Settings); });
    c.method("IncLevel", +[](Item& item) { Changing(item)->IncLevel(*Content()); });
    c.method("DecLevel", +[](Item& item) { Changing(item)->DecLevel(*Content()); });
    c.property("Locked", &Item::IsLocked, +[](Item& item, bool isLocked) { Changing(item)->SetLocked(isLocked); });
    c.property("Blocker", +[](Item& item) { return ForScripts(item.Blocker); });
    c.property("BlockLevel", &Item::BlockLevel);
    c.field("TaskMark", &Item::TaskMark);  // until orders are checked again
    c.property("MergeTournamentReward", &Item::MergeTournamentReward);
    c.property("HasMergeTournamentReward", +[](const Item& item) { return item.MergeTournamentReward() > 0; });
    c.method("SetMergeTournamentReward",
             +[](Item& item, int value) { Changing(item)->SetMergeTournamentReward(value); });
    c.method("ResetMergeTournamentReward", +[](Item& item) { Changing(item)->ResetMergeTournamentReward(); });
}

void DescribeBubble(Class<Item>& c) {
    c.property("BubbleType", +[](const Item& item) { return item.Bubble.Type; });
    c.property("InBubble", &Item::InBubble);
    c.method("TryGetBubbleRemainingTime", RemainingTimeOf<&Item::Bubble, &BubbleState::GetRemainingTime>);
    c.method("AssignBubble", +[](Item& item, BubbleType type) { Changing(item)->Bubble = {type, UnixNow()}; });
    c.method("RemoveBubble", +[](Item& item) { Changing(item)->Bubble = {}; });
}

void DescribeEmitter(Class<Item>& c) {
    c.property("EmitterType", +[](const Item& item) { return item.Emitter.Type(); });
    c.property("EmitterTimestamp", +[](const Item& item) { return item.Emitter.CycleStart(); });
    c.property("EmitterCycleStarted", +[](const Item& item) { return item.Emitter.CycleStart() > 0; });
    c.property("EmitterLocked", +[](const Item& item) { return item.Emitter.IsRecharging(); });
    c.method("GetEmitterCycle", +[](const Item& item) {
        const EmitterCycle* cycle = item.Emitter.GetCycle();
        return cycle ? std::optional(*cycle) : std::nullopt;
    });
    // The content always comes from the service, whatever the script passes.
    c.method("TryEmitterDropItem", +[](Item& item, std::shared_ptr<BoardItem>& drop, bool isBoosted,
                                       const std::optional<std::shared_ptr<MergeGameSettings>>&) {
        const auto given = Changing(item)->Emitter.TryDropItem(*Content(), UnixNow(), isBoosted);
        drop = given ? std::make_shared<BoardItem>(*given) : nullptr;
        return given.has_value();
    });
    c.method("TryGetCycleRemainingTime", RemainingTimeOf<&Item::Emitter, &EmitterState::GetRemainingTime>);
    c.method("OnCycleTimeFinished", +[](Item& item) { return Changing(item)->Emitter.StartNextCycle(); });
    c.method("ResetCycle",
             +[](Item& item, int64_t timestamp) { return Changing(item)->Emitter.ResetCycle(timestamp); });
}

void DescribeBox(Class<Item>& c) {
    c.property("BoxLocked", +[](const Item& item) { return item.Box.IsLocked(); });
    c.property("BoxClosed", +[](const Item& item) { return item.Box.IsClosed(); });
    c.property("HasLockTime", +[](const Item& item) { return item.Box.HasTimer(); });
    c.property("BoxTimerShown", +[](const Item& item) { return item.Box.IsBeingUnlocked(); });
    c.property("BoxIsOpen", +[](const Item& item) { return item.Box.IsOpen(); });
    c.property("BoxCanOpenAutomaticaly", +[](const Item& item) { return item.Box.OpensAutomatically(); });
    c.method("GetBoxUnlockTime", +[](const Item& item) { return item.Box.GetUnlockTime(); });
    c.method("TryGetBoxLockRemainingTime", RemainingTimeOf<&Item::Box, &BoxState::GetRemainingTime>);
    c.method("UnlockBox", +[](Item& item) { Changing(item)->Box.Unlock(UnixNow()); });
    c.method("OnBoxTimeFinished", +[](Item& item) { Changing(item)->Box.FinishUnlocking(); });
    c.method("OpenChest", +[](Item& item) { Changing(item)->Box.Open(); });
}

}  // namespace

void BoardItemState::Describe() {
    constexpr auto bubble = &Item::Bubble;
    constexpr auto emitter = &Item::Emitter;
    constexpr auto box = &Item::Box;
    Class<Item> c("Game.MergeGames.BoardItemState");
    c.bases<BoardItem>();
    // Only numbers can be stored: MergeGameItem searches the text for some of these names.
    c.field("locked", &Item::locked_).hidden().json("l");
    c.field("bubbleTimestamp", In(bubble, &BubbleState::Start)).hidden().json("bts");
    c.field("bubbleType", In(bubble, &BubbleState::Type)).hidden().json("bt");
    c.field("emitterStartTime", In(emitter, &EmitterState::firstDrop_)).hidden().json("est");
    c.field("emitterTimestamp", In(emitter, &EmitterState::cycleStart_)).hidden().json("et");
    c.property("itemsCount", &Item::ItemsCount, &Item::SetItemsCount).hidden().json("ic");
    c.field("emitterSubCycle", In(emitter, &EmitterState::cycle_)).hidden().json("esc");
    c.field("emitterLockTime", In(emitter, &EmitterState::emptySince_)).hidden().json("emlt");
    c.field("boxLocked", In(box, &BoxState::locked_)).hidden().json("bl");
    c.field("boxClosed", In(box, &BoxState::closed_)).hidden().json("bc");
    c.field("boxUnlockTimestamp", In(box, &BoxState::unlockStart_)).hidden().json("but");
    c.field("boxDayTask", In(box, &BoxState::storyDay_)).hidden().json("bdt");
    c.property("cycleTimeForced", CycleTimeForced).hidden().json("ctf");
    c.field("tournamentReward", &Item::tournamentReward_).hidden().json("mtr");

    // For scripts
    c.property("EmitterStartTime", In(emitter, &EmitterState::firstDrop_));
    c.property("EmitterItemsCount", &Item::ItemsCount);
    DescribeContent(c);
    DescribeState(c);
    DescribeBubble(c);
    DescribeEmitter(c);
    DescribeBox(c);
}

}  // namespace Game::MergeGames
