// A component that is notified in the first frame after it was enabled, each time. OnFirstUpdate() comes only once.
#pragma once
#include "platform/base/task.h"
#include "platform/objects/component.h"

namespace DeduzUrazod {

class SceneComponentEx : public Component {
  protected:
    // Not called if the component is disabled again before that frame.
    virtual void FirstUpdateAfterEnable() = 0;

    // Overrides must call these.
    void OnEnabled() override { notifying_ = Notify(); }
    void OnDisabled() override { notifying_.Stop(); }

  private:
    Task<> Notify() {
        co_await NextFrame();
        FirstUpdateAfterEnable();
    }
    Task<> notifying_;
};

}  // namespace DeduzUrazod
