// Animations of objects that fly, land and grow, shared by all screens. They only visualize changes that are already
// stored, so they can be cancelled at any time.
//
// Tweens move a single object, whose owner plays and cancels them:
//
//     const bool forced = co_await movements.Play(Thrown(item, from, to));
//     if (!forced) co_await movements.Play(Landing(item, from, to));
//
// Flights moves copies of any object. Use `ICurrencyUIHandlersManager::Fly` (game/hud/counters.h) for copies that must
// be visible above all windows.
#pragma once
#include <memory>

#include "platform/base/animations.h"
#include "platform/base/math.h"
#include "platform/objects/object.h"

namespace DeduzUrazod {

// --- Tweens. Positions are canvas coordinates, converted once to those of the object's parent: if that is scrolled,
// the object moves with it.

Tween Gliding(Ref<Object> object, Vector2 from, Vector2 to, float seconds);  // in a straight line, at full size
// Moves in an arc, as if thrown towards the player. Height and duration increase with the distance.
Tween Thrown(Ref<Object> object, Vector2 from, Vector2 to, float maxSeconds = 0.7f);
// After Thrown(), which ends a little before `to`: squeezes the object briefly, and slides it the rest of the way.
Tween Landing(Ref<Object> object, Vector2 from, Vector2 to);
// Moves in the same arc and shrinks, as if swallowed by the target.
Tween Swallowed(Ref<Object> object, Vector2 from, Vector2 to);

// If these are cancelled, the object takes its final state.
Tween Growing(Ref<Object> object);   // from 0, with an overshoot
Tween Wobbling(Ref<Object> object);  // reaction to a touch
Tween Gulping(Ref<Object> object);   // reaction to having swallowed something

// --- Copies

// How a single object flies.
struct FlightPath {
    float seconds = 0.7f;
    Ease ease = Ease::InOutQuad;
    float rise = 0;  // height of the arc; the object then also grows from nothing. 0: a straight line
};

class Flights {
  public:
    struct Swarm {
        Ref<Object> original;
        int pieces = 1;
        Vector2 from;                  // where they burst from, in canvas coordinates, to fly one after the other
        Ref<Object> goal;              // they fly to its centre, even if it moves
        Action<int> onArrived = {};    // called for each piece, with its index from 0
        Action<bool> onComplete = {};  // called at the end, with true if cancelled
    };

    // Copies become children of the layer's object, above everything else in it. Each flight is a group of `animations`,
    // named like its id.
    Flights(Component& layer, Animations& animations) : layer_(layer), animations_(animations) {}

    // Both return an id for Cancel(). If nothing can fly, they call `onComplete` with false and return 0.
    int Fly(Swarm swarm);
    // Moves the object itself to the goal, and then destroys it.
    int Fly(Object& object, Ref<Object> goal, Action<bool> onComplete = {}, const FlightPath& path = {});
    bool Exists(int flight) const;  // until everything has landed
    void Cancel(int flight);        // ignores 0 and finished flights

  private:
    bool CanFly(const Object& object) const;
    void Send(const std::shared_ptr<Swarm>& swarm, Ref<Object> piece, int index, const AnimationGroup& group);
    Component& layer_;
    Animations& animations_;
    int last_ = 0;
};

}  // namespace DeduzUrazod
