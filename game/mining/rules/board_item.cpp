#include "game/mining/rules/board_item.h"

#include "engine/logging/logger.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"
#include "platform/types/shared_list.h"

namespace Game::MergeMiner {
namespace {
const DeduzUrazod::VortaLog log = DeduzUrazod::LogManager::GetLogger("BoardItemModel");
}

BoardItemModel::BoardItemModel(const ResourceManager& resources, const BoardItem& item,
                               std::shared_ptr<const LocationProperty> property)
    : BoardItem(item),
      Chain(resources.ChainsInfo.Find(Type)),
      Settings(resources.ChainItems.Find(Key)),
      Property(std::move(property)),
      propertyKey_(Property ? Property->MapKey : "") {}

BoardItemModel BoardItemModel::FromMap(const ResourceManager& resources, const LocationInfo& location, int cell) {
    const std::string& word = location.Map.at(cell);
    if (word.empty()) return {};
    const auto found = location.Properties.find(word);
    const auto property = found == location.Properties.end() ? nullptr : found->second;
    const auto item = BoardItem::TryCreate(property ? property->ItemKey : word, resources);
    if (!item) return log.ErrorFormat("Unknown item {} in cell {}", word, cell), BoardItemModel();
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
        log.ErrorFormat("The state of {} can't be read and is reset: {}. {}", key, data, error.what());
        stored = {};
    }
    const auto found = location.Properties.find(stored.propertyKey_);
    const auto property = found == location.Properties.end() ? nullptr : found->second;
    const auto item = BoardItem::TryCreate(key, resources);
    if (!item || (!property && !stored.propertyKey_.empty())) {
        log.ErrorFormat("The content no longer has {} {}", key, stored.propertyKey_);
        const auto chain = item ? resources.ChainsInfo.Find(item->Type) : nullptr;
        const bool gaveKeys =
            property ? property->Emitter != nullptr : chain && chain->Type == ChainType::Emitter && !chain->IsEndless;
        BoardItemModel replacement = gaveKeys ? FromMap(resources, location, cell) : BoardItemModel();
        replacement.Locked = stored.Locked && replacement.IsActive();
        return replacement;
    }
    BoardItemModel model(resources, *item, property);
    stored.Chain = model.Chain;
    stored.Settings = model.Settings;
    stored.Property = model.Property;
    static_cast<BoardItem&>(stored) = *item;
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
    BoardItemModel higher(resources, {MergeGames::DataMapper::ToKey(Type, Level + 1), Type, Level + 1});
    higher.storedItems_ = std::move(storedItems_);
    *this = std::move(higher);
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
    return cycle && emitterPaidItemsCount_ == 0 ? cycle->UnlockCost : std::nullopt;
}

std::vector<std::string> BoardItemModel::GetDropItems() const {
    std::vector<std::string> keys;
    const EmitterCycle* cycle = GetCycle();
    if (!cycle) return keys;
    for (const BoardItemCount& item : cycle->UnlockItems) keys.insert(keys.end(), item.Count, item.Key);
    const int left = std::min<int>(emitterPaidItemsCount_, std::ssize(keys));
    if (left > 0) keys.erase(keys.begin(), keys.end() - left);
    return keys;
}

void BoardItemModel::BuyCycle() {
    if (emitterPaidItemsCount_ > 0 || !GetCycle()) return;
    emitterPaidItemsCount_ = GetCycle()->UnlockItemsCount();
    if (emitterPaidItemsCount_ == 0) emitterDropIndex_++;
}

void BoardItemModel::DropItem() {
    if (emitterPaidItemsCount_ > 0 && --emitterPaidItemsCount_ == 0) emitterDropIndex_++;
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

int BoardItemModel::GetUnlockPrice(int64_t now) const {
    const auto timer = GetTimer(now);
    const Wait wait = GetWait();
    if (!timer || timer->Seconds < 1) return 0;
    return static_cast<int>((static_cast<int64_t>(wait.price) * timer->Seconds + wait.seconds - 1) / wait.seconds);
}

bool BoardItemModel::CorrectTimes(int64_t now) {
    bool wasAhead = false;
    for (int64_t* time : {&emitterLockTime_, &buildTime_}) {
        if (*time > now) {
            *time = now;
            wasAhead = true;
        }
    }
    return wasAhead;
}

// --- Stored items

void BoardItemModel::StoreItem(const BoardItem& item, int count) {
    const auto found = std::ranges::find(storedItems_, item.Key, &BoardItemCount::Key);
    if (found == storedItems_.end())
        storedItems_.push_back({item, count});
    else
        found->Count += count;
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
        if (auto item = BoardItemCount::Parse(text, any)) storedItems_.push_back(std::move(*item));
    }
}

void BoardItemModel::Describe() {
    Class<BoardItemModel> c("Game.MergeGames.MergeMiner.BoardItemModel");
    c.bases<BoardItem>();
    c.property("locked", +[](BoardItemModel& item) { return static_cast<int>(item.Locked); },
               +[](BoardItemModel& item, int value) { item.Locked = value == 1; })
        .hidden()
        .json("l");
    c.field("PropertyKey", &BoardItemModel::propertyKey_).hidden().json("pk");
    c.field("EmitterDropIndex", &BoardItemModel::emitterDropIndex_).hidden().json("edi");
    c.field("EmitterPaidItemsCount", &BoardItemModel::emitterPaidItemsCount_).hidden().json("epic");
    c.field("EmitterLockTime", &BoardItemModel::emitterLockTime_).hidden().json("elt");
    c.property("taskMark", +[](BoardItemModel& item) { return static_cast<int>(item.TaskMark); },
               +[](BoardItemModel& item, int value) { item.TaskMark = value == 1; })
        .hidden()
        .json("tm");
    c.property("storedItems", &BoardItemModel::StoredTexts, &BoardItemModel::ReadStoredTexts).hidden().json("sic");
    c.field("BuildTime", &BoardItemModel::buildTime_).hidden().json("bldt");
    c.property("ChainInfo", +[](BoardItemModel& item) { return std::const_pointer_cast<ChainInfo>(item.Chain); });
    c.property("ChainItemSettings",
               +[](BoardItemModel& item) { return std::const_pointer_cast<ChainItemSettings>(item.Settings); });
    c.property("Locked", &BoardItemModel::Locked);
    c.property("TaskMark", &BoardItemModel::TaskMark);
    c.field("LockedByTutorial", &BoardItemModel::LockedByTutorial);
    c.property("IsActive", &BoardItemModel::IsActive);
    c.property("IsSimpleItem", +[](BoardItemModel& item) { return item.Is(ChainType::Item); });
    c.property("IsCurrency", &BoardItemModel::IsCurrency);
    c.property("IsWall", &BoardItemModel::IsWall);
    c.property("IsBarrier", &BoardItemModel::IsBarrier);
    c.property("BarrierUnlockItem", +[](BoardItemModel& item) {
        return item.IsBarrier() ? std::make_shared<BoardItem>(item.Property->Barrier->UnlockItem) : nullptr;
    });
    c.property("BarrierItemsAtEnd", +[](BoardItemModel& item) {
        return item.IsBarrier() ? std::optional(item.Property->Barrier->ItemsAtEnd) : std::nullopt;
    });
    c.property("IsStatic", &BoardItemModel::IsStatic);
    c.property("IsEmitter", &BoardItemModel::IsEmitter);
    c.property("IsEndlessEmitter", &BoardItemModel::IsEndlessEmitter);
    c.property("IsAnyEmitter", &BoardItemModel::IsAnyEmitter);
    c.property("IsEmitterEmpty", &BoardItemModel::IsEmitterEmpty);
    c.property("IsEmitterLocked", &BoardItemModel::IsEmitterLocked);
    c.property("CanDropItems", +[](BoardItemModel& item) { return !item.Locked && item.IsAnyEmitter(); });
    c.property("IsPaidDrop", +[](BoardItemModel& item) { return !item.Locked && item.GetDropPrice().has_value(); });
    c.property("EmitterPointsAtEnd",
               +[](BoardItemModel& item) { return item.IsEmitter() ? item.Property->Emitter->PointsAtEnd : 0; });
    c.property("BuildFlag", &BoardItemModel::IsBuilding);
    c.property("BuildSpeedupCost", +[](BoardItemModel& item) { return item.IsBuilding() ? item.GetWait().price : 0; });
    c.method("TryGetDropItems", +[](const BoardItemModel& item, Value& items) {  // scripts have no list to fill
        std::vector<std::string> keys = item.GetDropItems();
        if (keys.empty()) return false;
        items = std::move(keys);
        return true;
    });
    c.method("GetEmitterInfo", +[](const BoardItemModel& item, std::shared_ptr<EmitterCycle>& next, int& cycles,
                                   int& itemsLeft) {  // `itemsLeft` only if some items of the cycle are out
        if (item.Locked || !item.GetCycle()) return false;
        const std::shared_ptr<EmitterCycle>& cycle = (*item.Cycles())[item.emitterDropIndex_];
        cycles = static_cast<int>(item.Cycles()->size());
        if (item.DropsLeft() == 0 || item.DropsLeft() == cycle->UnlockItemsCount())
            next = cycle;
        else
            itemsLeft = item.DropsLeft();
        return true;
    });
    c.method("TryGetRemainingEmitterLockTime",
             +[](const BoardItemModel& item, int64_t now, int& remaining, float& fill) {
        const RemainingTime timer = item.IsEmitterLocked() ? *item.GetTimer(now) : RemainingTime();
        remaining = timer.Seconds;
        fill = timer.Fill;
        return item.IsEmitterLocked();
    });
    c.method("TryGetRemainingBuildTime",
             +[](const BoardItemModel& item, int64_t now, int forcedTotal, int& remaining, float& fill) {
        if (!item.IsBuilding() || !item.Settings || !item.Settings->Build) return false;
        const int total = forcedTotal > 0 ? forcedTotal : item.Settings->Build->Seconds;
        const RemainingTime timer = RemainingTime::Of(item.buildTime_, total, now);
        remaining = timer.Seconds;
        fill = timer.Fill;
        return true;
    });
    c.method("GetUnlockPrice", +[](BoardItemModel& item) { return item.GetUnlockPrice(UnixNow()); });
    c.property("StoredItems", +[](BoardItemModel& item) { return OrNothing(Shared(item.storedItems_)); });
    c.property("HasStoredItems", &BoardItemModel::HasStoredItems);
}

}  // namespace Game::MergeMiner
