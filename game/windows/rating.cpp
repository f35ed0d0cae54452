/*
 * Asks the player for a store review and credits the diamonds in the same database transaction
 * that records the request. The window's OK button calls `Show`, which starts `Ask` as a detached
 * coroutine. `Ask` waits for the store's dialog, falls back to the store page, then sets the flag
 * and calls the window back before it commits. The window adds the diamonds in that callback, and
 * leaves the animation and its own closing to `AfterCommit`. Currency counters are suspended from
 * the tap until then.
 */
#include "game/windows/rating.h"

#include "engine/core/container.h"
#include "engine/core/native_plugin.h"
#include "engine/database/after_commit.h"
#include "engine/database/data_access.h"
#include "engine/logging/logger.h"
#include "game/economy/player_game.h"
#include "game/hud/counters.h"
#include "game/rewards/currency_helper.h"
#include "game/settings/remote_config.h"
#include "game/settings/remote_models.h"
#include "platform/base/cleanup.h"
#include "platform/base/format.h"
#include "platform/kits/review.h"
#include "platform/outside/kit.h"
#include "platform/types/describe.h"

namespace Game {

namespace {

const VortaLog log = LogManager::GetLogger("RateUsController");
constexpr const char* shownFlag = "rate_us_shown_flag";

class RateUsController final : public Owner, public IRateUsController {
  public:
    bool RateUsShown() const override { return DataAccess::GlobalValueGetAs(shownFlag, false); }
    bool CanShowRateUs() const override {
        const RateUsRemoteConfig config = Config();
        // `isAsking_` covers the time between the tap and the stored flag, when `RateUsShown` is
        // still false. The level limit is inclusive: with a `StartLevel` of 5, level 4 is refused
        // and level 5 passes.
        return !isAsking_ && config.CanShow == 1 && !RateUsShown() &&
               Container::Get<IPlayerGame>()->XpPointsHandler().Level() >= config.StartLevel;
    }
    int RewardDiamondsCount() const override { return Config().Diamonds; }

    void Show(const Action<bool>& onFinishResult) override {
        // The coroutine may call back long after this method has returned. A refusal calls back
        // before it returns.
        if (CanShowRateUs()) return Ask(onFinishResult).RunDetached();
        log.Warning("Show. Can't show Rate us dialog");
        onFinishResult(false);
    }

  private:
    static RateUsRemoteConfig Config() {
        return Container::Get<IGameRemoteConfig>()->GetModel("rate_us_config", RateUsRemoteConfig::Default);
    }

    // Opens the game's page in the store if the store's own dialog isn't available.
    Task<> Ask(Action<bool> onFinishResult) {
        isAsking_ = true;
        Cleanup asked([this] { isAsking_ = false; });
        // These tell the log which step failed, and whether the fallback is needed. If the request
        // throws, the log names "RequestReviewFlow"; if the launch throws, "LaunchReviewFlow".
        bool isRequested = false, isShown = false;
        try {
            co_await review::Request();
            isRequested = true;
            co_await review::Launch();
            isShown = true;
        } catch (const KitError& error) {
            log.Error("LaunchReviewFlow. {}ReviewFlow error: {}", isRequested ? "Launch" : "Request", error.what());
        }
        asked.Run();
        if (!isShown) Container::Get<INativePlugin>()->OpenApplicationPageInStore();
        // Opened after the last `co_await`, so that no transaction stays open while the player is
        // in the store's dialog.
        db::UnitOfWork work(DataRequesterLocal::Connection());
        DataAccess::GlobalValueSet(shownFlag, true);
        // Must come before the commit: the diamonds added by the callback then belong to the same
        // unit of work as the flag.
        onFinishResult(true);
        work.CommitOrRestart();
    }

    bool isAsking_ = false;
};

}  // namespace

void DescribeRating() {
    Class<IRateUsController> c("Game.IRateUsController");
    c.property("RateUsShown", &IRateUsController::RateUsShown);
    c.property("CanShowRateUs", &IRateUsController::CanShowRateUs);
    c.property("RewardDiamondsCount", &IRateUsController::RewardDiamondsCount);
    c.method("Show", &IRateUsController::Show);
    Class<RateUsController> controller("Game.RateUsController");
    controller.bases<IRateUsController>();
    controller.constructor<>();
    Windows::WinRateUs::Describe();
}

namespace Windows {

void WinRateUs::Initialize() {
    const int diamonds = Container::Get<IRateUsController>()->RewardDiamondsCount();
    // With a reward of 0 the text is hidden, and the window just asks.
    rewardText_->Host().SetActive(diamonds > 0);
    rewardText_->SetText(Format(GetString("REWARD_INFO"), diamonds));
}

void WinRateUs::OnOkPressed() {
    if (onOkButton) return WindowAbstract::OnOkPressed();
    btnOk_->SetInteractable(false);
    const auto counters = Container::Get<UI::ICurrencyUIHandlersManager>();
    counters->SuspendUpdate();
    const auto rating = Container::Get<IRateUsController>();
    // The answer can arrive after the window is gone, so the window is held as a `Ref` that is
    // tested before each use.
    rating->Show([rating, counters, window = Ref<WinRateUs>(this)](bool isDone) {
        // Read once and copied into the lambda below, so that the credited amount and the choice
        // of animation agree even if the settings change in between. A refusal makes it 0: nothing
        // is credited, and the counters resume.
        const int diamonds = isDone ? rating->RewardDiamondsCount() : 0;
        if (diamonds > 0)
            Container::Get<ICurrencyHelper>()->ModifyCurrency(CurrencyType::Diamonds, diamonds, "rate_us");
        AfterCommit([=] {
            if (diamonds > 0 && window)
                counters->AnimateCharging(CurrencyType::Diamonds, 8, window->btnOk_->Host().WorldPosition());
            else
                counters->ResumeUpdate();
            // The player may already have started to close the window while the store was
            // answering.
            if (window && !window->IsClosing()) window->Close();
        });
    });
}

// The store may not have answered yet. Queued windows wait until the counters are up to date.
void WinRateUs::OnClose(bool isForced) {
    const auto counters = Container::Get<UI::ICurrencyUIHandlersManager>();
    // Ends the suspension from `OnOkPressed` if the window closes before an answer. Flying
    // diamonds are left to finish first.
    if (!counters->IsFlying()) counters->ResumeUpdate();
    WindowAbstract::OnClose(isForced);
}

void WinRateUs::Describe() {
    Class<WinRateUs> c("Game.Windows.WinRateUs");
    c.bases<WindowAbstract>();
    c.method("Initialize", &WinRateUs::Initialize);
    c.parts<&WinRateUs::rewardText_>();
}

}  // namespace Windows
}  // namespace Game
