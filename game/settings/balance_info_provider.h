#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/settings/balance_info.h"
#include "platform/types/persisted_json.h"

namespace Game {

class BalanceInfoProvider final : public Owner, public IBalanceInfoProvider {
  public:
    // Adopts the balance that the remote configuration names. If `first` is given, the remote configuration is ignored:
    // new players get this balance, and others keep theirs.
    explicit BalanceInfoProvider(std::optional<BalanceName> first = {});

    BalanceName GetBalanceName(BalanceEntity entity) const override;
    bool SetActualBalanceName(BalanceEntity entity) override;
    int BalanceVersion() const override { return version_; }
    std::string GetBalanceNames() const override;
    bool FileExists(const std::string& fileName) const override;

    static void Describe();

  private:
    const std::optional<BalanceName> first_;
    PersistedJson<std::vector<BalanceName>> names_;  // by entity
    int version_ = 0;
};

}  // namespace Game
