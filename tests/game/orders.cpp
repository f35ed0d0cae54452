// The real story and what comes beside and after it: which guests stand on the ribbon.
#include "game/orders/order_sources.h"

#include "game/decor/decor_locations.h"
#include "game/economy/every_day_event.h"
#include "game/rewards/reward.h"
#include "tests/game/player_services.h"
#include "tests/heard.h"

using namespace Game;
using namespace Game::MergeGames;
using DeduzUrazod::Container;

namespace {

// Drops the listener, so no new day ever begins in these tests.
struct NoNewDay final : IEveryDayEvent {
    void AddListener(const std::string&, const Action<>&) override {}
    void RemoveListener(const std::string&) override {}
};

// The story's guests on the stored rows of a player. Come makes the order sources anew from the
// same resources, which is how the tests imitate a restart.
struct Guests : PlayedGame {
    Guests() {
        Container::Register<IDecorLocationsManager>(Make<DecorLocationsManager>());
        Container::Register<IEveryDayEvent>(std::make_shared<NoNewDay>());
        Come();
    }
    void Come() { resources.SetOrders(IOrderSources::MakeAll(resources)); }
    OrderSources& Sources() { return static_cast<OrderSources&>(*resources.Orders()); }

    std::vector<std::shared_ptr<BaseTask>> Tasks() {
        std::vector<std::shared_ptr<BaseTask>> tasks;
        resources.GetTasks(tasks);
        return tasks;
    }
    // Guests are separated by spaces, the items of one guest by commas: "aa3 ab3,aa2" means two
    // guests, and the second wants two items.
    std::string Wishes() {
        std::string text;
        for (const auto& task : Tasks()) text += (text.empty() ? "" : " ") + task->ToString();
        return text;
    }
    // Counts places from 0 in the order of Wishes. `at` throws if nobody stands there.
    void Fill(size_t place) { Sources().RemoveActiveTask(Tasks().at(place)); }
    // They lie on the board, each with its state.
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
    CHECK(Wishes() == "aa2");
    Fill(0);
    CHECK(Wishes() == "ab2");
    Fill(0);
    CHECK(Wishes() == "aa3 ab3,aa2");
    Fill(1);
    CHECK(Wishes() == "aa3 aa4");
    Come();  // the next start
    CHECK(Wishes() == "aa3 aa4");

    ThePlayer().SetDayTask(1);
    CHECK(Wishes() == "aa3 aa4");  // not before the last required one is filled
    int suitcases = 0;
    // Fills whatever stands first until the next day's "ac2" does. All orders filled on the way
    // must belong to day 0, and exactly one of them pays the suitcase, "bM1".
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

TEST_CASE_FIXTURE(Guests, "a guest comes for a chain's last item, and stays until he has it") {
    Lay({{"ae7", ""}, {"aa9", ""}});
    Sources().CheckMaxLevelTasks();
    // The second call must not bring a second guest for the same item.
    Sources().CheckMaxLevelTasks();
    CHECK(Wishes() == "aa2 ae7");
    Lay({{"", ""}, {"", ""}});
    // Neither the emptied cells nor the restart sends the guest away.
    Come();
    CHECK(Wishes() == "aa2 ae7");
    Fill(1);
    Come();
    CHECK(Wishes() == "aa2");
}

TEST_CASE_FIXTURE(Guests, "when story and gardens are done there are always four, from what the player can grow") {
    resources.SetEndlessMode(true);
    CHECK(Wishes() == "aa2");  // nothing that gives items
    Lay({{"ea1", "{}"}, {"ef1", "{}"}});
    (void)Tasks();
    // The answer before this one is thrown away; this one must contain the orders for the new
    // emitters.
    const auto first = Tasks();
    // The story's "aa2" and the four endless ones.
    REQUIRE(first.size() == 5);
    for (const auto& task : first)
        for (const auto& item : task->Items) CHECK((item->Type == "aa" || item->Type == "af"));
    Fill(2);
    const auto then = Tasks();
    REQUIRE(then.size() == 5);
    // Compares the objects, not their texts, so the neighbours must not even have been made again.
    CHECK(then[1] == first[1]);
    CHECK(then[2] != first[2]);  // the new one takes the place
    CHECK(then[3] == first[3]);

    CHECK(rows->ReadAllAutoTasks(MergeEntityType::EndlessTasks).size() == 11);
    Come();  // the story isn't done after all
    CHECK(!resources.EndlessModeFlag());
    CHECK(Wishes() == "aa2");
    // The stored orders have to go with the mode, or a later start could find them.
    CHECK(rows->ReadAllAutoTasks(MergeEntityType::EndlessTasks).empty());
}
