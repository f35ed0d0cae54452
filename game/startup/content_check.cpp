// Looks up everything that content scripts refer to by name. Whatever is missing is logged as an error, here or by the
// service that looks it up.
#include "game/startup/content_check.h"

#include <numeric>
#include <utility>

#include "engine/core/container.h"
#include "engine/scripting/lua_file_system.h"
#include "engine/ui/console/commands.h"
#include "game/decor/decor_locations_manager.h"
#include "game/decor/ui_decor_stage.h"
#include "game/events/game_events.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/mining/rules/chains.h"
#include "game/orders/tasks_reader.h"
#include "game/rewards/loot_box.h"
#include "game/rewards/reward.h"
#include "game/shop/bank_manager.h"
#include "platform/app/app.h"
#include "platform/objects/template.h"
#include "platform/text/translations.h"
#include "platform/types/description.h"

namespace Game {
namespace {

using namespace MergeGames;

// Logs a missing picture and returns, so that one run can report many of them.
void CheckPicture(const std::string& name) {
    if (!app::TheContent().Picture(name)) LogError("There is no picture \"{}\"", name);
}

// Most results are dropped here, because the lookups are made for the errors they log. Levels
// count from 1: a chain with a Count of 3 is checked at levels 1, 2 and 3.
void CheckItems(const IMergeGameResourceManager& board) {
    for (const auto& [type, chain] : board.Settings()->ChainsInfo) {
        Translated("__mg_locale__", chain->GetTitleLocaleKey());
        for (int level = 1; level <= chain->Count; level++) {
            Translated("item_lines", chain->GetItemLocaleKey(level));
            const std::string key = DataMapper::ToKey(type, level);
            board.GetItemLocalizedName(key);
            CheckPicture(board.GetResKey(key, ResKeyType::Item));
            // Only items that emit others or hold a box need an idle effect. Its file is named
            // after the item's locale key, not after the key used for the settings.
            if (const auto& item = board.Settings()->ChainItems.Find(key); item && (item->Emitter || item->Box))
                Template::Load(fmt::format("effects/{}_idle", chain->GetItemLocaleKey(level)));
        }
    }
}

void CheckMineItems(const MergeMiner::ResourceManager& mine) {
    for (const auto& [type, chain] : mine.ChainsInfo) {
        if (chain->Type == MergeMiner::ChainType::Wall) continue;  // part of the board's scenery
        Translated("__mm_locale__", chain->GetTitleLocaleKey());
        for (int level = 1; level <= chain->Count; level++) {
            Translated("item_lines", chain->GetItemLocaleKey(level));
            const std::string key = DataMapper::ToKey(type, level);
            // The key is made from a chain and level of this same manager, which is what the
            // dereference relies on.
            mine.GetItemLocalizedName(*BoardItem::TryCreate(key, mine));
            CheckPicture(mine.GetResKey(key));
        }
    }
}

// Walks through the days and their orders, both counted from 0. Reading them also makes the reader
// go through each record.
void CheckStory(IMergeGameTasksReader& orders) {
    const int days = orders.GetGameDayTasksCount();
    for (int day = 0; day < days; day++) {
        const auto record = orders.ReadGameDayTask(day);
        // The record is tested in the loop's condition, so a day that can't be read has no orders
        // to check and the next day follows.
        for (int i = 0; record && i < record->TasksCount; i++) {
            const auto order = orders.ReadGameDaySubTask(day, i);
            if (order) CheckPicture("guests:" + order->CharName);
        }
    }
}

// Returns the scripts of all live events, whose prizes can bring emitters, too.
std::string EventScripts() {
    std::string scripts;
    for (const auto& event : Container::Get<GameEvents::IGameEventsManager>()->RegisteredGameEvents()) {
        // An event named "x" contributes game_events/x/_event.lua and then game_events/x/x.lua.
        for (const std::string& file : {std::string("_event"), event->Name()}) {
            const std::string path = fmt::format("game_events/{}/{}.lua", event->Name(), file);
            // A file that can't be read adds nothing, and the other scripts are still searched.
            scripts += Container::Get<ILuaFileSystem>()->ReadFileToString(path).value_or("");
        }
    }
    return scripts;
}

// Reports chains that players could never complete, although the collections window shows them: those that come neither
// out of a new board's items nor out of what the story and live events bring.
void CheckSources(IMergeGameTasksReader& orders, const IMergeGameResourceManager& board) {
    // Serves as the result and as the queue of the walk below. Chains are appended once and never
    // removed.
    std::vector<std::string> found;  // chains
    const auto add = [&](const BoardItem& item) {
        // Without this test, two chains that drop each other's items would keep the walk going
        // forever.
        if (std::ranges::find(found, item.Type) == found.end()) found.push_back(item.Type);
    };
    for (const BoardItem& item : board.Settings()->ItemsAtStart) add(item);
    const int days = orders.GetGameDayTasksCount();
    // Jumps from one day with emitters to the next. If the search from 0 finds day 3, its emitters
    // are added and the search goes on from 4. A result below the start, such as -1, or past the
    // last day ends the loop.
    for (int start = 0, day; (day = orders.SearchGameDayTaskEmitters(start)) >= start && day < days; start = day + 1)
        for (const BoardItem& item : orders.ReadGameDayTaskEmitters(day)) add(item);
    const std::string scripts = EventScripts();
    // The scripts are searched as text and not run, so an emitter counts as soon as its key occurs
    // anywhere in them.
    for (const auto& [key, item] : board.Settings()->ChainItems)
        if (item->Emitter && scripts.contains(key)) add(*BoardItem::TryCreate(key, board));

    // Follows emitters and boxes to the chains they lead to. If a first item of chain A has a box
    // with B, and B emits C, the list grows from A to A, B and then A, B, C. The loop uses an
    // index and reads the size again each time, because add appends to the vector meanwhile and
    // could invalidate iterators.
    for (size_t i = 0; i < found.size(); i++) {
        // This is a copy, since appending can move the strings and would leave a reference
        // dangling.
        const std::string chain = found[i];
        // Once a chain is found, its levels from 1 to Count are searched, whichever level was
        // found. The chain has to be in ChainsInfo, because the result of Find is used directly.
        for (int level = 1; level <= board.Settings()->ChainsInfo.Find(chain)->Count; level++) {
            const auto& item = board.Settings()->ChainItems.Find(DataMapper::ToKey(chain, level));
            if (item && item->Emitter) std::ranges::for_each(item->Emitter->DropList, add);
            if (item && item->Box) std::ranges::for_each(item->Box->Items, add);
        }
    }
    // Only chains in the collections are reported. Others may be without a source.
    for (const auto& group : board.CollectionsGroups()) {
        for (const auto& chain : group) {
            if (std::ranges::find(found, chain->Type) == found.end())
                LogError("No day of the story brings an emitter for the chain \"{}\"", chain->Type);
        }
    }
}

// The rewards of collections are read before the service that knows all items is registered.
void CheckCollections(const IMergeGameResourceManager& board) {
    constexpr int tabs = 5;  // that fit into the collections window
    for (const auto& group : board.CollectionsGroups()) {
        for (const auto& chain : group) {
            // Group 0 or 6 is logged, for example, and the chain's reward is still checked
            // afterwards.
            if (chain->Group < 1 || chain->Group > tabs) {
                LogError("The chain \"{}\" is on tab {} of the collections window, which has tabs 1 to {}", chain->Type,
                         chain->Group, tabs);
            }
            // A chain without a reward is valid.
            if (!chain->Reward) continue;
            for (const auto& item : chain->Reward->Items()) {
                // An empty text means that the item is valid.
                const std::string error = item->GetValidationError();
                if (!error.empty()) LogError("The collection \"{}\" has a wrong reward. {}", chain->Type, error);
            }
        }
    }
}

// Reads an example of each kind of order beside and after the story, for a player who has all emitters.
void CheckOtherOrders(IMergeGameTasksReader& orders, const MergeGameSettings& items) {
    // The orders are read only for the errors that this logs, so the results are dropped.
    for (const std::string& item : orders.MaxLevelTaskItemKeys()) orders.ReadMaxLevelTask(item);
    std::vector<std::string> keys;
    orders.GetEndlessTaskEmitters(keys);
    // The same emitters are collected in two forms: endless orders take the settings by key, daily
    // orders take a list of infos with their drops.
    std::map<std::string, std::shared_ptr<EmitterSettings>> emitters;
    std::vector<std::shared_ptr<EmitterInfo>> infos;
    for (const std::string& key : keys) {
        const auto emitter = items.EmitterOf(key);
        // An unknown key is left out of both collections, so the readers below never get an
        // emitter without settings.
        if (!emitter) {
            LogError("There is no emitter {}", key);
            continue;
        }
        emitters[key] = emitter;
        infos.push_back(std::make_shared<EmitterInfo>(key));
        for (const BoardItemCount& drop : emitter->DropList)
            infos.back()->AddItem(std::make_shared<EmitterInfo>(drop.Key));
    }
    std::vector<std::shared_ptr<EveryDayTask>> daily;
    std::vector<std::shared_ptr<EndlessTask>> endless;
    // Both calls write into the lists passed to them, whose orders are then checked for their
    // guests' pictures.
    orders.GetEveryDayTasks(30, {}, daily, infos);
    orders.GetEndlessTasks(emitters, endless);
    for (const auto& order : daily) CheckPicture("guests:" + order->CharName);
    for (const auto& order : endless) CheckPicture("guests:" + order->CharName);
}

// A stage without a group or a place in the template could never be restored, so the garden would never be completed.
void CheckStages(const DecorLocation& garden) {
    const auto file = Template::Load("decor/" + garden.ResId);
    const size_t prices = garden.Parts.size();
    // A template that can't be loaded counts as 0 stages, so a garden with prices is reported
    // then, too.
    const size_t stages = file ? file->Root().GetAllInChildren<UiDecorStage>().size() : 0;
    // Each entry of Groups is a number of stages, so their sum has to match the number of prices.
    // With 6 parts, 6 stages in the template and groups of 2 and 3, the sum is 5 and the garden is
    // logged.
    const int grouped = std::accumulate(garden.Groups.begin(), garden.Groups.end(), 0);
    // The sum is signed and the sizes are unsigned. cmp_not_equal compares their true values,
    // while a plain comparison would convert a negative sum to a huge number.
    if (prices != stages || std::cmp_not_equal(prices, grouped)) {
        LogError("The garden \"{}\" has prices for {} stages, groups for {}, and pictures for {}", garden.ResId, prices,
                 grouped, stages);
    }
}

void CheckGardens(const IDecorLocationsManager& gardens) {
    for (const auto& garden : gardens.AllLocations()) {
        Translated("WinDecorLocations", garden->ResId);
        CheckPicture("decor_location_previews:" + garden->ResId);
        Template::Load("decor/" + garden->ResId);
    }
    // The gardens in this list also need the texts and picture for their completion and a matching
    // number of stages.
    for (const auto& garden : gardens.Locations()) {
        Translated("WinDecorLocationCompleted", garden->ResId);
        CheckPicture("decor_win:" + garden->ResId);
        CheckStages(*garden);
    }
}

// Logs what players' progress refers to. Before the content builder publishes an update, it compares these lines with
// those of the previous version: tools/content/progress.h.
void LogProgress(const MergeGameSettings& items, const IDecorLocationsManager& gardens, IMergeGameTasksReader& orders) {
    for (const auto& [key, chain] : items.ChainsInfo) LogInfo("progress: chain {}", key);
    for (const auto& garden : gardens.Locations())
        LogInfo("progress: garden {} {}", garden->ResId, garden->Parts.size());
    // A day's line holds only its number of orders, so its place among the lines tells which day
    // it is. An unreadable day is logged as 0 to keep the later ones in place: 3 orders, an
    // unreadable day and 4 orders give 3, 0, 4.
    for (int day = 0; day < orders.GetGameDayTasksCount(); day++) {
        const auto record = orders.ReadGameDayTask(day);
        LogInfo("progress: day {}", record ? record->TasksCount : 0);
    }
}

void CheckLootBoxes(ILootBoxManager& boxes) {
    // The types come from the enumeration's description, so a new type that is described there is
    // checked without a change here. Undefined is no box to create.
    for (const EnumerationValue& type : typeOf<LootBoxType>.description->values) {
        const auto known = static_cast<LootBoxType>(type.value);
        if (known != LootBoxType::Undefined) boxes.CreateLootBox(known, "check_content");
    }
}

// The store charges the price at the end of an SKU, and Price is what the statistics count.
void CheckPrices(const IBankManager& shop) {
    for (const auto& group : shop.ProductGroups()) {
        for (const auto& content : group->Items()) {
            const auto product = std::dynamic_pointer_cast<IStoreContent>(content);
            // Content that isn't sold through the store has no SKU to compare.
            if (!product) continue;
            const int cents = product->ConfigPrice();
            // 499 cents need an SKU that ends with ".4_99", and 1005 cents one with ".10_05",
            // since cents are padded to two digits. The leading dot keeps ".14_99" from passing
            // for 499.
            if (!product->Sku().ends_with(fmt::format(".{}_{:02}", cents / 100, cents % 100)))
                LogError("The product \"{}\" has the Price {}", product->Sku(), cents);
        }
    }
}

// Runs the checks one after another. They log what they find and return nothing, so an error in
// one doesn't keep the next from running.
void CheckContent() {
    const auto board = Container::Get<IMergeGameResourceManager>();
    CheckItems(*board);
    // The manager is a temporary made for this check and lives until the call returns.
    CheckMineItems(MergeMiner::ResourceManager());
    CheckStory(*board->Orders()->Reader());
    CheckSources(*board->Orders()->Reader(), *board);
    CheckCollections(*board);
    CheckOtherOrders(*board->Orders()->Reader(), *board->Settings());
    CheckGardens(*Container::Get<IDecorLocationsManager>());
    CheckLootBoxes(*Container::Get<ILootBoxManager>());
    CheckPrices(*Container::Get<IBankManager>());
    LogProgress(*board->Settings(), *Container::Get<IDecorLocationsManager>(), *board->Orders()->Reader());
    // Called for what it logs while it puts the rewards together; the results are dropped.
    for (int level = 2; level <= 30; level++) LevelReward(level);
    // Also logged after errors, so this line says that the run reached its end, not that the
    // content is complete.
    LogInfo("The content was checked");
}

}  // namespace

void RegisterContentCheck() {
    // Being static, the command is added on the first call only, even if this function is called
    // again.
    [[maybe_unused]] static const auto& command = Console::TheCommands().Add<>(
        "check_content", "Logs what content scripts refer to although it doesn't exist", CheckContent);
}

}  // namespace Game
