// The merge board's content, as filled by the script merge_game/merge_game_resources.lua: which chains and items exist,
// what each item does, how a new board looks. Read-only afterwards.
//
// Scripts call these names, so they must not change; describe_rules.cpp lists them.
#pragma once
#include <fmt/format.h>

#include <algorithm>
#include <cstddef>
#include <memory>
#include <optional>
#include <set>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "game/economy/currency.h"
#include "game/merge_board/items/item_key.h"
#include "game/merge_board/items/point.h"
#include "platform/base/math.h"

namespace Game {
class Reward;
}

namespace Game::MergeGames {

enum class ChainType { Item = 0, Box = 1, Currency = 2, Joker = 3, Scissors = 4 };
enum class EmitterType { None = 0, Temporary = 1, ConstAllAtOnce = 2, ConstOneByOne = 3 };

// Key under which a cell with a level blocker is stored.
inline constexpr std::string_view BlockedCellKey = "#";

struct ChainInfo {
    ChainInfo(int count, ChainType type, std::string resGroup, std::string resId, bool canUseBooster, int difficulty);

    int Count;  // number of levels
    ChainType Type;
    std::string ResGroup, ResId;  // resource group and id of its pictures and texts
    bool CanUseBooster;           // jokers and scissors work on its items
    bool IsBooster;               // its items are themselves jokers or scissors
    int Difficulty;               // 0: ignored by bots, and its items carry no tournament points

    std::string GetTitleLocaleKey() const;
    std::string GetItemLocaleKey(int level) const;
};

struct BubbleSettigs {    // sic: scripts use the misspelled name
    int Probability = 0;  // read by the script that decides whether a merge leaves a bubble
    int Cost = 0;         // in diamonds
    bool ByAd = false;
    std::string BurstItemKey;  // replaces the bubble when its time is over
};

struct EmitterCycle {
    int Index = 0;
    int ItemsCount = 0;
    int Time = 0;  // seconds from the first drop to the next cycle; below 1: the next cycle follows the last item
};

struct EmitterSettings {
    explicit EmitterSettings(EmitterType type) : Type(type) {}

    EmitterType Type;
    std::vector<BoardItemCount> DropList;  // `Count` is the weight
    std::vector<EmitterCycle> Cycles;
    int UnlockPrice = 0;
    int ReducedLevel = 0;     // level that a used-up temporary emitter changes to; below 1: it disappears
    int CycleResetDelay = 0;  // seconds from the first drop of a full first cycle until the emitter restarts; 0: never

    void AddCycle(int itemsCount, int time);
    void AddDropItem(const std::string& key, int count, const IMergeGameBaseResourceManager& resm);
};

struct BoxSettings {
    std::vector<BoardItemCount> Items;
    int ItemsCount = 0;
    std::string ItemsSource;  // "tasks": the story's emitters; "emitter_item": the scene's script; else Items by weight
    int LockedTime = 0;       // seconds; 0: no timer
    int UnlockPrice = 0;
    bool Closed = false;  // until the player opens it; set by the content service, only used without a timer

    void AddItem(const std::string& key, int count, const IMergeGameBaseResourceManager& resm);
};

// What an item can do besides merging.
struct ChainItemSettings {
    std::optional<CurrencyValue> Currency;
    std::optional<BubbleSettigs> Bubble;
    std::shared_ptr<EmitterSettings> Emitter;
    std::shared_ptr<BoxSettings> Box;
    int SellCost = 0;

    void SetCurrency(CurrencyType currency, int value) { Currency = {currency, value}; }
    void SetBubbleSettings(int probability, int cost, bool byAd, std::string burstItemKey);
    std::shared_ptr<EmitterSettings> AddEmitterSettings(EmitterType type);
    std::shared_ptr<BoxSettings> AddBoxSettings();
};

// A closed cell and the item hidden in it. It opens at the player's level `Level`, or, if that is 1, by a merge in an
// adjacent cell.
struct BlockerInfo {
    int Level = 1;
    std::shared_ptr<BoardItem> Item;

    // Parses "ab3.2", or ".3" for a cell without an item. An empty text is valid, too, and sets `info` to null. Returns
    // false for any other text.
    static bool TryCreate(const std::string& text, std::shared_ptr<BlockerInfo>& info,
                          const IMergeGameBaseResourceManager& resm);
    std::string ToString() const;
};

// A rectangle of cells that the player can open from a certain level on.
struct RectBlocker {
    RectBlocker(int level, int x, int y, int width, int height, int mapWidth);

    std::string Key;  // "x.y.width.height", under which the database stores that the player has opened it
    int Level;
    pond::Rect Rect;  // column and row of its first cell, and its size in cells
    std::vector<int> BlockedCellIndexes;
    bool IsCellBlocked(int cellIndex) const {
        return std::ranges::find(BlockedCellIndexes, cellIndex) != BlockedCellIndexes.end();
    }
};

// An emitter, and the emitters among the items that it drops.
struct EmitterInfo {
    std::string Key;
    std::vector<std::shared_ptr<EmitterInfo>> Items;

    void AddItem(const std::shared_ptr<EmitterInfo>& info) { Items.push_back(info); }
    std::string ToString() const;  // "A1={B1, C2}"
};

// A chain that is shown in the collections window.
struct CollectSettings {
    std::string Type;          // chain key
    int Group = 0, Order = 0;  // tab of the window, and position in it
    std::shared_ptr<Game::Reward> Reward;
    int Count = 0;  // number of items
};

// Objects by name, iterated in the order in which the script added them.
template <class T>
class Catalogue {
  public:
    // Throws std::invalid_argument if the name already exists or `object` is null.
    void Add(const std::string& name, const std::shared_ptr<T>& object) {
        if (!object) throw std::invalid_argument(fmt::format("'{}' is null", name));
        if (!indexes_.emplace(name, entries_.size()).second) {
            throw std::invalid_argument(fmt::format("'{}' already exists", name));
        }
        entries_.emplace_back(name, object);
    }
    // Returns null if there is no entry with this name.
    const std::shared_ptr<T>& Find(const std::string& name) const {
        static const std::shared_ptr<T> none;
        auto found = indexes_.find(name);
        return found == indexes_.end() ? none : entries_[found->second].second;
    }
    int Count() const { return static_cast<int>(entries_.size()); }
    std::vector<std::string> Keys() const {
        std::vector<std::string> keys;
        for (const auto& [key, object] : entries_) keys.push_back(key);
        return keys;
    }
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }

  private:
    std::vector<std::pair<std::string, std::shared_ptr<T>>> entries_;
    std::unordered_map<std::string, size_t> indexes_;  // by name
};

class MergeGameSettings {
  public:
    explicit MergeGameSettings(const IMergeGameBaseResourceManager& resm) : resm_(&resm) {}

    Point BoardSize;
    float BoardItemMoveTime = 0, BoardItemDropTime = 0;  // seconds
    Catalogue<ChainInfo> ChainsInfo;                     // by chain key: "ab"
    Catalogue<ChainItemSettings> ChainItems;             // by item key: "ab3"; items may share one
    std::vector<std::string> Map;                        // cells of a new board: "", BlockedCellKey or a webbed item
    std::vector<BoardItem> ItemsAtStart;                 // placed on random free cells of a new board
    std::vector<std::shared_ptr<BlockerInfo>> Blockers;  // by cell index; null for cells without a blocker
    std::vector<std::shared_ptr<RectBlocker>> RectBlockers;
    std::set<std::string> BoxesKeys;

    void AddChainItemSettings(const std::shared_ptr<ChainItemSettings>& settings);
    // Assigns settings to an item key. `lIndex` is their position, from 1, in the order of AddChainItemSettings().
    // Throws if the position is invalid or the key already has settings.
    void FillChainItemsMap(const std::string& key, int lIndex);
    void AddMapItem(const std::string& itemKey) { Map.push_back(itemKey); }
    void AddItemAtStart(const std::string& itemKey);
    void AddRectBlocker(int level, int x, int y, int w, int h, int mapWidth);

    std::shared_ptr<EmitterSettings> EmitterOf(const std::string& key) const;  // null if the item gives nothing
    bool ValidateItem(std::string_view type, int level) const;
    bool Validate() const;  // the map has the board's size, and at least one item has settings

  private:
    const IMergeGameBaseResourceManager* resm_;
    std::vector<std::shared_ptr<ChainItemSettings>> chainItemSettings_;
};

}  // namespace Game::MergeGames
