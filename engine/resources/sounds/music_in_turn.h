// The music of a screen: plays its pieces in turn, with a pause after each in which only the ambient sound is heard. It
// plays while its object is active; the music of the next screen replaces it.
#pragma once
#include <cstddef>
#include <string>
#include <vector>

#include "platform/base/task.h"
#include "platform/objects/component.h"

namespace DeduzUrazod::Audio {

class MusicInTurn final : public Component {
  public:
    static void Describe();

  protected:
    void OnEnabled() override;
    void OnDisabled() override { DropTasks(); }

  private:
    Task<> PlayAll();
    void PlayAmbience() const;

    std::vector<std::string> pieces_;
    std::string ambience_;
    float volume_ = 1;
    float rest_ = 15;  // seconds
    size_t next_ = 0;
};

}  // namespace DeduzUrazod::Audio
