/*
 * Takes the values that describe the merge board's content, converts them and collects them in the
 * order of the calls. Item keys are checked against the resource manager as they arrive, and a bad
 * one is left out while the rest is kept. Settings objects are added first and then tied to item
 * keys by position, so AddChainItemSettings() must precede FillChainItemsMap(). The lookups and
 * Validate() then work on what has been collected.
 */
#include "game/merge_board/items/settings.h"

#include "engine/core/text_utils.h"
#include "engine/logging/logger.h"
#include "platform/base/numbers.h"

namespace Game::MergeGames {
namespace {

using LogManager::GetLogger;
const VortaLog emitterLog = GetLogger("EmitterSettings");
const VortaLog blockerLog = GetLogger("BlockerInfo");

}  // namespace

ChainInfo::ChainInfo(int count, ChainType type, std::string resGroup, std::string resId, bool canUseBooster,
                     int difficulty)
    : Count(count),
      Type(type),
      ResGroup(std::move(resGroup)),
      ResId(std::move(resId)),
      CanUseBooster(canUseBooster),
      IsBooster(type == ChainType::Joker || type == ChainType::Scissors),
      Difficulty(difficulty) {}

std::string ChainInfo::GetTitleLocaleKey() const { return ResId + "_TITLE"; }
std::string ChainInfo::GetItemLocaleKey(int level) const { return fmt::format("{}_{}", ResId, level); }

void EmitterSettings::AddCycle(int itemsCount, int time) {
    // The index is the number of cycles before this one, so the first gets 0 and the second 1.
    Cycles.push_back({static_cast<int>(Cycles.size()), itemsCount, time});
}

void EmitterSettings::AddDropItem(const std::string& key, int count, const IMergeGameBaseResourceManager& resm) {
    if (auto item = BoardItemCount::TryCreate(key, count, resm))
        DropList.push_back(std::move(*item));
    else
        emitterLog.Error("AddDropItem. Can't add drop item \"{}={}\"", key, count);
}

void BoxSettings::AddItem(const std::string& key, int count, const IMergeGameBaseResourceManager& resm) {
    // Unlike a bad drop item, a rejected one gets no message here.
    if (auto item = BoardItemCount::TryCreate(key, count, resm)) Items.push_back(std::move(*item));
}

void ChainItemSettings::SetBubbleSettings(int probability, int cost, bool byAd, std::string burstItemKey) {
    Bubble = {probability, cost, byAd, std::move(burstItemKey)};
}
std::shared_ptr<EmitterSettings> ChainItemSettings::AddEmitterSettings(EmitterType type) {
    // Replaces an emitter added earlier. The caller shares the returned object and can go on
    // filling it.
    return Emitter = std::make_shared<EmitterSettings>(type);
}
std::shared_ptr<BoxSettings> ChainItemSettings::AddBoxSettings() { return Box = std::make_shared<BoxSettings>(); }

bool BlockerInfo::TryCreate(const std::string& text, std::shared_ptr<BlockerInfo>& info,
                            const IMergeGameBaseResourceManager& resm) {
    // Cleared first, so that a failure doesn't leave the caller with an old blocker. Null together
    // with true means that the cell has no blocker.
    info = nullptr;
    if (text.empty()) return true;
    const auto parts = TextUtils::SplitString(text, '.');
    // "ab3.2" splits into "ab3" and "2", ".3" into an empty part and "3". A text without a dot or
    // with two of them has the wrong number of parts and fails like a level that isn't a number.
    const auto level = parts.size() == 2 ? ParseNumber<int>(parts[1]) : std::nullopt;
    if (!level) {
        blockerLog.Error("Incorrect blocker info");
        return false;
    }
    if (*level <= 0) {
        blockerLog.Error("Incorrect blocker level \"{}\"", text);
        return false;
    }
    std::shared_ptr<BoardItem> item;
    if (!parts[0].empty()) {
        const auto hidden = BoardItem::TryCreate(parts[0], resm);
        if (!hidden) return false;
        item = std::make_shared<BoardItem>(*hidden);
    }
    info = std::make_shared<BlockerInfo>(*level, std::move(item));
    return true;
}
// The quotes are part of the result: "ab3.2" comes back with them around it.
std::string BlockerInfo::ToString() const { return fmt::format("\"{}.{}\"", Item ? Item->Key : "", Level); }

std::string EmitterInfo::ToString() const {
    std::string items;
    // Descends into the nested emitters, so the links must not form a circle.
    for (const auto& item : Items) items += (items.empty() ? "" : ", ") + item->ToString();
    return Items.empty() ? Key : fmt::format("{}={{{}}}", Key, items);
}

RectBlocker::RectBlocker(int level, int x, int y, int width, int height, int mapWidth)
    : Key(fmt::format("{}.{}.{}.{}", x, y, width, height)), Level(level), Rect(x, y, width, height) {
    constexpr int maxSize = 1000;
    // Checked before the loops, which limits them to 1000 x 1000 cells however wrong the script's
    // numbers are.
    if (std::max({x, y, width, height}) > maxSize || std::min(x, y) < -maxSize)
        throw std::invalid_argument("A blocker is far larger than any board");
    for (int row = y; row < y + height; row++) {
        // Indexes count row by row. On a map 7 wide, x = 2, y = 1 and a size of 2 x 2 give 9, 10,
        // 16 and 17. A width or height below 1 gives no cells.
        for (int column = x; column < x + width; column++) BlockedCellIndexes.push_back(row * mapWidth + column);
    }
}

void MergeGameSettings::AddChainItemSettings(const std::shared_ptr<ChainItemSettings>& settings) {
    chainItemSettings_.push_back(settings);
}

void MergeGameSettings::FillChainItemsMap(const std::string& key, int lIndex) {
    // Position 1 is the first entry. For 0 the subtraction wraps around to a huge index, so at()
    // throws for it as well.
    const auto& settings = chainItemSettings_.at(static_cast<size_t>(lIndex) - 1);
    // Throws for a null entry, too, so it has to come before the access to `Box`.
    ChainItems.Add(key, settings);
    // Looks at the box only now: a box added to the settings later wouldn't get its key into
    // BoxesKeys.
    if (settings->Box) BoxesKeys.insert(key);
}

void MergeGameSettings::AddItemAtStart(const std::string& itemKey) {
    if (auto item = BoardItem::TryCreate(itemKey, *resm_)) ItemsAtStart.push_back(std::move(*item));
}

void MergeGameSettings::AddRectBlocker(int level, int x, int y, int w, int h, int mapWidth) {
    RectBlockers.push_back(std::make_shared<RectBlocker>(level, x, y, w, h, mapWidth));
}

std::shared_ptr<EmitterSettings> MergeGameSettings::EmitterOf(const std::string& key) const {
    const auto& settings = ChainItems.Find(key);
    return settings ? settings->Emitter : nullptr;
}

bool MergeGameSettings::ValidateItem(std::string_view type, int level) const {
    const auto& chain = ChainsInfo.Find(std::string(type));
    // Levels start at 1: a chain with a count of 5 has the levels 1 to 5.
    return chain && level > 0 && level <= chain->Count;
}

bool MergeGameSettings::Validate() const {
    return Map.size() == static_cast<size_t>(BoardSize.x) * BoardSize.y && !chainItemSettings_.empty() &&
           ChainItems.Count() > 0;
}

}  // namespace Game::MergeGames
