/*
 * Gives the reward of a stored window once and deletes the stored model along with it. Initialize
 * of each window finds the reward and hands it to Show with the model; OK, or the closing of a
 * garden's window, leads to Take, which clears the model and calls TakeStoredReward. There the
 * reward, the deletion and the move to the next garden share one unit of work.
 */
#include "game/windows/kept_reward.h"

#include "engine/core/container.h"
#include "engine/database/data_requester.h"
#include "game/decor/decor_locations_manager.h"
#include "game/rewards/currency_helper.h"
#include "platform/audio/audio.h"
#include "platform/base/format.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace Game::Windows {

namespace {

// There may be two stored windows for the same garden: the first one that the player closes starts the next garden.
bool IsCurrent(const WinDecorLocationCompletedModel& garden) {
    return garden.LocationIndex == Container::Get<IDecorLocationsManager>()->CurrentLocationIndex();
}

}  // namespace

bool TakeStoredReward(const WinModelBase& model, const Reward* reward) {
    const auto* garden = dynamic_cast<const WinDecorLocationCompletedModel*>(&model);
    // Must be determined before NextLocation changes the current garden. Models of other kinds are
    // never over.
    const bool isOver = garden && !IsCurrent(*garden);
    db::UnitOfWork work(DataRequesterLocal::Connection());
    if (reward && !isOver) Container::Get<ICurrencyHelper>()->Reward(*reward);
    // A window for a garden that is over is deleted too, but gives no reward and doesn't move on
    // again.
    model.Destroy();
    if (garden && !isOver) Container::Get<IDecorLocationsManager>()->NextLocation();
    // Commit stands first so that it also runs for a garden that is over; the other way round, the
    // deletion of its window would not be committed.
    return work.Commit() && !isOver;
}

void KeptReward::Show(std::shared_ptr<WinModelBase> model, std::shared_ptr<Reward> reward) {
    model_ = std::move(model);
    reward_ = std::move(reward);
    if (reward_) rewards_->AddReward(*reward_);
}

bool KeptReward::Take() {
    // Clearing the model first makes a second call return false, as when a garden's window is
    // closed after OK. The same happens if Show was never called.
    const auto model = std::exchange(model_, nullptr);
    return model && TakeStoredReward(*model, reward_.get());
}

void KeptReward::OnOkPressed() {
    rewards_->Take([this] { return Take(); });
    Close();
}

void KeptReward::Describe() {
    Class<KeptReward> c("Game.Windows.KeptReward");
    c.bases<WindowAbstract>();
    c.field("rewards", &KeptReward::rewards_).hidden();
}

// --- New level

void WinPlayerLevelUp::Initialize(const std::shared_ptr<WinPlayerLevelUpModel>& model) {
    const std::string level = fmt::format("{}", model->Level);
    SetTitleText(Format(GetString("TITLE"), level));
    levelValue_->SetText(level);
    // Without a reward the window stays stored: an update may give the level one.
    auto reward = LevelReward(model->Level);
    // Show isn't called, so the model stays null here and OK can't delete the stored window.
    if (!reward) return LogError("WinPlayerLevelUp. Reward for level {} is not found", model->Level);
    Show(model, std::move(reward));
}

void WinPlayerLevelUp::OnOpenCompleted(bool isForced) {
    WindowAbstract::OnOpenCompleted(isForced);
    if (!isForced) audio::Play("common:level_complete");
}

void WinPlayerLevelUp::Describe() {
    Class<WinPlayerLevelUp> c("Game.Windows.WinPlayerLevelUp");
    c.bases<KeptReward>();
    c.method("Initialize", &WinPlayerLevelUp::Initialize);
    c.field("levelValue", &WinPlayerLevelUp::levelValue_).hidden();
}

// --- Completed garden

void WinDecorLocationCompleted::Initialize(const std::shared_ptr<WinDecorLocationCompletedModel>& model) {
    const auto& gardens = Container::Get<IDecorLocationsManager>()->Locations();
    if (IsCurrent(*model) && model->LocationIndex < std::ssize(gardens)) {
        const auto& garden = gardens[static_cast<size_t>(model->LocationIndex)];
        picture_->SetSprite("decor_win:" + garden->ResId);
        // The garden's reward may be null; taking it then still deletes the window and starts the
        // next garden.
        return Show(model, garden->Reward);
    }
    // The garden is over or its index is past the end of the list, so there is nothing to show.
    // Show wasn't called, so closing gives nothing.
    model->Destroy();
    Close();
}

void WinDecorLocationCompleted::OnOpenCompleted(bool isForced) {
    WindowAbstract::OnOpenCompleted(isForced);
    if (!isForced) audio::Play("common:garden_finished");
}

void WinDecorLocationCompleted::NotifyClosed() {
    // Covers the ways of closing without OK. After OK it finds no model if the reward was already
    // taken.
    Take();
    KeptReward::NotifyClosed();
}

void WinDecorLocationCompleted::Describe() {
    Class<WinDecorLocationCompleted> c("Game.Windows.WinDecorLocationCompleted");
    c.bases<KeptReward>();
    c.method("Initialize", &WinDecorLocationCompleted::Initialize);
    // The registered name is "place", not the member's name.
    c.field("place", &WinDecorLocationCompleted::picture_).hidden();
}

}  // namespace Game::Windows
