// Components give an object its looks and behaviour. A class derives from Component and overrides the handlers that it
// needs.
//
// One life: constructed; fields set from the template; OnCreated once, whether the object is switched on or not;
// OnEnabled and OnDisabled as it becomes active and stops being so; OnFirstUpdate in the first frame after that;
// OnDestroyed always, even if it was never created. While a scene loads, its components are asked for things before
// OnCreated: find neighbours when they are needed, not in the constructor. A component of a template is never created,
// but answers calls.
//
// Handlers run inside the call that switches, copies or destroys, and may do all of that themselves. What a handler
// throws is logged and ends only that handler.
#pragma once
#include "platform/base/owner.h"

class Object;
struct Type;

// Updates come in every frame. A component that wants them derives from this too; all others cost nothing then.
struct UpdateHandler {
    virtual ~UpdateHandler() = default;
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}  // when animations and tasks have moved on
};

class Component : public Owner {
  public:
    Object& Host() const { return *host_; }
    const Type& GetType() const { return *type_; }

    bool IsEnabled() const { return enabled_; }  // its own switch
    void SetEnabled(bool enabled);
    bool IsActive() const { return active_; }  // between OnEnabled and OnDisabled
    bool IsCreated() const { return created_; }
    bool IsVisual() const { return isVisual_; }  // a Visual: takes part in drawing

    // Components with a smaller number are created and updated first.
    virtual int ExecutionOrder() const { return 0; }
    std::string ToString() const override;

  protected:
    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    virtual void OnDisabled() {}
    virtual void OnFirstUpdate() {}
    virtual void OnFocus(bool) {}  // also told before the first update
    virtual void OnPause(bool) {}
    virtual void OnQuit() {}
    // The last moment in which everything still stands, also for one that was never created. Call the base's.
    void OnEnding() override;
    virtual void OnDestroyed() {}
    virtual void OnSizeChanged() {}      // of the object's rectangle
    virtual void OnChildrenChanged() {}  // the object's children came, went, changed places or were switched

    bool isVisual_ = false;

  private:
    friend class Object;
    friend class FrameHandlers;
    void OnLeave() final;
    void OnEnded() final;
    void Create();
    void FollowActivity();
    // Call one handler; a failure is logged.
    void Tell(void (Component::*handler)(), const char* name);
    void Tell(void (Component::*handler)(bool), bool value, const char* name);

    std::shared_ptr<Object> host_;  // shared, since a component that is a service may be freed later than its object
    const Type* type_ = nullptr;
    std::shared_ptr<Owner> self_;  // until it has ended
    bool enabled_ = true;
    bool created_ = false;
    bool active_ = false;
    bool started_ = false;              // had its first update
    bool listed_ = false;               // among those that are updated, or wait for their first update
    UpdateHandler* updates_ = nullptr;  // itself, if it is one; known from its first update on
};
