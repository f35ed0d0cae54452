// Pictures whose group and name can be set separately, since most change only their name.
#pragma once
#include <string>

#include "engine/effects/shader_effects.h"
#include "platform/ui/image.h"

namespace DeduzUrazod {

class TavroAbstractSprite : public Image {
  public:
    std::string GroupName() const;
    void SetGroupName(const std::string& group) { Set(group, SpriteName()); }
    std::string SpriteName() const;
    // Takes a name in this group, or "group:name". An empty one shows nothing and keeps the group.
    void SetSpriteName(const std::string& name);
    void ResetSprite() { SetSpriteName({}); }
    static void Describe();

  protected:
    virtual void OnSpriteSet() {}

  private:
    void Set(const std::string& group, const std::string& name);
    std::string group_;  // used while there is no name
};

// A picture in a scene. It always has the size of the sprite that it shows.
class TavroSprite : public TavroAbstractSprite {
  public:
    ShaderEffects& Effects() const { return EffectsOf<ShaderEffects>(*this); }
    static void Describe();

  protected:
    void OnSpriteSet() override;
};

// A sprite that is filled radially, clockwise from the top.
class RadialFilledSprite final : public TavroSprite {
  public:
    RadialFilledSprite() { SetFillKind(FillKind::Around); }
    Alignment SpriteAlignment() const { return spriteAlignment_; }  // position of its pivot within the picture
    void SetSpriteAlignment(Alignment alignment);
    static void Describe();

  protected:
    void OnCreated() override { SetSpriteAlignment(spriteAlignment_); }

  private:
    Alignment spriteAlignment_ = Alignment::BottomLeft;
};

}  // namespace DeduzUrazod
