/*
 * Shows measured values as text and refreshes them at an interval. SetShown switches the component
 * and its text together, and the shared OnUpdate asks the derived class for a new text through
 * Measure() whenever next_ is reached. FPSCounter also counts every update in between, whereas
 * MemoryCounter reads the current state at each refresh. Each counter stores itself in a global
 * reference when created, which is how scripts find it.
 */
#include "engine/application/device_overlays.h"

#include <fmt/format.h>

#include "platform/app/app.h"
#include "platform/outside/environment.h"
#include "platform/outside/memory_info.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

double Now() { return TheEnvironment().SinceStart().TotalSeconds(); }

Ref<FPSCounter> theFrames;
Ref<MemoryCounter> theMemory;

}  // namespace

void DeviceOverlay::SetShown(bool isShown) {
    isShown_ = isShown;
    SetEnabled(isShown);  // a hidden overlay isn't updated
    text_->Host().SetActive(isShown);
    if (!isShown) return;
    // Makes the first update after showing refresh the text at once, whatever the interval.
    next_ = 0;
    Begin();
}

void DeviceOverlay::OnUpdate() {
    if (Now() < next_) return;
    text_->SetText(Measure());
    // Counted from now and not from the missed time, so delays aren't made up for: with an
    // interval of 1, a refresh due at 11 that happens at 11.3 is followed by one at 12.3.
    next_ = Now() + frequency_;
}

void DeviceOverlay::Describe() {
    Class<DeviceOverlay> c("DeduzUrazod.DeviceOverlay");
    c.bases<Component>();
    c.method("Show", &DeviceOverlay::Show);
    c.method("Hide", &DeviceOverlay::Hide);
    c.property("IsActive", &DeviceOverlay::IsShown);
    c.method("SetFrequency", &DeviceOverlay::SetFrequency);
    c.method("SetColor", &DeviceOverlay::SetColor);
    c.parts<&DeviceOverlay::frequency_, &DeviceOverlay::autoShow_, &DeviceOverlay::text_>();
}

// --- Frames

FPSCounter* FPSCounter::Instance() { return theFrames.Get(); }

void FPSCounter::OnCreated() {
    theFrames = this;
    DeviceOverlay::OnCreated();
}

void FPSCounter::Begin() {
    frames_ = 0;
    since_ = Now();
}

void FPSCounter::OnUpdate() {
    // The current frame is counted first, so that a measurement made in this same update includes
    // it.
    ++frames_;
    DeviceOverlay::OnUpdate();
}

std::string FPSCounter::Measure() {
    const double passed = Now() - since_;
    // For example, 45 frames in 1.5 seconds give 30. With no time passed there is no rate, and the
    // number is left out to avoid a division by zero.
    const std::string text = passed > 0 ? fmt::format("FPS: {}", std::nearbyint(frames_ / passed)) : "FPS: ";
    Begin();
    return text;
}

void FPSCounter::Describe() {
    Class<FPSCounter> c("DeduzUrazod.FPSCounter");
    c.bases<DeviceOverlay>();
    c.staticProperty("Instance", &FPSCounter::Instance);
}

// --- Memory

MemoryCounter* MemoryCounter::Instance() { return theMemory.Get(); }

void MemoryCounter::OnCreated() {
    theMemory = this;
    // Must precede the base call below, which reads autoShow_ to decide whether to show the
    // overlay.
    if (app::TheApp().GetPreferences().GetInt("memory_counter") >= 2) autoShow_ = true;
    DeviceOverlay::OnCreated();
}

// Maps 5 MiB or less to red and 20 MiB or more to green. Halfway, at 12.5 MiB, part is 0.5 and
// both channels are 1, which is yellow; at 16.25 MiB red has dropped to 0.5. An unknown amount
// counts as critical.
Color MemoryCounter::ColorFor(std::optional<int64_t> freeBytes) {
    constexpr double critical = 5 << 20, sufficient = 20 << 20;
    const double part =
        freeBytes ? std::clamp((static_cast<double>(*freeBytes) - critical) / (sufficient - critical), 0.0, 1.0) : 0;
    const auto channel = [](double value) { return static_cast<float>(std::clamp(value, 0.0, 1.0)); };
    return {channel(2 - 2 * part), channel(2 * part), 0, 1};
}

std::string MemoryCounter::Measure() {
    const auto used = MemoryInfo::UsedMemory(), free = MemoryInfo::FreeMemory();
    SetColor(ColorFor(free));
    std::string text = used ? MemoryInfo::GetFormattedStr(*used, "Used: ") : "";
    if (free) text += MemoryInfo::GetFormattedStr(*free, " Free: ");
    return text;
}

void MemoryCounter::Describe() {
    Class<MemoryCounter> c("DeduzUrazod.MemoryCounter");
    c.bases<DeviceOverlay>();
    c.staticProperty("Instance", &MemoryCounter::Instance);
}

}  // namespace DeduzUrazod
