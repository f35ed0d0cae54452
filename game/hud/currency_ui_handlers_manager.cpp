/*
 * Sends rewards through the air to the counters on the screen and makes the numbers wait for them.
 * The caller suspends the counters before the balance changes; each flight then raises inTheAir_,
 * Track() remembers its goal, and its end leads to EndFlight(), which cleans up after the last
 * one. Where no active counter shows a currency, the flight goes to the stack. Items bound for the
 * stack are counted separately, so that ItemsOnTheWay() can tell how much to hold back. A change
 * of scene cancels flights whose goal is gone.
 */
#include "game/hud/currency_ui_handlers_manager.h"

#include "engine/core/container.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/rewards/reward.h"
#include "platform/audio/audio.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace Game::UI {
namespace {

const char* SoundOf(CurrencyType currency) {
    switch (currency) {
        case CurrencyType::Energy:
        case CurrencyType::EventEnergy: return "preload:energy";
        case CurrencyType::Diamonds: return "preload:diamonds";
        case CurrencyType::XpPoints: return "preload:collect_reward2";
        default: return "preload:coins";
    }
}

}  // namespace

int CalcObjectsQuantity(int value, int minValue, int maxValue, int minObjects, int maxObjects) {
    // An empty or reversed range gives the minimum, which also keeps the division below from
    // dividing by zero.
    if (maxValue <= minValue) return minObjects;
    const float fraction =
        std::clamp(static_cast<float>(value - minValue) / static_cast<float>(maxValue - minValue), 0.0f, 1.0f);
    // Values outside the range count as its nearer end. With a range of 0 to 100 and 2 to 12
    // objects, a value of 30 gives the fraction 0.3 and so 5 objects.
    return static_cast<int>(std::lrint(Lerp(static_cast<float>(minObjects), static_cast<float>(maxObjects), fraction)));
}

bool AnimateCurrencies(const Reward& reward, Vector2 from) {
    // The number of pieces doesn't depend on the amount, and the swarms of several currencies
    // start together.
    constexpr int pieces = 10;
    const auto currencies = reward.GetFilteredItems<RewardItemCurrency>();
    for (const auto& currency : currencies)
        Container::Get<ICurrencyUIHandlersManager>()->AnimateCharging(currency->Value.Currency, pieces, from);
    return !currencies.empty();
}

CurrencyUIHandlersManager::CurrencyUIHandlersManager() {
    Container::CallOnRegister<IScenesManager>({*this, [this](const std::shared_ptr<IScenesManager>& scenes) {
        scenes->OnSceneActivated.Add(*this, [this](const Ref<SceneBase>&) { CancelHidden(); });
    }});
}

// --- Counters

Ref<CurrencyCounter> CurrencyUIHandlersManager::GetHandler(CurrencyType currency) {
    const Ref<CurrencyCounter> counter = FindCounter(currency);
    if (!counter) LogError("There is no handler for currency '{}'!", CurrencyKey(currency));
    return counter;
}

// Returns null if the screen doesn't show this currency.
CurrencyCounter* CurrencyUIHandlersManager::FindCounter(CurrencyType currency) const {
    // Searches from the end, so of several active counters for a currency the last in the list
    // wins.
    const auto found = std::find_if(counters_.rbegin(), counters_.rend(), [&](const auto& counter) {
        return counter && counter->Currency() == currency && counter->IsActive();
    });
    return found == counters_.rend() ? nullptr : found->Get();
}

void CurrencyUIHandlersManager::SuspendUpdate(bool latestOnly) {
    isStackFrozen_ = true;
    for (const Ref<CurrencyCounter>& counter : counters_) {
        if (!counter) continue;
        const CurrencyCounter* latest = latestOnly ? FindCounter(counter->Currency()) : nullptr;
        // A null latest means that all are to be held, or that no counter of this currency is
        // active; on an inactive one, SuspendUpdate() sets no hold anyway.
        if (!latest || latest == counter.Get()) counter->SuspendUpdate();
    }
}

void CurrencyUIHandlersManager::ResumeUpdate() {
    for (const Ref<CurrencyCounter>& counter : counters_) {
        if (counter) counter->ResumeUpdate();
    }
    if (std::exchange(isStackFrozen_, false)) OnItemsArrived.Raise();
}

bool CurrencyUIHandlersManager::IsQuiet() const {
    // Landed flights alone aren't enough: a counter may still be held or counting after the last
    // one.
    return inTheAir_ == 0 &&
           std::ranges::all_of(counters_, [](const auto& counter) { return !counter || counter->IsQuiet(); });
}

// --- Flights

int CurrencyUIHandlersManager::Track(int flight, Ref<Object> goal) {
    if (flight > 0) goals_.emplace_back(flight, goal);
    return flight;
}

// The counters are unfrozen however the flight ends.
int CurrencyUIHandlersManager::AnimateCharging(CurrencyType currency, int pieces, Vector2 from,
                                               const Completion& onComplete) {
    const Ref<CurrencyCounter> counter = FindCounter(currency);
    const Ref<Object> stack = counter ? nullptr : FindStack();
    if (pieces < 1 || (!counter && !stack)) {
        // With nothing in the air, no landing would release the counters, so it happens here. The
        // callback runs before the 0 is returned.
        ResumeUpdate();
        onComplete(false);
        return 0;
    }
    if (!counter) {
        Object& piece = layer_->CreateIcon(currency);  // only to be copied
        piece.SetActive(false);
        const int flight =
            Fly({.original = &piece, .pieces = pieces, .from = from, .goal = stack, .onComplete = onComplete});
        // The pieces are copies, so the hidden pattern can go as soon as the swarm has started.
        Destroy(piece);
        return flight;
    }
    // Counted before the start, so that the matching EndFlight() can't come first.
    Depart(*counter);
    const auto arrive = [this, counter](int piece) {
        if (counter) counter->Pulse();
        // Each arrival pulses the icon, but piece 0 alone plays the sound and starts the counting,
        // without waiting for the others.
        if (piece > 0) return;
        if (counter) audio::Play(SoundOf(counter->Currency()), 0.6f);
        ResumeUpdate();
    };
    const Ref<Object> goal = &counter->AnimationTarget();
    return Track(layer_->Flights().Fly({.original = &counter->Piece(),
                                        .pieces = pieces,
                                        .from = from,
                                        .goal = goal,
                                        .onArrived = {*this, arrive},
                                        .onComplete = {*this,
                                                       [this, onComplete](bool forced) {
        // A cancelled swarm may not have delivered piece 0, so the counters are released here,
        // even if other flights are still in the air.
        if (forced) ResumeUpdate();
        Land();
        onComplete(forced);
    }}}),
                 goal);
}

void CurrencyUIHandlersManager::Depart(const CurrencyCounter& counter) {
    inTheAir_++;
    // One bar is raised at a time, and just while a modal window is open. The flight has been
    // counted in either case.
    if (raisedBar_ || !Container::Get<IWindowsManager>()->IsModalWindowOpened()) return;
    raisedBar_ = counter.Host().GetInParents<UiTopPanel>();
    if (raisedBar_) raisedBar_->SetInFlight(true);
}

void CurrencyUIHandlersManager::Land() {
    EndFlight();
    if (inTheAir_ == 0) ResumeUpdate();
}

void CurrencyUIHandlersManager::EndFlight() {
    // Goals and the raised bar are shared by all flights, so they are kept until the last one has
    // ended.
    if (--inTheAir_ > 0) return;
    goals_.clear();
    if (!raisedBar_) return;
    // Gives the player time to see their new balance before a window covers it again.
    animations_.Register({.seconds = 0.6f, .target = raisedBar_, .step = [](float) {}}, [this](bool) {
        // A flight that left during the wait keeps the bar raised; the end of the last flight
        // starts a new wait.
        if (inTheAir_ > 0) return;
        if (raisedBar_) raisedBar_->SetInFlight(false);
        raisedBar_ = nullptr;
    });
}

int CurrencyUIHandlersManager::AnimateCharging(CurrencyType currency, Object& flying, const Completion& onComplete) {
    const Ref<CurrencyCounter> counter = FindCounter(currency);
    // With 0 items, the object flies to the stack without changing what the stack holds back.
    if (!counter) return AnimateToStack(flying, 0, onComplete, {});
    Depart(*counter);
    const auto onLanded = [this, currency, counter, onComplete](bool forced) {
        if (!forced) audio::Play(SoundOf(currency), 0.6f);
        if (counter && !forced) counter->Pulse();
        // Unlike Land(), this doesn't resume the counters: a caller that has suspended them has to
        // call ResumeUpdate() itself.
        EndFlight();
        onComplete(forced);
    };
    const Ref<Object> goal = &counter->AnimationTarget();
    return Track(layer_->Flights().Fly(flying, goal, {*this, onLanded}), goal);
}

int CurrencyUIHandlersManager::Fly(Flights::Swarm swarm) {
    inTheAir_++;
    // The swarm flies without a goal if that is hidden. Track() then stores null too, so
    // CancelHidden() will cancel the flight.
    if (swarm.goal && !swarm.goal->IsActiveInHierarchy()) swarm.goal = nullptr;
    const Ref<Object> goal = swarm.goal;
    // Wraps the caller's callback, so that the flight is already counted down when the caller
    // starts another or asks IsQuiet().
    swarm.onComplete = {*this, [this, onComplete = swarm.onComplete](bool forced) {
        Land();
        onComplete(forced);
    }};
    return Track(layer_->Flights().Fly(std::move(swarm)), goal);
}

// Money flies on if the new screen has the same counter. All else would fly to where nothing is any more.
void CurrencyUIHandlersManager::CancelHidden() {
    // Iterates over a copy, because cancelling a flight can lead to EndFlight(), which clears
    // goals_.
    for (const auto& [flight, goal] : std::vector(goals_)) {
        if (goal && goal->IsActiveInHierarchy()) continue;
        const auto* counter = goal ? goal->GetInParents<CurrencyCounter>() : nullptr;
        if (!counter || !HasCounter(counter->Currency())) CancelAnimation(flight);
    }
    animations_.CancelAll();
    layer_->CancelPopups();
    if (inTheAir_ == 0) isStackFrozen_ = false;  // like the counters of a new screen
}

// --- The stack

Ref<Object> CurrencyUIHandlersManager::FindStack() {
    // Destroyed stacks leave null entries, which the search below would dereference.
    std::erase(stacks_, nullptr);
    const auto stack = std::ranges::find_if(stacks_, [](const auto& each) { return each->IsActiveInHierarchy(); });
    return stack == stacks_.end() ? nullptr : *stack;
}

// From now on, only the pictures in the air hold back what the stack shows.
int CurrencyUIHandlersManager::AnimateToStack(Object& flying, int items, const Completion& onComplete,
                                              const FlightPath& path) {
    const Ref<Object> stack = FindStack();
    if (!stack) {
        onComplete(false);
        return 0;
    }
    isStackFrozen_ = false;
    inTheAir_++;
    // The items count as on their way before the flight starts, so that the stack doesn't show
    // them too early.
    ChangeItemsOnTheWay(items);
    const auto onLanded = [this, stack, items, onComplete](bool forced) {
        // Runs for cancelled flights too, or the items would be held back for good. With 3 items,
        // the count rose by 3 at the start and falls by 3 here, which raises OnItemsArrived; with
        // 0 items there is no event.
        ChangeItemsOnTheWay(-items);
        if (!forced) audio::Play("preload:item_arrives");
        if (!forced && stack) animations_.Register(Gulping(stack));
        Land();
        onComplete(forced);
    };
    return Track(layer_->Flights().Fly(flying, stack, {*this, onLanded}, path), stack);
}

int CurrencyUIHandlersManager::ItemsOnTheWay() const {
    // While the stack is frozen, the largest number stands for "hold back everything".
    return isStackFrozen_ ? std::numeric_limits<int>::max() : itemsOnTheWay_;
}

void CurrencyUIHandlersManager::ChangeItemsOnTheWay(int by) {
    itemsOnTheWay_ += by;
    if (by < 0) OnItemsArrived.Raise();
}

std::shared_ptr<void> CurrencyUIHandlersManager::HoldItems(int items) {
    ChangeItemsOnTheWay(items);
    // A shared_ptr made with a deleter calls it even for a null pointer, so the hold ends when the
    // last copy is dropped. A caller that ignores the result releases the items at once. The Ref
    // covers a manager that is destroyed first.
    return {nullptr, [self = Ref<CurrencyUIHandlersManager>(this), items](std::nullptr_t) {
        if (self) self->ChangeItemsOnTheWay(-items);
    }};
}

// --- Scripts: they pass positions in pixels.

namespace {

Ref<Component> FindHandler(ICurrencyUIHandlersManager& counters, CurrencyType currency) {
    if (counters.HasCounter(currency)) return counters.GetHandler(currency);
    if (const auto stub = CurrencyUIHandlerStub::Instance()) return stub;
    LogError("CurrencyUIHandlersManager: Handler is not registered!");
    return counters.GetHandler(currency);
}

Flight FlyPieces(ICurrencyUIHandlersManager& counters, CurrencyType currency, int pieces, Vector2 from,
                 const OnLanded& onLanded) {
    return Launch(onLanded, [&](const ICurrencyUIHandlersManager::Completion& onComplete) {
        return counters.AnimateCharging(currency, pieces, TheScreen().ToWorld(from), onComplete);
    });
}

Flight FlyObject(ICurrencyUIHandlersManager& counters, CurrencyType currency, Object& flying,
                 const OnLanded& onLanded) {
    return Launch(onLanded, [&](const ICurrencyUIHandlersManager::Completion& onComplete) {
        return counters.AnimateCharging(currency, flying, onComplete);
    });
}

Flight FlyPicture(ICurrencyUIHandlersManager& counters, CurrencyType currency, Vector2 from, const OnLanded& onLanded) {
    Object& picture = CurrencyAnimationHelper::Instance()->CreateIcon(currency);
    picture.SetWorldPosition(TheScreen().ToWorld(from));
    const Flight flight = FlyObject(counters, currency, picture, onLanded);
    // Without a counter or a stack, nothing takes the picture over, and it would stay on the
    // layer. The script's callback has run by then, with nil as the flight.
    if (!flight) Destroy(picture);
    return flight;
}

}  // namespace

void CurrencyUIHandlersManager::Describe() {
    Class<ICurrencyUIHandlersManager> manager("Game.UI.ICurrencyUIHandlersManager");
    manager.method("SuspendUpdate", +[](ICurrencyUIHandlersManager& counters, std::optional<bool> latestOnly) {
        counters.SuspendUpdate(latestOnly.value_or(false));
    });
    manager.method("ResumeUpdate", &ICurrencyUIHandlersManager::ResumeUpdate);
    manager.method("IsQuiet", &ICurrencyUIHandlersManager::IsQuiet);
    manager.method("GetHandler", &FindHandler);
    // The three overloads differ in their arguments: a number of pieces with a position, a
    // position alone, or an existing object.
    manager.method("AnimateCharging", &FlyPieces);
    manager.method("AnimateCharging", &FlyPicture);
    manager.method("AnimateCharging", &FlyObject);
    manager.method("CancelAnimation", +[](ICurrencyUIHandlersManager& counters, Flight flight) {
        if (flight) counters.CancelAnimation(*flight);
    });
    Class<CurrencyUIHandlersManager> c("Game.UI.CurrencyUIHandlersManager");
    c.bases<ICurrencyUIHandlersManager>();
    c.constructor<>();
    c.method("TryGetHandlerPos", +[](CurrencyUIHandlersManager& counters, CurrencyType currency, Vector2& position) {
        const Ref<Component> handler = FindHandler(counters, currency);
        position = {};
        if (!handler) return false;
        const auto* counter = dynamic_cast<const CurrencyCounter*>(handler.Get());
        // A counter is represented by its icon, the stub by its own object.
        const Object& target = counter ? counter->AnimationTarget() : handler->Host();
        // Converts the centre from the target's own space to the world, and from there to the
        // pixels that scripts use.
        position = TheScreen().ToPixels(target.ToWorld(target.Rectangle().Center()));
        return true;
    });
}

}  // namespace Game::UI
