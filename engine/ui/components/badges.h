// Small marks on buttons that announce something new, with a number if they have a label. Values are set by name; all
// badges with that name show them, even after a restart.
//
//     Container::Get<IBadgeHandler>()->UpdateBadgeStatus("collections", 1);
//     press{ "btnCollections", badge{ "notification", Badge{ badgeName = "collections", resetOnClick = true } } }
#pragma once
#include <map>
#include <string>

#include "platform/base/event.h"
#include "platform/objects/component.h"
#include "platform/ui/text.h"

namespace DeduzUrazod {

class IBadgeHandler {
  public:
    virtual ~IBadgeHandler() = default;
    virtual int GetBadgeStatus(const std::string& name) const = 0;
    virtual void SetBadgeStatus(const std::string& name, int value) = 0;
    virtual void UpdateBadgeStatus(const std::string& name, int by) = 0;  // clamped to 0
    virtual void ResetAll() = 0;
    Event<std::string, int> OnChanged;
};

class BadgeHandler final : public IBadgeHandler {
  public:
    BadgeHandler();
    int GetBadgeStatus(const std::string& name) const override;
    void SetBadgeStatus(const std::string& name, int value) override;
    void UpdateBadgeStatus(const std::string& name, int by) override;
    void ResetAll() override;
    static void Describe();

  private:
    std::map<std::string, int> values_;  // only those above 0
};

// Placed on the badge's object, which is visible while the value is above 0.
class Badge final : public Component {
  public:
    const std::string& Name() const { return badgeName_; }
    int Value() const { return value_; }
    void SetValue(int value);  // of all badges with this name
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void Show(const std::string& name, int value);
    void Reset();

    int value_ = 0;
    std::string badgeName_;        // empty: the name of its object
    bool resetOnClick_ = false;    // when its button is clicked, or its toggle is switched on
    std::string secondBadgeName_;  // reset together with this badge
    Ref<Text> label_;
};

}  // namespace DeduzUrazod
