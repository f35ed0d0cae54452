/*
 * Shows the entries of a search panel and animates their changes. A SearchTask is filled by
 * Show(), marked as found after the flight of its object, and brought back to its first look by
 * ResetToDefault(), which also makes a marking that still waits give up. The other two cells only
 * show a picture.
 */
#include "engine/hidden_objects/search_panel.h"

#include "engine/core/tuned.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

// Both the reported flight time and the wait in Mark() read this value, so the mark appears as the
// object lands.
Tuned flight{"find.seconds", 0.75f, "seconds in which a found object flies to the list"};
Tuned stays{"find.stays", 0.9f, "seconds until a found object in the list is replaced"};

// Scales the part from `from` to 1. OutBack runs past its goal before it settles, so a start at
// 0.6 ends with a short swell above 1. The running movement is cancelled first, else two of them
// would set the scale in turn.
void Pop(Animations& movements, Object& part, float from) {
    movements.CancelGroup(part);
    const auto step = [object = Ref<Object>(&part), from](float t) { object->SetScale(from + (1 - from) * t); };
    movements.Register({.seconds = 0.3f, .ease = Ease::OutBack, .target = &part, .step = step, .settles = true}, {},
                       part);
}

}  // namespace

float SearchTask::FlightSeconds() { return flight; }

// The look before any marking is remembered here, since Mark() overwrites both values and
// ResetToDefault() needs them.
void SearchTask::OnCreated() {
    shadow_ = icon_->GetColor();
    emptySprite_ = place_->Sprite();
}

void SearchTask::Show(const std::string& sprite, const std::string& name, int left) {
    icon_->SetSprite(sprite);
    caption_->SetText(name);
    count_->SetActive(left > 0);
    left_->SetText(fmt::format("{}", left));
}

void SearchTask::ResetToDefault() {
    // A Mark() that is still waiting compares this number after each pause and stops, so it can't
    // tick off the next object.
    ++generation_;
    place_->SetSprite(emptySprite_);
    icon_->SetColor(shadow_);
    tick_->SetActive(false);
    Pop(movements_, Host(), 0.6f);
}

Task<> SearchTask::Mark(Action<> done) {
    // With the default times the mark comes after 0.75 s and `done` 0.9 s later, at 1.65 s. A
    // reset in between means that `done` isn't called at all.
    const int generation = generation_;
    co_await Seconds(flight);
    if (generation != generation_) co_return;  // another search has begun
    place_->SetSprite("kit:slot_have");
    icon_->SetColor(Color());
    count_->SetActive(false);
    tick_->SetActive(true);
    Pop(movements_, place_->Host(), 1.25f);
    co_await Seconds(stays);
    if (generation == generation_) done();
}

void PanelInventoryItem::SetInventoryItem(const std::shared_ptr<InventoryItem>& item) {
    Host().SetActive(item != nullptr);
    if (!item) return icon_->SetSprite("");
    // The icon is preferred; an item without one shows its main picture.
    const CompositeKey& key = item->IconResourceKey().Valid() ? item->IconResourceKey() : item->ResourceKey();
    if (key.Valid()) icon_->SetSprite(key.FullKey());
}

void PanelImage::Show(const std::string& sprite) {
    icon_->SetSprite(sprite);
    Pop(movements_, icon_->Host(), 0);
}

void PanelInventoryItem::Describe() {
    Class<PanelInventoryItem> c("DeduzUrazod.HiddenObjects.PanelInventoryItem");
    c.bases<PanelItemAbstract>();
    c.parts<&PanelInventoryItem::icon_>();
}

void PanelImage::Describe() {
    Class<PanelImage> c("DeduzUrazod.HiddenObjects.PanelImage");
    c.bases<PanelItemAbstract>();
    c.parts<&PanelImage::icon_>();
}

void SearchTask::Describe() {
    Class<SearchTask> c("DeduzUrazod.HiddenObjects.SearchTask");
    c.bases<PanelItemAbstract>();
    c.parts<&SearchTask::place_, &SearchTask::icon_, &SearchTask::caption_, &SearchTask::left_, &SearchTask::tick_,
            &SearchTask::count_>();
}

}  // namespace DeduzUrazod
