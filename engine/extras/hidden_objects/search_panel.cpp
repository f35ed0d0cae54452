/*
 * Shows how entries of a search panel react to being found, reset or touched. Marking a text or
 * picture sets its flag at once and then runs a short movement through the shared Fade() helper,
 * which reports back when it ends by itself. Resetting cancels that movement and restores the look
 * that was stored at creation. An inventory cell holds an item with a set of handlers and forwards
 * each pointer event to the matching one. The Describe() functions offer all this to templates and
 * scripts.
 */
#include "engine/extras/hidden_objects/search_panel.h"

#include "platform/types/describe.h"

namespace DeduzUrazod {

// Lowers the opacity or scale of an entry, then calls `done`. Nothing is called if the entry is reset meanwhile.
static void Fade(Animations& movements, float from, const std::function<void(float)>& set, const Action<>& done) {
    // The speed is constant, so the duration depends on the start: from 1 it takes (1 - 0.2) / 4 =
    // 0.2 seconds, from 0.6 only 0.1. An entry that is already at 0.2 or below has nothing to move
    // and is done immediately.
    constexpr float end = 0.2f, perSecond = 4;
    if (from <= end) return done();
    movements.Register({.seconds = (from - end) / perSecond, .step = [=](float t) { set(from + (end - from) * t); }},
                       [done](bool forced) {
        // A cancelled movement arrives here as forced, which keeps `done` from running for an
        // entry that was reset.
        if (!forced) done();
    });
}

void TaskTextBase::SetMarked(Action<> done) {
    // The flag is set before the movement, so IsMarked() is already true while the text is still
    // fading.
    isMarked_ = true;
    Color color = text_->GetColor();
    // The lambda keeps its own copy of the color and changes only the alpha, so each step writes
    // back the red, green and blue from the moment of marking.
    const auto set = [this, color](float alpha) mutable {
        color.a = alpha;
        text_->SetColor(color);
    };
    Fade(movements_, color.a, set, done);
}

void TaskTextBase::ResetToDefault() {
    isMarked_ = false;
    // Cancelling comes before restoring the color, as a step of a running fade would overwrite it
    // again.
    movements_.CancelAll();
    text_->SetColor(color_);
}

void TaskImageBase::SetMarked(Action<> done) {
    isMarked_ = true;
    // Only the x of the scale drives the movement. Both axes stay in `scale_` for the reset.
    Fade(movements_, Host().Scale().x, [this](float scale) { Host().SetScale(scale); }, done);
}

void TaskImageBase::ResetToDefault() {
    isMarked_ = false;
    movements_.CancelAll();
    // The fade doesn't touch the color, but scripts can change it through the "Color" property.
    image_->SetColor(color_);
    Host().SetScale(scale_);
}

void PanelInventoryItem::SetInventoryItem(const std::shared_ptr<InventoryItem>& item, Events events) {
    item_ = item;
    // The handlers are dropped together with the item, so an empty cell has nobody to notify.
    events_ = item ? std::move(events) : nullptr;
    Host().SetActive(item != nullptr);
    if (!item) return icon_->SetSprite("");
    // The preview may still be off from dragging the previous item.
    EnablePreview(true);
    const CompositeKey& key = item->IconResourceKey().Valid() ? item->IconResourceKey() : item->ResourceKey();
    if (key.Valid()) icon_->SetSprite(key.FullKey());
}

void PanelInventoryItem::Notify(PanelInventoryItemEvents::Handler PanelInventoryItemEvents::* handler,
                                const PointerEvent& event) {
    // The local copy of the pointer keeps the handlers alive during the call, even if a handler
    // gives this cell another item and so replaces `events_`. Each pointer callback picks its
    // handler by a pointer to member, for example OnDrag() passes that of OnDragEvent.
    if (const Events events = events_) (events.get()->*handler)(this, event.WorldPosition());
}

void TaskTextBase::Describe() {
    Class<ITask> task("DeduzUrazod.HiddenObjects.ITask");
    task.method("SetMarked", &ITask::SetMarked).optional();
    task.property("IsMarked", &ITask::IsMarked);
    task.method("ResetToDefault", &ITask::ResetToDefault);
    Class<TaskTextBase> c("DeduzUrazod.HiddenObjects.TaskTextBase");
    c.bases<PanelItemAbstract, ITask>();
    c.parts<&TaskTextBase::text_>();
    c.property("Text", +[](const TaskTextBase& task) { return task.text_->GetText(); },
               +[](TaskTextBase& task, std::string text) { task.text_->SetText(std::move(text)); });
    // The setter changes only the shown color, not `color_`, so ResetToDefault() goes back to the
    // color from creation.
    c.property("Color", +[](const TaskTextBase& task) { return task.text_->GetColor(); },
               +[](TaskTextBase& task, Color color) { task.text_->SetColor(color); });
}

void TaskImageBase::Describe() {
    Class<TaskImageBase> c("DeduzUrazod.HiddenObjects.TaskImageBase");
    c.bases<PanelItemAbstract, ITask>();
    c.parts<&TaskImageBase::image_>();
    // The group and name are joined into one key: "board" and "lamp" become "board:lamp". The
    // resource type is accepted but not used.
    c.method("SetSprite", +[](TaskImageBase& task, const std::string& name, const std::string& group,
                              std::optional<ResourceType>) { task.image_->ShowSprite(group + ":" + name); });
    c.property("Color", +[](const TaskImageBase& task) { return task.image_->GetColor(); },
               +[](TaskImageBase& task, Color color) { task.image_->SetColor(color); });
}

void PanelInventoryItem::Describe() {
    using Handlers = PanelInventoryItemEvents;
    // Scripts can create this object, fill in handlers and pass it to SetInventoryItem().
    Class<Handlers> events("DeduzUrazod.HiddenObjects.PanelInventoryItemEvents");
    events.constructor<>();
    events.field("OnClickEvent", &Handlers::OnClickEvent);
    events.field("OnBeginDragEvent", &Handlers::OnBeginDragEvent);
    events.field("OnDragEvent", &Handlers::OnDragEvent);
    events.field("OnEndDragEvent", &Handlers::OnEndDragEvent);
    Class<PanelInventoryItem> c("DeduzUrazod.HiddenObjects.PanelInventoryItem");
    c.bases<PanelItemAbstract>();
    c.parts<&PanelInventoryItem::icon_>();
    c.method("SetInventoryItem", &PanelInventoryItem::SetInventoryItem).optional();
    c.method("EnablePreview", &PanelInventoryItem::EnablePreview);
    c.method("ResetToDefault", &PanelInventoryItem::ResetToDefault);
    c.property("Image", +[](const PanelInventoryItem& cell) { return cell.icon_; });
    c.property("Color", +[](const PanelInventoryItem& cell) { return cell.icon_->GetColor(); },
               +[](PanelInventoryItem& cell, Color color) { cell.icon_->SetColor(color); });
    c.property("InventoryItem", &PanelInventoryItem::Item);
    c.property("GameObjectId", +[](const PanelInventoryItem& cell) { return cell.Host().Id(); });
}

}  // namespace DeduzUrazod
