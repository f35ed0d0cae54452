#include "engine/scenes/items/frame_animation.h"

#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

void SceneItemAnimation::OrderedInit() {
    ColoredSceneItem::OrderedInit();
    frames_.clear();
    endless_ = -1;
    for (const AnimationBlockSettings& settings : playlist_) {
        const auto block = std::ranges::find(blocks_, settings.block, &AnimationBlock::name);
        if (block == blocks_.end())
            LogError(fmt::format("Can't find block by name \"{}\"", settings.block), this);
        else if (endless_ < 0)
            Add(*block, settings);
    }
    if (frames_.empty()) LogWarning(fmt::format("[{}] Block sequence not found.", Name()), this);
}

// An animation that is played for ever stands there once, or there and back.
void SceneItemAnimation::Add(const AnimationBlock& block, const AnimationBlockSettings& settings) {
    const bool isEndless = settings.loops == 0 && !block.frames.empty();
    const int runs = isEndless ? 1 + settings.pingPong : std::max(settings.loops, 1);
    if (isEndless) endless_ = static_cast<int>(frames_.size());
    for (int run = 0; run < runs; ++run) {
        const bool isBackward = settings.reverse != (settings.pingPong && run % 2 == 1);
        for (size_t i = 0; i < block.frames.size(); ++i) {
            const std::string& frame = block.frames[isBackward ? block.frames.size() - 1 - i : i];
            frames_.push_back({block.group + ":" + frame, 1 / static_cast<float>(std::max(settings.fps, 1))});
        }
    }
}

void SceneItemAnimation::OnEnabled() {
    ColoredSceneItem::OnEnabled();
    if (autoStart_) Play();
}

void SceneItemAnimation::Play() {
    isPaused_ = false;
    isPlaying_ = !frames_.empty();
    isBackward_ = reverse_;
    at_ = isBackward_ ? static_cast<int>(frames_.size()) - 1 : 0;
    loop_ = 0;
    time_ = 0;
    ShowFrame();
}

void SceneItemAnimation::Stop() {
    if (!std::exchange(isPlaying_, false)) return;
    if (auto* image = Host().Get<Image>(); image && !showStopped_) image->SetSprite("");
    OnAnimationEnd.Raise();
}

void SceneItemAnimation::Cancel(bool callOnComplete) {
    const bool wasPlaying = isPlaying_;
    Stop();
    if (callOnComplete && wasPlaying && loops_ > 0) OnComplete();
}

void SceneItemAnimation::OnUpdate() {
    if (!isPlaying_ || isPaused_) return;
    time_ += ThisFrame().gameStep * speed_;
    const int before = at_;
    while (isPlaying_ && time_ >= frames_[at_].seconds) {
        time_ -= frames_[at_].seconds;
        Advance();
    }
    if (isPlaying_ && at_ != before) ShowFrame();
}

void SceneItemAnimation::Advance() {
    const int last = static_cast<int>(frames_.size()) - 1;
    const int next = at_ + (isBackward_ ? -1 : 1);
    if (next >= 0 && next <= last) {
        at_ = next;
    } else if (endless_ >= 0 && !isBackward_) {
        at_ = endless_;
    } else if (loops_ > 0 && ++loop_ >= loops_) {
        ShowFrame();
        Stop();
        OnComplete();
    } else {
        if (pingPong_) isBackward_ = !isBackward_;
        at_ = isBackward_ ? last : 0;
    }
}

void SceneItemAnimation::ShowFrame() {
    auto* image = Host().Get<Image>();
    if (image && !frames_.empty()) image->SetSprite(frames_[at_].sprite);
}

void SceneItemAnimation::Describe() {
    Class<AnimationBlock> block("DeduzUrazod.Scene.SceneItems.Animation.AnimationBlock");
    block.field("name", &AnimationBlock::name);
    block.field("group", &AnimationBlock::group);
    block.field("frames", &AnimationBlock::frames);
    Class<AnimationBlockSettings> settings("DeduzUrazod.Scene.SceneItems.Animation.AnimationBlockSettings");
    settings.field("Name", &AnimationBlockSettings::block);
    settings.field("Fps", &AnimationBlockSettings::fps);
    settings.field("Loops", &AnimationBlockSettings::loops);
    settings.field("Reverse", &AnimationBlockSettings::reverse);
    settings.field("PingPong", &AnimationBlockSettings::pingPong);

    Class<SceneItemAnimation> c("DeduzUrazod.Scene.SceneItems.SceneItemAnimation");
    c.bases<ColoredSceneItem, IAnimationEntity>();
    c.method("Play", &SceneItemAnimation::Play);
    c.method("Stop", &SceneItemAnimation::Stop);
    c.property("IsPlaying", &SceneItemAnimation::IsPlaying);
    c.property("CurrentFrame", &SceneItemAnimation::CurrentFrame);
    c.property("OnAnimationEndHandler", &SceneItemAnimation::OnAnimationEnd);
    c.parts("blocks", &SceneItemAnimation::blocks_, "playlist", &SceneItemAnimation::playlist_);
    c.field("Speed", &SceneItemAnimation::speed_);
    c.field("Loops", &SceneItemAnimation::loops_);
    c.field("Reverse", &SceneItemAnimation::reverse_);
    c.field("PingPong", &SceneItemAnimation::pingPong_);
    c.field("AutoStart", &SceneItemAnimation::autoStart_);
    c.field("ShowStoped", &SceneItemAnimation::showStopped_);
}

}  // namespace DeduzUrazod
