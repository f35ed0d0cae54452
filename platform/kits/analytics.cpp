/*
 * Stands in for two event-recording services by handing each call, with its arguments as named
 * JSON values, to a Kit. Nothing is kept here between calls. The two namespaces have a Kit each,
 * with different names, so that calls they share, such as SetUser() and Send(), can be told apart.
 * Both Send() functions nest their event's values in the logged arguments through AsJson().
 * GetDeviceId() differs from the rest: it is a request whose result the caller awaits, with the id
 * of the environment's device as the default.
 */
#include "platform/kits/analytics.h"

#include "platform/outside/environment.h"
#include "platform/outside/kit.h"

namespace pond {

// Keeps the order of the values, and appends without looking for an earlier entry of the same
// name. std::visit builds the Json from the type that is held, so {"level", 3.0} stays a number
// while {"mode", "easy"} becomes a string.
Json AsJson(const EventValues& values) {
    Json::Object written;
    for (const auto& [name, value] : values)
        written.push_back({name, std::visit([](const auto& held) { return Json(held); }, value)});
    return written;
}

namespace analytics {

static constexpr Kit kit("analytics");

void SetCollecting(bool isCollecting) { kit.LogCall("SetCollecting", {{"collecting", isCollecting}}); }
void SetUser(const std::string& id) { kit.LogCall("SetUser", {{"id", id}}); }
void SetSessionTimeOut(double seconds) { kit.LogCall("SetSessionTimeOut", {{"seconds", seconds}}); }
void SetProperty(const std::string& name, const std::string& value) {
    kit.LogCall("SetProperty", {{"name", name}, {"value", value}});
}
void Send(const std::string& event, const EventValues& values) {
    kit.LogCall("Send", {{"event", event}, {"values", AsJson(values)}});
}

}  // namespace analytics

namespace metrics {

static constexpr Kit kit("metrics");

// `setup.key` is not among the logged values.
void Activate(const Setup& setup) {
    kit.LogCall("Activate", {{"sessionTimeOut", setup.sessionTimeOut},
                             {"logs", setup.hasLogs},
                             {"firstStartIsUpdate", setup.isFirstStartUpdate},
                             {"statistics", setup.sendsStatistics},
                             {"location", setup.tracksLocation}});
}

void ResumeSession() { kit.LogCall("ResumeSession"); }
void PauseSession() { kit.LogCall("PauseSession"); }
void SetUser(const std::string& id) { kit.LogCall("SetUser", {{"id", id}}); }
Task<std::string> GetDeviceId() { return kit.Request("GetDeviceId", {}, TheEnvironment().device.id); }

void Send(const std::string& event, const EventValues& values) {
    kit.LogCall("Send", {{"event", event}, {"values", AsJson(values)}});
}
void SendRevenue(double price, const std::string& currency, const std::string& product) {
    kit.LogCall("SendRevenue", {{"price", price}, {"currency", currency}, {"product", product}});
}
void SendAdRevenue(const AdRevenue& revenue) {
    kit.LogCall("SendAdRevenue", {{"amount", revenue.amount},
                                  {"currency", revenue.currency},
                                  {"rewarded", revenue.isRewarded},
                                  {"network", revenue.network},
                                  {"unit", revenue.unit}});
}
void SendOpened(const std::string& link) { kit.LogCall("SendOpened", {{"link", link}}); }
void SendError(const std::string& message, const std::string& stack) {
    kit.LogCall("SendError", {{"message", message}, {"stack", stack}});
}

}  // namespace metrics

}  // namespace pond
