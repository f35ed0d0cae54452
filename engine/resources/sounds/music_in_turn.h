// The music of a screen: its pieces take turns, with a rest between them in which only the ambience is heard. It plays
// while its object is active; the next screen's music takes over from it.
#pragma once
#include "platform/base/task.h"
#include "platform/objects/component.h"

namespace DeduzUrazod::Audio {

class MusicInTurn final : public Component {
  public:
    static void Describe();

  protected:
    void OnEnabled() override;
    void OnDisabled() override { turn_++; }

  private:
    Task<> PlayAll(int turn);
    void PlayAmbience() const;

    std::vector<std::string> pieces_;
    std::string ambience_;
    float volume_ = 1;
    float rest_ = 15;  // seconds
    size_t next_ = 0;
    int turn_ = 0;  // a former one has ended
};

}  // namespace DeduzUrazod::Audio
