#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/events/cadenced_event.h"
#include "game/rewards/reward.h"
#include "game/shop/delivery.h"

namespace Game::GameEvents {

struct PassSettings : EventSettings {
    int EnergyCapBonus = 30;  // added to the maximum energy by a bought pass
    static void Describe();
};

enum class PassPrize { Free, Paid };

// A step of a pass: one prize for all players, and one for those who bought the pass.
struct PassItem {
    Reward Free, Paid;
    int Cost = 0;  // keys needed after the previous prize
    const Reward& Of(PassPrize prize) const { return prize == PassPrize::Paid ? Paid : Free; }
};

// An event with a chain of prizes, which are reached by collecting keys. The player claims each prize that they have
// reached; unclaimed ones are granted when the run ends.
class PassEvent : public CadencedEvent {
  public:
    bool IsAvailable() const override;
    int Keys() const { return keys_; }             // number of keys towards the next prize
    int CurItemIndex() const { return reached_; }  // index of the next prize; the number of prizes if all are reached
    int Cost() const;                              // keys for the next prize, or for the last one if all are reached
    bool IsAllReached() const { return reached_ >= Count(); }
    bool Paid() const { return isPaid_; }
    const std::vector<PassItem>& Items() const { return items_; }
    bool IsClaimed(int itemIndex, PassPrize prize) const;
    const std::string& Sku() const { return sku_; }
    int EnergyCapBonus() const { return PassInfo().EnergyCapBonus; }

    // Both are part of the caller's unit of work, if there is one.
    void AddKeys(int value);
    bool ClaimItem(int itemIndex, PassPrize prize);  // logs an error and returns false if it can't be claimed
    void Purchase();                                 // gives the pass to the player without a payment

    // The progress that the player has already seen.
    int HandledKeys() const { return seenKeys_; }
    int HandledItemIndex() const { return seen_; }
    void ResetHandledKeys();  // marks the current progress as seen

    void OnMainButtonClickAction() override;  // starts the run if necessary, then enters the event
    std::string ClosingWindow() const override { return WindowName() + "Finished"; }

    Event<> OnStart, OnKeysChanged, OnPurchase;
    static void Describe();

  protected:
    virtual const PassSettings& PassInfo() const = 0;
    const EventSettings& Settings() const final { return PassInfo(); }
    // Returns the name of the main window, such as "WinGoldenPass". Two more windows add "Intro" and "Finished" to it.
    virtual std::string WindowName() const = 0;
    std::string IntroWindow() const { return WindowName() + "Intro"; }
    virtual void Enter();                                     // opens the main window, or the event's own screen
    virtual std::vector<std::string> BadgeNames() const = 0;  // badges for new prizes
    virtual void SetEnergyBonus(int value) = 0;               // added to the maximum energy; 0 ends the bonus
    virtual std::shared_ptr<LuaTable> ReadPrizes(LuaScriptHelper& script) const;
    virtual const char* ScriptName() const { return "_event.lua"; }
    virtual bool HasLaterRuns() const { return !Single; }  // whether the event will run again
    void ReadTrack();
    void FitProgress() override;

    void ReadSettings() override;
    void CatchUp() override;
    void OnScheduled() override;
    void OnActivate() override;
    bool OnStarting() override;
    void OnActivated() override { PushWindow(IntroWindow()); }
    void OnStarted() override { OnStart.Raise(); }
    void Finish(EventEnd end) override;
    void GrantRewards(EventEnd end) override;
    void OnRunEnded(EventEnd end) override;
    virtual void GrantPaidAhead();  // grants what was paid for in advance if no run is left that could use it

  private:
    int Count() const { return static_cast<int>(items_.size()); }
    void PushWindow(const std::string& name);
    void SetBadges(int value);  // 1: a prize can be claimed
    void GiveUnclaimed(PassPrize prize);
    void OnPaid(const Payment& payment);

    std::vector<PassItem> items_;
    std::string sku_;
    int keys_ = 0, seenKeys_ = 0, reached_ = 0, seen_ = 0;
    bool isPaid_ = false;
    int paidAhead_ = 0;  // passes paid for while no run was on, or twice; each new run uses one of them
    std::optional<std::vector<std::vector<int>>> claims_;  // [0] free and [1] paid prizes: 1 for each that was claimed
};

}  // namespace Game::GameEvents
