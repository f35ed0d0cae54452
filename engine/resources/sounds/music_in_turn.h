// The music of a screen: its pieces take turns, with a rest between them in which only the ambience is heard. It plays
// while its object is active; the next screen's music takes over from it.
//
// Pieces with the same bars may lie `along` a scroll view instead, the first one at its lower end: while the player scrolls,
// the music fades from one to the next and goes on with the same bar.
#pragma once
#include "platform/base/task.h"
#include "platform/objects/component.h"
#include "platform/ui/scroll_view.h"

namespace DeduzUrazod::Audio {

class MusicInTurn final : public Component {
  public:
    // No piece begins as long as this one stands, since it brings its own music.
    static void RestFor(Ref<Owner> film);
    static void Describe();

  protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { turn_++; }

  private:
    Task<> PlayAll(int turn);
    void PlayAmbience() const;
    void Follow(Vector2 position);

    Ref<ScrollView> along_;
    std::vector<std::string> pieces_;
    std::string ambience_;
    float volume_ = 1;
    float rest_ = 15;  // seconds
    size_t next_ = 0;
    int turn_ = 0;        // a former one has ended
    int heardTurn_ = -1;  // in which a piece began
};

}  // namespace DeduzUrazod::Audio
