// Runs tasks for code that has no owner of its own. It lies in the first scene, so they go on whatever scenes and
// windows come and go, until the game restarts in place.
//
//     CoroutineStarter::StartCoroutine(&WaitForPack, name).LetRun();        // Task<> WaitForPack(Owner&, std::string name)
#pragma once
#include "platform/base/task.h"
#include "platform/objects/component.h"

namespace DeduzUrazod {

class CoroutineStarter : public Component {
  public:
    static void Describe();

    // The task takes its owner first. Throws Gone when no starter was created yet.
    template <class F, class... A>
    static auto StartCoroutine(F routine, A&&... arguments) {
        return routine(Host(), std::forward<A>(arguments)...);
    }
    static void StopAllCoroutines();

  protected:
    void OnCreated() override;  // the newest is the one that runs new tasks
    void OnDestroyed() override { host_.reset(); }

  private:
    static Owner& Host();

    std::shared_ptr<Owner> host_ = Make<Owner>();
};

}  // namespace DeduzUrazod
