// Stored actions of scripts, which survive a restart. An action either calls a function once at a later time, or sets a
// value in a scene's script at each restore until it is finished. Only scripts use this.
//     Worker.Initialize()
//     Worker.Instance:StartActionLua(ActionCallAppLuaFunc("gift", "GiveGift", 5))
//     ...  at some later start:  Worker.Instance:RestorePendingActionsByTag("gift")      -- calls GiveGift(5), once
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/events.h"
#include "platform/types/types.h"

namespace DeduzUrazod::Actions {

enum class ActionState { None = 0, Started = 1, Pending = 2, Completed = 3, Failed = 4, Canceled = 5 };

class StoredAction : public Owner {
  public:
    struct Kind;
    StoredAction(const Kind& kind, std::string tag, std::vector<Value> arguments)
        : kind_(kind), tag_(std::move(tag)), arguments_(std::move(arguments)) {}

    const std::string& Tag() const { return tag_; }
    ActionState State() const { return state_; }
    using Finished = Events::ITavroEvent<Ref<StoredAction>>;
    Finished& OnFinish() { return onFinish_; }  // raised however the action ended
    int64_t Id() const { return id_; }          // of its database row; 0 if it isn't stored
    bool IsRecoverable() const;                 // it sets a value, again at each restore
    void Start();                               // without storing the action
    void Execute();                             // sets the value again; does nothing if the action calls a function
    void Complete();                            // calls the function now, or stops setting the value
    void Cancel() { End(ActionState::Canceled); }

  private:
    friend class Worker;
    bool Run() const;  // calls the function or sets the value; logs an error and returns false on failure
    void End(ActionState state);

    const Kind& kind_;
    const std::string tag_;
    const std::vector<Value> arguments_;
    int64_t id_ = 0;
    ActionState state_ = ActionState::None;
    Events::TavroEvent<Ref<StoredAction>> onFinish_;
};

class Worker : public Owner {
  public:
    static void Initialize();
    static Worker* Instance();  // null before Initialize
    static void DestroyObject();

    // Returns false if an unfinished action that sets a value has the same tag. An action whose arguments can't be stored
    // is started, too, but is forgotten at the next restart.
    bool StartActionLua(const std::shared_ptr<StoredAction>& action, const Action<>& onFinish);
    bool FinishRecoverableAction(const std::string& tag);

    enum class QueryType { Tag = 0, TagMask = 1, Type = 2 };
    void RestorePendingActions(QueryType type, const std::string& filter);
    void CancelPendingActions(QueryType type, const std::string& filter);

    static void Describe();

  private:
    friend class StoredAction;
    std::vector<std::shared_ptr<StoredAction>> Pending(QueryType type, const std::string& filter);
    void Store(StoredAction& action, const std::string& arguments);

    std::map<std::string, std::shared_ptr<StoredAction>> recoverable_;  // unfinished actions that set values, by tag
};

}  // namespace DeduzUrazod::Actions
