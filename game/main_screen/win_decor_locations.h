// All gardens in a full-screen window, the last one at the top. Shows the progress of the current one; finished ones
// can be visited.
#pragma once
#include "engine/ui/windows/window_abstract.h"
#include "game/decor/decor_locations_manager.h"
#include "platform/ui/scroll_view.h"

namespace Game::Windows {

class DecorLocationView final : public Component {
  public:
    void Setup(const BaseDecorLocation& location, const DeduzUrazod::WindowAbstract& window);
    Button& ActionButton() const { return *btnAction_; }
    static void Describe();

  private:
    struct State {
        bool isLocked = false, isCompleted = false, isCurrent = false, canVisit = false;
        int done = 0, total = 1;
    };
    static State StateOf(const BaseDecorLocation& location);

    Ref<Image> mainImage_;
    Ref<Text> caption_, indexText_, infoText_, progressText_;
    Ref<Object> mainImageLockedCover_, infoPanel_, completeIcon_, progressPanel_;
    Ref<Slider> progress_;
    Ref<Button> btnAction_;
};

class WinDecorLocations final : public DeduzUrazod::WindowAbstract {
  public:
    void Initialize();
    static void Describe();

  protected:
    Group* GetCustomBack() override { return customBack_.Get(); }

  private:
    void Visit(int location);

    Ref<ScrollView> scrollView_;
    Ref<DecorLocationView> decorLocationPrefab_;
    Ref<Group> customBack_;
};

}  // namespace Game::Windows
