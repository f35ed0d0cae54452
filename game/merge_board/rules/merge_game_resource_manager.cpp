/*
 * Loads the merge board's content from a script and answers questions about items, collections and
 * tasks with it. A load builds a new content set and either keeps it or puts the former one back;
 * a change of the balance triggers the next load. OneTimeInit() has to succeed before the item
 * properties are used, while the inventory is created on demand from the loaded settings. Changes
 * of collection properties and of the endless mode are passed on as events.
 */
#include "game/merge_board/rules/merge_game_resource_manager.h"

#include "engine/database/after_commit.h"
#include "engine/database/data_access.h"
#include "engine/logging/logger.h"
#include "engine/scripting/lua_script_helper.h"
#include "game/economy/currency_words.h"
#include "game/economy/energy_boost_handler.h"
#include "game/settings/balance_info.h"
#include "platform/objects/template.h"
#include "platform/text/translations.h"
#include "platform/types/shared_list.h"

namespace Game::MergeGames {
namespace {

const VortaLog log = LogManager::GetLogger("MergeGameResourceManager");
constexpr const char* endlessMode = "endless_mode";

bool Has(ItemProperties flags, ItemProperties flag) { return (static_cast<int>(flags) & static_cast<int>(flag)) != 0; }

}  // namespace

MergeGameResourceManager::MergeGameResourceManager(std::shared_ptr<IDbAccess> dbAccess)
    : dbAccess_(std::move(dbAccess)) {
    // With a given dbAccess nothing is loaded here, and the caller has to run OneTimeInit()
    // itself.
    if (dbAccess_) return;
    // Scripts create the service without an argument, ready to use.
    dbAccess_ = Container::Get<IDbAccess>();
    OneTimeInit();
    if (!Container::Find<IEnergyBoost>()) Container::Register<IEnergyBoost>(Make<EnergyBoostHandler>());
}

MergeGameResourceManager::~MergeGameResourceManager() = default;

void MergeGameResourceManager::OneTimeInit() {
    // The storage doubles as the mark that initialization is done. It is created only after the
    // content was loaded, so a call that threw can be repeated, and the subscriptions below are
    // made once.
    if (itemProperties_) return;
    if (!FetchSettings()) throw std::runtime_error("The content of the merge board can't be read");
    itemProperties_ = std::make_shared<ItemsPropertiesStorage>(dbAccess_);
    itemProperties_->OnPropsChanged.Add(*this, &MergeGameResourceManager::OnItemPropsChanged);
    isEndless_ = DataAccess::GlobalValueGetAs<bool>(endlessMode);
    Container::Get<IBalanceInfoProvider>()->OnBalanceChanged.Add(*this, [this](BalanceEntity entity) {
        if (entity == BalanceEntity::MergeGame && FetchSettings()) log.Info("Settings updated");
    });
}

// Orders are subscribed to events of this service, so they have to go first.
void MergeGameResourceManager::Dispose() { orders_ = nullptr; }

// --- Content

bool MergeGameResourceManager::ValidateItem(std::string_view type, int level) const {
    return content_.settings && content_.settings->ValidateItem(type, level);
}

bool MergeGameResourceManager::FetchSettings() {
    // The new settings are installed first, so that the script's items are checked against what it has added so far.
    Content former = std::exchange(content_, {std::make_shared<MergeGameSettings>(*this)});
    LuaScriptHelper script("merge_game/merge_game_resources.lua", NonOwning<IMergeGameBaseResourceManager>(*this));
    // Each step runs only if the one before succeeded, so the blockers are fetched only for
    // settings that passed Validate().
    const bool isPlayable = script.LuaObject && script.CallFunction("extern_FetchSettings", content_.settings) &&
                            content_.settings->Validate() &&
                            script.CallFunction("extern_FetchBlockers", content_.settings->Blockers);
    // Runs before the icons and collections, so that the boxes are also set up when the content is
    // kept without them.
    FindClosedBoxes();
    if (isPlayable && script.CallFunction("extern_FetchKeysWithIcons", content_.keysWithIcons) &&
        FetchCollections(script)) {
        return true;
    }
    log.Error("FetchSettings. Fetch settings error");
    // Applies to the first load only. Later there is former content to return to, and a failure in
    // any step brings it back as a whole, with its icons and collections.
    if (isPlayable && !former.settings) return true;  // better a board without collections than none
    content_ = std::move(former);
    return false;
}

// A box is closed at first if there is an animated figure of it for that state.
void MergeGameResourceManager::FindClosedBoxes() {
    for (const auto& [key, settings] : content_.settings->ChainItems) {
        const auto item = settings->Box ? BoardItem::TryCreate(key, *this) : std::nullopt;
        if (!item) continue;
        // Relies on TryCreate() accepting only items whose type has a chain.
        const ChainInfo& chain = *content_.settings->ChainsInfo.Find(item->Type);
        settings->Box->Closed = Template::Exists(fmt::format("effects/{}_idle", chain.GetItemLocaleKey(item->Level)));
    }
}

bool MergeGameResourceManager::FetchCollections(LuaScriptHelper& script) {
    std::vector<std::shared_ptr<CollectSettings>> all;
    if (!script.CallFunction("extern_FetchCollections", all)) return false;
    std::erase(all, nullptr);  // scripts may put nil into the lists that they fill
    // An empty list counts as a failure, just like a failed call.
    if (all.empty()) return false;
    std::ranges::sort(all, {}, [](const auto& collection) { return std::pair(collection->Group, collection->Order); });
    for (const auto& collection : all) {
        auto& groups = content_.collections;
        // The sort has put equal groups side by side, so comparing with the last collection is
        // enough: groups 1, 1, 2 become two lists, of two and one. A new list gets its first
        // element at once, which keeps back().back() valid.
        if (groups.empty() || groups.back().back()->Group != collection->Group) groups.emplace_back();
        groups.back().push_back(collection);
    }
    return true;
}

// --- The player's items and progress

InventoryRepository& MergeGameResourceManager::Inventory() {
    // The repository reads and checks its slots in the constructor, so the settings have to be
    // loaded by now.
    if (!inventory_) inventory_ = std::make_unique<InventoryRepository>(content_.settings, dbAccess_);
    return *inventory_;
}

std::vector<std::string> MergeGameResourceManager::GetBoardAndInventoryItems(BoardItemsFetchMode mode) {
    const std::set<std::string> opened = dbAccess_->GetRemovedRectBlockers();
    const auto isCovered = [&](int cell) {
        // An item is left out while at least one unopened rectangle lies over its cell. Items in
        // the inventory are not subject to this.
        return std::ranges::any_of(content_.settings->RectBlockers, [&](const auto& blocker) {
            return !opened.contains(blocker->Key) && blocker->IsCellBlocked(cell);
        });
    };
    std::vector<std::string> keys;
    for (const auto& [cell, key] : dbAccess_->ReadBoardItems(mode)) {
        if (!isCovered(cell)) keys.push_back(key);
    }
    for (const auto& slot : Inventory().Items()) {
        if (!slot->Key.empty()) keys.push_back(slot->Key);
    }
    return keys;
}

// Counts unclaimed rewards of collections: one for each item found, and one for each chain whose items are all claimed.
int MergeGameResourceManager::GetCollectionsRewardCount() const {
    const auto has = [&](const std::string& key, ItemProperties flag) {
        return itemProperties_->CheckItemProperties(key, flag);
    };
    int count = 0;
    for (const auto& group : content_.collections) {
        for (const auto& collection : group) {
            int claimed = 0;
            for (int level = 1; level <= collection->Count; level++) {
                const std::string key = DataMapper::ToKey(collection->Type, level);
                // An item not found yet adds to neither number, so the chain's reward can't be
                // counted before every level is found and claimed. With 3 levels, of which 1 and 2
                // are found and 1 is claimed, the result is 1. Once all three are claimed it is 1
                // again, now for the chain, until that is claimed too.
                if (!has(key, ItemProperties::CanShowInCollections)) continue;
                if (has(key, ItemProperties::ReceiveCollectionReward))
                    claimed++;
                else
                    count++;
            }
            if (claimed == collection->Count && !has(collection->Type, ItemProperties::ReceiveCollectionReward))
                count++;
        }
    }
    return count;
}

void MergeGameResourceManager::OnItemPropsChanged(const std::string&, ItemProperties before, ItemProperties current) {
    for (const ItemProperties flag : {ItemProperties::ReceiveCollectionReward, ItemProperties::CanShowInCollections}) {
        // Only a flag that is newly set counts, not one that is cleared. The return limits it to
        // one event even if both flags were set together.
        if (Has(current, flag) && !Has(before, flag)) return OnCollectionsPropsChanged.Raise();
    }
}

// --- Pictures and names

std::string MergeGameResourceManager::GetResKey(const std::string& itemKey, ResKeyType kind) const {
    std::string type;
    int level = 0;
    if (!content_.settings || !DataMapper::TryParseBoardItemKey(itemKey, type, level)) return {};
    const auto& chain = content_.settings->ChainsInfo.Find(type);
    if (!chain) return {};
    return fmt::format("{}:{}{}", chain->ResGroup, chain->GetItemLocaleKey(level), SuffixOf(kind));
}

std::string MergeGameResourceManager::GetItemLocalizedName(const std::string& itemKey) const {
    const auto item = BoardItem::TryCreate(itemKey, *this);
    if (!item) return {};
    const ChainInfo& chain = *content_.settings->ChainsInfo.Find(item->Type);
    // Items of a currency chain are named by their amount, which comes from the settings of the
    // single item; the others have a translated name.
    if (chain.Type != ChainType::Currency) return Translated("__mg_locale__", chain.GetItemLocaleKey(item->Level));
    const auto& settings = content_.settings->ChainItems.Find(itemKey);
    if (!settings || !settings->Currency) return {};
    return InWords(settings->Currency->Value, chain.ResId);
}

// --- Orders

void MergeGameResourceManager::GetTasks(std::vector<std::shared_ptr<BaseTask>>& tasks) {
    tasks.clear();
    // There are no orders before SetOrders() and after Dispose(). The event is raised in either
    // case, once the list has been refilled.
    if (orders_) orders_->AppendTasks(tasks);
    OnGetTasks.Raise();
}

void MergeGameResourceManager::SetEndlessMode(bool isEndless) {
    // Setting the current value again neither writes to the database nor raises the event.
    if (std::exchange(isEndless_, isEndless) == isEndless) return;
    DataAccess::GlobalValueSet(endlessMode, isEndless);
    // Listeners hear of the change only once it is committed. The flag is read when the callback
    // runs, so after two changes in one transaction they get the final value.
    AfterCommit([this] { OnEndlessModeChanged.Raise(isEndless_); }, this);
}

}  // namespace Game::MergeGames
