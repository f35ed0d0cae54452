// Looks up everything that content scripts refer to by name. Whatever is missing is logged as an error, here or by the
// service that looks it up.
#include "game/startup/content_check.h"

#include <numeric>
#include <utility>

#include "engine/core/container.h"
#include "engine/ui/console/commands.h"
#include "game/decor/decor_locations_manager.h"
#include "game/decor/ui_decor_stage.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/mining/rules/chains.h"
#include "game/orders/tasks_reader.h"
#include "game/rewards/loot_box.h"
#include "game/rewards/reward.h"
#include "platform/app/app.h"
#include "platform/objects/template.h"
#include "platform/text/translations.h"
#include "platform/types/description.h"

namespace Game {
namespace {

using namespace DeduzUrazod;
using namespace MergeGames;

void CheckPicture(const std::string& name) {
    if (!app::TheContent().Picture(name)) LogError(fmt::format("There is no picture \"{}\"", name));
}

void CheckItems(const IMergeGameResourceManager& board) {
    for (const auto& [type, chain] : board.Settings()->ChainsInfo) {
        Translated("__mg_locale__", chain->GetTitleLocaleKey());
        for (int level = 1; level <= chain->Count; level++) {
            Translated("item_lines", chain->GetItemLocaleKey(level));
            const std::string key = DataMapper::ToKey(type, level);
            board.GetItemLocalizedName(key);
            CheckPicture(board.GetResKey(key, ResKeyType::Item));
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
            mine.GetItemLocalizedName(*BoardItem::TryCreate(key, mine));
            CheckPicture(mine.GetResKey(key));
        }
    }
}

void CheckStory(IMergeGameTasksReader& orders) {
    const int days = orders.GetGameDayTasksCount();
    for (int day = 0; day < days; day++) {
        const auto record = orders.ReadGameDayTask(day);
        for (int i = 0; record && i < record->TasksCount; i++) {
            const auto order = orders.ReadGameDaySubTask(day, i);
            if (order) CheckPicture("guests:" + order->CharName);
        }
    }
    for (int start = 0, day; (day = orders.SearchGameDayTaskEmitters(start)) >= start && day < days; start = day + 1)
        orders.ReadGameDayTaskEmitters(day);
}

// Reads an example of each kind of order beside and after the story, for a player who has all emitters.
void CheckOtherOrders(IMergeGameTasksReader& orders, const MergeGameSettings& items) {
    for (const std::string& item : orders.MaxLevelTaskItemKeys()) orders.ReadMaxLevelTask(item);
    std::vector<std::string> keys;
    orders.GetEndlessTaskEmitters(keys);
    std::map<std::string, std::shared_ptr<EmitterSettings>> emitters;
    std::vector<std::shared_ptr<EmitterInfo>> infos;
    for (const std::string& key : keys) {
        const auto& item = items.ChainItems.Find(key);
        if (!item || !item->Emitter) {
            LogError("There is no emitter " + key);
            continue;
        }
        emitters[key] = item->Emitter;
        infos.push_back(std::make_shared<EmitterInfo>(key));
        for (const BoardItemCount& drop : item->Emitter->DropList)
            infos.back()->AddItem(std::make_shared<EmitterInfo>(drop.Key));
    }
    std::vector<std::shared_ptr<EveryDayTask>> daily;
    std::vector<std::shared_ptr<EndlessTask>> endless;
    orders.GetEveryDayTasks(30, {}, daily, infos);
    orders.GetEndlessTasks(emitters, endless);
    for (const auto& order : daily) CheckPicture("guests:" + order->CharName);
    for (const auto& order : endless) CheckPicture("guests:" + order->CharName);
}

// A stage without a group or a place in the template could never be restored, so the garden would never be completed.
void CheckStages(const DecorLocation& garden) {
    const auto file = Template::Load("decor/" + garden.ResId);
    const size_t prices = garden.Parts.size();
    const size_t stages = file ? file->Root().GetAllInChildren<UiDecorStage>().size() : 0;
    const int grouped = std::accumulate(garden.Groups.begin(), garden.Groups.end(), 0);
    if (prices != stages || std::cmp_not_equal(prices, grouped)) {
        LogError(fmt::format("The garden \"{}\" has prices for {} stages, groups for {}, and pictures for {}",
                             garden.ResId, prices, grouped, stages));
    }
}

void CheckGardens(const IDecorLocationsManager& gardens) {
    for (const auto& garden : gardens.AllLocations()) {
        Translated("WinDecorLocations", garden->ResId);
        CheckPicture("decor_location_previews:" + garden->ResId);
        Template::Load("decor/" + garden->ResId);
    }
    for (const auto& garden : gardens.Locations()) {
        Translated("WinDecorLocationCompleted", garden->ResId);
        CheckPicture("decor_win:" + garden->ResId);
        CheckStages(*garden);
    }
}

void CheckLootBoxes(ILootBoxManager& boxes) {
    for (const EnumerationValue& type : typeOf<LootBoxType>.description->values)
        boxes.CreateLootBox(static_cast<LootBoxType>(type.value), "check_content");
}

void CheckContent() {
    const auto board = Container::Get<IMergeGameResourceManager>();
    CheckItems(*board);
    CheckMineItems(MergeMiner::ResourceManager());
    CheckStory(*board->Orders()->Reader());
    CheckOtherOrders(*board->Orders()->Reader(), *board->Settings());
    CheckGardens(*Container::Get<IDecorLocationsManager>());
    CheckLootBoxes(*Container::Get<ILootBoxManager>());
    for (int level = 2; level <= 30; level++) LevelReward(level);
    LogInfo("The content was checked");
}

}  // namespace

void RegisterContentCheck() {
    [[maybe_unused]] static const auto& command = Console::TheCommands().Add<>(
        "check_content", "Logs what content scripts refer to although it doesn't exist", CheckContent);
}

}  // namespace Game
