/*
 * Registers the merge board's items, content, rows, database access and inventory under the names
 * that scripts use. DescribeMergeBoard runs one function per group, and a few classes register
 * themselves through their own Describe(). Where a C++ signature doesn't suit scripts, a small
 * lambda adapts it: lists become lists of shared copies, an optional result becomes a bool with an
 * output parameter, and the current time is filled in. The settings hand out the resource manager
 * and the database access by asking the Container at each read.
 */
#include "engine/core/container.h"
#include "game/merge_board/items/db_access.h"
#include "game/merge_board/items/describe_catalogue.h"
#include "game/merge_board/items/item_properties.h"
#include "game/merge_board/rules/board.h"
#include "game/merge_board/rules/inventory.h"
#include "game/merge_board/rules/merge_game_resource_manager.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"
#include "platform/types/description.h"
#include "platform/types/json.h"
#include "platform/types/shared_list.h"

namespace Game::MergeGames {
namespace {

// Passes what a TryCreate() returned to a script, whose function returns whether there is something.
template <class T>
bool Pass(const std::optional<T>& created, std::shared_ptr<T>& item) {
    // The output parameter is overwritten on failure too, so a script that ignores the returned
    // bool finds null and not the object of an earlier call. On success it gets a copy of its own.
    item = created ? std::make_shared<T>(*created) : nullptr;
    return item != nullptr;
}

// Scripts may pass any numbers. Like all 32-bit integers, coordinates that are too large wrap.
Point Wrap(int64_t x, int64_t y) { return {static_cast<int>(x), static_cast<int>(y)}; }
// The product is formed in 64 bits, where two 32-bit factors can't overflow; in plain int an
// overflow would be undefined behaviour. The cast in Wrap() then keeps the low 32 bits: 2147483647
// * 2 is 4294967294, which becomes -2.
Point Multiply(Point a, int n) { return Wrap(int64_t{a.x} * n, int64_t{a.y} * n); }

// Operators are static methods whose names are their symbols. Each one returns a new point and
// leaves its operands as they are.
void DescribeOperators(Copied<Point>& point) {
    // One operand is widened before adding, which makes the whole sum 64 bits wide. 2147483647 + 1
    // thus reaches Wrap() as 2147483648 and comes out as -2147483648.
    point.staticMethod("+", +[](Point a, Point b) { return Wrap(int64_t{a.x} + b.x, int64_t{a.y} + b.y); });
    point.staticMethod("-", +[](Point a, Point b) { return Wrap(int64_t{a.x} - b.x, int64_t{a.y} - b.y); });
    // The second operand is ignored. Negating by way of Multiply() also covers the lowest integer,
    // -2147483648, which has no positive counterpart in 32 bits and wraps back to itself.
    point.staticMethod("unary -", +[](Point a, Point) { return Multiply(a, -1); });
    point.staticMethod("*", &Multiply);
    // Registered a second time with the number first, so that scripts can write the factors in
    // either order.
    point.staticMethod("*", +[](int n, Point a) { return Multiply(a, n); });
    point.staticMethod("/", +[](Point a, int n) {
        // Integer division by zero is undefined behaviour in C++, so it has to be refused before
        // dividing. Other quotients are cut off towards zero: (-7, 7) / 2 gives (-3, 3). The
        // 64-bit dividend matters for -2147483648 / -1, whose result doesn't fit into an int.
        if (n == 0) throw BadValue("division by 0");
        return Wrap(int64_t{a.x} / n, int64_t{a.y} / n);
    });
}

void DescribeItems() {
    Copied<Point> point("Game.Point");
    DescribeOperators(point);
    point.constructor<int>();
    point.constructor<int, int>();
    point.constructor<Point>();
    point.constructor<Vector2>();
    // Builds a new point at each read, so there is no common zero point that a script could change
    // for others.
    point.staticProperty("Zero", +[] { return Point(); });
    point.method("ToString", +[](const Point& point) { return fmt::format("{}, {}", point.x, point.y); });
    // The names given to json() are those in the JSON text and are independent of the script
    // names. Text that was written under one name can't be matched to the field once that name
    // changes.
    point.field("x", &Point::x).json("x");
    point.field("y", &Point::y).json("y");

    Class<IMergeGameBaseResourceManager> resm("Game.MergeGames.IMergeGameBaseResourceManager");
    // ValidateItem has two overloads, so its bare address would be ambiguous; the signature in
    // angle brackets picks one. Both get the same script name, and the arguments tell them apart.
    resm.method<bool(std::string_view)>("ValidateItem", &IMergeGameBaseResourceManager::ValidateItem);
    resm.method<bool(std::string_view, int)>("ValidateItem", &IMergeGameBaseResourceManager::ValidateItem);

    // An empty type that only carries the script name for DataMapper's functions. They are all
    // static, so no object of it is needed.
    struct Keys {};
    Class<Keys> keys("Game.MergeGames.DataMapper");
    keys.staticMethod("ToKey", &DataMapper::ToKey);
    keys.staticMethod("TryParseBoardItemKey", &DataMapper::TryParseBoardItemKey);
    // A Value knows the type of what it holds at run time. Passing that type along with the
    // address lets one function convert objects of different types.
    keys.staticMethod("ToJson", +[](const Value& object) { return ToJson(object.GetType(), object.Address()); });

    Class<BoardItem> item("Game.MergeGames.BoardItem");
    item.property("Key", +[](const BoardItem& item) { return OrNothing(item.Key); });
    item.property("Type", &BoardItem::Type);
    item.property("Level", &BoardItem::Level);
    item.method("ToString", &BoardItem::ToString);
    // The key is checked against the resource manager that the script passes in. If no item can be
    // made from it, Pass() sets `item` to null and the script gets false.
    item.staticMethod("TryCreate",
                      +[](std::string_view key, const IMergeGameBaseResourceManager& resm,
                          std::shared_ptr<BoardItem>& item) { return Pass(BoardItem::TryCreate(key, resm), item); });
    Class<BoardItemCount> count("Game.MergeGames.BoardItemCount");
    count.bases<BoardItem>();
    count.property("Count", &BoardItemCount::Count);
    // A negative delta takes items away: a count of 5 with a delta of -2 becomes 3.
    count.method("ModifyCount", +[](BoardItemCount& item, int delta) { item.Count += delta; });
    count.method("ToString", &BoardItemCount::ToString);
    count.staticMethod("TryCreate", +[](std::string_view key, int count, const IMergeGameBaseResourceManager& resm,
                                        std::shared_ptr<BoardItemCount>& item) {
        return Pass(BoardItemCount::TryCreate(key, count, resm), item);
    });
    // Makes a counted item from one that already exists, so it needs no resource manager to look
    // up a key. A null source isn't an error: the result is null and the function returns false.
    count
        .staticMethod("TryCreate",
                      +[](const std::shared_ptr<BoardItem>& source, int count, std::shared_ptr<BoardItemCount>& item) {
        item = source ? std::make_shared<BoardItemCount>(*source, count) : nullptr;
        return item != nullptr;
    }).optional();
    BoardItemState::Describe();

    // BoardItemState stores the bubble's type as a number, under "bt". Giving these values other
    // numbers would therefore change the meaning of boards that are already stored.
    Enumeration<BubbleType> bubble("Game.MergeGames.BubbleType");
    bubble.value("None", BubbleType::None);
    bubble.value("UnlockByDiamonds", BubbleType::UnlockByDiamonds);
    bubble.value("UnlockByAds", BubbleType::UnlockByAds);
}

void DescribeChains() {
    Enumeration<ChainType> type("Game.MergeGames.ChainType");
    type.value("Item", ChainType::Item);
    type.value("Box", ChainType::Box);
    type.value("Currency", ChainType::Currency);
    type.value("Joker", ChainType::Joker);
    type.value("Scissors", ChainType::Scissors);

    Class<ChainInfo> info("Game.MergeGames.Common.ChainInfo");
    info.constructor<int, ChainType, std::string, std::string, bool, int>();
    info.property("Count", &ChainInfo::Count);
    info.property("Type", &ChainInfo::Type);
    info.property("ResGroup", &ChainInfo::ResGroup);
    info.property("ResId", &ChainInfo::ResId);
    info.property("CanUseBooster", &ChainInfo::CanUseBooster);
    info.property("IsBooster", &ChainInfo::IsBooster);
    info.property("Difficulty", &ChainInfo::Difficulty);
    info.method("GetTitleLocaleKey", &ChainInfo::GetTitleLocaleKey);
    info.method("GetItemLocaleKey", &ChainInfo::GetItemLocaleKey);

    auto chains = DescribeCatalogue<ChainInfo>("Game.MergeGames.Common.ChainsInfoMap");
    chains.method("Add", &Catalogue<ChainInfo>::Add);
    // A missing chain sets `info` to null and returns false, but also logs an error. Scripts
    // should therefore ask for chains they expect to exist and not use this to probe for names.
    chains.method("TryGetInfo",
                  +[](Catalogue<ChainInfo>& map, const std::string& name, std::shared_ptr<ChainInfo>& info) {
        info = map.Find(name);
        if (!info) LogError("ChainsInfoMap: TryGetInfo. Chain \"{}\" is not found", name);
        return info != nullptr;
    });

    Class<BlockerInfo> blocker("Game.MergeGames.Common.BlockerInfo");
    blocker.constructor<int, std::shared_ptr<BoardItem>>().optional();
    blocker.staticMethod("TryCreate", &BlockerInfo::TryCreate);
    blocker.property("Level", &BlockerInfo::Level);
    blocker.property("Item", &BlockerInfo::Item);
    blocker.method("ToString", &BlockerInfo::ToString);

    Class<EmitterInfo> emitters("Game.MergeGames.MergeGame.EmitterInfo");
    emitters.property("Key", &EmitterInfo::Key);
    emitters.property("Items", +[](const EmitterInfo& info) { return OrNothing(info.Items); });
    emitters.method("AddItem", &EmitterInfo::AddItem);
    emitters.method("ToString", &EmitterInfo::ToString);
}

void DescribeItemSettings() {
    Enumeration<EmitterType> type("Game.MergeGames.EmitterType");
    type.value("None", EmitterType::None);
    type.value("Temporary", EmitterType::Temporary);
    type.value("ConstAllAtOnce", EmitterType::ConstAllAtOnce);
    type.value("ConstOneByOne", EmitterType::ConstOneByOne);

    // Described with Copied, as Point is, because cycles are passed by value: GetEmitterCycle of
    // BoardItemState returns a copy of the current cycle and not a shared pointer.
    Copied<EmitterCycle> cycle("Game.MergeGames.MergeGame.Cycle");
    cycle.property("Index", &EmitterCycle::Index);
    cycle.property("ItemsCount", &EmitterCycle::ItemsCount);
    cycle.property("Time", &EmitterCycle::Time);

    Class<EmitterSettings> emitter("Game.MergeGames.MergeGame.EmitterSettings");
    emitter.property("Type", &EmitterSettings::Type);
    // Each read copies the whole list. Changing the count of an element that was read here leaves
    // the settings as they were, while AddDropItem works on the settings themselves. A loop should
    // read the list once and keep it.
    emitter.property("DropList", +[](EmitterSettings& settings) { return Shared(settings.DropList); });
    emitter.property("Cycles", &EmitterSettings::Cycles);
    emitter.field("UnlockPrice", &EmitterSettings::UnlockPrice);
    emitter.field("ReducedLevel", &EmitterSettings::ReducedLevel);
    emitter.field("CycleResetDelay", &EmitterSettings::CycleResetDelay);
    emitter.method("AddCycle", &EmitterSettings::AddCycle);
    emitter.method("AddDropItem", &EmitterSettings::AddDropItem);

    Class<BoxSettings> box("Game.MergeGames.MergeGame.BoxSettings");
    box.property("Items", +[](const BoxSettings& settings) { return OrNothing(Shared(settings.Items)); });
    box.field("ItemsCount", &BoxSettings::ItemsCount);
    box.field("ItemsSource", &BoxSettings::ItemsSource);
    box.field("LockedTime", &BoxSettings::LockedTime);
    box.field("UnlockPrice", &BoxSettings::UnlockPrice);
    box.method("AddItem", &BoxSettings::AddItem);

    Class<BubbleSettigs> bubble("Game.MergeGames.MergeGame.BubbleSettigs");
    bubble.property("Probability", &BubbleSettigs::Probability);
    bubble.property("Cost", &BubbleSettigs::Cost);
    bubble.property("ByAd", &BubbleSettigs::ByAd);
    bubble.property("BurstItemKey", &BubbleSettigs::BurstItemKey);

    Class<ChainItemSettings> item("Game.MergeGames.MergeGame.ChainItemSettings");
    // Scripts can start from empty settings and then add the parts an item needs with the Set and
    // Add methods below.
    item.constructor<>();
    item.property("Currency", &ChainItemSettings::Currency);
    item.property("Bubble", &ChainItemSettings::Bubble);
    item.field("SellCost", &ChainItemSettings::SellCost);
    item.property("Emitter", &ChainItemSettings::Emitter);
    item.property("Box", &ChainItemSettings::Box);
    item.method("SetCurrency", &ChainItemSettings::SetCurrency);
    item.method("SetBubbleSettings", &ChainItemSettings::SetBubbleSettings);
    item.method("AddEmitterSettings", &ChainItemSettings::AddEmitterSettings);
    item.method("AddBoxSettings", &ChainItemSettings::AddBoxSettings);

    // This catalogue shares its last name with the one of ChainInfo, and only the namespace
    // differs: MergeGame here, Common there. That one finds a chain by its name, this one the
    // settings of an item by its key. Mixing up the full names gives a script the wrong kind of
    // entry.
    auto items = DescribeCatalogue<ChainItemSettings>("Game.MergeGames.MergeGame.ChainsInfoMap");
    items.method("TryGetSettings", +[](Catalogue<ChainItemSettings>& map, const std::string& key,
                                       std::shared_ptr<ChainItemSettings>& settings) {
        // As with TryGetInfo, a missing key yields null and false and leaves an error in the log.
        settings = map.Find(key);
        if (!settings) LogError("ChainsInfoMap: TryGetSettings. Key \"{}\" is not found", key);
        return settings != nullptr;
    });
}

void DescribeSettings() {
    Class<RectBlocker> blocker("Game.MergeGames.MergeGame.RectBlocker");
    blocker.property("Key", &RectBlocker::Key);
    blocker.property("Level", &RectBlocker::Level);
    blocker.property("Rect", &RectBlocker::Rect);
    // BoardStorage::Fill compares only the first and the last index with the board's bounds, so
    // the list has to be in ascending order. For {5, 6, 12} it checks that 5 isn't negative and
    // that 12 is below the number of cells; 6 is covered by lying between them.
    blocker.property("BlockedCellIndexes", &RectBlocker::BlockedCellIndexes);
    blocker.method("IsCellBlocked", &RectBlocker::IsCellBlocked);

    Class<MergeGameSettings> settings("Game.MergeGames.MergeGame.MergeGameSettings");
    settings.field("BoardSize", &MergeGameSettings::BoardSize);
    settings.field("BoardItemMoveTime", &MergeGameSettings::BoardItemMoveTime);
    settings.field("BoardItemDropTime", &MergeGameSettings::BoardItemDropTime);
    // The settings passed in are ignored. The manager comes from the Container at each read, so
    // the settings needn't hold a pointer to it, and it must be registered there before a script
    // reads this. DbAccess below works the same way.
    settings.property("Resm", +[](MergeGameSettings&) { return Container::Get<IMergeGameResourceManager>(); });
    settings.property("DbAccess", +[](MergeGameSettings&) { return Container::Get<IDbAccess>(); });
    settings.field("ChainsInfo", &MergeGameSettings::ChainsInfo);
    settings.field("ChainsInfoMap", &MergeGameSettings::ChainsInfo);  // another name that scripts use
    settings.property("ChainItems", &MergeGameSettings::ChainItems);
    settings.property("Map", &MergeGameSettings::Map);
    // Shared copies again: to add to the start layout, scripts have to call AddItemAtStart, since
    // changes to the returned list are lost.
    settings.property("ItemsAtStart", +[](const MergeGameSettings& settings) { return Shared(settings.ItemsAtStart); });
    settings.property("Blockers", &MergeGameSettings::Blockers);
    settings.property("RectBlockers", &MergeGameSettings::RectBlockers);
    settings.property("BoxesKeys", &MergeGameSettings::BoxesKeys);
    settings.method("AddChainItemSettings", &MergeGameSettings::AddChainItemSettings);
    settings.method("FillChainItemsMap", &MergeGameSettings::FillChainItemsMap);
    settings.method("AddMapItem", &MergeGameSettings::AddMapItem);
    settings.method("AddItemAtStart", &MergeGameSettings::AddItemAtStart);
    settings.method("AddRectBlocker", &MergeGameSettings::AddRectBlocker);
    settings.method("Validate", &MergeGameSettings::Validate);

    Class<CollectSettings> collection("Game.MergeGames.MergeGame.CollectSettings");
    collection.constructor<std::string, int, int, std::shared_ptr<Reward>, int>();
    collection.property("Type", &CollectSettings::Type);
    collection.property("Group", &CollectSettings::Group);
    collection.property("Order", &CollectSettings::Order);
    collection.property("Reward", &CollectSettings::Reward);
    collection.property("Count", &CollectSettings::Count);
}

void DescribeRows() {
    Enumeration<MergeEntityType> type("Game.MergeGames.MergeGame.MergeEntityType");
    type.value("MergeGameBoard", MergeEntityType::MergeGameBoard);
    type.value("MergeGameStack", MergeEntityType::MergeGameStack);
    type.value("MergeGameItemVisibility", MergeEntityType::MergeGameItemVisibility);
    type.value("MergeGameInventory", MergeEntityType::MergeGameInventory);
    type.value("MaxLevelTasks", MergeEntityType::MaxLevelTasks);
    type.value("EveryDayTasks", MergeEntityType::EveryDayTasks);
    type.value("EndlessTasks", MergeEntityType::EndlessTasks);

    Enumeration<BoardItemsFetchMode> mode("Game.MergeGames.BoardItemsFetchMode");
    mode.value("SimpleItems", BoardItemsFetchMode::SimpleItems);
    mode.value("NotSimpleItems", BoardItemsFetchMode::NotSimpleItems);
    mode.value("All", BoardItemsFetchMode::All);

    Class<MergeGameItem> item("Game.MergeGames.MergeGame.MergeGameItem");
    using Text = std::optional<std::string>;
    // Scripts may assign nothing, which is stored as an empty string. BoardStorage does the same
    // for an item without state, so both ways of writing give text that FindDifferences can
    // compare directly.
    item.property("Key", +[](const MergeGameItem& item) { return OrNothing(item.Key); },
                  +[](MergeGameItem& item, const Text& key) { item.Key = key.value_or(""); });
    item.property("Data", +[](const MergeGameItem& item) { return OrNothing(item.Data); },
                  +[](MergeGameItem& item, const Text& data) { item.Data = data.value_or(""); });

    Class<MergeGameWindow> window("Game.MergeGames.MergeGame.MergeGameWindow");
    window.property("Scene", +[](const MergeGameWindow& window) { return OrNothing(window.Scene); });
    window.property("WinName", &MergeGameWindow::WinName);
    window.property("ModelType", &MergeGameWindow::ModelType);
    window.property("Model", &MergeGameWindow::Model);
}

// Stores a window, which opens after the next start.
bool PushWindow(IDbAccess& rows, const std::optional<std::string>& scene, const std::string& window,
                const Value& model) {
    // Only a pointer can lead to an object. For a number or other plain value `object` stays
    // empty, and the check below refuses it before its type is looked at.
    const bool isObject = model.GetType().kind == Kind::Pointer;
    const ObjectRef object = isObject ? ObjectBehind(model.GetType(), model.Address()) : ObjectRef();
    constexpr const char* base = "Game.MergeGames.MergeGame.WinModelBase";
    // The test uses the type of the object itself and accepts types derived from the base. It
    // throws before anything is stored, so a wrong model leaves no row behind.
    if (!object || !IsA(*object.type, *FindType(base))) throw BadValue(fmt::format("the model must be a {}", base));
    // The text is made before the row has an id, so it holds the model as the script passed it.
    // The type's name is stored beside it, because the JSON alone doesn't tell which type to read
    // it as.
    const std::string json = ToJson(model.GetType(), model.Address());
    std::string id;
    // If the row can't be stored, the script gets false and its model is left unchanged.
    if (!rows.PushWindow({scene.value_or(""), window, model.TypeName(), json}, id)) return false;
    // The script gets the new id through its own model, as the function's result only tells
    // whether storing worked.
    SetMember(*object.type, object.address, "Id", id);
    return true;
}

void DescribeDbAccess() {
    Class<IDbAccess> c("Game.MergeGames.MergeGame.IDbAccess");
    // The map keeps the cell index as its key, so cells without a row are simply absent. The items
    // are copies: changing one doesn't change the stored row.
    c.method("ReadBoard", +[](const IDbAccess& rows) {
        std::map<int, std::shared_ptr<MergeGameItem>> cells;
        for (const auto& [index, item] : rows.ReadBoard()) cells[index] = std::make_shared<MergeGameItem>(item);
        return cells;
    });
    c.method("ReadInventory", +[](const IDbAccess& rows) { return Shared(rows.ReadInventory()); });
    c.method("GetWindows", +[](const IDbAccess& rows) { return Shared(rows.GetWindows()); });
    c.method("PushWindow", PushWindow);
    c.method("CleanupBoard", &IDbAccess::CleanupBoard);
    c.method("ReadBoardItems", &IDbAccess::ReadBoardItems);
    c.method("ReadUniqueBoardItems", &IDbAccess::ReadUniqueBoardItems);
    c.method("ReadUsedItemsKeys", &IDbAccess::ReadUsedItemsKeys);
    c.method("GetBlockersIndexes", &IDbAccess::GetBlockersIndexes);
    c.method("HasBoxBlockers", &IDbAccess::HasBoxBlockers);
    // BoardStorage::Fill covers the board with the rectangles whose keys GetRemovedRectBlockers
    // doesn't return. A key recorded here thus keeps its rectangle open when the board is next
    // loaded.
    c.method("RemoveRectBlocker", &IDbAccess::RemoveRectBlocker);
    c.method("GetRemovedRectBlockers", &IDbAccess::GetRemovedRectBlockers);
    // The interface takes the flags as an int, so the enumeration is converted here. Combined
    // flags keep their bits.
    c.method("WriteItemProperties", +[](IDbAccess& rows, const std::string& itemKey, ItemProperties flags) {
        return rows.WriteItemProperties(itemKey, static_cast<int>(flags));
    });
    c.method("ReadItemsProperties", &IDbAccess::ReadItemsProperties);
    c.method("CleanupItemProperties", &IDbAccess::CleanupItemProperties);
    c.field("OnStackChanged", &IDbAccess::OnStackChanged);
    // BoardStorage::Store calls this and PopItemFromStack in one unit of work with the changed
    // cells, so that an item can't end up both on the stack and on the board, or on neither.
    // Nothing here opens such a unit for a script that calls them directly.
    c.method("PushItemToStack", &IDbAccess::PushItemToStack);
    c.method("TryGetTopItemFromStack", &IDbAccess::TryGetTopItemFromStack);
    c.method("GetItemsCountInStack", &IDbAccess::GetItemsCountInStack);
    c.method("PopItemFromStack", &IDbAccess::PopItemFromStack);
    c.method("AddSlotToInventory", &IDbAccess::AddSlotToInventory);
    c.method("ReadCompletedTasks", &IDbAccess::ReadCompletedTasks);
    c.method("TryCheckIsGameDaySubTaskCompleted", &IDbAccess::TryCheckIsGameDaySubTaskCompleted);
    c.method("GetMaxLevelActiveTasks", &IDbAccess::GetMaxLevelActiveTasks);
    c.method("SetMaxLevelTaskActive", &IDbAccess::SetMaxLevelTaskActive);
    c.method("CleanupAutoTasks", &IDbAccess::CleanupAutoTasks);
    c.method("RemoveWindow", &IDbAccess::RemoveWindow);
    c.method("CleanupEntity", &IDbAccess::CleanupEntity);

    Class<DbAccess> access("Game.MergeGames.MergeGame.DbAccess");
    // Naming the base makes the methods described above available on DbAccess too. Scripts can
    // create one without arguments or take the registered one from the settings.
    access.bases<IDbAccess>();
    access.constructor<>();
    // These functions belong to IDbAccess in C++, but scripts call them by the name DbAccess.
    // Being static, they need no object.
    access.staticMethod("RemoveAllItemsFromBoardAndInventory", &IDbAccess::RemoveAllItemsFromBoardAndInventory);
    access.staticMethod("RemoveIncorrectEndlessTasks", &IDbAccess::RemoveIncorrectEndlessTasks);
    access.staticMethod("ResetMergeTournamentRewardsField", &IDbAccess::ResetMergeTournamentRewardsField);
    access.staticMethod("ResetMergeTournamentRewardsInventory", &IDbAccess::ResetMergeTournamentRewardsInventory);
}

void DescribeInventory() {
    Class<InventoryRepository> c("Game.MergeGames.MergeGame.InventoryRepository");
    c.method("ReadInventory", &InventoryRepository::ReadInventory);
    // A lambda without a stated return type returns by value, so scripts get a copy of the list.
    // Adding to or removing from it doesn't affect the inventory; TryPutItemToInventory and
    // RemoveItem do.
    c.property("Items", +[](const InventoryRepository& inventory) { return inventory.Items(); });
    c.method("TryPutItemToInventory", &InventoryRepository::TryPutItemToInventory);
    c.method("RemoveItem", &InventoryRepository::RemoveItem);
    c.method("RemoveItemByIndex", &InventoryRepository::RemoveItemByIndex);
    // The script's name differs from the C++ one: a script that calls Serialize runs
    // SerializeAfterScripts.
    c.method("Serialize", &InventoryRepository::SerializeAfterScripts);
    c.method("AddSlot", &InventoryRepository::AddSlot);
    c.method("HasTaskItems", &InventoryRepository::HasTaskItems);
    // Scripts pass no time. The clock is read here, and it is the same one that UnlockBox uses
    // when it starts a box's timer, so the two can be compared.
    c.method("GetBoxUnlockTime", +[](const InventoryRepository& self) { return self.GetBoxUnlockTime(UnixNow()); });
}

}  // namespace
}  // namespace Game::MergeGames

// A type that scripts or stored data need must be reached from here, directly or through one of
// the groups, as BoardItemState is through DescribeItems.
void DescribeMergeBoard() {
    using namespace Game::MergeGames;
    DescribeItems();
    DescribeChains();
    DescribeItemSettings();
    DescribeSettings();
    DescribeRows();
    DescribeDbAccess();
    DescribeInventory();
    ItemsPropertiesStorage::Describe();
    MergeGameResourceManager::Describe();
}
