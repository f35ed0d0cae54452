/*
 * Keeps the tournament buttons and cards in step with the events that a tournament raises. Points
 * first fly to an icon, then the bar is filled up to the total that the tournament holds at that
 * moment. A card listens to one tournament at a time, kept in `tournament_`, and moves its
 * handlers whenever its event changes. `filling_` holds the running animation of the bar, and new
 * points either replace it or are picked up by it. The merge card follows the points needed to
 * join at first, and its gifts after that.
 */
#include "game/tournaments/tournament_buttons.h"

#include "engine/core/container.h"
#include "game/hud/counters.h"
#include "game/settings/tools.h"
#include "platform/audio/audio.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

// --- Buttons

void EndgameTournamentButton::Describe() {
    Class<EndgameTournamentButton> c("Game.GameEvents.EndgameTournamentButton");
    c.bases<GameEventButton>();
}

void EndgameTournamentSceneButton::OnCreated() {
    for (const auto& event : Container::Get<IGameEventsManager>()->RegisteredGameEvents())
        if (auto* tournament = dynamic_cast<TournamentEvent*>(event.get())) {
            // The button matches only started events, so it has none to listen to before the
            // player joins. That is why it listens to every registered tournament.
            tournament->OnJoinedTournament.Add(*this, [this] { UpdateEvent(); });
            tournament->OnEarningsThrown.Add(*this, &EndgameTournamentSceneButton::OnPointsThrown);
        }
    EndgameTournamentButton::OnCreated();
}

// Until the player has joined, the points fly to the card on the ribbon.
void EndgameTournamentSceneButton::OnPointsThrown(Vector2 from) {
    // Tournaments that aren't shown raise this too, so there may be no event here, and then
    // nothing flies.
    if (!EventInfo()) return;
    Container::Get<UI::ICurrencyUIHandlersManager>()->Fly(
        {.original = pointsIcon_, .pieces = 5, .from = from, .goal = pointsIcon_, .onArrived = {*this, [this](int) {
        movements_.Register(Gulping(pointsIcon_));
    }}});
}

bool EndgameTournamentSceneButton::IsMatchingEvent(const IGameEventInfo& event) const {
    return EndgameTournamentButton::IsMatchingEvent(event) && event.State() == EventState::Started;
}

void EndgameTournamentSceneButton::Describe() {
    Class<EndgameTournamentSceneButton> c("Game.GameEvents.EndgameTournamentSceneButton");
    c.bases<EndgameTournamentButton>();
    c.parts<&EndgameTournamentSceneButton::pointsIcon_>();
}

// --- Cards

void TournamentPanel::OnCreated() {
    progressSlider_->SetMaximum(1);
    GameEventCard::OnCreated();
}

void TournamentPanel::OnEventChanged() {
    if (tournament_) {
        // The handlers have to go while `tournament_` still points to the old event. Otherwise its
        // points would go on moving a card that shows another one.
        tournament_->OnJoinProgressChanged.Remove(*this, &TournamentPanel::OnJoinProgress);
        tournament_->OnEarningsThrown.Remove(*this, &TournamentPanel::OnPointsThrown);
        tournament_->OnJoinedTournament.Remove(*this, &TournamentPanel::OnJoined);
    }
    // Animations of the old event must not run on over the numbers of the new one.
    movements_.CancelAll();
    filling_ = {};
    // Null if there is no event or it isn't a tournament. The card then has no handlers, and
    // ShowChange() does nothing.
    tournament_ = std::dynamic_pointer_cast<TournamentEvent>(EventInfo());
    if (tournament_) {
        tournament_->OnJoinProgressChanged.Add(*this, &TournamentPanel::OnJoinProgress);
        tournament_->OnEarningsThrown.Add(*this, &TournamentPanel::OnPointsThrown);
        tournament_->OnJoinedTournament.Add(*this, &TournamentPanel::OnJoined);
    }
    GameEventCard::OnEventChanged();
}

void TournamentPanel::UpdateInfo() {
    const auto [points, needed] = tournament_->GetCurJoinProgress();
    ShowLimit(needed);
    ShowValue(static_cast<float>(points));
}

// The text also counts the points beyond those that are needed, since they are worth as much once the player has joined.
// Overrides of UpdateInfo() set the whole card up anew, which would end the movement of its icon.
void TournamentPanel::ShowChange() {
    if (!tournament_) return;
    // With 50 points needed and a full bar, a rise from 55 to 60 leaves nothing to fill, so the
    // numbers are set at once. If the bar is still filling, a new animation replaces the old one
    // and heads for the latest total.
    const bool isFull = progressSlider_->Value() >= progressSlider_->Maximum();
    if (isFull && filling_.IsDone()) return TournamentPanel::UpdateInfo();
    filling_ = Fill(static_cast<float>(tournament_->GetCurJoinProgress().first));
}

void TournamentPanel::OnPointsCounted() {
    // Points that are still waiting to be displayed are left to OnPointsThrown(), which calls
    // ShowChange() when they arrive. Filling the bar here would run ahead of them.
    if (tournament_ && !tournament_->IsDisplayPending()) ShowChange();
}

// The points fly to the card one after the other; then its progress is updated.
void TournamentPanel::OnPointsThrown(Vector2 from) {
    FlyIntoCard(pointsIcon_, 5, from, pointsIcon_, {*this, &TournamentPanel::ShowChange});
}

void TournamentPanel::Describe() {
    Class<TournamentPanel> c("Game.GameEvents.TournamentPanel");
    c.bases<GameEventCard>();
    c.field("pointsIcon", &TournamentPanel::pointsIcon_).optional().hidden();
}

// Only looks at the first endgame tournament.
bool EndgameTournamentPanel::IsMatchingEvent(const IGameEventInfo& event) const {
    const auto events = Container::Get<IGameEventsManager>()->ActiveEvents();
    const auto first = std::ranges::find(events, GameEventType::EndgameTournament, &IGameEventInfo::Type);
    // Compares addresses, so if the first one is in another state, no other endgame tournament
    // takes its place on the card.
    return first != events.end() && first->get() == &event && event.State() == EventState::Active;
}

void EndgameTournamentPanel::Describe() {
    Class<EndgameTournamentPanel> c("Game.GameEvents.EndgameTournamentPanel");
    c.bases<TournamentPanel>();
}

// --- Cards with gifts

GameEventMergeTournamentInfo& MergeTournamentPanel::Show() const {
    // Needs a tournament that isn't null. The cast relies on IsMatchingEvent(), which accepts only
    // this type.
    return dynamic_cast<GameEventMergeTournamentInfo&>(*tournament_);
}

bool MergeTournamentPanel::IsMatchingEvent(const IGameEventInfo& event) const {
    return IsMatching<GameEventMergeTournamentInfo>(event);
}

void MergeTournamentPanel::OnEventChanged() {
    // The base class replaces `tournament_`, so the handler is removed from the old event before
    // that call and added to the new one after it.
    if (tournament_) Show().OnActivityValueChanged.Remove(*this, &MergeTournamentPanel::OnGiftPoints);
    TournamentPanel::OnEventChanged();
    if (tournament_) Show().OnActivityValueChanged.Add(*this, &MergeTournamentPanel::OnGiftPoints);
}

void MergeTournamentPanel::UpdateInfo() {
    movements_.CancelAll();
    // OnGiftPoints() may have hidden the badge for an animation that has just been cancelled and
    // can't bring it back.
    if (news_) news_->SetActive(true);
    const bool hasJoined = tournament_->State() == EventState::Started;
    const bool hasGifts = hasJoined && Show().Gifts().Count() > 0;
    lbIcon_->SetActive(!hasGifts);
    wpPanel_->SetActive(hasGifts);
    if (!hasJoined) return TournamentPanel::UpdateInfo();
    const GiftTrack& gifts = Show().Gifts();
    // Keeps the last gift in view once all are reached: with 5 gifts, an index of 5 becomes 4.
    // Without gifts, the upper bound is -1, which is raised to 0.
    ShowWaypoint(std::max(0, std::min(gifts.CurWaypointIndex(), gifts.Count() - 1)));
    ShowValue(static_cast<float>(gifts.GetWaypointProgress().value));
}

void MergeTournamentPanel::ShowWaypoint(int index) {
    const GiftTrack& gifts = Show().Gifts();
    shownWaypoint_ = index;
    wpText_->SetText(Tools::NumberToString(index + 1));
    // Without gifts even index 0 is out of range, so the limit is 0 instead of an entry that
    // doesn't exist.
    ShowLimit(index < gifts.Count() ? gifts.WaypointsData()[index].ActivitiesCount : 0);
}

void MergeTournamentPanel::ShowChange() {
    if (tournament_ && tournament_->State() != EventState::Started) return TournamentPanel::ShowChange();
    // A running ShowProgress() reads the new points by itself, so a second one isn't started
    // beside it.
    if (tournament_ && filling_.IsDone()) filling_ = ShowProgress();
}

// A badge for the gift that an order's points reach waits for them, unless an earlier gift already shows one.
void MergeTournamentPanel::OnGiftPoints() {
    // If gift 1 is the last one handled, gift 2 is next. A card that already shows gift 3 has
    // passed gift 2, so its badge stays.
    const bool showsGift = shownWaypoint_ > Show().Gifts().HandledWaypointIndex() + 1 ||
                           progressSlider_->Value() >= progressSlider_->Maximum();
    if (news_ && tournament_->IsDisplayPending() && !showsGift) news_->SetActive(false);
    OnPointsCounted();
}

// Points may arrive during the animation, so the current progress is read again after each step.
Task<> MergeTournamentPanel::ShowProgress() {
    // If the card shows gift 0 and the player is at gift 2, the bar is filled and emptied twice,
    // and the loop below then fills it up to the progress towards gift 2.
    while (shownWaypoint_ < Show().Gifts().CurWaypointIndex()) {
        if (progressSlider_->Value() >= progressSlider_->Maximum()) co_return;  // the last gift is already shown
        co_await Fill(progressSlider_->Maximum());
        if (news_) news_->SetActive(true);
        audio::Play("common:gift_reached", 0.6f);
        // The last gift stays on the card with a full bar, as there is no next one to show.
        if (shownWaypoint_ + 1 >= Show().Gifts().Count()) co_return;
        ShowWaypoint(shownWaypoint_ + 1);
        ShowValue(0);
    }
    while (progressSlider_->Value() < static_cast<float>(Show().Gifts().GetWaypointProgress().value)) {
        co_await Fill(static_cast<float>(Show().Gifts().GetWaypointProgress().value));
        // If a gift was reached during the filling, the progress now belongs to a later gift than
        // the one shown, so the steps above have to run again first.
        if (shownWaypoint_ < Show().Gifts().CurWaypointIndex()) co_return co_await ShowProgress();
    }
}

void MergeTournamentPanel::Describe() {
    Class<MergeTournamentPanel> c("Game.GameEvents.MergeTournamentPanel");
    c.bases<TournamentPanel>();
    c.parts<&MergeTournamentPanel::lbIcon_, &MergeTournamentPanel::wpPanel_, &MergeTournamentPanel::wpText_>();
    c.field("news", &MergeTournamentPanel::news_).optional().hidden();
}

}  // namespace Game::GameEvents
