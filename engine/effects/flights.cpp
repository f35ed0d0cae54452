#include "engine/effects/flights.h"

#include <fmt/format.h>

#include <algorithm>

#include "platform/base/spline.h"
#include "platform/outside/environment.h"

namespace DeduzUrazod {
namespace {

constexpr float growTime = 0.3f;        // seconds in which a merged item grows to its full size
constexpr float swingTime = 0.35f;      // seconds for which an item swings after landing
constexpr float arcHeight = 170;        // of an item that is thrown across the board, in units
constexpr float shortestThrow = 0.3f;   // seconds
constexpr float spread = 70;            // distance that the pieces of a reward burst apart, in units
constexpr float burstTime = 0.5f;       // seconds
constexpr float stagger = 0.07f;        // seconds between the departures of two pieces
constexpr float flightSpeed = 1800;     // of the pieces, in units per second
constexpr float shortestFlight = 0.3f;  // seconds
constexpr float dip = 50;               // distance that the pieces swing back before the flight, in units

Vector2 InParent(const Object& object, Vector2 point) {
    return object.Parent() ? object.Parent()->ToLocal(point) : point;
}

struct Arc {
    Vector2 from, top, to;
    float far;  // distance: 0 next to each other, 1 across the board

    Arc(Vector2 start, Vector2 end) : from(start), to(end) {
        const Vector2 offset = end - start;
        far = std::clamp(offset.Length() / 1160, 0.0f, 1.0f);
        const float steepness = std::atan2(std::abs(offset.y), std::abs(offset.x)) / (Pi / 2);
        top = (start + end) / 2 + Vector2(0, (1 - steepness) * (arcHeight * far + 30));
    }
    // Position on a curve through all three points.
    Vector2 At(float t) const {
        const Vector2 pull = top * 2 - (from + to) / 2;
        return from * ((1 - t) * (1 - t)) + pull * (2 * t * (1 - t)) + to * (t * t);
    }
};

Vector2 InCircle(float radius) {
    Random& random = TheEnvironment().random;
    const float angle = random.Range(0.0f, 2 * Pi), distance = radius * std::sqrt(random.Value());
    return {std::cos(angle) * distance, std::sin(angle) * distance};
}

Vector2 MiddleOf(const Object& object) { return object.ToWorld(object.Rectangle().Center()); }

}  // namespace

// --- Tweens

Tween Gliding(Ref<Object> object, Vector2 from, Vector2 to, float seconds) {
    Tween flight{.seconds = seconds, .ease = Ease::InOutSine, .target = object};
    flight.step = [object, start = InParent(*object, from), end = InParent(*object, to)](float t) {
        object->SetLocalPosition(Lerp(start, end, t));
        object->SetScale(1);
    };
    return flight;
}

// The object grows on its way up and shrinks on its way down.
Tween Thrown(Ref<Object> object, Vector2 from, Vector2 to, float maxSeconds) {
    const Arc arc(InParent(*object, from), InParent(*object, to));
    Tween flight{.seconds = shortestThrow + arc.far * std::max(maxSeconds - shortestThrow, 0.0f), .target = object};
    flight.step = [object, arc](float t) {
        const float up = Eased(Ease::OutCubic, std::min(t * 2, 1.0f));
        const float down = Eased(Ease::InCirc, std::max(t * 2 - 1, 0.0f));
        object->SetLocalPosition(arc.At(Eased(Ease::InSine, t)));
        object->SetScale(Lerp(Lerp(0.25f, 1.5f + 0.7f * arc.far, up), 1, down));
    };
    return flight;
}

Tween Swallowed(Ref<Object> object, Vector2 from, Vector2 to) {
    const Arc arc(InParent(*object, from), InParent(*object, to));
    Tween flight{.seconds = 0.25f + 0.45f * arc.far, .ease = Ease::InOutSine, .target = object};
    flight.step = [object, arc](float t) {
        object->SetLocalPosition(arc.At(t));
        object->SetScale(Lerp(1, 0.4f, t));
    };
    return flight;
}

Tween Landing(Ref<Object> object, float strength) {
    constexpr float foot = 38;  // distance of the lower edge from the centre
    Tween swinging{.seconds = swingTime, .target = object, .settles = true};
    swinging.step = [object, strength](float t) {
        const float swing = strength * std::cos(3 * Pi * t) * (1 - t) * (1 - t);
        const float height = 1 - 0.2f * swing;
        object->SetScale({1 + 0.16f * swing, height});
        object->SetAnchoredPosition({0, foot * (height - 1)});
    };
    return swinging;
}

Tween Growing(Ref<Object> object) {
    object->SetScale(0);
    return {.seconds = growTime, .ease = Ease::OutBack, .target = object, .step = [object](float t) {
        object->SetScale(t);
    }, .settles = true};
}

Tween Wobbling(Ref<Object> object) {
    return {.seconds = 1.5f, .target = object, .step = [object](float t) {
        object->SetScale(1 + 0.15f * std::sin(6 * Pi * std::pow(t, 0.9f)) / (2 * t + 1));
    }, .settles = true};
}

Tween Gulping(Ref<Object> object) {
    return {.seconds = 0.35f, .target = object, .step = [object](float t) {
        object->SetScale(1 + 0.3f * std::sin(Pi * t) * (1 - t));
    }, .settles = true};
}

// --- Copies

int Flights::Fly(Swarm given) {
    if (given.pieces < 1 || !given.goal) {
        given.onComplete(false);
        return 0;
    }
    constexpr int maxPieces = 100;  // scripts can ask for any number
    given.pieces = std::min(given.pieces, maxPieces);
    const auto swarm = std::make_shared<Swarm>(std::move(given));
    const int id = ++last_;
    const AnimationGroup group = fmt::format("{}", id);
    std::vector<Ref<Object>> pieces;
    for (int i = 0; i < swarm->pieces; i++) {
        Object& piece = Object::Copy(*swarm->original, &layer_.Host());
        piece.SetActive(true);
        piece.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        piece.SetPivot({0.5f, 0.5f});
        piece.SetSize(swarm->original->Size());
        pieces.emplace_back(&piece);
    }
    // A group only calls the completion callback of its first tween, which is this one, so it cleans up for all.
    animations_.Register({.seconds = burstTime},
                         {layer_,
                          [swarm, pieces](bool forced) {
        for (const Ref<Object>& piece : pieces) {
            if (piece) Destroy(*piece);
        }
        swarm->onComplete(forced);
    }},
                         group);
    for (int i = 0; i < swarm->pieces; i++) {
        // A flight that begins while another one is being cancelled has ended already.
        if (pieces[static_cast<size_t>(i)]) Send(swarm, pieces[static_cast<size_t>(i)], i, group);
    }
    return id;
}

void Flights::Send(const std::shared_ptr<Swarm>& swarm, Ref<Object> piece, int index, const AnimationGroup& group) {
    const Vector2 from = swarm->from, away = InCircle(spread);
    piece->SetWorldPosition(from);
    piece->SetScale(0);
    Tween bursting{.seconds = burstTime, .ease = Ease::OutBack, .target = piece};
    bursting.step = [piece, from, away](float t) {
        piece->SetScale(t);
        piece->SetWorldPosition(from + away * t);
    };
    animations_.Register(bursting, {}, group);

    const Vector2 start = from + away, goal = MiddleOf(*swarm->goal);
    const Vector2 points[] = {start, start, {(start.x + goal.x) / 2, start.y - dip}, goal, goal};
    const auto path = std::make_shared<Spline>(points);
    Tween flying{.seconds = std::max(path->Length() / flightSpeed, shortestFlight),
                 .delay = burstTime + stagger * static_cast<float>(index),
                 .ease = Ease::InQuad,
                 .target = piece};
    flying.step = [piece, path, swarm, index, goal](float t) {
        const Vector2 moved = swarm->goal ? MiddleOf(*swarm->goal) - goal : Vector2();
        piece->SetWorldPosition(path->At(t) + moved * t);
        if (t < 1) return;
        piece->SetActive(false);
        swarm->onArrived(index);
    };
    animations_.Register(flying, {}, group);
}

int Flights::Fly(Object& object, Ref<Object> goal, Action<bool> onComplete) {
    if (!goal) {
        onComplete(false);
        return 0;
    }
    object.SetParent(&layer_.Host(), Object::Keep::WorldPlacement);
    const Ref<Object> flying = &object;
    Tween gliding{.seconds = 0.7f, .ease = Ease::InOutQuad, .target = flying};
    const float scale = object.Size().x > 0 ? goal->Size().x / object.Size().x : 1;
    gliding.step = [flying, goal, from = object.WorldPosition(), to = MiddleOf(*goal), scale](float t) mutable {
        if (goal) to = MiddleOf(*goal);
        flying->SetWorldPosition(Lerp(from, to, t));
        flying->SetScale(Lerp(1, scale, t));
    };
    const int id = ++last_;
    animations_.Register(gliding,
                         {layer_,
                          [flying, onComplete](bool forced) {
        if (flying) Destroy(*flying);
        onComplete(forced);
    }},
                         fmt::format("{}", id));
    return id;
}

bool Flights::Exists(int flight) const { return animations_.Exists(fmt::format("{}", flight)); }

void Flights::Cancel(int flight) { animations_.CancelGroup(fmt::format("{}", flight)); }

}  // namespace DeduzUrazod
