// Small marks on buttons that announce something new, with a number if they have a label. Values are set by name; the
// badge that is registered under that name shows them, even after a restart.
//
//     Container::Get<IBadgeHandler>()->UpdateBadgeStatus("collections", 1);
//     press{ "btnCollections", dot{ "notification", Badge{ badgeName = "collections" } } }
#pragma once
#include <map>
#include <string>

#include "engine/scenes/scene_base.h"
#include "platform/base/event.h"
#include "platform/objects/component.h"
#include "platform/ui/text.h"

namespace DeduzUrazod {

class IBadge {
  public:
    virtual ~IBadge() = default;
    virtual const std::string& Name() const = 0;
    virtual int Value() const = 0;
    virtual void SetValue(int value) = 0;
};

class IBadgeHandler {
  public:
    virtual ~IBadgeHandler() = default;
    // From now on, the badge shows the value of its name. Logs an error if another one does so already.
    virtual void RegisterBadge(IBadge& badge) = 0;
    virtual void UnregisterBadge(IBadge& badge) = 0;
    virtual int GetBadgeStatus(const std::string& name) const = 0;
    virtual void SetBadgeStatus(const std::string& name, int value) = 0;
    virtual void UpdateBadgeStatus(const std::string& name, int by) = 0;  // clamped to 0
    virtual void ResetAll() = 0;
    virtual void OnUpdateBadge(IBadge& badge) = 0;  // called by a badge whose value was changed
    Event<std::string, int> OnChanged;
};

class BadgeHandler final : public IBadgeHandler {
  public:
    BadgeHandler();
    void RegisterBadge(IBadge& badge) override;
    void UnregisterBadge(IBadge& badge) override;
    int GetBadgeStatus(const std::string& name) const override;
    void SetBadgeStatus(const std::string& name, int value) override;
    void UpdateBadgeStatus(const std::string& name, int by) override;
    void ResetAll() override;
    void OnUpdateBadge(IBadge& badge) override;
    static void Describe();

  private:
    void Show(const std::string& name);

    std::map<std::string, int> values_;  // only those above 0
    std::map<std::string, Ref<IBadge>> badges_;
    bool isSettingValue_ = false;  // ignores the reports of badges
};

// Placed on the badge's object, which is visible while the value is above 0. Only one badge may have a name.
class Badge : public Component, public IBadge {
  public:
    const std::string& Name() const override { return badgeName_; }
    int Value() const override { return value_; }
    void SetValue(int value) override;
    static void Describe();

  protected:
    void OnCreated() override;
    virtual void RegisterInHandler();

  private:
    void Show();
    void Reset();

    int value_ = 0;
    std::string badgeName_;        // empty: the name of its object
    bool resetOnClick_ = true;     // when its button is clicked, or its toggle is switched on
    std::string secondBadgeName_;  // reset together with this badge
    Ref<Text> label_;
};

// A badge that is only registered while its scene is active, so that several scenes can have one with the same name.
class BadgeMultiple final : public Badge, public IRequireSceneInstance {
  public:
    void SetSceneInstance(SceneBase& scene) override;
    const std::string& SelfSceneName() const { return selfSceneName_; }
    static void Describe();

  protected:
    void RegisterInHandler() override {}

  private:
    std::string selfSceneName_;
};

}  // namespace DeduzUrazod
