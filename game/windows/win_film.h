// Shows a film. Closes when the film ends or the player has seen enough.
#pragma once
#include "engine/scenes/videos/video_player.h"
#include "engine/ui/windows/window_abstract.h"

namespace Game::Windows {

class WinFilm final : public DeduzUrazod::WindowAbstract {
  public:
    void Initialize();
    void OnClose(bool isForced) override;
    static void Describe();

  private:
    Ref<DeduzUrazod::TheoraVideoPlayerUi> film_;
};

}  // namespace Game::Windows
