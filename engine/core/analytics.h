// Events that features report about the player, for all services that count them.
//     AnalyticsEvent event("lootbox_opened");
//     event.AddAttribute("entity_source", source).AddMetric("quantity", 3);
//     Container::Get<IAnalyticsManager>()->Send(event);
#pragma once
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "platform/base/owner.h"

namespace DeduzUrazod {

class IInAppProduct;

class AnalyticsEvent {
  public:
    explicit AnalyticsEvent(std::string name) : name_(std::move(name)) {}
    // A purchase has no name; services know it by its product.
    explicit AnalyticsEvent(std::shared_ptr<IInAppProduct> product) : product_(std::move(product)) {}

    // Throws std::invalid_argument for a key that is there already, in any case. Texts and numbers are apart.
    AnalyticsEvent& AddAttribute(const std::string& key, std::string value);
    AnalyticsEvent& AddMetric(const std::string& key, double value);

    const std::string& Name() const { return name_; }
    const std::shared_ptr<IInAppProduct>& Product() const { return product_; }
    // In the order in which they were added.
    const std::vector<std::pair<std::string, std::string>>& Attributes() const { return attributes_; }
    const std::vector<std::pair<std::string, double>>& Metrics() const { return metrics_; }
    std::string Attribute(std::string_view key) const;  // empty without one
    double Metric(std::string_view key) const;          // 0 without one
    std::string ToString() const;                       // for the log

  private:
    std::string name_;
    std::shared_ptr<IInAppProduct> product_;
    std::vector<std::pair<std::string, std::string>> attributes_;
    std::vector<std::pair<std::string, double>> metrics_;
};

class IAnalyticsProvider {
  public:
    virtual ~IAnalyticsProvider() = default;
    virtual void Send(const AnalyticsEvent& event) = 0;
};

enum class AnalyticsLogLevel { None = 0, EventName = 1, EventNameWithPayload = 2 };

class IAnalyticsManager {
  public:
    virtual ~IAnalyticsManager() = default;
    virtual void Register(std::shared_ptr<IAnalyticsProvider> provider) = 0;  // one of each class
    // From any thread. The service that was registered last hears it first.
    virtual void Send(AnalyticsEvent event) = 0;
    virtual void SetLogLevel(AnalyticsLogLevel level) = 0;  // what the log says of each event; nothing at first
};

// Hands each event on to all services; one that fails disturbs no other.
class AnalyticsManager : public Owner, public IAnalyticsManager {
  public:
    void Register(std::shared_ptr<IAnalyticsProvider> provider) override;
    void Send(AnalyticsEvent event) override;
    void SetLogLevel(AnalyticsLogLevel level) override { logLevel_ = level; }

  protected:
    virtual void Complete(AnalyticsEvent&) {}  // adds what all events tell; on the main thread
    void SendToProviders(const AnalyticsEvent& event);

  private:
    std::vector<std::shared_ptr<IAnalyticsProvider>> providers_;
    AnalyticsLogLevel logLevel_ = AnalyticsLogLevel::None;
};

// For services that take long: they hear of events on a thread of their own. All are registered before the first event.
class AnalyticsManagerThreaded final : public AnalyticsManager {
  public:
    AnalyticsManagerThreaded();
    ~AnalyticsManagerThreaded() override;  // waits until all that was sent is told
    void Send(AnalyticsEvent event) override;

  private:
    void Work(const std::stop_token& stop);

    std::mutex mutex_;
    std::condition_variable_any came_;
    std::deque<AnalyticsEvent> events_;
    std::jthread thread_;
};

}  // namespace DeduzUrazod
