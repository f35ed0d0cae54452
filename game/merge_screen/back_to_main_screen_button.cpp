/*
 * Switches to the main screen on a click and keeps the notification dot up to date. The dot is
 * worked out afresh from the tutorial, the decor stages and the collection rewards, both when the
 * button is enabled and when one of the subscribed events reports a change. No state is kept
 * between updates.
 */
#include "game/merge_screen/back_to_main_screen_button.h"

#include "engine/core/container.h"
#include "engine/scenes/scenes_manager.h"
#include "game/decor/decor_locations_manager.h"
#include "game/economy/player_game.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/tutorial/tutorial.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {

void BackToMainScreenButton::OnCreated() {
    button_->OnClick.Add(*this, [this] {
        OnClick.Raise();
        // The switch runs detached, so the click handler returns without waiting for the new
        // scene.
        Container::Get<IScenesManager>()->SwitchScene("main_screen").RunDetached();
    });
    Container::Get<IPlayerGame>()->OnCurrencyChanged.Add(*this, [this](CurrencyType currency, int64_t, int64_t) {
        // Changes of other currencies leave the dot as it is.
        if (currency == CurrencyType::Gold) UpdateNotification();
    });
    Container::Get<IMergeGameResourceManager>()->OnCollectionsPropsChanged.Add(
        *this, &BackToMainScreenButton::UpdateNotification);
    Container::Get<IDecorLocationsManager>()->OnLocationChanged.Add(*this, &BackToMainScreenButton::UpdateNotification);
}

void BackToMainScreenButton::UpdateNotification() {
    const bool knowsWay = Container::Get<ITutorial>()->IsCompleted("main_screen_click_on_play_button");
    // The call needs a variable for the stage, but only the returned number matters here.
    int stage = -1;
    const bool canRestore = Container::Get<IDecorLocationsManager>()->GetStagesToComplete(stage) > 0;
    const bool hasFinds = Container::Get<IMergeGameResourceManager>()->GetCollectionsRewardCount() > 0;
    // The tutorial step is required in either case. With it completed, no stages to restore and
    // two collection rewards, the dot is on; without it, the same rewards show nothing.
    notification_->SetActive(knowsWay && (canRestore || hasFinds));
}

void BackToMainScreenButton::Describe() {
    Class<BackToMainScreenButton> c("Game.MergeGames.MergeGame.BackToMainScreenButton");
    c.bases<Component>();
    c.field("OnClick", &BackToMainScreenButton::OnClick);  // raised before the scene switches
    c.parts<&BackToMainScreenButton::button_, &BackToMainScreenButton::notification_>();
}

}  // namespace Game::MergeGames
