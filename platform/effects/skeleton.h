// Key-frame animation of the objects below this one: small figures, flashes, idle movements.
//
// A clip moves parts for some seconds, once or in a loop. Parts that it doesn't move have their state from the
// template. The first clip starts when the object is enabled, unless another one has been started already.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/event.h"
#include "platform/effects/key_frames.h"
#include "platform/objects/object.h"

namespace pond {

class Group;
class Image;

// The tracks of one part. x, y and turn (degrees) are added to its placement; the scales and alpha are factors.
struct SkeletonTracks {
    struct Sprite {
        float time = 0;
        std::string value;  // "group:name"
    };
    struct Switch {
        float time = 0;
        bool value = true;
    };
    std::vector<KeyFrame> x, y, turn, scale, scaleX, scaleY, alpha;
    std::vector<Sprite> sprite;
    std::vector<Switch> on;
    static void Describe();
};

struct SkeletonClip {
    std::string name;
    float seconds = 1;
    bool loop = false;
    std::map<std::string, SkeletonTracks> parts;  // by path relative to the skeleton
    static void Describe();
};

class Skeleton final : public Component, public UpdateHandler {
  public:
    // Plays a clip from its beginning or from `time`. If there is no such clip, returns false and changes nothing.
    bool Play(std::string_view clip);
    bool Play(std::string_view clip, bool loop, float time = 0);
    // Keeps the current pose and doesn't raise Ended.
    void Stop();
    void ResetPose();  // also restores the pose of the template

    bool Has(std::string_view clip) const { return Find(clip) != nullptr; }
    float Length(std::string_view clip) const;  // in seconds; 0 if there is no such clip
    const std::string& Playing() const;         // empty if none
    bool IsLooping() const { return playing_ && loop_; }
    float Time() const { return time_; }  // position in the playing clip; 0 if none
    void Advance(float seconds);
    void SetTimeScale(float scale) { timeScale_ = scale; }  // 0 pauses
    float TimeScale() const { return timeScale_; }

    // Raised when a clip that isn't looped has ended. The last pose stays.
    Event<> Ended;
    static void Describe();

  protected:
    void OnEnabled() override;
    void OnDisabled() override { Stop(); }
    void OnUpdate() override;

  private:
    // A part that some clip moves, with its state from the template. Alpha, sprite and activity are only changed if
    // some clip has tracks for them; otherwise other code may control them.
    struct Part {
        std::string path;
        Ref<Object> object;
        Placement placement;
        std::optional<bool> isOn;
        Ref<Group> group;  // to change its alpha
        float alpha = 1;
        Ref<Image> image;  // to change its sprite
        std::string sprite;
        const SkeletonTracks* tracks = nullptr;  // of the playing clip
    };
    const SkeletonClip* Find(std::string_view clip) const;
    void FindParts();
    static void Keep(Part& part, const SkeletonTracks& tracks);
    void Show();
    void Show(Part& part) const;
    void Follow(const SkeletonClip* clip);

    std::vector<SkeletonClip> clips_;
    std::vector<Part> parts_;
    bool hasParts_ = false;
    const SkeletonClip* playing_ = nullptr;  // one of clips_, which never change
    bool loop_ = false;
    float time_ = 0;
    float timeScale_ = 1;
};

}  // namespace pond
