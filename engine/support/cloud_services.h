// Checks once per run whether the device supports the service behind crash reports, remote values and analytics. All of
// them wait for the same answer, since a real service may ask the player to update something.
#pragma once
#include "platform/base/task.h"

namespace DeduzUrazod {

class ICloudServicesInitializator {
  public:
    virtual ~ICloudServicesInitializator() = default;
    virtual Task<bool> IsInitialized() = 0;  // returns whether the service can be used, once that is known
};

class CloudServicesInitializator final : public Owner, public ICloudServicesInitializator {
  public:
    Task<bool> IsInitialized() override { return check_; }

  private:
    Task<bool> Check();
    Task<bool> check_ = Check();
};

}  // namespace DeduzUrazod
