// A scene item that is shown as a sequence of pictures: plays the blocks of its playlist one after the other, and
// repeats the playlist as often as configured. Each frame has a position of its own if the sprite pack has layout data.
#pragma once
#include <cstddef>
#include <vector>

#include "engine/core/animation_entity.h"
#include "engine/resources/load_task.h"
#include "engine/scenes/animation_handler.h"
#include "engine/scenes/items/animation_block.h"
#include "engine/scenes/items/scene_item.h"

namespace DeduzUrazod {

class SceneItemAnimation final : public ColoredSceneItem,
                                 public UpdateHandler,
                                 public IAnimationEntity,
                                 public IAnimationHandlerRegistar,
                                 public ILoadingQueueBuilder {
  public:
    SceneItemType Type() const override { return SceneItemType::Animation; }
    void Play();     // from the beginning
    void Restart();  // goes to the beginning without playing
    void Stop();
    bool IsPlaying() const { return isPlaying_; }
    int CurrentFrame() const { return frame_; }  // counted over the whole playlist
    int GetTotalFramesCount(bool withGlobalLoops) const { return total_ * (withGlobalLoops ? loops_ : 1); }
    Rect AnimationRect() const;                     // bounds of all frames, in world units
    Vector2 BasePosition() const { return base_; }  // origin of the frames' positions
    void SetBasePosition(Vector2 base);
    Event<> OnAnimationEnd;

    void Pause() override { isPaused_ = true; }
    void Resume() override { isPaused_ = false; }
    void Cancel(bool callOnComplete) override;
    void Register(AnimationHandler& handler) override { RegisterWith(handler, this); }
    std::vector<ResourceLoadTask> GetResourcesForLoading() override;
    void OrderedInit() override;
    static void Describe();

  protected:
    void OnEnabled() override;
    void OnUpdate() override;
    void OnEnding() override;

  private:
    struct Entry {
        AnimationBlockSettings settings;
        size_t block;
    };
    AnimationBlock& Current() { return blocks_[entries_[entry_].block]; }
    void Reset();
    void StartBlock();
    float Advance(float seconds);
    void StartNextBlock();
    void ShowFrame();

    std::vector<AnimationBlock> blocks_;
    std::vector<AnimationBlockSettings> playlist_;
    float speed_ = 1;
    int loops_ = 1;  // 0: endless
    bool reverse_ = false, pingPong_ = false, autoStart_ = true;
    bool showStopped_ = false;  // keeps showing the last frame

    std::vector<Entry> entries_;  // entries of the playlist whose block exists
    int total_ = 0;
    Vector2 base_;
    int frame_ = 0, loop_ = 0;
    size_t entry_ = 0;
    bool isBackward_ = false, isPlaying_ = false, isPaused_ = false;
    bool wasReverse_ = false;
    bool hasChanged_ = false;
};

}  // namespace DeduzUrazod
