// A close-up is a second scene over the current one, seen through a camera of its own inside a frame. These are the two
// frames, and a button that leads back to where the player came from.
#pragma once
#include "platform/ui/camera.h"
#include "platform/ui/controls.h"

namespace DeduzUrazod {

class ICloseupHandler {
  public:
    virtual ~ICloseupHandler() = default;
    virtual void SetActive(bool isActive) = 0;
    // The middle of the scene, and its size.
    virtual void SetRect(Camera& camera, Vector2 middle, Vector2 size) = 0;

    Action<> OnClickClose;
};

// "default": a frame with two buttons that close it. `blockerCollider` keeps fingers from the scene below.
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

// "full_screen": closed by the back key only.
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
