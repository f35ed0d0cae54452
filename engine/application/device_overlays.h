// Debug overlays at the bottom of the screen: frame rate and memory use. They belong to the first scene and are shown
// by a script, or by the preference "memory_counter" = 2.
//     FPSCounter.Instance:Show()
#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "platform/objects/component.h"
#include "platform/ui/text.h"

namespace DeduzUrazod {

// The base class of both: updates a text object every `frequency` seconds while it is shown.
class DeviceOverlay : public Component, public UpdateHandler {
  public:
    void Show() { SetShown(true); }
    void Hide() { SetShown(false); }
    bool IsShown() const { return isShown_; }
    void SetFrequency(float seconds) { frequency_ = seconds; }
    void SetColor(Color color) { text_->SetColor(color); }
    static void Describe();

  protected:
    virtual std::string Measure() = 0;
    virtual void Begin() {}  // called when the overlay is shown
    void OnCreated() override { SetShown(autoShow_); }
    void OnUpdate() override;

    bool autoShow_ = false;

  private:
    void SetShown(bool isShown);

    Ref<Text> text_;
    float frequency_ = 1;
    bool isShown_ = false;
    double next_ = 0;  // time of the next update, in seconds since the start
};

class FPSCounter final : public DeviceOverlay {
  public:
    static FPSCounter* Instance();
    static void Describe();

  protected:
    std::string Measure() override;
    void Begin() override;
    void OnCreated() override;
    void OnUpdate() override;

  private:
    int frames_ = 0;
    double since_ = 0;
};

// The text is green while enough memory is free, and turns red as memory runs out.
class MemoryCounter final : public DeviceOverlay {
  public:
    static MemoryCounter* Instance();
    static Color ColorFor(std::optional<int64_t> freeBytes);
    static void Describe();

  protected:
    std::string Measure() override;
    void OnCreated() override;
};

}  // namespace DeduzUrazod
