// On a scene's root: finds the scene's items by id or name, and reports which one the player touches. Items that are
// inactive when the scene is created aren't included.
#pragma once
#include <optional>

#include "engine/scenes/items/objects_collection.h"
#include "engine/scenes/items/scene_item.h"

namespace DeduzUrazod {

class SceneItemsCollection final : public ClickableObjectsCollectionTemplate<SceneItemAbstract> {
  public:
    Event<Ref<SceneItemAbstract>> onClickEvent, onDragBeginEvent, onDragEndEvent;  // null if no item was touched
    static void Describe();

  protected:
    void OnCreated() override;
    bool CustomProcessing(SceneItemAbstract& item) override;
    void OnClick(int polygonId) override { onClickEvent.Raise(TryGet(polygonId)); }
    void OnDragBegin(int polygonId) override { onDragBeginEvent.Raise(TryGet(polygonId)); }
    void OnDragEnd(int polygonId) override { onDragEndEvent.Raise(TryGet(polygonId)); }

  private:
    std::optional<int> topOrder_;  // the highest order in the main layer when the scene is created
};

}  // namespace DeduzUrazod
