// The window with the daily tasks: what to do, the progress, and a button for each reward that can be claimed. A
// claimed row is wiped away and uncovers one that has a tick in place of the reward.
#pragma once
#include <memory>

#include "engine/ui/windows/window_abstract.h"
#include "game/hud/rewards_panel.h"
#include "game/tasks/daily_tasks.h"
#include "platform/ui/controls.h"

namespace Game::GameTasks {

// A task that isn't completed yet.
class DailyTaskNormalUI : public Component {
  public:
    virtual void Show(const std::shared_ptr<IGameTask>& task, const WindowAbstract& window);
    const std::shared_ptr<IGameTask>& GoalTask() const { return task_; }
    static void Describe();

  protected:
    Ref<UI::RewardsPanel> rewardsPanel_;

  private:
    Ref<Image> taskIcon_;
    Ref<Text> captionText_, progressText_;
    Ref<Slider> progressSlider_;
    std::shared_ptr<IGameTask> task_;
};

// A task whose reward can be claimed.
class DailyTaskReadyUI final : public DailyTaskNormalUI {
  public:
    Button& ClaimButton() const { return *btnClaim_; }
    static void Describe();

  private:
    Ref<Button> btnClaim_;
    Ref<Object> claimButton_;
};

class DailyTaskCompleteUI final : public DailyTaskNormalUI {
  public:
    void Show(const std::shared_ptr<IGameTask>& task, const WindowAbstract& window) override;
    void ShowPrize();  // until it has flown to the counters
    Task<> AnimateReward();
    static void Describe();

  private:
    Ref<Group> canvasGroup_;
    Ref<Image> completeIcon_;
    Animations movements_{*this};
};

// The bonus for completing all tasks.
class DailyTaskBonusUI final : public Component {
  public:
    using Progress = IDailyTasksHandler::Progress;
    void Show(const Reward* reward, Progress progress);
    Task<> MoveTo(Progress progress);
    Task<bool> AnimateReward() { return rewardsPanel_->AnimateCharging(); }
    static void Describe();

  private:
    Ref<UI::RewardsPanel> rewardsPanel_;
    Ref<Text> progressText_;
    Ref<Slider> progressSlider_;
    Animations movements_{*this};
};

class WinDailyTasks final : public WindowAbstract {
  public:
    void Initialize();
    void OnClose(bool isForced) override;
    static void Describe();

  private:
    void ShowTime(TimeSpan remaining);
    void Update();
    template <class T>
    T& AddRow(const Ref<T>& prefab, const std::shared_ptr<IGameTask>& task);
    Task<> Claim(Ref<DailyTaskReadyUI> row);
    Task<> Wipe(Ref<Object> row, Ref<Object> uncovered);

    Ref<Text> timerText_;
    Ref<Object> itemsLayout_;
    Ref<DailyTaskNormalUI> itemTemplateNormal_;
    Ref<DailyTaskReadyUI> itemTemplateReady_;
    Ref<DailyTaskCompleteUI> itemTemplateComplete_;
    Ref<DailyTaskBonusUI> itemBonus_;
    std::shared_ptr<IDailyTasksHandler> today_;
    int claims_ = 0;  // number of claims whose animation is running
};

}  // namespace Game::GameTasks
