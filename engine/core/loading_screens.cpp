/*
 * Keeps track of whether a loading screen is shown, swaps the screen in use, and describes the
 * interfaces to scripts. The placeholder counts Show() against Hide() and runs its OnHide action
 * when the count is used up; the provider hides the old screen before it takes a new one.
 */
#include "engine/core/loading_screens.h"

#include "platform/types/describe.h"

namespace DeduzUrazod {

// A nested Show() replaces the type, and Hide() doesn't bring the earlier one back.
void LoadingScreenPlaceholder::Show(LoadingScreenType type, const Func<float>&) {
    isShown_ = true;
    ++showCount_;
    type_ = type;
}

void LoadingScreenPlaceholder::Hide() {
    // After two calls of Show() the first Hide() leaves 1 and returns; the second reaches 0 and
    // hides.
    if (--showCount_ > 0) return;
    isShown_ = false;
    // The action is taken out before it is called, so it runs once, and a new one that it sets
    // through SetOnHide() is kept for the next time.
    std::exchange(onHide_, {})();
}

void LoadingScreenPlaceholder::ForceHide() {
    // With 1 the decrement in Hide() gives 0, however many calls were open.
    showCount_ = 1;
    Hide();
}

void LoadingScreenProvider::SetLoadingScreen(std::shared_ptr<ILoadingScreen> loadingScreen) {
    // Setting the current screen again must not hide it.
    if (loadingScreen == current_) return;
    if (current_->IsShown()) current_->Hide();
    current_ = loadingScreen ? std::move(loadingScreen) : std::make_shared<LoadingScreenPlaceholder>();
}

void ILoadingScreen::Describe() {
    Enumeration<LoadingScreenType> type("DeduzUrazod.LoadingScreenType");
    type.value("None", LoadingScreenType::None);
    type.value("Progress", LoadingScreenType::Progress);
    type.value("Endless", LoadingScreenType::Endless);
    type.value("Quick", LoadingScreenType::Quick);
    Class<ILoadingScreen> screen("DeduzUrazod.ILoadingScreen");
    screen.property("IsShown", &ILoadingScreen::IsShown);
    screen.property("Type", &ILoadingScreen::Type);
    screen.property("OnHide", &ILoadingScreen::OnHide, &ILoadingScreen::SetOnHide);
    screen.method("Show", &ILoadingScreen::Show);
    screen.method("Hide", &ILoadingScreen::Hide);
    screen.method("ForceHide", &ILoadingScreen::ForceHide);
    screen.method("LoadResources", &ILoadingScreen::LoadResources);
    screen.method("SetStagedLoading",
                  +[](ILoadingScreen& self, int stagesCount, const std::optional<std::vector<float>>& shares) {
        self.SetStagedLoading(stagesCount, shares.value_or(std::vector<float>()));
    });
    // An overload with the shares as separate arguments, for up to five stages.
    using Share = std::optional<float>;
    screen.method("SetStagedLoading",
                  +[](ILoadingScreen& self, int stagesCount, float first, Share second, Share third, Share fourth) {
        std::vector<float> shares{first};
        // An absent share is left out, not passed as zero: (3, 0.5, 0.3) gives three stages and
        // the shares {0.5, 0.3}.
        for (const Share& share : {second, third, fourth}) {
            if (share) shares.push_back(*share);
        }
        self.SetStagedLoading(stagesCount, shares);
    });
    screen.method("SetCaptionText", &ILoadingScreen::SetCaptionText).optional();
    screen.method("SetInfoText", &ILoadingScreen::SetInfoText).optional();
    Class<ILoadingScreenProvider> provider("DeduzUrazod.ILoadingScreenProvider");
    provider.property("Current", &ILoadingScreenProvider::Current);
    provider.method("SetLoadingScreen", &ILoadingScreenProvider::SetLoadingScreen).optional();
    Class<LoadingScreenPlaceholder> placeholder("DeduzUrazod.LoadingScreenPlaceholder");
    placeholder.bases<ILoadingScreen>();
    placeholder.constructor<>();
}

}  // namespace DeduzUrazod
