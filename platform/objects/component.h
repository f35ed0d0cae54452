// Components give an object looks and behaviour. A class derives from Component and overrides the handlers it needs.
//
// Life cycle: the constructor runs; the fields are set from the template; OnCreated is called once, whether the object
// is active or not; OnEnabled and OnDisabled follow its activity; OnFirstUpdate comes in the first active frame;
// OnDestroyed always comes, even without OnCreated. While a scene loads, a component may be called by others before its
// OnCreated, so look up neighbours when they are needed, not in the constructor. Components of a template never receive
// OnCreated, but can be called.
//
// Handlers run inside the call that activates, copies or destroys an object, and may do the same to any object. An
// exception is logged and ends only the handler that threw it.
#pragma once
#include <memory>
#include <string>

#include "platform/base/owner.h"

namespace pond {

class Object;
struct Type;

// Receives updates in every frame. Components that need them derive from this too; for the others they cost nothing.
struct UpdateHandler {
    virtual ~UpdateHandler() = default;
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}  // after this frame's tweens and tasks
};

class Component : public Owner {
  public:
    Object& Host() const { return *host_; }
    const Type& GetType() const { return *type_; }

    bool IsEnabled() const { return enabled_; }  // its own flag, whatever the object's state
    void SetEnabled(bool enabled);
    bool IsActive() const { return active_; }  // between OnEnabled and OnDisabled
    bool IsCreated() const { return created_; }
    bool IsVisual() const { return isVisual_; }  // derives from Visual, so it is drawn

    // Components with a smaller number are created and updated first.
    virtual int ExecutionOrder() const { return 0; }
    std::string ToString() const override;

  protected:
    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    virtual void OnDisabled() {}
    virtual void OnFirstUpdate() {}
    virtual void OnFocus(bool) {}  // also called before OnFirstUpdate
    virtual void OnPause(bool) {}
    virtual void OnQuit() {}
    // The last chance to use other objects; called even without OnCreated. Overrides must call the base class.
    void OnEnding() override;
    virtual void OnDestroyed() {}
    virtual void OnSizeChanged() {}      // the object's rectangle was resized
    virtual void OnChildrenChanged() {}  // a child was added, removed, reordered, or switched on or off

    bool isVisual_ = false;

  private:
    friend class Object;
    friend class FrameHandlers;
    void OnLeave() final;
    void OnEnded() final;
    void Create();
    void FollowActivity();
    // Calls a handler and logs any exception.
    void CallHandler(void (Component::*handler)(), const char* name);
    void CallHandler(void (Component::*handler)(bool), bool value, const char* name);

    std::shared_ptr<Object> host_;  // shared, since a component that is a service may be freed after its object
    const Type* type_ = nullptr;
    std::shared_ptr<Owner> self_;  // owning reference to itself until OnEnded()
    bool enabled_ = true;
    bool created_ = false;
    bool active_ = false;
    bool started_ = false;              // OnFirstUpdate was called
    bool listed_ = false;               // in one of the lists of FrameHandlers
    UpdateHandler* updates_ = nullptr;  // this component as an UpdateHandler, or null; set by the first update
};

}  // namespace pond
