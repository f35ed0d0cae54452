// The game's content exists in two balances, and each player has one of them. It changes only at a start and when the
// player leaves the board.
#pragma once
#include "platform/base/event.h"

namespace Game {

enum class BalanceEntity { MergeGame = 0 };
enum class BalanceName { A = 0, B = 1 };

class IBalanceInfoProvider {
  public:
    virtual ~IBalanceInfoProvider() = default;
    virtual BalanceName GetBalanceName(BalanceEntity entity) const = 0;
    // Takes over what the remote configuration asks for. True when that is another one.
    virtual bool SetActualBalanceName(BalanceEntity entity) = 0;
    virtual int BalanceVersion() const = 0;
    virtual std::string GetBalanceNames() const = 0;                 // a letter for each entity: "a"
    virtual bool FileExists(const std::string& fileName) const = 0;  // among the scripts

    Event<BalanceEntity> OnBalanceChanged;
};

}  // namespace Game
