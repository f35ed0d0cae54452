/*
 * Steps through the frames of one block, forward or backward. Load fills the frames, Play sets
 * direction and loop, and UpdateFrame then moves by at most one frame per call and hands back the
 * time it didn't use. Callers therefore repeat the call until no time is left or the block stops
 * playing.
 */
#include "engine/scenes/items/animation_block.h"

#include "engine/scenes/items/layout_position.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

void AnimationBlock::Load() {
    frames_.clear();
    if (names_.empty()) return LogError("Can't get names of frames");
    const PictureLayout& layout = LayoutOf(group_);
    // Without any layout data all frames are kept, with a zero offset.
    hasOffsets_ = !layout.empty();
    for (const std::string& name : names_) {
        const auto it = layout.find(name);
        if (hasOffsets_ && it == layout.end())
            LogError("Can't find {} layout data", name);
        else
            frames_.push_back({group_ + ":" + name, hasOffsets_ ? it->second : Vector2()});
    }
}

int AnimationBlock::GetLogicalFramesCount(const AnimationBlockSettings& settings) const {
    return settings.loops < 1 ? -1 : Count() * settings.loops;
}

// Counts in playing direction and across loops: with 5 frames, frame 3 played backward in loop 1
// is 1 + 5 = 6.
int AnimationBlock::CurrentLogicalFrame() const {
    return (isBackward_ ? Count() - 1 - frame_ : frame_) + Count() * loop_;
}

// If the whole playlist is reversed, begins with the last loop.
void AnimationBlock::Play(const AnimationBlockSettings& settings, float globalSpeed, bool hasGlobalReverse) {
    settings_ = settings;
    speed_ = globalSpeed;
    isReversed_ = hasGlobalReverse;
    delay_ = 1 / static_cast<float>(std::max(settings.fps, 1));
    isPlaying_ = !frames_.empty();
    if (!isPlaying_) return;
    loop_ = isReversed_ ? settings.loops - 1 : 0;
    isBackward_ = settings.reverse ^ ((loop_ & 1) != 0) ^ isReversed_;
    BeginLoop();
}

// Forward, the time rises from 0 to the delay; backward, it falls from the delay to 0. Turning
// around within a frame thus plays back just the part already shown.
void AnimationBlock::BeginLoop() {
    frame_ = isBackward_ ? Count() - 1 : 0;
    time_ = isBackward_ ? delay_ : 0;
}

float AnimationBlock::UpdateFrame(float seconds) {
    if (!isPlaying_) return seconds;
    time_ += (isBackward_ ? -speed_ : speed_) * seconds;
    const float over = isBackward_ ? -time_ : time_ - delay_;
    if (over < 0) return 0;
    const int next = frame_ + (isBackward_ ? -1 : 1);
    if (next >= 0 && next < Count()) {
        frame_ = next;
        time_ = isBackward_ ? delay_ : 0;
    } else {
        EndLoop();
    }
    // Converts back from the block's time to seconds. At 10 fps and speed 2, 0.08 seconds advance
    // a new frame by 0.16, which is 0.06 too much, so 0.03 seconds are left.
    return over / speed_;
}

void AnimationBlock::EndLoop() {
    if (settings_.loops != 0) {
        isPlaying_ = isReversed_ ? loop_ >= 1 : loop_ + 1 < settings_.loops;
        // Returns before BeginLoop, so the last frame shown stays the current one.
        if (!isPlaying_) return;
        loop_ += isReversed_ ? -1 : 1;
    }
    // The next loop begins with the frame that ended this one: 0 to 4, then 4 to 0.
    if (settings_.pingPong) isBackward_ = !isBackward_;
    BeginLoop();
}

void AnimationBlock::Describe() {
    Class<AnimationBlock> block("DeduzUrazod.Scene.SceneItems.Animation.AnimationBlock");
    block.property("Name", &AnimationBlock::Name);
    block.property("ResourceKey", &AnimationBlock::ResourceKey);
    block.parts<&AnimationBlock::name_, &AnimationBlock::group_>();
    block.parts("frames", &AnimationBlock::names_);

    Class<AnimationBlockSettings> settings("DeduzUrazod.Scene.SceneItems.Animation.AnimationBlockSettings");
    settings.field("Name", &AnimationBlockSettings::block);
    settings.field("Fps", &AnimationBlockSettings::fps);
    settings.field("Loops", &AnimationBlockSettings::loops);
    settings.field("Reverse", &AnimationBlockSettings::reverse);
    settings.field("PingPong", &AnimationBlockSettings::pingPong);
}

}  // namespace DeduzUrazod
