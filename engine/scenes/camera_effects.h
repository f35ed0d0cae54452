// Effects on everything that a camera shows. They are components of the camera's object, together with one
// CameraEffects that finds them by the name of that object. All are disabled until one is enabled:
//     CameraEffects.GetInstance("mainCamera"):GetEffect("GrayscaleEffect").Enabled = true       -- in a script
//     CameraEffects::GetEffect<GrayscaleEffect>("mainCamera")->SetEnabled(true);                // in C++
#pragma once
#include <string>

#include "platform/ui/camera.h"

namespace DeduzUrazod {

class CameraEffectAbstract : public Component, public CameraImageEffect {
  public:
    virtual bool IsSupport() const { return true; }  // whether this device supports it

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
    // Finds an instance by the name of the camera's object. Logs an error and returns null if there is none.
    static Ref<CameraEffects> GetInstance(const std::string& camName);
    template <class T>
    static T* GetEffect(const std::string& camName) {
        const Ref<CameraEffects> effects = GetInstance(camName);
        return effects ? dynamic_cast<T*>(effects->GetEffect(typeOf<T>).Get()) : nullptr;
    }
    Ref<CameraEffectAbstract> GetEffect(const Type& type) const;
    int ExecutionOrder() const override { return -1; }  // disables effects before their first frame
    static void Describe();

  protected:
    void OnCreated() override;
    void OnDestroyed() override;
};

}  // namespace DeduzUrazod
