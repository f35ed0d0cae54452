// Calls the components' handlers for the frame loop: one function per phase, each in execution order.
#pragma once
#include <vector>

#include "platform/objects/component.h"

namespace pond {

class FrameHandlers {
  public:
    // Calls OnFirstUpdate for all components that have become active, including those that become active meanwhile.
    void RunFirstUpdates();
    void RunEarlyUpdates();  // ExecutionOrder() below 0: before pointer events
    void RunUpdates();       // all others
    void RunLateUpdates();

    // These call all active components. One that starts later receives the focus right before its first update.
    void SetFocus(bool focus);
    void NotifyPause(bool pause);
    void NotifyQuit();

  private:
    friend class Component;
    void Add(Component& component);
    void Remove(Component& component);
    void Start(Component& component);
    void UpdateRunning();
    template <class F>
    void ForEachRunning(F&& call);
    template <class F>
    void ForEachActive(F&& call);

    // Components that are removed while a list is in use leave a null in it.
    std::vector<Component*> pending_, starting_;  // waiting for their first update; receiving it now
    std::vector<Component*> running_;             // sorted by execution order
    std::vector<Component*> added_;               // join `running_` at the next UpdateRunning()
    int activeLoops_ = 0;                         // number of loops over `running_` in progress
    bool hasFocus_ = false;
};

FrameHandlers& TheFrameHandlers();

}  // namespace pond
