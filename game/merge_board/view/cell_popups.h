// Short messages that rise from an object and fade: why something isn't possible now.
#pragma once
#include <string>
#include <vector>

#include "platform/base/animations.h"
#include "platform/objects/object.h"

namespace Game::MergeGames {

class CellPopups final : public Component {
  public:
    // `file` contains the texts: "merge_game".
    void Setup(const char* file) { file_ = file; }
    // Returns false and shows nothing while another message is visible at this object.
    bool TryShow(const Object& object, const std::string& textId, int number = 0);
    void Warn(const Object& object, const std::string& textId);  // with a sound and a vibration
    static void Describe();

  private:
    Task<> Rise(Ref<Object> popup, Ref<const Object> object);

    Ref<Object> popupPrefab_;
    const char* file_ = "";
    std::vector<Ref<const Object>> objects_;  // those with a visible message
    Animations animations_{*this};
};

}  // namespace Game::MergeGames
