// Keeps a board and its rows in the player's database the same.
#pragma once
#include "game/merge_board/items/item_properties.h"
#include "game/merge_board/rules/moves.h"

namespace Game::MergeGames {

class BoardStorage : public IBoardStorage {
  public:
    BoardStorage(std::shared_ptr<IDbAccess> dbAccess, std::shared_ptr<ItemsPropertiesStorage> itemProperties)
        : dbAccess_(std::move(dbAccess)), itemProperties_(std::move(itemProperties)) {}

    // With what is stored, or else with a new board as the content describes it, which is stored then. Throws
    // std::runtime_error when that can't be; the board must not be played then.
    void Fill(Board& board);
    void Store(const Board& board, const BoardChange& change) override;
    bool HasMoney(CurrencyValue price) override;
    void AfterStore(std::function<void()> tell) override;
    // Cells whose row doesn't hold what lies in them. Only rows that couldn't be read as they are may be so.
    std::vector<int> FindDifferences(const Board& board) const;

  protected:
    // Part of the open unit of work; below 0 it is taken.
    virtual void Earn(CurrencyValue earned, const char* source);

  private:
    void FillFromRows(Board& board);
    void FillAnew(Board& board);
    void Write(const Board& board, std::span<const int> cells);

    std::shared_ptr<IDbAccess> dbAccess_;
    std::shared_ptr<ItemsPropertiesStorage> itemProperties_;
};

}  // namespace Game::MergeGames
