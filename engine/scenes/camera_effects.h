// Effects on all that a camera shows. They stand beside it, with one CameraEffects that finds them by the camera's name, and
// are off until somebody switches one on:
//     CameraEffects.GetInstance("mainCamera"):GetEffect("GrayscaleEffect").Enabled = true       -- in a script
//     CameraEffects::GetEffect<GrayscaleEffect>("mainCamera")->SetEnabled(true);                // in C++
#pragma once
#include "platform/ui/camera.h"

namespace DeduzUrazod {

class CameraEffectAbstract : public Component, public CameraImageEffect {
  public:
    virtual bool IsSupport() const { return true; }  // by this device

  protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

class GrayscaleEffect final : public CameraEffectAbstract {
  public:
    void Change(gfx::Material& material) const override;
};

class CameraEffects final : public Component {
  public:
    // By the name of the camera's object. Null with an error line when there is none.
    static Ref<CameraEffects> GetInstance(const std::string& camName);
    template <class T>
    static T* GetEffect(const std::string& camName) {
        const Ref<CameraEffects> effects = GetInstance(camName);
        return effects ? dynamic_cast<T*>(effects->GetEffect(typeOf<T>).Get()) : nullptr;
    }
    Ref<CameraEffectAbstract> GetEffect(const Type& type) const;
    int ExecutionOrder() const override { return -1; }  // they don't shine up before it switches them off
    static void Describe();

  protected:
    void OnCreated() override;
    void OnDestroyed() override;
};

}  // namespace DeduzUrazod
