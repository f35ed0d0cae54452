/*
 * Plays clips of key frames on the objects below the skeleton. The first Play or ResetPose looks
 * up the parts once and keeps their template state. Follow then points each part to its tracks in
 * the clip, and Show computes the pose from the template state and time_ rather than from the
 * previous pose, so errors don't add up. Each update moves time_ on through Advance, which shows
 * the pose and, at the end of an unlooped clip, stops and raises Ended.
 */
#include "platform/effects/skeleton.h"

#include "platform/base/frame.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"

namespace pond {

const SkeletonClip* Skeleton::Find(std::string_view name) const {
    auto found = std::ranges::find(clips_, name, &SkeletonClip::name);
    return found == clips_.end() ? nullptr : &*found;
}

float Skeleton::Length(std::string_view name) const {
    const SkeletonClip* clip = Find(name);
    return clip ? clip->seconds : 0;
}

const std::string& Skeleton::Playing() const {
    static const std::string none;
    return playing_ ? playing_->name : none;
}

bool Skeleton::Play(std::string_view name) {
    const SkeletonClip* clip = Find(name);
    return clip && Play(name, clip->loop);
}

// Shows the first pose at once, without waiting for an update. A clip that it interrupts doesn't
// raise Ended.
bool Skeleton::Play(std::string_view name, bool loop, float time) {
    const SkeletonClip* clip = Find(name);
    if (!clip) return false;
    playing_ = clip;
    loop_ = loop;
    time_ = std::clamp(time, 0.0f, clip->seconds);
    Follow(clip);
    return true;
}

void Skeleton::Stop() {
    playing_ = nullptr;
    time_ = 0;
}

void Skeleton::ResetPose() {
    Stop();
    Follow(nullptr);
}

// OnDisabled stops the clip, so enabling the object again starts the first one anew.
void Skeleton::OnEnabled() {
    if (!playing_ && !clips_.empty()) Play(clips_.front().name);
}

void Skeleton::OnUpdate() { Advance(ThisFrame().gameStep * timeScale_); }

void Skeleton::Advance(float seconds) {
    if (!playing_ || seconds == 0) return;
    time_ += seconds;
    const bool hasEnded = !loop_ && time_ >= playing_->seconds;
    // Keeps the overshoot: a loop of 2 s at 1.9 s goes on at 0.2 s after a step of 0.3 s. A loop
    // of length 0 is left out, since fmod by 0 gives NaN.
    if (loop_ && playing_->seconds > 0) time_ = std::fmod(time_, playing_->seconds);
    Show();
    if (!hasEnded) return;
    // Stops before raising the event, so that a handler can play the next clip without having it
    // stopped here.
    Stop();
    Ended.Raise();
}

// Must run before the first pose is shown, since it records the objects' current state as that of
// the template.
void Skeleton::FindParts() {
    hasParts_ = true;
    for (const SkeletonClip& clip : clips_) {
        for (const auto& [path, tracks] : clip.parts) {
            auto part = std::ranges::find(parts_, path, &Part::path);
            if (part == parts_.end()) {
                Object* object = Host().Find(path);
                if (!object) continue;
                part = parts_.insert(part, {.path = path, .object = object, .placement = object->GetPlacement()});
            }
            Keep(*part, tracks);
        }
    }
}

// Called for each clip that names the part; the first one with such a track records the state. A
// Group is added if the object has none, but sprite tracks need an existing Image.
void Skeleton::Keep(Part& part, const SkeletonTracks& tracks) {
    Object& object = *part.object;
    if (!tracks.on.empty() && !part.isOn) part.isOn = object.IsActive();
    if (!tracks.alpha.empty() && !part.group) {
        part.group = object.Get<Group>() ? object.Get<Group>() : &object.Add<Group>();
        part.alpha = part.group->Alpha();
    }
    if (!tracks.sprite.empty() && !part.image && object.Get<Image>()) {
        part.image = object.Get<Image>();
        part.sprite = part.image->Sprite();
    }
}

// A part that the clip doesn't name gets empty tracks, with which Show restores its template
// state. Without a clip, this applies to each part.
void Skeleton::Follow(const SkeletonClip* clip) {
    static const SkeletonTracks still;
    if (!hasParts_) FindParts();
    for (Part& part : parts_) {
        part.tracks = &still;
        if (!clip) continue;
        if (auto found = clip->parts.find(part.path); found != clip->parts.end()) part.tracks = &found->second;
    }
    Show();
}

void Skeleton::Show() {
    for (Part& part : parts_) {
        if (part.object) Show(part);
    }
}

void Skeleton::Show(Part& part) const {
    const SkeletonTracks& tracks = *part.tracks;
    auto value = [&](const std::vector<KeyFrame>& keys, float untouched) { return ValueAt(keys, time_, untouched); };
    Placement placement = part.object->GetPlacement();
    // Added to the template's position: with 10 there and a track value of 5, x is 15 in this
    // frame and still 15, not 20, in the next.
    placement.position = part.placement.position + Vector2(value(tracks.x, 0), value(tracks.y, 0));
    placement.rotation = part.placement.rotation + value(tracks.turn, 0);
    placement.scale =
        part.placement.scale * value(tracks.scale, 1) * Vector2(value(tracks.scaleX, 1), value(tracks.scaleY, 1));
    part.object->SetPlacement(placement);
    if (part.group) part.group->SetAlpha(part.alpha * value(tracks.alpha, 1));
    if (part.image) {
        const auto* key = LastKey(tracks.sprite, time_);
        const std::string& sprite = key ? key->value : part.sprite;
        if (part.image->Sprite() != sprite) part.image->SetSprite(sprite);
    }
    // Like sprites, switches don't interpolate. Before its first key, the track already has that
    // key's value.
    const auto* isOn = LastKey(tracks.on, time_);
    if (part.isOn) part.object->SetActive(isOn ? isOn->value : *part.isOn);
}

void SkeletonTracks::Describe() {
    Class<Sprite> sprite("Game.SkeletonSpriteKey");
    sprite.field("time", &Sprite::time);
    sprite.field("value", &Sprite::value);
    Class<Switch> on("Game.SkeletonSwitchKey");
    on.field("time", &Switch::time);
    on.field("value", &Switch::value);
    Class<SkeletonTracks> c("Game.SkeletonTracks");
    c.field("x", &SkeletonTracks::x);
    c.field("y", &SkeletonTracks::y);
    c.field("turn", &SkeletonTracks::turn);
    c.field("scale", &SkeletonTracks::scale);
    c.field("scaleX", &SkeletonTracks::scaleX);
    c.field("scaleY", &SkeletonTracks::scaleY);
    c.field("alpha", &SkeletonTracks::alpha);
    c.field("sprite", &SkeletonTracks::sprite);
    c.field("on", &SkeletonTracks::on);
}

void SkeletonClip::Describe() {
    Class<SkeletonClip> c("Game.SkeletonClip");
    c.field("name", &SkeletonClip::name);
    c.field("seconds", &SkeletonClip::seconds);
    c.field("loop", &SkeletonClip::loop);
    c.field("parts", &SkeletonClip::parts);
}

void Skeleton::Describe() {
    Class<Skeleton> c("Game.Skeleton");
    c.bases<Component>();
    // Play is overloaded, so each signature has to be named.
    c.method<bool(std::string_view)>("Play", &Skeleton::Play);
    c.method<bool(std::string_view, bool, float)>("Play", &Skeleton::Play);
    c.method("Stop", &Skeleton::Stop);
    c.method("ResetPose", &Skeleton::ResetPose);
    c.method("Has", &Skeleton::Has);
    c.method("Length", &Skeleton::Length);
    c.property("Playing", &Skeleton::Playing);
    c.property("Time", &Skeleton::Time);
    c.property("TimeScale", &Skeleton::TimeScale, &Skeleton::SetTimeScale);
    c.field("Ended", &Skeleton::Ended);
    c.field("clips", &Skeleton::clips_).hidden();
}

}  // namespace pond
