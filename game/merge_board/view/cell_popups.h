// Explains at a cell or a button why something isn't possible now. An object shows only one message at a time.
#pragma once
#include <string>
#include <vector>

#include "platform/base/action.h"
#include "platform/objects/object.h"

namespace Game::MergeGames {

class CellPopups final : public Component {
  public:
    // `file` contains the texts: "merge_game".
    void Setup(const char* file) { file_ = file; }
    // Returns false and shows nothing while another message is visible at this object.
    bool TryShow(const Object& object, const std::string& textId);
    void ShowLevelOf(const Object& blocker, int level);          // the one that opens this part of the board
    void Warn(const Object& object, const std::string& textId);  // with a sound and a vibration
    static void Describe();

  private:
    bool IsShownAt(const Object& object) const;
    Action<bool> Begin(const Object& object);  // to be called when the message has gone

    const char* file_ = "";
    std::vector<Ref<const Object>> objects_;  // those with a visible message
};

}  // namespace Game::MergeGames
