// Plays a loaded video and, if sound is enabled, the sound file of the same name. The sound is the clock: pictures that
// are late are skipped.
//     player->SetVideoKey("story:begin");
//     player->OnComplete = Action<>(*this, &WinStory::Close);
//     player->Play();
#pragma once
#include <memory>
#include <optional>
#include <string>

#include "engine/core/animation_entity.h"
#include "engine/scenes/scene_base.h"
#include "platform/audio/audio.h"
#include "platform/base/event.h"
#include "platform/ui/graphic.h"
#include "platform/video/film.h"

namespace DeduzUrazod {

class TheoraVideoPlayerAbstract : public Graphic,
                                  public UpdateHandler,
                                  public IAnimationEntity,
                                  public IComponentInitOrder {
  public:
    const std::string& VideoKey() const { return videoKey_; }
    void SetVideoKey(std::string key);  // "group:name", for the next Play()
    void ResourceChanged();  // stops the video, and shows the first picture of the new one if `preview` is set

    bool Play();  // starts or resumes. Logs an error and returns false if it can't
    void Pause() override;
    void Resume() override;
    void Stop();  // keeps the last picture; OnComplete follows in the next frame
    void Cancel(bool callOnComplete) override;
    bool IsPlaying() const { return film_ && !isPaused_; }
    float Current() const { return static_cast<float>(time_); }
    float Progress() const;

    Event<int, float> OnFrameChanged;  // raised with each new picture: its number, and its time in seconds

    virtual Vector2 Size() const = 0;
    virtual void SetSize(Vector2 size) = 0;
    // Returns the size of the last video that was shown, also after its end.
    Vector2 GetVideoFrameSize() const { return frameSize_; }
    virtual Rect Area() const = 0;  // of the picture, in local units

    InitOrderList Order() const override { return InitOrderList::SceneCommonComponents; }
    void OrderedInit() override { Preview(); }
    static void Describe();

  protected:
    void Build(gfx::Mesh& mesh) override;
    void OnUpdate() override;
    void OnDisabled() override { Halt(); }
    Vector2 PictureSize(Vector2 available) const;  // according to the settings

  private:
    bool ShowFirst();
    void ShowPicture();
    void StartSound();
    std::shared_ptr<const audio::Clip> ReadSound() const;
    void Preview();
    void End();
    void Halt();

    std::string videoKey_;
    bool looping_ = false, preview_ = false;
    bool fitToTransform_ = false, preserveAspect_ = false;
    bool disableSound_ = true;
    video::RenderType renderType_ = video::RenderType::XRGB;

    std::unique_ptr<video::Film> film_;  // null when stopped
    std::shared_ptr<gfx::Texture> texture_;
    std::shared_ptr<const gfx::Sprite> picture_;
    Vector2 frameSize_;
    audio::Group soundGroup_ = audio::Group::Music;
    std::optional<std::shared_ptr<const audio::Clip>> clip_;  // null if the video has no sound; read when it starts
    std::unique_ptr<audio::Source> sound_ = std::make_unique<audio::Source>(soundGroup_);
    double time_ = 0;
    bool isPaused_ = false;
    bool isRunning_ = false;  // until OnComplete is called
};

// In a scene: extends to the right and upwards from the object's position.
class TheoraVideoPlayer final : public TheoraVideoPlayerAbstract {
  public:
    Vector2 Size() const override { return size_; }
    void SetSize(Vector2 size) override;
    Rect Area() const override;
    static void Describe();

  private:
    Vector2 size_;
};

// In a canvas: lies within the object's rectangle, aligned like its pivot.
class TheoraVideoPlayerUi final : public TheoraVideoPlayerAbstract {
  public:
    Vector2 Size() const override { return Host().GetPlacement().sizeDelta; }
    void SetSize(Vector2 size) override { Host().SetSizeDelta(size); }
    Rect Area() const override;
    static void Describe();
};

}  // namespace DeduzUrazod
