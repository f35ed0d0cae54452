// Actions that a script leaves for later, also for after a restart: a call of a function, or a value that is
// set in the script of a scene each time until it isn't needed any more. Only scripts use it.
//     Worker.Initialize()
//     Worker.Instance:StartActionLua(ActionCallAppLuaFunc("gift", "GiveGift", 5))
//     ...  at some later start:  Worker.Instance:RestorePendingActionsByTag("gift")      -- calls GiveGift(5), once
#pragma once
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
    Events::ITavroEvent<>& OnFinish() { return onFinish_; }  // however it ended
    void Cancel() { End(ActionState::Canceled); }

  private:
    friend class Worker;
    bool Run() const;  // calls its function or sets its value; false with an error line
    void Complete();
    void End(ActionState state);

    const Kind& kind_;
    const std::string tag_;
    const std::vector<Value> arguments_;
    int64_t id_ = 0;  // of its row
    ActionState state_ = ActionState::None;
    Events::TavroEvent<> onFinish_;
};

class Worker : public Owner {
  public:
    static void Initialize();
    static Worker* Instance();  // null before Initialize
    static void DestroyObject();

    // False when it couldn't be stored, or when its tag has a value that is still being set.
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

    std::map<std::string, std::shared_ptr<StoredAction>> recoverable_;  // those that set values, by tag
};

}  // namespace DeduzUrazod::Actions
