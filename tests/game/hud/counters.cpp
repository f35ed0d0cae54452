/*
 * Tests how the currency counters run, stop and continue while rewards fly to them, and how
 * windows and the top bar behave around that. Most cases use Purse, a bare page with one gold
 * counter, a layer for the flying pieces and its own loop of short frames. There, earning suspends
 * the counter first, and the end of a flight or an explicit call lets it continue. The callbacks
 * write into a string, so that a case can check both how often and in which way flights have
 * ended. The cases about windows and the top bar mostly start the full game and tap its buttons.
 */
#include "game/hud/counters.h"

#include "engine/core/container.h"
#include "engine/ui/windows/window_stack.h"
#include "game/hud/currency_counter.h"
#include "game/hud/currency_ui_handlers_manager.h"
#include "game/hud/top_panel.h"
#include "game/tasks/win_daily_tasks.h"
#include "platform/app/step_player.h"
#include "platform/base/frame.h"
#include "platform/lua/state.h"
#include "platform/objects/frame_handlers.h"
#include "platform/objects/template.h"
#include "tests/game/full_game.h"
#include "tests/game/player_services.h"
#include "tests/logged.h"
#include "tests/platform/empty_page.h"

using namespace Game;

namespace {

// The flying pieces need this layer: its helper names the object "@popupPrefab", which has an icon
// and a label. One case destroys the layer to end the flights.
constexpr std::string_view layer =
    R"({"path":"layer","has":[{"is":"Game.UI.CurrencyAnimationHelper","popupPrefab":"@popupPrefab"}]}
{"path":"@popupPrefab","has":[{"is":"Game.Group"},)"
    R"({"is":"DeduzUrazod.UI.PopupInfoPrefab","imageObj":"icon","textObj":"label"}]}
{"path":"@popupPrefab/label","has":[{"is":"Game.Text"}]}
{"path":"@popupPrefab/icon","has":[{"is":"Game.Image"}]})";
// The number 4 has to match CurrencyType::Gold, which is what Purse credits. The icon is far from
// the point {0, 0} where Fly starts, so that pieces are under way for a while.
constexpr std::string_view gold =
    R"({"path":"gold","has":[{"is":"Game.UI.CurrencyCounter","currency":4,"label":"label","icon":"icon"}]}
{"path":"gold/label","has":[{"is":"Game.Text"}]}
{"path":"gold/icon","pos":[0,700],"size":[50,50],"has":[{"is":"Game.Image"}]})";

// A player with 100 gold, and the counter for it.
struct Purse : BoardAndPlayer, EmptyPage {
    std::shared_ptr<Game::UI::ICurrencyUIHandlersManager> counters;
    Object* counter = nullptr;
    std::string recorded;  // what the callbacks reported

    // The gold is credited and the manager registered before the counter is copied into the page,
    // so that it starts out at 100 and doesn't have to run there.
    Purse() {
        Container::Register<IWindowsManager>(Make<WindowsManager>());
        ThePlayer().ModifyCurrency(CurrencyType::Gold, 100);
        Object::Copy(Template::Parse("layer", layer)->Root(), root);
        counters = Make<Game::UI::CurrencyUIHandlersManager>();
        Container::Register(counters);
        counter = &Object::Copy(Template::Parse("gold", gold)->Root(), root);
        Wait(0.02);
    }
    ~Purse() {
        counters.reset();
        Clear();
    }
    // Runs whole frames of 0.02 seconds, 25 of them for half a second. Rounding keeps a quotient
    // just below a whole number from losing a frame.
    static void Wait(double seconds) {
        for (int i = 0; i < static_cast<int>(std::lround(seconds / 0.02)); i++) {
            Frame frame(0.02, 0.02);
            TheFrameHandlers().RunFirstUpdates();
            TheFrameHandlers().RunUpdates();
            frame.Animate();
        }
    }
    std::string Shown() const { return counter->Find("label")->Get<Text>()->GetText(); }
    // Suspends before the credit; the other way round, the counter could start to run at once. It
    // then stays suspended until something resumes it.
    void Earn(int amount) const {
        counters->SuspendUpdate();
        ThePlayer().ModifyCurrency(CurrencyType::Gold, amount);
    }
    // Returns the number by which the flight can be cancelled, or 0 if nothing flies. The callback
    // tells a cancelled flight from a regular end.
    int Fly(int pieces, CurrencyType currency = CurrencyType::Gold) {
        return counters->AnimateCharging(currency, pieces, {0, 0},
                                         [this](bool forced) { recorded += forced ? "forced " : "landed "; });
    }
};

}  // namespace

TEST_CASE("a counter runs at 50 a second or faster, and for 1.5 seconds at most") {
    const Purse purse;
    CHECK(purse.Shown() == "100");
    // At 50 a second, 10 take 0.2 seconds: not finished after 0.1, but after 0.3.
    purse.Earn(10);
    purse.counters->ResumeUpdate();
    purse.Wait(0.1);
    CHECK(purse.Shown() != "110");
    purse.Wait(0.2);
    CHECK(purse.Shown() == "110");
    // 800 would take 16 seconds at that speed, so the limit of 1.5 applies, which lies between the
    // checks at 1.4 and 1.6.
    purse.Earn(800);
    purse.counters->ResumeUpdate();
    purse.Wait(1.4);
    CHECK(purse.Shown() != "910");
    purse.Wait(0.2);
    CHECK(purse.Shown() == "910");
}

TEST_CASE("a counter formats its amount with the text that its label has in the template") {
    const Purse purse;
    std::string file(gold);
    // Adds the property just before the brace that closes the label's text component. The counter
    // of Purse keeps the template without it.
    file.insert(file.find('}', file.find("Game.Text")), R"(,"text":"{0} coins")");
    const Object& counter = Object::Copy(Template::Parse("gold", file)->Root(), purse.root);
    purse.Wait(0.02);
    CHECK(counter.Find("label")->Get<Text>()->GetText() == "100 coins");
}

TEST_CASE("a suspended counter resumes however the flight ends") {
    Purse purse;
    // This part runs anew for each subcase: the balance is 150 already, but the suspended counter
    // has to stay at 100.
    purse.Earn(50);
    purse.Wait(0.5);
    CHECK(purse.Shown() == "100");
    // Three pieces cause one callback, not three. No call to ResumeUpdate is needed, as the
    // landing resumes the counter.
    SUBCASE("the first piece lands") {
        purse.Fly(3);
        purse.Wait(0.8);
        CHECK(purse.Shown() == "100");
        purse.Wait(2.5);
        CHECK(purse.recorded == "landed ");
    }
    SUBCASE("it is cancelled") {
        purse.counters->CancelAnimation(purse.Fly(3));
        // Checked without a wait in between, since the callback has to come during the
        // cancellation.
        CHECK(purse.recorded == "forced ");
        purse.Wait(1.5);
    }
    // With no flight to wait for, the callback comes at once and as a regular end; otherwise the
    // counter would remain suspended.
    SUBCASE("nothing can fly") {
        CHECK(purse.Fly(0) == 0);
        CHECK(purse.recorded == "landed ");
        purse.Wait(1.5);
    }
    // Purse has a counter for gold only.
    SUBCASE("there is no counter to fly to") {
        CHECK(purse.Fly(3, CurrencyType::Diamonds) == 0);
        CHECK(purse.recorded == "landed ");
        purse.Wait(1.5);
    }
    // The missing 50 take one second, so the waits of 1.5 seconds in the subcases suffice.
    CHECK(purse.Shown() == "150");
}

TEST_CASE("a script decides when the counters continue after flights of single objects") {
    Purse purse;
    purse.Earn(50);
    LuaState lua("test");
    lua.Set("counters", purse.counters);
    // The second flight starts in the callback of the first, so the flag is set only when both
    // have landed.
    lua.Run(R"(
        import("Game", "Game")
        counters:AnimateCharging(CurrencyType.Gold, Vector2(0, 0), function() counters:AnimateCharging(CurrencyType.Gold,
            Vector2(0, 0), function() hasLanded = true end) end))",
            "test");
    purse.Wait(1);
    CHECK(purse.Shown() == "100");
    purse.Wait(2);
    CHECK(lua.Run("return hasLanded", "test").at(0).To<bool>());
    // Unlike a flight of several pieces, these leave the counter suspended, so that a script can
    // chain them and resume once at the end.
    CHECK(purse.Shown() == "100");
    lua.Run("counters:ResumeUpdate()", "test");
    purse.Wait(1.5);
    CHECK(purse.Shown() == "150");
}

TEST_CASE("a flight that the callback of a cancelled one starts ends at once") {
    Purse purse;
    bool isOver = false;
    // The inner flight starts while the outer one is being cancelled. It has to end within the
    // same call, as forced, or CancelAnimation would return with something still flying.
    const int flight = purse.counters->AnimateCharging(CurrencyType::Gold, 3, {0, 0}, [&](bool) {
        purse.Fly(3);
        isOver = true;
    });
    purse.counters->CancelAnimation(flight);
    CHECK(purse.recorded == "forced ");
    CHECK(isOver);
    CHECK(purse.counters->IsQuiet());
}

TEST_CASE("flights end with the layer in which they are, and can still be cancelled then") {
    Purse purse;
    const int flight = purse.Fly(3);
    // The end is reported during the destruction, without another frame.
    Destroy(*purse.root->Find("layer"));
    CHECK(purse.recorded == "forced ");
    purse.Wait(0.1);
    // The caller may still hold the number of a flight that is over, so cancelling it has to be
    // harmless.
    purse.counters->CancelAnimation(flight);
}

TEST_CASE("more pieces fly for more, up to a limit") {
    // Each row has the value, the minimum, the maximum and the expected number of pieces. It is no
    // plain clamping: 0 with both limits at 0 still gives one piece, and 3 between 1 and 5 gives
    // 6.
    const std::array<std::array<int, 4>, 5> cases{
        {{5, 1, 10, 5}, {1, 1, 10, 1}, {99, 1, 10, 10}, {0, 0, 0, 1}, {3, 1, 5, 6}}};
    for (const auto& [value, minimum, maximum, pieces] : cases)
        CHECK(Game::UI::CalcObjectsQuantity(value, minimum, maximum) == pieces);
}

TEST_CASE("suspending only the topmost counters leaves those below running") {
    const Purse purse;
    // A quiet counter here is one that isn't suspended.
    const auto follows = [](const Object& counter) { return counter.Get<Game::UI::CurrencyCounter>()->IsQuiet(); };
    Object& inWindow = Object::Copy(Template::Parse("gold", gold)->Root(), purse.root);
    purse.Wait(0.02);
    // Of the two gold counters, the one copied in later is on top and has to stop.
    purse.counters->SuspendUpdate(true);
    CHECK(!follows(inWindow));
    CHECK(follows(*purse.counter));
    // With that one hidden, the counter of Purse becomes the topmost, so the same call now reaches
    // it.
    inWindow.SetActive(false);
    purse.counters->SuspendUpdate(true);
    CHECK(!follows(*purse.counter));
}

TEST_CASE("a counter that appears shows the present balance, and is where rewards fly from then on") {
    const Purse purse;
    Object::Copy(Template::Parse("gold", gold)->Root(), purse.root);
    // The balance changes while this counter is hidden and the updates are suspended. It still has
    // to show 150 as soon as it is active, without a frame in between.
    purse.counter->SetActive(false);
    purse.Earn(50);
    purse.counter->SetActive(true);
    CHECK(purse.Shown() == "150");
    // The other counter was added later, but the one that appeared last receives the rewards.
    CHECK(&purse.counters->GetHandler(CurrencyType::Gold)->Host() == purse.counter);
}

TEST_CASE("copies fly to any target, even a moving one, and each reports its arrival") {
    Purse purse;
    // The original is hidden and only serves as a model for the copies.
    Object& leaf = Object::Make("leaf", purse.root);
    leaf.SetActive(false);
    const Ref<Object> goal = &Object::Make("goal", purse.root);
    goal->SetWorldPosition({0, 300});
    const auto fly = [&](int pieces) {
        return purse.counters->Fly({.original = &leaf, .pieces = pieces, .goal = goal, .onArrived = [&](int piece) {
            purse.recorded += fmt::format("{} ", piece);
        }, .onComplete = [&](bool forced) { purse.recorded += forced ? "forced" : "landed"; }});
    };
    SUBCASE("all arrive") {
        fly(3);
        CHECK(!purse.counters->IsQuiet());
        purse.Wait(0.7);
        // Moves the target during the flight; all pieces still have to arrive, in order, before
        // the completion is reported.
        goal->SetWorldPosition({300, 300});
        purse.Wait(1.5);
        CHECK(purse.recorded == "0 1 2 landed");
    }
    // No piece reports an arrival then, only the completion comes, as forced.
    SUBCASE("it is cancelled") {
        purse.counters->CancelAnimation(fly(3));
        CHECK(purse.recorded == "forced");
    }
    // Losing the target is no cancellation: the piece still reports its arrival, and the flight
    // ends regularly.
    SUBCASE("the target is destroyed") {
        fly(1);
        purse.Wait(0.1);
        Destroy(*goal);
        purse.Wait(2);
        CHECK(purse.recorded == "0 landed");
    }
    SUBCASE("nothing can fly") {
        CHECK(fly(0) == 0);
        CHECK(purse.recorded == "landed");
    }
    CHECK(purse.counters->IsQuiet());
}

TEST_CASE("board items and currencies without a counter fly to the place that the visible screen has for them") {
    Purse purse;
    Object& board = Object::Make("board", purse.root);
    Object& garden = Object::Make("garden", purse.root);
    for (Object* target : {&board, &garden}) {
        target->Add<Game::UI::CurrencyUIHandlerStub>();
        target->SetSize({50, 50});
    }
    board.SetAnchoredPosition({0, 300});
    const auto goal = [&](CurrencyType currency = CurrencyType::Unknown) {
        const Ref<Object> flying = &Object::Make("parcel", purse.root);
        flying->SetSize({50, 50});
        float highest = 0;
        const auto land = [&](bool) { purse.recorded += "landed "; };
        REQUIRE((currency == CurrencyType::Unknown ? purse.counters->AnimateToStack(*flying, 1, land)
                                                   : purse.counters->AnimateCharging(currency, *flying, land)) > 0);
        // The reference becomes null once the flying object is destroyed, which ends the loop. The
        // height is overwritten in each frame, so the result is the last one before that, which
        // tells the two places apart.
        while (flying) {
            purse.Wait(0.02);
            highest = flying ? flying->WorldPosition().y : highest;
        }
        return highest;
    };
    garden.SetActive(false);
    CHECK(goal() > 250);
    CHECK(goal(CurrencyType::Diamonds) > 250);
    garden.SetActive(true);
    board.SetActive(false);
    CHECK(goal() == 0);
    CHECK(purse.recorded == "landed landed landed ");
    // In a page without these places, the same call returns 0, since there is no counter for
    // diamonds.
    CHECK(purse.Fly(3, CurrencyType::Diamonds) > 0);
    purse.Wait(3);
    CHECK(purse.recorded == "landed landed landed landed ");
    garden.SetActive(false);
    Object& parcel = Object::Make("parcel", purse.root);
    // With both places hidden, there is no target left.
    CHECK(purse.counters->AnimateToStack(parcel) == 0);
}

TEST_CASE("scripts throw up items and currencies that the player has received") {
    const Purse purse;
    const auto file = Template::Parse("thrower", R"({"path":"thrower","has":[{"is":"Game.UI.MergeItemAnimator"},)"
                                                 R"({"is":"Game.UI.RewardsAnimator"}]})");
    LuaState lua("test");
    lua.Set("thrower", Ref<Object>(&Object::Copy(file->Root(), purse.root)));
    // Counts regular ends only. Three throws are made, one of them with the key "unknown1", and
    // two such ends are expected.
    lua.Run(R"(
        import("Game", "Game")
        ended = 0
        local function count(forced) if not forced then ended = ended + 1 end end
        thrower:Get "Game.UI.MergeItemAnimator":Throw("aa1", 2, Vector2(0, 0), 70, 0, count)
        thrower:Get "Game.UI.MergeItemAnimator":Throw("unknown1", 2, Vector2(0, 0), 70, 0, count)
        thrower:Get "Game.UI.RewardsAnimator":ThrowCurrency(CurrencyType.Gold, 5, Vector2(0, 0), 70, count))",
            "test");
    purse.Wait(0.5);
    CHECK(lua.Run("return ended", "test").at(0).To<int>() == 0);
    purse.Wait(1.5);
    CHECK(lua.Run("return ended", "test").at(0).To<int>() == 2);
}

TEST_CASE("queued windows don't wait for the store's rating dialog if the player doesn't") {
    // Has to be set before the dialog is launched. The answer is held back long enough for the
    // player to leave the window first.
    TheEnvironment().answers["review.Launch"] = R"({"after": 5})";
    FullGame game;
    app::StepPlayer steps(*game.app);
    const auto windows = Container::Get<IWindowsManager>();
    const auto player = Container::Get<IPlayerGame>();
    player->ModifyCurrency(CurrencyType::XpPoints, 400);  // only experienced players are asked
    game.Wait(3);
    windows->RemoveWindowFromQueue("WinPlayerLevelUp");
    steps.Play({0, "tap", "btnOk"});
    game.Wait(3);
    // Read after the level window has been confirmed, so that its reward isn't taken for the one
    // for rating.
    const int64_t diamonds = player->GetCurrencyValue(CurrencyType::Diamonds);
    Open("WinRateUs");
    game.Wait(0.5);
    steps.Play({0, "tap", "btnOk"});
    game.Wait(0.5);
    // The player cancels while the answer is still pending, so the next window has to appear
    // within the second that follows.
    steps.Play({0, "tap", "btnCancel"});
    windows->PushWindow("WinSettings");
    game.Wait(1);
    CHECK(windows->GetWindow("WinSettings"));
    game.Wait(5);
    // The late answer still brings the reward, although its window was left long ago.
    CHECK(player->GetCurrencyValue(CurrencyType::Diamonds) > diamonds);
}

TEST_CASE("before a screen with a bar has appeared, changing the bar logs an error") {
    const Errors errors;
    Game::UI::TopPanel panel;
    panel.SetVisible(true);
    panel.SetTopMost(true);
    CHECK(!panel.Visible());
    CHECK(!panel.TopMost());
    // One line for each of the four calls, so reading the state logs an error too, and returns
    // false.
    CHECK(errors.lines.size() == 4);
}

TEST_CASE("the top bar is disabled while a window waits, and enabled again however that ends") {
    FullGame game;
    app::StepPlayer player(*game.app);
    const auto windows = Container::Get<IWindowsManager>();
    Open("WinWaiting", {std::string("A moment")});
    game.Wait(0.5);
    // Removes the waiting window without its regular way of closing. The tap below then reaches
    // the button only if the bar is enabled again.
    windows->DestroyAllWindows();
    game.Wait(0.5);
    player.Play({0, "tap", "btnSettings"});
    game.Wait(0.5);
    CHECK(windows->GetWindow("WinSettings"));
}

TEST_CASE("the daily tasks can be closed, and the counters continue, if a reward can't be shown") {
    // Set before the game is created, so that the daily tasks are already active at its start.
    TheEnvironment().remote["daily_tasks"] = R"({"active":1})";
    FullGame game;
    app::StepPlayer player(*game.app);
    game.Wait(1);
    const auto tasks = Container::Get<GameTasks::IGameTasksManager>();
    for (int i = 0; i < 4; i++) tasks->RegisterSimpleActivity(GameTasks::GameTaskType::Tasks);
    const Ref<WindowAbstract> window = Open("WinDailyTasks");
    player.Play({0, "until", "btnClaim"});
    game.Wait(0.5);
    player.Play({0, "tap", "btnClaim"});
    game.Wait(0.1);
    // Removes the visible rows shortly after the tap, while the rewards are being shown, so that
    // the sequence loses the objects it works with.
    for (const auto* row : window->Host().GetAllInChildren<GameTasks::DailyTaskCompleteUI>())
        if (row->Host().IsActiveInHierarchy()) Destroy(row->Host());
    game.Wait(1);
    // A counter that was left suspended would make this fail.
    CHECK(Container::Get<Game::UI::ICurrencyUIHandlersManager>()->IsQuiet());
    player.Play({0, "tap", "btnClose"});
    game.Wait(1);
    // The reference becomes null when the window is destroyed, which proves that the button still
    // worked.
    CHECK(!window);
}
