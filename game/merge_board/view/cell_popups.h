// Short messages that rise over a place and fade: why something can't be done now.
#pragma once
#include "platform/base/animations.h"
#include "platform/objects/object.h"

namespace Game::MergeGames {

class CellPopups final : public Component {
  public:
    // False while one still stands over this place; then no other comes.
    bool TryShow(const Object& place, const std::string& text);
    static void Describe();

  private:
    Task<> Rise(Ref<Object> popup, Ref<const Object> place);

    Ref<Object> popupPrefab_;
    std::vector<Ref<const Object>> places_;  // that have a message
    Animations animations_{*this};
};

}  // namespace Game::MergeGames
