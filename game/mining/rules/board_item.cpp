/*
 * Turns content and stored text into items of the mine, and works out what an emitter gives next,
 * how long a wait lasts and what it costs to end it. Of the content only keys are stored;
 * FromMap() and Load() look up Chain, Settings and Property again. An emitter advances through
 * BuyCycle(), which marks a cycle's items as paid for, and DropItem(), which counts them down and
 * then steps to the next cycle. The JSON names in Describe() are the format that GetData() writes
 * and Load() reads.
 */
#include "game/mining/rules/board_item.h"

#include "engine/logging/logger.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"
#include "platform/types/shared_list.h"

namespace Game::MergeMiner {
namespace {
const VortaLog log = LogManager::GetLogger("BoardItemModel");
}

BoardItemModel::BoardItemModel(const ResourceManager& resources, const BoardItem& item,
                               std::shared_ptr<const LocationProperty> property)
    : BoardItem(item), Chain(resources.ChainsInfo.Find(Type)), Settings(resources.ChainItems.Find(Key)) {
    SetProperty(std::move(property));
}

BoardItemModel BoardItemModel::FromMap(const ResourceManager& resources, const LocationInfo& location, int cell) {
    const std::string& word = location.Map.at(cell);
    if (word.empty()) return {};
    // The map's word is either the key of a property, which then names the item, or directly the
    // key of an item.
    const auto found = location.Properties.find(word);
    const auto property = found == location.Properties.end() ? nullptr : found->second;
    const auto item = BoardItem::TryCreate(property ? property->ItemKey : word, resources);
    if (!item) {
        log.Error("Unknown item {} in cell {}", word, cell);
        return BoardItemModel();
    }
    BoardItemModel model(resources, *item, property);
    model.Locked = !model.IsWall();
    return model;
}

BoardItemModel BoardItemModel::Load(const ResourceManager& resources, const LocationInfo& location, int cell,
                                    const std::string& key, std::string_view data) {
    if (key.empty()) return {};
    BoardItemModel stored;
    try {
        if (!data.empty()) FillFromJson(stored, data);
    } catch (const std::exception& error) {
        log.Error("The state of {} can't be read and is reset: {}. {}", key, data, error.what());
        // Reading may fail halfway, so whatever has been filled in by then is dropped as well.
        stored = {};
    }
    const auto found = location.Properties.find(stored.propertyKey_);
    const auto property = found == location.Properties.end() ? nullptr : found->second;
    const auto item = BoardItem::TryCreate(key, resources);
    // The item is replaced if its key is unknown or its property is gone from the location. Only
    // for an emitter that isn't endless does the map's item take its place. The stored lock is
    // carried over, because FromMap() would lock an emitter that the player had already opened.
    if (!item || (!property && !stored.propertyKey_.empty())) {
        const auto chain = item ? resources.ChainsInfo.Find(item->Type) : nullptr;
        const bool gaveKeys =
            property ? property->Emitter != nullptr : chain && chain->Emitter && !chain->Emitter->Endless;
        BoardItemModel replacement = gaveKeys ? FromMap(resources, location, cell) : BoardItemModel();
        replacement.Locked = stored.Locked && replacement.IsActive();
        return replacement;
    }
    BoardItemModel model(resources, *item, property);
    stored.Chain = model.Chain;
    stored.Settings = model.Settings;
    stored.Property = model.Property;
    static_cast<BoardItem&>(stored) = *item;
    // A negative index would make GetCycle() read before the start of the list. An index past the
    // end needs no correction, since CyclesLeft() gives 0 for it.
    for (int* count : {&stored.emitterDropIndex_, &stored.emitterPaidItemsCount_}) *count = std::max(0, *count);
    std::erase_if(stored.storedItems_,
                  [&](const BoardItemCount& inside) { return !resources.ValidateItem(inside.Type, inside.Level); });
    return stored;
}

std::string BoardItemModel::GetData() const {
    std::string data = ToJson(*this);
    return data == "{}" ? "" : data;
}

void BoardItemModel::IncLevel(const ResourceManager& resources) {
    // This is a new item, so the property, waits, lock and mark go back to their initial state.
    BoardItemModel higher(resources, {MergeGames::DataMapper::ToKey(Type, Level + 1), Type, Level + 1});
    higher.storedItems_ = std::move(storedItems_);
    *this = std::move(higher);
}

bool BoardItemModel::SetKey(const std::string& key) {
    BoardItem item{.Key = key};
    if (!MergeGames::DataMapper::TryParseBoardItemKey(key, item.Type, item.Level)) return false;
    static_cast<BoardItem&>(*this) = std::move(item);
    return true;
}

void BoardItemModel::SetProperty(std::shared_ptr<const LocationProperty> property) {
    // The key has to be read before the move empties `property`. It must match Property, since it
    // is all that Load() has to find the property again.
    propertyKey_ = property ? property->MapKey : "";
    Property = std::move(property);
}

void BoardItemModel::CopyTo(BoardItemModel& other) const {
    const bool wasLocked = other.Locked;
    other = *this;
    other.Locked = wasLocked;
}

// --- Emitters

const EmitterCycles* BoardItemModel::Cycles() const {
    if (IsEmitter()) return Property->Emitter->Cycles.get();
    return IsEndlessEmitter() ? Property->EndlessEmitter->Cycles.get() : nullptr;
}

const EmitterCycle* BoardItemModel::GetCycle() const {
    return CyclesLeft() > 0 ? (*Cycles())[emitterDropIndex_].get() : nullptr;
}

int BoardItemModel::CyclesLeft() const {
    const EmitterCycles* cycles = Cycles();
    return cycles ? static_cast<int>(std::max<ptrdiff_t>(0, std::ssize(*cycles) - emitterDropIndex_)) : 0;
}

std::optional<CurrencyValue> BoardItemModel::GetDropPrice() const {
    const EmitterCycle* cycle = GetCycle();
    // Once some items are paid for, further taps on the same cycle are free. Only the first entry
    // of the cost is used.
    return cycle && emitterPaidItemsCount_ == 0 && !cycle->UnlockCost.empty() ? std::optional(cycle->UnlockCost[0])
                                                                              : std::nullopt;
}

std::vector<std::string> BoardItemModel::GetDropItems() const {
    constexpr int maxCount = 1000;  // a script may define any number
    std::vector<std::string> keys;
    const EmitterCycle* cycle = GetCycle();
    if (!cycle) return keys;
    for (const BoardItemCount& item : cycle->UnlockItems)
        keys.insert(keys.end(), std::min(item.Count, maxCount), item.Key);
    // With 2 of A and 3 of B the list is A A B B B; if 2 are still paid for, the first 3 are out
    // and B B remains. With 0 paid for, the cycle hasn't been bought and the whole list is
    // returned.
    const int left = std::min<int>(emitterPaidItemsCount_, std::ssize(keys));
    if (left > 0) keys.erase(keys.begin(), keys.end() - left);
    return keys;
}

void BoardItemModel::BuyCycle() {
    if (emitterPaidItemsCount_ > 0 || !GetCycle()) return;
    // GetDropPrice() has to be read before this, since it returns nullopt once items are paid for.
    // A cycle without items is passed here because DropItem() would never get beyond it.
    emitterPaidItemsCount_ = GetCycle()->UnlockItemsCount();
    if (emitterPaidItemsCount_ == 0) emitterDropIndex_++;
}

bool BoardItemModel::DropItem() {
    if (emitterPaidItemsCount_ < 1) return false;
    // The last item steps to the next cycle, so GetDropItems() has to be read before this call to
    // learn what comes out.
    if (--emitterPaidItemsCount_ == 0) emitterDropIndex_++;
    return true;
}

// --- Time

// Returns 0 seconds, so that the wait is over, if the content no longer defines one.
BoardItemModel::Wait BoardItemModel::GetWait() const {
    if (IsEmitterLocked() && IsEndlessEmitter()) {
        return {Property->EndlessEmitter->UnlockTime, Property->EndlessEmitter->UnlockPrice};
    }
    return IsBuilding() && Settings && Settings->Build ? Wait{Settings->Build->Seconds, Settings->Build->Price}
                                                       : Wait();
}

std::optional<RemainingTime> BoardItemModel::GetTimer(int64_t now) const {
    if (!IsEmitterLocked() && !IsBuilding()) return {};
    return RemainingTime::Of(IsEmitterLocked() ? emitterLockTime_ : buildTime_, GetWait().seconds, now);
}

std::optional<RemainingTime> BoardItemModel::GetBuildTimer(int64_t now, int seconds) const {
    // Unlike GetTimer(), this returns nothing for a build that the content no longer defines, even
    // if `seconds` is given.
    if (!IsBuilding() || !Settings || !Settings->Build) return {};
    return RemainingTime::Of(buildTime_, seconds > 0 ? seconds : Settings->Build->Seconds, now);
}

int BoardItemModel::GetUnlockPrice(int64_t now) const {
    const auto timer = GetTimer(now);
    const Wait wait = GetWait();
    if (!timer || timer->Seconds < 1) return 0;
    // Charges for the remaining share of the wait, rounded up, so that a positive price stays at
    // least 1 until the end: at a price of 10 for 60 seconds, 31 seconds left give (310 + 59) / 60
    // = 6. The product is computed in 64 bits to keep it from overflowing.
    return static_cast<int>((static_cast<int64_t>(wait.price) * timer->Seconds + wait.seconds - 1) / wait.seconds);
}

bool BoardItemModel::CorrectTimes(int64_t now) {
    bool wasAhead = false;
    for (int64_t* time : {&emitterLockTime_, &buildTime_}) {
        // A time of 0 means that nothing is running, and it stays 0. A start that is moved to
        // `now` makes the wait begin afresh.
        if (*time > now) {
            *time = now;
            wasAhead = true;
        }
    }
    return wasAhead;
}

// --- Stored items

void BoardItemModel::StoreItem(const BoardItem& item, int count) {
    // Equal items share one entry, which keeps its place: storing A, B and A gives 2 of A and 1 of
    // B, and TakeStoredItem() returns B first. The sum is capped instead of overflowing.
    const auto found = std::ranges::find(storedItems_, item.Key, &BoardItemCount::Key);
    if (found == storedItems_.end())
        storedItems_.push_back({item, count});
    else
        found->Count = static_cast<int>(std::min<int64_t>(int64_t{found->Count} + count, INT32_MAX));
}

BoardItem BoardItemModel::TakeStoredItem() {
    if (storedItems_.empty()) return {};
    BoardItem taken = storedItems_.back();
    if (--storedItems_.back().Count < 1) storedItems_.pop_back();
    return taken;
}

std::optional<std::vector<std::string>> BoardItemModel::StoredTexts() const {
    if (storedItems_.empty()) return {};
    std::vector<std::string> texts;
    for (const BoardItemCount& item : storedItems_) texts.push_back(item.ToString());
    return texts;
}

// Accepts all items: Load() removes those that the content no longer has.
void BoardItemModel::ReadStoredTexts(const std::optional<std::vector<std::string>>& texts) {
    struct final : MergeGames::IMergeGameBaseResourceManager {
        bool ValidateItem(std::string_view, int) const override { return true; }
    } any;
    for (const std::string& text : texts.value_or(std::vector<std::string>())) {
        // Texts that can't be parsed are left out, and the others are added to the end of the
        // list.
        if (auto item = BoardItemCount::Parse(text, any)) storedItems_.push_back(std::move(*item));
    }
}

void BoardItemModel::Describe() {
    Class<BoardItemModel> c("Game.MergeGames.MergeMiner.BoardItemModel");
    c.bases<BoardItem>();
    // Stored boards depend on the JSON names from here on, so a changed name would lose that part
    // of the state. Flags are stored as numbers, and only 1 is read as true.
    c.property("locked", +[](BoardItemModel& item) { return static_cast<int>(item.Locked); },
               +[](BoardItemModel& item, int value) { item.Locked = value == 1; })
        .hidden()
        .json("l");
    c.field("PropertyKey", &BoardItemModel::propertyKey_).json("pk");
    c.field("EmitterDropIndex", &BoardItemModel::emitterDropIndex_).json("edi");
    c.field("EmitterPaidItemsCount", &BoardItemModel::emitterPaidItemsCount_).json("epic");
    c.field("EmitterLockTime", &BoardItemModel::emitterLockTime_).json("elt");
    // The mark is stored so that Board::UpdateBlockers() offers the same items first after
    // loading.
    c.property("TaskMark", +[](BoardItemModel& item) { return static_cast<int>(item.TaskMark); },
               +[](BoardItemModel& item, int value) {
        item.TaskMark = value == 1;
    }).json("tm");
    c.property("storedItems", &BoardItemModel::StoredTexts, &BoardItemModel::ReadStoredTexts).hidden().json("sic");
    c.field("BuildTime", &BoardItemModel::buildTime_).json("bldt");

    // The rest is for scripts that read or write the stored board.
    c.field("Locked", &BoardItemModel::Locked);
    c.property("IsActive", &BoardItemModel::IsActive);
    c.property("StoredItems", +[](BoardItemModel& item) { return OrNothing(Shared(item.storedItems_)); });
    c.method("SetKey", +[](BoardItemModel& item, const std::string& key) { item.SetKey(key); });
    // For scripts only the key, type and level change. Unlike the C++ IncLevel(), this keeps the
    // whole state, and also the Chain and Settings of the old key until the item is loaded again.
    c.method("IncLevel", +[](BoardItemModel& item) { item.SetLevel(item.Level + 1); });
    c.method("DecLevel", +[](BoardItemModel& item) { item.SetLevel(item.Level - 1); });
    c.method("ToJson", +[](const BoardItemModel& item) { return OrNothing(item.GetData()); });
    c.method("ResetToDefaultSettings", +[](BoardItemModel& item) { item = BoardItemModel(); });
    c.method("CopyModel", +[](const BoardItemModel& item, const std::shared_ptr<BoardItemModel>& target) {
        item.CopyTo(*target);
        return target;
    });
}

}  // namespace Game::MergeMiner
