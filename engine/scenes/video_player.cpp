/*
 * Opens a film by its key, shows its pictures in a texture and drives them with a clock that
 * follows the sound while it plays. Play() opens the film and starts the sound, then OnUpdate()
 * moves time_ on, uploads new pictures and ends or repeats the film. Three members hold the state:
 * film_ is null when stopped, isPaused_ freezes the picture, and isRunning_ says that an ending
 * still has to be handled. A previewed film is open and paused but not running. sound_ is replaced
 * but never null, so it is used without checks.
 */
#include "engine/scenes/video_player.h"

#include "engine/effects/shader_effects.h"
#include "engine/resources/res_paths_provider.h"
#include "engine/resources/resource_helper.h"
#include "engine/resources/videos/video_resource.h"
#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/objects/redraw.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

void TheoraVideoPlayerAbstract::SetVideoKey(std::string key) {
    // std::exchange returns the old key, so this compares old with new. Setting the same key again
    // keeps the sound that was already read. A film that is open plays on, and the new key counts
    // at the next ShowFirst(), which includes the next round of a loop.
    if (std::exchange(videoKey_, std::move(key)) != videoKey_) clip_.reset();
}

void TheoraVideoPlayerAbstract::ResourceChanged() {
    // The key may be the same while the files behind it differ, so the sound must be read again.
    clip_.reset();
    Halt();
    Preview();
}

float TheoraVideoPlayerAbstract::Progress() const {
    // At 3 of 12 seconds this is 0.25. The clamp is needed because the clock can run past the
    // film's length.
    return film_ ? std::clamp(static_cast<float>(time_ / film_->Seconds()), 0.0f, 1.0f) : 0;
}

// --- Playing

bool TheoraVideoPlayerAbstract::Play() {
    if (IsPlaying()) return true;
    if (film_) {
        isPaused_ = false;
        sound_->Unpause();
        // A paused film just goes on from here. A preview isn't running yet, so it falls through
        // and gets its sound and first OnFrameChanged without being opened again.
        if (isRunning_) return true;
    } else if (!ShowFirst()) {
        return false;
    }
    isRunning_ = true;
    StartSound();
    OnFrameChanged.Raise(film_->Frame(), Current());
    return true;
}

bool TheoraVideoPlayerAbstract::ShowFirst() {
    const auto resource = ResManagerProvider::Get(ResourceType::Video)->GetResource<VideoResource>(videoKey_);
    if (!resource) return false;
    auto film = video::Film::Open(resource->RawData(), renderType_);
    if (!film) {
        LogError(this, "TheoraVideoPlayer: Can't play video. {}", film.error());
        return false;
    }
    // Members change only from here on, so a key that can't be opened leaves the previous state as
    // it was.
    film_ = std::move(*film);
    time_ = 0;
    isPaused_ = false;
    const Vector2 pixels(static_cast<float>(film_->Width()), static_cast<float>(film_->Height()));
    // From pixels to units: 1280 pixels at a Ppu of 100 are 12.8 units.
    frameSize_ = pixels * (1 / resource->Ppu());
    // A film with the same pixel size reuses the texture, so a loop doesn't allocate one per
    // round.
    if (!texture_ || texture_->Width() != film_->Width() || texture_->Height() != film_->Height()) {
        texture_ = gfx::TheDevice().MakeTexture(film_->Width(), film_->Height(), gfx::TextureUse::Plain);
        picture_ =
            std::make_shared<gfx::Sprite>(gfx::Sprite{.texture = texture_, .area = {0, 0, 1, 1}, .size = frameSize_});
    }
    ShowPicture();
    Changed();
    return true;
}

void TheoraVideoPlayerAbstract::ShowPicture() {
    texture_->Upload(0, 0, 0, film_->Picture());
    Redraw();
}

void TheoraVideoPlayerAbstract::StartSound() {
    // A new source takes up the current soundGroup_. It is made even if the sound is disabled;
    // without a clip it doesn't play, and OnUpdate() then counts time by itself.
    sound_ = std::make_unique<audio::Source>(soundGroup_);
    if (disableSound_) return;
    // An empty optional means "not read yet", a null pointer inside it "read, but there is none".
    // So a missing file is searched for and logged once per key and not in each round of a loop.
    if (!clip_) clip_ = ReadSound();
    sound_->SetClip(*clip_);
    sound_->Play();
}

// Without a sound file, the video plays silently.
std::shared_ptr<const audio::Clip> TheoraVideoPlayerAbstract::ReadSound() const {
    const CompositeKey key(videoKey_);
    const std::string folder = ResPathsProvider::GetResourcePath(ResourceType::Video, key.GroupName());
    // For "story:begin" this is begin.ogg in the folder of the group. No separator is added
    // between the two.
    const auto file = ResourceHelper::ReadAsset(folder + key.ResourceName() + ".ogg");
    if (!file) {
        LogError(this, "TheoraVideoPlayerAbstract: Audio source is not found by key {}", key.FullKey());
        return nullptr;
    }
    auto clip = audio::ReadClip(key.FullKey(), *file);
    if (!clip) {
        LogError(this, clip.error());
        return nullptr;
    }
    return *std::move(clip);
}

void TheoraVideoPlayerAbstract::Preview() {
    if (!preview_ || !ShowFirst()) return;
    // Paused without isRunning_ marks a preview: OnUpdate() and Resume() leave it alone until
    // Play() is called.
    isPaused_ = true;
}

void TheoraVideoPlayerAbstract::OnUpdate() {
    if (!isRunning_ || isPaused_) return;
    // Running without a film means that Stop() was called since the last update, so the ending is
    // handled now.
    if (!film_) return End();
    const double next = time_ + ThisFrame().gameStep;
    // The clock doesn't go back: at 2.00 a sound time of 1.98 keeps 2.00, and 2.05 moves it on. If
    // the sound is shorter than the film or absent, the frame's step takes over.
    time_ = sound_->IsPlaying() ? std::max(time_, sound_->GetTime()) : next;
    if (film_->Advance(time_)) {
        ShowPicture();
        OnFrameChanged.Raise(film_->Frame(), Current());
    }
    // A listener of OnFrameChanged may have stopped the film, so film_ is checked again.
    if (film_ && film_->HasEnded(time_)) End();
}

void TheoraVideoPlayerAbstract::End() {
    // Must be read before Halt() clears film_. After Stop() there is no film, so even a looping
    // one isn't repeated.
    const bool isAgain = film_ && looping_;
    Halt();
    // Comes after Halt(), so a handler can call Play() without its new state being cleared. If the
    // next round can't start, OnComplete is still called.
    if (!isAgain || !Play()) OnComplete();
}

// Ends at once and without OnComplete: with isRunning_ cleared, OnUpdate() has nothing left to
// finish.
void TheoraVideoPlayerAbstract::Halt() {
    Stop();
    isRunning_ = false;
}

void TheoraVideoPlayerAbstract::Pause() {
    if (!IsPlaying()) return;
    isPaused_ = true;
    sound_->Pause();
}

// Closing a window resumes all animations of a scene. Films that aren't running must not begin then.
void TheoraVideoPlayerAbstract::Resume() {
    if (IsActive() && isRunning_) Play();
}

void TheoraVideoPlayerAbstract::Stop() {
    // isRunning_ stays set on purpose for OnUpdate(), which then calls End(). texture_ and
    // picture_ are kept, so Build() still draws the last picture.
    sound_->Stop();
    film_ = nullptr;
    isPaused_ = false;
}

void TheoraVideoPlayerAbstract::Cancel(bool callOnComplete) {
    if (!IsActive()) return;
    // Read before Halt() drops the film. Paused and looping films are cancelled without
    // OnComplete.
    const bool wasPlaying = IsPlaying();
    Halt();
    if (callOnComplete && wasPlaying && !looping_) OnComplete();
}

// --- Size and position

Vector2 TheoraVideoPlayerAbstract::PictureSize(Vector2 available) const {
    if (!fitToTransform_) return frameSize_;
    const float width = std::trunc(available.x), height = std::trunc(available.y);
    // The aspect ratio is unknown until the first picture is shown.
    if (!preserveAspect_ || frameSize_.x <= 0 || width <= 0 || height <= 0) return {width, height};
    // With an aspect of 2, a space of 900 x 300 is too wide and gives 600 x 300, while 500 x 300
    // is too narrow and gives 500 x 250.
    const float aspect = frameSize_.x / frameSize_.y;
    return width / height > aspect ? Vector2(std::trunc(height * aspect), height)
                                   : Vector2(width, std::trunc(width / aspect));
}

void TheoraVideoPlayerAbstract::Build(gfx::Mesh& mesh) {
    if (picture_) mesh.AddRect(picture_, Area(), picture_->area, gfx::Premultiplied(GetColor()));
}

void TheoraVideoPlayer::SetSize(Vector2 size) {
    size_ = size;
    Changed();
}

Rect TheoraVideoPlayer::Area() const {
    const Vector2 size = PictureSize(size_);
    return {0, 0, size.x, size.y};
}

Rect TheoraVideoPlayerUi::Area() const {
    const Rect all = Host().Rectangle();
    const Vector2 size = PictureSize({all.width, all.height}), pivot = Host().GetPlacement().pivot;
    // A pivot below 0.5 aligns to the start, above it to the end, and exactly 0.5 centres: 75
    // units of room shift the picture by 37. Room is negative if the picture is larger than the
    // rectangle, which then overflows on both sides when centred.
    const auto begin = [](float from, float room, float side) {
        return side < 0.5f ? from : side > 0.5f ? from + room : from + std::trunc(room / 2);
    };
    return {begin(all.x, all.width - size.x, pivot.x), begin(all.y, all.height - size.y, pivot.y), size.x, size.y};
}

// --- Scripts and templates

void TheoraVideoPlayerAbstract::Describe() {
    Enumeration<video::RenderType> type("DeduzUrazod.Video.RenderType");
    type.value("XRGB", video::RenderType::XRGB);
    type.value("HRGB", video::RenderType::HRGB);
    type.value("VRGB", video::RenderType::VRGB);

    using Player = TheoraVideoPlayerAbstract;
    Class<Player> c("DeduzUrazod.Video.TheoraVideoPlayerAbstract");
    // Pause, Resume, Cancel and OnComplete reach scripts through IAnimationEntity, which
    // DescribeTweens() registers.
    c.bases<Graphic, IAnimationEntity>();
    c.property("VideoKey", &Player::VideoKey, &Player::SetVideoKey);
    c.property("IsPlaying", &Player::IsPlaying);
    c.property("Current", &Player::Current);
    c.property("Progress", &Player::Progress);
    // Both are virtual, so these pointers reach the version of the derived class.
    c.property("Size", &Player::Size, &Player::SetSize);
    c.property("OnFrameChanged", &Player::OnFrameChanged);
    c.property("Effects", +[](const Player& player) -> ShaderEffects* { return &EffectsOf<ShaderEffects>(player); });
    c.property("HasEffectsInstance",
               +[](const Player& player) { return player.Host().Get<ShaderEffects>() != nullptr; });
    c.method("GetVideoFrameSize", &Player::GetVideoFrameSize);
    c.field("OutputAudioMixerGroup", &Player::soundGroup_);  // used when the video starts
    c.method("ResourceChanged", &Player::ResourceChanged);
    c.method("Play", &Player::Play);
    c.method("Stop", &Player::Stop);
    c.parts<&Player::videoKey_, &Player::looping_, &Player::preview_, &Player::fitToTransform_,
            &Player::preserveAspect_, &Player::disableSound_, &Player::renderType_>();
}

void TheoraVideoPlayer::Describe() {
    Class<TheoraVideoPlayer> c("DeduzUrazod.Video.TheoraVideoPlayer");
    c.bases<TheoraVideoPlayerAbstract>();
    c.parts<&TheoraVideoPlayer::size_>();
}

void TheoraVideoPlayerUi::Describe() {
    // Has no parts of its own, because its size is kept in the placement of its host.
    Class<TheoraVideoPlayerUi>("DeduzUrazod.Video.TheoraVideoPlayerUi").bases<TheoraVideoPlayerAbstract>();
}

}  // namespace DeduzUrazod
