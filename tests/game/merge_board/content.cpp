// The functions for content scripts, by the names used there, and their errors.
#include "engine/core/container.h"
#include "engine/scripting/lua_file_system.h"
#include "game/merge_board/rules/merge_game_resource_manager.h"
#include "game/rewards/reward.h"
#include "game/startup/registration.h"
#include "tests/game/board_only.h"
#include "tests/logged.h"

using namespace Game;
using namespace Game::MergeGames;

namespace {

// The functions read the globals `fails` and `isPoor` when they run. A test sets one in the text
// put ahead of this; unset they are nil, so false. FillChainItemsMap takes the place of the
// settings in the order of AddChainItemSettings, counted from 1: a1 and a2 share the first, a3 and
// j1 the second. An assert that fails raises a Lua error, just as `fails` does.
constexpr std::string_view itemsScript = R"(
for _, names in ipairs{ "Game", "Game.MergeGames", "Game.MergeGames.Common", "Game.MergeGames.MergeGame" } do
    import("Game", names)
end
function extern_FetchSettings(settings)
    settings.BoardSize = Point(2, 2)
    settings.BoardItemMoveTime, settings.BoardItemDropTime = 0.25, 0.5
    settings.ChainsInfo:Add("a", ChainInfo(3, ChainType.Item, "items", "flower", true, 1))
    settings.ChainsInfo:Add("j", ChainInfo(1, ChainType.Joker, "items", "wand", false, 0))

    local plain = ChainItemSettings()
    plain:SetCurrency(CurrencyType.Gold, 5)
    plain:SetBubbleSettings(10, 3, true, "a1")
    plain.SellCost = 7
    assert(plain.Currency.Value == 5 and plain.Bubble.Cost == 3)
    local emitter = plain:AddEmitterSettings(EmitterType.Temporary)
    emitter.UnlockPrice, emitter.ReducedLevel, emitter.CycleResetDelay = 1, 2, 3
    emitter:AddCycle(5, 60)
    emitter:AddCycle(6, 0)
    for key, count in pairs{ a2 = 4, a4 = 1, b1 = 1, a3 = 0 } do emitter:AddDropItem(key, count, this) end
    assert(emitter.Cycles[1].ItemsCount == 6 and emitter.DropList[0].Key == "a2")
    settings:AddChainItemSettings(plain)
    settings:FillChainItemsMap("a1", 1)
    settings:FillChainItemsMap("a2", 1)

    local box = ChainItemSettings()
    settings:AddChainItemSettings(box)
    settings:FillChainItemsMap("a3", 2)
    local holds = box:AddBoxSettings()
    holds.ItemsCount, holds.ItemsSource, holds.LockedTime, holds.UnlockPrice = 2, "tasks", 60, 9
    holds:AddItem("a1", 2, this)
    holds:AddItem("b1", 2, this)
    assert(holds.Items.Count == 1 and holds.Items[0].Key == "a1")
    settings:FillChainItemsMap("j1", 2)

    for _, key in ipairs{ "", "a1", "#", "" } do settings:AddMapItem(key) end
    settings:AddItemAtStart("a2")
    settings:AddItemAtStart("a9")
    settings:AddRectBlocker(2, 1, 1, 2, 2, 7)
    assert(settings.RectBlockers[0].Rect.width == 2 and settings.RectBlockers[0]:IsCellBlocked(8))
    if fails then error "half-way" end
end
function extern_FetchBlockers(blockers)
    local _, item = BoardItem.TryCreate("a2", this)
    blockers:Add(BlockerInfo(1, nil))
    blockers:Add(BlockerInfo(2, item))
    local isGood, blocker = BlockerInfo.TryCreate("a3.4", this)
    blockers:Add(isGood and blocker)
end
function extern_FetchKeysWithIcons(keys) keys:Add("a1") end
function extern_FetchCollections(collections)
    if isPoor then return end
    collections:Add(nil)
    collections:Add(CollectSettings("a", 1, 2, Reward({ diamonds = 5 }, "collection"), 3))
end
)";

struct Scripts : GameDatabase {
    // Must lie under the `scripts` directory that the constructor registers as the root of the Lua
    // file system, or the script won't be found.
    std::filesystem::path script = folder.path / "scripts/merge_game/merge_game_resources.lua";
    Scripts() {
        DescribeProgram();
        std::filesystem::create_directories(script.parent_path());
        Container::Register<ILuaFileSystem>(std::make_shared<NativeLuaScriptsFileSystem>(folder.path / "scripts"));
        StubServices::Register();
    }
    // `before` can set a global for the functions or, like "not Lua", keep the whole script from
    // compiling. REQUIRE stops the test if writing fails, since the checks after it would judge an
    // older script.
    void Write(std::string_view before) { REQUIRE(files::Write(script, fmt::format("{}\n{}", before, itemsScript))); }
};

}  // namespace

TEST_CASE_FIXTURE(Scripts, "a script defines the content; unknown items in it are logged and left out") {
    Write("");
    const Errors errors;
    MergeGameResourceManager resources(std::make_shared<DbAccess>());
    resources.OneTimeInit();
    CHECK(errors.lines.size() == 3);
    const MergeGameSettings& settings = *resources.Settings();
    CHECK(settings.ChainsInfo.Find("j")->IsBooster);
    CHECK(settings.ChainsInfo.Find("a")->GetItemLocaleKey(3) == "flower_3");

    const ChainItemSettings& item = *settings.ChainItems.Find("a2");
    // Compares addresses: both keys were mapped to place 1, so they share one object and a change
    // made through one key shows through the other.
    CHECK(&item == settings.ChainItems.Find("a1").get());
    CHECK(item.Currency->Value == 5);
    CHECK(item.Bubble->BurstItemKey == "a1");
    CHECK(item.SellCost == 7);
    CHECK(item.Emitter->Cycles[1].Index == 1);
    // Of the script's four keys only a2 remains: a4 is above the chain's 3 levels, there is no
    // chain b, and a3 has the count 0. Lua's `pairs` has no fixed order, so an entry can be
    // checked by its position only because a single one is left.
    REQUIRE(item.Emitter->DropList.size() == 1);
    CHECK(item.Emitter->DropList[0].ToString() == "a2=4");
    CHECK(settings.ChainItems.Find("a3")->Box->Items.size() == 1);
    // a3 and j1 share the same settings, but a3 was mapped before AddBoxSettings gave them a box
    // and j1 after it. The set is filled while mapping, so it has only j1, although a3 has the box
    // too.
    CHECK(settings.BoxesKeys == std::set<std::string>{"j1"});

    CHECK(settings.ItemsAtStart.size() == 1);
    CHECK(settings.RectBlockers[0]->Key == "1.1.2.2");
    // The last argument of AddRectBlocker, 7, is the length of a row. Column 1 of row 1 is 1 * 7 +
    // 1 = 8, followed by 9, and the next row adds 7: 15 and 16.
    CHECK(settings.RectBlockers[0]->BlockedCellIndexes == std::vector{8, 9, 15, 16});
    CHECK_FALSE(settings.Blockers[0]->Item);
    CHECK(settings.Blockers[1]->Item->Key == "a2");
    CHECK(settings.Blockers[2]->ToString() == "\"a3.4\"");
    // The nil that the script adds first takes no place here, so the first group begins with the
    // real collection.
    CHECK(resources.CollectionsGroups()[0][0]->Reward->ToString() == "Source: 'collection', Diamonds = 5");
}

TEST_CASE_FIXTURE(Scripts, "a script that fails halfway doesn't replace the previous content") {
    // Without collections the first load logs an error but still leaves usable settings, as
    // ValidateItem("a3") shows in the loop. They are the previous content that must survive the
    // faults.
    Write("isPoor = true");
    Errors errors;
    MergeGameResourceManager resources(std::make_shared<DbAccess>());
    resources.OneTimeInit();
    CHECK(errors.lines.back().ends_with("FetchSettings. Fetch settings error"));
    // Holding this pointer keeps the old settings alive, so new ones can't get the same address
    // and the comparison after the good script is reliable.
    const auto before = resources.Settings();
    // The faults strike at different stages: at the end of extern_FetchSettings, when the settings
    // are nearly filled, then in the collections, and last before any function exists.
    for (const char* fault : {"fails = true", "isPoor = true", "not Lua"}) {
        Write(fault);
        CHECK_FALSE(resources.FetchSettings());
        CHECK(resources.Settings() == before);
        CHECK(resources.ValidateItem("a3"));
    }
    Write("");
    CHECK(resources.FetchSettings());
    CHECK(resources.Settings() != before);

    Write("fails = true");
    // A new manager has no earlier content to keep, so the fault that made FetchSettings return
    // false above throws here.
    CHECK_THROWS(MergeGameResourceManager{std::make_shared<DbAccess>()}.OneTimeInit());
}

TEST_CASE_FIXTURE(BoardOnly, "there is a reward for each discovered item, and one for a complete chain") {
    const std::shared_ptr<CollectSettings> birds = resources.CollectionsGroups()[1][0];
    REQUIRE(birds->Type == "ab");
    int changes = 0;
    resources.OnCollectionsPropsChanged.Add(resources, [&] { changes++; });
    const auto give = [&](const std::string& key, ItemProperties flag) {
        resources.PropsStorage()->SetItemProperties(key, flag);
    };
    give("ab1", ItemProperties::VisibleOnBoard);
    CHECK(resources.GetCollectionsRewardCount() == 0);
    // The count equals the level even at the last one: the reward for the complete chain isn't
    // counted until the rewards of its items have been received. It then goes by the key "ab",
    // without a level.
    for (int level = 1; level <= birds->Count; level++) {
        give(DataMapper::ToKey("ab", level), ItemProperties::CanShowInCollections);
        CHECK(resources.GetCollectionsRewardCount() == level);
    }
    for (int level = 1; level <= birds->Count; level++) {
        give(DataMapper::ToKey("ab", level), ItemProperties::ReceiveCollectionReward);
    }
    CHECK(resources.GetCollectionsRewardCount() == 1);
    give("ab", ItemProperties::ReceiveCollectionReward);
    CHECK(resources.GetCollectionsRewardCount() == 0);
    // One change for each level shown, one for each item's reward received, and one for the
    // chain's own reward. VisibleOnBoard raised none.
    CHECK(changes == 2 * birds->Count + 1);
}

TEST_CASE_FIXTURE(BoardOnly, "orders see the items that the player can reach") {
    Board board = Open();
    BoardCell& seedling = *std::ranges::find(board, "aa1", [](const BoardCell& cell) { return cell.Item.Key; });
    seedling.Item.SetMergeTournamentReward(5);  // a guest takes the item with its points
    storage.Store(board, {.cells = {seedling.Index}});
    resources.Inventory().TryPutItemToInventory(*BoardItemState::Load(board.Settings(), "aa7"));
    const auto plain = resources.GetBoardAndInventoryItems(BoardItemsFetchMode::SimpleItems);
    CHECK(std::ranges::count(plain, "aa1") == 2);
    // Items of the inventory come after those of the board.
    CHECK(plain.back() == "aa7");
    const auto givers = resources.GetBoardAndInventoryItems(BoardItemsFetchMode::NotSimpleItems);
    CHECK(std::ranges::count(givers, "ea1") == 1);
    CHECK(resources.GetResKey("ea1", ResKeyType::ItemIcon) == "items:plant_1_icon");
    CHECK(resources.GetResKey("ea1", static_cast<ResKeyType>(1'000'000)) == "items:plant_1");  // from a script
    CHECK(resources.GetResKey("zz1", ResKeyType::Item).empty());
}

TEST_CASE("an emitter's text lists everything that comes out of it") {
    EmitterInfo tree{"A1"};
    CHECK(tree.ToString() == "A1");
    tree.AddItem(std::make_shared<EmitterInfo>("B1"));
    tree.AddItem(std::make_shared<EmitterInfo>("C2"));
    CHECK(tree.ToString() == "A1={B1, C2}");
}
