// How things fly, land and grow, alike on all screens. What they stand for has changed and is stored already; a movement
// only shows it, and can be cut short at any moment.
//
// One object is moved by tweens, which its owner plays and ends as it likes:
//
//     const bool forced = co_await movements.Play(Thrown(item, from, to));
//     if (!forced) movements.Register(Landing(item));
//
// Copies of any template fly by Flights. Those that shall be seen above all windows are sent by
// `ICurrencyUIHandlersManager::Fly` (game/hud/counters.h).
#pragma once
#include "platform/base/animations.h"
#include "platform/base/math.h"
#include "platform/objects/object.h"

namespace DeduzUrazod {

// --- Tweens. Places are those of the screen, and count from the object's parent from then on: where that is scrolled,
// what flies stays over the same ground.

// In a straight line, while its scale becomes 1.
Tween Gliding(Ref<Object> object, Vector2 from, Vector2 to, float seconds, float scale = 1);
// Up, over and down, as if it came towards the player. The farther, the higher and the longer.
Tween Thrown(Ref<Object> object, Vector2 from, Vector2 to, float longest = 0.7f);
// In the same arc into something that takes it.
Tween Swallowed(Ref<Object> object, Vector2 from, Vector2 to, float scale = 1);

// These settle: cut short, the object stands as it does at the end.
Tween Landing(Ref<Object> object, float strength = 1);  // it gives way and swings; its foot stays on the ground
Tween Growing(Ref<Object> object);                      // from nothing, a little too large
Tween Wobbling(Ref<Object> object);                     // somebody has touched it
Tween Gulping(Ref<Object> object);                      // it has taken something in

// --- Copies

class Flights {
  public:
    struct Swarm {
        Ref<Object> original;
        int pieces = 1;
        Vector2 from;                  // they burst out of this place of the screen and fly one after the other
        Ref<Object> goal;              // to its middle, also when it moves
        Action<int> onArrived = {};    // each of them, counted from 0
        Action<bool> onComplete = {};  // all have arrived, or were cut short
    };

    // Copies lie in the layer's object, over all that is there.
    explicit Flights(Component& layer) : layer_(layer), animations_(layer) {}

    // Both give a number for Cancel. Without pieces or a goal nothing flies: the number is 0, and `onComplete` was called
    // with false.
    int Fly(Swarm swarm);
    // This object leaves its parent, glides there while it becomes as wide as the goal, and goes.
    int Fly(Object& object, Ref<Object> goal, Action<bool> onComplete = {});
    void Cancel(int flight);  // 0 and those that have ended are ignored
    void CancelAll() { animations_.CancelAll(); }
    bool IsAny() const { return animations_.IsAny(); }

  private:
    void Send(const std::shared_ptr<Swarm>& swarm, Ref<Object> piece, int place, const AnimationGroup& group);
    Component& layer_;
    Animations animations_;
    int last_ = 0;
};

}  // namespace DeduzUrazod
