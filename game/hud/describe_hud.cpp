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

void DescribeHud() {
    ButtonWithSpinner::Describe();
    ImageSpinner::Describe();
    GameEvents::LeaderboardItemUIRank::Describe();
    GameEvents::LeaderboardItemUIBase::Describe();
    UI::CurrencyAnimationHelper::Describe();
    UI::CurrencyButton::Describe();
    UI::CurrencyTextButton::Describe();
    UI::CurrencyUIHandlersManager::Describe();
    UI::RewardsAnimationHandler::Describe();
    UI::CurrencyCounter::Describe();
    UI::CurrencyUIHandlerStub::Describe();
    UI::EnergyBoostInfo::Describe();
    UI::EnergyInfo::Describe();
    UI::XpPointsInfo::Describe();
    UI::MergeItemAnimator::Describe();
    UI::RewardsAnimator::Describe();
    UI::RectTransformAnim::Describe();
    UI::RewardObject::Describe();
    UI::CurrencyRewardObject::Describe();
    UI::RewardObjectChest::Describe();
    UI::RewardsPanel::Describe();
    UI::RewardsPanelWithStyles::Describe();
    UI::TextRewardsPanel::Describe();
    UI::AspectRatioVerticalLayoutGroup::Describe();
    UI::ProgressHorizontalLayoutGroup::Describe();
    UI::TopPanel::Describe();
    UI::UiTopPanel::Describe();
    Windows::WindowFadeAnimation::Describe();
    Windows::WindowScaleAnimation::Describe();
    DescribeWindowsHelper();
}
