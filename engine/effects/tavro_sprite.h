// Sprites whose group and name can be set separately, since most change only their name.
#pragma once
#include <memory>
#include <string>

#include "engine/effects/shader_effects.h"
#include "engine/resources/graph_resource.h"
#include "platform/ui/image.h"

namespace DeduzUrazod {

// Shows a sprite by its group and name: a picture, or particles.
class ITavroGraph {
  public:
    virtual ~ITavroGraph() = default;

    std::string GroupName() const { return Names().GroupName(); }
    std::string SpriteName() const { return Names().ResourceName(); }
    // Takes a name in this group, or "group:name". An empty one shows nothing and keeps the group.
    void ShowSprite(const std::string& name) { Show(WithName(name)); }
    // These only change what the next ApplySprite() shows.
    void SetSpriteName(const std::string& name) { Store(WithName(name)); }
    void SetGroupName(const std::string& group);
    void ApplySprite() { Show(Names()); }
    void ApplyDefaultSprite();  // shows nothing until ApplySprite(), but keeps group and name
    virtual void ResetSprite() { Show({}); }
    // Types only matter to scripts: a sprite is found by its group and name alone.
    virtual ResourceType ResType() const { return resType_; }
    std::shared_ptr<LoadedSprite> GetLoadedSprite() const;  // null if nothing is shown
    void SetLoadedSprite(const std::shared_ptr<LoadedSprite>& sprite);
    static void Describe();

  protected:
    virtual std::string ShownSprite() const = 0;  // "group:name", or empty for none
    virtual std::shared_ptr<const gfx::Sprite> ShownPicture() const = 0;
    virtual void Change(const std::string& sprite) = 0;
    virtual void ShowUnnamed(const std::shared_ptr<const gfx::Sprite>& /*picture*/) {}
    virtual ShaderEffects* FindEffects() const = 0;  // null if it has none yet
    virtual void OnSpriteSet() {}
    virtual void WarnOfEmptyNames() const {}  // called when a script applies a sprite
    // Applies the sprite once it has both a group and a name. If it is shown already, a picture without a name that has
    // replaced it stays.
    void ApplyWhenComplete();

  private:
    CompositeKey Names() const;
    CompositeKey WithName(const std::string& name) const;
    void Store(const CompositeKey& names);
    void Show(const CompositeKey& names);

    CompositeKey names_;  // as long as `shown_` is shown
    std::string shown_;
    ResourceType resType_ = ResourceType::UISprite;
};

class TavroAbstractSprite : public Image, public ITavroGraph {
  public:
    static void Describe();

  protected:
    std::string ShownSprite() const override { return Sprite(); }
    std::shared_ptr<const gfx::Sprite> ShownPicture() const override { return Picture(); }
    void Change(const std::string& sprite) override { SetSprite(sprite); }
    void ShowUnnamed(const std::shared_ptr<const gfx::Sprite>& picture) override { SetPicture(picture); }
    ShaderEffects* FindEffects() const override { return Host().Get<ShaderEffects>(); }
};

// A picture in a scene. It always has the size of the sprite that it shows.
class TavroSprite : public TavroAbstractSprite {
  public:
    ShaderEffects& Effects() const { return EffectsOf<ShaderEffects>(*this); }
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
