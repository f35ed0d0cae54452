// What the player can do on the board, by the rules and without pictures. Every move is stored as a whole before it
// returns; then it tells what happened, in order, so that whoever shows it needs no rules. A move that can't be done
// changes nothing and tells why.
#pragma once
#include "game/merge_board/rules/board.h"
#include "game/merge_board/rules/merge_rule.h"

namespace Game::MergeGames {

struct BoardEvent {
    enum class What {
        Moved,          // the item came from `from`; into its own cell where it couldn't be used
        Merged,         // `item` fell onto the one in the cell, which is another one now
        Spawned,        // the item came out of the emitter or box in `from`
        Removed,        // `item` was there, and is gone
        Cashed,         // the same, and the player has what it is worth
        BlockerOpened,  // the cell was closed; `item` is what covered it
        ChestOpened,
        BubbleBurst,  // and what it became lies there
        Changed,      // a timer began or ended, or what the item was has become something else
        // Nothing happened, because
        NoPlace,     // the board is full
        Recharging,  // the emitter rests
        MaxLevel,    // both are the last of their chain
        BoxLimit,    // another box is being unlocked
    };
    What what;
    int cell = 0;
    int from = -1;
    BoardItemState item = {};
    bool webTorn = false;  // by this merge
};
using BoardEvents = std::vector<BoardEvent>;

// What a move leaves behind.
struct BoardChange {
    std::vector<int> cells;          // that are no longer as they were
    std::vector<BoardItem> toStack;  // items that found no place on the board
    CurrencyValue earned;
};

class IBoardStorage {
  public:
    virtual ~IBoardStorage() = default;
    // As a whole or not at all. Where it fails, the game restarts from what is stored.
    virtual void Store(const Board& board, const BoardChange& change) = 0;
};

// For boxes, as long as nobody tells the story: they bring their own items.
struct NoStory final : IBoxItemsSource {
    int SearchGameDayTaskEmitters(int) override { return -1; }
    std::vector<BoardItem> ReadGameDayTaskEmitters(int) override { return {}; }
    int GetBoxDayTask() override { return 0; }
    void SetBoxDayTask(int) override {}
    std::optional<BoardItem> GetItemFromItemsBox(int) override { return {}; }
};

class BoardMoves {
  public:
    // All three outlive it.
    BoardMoves(Board& board, IBoardStorage& storage, IBoxItemsSource& boxes)
        : board_(board), storage_(storage), boxes_(boxes), validator_(board.Settings()) {}

    // The item of `from` is let go over `to`, which may be its own cell.
    BoardEvents Drop(int from, int to);
    bool WouldMerge(int from, int to) const;
    // What the item does by itself: emitters and open boxes give something, coins go to the others.
    BoardEvents Activate(int cell, int64_t now);

    BoardEvents OpenChest(int cell);
    // One box at a time; `bagBusyUntil` is when the one in the bag is done.
    BoardEvents UnlockBox(int cell, int64_t now, int64_t bagBusyUntil = 0);

    // The last sale can be undone as long as its cell is free and nobody forgot it.
    BoardEvents Sell(int cell);
    BoardEvents UndoSale();
    void ForgetSale() { sold_ = {}; }

    // Emitters are ready again, boxes unlocked, bubbles burst. Under a web time stands still, and for one cell while the
    // player pays for its bubble; -1: for none.
    BoardEvents PassTime(int64_t now);
    void Pause(int cell) { paused_ = cell; }

  private:
    struct Change;
    void Merge(int cell, const BoardItemState& item, Change& change);
    void Cut(int cell, const BoardItemState& scissors, Change& change);
    BoardEvents GiveFromEmitter(int cell, int64_t now);
    BoardEvents GiveFromBox(int cell);
    bool SpawnFromEmitter(int cell, int to, int64_t now, Change& change);
    void Spawn(int cell, int from, const BoardItem& item, Change& change);
    void Remove(int cell, Change& change);
    BoardEvents Cash(int cell, CurrencyValue worth);
    bool PassEmitter(int cell, int64_t now, Change& change);
    void SpillAround(int cell, int64_t now, Change& change);
    void PassBubble(int cell, int64_t now, Change& change);

    Board& board_;
    IBoardStorage& storage_;
    IBoxItemsSource& boxes_;
    ItemsUseValidator validator_;
    int paused_ = -1;
    BoardItemState sold_;
    int soldFrom_ = 0;
};

}  // namespace Game::MergeGames
