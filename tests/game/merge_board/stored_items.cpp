// Stored data besides the board: the stack, the inventory, orders, queued windows, and the properties of items.
#include "engine/core/container.h"
#include "engine/scripting/lua_file_system.h"
#include "game/merge_board/items/item_properties.h"
#include "game/merge_board/rules/inventory.h"
#include "tests/database.h"
#include "tests/game/merge_board/merge_content.h"
#include "tests/logged.h"

using namespace Game;
using namespace Game::MergeGames;

namespace {

// Tests what the merge game stores in rows of merge_game_items and in the window queue, mostly by
// changing it through one object and reading it back through another. The tests share the database
// of the Player fixture, where `rows` gives direct access to the stored data. InventoryRepository
// works on top of `rows`, so a second repository built from the same `rows` shows what the next
// start of the game would find. Stack and Slots turn the contents into short strings, and
// RowsCount reveals whether rows are reused or added.
struct Player : GameDatabase, TestContent {
    std::shared_ptr<IDbAccess> rows = std::make_shared<DbAccess>();

    std::string Stack() const {
        std::string text, key;
        for (int i = 0; rows->TryGetTopItemFromStack(key, i); i++) text += key + " ";
        return text;
    }
    int RowsCount() { return **DataRequesterLocal::Connection().Read<int>("SELECT count(*) FROM merge_game_items"); }
};

// Replaces the game's settings script.
struct Settings {
    // The script is read from this folder, so the Settings object has to outlive the code that
    // needs the script.
    TemporaryFolder scripts;
    // Has to run before an InventoryRepository is built, because the repository takes its initial
    // capacity from the script.
    explicit Settings(const std::string& script) {
        std::filesystem::create_directories(scripts.path / "_configs");
        REQUIRE(files::Write(scripts.path / "_configs/app_config.lua", script));
        Container::Register<ILuaFileSystem>(std::make_shared<NativeLuaScriptsFileSystem>(scripts.path));
    }
};

// Writes a dot for an empty slot, and the key followed by the stored state for a filled one, as in
// "e1{"ic":5} b1 . . ".
std::string Slots(const InventoryRepository& inventory) {
    std::string text;
    for (const auto& slot : inventory.Items()) text += (slot->Key.empty() ? "." : slot->Key) + slot->Data + " ";
    return text;
}

}  // namespace

TEST_CASE_FIXTURE(Player, "the stack is last in, first out, and reuses its rows") {
    struct : Owner {
        int calls = 0;
    } listener;
    rows->OnStackChanged.Add(listener, [&] { listener.calls++; });
    // Popping from an empty stack succeeds, and it is one of the five calls that the listener
    // counts below.
    CHECK(rows->PopItemFromStack());
    CHECK(rows->PushItemToStack("a3", 2));
    CHECK(rows->PushItemToStack("b1", 1));
    CHECK(Stack() == "b1 a3 a3 ");
    const int count = RowsCount();
    CHECK(rows->PopItemFromStack());
    // The quote would break a query that was put together from plain text.
    CHECK(rows->PushItemToStack("it's", 1));
    CHECK(Stack() == "it's a3 a3 ");
    CHECK(rows->GetItemsCountInStack() == 3);
    // The pop left a free row, and the push after it took that row instead of adding another.
    CHECK(RowsCount() == count);
    CHECK(listener.calls == 5);
}

TEST_CASE_FIXTURE(Player, "properties are only added to an item, and each change is reported once") {
    ItemsPropertiesStorage properties(rows);
    struct : Owner {
        std::string recorded;
    } listener;
    properties.OnPropsChanged.Add(listener, [&](const std::string& key, ItemProperties before, ItemProperties given) {
        listener.recorded += fmt::format("{}:{}+{} ", key, static_cast<int>(before), static_cast<int>(given));
    });
    // An unknown item fails even the check for no properties at all.
    CHECK_FALSE(properties.CheckItemProperties("a1", ItemProperties{}));
    properties.SetItemProperties("a1", ItemProperties::Found);
    properties.SetItemProperties("a1", ItemProperties::VisibleOnBoard);
    properties.SetItemProperties("a1", ItemProperties::ReceiveCollectionReward);
    properties.SetItemProperties("a2", ItemProperties{});
    properties.SetItemProperties("a2", ItemProperties{});
    // Found is stored as 5, which already contains VisibleOnBoard, so the second call reports
    // nothing. The third adds 8 to make 13. For a2, the first call is reported although it gives
    // no properties, because it makes the item known.
    CHECK(listener.recorded == "a1:0+5 a1:5+8 a2:0+0 ");
    CHECK(rows->ReadItemsProperties() == std::map<std::string, int>{{"a1", 13}, {"a2", 0}});
    CHECK(RowsCount() == 2);

    CHECK(rows->CleanupItemProperties());
    properties.Deserialize();
    // The cleanup takes the properties away but not the knowledge of the item.
    CHECK(properties.HasItem("a1"));
    CHECK_FALSE(properties.CheckItemProperties("a1", ItemProperties::VisibleOnBoard));
}

TEST_CASE_FIXTURE(Player, "the inventory keeps items with their state, filled slots first") {
    const Settings config("function extern_GetInitialInventoryCapacity() return 4 end");
    InventoryRepository inventory(settings, rows);
    CHECK(Slots(inventory) == ". . . . ");
    for (const char* key : {"a1", "e1", "b1"}) CHECK(inventory.TryPutItemToInventory(Item(key)));
    inventory.RemoveItemByIndex(0);
    // Removing a1 from the first slot moves the others up, and the freed slot goes to the end.
    CHECK(Slots(inventory) == "e1{\"ic\":5} b1 . . ");
    CHECK(Slots(InventoryRepository(settings, rows)) == Slots(inventory));
    // One of the listed items is enough: b1 is there, b2 isn't.
    CHECK(inventory.HasTaskItems({"b1", "b2"}));
    CHECK_FALSE(inventory.HasTaskItems({"a1"}));

    // Of two timed boxes only one is being unlocked.
    CHECK(inventory.GetBoxUnlockTime(0) == 0);
    // The repository shares these settings, so it recognizes boxes by this key from now on.
    settings->BoxesKeys = {"p1"};
    BoardItemState box = Item("p1");
    CHECK(inventory.TryPutItemToInventory(box));
    box.Box.Unlock(5000);
    CHECK(inventory.TryPutItemToInventory(box));
    // The first box was never started and is passed over. The second began at 5000 and takes 3600
    // seconds, which gives 8600.
    CHECK(inventory.GetBoxUnlockTime(5000) == 5000 + 3600);
    // The four slots now hold e1, b1 and two boxes, so there is no room left.
    CHECK_FALSE(inventory.TryPutItemToInventory(Item("a1")));

    // Scripts call both functions for one slot.
    inventory.AddSlot();
    CHECK(rows->AddSlotToInventory());
    CHECK(inventory.TryPutItemToInventory(Item("a1")));
    CHECK(Slots(InventoryRepository(settings, rows)) == Slots(inventory));
    // Five rows for five slots show that the two calls together made one slot, not two.
    CHECK(RowsCount() == 5);

    const Errors errors;
    // With five slots, valid indexes are 0 to 4. Both calls log an error and change nothing.
    inventory.RemoveItemByIndex(-1);
    inventory.RemoveItemByIndex(5);
    CHECK(errors.lines.size() == 2);
    CHECK(Slots(InventoryRepository(settings, rows)) == Slots(inventory));
}

TEST_CASE_FIXTURE(Player, "an unlocked box in the inventory doesn't hide one that is still being unlocked") {
    const Settings config("function extern_GetInitialInventoryCapacity() return 3 end");
    InventoryRepository inventory(settings, rows);
    settings->BoxesKeys = {"p1"};
    const int64_t now = TheEnvironment().UtcNow().UnixSeconds();
    for (const int64_t begun : {now - 9000, now - 60, now - 30}) {
        BoardItemState box = Item("p1");
        box.Box.Unlock(begun);
        REQUIRE(inventory.TryPutItemToInventory(box));
    }
    // A box takes 3600 seconds, so the first one was done 5400 seconds ago. Of the two still
    // running, the one begun earlier is reported, which has 3540 seconds left.
    CHECK(inventory.GetBoxUnlockTime(now) == now - 60 + 3600);
}

TEST_CASE_FIXTURE(Player, "a box in the inventory unlocks in its own time, even if the clock was ahead") {
    settings->BoxesKeys = {"p1"};
    const int64_t now = TheEnvironment().UtcNow().UnixSeconds();
    BoardItemState box = Item("p1");
    box.Box.Unlock(now + 1'000'000);
    // Written past the repository, so that the wrong time is met when the inventory is loaded.
    rows->WriteInventory({{"p1", *box.GetData()}});
    // Uncorrected, the difference would be 1,000,000. The limit of 60 leaves room for the seconds
    // that pass during the test.
    CHECK(InventoryRepository(settings, rows).GetBoxUnlockTime(now) - 3600 - now < 60);
    // The corrected time is stored, so that it doesn't begin again with each start.
    const auto stored = Item("p1", rows->ReadInventory()[0].Data);
    CHECK(stored.Box.GetUnlockTime() - 3600 - now < 60);
}

TEST_CASE_FIXTURE(Player, "an unreadable inventory isn't mistaken for a new one") {
    const Settings config("");
    {
        const Errors errors;
        // The script lacks the capacity function, which is logged once, and the inventory gets six
        // slots.
        CHECK(InventoryRepository(settings, rows).Items().size() == 6);
        CHECK(errors.lines.size() == 1);
    }
    // With the table renamed, reading fails. The constructors must throw then, since going on with
    // an empty inventory could later overwrite the player's items.
    REQUIRE(DataRequesterLocal::Connection().RunScript("ALTER TABLE merge_game_items RENAME TO away"));
    CHECK_THROWS(InventoryRepository(settings, rows));
    CHECK_THROWS(ItemsPropertiesStorage{rows});
    REQUIRE(DataRequesterLocal::Connection().RunScript("ALTER TABLE away RENAME TO merge_game_items"));
    // The six rows from the first part are still there, so the failed starts did no damage.
    CHECK(rows->ReadInventory().size() == 6);
}

TEST_CASE_FIXTURE(Player, "an inventory that has lost a slot keeps each of the others once") {
    rows->WriteInventory({{"a1"}, {"a2"}, {"a3"}});
    // The tag of an inventory row is the position of its slot, so this deletes a2 and leaves a gap
    // between 0 and 2.
    REQUIRE(DataRequesterLocal::ExecuteQuery("DELETE FROM merge_game_items WHERE type=3 AND tag=1"));
    InventoryRepository(settings, rows).Serialize();
    std::string keys;
    for (const MergeGameItem& slot : rows->ReadInventory()) keys += slot.Key + " ";
    // The third slot is back but empty, and its empty key leaves only the second space at the end.
    CHECK(keys == "a1 a3  ");
}

TEST_CASE_FIXTURE(Player, "an item that no longer exists frees its slot") {
    rows->WriteInventory({{"gone7"}, {"a2"}, {}, {"a3"}});
    const Errors errors;
    // The first start takes gone7 out and logs it. The second finds the inventory already in
    // order, so there is one error for both.
    for (int start = 0; start < 2; start++) CHECK(Slots(InventoryRepository(settings, rows)) == "a2 a3 . . ");
    CHECK(errors.lines.size() == 1);
    // The unknown item was set aside, not deleted. Once its key is known again, it comes back
    // through the stack.
    CHECK(rows->RestoreKnownItems([](const std::string& key) { return key == "gone7"; }));
    CHECK(Stack() == "gone7 ");
}

TEST_CASE_FIXTURE(Player, "an emptied slot moves to the end, and scripts can still use it") {
    rows->WriteInventory({{"a1"}, {"a2"}, {"a3"}, {}});
    InventoryRepository inventory(settings, rows);
    const std::shared_ptr<MergeGameItem> slot = inventory.Items()[1];
    inventory.RemoveItem(*slot);
    CHECK(Slots(inventory) == "a1 a3 . . ");
    // The slot object itself moves to the end, so a script that kept the pointer still holds a
    // slot of this inventory.
    CHECK(inventory.Items()[3] == slot);
    CHECK(Slots(InventoryRepository(settings, rows)) == "a1 a3 . . ");
    const Errors errors;
    inventory.RemoveItem({"a1"});  // isn't a slot of this inventory
    for (const int index : {-1, 4}) inventory.RemoveItemByIndex(index);
    // RemoveItem looks for the slot object and not for its key: a separate item with the key a1 is
    // refused, although a1 is in the first slot. The two wrong indexes make up the other errors.
    CHECK(errors.lines.size() == 3);
    CHECK(Slots(inventory) == "a1 a3 . . ");
}

TEST_CASE_FIXTURE(Player, "a slot bought for an empty inventory is the first one") {
    const Settings config("function extern_GetInitialInventoryCapacity() return 0 end");
    InventoryRepository inventory(settings, rows);
    CHECK(inventory.Items().empty());
    inventory.AddSlot();
    CHECK(rows->AddSlotToInventory());
    CHECK(inventory.TryPutItemToInventory(Item("a1")));
    // The item went into the row that AddSlotToInventory made. A second row would mean that the
    // slot was counted twice.
    CHECK(rows->ReadInventory().size() == 1);
}

TEST_CASE_FIXTURE(Player, "orders reuse the rows of finished ones, and ids continue") {
    constexpr auto kind = MergeEntityType::EveryDayTasks;
    const auto all = [&](MergeEntityType of) {
        std::string text;
        for (const StoredOrder& order : rows->ReadAllAutoTasks(of)) text += fmt::format("{}{} ", order.Id, order.Data);
        return text;
    };
    std::vector<StoredOrder> orders{{.Data = "{\"c\":\"fox\"}"}, {.Data = "{}"}, {.Data = "{}"}};
    // AddAutoTasks writes the new ids into the vector, here 1 to 3.
    CHECK(rows->AddAutoTasks(kind, orders));
    CHECK(rows->CompleteAutoTask(kind, 2));
    CHECK(all(kind) == "1{\"c\":\"fox\"} 3{} ");
    CHECK(rows->AddAutoTasks(kind, orders));
    // The same vector gets ids 4 to 6. Number 2 isn't given out again, although its row is reused.
    CHECK(orders[2].Id == 6);
    // Three old orders and three new ones need five rows, because one new order took the row of
    // the finished one.
    CHECK(RowsCount() == 5);
    CHECK(rows->CleanupAutoTasks(kind));
    CHECK(all(kind) == "");

    constexpr auto endless = MergeEntityType::EndlessTasks;
    // The first order has no reward items and the second rewards an event's item, so both are
    // removed. The third is valid, and the damaged one stays because it can't be judged.
    orders = {{.Data = R"({"r":{"_items":[]}})"},
              {.Data = R"({"r":{"_items":[{"en":"event_endgame_tournament"}]}})"},
              {.Data = R"({"r":{"_items":[{"Value":3}]}})"},
              {.Data = "{damaged"}};
    CHECK(rows->AddAutoTasks(endless, orders));
    CHECK(IDbAccess::RemoveIncorrectEndlessTasks());
    // Ids 3 and 4 also show that this kind counts from 1 by itself, whatever ids the daily orders
    // have reached.
    CHECK(all(endless) == R"(3{"r":{"_items":[{"Value":3}]}} 4{damaged )");

    // Completing a task again succeeds, and the task is still read back once.
    for (int i = 0; i < 2; i++) CHECK(rows->CompleteTask({.Day = 3, .Num = 7}));
    CHECK(rows->ReadCompletedTasks() == std::map<int, std::set<int>>{{3, {7}}});
    for (const bool isActive : {true, false, true}) CHECK(rows->SetMaxLevelTaskActive("a5", isActive));
    CHECK(rows->SetMaxLevelTaskActive("b3", false));
    // The last call for a5 decides. Switching off b3, which was never active, succeeds without
    // listing it.
    CHECK(rows->GetMaxLevelActiveTasks() == std::set<std::string>{"a5"});
}

TEST_CASE_FIXTURE(Player, "windows are queued in order, and their models contain their ids") {
    std::string first, second;
    CHECK(rows->PushWindow({"merge_game", "WinPlayerLevelUp", "Model", "{\"level\":2}"}, first));
    CHECK(rows->PushWindow({"", "WinGift", "Model", "{damaged"}, second));
    // An id has the length of a UUID in its usual text form.
    CHECK(first.size() == 36);
    auto windows = rows->GetWindows();
    REQUIRE(windows.size() == 2);
    CHECK(windows[0].Model == fmt::format("{{\"level\":2,\"id\":\"{}\"}}", first));
    // An id can't be added to a model that isn't valid JSON, so the text is queued unchanged and
    // the id is known only to the caller.
    CHECK(windows[1].Model == "{damaged");
    CHECK(rows->RemoveWindow(first));
    CHECK(rows->GetWindows().size() == 1);
}
