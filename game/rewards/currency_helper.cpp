/*
 * Takes and gives currencies and rewards, and opens the shop that sells a currency. Balances
 * change through the player object, and steps that belong together run inside one unit of work.
 * Analytics events, and the shop that Pay opens when money is short, are handed to AfterCommit
 * instead of running in the middle of that work.
 */
#include "game/rewards/currency_helper.h"

#include "engine/core/container.h"
#include "engine/database/after_commit.h"
#include "engine/database/data_requester.h"
#include "engine/logging/logger.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/analytics/game_analytics.h"
#include "game/economy/player_game.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/rewards/reward.h"
#include "game/rewards/shop_offers.h"
#include "platform/types/describe.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("CurrencyHelper");

IPlayerGame& Player() { return *Container::Get<IPlayerGame>(); }

// `send` runs later, when the caller's variables may be gone, so the lambdas passed here must
// capture by value.
void SendAnalytics(std::function<void(IGameAnalyticsManager&)> send) {
    AfterCommit([send = std::move(send)] { send(*Container::Get<IGameAnalyticsManager>()); });
}

std::string NameOf(const IRewardItem& item) { return ClassName(typeid(item)); }

// Returns the reward's currencies as a price, with one sum for each.
std::map<CurrencyType, int64_t> PriceOf(const Reward& reward, std::string_view operation) {
    // Summing matters for the check in IsEnough: two items of 60 gold against a balance of 100
    // would each pass alone, but their sum of 120 doesn't.
    std::map<CurrencyType, int64_t> price;
    for (const auto& item : reward.Items()) {
        if (auto currency = std::dynamic_pointer_cast<RewardItemCurrency>(item))
            price[currency->Value.Currency] += currency->Value.Value;
        else
            log.Error("{}. Type '{}' is not implemented!", operation, NameOf(*item));
    }
    return price;
}

// Gold is earned on the board: returns an action that leads there, but only on the main screen.
Value PlayFromMainScreen() {
    if (Container::Get<IScenesManager>()->CurSceneName() != "main_screen") return {};
    // The scene is looked up again when the action runs, not when the shop opens.
    return Action<>([] { Container::Get<IScenesManager>()->CurSceneObject()->CallScriptHook("extern_OnClickPlay"); });
}

}  // namespace

bool CurrencyHelper::Pay(CurrencyType currency, int64_t value, const std::string& source, const Func<bool>& paidAction,
                         bool openShop) {
    // A negative price would add currency instead of taking it.
    if (value < 1) {
        log.Error("Pay. Incorrect value = {}", value);
        return false;
    }
    db::UnitOfWork work(DataRequesterLocal::Connection());
    const int64_t before = Player().GetCurrencyValue(currency);
    if (!Player().ModifyCurrency(currency, -value)) {
        if (openShop) AfterCommit([this, currency] { OpenShop(currency, true); });
        work.CommitOrRestart();
        return false;
    }
    // Less than the price, or 0, while energy is infinite.
    const int64_t taken = before - Player().GetCurrencyValue(currency);
    // Without an action, the payment counts as done once the currency is taken.
    const bool isDone = !paidAction || paidAction();
    // Gives back what was really taken, not the price. If a price of 50 took 0 during infinite
    // energy, returning 50 would be a gift.
    if (!isDone && taken > 0) Player().ModifyCurrency(currency, taken);
    // Reports the full price, even if less was taken. An empty source means that no event is sent.
    if (isDone && !source.empty())
        SendAnalytics([=](auto& analytics) { analytics.SpentEvent(currency, value, source); });
    // Commit must stand first: after a refused action, isDone is false and would otherwise skip
    // it.
    return work.Commit() && isDone;
}

bool CurrencyHelper::ModifyCurrency(CurrencyType currency, int64_t value, const std::string& source) {
    // The smallest int64_t has no positive counterpart, so the negation below would overflow.
    if (value == 0 || value == std::numeric_limits<int64_t>::min()) return false;
    if (!Player().ModifyCurrency(currency, value)) return false;
    // The sign selects the event, and amounts are reported as positive: -30 becomes a spent event
    // with 30.
    SendAnalytics([=](auto& analytics) {
        if (value > 0)
            analytics.CurrencyAddedEvent(currency, value, source);
        else
            analytics.SpentEvent(currency, -value, source);
    });
    return true;
}

bool CurrencyHelper::IsEnough(CurrencyType currency, int64_t value) const {
    return Player().GetCurrencyValue(currency) >= value;
}

bool CurrencyHelper::IsEnough(const Game::Reward& currencyPack) const {
    // A pack without items is always enough.
    return std::ranges::all_of(PriceOf(currencyPack, "IsEnough"),
                               [this](const auto& price) { return IsEnough(price.first, price.second); });
}

bool CurrencyHelper::WithdrawCurrency(const Game::Reward& currencyPack, const std::string& source) {
    // Checked for all currencies before the first is taken, so that a pack of gold and diamonds
    // isn't withdrawn in part when only the gold suffices.
    if (!IsEnough(currencyPack)) return false;
    db::UnitOfWork work(DataRequesterLocal::Connection());
    // The single results aren't used: ModifyCurrency also returns false for a sum of 0, which is
    // no failure here.
    for (const auto& [currency, value] : PriceOf(currencyPack, "WithdrawCurrency"))
        ModifyCurrency(currency, -value, source);
    return work.Commit();
}

// onComplete runs only after a successful commit, and not at all for an empty reward.
void CurrencyHelper::Reward(const Game::Reward& reward, const Action<>& onComplete) {
    if (reward.IsEmpty()) return log.Error("Reward. Empty reward!");
    db::UnitOfWork work(DataRequesterLocal::Connection());
    for (const auto& item : reward.Items()) item->Give(reward.Source());
    if (work.Commit()) onComplete();
}

// Opens no unit of work of its own, unlike the overload for whole rewards.
void CurrencyHelper::Reward(const IRewardItem& item, const std::string& source) { item.Give(source); }

void CurrencyHelper::OpenShop(CurrencyType currency, bool isMissing) {
    const std::string name = ShopOf(currency);
    if (name.empty()) {
        return log.Error("OpenShop. CurrencyType {} is not implemented",
                         EnumerationText(typeOf<CurrencyType>, static_cast<int>(currency)));
    }
    const auto windows = Container::Get<IWindowsManager>();
    // If the diamond shop is already open, its listeners are notified instead of opening the
    // window again.
    if (currency == CurrencyType::Diamonds && windows->GetWindow(name)) return OnShowDiamonds.Raise();
    std::vector<Value> arguments;
    if (currency == CurrencyType::Diamonds && isMissing) arguments = {ProductGroupType::Diamonds};
    // Gold always passes one argument, which is an empty value outside the main screen.
    if (currency == CurrencyType::Gold) arguments = {PlayFromMainScreen()};
    windows->OpenWindow(name, arguments);
}

void CurrencyHelper::Describe() {
    Class<ICurrencyHelper> c("Game.ICurrencyHelper");
    c.method("Pay", &ICurrencyHelper::Pay).optional();
    c.method("ModifyCurrency", &ICurrencyHelper::ModifyCurrency).optional();
    c.method("WithdrawCurrency", &ICurrencyHelper::WithdrawCurrency).optional();
    // Overloaded methods need their signature spelled out, as the name alone would be ambiguous.
    c.method<bool(const Game::Reward&) const>("IsEnough", &ICurrencyHelper::IsEnough);
    c.method<bool(CurrencyType, int64_t) const>("IsEnough", &ICurrencyHelper::IsEnough);
    c.method<void(const Game::Reward&, const Action<>&)>("Reward", &ICurrencyHelper::Reward);
    c.method<void(const IRewardItem&, const std::string&)>("Reward", &ICurrencyHelper::Reward).optional();
    c.method("OpenShop", &ICurrencyHelper::OpenShop);

    Class<CurrencyHelper> helper("Game.CurrencyHelper");
    helper.bases<ICurrencyHelper>();
    helper.constructor<>();
}

}  // namespace Game
