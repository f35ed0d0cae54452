/*
 * Simulates the attribution service. Start() requests the conversion data and raises one News with
 * the outcome, good or bad, while settings and sent events are just logged. The Service that holds
 * the event is created at first use and never destroyed, so its detached coroutine can't outlive
 * it.
 */
#include "platform/kits/attribution.h"

#include "platform/outside/environment.h"
#include "platform/outside/kit.h"

namespace pond::attribution {

namespace {

constexpr Kit kit("attribution");

class Service final : public Owner {
  public:
    Task<> Start() {
        News news{.kind = News::Kind::Conversion};
        try {
            const Json organic = Json::Object{{"af_status", "Organic"}};
            const Json conversion = co_await kit.Request("Start", {}, organic);
            news.text = conversion.ToText();
        } catch (const KitError& error) {
            news = {.kind = News::Kind::ConversionFailed, .text = error.what()};
        }
        while (onNews.IsEmpty()) co_await NextFrame();
        // Nothing suspends between the loop's last check and this line, so the listener it found
        // is still there. Being outside the try block, an error from a listener isn't reported as
        // a failed conversion.
        onNews.Raise(news);
    }
    Event<const News&> onNews;
};

Service& TheService() {
    static Service& service = *new Service;
    return service;
}

}  // namespace

Event<const News&>& OnNews() { return TheService().onNews; }

void SetDebug(bool isDebug) { kit.LogCall("SetDebug", {{"debug", isDebug}}); }
void Open(const std::string& key, const std::string& appId) { kit.LogCall("Open", {{"appId", appId}}); }
// Each call runs a coroutine of its own, so two calls report two conversions.
void Start() { TheService().Start().RunDetached(); }
void Stop(bool isStopped) { kit.LogCall("Stop", {{"stopped", isStopped}}); }
void Send(const std::string& event, const std::map<std::string, std::string>& values) {
    Json::Object written;
    for (const auto& [name, value] : values) written.push_back({name, value});
    kit.LogCall("Send", {{"event", event}, {"values", written}});
}
std::string Version() { return "desktop"; }
std::string InstallId() { return TheEnvironment().device.id; }

}  // namespace pond::attribution
