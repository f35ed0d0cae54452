/*
 * Keeps the player's balance in a persisted list with one entry per entity and brings it in line
 * with the remote configuration. The constructor seeds an empty list and then calls
 * SetActualBalanceName(), which compares the stored name with the remote one. Only a real change
 * is saved, passed to the scripts and raised as an event. A balance given to the constructor
 * switches this comparison off.
 */
#include "game/settings/balance_info_provider.h"

#include "engine/core/container.h"
#include "engine/database/data_access.h"
#include "engine/logging/logger.h"
#include "engine/scripting/lua_app_config.h"
#include "game/settings/remote_config.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("BalanceInfoProvider");

std::string ToText(BalanceName name) {
    if (name == BalanceName::A) return "a";
    if (name == BalanceName::B) return "b";
    log.Error("ToString. Balance {} is not supported", static_cast<int>(name));
    return "";
}

// Case doesn't matter: "B" and "b" both give B. Text other than these two letters is logged and
// gives A.
BalanceName RemoteName() {
    const std::string text = Container::Get<IGameRemoteConfig>()->GetStringValue("balance_name");
    if (EqualIgnoringCase(text, "b")) return BalanceName::B;
    if (!EqualIgnoringCase(text, "a")) log.Error("MapBalanceNameFromString. Can't convert \"{}\" to BalanceName", text);
    return BalanceName::A;
}

// Returns 0 if there is no script.
int ReadVersion() {
    const LuaScriptHelper script("merge_game/_balance_info.lua");
    if (!script.LuaObject) return 0;
    const Value version = script.LuaObject->Get("BalanceVersion");
    if (version.GetType().kind == Kind::Int64) return version.To<int>();
    log.Error("Can't get \"BalanceVersion\" setting");
    return 1;
}

}  // namespace

BalanceInfoProvider::BalanceInfoProvider(std::optional<BalanceName> first)
    : first_(first), names_(InGlobalValue("balances")), version_(ReadVersion()) {
    const BalanceName balance = first_ ? *first_ : RemoteName();
    // Only an empty list is seeded, and this must come before SetActualBalanceName(), which
    // refuses an index outside the list. For a new player with the remote text "b", the list
    // becomes [B], and the call below then finds no change and raises nothing.
    if (names_->empty()) {
        names_->push_back(balance);
        names_.Save();
    }
    SetActualBalanceName(BalanceEntity::MergeGame);
    log.Info("v.{}, balances: \"{}\", defaults: \"{}\"", version_, GetBalanceNames(), ToText(balance));
}

BalanceName BalanceInfoProvider::GetBalanceName(BalanceEntity entity) const {
    const auto index = static_cast<size_t>(entity);
    if (index < names_->size()) return (*names_)[index];
    log.Error("GetBalancesNames. Error get balance name");
    return BalanceName::A;
}

bool BalanceInfoProvider::SetActualBalanceName(BalanceEntity entity) {
    const auto index = static_cast<size_t>(entity);
    // With a given balance, the stored one stays as it is for the life of this object.
    if (first_ || index >= names_->size()) return false;
    const BalanceName balance = RemoteName();
    const BalanceName previous = std::exchange((*names_)[index], balance);
    if (previous == balance) return false;
    // The new name is in the list and stored before scripts and listeners run, so GetBalanceName()
    // already gives it to them. Scripts come first, and are skipped if they aren't loaded yet.
    names_.Save();
    if (LuaAppConfig::IsLoaded()) LuaAppConfig::Helper().CallFunction("extern_UpdateConfigs");
    OnBalanceChanged.Raise(entity);
    const auto text = [](BalanceName name) { return EnumerationText(typeOf<BalanceName>, static_cast<int>(name)); };
    log.Info("Balance MergeGame changed {} -> {}", text(previous), text(balance));
    return true;
}

std::string BalanceInfoProvider::GetBalanceNames() const {
    std::string names;
    // The letters follow the order of BalanceEntity. An unsupported value is logged and adds no
    // letter.
    for (const BalanceName name : *names_) names += ToText(name);
    return names;
}

bool BalanceInfoProvider::FileExists(const std::string& fileName) const {
    return Container::Get<ILuaFileSystem>()->FileExists(fileName);
}

void BalanceInfoProvider::Describe() {
    Enumeration<BalanceEntity> entity("Game.BalanceEntity");
    entity.value("MergeGame", BalanceEntity::MergeGame);
    Enumeration<BalanceName> name("Game.BalanceName");
    name.value("A", BalanceName::A);
    name.value("B", BalanceName::B);

    Class<IBalanceInfoProvider> c("Game.IBalanceInfoProvider");
    c.method("GetBalanceName", &IBalanceInfoProvider::GetBalanceName);
    c.method("SetActualBalanceName", &IBalanceInfoProvider::SetActualBalanceName);
    c.property("BalanceVersion", &IBalanceInfoProvider::BalanceVersion);
    c.method("GetBalanceNames", &IBalanceInfoProvider::GetBalanceNames);
    // The interface has no such method, so a lambda takes its place and ignores the object.
    c.method("ToString", +[](IBalanceInfoProvider&, BalanceName name) { return ToText(name); });  // for file names
    c.method("FileExists", &IBalanceInfoProvider::FileExists);
    c.field("OnBalanceChanged", &IBalanceInfoProvider::OnBalanceChanged);
}

}  // namespace Game
