// Touches of a cell while an item is still moving there, on both boards of the running game.
#include "engine/core/container.h"
#include "engine/scenes/scenes_manager.h"
#include "game/merge_screen/merge_game_scene.h"
#include "game/mining/screen/merge_miner_scene.h"
#include "game/tutorial/tutorial.h"
#include "platform/app/step_player.h"
#include "tests/game/full_game.h"

using namespace Game;
using namespace Game::MergeGames;

namespace {

// Sends mouse input to the running game and checks that an item in flight can't be touched on
// either board, while the same touch works once it has landed. The table of cases pairs a state
// and a touch with the expected outcome, and Try plays one case and names what happened. Try is a
// template because the two boards have unrelated types whose views offer the same members. It
// clears its cells at the end, so the cases can follow one another on one board.
enum class State { Arriving, Landed };
// A tap stays on the cell, a lift drags the item away to another cell, and a drop drags its twin
// onto it.
enum class Touch { Tap, Lift, Drop };

struct Case {
    std::string name;
    State state;
    Touch touch;
    std::string result;
};

const Case cases[] = {
    {"tap an item that arrives", State::Arriving, Touch::Tap, "nothing"},
    {"lift an item that arrives", State::Arriving, Touch::Lift, "nothing"},
    {"drop an item on its twin that arrives", State::Arriving, Touch::Drop, "nothing"},
    {"tap an item that has just landed", State::Landed, Touch::Tap, "selects"},
    {"lift an item that has just landed", State::Landed, Touch::Lift, "lifts"},
    {"drop an item on its twin that has just landed", State::Landed, Touch::Drop, "merges"},
};

struct BothBoards : FullGame {
    // WithMine runs before the base constructor, so the mining event is already configured when
    // the game starts.
    BothBoards() : FullGame(WithMine()) {
        Container::Get<ITutorial>()->SetCompleted("*");
        Wait(0.6);
        app::StepPlayer(*app).Play({0, "tap", "btnOk"});  // begins the mining event
    }
    static const char* WithMine() {
        TheEnvironment().remote["event_merge_miner"] = R"({"active": 1, "start_level": 1})";
        return "WinMergeMinerIntro";
    }
    // Switches only if another scene is shown, and lets the game run until the new one is ready.
    // The cast throws if the scene has a different type. The reference is good only until the next
    // switch.
    template <class Scene>
    Scene& Enter(const std::string& name) {
        const auto scenes = Container::Get<IScenesManager>();
        if (scenes->CurSceneName() != name) scenes->SwitchScene(name).RunDetached();
        Wait(3);
        return dynamic_cast<Scene&>(*scenes->CurSceneObject());
    }

    // Puts `item` into `cell`, touches it, and returns what that does. An item that is dropped there comes from `other`.
    template <class View, class Board, class Item>
    std::string Try(const Case& tried, View& view, Board& board, const Item& item, int cell, int other) {
        const auto positionOf = [&](int at) { return TheScreen().ToPixels(view.Cells()[at]->Center()); };
        const int from = tried.touch == Touch::Drop ? other : cell, to = tried.touch == Touch::Lift ? other : cell;
        // Only a drop needs a second item. For the other touches `from` is `cell`, which is then
        // simply filled twice.
        for (const int at : {cell, from}) {
            board[at].Item = item;
            view.Animator().Show(at);
        }
        view.Animator().DropFromBox(cell, other).RunDetached();
        // Ends the flight at once, so that the landed cases differ from the arriving ones in
        // nothing else.
        if (tried.state == State::Landed) view.Animator().Settle(cell);

        TheInput().PressMouse(positionOf(from));
        // The short waits let the game handle each step of the mouse, yet are too short for the
        // flight to end by itself.
        Wait(0.01);
        TheInput().MoveMouse(positionOf(to));
        Wait(0.01);
        // Has to be read before the button is released, as nothing is held afterwards. During a
        // drop the held cell is `other`, which doesn't count as a lift.
        const bool isLifted = view.Held().Cell() == cell;
        TheInput().ReleaseMouse(positionOf(to));
        Wait(0.01);
        // No case expects "ends the flight", so a touch that cuts the animation short fails the
        // test. The checks below go from weak to strong, and the last one that applies wins.
        std::string result = board[cell].HasAnimation ? "nothing" : "ends the flight";
        if (isLifted) result = "lifts";
        if (view.Selected() == cell) result = "selects";
        if (board[cell].HasItem() && board[cell].Item.Level > item.Level) result = "merges";

        // Remaining animations have to finish before the cells are emptied, or they could reach
        // into the next case.
        Wait(2);
        view.Unselect();
        for (const int at : {cell, other}) {
            board[at].Item = {};
            view.Animator().Show(at);
        }
        return result;
    }
};

}  // namespace

TEST_CASE_FIXTURE(BothBoards, "both boards ignore touches of an item until it has landed") {
    {
        MergeMiner::MergeMinerScene& scene = Enter<MergeMiner::MergeMinerScene>("merge_miner");
        const MergeMiner::MineSession& session = scene.View().Session();
        const MergeMiner::BoardItemModel tool(session.Resources(), {"tool1", "tool", 1});
        for (const Case& tried : cases) {
            CAPTURE(tried.name);
            CHECK(Try(tried, scene.View(), session.GetBoard(), tool, 105, 106) == tried.result);
        }
    }
    {
        MergeGameScene& scene = Enter<MergeGameScene>("merge_game");
        Board& board = *scene.Session().GetBoard();
        const std::vector<int> free = board.GetFreeRandomCells(2);
        const BoardItemState item = *BoardItemState::Load(board.Settings(), "aa1");
        for (const Case& tried : cases) {
            CAPTURE(tried.name);
            // at() throws if the board had fewer than two free cells.
            CHECK(Try(tried, scene.View(), board, item, free.at(0), free.at(1)) == tried.result);
        }
        // The button that sells the selected item ignores it, too.
        BoardCell& cell = board[free[0]];
        cell.Item = *BoardItemState::Load(board.Settings(), "aa4");
        scene.View().Animator().Show(cell.Index);
        scene.View().Select(cell.Index);
        Wait(0.5);
        // The arriving state has to come first, because the second tap sells the item.
        for (const bool isArriving : {true, false}) {
            cell.HasAnimation = isArriving;
            app::StepPlayer(*app).Play({0, "tap", "btnSellItem"});
            CHECK(cell.HasItem() == isArriving);
        }
    }
}
