// Reports whether the device has a network, and when that changes. The network is checked at regular intervals while
// there are listeners, and otherwise only when the status is queried.
//     if (Container::Get<INetworkReachabilityService>()->IsNetworkReachable()) ...
#pragma once
#include <memory>
#include <vector>

#include "engine/core/container.h"
#include "engine/core/events.h"
#include "platform/base/task.h"

namespace DeduzUrazod {

enum class ReachabilityState { NotReachable = 0, CarrierData = 1, LocalArea = 2 };

class INetworkReachabilityService {
  public:
    virtual ~INetworkReachabilityService() = default;
    virtual ReachabilityState NetworkStatus() = 0;
    bool IsNetworkReachable() { return NetworkStatus() != ReachabilityState::NotReachable; }
    virtual Events::ITavroEvent<ReachabilityState>& NetworkReachabilityChanged() = 0;
    virtual Events::ITavroEvent<>& NetworkConnected() = 0;  // also raised when the type of network changes
    virtual Events::ITavroEvent<>& NetworkDisconnected() = 0;
};

class NetworkReachabilityService final : public Owner, public INetworkReachabilityService, public IDisposable {
  public:
    explicit NetworkReachabilityService(int checkInterval);  // milliseconds

    ReachabilityState NetworkStatus() override;
    Events::ITavroEvent<ReachabilityState>& NetworkReachabilityChanged() override { return changed_; }
    Events::ITavroEvent<>& NetworkConnected() override { return connected_; }
    Events::ITavroEvent<>& NetworkDisconnected() override { return disconnected_; }
    void Dispose() override { isDisposed_ = true; }
    static void Describe();

  private:
    Task<> Watch();
    bool HasListeners() const;

    const double seconds_;
    ReachabilityState state_ = ReachabilityState::NotReachable;
    bool isWatching_ = false, isDisposed_ = false;
    Events::TavroEvent<ReachabilityState> changed_;
    Events::TavroEvent<> connected_, disconnected_;
};

// Runs actions as soon as there is a network.
class NetworkConnectController final : public Owner {
  public:
    bool IsConnected() const { return service_->IsNetworkReachable(); }
    void ExecuteWhenNetworkConnected(const Action<>& action);  // now, or when the network returns
    void Destroy();                                            // the waiting actions are never run
    static void Describe();

  private:
    void OnConnected();
    std::shared_ptr<INetworkReachabilityService> service_ = Container::Get<INetworkReachabilityService>();
    std::vector<Action<>> waiting_;
};

}  // namespace DeduzUrazod
