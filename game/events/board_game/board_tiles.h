// The tiles of the picnic's board. Each shows the contents of its field, and explains them when tapped.
#pragma once
#include <string>
#include <vector>

#include "game/events/board_game/board_game_event.h"
#include "platform/ui/image.h"
#include "platform/ui/pointers.h"
#include "platform/ui/text.h"

namespace Game::GameEvents {

class BoardGameTile : public Component, public PointerClickHandler {
  public:
    virtual void Initialize(const GameEventBoardGameInfo&) {}
    virtual void SetBoosted(bool) {}  // shows that the next prize counts double
    const BoardField& Field() const { return field_; }
    void OnPointerClick(PointerEvent&) override { ShowInfo(); }
    void ShowInfo() const;
    static void Describe();

  protected:
    BoardField field_;
    std::string infoText_;  // explanation; empty if there is none
};

// A tile with points or a reward.
class TileRewardAbstract : public BoardGameTile {
  public:
    void Initialize(const GameEventBoardGameInfo& event) override;
    void SetBoosted(bool isBoosted) override { boostIcon_->SetActive(isBoosted); }
    static void Describe();

  protected:
    std::string rewardName_;
    Ref<Text> valueText_;
    Ref<Object> boostIcon_;
};

class TilePoints final : public TileRewardAbstract {
  public:
    void Initialize(const GameEventBoardGameInfo& event) override;
    static void Describe();
};

class TileReward final : public TileRewardAbstract {
  public:
    void Initialize(const GameEventBoardGameInfo& event) override;
    Object& RewardIcon() const { return rewardIcon_->Host(); }
    static void Describe();

  private:
    Ref<Image> rewardIcon_;
};

class TileBonus final : public BoardGameTile {
  public:
    void Initialize(const GameEventBoardGameInfo& event) override;
    static void Describe();

  private:
    BonusType bonusType_ = BonusType::Undefined;
};

// Marks the tile on which a run begins. The tile before it determines the walking direction.
class TileStart final : public Component {
  public:
    Object* PrevTile() const { return prevTile_.Get(); }
    static void Describe();

  private:
    Ref<Object> prevTile_;
};

// Returns the tiles of a grid in walking order, beginning at the start tile. Throws if there is none.
std::vector<BoardGameTile*> TraceRing(const Object& grid, int columns);

}  // namespace Game::GameEvents
