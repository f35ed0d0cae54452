// A named sequence of pictures, and the settings with which a frame animation plays it.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "platform/base/math.h"

namespace DeduzUrazod {

struct AnimationBlockSettings {
    std::string block;
    int fps = 10;   // at least 1
    int loops = 1;  // 0: endless
    bool reverse = false;
    bool pingPong = false;  // reverses the direction after each loop
};

class AnimationBlock {
  public:
    struct Frame {
        std::string sprite;  // "group:name"
        Vector2 offset;
    };
    const std::string& Name() const { return name_; }
    const std::string& ResourceKey() const { return group_; }

    // Looks up the positions of the frames, if their sprite pack has layout data. Frames without such data are skipped.
    void Load();
    const std::vector<Frame>& Frames() const { return frames_; }
    const Frame* Current() const { return frames_.empty() ? nullptr : &frames_[frame_]; }
    bool HasOffsets() const { return hasOffsets_; }

    // Does nothing if the block has no frames.
    void Play(const AnimationBlockSettings& settings, float globalSpeed, bool hasGlobalReverse);
    float UpdateFrame(float seconds);  // advances by at most one frame, returns the time left
    bool IsPlaying() const { return isPlaying_; }
    void ToggleReverse() { isBackward_ = !isBackward_; }
    int GetLogicalFramesCount(const AnimationBlockSettings& settings) const;  // -1: endless
    int CurrentLogicalFrame() const;
    static void Describe();

  private:
    int Count() const { return static_cast<int>(frames_.size()); }
    void BeginLoop();
    void EndLoop();

    std::string name_, group_;
    std::vector<std::string> names_;  // of the frames
    std::vector<Frame> frames_;
    bool hasOffsets_ = false;

    AnimationBlockSettings settings_;
    float speed_ = 1, delay_ = 0, time_ = 0;
    bool isReversed_ = false, isPlaying_ = false, isBackward_ = false;
    int frame_ = 0, loop_ = 0;
};

}  // namespace DeduzUrazod
