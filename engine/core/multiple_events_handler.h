// Runs an action once several operations have reported completion by callbacks. For tasks use co_await instead.
//
//     MultipleEventsHandler all([this] { ShowResult(); });
//     all.Begin();                                             // the action can't run while callbacks are added
//     for (auto& item : items) item->Fly(all.AddEvent<bool>());
//     all.End();
//
// Every call of a callback counts, even a repeated one. The action runs whenever a call, or End(), leaves nothing
// outstanding. Copies share the same state.
#pragma once
#include <memory>
#include <type_traits>
#include <utility>

#include "platform/base/action.h"

namespace DeduzUrazod {

class MultipleEventsHandler {
  public:
    explicit MultipleEventsHandler(Action<> finish) : state_(std::make_shared<State>(std::move(finish))) {}

    void Begin() const { state_->isAdding = true; }
    void End() const;
    // The callback first calls `action`, if there is one, and then counts. If `action` throws, the call isn't counted.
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
        bool isAdding = false;
    };
    void CountDown() const;
    void FinishIfDone() const;

    std::shared_ptr<State> state_;
};

}  // namespace DeduzUrazod
