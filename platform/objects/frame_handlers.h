// The handlers of components that the frame loop calls, one function a phase, each in the order of execution.
#pragma once
#include "platform/objects/component.h"

class FrameHandlers {
  public:
    // First updates of all components that have become active, also of those that become so meanwhile.
    void RunFirstUpdates();
    void RunEarlyUpdates();  // with an order of execution below 0: before the widgets hear of the pointer
    void RunUpdates();       // the others
    void RunLateUpdates();

    // Told to every active component. Who comes later is told the focus before its first update.
    void SetFocus(bool focus);
    void TellPause(bool pause);
    void TellQuit();

  private:
    friend class Component;
    void Add(Component& component);
    void Remove(Component& component);
    void Start(Component& component);
    void Settle();
    template <class F>
    void ForEachRunning(F&& tell);
    template <class F>
    void ForEachActive(F&& tell);

    // A handler that goes meanwhile leaves an empty place.
    std::vector<Component*> pending_, starting_;  // before their first update; having it now
    std::vector<Component*> running_;             // sorted by order of execution
    std::vector<Component*> added_;               // will be in `running_` from the next frame on
    int walking_ = 0;                             // so many are going through `running_`
    bool hasFocus_ = false;
};

FrameHandlers& TheFrameHandlers();
