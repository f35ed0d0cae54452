/*
 * Moves objects along curves: the free functions return Tweens for single moves, and Flights
 * carries objects, or copies of them, to a goal within its layer. The free functions take points
 * in world coordinates and convert them for the object's parent when the Tween is made. A flight
 * has a number, whose text names the animation group of all its Tweens, so Exists() and Cancel()
 * need nothing else. The callback registered with the group's first Tween destroys what flew and
 * then reports to the caller.
 */
#include "engine/effects/flights.h"

#include <fmt/format.h>

#include <algorithm>

#include "platform/base/spline.h"
#include "platform/outside/environment.h"

namespace DeduzUrazod {
namespace {

constexpr float shortestThrow = 0.3f;   // seconds
constexpr float squeezeTime = 0.05f;    // seconds in which a thrown item shrinks when it lands
constexpr float spread = 70;            // distance that the pieces of a reward burst apart, in units
constexpr float burstTime = 0.5f;       // seconds
constexpr float stagger = 0.07f;        // seconds between the departures of two pieces
constexpr float flightSpeed = 1800;     // of the pieces, in units per second
constexpr float shortestFlight = 0.3f;  // seconds
constexpr float dip = 50;               // distance that the pieces swing back before the flight, in units

// Without a parent, local and world coordinates are the same.
Vector2 InParent(const Object& object, Vector2 point) {
    return object.Parent() ? object.Parent()->ToLocal(point) : point;
}

// Distance on the board: 0 next to each other, 1 across the board.
float FarnessOf(Vector2 offset) { return std::clamp(offset.Length() / 1160, 0.0f, 1.0f); }

// A curve that rises most between cells of the same row. It ends `gap` units before `to`.
Spline ArcBetween(Vector2 from, Vector2 to, float gap = 0) {
    const Vector2 offset = to - from;
    // 0 for a horizontal throw, 1 for a vertical one. A horizontal throw over 580 units has its
    // top 170 * 0.5 + 30 = 115 above the line, a vertical one has no bulge.
    const float steepness = std::atan2(std::abs(offset.y), std::abs(offset.x)) / (Pi / 2);
    const Vector2 top = (from + to) / 2 + Vector2(0, (1 - steepness) * (170 * FarnessOf(offset) + 30));
    // The lower limit of 1 avoids a division by zero if both points coincide.
    const Vector2 end = to - offset * (gap / std::max(offset.Length(), 1.0f));
    const Vector2 points[] = {from, from, top, end, end};
    return Spline(points);
}

// The distance over which a thrown item slides after it has landed.
float SlideOf(Vector2 offset) { return 10 + 20 * FarnessOf(offset); }

Vector2 InCircle(float radius) {
    Random& random = TheEnvironment().random;
    // The square root spreads the points evenly over the area; without it they would crowd around
    // the centre.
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
    const Vector2 start = InParent(*object, from), end = InParent(*object, to);
    const float far = FarnessOf(end - start);
    // With maxSeconds = 0.8, a throw across half the board takes 0.3 + 0.5 * 0.5 = 0.55 seconds. A
    // maximum below 0.3 still gives 0.3.
    Tween flight{.seconds = shortestThrow + far * std::max(maxSeconds - shortestThrow, 0.0f), .target = object};
    flight.step = [object, far, arc = ArcBetween(start, end, SlideOf(end - start))](float t) {
        // `up` runs in the first half and `down` in the second, so the scale goes from 0.25 to its
        // peak at t = 0.5, which is 1.85 for a farness of 0.5, and then to 1.
        const float up = Eased(Ease::OutCubic, std::min(t * 2, 1.0f));
        const float down = Eased(Ease::InCirc, std::max(t * 2 - 1, 0.0f));
        object->SetLocalPosition(arc.At(Eased(Ease::InSine, t)));
        object->SetScale(Lerp(Lerp(0.25f, 1.5f + 0.7f * far, up), 1, down));
    };
    return flight;
}

Tween Landing(Ref<Object> object, Vector2 from, Vector2 to) {
    // Starts where the object is now, so this must be called after Thrown() has ended, and with
    // the same points: both take the remaining distance from SlideOf().
    const Vector2 start = object->LocalPosition(), end = InParent(*object, to);
    const float slideTime = SlideOf(end - InParent(*object, from)) / 100;
    Tween landing{.seconds = squeezeTime + slideTime, .target = object};
    landing.step = [object, start, end, slideTime, seconds = landing.seconds](float t) {
        // Rises to 1 at 0.05 seconds, is back at 0 at 0.1, and is negative from then on, which
        // max() cuts off. The slide takes at least 0.1 seconds, so the object has its full size
        // again before the end.
        const float passed = t * seconds, squeezed = 1 - std::abs(passed / squeezeTime - 1);
        object->SetScale(1 - 0.1f * std::max(squeezed, 0.0f));
        object->SetLocalPosition(
            Lerp(start, end, Eased(Ease::OutSine, std::max(passed - squeezeTime, 0.0f) / slideTime)));
    };
    return landing;
}

Tween Swallowed(Ref<Object> object, Vector2 from, Vector2 to) {
    const Vector2 start = InParent(*object, from), end = InParent(*object, to);
    Tween flight{.seconds = 0.25f + 0.45f * FarnessOf(end - start), .ease = Ease::InOutSine, .target = object};
    flight.step = [object, arc = ArcBetween(start, end)](float t) {
        object->SetLocalPosition(arc.At(t));
        object->SetScale(Lerp(1, 0.4f, t));
    };
    return flight;
}

Tween Growing(Ref<Object> object) {
    // Takes effect at once, so that the object isn't seen at full size before the first step.
    object->SetScale(0);
    return {.seconds = 0.3f, .ease = Ease::OutBack, .target = object, .step = [object](float t) {
        object->SetScale(t);
    }, .settles = true};
}

Tween Wobbling(Ref<Object> object) {
    return {.seconds = 1.5f, .target = object, .step = [object](float t) {
        // Three swings that fade from 0.15 towards 0.05. The sine is 0 at both ends, so the scale
        // starts and ends at 1.
        object->SetScale(1 + 0.15f * std::sin(6 * Pi * std::pow(t, 0.9f)) / (2 * t + 1));
    }, .settles = true};
}

Tween Gulping(Ref<Object> object) {
    return {.seconds = 0.35f, .target = object, .step = [object](float t) {
        // Gives 1 at both ends and 1.15 halfway; the factor 1 - t puts the peak before the middle.
        object->SetScale(1 + 0.3f * std::sin(Pi * t) * (1 - t));
    }, .settles = true};
}

// --- Copies

// What contains the layer can't fly in it, and each copy would contain all earlier ones.
bool Flights::CanFly(const Object& object) const { return !layer_.Host().IsWithin(object); }

int Flights::Fly(Swarm given) {
    // A refused flight calls back with false before this returns. Its number 0 tells it from one
    // that has started.
    if (given.pieces < 1 || !given.goal || !CanFly(*given.original)) {
        given.onComplete(false);
        return 0;
    }
    constexpr int maxPieces = 100;  // scripts can ask for any number
    given.pieces = std::min(given.pieces, maxPieces);
    // The steps and callbacks share it, as they outlive this call.
    const auto swarm = std::make_shared<Swarm>(std::move(given));
    const int id = ++last_;
    const AnimationGroup group = fmt::format("{}", id);
    std::vector<Ref<Object>> pieces;
    for (int i = 0; i < swarm->pieces; i++) {
        Object& piece = Object::Copy(*swarm->original, &layer_.Host());
        piece.SetActive(true);
        piece.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        piece.SetPivot({0.5f, 0.5f});
        // Taken from the original, because the copy already has another parent and other anchors.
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
    // Begins where the burst ends: piece 3 leaves after 0.5 + 3 * 0.07 = 0.71 seconds. A path of
    // 900 units takes 0.5 seconds, one below 540 the minimum of 0.3.
    Tween flying{.seconds = std::max(path->Length() / flightSpeed, shortestFlight),
                 .delay = burstTime + stagger * static_cast<float>(index),
                 .ease = Ease::InQuad,
                 .target = piece};
    flying.step = [piece, path, swarm, index, goal](float t) {
        // The path is fixed, and a growing share of the goal's movement is added: if the goal has
        // moved by 100 units, 50 at t = 0.5. If the goal is gone, the piece flies to its old
        // place.
        const Vector2 moved = swarm->goal ? MiddleOf(*swarm->goal) - goal : Vector2();
        piece->SetWorldPosition(path->At(t) + moved * t);
        if (t < 1) return;
        // Only hidden here; the callback of the group destroys it.
        piece->SetActive(false);
        swarm->onArrived(index);
    };
    animations_.Register(flying, {}, group);
}

int Flights::Fly(Object& object, Ref<Object> goal, Action<bool> onComplete, const FlightPath& path) {
    if (!goal || !CanFly(object)) {
        onComplete(false);
        return 0;
    }
    // The object itself flies, not a copy, and is destroyed at the end, so the caller gives it up.
    object.SetParent(&layer_.Host(), Object::Keep::WorldPlacement);
    const Ref<Object> flying = &object;
    const Vector2 from = object.WorldPosition(), to = MiddleOf(*goal);
    // A rise counts from the start, not from halfway: from height 100 to 300, a rise of 50 puts
    // the middle at 150, and no rise puts it at 200.
    const Vector2 middle{(from.x + to.x) / 2, path.rise > 0 ? from.y + path.rise : (from.y + to.y) / 2};
    const Vector2 points[] = {from, from, middle, to, to};
    Tween gliding{.seconds = path.seconds, .target = flying};
    gliding.step = [flying, goal, to, path, curve = Spline(points)](float t) {
        // Eased here and not by the Tween, because the scale below goes by t itself.
        const float progress = Eased(path.ease, t);
        const Vector2 moved = goal ? MiddleOf(*goal) - to : Vector2();
        flying->SetWorldPosition(curve.At(progress) + moved * progress);
        flying->SetScale(path.rise > 0 ? std::min(t * 2, 1.0f) : 1);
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

// The name must be formed here and in Cancel() just as in both Fly() methods, or the group isn't
// found.
bool Flights::Exists(int flight) const { return animations_.Exists(fmt::format("{}", flight)); }

void Flights::Cancel(int flight) { animations_.CancelGroup(fmt::format("{}", flight)); }

}  // namespace DeduzUrazod
