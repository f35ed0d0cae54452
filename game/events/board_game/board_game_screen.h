// The screen of the picnic's board: the die falls, the wooden rabbit walks, and the reward of its field flies to the
// counters. A roll is stored before the die moves, so nothing is lost if the player leaves during the animation. In the
// script boardgame_ms.lua, this object is `this`.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/effects/flights.h"
#include "engine/scenes/location_scene.h"
#include "engine/ui/components/small_helpers.h"
#include "game/events/board_game/board_tiles.h"
#include "game/events/board_game/dice.h"
#include "game/events/board_game/leaderboard_strip.h"
#include "game/hud/currency_button.h"
#include "platform/effects/skeleton.h"

namespace Game::GameEvents {

class BoardGameMainScreen final : public LocationScene {
  public:
    bool HasAnimations() const { return hasAnimations_; }  // from a roll until the figure has arrived
    static void Describe();

  protected:
    std::string GetLuaScriptPath() const override;
    void OnInit() override;
    void OnActivate() override;
    void OnDeactivate() override;
    void AfterFadeOut() override;

  private:
    Task<> Roll();
    Task<bool> Step();
    void TurnMill(const char* clip);
    Task<> ShowDouble();
    void ShowDoubleOn(int field);
    void Land(const BoardThrow& thrown);
    void ShowPoints(int points);
    void ShowReward(const BoardThrow& thrown);
    void ShowTable(bool isMoving);
    void PlaceToken();
    void TurnToken();
    void SetBoosted(bool isBoosted);
    void OnTickets();
    void UpdateTickets();
    void UpdateRollCost();
    void OpenOffer(bool immediately);
    void AskForTickets();
    int NextTile() const;
    Vector2 MiddleOf(int field) const;

    Ref<Grid> fieldRoot_;
    Ref<Object> tokenRt_;
    Ref<Image> tokenImage_;
    Ref<UI::CurrencyButton> btnRoll_;
    Ref<Button> btnOffer_;
    Ref<Text> ticketsText_;
    Ref<HorizontalLeaderboardHandler> leaderboardHandler_;
    Ref<BGLeaderboardItemUI> scoreItem_, scoreItemPlayer_;
    Ref<Dice> dice_;
    Ref<Skeleton> mill_;
    Ref<Object> carrot_;

    std::shared_ptr<GameEventBoardGameInfo> event_;
    std::vector<BoardGameTile*> tiles_;  // in walking order
    std::vector<BoardField> ring_;       // contents of these tiles
    int tileIndex_ = 0;                  // index of the figure's tile
    bool hasAnimations_ = false;
    bool isBoosted_ = false;  // as the fields show it; the next roll may already have used the boost
    Animations flying_{*this};
    Flights flights_{*this, flying_};
    Animations walk_{*this};  // continues below windows, since all input is disabled until it ends
};

}  // namespace Game::GameEvents
