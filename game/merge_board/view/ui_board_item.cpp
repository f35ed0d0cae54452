/*
 * Draws one board item as either a still picture or an animated figure, plus the overlays that its
 * state asks for. Setup must run first, because Show reads the settings and the picture positions
 * kept there. Show handles a blocker itself or passes the item to ShowPicture, and it sets each
 * overlay on or off, so one view can display different items in turn. The boost flag is kept apart
 * from the item and is applied again whenever OnFigure runs.
 */
#include "game/merge_board/view/ui_board_item.h"

#include "engine/core/container.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/merge_board/view/artwork.h"
#include "game/merge_board/view/effects.h"
#include "platform/base/frame.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/ui/image.h"

namespace Game::MergeGames {
namespace {

constexpr float webbedAlpha = 0.6f;
constexpr float bubbledScale = 0.78f;  // small enough to fit into the bubble

}  // namespace

void UiBoardItem::Setup(const MergeGameSettings& settings, const SkeletonAnimContainer& figures) {
    settings_ = &settings;
    // Both positions are read before any picture is placed, since PlaceAsDrawn later takes them as
    // its base.
    iconMiddle_ = iconImage_->Host().AnchoredPosition();
    blockerMiddle_ = blocker_->Host().AnchoredPosition();
    ItemView::Setup(figures);
}

void UiBoardItem::Show(const BoardItemState& item) {
    const ChainInfo* chain = settings_->ChainsInfo.Find(item.Type).get();
    // An unknown type without a blocker counts as an empty cell. Past this line a missing chain
    // implies a blocker, so the else branch can dereference the chain.
    if (!item.Blocker && !chain) return Hide();

    blocker_->Host().SetActive(item.Blocker != nullptr);
    if (item.Blocker) {
        blocker_->SetSprite(fmt::format("blocker_icons:blocker_{}", item.BlockLevel()));
        PlaceAsDrawn(*blocker_, blockerMiddle_, 1);
        ShowFigure({});
        iconImage_->Host().SetActive(false);
        ground_->SetActive(false);
    } else {
        ShowPicture(item, *chain);
    }
    webObject_->SetActive(item.IsLocked());
    boxLock_->SetActive(item.Box.IsLocked());
    taskMark_->SetActive(item.TaskMark);
    mtIcon_->SetActive(item.MergeTournamentReward() > 0);
    const auto timer = item.GetTimer(UnixNow());
    timerBack_->SetActive(timer.has_value());
    if (timer) {
        const std::string picture = item.InBubble() ? "kit:bubble_timer" : "kit:emitter_timer";
        timerBack_->Get<Image>()->SetSprite(picture + "_back");
        timerFill_->SetSprite(picture);
        ShowTimer(timer->Fill);
    }
    ShowBubble(item.InBubble());
    SetAlpha(1);
    Host().SetActive(true);
}

void UiBoardItem::ShowPicture(const BoardItemState& item, const ChainInfo& chain) {
    const std::string name = chain.GetItemLocaleKey(item.Level);
    // Any of these conditions leaves the figure's name empty, so the item is shown without an idle
    // figure.
    const bool rests = iconView_ || item.IsLocked() || item.InBubble() || item.Emitter.IsRecharging();
    ShowFigure(rests ? std::string() : name + (item.Box.IsOpen() ? "_idle_open" : "_idle"));
    const bool hasIcon =
        iconView_ && item.Box && Container::Get<IMergeGameResourceManager>()->HasIconResource(item.Key);
    // For group "g", name "x" and an open box with an icon resource in an icon view, this gives
    // "g:x_open_icon". For a closed item without an icon it is "g:x".
    iconImage_->SetSprite(
        fmt::format("{}:{}{}{}", chain.ResGroup, name, item.Box.IsOpen() ? "_open" : "", hasIcon ? "_icon" : ""));
    PlaceAsDrawn(*iconImage_, iconMiddle_, item.Level);
    iconImage_->SetAlpha(item.IsLocked() ? webbedAlpha : 1);
    iconImage_->Host().SetScale(item.InBubble() ? bubbledScale : 1);
    // Must follow ShowFigure, because figure_ decides whether the still picture is needed.
    iconImage_->Host().SetActive(!figure_);
    ground_->SetActive(!figure_ && !item.InBubble());
}

void UiBoardItem::OnFigure() {
    figure_->Ended.Add(*this, &UiBoardItem::Idle);
    // SetBoosted may have been called while there was no figure, so the kept flag is applied to
    // the new one.
    SetBoosted(isBoosted_);
    if (!figure_->Play("appear")) Idle();
}

// Starts at the current game time, so that all figures on the board move in sync.
void UiBoardItem::Idle() {
    const char* clip = figure_->Has("idle") ? "idle" : "idle_no_energy";  // for an emitter that costs no energy
    const float seconds = figure_->Length(clip);
    // At game time 7.5 a clip of 2 seconds starts at 1.5. A length of 0 is left out because fmod
    // by zero gives no number.
    if (seconds > 0) figure_->Play(clip, true, static_cast<float>(std::fmod(ThisFrame().game, seconds)));
}

void UiBoardItem::SetBoosted(bool isBoosted) {
    isBoosted_ = isBoosted;
    const Ref<Object> bolt = figure_ ? figure_->Host().Find("bolt") : nullptr;
    if (!bolt || !bolt->Find("double")) return;
    bolt->Find("single")->SetActive(!isBoosted);
    bolt->Find("double")->SetActive(isBoosted);
}

void UiBoardItem::ShowBubble(bool inBubble) {
    // The ball is copied when a bubble is first needed and stays as a child, so later calls only
    // switch it.
    if (inBubble && bubble_->Children().empty()) {
        if (const Skeleton* ball = figures_->Find("bubble_idle")) Object::Copy(*ball, bubble_.Get());
    }
    bubble_->SetActive(inBubble);
}

// A timer that has just started shows a sliver.
void UiBoardItem::ShowTimer(float part) { timerFill_->SetFill(0.05f + 0.95f * part); }

void UiBoardItem::Describe() {
    Class<UiBoardItem> c("Game.MergeGames.MergeGame.UiBoardItem");
    c.bases<ItemView>();
    c.parts<&UiBoardItem::iconImage_, &UiBoardItem::blocker_, &UiBoardItem::webObject_, &UiBoardItem::boxLock_,
            &UiBoardItem::timerBack_, &UiBoardItem::timerFill_, &UiBoardItem::bubble_, &UiBoardItem::taskMark_,
            &UiBoardItem::mtIcon_>();
}

}  // namespace Game::MergeGames
