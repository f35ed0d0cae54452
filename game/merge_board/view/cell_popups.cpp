#include "game/merge_board/view/cell_popups.h"

#include "game/merge_board/view/board_sounds.h"
#include "platform/base/format.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"
#include "platform/ui/text.h"

namespace Game::MergeGames {

bool CellPopups::TryShow(const Object& object, const std::string& textId, int number) {
    if (std::ranges::find(objects_, &object) != objects_.end()) return false;
    objects_.emplace_back(&object);
    Object& popup = Object::Copy(*popupPrefab_, &Host());
    popup.GetInChildren<Text>()->SetText(Format(Translated(file_, textId), number));
    RebuildLayout(popup);
    Rise(&popup, &object).RunDetached();
    return true;
}

void CellPopups::Warn(const Object& object, const std::string& textId) {
    if (TryShow(object, textId)) PlaySound("warning", 1);
    PlayHaptic(TapticFeedback::Warning);
}

// Keeps the message within the screen, also for cells at its edge.
Task<> CellPopups::Rise(Ref<Object> popup, Ref<const Object> object) {
    constexpr float margin = 20, above = 40, distance = 46;
    const float room = (Host().Size().x - popup->Size().x) / 2 - margin;
    const Vector2 center = Host().ToLocal(object->ToWorld(object->Rectangle().Center()));
    const Vector2 from(std::clamp(center.x, -room, room), center.y + above);
    const Ref<Group> group = popup->Get<Group>();
    Tween rising{.seconds = 1.6f, .target = popup};
    rising.step = [popup, from, group](float t) {
        const float appears = std::min(t * 8, 1.0f), fades = std::clamp(t * 4 - 3, 0.0f, 1.0f);
        popup->SetLocalPosition(from + Vector2(0, distance * Eased(Ease::OutCubic, t)));
        popup->SetScale(Eased(Ease::OutBack, appears));
        group->SetAlpha(appears * (1 - fades));
    };
    co_await animations_.Play(rising);
    std::erase(objects_, object);
    if (popup) Destroy(*popup);
}

void CellPopups::Describe() {
    Class<CellPopups> c("Game.MergeGames.MergeGame.CellPopups");
    c.bases<Component>();
    c.field("popupPrefab", &CellPopups::popupPrefab_).hidden();
}

}  // namespace Game::MergeGames
