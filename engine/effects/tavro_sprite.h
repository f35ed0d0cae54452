// Pictures whose group and name can be set separately, since most change only their name.
#pragma once
#include <string>

#include "engine/effects/shader_effects.h"
#include "engine/resources/graph_resource.h"
#include "platform/ui/image.h"

namespace DeduzUrazod {

class TavroAbstractSprite : public Image {
  public:
    std::string GroupName() const;
    void SetGroupName(const std::string& group) { Set(group, SpriteName()); }
    std::string SpriteName() const;
    // Takes a name in this group, or "group:name". An empty one shows nothing and keeps the group.
    void SetSpriteName(const std::string& name);
    // Types only matter to scripts: a picture is found by its group and name alone.
    ResourceType ResType() const { return resType_; }
    void SetResType(ResourceType type) { resType_ = type; }
    std::shared_ptr<LoadedSprite> GetLoadedSprite() const;  // null if nothing is shown
    void SetLoadedSprite(const std::shared_ptr<LoadedSprite>& sprite);
    virtual void ResetSprite() { SetSpriteName({}); }
    void ApplyDefaultSprite();  // shows nothing until ApplySprite(), but keeps group and name
    void ApplySprite();
    static void Describe();

  protected:
    virtual void OnSpriteSet() {}
    virtual void WarnOfEmptyNames() const {}  // called when a script applies a sprite
    void Set(const std::string& group, const std::string& name);

  private:
    std::string group_, name_;  // used while nothing is shown
    ResourceType resType_ = ResourceType::UISprite;
};

// A picture in a scene. It always has the size of the sprite that it shows.
class TavroSprite : public TavroAbstractSprite {
  public:
    ShaderEffects& Effects() const { return EffectsOf<ShaderEffects>(*this); }
    void ResetSprite() override { Set({}, {}); }
    static void Describe();

  protected:
    void OnSpriteSet() override;
    void WarnOfEmptyNames() const override;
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
