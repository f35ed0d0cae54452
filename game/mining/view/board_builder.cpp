/*
 * Turns the description of a location into placed objects. The constructor runs a script that
 * fills the settings for one skin, and the later methods read sizes, margins, wall kinds and mask
 * positions from them. Build adds the back, cells, walls and layout in that order, as later
 * children are drawn above earlier ones. Positions are computed from the upper left corner with y
 * pointing down, and PutAt turns them into anchored positions with y pointing up.
 */
#include "game/mining/view/board_builder.h"

#include "engine/logging/logger.h"
#include "game/mining/rules/script_functions.h"
#include "platform/objects/template.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

namespace Game::MergeMiner {
namespace {

const VortaLog log = LogManager::GetLogger("BoardBuilder");
using Settings = const std::shared_ptr<BoardBuilderSettings>&;
using Wall = const std::shared_ptr<BoardElementSettings>&;

// These functions are the script's means of filling the settings. Settings and walls are shared
// objects, so the script can create one and go on changing it through later calls.
void DefineFunctions(LuaScriptHelper& script) {
    Define(script, "_create_build_settings", [](int width, int height, int spaceX, int spaceY) {
        return std::make_shared<BoardBuilderSettings>(Point(width, height), Point(spaceX, spaceY));
    });
    Define(script, "_settings_set_back_offset", [](Settings settings, int left, int right, int top, int bottom) {
        settings->Left = left;
        settings->Right = right;
        settings->Top = top;
        settings->Bottom = bottom;
    });
    Define(script, "_settings_add_wall",
           [](Settings settings, const std::string& key, UiElement element, bool topMost) {
        // The new wall is returned so that the script can set its offsets. A repeated key replaces
        // the earlier wall in the map.
        return settings->Walls[key] = std::make_shared<BoardElementSettings>(element, topMost);
    });
    Define(script, "_wall_set_size_offset", [](Wall wall, int left, int right, int top, int bottom) {
        wall->Left = left;
        wall->Right = right;
        wall->Top = top;
        wall->Bottom = bottom;
    });
    Define(script, "_wall_set_pos_offset", [](Wall wall, float x, float y) { wall->PosOffset = {x, y}; });
    Define(script, "_settings_add_wall_mask_pos",
           [](Settings settings, int mask, float x, float y) { settings->WallMasks[mask] = {x, y}; });
}

// Places an object by its upper left corner, measured from that of its parent.
void PutAt(Object& object, Vector2 corner, Vector2 size) {
    object.SetAnchors({0, 1}, {0, 1});
    object.SetSize(size);
    const Vector2 pivot = object.GetPlacement().pivot;
    // The anchored position is that of the pivot, so the distance from corner to pivot is added,
    // and y is negated. With corner (10, 20), size (100, 50) and a pivot in the middle, the result
    // is (60, -45).
    object.SetAnchoredPosition({corner.x + size.x * pivot.x, -corner.y - size.y * (1 - pivot.y)});
}

// Location indices start at 0 and layout names at 1, so index 0 gives layout_0001.
std::string LayoutName(int locationIndex) { return fmt::format("layout_{:04}", locationIndex + 1); }
std::string LayoutPath(int locationIndex) {
    return "game_events/merge_miner/merge_miner/layouts/" + LayoutName(locationIndex);
}

Vector2 Times(Point a, Point b) { return Vector2(a) * Vector2(b); }

}  // namespace

int WallMaskOf(const LocationInfo& location, int cell) {
    const int width = location.Size.x;
    const Point at{cell % width, cell / width};
    const auto isRock = [&](Point position) {
        const int index = position.y * width + position.x;
        // Without the check of x, a neighbour beyond the left or right edge would be looked up in
        // an adjacent row. A position below the last row of the map isn't rock.
        return position.x >= 0 && position.x < width && index < std::ssize(location.Map) &&
               location.Map[index] == "BL1";
    };
    const auto covers = [at](const LocationWall& wall) {
        const Point from = at - wall.Corner;
        return from.x >= 0 && from.y >= 0 && from.x < wall.Size.x && from.y < wall.Size.y;
    };
    // If walls overlap, the first in the location's list decides. Rock comes before walls: a rock
    // cell gives 0 even under one.
    const auto wall = std::ranges::find_if(location.Walls, covers);
    if (isRock(at) || wall == location.Walls.end()) return 0;
    // Long walls have rounded ends, except beside rock.
    if (wall->Key == "w1l") return at.x == wall->Corner.x + wall->Size.x - 1 && !isRock(at + Point(1, 1)) ? 3 : 1;
    // The left end mirrors the right end above. For a wall with its corner at x = 2 and a width of
    // 3, cell 2 gives mask 2, or 1 if the cell diagonally below to the left is rock; cells 3 and 4
    // give 1.
    if (wall->Key == "w1r") return at.x == wall->Corner.x && !isRock(at + Point(-1, 1)) ? 2 : 1;
    if (wall->Key == "wc1") return 3;
    if (wall->Key == "wc2") return 2;
    return wall->Key == "w1" ? 4 : 1;
}

BoardBuilder::BoardBuilder(int skin) {
    // The script receives this builder while settings_ is still null. The methods described for
    // scripts take the settings as an argument, so they don't depend on it.
    LuaScriptHelper script(std::string(ScriptsFolder) + "merge_miner_board.lua", NonOwning(*this));
    // The functions have to exist before the call below, in which the script creates the settings.
    if (script.LuaObject) DefineFunctions(script);
    if (!script.CallFunction("extern_GetSkinSettings", Into(settings_), skin) || !settings_)
        throw std::runtime_error(fmt::format("Unable get skin {} settings", skin));
}

Vector2 BoardBuilder::BoardSize(Point cells) const {
    const BoardBuilderSettings& s = *settings_;
    // Spacing lies only between cells, so there is one gap fewer than cells. Three cells of 100
    // with a spacing of 10 and margins of 20 on both sides give 300 + 20 + 40 = 360.
    return Times(cells, s.CellSize) + Times(cells - Point(1, 1), s.CellSpacing) +
           Vector2(static_cast<float>(s.Left + s.Right), static_cast<float>(s.Top + s.Bottom));
}

void BoardBuilder::Place(Object& object, Point corner, Point cells) const {
    const Point step = settings_->CellSizeWithSpacing();
    const Vector2 from =
        Times(corner, step) + Vector2(static_cast<float>(settings_->Left), static_cast<float>(settings_->Top));
    // The last step includes a gap that doesn't belong to the block. With cells of 100 and a
    // spacing of 10, two cells are 220 - 10 = 210 wide.
    const Vector2 size = Times(cells, step) - Times(settings_->CellSpacing, {1, 1});
    PutAt(object, from, size);
}

Vector2 BoardBuilder::PositionOfMask(int mask) const {
    const auto found = settings_->WallMasks.find(mask);
    // A mask without a position is logged and gets the zero vector, so the caller can go on. This
    // includes mask 0 unless the script defines it.
    if (found != settings_->WallMasks.end()) return found->second;
    log.Error("Position for mask {} is not found", mask);
    return {};
}

float BoardBuilder::HeightFromBelow(int rows) const {
    // Each row counts with its spacing, so the gap above the highest of them is included: two rows
    // of 100 + 10 over a margin of 20 give 240.
    return static_cast<float>(rows * (settings_->CellSize.y + settings_->CellSpacing.y) + settings_->Bottom);
}

void BoardBuilder::Build(const LocationInfo& location, const UiElementsFactory& pieces, Object& ground,
                         int flags) const {
    if (flags & Back) pieces.Create(UiElement::BoardBack, location.SkinIndex, ground);
    // Without the CellsBacks flag the count is 0, which skips the loop below.
    const int width = location.Size.x, cells = flags & CellsBacks ? width * location.Size.y : 0;
    for (int i = 0, number = 1; i < cells; i++, number++) {
        const bool isSecond = (number % width + number / width % 2) % 2 == 1;
        const auto kind = isSecond ? UiElement::CellBack2 : UiElement::CellBack1;
        Object& back = *pieces.Create(kind, location.SkinIndex, ground);
        back.SetName(fmt::format("b_cell_{:04}", number));
        Place(back, {i % width, i / width}, {1, 1});
    }
    if (flags & Walls) AddWalls(location, pieces, ground);
    const std::string layout = LayoutPath(location.Index);
    // The layout is optional: a location without a template for it is built without one.
    if (flags & Layout && Template::Exists(layout)) Object::Copy(Template::Load(layout)->Root(), &ground);
    for (int i = 0; flags & FakeCells && i < width * location.Size.y; i++)
        Place(Object::Make(fmt::format("cell_{:04}", i + 1), &ground), {i % width, i / width}, {1, 1});
}

// Walls are drawn row by row, so that each covers the one behind it, and the topmost kinds above all others.
void BoardBuilder::AddWalls(const LocationInfo& location, const UiElementsFactory& pieces, Object& ground) const {
    const Point step = settings_->CellSizeWithSpacing();
    // The location is const, so a copy is sorted. The stable sort keeps the listed order of walls
    // that share a corner.
    std::vector<LocationWall> walls = location.Walls;
    std::ranges::stable_sort(walls, {},
                             [](const LocationWall& wall) { return std::pair(wall.Corner.y, wall.Corner.x); });
    std::vector<Object*> topMost;
    int number = 0;
    for (const LocationWall& wall : walls) {
        const auto found = settings_->Walls.find(wall.Key);
        if (found == settings_->Walls.end()) {
            log.Error("Wall type \"{}\" is not supported", wall.Key);
            // An unknown kind costs only its own wall; the others are still built.
            continue;
        }
        const BoardElementSettings& kind = *found->second;
        Object* piece = pieces.Create(kind.Element, location.SkinIndex, ground);
        if (!piece) continue;
        // The number grows only for pieces that were created, so skipped walls leave no gaps in
        // the names.
        piece->SetName(fmt::format("wall_{:04}", ++number));
        if (kind.TopMost) topMost.push_back(piece);
        // The offsets of a kind push its edges out past its cells. With a step of 110 and offsets
        // of 10 left and right, a wall of two cells starts 10 further left and is 220 + 20 = 240
        // wide.
        const Vector2 corner = Times(wall.Corner, step) + Vector2(static_cast<float>(settings_->Left - kind.Left),
                                                                  static_cast<float>(settings_->Top - kind.Top));
        const Vector2 size = Times(wall.Size, step) + Vector2(static_cast<float>(kind.Left + kind.Right),
                                                              static_cast<float>(kind.Top + kind.Bottom));
        // PosOffset points up while the corner is measured downwards, hence the minus for y.
        PutAt(*piece, {corner.x + kind.PosOffset.x, corner.y - kind.PosOffset.y}, size);
    }
    // Moving them after the loop, in the order they were collected, keeps the topmost walls sorted
    // among themselves.
    for (Object* piece : topMost) piece->MoveToEnd();
}

void BoardBuilder::Describe() {
    using S = BoardBuilderSettings;
    Class<BoardElementSettings> wall("Game.MergeGames.MergeMiner.BoardElementSettings");
    wall.property("Element", &BoardElementSettings::Element);
    wall.property("TopMost", &BoardElementSettings::TopMost);
    wall.property("PosOffset", &BoardElementSettings::PosOffset);
    Class<S> settings("Game.MergeGames.MergeMiner.BoardBuilderSettings");
    settings.property("CellSize", &S::CellSize);
    settings.property("CellSpacing", &S::CellSpacing);
    settings.property("CellSizeWithSpacing", &S::CellSizeWithSpacing);
    settings.property("CellsDeltaPosition", &S::CellsDeltaPosition);
    settings.property("WallsMap", &S::Walls);
    settings.property("WallsMapPositions", &S::WallMasks);

    // The script's `this`
    using Builder = const BoardBuilder&;
    Class<BoardBuilder> c("Game.MergeGames.MergeMiner.BoardBuilder");
    c.method("CalcCellSize", +[](Builder, const S& settings, int width, int height) {
        // Includes the spacing after the last cell, unlike BoardSize and Place.
        return Times(settings.CellSizeWithSpacing(), {width, height});
    });
    c.method("ModifyLocalPosition",
             +[](Builder, const S& settings, Vector2 position) { return position + settings.CellsDeltaPosition(); });
    c.method("SetupCellPosition", +[](Builder, const S& settings, Object& cell, int x, int y, int width, int height) {
        const Point step = settings.CellSizeWithSpacing();
        const Vector2 margin(static_cast<float>(settings.Left), static_cast<float>(settings.Top));
        // The size keeps the trailing gap that Place removes: one cell of 100 with a spacing of 10
        // is 110 wide here.
        PutAt(cell, Times({x, y}, step) + margin, Times({width, height}, step));
    });
    c.method("SetupLayerAsContent", +[](Builder, const std::string& name, Object& content, int index) {
        Object& layer = Object::Make(name, &content);
        layer.SetIndex(index);
        // The layer gets the size its parent has now, and starts at its upper left corner.
        PutAt(layer, {}, content.Size());
        return Ref<Object>(&layer);
    });
    c.method("GetLayoutTemplatePath", +[](Builder, int locationIndex) { return LayoutPath(locationIndex); });
    c.method("GetLayoutLayerName", +[](Builder, int locationIndex) { return LayoutName(locationIndex); });
}

}  // namespace Game::MergeMiner
