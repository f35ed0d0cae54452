/*
 * Runs the board on screen: it draws the outcome of a roll that the event has already paid for,
 * decided and stored. OnInit() traces the tiles into walking order and keeps their contents in a
 * parallel list, so one index serves both the event's rules and the display. Roll() is the main
 * path: it obtains the throw, animates the die, moves the figure tile by tile through Step() and
 * ends in Land(), which shows points, prize or bonus. Leaving the screen breaks this chain at the
 * next check, and OnActivate() rebuilds everything from the event's stored state.
 */
#include "game/events/board_game/board_game_screen.h"

#include "engine/core/app_global.h"
#include "engine/core/container.h"
#include "engine/scenes/particles_group.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/economy/player_game.h"
#include "game/hud/counters.h"
#include "game/hud/player_name.h"
#include "game/hud/rewards_panel.h"
#include "game/hud/top_panel.h"
#include "game/settings/tools.h"
#include "platform/audio/audio.h"
#include "platform/base/cleanup.h"
#include "platform/outside/environment.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

namespace {

constexpr const char* offerWindow = "WinBoardGameOffer";
constexpr const char* pointsIcon = "common:boardgame_score_icon";

// Picks one of several variants of a sound. Their names end in a number counted from 1, such as
// boardgame_ms:roll1.
void PlayAnyOf(const char* sound, int count) {
    audio::Play(fmt::format("boardgame_ms:{}{}", sound, TheEnvironment().random.Range(1, count + 1)));
}

std::shared_ptr<UI::ICurrencyUIHandlersManager> Counters() { return Container::Get<UI::ICurrencyUIHandlersManager>(); }

Vector2 MiddleOfObject(const Object& object) {
    const Rect rectangle = object.Rectangle();
    return object.ToWorld({rectangle.x + rectangle.width / 2, rectangle.y + rectangle.height / 2});
}

}  // namespace

// --- Lifecycle

std::string BoardGameMainScreen::GetLuaScriptPath() const {
    return fmt::format("game_events/{}/{}.lua", event_->Name(), SceneName());
}

void BoardGameMainScreen::OnInit() {
    // The event must be set before the base class initializes the scene, because
    // GetLuaScriptPath() dereferences it.
    event_ = Container::Get<IGameEventsManager>()->GetEvent<GameEventBoardGameInfo>();
    if (!event_) throw std::runtime_error("BoardGameMainScreen: there is no such event");
    LocationScene::OnInit();
    tiles_ = TraceRing(fieldRoot_->Host(), fieldRoot_->Columns());
    for (BoardGameTile* tile : tiles_) {
        tile->Initialize(*event_);
        // Index i here and in tiles_ means the same field. Roll() passes this list to the event,
        // and Land() uses the index that comes back to find the tile.
        ring_.push_back(tile->Field());
    }
    btnRoll_->OnClick.Add(*this, [this] { Roll().RunDetached(); });
    btnOffer_->OnClick.Add(*this, &BoardGameMainScreen::AskForTickets);
    event_->OnTicketsChanged.Add(*this, &BoardGameMainScreen::OnTickets);
    event_->OnTableChanged.Add(*this, [this] { ShowTable(false); });
    const auto player = Container::Get<IPlayerGame>();
    leaderboardHandler_->Setup(*scoreItem_, *scoreItemPlayer_, player->DefaultName());
    player->OnNameChanged.Add(*this, [this](const std::string& name) { leaderboardHandler_->SetPlayerName(name); });
}

void BoardGameMainScreen::OnActivate() {
    LocationScene::OnActivate();
    // On a ring of 24 tiles, for example, a stored index of 25 becomes 1.
    tileIndex_ = event_->Run().FieldIndex() % static_cast<int>(tiles_.size());  // an update may have shortened the ring
    PlaceToken();
    TurnToken();
    SetBoosted(event_->Run().boost);
    UpdateTickets();
    UpdateRollCost();
    leaderboardHandler_->SetPlayerName(Container::Get<IPlayerGame>()->Name());
    ShowTable(false);
    // Once the offer is bought, nothing is left to advertise. Otherwise the first visit only marks
    // the event as viewed, and the offer appears by itself from the next visit on.
    if (event_->Run().offerPurchased) return;
    if (event_->IsNew())
        event_->MarkAsViewed();
    else
        OpenOffer(false);
}

void BoardGameMainScreen::OnDeactivate() {
    LocationScene::OnDeactivate();
    // Forces the current step to end, so Step() reports that the player has left and Roll()
    // finishes without calling Land().
    walk_.CancelAll();
    event_->OnCloseEvent.Raise(*event_);
}

void BoardGameMainScreen::AfterFadeOut() {
    LocationScene::AfterFadeOut();
    AskForPlayerName(*this).RunDetached();  // the leaderboard shows the name
}

// --- Display

void BoardGameMainScreen::UpdateTickets() {
    Container::Get<UI::ITopPanel>()->UI()->SetTickets(event_->Tickets());
    btnOffer_->Host().SetActive(!event_->Run().offerPurchased);
}

// While this screen is open, new tickets have been bought: they fly to the ticket counter.
void BoardGameMainScreen::OnTickets() {
    // Nothing is lost by returning here, since OnActivate() reads the ticket count again.
    if (!Active()) return;
    constexpr int pieces = 8;
    const Ref<Object> icon = ticketsText_->Host().Parent()->Find("icon");
    Counters()->Fly({.original = icon,
                     .pieces = pieces,
                     .from = MiddleOfObject(fieldRoot_->Host()),
                     .goal = icon,
                     .onArrived = {*this, [this](int piece) {
        // Called with the index of a piece. Only piece 0 updates the counter, so the sound plays
        // once for the whole flight.
        if (piece > 0) return;
        audio::Play("preload:tickets");
        UpdateTickets();
    }}});
}

// Land() calls this after the walk, so a free roll that was just won or used changes the button
// only once the figure has arrived.
void BoardGameMainScreen::UpdateRollCost() {
    const bool isFree = event_->Run().freeroll;
    btnRoll_->SetText(Translated("boardgame_ms", isFree ? "FREE_ROLL" : "ROLL"));
    btnRoll_->SetValue(isFree ? 0 : event_->RollPrice());
}

void BoardGameMainScreen::SetBoosted(bool isBoosted) {
    // Clearing this flag also stops a ShowDouble() that is still going around the board.
    isBoosted_ = isBoosted;
    for (BoardGameTile* tile : tiles_) tile->SetBoosted(isBoosted);
}

// Leaves the table as it is once the run is over.
void BoardGameMainScreen::ShowTable(bool isMoving) {
    if (event_->State() == EventState::Started) leaderboardHandler_->Show(event_->Table(), isMoving);
}

int BoardGameMainScreen::NextTile() const { return (tileIndex_ + 1) % static_cast<int>(tiles_.size()); }

Vector2 BoardGameMainScreen::MiddleOf(int field) const { return MiddleOfObject(tiles_[field]->Host()); }

void BoardGameMainScreen::PlaceToken() { tokenRt_->SetWorldPosition(MiddleOf(tileIndex_)); }

// Turns the figure towards the next field.
void BoardGameMainScreen::TurnToken() {
    // A tie between the two axes counts as vertical. One sprite serves both sideways directions:
    // for a direction of (-80, 10), token_3 is chosen and mirrored.
    const Vector2 direction = MiddleOf(NextTile()) - MiddleOf(tileIndex_);
    const bool isSideways = std::abs(direction.x) > std::abs(direction.y);
    tokenImage_->SetSprite(isSideways        ? "boardgame_ms:token_3"
                           : direction.y > 0 ? "boardgame_ms:token_12"
                                             : "boardgame_ms:token_6");
    tokenImage_->Host().Get<UI::FlipImage>()->SetFlipType(isSideways && direction.x < 0 ? UI::FlipTypeEnum::Horizontal
                                                                                        : UI::FlipTypeEnum::None);
}

// --- Tickets

void BoardGameMainScreen::OpenOffer(bool immediately) {
    // The immediate way answers a tap in AskForTickets(). OnActivate() takes the other one, which
    // pushes the window at most once and names this scene.
    const auto windows = Container::Get<IWindowsManager>();
    if (immediately)
        windows->OpenQueuedWindow(offerWindow, {event_.get()});
    else
        windows->PushWindowOnce(offerWindow, {event_.get()}, {SceneName()});
}

// Reached from the offer button and from a roll that the player can't pay for. The offer can be
// bought once per run, so afterwards only a message is left to show.
void BoardGameMainScreen::AskForTickets() {
    if (event_->State() != EventState::Started) return;  // the result window is about to open
    if (event_->Run().offerPurchased)
        Open("Win1BtnDlg", {Translated("boardgame_ms", "NO_TICKETS")});
    else
        OpenOffer(true);
}

// --- A roll

Task<> BoardGameMainScreen::Roll() {
    if (hasAnimations_ || event_->State() != EventState::Started) co_return;  // the run is over: the screen closes soon
    const auto counters = Counters();
    // Must come before the event's roll, which grants the reward at once. Otherwise the counters
    // would show the new amount while the die is still falling.
    counters->SuspendUpdate();
    // Runs on each way out of this coroutine, including a roll without enough tickets and a player
    // who leaves midway, so the counters can't stay suspended. It is declared first and therefore
    // runs last, after Land() may have started a flight.
    const Cleanup landed([counters] {
        if (!counters->IsFlying()) counters->ResumeUpdate();  // a reward that flies does so when its first piece lands
    });
    // From here on the roll is paid and stored, and the rest only displays it.
    const auto thrown = event_->Roll(ring_);
    if (!thrown) co_return AskForTickets();
    hasAnimations_ = true;
    // Also resets the flag if the coroutine ends early. In the normal course it is run by hand
    // below, before the landing is shown.
    Cleanup arrived([this] { hasAnimations_ = false; });
    const ControlsOff disabledControls;  // until the figure has arrived
    UpdateTickets();
    PlayAnyOf("roll", 4);
    TurnMill("roll");
    co_await dice_->Roll(thrown->value);
    TurnMill("idle");
    bool isLeft = !Active();  // on the player's return, the screen shows the stored state
    for (int i = 0; i < thrown->value && !isLeft; i++) {
        isLeft = co_await Step();
    }
    arrived.Run();
    if (!isLeft) Land(*thrown);
}

// Changes the speed of the windmill. The new clip continues at the same angle of the sails.
void BoardGameMainScreen::TurnMill(const char* clip) {
    // Carries over the fraction of the clip instead of its time: at 1 of 4 units the fraction is
    // 0.25, so a clip of 2 units starts at 0.5. The position has to be read before Play() replaces
    // the clip, and the lower bound avoids a division by zero.
    const float turned = mill_->Time() / std::max(mill_->Length(mill_->Playing()), 1.0f);
    mill_->Play(clip, true, turned * mill_->Length(clip));
}

// Moves to the next field. Returns whether the player has left the screen meanwhile.
Task<bool> BoardGameMainScreen::Step() {
    const Vector2 from = MiddleOf(tileIndex_);
    // Advances before the movement starts, so that TurnToken() below already looks from the
    // reached tile towards the one after it.
    tileIndex_ = NextTile();
    const Vector2 to = MiddleOf(tileIndex_);
    Tween step{.seconds = 0.3f, .target = tokenRt_, .settles = true};
    step.step = [token = tokenRt_, from, to](float t) {
        token->SetWorldPosition(Lerp(from, to, Eased(Ease::InOutSine, t)));
        // The figure grows towards the middle of the step and shrinks again: the inner term is 0
        // at t = 0, 1 at t = 0.5 and 0 at t = 1, which gives scales of 1, 1.15 and 1.
        token->SetScale(1 + 0.15f * Eased(Ease::InOutCubic, 1 - std::abs(2 * t - 1)));
    };
    PlayAnyOf("move", 8);  // with the landing at its end
    const bool isForced = co_await walk_.Play(step);
    // The player has left, so the figure isn't turned and no particles appear.
    if (isForced) co_return true;
    TurnToken();
    Particles().PlayParticle("boardgame_step", to);
    co_return false;
}

void BoardGameMainScreen::Land(const BoardThrow& thrown) {
    UpdateRollCost();
    const Vector2 position = MiddleOf(thrown.to);
    if (thrown.bonus != BonusType::Undefined) {
        audio::Play("boardgame_ms:bonus");
        Particles().PlayParticle(thrown.bonus == BonusType::FreeRoll ? "boardgame_free" : "boardgame_double", position);
        // Not awaited: the marks go around the board while the player can already roll again.
        if (thrown.bonus == BonusType::RewardBoost) ShowDouble().RunDetached();
    }
    if (thrown.points > 0) ShowPoints(thrown.points);
    // One of the two branches has to take care of the counters that Roll() suspended. ShowReward()
    // either resumes them or leaves that to the flight.
    if (thrown.reward)
        ShowReward(thrown);
    else
        Counters()->ResumeUpdate();
    // After points, the table waits for the carrots, and ShowPoints() updates it.
    if (thrown.points == 0) ShowTable(true);
    // Only points and prizes use up the boost. On a pure bonus field this is skipped, since it
    // would mark all tiles at once and spoil the sequence of ShowDouble().
    if (thrown.points > 0 || thrown.reward) SetBoosted(event_->Run().boost);
}

// Marks the fields as doubled, one after the other around the board.
Task<> BoardGameMainScreen::ShowDouble() {
    constexpr float delay = 0.02f;
    // The start is remembered because the next roll may move the figure while the marks are still
    // spreading.
    const int count = static_cast<int>(tiles_.size()), from = tileIndex_;
    isBoosted_ = true;
    // Starts at 1 to leave out the figure's own field: from tile 5 of 24, it visits 6 to 23 and
    // then 0 to 4. It stops when the player leaves or a prize has used the boost.
    for (int i = 1; i < count && Active() && isBoosted_; i++) {
        ShowDoubleOn((from + i) % count);
        co_await Seconds(delay);
    }
}

void BoardGameMainScreen::ShowDoubleOn(int field) {
    BoardGameTile& tile = *tiles_[field];
    // Bonus and empty fields have nothing that could count double.
    if (tile.Field().points == 0 && !tile.Field().reward) return;
    tile.SetBoosted(true);
    Particles().PlayParticle("boardgame_double", MiddleOf(field));
}

// Lets carrots fly to the player's card, then updates the table. The scores are those of the landing, since the next
// roll may be stored before the carrots arrive.
void BoardGameMainScreen::ShowPoints(int points) {
    constexpr int carrots = 5;
    const Vector2 position = MiddleOf(tileIndex_);
    audio::Play("preload:collect_reward");
    Particles().PlayParticle("boardgame_points", position);
    Counters()->ThrowPopupInfo(position, Tools::GainToString(points), pointsIcon);
    const Action<bool> arrived(*this, [this, table = event_->Table()](bool) {
        // Checked again on arrival, since the run may have ended or the player may have left
        // during the flight.
        if (Active() && event_->State() == EventState::Started) leaderboardHandler_->Show(table, true);
    });
    flights_.Fly({.original = carrot_,
                  .pieces = carrots,
                  .from = position,
                  .goal = leaderboardHandler_->OwnCard(),
                  .onComplete = arrived});
}

void BoardGameMainScreen::ShowReward(const BoardThrow& thrown) {
    const RewardLook look = thrown.reward->GetItem()->Look();
    const Vector2 position = MiddleOf(thrown.to);
    audio::Play("boardgame_ms:bonus");
    Particles().PlayParticle("boardgame_prize", position);
    if (Counters()->HasCounter(look.currency)) {
        Counters()->AnimateCharging(look.currency, UI::CalcObjectsQuantity(look.count, 1, 10), position);
        // The counters stay suspended here until the first piece lands.
        return;
    }
    // No counter is the goal of this reward, so there is no landing to wait for.
    Counters()->ResumeUpdate();
    // Rewards without a counter on this screen are announced as text, and their picture flies to the stack where they
    // wait.
    Counters()->ThrowPopupInfo(position, look.count > 0 ? Tools::GainToString(look.count) : look.text, look.sprite);
    auto* tile = dynamic_cast<TileReward*>(tiles_[thrown.to]);
    if (!tile) return;
    // A copy flies, so the tile keeps its own picture.
    Object& flying = Object::Copy(tile->RewardIcon(), &tile->Host());
    // On 0 no flight has taken the copy, and it would otherwise remain on the tile.
    if (Counters()->AnimateToStack(flying) == 0) Destroy(flying);
}

void BoardGameMainScreen::Describe() {
    Class<BoardGameMainScreen> c("Game.GameEvents.BoardGameMainScreen");
    c.bases<LocationScene>();
    using Self = BoardGameMainScreen;
    c.parts<&Self::fieldRoot_, &Self::tokenRt_, &Self::tokenImage_, &Self::btnRoll_, &Self::btnOffer_,
            &Self::ticketsText_, &Self::leaderboardHandler_, &Self::scoreItem_, &Self::scoreItemPlayer_, &Self::dice_,
            &Self::mill_, &Self::carrot_>();
    c.property("HasAnimations", &Self::HasAnimations);
    c.property("TilesBoost", +[](Self& screen) { return screen.isBoosted_; }, +[](Self& screen, bool isBoosted) {
        // OnInit() sets the event, so an object that never went through it has none.
        if (!screen.event_) throw std::logic_error("This screen isn't open");  // a copy that a script has made
        // A script changes both the stored boost and the marks on the tiles, while the getter
        // reads only what the tiles show.
        screen.event_->SetBoost(isBoosted);
        screen.SetBoosted(isBoosted);
    });
    // The script is loaded before the tiles are known.
    c.method("GetNextStepIndex", +[](const Self& screen) { return screen.tiles_.empty() ? 0 : screen.NextTile(); });
    c.method("OpenOfferWin", &Self::OpenOffer);
}

}  // namespace Game::GameEvents
