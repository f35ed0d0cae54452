// A thing in a scene that is shown as a sequence of pictures: blocks of frames, played one after the other as its playlist
// says, and the whole again and again if it shall be.
#pragma once
#include "engine/core/animation_entity.h"
#include "engine/scenes/animation_handler.h"
#include "engine/scenes/items/scene_item.h"

namespace DeduzUrazod {

struct AnimationBlock {
    std::string name;
    std::string group;  // of the pictures
    std::vector<std::string> frames;
};
struct AnimationBlockSettings {
    std::string block;
    int fps = 10;   // at least 1
    int loops = 1;  // 0: for ever
    bool reverse = false;
    bool pingPong = false;  // every second time backwards
};

class SceneItemAnimation final : public ColoredSceneItem,
                                 public UpdateHandler,
                                 public IAnimationEntity,
                                 public IAnimationHandlerRegistar {
  public:
    SceneItemType Type() const override { return SceneItemType::Animation; }
    void Play();  // from its beginning
    void Stop();
    bool IsPlaying() const { return isPlaying_; }
    int CurrentFrame() const { return at_; }  // counted over the whole playlist
    Event<> OnAnimationEnd;

    void Pause() override { isPaused_ = true; }
    void Resume() override { isPaused_ = false; }
    void Cancel(bool callOnComplete) override;
    void Register(AnimationHandler& handler) override { RegisterWith(handler, this); }
    void OrderedInit() override;
    static void Describe();

  protected:
    void OnEnabled() override;
    void OnUpdate() override;

  private:
    struct Frame {
        std::string sprite;
        float seconds;
    };
    void Add(const AnimationBlock& block, const AnimationBlockSettings& settings);
    void Advance();
    void ShowFrame();

    std::vector<AnimationBlock> blocks_;
    std::vector<AnimationBlockSettings> playlist_;
    float speed_ = 1;
    int loops_ = 1;  // 0: for ever
    bool reverse_ = false, pingPong_ = false, autoStart_ = true;
    bool showStopped_ = false;  // its last frame stays

    std::vector<Frame> frames_;  // of one time through the playlist
    int endless_ = -1;           // from this frame on it never ends
    int at_ = 0, loop_ = 0;
    float time_ = 0;  // of the present frame
    bool isBackward_ = false, isPlaying_ = false, isPaused_ = false;
};

}  // namespace DeduzUrazod
