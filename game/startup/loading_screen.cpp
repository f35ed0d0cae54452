/*
 * Implements two loading screens on a common base that manages the texts, the bar and the callback
 * at the end. While a screen is shown, Follow() polls the progress function once per frame and
 * passes the value through OnBar() to SetBar(). LoadingScreenInitial counts its shows and can
 * spread one bar over several stages, whereas LoadingScreen keeps no count and fades an overlay in
 * and out for short waits. Both finish through End(), which resets the type and runs the callback.
 */
#include "game/startup/loading_screen.h"

#include "engine/core/container.h"
#include "engine/texts/locale_manager.h"
#include "game/hud/image_spinner.h"
#include "platform/base/format.h"
#include "platform/base/log.h"
#include "platform/objects/object.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls.h"
#include "platform/ui/graphic.h"
#include "platform/ui/text.h"

namespace Game {
namespace {

// An empty text deactivates the label's object, and a label that isn't assigned is ignored.
void SetOrHide(Ref<Text>& label, const std::string& text) {
    if (!label) return;
    label->Host().SetActive(!text.empty());
    if (!text.empty()) label->SetText(text);
}

}  // namespace

// --- Common base

void LoadingScreenBase::OnCreated() {
    lsObject_->SetActive(false);
    // The slider only displays progress, so the player must not be able to drag it.
    if (lsBar_) lsBar_->SetInteractable(false);
}

void LoadingScreenBase::SetCaptionText(const std::string& text) { SetOrHide(lsCaption_, text); }
void LoadingScreenBase::SetInfoText(const std::string& text) { SetOrHide(lsInfoText_, text); }

void LoadingScreenBase::Begin(LoadingScreenType type) {
    type_ = type;
    isShown_ = true;
    lsObject_->SetActive(true);
}

void LoadingScreenBase::ClearTexts() {
    SetCaptionText({});
    SetInfoText({});
}

// Without a function the bar is still shown, but Follow() leaves it at its last value.
void LoadingScreenBase::ShowBar(const Func<float>& getProgress) {
    lsBar_->Host().SetActive(true);
    getProgress_ = getProgress;
    if (!getProgress) LogWarning("LoadingScreen: Please specify getProgress function.");
}

void LoadingScreenBase::HideBar() { lsBar_->Host().SetActive(false); }

// The percentage is cut off, not rounded: 0.996 is shown as 99, so 100 doesn't appear too early.
// Before the locale manager exists, the bar moves without its text being updated.
void LoadingScreenBase::SetBar(float value) {
    lsBar_->SetValue(value);
    const LocaleManager* texts = LocaleManager::Instance();
    if (!texts) return;
    const std::string form = LocaleManager::Instance()->GetString("loading_screen", "PERCENT");
    lsPercentage_->SetText(Format(form, static_cast<int>(lsBar_->Value() * 100)));
}

void LoadingScreenBase::Follow() {
    if (isShown_ && getProgress_) SetBar(OnBar(getProgress_()));
}

// The type is reset and the callback taken out of onHide_ before it runs, so it can show the
// screen again or set a new callback without losing either. An exception is logged and doesn't
// reach the caller of Hide().
void LoadingScreenBase::End() {
    type_ = LoadingScreenType::None;
    try {
        std::exchange(onHide_, {})();
    } catch (...) {
        LogCurrentException("LoadingScreen.OnHide");
    }
}

void LoadingScreenBase::Describe() {
    Class<LoadingScreenBase> c("Game.LoadingScreenBase");
    c.bases<Component, ILoadingScreen>();
    c.parts<&LoadingScreenBase::lsObject_, &LoadingScreenBase::lsCaption_, &LoadingScreenBase::lsInfoText_,
            &LoadingScreenBase::lsPercentage_, &LoadingScreenBase::lsBar_>();
}

// --- Startup

void LoadingScreenInitial::ApplyScale() {
    if (!canvasRt_ || !backRt_) return;
    const Vector2 canvas = canvasRt_->Size(), back = backRt_->Size();
    // The larger ratio fills both dimensions. A 1200 x 1600 picture on a 1080 x 2400 canvas has
    // the ratios 0.9 and 1.5, and is scaled by 1.5 to 1800 x 2400. With a pivot height of 0.7, it
    // is then placed at 0.2 * 2400 = 480.
    backRt_->SetScale(std::max(canvas.x / back.x, canvas.y / back.y));
    // However much of the picture is cut off, the point at its pivot has the same relative height on the screen as in
    // the picture.
    backRt_->SetAnchoredPosition({0, (backRt_->GetPlacement().pivot.y - 0.5f) * canvas.y});
}

void LoadingScreenInitial::Show(LoadingScreenType type, const Func<float>& getProgress) {
    // Counted before the type is looked at, so that a Hide() is due even after None or Quick.
    ++shows_;
    if (type == LoadingScreenType::None) return;
    if (type == LoadingScreenType::Quick) {
        type_ = type;
        isShown_ = true;  // so that Hide() ends it as usual
        return LogError("LoadingScreen: Not supported view type Quick");
    }
    Begin(type);
    ApplyScale();
    const bool isEndless = type == LoadingScreenType::Endless;
    // From the second stage on, the texts and the bar are kept, so that the bar continues where it
    // was. An endless wait in between clears the texts but doesn't use up a stage.
    const bool isNextStage = !isEndless && !boundaries_.empty() && stage_ > 0;
    lsSpinner_->Host().SetActive(isEndless);
    if (!isNextStage) ClearTexts();
    if (isEndless) return HideBar();
    if (!isNextStage) SetBar(0);
    if (!boundaries_.empty()) ++stage_;
    ShowBar(getProgress);
}

// Stage k of n fills the bar between the boundaries k - 1 and k.
float LoadingScreenInitial::OnBar(float progress) const {
    if (boundaries_.empty()) return progress;
    // With boundaries 0.2 and 0.6, the second Show() makes stage_ 2 and stage 1, so a progress of
    // 0.5 gives 0.4. Clamping keeps surplus stages within the last section.
    const int last = static_cast<int>(boundaries_.size()), stage = std::clamp(stage_ - 1, 0, last);
    const float low = stage > 0 ? boundaries_[stage - 1] : 0, high = stage < last ? boundaries_[stage] : 1;
    return Lerp(low, high, progress);
}

// The shares are positions on the bar, not lengths, so n stages need n - 1 of them. Four stages
// without shares get 0.25, 0.5 and 0.75. Wrong arguments leave the current stages as they were.
void LoadingScreenInitial::SetStagedLoading(int stagesCount, const std::vector<float>& shares) {
    const bool isEven = shares.empty();
    if (stagesCount < 2 || (!isEven && shares.size() != static_cast<size_t>(stagesCount) - 1))
        return LogError("LoadingScreenInitial: Wrong arguments for SetStagedLoading() method!");
    stage_ = 0;
    boundaries_ = shares;
    for (int i = 1; isEven && i < stagesCount; ++i)
        boundaries_.push_back(1 / static_cast<float>(stagesCount) * static_cast<float>(i));
}

void LoadingScreenInitial::Hide() {
    if (shows_ == 0) return LogError("LoadingScreenInitial: 'Hide' without 'Show'!");
    // Dropped even if the screen stays visible, since the function may refer to work that has just
    // ended.
    getProgress_ = {};
    if (--shows_ > 0 || type_ == LoadingScreenType::None) return;
    isShown_ = false;
    lsObject_->SetActive(false);
    lsSpinner_->Host().SetActive(false);
    boundaries_.clear();
    // Comes last, so that the callback finds the screen fully reset and can show it again.
    End();
}

void LoadingScreenInitial::ForceHide() {
    // Makes Hide() treat this as the last open show, whatever the count was.
    shows_ = 1;
    Hide();
}

void LoadingScreenInitial::CoverEverything() {
    constexpr int order = 30000;
    Host().Get<Canvas>()->SetSorting(0, order);
}

void LoadingScreenInitial::OnStartChapter() {
    if (shows_ != 1) LogError("LoadingScreenInitial: _showCounter = {}", shows_);
    ForceHide();
}

// The provider gets the regular screen before this one is destroyed, so that it doesn't hand out a
// screen that is gone.
void LoadingScreenInitial::Destroy() {
    regularLoadingScreen_->LoadResources();
    Container::Get<ILoadingScreenProvider>()->SetLoadingScreen(
        std::shared_ptr<ILoadingScreen>(regularLoadingScreen_->shared_from_this(), regularLoadingScreen_.Get()));
    pond::Destroy(Host());
}

void LoadingScreenInitial::Describe() {
    Class<LoadingScreenInitial> c("Game.LoadingScreenInitial");
    c.bases<LoadingScreenBase>();
    c.parts<&LoadingScreenInitial::lsSpinner_, &LoadingScreenInitial::canvasRt_, &LoadingScreenInitial::backRt_,
            &LoadingScreenInitial::regularLoadingScreen_>();
    c.method("SetVisibleSpinner",
             +[](LoadingScreenInitial& screen, bool isVisible) { screen.lsSpinner_->Host().SetActive(isVisible); });
    c.method("OnStartChapter", &LoadingScreenInitial::OnStartChapter);
    c.method("Destroy", &LoadingScreenInitial::Destroy);
}

// --- After the startup

void LoadingScreen::OnCreated() {
    LoadingScreenBase::OnCreated();
    lsFastObject_->SetActive(false);
}

void LoadingScreen::Show(LoadingScreenType type, const Func<float>& getProgress) {
    if (type == LoadingScreenType::None) return;
    Begin(type);
    ClearTexts();
    // Endless waits also use the overlay here, since just Progress has a bar.
    if (type != LoadingScreenType::Progress) {
        HideBar();
        return ShowQuick();
    }
    HideQuick();
    SetBar(0);
    ShowBar(getProgress);
}

void LoadingScreen::Hide() {
    if (type_ == LoadingScreenType::None) return;
    isShown_ = false;
    lsObject_->SetActive(false);
    // Needs the type that was shown, which End() resets.
    if (type_ != LoadingScreenType::Progress) HideQuick();
    End();
}

void LoadingScreen::Fade(Graphic& graphic, float to, float seconds, float delay, Action<bool> onComplete) {
    // Starting from the current alpha avoids a jump when a fade is replaced halfway.
    const float from = graphic.GetColor().a;
    animations_.Register({.seconds = seconds,
                          .delay = delay,
                          .target = &graphic,
                          .step = {graphic, [&graphic, from, to](float t) { graphic.SetAlpha(Lerp(from, to, t)); }}},
                         std::move(onComplete));
}

void LoadingScreen::ShowQuick() {
    // A fade-out still running from HideQuick() would otherwise work against the new fades.
    animations_.CancelAll();
    Graphic& spinner = *lsFastSpinner_->Host().Get<Graphic>();
    lsFastObject_->SetActive(true);
    lsFastSpinner_->Host().SetActive(true);
    lsFastBackImage_->SetAlpha(0);
    spinner.SetAlpha(0);
    Fade(*lsFastBackImage_, 0.7f, 1.5f, 0.1f);
    Fade(spinner, 1, 0.3f, 0);
}

void LoadingScreen::HideQuick() {
    animations_.CancelAll();
    lsFastSpinner_->Host().SetActive(false);
    if (!lsFastObject_->IsActive()) return;
    Fade(*lsFastBackImage_, 0, 0.2f, 0, {*this, [this](bool isForced) {
        // A cancelled fade leaves the object active, so that it can't switch off an overlay that
        // ShowQuick() is just showing again.
        if (!isForced) lsFastObject_->SetActive(false);
    }});
}

void LoadingScreen::SetStagedLoading(int, const std::vector<float>&) {
    LogError("LoadingScreen: Method 'SetStagedLoading' is not supported!");
}

void LoadingScreen::Describe() {
    Class<LoadingScreen> c("Game.LoadingScreen");
    c.bases<LoadingScreenBase>();
    c.parts<&LoadingScreen::lsFastObject_, &LoadingScreen::lsFastBackImage_, &LoadingScreen::lsFastSpinner_>();
}

}  // namespace Game
