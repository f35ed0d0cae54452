// All gardens in a full-screen window, the last one at the top. Shows the progress of the current one; finished ones
// can be visited.
#pragma once
#include "engine/ui/components/resource_task_rect_layout.h"
#include "engine/ui/windows/window_abstract.h"
#include "game/decor/decor_locations_manager.h"
#include "platform/ui/scroll_view.h"

namespace Game::Windows {

// A garden in the list. Its picture is loaded while it is near the visible part.
class DecorLocationView final : public Component,
                                public UI::IResourceTaskRectElement,
                                public IResourceTaskEventsHandler<std::string> {
  public:
    void Setup(const BaseDecorLocation& location, const WindowAbstract& window);
    Button& ActionButton() const { return *btnAction_; }

    const Object& RectTransform() const override { return Host(); }
    const ResourceTaskList& ResourceTasks() const override { return pictures_; }
    void WaitLoading() override { spinner_->SetActive(true); }
    void OnLoadingDone(IResourceTask& picture, const std::string& location) override;
    void OnBeforeUnLoading(IResourceTask& picture, const std::string& location) override;
    static void Describe();

  private:
    struct State {
        bool isLocked = false, isCompleted = false, isCurrent = false, canVisit = false;
        int done = 0, total = 1;
    };
    static State StateOf(const BaseDecorLocation& location);

    Ref<Image> mainImage_;
    Ref<Text> caption_, indexText_, infoText_, progressText_;
    Ref<Object> spinner_, mainImageLockedCover_, infoPanel_, completeIcon_, progressPanel_;
    Ref<Slider> progress_;
    Ref<Button> btnAction_;
    ResourceTaskList pictures_;  // a single one
};

class WinDecorLocations final : public WindowAbstract {
  public:
    void Initialize();
    void OnClose(bool isForced) override;
    static void Describe();

  protected:
    Group* GetCustomBack() override { return customBack_.Get(); }

  private:
    void Visit(int location);

    Ref<ScrollView> scrollView_;
    Ref<UI::ResourceTaskRectLayout> rectLayout_;
    Ref<DecorLocationView> decorLocationPrefab_;
    Ref<Group> customBack_;
    std::shared_ptr<ResourceTaskProcessor> pictures_ = Make<ResourceTaskProcessor>();
};

}  // namespace Game::Windows
