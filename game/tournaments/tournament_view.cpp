/*
 * Shows the leaderboard as a scrolling list, with the player's row as a separate object that flies
 * from the old rank to the new one. Load requests a table, keeps it in table_ and lets FindOwnRow
 * set ownIndex_, the place that Fill leaves empty in the list. ShowPlayer then sets up the
 * player's row and starts Fly, which changes ownPosition_, a row index with a fraction.
 * OnLateUpdate turns that into a place on the screen and shifts the other rows around it.
 */
#include "game/tournaments/tournament_view.h"

#include "engine/core/app_main.h"
#include "game/economy/player_game.h"
#include "platform/audio/audio.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

// --- Rows

void MTLeaderboardItemUIChestReward::SetReward(int rank, const std::shared_ptr<Reward>& reward) {
    // Ranks 1 to 3 have their own chests, 4 to 10 share chest 4 and lower places get chest 5: rank
    // 7 shows "treasure:reward4", rank 11 "treasure:reward5". A rank below 1 also shows chest 4.
    const int chest = rank < 1 ? 4 : rank <= 3 ? rank : rank <= 10 ? 4 : 5;
    rewardsPanel_->Host().Get<Image>()->SetSprite(fmt::format("treasure:reward{}", chest));
    rewardsPanel_->AssignReward(reward);
}

void MTLeaderboardItemUIChestReward::Describe() {
    Class<MTLeaderboardItemUIChestReward> c("Game.GameEvents.MTLeaderboardItemUIChestReward");
    c.bases<LeaderboardItemUIBase>();
    c.parts<&MTLeaderboardItemUIChestReward::rewardsPanel_>();
}

void ETLeaderboardItemUIChestReward::SetReward(int rank, const std::shared_ptr<Reward>& reward) {
    MTLeaderboardItemUIChestReward::SetReward(rank, reward);
    // Set in both directions, because a row object can be filled again for another rank.
    trophyIcon_->SetActive(reward && !reward->GetFilteredItems<RewardItemTrophy>().empty());
}

void ETLeaderboardItemUIChestReward::Describe() {
    Class<ETLeaderboardItemUIChestReward> c("Game.GameEvents.ETLeaderboardItemUIChestReward");
    c.bases<MTLeaderboardItemUIChestReward>();
    c.parts<&ETLeaderboardItemUIChestReward::trophyIcon_>();
}

// --- Leaderboard

void TournamentView::Initialize(TournamentEvent& event, const Request& request, const Prizes& prizes,
                                const Action<>& onResponse) {
    // Kept as a pointer, so the event has to outlive its use here. These fields must be set before
    // Load, which relies on them.
    event_ = &event;
    request_ = request;
    prizes_ = prizes;
    defaultName_ = Container::Get<IPlayerGame>()->DefaultName();
    rows_ = scrollView_->Content()->Get<UI::OptimizedScrollView>();
    rows_->SetRows<Row>(*rowPrefab_, [this](Row& row, int index) { Fill(row, index); });
    okButtonPanel_->SetActive(false);
    btnRetry_->OnClick.Add(*this, [this] { loading_ = Load({}); });
    // The other players have continued while the player was away.
    Container::Get<IAppMain>()->OnApplicationPauseEvent().AddListener({*this, [this](bool isPaused) {
        if (!isPaused) LoadWhenConnected();
    }});
    // Only this first load gets onResponse; retries and reloads pass an empty action.
    loading_ = Load(onResponse);
}

void TournamentView::LoadWhenConnected() {
    network_.ExecuteWhenNetworkConnected({*this, [this] {
        // Several waits for the network can be pending, for instance after an error and a return
        // to the game. The first one starts the load, and the others do nothing while it runs.
        if (loading_.IsDone()) loading_ = Load({});
    }});
}

Task<TournamentTable> TournamentView::RequestTable() {
    if (!request_) co_return co_await event_->MakeRequests();
    // Turns the callback into something to wait for. The callback shares ownership of the promise,
    // so it doesn't depend on this coroutine's frame. A missing leaderboard or player leaves the
    // table's defaults.
    const auto response = std::make_shared<Promise<TournamentTable>>();
    request_({*this, [response](SearchTournamentState state, const auto& leaderboard, const auto& player) {
        TournamentTable table{.state = state};
        if (leaderboard) table.leaderboard = **leaderboard;
        if (player) table.player = **player;
        response->Resolve(std::move(table));
    }});
    co_return co_await response->Wait();
}

std::shared_ptr<Reward> TournamentView::PrizeFor(int rank) { return prizes_ ? prizes_(rank) : event_->GetReward(rank); }

// A table that is already shown stays until the new one has arrived.
Task<> TournamentView::Load(Action<> onResponse) {
    errorMessage_->SetActive(false);
    btnRetry_->Host().SetActive(false);
    // On a reload the old rows stay visible, so no spinner is needed.
    spinner_->Host().SetActive(rows_->ListSize() == 0);
    TournamentTable table = co_await RequestTable();
    // Returns before onResponse is called and leaves the spinner as it is.
    if (table.state == SearchTournamentState::TournamentFinished) co_return;  // the event closes the window
    if (onResponse) onResponse();
    spinner_->Host().SetActive(false);
    if (table.state == SearchTournamentState::NetworkError) {
        // If a reload fails while rows are shown, they stay and no error appears.
        if (rows_->ListSize() == 0) ShowError();
        co_return;
    }

    table_ = std::move(table);
    // Fill reads table_ and ownIndex_, so both must be up to date before the rows change.
    ownIndex_ = FindOwnRow();
    rows_->SetListSize(static_cast<int>(table_.leaderboard.Items.size()));
    rows_->Refresh();
    co_await ShowPlayer();
}

// Compares player IDs, and moves the player's row below all others with the same rank. If the list doesn't contain the
// player's ID, the last row with their rank is theirs.
int TournamentView::FindOwnRow() {
    using Item = LeaderboardItem;
    if (!table_.player) return -1;
    auto& items = table_.leaderboard.Items;
    if (const auto own = std::ranges::find(items, table_.player->PlayerId, &Item::PlayerId); own != items.end()) {
        // Relies on equal ranks being adjacent. With ranks 1, 2, 2, 2, 5 and the player at index
        // 1, `next` is index 4; the rotation moves the player behind the other two and returns
        // index 3.
        const auto next = std::find_if(own, items.end(), [rank = own->Rank](const Item& i) { return i.Rank != rank; });
        return static_cast<int>(std::rotate(own, own + 1, next) - items.begin());
    }
    // Searches from the end: for ranks 1, 2, 2, 5 and the player's rank 2 it finds index 2. If no
    // row has that rank, as when the player is below the loaded rows, the result is -1.
    int index = static_cast<int>(items.size()) - 1;
    while (index >= 0 && items[static_cast<size_t>(index)].Rank != table_.player->Rank) index--;
    return index;
}

// Retries by itself as soon as there is a network.
void TournamentView::ShowError() {
    errorMessage_->SetActive(true);
    // Without a network the button would be of no use, and the table loads by itself later.
    btnRetry_->Host().SetActive(network_.IsConnected());
    if (!network_.IsConnected()) LoadWhenConnected();
}

void TournamentView::Fill(Row& row, int index) {
    const auto& items = table_.leaderboard.Items;
    // The player's place stays in the list as an invisible row, over which ownRow_ comes to rest.
    row.SetVisible(index < std::ssize(items) && index != ownIndex_);
    if (index >= std::ssize(items) || index == ownIndex_) return;
    row.Setup(items[index], defaultName_);
    row.SetReward(items[index].Rank, PrizeFor(items[index].Rank));
}

Task<> TournamentView::ShowPlayer() {
    const auto match = event_->GetMatch();
    if (!table_.player || !match) co_return;
    // Created with the first table that contains the player, then reused by later loads.
    if (!ownRow_) {
        ownRow_ = &Object::Copy(*playerRowPrefab_, &Host());
        ownRow_->Host().SetName("ownRow");
        ownRow_->SetRaycast(false);
    }
    // The rank from the last time must be read before UpdatePlayerRank replaces it below.
    const int before = match->PlayerRank, now = table_.player->Rank;
    ownRow_->SetupAsPlayer(*table_.player, Container::Get<IPlayerGame>()->Name());
    ownRow_->SetReward(now, PrizeFor(now));
    // Hidden if the rank lies beyond the list: with 100 rows, rank 100 is shown and rank 140
    // isn't.
    ownRow_->Host().SetActive(now <= rows_->ListSize());
    const auto last = static_cast<float>(rows_->ListSize() - 1);
    const float to = ownIndex_ >= 0 ? static_cast<float>(ownIndex_) : last + 1;
    const bool hasMoved = before > 0 && before != now && ownIndex_ >= 0;
    // Moving from rank 8 to index 2 flies from 7 to 2. From rank 140 in a list of 100 rows, the
    // flight starts at the last row, 99. If the rank is unchanged or wasn't known, both ends are
    // equal and there is no flight.
    const float from = hasMoved ? std::min(static_cast<float>(before - 1), last) : to;
    ownPosition_ = from;
    if (from != to) ownRow_->FillAnim(before);
    UpdateLayouts();  // places the rows
    if (rows_->ActiveRows().empty()) co_return;
    firstRow_ = rows_->ActiveRows().front()->RectangleIn(rows_->Host()).Center();
    // The first active row needn't be row 0 if the list is scrolled. This adds the distance back
    // up: with FirstIndex 4 and a step of 100, row 0 is 400 higher.
    firstRow_->y += static_cast<float>(rows_->FirstIndex()) * (rowPrefab_->Host().Size().y + rows_->Gap());
    scrollView_->SetPosition({0, PositionFor(from)});
    while (isFlightLocked_) co_await NextFrame();
    // Stored after the wait, so that a window closed before the flight shows the climb next time.
    Container::Get<ITournamentManager>()->UpdatePlayerRank(match, now);
    if (from != to) co_await Fly(from, to);
}

// The list scrolls along, so that the player's row stays in its middle, until the player drags it. Each row that it
// passes plays a higher note.
Task<> TournamentView::Fly(float from, float to) {
    const int first = static_cast<int>(from) + 1, now = table_.player->Rank;
    auto passed = std::make_shared<int>(0);
    Tween flight{.seconds = 0.8f, .ease = Ease::InOutSine, .target = ownRow_, .settles = true};
    flight.step = [this, from, to, first, now, passed, isTaken = false](float t) mutable {
        ownPosition_ = Lerp(from, to, t);
        // Once the player has dragged the list, it stops following for the rest of the flight.
        isTaken = isTaken || scrollView_->IsDragged();
        if (!isTaken) scrollView_->SetPosition({0, PositionFor(ownPosition_)});
        // Adding 1.5 and cutting off gives the nearest index plus 1: position 6.4 shows rank 7,
        // and 6.6 shows 8. The end uses the real rank, which can differ from the index when ranks
        // are shared.
        ownRow_->FillAnim(t < 1 ? static_cast<int>(ownPosition_ + 1.5f) : now);
        // Counts the rows passed completely: starting at index 7, `first` is 8, so position 6.5
        // gives 0 and 6 gives 1. The 0.001 absorbs rounding errors just above a whole index. A
        // fall gives no positive count and thus no sound.
        const int climbed = first - static_cast<int>(std::ceil(ownPosition_ - 0.001f)) - 1;
        if (climbed <= *passed) return;
        *passed = climbed;
        // Each passed row raises the pitch by a semitone, up to an octave at 12 rows.
        audio::Play("common:place_climbed", 0.7f, 0, std::pow(2.0f, static_cast<float>(std::min(climbed, 12)) / 12));
    };
    const bool isForced = co_await movements_.Play(flight);
    if (!isForced && to < from) ownRow_->Land();
}

// Returns the scroll position that centres this row, as far as the list reaches.
float TournamentView::PositionFor(float index) const {
    const float row = rowPrefab_->Host().Size().y + rows_->Gap();
    const float inView = scrollView_->Viewport().Size().y / row;
    // Position 1 is the top and 0 the bottom. With 20 rows of which 10 fit, index 9 has 4.5 rows
    // above the view and 10 hidden, which gives 0.55. If everything fits, `hidden` is 0 or less
    // and the early result avoids a division by it.
    const float above = std::max(index - 0.5f * inView + 0.5f, 0.0f),
                hidden = static_cast<float>(rows_->ListSize()) - inView;
    return above >= hidden ? 0 : 1 - above / hidden;
}

void TournamentView::OnLateUpdate() {
    // ownRow_ exists before firstRow_ has been measured, so both are checked.
    if (ownRow_ && firstRow_) PlaceOwnRow();
}

void TournamentView::PlaceOwnRow() {
    // While the player's row flies, the rows that it hasn't passed yet are shifted by one place towards its
    // destination.
    const float step = rowPrefab_->Host().Size().y + rows_->Gap();
    int index = rows_->FirstIndex();
    for (const Object* shown : rows_->ActiveRows()) {
        const auto rowIndex = static_cast<float>(index);
        // With ownIndex_ 2 and ownPosition_ 7, rows 3 to 7 are shifted up by one place, which
        // fills place 2 and frees place 7. At 6.5, row 7 is halfway back. The second branch does
        // the same downwards for a fall.
        const float up = index++ > ownIndex_ ? std::clamp(ownPosition_ - rowIndex + 1, 0.0f, 1.0f)
                                             : -std::clamp(rowIndex + 1 - ownPosition_, 0.0f, 1.0f);
        shown->Get<Row>()->SetShift(ownIndex_ < 0 ? 0 : up * step);
    }
    const Object& view = Host();
    // Converted through world coordinates, because the list scrolls while the limits are measured
    // in this view.
    const Vector2 position = view.ToLocal(rows_->Host().ToWorld(*firstRow_ - Vector2(0, ownPosition_ * step)));
    const float lowest = hoverBottomPos_->RectangleIn(view).Center().y;
    const float highest = hoverTopPos_->RectangleIn(view).Center().y;
    // The clamp keeps the player's row between the two hover marks when its place is scrolled out
    // of view.
    ownRow_->Host().SetWorldPosition(view.ToWorld({position.x, std::clamp(position.y, lowest, highest)}));
}

void TournamentView::Describe() {
    Class<TournamentView> c("Game.GameEvents.TournamentView");
    c.bases<Component>();
    c.parts<&TournamentView::okButtonPanel_, &TournamentView::spinner_, &TournamentView::errorMessage_,
            &TournamentView::btnRetry_, &TournamentView::scrollView_, &TournamentView::rowPrefab_,
            &TournamentView::playerRowPrefab_, &TournamentView::hoverTopPos_, &TournamentView::hoverBottomPos_>();
}

}  // namespace Game::GameEvents
