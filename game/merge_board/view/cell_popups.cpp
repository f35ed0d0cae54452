/*
 * Shows messages at objects and keeps a list of those that have one, so a further request for the
 * same object is dropped until its message has gone. Both kinds of popup check the list first,
 * then give the handler an action from Begin() that takes the object off it again.
 */
#include "game/merge_board/view/cell_popups.h"

#include <algorithm>

#include "engine/core/container.h"
#include "game/merge_board/view/board_sounds.h"
#include "game/merge_board/view/popup_info_handler.h"
#include "platform/base/format.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {

bool CellPopups::IsShownAt(const Object& object) const {
    return std::ranges::find(objects_, &object) != objects_.end();
}

Action<bool> CellPopups::Begin(const Object& object) {
    // Listed before the popup exists. The entry stays until the returned action is called, and
    // until then the object gets no other message.
    objects_.emplace_back(&object);
    return {*this, [this, shownAt = objects_.back()](bool) { std::erase(objects_, shownAt); }};
}

bool CellPopups::TryShow(const Object& object, const std::string& textId) {
    if (IsShownAt(object)) return false;
    const auto popups = Container::Get<UI::IPopupInfoHandler>();
    popups->ShowCellPopup(Translated(file_, textId), object, {}, Begin(object));
    return true;
}

void CellPopups::ShowLevelOf(const Object& blocker, int level) {
    constexpr float belowEdge = -88;
    if (IsShownAt(blocker)) return;
    const auto popups = Container::Get<UI::IPopupInfoHandler>();
    popups->ShowBlockerPopup(Format(Translated(file_, "UNLOCK_BLOCKER_POPUP"), level), blocker, belowEdge,
                             Begin(blocker));
}

void CellPopups::Warn(const Object& object, const std::string& textId) {
    // The sound comes only with a new message, the vibration also when one is already visible.
    if (TryShow(object, textId)) PlaySound("warning", 1);
    PlayHaptic(TapticFeedback::Warning);
}

void CellPopups::Describe() {
    Class<CellPopups> c("Game.MergeGames.MergeGame.CellPopups");
    c.bases<Component>();
}

}  // namespace Game::MergeGames
