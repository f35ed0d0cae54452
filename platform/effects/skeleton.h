// Key-frame animation of the objects below this one: small figures, flashes, idle movements.
//
// A clip moves parts for some seconds, once or again and again. What a clip doesn't move stands where the template put
// it. The first clip plays whenever the object is switched on, unless another was chosen before.
#pragma once
#include "platform/base/event.h"
#include "platform/effects/key_frames.h"
#include "platform/objects/object.h"

class Group;
class Image;

// The tracks of one part. x, y and turn (degrees) add to its place, the scales and alpha multiply.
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
    std::map<std::string, SkeletonTracks> parts;  // by their paths below the skeleton
    static void Describe();
};

class Skeleton final : public Component, public UpdateHandler {
  public:
    // From its beginning, or from a time in it. False when there is no such clip: then nothing changes.
    bool Play(std::string_view clip);
    bool Play(std::string_view clip, bool loop, float time = 0);
    // Stays as it is, without an end being told.
    void Stop();
    void ResetPose();  // everything as the template has it

    bool Has(std::string_view clip) const { return Find(clip) != nullptr; }
    float Length(std::string_view clip) const;  // in seconds, 0 when there is none
    const std::string& Playing() const;         // "" when none does
    bool IsLooping() const { return playing_ && loop_; }
    float Time() const { return time_; }  // in the clip that plays, 0 without one
    void Advance(float seconds);
    void SetTimeScale(float scale) { timeScale_ = scale; }  // 0 stands still
    float TimeScale() const { return timeScale_; }

    // A clip that isn't looped has come to its end. Its last pose stays.
    Event<> Ended;
    static void Describe();

  protected:
    void OnEnabled() override;
    void OnDisabled() override { Stop(); }
    void OnUpdate() override;

  private:
    // A part that some clip moves, and how the template has it. What no clip touches belongs to others.
    struct Part {
        std::string path;
        Ref<Object> object;
        Placement place;
        std::optional<bool> isOn;
        Ref<Group> group;  // fades it
        float alpha = 1;
        Ref<Image> image;  // whose picture changes
        std::string sprite;
        const SkeletonTracks* tracks = nullptr;  // of the clip that plays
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
