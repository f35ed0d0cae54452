// The music of a screen: plays its pieces in turn, with a pause after each in which only the ambient sound is heard. It
// plays while its object is active; the music of the next screen replaces it.
//
// The pieces may also be assigned to positions `along` a scroll view, the first one at its lower end. They must have
// the same bars: while the player scrolls, the music fades from one to the next and continues at the same bar.
#pragma once
#include "platform/base/task.h"
#include "platform/objects/component.h"
#include "platform/ui/scroll_view.h"

namespace DeduzUrazod::Audio {

class MusicInTurn final : public Component {
  public:
    static void Describe();

  protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { generation_++; }

  private:
    Task<> PlayAll(int generation);
    void PlayAmbience() const;
    void Follow(Vector2 position);

    Ref<ScrollView> along_;
    std::vector<std::string> pieces_;
    std::string ambience_;
    float volume_ = 1;
    float rest_ = 15;  // seconds
    size_t next_ = 0;
    int generation_ = 0;         // incremented to end the running PlayAll()
    int playedGeneration_ = -1;  // the last one in which a piece was started
};

}  // namespace DeduzUrazod::Audio
