/*
 * Turns links into currencies. Links from the launch and from message buttons meet in
 * HandleDeeplink, which gives a reward at once, or opens a window whose action gives the gift. Two
 * persisted lists carry work over to later runs: later_ holds links that couldn't be handled yet,
 * offered_ those of gifts not taken yet. A gift counts as taken once its ID is stored, which is
 * checked before it is offered and again before it is given.
 */
#include "game/links/game_deeplink_handler.h"

#include "engine/logging/logger.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/cloud_save/cloud_helper.h"
#include "game/hud/counters.h"
#include "game/rewards/currency_helper.h"
#include "game/settings/player_id.h"
#include "platform/app/app.h"
#include "platform/base/texts.h"
#include "platform/outside/environment.h"
#include "platform/text/translations.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("GameDeeplinkHandler");
constexpr std::string_view scheme = "pondra://";

// Stored links have lost their scheme. It is put back here, so that they have the form that
// OnLaunchDeepLink accepts.
void Follow(const std::string& link) { app::TheApp().FollowLink(std::string(scheme) + link).RunDetached(); }

}  // namespace

// --- Gifts

std::optional<Gift> Gift::TryCreate(const Deeplink& link) {
    if (!link.IsValid() || link.Type() != DeeplinkType::Gift) return {};
    const auto timestamp = link.GetInteger("uts");
    if (!timestamp) {
        log.Error("Gift couldn't be created because \"utc\" parameter is not found");
        return {};
    }
    constexpr int64_t hour = 3600;
    Gift gift;
    gift.Id = *timestamp;
    // The link gives the lifetime in hours. Clamping before the multiplication keeps the product
    // within 64 bits and turns negative values into 0, which means unlimited. lt=24 becomes 86400
    // seconds.
    gift.lifetime_ = std::clamp<int64_t>(link.GetInteger("lt").value_or(0), 0, std::numeric_limits<int>::max()) * hour;
    gift.playerId_ = link.GetText("uuid").value_or("");
    gift.Reward = std::make_shared<Game::Reward>(link.GetCurrencyData(), "gift");
    return gift.Reward->IsEmpty() ? std::nullopt : std::optional(gift);
}

// A gift from the future is valid, since clocks differ.
bool Gift::IsValidFor(const std::string& playerId) const {
    const bool isForPlayer = playerId_.empty() || EqualIgnoringCase(playerId_, playerId);
    // The lifetime is subtracted from the clock rather than added to Id, which comes from the link
    // and could make the sum overflow. With uts=1714550400 and lt=24, the last valid second is
    // 1714636800.
    return isForPlayer && (lifetime_ == 0 || UnixNow() - lifetime_ <= Id);
}

// --- Links

GameDeeplinkHandler::GameDeeplinkHandler(const std::shared_ptr<IDeeplinkProvider>& links,
                                         const std::shared_ptr<IInAppMessagesHandler>& messages)
    : offered_(InPreference(app::TheApp().GetPreferences(), "offered_gifts")),
      later_(InPreference(app::TheApp().GetPreferences(), "links_for_next_run")) {
    if (links) links->OnDeepLinkEvent.Add(*this, &GameDeeplinkHandler::OnLaunchDeepLink);
    if (messages) messages->OnButtonAction.Add(*this, &GameDeeplinkHandler::HandleDeeplink);
    // Nobody has tapped the links of these gifts, so those that expired meanwhile need no message.
    const auto hasExpired = [this](const auto& offered) {
        // A stored link that can no longer be read as a gift is dropped like an expired one.
        const auto gift = Gift::TryCreate(Deeplink(offered.second));
        return !gift || !CanBeTaken(*gift);
    };
    if (std::erase_if(*offered_, hasExpired) > 0) offered_.Save();
    for (const auto& [id, link] : *offered_) Follow(link);
    if (!later_->empty()) FollowStoredLinks().RunDetached();
}

// Waits for the services that scripts create after this one, and while another garden may replace the current one. If the
// game then restarts, the next run follows the links.
Task<> GameDeeplinkHandler::FollowStoredLinks() {
    do {
        co_await NextFrame();
    } while (Container::Get<ICloudHelper>()->IsGardenDiscarded());
    // The list is emptied first, because HandleDeeplink may store a link again; saving afterwards
    // keeps just those. If several waits run at once, the first takes all the links.
    for (const std::string& link : std::exchange(*later_, {})) HandleDeeplink(link);
    later_.Save();
}

void GameDeeplinkHandler::OnLaunchDeepLink(const std::string& link) {
    if (EqualIgnoringCase(std::string_view(link).substr(0, scheme.size()), scheme))
        HandleDeeplink(link.substr(scheme.size()));
}

void GameDeeplinkHandler::HandleDeeplink(const std::string& content) {
    log.Info("HandleDeeplink. {}", content);
    const Deeplink link(content);
    if (!link.IsValid()) return;
    if (Container::Get<ICloudHelper>()->IsGardenDiscarded()) {
        Store(content);
        return FollowStoredLinks().RunDetached();
    }
    if (link.Type() == DeeplinkType::Reward) {
        const Reward reward(link.GetCurrencyData(), link.GetText("src").value_or("deeplink_reward"));
        // Rewards have no ID, so the same link gives again each time it is followed. An empty one
        // isn't worth storing for another attempt.
        if (!reward.IsEmpty() && !Give(reward)) Store(content);
    } else if (const auto gift = Gift::TryCreate(link)) {
        Offer(*gift, content);
    }
}

void GameDeeplinkHandler::Store(const std::string& link) {
    later_->push_back(link);
    later_.Save();
}

// Returns false if the reward can't be stored. The game then restarts.
bool GameDeeplinkHandler::Give(const Reward& reward) {
    db::UnitOfWork giving(DataRequesterLocal::Connection());
    Container::Get<ICurrencyHelper>()->Reward(reward);
    return giving.Commit();
}

bool GameDeeplinkHandler::CanBeTaken(const Gift& gift) const {
    return gift.IsValidFor(PlayerId(app::TheApp().GetPreferences())) && !gifts_.IsGiftStored(gift.Id);
}

void GameDeeplinkHandler::Offer(const Gift& gift, const std::string& link) {
    const auto windows = Container::Get<IWindowsManager>();
    if (!CanBeTaken(gift)) {
        Forget(gift);
        return windows->PushWindow("Win1BtnDlg", {Translated("preload", "REWARD_EXPIRED")});
    }
    const bool isWaiting = windows->IsWindowInQueue("WinReward") || windows->GetWindow("WinReward");
    // insert() comes first, so the ID is recorded in any case. A gift that this run has already
    // offered is shown again only if no reward window is open or queued; otherwise repeated taps
    // would pile up windows.
    if (!shown_.insert(gift.Id).second && isWaiting) return;
    if (offered_->emplace(gift.Id, link).second) offered_.Save();
    windows->PushWindow("WinReward", {gift.Reward, Action<>(*this, [this, gift] { Give(gift); })});
}

// Gives nothing while another garden is replacing this one: the gift is offered again in that one.
void GameDeeplinkHandler::Give(const Gift& gift) {
    // Checked again, since the gift may have been taken or the garden discarded while the window
    // was open.
    if (gifts_.IsGiftStored(gift.Id) || Container::Get<ICloudHelper>()->IsGardenDiscarded()) return;
    const auto counters = Container::Get<UI::ICurrencyUIHandlersManager>();
    if (counters->IsFlying()) counters->SuspendUpdate();  // they are updated when the flight ends
    db::UnitOfWork giving(DataRequesterLocal::Connection());
    Container::Get<ICurrencyHelper>()->Reward(*gift.Reward);
    gifts_.StoreGift(gift.Id);
    // If the commit fails, the gift stays in offered_, so the next run offers it again.
    if (giving.Commit()) Forget(gift);
}

void GameDeeplinkHandler::Forget(const Gift& gift) {
    if (offered_->erase(gift.Id) > 0) offered_.Save();
}

}  // namespace Game
