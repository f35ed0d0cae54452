/*
 * Plays blocks in the order of a playlist and puts the current frame on the Image of the same
 * object. OrderedInit turns the playlist into entries, Reset goes to the first or last of them,
 * and StartBlock passes an entry's settings to its block. On each update, Advance feeds the
 * elapsed time to the current block until it is used up, while StartNextBlock moves on between
 * entries and loops. `frame_` is kept in step with this as a position in the whole playlist.
 */
#include "engine/scenes/items/frame_animation.h"

#include "engine/resources/graph_resource.h"
#include "engine/scenes/items/layout_position.h"
#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

void SceneItemAnimation::OrderedInit() {
    ColoredSceneItem::OrderedInit();
    // Frame offsets are added to this position, since showing a frame may move the item itself.
    base_ = Position();
    entries_.clear();
    total_ = 0;
    // Must come before the playlist is read, because the frame counts depend on the loaded frames.
    for (AnimationBlock& block : blocks_) block.Load();
    for (const AnimationBlockSettings& settings : playlist_) {
        const auto block = std::ranges::find(blocks_, settings.block, &AnimationBlock::Name);
        if (block == blocks_.end()) {
            LogError(this, "Can't find block by name \"{}\"", settings.block);
            continue;
        }
        // Several entries may share one block. It holds a single playing state, which StartBlock
        // sets up anew for each entry.
        entries_.push_back({settings, static_cast<size_t>(block - blocks_.begin())});
        total_ += block->GetLogicalFramesCount(settings);
    }
    Reset();
    if (showStopped_) ShowFrame();
}

std::vector<ResourceLoadTask> SceneItemAnimation::GetResourcesForLoading() {
    std::vector<ResourceLoadTask> tasks;
    for (const AnimationBlock& block : blocks_) tasks.emplace_back(ResourceType::Anim, block.ResourceKey(), this);
    return tasks;
}

void SceneItemAnimation::OnEnding() {
    for (const ResourceLoadTask& task : GetResourcesForLoading()) task.UnloadResource(LogLevel::Mute);
    ColoredSceneItem::OnEnding();
}

// --- Playing

void SceneItemAnimation::OnEnabled() {
    ColoredSceneItem::OnEnabled();
    if (autoStart_) Play();
}

void SceneItemAnimation::Reset() {
    isBackward_ = wasReverse_ = reverse_;
    // Backward playing starts at the far end: two blocks with 4 and 6 frames in one loop each give
    // entry 1 and frame 9.
    entry_ = isBackward_ && !entries_.empty() ? entries_.size() - 1 : 0;
    frame_ = isBackward_ ? total_ - 1 : 0;
    loop_ = 0;
    isPaused_ = isPlaying_ = false;
    if (entries_.empty()) return LogWarning(this, "[{}] Block sequence not found.", Name());
    StartBlock();
}

void SceneItemAnimation::StartBlock() { Current().Play(entries_[entry_].settings, speed_, isBackward_); }

void SceneItemAnimation::Play() {
    Reset();
    // Set after Reset, which clears it.
    isPlaying_ = true;
    ShowFrame();
}

void SceneItemAnimation::Restart() {
    Reset();
    if (showStopped_) ShowFrame();
}

void SceneItemAnimation::Stop() {
    // Stopping twice raises the event once.
    if (!std::exchange(isPlaying_, false)) return;
    OnAnimationEnd.Raise();
    // A handler of the event may have started the animation again. Its picture must then stay.
    if (showStopped_ || isPlaying_) return;
    if (auto* image = Host().Get<Image>()) image->SetSprite("");
    SetPosition(base_);
}

void SceneItemAnimation::Cancel(bool callOnComplete) {
    Stop();
    // An endless animation has no completion to report.
    if (callOnComplete && loops_ > 0) OnComplete();
}

// If all blocks lack frames, a pass through the playlist takes no time. The loop then stops until the next frame.
void SceneItemAnimation::OnUpdate() {
    float left = ThisFrame().gameStep;
    if (!isPlaying_ || isPaused_ || left <= 0) return;
    if (entries_.empty()) return Stop();
    // Picks up a direction changed while playing. The current block turns around where it is, and
    // the playlist follows.
    if (std::exchange(wasReverse_, reverse_) != reverse_) {
        Current().ToggleReverse();
        isBackward_ = reverse_;
    }
    hasChanged_ = false;
    // `idle` counts successive steps that used no time. With three entries the loop gives up after
    // four such steps, while any step that uses time resets the count.
    for (size_t idle = 0; left > 0 && isPlaying_ && idle <= entries_.size();) {
        const float before = left;
        left = Advance(left);
        idle = left < before ? 0 : idle + 1;
    }
    // A long update can pass several frames, of which just the last is shown: 0.25 seconds at 10
    // fps pass two frames but set one picture.
    if (isPlaying_ && hasChanged_) ShowFrame();
}

float SceneItemAnimation::Advance(float seconds) {
    AnimationBlock& block = Current();
    // The logical number includes the block's loops, so a block with one frame and three loops
    // still counts three frames.
    const int before = block.CurrentLogicalFrame();
    const float left = block.UpdateFrame(seconds);
    if (block.CurrentLogicalFrame() != before) {
        frame_ += isBackward_ ? -1 : 1;
        hasChanged_ = true;
    }
    // When a block ends, its logical number doesn't change. The step of `frame_` into the next
    // block is therefore made in StartNextBlock.
    if (!block.IsPlaying()) StartNextBlock();
    return left;
}

// Continues with the next block, or with the next loop of the playlist.
void SceneItemAnimation::StartNextBlock() {
    const bool isLast = isBackward_ ? entry_ == 0 : entry_ + 1 == entries_.size();
    if (!isLast) {
        entry_ += isBackward_ ? -1 : 1;
        frame_ += isBackward_ ? -1 : 1;
        hasChanged_ = true;
    } else if (loops_ >= 1 && loop_ + 1 >= loops_) {
        // OnUpdate shows nothing once playing has stopped, so a last frame that is to remain must
        // be shown here.
        if (hasChanged_ && showStopped_) ShowFrame();
        Stop();
        return OnComplete();
    } else {
        ++loop_;
        // In ping-pong the next loop starts with the frame just shown, so `frame_` stays as it is:
        // of 10 frames, 9 remains 9. Otherwise it jumps back to 0, or to 9 when playing backward.
        if (pingPong_)
            isBackward_ = !isBackward_;
        else
            frame_ = isBackward_ ? total_ - 1 : 0;
        // Chosen after the turn, so three entries in ping-pong play as 0, 1, 2, 2, 1, 0.
        entry_ = isBackward_ ? entries_.size() - 1 : 0;
        hasChanged_ = true;
    }
    StartBlock();
}

// --- Displayed frame

void SceneItemAnimation::ShowFrame() {
    auto* image = Host().Get<Image>();
    const AnimationBlock::Frame* frame = entries_.empty() ? nullptr : Current().Current();
    if (!image || !frame) return;
    image->SetSprite(frame->sprite);
    // Frames can differ in size, so the size is taken anew from each picture.
    image->SetNativeSize();
    // Offsets are in unscaled units: 40 at a scale of 0.5 moves the item by 20.
    if (Current().HasOffsets()) SetPosition(base_ + frame->offset * Scale());
}

void SceneItemAnimation::SetBasePosition(Vector2 base) {
    // Keeps the offset of the current frame: if the base moves from 100 to 150, an item at 110
    // goes to 160.
    const Vector2 offset = base - std::exchange(base_, base);
    SetPosition(Position() + offset);
}

Rect SceneItemAnimation::AnimationRect() const {
    BoundingBox box;
    box.Add({});  // the base position
    // Covers all blocks, even those that the playlist doesn't use. An offset is the middle of its
    // picture, so a width of 100 at offset 30 spans -20 to 80. A picture that isn't found counts
    // as a point.
    for (const AnimationBlock& block : blocks_) {
        for (const AnimationBlock::Frame& frame : block.Frames()) {
            const auto picture = gfx::FindSprite(frame.sprite);
            const Vector2 half = picture ? picture->size / 2 : Vector2();
            box.Add(frame.offset - half);
            box.Add(frame.offset + half);
        }
    }
    const Vector2 corner = base_ + box.low * Scale(), size = (box.high - box.low) * Scale();
    return {corner.x, corner.y, size.x, size.y};
}

void SceneItemAnimation::Describe() {
    AnimationBlock::Describe();
    Class<SceneItemAnimation> c("DeduzUrazod.Scene.SceneItems.SceneItemAnimation");
    c.bases<ColoredSceneItem, IAnimationEntity, IAnimationHandlerRegistar>();
    c.method("Play", &SceneItemAnimation::Play);
    c.method("Restart", &SceneItemAnimation::Restart);
    c.method("Stop", &SceneItemAnimation::Stop);
    c.method("IsPlaying", &SceneItemAnimation::IsPlaying);
    c.property("CurrentFrame", &SceneItemAnimation::CurrentFrame);
    c.method("GetTotalFramesCount", &SceneItemAnimation::GetTotalFramesCount);
    c.property("AnimationRect", &SceneItemAnimation::AnimationRect);
    c.property("BasePosition", &SceneItemAnimation::BasePosition, &SceneItemAnimation::SetBasePosition);
    c.property("Pause", +[](SceneItemAnimation& item) { return item.isPaused_; },
               +[](SceneItemAnimation& item, bool isPaused) { item.isPaused_ = isPaused; });
    c.method("GetResourcesForLoading", &LoadingTasksOf<SceneItemAnimation>);
    c.property("LoadedSprite", +[](const SceneItemAnimation& item) {
        const auto* image = item.Host().Get<Image>();
        return image ? LoadedSprite::Of(image->Sprite(), image->Picture(), ResourceType::Anim) : nullptr;
    });
    c.property("Effects", +[](const SceneItemAnimation& item) { return &EffectsOf<ShaderEffects>(item); });
    c.property("OnAnimationEndHandler", &SceneItemAnimation::OnAnimationEnd);
    c.parts<&SceneItemAnimation::blocks_, &SceneItemAnimation::playlist_>();
    c.field("Speed", &SceneItemAnimation::speed_);
    c.field("Loops", &SceneItemAnimation::loops_);
    c.field("Reverse", &SceneItemAnimation::reverse_);
    c.field("PingPong", &SceneItemAnimation::pingPong_);
    c.field("AutoStart", &SceneItemAnimation::autoStart_);
    c.field("ShowStoped", &SceneItemAnimation::showStopped_);
}

}  // namespace DeduzUrazod
