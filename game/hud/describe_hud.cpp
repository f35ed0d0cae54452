/*
 * Registers the component types of the HUD with the type description system, by running their
 * Describe functions one after another. The calls take no arguments, and no result of theirs is
 * used here.
 */
#include "game/hud/button_with_spinner.h"
#include "game/hud/currency_button.h"
#include "game/hud/currency_ui_handlers_manager.h"
#include "game/hud/energy_boost_info.h"
#include "game/hud/image_spinner.h"
#include "game/hud/layout_groups.h"
#include "game/hud/leaderboard_rows.h"
#include "game/hud/rect_transform_anim.h"
#include "game/hud/reward_animators.h"
#include "game/hud/rewards_animation_handler.h"
#include "game/hud/rewards_panel.h"
#include "game/hud/top_panel.h"
#include "game/hud/window_scale_animation.h"
#include "game/hud/windows_helper.h"

using namespace Game;
using namespace Game::UI;

// A Describe function gives its type a full name, as ImageSpinner gets "Game.ImageSpinner", and
// lists its base together with the fields, parts, methods and properties that can be reached by
// name. A new component therefore needs a call here besides a Describe of its own. The last call
// goes to a free function, not to a member of a class.
void DescribeHud() {
    ButtonWithSpinner::Describe();
    ImageSpinner::Describe();
    GameEvents::LeaderboardItemUIRank::Describe();
    GameEvents::LeaderboardItemUIBase::Describe();
    CurrencyAnimationHelper::Describe();
    CurrencyButton::Describe();
    CurrencyTextButton::Describe();
    CurrencyUIHandlersManager::Describe();
    RewardsAnimationHandler::Describe();
    CurrencyCounter::Describe();
    CurrencyUIHandlerStub::Describe();
    EnergyBoostInfo::Describe();
    EnergyInfo::Describe();
    XpPointsInfo::Describe();
    MergeItemAnimator::Describe();
    RewardsAnimator::Describe();
    RectTransformAnim::Describe();
    RewardObject::Describe();
    CurrencyRewardObject::Describe();
    RewardObjectChest::Describe();
    RewardsPanel::Describe();
    RewardsPanelWithStyles::Describe();
    TextRewardsPanel::Describe();
    AspectRatioVerticalLayoutGroup::Describe();
    ProgressHorizontalLayoutGroup::Describe();
    TopPanel::Describe();
    UiTopPanel::Describe();
    Windows::WindowFadeAnimation::Describe();
    Windows::WindowScaleAnimation::Describe();
    DescribeWindowsHelper();
}
