// Short messages that rise from an object and fade: why something isn't possible now.
#pragma once
#include "platform/base/animations.h"
#include "platform/objects/object.h"

namespace Game::MergeGames {

class CellPopups final : public Component {
  public:
    // Returns false and shows nothing while another message is visible at this object.
    bool TryShow(const Object& place, const std::string& text);
    static void Describe();

  private:
    Task<> Rise(Ref<Object> popup, Ref<const Object> place);

    Ref<Object> popupPrefab_;
    std::vector<Ref<const Object>> places_;  // objects with a visible message
    Animations animations_{*this};
};

}  // namespace Game::MergeGames
