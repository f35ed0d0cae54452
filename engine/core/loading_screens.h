// Loading screens cover the whole screen while something is loading. Each Show() needs a matching Hide().
//     const auto screens = Container::Get<ILoadingScreenProvider>();
//     screens->Current()->Show(LoadingScreenType::Progress, [this] { return progress_; });
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "platform/base/action.h"

namespace DeduzUrazod {

enum class LoadingScreenType { None = 0, Progress = 1, Endless = 2, Quick = 3 };

class ILoadingScreen {
  public:
    virtual ~ILoadingScreen() = default;
    virtual LoadingScreenType Type() const = 0;  // of the current Show()
    virtual bool IsShown() const = 0;
    virtual const Action<>& OnHide() const = 0;  // called once, when the screen is hidden
    virtual void SetOnHide(const Action<>& onHide) = 0;
    virtual void LoadResources() = 0;
    virtual void Show(LoadingScreenType type, const Func<float>& getProgress = {}) = 0;  // `getProgress` returns 0 to 1
    virtual void Hide() = 0;
    virtual void ForceHide() = 0;  // regardless of the number of Show() calls
    // Divides the progress into several stages with the given shares.
    virtual void SetStagedLoading(int stagesCount, const std::vector<float>& shares) = 0;
    virtual void SetCaptionText(const std::string& text) = 0;
    virtual void SetInfoText(const std::string& text) = 0;
    static void Describe();
};

// Shows nothing, and only counts the calls.
class LoadingScreenPlaceholder : public ILoadingScreen {
  public:
    LoadingScreenType Type() const override { return type_; }
    bool IsShown() const override { return isShown_; }
    const Action<>& OnHide() const override { return onHide_; }
    void SetOnHide(const Action<>& onHide) override { onHide_ = onHide; }
    void LoadResources() override {}
    void Show(LoadingScreenType type, const Func<float>& getProgress = {}) override;
    void Hide() override;
    void ForceHide() override;
    void SetStagedLoading(int, const std::vector<float>&) override {}
    void SetCaptionText(const std::string&) override {}
    void SetInfoText(const std::string&) override {}

  private:
    int showCount_ = 0;
    LoadingScreenType type_ = LoadingScreenType::None;
    bool isShown_ = false;
    Action<> onHide_;
};

class ILoadingScreenProvider {
  public:
    virtual ~ILoadingScreenProvider() = default;
    virtual std::shared_ptr<ILoadingScreen> Current() const = 0;  // never null
    // Hides the previous screen. Null restores the placeholder.
    virtual void SetLoadingScreen(std::shared_ptr<ILoadingScreen> loadingScreen) = 0;
};

class LoadingScreenProvider final : public ILoadingScreenProvider {
  public:
    std::shared_ptr<ILoadingScreen> Current() const override { return current_; }
    void SetLoadingScreen(std::shared_ptr<ILoadingScreen> loadingScreen) override;

  private:
    std::shared_ptr<ILoadingScreen> current_ = std::make_shared<LoadingScreenPlaceholder>();
};

}  // namespace DeduzUrazod
