// The merge board in the running game.
#include "game/merge_screen/merge_game_scene.h"

#include "engine/core/container.h"
#include "engine/scenes/scenes_manager.h"
#include "game/economy/player_game.h"
#include "game/hud/counters.h"
#include "game/orders/auto_tasks.h"
#include "game/tutorial/tutorial.h"
#include "tests/game/full_game.h"
#include "tests/logged.h"

using namespace Game;
using namespace Game::MergeGames;

namespace {

// The references to the scene and its board are taken once, after the base class has started the
// game. They stay bound to the scene that was current then, so a test that switches scenes must
// not use them, or the helpers built on them, afterwards. The cast throws if another kind of scene
// is current.
struct MergeScreen : FullGame {
    MergeGameScene& scene = dynamic_cast<MergeGameScene&>(*Container::Get<IScenesManager>()->CurSceneObject());
    const Board& board = *scene.Session().GetBoard();
    // With a fixed seed the choices made here are the same in each run, so a failure in one of the
    // long random tests can be repeated.
    Random random{1};

    Vector2 PlaceOf(int cell) const { return TheScreen().ToPixels(scene.View().Cells()[cell]->Center()); }
    // Draws cells until one has an item, so the board must hold at least one or the loop doesn't
    // end. The upper bound of an integer Range is excluded, which keeps the index valid.
    int ChooseItem() {
        for (;;) {
            const int cell = random.Range(0, board.CellsCount());
            if (board[cell].HasItem()) return cell;
        }
    }
    // Prefers the first cell, in board order, with which the item would merge, so that random play
    // leads to many merges. Otherwise it returns a random cell, which may be empty, occupied or
    // the item's own.
    int ChooseTarget(int item) {
        for (const BoardCell& cell : board) {
            if (scene.Session().Moves().WouldMerge(item, cell.Index)) return cell.Index;
        }
        return random.Range(0, board.CellsCount());
    }
    // Presses one position and releases another, as fast as the game accepts it.
    void Touch(Vector2 from, Vector2 to) {
        TheInput().PressMouse(from);
        // A pause after each step lets the game see the press, the move and the release one after
        // another. A whole touch takes 0.03 seconds.
        Wait(0.01);
        TheInput().MoveMouse(to);
        Wait(0.01);
        TheInput().ReleaseMouse(to);
        Wait(0.01);
    }
    // With the same cell twice this is a tap, otherwise a drag.
    void Touch(int from, int to) { Touch(PlaceOf(from), PlaceOf(to)); }
    void Tap(const std::string& name) {
        // Printed only if a check below fails, to help explain why the element couldn't be tapped.
        CAPTURE(app::FindObstacle(name));
        const auto middle = app::FindMiddle(name);
        // Ends the test here if no place to tap was found, because the next line dereferences it.
        REQUIRE(middle);
        Touch(*middle, *middle);
    }
    TaskBoard& Ribbon() const { return *scene.Host().GetInChildren<TaskBoard>(); }
    // Brings the item in through the stack and returns the cell it landed in. It asks the session
    // and not the scene, and at(0) throws if nothing could be taken.
    int PutOnBoard(const std::string& key) {
        Container::Get<IDbAccess>()->PushItemToStack(key, 1);
        return scene.Session().TakeFromStack().at(0).cell;
    }
};

}  // namespace

// Touches of a cell are ignored while an item is on its way there, so no interrupted flight may leave it busy.
TEST_CASE_FIXTURE(MergeScreen, "however hasty the player was, each cell shows its item and reacts to touches") {
    Container::Get<ITutorial>()->SetCompleted("*");
    for (int i = 0; i < 500; i++) {
        const int item = ChooseItem();
        // Range(0, 3) gives 0, 1 or 2, so about one touch in three is a tap on the item itself and
        // the others are drags.
        Touch(item, random.Range(0, 3) == 0 ? item : ChooseTarget(item));
        // This happens in 25 of the 500 rounds, so that new items fly in from the stack while
        // others are being dragged or merged.
        if (i % 20 == 0) {
            Container::Get<IDbAccess>()->PushItemToStack("aa1", 1);
            scene.TakeFromStack(scene.Host());
        }
        // Focus is lost and regained between two touches, with no wait in between, while flights
        // may still be under way.
        if (i % 30 == 0) {
            app->SetFocus(false);
            app->SetFocus(true);
        }
        // Only each seventh round rests for up to half a second. The others follow at once, so
        // touches keep interrupting the movements that earlier ones began.
        if (i % 7 == 0) Wait(random.Range(0.0f, 0.5f));
    }
    // Lets the last flights end, since the checks below describe a board at rest.
    Wait(2);
    for (const BoardCell& cell : board) {
        CAPTURE(cell.Index);
        const Object& item = scene.View().Cells()[cell.Index]->Item().Host();
        // A blocker has a picture too, even where the cell doesn't count as having an item.
        CHECK(item.IsActive() == (cell.HasItem() || cell.Item.Blocker));
        // A movement that was cut short must not leave the item larger or smaller than normal.
        CHECK(item.Scale().x == doctest::Approx(1));
        if (!cell.HasItem()) continue;
        // If the cell was still selected from before, the check below would pass even though the
        // tap was ignored.
        scene.View().Unselect();
        Touch(cell.Index, cell.Index);
        CHECK(scene.View().Selected() == cell.Index);
    }
}

TEST_CASE_FIXTURE(MergeScreen, "a dragged item is where the finger is, and its cell is empty meanwhile") {
    // Finds the first unlocked and unblocked cell with or without an item. The result isn't
    // compared with the end of the board, so the starting board must have a cell of both kinds.
    const auto first = [&](bool hasItem) {
        const auto fits = [&](const BoardCell& cell) {
            return cell.HasItem() == hasItem && !cell.Item.IsLocked() && !cell.Item.Blocker;
        };
        return std::ranges::find_if(board, fits)->Index;
    };
    const int from = first(true), to = first(false);
    const BoardView& view = scene.View();
    Container::Get<ITutorial>()->SetCompleted("*");
    TheInput().PressMouse(PlaceOf(from));
    Wait(0.01);
    TheInput().MoveMouse(PlaceOf(to));
    Wait(0.01);
    REQUIRE(view.Held().IsHeld());
    // The finger is given in pixels but the positions are compared in the world, so this also
    // covers the conversion in PlaceOf.
    CHECK((view.Held().Body().WorldPosition() - view.Cells()[to]->Center()).Length() < 1);
    // Only the picture in the cell is hidden while the item is held. The drop is checked on the
    // board itself, after the release.
    CHECK_FALSE(view.Cells()[from]->Item().Host().IsActive());
    TheInput().ReleaseMouse(PlaceOf(to));
    Wait(1);
    CHECK((board[to].HasItem() && !board[from].HasItem()));
}

TEST_CASE_FIXTURE(MergeScreen, "the stack shows a reward once its picture has arrived") {
    const auto rows = Container::Get<IDbAccess>();
    const auto counters = Container::Get<Game::UI::ICurrencyUIHandlersManager>();
    // Gives -1 if no stack is visible, which differs from a visible stack that shows 0.
    const auto shown = [] {
        const Object* stack = app::FindVisible("stack");
        return stack ? stack->Get<ItemsStack>()->Count() : -1;
    };
    // The hold must exist before the reward is pushed. As long as this pointer lives the reward
    // isn't counted, and resetting it shows the reward without any wait.
    std::shared_ptr<void> held = counters->HoldItems(1);
    rows->PushItemToStack("aa1", 1);
    CHECK(shown() == 0);  // but there is a place for it
    held = nullptr;
    CHECK(shown() == 1);
    counters->SuspendUpdate();
    rows->PushItemToStack("aa2", 2);
    Wait(1);
    // Three items are stored by now, one and then two, but the count stays at 1 while updates are
    // suspended.
    CHECK(shown() == 1);  // a window may show the reward meanwhile
    // The returned number identifies the flight, so that it can be cancelled below. Doctest runs
    // the test from its start for each subcase, so each of them begins with this flight 0.3
    // seconds under way.
    const int flight = counters->AnimateToStack(Object::Make("reward", &scene.Host()), 2);
    Wait(0.3);
    CHECK(shown() == 1);
    SUBCASE("it lands") {
        Wait(0.6);
        CHECK(shown() == 3);
    }
    SUBCASE("it is cancelled") {
        // Cancelling counts the two items at once, 1 + 2 = 3, instead of losing them with their
        // picture.
        counters->CancelAnimation(flight);
        CHECK(shown() == 3);
    }
    SUBCASE("the player is faster") {
        // The numbers are the counts expected after each of the three takes. A stack that has
        // vanished gives -1, which max turns into 0, so it doesn't matter whether it is still
        // visible after the last one.
        for (const int left : {1, 1, 0}) {
            scene.TakeFromStack(scene.Host());
            CHECK(std::max(shown(), 0) == left);
        }
        Wait(1);
        // By now the flight would have landed. It must not bring back a stack whose items are
        // already taken.
        CHECK(shown() == -1);
    }
    SUBCASE("the player leaves, and comes back") {
        const auto scenes = Container::Get<IScenesManager>();
        scenes->SwitchScene("main_screen").RunDetached();
        // The switch runs detached, so time has to pass before the other scene can be expected.
        Wait(5);
        // A flight that began on the merge screen must not go on after that screen is left.
        CHECK(counters->IsQuiet());
        // This suspension begins while the player is away. The stack of the newly opened screen
        // must nevertheless show all three items, and a fourth as soon as it is pushed.
        counters->SuspendUpdate();
        scenes->SwitchScene("merge_game").RunDetached();
        Wait(5);
        CHECK(shown() == 3);
        rows->PushItemToStack("aa1", 1);
        CHECK(shown() == 4);
    }
}

TEST_CASE_FIXTURE(MergeScreen, "the board shows what a script changes about an item") {
    const int cell = PutOnBoard("aa2");
    const UiBoardItem& item = scene.View().Cells()[static_cast<size_t>(cell)]->Item();
    // The snippets below use BubbleType, so this import has to run first.
    scene.Script().LuaObject->Run("import('Game', 'Game.MergeGames')", "test");
    const auto run = [&](const std::string& code) {
        // For cell 12 and the first change this runs "local item = this:GetItem(12) item.Locked =
        // true". The item is looked up again for each snippet.
        scene.Script().LuaObject->Run(fmt::format("local item = this:GetItem({}) {}", cell, code), "test");
        Wait(0.1);
    };
    run("item.Locked = true");
    CHECK(item.Host().Find("webObject")->IsActive());
    run("item.TaskMark = true");
    CHECK(item.Host().Find("taskMark")->IsActive());
    run("item:AssignBubble(BubbleType.UnlockByAds)");
    // The mark was set by the script just before, but an item in a bubble doesn't keep it.
    CHECK_FALSE(item.Host().Find("taskMark")->IsActive());
    CHECK(scene.Session().FindDifferences().empty());
}

TEST_CASE_FIXTURE(MergeScreen, "a script that destroys the view of an item costs only that view") {
    const int cell = PutOnBoard("aa1"), twin = PutOnBoard("aa1");
    Container::Get<ITutorial>()->SetCompleted("*");
    Wait(1);
    Touch(twin, cell);
    const Errors errors;
    // The errors are collected from just before this line, so the count below includes what the
    // missing view causes.
    Destroy(scene.View().Cells()[static_cast<size_t>(cell)]->Item().Host());  // while the twin falls onto it
    Wait(2);
    // Two aa1 still become aa2 on the board, because the merge doesn't depend on the view.
    CHECK(board[cell].Item.Key == "aa2");
    CHECK(errors.lines.size() < 10);  // not one in each frame
}

TEST_CASE_FIXTURE(MergeScreen, "whatever scripts change during play, the picture, the orders and the storage follow") {
    Container::Get<ITutorial>()->SetCompleted("*");
    const char* const changes[] = {
        "item.Locked = true",
        "item.Locked = false",
        "item:IncLevel()",
        "item:DecLevel()",
        "item:AssignBubble(BubbleType.UnlockByDiamonds)",
        "item:RemoveBubble()",
        "item:UnlockBox()",
        "item:OnBoxTimeFinished()",
        "item:OpenChest()",
        "item:OnCycleTimeFinished()",
        "item:ResetCycle(4000000000)",
        "item:SetMergeTournamentReward(5)",
        "item:AssignKey('ab2')",
        "item:Assign('ea', 1)",
        "item:Hide()",
        "this.Board:PutInventoryItem('bB1')",
        "this:OnClickItem(this:GetCell({0}))",
    };
    scene.Script().LuaObject->Run("import('Game', 'Game.MergeGames')", "test");
    for (int i = 0; i < 500; i++) {
        const int item = ChooseItem();
        const std::string change = changes[random.Range(0, static_cast<int>(std::size(changes)))];
        // The change is formatted by itself first, since the last one has a placeholder for the
        // cell: for cell 7 it becomes "this:OnClickItem(this:GetCell(7))". Any other braces in a
        // change would have to be doubled.
        scene.Script().LuaObject->Run(
            fmt::format("local item = this:GetItem({0}) {1}", item, fmt::format(fmt::runtime(change), item)), "test");
        // About half of the changes are followed by a touch of the same cell, so the script and
        // the finger compete for one item.
        if (random.Range(0, 2) == 0) Touch(item, random.Range(0, 3) == 0 ? item : ChooseTarget(item));
        if (i % 7 == 0) Wait(random.Range(0.0f, 0.5f));
    }
    Wait(3);
    CHECK(scene.Session().FindDifferences().empty());
    // Read after the wait, so that the marks are compared with the orders as they are at the end.
    const std::set<std::string> needed = Ribbon().GetTaskItemsKeys();
    for (const BoardCell& cell : board) {
        CAPTURE(cell.Index);
        const Object& shown = scene.View().Cells()[static_cast<size_t>(cell.Index)]->Item().Host();
        CHECK(shown.IsActive() == (cell.HasItem() || cell.Item.Blocker));
        if (!cell.HasItem()) continue;
        CHECK(shown.Find("webObject")->IsActive() == cell.Item.IsLocked());
        CHECK(shown.Find("bubble")->IsActive() == cell.Item.InBubble());
        // The mark needs both: the item can be ordered in its present state, and an order on the
        // ribbon asks for its key.
        CHECK(shown.Find("taskMark")->IsActive() == (BoardMoves::CanBeOrdered(cell) && needed.contains(cell.Item.Key)));
    }
}

TEST_CASE_FIXTURE(MergeScreen, "a script that removes the dragged item ends the drag, and nothing is left of either") {
    Container::Get<ITutorial>()->SetCompleted("*");
    const int cell = PutOnBoard("aa2"), other = PutOnBoard("ab2");
    Wait(1);
    const auto run = [&](const std::string& code) {
        scene.Script().LuaObject->Run(
            fmt::format("local item, other = this:GetItem({}), this:GetItem({}) {}", cell, other, code), "test");
        Wait(0.1);
    };
    // The mouse stays pressed until after the scripts have run, so they change the items in the
    // middle of a drag.
    TheInput().PressMouse(PlaceOf(cell));
    Wait(0.01);
    TheInput().MoveMouse(PlaceOf(other));
    Wait(0.01);
    REQUIRE(scene.View().Held().IsHeld());
    run("other:AssignKey('ab3') item:AssignKey('aa3')");
    // A new key on the held item or on the one below it doesn't end the drag. Only removing the
    // held item does.
    CHECK(scene.View().Held().IsHeld());
    run("item:Hide()");
    CHECK_FALSE(scene.View().Held().IsHeld());
    CHECK(scene.View().Selected() == -1);
    // The release comes when nothing is held any more, so it must neither drop something on the
    // other cell nor bring the item back.
    TheInput().ReleaseMouse(PlaceOf(other));
    Wait(1);
    CHECK_FALSE(board[cell].HasItem());
    CHECK(board[other].Item.Key == "ab3");
    CHECK(scene.Session().FindDifferences().empty());
}

TEST_CASE_FIXTURE(MergeScreen, "a suitcase that a script removes on its way to the board doesn't open there") {
    Container::Get<IDbAccess>()->PushItemToStack("bM1", 1);
    Wait(1);
    scene.TakeFromStack(scene.Host());
    // The board already has the item while its picture is still flying, which is why it can be
    // found and hidden before it arrives.
    const int cell = std::ranges::find(board, "bM1", [](const BoardCell& each) { return each.Item.Key; })->Index;
    scene.Script().LuaObject->Run(fmt::format("this:GetItem({}):Hide()", cell), "test");
    Wait(2);
    CHECK_FALSE(scene.View().Cells()[static_cast<size_t>(cell)]->Item().Host().IsActive());
}

TEST_CASE_FIXTURE(MergeScreen, "what a script moves is stored in one place, even if no further frame comes") {
    REQUIRE(scene.Session().Inventory().Put(PutOnBoard("aa3")));
    const auto run = [&](const std::string& code) { scene.Script().LuaObject->Run(code, "test"); };
    // Counts what the next start would find if the game was killed now.
    const auto stored = [rows = Container::Get<IDbAccess>()] {
        // Counts aa3 in the stored bag and on the stored board together. A move stored by halves
        // would change the sum: one more if both places have the item, one less if neither has.
        const auto inBag = rows->ReadInventory();
        return std::ranges::count(inBag, "aa3", &MergeGameItem::Key) +
               std::ranges::count_if(rows->ReadBoard(), [](const auto& cell) { return cell.second.Key == "aa3"; });
    };
    const auto before = stored();
    int kills = 0;
    // Adds 1 when the stored count is right at the moment of the call, in the middle of a script
    // and before any further frame.
    scene.Script().LuaObject->Set("kill", Action<>([&] { kills += stored() == before; }));
    // The bag and the moved item are globals because later snippets use them. The slot, its key
    // and its data are local to one snippet.
    run("bag = this.settings.Resm.Inventory");
    // The key and data are copied out first, since one of the orders below removes the slot before
    // it puts the item on the board.
    const std::string slot = "local slot = bag.Items[0] local key, data = slot.Key, slot.Data ";
    const std::string putOnBoard = "moved = this.Board:PutInventoryItem(key, data) kill() ";
    const std::string takeFromBag = "bag:RemoveItem(slot) kill() ";
    const std::string putInBag = "bag:TryPutItemToInventory(moved.BoardItem) kill() ";
    const std::string takeFromBoard = "moved.BoardItem:Hide() kill() ";
    // The item goes to the board, back to the bag and to the board again. The first two moves add
    // it to the new place before removing it from the old one, and the third does the reverse.
    for (const std::string& code :
         {slot + putOnBoard + takeFromBag, putInBag + takeFromBoard, slot + takeFromBag + putOnBoard}) {
        CAPTURE(code);
        run(code);
        CHECK(stored() == before);
        CHECK(scene.Session().FindDifferences().empty());
    }
    // Three snippets with two calls of kill each give 6, so the count was right at every one of
    // them.
    CHECK(kills == 6);
    // The change is made inside the hook, so what the hook does must be stored as well, not only
    // what came before it.
    run("function extern_OnFocusLost() moved.BoardItem:IncLevel() end");
    scene.LoseFocus();
    CHECK(scene.Session().FindDifferences().empty());
    // Here the change is made just before the pause, with no frame in between to store it.
    run("moved.BoardItem:IncLevel()");
    app->SetPaused(true);
    CHECK(scene.Session().FindDifferences().empty());
}

// The hooks are called after a sale or an order is stored, and the script taps whatever it finds.
TEST_CASE_FIXTURE(MergeScreen, "no item counts twice because a script taps it while it leaves the board") {
    Container::Get<ITutorial>()->SetCompleted("*");
    const auto gold = [] { return Container::Get<IPlayerGame>()->GetCurrencyValue(CurrencyType::Gold); };
    scene.Script().LuaObject->Run(
        "function extern_OnCellDoubleClick(cell) this:OnClickItem(cell) this:OnClickItem(cell) end", "test");
    const int coin = PutOnBoard("cG1");
    Wait(1);
    const int64_t before = gold();
    Touch(coin, coin);
    Touch(coin, coin);
    Wait(1);
    // The coin is worth 5. If the clicks that the hook adds were counted too, the sum would be
    // higher.
    CHECK(gold() == before + 5);
    CHECK_FALSE(board[coin].HasItem());
}

TEST_CASE_FIXTURE(MergeScreen, "if something fails while a guest is served, the next one can be served nevertheless") {
    Container::Get<ITutorial>()->SetCompleted("*");
    for (const char* key : {"aa2", "ab2"}) PutOnBoard(key);
    scene.View().Show({{.what = BoardEvent::What::Changed}});
    TaskCell& card = *Ribbon().Cells().at(0);
    REQUIRE(card.GetTask()->ToString() == "aa2");
    Tap("btnComplete");
    CHECK(card.IsBeingServed());
    const Errors errors;
    // The body disappears while the order is being served, which makes showing the filled order
    // fail halfway.
    Destroy(card.Body());
    Wait(3);
    // Guards the next line, which reads the first error.
    REQUIRE_FALSE(errors.lines.empty());
    CHECK(errors.lines[0].contains("A filled order can't be shown"));
    // The order that failed is gone, and the next guest has moved up to the first place.
    REQUIRE(Ribbon().Cells().at(0)->GetTask()->ToString() == "ab2");
    Tap("btnComplete");
    CHECK(Ribbon().Cells().at(0)->IsBeingServed());
}

TEST_CASE_FIXTURE(MergeScreen, "a new batch of endless orders is on the ribbon at once") {
    const auto resources = Container::Get<IMergeGameResourceManager>();
    resources->SetEndlessMode(true);
    // Only the endless generators are emptied. For the others the cast gives null, and their
    // orders stay.
    for (const auto& source : resources->Orders()->Generators()) {
        if (auto* endless = dynamic_cast<EndlessTaskGenerator*>(source.get())) endless->Cleanup();
    }
    Ribbon().UpdateTasks(false);
    // There is no wait before this check, so the new orders must be there when UpdateTasks
    // returns.
    CHECK(Ribbon().Cells().size() == 5);  // with the story's
}

TEST_CASE_FIXTURE(MergeScreen, "guests who come with a new balance find what is already on the board") {
    const auto resources = Container::Get<IMergeGameResourceManager>();
    PutOnBoard("ab2");
    Wait(1);
    // The item is on the board, but none of the present guests wants it yet.
    CHECK(Ribbon().GetTasksToCompleteCount() == 0);
    Container::Get<IDbAccess>()->CompleteTask({0, 0});
    // The event is raised by hand, and the order it brings must count ab2 as present at once,
    // without a further change on the board.
    resources->OnEndlessModeChanged.Raise(false);
    CHECK(Ribbon().GetTasksToCompleteCount() == 1);
}

// At the second tap, the next item has already moved into the slot.
TEST_CASE_FIXTURE(MergeScreen, "a double tap in the inventory takes out only one item") {
    Container::Get<ITutorial>()->SetCompleted("*");
    for (const char* key : {"aa1", "aa2", "aa3"}) REQUIRE(scene.Session().Inventory().Put(PutOnBoard(key)));
    // Each slot adds its key and a blank, so an empty one adds just the blank. With six slots,
    // "aa2 aa3" is followed by five blanks: one after aa3 and four for empty slots.
    const auto left = [this] {
        std::string keys;
        for (const auto& slot : scene.Session().Inventory().Slots()) keys += slot->Key + " ";
        return keys;
    };
    Tap("btnInventory");
    Wait(1);
    // There is no rest between the two taps, so the second comes before the inventory accepts
    // another one. After a second's wait, a tap takes out the next item.
    for (int tap = 0; tap < 2; tap++) Tap("items");
    CHECK(left() == "aa2 aa3     ");
    Wait(1);
    Tap("items");
    CHECK(left() == "aa3      ");
}
