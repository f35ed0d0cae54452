// The fields of the picnic's board as they are drawn: each knows what lies on it, shows it, and tells about it when it is
// tapped.
#pragma once
#include "game/events/board_game/board_game_event.h"
#include "platform/ui/image.h"
#include "platform/ui/pointers.h"
#include "platform/ui/text.h"

namespace Game::GameEvents {

class BoardGameTile : public Component, public PointerClickHandler {
  public:
    virtual void Initialize(const GameEventBoardGameInfo&) {}
    virtual void SetBoosted(bool) {}  // the next prize counts double
    const BoardField& Field() const { return field_; }
    void OnPointerClick(PointerEvent& event) override;
    static void Describe();

  protected:
    BoardField field_;
    std::string infoText_;  // empty: there is nothing to tell
};

// Points, or a prize.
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

// Beside the tile on which a run begins. The tile before it shows which way to go.
class TileStart final : public Component {
  public:
    Object* PrevTile() const { return prevTile_.Get(); }
    static void Describe();

  private:
    Ref<Object> prevTile_;
};

// The tiles of a grid in walking order, from the start on. Throws without a start.
std::vector<BoardGameTile*> TraceRing(const Object& grid, int columns);

}  // namespace Game::GameEvents
