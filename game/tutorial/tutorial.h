// The tutorial for new players: a hand points at something, a guest explains why. One step is shown at a time. The
// scripts of the scenes decide when (first_steps.lua), _configs/tutorial_config.lua creates what is shown, and this
// class stores which steps are completed.
//
// A step never blocks the player: it gives way when the player does something else, and closes when its target
// disappears.
#pragma once
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "engine/core/container.h"
#include "engine/scripting/lua_script_helper.h"
#include "game/tutorial/tutorial_entity.h"
#include "platform/base/event.h"
#include "platform/base/texts.h"
#include "platform/base/time.h"
#include "platform/input/input.h"

namespace DeduzUrazod {
class LocaleGroup;
class SceneBase;
}  // namespace DeduzUrazod

namespace Game {

class ITutorial {
  public:
    virtual ~ITutorial() = default;
    virtual bool IsActive() const = 0;  // a step is on the screen
    // Logs an error if another step is shown. Does nothing if the script has no such step at the moment.
    virtual void Show(const std::string& name, const Action<>& onClose = {}) = 0;
    virtual void Hide() = 0;   // completes the step
    virtual void Close() = 0;  // closes the step, which will be shown again
    // Leaves the step on the screen if it is shown. "*" completes all steps and closes the current one.
    virtual void SetCompleted(const std::string& name) = 0;
    virtual bool IsCompleted(const std::string& name) const = 0;  // ignores case
    virtual bool IsNameEqual(const std::string& name) const = 0;  // whether this step is shown

    Event<const std::string&> OnShowHandler, OnCloseHandler;
};

class Tutorial final : public Owner, public ITutorial, public IDisposable {
  public:
    Tutorial();
    bool IsActive() const override { return current_ != nullptr; }
    void Show(const std::string& name, const Action<>& onClose) override;
    void Hide() override { End(true); }
    void Close() override { End(false); }
    void SetCompleted(const std::string& name) override;
    bool IsCompleted(const std::string& name) const override {
        return completed_.contains(name) || completed_.contains("*");
    }
    bool IsNameEqual(const std::string& name) const override { return current_ && current_->Name() == name; }
    void Dispose() override;
    static void Describe();

  private:
    void End(bool isDone);
    void Discard();
    void OnTouch(const Touch& touch);
    void GiveWay();
    Task<> Watch();
    void OnSceneDeactivated(const Ref<SceneBase>& scene);

    LuaScriptHelper script_;
    std::shared_ptr<LocaleGroup> texts_;
    std::set<std::string, LessIgnoringCase> completed_;
    std::shared_ptr<TutorialEntityBase> current_;
    Ref<AnimationHandler> movements_;
    Action<> onClose_;
    TimeSpan shownSince_;
    std::optional<Vector2> pressed_;  // where the current touch began, if that was on a target
};

}  // namespace Game
