/*
 * Keeps waiting windows in order and hands out the first that suits a scene. Push() sorts a window
 * in by the priority set for its name at that moment. TakeFor() searches from the front and
 * remembers a scene without a match until the next Push().
 */
#include "engine/ui/windows/pending_windows.h"

#include <algorithm>

#include "platform/base/log.h"

namespace DeduzUrazod {

bool PendingWindow::MayOpenIn(const std::string& scene) const {
    // If `onlyIn` is set, `notIn` is ignored, and an empty `onlyIn` allows no scene.
    return onlyIn ? std::ranges::count(*onlyIn, scene) > 0 : std::ranges::count(notIn, scene) == 0;
}

void PendingWindows::Push(PendingWindow window) {
    const auto priority = priorities_.find(window.name);
    window.priority = priority == priorities_.end() ? 0 : priority->second;
    // The strict comparison keeps equals in order of arrival: a new 3 in 5, 3, 0 goes before the
    // 0.
    const auto it = std::ranges::find_if(list_, [&](const auto& other) { return other.priority < window.priority; });
    LogInfo("Window '{}' added to the queue", window.name);
    list_.insert(it, std::move(window));
    // The new window may suit the scene that had none. Remove() needn't do this, since it can't
    // create a match.
    failedScene_.reset();
}

bool PendingWindows::Has(const std::string& name) const {
    return std::ranges::count(list_, name, &PendingWindow::name) > 0;
}

bool PendingWindows::Remove(const std::string& name) {
    return std::erase_if(list_, [&](const PendingWindow& window) { return window.name == name; }) > 0;
}

bool PendingWindows::IsAnyFor(const std::string& scene) const {
    return std::ranges::any_of(list_, [&](const PendingWindow& window) { return window.MayOpenIn(scene); });
}

std::optional<PendingWindow> PendingWindows::TakeFor(const std::string& scene) {
    if (failedScene_ == scene) return {};
    const auto found = std::ranges::find_if(list_, [&](const auto& window) { return window.MayOpenIn(scene); });
    if (found == list_.end()) {
        failedScene_ = scene;
        return std::nullopt;
    }
    PendingWindow taken = std::move(*found);
    list_.erase(found);
    LogInfo("Window '{}' is dequeued", taken.name);
    return taken;
}

}  // namespace DeduzUrazod
