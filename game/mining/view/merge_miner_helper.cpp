/*
 * Gives scripts one entry point to the mine: the object they know as MergeMinerHelper is a
 * MineLevel, created from an int, whose properties hand out helpers. The helpers are small objects
 * made anew at each read of their property, so they keep no state from one read to the next. Those
 * that need resources share ownership of the level's, and so can outlive the level. The key mapper
 * and the item factory mostly forward to the functions that C++ code uses, with results in a form
 * that scripts can take.
 */
#include "game/mining/view/merge_miner_helper.h"

#include "engine/resources/graph_resource.h"
#include "game/merge_board/view/artwork.h"
#include "game/mining/rules/board_repository.h"
#include "game/mining/rules/mine_level.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"
#include "platform/types/shared_list.h"
#include "platform/ui/scroll_view.h"

namespace Game::MergeMiner {
namespace {

struct DataMapper {
    static void Describe() {
        using Mapper = const DataMapper&;
        Class<DataMapper> c("Game.MergeGames.MergeMiner.DataMapper");
        c.method("TryParseBoardItemKey", +[](Mapper, std::string_view itemKey, std::string& type, int& level) {
            return MergeGames::DataMapper::TryParseBoardItemKey(itemKey, type, level);
        });
        c.method("ToKey",
                 +[](Mapper, std::string_view type, int level) { return MergeGames::DataMapper::ToKey(type, level); });
        // Takes the value's runtime type along with its address, so one method can convert objects
        // of different types.
        c.method("ToJson", +[](Mapper, const Value& object) { return ToJson(object.GetType(), object.Address()); });
    }
};

struct BoardItemFactory {
    std::shared_ptr<const ResourceManager> resources;

    // Turns an optional into the form that scripts expect: a success flag, and the item as an
    // output. A failure sets the item to null, so a value from an earlier call can't be mistaken
    // for the result.
    template <class T>
    static bool Pass(const std::optional<T>& created, std::shared_ptr<T>& item) {
        item = created ? std::make_shared<T>(*created) : nullptr;
        return item != nullptr;
    }
    static void Describe() {
        using Factory = const BoardItemFactory&;
        Class<BoardItemFactory> c("Game.MergeGames.MergeMiner.BoardItemFactory");
        c.method("TryCreate", +[](Factory factory, std::string_view key, std::shared_ptr<BoardItem>& item) {
            return Pass(BoardItem::TryCreate(key, *factory.resources), item);
        });
        // Shares its name with the method above and differs in its arguments: a count in the call
        // selects this one.
        c.method("TryCreate",
                 +[](Factory factory, std::string_view key, int count, std::shared_ptr<BoardItemCount>& item) {
            return Pass(BoardItemCount::TryCreate(key, count, *factory.resources), item);
        });
    }
};

// Measures areas, and fits pictures of items into others.
struct UiHelper {
    std::shared_ptr<const ResourceManager> resources;

    void SetupSprite(Image& image, const std::optional<std::shared_ptr<GraphResource>>& picture,
                     const std::string& type, int level, bool isFitted, float fixedScale, bool isLimited,
                     float sizeFactor) const;
    Rect GetScrolRectViewportRect(const ScrollView& view) const;
    static void Describe() {
        Class<UiHelper> c("Game.MergeGames.MergeMiner.UiHelper");
        c.method("GetWorldRect", +[](const UiHelper&, const Object& area, const Ref<Canvas>& target) {
            return MergeGames::GetWorldRect(area, target);
        });
        c.method("SetupSprite", &UiHelper::SetupSprite);
        c.method("GetScrolRectViewportRect", &UiHelper::GetScrolRectViewportRect);
    }
};

// `sizeFactor` only affects the size, not the position.
void UiHelper::SetupSprite(Image& image, const std::optional<std::shared_ptr<GraphResource>>& picture,
                           const std::string& type, int level, bool isFitted, float fixedScale, bool isLimited,
                           float sizeFactor) const {
    constexpr Vector2 room{115, 115};
    const auto& chain = resources->ChainsInfo.Find(type);
    // A type without a chain is treated as an item of one cell.
    MergeGames::SetupSprite(image, picture ? (*picture)->FullKey() : "", level, {room, isFitted, fixedScale, isLimited},
                            chain ? chain->SizeInCells : Point(1, 1));
    // The factor is applied after the fitting, so it can take the image past the room: a side of
    // 100 with a factor of 1.2 becomes 120. An image without a picture keeps its size.
    if (image.Picture()) image.Host().SetSize(image.Host().Size() * sizeFactor);
}

// Returns the visible part of the content, measured from its lower left corner.
Rect UiHelper::GetScrolRectViewportRect(const ScrollView& view) const {
    // The hidden part is how much longer the content is than the viewport, and the scroll position
    // is the fraction of it that lies before the visible part. A content of 1000 in a viewport of
    // 400 at position 0.5 gives 600 * 0.5 = 300.
    const Vector2 seen = view.Viewport().Size(), hidden = view.Content()->Size() - seen, position = view.Position();
    // Only one axis scrolls, so the other offset is 0. Content smaller than the viewport would
    // make the hidden part negative, which the maximum turns into 0.
    const float x = view.IsHorizontal() ? std::max(0.0f, hidden.x) * position.x : 0,
                y = view.IsHorizontal() ? 0 : std::max(0.0f, hidden.y) * position.y;
    // The size is that of the viewport, even if the content is smaller.
    return {x, y, seen.x, seen.y};
}

}  // namespace

void MergeMinerHelper::Describe() {
    // The qualified name selects the struct above, which is described to scripts, and not the one
    // in MergeGames that it forwards to.
    MergeMiner::DataMapper::Describe();
    BoardItemFactory::Describe();
    UiHelper::Describe();

    Class<MineLevel> c("Game.MergeGames.MergeMiner.MergeMinerHelper");
    c.constructor<int>();
    c.property("LocationIndex", &MineLevel::LocationIndex);
    c.property("Resm", +[](const MineLevel& level) { return ForScripts(level.Resources); });
    // The helper gets its own reference to the resources, so a script may keep it after it has let
    // go of the level.
    c.property("UiHelper", +[](const MineLevel& level) { return std::make_shared<UiHelper>(level.Resources); });
    c.property("DataMapper", +[](const MineLevel&) { return std::make_shared<DataMapper>(); });
    c.property("BoardItemFactory",
               +[](const MineLevel& level) { return std::make_shared<BoardItemFactory>(level.Resources); });
    c.property("BoardRepository", +[](const MineLevel&) { return std::make_shared<BoardRepository>(); });
    c.property("LocationsReader", &MineLevel::Locations);
    c.method("Dispose", +[](const MineLevel&) {});  // released with its last reference
}

}  // namespace Game::MergeMiner
