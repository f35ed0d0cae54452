// Keeps a board and its rows in the player's database in sync.
#pragma once
#include <functional>
#include <memory>
#include <span>
#include <utility>
#include <vector>

#include "game/merge_board/items/item_properties.h"
#include "game/merge_board/rules/moves.h"

namespace Game::MergeGames {

class BoardStorage : public IBoardStorage {
  public:
    BoardStorage(std::shared_ptr<IDbAccess> dbAccess, std::shared_ptr<ItemsPropertiesStorage> itemProperties)
        : dbAccess_(std::move(dbAccess)), itemProperties_(std::move(itemProperties)) {}

    // Loads the stored board, or creates and stores a new one from the content. Throws std::runtime_error on failure,
    // after which the board must not be used.
    void Fill(Board& board);
    void Store(const Board& board, const BoardChange& change) override;
    void AfterStore(std::function<void()> callback) override;
    // Returns the cells whose stored row differs from the board. Only rows whose state couldn't be read may differ.
    std::vector<int> FindDifferences(const Board& board) const;

  protected:
    // Called within the open unit of work. A negative amount is taken from the player. Does nothing by default.
    virtual void Earn(CurrencyValue earned, const char* source) {}

  private:
    void FillFromRows(Board& board);
    void FillNewBoard(Board& board);
    void SetFound(const Board& board, std::span<const int> cells);
    void Write(const Board& board, std::span<const int> cells);

    std::shared_ptr<IDbAccess> dbAccess_;
    std::shared_ptr<ItemsPropertiesStorage> itemProperties_;
};

}  // namespace Game::MergeGames
