/*
 * Polls the device's network in one loop, Watch, which stores the state and raises the events, and
 * holds back actions until a network appears. The loop stops when an interval has passed and
 * nobody listens; a status query, not a new listener, starts it again. NetworkConnectController
 * follows this order: its IsConnected test queries the status first, and its listener then keeps
 * the loop running.
 */
#include "engine/services/requests/network_reachability.h"

#include "platform/base/cleanup.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

ReachabilityState StateNow() {
    const std::string& network = TheEnvironment().device.network;
    if (network == "none") return ReachabilityState::NotReachable;
    // Any other text, even an empty one, counts as a local network.
    return network == "carrier" ? ReachabilityState::CarrierData : ReachabilityState::LocalArea;
}

}  // namespace

// 1500 milliseconds become 1.5 seconds. As state_ begins as NotReachable, finding a network at the
// first check counts as a change.
NetworkReachabilityService::NetworkReachabilityService(int checkInterval) : seconds_(checkInterval / 1000.0) {
    Watch().RunDetached();
}

ReachabilityState NetworkReachabilityService::NetworkStatus() {
    if (!isWatching_ && !isDisposed_) Watch().RunDetached();
    return state_;
}

bool NetworkReachabilityService::HasListeners() const {
    return !changed_.IsEmpty() || !connected_.IsEmpty() || !disconnected_.IsEmpty();
}

// A listener that throws doesn't end the checks.
Task<> NetworkReachabilityService::Watch() {
    isWatching_ = true;
    // Resets the flag however the loop ends; otherwise NetworkStatus couldn't restart it.
    const Cleanup ended([this] { isWatching_ = false; });
    do {
        if (const ReachabilityState now = StateNow(); now != state_) {
            // Stored before the events, so a listener that queries the status gets the new one. A
            // loss and return between two checks raises nothing.
            state_ = now;
            LogInfo("NetworkReachabilityService: Status: {}",
                    EnumerationText(typeOf<ReachabilityState>, static_cast<int>(now)));
            // A query can start this loop; waiting a frame keeps the listeners from running inside
            // that call.
            co_await NextFrame();
            try {
                (now != ReachabilityState::NotReachable ? connected_ : disconnected_).Invoke();
                changed_.Invoke(now);
            } catch (const std::exception& error) {
                LogException(error, "NetworkReachabilityService");
            }
        }
        co_await RealSeconds(seconds_);
    } while (!isDisposed_ && HasListeners());
}

void NetworkReachabilityService::Describe() {
    Enumeration<ReachabilityState> state("DeduzUrazod.ReachabilityState");
    state.value("NotReachable", ReachabilityState::NotReachable);
    state.value("CarrierData", ReachabilityState::CarrierData);
    state.value("LocalArea", ReachabilityState::LocalArea);
    Class<INetworkReachabilityService> c("DeduzUrazod.INetworkReachabilityService");
    c.property("NetworkStatus", &INetworkReachabilityService::NetworkStatus);
    c.property("NetworkReachabilityChanged", &INetworkReachabilityService::NetworkReachabilityChanged);
    c.property("NetworkConnected", &INetworkReachabilityService::NetworkConnected);
    c.property("NetworkDisconnected", &INetworkReachabilityService::NetworkDisconnected);
    c.property("IsNetworkReachable", &INetworkReachabilityService::IsNetworkReachable);
}

void NetworkConnectController::ExecuteWhenNetworkConnected(const Action<>& action) {
    if (IsConnected()) return action();
    // One listener serves all waiting actions and exists only while there are some, so this test
    // must precede push_back.
    if (waiting_.empty()) service_->NetworkConnected().AddListener({*this, &NetworkConnectController::OnConnected});
    waiting_.push_back(action);
}

void NetworkConnectController::Destroy() {
    if (waiting_.empty()) return;
    service_->NetworkConnected().RemoveListener({*this, &NetworkConnectController::OnConnected});
    waiting_.clear();
}

void NetworkConnectController::OnConnected() {
    service_->NetworkConnected().RemoveListener({*this, &NetworkConnectController::OnConnected});
    // Emptied before the actions run, since one of them may queue another, which must register a
    // new listener and mustn't change the list being iterated.
    for (const Action<>& action : std::exchange(waiting_, {})) {
        try {
            action();
        } catch (const std::exception& error) {
            LogException(error, "NetworkConnectController");
        }
    }
}

void NetworkConnectController::Describe() {
    Class<NetworkConnectController> c("DeduzUrazod.NetworkConnectController");
    c.constructor<>();
    c.property("IsConnected", &NetworkConnectController::IsConnected);
    c.method("ExecuteWhenNetworkConnected", &NetworkConnectController::ExecuteWhenNetworkConnected);
    c.method("Destroy", &NetworkConnectController::Destroy);
}

}  // namespace DeduzUrazod
