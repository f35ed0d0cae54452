/*
 * Fills the tiles of the board with the contents of their fields and finds the order in which they
 * are walked. Initialize takes a tile's field from the event or, for a bonus, from the tile's own
 * setting, and prepares the text that ShowInfo opens in a dialog on a tap, so it has to run before
 * the first tap. TraceRing reads only the grid, the start marker and its link to the tile before
 * it, and works without initialized tiles.
 */
#include "game/events/board_game/board_tiles.h"

#include "engine/core/container.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/hud/rewards_panel.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/settings/tools.h"
#include "platform/base/format.h"
#include "platform/base/log.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

namespace Game::GameEvents {

namespace {

std::string Localized(const std::string& key) { return Translated("boardgame_ms", key); }

}  // namespace

void BoardGameTile::ShowInfo() const {
    if (Host().Get<TileStart>()) return;  // the start gives nothing, so there is nothing to explain
    if (infoText_.empty())
        return LogError(this, "{}: GetInfoText method is not implemented!", ClassName(typeid(*this)));
    Open("Win1BtnDlg", {infoText_});
}

void TileRewardAbstract::Initialize(const GameEventBoardGameInfo& event) {
    // The tile's reward name is the key that ties it to a field of the event. Subclasses call this
    // first, since they read field_ to fill in their text and icon.
    field_ = event.FieldWith(rewardName_);
    SetBoosted(false);
}

void TilePoints::Initialize(const GameEventBoardGameInfo& event) {
    TileRewardAbstract::Initialize(event);
    valueText_->SetText(Tools::NumberToString(field_.points));
    // The text receives the plain and the doubled amount, because a boost may double the prize: 50
    // points are explained with 50 and 100.
    infoText_ = Format(Localized("TILE_INFO_POINTS"), field_.points, 2 * field_.points);
}

void TileReward::Initialize(const GameEventBoardGameInfo& event) {
    TileRewardAbstract::Initialize(event);
    const auto item = field_.reward ? field_.reward->GetItem() : nullptr;
    // Without an item the tile keeps its icon and amount as they are, and has no explanation.
    if (!item) return;
    if (field_.reward->Items().size() > 1) LogError(this, "TileReward: Reward contains more than one item!");
    rewardIcon_->SetSprite(item->Look().sprite);
    const auto currency = std::dynamic_pointer_cast<RewardItemCurrency>(item);
    valueText_->Host().SetActive(currency != nullptr);
    if (currency) {
        const auto [type, value] = currency->Value;
        valueText_->SetText(Tools::NumberToString(value));
        // The key ends in the enumerator's text, so each currency used on the board needs a
        // translation of its own.
        infoText_ = Format(Localized("TILE_INFO_" + EnumerationText(typeOf<CurrencyType>, static_cast<int>(type))),
                           value, 2 * value);
    } else if (const auto boardItem = std::dynamic_pointer_cast<RewardItemMergeGameItem>(item)) {
        const auto resources = Container::Get<MergeGames::IMergeGameResourceManager>();
        // An item field yields one piece, hence 2 as the boosted amount.
        infoText_ = Format(Localized("TILE_INFO_ITEM"), resources->GetItemLocalizedName(boardItem->Key), 2);
    } else {
        LogError(this, "TileReward: Unsupported item type '{}'!", item->ToString());  // it has no explanation
    }
}

void TileBonus::Initialize(const GameEventBoardGameInfo&) {
    // A bonus isn't looked up in the event; its field holds nothing but the type set on the tile.
    field_.bonus = bonusType_;
    if (bonusType_ == BonusType::Undefined)
        return LogError(this, "BoardGameMainScreen: Handler for bonus 'Undefined' is not implemented!");
    // Undefined has already returned, so whatever isn't a free roll gets the boost's text.
    infoText_ = Localized(bonusType_ == BonusType::FreeRoll ? "TILE_FREE_ROLL_INFO" : "TILE_BOOST_INFO");
}

// Walks from tile to tile: to the first neighbour on the right, below, above or on the left that isn't the previous
// tile.
std::vector<BoardGameTile*> TraceRing(const Object& grid, int columns) {
    // Cells are numbered row by row. With 4 columns, cell 5 lies in column 1, and its neighbours
    // are tried in the order 6, 9, 1, 4.
    const auto& cells = grid.Children();
    const auto start = std::ranges::find_if(cells, [](const Object* cell) { return cell->Get<TileStart>(); });
    if (start == cells.end())
        throw std::runtime_error("BoardGameMainScreen: Couldn't find tile with 'TileStart' component!");
    const int first = static_cast<int>(start - cells.begin()), count = static_cast<int>(cells.size());
    std::vector<BoardGameTile*> ring{(*start)->Get<BoardGameTile>()};
    // Without a tile before the start, -1 matches no cell, and the walk takes the first neighbour
    // found.
    const Object* before = (*start)->Get<TileStart>()->PrevTile();
    int previous = before ? before->Index() : -1, current = first;
    const auto next = [&] {
        const int column = current % columns;
        // The column checks keep a step from wrapping into another row: with 4 columns, cell 3 has
        // no right neighbour, though cell 4 exists. Vertical steps need only the range check
        // below.
        for (const auto& [cell, isThere] : {std::pair(current + 1, column + 1 < columns),
                                            {current + columns, true},
                                            {current - columns, true},
                                            {current - 1, column > 0}})
            if (isThere && cell >= 0 && cell < count && cell != previous && cells[cell]->Get<BoardGameTile>())
                return cell;
        // A dead end also returns the start, which ends the walk.
        return first;
    };
    // In a 3x3 grid with an empty middle, start 0 and previous tile 3, this visits 0, 1, 2, 5, 8,
    // 7, 6, 3. Only the previous tile is excluded, so stretches of the path that touch side by
    // side would be short-cut. The limit on the size ends a walk that circles without meeting the
    // start again.
    for (int cell = next(); cell != first && std::ssize(ring) < count; cell = next()) {
        ring.push_back(cells[cell]->Get<BoardGameTile>());
        previous = std::exchange(current, cell);
    }
    return ring;
}

void BoardGameTile::Describe() {
    Class<BoardGameTile> c("Game.GameEvents.BoardGameTile");
    c.bases<Component>();
    c.method("ShowInfo", &BoardGameTile::ShowInfo);
    c.method("GetInfoText", +[](const BoardGameTile& tile) { return OrNothing(tile.infoText_); });
    c.method("GetCenterPosition", +[](const BoardGameTile& tile) { return tile.Host().WorldPosition(); });
}
void TileRewardAbstract::Describe() {
    Class<TileRewardAbstract> c("Game.GameEvents.TileRewardAbstract");
    c.bases<BoardGameTile>();
    c.field("rewardName", &TileRewardAbstract::rewardName_);
    c.property("RewardName", &TileRewardAbstract::rewardName_);
    // The icon's visibility is the only record of the boost, so the property reads it back from
    // there.
    c.property("Boosted", +[](TileRewardAbstract& tile) { return tile.boostIcon_->IsActive(); },
               &TileRewardAbstract::SetBoosted);
    c.parts<&TileRewardAbstract::valueText_, &TileRewardAbstract::boostIcon_>();
}
void TilePoints::Describe() {
    Class<TilePoints> c("Game.GameEvents.TilePoints");
    c.bases<TileRewardAbstract>();
    c.property("Value", +[](const TilePoints& tile) { return tile.Field().points; });
}
void TileReward::Describe() {
    Class<TileReward> c("Game.GameEvents.TileReward");
    c.bases<TileRewardAbstract>();
    c.property("Reward", +[](const TileReward& tile) { return tile.Field().reward; });
    c.parts<&TileReward::rewardIcon_>();
}
void TileBonus::Describe() {
    Class<TileBonus> c("Game.GameEvents.TileBonus");
    c.bases<BoardGameTile>();
    c.field("bonusType", &TileBonus::bonusType_);
    c.property("Type", &TileBonus::bonusType_);
}
void TileStart::Describe() {
    Class<TileStart> c("Game.GameEvents.TileStart");
    c.bases<Component>();
    c.parts<&TileStart::prevTile_>();
}

}  // namespace Game::GameEvents
