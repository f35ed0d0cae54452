/*
 * Shows the trophies of a location and plays the appearance of those that the player hasn't seen
 * yet. Progress is the difference between two counts kept by the locations manager: trophies
 * received and trophies shown. Setup() has to run first, since it stores the manager and the
 * location that the other methods read. The result "cut short" travels from the item's tween
 * through Show() to the two loops, which then stop animating.
 */
#include "game/decor/ui_trophy_location.h"

#include "engine/core/container.h"
#include "platform/audio/audio.h"
#include "platform/base/log.h"
#include "platform/objects/redraw.h"
#include "platform/render/material.h"
#include "platform/types/describe.h"

namespace Game {

void UiTrophyItem::SetVisible(bool isVisible) const {
    image_->Host().SetActive(isVisible);
    for (const auto& shadow : shadows_) shadow->Host().SetActive(isVisible);
}

void UiTrophyItem::SetShadowsAlpha(float alpha) const {
    for (const auto& shadow : shadows_) shadow->SetAlpha(alpha);
}

Task<bool> UiTrophyItem::RestoreAnimation() {
    const auto flakes = std::make_shared<gfx::Material>("UI/UI Base");
    flakes->SetKeyword("EFFECT_DISSOLVE");
    // The edge is a light gold.
    flakes->Set("_EdgeColor", Color{1, 0.86f, 0.35f, 1});
    // 1 is fully dissolved and 0 is whole, so the tween below counts down. It starts at 1 before
    // the picture becomes visible, or the whole trophy would flash up first.
    flakes->Set("_Dissolve", 1);
    audio::Play("main_screen:restore_fragment");
    SetVisible(true);
    SetShadowsAlpha(0);
    image_->SetMaterial(flakes);
    Tween gathering{.seconds = seconds_, .ease = Ease::InOutSine, .target = image_, .settles = true};
    gathering.step = [this, flakes](float t) {
        flakes->Set("_Dissolve", 1 - t);
        // The shadows stay invisible until t = 0.6 and then catch up: 0.5 at t = 0.8, and 1 at the
        // end.
        SetShadowsAlpha(std::max(0.0f, (t - 0.6f) / 0.4f));
        Redraw();
    };
    const bool isForced = co_await animations_.Play(gathering);
    // Reached after a cut as well, so the picture doesn't keep the dissolve material.
    image_->SetMaterial(nullptr);
    co_return isForced;
}

void UiTrophyItem::Describe() {
    Class<UiTrophyItem> c("Game.UiTrophyItem");
    c.bases<Component>();
    c.parts<&UiTrophyItem::image_, &UiTrophyItem::shadows_, &UiTrophyItem::seconds_>();
}

// --- Location

void UiTrophyLocation::Setup(std::shared_ptr<TrophyLocation> location, NewTrophies added) {
    gardens_ = Container::Get<IDecorLocationsManager>();
    trophies_ = std::move(location);
    // A mismatch is only logged. The loops over items_ go by its own size, and Show() checks its
    // index.
    if (trophies_->ItemsCount != std::ssize(items_))
        LogError("Incorrect items count, expected {}, actual {}", trophies_->ItemsCount, items_.size());
    while (added == NewTrophies::Show && HasTrophyAnimations()) gardens_->TrophyItemShown(*trophies_);
    // The count doubles as the first hidden index: with 2 shown, items 0 and 1 are visible and
    // item 2 is the next to appear.
    const int shown = gardens_->GetReceivedTrophyItemsShown(*trophies_);
    for (int item = 0; item < std::ssize(items_); item++) items_[item]->SetVisible(item < shown);
}

// If the picture is higher than the screen, moves it up a little, since the trophies are below its middle.
void UiTrophyLocation::OnSizeChanged() {
    location_->SetScale(CoverScale(Host().Size()));
    location_->SetAnchoredPosition({0, 0.24f * BeyondScreen(Host().Size())});
}

bool UiTrophyLocation::HasTrophyAnimations() const {
    return gardens_->GetReceivedTrophyItemsShown(*trophies_) < gardens_->GetReceivedTrophyItems(*trophies_);
}

Task<bool> UiTrophyLocation::Show(int item) {
    // There may be more trophies than pictures. Such a trophy counts as played to its end, so the
    // caller's loop goes on.
    if (item >= std::ssize(items_)) co_return false;
    animated_ = item;
    const bool isForced = co_await items_[item]->RestoreAnimation();
    animated_ = -1;
    co_return isForced;
}

// Each trophy is marked as shown before its animation. If the game ends meanwhile, it is visible from the start next
// time.
Task<> UiTrophyLocation::ShowTrophyAnimations() {
    while (HasTrophyAnimations()) {
        // Read before the trophy is marked, because marking moves the count on to the next one.
        const int item = gardens_->GetReceivedTrophyItemsShown(*trophies_);
        gardens_->TrophyItemShown(*trophies_);
        // After a cut, Setup() marks the remaining trophies as shown and makes them visible, which
        // also ends this loop.
        if (co_await Show(item)) Setup(trophies_, NewTrophies::Show);
    }
}

Task<> UiTrophyLocation::PlayAllAnimations() {
    // This replay leaves the count of shown trophies alone.
    if (gardens_->GetReceivedTrophyItems(*trophies_) < std::ssize(items_)) co_return;
    for (const auto& item : items_) item->SetVisible(false);
    for (int item = 0; item < std::ssize(items_); item++) {
        if (co_await Show(item)) co_return;
    }
}

void UiTrophyLocation::CancelAnimation() {
    // animated_ is -1 while no trophy is appearing, and there is nothing to cancel then.
    if (animated_ >= 0) items_[animated_]->CancelAnimation();
}

void UiTrophyLocation::Describe() {
    Class<UiTrophyLocation> c("Game.UiTrophyLocation");
    c.bases<Component>();
    c.parts<&UiTrophyLocation::location_, &UiTrophyLocation::items_>();
}

}  // namespace Game
