/*
 * Schedules the notifications that call an absent player back. RegisterReminders() connects two
 * events: when the provider asks for notifications, ScheduleReminders() works out and schedules
 * them, and once the game is initialized, the old ones are cancelled.
 */
#include "game/startup/reminders.h"

#include "engine/core/app_main.h"
#include "engine/services/local_notifications.h"
#include "engine/texts/locale_manager.h"
#include "engine/time/timers_scheduler.h"
#include "game/economy/player_game.h"
#include "platform/base/log.h"

namespace Game {
namespace {

// Schedules nothing for less than a second, so a 0 from SecondsToFullEnergy() means no reminder. A
// missing title falls back to the game's name, whereas a missing message gives a warning and no
// notification.
void Schedule(const char* titleKey, const char* messageKey, int seconds, bool repeats) {
    if (seconds < 1) return;
    LocaleManager& texts = *LocaleManager::Instance();
    std::string title = "Pondra", message;
    (void)texts.TryGetString("common", titleKey, title);
    if (!texts.TryGetString("common", messageKey, message))
        return LogWarning("extern_OnScheduleLocalNotifications. Key '%{}' in group '%common' doesn't exists.",
                          messageKey);
    Container::Get<ILocalNotificationProvider>()->Schedule(title, message, seconds, repeats);
}

// Returns 0 while there is enough energy to play.
int SecondsToFullEnergy(IEnergyHandler& energy) {
    // Half the cap counts as enough, rounded down: with a cap of 25, 12 units already give 0.
    if (energy.InfiniteEnergy() || energy.Energy() >= energy.EnergyCap() / 2) return 0;
    const auto timer = energy.EnergyTimer();
    const double next = std::max(timer->GetTimeRemains().TotalSeconds(), 0.0);
    // The running timer already brings one of the missing units, hence the 1. With a cap of 100,
    // 40 units, 30 seconds left and 120 per unit, 100 - 40 - 1 = 59 are missing, which gives 30 +
    // 120 * 59 = 7110 seconds.
    const int missing = energy.EnergyCap() - energy.Energy() - (next > 0 ? 1 : 0);
    return static_cast<int>(next + static_cast<double>(timer->TotalSeconds()) * missing);
}

}  // namespace

void ScheduleReminders() {
    constexpr int threeDays = 3 * 24 * 60 * 60;
    if (const auto player = Container::Find<IPlayerGame>())  // null if the player leaves during the startup
        Schedule("NTF_ENERGY_REFILL_TITLE", "NTF_ENERGY_REFILL_MSG", SecondsToFullEnergy(player->EnergyHandler()),
                 false);
    Schedule("NTF_RETURN_PLAYER_TITLE", "NTF_RETURN_PLAYER_MSG", threeDays, true);
}

void RegisterReminders() {
    const std::shared_ptr<ILocalNotificationProvider> reminders = Make<LocalNotificationProvider>();
    Container::Register(reminders);
    reminders->OnRegisterNotificationEvent().AddListener(&ScheduleReminders);
    // The reminders of the last visit remain until the start is complete: a player who leaves earlier gets no new ones.
    Container::Get<IAppMain>()->OnGameInitializedEvent().AddListener(
        [] { Container::Get<ILocalNotificationProvider>()->CancelAllNotifications(); });
}

}  // namespace Game
