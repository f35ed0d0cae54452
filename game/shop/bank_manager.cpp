/*
 * Runs the shop: a Lua script defines the product groups, ShopPayments sells the store products
 * among them, and counters limit offers. Construction goes from script to groups to payments, as
 * each needs the one before, and opens the store last. New remote settings reread the marked
 * groups and then offer the products again. Store calls go through payments_, which is null while
 * the script loads and after Dispose; they then do nothing or return false or no state. Counts are
 * kept as global values and amounts in one JSON object, and both are reset daily.
 */
#include "game/shop/bank_manager.h"

#include "engine/database/after_commit.h"
#include "engine/database/data_access.h"
#include "engine/logging/logger.h"
#include "engine/scripting/lua_script_helper.h"
#include "engine/ui/windows/dialogs.h"
#include "game/economy/every_day_event.h"
#include "game/settings/remote_config.h"
#include "game/shop/merge_game_items_shop_group.h"
#include "game/shop/product_groups.h"
#include "game/shop/shop_payments.h"
#include "platform/base/texts.h"
#include "platform/lua/state.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("BankManager");

struct StoredCounter {
    const char* name;
    bool isDaily;
};
// In the order of IBankManager::Counter, whose number is the index: EnergyFree is 2 and finds the
// only counter that isn't daily. The names are the keys of the stored values, so a renamed counter
// would start at 0 again.
constexpr StoredCounter counters[] = {{"energy_purchase_count", true},
                                      {"energy_ad_purchase_count", true},
                                      {"energy_free_purchase_count", false},
                                      {"event_energy_purchase_count", true},
                                      {"open_bubble_ad_count", true}};

constexpr const StoredCounter& Of(IBankManager::Counter counter) { return counters[static_cast<size_t>(counter)]; }

}  // namespace

bool IBankManager::HasOffers() const { return std::ranges::any_of(ProductGroups(), &IProductGroup::IsActive); }

struct BankManager::Amounts {
    std::map<std::string, int> amounts;

    static void Describe() {
        Class<Amounts> c("Game.BankManager.SerializationData");
        c.field("Amounts", &Amounts::amounts).hidden().json("amounts");
    }
};

// The products must be known before the store is opened, since it then reports payments made while the game was closed.
BankManager::BankManager() : amounts_(std::make_shared<PersistedJson<Amounts>>(InGlobalValue("bank_manager"))) {
    // The script receives this object before it is complete: there are no groups and no payments
    // yet.
    script_ = std::make_shared<LuaScriptHelper>("_configs/bank_manager.lua", this);
    ReadGroups();
    payments_ = Make<ShopPayments>(*this, Contents(false));
    // The groups must be read again first, since Contents collects whatever products they hold at
    // that moment.
    Container::Get<IGameRemoteConfig>()->OnActivateNewConfig.Add(*this, [this] {
        RefreshSettings();
        payments_->Offer(Contents(false));
    });
    // Dispose removes the listener by this same name.
    Container::Get<IEveryDayEvent>()->AddListener("BankManager", {*this, &BankManager::ResetAllPacksCounters});
    InitStore();
}

void BankManager::Dispose() {
    payments_.reset();
    script_.reset();
    Container::Get<IEveryDayEvent>()->RemoveListener("BankManager");
}

// --- Product groups

std::shared_ptr<LuaTable> BankManager::GroupsOfScript() const {
    std::shared_ptr<LuaTable> groups;
    if (script_->LuaObject) script_->LuaObject->Get("ProductGroups").TryTo(groups);
    return groups;
}

void BankManager::ReadGroups() {
    const auto groups = GroupsOfScript();
    // The shop then has no groups, but the constructor goes on and still opens the store.
    if (!groups) return log.Error("Table \"ProductGroups\" is not found");
    for (const auto& [key, value] : groups->GetData()) {
        GroupEntry entry;
        std::shared_ptr<LuaTable> table;
        // An entry that can't be read is left out and the others still load. Positions in groups_
        // can therefore differ from the script's: if the second of three fails, groups_[1] has
        // index 3. That is why the index is stored.
        if (key.TryTo(entry.index) && value.TryTo(table) && ReadGroup(*table, entry))
            groups_.push_back(std::move(entry));
    }
}

// Reads the products of those groups again that remote settings may change. The script has updated its table by then,
// in a listener of its own. A group that the script no longer has keeps its products.
void BankManager::RefreshSettings() {
    if (!script_->LuaObject) return log.Error("RefreshSettings. Lua script is not loaded");
    const auto groups = GroupsOfScript();
    for (const GroupEntry& entry : groups_) {
        if (!entry.isNeedRefresh) continue;
        std::shared_ptr<LuaTable> table;
        if (groups && groups->Get(entry.index).TryTo(table) && table) {
            // The cast holds because ReadGroup sets isNeedRefresh only for a StoreProductGroup; it
            // returns before that for the merge items. The group object stays the same, so
            // pointers to it remain valid and see the new products.
            std::static_pointer_cast<StoreProductGroup>(entry.group)->ReadItems(*table);
            log.Info("Settings refreshed");
        } else {
            log.Error("Refresh. Can't get \"ProductGroups[{}]\" lua table", entry.index);
        }
    }
}

bool BankManager::ReadGroup(const LuaTable& table, GroupEntry& entry) {
    ProductGroupType type;
    if (!LuaScriptHelper::TryGetTableValue(table, "Type", type)) {
        log.Error("ReadProductGroup. Can't get group type");
        return false;
    }
    if (type == ProductGroupType::MergeGameItemsShop) {  // chooses its items itself
        const auto items = Make<MergeGameItemsShopGroup>();
        entry.group = items;
        return items->Open();
    }
    // The result is ignored, so a group may do without this member.
    LuaScriptHelper::TryGetTableValue(table, "IsNeedRefresh", entry.isNeedRefresh);
    const auto group = std::make_shared<StoreProductGroup>(type);
    entry.group = group;
    return group->ReadItems(table);
}

std::vector<std::shared_ptr<IProductGroup>> BankManager::ProductGroups() const {
    std::vector<std::shared_ptr<IProductGroup>> groups;
    for (const GroupEntry& entry : groups_) groups.push_back(entry.group);
    return groups;
}

std::shared_ptr<IProductGroup> BankManager::FindGroup(ProductGroupType type) const {
    // If the script has several groups of one type, the first one is found.
    const auto found = std::ranges::find(groups_, type, [](const GroupEntry& entry) { return entry.group->Type(); });
    return found == groups_.end() ? nullptr : found->group;
}

void BankManager::LogMissingGroup(ProductGroupType type, const std::string& instance) const {
    log.Error("TryGetProductGroup. Group type {} with instance {} is not found",
              EnumerationText(typeOf<ProductGroupType>, static_cast<int>(type)), instance);
}

std::vector<std::shared_ptr<StoreContent>> BankManager::Contents(bool onlyDeals) const {
    std::vector<std::shared_ptr<StoreContent>> all;
    for (const GroupEntry& entry : groups_) {
        // Null for the merge items, which are sold for diamonds and not through the device's
        // store, so they are left out.
        const auto group = std::dynamic_pointer_cast<StoreProductGroup>(entry.group);
        if (group && (!onlyDeals || group->Type() == ProductGroupType::BestDeals))
            all.insert(all.end(), group->Contents().begin(), group->Contents().end());
    }
    return all;
}

std::shared_ptr<IStoreContent> BankManager::FindStoreProduct(const std::string& sku) const {
    return FindProduct(Contents(false), sku);
}
std::shared_ptr<IBestDealStoreContent> BankManager::FindBestDeal(const std::string& sku) const {
    return FindProduct(Contents(true), sku);
}

// --- Store

// There are no payments yet while the script of the product groups is read, which can call these.
std::optional<PaymentState> BankManager::InitState() const { return payments_ ? payments_->InitState() : std::nullopt; }
void BankManager::InitStore() {
    if (payments_) payments_->InitStore();
}
bool BankManager::HasActiveTransaction() const { return payments_ && payments_->HasActiveTransaction(); }
bool BankManager::Purchase(const std::shared_ptr<IStoreContent>& content) {
    // The content is dereferenced here, so callers must not pass null.
    return payments_ && payments_->Purchase(*content);
}
void BankManager::RestorePurchases() {
    if (payments_) payments_->RestorePurchases();
}

void BankManager::ShowInitErrorWindow() {
    // Shows nothing before an attempt to open the store has ended, or when it is open.
    if (!InitState() || Initialized()) return;
    // Only disabled purchases have a text of their own; any other failure is shown as a connection
    // problem.
    const bool isOff = InitState() == PaymentState::InAppDisabled;
    Open<Win1BtnDlg>(Translated("common", isOff ? "INAPP_OFF_ALERT" : "INAPP_CONNECTION_ALERT"),
                     Translated("common", "BTN_OK"));
}

// --- Counters

int BankManager::GetCount(Counter counter) const { return DataAccess::GlobalValueGetAs(Of(counter).name, 0); }

void BankManager::SetCount(Counter counter, int count) {
    // Avoids a write when the count stays the same. A counter that was never stored counts as 0.
    if (count != GetCount(counter)) DataAccess::GlobalValueSet(Of(counter).name, count);
}

std::optional<int> BankManager::GetAmount(const std::string& amountKey) const {
    const auto& amounts = (*amounts_)->amounts;
    const auto found = amounts.find(amountKey);
    return found == amounts.end() ? std::nullopt : std::optional(found->second);
}

// Changes only an amount that exists; for other keys it returns false and creates none. The
// modificator is added, so -1 turns 3 into 2.
bool BankManager::ModifyAmount(const std::string& amountKey, int modificator) {
    const auto amount = GetAmount(amountKey);
    if (!amount) return false;
    (*amounts_)->amounts[amountKey] = *amount + modificator;
    return amounts_->Save();
}

void BankManager::ResetAllPacksCounters() {
    // Puts the changes of the counters and the amounts into one unit of work, so that they are
    // committed together.
    db::UnitOfWork reset(DataRequesterLocal::Connection());
    for (const auto& [name, isDaily] : counters) {
        // Skips EnergyFree, and counters at 0 that need no write.
        if (isDaily && DataAccess::GlobalValueGetAs(name, 0) != 0) DataAccess::GlobalValueSet(name, 0);
    }
    (*amounts_)->amounts.clear();
    amounts_->Save();
    // Without a commit, listeners aren't told of a new day.
    if (!reset.Commit()) return;
    log.Info("ResetAllPacksCounters. Success");
    AfterCommit([this] { OnCountersReset.Raise(); });
}

void BankManager::Describe() {
    Class<BankManager> c("Game.BankManager");
    c.bases<IBankManager>();
    c.constructor<>();
    // Static, so scripts can read and set the name without a shop object.
    c.staticProperty("StoreName", +[] { return StoreName; }, +[](const std::string& name) { StoreName = name; });
    Amounts::Describe();
}

}  // namespace Game
