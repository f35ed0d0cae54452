#pragma once
#include <cstddef>
#include <string>
#include <vector>

#include "engine/ui/windows/windows_manager.h"
#include "game/events/passes/golden_pass_item.h"
#include "game/events/win_game_event.h"
#include "game/merge_board/view/effects.h"
#include "platform/ui/scroll_view.h"

namespace Game {
class WinPurchaseHelper;
}

namespace Game::GameEvents {

class PassEvent;

// The prizes of a pass: shows the progress since the last visit step by step, then lets the player claim them. Related
// windows are named after this one: "WinGoldenPass" opens "WinGoldenPassHelp" and "WinGoldenPassPurchase".
class WinPass final : public WinGameEventAbstract {
  public:
    void Initialize(const Ref<PassEvent>& pass);
    static void Describe();

  protected:
    void OnInfoClick() override { Open(Name() + "Help"); }
    void OnClosePressed() override;

  private:
    struct Step {
        int index, from, to;  // index of a prize, and the change in the number of keys towards it
    };
    void AddRows(int seen);
    GoldenPassItem::State StateOf(size_t index) const;
    void ShowProgress(int index, int keys);
    void ShowNextPrize();  // or that all are reached
    Task<> ShowSteps(std::vector<Step> steps);
    void SetTakesPointer(bool takesPointer);  // everything but the button that closes the window
    void Reach(size_t index);
    Task<> ScrollIntoView(int index);
    float RowHeight() const;
    float PositionOf(int index, float above) const;
    void ScrollToPrizes();
    void ShowLine();
    void OnClaim(size_t index, PassPrize prize);
    Task<> OnPurchase();
    void Unlock();

    // Name of the global value with the scroll position: 1 is the top, 0 the end, below 0 the first unclaimed prize.
    std::string scrollPosition_;
    Ref<Object> progressPanel_, scLineInComplete_, scLineComplete_, itemsContent_;
    Ref<Slider> progressSlider_;
    Ref<Text> progressText_, indexText_;
    Ref<Button> btnActivate_;
    Ref<ScrollView> itemsScrollRect_;
    Ref<GoldenPassItem> itemPrefab_;
    Ref<MergeGames::EffectLayer> effects_;
    Ref<Skeleton> reachedEffect_, opensEffect_;  // on a number, on a lock

    Ref<PassEvent> pass_;
    std::vector<Ref<GoldenPassItem>> rows_;
};

// Sells the pass, which adds the paid prizes.
class WinPassPurchase final : public WinGameEventAbstract {
  public:
    void Initialize(const Ref<PassEvent>& pass);
    static void Describe();

    Event<> OnPurchase;

  private:
    Ref<Text> energyBonusText_;
    Ref<WinPurchaseHelper> purchase_;
};

}  // namespace Game::GameEvents
