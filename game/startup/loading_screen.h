// The loading screens of a start and of a change of scenes. Both lie in the first scene.
#pragma once
#include "engine/core/loading_screens.h"
#include "platform/base/animations.h"
#include "platform/objects/component.h"

class Canvas;
class Graphic;
class Slider;
class Text;

namespace Game {

class ImageSpinner;

// The base of the two: the bar, the words, and the end.
class LoadingScreenBase : public Component, public UpdateHandler, public DeduzUrazod::ILoadingScreen {
  public:
    using LoadingScreenType = DeduzUrazod::LoadingScreenType;
    LoadingScreenType Type() const override { return type_; }
    bool IsShown() const override { return isShown_; }
    const Action<>& OnHide() const override { return onHide_; }
    void SetOnHide(const Action<>& onHide) override { onHide_ = onHide; }
    void SetCaptionText(const std::string& text) override;
    void SetInfoText(const std::string& text) override;
    void Follow();  // what is loaded, once a frame
    static void Describe();

  protected:
    virtual float OnBar(float progress) const { return progress; }
    void Begin(LoadingScreenType type);
    void ShowBar(const Func<float>& getProgress);
    void HideBar();
    void SetBar(float value);
    void End();  // tells whoever waits for it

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

// Of the start. Each Show() wants its Hide(), and one progress may go through several stages.
class LoadingScreenInitial final : public LoadingScreenBase {
  public:
    void LoadResources() override {}  // its pictures come with it
    void Show(LoadingScreenType type, const Func<float>& getProgress = {}) override;
    void Hide() override;
    void ForceHide() override;
    void SetStagedLoading(int stagesCount, const std::vector<float>& shares) override;

    void CoverEverything();  // also the windows, which lie above it until then

    // --- For the application's script, which gets it when the game is there
    void OnStartChapter();  // hides it
    void Destroy();         // hands over to the other one
    static void Describe();

  protected:
    float OnBar(float progress) const override;
    void OnSizeChanged() override { ApplyScale(); }

  private:
    void ApplyScale();  // the picture covers screens of every shape
    void SetVisibleSpinner(bool isVisible);
    void ShowSpinner();  // for a wait whose end nobody knows

    Ref<ImageSpinner> lsSpinner_;
    Ref<Object> canvasRt_, backRt_;
    Ref<LoadingScreen> regularLoadingScreen_;
    std::vector<float> boundaries_;  // between the stages
    int shows_ = 0, stage_ = 0;
};

// Of the rest of the run: for a short wait the screen only darkens, and a water lily turns.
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
    void Fade(Graphic& graphic, float to, float seconds, float delay, Action<bool> done = {});

    Ref<Object> lsFastObject_;
    Ref<Graphic> lsFastBackImage_;
    Ref<ImageSpinner> lsFastSpinner_;
    Animations animations_{*this};
};

}  // namespace Game
