// The loading screens for the startup and for scene changes. Both are part of the first scene.
#pragma once
#include <string>
#include <vector>

#include "engine/core/loading_screens.h"
#include "platform/base/animations.h"
#include "platform/objects/component.h"

namespace pond {
class Canvas;
class Graphic;
class Slider;
class Text;
}  // namespace pond

namespace Game {

class ImageSpinner;

// The common base: the bar, the texts, and the callback at the end.
class LoadingScreenBase : public Component, public UpdateHandler, public ILoadingScreen {
  public:
    using LoadingScreenType = LoadingScreenType;
    LoadingScreenType Type() const override { return type_; }
    bool IsShown() const override { return isShown_; }
    const Action<>& OnHide() const override { return onHide_; }
    void SetOnHide(const Action<>& onHide) override { onHide_ = onHide; }
    void SetCaptionText(const std::string& text) override;
    void SetInfoText(const std::string& text) override;
    void Follow();  // updates the bar; called once per frame
    static void Describe();

  protected:
    virtual float OnBar(float progress) const { return progress; }
    void Begin(LoadingScreenType type);
    void ClearTexts();
    void ShowBar(const Func<float>& getProgress);
    void HideBar();
    void SetBar(float value);
    void End();  // calls the OnHide callback

    void OnCreated() override;
    void OnUpdate() override { Follow(); }

    Ref<Object> lsObject_;
    Ref<Text> lsCaption_, lsInfoText_, lsPercentage_;
    Ref<Slider> lsBar_;
    Func<float> getProgress_;
    LoadingScreenType type_ = LoadingScreenType::None;
    bool isShown_ = false;

  private:
    Action<> onHide_;
};

class LoadingScreen;

// The loading screen of the startup. Each Show() requires a Hide(), and a single bar can cover several stages.
class LoadingScreenInitial final : public LoadingScreenBase {
  public:
    void LoadResources() override {}  // loaded together with it
    void Show(LoadingScreenType type, const Func<float>& getProgress = {}) override;
    void Hide() override;
    void ForceHide() override;
    void SetStagedLoading(int stagesCount, const std::vector<float>& shares) override;

    void CoverEverything();  // including the windows, which are above it until then

    // --- For the application's script, which receives the screen once the game is initialised
    void OnStartChapter();  // hides the screen
    void Destroy();         // replaces it with the regular loading screen
    static void Describe();

  protected:
    float OnBar(float progress) const override;
    void OnSizeChanged() override { ApplyScale(); }

  private:
    void ApplyScale();  // the picture covers screens of any shape

    Ref<ImageSpinner> lsSpinner_;
    Ref<Object> canvasRt_, backRt_;
    Ref<LoadingScreen> regularLoadingScreen_;
    std::vector<float> boundaries_;  // between the stages, from 0 to 1
    int shows_ = 0, stage_ = 0;
};

// The loading screen after the startup. Short waits only darken the screen and show a spinning water lily.
class LoadingScreen final : public LoadingScreenBase {
  public:
    void LoadResources() override {}
    void Show(LoadingScreenType type, const Func<float>& getProgress = {}) override;
    void Hide() override;
    void ForceHide() override { Hide(); }
    void SetStagedLoading(int stagesCount, const std::vector<float>& shares) override;
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void ShowQuick();
    void HideQuick();
    void Fade(Graphic& graphic, float to, float seconds, float delay, Action<bool> onComplete = {});

    Ref<Object> lsFastObject_;
    Ref<Graphic> lsFastBackImage_;
    Ref<ImageSpinner> lsFastSpinner_;
    Animations animations_{*this};
};

}  // namespace Game
