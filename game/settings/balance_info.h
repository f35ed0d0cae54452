// The game's content exists in two balances, A and B, and each player has one of them. It only changes during the
// startup and when the player leaves the board.
#pragma once
#include <string>

#include "platform/base/event.h"

namespace Game {

enum class BalanceEntity { MergeGame = 0 };
enum class BalanceName { A = 0, B = 1 };

class IBalanceInfoProvider {
  public:
    virtual ~IBalanceInfoProvider() = default;
    virtual BalanceName GetBalanceName(BalanceEntity entity) const = 0;
    // Adopts the balance that the remote configuration names. Returns whether it has changed.
    virtual bool SetActualBalanceName(BalanceEntity entity) = 0;
    virtual int BalanceVersion() const = 0;
    virtual std::string GetBalanceNames() const = 0;                 // one letter per entity: "a"
    virtual bool FileExists(const std::string& fileName) const = 0;  // among the scripts

    Event<BalanceEntity> OnBalanceChanged;
};

}  // namespace Game
