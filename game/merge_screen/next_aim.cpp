#include "game/merge_screen/next_aim.h"

#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {
namespace {

bool IsGrown(const IMergeGameResourceManager& resources, const std::string& key) {
    return resources.PropsStorage()->CheckItemProperties(key, ItemProperties::Found);
}

// Whoever has grown the third of a chain knows how it goes.
bool KnowsRule(const Board& board, const IMergeGameResourceManager& resources) {
    return std::ranges::any_of(board.Settings().ChainsInfo, [&](const auto& entry) {
        return entry.second->Type == ChainType::Item && IsGrown(resources, DataMapper::ToKey(entry.first, 3));
    });
}

// The highest free item whose next one the player has never had. Among equal ones the present aim stays.
const BoardItemState* FindAim(const Board& board, const IMergeGameResourceManager& resources,
                              const std::string& present) {
    const BoardItemState* best = nullptr;
    for (const BoardCell& cell : board) {
        const BoardItemState& item = cell.Item;
        if (!cell.HasItem() || cell.IsCovered || item.IsLocked()) continue;
        if (best && (best->Level > item.Level || (best->Level == item.Level && item.Key != present))) continue;
        const auto& chain = board.Settings().ChainsInfo.Find(item.Type);
        if (!chain || chain->Type != ChainType::Item || item.Level >= chain->Count) continue;
        if (!IsGrown(resources, DataMapper::ToKey(item.Type, item.Level + 1))) best = &item;
    }
    return best;
}

}  // namespace

void NextAim::Show(const Board& board, const IMergeGameResourceManager& resources) {
    if (shown_.empty() && !KnowsRule(board, resources)) return;
    const BoardItemState* item = FindAim(board, resources, shown_);
    if (!item || item->Key == shown_) return;
    shown_ = item->Key;
    const std::string next = DataMapper::ToKey(item->Type, item->Level + 1);
    for (const Ref<Image>& picture : {aimFirst_, aimSecond_}) {
        picture->SetSprite(resources.GetResKey(item->Key, ResKeyType::Item));
    }
    aimNext_->SetSprite(resources.GetResKey(next, ResKeyType::Item));
    aimTitle_->SetText(resources.GetItemLocalizedName(next));
    aimHint_->SetText(Translated("merge_game", "NEXT_AIM"));
}

void NextAim::Describe() {
    Class<NextAim> c("Game.MergeGames.MergeGame.NextAim");
    c.bases<Component>();
    c.field("aimFirst", &NextAim::aimFirst_).hidden();
    c.field("aimSecond", &NextAim::aimSecond_).hidden();
    c.field("aimNext", &NextAim::aimNext_).hidden();
    c.field("aimTitle", &NextAim::aimTitle_).hidden();
    c.field("aimHint", &NextAim::aimHint_).hidden();
}

}  // namespace Game::MergeGames
