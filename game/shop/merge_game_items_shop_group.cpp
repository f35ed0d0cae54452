/*
 * Runs a shop that sells board items for diamonds and renews them by timer. A Lua script supplies
 * the settings and chooses the items; C++ filters, shuffles and stores them. GenNewItemsList
 * replaces the stock and restarts the timer, whether the timer ran out, the stock is empty, the
 * player paid or a script asked. Purchase takes from the same stock. Both leave the refresh of
 * itemsForSale_ and its event until after the commit, so that listeners hear of stored changes.
 */
#include "game/shop/merge_game_items_shop_group.h"

#include "engine/core/container.h"
#include "engine/core/handlers_holder.h"
#include "engine/database/after_commit.h"
#include "engine/database/data_access.h"
#include "engine/logging/logger.h"
#include "engine/scripting/lua_script_helper.h"
#include "engine/time/timers_scheduler.h"
#include "game/analytics/game_analytics.h"
#include "game/economy/player_game.h"
#include "game/orders/tasks.h"
#include "game/rewards/currency_helper.h"
#include "game/settings/balance_info.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace Game {
namespace {

using namespace MergeGames;
const VortaLog log = LogManager::GetLogger("MergeGameItemsShopGroup");
constexpr const char* script = "merge_game/merge_game_shop.lua";
constexpr const char* timerName = "merge_game_shop_timer";

IMergeGameResourceManager& Board() { return *Container::Get<IMergeGameResourceManager>(); }
IXpPointsHandler& Levels() { return Container::Get<IPlayerGame>()->XpPointsHandler(); }

// A key that can't be parsed gives a default item, so scripts that read Type or Level get default
// values instead of an error.
BoardItem ItemOf(const MergeGameContent& content) {
    return BoardItem::TryCreate(content.Key(), Board()).value_or(BoardItem());
}

// Returns the best item of each chain that comes out of the player's emitters, or out of those best items.
std::vector<std::string> TopItemKeys(IMergeGameResourceManager& board) {
    const auto content = board.Settings();
    std::map<std::string, int> emitters;  // highest level of each chain
    for (const std::string& key : board.GetBoardAndInventoryItems(BoardItemsFetchMode::NotSimpleItems)) {
        const auto item = BoardItem::TryCreate(key, board);
        // Of several emitters of one chain only the highest counts: with levels 2 and 5 on the
        // board, 5 is kept. Items that emit nothing are skipped.
        if (item && content->EmitterOf(key)) emitters[item->Type] = std::max(emitters[item->Type], item->Level);
    }
    std::vector<std::string> chains;  // in the order in which they were found
    const auto add = [&](const std::string& key) {
        const auto emitter = content->EmitterOf(key);
        if (!emitter) return;
        for (const BoardItemCount& drop : emitter->DropList)
            if (std::ranges::find(chains, drop.Type) == chains.end()) chains.push_back(drop.Type);
    };
    std::vector<std::string> keys;
    for (const auto& [chain, level] : emitters) add(DataMapper::ToKey(chain, level));
    // Uses an index because add() appends to `chains` during the loop, which would invalidate
    // iterators. Say an emitter drops chain A with 8 levels: the key of A at level 8 is added, and
    // if that item drops chain B, B is visited next. The check for duplicates in add() ends the
    // loop even if two chains drop each other.
    for (size_t i = 0; i < chains.size(); i++) {
        const auto& chain = content->ChainsInfo.Find(chains[i]);
        if (!chain) continue;
        keys.push_back(DataMapper::ToKey(chains[i], chain->Count));
        add(keys.back());
    }
    return keys;
}

// Removes items that the content doesn't have, such as misspelled ones.
void EraseUnknown(std::vector<std::shared_ptr<MergeGameContent>>& items) {
    // Null entries go as well. The rest of this class relies on that and dereferences stock items
    // without a check.
    std::erase_if(items, [](const auto& item) { return !item || !Board().ValidateItem(item->Key()); });
}

// Items without a bubble are left out rather than listed at price 0.
std::map<std::string, int> BubblePrices(const MergeGameSettings& content) {
    std::map<std::string, int> prices;
    for (const auto& [key, item] : content.ChainItems)
        if (item->Bubble) prices[key] = item->Bubble->Cost;
    return prices;
}

}  // namespace

// Drops stored items that are unknown by now.
MergeGameItemsShopGroup::MergeGameItemsShopGroup()
    : stock_(InGlobalValue("merge_shop_items")),
      timer_(Container::Get<ITimersScheduler>()->GetOrCreateTimer(timerName, timerName)) {
    // Changes only the list in memory; it is written with the next Save().
    EraseUnknown(stock_->items);
}

// If the script can't be loaded, this returns false before any handler is registered.
bool MergeGameItemsShopGroup::Open() {
    if (!ReadSettings()) return false;  // the script may also renew the items
    GenIfNeeded();
    HandlersHolder::Instance().AddHandler(timerName, Action<int>(*this, [this](int) { GenNewItemsList(true); }));
    // A new level may be the one that opens the shop. At later levels this changes nothing while
    // the timer runs and there is stock.
    Levels().OnLevelChanged.Add(*this, [this](int) { GenIfNeeded(); });
    Container::Get<IBalanceInfoProvider>()->OnBalanceChanged.Add(*this, [this](BalanceEntity) { UpdateSettings(); });
    // Needed even if the stock wasn't renewed: the items for sale are derived from it and would
    // otherwise be missing after a start.
    UpdateItemsForSale();
    return true;
}

// Doesn't restart the timer itself: a new reset time counts from the next renewal.
void MergeGameItemsShopGroup::UpdateSettings() {
    if (ReadSettings()) LogInfo("MergeGameItemsShopGroup. Settings updated");
}

// The script receives this object and can set the three fields described at the end of Describe().
// The reset time goes back to a day, 86400 seconds, before each call, so it doesn't keep an
// earlier value; the other two do. A script without the function is accepted.
bool MergeGameItemsShopGroup::ReadSettings() {
    constexpr int day = 24 * 60 * 60;  // seconds
    LuaScriptHelper settings(script, this);
    if (!settings.LuaObject) return false;
    resetTime_ = day;
    if (settings.IsFunction("extern_FetchShopSettitngs")) settings.CallFunction("extern_FetchShopSettitngs");
    return true;
}

// The level itself is included: with 5, the shop is active at level 5 but not at 4.
bool MergeGameItemsShopGroup::IsActive() const { return Levels().Level() >= shownAfterLevel_; }

// --- Choosing items

void MergeGameItemsShopGroup::GenIfNeeded() {
    if (!IsActive()) return;
    const bool hasFinished = timer_->GetAndResetHandlerCallsCount(timerName) > 0;  // while the game was closed
    // An inactive timer also covers the first time, when it was never started.
    if (hasFinished || !timer_->IsActive() || stock_->items.empty()) GenNewItemsList(true);
}

// Returns nothing and logs an error if the script fails.
std::optional<MergeGameItemsShopGroup::Contents> MergeGameItemsShopGroup::ChooseItems() {
    IMergeGameResourceManager& board = Board();
    std::vector<std::shared_ptr<BaseTask>> orders;
    board.GetTasks(orders);
    const auto simple = board.GetBoardAndInventoryItems(BoardItemsFetchMode::SimpleItems);
    Contents items;
    LuaScriptHelper choosing(script, this);
    // The script puts its choice into `items`. The order of the arguments is the signature of the
    // Lua function, so both must change together.
    const bool isDone =
        choosing.LuaObject && choosing.CallFunction("extern_GetShopItems", Levels().Level(), orders, items,
                                                    std::set<std::string>(simple.begin(), simple.end()),
                                                    TopItemKeys(board), BubblePrices(*board.Settings()));
    if (!isDone) {
        log.Error("Can't choose new items; the old ones are kept");
        return std::nullopt;
    }
    // Must come before the removal, which would leave no key to report.
    for (const auto& item : items)
        if (item && !board.ValidateItem(item->Key())) log.Error("There is no item \"{}\" to sell", item->Key());
    EraseUnknown(items);
    TheEnvironment().random.Shuffle(items);
    return items;
}

// Items and timer change together, or not at all.
bool MergeGameItemsShopGroup::GenNewItemsList(bool mayBeEmpty) {
    auto items = ChooseItems();
    if (!items || (items->empty() && !mayBeEmpty)) return false;
    db::UnitOfWork renewing(DataRequesterLocal::Connection());
    for (const auto& item : *items)
        Board().PropsStorage()->SetItemProperties(item->Key(), ItemProperties::VisibleOnBoard);
    stock_->items = std::move(*items);
    stock_.Save();
    // A paid renewal comes while the timer is still running; the new items get the full period.
    timer_->Stop();
    timer_->Start(resetTime_);
    AfterCommit([this] { UpdateItemsForSale(); }, this);
    return renewing.Commit();
}

bool MergeGameItemsShopGroup::BuyNewItems() {
    return Container::Get<ICurrencyHelper>()->Pay(CurrencyType::Diamonds, resetPrice_, "merge_shop_reset",
                                                  {*this, [this] { return GenNewItemsList(false); }});
}

// --- Selling items

std::vector<std::shared_ptr<IContent>> MergeGameItemsShopGroup::Items() const {
    // Includes items that are sold out, unlike itemsForSale_.
    return {stock_->items.begin(), stock_->items.end()};
}

// Skips inactive items, so a sold-out entry doesn't hide another one with the same key.
std::shared_ptr<IMergeGameContent> MergeGameItemsShopGroup::FindContent(const std::string& itemKey) const {
    const auto found = std::ranges::find_if(
        stock_->items, [&](const auto& item) { return item->Key() == itemKey && item->IsActive(); });
    return found == stock_->items.end() ? nullptr : *found;
}

void MergeGameItemsShopGroup::UpdateItemsForSale() {
    itemsForSale_.clear();
    for (const auto& item : stock_->items)
        if (item->IsActive()) itemsForSale_.insert(item->Key());
    OnItemsForSaleChanged.Raise();
}

// The bought item is put on the stack beside the board.
void MergeGameItemsShopGroup::Purchase(const std::shared_ptr<IMergeGameContent>& content,
                                       const Action<bool>& onComplete) {
    // Compares pointers, not keys: an item from before a renewal is no longer found and can't be
    // bought, and neither can null.
    const auto item = std::ranges::find(stock_->items, content);
    if (item == stock_->items.end() || !content->IsActive()) return onComplete(false);
    // Runs as part of the payment and reports by its result whether the item was handed over and
    // stored. It holds its own pointer to the item. The quantity drops only after the item is on
    // the stack.
    const auto give = [this, sold = *item] {
        if (!Container::Get<IDbAccess>()->PushItemToStack(sold->Key(), 1)) return false;
        sold->SetQuantity(sold->Quantity() - 1);
        AfterCommit([this] { UpdateItemsForSale(); }, this);
        return stock_.Save();
    };
    const bool isBought = Container::Get<ICurrencyHelper>()->Pay(CurrencyType::Diamonds, content->Price(),
                                                                 "merge_shop_item", {*this, give});
    if (isBought) Container::Get<IGameAnalyticsManager>()->SendMergeItemAddedEvent(content->Key(), 1, "purchase");
    onComplete(isBought);
}

// --- Script interface

void MergeGameContent::Describe() {
    Class<MergeGameContent> c("Game.MergeGames.MergeGame.MergeGameContent");
    c.bases<IMergeGameContent>();
    c.constructor<std::string, int, int>();
    c.property("Key", &MergeGameContent::Key);
    c.property("Type", +[](MergeGameContent& self) { return ItemOf(self).Type; });
    c.property("Level", +[](MergeGameContent& self) { return ItemOf(self).Level; });
    c.property("Currency", +[](MergeGameContent&) { return CurrencyType::Diamonds; });
    c.property("Price", &MergeGameContent::Price);
    c.property("Quantity", &MergeGameContent::Quantity, &MergeGameContent::SetQuantity);
    // The short JSON names are the format of the stored stock; changing them would make items that
    // players have already stored unreadable.
    c.field("key", &MergeGameContent::key_).hidden().json("k");
    c.field("price", &MergeGameContent::price_).hidden().json("p");
    c.field("quantity", &MergeGameContent::quantity_).hidden().json("q").always();
}

void MergeGameItemsShopGroup::Stock::Describe() {
    Class<Stock> c("Game.MergeGames.MergeGame.ShopItems");
    c.field("items", &Stock::items).hidden().json("c");
}

void MergeGameItemsShopGroup::Describe() {
    MergeGameContent::Describe();
    Stock::Describe();
    Class<MergeGameItemsShopGroup> c("Game.MergeGames.MergeGame.MergeGameItemsShopGroup");
    c.bases<IProductGroup>();
    c.property("ItemsForSale", &MergeGameItemsShopGroup::ItemsForSale);
    c.method("FindContent", &MergeGameItemsShopGroup::FindContent);
    c.method("GenNewItemsList", +[](MergeGameItemsShopGroup& self) { return self.GenNewItemsList(true); });
    c.method("Purchase", &MergeGameItemsShopGroup::Purchase);
    c.method("UpdateSettings", &MergeGameItemsShopGroup::UpdateSettings);
    c.property("ResetTimer", &MergeGameItemsShopGroup::ResetTimer);
    c.field("OnItemsForSaleChanged", &MergeGameItemsShopGroup::OnItemsForSaleChanged);
    // Scripts write these three from extern_FetchShopSettitngs; the reset time is in seconds.
    c.field("ResetPriceDiamonds", &MergeGameItemsShopGroup::resetPrice_);
    c.field("ShownAfterLevel", &MergeGameItemsShopGroup::shownAfterLevel_);
    c.field("ResetTime", &MergeGameItemsShopGroup::resetTime_);
}

}  // namespace Game
