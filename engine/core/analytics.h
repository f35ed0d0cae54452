// Analytics events about the player, which features send to all registered analytics services.
//     AnalyticsEvent event("lootbox_opened");
//     event.AddAttribute("entity_source", source).AddMetric("quantity", 3);
//     Container::Get<IAnalyticsManager>()->Send(event);
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/base/owner.h"

namespace DeduzUrazod {

class IInAppProduct;

class AnalyticsEvent {
  public:
    explicit AnalyticsEvent(std::string name) : name_(std::move(name)) {}
    // A purchase has no name; providers identify it by its product. Throws std::invalid_argument without one.
    explicit AnalyticsEvent(std::shared_ptr<IInAppProduct> product);

    // Throws std::invalid_argument if the key exists already, ignoring case. Attributes and metrics have separate keys.
    AnalyticsEvent& AddAttribute(const std::string& key, std::string value);
    AnalyticsEvent& AddMetric(const std::string& key, double value);

    const std::string& Name() const { return name_; }
    const std::shared_ptr<IInAppProduct>& Product() const { return product_; }
    // In the order in which they were added.
    const std::vector<std::pair<std::string, std::string>>& Attributes() const { return attributes_; }
    const std::vector<std::pair<std::string, double>>& Metrics() const { return metrics_; }
    std::string Attribute(std::string_view key) const;  // empty if missing
    double Metric(std::string_view key) const;          // 0 if missing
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
    virtual void Register(std::shared_ptr<IAnalyticsProvider> provider) = 0;  // at most one per class
    // Callable from any thread. Providers are called in reverse order of registration.
    virtual void Send(AnalyticsEvent event) = 0;
    virtual void SetLogLevel(AnalyticsLogLevel level) = 0;  // what is logged of each event; None by default
    static void Describe();
};

// Passes each event to all providers. An exception in one doesn't affect the others.
class AnalyticsManager : public Owner, public IAnalyticsManager {
  public:
    void Register(std::shared_ptr<IAnalyticsProvider> provider) override;
    void Send(AnalyticsEvent event) override;
    void SetLogLevel(AnalyticsLogLevel level) override { logLevel_ = level; }

  protected:
    virtual void Complete(AnalyticsEvent&) {}  // adds the values that all events share; on the main thread
    void SendToProviders(const AnalyticsEvent& event);

  private:
    std::vector<std::shared_ptr<IAnalyticsProvider>> providers_;
    AnalyticsLogLevel logLevel_ = AnalyticsLogLevel::None;
};

}  // namespace DeduzUrazod
