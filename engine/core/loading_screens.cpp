#include "engine/core/loading_screens.h"

namespace DeduzUrazod {

void LoadingScreenPlaceholder::Show(LoadingScreenType type, const Func<float>&) {
    isShown_ = true;
    ++showCount_;
    type_ = type;
}

void LoadingScreenPlaceholder::Hide() {
    if (--showCount_ > 0) return;
    isShown_ = false;
    std::exchange(onHide_, {})();
}

void LoadingScreenPlaceholder::ForceHide() {
    showCount_ = 1;
    Hide();
}

void LoadingScreenProvider::SetLoadingScreen(std::shared_ptr<ILoadingScreen> loadingScreen) {
    if (loadingScreen == current_) return;
    if (current_->IsShown()) current_->Hide();
    current_ = loadingScreen ? std::move(loadingScreen) : std::make_shared<LoadingScreenPlaceholder>();
}

}  // namespace DeduzUrazod
