// The orders of the real story, and those that come beside and after it: which guests stand on the ribbon.
#include "game/orders/order_sources.h"

#include "engine/database/data_access.h"
#include "game/decor/decor_locations_manager.h"
#include "game/economy/every_day_event.h"
#include "game/orders/story_boxes.h"
#include "game/orders/task_cell.h"
#include "game/orders/task_settings.h"
#include "game/rewards/reward.h"
#include "game/tutorial/tutorial.h"
#include "platform/app/step_player.h"
#include "platform/text/translations.h"
#include "platform/ui/text.h"
#include "tests/game/full_game.h"
#include "tests/game/game_without_view.h"
#include "tests/game/player_services.h"
#include "tests/kills.h"
#include "tests/logged.h"

using namespace Game;
using namespace Game::MergeGames;

namespace {

// A day begins when the test calls `begin`.
struct Days final : IEveryDayEvent {
    // A later listener takes the place of the earlier one, which then hears of no further day.
    Action<> begin;
    void AddListener(const std::string&, const Action<>& listener) override { begin = listener; }
    void RemoveListener(const std::string&) override {}
};

// The story's guests on the stored rows of a player. Come makes the order sources anew from the
// same resources and rows, so what is still ordered afterwards was stored or can be worked out
// again.
struct Guests : BoardAndPlayer {
    std::shared_ptr<Days> days = std::make_shared<Days>();

    Guests() {
        Container::Register<IDecorLocationsManager>(Make<DecorLocationsManager>());
        Container::Register<IEveryDayEvent>(days);
        Come();
    }
    void Come() { resources.SetOrders(IOrderSources::CreateSources(resources)); }
    // The cast isn't checked. It relies on CreateSources giving an OrderSources.
    OrderSources& Sources() { return static_cast<OrderSources&>(*resources.Orders()); }

    std::vector<std::shared_ptr<BaseTask>> Tasks() {
        std::vector<std::shared_ptr<BaseTask>> tasks;
        resources.GetTasks(tasks);
        return tasks;
    }
    // Orders are separated by spaces, the items of one order by commas: after the second Fill
    // below, "aa3 ab3,aa2" is two orders, the second for two items.
    std::string Ordered() {
        std::string text;
        for (const auto& task : Tasks()) text += (text.empty() ? "" : " ") + task->ToString();
        return text;
    }
    // Removes the order without paying its reward here. A test that needs the reward has to hand
    // it over itself.
    void Fill(size_t index) { Sources().RemoveActiveTask(Tasks().at(index)); }
    // Puts these items on the board, each with its stored state.
    void Lay(const std::vector<std::pair<std::string, std::string>>& items) {
        int before = 0;
        // `before` only receives a result that isn't needed here.
        const std::vector<int> ids = rows->GetBoardItemsIds(static_cast<int>(items.size()), before);
        std::vector<MergeGameCellModel> cells;
        for (size_t i = 0; i < items.size(); i++) cells.push_back({{items[i].first, items[i].second}, ids[i]});
        REQUIRE(rows->UpdateBoardItems(cells));
    }
};

}  // namespace

TEST_CASE_FIXTURE(Guests, "the story's guests come a few at a time, and a suitcase brings the next day") {
    CHECK(Ordered() == "aa2");
    Fill(0);
    CHECK(Ordered() == "ab2");
    Fill(0);
    CHECK(Ordered() == "aa3 ab3,aa2");
    Fill(1);
    CHECK(Ordered() == "aa3 aa4");
    Come();  // the next start
    CHECK(Ordered() == "aa3 aa4");

    ThePlayer().SetDayTask(1);
    CHECK(Ordered() == "aa3 aa4");  // not before the last required one is filled
    int suitcases = 0;
    // Fills the first order again and again until the next day's "ac2" leads. Each one on the way
    // must be of day 0, and exactly one must pay the suitcase, "bM1".
    while (Tasks()[0]->ToString() != "ac2") {
        const auto task = Tasks()[0];
        for (const auto& gift : task->Reward()->GetFilteredItems<RewardItemMergeGameItem>())
            suitcases += gift->Key == "bM1";
        REQUIRE(static_cast<const GameDaySubTask&>(*task).DayIndex == 0);
        Sources().RemoveActiveTask(task);
    }
    CHECK(suitcases == 1);
    CHECK(Sources().Reader()->SearchGameDayTaskEmitters(1) == 1);
    CHECK(Sources().Reader()->ReadGameDayTaskEmitters(1)[0].Key == "ec1");
}

TEST_CASE_FIXTURE(Guests, "a change of balance reloads the orders of the same guests") {
    Come();
    // Holding the old order keeps its address in use. A new one therefore can't lie at the same
    // place, and the comparison below really proves a reload.
    const auto before = Tasks()[0];
    int changes = 0;
    Sources().Generators()[0]->OnTasksChanged.Add(*manager, [&](ITaskGenerator*) { changes++; });
    Container::Get<IBalanceInfoProvider>()->OnBalanceChanged.Raise(BalanceEntity::MergeGame);
    CHECK(changes == 1);
    CHECK(Tasks()[0] != before);
    CHECK(Ordered() == "aa2");
}

TEST_CASE_FIXTURE(Guests, "a guest comes for a chain's last item, and stays until the order is filled") {
    Lay({{"ae7", ""}, {"aa9", ""}});
    Sources().CheckMaxLevelTasks();
    // The second call must not bring a second guest for the same item.
    Sources().CheckMaxLevelTasks();
    CHECK(Ordered() == "aa2 ae7");
    const std::string guest = Tasks()[1]->CharName;
    Lay({{"", ""}, {"", ""}});
    Come();
    CHECK(Ordered() == "aa2 ae7");
    // The guest has to be the same person after the restart, not one chosen again.
    CHECK(Tasks()[1]->CharName == guest);
    // Place 1 is the guest after the story's. The orders are read anew on each call, since the
    // test changes them in between.
    const auto gift = [&] { return Tasks().at(1)->Reward()->GetFilteredItems<RewardItemMergeGameItem>().at(0)->Key; };
    CHECK(gift() == "ee2");
    Fill(1);
    Come();
    CHECK(Ordered() == "aa2");

    resources.PropsStorage()->SetItemProperties("ee3", ItemProperties::Found);  // made with the emitter from this guest
    Lay({{"ae7", ""}});
    Sources().CheckMaxLevelTasks();
    CHECK(gift() == "bA1");
}

// Further ones could neither be merged nor sold, and would fill the board.
TEST_CASE_FIXTURE(Guests, "the orders for a chain's last item pay emitters until the player can merge the best one") {
    Lay({{"aa10", ""}});
    std::string expected = "ea2 ea2 bB1 bB1 ";
    // doctest runs the case once for each subcase. Without this empty one, the expectation above
    // would never be checked as it stands.
    SUBCASE("without any") {}
    SUBCASE("with the story's first, which will bring another") {
        // Lays the whole list again, with the chain's last item in it.
        Lay({{"aa10", ""}, {"ea1", "{}"}});
        expected = "ea2 bB1 bB1 bB1 ";
    }
    SUBCASE("with the story's two") {
        Lay({{"aa10", ""}, {"ea1", "{}"}, {"ea1", "{}"}});
        expected = "ea2 bB1 bB1 bB1 ";
    }
    std::string gifts;
    for (int i = 0; i < 4; i++) {
        Come();  // the script chooses the reward once per start
        Sources().CheckMaxLevelTasks();
        const auto order = Tasks().at(1);
        gifts += order->Reward()->GetFilteredItems<RewardItemMergeGameItem>().at(0)->Key + " ";
        // The reward is handed over before the next round, so the next choice takes it into
        // account. Without an emitter at the start, two rounds pay "ea2" and the next two "bB1".
        Container::Get<ICurrencyHelper>()->Reward(*order->Reward());
        Fill(1);
    }
    CHECK(gifts == expected);
}

TEST_CASE_FIXTURE(Guests, "a new day brings further orders at once, and a restart keeps them") {
    ThePlayer().ModifyCurrency(CurrencyType::XpPoints, 100'000);
    Lay({{"ea1", "{}"}});
    // Also the place of the first daily order, as the new ones come after those already there.
    const size_t before = Tasks().size();
    days->begin();
    const std::string ordered = Ordered();
    CHECK(Tasks().size() > before);
    Come();
    // Compares the texts and their order, since a restart makes new objects.
    CHECK(Ordered() == ordered);

    // Each size returns on the day after it was filled, however long the others stay open.
    const std::string shortOrder = Tasks().at(before)->ToString();
    Fill(before);
    days->begin();
    // Three daily orders again, not more: the two that stayed open, and the filled one, which
    // comes back at the end.
    CHECK(Tasks().size() == before + 3);
    CHECK(Tasks().back()->ToString() == shortOrder);
}

TEST_CASE_FIXTURE(Guests, "daily orders that nobody fills don't pile up, whatever levels they ask for") {
    ThePlayer().ModifyCurrency(CurrencyType::XpPoints, 100'000);
    SUBCASE("of a chain with few levels") { Lay({{"ee1", "{}"}}); }
    SUBCASE("with a higher difficulty") {
        TheRemoteValues().Set("task_settings", R"({"difficulty":1})");
        Lay({{"ea1", "{}"}});
    }
    days->begin();
    const std::string ordered = Ordered();
    // Four days in all, and the last three must add nothing while the first day's orders are open.
    for (int day = 0; day < 3; day++) days->begin();
    CHECK(Ordered() == ordered);
}

TEST_CASE_FIXTURE(Guests, "in endless mode there are always four orders, for items that the player can produce") {
    TheRemoteValues().Set("task_settings", R"({"difficulty":1})");
    resources.SetEndlessMode(true);
    CHECK(Ordered() == "aa2");  // there is no emitter yet
    Lay({{"ea1", "{}"}, {"ef1", "{}"}});
    CHECK(Ordered() == "aa2");  // but now, the next orders are chosen
    const auto first = Tasks();
    // The story's "aa2" and the four endless ones.
    REQUIRE(first.size() == 5);
    CHECK(first[1]->Items[0]->Level == 6);  // 5 without the remote difficulty
    for (const auto& task : first)
        for (const auto& item : task->Items) CHECK((item->Type == "aa" || item->Type == "af"));
    Fill(2);
    const auto then = Tasks();
    REQUIRE(then.size() == 5);
    // Compares the objects, not their texts: filling one order must leave its neighbours as they
    // are.
    CHECK(then[1] == first[1]);
    CHECK(then[2] != first[2]);  // the new one takes its place
    CHECK(then[3] == first[3]);

    CHECK(rows->ReadAllAutoTasks(MergeEntityType::EndlessTasks).size() == 11);
    Come();  // the story turns out not to be finished
    CHECK(!resources.EndlessModeFlag());
    CHECK(Ordered() == "aa2");
    CHECK(rows->ReadAllAutoTasks(MergeEntityType::EndlessTasks).empty());
}

TEST_CASE_FIXTURE(Guests, "a negative difficulty is ignored from the start") {
    TheRemoteValues().Set("task_settings", R"({"difficulty":-4})");
    // A new provider, made after the value was set, so that it meets the negative number when it
    // first reads it.
    CHECK(Make<TaskSettingsProvider>()->Difficulty() == 0);
}

TEST_CASE_FIXTURE(Guests, "after the story, each day brings orders for gold until the gardens are finished, too") {
    // Sets both counters to each day in turn and fills orders until none is left. After the last
    // day the story has nothing more to offer.
    for (int day = 0; day < Sources().Reader()->GetGameDayTasksCount(); day++) {
        ThePlayer().SetBoxDayTask(day);
        ThePlayer().SetDayTask(day);
        while (!Tasks().empty()) Fill(0);
    }
    // The end of the story alone doesn't start the endless mode, as the gardens aren't finished.
    CHECK_FALSE(resources.EndlessModeFlag());
    ThePlayer().ModifyCurrency(CurrencyType::XpPoints, 100'000);
    Lay({{"ea1", "{}"}});
    for (int day = 0; day < 2; day++) {  // those that nobody fills don't pile up
        days->begin();
        const auto tasks = Tasks();
        // Eight on the second day as well, though none was filled. The count also matters for the
        // next check, which an empty list would pass.
        CHECK(tasks.size() == 8);
        CHECK(std::ranges::all_of(tasks,
                                  [](const auto& task) { return task->Reward()->AmountOf(CurrencyType::Gold) > 30; }));
    }
}

TEST_CASE_FIXTURE(Guests, "the guests of a mode have left when its end is announced") {
    Lay({{"ea1", "{}"}, {"ef1", "{}"}});
    // The emitters lie on the board before the mode begins, so the first look already finds all
    // five orders.
    resources.SetEndlessMode(true);
    REQUIRE(Tasks().size() == 5);
    std::string ordered;
    // Reads the orders inside the listener, at the moment of the announcement. A look after Raise
    // would miss guests who leave too late.
    resources.OnEndlessModeChanged.Add(*manager, [&](bool) { ordered = Ordered(); });
    Container::Get<IDecorLocationsManager>()->OnLastDecorCompleted.Raise();  // the story isn't finished
    CHECK(ordered == "aa2");
}

TEST_CASE_FIXTURE(Guests, "an order for items that no longer exist isn't shown") {
    std::vector<StoredOrder> orders{{.Data = R"({"i":["zz9"]})"}, {.Data = R"({"i":["zz9","aa3"]})"}};
    REQUIRE(rows->AddAutoTasks(MergeEntityType::EveryDayTasks, orders));
    const Errors errors;
    Come();
    // The order for "zz9" alone is left out, and the other one is shown with just "aa3". Together
    // they report one error.
    CHECK(Ordered() == "aa2 aa3");
    CHECK(errors.lines.size() == 1);
}

namespace {

// Everything that filling an order changes: balances, and the number of the player's items by key.
struct Belongings {
    std::map<CurrencyType, int64_t> money;
    std::map<std::string, int> items;
    int storyDay = 0;

    // Works out what filling the order should do, without the game: the items go, the reward
    // comes. An item that the player doesn't have is left at -1, so the comparison fails.
    void Pay(const BaseTask& order) {
        for (const auto& item : order.Items) items[item->Key]--;
        for (const auto& item : order.Reward()->Items()) {
            if (const auto* currency = dynamic_cast<const RewardItemCurrency*>(item.get()))
                money[currency->Value.Currency] += currency->Value.Value;
            if (const auto* gift = dynamic_cast<const RewardItemMergeGameItem*>(item.get())) {
                items[gift->Key] += gift->Count;
                // Each suitcase in a reward begins one more day of the story.
                storyDay += gift->Key == "bM1";
            }
        }
        // Of has no entry for an item that the player lacks. A zero left here would make two equal
        // states differ.
        std::erase_if(items, [](const auto& item) { return item.second == 0; });
    }
    bool operator==(const Belongings&) const = default;

    static Belongings Of(const GameWithoutView& game) {
        Belongings has;
        // Gold, diamonds and experience have an entry even at zero. A reward in another currency
        // would add one in Pay that is never found here.
        for (const CurrencyType currency : {CurrencyType::Gold, CurrencyType::Diamonds})
            has.money[currency] = PlayerServices::Has(currency);
        has.money[CurrencyType::XpPoints] = PlayerServices::ThePlayer().XpPointsHandler().Score();
        for (const BoardCell& cell : *game.Session().GetBoard())
            if (cell.HasItem()) has.items[cell.Item.Key]++;
        std::string key;
        // Goes down the stack until there is no further item. Board and stack are counted
        // together, so taking an item from the stack changes nothing.
        for (int i = 0; Container::Get<IDbAccess>()->TryGetTopItemFromStack(key, i); i++) has.items[key]++;
        has.storyDay = PlayerServices::ThePlayer().DayTask();
        return has;
    }
};

}  // namespace

TEST_CASE_FIXTURE(Guests, "long orders that may be shown together come from different guests") {
    const auto story = Sources().Reader();
    std::vector<std::string> guests;
    for (int day = 0; day < story->GetGameDayTasksCount(); day++) {
        for (int i = 0; i < story->ReadGameDayTask(day)->TasksCount; i++) {
            const auto order = story->ReadGameDaySubTask(day, i);
            // Long orders are recognised by two signs: the story can go on without them, and they
            // pay diamonds.
            if (!order->Required && order->Reward()->AmountOf(CurrencyType::Diamonds) > 0)
                guests.push_back(order->CharName);
        }
    }
    REQUIRE(guests.size() > 10);
    // Compares each guest with the two before, so it starts at 2 to keep `i - 2` in range.
    for (size_t i = 2; i < guests.size(); i++) {
        CHECK(guests[i] != guests[i - 1]);
        CHECK(guests[i] != guests[i - 2]);
    }
}

TEST_CASE_FIXTURE(Guests, "nobody has two of a day's orders at once if they are filled in turn") {
    const auto story = Sources().Reader();
    for (int day = 0; day < story->GetGameDayTasksCount(); day++) {
        const auto orders = story->ReadGameDayTask(day);
        for (int filled = 0; filled < orders->TasksCount; filled++) {
            std::set<std::string> guests;
            // The orders in view once the first `filled` are done. With 3 filled and a view of 2,
            // these are orders 3 and 4; near the end of the day there may be fewer.
            const int end = std::min(filled + orders->ViewPort(filled), orders->TasksCount);
            for (int i = filled; i < end; i++) {
                INFO("day " << day << ", order " << i);
                // `insert` tells whether the name is new, so a guest who comes twice fails at his
                // second order.
                CHECK(guests.insert(story->ReadGameDaySubTask(day, i)->CharName).second);
            }
        }
    }
}

TEST_CASE("a card is as wide as the items of its order need") {
    const FullGame game;
    TaskCell& card = *app::FindVisible("task_cell01")->Get<TaskCell>();
    const auto content = Container::Get<IMergeGameResourceManager>();
    const auto order = std::make_shared<EveryDayTask>("cat", nullptr, 0);
    for (const char* key : {"aa1", "ab1", "aa4"}) order->AddItem(key, *content);
    card.Setup(order, *content);
    // The order has three items, so a card of a fixed smaller width would fail.
    CHECK(card.Host().Size().x > 3 * card.Items()[0]->Host().Size().x);
}

TEST_CASE_FIXTURE(Guests, "a suitcase that is opened after the last day doesn't begin a day that is added later") {
    const int last = Sources().Reader()->GetGameDayTasksCount() - 1;
    ThePlayer().SetBoxDayTask(last);
    ThePlayer().SetDayTask(last + 1);  // which came with the suitcase, but was withdrawn
    StoryBoxes boxes(Container::Get<IMergeGameResourceManager>(), {});
    BoardItemState suitcase = *BoardItemState::Load(*resources.Settings(), "bM1");
    int left = 0;
    // There is no next day to take an emitter from, so the suitcase gives "bB1".
    CHECK(suitcase.Box.TryDropItem(boxes, 1, left)->Key == "bB1");
    // The day is set back to the last existing one. If it stayed one further, a day added later
    // would already have begun.
    CHECK(ThePlayer().DayTask() == last);
}

TEST_CASE("a suitcase whose opening couldn't be stored brings the same emitter the next time") {
    GameWithoutView game;
    Container::Get<IDbAccess>()->PushItemToStack("bM1", 1);
    const int cell = game.Session().TakeFromStack().at(0).cell;
    // Returns the cell of the first event, where the dropped item lies if the opening succeeds.
    const auto open = [&] { return game.Session().Activate(cell, 1'700'000'000).at(0).cell; };
    auto& connection = DataRequesterLocal::Connection();
    // From now on each change of a row in this table fails, and with it the storing of the opened
    // suitcase.
    REQUIRE(
        connection.RunScript("CREATE TEMP TRIGGER full BEFORE UPDATE ON merge_game_items BEGIN SELECT RAISE(ABORT, "
                             "'the disk is full'); END"));
    {
        const Errors errors;
        open();
    }
    game.Close();  // the game restarts, which also removes the trigger
    game.Open();
    // The failed opening must not have counted. Otherwise the next one would give the emitter of a
    // later day.
    CHECK(PlayerServices::ThePlayer().BoxDayTask() == 0);
    CHECK((*game.Session().GetBoard())[open()].Item.Key == "ec1");
    CHECK(PlayerServices::ThePlayer().BoxDayTask() == 1);
}

TEST_CASE("killed at any moment of filling orders, the game neither loses nor duplicates anything") {
    GameWithoutView game;
    // The orders at the end of the first day: they bring diamonds, and the suitcase.
    constexpr int first = 11, count = 5;
    std::vector<std::shared_ptr<GameDaySubTask>> orders;
    const auto rows = Container::Get<IDbAccess>();
    // Marks orders 0 to 10 as filled, so that the five from 11 on are the next.
    for (int i = 0; i < first; i++) rows->CompleteTask({0, i});
    for (int i = first; i < first + count; i++) {
        orders.push_back(game.Orders().Reader()->ReadGameDaySubTask(0, i));
        for (const auto& item : orders.back()->Items) {
            rows->PushItemToStack(item->Key, 1);
            // The item has to lie on the board for the order to be filled. An empty answer would
            // mean that it found no place.
            REQUIRE(!game.Session().TakeFromStack().empty());
        }
    }
    const Belongings before = Belongings::Of(game);
    game.Close();
    const std::string stored = *files::Read(game.database.file);

    Random random(1);
    Progress progress;
    std::map<size_t, int> ends;  // how often each number of orders was filled
    for (int round = 0; round < Kills(); round++) {
        // SQLite keeps recent changes in a log beside the database. If the log of the killed run
        // stayed, it could be applied to the restored file, and the round wouldn't begin from the
        // same state.
        for (const char* suffix : {"-wal", "-shm"}) std::filesystem::remove(game.database.file.string() + suffix);
        REQUIRE(files::Write(game.database.file, stored));
        *progress.done = 0;
        KillDuring(random, 1000, [&] {
            game.Open();
            *progress.done = 1;
            for (const auto& order : orders) game.Session().FillOrder(order);
        }, &progress);
        game.Open();
        // The orders are filled in turn, so their number tells which ones: 14 stored ones mean
        // that the first three of the list were filled.
        const size_t filled = Container::Get<IDbAccess>()->ReadCompletedTasks()[0].size() - first;
        Belongings expected = before;
        for (size_t i = 0; i < filled; i++) expected.Pay(*orders[i]);
        // An order counts as filled exactly if its items are gone and its reward is there. A kill
        // between the two would show as a difference.
        CHECK(Belongings::Of(game) == expected);
        ends[filled]++;
        game.Close();
    }
    for (const auto& [filled, times] : ends) MESSAGE(filled, " filled: ", times, " times");
    game.Open();
}

TEST_CASE(
    "players who had finished the story go on with the days added later, and keep everything, also after a kill") {
    constexpr int formerDays = 14, formerOrders = 35;  // the last day has got one more since
    GameWithoutView game;
    const auto rows = Container::Get<IDbAccess>();
    for (int day = 0; day < formerDays; day++) {
        const int count = game.Orders().Reader()->ReadGameDayTask(day)->TasksCount;
        // Shorter days are completed, and of the last one orders 0 to 34, so that order 35 stays
        // open.
        for (int i = 0; i < std::min(count, formerOrders); i++) rows->CompleteTask({day, i});
    }
    PlayerServices::ThePlayer().SetDayTask(formerDays - 1);
    PlayerServices::ThePlayer().SetBoxDayTask(formerDays - 1);
    PlayerServices::ThePlayer().ModifyCurrency(CurrencyType::Gold, 27'000);
    // The number of locations is one past the last index, which stands for gardens that are
    // finished.
    DataAccess::GlobalValueSet("decor_location", static_cast<int>(game.Garden().Locations().size()));
    game.Content().SetEndlessMode(true);
    const auto order = game.Orders().Reader()->ReadGameDaySubTask(formerDays - 1, formerOrders);
    for (const auto& item : order->Items) {
        rows->PushItemToStack(item->Key, 1);
        REQUIRE(!game.Session().TakeFromStack().empty());
    }
    const Belongings before = Belongings::Of(game);
    Belongings after = before;
    after.Pay(*order);
    // The day was 13, and the added order pays the suitcase that brings day 14.
    CHECK(after.storyDay == formerDays);
    // The stored state must contain endless orders, so that the start has some to remove.
    REQUIRE(rows->ReadAllAutoTasks(MergeEntityType::EndlessTasks).size() > 0);
    game.Close();
    const std::string stored = *files::Read(game.database.file);

    Random random(1);
    Progress progress;
    const auto fill = [&] {
        std::vector<std::shared_ptr<BaseTask>> open;
        game.Content().GetTasks(open);
        // The added order must be the only one: the story is open again, and the endless orders
        // have left.
        REQUIRE(open.size() == 1);
        REQUIRE(open[0]->ToString() == order->ToString());
        REQUIRE(!game.Session().FillOrder(open[0]).empty());
    };
    // Round 0 runs without a kill, so the usual way is tested even if Kills() is 0.
    for (int round = 0; round <= Kills(); round++) {
        for (const char* suffix : {"-wal", "-shm"}) std::filesystem::remove(game.database.file.string() + suffix);
        REQUIRE(files::Write(game.database.file, stored));
        *progress.done = 0;
        if (round > 0) {
            KillDuring(random, 20'000, [&] {
                *progress.done = 1;
                game.Open();
                fill();
            }, &progress);
        }
        game.Open();
        CHECK_FALSE(game.Content().EndlessModeFlag());
        // The kill came before the order was stored. Then nothing at all may have changed, and the
        // order is filled now, so both ways end in the same state.
        if (!rows->ReadCompletedTasks()[formerDays - 1].contains(formerOrders)) {
            CHECK(Belongings::Of(game) == before);
            fill();
        }
        CHECK(Belongings::Of(game) == after);
        const std::string brought = game.Orders().Reader()->ReadGameDayTaskEmitters(formerDays).at(0).Key;
        int suitcase = game.Session().TakeFromStack().at(0).cell;
        // Other items may lie above the suitcase in the stack. If it weren't there at all, `at`
        // would throw on the empty answer and end the loop.
        while ((*game.Session().GetBoard())[suitcase].Item.Key != "bM1")
            suitcase = game.Session().TakeFromStack().at(0).cell;
        const BoardEvents events = game.Session().Activate(suitcase, 1'700'000'000);
        // Opening the suitcase has to put the first emitter of the added day into one of the
        // changed cells.
        CHECK(std::ranges::any_of(events, [&](const BoardEvent& event) {
            return (*game.Session().GetBoard())[event.cell].Item.Key == brought;
        }));
        game.Close();
    }
    // Leaves the game open, as it was when the test began.
    game.Open();
}
