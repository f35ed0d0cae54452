// On a scene's root: all its items by id and by name, and which of them the player touches. Those that are switched off
// when the scene is made aren't in it.
#pragma once
#include "engine/scenes/items/scene_item.h"
#include "platform/base/event.h"
#include "platform/base/texts.h"
#include "platform/types/types.h"

namespace DeduzUrazod {

class SceneItemsCollection final : public Component {
  public:
    using Item = Ref<SceneItemAbstract>;
    Event<Item> onClickEvent, onDragBeginEvent, onDragEndEvent;  // none: beside all items

    // Null with an error line when there is no such item.
    Item Get(const std::string& name) const;
    Item GetById(int id) const;
    Item TryGet(const std::string& name) const;  // without one
    Item TryGet(const Value& which) const;       // a script's: the name, the id, or the item itself
    std::vector<Item> Objects() const;
    int TopOrder() const;  // the greatest in the main layer
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    Item Find(int id) const;

    std::map<std::string, Item, LessIgnoringCase> byName_;
};

}  // namespace DeduzUrazod
