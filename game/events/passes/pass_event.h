#pragma once
#include "game/events/cadenced_event.h"
#include "game/rewards/reward.h"
#include "game/shop/delivery.h"

namespace Game::GameEvents {

struct PassSettings : EventSettings {
    int EnergyCapBonus = 30;  // of a pass that was bought
    static void Describe();
};

// A prize of a pass: one for everybody, one for those who have bought it.
struct PassItem {
    Reward Free, Paid;
    int Cost = 0;  // keys from the prize before it
    const Reward& Of(bool isPaid) const { return isPaid ? Paid : Free; }
};

// An event with a way of prizes. Keys lead from one to the next; each that is reached waits to be taken, and what nobody
// has taken is given when the run ends.
class PassEvent : public CadencedEvent {
  public:
    int Keys() const { return keys_; }             // towards the next prize
    int CurItemIndex() const { return reached_; }  // of the next prize; the number of all when none is left
    int Cost() const;                              // of the next prize; when none is left, of the last one
    bool IsAllReached() const { return reached_ >= Count(); }
    bool Paid() const { return isPaid_; }
    const std::vector<PassItem>& Items() const { return items_; }
    bool IsClaimed(int itemIndex, bool isPaid) const;
    const std::string& Sku() const { return sku_; }
    int EnergyCapBonus() const { return PassInfo().EnergyCapBonus; }

    // Both belong to the caller's unit of work, if there is one.
    void AddKeys(int value);
    bool ClaimItem(int itemIndex, bool isPaid);  // false, with an error line: it can't be taken

    // How far the player has seen it.
    int HandledKeys() const { return seenKeys_; }
    int HandledItemIndex() const { return seen_; }
    void ResetHandledKeys();  // the player sees all there is

    void OnMainButtonClickAction() override;  // starts the run, if it is still to begin, and goes there

    Event<> OnStart, OnKeysChanged, OnPurchase;
    static void Describe();

  protected:
    virtual const PassSettings& PassInfo() const = 0;
    const EventSettings& Settings() const final { return PassInfo(); }
    // "WinGoldenPass". Two more are called "...Intro" and "...Finished".
    virtual std::string WindowName() const = 0;
    virtual void Enter();                                     // its window, or its own screen
    virtual std::vector<std::string> BadgeNames() const = 0;  // that tell of prizes
    virtual void SetEnergyBonus(int value) = 0;               // 0: none
    virtual std::shared_ptr<LuaTable> ReadPrizes(DeduzUrazod::LuaScriptHelper& script) const;
    virtual const char* ScriptName() const { return "_event.lua"; }
    virtual bool HasRunsToCome() const { return !Single; }  // after that of now or the last one
    void ReadTrack();

    void ReadEntry(const std::shared_ptr<LuaTable>& entry) override;
    void CatchUp() override;
    void OnActivate() override;
    bool OnStarting() override;
    void OnActivated() override { PushWindow("Intro"); }
    void OnStarted() override { OnStart.Raise(); }
    void Finish(EventEnd end) override;
    void OnPay(EventEnd end) override;
    void OnOver(EventEnd end) override;

  private:
    int Count() const { return static_cast<int>(items_.size()); }
    void PushWindow(const char* which);
    void GiveUnclaimed(bool isPaid);
    void GiveLeftPasses();
    void OnPaid(const Payment& payment);

    std::vector<PassItem> items_;
    std::string sku_;
    int keys_ = 0, seenKeys_ = 0, reached_ = 0, seen_ = 0;
    bool isPaid_ = false;
    int paidAhead_ = 0;  // bought passes that had nothing to give: each opens a run as it begins
    std::optional<std::vector<std::vector<int>>> claims_;  // of the free prizes and of the paid ones: 1 for each taken
};

}  // namespace Game::GameEvents
