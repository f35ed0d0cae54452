#include "game/merge_screen/next_aim.h"

#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {
namespace {

bool HasObtained(const IMergeGameResourceManager& resources, const std::string& key) {
    return resources.PropsStorage()->CheckItemProperties(key, ItemProperties::Found);
}

// A player who has obtained the third item of any chain knows how merging works.
bool KnowsMerging(const Board& board, const IMergeGameResourceManager& resources) {
    return std::ranges::any_of(board.Settings().ChainsInfo, [&](const auto& entry) {
        return entry.second->Type == ChainType::Item && HasObtained(resources, DataMapper::ToKey(entry.first, 3));
    });
}

struct Aim {
    std::string key;        // what can be reached by merging
    bool isNeeded = false;  // an order needs it
};

bool IsFree(const BoardCell& cell) { return cell.HasItem() && !cell.IsCovered && !cell.Item.IsLocked(); }

// Returns the needed item that is the fewest levels above an item on the board. Among equal ones, the present
// suggestion stays.
Aim FindNeededItem(const Board& board, const IMergeGameResourceManager& resources,
                   const std::set<std::string>& neededKeys, const std::string& present) {
    Aim best;
    int fewest = std::numeric_limits<int>::max();
    for (const std::string& key : neededKeys) {
        const auto needed = BoardItem::TryCreate(key, resources);
        int highest = 0;  // level of its chain on the board, up to the needed one
        for (const BoardCell& cell : board) {
            if (needed && IsFree(cell) && cell.Item.Type == needed->Type && cell.Item.Level <= needed->Level)
                highest = std::max(highest, cell.Item.Level);
        }
        if (highest == 0 || highest == needed->Level) continue;
        const int steps = needed->Level - highest;
        if (steps < fewest || (steps == fewest && key == present)) best = {key, true}, fewest = steps;
    }
    return best;
}

// If no order can be advanced: returns the successor of the highest item whose successor the player has never had.
Aim FindNewItem(const Board& board, const IMergeGameResourceManager& resources, const std::string& present) {
    Aim best;
    int highest = 0;
    for (const BoardCell& cell : board) {
        const BoardItemState& item = cell.Item;
        const auto& chain = board.Settings().ChainsInfo.Find(item.Type);
        if (!IsFree(cell) || !chain || !chain->CanUseBooster || item.Level >= chain->Count) continue;
        const std::string next = DataMapper::ToKey(item.Type, item.Level + 1);
        if (item.Level < highest || (item.Level == highest && next != present) || HasObtained(resources, next))
            continue;
        best = {next}, highest = item.Level;
    }
    return best;
}

}  // namespace

void NextAim::Show(const Board& board, const IMergeGameResourceManager& resources,
                   const std::set<std::string>& neededKeys) {
    if (shown_.empty() && !KnowsMerging(board, resources)) return;
    Aim aim = FindNeededItem(board, resources, neededKeys, shown_);
    if (aim.key.empty()) aim = FindNewItem(board, resources, shown_);
    const auto next = aim.key.empty() ? std::nullopt : BoardItem::TryCreate(aim.key, resources);
    if (!next || (aim.key == shown_ && aim.isNeeded == isNeeded_)) return;
    shown_ = aim.key, isNeeded_ = aim.isNeeded;
    for (const Ref<Image>& picture : {aimFirst_, aimSecond_}) {
        picture->SetSprite(resources.GetResKey(DataMapper::ToKey(next->Type, next->Level - 1), ResKeyType::Item));
    }
    aimNext_->SetSprite(resources.GetResKey(aim.key, ResKeyType::Item));
    aimTitle_->SetText(resources.GetItemLocalizedName(aim.key));
    aimHint_->SetText(Translated("merge_game", aim.isNeeded ? "ITEM_HINT_TASK" : "NEXT_AIM"));
}

void NextAim::Describe() {
    Class<NextAim> c("Game.MergeGames.MergeGame.NextAim");
    c.bases<Component>();
    c.parts<&NextAim::aimFirst_, &NextAim::aimSecond_, &NextAim::aimNext_, &NextAim::aimTitle_, &NextAim::aimHint_>();
}

}  // namespace Game::MergeGames
