// Runs one action when all of several operations have reported back by callbacks. Tasks are awaited instead.
//
//     MultipleEventsHandler all([this] { ShowResult(); });
//     all.Begin();                                             // nothing is finished while callbacks are handed out
//     for (auto& item : items) item->Fly(all.AddEvent<bool>());
//     all.End();
//
// Every call of a callback counts, also a second one of the same. Whenever a call, or End(), leaves nothing
// outstanding, the action runs. Copies are the same handler.
#pragma once
#include "platform/base/action.h"

namespace DeduzUrazod {

class MultipleEventsHandler {
  public:
    explicit MultipleEventsHandler(Action<> finish) : state_(std::make_shared<State>(std::move(finish))) {}

    void Begin() const { state_->holds = true; }
    void End() const;
    // The callback calls `action`, if there is one, before it counts. If that fails, it doesn't count.
    template <class... A>
    Action<A...> AddEvent(std::type_identity_t<Action<A...>> action = {}) const {
        ++state_->outstanding;
        return [handler = *this, action = std::move(action)](A... arguments) {
            action(std::forward<A>(arguments)...);
            handler.CountDown();
        };
    }
    void InvokeFinishAction() const { state_->finish(); }

  private:
    struct State {
        Action<> finish;
        int outstanding = 0;
        bool holds = false;
    };
    void CountDown() const;
    void FinishIfDone() const;

    std::shared_ptr<State> state_;
};

}  // namespace DeduzUrazod
