// The player's picture in the social network. The last one is stored on the device, for use without a network.
//     picture->SetPreferedSize(100, 100);  picture->RequestPicture("");  picture->ShowOn(image)
#pragma once
#include <memory>
#include <string>

#include "engine/core/events.h"
#include "platform/base/task.h"

namespace pond {
class Image;
class Preferences;
namespace gfx {
struct Sprite;
}
}  // namespace pond

namespace DeduzUrazod {

class IUserPicture {
  public:
    virtual ~IUserPicture() = default;
    virtual std::shared_ptr<const gfx::Sprite> Sprite() const = 0;              // null until loaded
    virtual void ShowOn(Ref<Image> image) = 0;                                  // now, and whenever it changes
    virtual void SetPreferedSize(int prefferedWidth, int prefferedHeight) = 0;  // in units; set before requesting
    virtual void RequestPicture(const std::string& userId) = 0;                 // empty: the player's own
    virtual bool TryLoadImageFromCache() = 0;                                   // false if none of this size is cached
    virtual Events::ITavroEvent<>& OnSpriteCreated() = 0;
};

class FacebookPicture final : public Owner, public IUserPicture {
  public:
    explicit FacebookPicture(Preferences& preferences) : preferences_(preferences) {}
    std::shared_ptr<const gfx::Sprite> Sprite() const override { return sprite_; }
    void ShowOn(Ref<Image> image) override;
    void SetPreferedSize(int prefferedWidth, int prefferedHeight) override;
    void RequestPicture(const std::string& userId) override;
    bool TryLoadImageFromCache() override;
    Events::ITavroEvent<>& OnSpriteCreated() override { return created_; }
    static void Describe();

  private:
    Task<> Request(std::string userId);
    Task<> Download(std::string url, std::string hash);
    bool ShowBytes(const std::string& bytes);
    void SetSprite(std::shared_ptr<const gfx::Sprite> sprite);
    std::string HashOf(const std::string& cacheKey) const;  // for the current size

    Preferences& preferences_;
    std::shared_ptr<const gfx::Sprite> sprite_;
    int width_ = 0, height_ = 0;  // in pixels
    Events::TavroEvent<> created_;
};

}  // namespace DeduzUrazod
