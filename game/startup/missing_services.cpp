/*
 * Fills the gaps that an application script leaves in the container. Create() registers an
 * implementation found by name unless the interface already has one, so what the script registered
 * stays in use. CreateMissingServices() goes through the services in order of dependency, then
 * gives the merge board its orders, schedules the tournaments' updates if it created their
 * manager, and has pending session events sent.
 */
#include "game/startup/missing_services.h"

#include "engine/core/container.h"
#include "engine/services/tournaments/tournament_service.h"
#include "engine/time/session_manager.h"
#include "game/economy/player_game.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/rewards/currency_helper.h"
#include "game/tournaments/tournaments.h"
#include "platform/types/description.h"

namespace Game {

using DeduzUrazod::Container;

namespace {

struct Service {
    const char* interface;
    const char* implementation;
    const char* initialize = nullptr;  // a method to call once it is registered
};

// In the order in which they depend on each other, as in application.lua.
constexpr Service services[] = {
    {"Game.GameEvents.IGameEventsManager", "Game.GameEvents.GameEventsManager", "Initialize"},
    {"Game.UI.ICurrencyUIHandlersManager", "Game.UI.CurrencyUIHandlersManager"},
    {"Game.UI.IRewardsAnimationHandler", "Game.UI.RewardsAnimationHandler"},
    {"Game.UI.ITopPanel", "Game.UI.TopPanel"},
    {"DeduzUrazod.IBadgeHandler", "DeduzUrazod.BadgeHandler"},
    {"Game.ICloudHelper", "Game.CloudHelper"},
    {"DeduzUrazod.HiddenObjects.IUIPanelsHandler", "DeduzUrazod.HiddenObjects.UIPanelsHandler"},
    {"Game.IRateUsController", "Game.RateUsController"},
    {"Game.IWindowsHelper", "Game.WindowsHelper"},
    {"DeduzUrazod.PaymentSystem.IValidationRequestProvider", "Game.ValidationRequestProvider"},
    {"Game.GameTasks.IGameTasksManager", "Game.GameTasks.GameTasksManager", "Initialize"},
    {"Game.GameTasks.IDailyTasksHandler", "Game.GameTasks.DailyTasksHandler", "Initialize"},
    {"Game.ITutorial", "Game.Tutorial"},
};

// Both names must be those of described types, so DescribeProgram() has to run first.
void Create(const Service& service) {
    Value existing;
    if (Container::TryGet(service.interface, existing)) return;
    const ObjectRef made = MakeShared(*FindType(service.implementation));
    // Registered before its initialize method runs, so that code called there can already find the
    // service.
    Container::Register(service.interface, ObjectValue(made));
    if (service.initialize) CallMember(*made.type, made.address, service.initialize, {});
}

}  // namespace

void CreateMissingServices() {
    if (!Container::Find<ICurrencyHelper>()) return;  // the script has created nothing
    Create({"Game.IDecorLocationsManager", "Game.DecorLocationsManager"});
    Create({"Game.IPlayerActivityInspector", "Game.PlayerActivityInspector"});
    // The constructor needs the player's name, which Create() can't pass, so this service is made
    // directly.
    if (!Container::Find<DeduzUrazod::IGameOnManager>()) {
        const std::string name = Container::Get<IPlayerGame>()->Name();
        Container::Register<DeduzUrazod::IGameOnManager>(Make<DeduzUrazod::TournamentService>(name));
    }
    // Asked before Create() below, after which a manager exists in either case. Only one created
    // here gets the schedule; the script's own is left alone.
    const bool hasTournaments = Container::Find<ITournamentManager>() != nullptr;
    Create({"Game.ITournamentManager", "Game.TournamentManager"});
    for (const Service& service : services) Create(service);
    const auto board = Container::Get<MergeGames::IMergeGameResourceManager>();
    // Orders that the script has set are kept.
    if (!board->Orders()) board->SetOrders(MergeGames::IOrderSources::CreateSources(*board));
    if (!hasTournaments) Container::Get<ITournamentManager>()->ScheduleGameEventsUpdate(600, true);
    Container::Get<DeduzUrazod::ISessionManager>()->SendPendingEvents();
}

}  // namespace Game
