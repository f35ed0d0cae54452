// Runs tasks for code that has no owner of its own. The component belongs to the first scene, so these tasks continue
// while scenes and windows change, until the game restarts in place.
//
//     Task<> WaitForPack(Owner&, std::string name);
//     CoroutineStarter::StartCoroutine(&WaitForPack, name).RunDetached();
#pragma once
#include <memory>

#include "platform/base/action.h"
#include "platform/base/task.h"
#include "platform/objects/component.h"

namespace DeduzUrazod {

class CoroutineStarter : public Component {
  public:
    static void Describe();

    // `routine` takes the owner as its first parameter. Throws GoneError if no starter has been created yet.
    template <class F, class... A>
    static auto StartCoroutine(F routine, A&&... arguments) {
        return routine(Host(), std::forward<A>(arguments)...);
    }
    static void StopAllCoroutines();

  protected:
    void OnCreated() override;  // the newest starter runs all new tasks
    void OnDestroyed() override { host_.reset(); }

  private:
    static Owner& Host();

    std::shared_ptr<Owner> host_ = Make<Owner>();
};

// For scripts, which can't await a task: passes its result to a callback, unless the owner is destroyed first.
template <class T>
Task<> CallWithResult(Owner& owner, Task<T> task, Action<T> onComplete) {
    T result = co_await task;
    onComplete(std::move(result));
}

}  // namespace DeduzUrazod
