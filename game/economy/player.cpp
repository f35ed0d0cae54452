/*
 * Holds the player's name, balances, task days and trophies in memory and writes each change to
 * the database. A currency change enters through ModifyCurrency, which checks it and opens a
 * transaction, and ends in SetBalance, which stores it and informs the currency's handler.
 * Handlers can forbid a change or compute the result themselves, as the one for experience does.
 * The constructor must read the balances before it attaches the handlers, because these use them
 * at once. Events are raised after the commit, except OnCurrencyChanging.
 */
#include "game/economy/player.h"

#include <limits>

#include "engine/database/after_commit.h"
#include "engine/database/data_access.h"
#include "engine/logging/logger.h"
#include "engine/scripting/lua_app_config.h"
#include "engine/services/payments/web_store_account.h"
#include "engine/texts/locale_manager.h"
#include "game/settings/balance_info.h"
#include "game/settings/player_id.h"
#include "platform/app/app.h"
#include "platform/outside/environment.h"
#include "platform/preferences/preferences.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("PlayerGame");

// The balance of experience points holds the progress through the levels as an integer: 2.5 is
// stored as 2500000000000. An int64_t has room for about nine million levels at this scale.
constexpr double levelPrecision = 1e12;

}  // namespace

// --- Levels

void XpPointsHandler::Initialize(std::function<int64_t()> getValue, std::function<void(int64_t)>) {
    getValue_ = std::move(getValue);
    ReadLevels(static_cast<double>(std::max<int64_t>(getValue_(), 0)) / levelPrecision);
    // Levels from earlier runs count as announced, so OnLevelChanged isn't raised for them at the
    // start.
    notifiedLevel_ = Level();
    Container::Get<IBalanceInfoProvider>()->OnBalanceChanged.Add(*this, [this](BalanceEntity entity) {
        // New thresholds apply to the same progress, so the player keeps the level and its
        // fraction while the score is computed anew.
        if (entity == BalanceEntity::MergeGame) ReadLevels(levels_.Progress());
    });
}

void XpPointsHandler::ReadLevels(double progress) {
    std::vector<int> thresholds;
    bool isGood = false;
    LuaAppConfig::Helper().CallFunction("extern_FillPlayerLevels", Into(isGood), thresholds);
    // The levels are built even after a failure. With an empty list the progress is kept, but the
    // score is 0 and Add only logs errors.
    if (!isGood) log.Error("Initialize. Can't read player level settings");
    levels_ = Levels(std::move(thresholds), progress);
}

bool XpPointsHandler::IsModificationForbidden(int64_t delta) const {
    if (delta < 0) log.Warning("Xp points can only be added.");
    return delta < 0;
}

bool XpPointsHandler::ModifyValue(int64_t experience, int64_t& result) {
    // Here `experience` is in points, while `result` is the scaled progress, so the plain sum that
    // the caller computed has to be replaced. The limit keeps the arithmetic in Levels far from
    // overflow.
    levels_.Add(std::min<int64_t>(experience, INT32_MAX));
    // Raises the event once for each level gained, in ascending order: from 3 to 5 it reports 4
    // and then 5. The counter advances before each call, so a nested change can't announce the
    // same level again.
    AfterCommit([this] {
        while (notifiedLevel_ < Level()) OnLevelChanged.Raise(++notifiedLevel_);
    }, this);
    // Never less than before, although the levels round.
    result = std::max(getValue_(), static_cast<int64_t>(levels_.Progress() * levelPrecision));
    return true;
}

// --- PlayerGame

PlayerGame::PlayerGame() : PlayerGame(app::TheApp().GetPreferences()) {}

PlayerGame::PlayerGame(Preferences& preferences)
    : id_(PlayerId(preferences)),
      defaultName_(LocaleManager::Instance() ? LocaleManager::Instance()->GetString("preload", "DEFAULT_PLAYER_NAME")
                                             : ""),
      dayTask_(DataAccess::GlobalValueGetAs(DayTaskKey, 0)),
      boxDayTask_(DataAccess::GlobalValueGetAs(BoxDayTaskKey, 0)),
      trophies_(InGlobalValue("trophies")) {
    // Has to be read before BeginFirstDay, which stores the date. A missing date reads as 0 and
    // marks a new player.
    const bool isNew = DataAccess::GlobalValueGetAs<int64_t>(InstallDateKey) == 0;
    name_ = DataAccess::GlobalValueGetAs<std::string>(PlayerNameKey, defaultName_);
    // Starting balances, first-day values and the points that the handlers add while they
    // initialize are stored together or not at all.
    db::UnitOfWork work(DataRequesterLocal::Connection());
    ReadBalances();
    // Comes after ReadBalances, so that kept diamonds replace the starting amount.
    if (isNew) BeginFirstDay(preferences);

    energy_ = std::make_shared<class EnergyHandler>(*this);
    eventEnergy_ = std::make_shared<class EventEnergyHandler>(*this);
    xpPoints_ = Make<class XpPointsHandler>();
    // Attaching a handler initializes it, and energy that became due in the meantime may change
    // the balance right here.
    SetCustomCurrencyHandler(CurrencyType::Energy, energy_);
    SetCustomCurrencyHandler(CurrencyType::EventEnergy, eventEnergy_);
    SetCustomCurrencyHandler(CurrencyType::XpPoints, xpPoints_);
    if (!work.Commit()) throw std::runtime_error("The player can't be stored");
    // The kept values are deleted only after a successful commit; if the commit fails, they are
    // still there for the next start.
    if (isNew) {
        preferences.Delete(KeptDiamondsKey);
        preferences.Delete(KeptGiftsKey);
    }
    SendStartEvents(preferences, isNew);
}

// Balances that aren't stored yet start with the values from the configuration's script.
void PlayerGame::ReadBalances() {
    // May be null, which matters only if a balance isn't stored yet; the exception below is thrown
    // in that case alone.
    const auto atStart = LuaAppConfig::Get<std::shared_ptr<LuaTable>>("new_player_settings", nullptr);
    for (const CurrencyType currency : AllCurrencies) {
        const std::string key(CurrencyKey(currency));
        const Value stored = DataAccess::GlobalValueGet(key);
        Balance& balance = BalanceOf(currency);
        if (stored.GetType().kind == Kind::Int64) {
            // A negative stored balance is raised to 0 in memory, but the database isn't corrected
            // here.
            balance.value = std::max<int64_t>(stored.To<int64_t>(), 0);
        } else if (!stored.IsNothing()) {
            // A value of the wrong type is logged and not overwritten at this point.
            log.Error("Invalid value type '{}'! (Currency {})", stored.TypeName(), key);
        } else {
            if (!atStart) throw std::runtime_error("app_config.lua: new_player_settings is missing");
            LuaScriptHelper::TryGetTableValue(*atStart, key, balance.value);
            DataAccess::GlobalValueSet(key, balance.value);
        }
        // Listeners are taken to know the loaded value, so the first OnCurrencyChanged reports it
        // as the old one.
        balance.notified = balance.value;
    }
}

// A player who starts over may keep the diamonds that they had paid for, but can't take the same gifts again.
void PlayerGame::BeginFirstDay(Preferences& preferences) {
    if (const int diamonds = preferences.GetInt(KeptDiamondsKey); diamonds > 0) {
        Balance& balance = BalanceOf(CurrencyType::Diamonds);
        // Replaces the starting amount instead of adding to it: 120 kept diamonds give a balance
        // of 120. Set directly and not through SetBalance, so no event reports it as a change.
        balance.value = balance.notified = diamonds;
        DataAccess::GlobalValueSet(CurrencyKey(CurrencyType::Diamonds), balance.value);
    }
    if (const std::string gifts = preferences.GetText(KeptGiftsKey); !gifts.empty())
        DataAccess::GlobalValueSet("gifts_ids", gifts);
    DataAccess::GlobalValueSet("player_id", id_);
    // From now on the player isn't new. The date belongs to the same transaction as the balances,
    // so a failed first start is repeated in full.
    DataAccess::GlobalValueSet(InstallDateKey, UnixNow());
}

void PlayerGame::SendStartEvents(const Preferences& preferences, bool isNew) const {
    // A new player causes two events, this one with the load type "new_install" and "new_level"
    // below.
    AnalyticsEvent started("app_started");
    started.AddAttribute("load_type", isNew ? "new_install" : "app_load");
    started.AddAttribute("installer", TheEnvironment().device.installer);
    const std::string webStoreId = WebStoreAccount::UserId(preferences);
    if (!webStoreId.empty()) started.AddAttribute("entity_name", webStoreId);
    SendAfterCommit(std::move(started));
    if (isNew) SendAfterCommit(AnalyticsEvent("new_level"));
}

void PlayerGame::Dispose() {
    // The balances and the members share ownership of the handlers, so both have to let go before
    // a handler can be destroyed. The energy handlers refer to the player and mustn't be used
    // after it is gone.
    for (Balance& balance : balances_) balance.handler.reset();
    energy_.reset();
    eventEnergy_.reset();
    xpPoints_.reset();
}

void PlayerGame::SetName(const std::string& name) {
    name_ = name;
    DataAccess::GlobalValueSet(PlayerNameKey, name);
    // Reads the member when it runs, so listeners get the name that is current after the commit
    // and not the one from this call.
    AfterCommit([this] { OnNameChanged.Raise(name_); }, &name_);
}

const PlayerGame::Balance& PlayerGame::BalanceOf(CurrencyType currency) const {
    const auto* found = std::ranges::find(AllCurrencies, currency);
    // The position in AllCurrencies is also the index into balances_, so the two must keep the
    // same order and length.
    if (found != std::end(AllCurrencies)) return balances_[found - AllCurrencies];
    throw std::invalid_argument(fmt::format("PlayerGame: Currency with type '{}' is not implemented!",
                                            EnumerationText(typeOf<CurrencyType>, static_cast<int>(currency))));
}

void PlayerGame::SetCustomCurrencyHandler(CurrencyType currency, std::shared_ptr<ICurrencyHandler> handler) {
    Balance& balance = BalanceOf(currency);
    // A currency takes one handler; a second one is a programming error and doesn't replace the
    // first.
    if (balance.handler) throw std::invalid_argument(fmt::format("{} already has a handler", CurrencyKey(currency)));
    // Stored before Initialize, because the handler may call the setter during it, and SetBalance
    // then has to find the handler to pass the change back.
    balance.handler = std::move(handler);
    // The getter keeps a reference to the balance, so the elements of balances_ must stay where
    // they are for as long as the handler lives.
    balance.handler->Initialize([&balance] { return balance.value; },
                                [this, currency](int64_t value) { SetBalance(currency, value); });
}

std::shared_ptr<ICurrencyHandler> PlayerGame::GetCustomCurrencyHandler(CurrencyType currency) const {
    const auto& handler = BalanceOf(currency).handler;
    // A missing handler is logged, and the caller gets a null pointer to check.
    if (!handler) {
        log.Error("Custom currency handler for '{}' is not defined!",
                  EnumerationText(typeOf<CurrencyType>, static_cast<int>(currency)));
    }
    return handler;
}

bool PlayerGame::ModifyCurrency(CurrencyType currency, int64_t amount) {
    const int64_t value = GetCurrencyValue(currency);
    const auto handler = BalanceOf(currency).handler;
    // A forbidden change is dropped but reported as success. That is how spending works during
    // infinite energy: the price of 1 is accepted and the balance stays the same.
    if (handler && handler->IsModificationForbidden(amount)) return true;
    const bool isCustom = handler && handler->HasCustomModifier();
    // Spending more than there is fails without a change: 30 minus 50 gives false. A handler with
    // its own modifier decides for itself instead.
    if (!isCustom && amount < 0 && value + amount < 0) return false;
    const int64_t maxBalance = std::numeric_limits<int64_t>::max();
    db::UnitOfWork work(DataRequesterLocal::Connection());
    // Gains stop at the largest int64_t. The comparison uses the difference, so a sum that would
    // overflow is never computed.
    int64_t result = amount > maxBalance - value ? maxBalance : value + amount;
    // A custom handler gets the plain sum and may overwrite it with its own result, or refuse the
    // change.
    const bool isAccepted = !isCustom || handler->ModifyValue(amount, result);
    if (isAccepted) SetBalance(currency, result);
    // True only if the change was both accepted and stored. A refusal still closes the
    // transaction, but without a new balance.
    return work.Commit() && isAccepted;
}

void PlayerGame::SetBalance(CurrencyType currency, int64_t value) {
    Balance& balance = BalanceOf(currency);
    // Asked again because handlers reach this method through their setter, without the check in
    // ModifyCurrency.
    if (balance.handler && balance.handler->IsModificationForbidden(value - balance.value)) return;
    const int64_t previous = std::exchange(balance.value, value);
    DataAccess::GlobalValueSet(CurrencyKey(currency), value);
    // The handler comes before the events, so its refill timer already fits the new balance when
    // listeners ask for it.
    if (balance.handler) balance.handler->CurrencyChanged(value);
    AfterCommit([this, currency, &balance] {
        // `notified` is the value that listeners heard of last. If 100 becomes 80 and then 50 in
        // one transaction, the first report goes from 100 to 50, without the step between.
        const int64_t before = std::exchange(balance.notified, balance.value);
        OnCurrencyChanged.Raise(currency, before, balance.value);
    }, &balance);
    // Raised at once, for every single step and before the commit, so a listener mustn't take the
    // change as final.
    OnCurrencyChanging.Raise(currency, previous, value);
}

void PlayerGame::SetDayTask(int day) {
    // Setting the same day again neither writes nor raises the event.
    if (std::exchange(dayTask_, day) == day) return;
    DataAccess::GlobalValueSet(DayTaskKey, day);
    AfterCommit([this] { OnDayTaskChanged.Raise(); }, &dayTask_);
}

void PlayerGame::SetBoxDayTask(int day) {
    // Unlike the day task, this one is stored without an event.
    if (std::exchange(boxDayTask_, day) != day) DataAccess::GlobalValueSet(BoxDayTaskKey, day);
}

int PlayerGame::TotalTrophyCount() const {
    int count = 0;
    // Adds up the trophies of all ranks: two of rank 1 and one of rank 3 give 3.
    for (const auto& [rank, won] : *trophies_) count += won;
    return count;
}

void PlayerGame::AddTrophyItem(int rank) {
    (*trophies_)[rank]++;
    trophies_.Save();
    AfterCommit([this] { OnTrophyAdded.Raise(); }, &trophies_);
}

namespace {

void DescribeEnergy() {
    Class<IEnergyHandler> c("Game.IEnergyHandler");
    c.property("Energy", &IEnergyHandler::Energy);
    c.property("EnergyCap", &IEnergyHandler::EnergyCap);
    c.property("InfiniteEnergy", &IEnergyHandler::InfiniteEnergy);
    c.property("EnergyTimer", &IEnergyHandler::EnergyTimer);
    c.property("InfEnergyTimer", &IEnergyHandler::InfEnergyTimer);
    c.method("AddInfiniteEnergyTime", &IEnergyHandler::AddInfiniteEnergyTime);
    c.method("UpdateEnergyCap", &IEnergyHandler::UpdateEnergyCap);
    c.method("UpdateEnergyFillTime", &IEnergyHandler::UpdateEnergyFillTime);
    c.field("OnEnergyCapChanged", &IEnergyHandler::OnEnergyCapChanged);
    c.field("OnEnergyTimerChanged", &IEnergyHandler::OnEnergyTimerChanged);
    c.field("OnInfiniteEnergyChanged", &IEnergyHandler::OnInfiniteEnergyChanged);

    Class<IEventEnergyHandler> event("Game.IEventEnergyHandler");
    // The base supplies the members described above, so only the two additional methods are listed
    // here.
    event.bases<IEnergyHandler>();
    event.method("Setup", &IEventEnergyHandler::Setup);
    event.method("SetAdditionalCapacity", &IEventEnergyHandler::SetAdditionalCapacity);

    Class<IXpPointsHandler> levels("Game.IXpPointsHandler");
    levels.property("Level", &IXpPointsHandler::Level);
    levels.property("CurLevelValue", &IXpPointsHandler::CurLevelValue);
    levels.property("LevelValue", &IXpPointsHandler::LevelValue);
    levels.property("Score", &IXpPointsHandler::Score);
    levels.field("OnLevelChanged", &IXpPointsHandler::OnLevelChanged);
}

}  // namespace

void PlayerGame::Describe() {
    // Comes first and describes the interfaces of the handlers that the properties below hand out.
    DescribeEnergy();
    Class<IPlayerGame> c("Game.IPlayerGame");
    c.property("Id", &IPlayerGame::Id);
    c.property("Name", &IPlayerGame::Name, &IPlayerGame::SetName);
    c.property("DefaultName", &IPlayerGame::DefaultName);
    c.property("PlayerNameKeyName", +[](const IPlayerGame&) { return std::string(PlayerNameKey); });
    c.method("GetCurrencyValue", &IPlayerGame::GetCurrencyValue);
    c.method("ModifyCurrency", &IPlayerGame::ModifyCurrency);
    // Scripts get the handlers without a share in their ownership, so a script can't keep one
    // alive after Dispose.
    c.property("EnergyHandler", +[](IPlayerGame& player) { return NonOwning(player.EnergyHandler()); });
    c.property("EventEnergyHandler", +[](IPlayerGame& player) { return NonOwning(player.EventEnergyHandler()); });
    c.property("XpPointsHandler", +[](IPlayerGame& player) { return NonOwning(player.XpPointsHandler()); });
    // Returns the specific interface for each currency, so scripts can use its own members.
    // Currencies without a handler are logged and give an empty value.
    c.method("GetCustomCurrencyHandler", +[](IPlayerGame& player, CurrencyType currency) -> Value {
        switch (currency) {
            case CurrencyType::Energy: return NonOwning(player.EnergyHandler());
            case CurrencyType::EventEnergy: return NonOwning(player.EventEnergyHandler());
            case CurrencyType::XpPoints: return NonOwning(player.XpPointsHandler());
            default:
                log.Error("Custom currency handler for '{}' is not defined!",
                          EnumerationText(typeOf<CurrencyType>, static_cast<int>(currency)));
                return {};
        }
    });
    c.property("DayTask", &IPlayerGame::DayTask, &IPlayerGame::SetDayTask);
    c.property("BoxDayTask", &IPlayerGame::BoxDayTask, &IPlayerGame::SetBoxDayTask);
    c.property("TotalTrophyCount", &IPlayerGame::TotalTrophyCount);
    c.method("AddTrophyItem", &IPlayerGame::AddTrophyItem);
    c.field("OnNameChanged", &IPlayerGame::OnNameChanged);
    c.field("OnCurrencyChanged", &IPlayerGame::OnCurrencyChanged);
    c.field("OnCurrencyChanging", &IPlayerGame::OnCurrencyChanging);
    c.field("OnDayTaskChanged", &IPlayerGame::OnDayTaskChanged);
    // Scripts pass the fields of these entries to RegisterLuaDelegateType, which ignores them.
    c.property("LuaDelegates", +[](const IPlayerGame&) { return std::vector<std::string>(1); });

    // Has no members for scripts; it is described so that PlayerGame can name it as a base.
    Class<ICurrencyHandlers> handlers("Game.ICurrencyHandlers");
    Class<PlayerGame> player("Game.PlayerGame");
    player.bases<IPlayerGame, ICurrencyHandlers>();
    player.constructor<>();
}

}  // namespace Game
