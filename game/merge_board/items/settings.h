// The content of the merge board, as the script merge_game/merge_game_resources.lua fills it: which chains and items
// there are, what each item does, how a new board looks. Afterwards it is only read.
//
// Names that the script calls are a contract; describe_rules.cpp lists them.
#pragma once
#include <memory>
#include <unordered_map>
#include <vector>

#include "game/economy/currency.h"
#include "game/merge_board/items/item_key.h"
#include "game/merge_board/items/point.h"

namespace Game {
class Reward;
}

namespace Game::MergeGames {

enum class ChainType { Item = 0, Box = 1, Currency = 2, Joker = 3, Scissors = 4 };
enum class EmitterType { None = 0, Temporary = 1, ConstAllAtOnce = 2, ConstOneByOne = 3 };

// The key that a cell under a level blocker is stored with.
inline constexpr std::string_view BlockedCellKey = "#";

struct ChainInfo {
    ChainInfo(int count, ChainType type, std::string resGroup, std::string resId, bool canUseBooster, int difficulty);

    int Count;  // of levels
    ChainType Type;
    std::string ResGroup, ResId;  // where its pictures and texts are found
    bool CanUseBooster;           // joker and scissors work on its items
    bool IsBooster;               // it is one itself
    int Difficulty;               // 0: simulated opponents don't ask for its items

    std::string GetTitleLocaleKey() const;
    std::string GetItemLocaleKey(int level) const;
};

struct BubbleSettigs {    // spelled so since its first day
    int Probability = 0;  // for the script that decides whether a merge leaves a bubble
    int Cost = 0;         // diamonds
    bool ByAd = false;
    std::string BurstItemKey;  // what is left when its time is over
};

struct EmitterCycle {
    int Index = 0;
    int ItemsCount = 0;
    int Time = 0;  // seconds from the first drop to the next cycle; below 1: the next cycle follows at once
};

struct EmitterSettings {
    explicit EmitterSettings(EmitterType type) : Type(type) {}

    EmitterType Type;
    std::vector<BoardItemCount> DropList;  // the count is the weight
    std::vector<EmitterCycle> Cycles;
    int UnlockPrice = 0;
    int ReducedLevel = 0;     // what a used-up temporary emitter becomes; below 1: nothing
    int CycleResetDelay = 0;  // seconds from the first drop of a full first cycle until all starts over; 0: never

    void AddCycle(int itemsCount, int time);
    void AddDropItem(const std::string& key, int count, const IMergeGameBaseResourceManager& resm);
};

struct BoxSettings {
    std::vector<BoardItemCount> Items;
    int ItemsCount = 0;
    std::string ItemsSource;  // "tasks": the story's emitters; "emitter_item": the scene's script; else Items by weight
    int LockedTime = 0;       // seconds; 0: it isn't timed
    int UnlockPrice = 0;
    bool Closed = false;  // until the player opens it; for boxes without a lock

    void AddItem(const std::string& key, int count, const IMergeGameBaseResourceManager& resm);
};

// The abilities of an item beside merging.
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

// A cell that opens at a level (1: by a merge beside it), and what lies under it.
struct BlockerInfo {
    int Level = 1;
    std::shared_ptr<BoardItem> Item;

    // "ab3.2"; ".3" hides nothing; "" is no blocker. False, with an error line, for anything else.
    static bool TryCreate(const std::string& text, std::shared_ptr<BlockerInfo>& info,
                          const IMergeGameBaseResourceManager& resm);
    std::string ToString() const;
};

// A rectangle of cells that the player opens from a level on.
struct RectBlocker {
    RectBlocker(int level, int x, int y, int width, int height, int mapWidth);

    std::string Key;  // "x.y.width.height": how the opening is stored
    int Level;
    int X, Y, Width, Height;
    std::vector<int> BlockedCellIndexes;
    bool IsCellBlocked(int cellIndex) const {
        return std::ranges::find(BlockedCellIndexes, cellIndex) != BlockedCellIndexes.end();
    }
};

// An emitter and what comes out of it, as far as that gives items itself.
struct EmitterInfo {
    std::string Key;
    std::vector<std::shared_ptr<EmitterInfo>> Items;

    void AddItem(const std::shared_ptr<EmitterInfo>& info) { Items.push_back(info); }
    std::string ToString() const;  // "A1={B1, C2}"
};

// A chain that the collections window shows.
struct CollectSettings {
    std::string Type;
    int Group = 0, Order = 0;
    std::shared_ptr<Game::Reward> Reward;
    int Count = 0;
};

// Things by name, walked in the order in which the script added them.
template <class T>
class Catalogue {
  public:
    // Throws for a name that is there already.
    void Add(const std::string& name, const std::shared_ptr<T>& thing) {
        if (!thing) throw std::invalid_argument(fmt::format("'{}' is nothing", name));
        if (!places_.emplace(name, entries_.size()).second) {
            throw std::invalid_argument(fmt::format("'{}' is there already", name));
        }
        entries_.emplace_back(name, thing);
    }
    // Null when there is none.
    const std::shared_ptr<T>& Find(const std::string& name) const {
        static const std::shared_ptr<T> none;
        auto found = places_.find(name);
        return found == places_.end() ? none : entries_[found->second].second;
    }
    int Count() const { return static_cast<int>(entries_.size()); }
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }

  private:
    std::vector<std::pair<std::string, std::shared_ptr<T>>> entries_;
    std::unordered_map<std::string, size_t> places_;
};

class MergeGameSettings {
  public:
    explicit MergeGameSettings(const IMergeGameBaseResourceManager& resm) : resm_(&resm) {}

    Point BoardSize;
    float BoardItemMoveTime = 0, BoardItemDropTime = 0;  // seconds
    Catalogue<ChainInfo> ChainsInfo;                     // by chain: "ab"
    Catalogue<ChainItemSettings> ChainItems;             // by item key: "ab3"; items may share one
    std::vector<std::string> Map;                        // a new board's cells: "", BlockedCellKey or a webbed item
    std::vector<BoardItem> ItemsAtStart;                 // put on free cells of a new board
    std::vector<std::shared_ptr<BlockerInfo>> Blockers;  // of the cell with that index, where it has one
    std::vector<std::shared_ptr<RectBlocker>> RectBlockers;
    std::set<std::string> BoxesKeys;

    void AddChainItemSettings(const std::shared_ptr<ChainItemSettings>& settings);
    // `lIndex` counts the settings added so far from 1. Throws for a wrong one and for a key that has some already.
    void FillChainItemsMap(const std::string& key, int lIndex);
    void AddMapItem(const std::string& itemKey) { Map.push_back(itemKey); }
    void AddItemAtStart(const std::string& itemKey);
    void AddRectBlocker(int level, int x, int y, int w, int h, int mapWidth);

    bool ValidateItem(std::string_view type, int level) const;
    bool Validate() const;  // a map of the board's size, and at least one item with settings

  private:
    const IMergeGameBaseResourceManager* resm_;
    std::vector<std::shared_ptr<ChainItemSettings>> chainItemSettings_;
};

}  // namespace Game::MergeGames
