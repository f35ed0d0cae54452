/*
 * Lists the gardens and trophy locations and lets the player go to one of them. Initialize makes a
 * row for each location, Setup fills it from what StateOf works out, and the row's button leads to
 * Visit, which hands the index to the main screen. Pictures take another path: each row owns one
 * load task, the layout loads and unloads it through the shared processor as the row scrolls, and
 * OnClose stops that processor.
 */
#include "game/main_screen/win_decor_locations.h"

#include "engine/core/container.h"
#include "engine/scenes/scenes_manager.h"
#include "game/hud/progress.h"
#include "game/main_screen/main_screen.h"
#include "platform/base/format.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace Game::Windows {

// --- Single garden

DecorLocationView::State DecorLocationView::StateOf(const BaseDecorLocation& location) {
    const auto gardens = Container::Get<IDecorLocationsManager>();
    const int now = gardens->CurrentLocationIndex();
    State state;
    // Trophy locations count received items, not stages, and their index plays no part: with 3 of
    // 5 items the location is unfinished, with 5 of 5 it is completed even while it is the current
    // one.
    if (const auto* trophies = dynamic_cast<const TrophyLocation*>(&location)) {
        state.done = gardens->GetReceivedTrophyItems(*trophies);
        state.total = trophies->ItemsCount;
        state.isCompleted = state.done == state.total;
        state.isCurrent = gardens->CurrentTrophyLocation().get() == trophies;
        state.canVisit = !gardens->AllDecorsCompletedFlag() || (state.isCompleted && !state.isCurrent);
        return state;
    }
    // Gardens are finished in index order, so comparing indexes is enough: with now = 3, garden 2
    // is completed and can be visited, 3 is current and 4 is locked.
    state.isLocked = location.Index > now;
    state.isCompleted = state.canVisit = location.Index < now;
    state.isCurrent = location.Index == now;
    // The stages are those of the current garden, so the count means something in its row only.
    // Other rows keep a total of 1, and Setup hides their progress panel.
    state.done = static_cast<int>(gardens->CompletedStages().size());
    if (state.isCurrent) state.total = static_cast<int>(gardens->CurrentLocation()->Parts.size());
    return state;
}

void DecorLocationView::Setup(const BaseDecorLocation& location, const WindowAbstract& window) {
    const State state = StateOf(location);
    const bool hasProgress = state.isCurrent && !state.isCompleted;
    if (hasProgress) Host().Get<Image>()->SetSprite("kit:row_best");
    const auto picture = Make<ResourceTask<std::string>>(
        location.ResId, ResourceType::Sprite, "decor_location_previews:" + location.ResId, this, location.ResId);
    picture->PreloadFlag = true;
    pictures_ = {picture};
    caption_->SetText(window.GetString(location.ResId));
    indexText_->SetText(Format(window.GetString("LOCATION_INDEX"), location.Index + 1));
    mainImageLockedCover_->SetActive(state.isLocked);
    infoPanel_->SetActive(!hasProgress);
    infoText_->SetText(window.GetString(state.isCompleted ? "COMPLETED" : "LOCKED"));
    completeIcon_->SetActive(state.isCompleted);
    progressPanel_->SetActive(hasProgress);
    UI::ShowProgress(*progress_, *progressText_, state.done, state.total);
    const auto scene = Container::Get<IScenesManager>()->CurSceneObject();
    // Visit needs a MainScreen, so the button is hidden when the window is open over another
    // scene.
    btnAction_->Host().SetActive(state.canVisit && dynamic_cast<const MainScreen*>(scene.Get()));
}

void DecorLocationView::OnLoadingDone(IResourceTask& picture, const std::string& /*location*/) {
    spinner_->SetActive(false);
    mainImage_->SetSprite(picture.ResourceKey());
}

void DecorLocationView::OnBeforeUnLoading(IResourceTask& /*picture*/, const std::string& /*location*/) {
    // The image has to let go of the sprite before the resource behind it is unloaded.
    mainImage_->SetSprite({});
}

void DecorLocationView::Describe() {
    using V = DecorLocationView;
    Class<V> c("Game.DecorLocationView");
    c.bases<Component>();
    c.parts<&V::mainImage_, &V::caption_, &V::indexText_, &V::infoText_, &V::progressText_, &V::spinner_,
            &V::mainImageLockedCover_, &V::infoPanel_, &V::completeIcon_, &V::progressPanel_, &V::progress_,
            &V::btnAction_>();
}

// --- Window

void WinDecorLocations::Initialize() {
    constexpr float distance = 300;  // beyond the visible part of the list, in which pictures are loaded
    rectLayout_->Initialize(UI::RectLayoutScroll::Vertical, UI::RectLayoutStrategy::LoadUnload, pictures_, distance,
                            distance);
    pictures_->StartProcess();
    const auto gardens = Container::Get<IDecorLocationsManager>();
    const int count = static_cast<int>(gardens->Locations().size() + gardens->TrophyLocations().size());
    Ref<Object> current;
    // Counting down adds the highest index first, which puts it at the top. One index covers both
    // kinds: 10 gardens and 2 trophy locations give rows 11 to 0.
    for (int index = count - 1; index >= 0; index--) {
        DecorLocationView& row = Object::Copy(*decorLocationPrefab_, scrollView_->Content().Get());
        row.Host().SetName(fmt::format("view_{:02}", index));
        row.Setup(*gardens->GetLocationByIndex(index), *this);
        row.ActionButton().OnClick.Add(*this, [this, index] { Visit(index); });
        rectLayout_->Add(&row);
        if (index == gardens->CurrentLocationIndex()) current = &row.Host();
    }
    // PositionOf needs the rows laid out, so the rebuild comes first. UpdateVisibility comes last,
    // so that pictures are chosen around the position just set.
    RebuildLayout(*scrollView_->Content());
    if (current) scrollView_->SetPosition(scrollView_->PositionOf(*current));
    rectLayout_->UpdateVisibility();
}

void WinDecorLocations::OnClose(bool isForced) {
    std::vector<ResourceTaskList> all;
    for (const auto* row : scrollView_->Content()->GetAllInChildren<DecorLocationView>())
        all.push_back(row->ResourceTasks());
    pictures_->StopProcess(all, [](const ResourceTaskList& pictures) {
        for (const auto& picture : pictures) picture->UnLoad(true);
    });
    WindowAbstract::OnClose(isForced);
}

void WinDecorLocations::Visit(int location) {
    auto* screen = dynamic_cast<MainScreen*>(Container::Get<IScenesManager>()->CurSceneObject().Get());
    if (!screen) return LogError("Current scene isn't MainScreen!");
    screen->ChangeDecorLocation(location);
    Close();
}

void WinDecorLocations::Describe() {
    using W = WinDecorLocations;
    Class<W> c("Game.Windows.WinDecorLocations");
    c.bases<WindowAbstract>();
    c.method("Initialize", &W::Initialize);
    c.parts<&W::scrollView_, &W::rectLayout_, &W::decorLocationPrefab_, &W::customBack_>();
}

}  // namespace Game::Windows
