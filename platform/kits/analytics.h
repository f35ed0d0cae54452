// Two analytics services: `analytics` records events and properties of the player, `metrics` also sessions, payments
// and errors. Names and values are sent unchanged.
#pragma once
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "platform/base/task.h"

namespace pond {

class Json;
using EventValues = std::vector<std::pair<std::string, std::variant<std::string, double>>>;
Json AsJson(const EventValues& values);  // for logging simulated calls

// All but SetProperty() must only be used after cloud::Check() has returned `Available`.
namespace analytics {

void SetCollecting(bool isCollecting);
void SetUser(const std::string& id);
void SetSessionTimeOut(double seconds);
void SetProperty(const std::string& name, const std::string& value);
void Send(const std::string& event, const EventValues& values);

}  // namespace analytics

namespace metrics {

struct Setup {
    std::string key;
    double sessionTimeOut = 10;  // seconds
    bool hasLogs = false;
    bool isFirstStartUpdate = false;  // if set, players of a version without metrics don't count as new
    bool sendsStatistics = true;
    bool tracksLocation = false;
};
void Activate(const Setup& setup);  // once per process

void ResumeSession();
void PauseSession();
void SetUser(const std::string& id);
Task<std::string> GetDeviceId();  // may throw a KitError with a code

struct AdRevenue {
    double amount = 0;
    std::string currency = "USD";
    bool isRewarded = false;
    std::string network, unit;
};
void Send(const std::string& event, const EventValues& values);
void SendRevenue(double price, const std::string& currency, const std::string& product);
void SendAdRevenue(const AdRevenue& revenue);
void SendOpened(const std::string& link);                              // the link that opened the game
void SendError(const std::string& message, const std::string& stack);  // thread-safe

}  // namespace metrics

}  // namespace pond
