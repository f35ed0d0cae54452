// The daily tasks on the ribbon: how many are completed, and how long the day lasts. Golden while a reward can be
// claimed.
#pragma once
#include <memory>
#include <string>

#include "game/orders/ribbon_items.h"
#include "platform/base/time.h"

namespace Game::GameTasks {

class IDailyTasksHandler;

class PanelButton final : public Component, public MergeGames::SpecialTaskBoardItem {
  public:
    static void Describe();

  protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

  private:
    void Update();
    void ShowTime(TimeSpan remaining);

    Ref<Image> backImage_;
    Ref<Text> timerText_, progressText_;
    Ref<Slider> progressSlider_;
    Ref<Object> progressPanel_, progressPanelCompleted_;
    std::shared_ptr<IDailyTasksHandler> today_;
    std::string normalBack_;
};

}  // namespace Game::GameTasks
