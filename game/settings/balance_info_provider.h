#pragma once
#include "game/settings/balance_info.h"
#include "platform/types/persisted_json.h"

namespace Game {

class BalanceInfoProvider final : public Owner, public IBalanceInfoProvider {
  public:
    // Takes over what the remote configuration asks for now. With a `first` balance nobody asks it: that is what new
    // players get, and everybody keeps theirs for good.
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
