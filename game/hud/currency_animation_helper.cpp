#include "game/hud/currency_animation_helper.h"

#include "engine/core/container.h"
#include "engine/core/tuned.h"
#include "engine/ui/windows/windows_manager.h"
#include "platform/audio/audio.h"
#include "platform/base/format.h"
#include "platform/base/log.h"
#include "platform/base/spline.h"
#include "platform/outside/outside.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"
#include "platform/ui/layout.h"

namespace Game::UI {
namespace {

using DeduzUrazod::Tuned;
Tuned spread{"reward.spread", 70, "how far the pieces of a reward burst apart"};
Tuned burstTime{"reward.burst", 0.5f, "seconds in which they do"};
Tuned stagger{"reward.stagger", 0.07f, "seconds between two that fly"};
Tuned flightSpeed{"reward.speed", 1800, "how fast they fly to their counter, units a second"};
Tuned shortestFlight{"reward.shortest", 0.3f, "seconds that the shortest flight takes"};
Tuned dip{"reward.dip", 50, "how far they swing back before they fly"};

const char* SoundOf(CurrencyType currency) {
    switch (currency) {
        case CurrencyType::Energy:
        case CurrencyType::EventEnergy: return "preload:energy";
        case CurrencyType::Diamonds: return "preload:diamonds";
        case CurrencyType::XpPoints: return "preload:collect_reward2";
        default: return "preload:coins";
    }
}

AnimationGroup GroupOf(int flight) { return fmt::format("{}", flight); }

Vector2 InCircle(float radius) {
    Random& random = TheOutside().random;
    const float angle = random.Range(0.0f, 2 * Pi), distance = radius * std::sqrt(random.Value());
    return {std::cos(angle) * distance, std::sin(angle) * distance};
}

}  // namespace

int CalcObjectsQuantity(int value, int minValue, int maxValue, int minObjects, int maxObjects) {
    if (maxValue <= minValue) return minObjects;
    const float part =
        std::clamp(static_cast<float>(value - minValue) / static_cast<float>(maxValue - minValue), 0.0f, 1.0f);
    return static_cast<int>(std::lrint(Lerp(static_cast<float>(minObjects), static_cast<float>(maxObjects), part)));
}

void CurrencyAnimationHelper::OnCreated() { DeduzUrazod::Container::Register<ICurrencyUIHandlersManager>(*this); }

// --- Counters

Ref<CurrencyCounter> CurrencyAnimationHelper::GetHandler(CurrencyType currency) {
    const Ref<CurrencyCounter> counter = FindCounter(currency);
    if (!counter) LogError(fmt::format("There is no handler for currency '{}'!", CurrencyKey(currency)));
    return counter;
}

// Not every screen shows every currency.
Ref<CurrencyCounter> CurrencyAnimationHelper::FindCounter(CurrencyType currency) {
    std::erase_if(counters_, [](const auto& counter) { return !counter; });
    const auto find = [&](auto&& fits) -> CurrencyCounter* {
        const auto found = std::find_if(counters_.rbegin(), counters_.rend(), [&](const auto& counter) {
            return counter->Currency() == currency && fits(*counter);
        });
        return found == counters_.rend() ? nullptr : found->Get();
    };
    if (CurrencyCounter* counter = find([](const auto& each) { return each.IsActive(); })) return counter;
    CurrencyCounter* resting =
        find([](const auto& each) { return each.Host().Parent() && each.Host().Parent()->IsActiveInHierarchy(); });
    if (!resting) return nullptr;
    resting->SuspendUpdate();
    resting->Host().SetActive(true);
    UpdateLayouts();  // others make room for it
    return resting;
}

void CurrencyAnimationHelper::SuspendUpdate() {
    for (const Ref<CurrencyCounter>& counter : counters_) {
        if (counter) counter->SuspendUpdate();
    }
}

void CurrencyAnimationHelper::ResumeUpdate() {
    for (const Ref<CurrencyCounter>& counter : counters_) {
        if (counter) counter->ResumeUpdate();
    }
}

bool CurrencyAnimationHelper::IsQuiet() const {
    return inTheAir_ == 0 &&
           std::ranges::all_of(counters_, [](const auto& counter) { return !counter || counter->IsQuiet(); });
}

// --- Flights

struct CurrencyAnimationHelper::Flight {
    Ref<CurrencyCounter> counter;
    int64_t gain = 0;
    std::vector<Ref<Object>> pieces;
    bool hasResumed = false;
};

Object& CurrencyAnimationHelper::MakePiece(const CurrencyCounter& counter) {
    Object& piece = Object::Copy(counter.Piece(), &Host());
    piece.SetActive(true);
    piece.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    piece.SetPivot({0.5f, 0.5f});
    piece.SetSize(counter.Piece().Size());
    return piece;
}

// Counters follow again, whatever becomes of the flight.
int CurrencyAnimationHelper::AnimateCharging(CurrencyType currency, int pieces, Vector2 from,
                                             const Completion& onComplete) {
    const Ref<CurrencyCounter> counter = pieces > 0 ? FindCounter(currency) : nullptr;
    if (!counter) {
        ResumeUpdate();
        onComplete(false);
        return 0;
    }
    const auto flight = std::make_shared<Flight>(Flight{.counter = counter, .gain = counter->Missing()});
    const int id = ++lastFlight_;
    const AnimationGroup group = GroupOf(id);
    const auto finish = [this, flight, onComplete](bool forced) {
        for (const Ref<Object>& piece : flight->pieces) {
            if (piece) Destroy(*piece);
        }
        if (!std::exchange(flight->hasResumed, true)) ResumeUpdate();
        Land();
        onComplete(forced);
    };
    Depart(*counter);
    // The first of a group reports for all.
    animations_.Register({.seconds = burstTime}, {*this, finish}, group);
    for (int i = 0; i < pieces; i++) {
        flight->pieces.emplace_back(&MakePiece(*counter));
        Burst(flight, i, from, group);
    }
    return id;
}

void CurrencyAnimationHelper::Burst(const std::shared_ptr<Flight>& flight, int piece, Vector2 from,
                                    const AnimationGroup& group) {
    const Ref<Object> object = flight->pieces[static_cast<size_t>(piece)];
    const Vector2 away = InCircle(spread);
    object->SetWorldPosition(from);
    object->SetScale(0);
    Tween bursting{.seconds = burstTime, .ease = Ease::OutBack, .target = object};
    bursting.step = [object, from, away](float t) {
        object->SetScale(t);
        object->SetWorldPosition(from + away * t);
    };
    animations_.Register(bursting, {}, group);

    const Vector2 start = from + away, goal = flight->counter->AnimationTarget().WorldPosition();
    const Vector2 points[] = {start, start, {(start.x + goal.x) / 2, start.y - dip}, goal, goal};
    const auto path = std::make_shared<Spline>(points);
    Tween flying{.seconds = std::max<float>(path->Length() / flightSpeed, shortestFlight),
                 .delay = burstTime + stagger * static_cast<float>(piece),
                 .ease = Ease::InQuad,
                 .target = object};
    flying.step = [this, object, path, flight, piece](float t) {
        object->SetWorldPosition(path->At(t));
        if (t >= 1) Arrive(*flight, piece);
    };
    animations_.Register(flying, {}, group);
}

void CurrencyAnimationHelper::Arrive(Flight& flight, int piece) {
    flight.pieces[static_cast<size_t>(piece)]->SetActive(false);
    if (flight.counter) flight.counter->Swell();
    if (std::exchange(flight.hasResumed, true)) return;
    if (flight.counter) {
        audio::Play(SoundOf(flight.counter->Currency()), 0.6f);
        ShowGain(*flight.counter, flight.gain);
    }
    ResumeUpdate();
}

// The amount, below the counter.
void CurrencyAnimationHelper::ShowGain(const CurrencyCounter& counter, int64_t gain) {
    if (gain <= 0) return;
    const Vector2 below = counter.AnimationTarget().WorldPosition() + Vector2{70, -54};
    const Ref<Group> popup =
        MakePopup(below, Format(Translated("common", "ADD_SCORE_TMPLT"), Format("{0:N0}", gain))).Get<Group>();
    Tween fading{.seconds = 0.3f, .delay = 0.8f, .target = popup, .step = [popup](float t) { popup->SetAlpha(1 - t); }};
    animations_.Register(fading, [popup](bool) {
        if (popup) Destroy(popup->Host());
    });
}

void CurrencyAnimationHelper::Depart(const CurrencyCounter& counter) {
    inTheAir_++;
    if (raisedBar_ || !DeduzUrazod::Container::Get<DeduzUrazod::IWindowsManager>()->IsModalWindowOpened()) return;
    raisedBar_ = counter.Host().GetInParents<UiTopPanel>();
    if (raisedBar_) raisedBar_->SetInFlight(true);
}

void CurrencyAnimationHelper::Land() {
    if (--inTheAir_ > 0) return;
    ResumeUpdate();
    if (raisedBar_) raisedBar_->SetInFlight(false);
    raisedBar_ = nullptr;
}

int CurrencyAnimationHelper::AnimateCharging(CurrencyType currency, Object& flying, const Completion& onComplete) {
    const Ref<CurrencyCounter> counter = FindCounter(currency);
    if (!counter) return onComplete(false), 0;
    Depart(*counter);
    return Glide(flying, &counter->AnimationTarget(), [this, currency, counter, onComplete](bool forced) {
        if (!forced) audio::Play(SoundOf(currency), 0.6f);
        if (counter) counter->ResumeUpdate();
        if (counter && !forced) counter->Swell();
        Land();
        onComplete(forced);
    });
}

int CurrencyAnimationHelper::AnimateToStack(Object& flying, const Completion& onComplete) {
    std::erase(stacks_, nullptr);
    const auto stack = std::ranges::find_if(stacks_, [](const auto& each) { return each->IsActiveInHierarchy(); });
    if (stack == stacks_.end()) return onComplete(false), 0;
    inTheAir_++;
    return Glide(flying, *stack, [this, onComplete](bool forced) {
        if (!forced) audio::Play("preload:item_arrives");
        Land();
        onComplete(forced);
    });
}

// The goal may still be on its way to its own place.
int CurrencyAnimationHelper::Glide(Object& flying, Ref<Object> goal, const Completion& onLanded) {
    flying.SetParent(&Host(), Object::Keep::PlaceInWorld);
    const Ref<Object> object = &flying;
    Tween gliding{.seconds = 0.7f, .ease = Ease::InOutQuad, .target = object};
    gliding.step = [object, goal, from = flying.WorldPosition()](float t) {
        if (!goal) return;
        object->SetWorldPosition(Lerp(from, goal->WorldPosition(), t));
        object->SetScale(Lerp(1, goal->Size().x / object->Size().x, t));
    };
    const int id = ++lastFlight_;
    const auto finish = [object, onLanded](bool forced) {
        if (object) Destroy(*object);
        onLanded(forced);
    };
    animations_.Register(gliding, {*this, finish}, GroupOf(id));
    return id;
}

void CurrencyAnimationHelper::CancelAnimation(int flight) { animations_.CancelGroup(GroupOf(flight)); }

// --- What rises from a place

Object& CurrencyAnimationHelper::MakePopup(Vector2 at, const std::string& text, const std::string& sprite) {
    Object& popup = Object::Copy(*popupPrefab_, &Host());
    popup.Find("label")->Get<Text>()->SetText(text);
    Object& icon = *popup.Find("icon");
    icon.SetActive(!sprite.empty());
    icon.Get<Image>()->SetSprite(sprite);
    popup.SetWorldPosition(at);
    return popup;
}

void CurrencyAnimationHelper::ThrowPopupInfo(Vector2 at, const std::string& text, const std::string& sprite) {
    const Ref<Object> popup = &MakePopup(at, text, sprite);
    Tween rising{.seconds = 1.2f, .ease = Ease::OutSine, .target = popup};
    rising.step = [popup, at](float t) { popup->SetWorldPosition(at + Vector2{0, 200 * t}); };
    animations_.Register(rising, [popup](bool) {
        if (popup) Destroy(*popup);
    });
    const Ref<Group> group = popup->Get<Group>();
    animations_.Register(
        {.seconds = 0.2f, .delay = 1, .target = group, .step = [group](float t) { group->SetAlpha(1 - t); }});
}

void CurrencyAnimationHelper::Describe() {
    Class<ICurrencyUIHandlersManager> all("Game.UI.ICurrencyUIHandlersManager");
    all.method("SuspendUpdate", &ICurrencyUIHandlersManager::SuspendUpdate);
    all.method("ResumeUpdate", &ICurrencyUIHandlersManager::ResumeUpdate);
    all.method("IsQuiet", &ICurrencyUIHandlersManager::IsQuiet);
    using Completion = const std::optional<ICurrencyUIHandlersManager::Completion>&;
    all.method("AnimateCharging", +[](ICurrencyUIHandlersManager& counters, CurrencyType currency, int pieces,
                                      Vector2 from, Completion onComplete) {
        return counters.AnimateCharging(currency, pieces, from, onComplete.value_or(Action<bool>()));
    });
    all.method("AnimateCharging",
               +[](ICurrencyUIHandlersManager& counters, CurrencyType currency, Object& flying, Completion onComplete) {
        return counters.AnimateCharging(currency, flying, onComplete.value_or(Action<bool>()));
    });
    all.method("ThrowPopupInfo", +[](ICurrencyUIHandlersManager& counters, Vector2 at, const std::string& text,
                                     const std::optional<std::string>& sprite) {
        counters.ThrowPopupInfo(at, text, sprite.value_or(""));
    });
    all.method("CancelAnimation", &ICurrencyUIHandlersManager::CancelAnimation);
    Class<CurrencyAnimationHelper> c("Game.UI.CurrencyAnimationHelper");
    c.bases<Component, ICurrencyUIHandlersManager>();
    c.field("popupPrefab", &CurrencyAnimationHelper::popupPrefab_).hidden();
}

}  // namespace Game::UI
