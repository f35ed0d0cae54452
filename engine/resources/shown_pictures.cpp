/*
 * Loads the pictures below an object in short steps, frame by frame, until all are ready or the
 * time is up.
 */
#include "engine/resources/shown_pictures.h"

#include "engine/resources/loading_time.h"
#include "platform/base/frame.h"
#include "platform/outside/environment.h"
#include "platform/render/sprites.h"
#include "platform/ui/image.h"

namespace DeduzUrazod {
namespace {

// Loads pictures for as long as this frame has time. Returns whether all are loaded.
bool AreLoaded(const Object& tree) {
    bool areLoaded = true;
    for (const Image* image : tree.GetAllInChildren<Image>(Search::ActiveOnly)) {
        // Arriving is assumed until a step says otherwise, so a picture that got no time in this
        // frame counts as not loaded.
        gfx::SpriteState state = gfx::SpriteState::Arriving;
        while (state == gfx::SpriteState::Arriving && LoadingTime::IsLeft()) {
            const LoadingTime taken;
            state = gfx::LoadSpriteStep(image->Sprite());
        }
        areLoaded = areLoaded && state == gfx::SpriteState::Ready;
    }
    return areLoaded;
}

}  // namespace

// The tree is held by reference and must exist until the task completes. AreLoaded() is tested
// last, so it does no work offscreen or after the timeout.
Task<> LoadShownPictures(Object& tree) {
    constexpr double timeout = 0.3;  // seconds
    const double began = ThisFrame().real;
    while (TheEnvironment().isWatched && ThisFrame().real - began < timeout && !AreLoaded(tree)) co_await NextFrame();
}

}  // namespace DeduzUrazod
