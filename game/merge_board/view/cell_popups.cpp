#include "game/merge_board/view/cell_popups.h"

#include "platform/types/describe.h"
#include "platform/ui/canvas.h"
#include "platform/ui/text.h"

namespace Game::MergeGames {

bool CellPopups::TryShow(const Object& place, const std::string& text) {
    if (std::ranges::find(places_, &place) != places_.end()) return false;
    places_.emplace_back(&place);
    Object& popup = Object::Copy(*popupPrefab_, &Host());
    popup.GetInChildren<Text>()->SetText(text);
    RebuildLayout(popup);
    Rise(&popup, &place).RunDetached();
    return true;
}

// Keeps the message within the screen, also for cells at its edge.
Task<> CellPopups::Rise(Ref<Object> popup, Ref<const Object> place) {
    constexpr float margin = 20, above = 40, way = 46;
    const float room = (Host().Size().x - popup->Size().x) / 2 - margin;
    const Vector2 center = Host().ToLocal(place->ToWorld(place->Rectangle().Center()));
    const Vector2 from(std::clamp(center.x, -room, room), center.y + above);
    const Ref<Group> group = popup->Get<Group>();
    Tween rising{.seconds = 1.6f, .target = popup};
    rising.step = [popup, from, group](float t) {
        const float appears = std::min(t * 8, 1.0f), fades = std::clamp(t * 4 - 3, 0.0f, 1.0f);
        popup->SetLocalPosition(from + Vector2(0, way * Eased(Ease::OutCubic, t)));
        popup->SetScale(Eased(Ease::OutBack, appears));
        group->SetAlpha(appears * (1 - fades));
    };
    co_await animations_.Play(rising);
    std::erase(places_, place);
    if (popup) Destroy(*popup);
}

void CellPopups::Describe() {
    Class<CellPopups> c("Game.MergeGames.MergeGame.CellPopups");
    c.bases<Component>();
    c.field("popupPrefab", &CellPopups::popupPrefab_).hidden();
}

}  // namespace Game::MergeGames
