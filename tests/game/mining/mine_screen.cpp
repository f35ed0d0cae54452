// The mine in the running game.
#include "engine/core/container.h"
#include "engine/database/data_requester.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/hud/counters.h"
#include "game/mining/rules/hint_pairs.h"
#include "game/mining/rules/script_functions.h"
#include "game/mining/screen/merge_miner_scene.h"
#include "game/rewards/currency_helper.h"
#include "game/tutorial/tutorial.h"
#include "platform/app/find.h"
#include "platform/app/step_player.h"
#include "tests/game/full_game.h"
#include "tests/game/mining/mine.h"
#include "tests/logged.h"

using namespace Game;
using namespace Game::MergeMiner;

namespace {

// Starts the full game with the event switched on, waits for its intro window and confirms it. The
// place may still be loading when the constructor returns, so tests usually go on with a step that
// waits for merge_miner.
struct Mine : FullGame {
    app::StepPlayer player{*app};
    Random random{1};

    explicit Mine(const std::string& obstacle = "") : FullGame(Begin()) {
        Do({"until WinMergeMinerIntro", "wait 0.6"});
        // Runs before the tap that opens the mine, so that the obstacle is in place by then.
        if (!obstacle.empty()) REQUIRE(DataRequesterLocal::ExecuteQuery(db::Query::Trusted(obstacle)));
        Do({"tap btnOk"});
    }
    void Do(std::initializer_list<std::string> steps) {
        for (const std::string& step : steps) {
            // Without a blank, find returns npos, and npos + 1 wraps to 0: the whole step then
            // serves as both command and argument. A step that needs an empty argument has to end
            // with a blank.
            const size_t blank = step.find(' ');
            player.Play({0, step.substr(0, blank), step.substr(blank + 1)});
        }
    }
    // Evaluated as the argument of the base constructor, so the event is configured before the
    // game starts.
    static const char* Begin() {
        TheEnvironment().remote["event_merge_miner"] = R"({"active": 1, "start_level": 1})";
        return "cell_00";
    }
    // Makes random moves that the rules allow, in quick succession.
    void Dig(int count) {
        const Board& board = Scene().View().Session().GetBoard();
        // Keeps digs from being refused for lack of energy.
        Container::Get<ICurrencyHelper>()->ModifyCurrency(CurrencyType::EventEnergy, 100'000, "test");
        for (int i = 0; i < count; i++) {
            const auto all = FindMoves(board, Scene().View().Session().Moves());
            if (all.empty() && board.Blockers().empty()) return;
            // With fog left but no move to make, only time can help.
            if (all.empty())
                TheEnvironment().Advance(TimeSpan::Seconds(60));  // until an emitter has rested, or an item is finished
            else
                Play(all[random.Range(0, static_cast<int>(all.size()))]);
            Wait(random.Range(0.0f, 0.5f));
            // Closes whatever a move has opened, so that the next one starts from the bare mine.
            Container::Get<IWindowsManager>()->DestroyAllWindows();
        }
    }
    // Makes random moves until one of them clears fog.
    void ClearFog() {
        // A reference, so that the loop sees the list shrink. At least one fog must be left, or
        // the size could never change.
        const std::vector<Blocker>& fog = Scene().View().Session().GetBoard().Blockers();
        for (const size_t before = fog.size(); fog.size() == before;) Dig(1);
    }
    // Goes through the handlers of the screen instead of calling MineMoves, so that the view takes
    // part in the move.
    static void Play(const MineMove& move) {
        MergeMinerScene& scene = Scene();
        const MineView& view = scene.View();
        PointerEvent finger;
        switch (move.kind) {
            case MineMove::Kind::Lift:
                // Turns the list index of the move into the key by which the view finds the fog.
                return view.OnClearFog.Raise(view.Session().GetBoard().Blockers()[move.cell].Info->Key);
            case MineMove::Kind::Merge:
            case MineMove::Kind::Open:
                view.Cells()[move.cell]->OnDragBegin(finger);
                // The target has to be set before OnDrag and OnDragEnd, which receive it with the
                // same event.
                finger.over = &view.Cells()[move.to]->Host();
                view.Cells()[move.cell]->OnDrag(finger);
                return view.Cells()[move.cell]->OnDragEnd(finger);
            // The first click may only select the cell, so a second one activates it.
            default: scene.OnClickCell(move.cell); scene.OnClickCell(move.cell);
        }
    }
    // Looked up on each call, as tests switch scenes; in any other scene the test fails here.
    static MergeMinerScene& Scene() {
        auto* scene = dynamic_cast<MergeMinerScene*>(Container::Get<IScenesManager>()->CurSceneObject().Get());
        REQUIRE(scene);
        return *scene;
    }
};

// Checks that each cell shows the state of the board, and that this state is stored.
void CheckMine() {
    const MineView& view = Mine::Scene().View();
    const Board& board = view.Session().GetBoard();
    CHECK(view.Session().FindDifferences().empty());
    for (const Cell& cell : board) {
        CAPTURE(cell.Index);
        const UiBoardItem& item = view.Cells()[cell.Index]->Item();
        // Holds only after the moves have settled, hence the waits before this check.
        CHECK(!cell.HasAnimation);
        // Walls are items of the board, but their cells show none.
        CHECK(item.Host().IsActiveInHierarchy() == (cell.HasItem() && !cell.Item.IsWall()));
        CHECK(item.IsMarked() == cell.Item.TaskMark);
        // Doctest multiplies epsilon by 1 plus the larger of the two values, so scales from just
        // over 0.4 to almost 1.86 pass.
        CHECK(item.Host().Scale().x == doctest::Approx(1).epsilon(0.3));
        CHECK((item.Host().ToWorld({}) - view.Cells()[cell.Index]->Center()).Length() < 1);
    }
    for (const Blocker& fog : board.Blockers()) CHECK(view.FindFog(fog.Info->Key));
}

}  // namespace

TEST_CASE("a place can be played to its last fog, and the screen matches the board") {
    Mine mine;
    mine.Do({"until merge_miner", "wait 1"});
    // Collects errors from here on, not those of the start.
    const Errors errors;
    // Gives all fog the same Id, so that play only succeeds if fog is told apart by its key. The
    // cast is needed because Info is const.
    for (const Blocker& fog : Mine::Scene().View().Session().GetBoard().Blockers())
        std::const_pointer_cast<LocationBlocker>(fog.Info)->Id = 1;  // an area may have several blockers
    // An upper limit: Dig returns as soon as neither moves nor fog are left.
    mine.Dig(10'000);
    mine.Wait(4);
    CHECK(Mine::Scene().View().Session().GetBoard().Blockers().empty());
    CheckMine();
    // Comparing text instead of a count makes a failure print the errors.
    CHECK(fmt::format("{}", fmt::join(errors.lines, "\n")) == "");
}

TEST_CASE("things that cover several cells react to taps and drops on all of their surface") {
    Mine mine;
    mine.Do({"until merge_miner", "wait 1"});
    // Marks all steps of the tutorial as done, so that none gets in the way of the touches.
    Container::Get<ITutorial>()->SetCompleted("*");
    MineView& view = Mine::Scene().View();
    Board& board = view.Session().GetBoard();
    // A side of -1 or 1 gives a point 40% of the width away from the centre, still a tenth inside
    // the edge; 0 is the centre itself.
    const auto beside = [&view](int cell, float side) {
        const Object& thing = view.Cells()[cell]->Host();
        const Vector2 point = thing.Rectangle().Center() + Vector2(side * thing.Size().x * 0.4f, 0);
        return TheScreen().ToPixels(thing.ToWorld(point));
    };
    // The pauses let frames pass, so that press, move and release arrive separately.
    const auto touch = [&mine](Vector2 from, Vector2 to) {
        TheInput().PressMouse(from);
        mine.Wait(0.1);
        TheInput().MoveMouse(to);
        mine.Wait(0.1);
        TheInput().ReleaseMouse(to);
        mine.Wait(0.1);
    };
    // Fixed cells of the first place, so they depend on its map.
    constexpr int cart = 101, door = 60;
    for (const float side : {-1.0f, 1.0f}) {
        // Otherwise the second tap could pass on the selection of the first.
        view.Unselect();
        touch(beside(cart, side), beside(cart, side));
        CHECK(view.Selected() == cart);
    }
    while (!board[door].IsInPlay()) mine.Dig(1);
    mine.Wait(4);
    REQUIRE(board[door].Item.IsBarrier());
    // The item that opens the door is put straight into the board, behind the view's back, so Show
    // has to be called for it.
    const int free = board.GetFreeCellAround(door);
    board.Put(free, {view.Session().Resources(), board[door].Item.Property->Barrier->UnlockItem});
    view.Animator().Show(free);
    view.Scroll().ScrollTo(view.Cells()[door]->Host());
    mine.Wait(1);
    // Drops onto the right half of the door, away from its centre, after which the barrier has to
    // be gone.
    touch(beside(free, 0), beside(door, 1));
    CHECK_FALSE(board[door].Item.IsBarrier());
}

TEST_CASE("after scrolling to the target of a tutorial step, input is enabled only once the step is shown") {
    Mine mine;
    mine.Do({"until merge_miner", "wait 1"});
    const auto tutorial = Container::Get<ITutorial>();
    // With these steps done, the one for the door can start.
    for (const char* step : {"merge", "fog", "dig", "tap_on_progress_panel"})
        tutorial->SetCompleted(std::string("merge_miner_") + step);
    tutorial->Close();
    constexpr int door = 60;
    const MergeMinerScene& scene = Mine::Scene();
    const MineSession& session = scene.View().Session();
    Board& board = session.GetBoard();
    int free = door + 3 * board.Size().x;  // the hand can only point at both if they are near each other
    while (!board[free].HasItem() || board[free].Item.IsWall() || board[free].Item.IsLarge()) free--;
    // The ordinary item found here makes way for the one that opens the door.
    board.Take(free);
    // Both ends of the drag must be usable, or the step would have no target.
    board[door].Item.Locked = board[free].IsBlocked = false;
    board.Put(free, {session.Resources(), board[door].Item.Property->Barrier->UnlockItem});
    // Waits up to 6 seconds, 600 frames of 0.01, until scrolling has disabled the input. The loop
    // after it ends as soon as input is back, and by then the step has to be active.
    for (int frame = 0; frame < 600 && scene.ItemEventsEnabled(); frame++) mine.Wait(0.01);
    REQUIRE_FALSE(scene.ItemEventsEnabled());
    while (!scene.ItemEventsEnabled()) mine.Wait(0.01);
    CHECK(tutorial->IsNameEqual("merge_miner_door"));
    board.Take(free);
    board[door].Item.Locked = true;
}

TEST_CASE("the tutorial points at nothing while its target is scrolled under the bar below the mine") {
    Mine mine;
    constexpr const char* hand = "tutorial_hand/hand";
    mine.Do({"until merge_miner", fmt::format("until {}", hand)});
    MineView& view = Mine::Scene().View();
    ScrollView& scroll = view.Scroll().View();
    const Vector2 before = scroll.Position();
    constexpr int rows = 5;
    // Moves the content by five rows, which takes the hand's target out of view.
    scroll.SetPosition({0, before.y + view.HeightOf(rows)});
    for (int i = 0; i < 50; i++) {  // longer than the hand takes to drag once
        mine.Wait(0.1);
        CHECK_FALSE(app::FindVisible(hand));
    }
    const auto tutorial = Container::Get<ITutorial>();
    // Ends the step, which must not start again while its target is hidden.
    tutorial->Close();
    mine.Wait(2);
    CHECK_FALSE(tutorial->IsActive());  // the step doesn't begin again either
    // At the old position the hand returns, which shows that only the scrolling kept it away.
    scroll.SetPosition(before);
    mine.Do({fmt::format("until {}", hand)});
}

TEST_CASE("a tutorial text doesn't cover fog that was scrolled to the lower edge of the mine") {
    Mine mine;
    mine.Do({"until merge_miner", "until tutorial_hand/hand"});
    MineView& view = Mine::Scene().View();
    ScrollView& scroll = view.Scroll().View();
    constexpr int rows = 3;
    scroll.SetPosition({0, scroll.Position().y + view.HeightOf(rows)});
    // This merge leads the tutorial on to the step for the fog.
    mine.Do({"drag cell_0099 cell_0101", "wait 1"});
    REQUIRE(Container::Get<ITutorial>()->IsNameEqual("merge_miner_fog"));
    const Object *text = app::FindVisible("tutorial_talk_bear"), *fog = app::FindVisible("fog_a");
    REQUIRE(text);
    REQUIRE(fog);
    // The text's rectangle is converted into the fog's coordinates, as the two can't be compared
    // otherwise. It has to begin past the fog's YMax, so that they don't overlap.
    CHECK(text->RectangleIn(*fog).y > fog->Rectangle().YMax());
}

TEST_CASE("once fog is cleared, hints include the items that were under it") {
    Mine mine;
    mine.Do({"until merge_miner", "wait 1"});
    Container::Get<ITutorial>()->SetCompleted("*");
    mine.ClearFog();
    mine.Wait(4);
    const MineView& view = Mine::Scene().View();
    const Board& board = view.Session().GetBoard();
    const std::vector<HintPair> pairs = FindPairsForHint(board);
    std::set<int> pulsed;
    // Hints take turns, so the time grows with the number of pairs: 200 frames of 0.02 are 4
    // seconds for each.
    for (size_t frame = 0; frame < pairs.size() * 200; frame++) {
        mine.Wait(0.02);
        for (const Cell& cell : board) {
            // A hint enlarges the icon for a moment, so a scale above 1.05 counts as a pulse.
            if (view.Cells()[cell.Index]->Item().Icon().Scale().x > 1.05f) pulsed.insert(cell.Index);
        }
    }
    // Without pairs, the loops would check nothing and the test would pass for no reason.
    REQUIRE_FALSE(pairs.empty());
    for (const HintPair& pair : pairs) {
        CAPTURE(pair.Key1);
        CHECK(pulsed.contains(pair.Cell1));
        CHECK(pulsed.contains(pair.Cell2));
    }
}

TEST_CASE("an item that is dropped after a hint has its usual size") {
    Mine mine;
    mine.Do({"until merge_miner", "wait 1"});
    Container::Get<ITutorial>()->SetCompleted("*");
    mine.ClearFog();
    const MineView& view = Mine::Scene().View();
    // Returns an iterator to the cell whose icon is largest at the moment, which during a hint is
    // a pulsing one.
    const auto largest = [&view] {
        return std::ranges::max_element(view.Cells(), {},
                                        [](const auto& cell) { return cell->Item().Icon().Scale().x; });
    };
    // Waits up to 10 seconds; if no pulse comes, the requirement below fails.
    for (int frame = 0; frame < 500 && (*largest())->Item().Icon().Scale().x < 1.08f; frame++) mine.Wait(0.02);
    const UiBoardCell& cell = **largest();
    REQUIRE(cell.Item().Icon().Scale().x > 1.05f);
    // The item is grabbed in the middle of its pulse and released over the back button instead of
    // a cell. The blank after release gives that step an empty argument.
    mine.Do({"press " + cell.Host().Name(), "move btnBack", "wait 2", "release ", "wait 0.5"});
    CHECK(cell.Item().Icon().Scale().x == 1);
}

TEST_CASE("items that were locked under fog stay so until it has parted") {
    Mine mine;
    mine.Do({"until merge_miner", "wait 1"});
    Container::Get<ITutorial>()->SetCompleted("*");
    int unlocked = 0;
    Define(Mine::Scene().Script(), "extern_OnCellsUnlocked",
           [&](const std::vector<Ref<UiBoardCell>>& cells) { unlocked += static_cast<int>(cells.size()); });
    const std::vector<Blocker>& fog = Mine::Scene().View().Session().GetBoard().Blockers();
    // Searches anew each time, since a dig can change the list.
    const auto ready = [&] { return std::ranges::find_if(fog, &Blocker::CanBeRemoved); };
    while (ready() == fog.end()) mine.Dig(1);
    mine.Wait(2);
    // Digging can unlock cells as well, which mustn't count here.
    unlocked = 0;
    Mine::Scene().View().OnClearFog.Raise(ready()->Info->Key);
    // Nothing may be unlocked during the first 0.9 seconds, but something has to be after 1.1.
    mine.Do({"wait 0.9"});
    CHECK(unlocked == 0);
    mine.Do({"wait 0.2"});
    CHECK(unlocked > 0);
}

TEST_CASE("the points for cleared fog don't fly on after the player has left the mine") {
    Mine mine;
    mine.Do({"until merge_miner", "wait 1"});
    Container::Get<ITutorial>()->SetCompleted("*");
    const auto scenes = Container::Get<IScenesManager>();
    const auto counters = Container::Get<Game::UI::ICurrencyUIHandlersManager>();
    // The player first leaves without waiting for the points to take off, then while they fly.
    for (const bool waits : {false, true}) {
        CAPTURE(waits);
        mine.ClearFog();
        while (waits && !counters->IsFlying()) mine.Wait(0.02);
        // The switch runs alongside the test, so the following step has to wait for the scene.
        scenes->SwitchScene("main_screen").RunDetached();
        mine.Do({"until main_screen"});
        // Watches for 4 seconds, in case the points start late.
        for (int i = 0; i < 100; i++) {
            mine.Wait(0.04);
            CHECK_FALSE(counters->IsFlying());
        }
        scenes->SwitchScene("merge_miner").RunDetached();
        mine.Do({"until merge_miner", "wait 1"});
        // The prizes must not be held for points that never arrived.
        CHECK_FALSE(Mine::Scene().View().Prizes().IsHeld());
    }
}

TEST_CASE("coins from the board may land in the garden, but don't fly on into the mine") {
    Mine mine;
    mine.Do({"until merge_miner", "wait 1"});
    const auto scenes = Container::Get<IScenesManager>();
    const auto counters = Container::Get<Game::UI::ICurrencyUIHandlersManager>();
    const auto enter = [&](const std::string& scene) {
        scenes->SwitchScene(scene).RunDetached();
        mine.Do({"until " + scene});
    };
    enter("main_screen");
    enter("merge_game");
    // Starts the flight just before the scene changes. It has to survive the way to main_screen,
    // but end on entering merge_miner.
    counters->AnimateCharging(CurrencyType::Gold, 30, {0, 0});
    enter("main_screen");
    CHECK(counters->IsFlying());
    enter("merge_miner");
    CHECK_FALSE(counters->IsFlying());
}

TEST_CASE("a script can hide what the fog requires, and the items remain reserved") {
    Mine mine;
    mine.Do({"until merge_miner", "wait 1"});
    const auto isReserved = [] {
        return std::ranges::any_of(Mine::Scene().View().Session().GetBoard(),
                                   [](const Cell& cell) { return cell.Item.TaskMark; });
    };
    while (!isReserved()) mine.Dig(1);
    // Returns whether the items that the fog requires are visible after the call.
    const auto setShown = [](bool areShown) {
        CHECK(Mine::Scene().Script().CallFunction("SetVisibleBoardTasks", areShown));
        return app::FindVisible("fog_a/unlockItemsBack") != nullptr;
    };
    int reached = 0;
    Define(Mine::Scene().Script(), "extern_OnBlockerActivated", [&](const UiRectBlocker*) { reached++; });
    CHECK_FALSE(setShown(false));
    // A move while they are hidden must neither release the reserved items nor report fog as
    // activated.
    mine.Dig(1);
    CHECK(isReserved());
    CHECK(reached == 0);
    CHECK(setShown(true));
    // The report that was held back arrives once the items are shown.
    CHECK(reached > 0);
}

TEST_CASE("a script still finds an emitter that has given its last item, but can't bring it back") {
    Mine mine;
    mine.Do({"until merge_miner", "wait 1"});
    LuaState& script = *Mine::Scene().Script().LuaObject;
    // After a click that leaves its cell free, the handler reads the key of the item that was
    // there and tries to assign it again. The global emitter tells the test that this has
    // happened.
    script.Run(R"(
        function extern_OnClickActionDrop(cell)
            if not cell.IsFree then return end
            emitter = cell.Item.Key
            cell.Item:Serialize()
            cell.Item:AssignKey(emitter)
        end)",
               "test");
    for (int i = 0; i < 2000 && !script.Get("emitter").Is<std::string>(); i++) mine.Dig(1);
    REQUIRE(script.Get("emitter").Is<std::string>());
    mine.Wait(4);
    // Fails if the assignment has left screen, board and storage at odds.
    CheckMine();
}

TEST_CASE("an item that was finished while the mine was closed is shown as new") {
    Mine mine;
    mine.Do({"until merge_miner", "wait 1"});
    const MineSession& session = Mine::Scene().View().Session();
    const std::vector<int> cells = session.GetBoard().FindEmptyCells(2);
    REQUIRE(cells.size() == 2);
    for (const int cell : cells) session.GetBoard().Put(cell, {session.Resources(), {"tool4", "tool", 4}});
    session.Moves().Drop(cells[0], cells[1], UnixNow());
    REQUIRE(session.GetBoard()[cells[1]].Item.IsBuilding());
    const auto scenes = Container::Get<IScenesManager>();
    scenes->SwitchScene("main_screen").RunDetached();
    // The clock passes the end of the build while another scene is shown.
    mine.Do({"until main_screen", "wait 1", "skip 4000"});
    scenes->SwitchScene("merge_miner").RunDetached();
    while (scenes->CurSceneName() != "merge_miner") mine.Wait(0.01);
    std::string finished;
    // Defined as soon as the scene is current, because a longer wait could miss the call.
    Define(Mine::Scene().Script(), "extern_OnUnlockItem", [&](const UiBoardItem* item, const UiBoardCell* cell) {
        CHECK(cell->Index() == cells[1]);
        // Appends, so that a second call would show as tool5tool5.
        finished += item->State().Key;
    });
    mine.Wait(2);
    CHECK(finished == "tool5");
}

TEST_CASE("a run that ends while its place is loading leaves nothing behind for the next one") {
    Mine mine;
    // The constructor has only just confirmed the intro, so the clock jumps while the place is
    // loading, and the run ends there.
    mine.Do({"skip 259300", "until WinMergeMinerFinished", "wait 0.6", "tap btnOk", "until main_screen"});
    mine.Do({"skip 432000", "until WinMergeMinerIntro", "wait 0.6", "tap btnOk", "until merge_miner", "wait 1"});
    // Progress at zero shows that the next run starts afresh.
    mine.Do({"text progressText 0 of 4"});
}

TEST_CASE("the player can't pay for the end of a rest that is over") {
    Mine mine;
    mine.Do({"until merge_miner", "wait 1"});
    MineView& view = Mine::Scene().View();
    Board& board = view.Session().GetBoard();
    const auto cart = std::ranges::find_if(board, [](const Cell& cell) { return cell.Item.IsEndlessEmitter(); });
    REQUIRE(cart != board.end());
    while (!cart->IsInPlay()) mine.Dig(10);
    Container::Get<ITutorial>()->SetCompleted("*");
    mine.Wait(2);
    // Puts the emitter to rest directly, without a dig.
    cart->Item.LockEmitter(UnixNow());
    Mine::Scene().OnClickCell(cart->Index);
    view.Actions().OnUnlock.Raise();
    // The rest ends while the window asks for confirmation, so the tap comes too late and must
    // leave all 20 diamonds.
    mine.Do(
        {"until WinMergeMinerConfirm", "wait 0.6", "text diamondsInfo/label 20", "skip 4000", "tap btnOk", "wait 3"});
    CHECK_FALSE(cart->Item.IsEmitterLocked());
    mine.Do({"text diamondsInfo/label 20"});
}

TEST_CASE("a mine that can't be stored on opening leads back to the board without a message") {
    // The trigger makes updates of this table fail, while reading it still works.
    Mine mine("CREATE TRIGGER x BEFORE UPDATE ON merge_miner_board BEGIN SELECT RAISE(ABORT, 'no'); END");
    // The game is back at cell_00, where it started, and no OK may be on show.
    mine.Do({"wait 5", "expect cell_00", "absent OK"});
}
