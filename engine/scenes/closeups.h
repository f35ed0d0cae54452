// A close-up is a second scene over the current one, shown by its own camera inside a frame. Here are the two kinds of
// frame, and a button that returns to the previous scene.
#pragma once
#include "platform/ui/camera.h"
#include "platform/ui/controls.h"

namespace DeduzUrazod {

class ICloseupHandler {
  public:
    virtual ~ICloseupHandler() = default;
    virtual void SetActive(bool isActive) = 0;
    // `middle` is the centre of the scene to show, `size` its size.
    virtual void SetRect(Camera& camera, Vector2 middle, Vector2 size) = 0;

    Action<> OnClickClose;
};

// "default": a frame with two buttons that close it. `blockerCollider` blocks touches on the scene below.
class FrameCloseupHandler final : public Component, public ICloseupHandler {
  public:
    void SetActive(bool isActive) override { Host().SetActive(isActive); }
    void SetRect(Camera& camera, Vector2 middle, Vector2 size) override;
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void OnClickCloseHandler();

    Ref<Object> blockerCollider_, frame_;
    Ref<Button> backCloseButton_, closeButton_;
};

// "full_screen": has no buttons. The close-up itself must contain one.
class FullScreenCloseupHandler final : public Component, public ICloseupHandler {
  public:
    void SetActive(bool isActive) override { Host().SetActive(isActive); }
    void SetRect(Camera& camera, Vector2 middle, Vector2 size) override;
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    Ref<Object> blockerCollider_;
};

class BackButtonHandler final : public Component {
  public:
    static void Describe();

  protected:
    void OnCreated() override;
};

}  // namespace DeduzUrazod
