// On a scene's root: finds the scene's items by id or name, and reports which one the player touches. Items that are
// inactive when the scene is created aren't included.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/scenes/items/scene_item.h"
#include "platform/base/event.h"
#include "platform/base/texts.h"
#include "platform/types/types.h"

namespace DeduzUrazod {

class SceneItemsCollection final : public Component {
  public:
    using Item = Ref<SceneItemAbstract>;
    Event<Item> onClickEvent, onDragBeginEvent, onDragEndEvent;  // null if no item was touched

    // Logs an error and returns null if there is no such item.
    Item Get(const std::string& name) const;
    Item GetById(int id) const;
    Item TryGet(const std::string& name) const;  // without an error
    Item TryGet(const Value& which) const;       // for scripts: by name, by id, or the item itself
    std::vector<Item> Objects() const;
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    Item Find(int id) const;

    std::map<std::string, Item, LessIgnoringCase> byName_;
};

}  // namespace DeduzUrazod
