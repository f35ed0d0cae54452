/*
 * Runs the main screen: it builds the view of a garden or trophy room from a template and slides
 * the panels to match the view mode. OnInit subscribes to the services and fills the screen;
 * pictures are unloaded in OnDeactivate and loaded again in OnActivate. The mode changes only in
 * SetViewMode, which refuses while PanelsAnimCount() is above zero. The index of the garden, its
 * view and the components found in it change together in CreateDecorLocation.
 */
#include "game/main_screen/main_screen.h"

#include "engine/core/container.h"
#include "engine/services/local_notifications.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/cloud_save/cloud_helper.h"
#include "game/economy/player_game.h"
#include "game/hud/counters.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/settings/remote_config.h"
#include "game/tutorial/tutorial.h"
#include "game/windows/rating.h"
#include "platform/base/cleanup.h"
#include "platform/base/format.h"
#include "platform/objects/template.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game {

// OnInit picks these by position, so their order has to match the buttons there.
static constexpr const char* ownWindows[] = {"WinCollections", "WinDecorLocations"};

// Windows that the player has requested from this screen must not open after they have turned to something else.
static void RemoveOwnWindowsFromQueue() {
    for (const char* name : ownWindows) Container::Get<IWindowsManager>()->RemoveWindowFromQueue(name);
}

void MainScreen::OnInit() {
    LocationScene::OnInit();
    const auto gardens = Container::Get<IDecorLocationsManager>();
    gardens->OnLocationChanged.Add(*this, &MainScreen::OnLocationChanged);
    // If panels are sliding, the mode stays as it is, but the stages are updated all the same.
    gardens->OnUpdateLocationView.Add(*this, [this] {
        SetViewMode(ViewMode::Default);
        if (decorLocation_) decorLocation_->UpdateStages();
    });
    btnPlay_->OnClick.Add(*this, &MainScreen::OnClickPlay);
    btnBack_->OnClick.Add(*this, &MainScreen::OnClickBack);
    const auto opens = [this](const Ref<Button>& button, const char* window) {
        button->OnClick.Add(*this, [window] { Container::Get<IWindowsManager>()->PushWindowOnce(window); });
    };
    opens(btnCollections_, ownWindows[0]);
    opens(btnDecorWin_, ownWindows[1]);
    const auto content = Container::Get<MergeGames::IMergeGameResourceManager>();
    content->OnCollectionsPropsChanged.Add(*this, &MainScreen::UpdateCollectionsCounter);
    btnRateUs_->OnClick.Add(*this, [this] { Open("WinRateUs")->OnClosed.Add(*this, &MainScreen::UpdateRateUs); });
    Container::Get<IPlayerGame>()->XpPointsHandler().OnLevelChanged.Add(*this, [this](int) { OnLevelChanged(); });
    Container::Get<IGameRemoteConfig>()->OnActivateNewConfig.Add(*this, &MainScreen::UpdateRateUs);
    // The events above only report changes, so the initial state is set by calling their handlers.
    // OnLevelChanged includes UpdateRateUs.
    OnLocationChanged();
    UpdateCollectionsCounter();
    OnLevelChanged();
}

void MainScreen::OnActivate() {
    LocationScene::OnActivate();
    if (mode_ == ViewMode::Undefined) SetViewMode(ViewMode::Default, true);  // after the script's extern_OnInit
    LoadPictures(shown_);
    UpdateRateUs();
    const auto gardens = Container::Get<IDecorLocationsManager>();
    // Taken out even if the method returns below, so a requested stage isn't opened on some later
    // visit.
    const int stage = std::exchange(gardens->RestoreStage, -1);
    if (!decorLocation_ || mode_ != ViewMode::Default) return;
    decorLocation_->UpdateStages();
    if (Container::Get<ITutorial>()->IsCompleted("main_screen_click_on_decor_action"))
        decorLocation_->OnClickActionSpot(stage);
}

// The player always returns to the current garden and all panels, even if a sign was selected or another garden visited.
void MainScreen::OnDeactivate() {
    scriptAnimCount_ = 0;  // or a movement that the script never ends would keep the view mode for good
    if (decorLocation_) decorLocation_->ExitFromDecorAction();
    OnClickBack();
    LocationScene::OnDeactivate();
    RemoveOwnWindowsFromQueue();
    // Comes after OnClickBack, which may have started to load the pictures of the current garden.
    UnloadPictures();
}

void MainScreen::OnFocusGained() {
    LocationScene::OnFocusGained();
    ShowTrophyAnimations().RunDetached();
}

// --- View mode

bool MainScreen::IsVisit(ViewMode mode) { return mode == ViewMode::DecorViewing || mode == ViewMode::TrophyViewing; }

bool MainScreen::SetViewMode(ViewMode mode, bool isForced) {
    // Forcing skips the slide, not this test. Callers that do more for the new mode have to check
    // the result.
    if (mode == mode_ || PanelsAnimCount() > 0) return false;
    const bool isHome = mode == ViewMode::Default || mode == ViewMode::Undefined;
    // The slides aren't awaited. They keep PanelsAnimCount() above zero until the last panel
    // arrives, and so block the next change of mode.
    Slide(btnBackAnim_, IsVisit(mode), isForced).RunDetached();
    Slide(topBar_, isHome, isForced).RunDetached();
    Slide(eventsAnim_, isHome, isForced).RunDetached();
    Slide(footerPanel_, isHome, isForced).RunDetached();
    Slide(btnRateUsAnim_, isHome, isForced).RunDetached();
    if (isHome) trophyMessage_->SetActive(false);
    // A trophy appears without the player asking for it, so the windows that they requested stay
    // in the queue in that case.
    if (!isHome && mode != ViewMode::TrophyAppear) RemoveOwnWindowsFromQueue();
    // The mode is set before the hook, so a script that reads VMode there gets the new one.
    const ViewMode before = std::exchange(mode_, mode);
    Script().CallFunction("extern_OnViewModeChange", before, mode);
    CheckTutorial();
    return true;
}

Task<> MainScreen::Slide(Ref<UI::RectTransformAnim> panel, bool isShown, bool isForced) {
    panelsAnimCount_++;
    // Also lowers the count if the task is destroyed during the slide, which would otherwise block
    // the view mode for good. It runs before the test below, so of five sliding panels only the
    // last, which takes the count from 1 to 0, calls CheckTutorial.
    Cleanup arrived([this] { panelsAnimCount_--; });
    co_await (isShown ? panel->Show(isForced) : panel->Hide(isForced));
    arrived.Run();
    if (PanelsAnimCount() == 0) CheckTutorial();
}

void MainScreen::EndPanelAnim() {
    // OnDeactivate resets the count while a movement of the script may still be under way. Its
    // late end must not make the count negative, which would hide a sliding panel from
    // PanelsAnimCount(): 1 + -1 is 0.
    if (scriptAnimCount_ == 0) return;
    scriptAnimCount_--;
    if (PanelsAnimCount() == 0) CheckTutorial();
}

bool MainScreen::SetRestoring(bool isRestoring) {
    return SetViewMode(isRestoring ? ViewMode::DecorAction : ViewMode::Default);
}

void MainScreen::UpdateCollectionsCounter() {
    const int count = Container::Get<MergeGames::IMergeGameResourceManager>()->GetCollectionsRewardCount();
    collectionsCounter_->SetActive(count > 0);
    collectionsCount_->SetText(fmt::format("{}", count));
}

// From level 6 on, the player is asked for permission to send notifications.
void MainScreen::OnLevelChanged() {
    constexpr int knowsTheGame = 6;
    // OnInit gets here too, so players who are already past that level are covered. The call is
    // repeated at each later level.
    if (Container::Get<IPlayerGame>()->XpPointsHandler().Level() >= knowsTheGame)
        Container::Get<ILocalNotificationProvider>()->SetupNotificationSettings();
    UpdateRateUs();
}

void MainScreen::UpdateRateUs() {
    const auto rating = Container::Get<IRateUsController>();
    btnRateUs_->Host().SetActive(rating->CanShowRateUs());
    // Without diamonds to win, the whole parent of the text is hidden, so the 0 in it is never
    // seen.
    rateUsReward_->Host().Parent()->SetActive(rating->RewardDiamondsCount() > 0);
    rateUsReward_->SetText(Format(Translated("main_screen", "RATE_US"), rating->RewardDiamondsCount()));
}

// --- Garden

void MainScreen::OnLocationChanged() {
    const auto gardens = Container::Get<IDecorLocationsManager>();
    CreateDecorLocation(-1);
    // The current garden gets this screen to report to, through IGardenScreen. A visited one gets
    // null in ChangeDecorLocation.
    if (decorLocation_) decorLocation_->Setup(this);
    if (trophyLocation_) trophyLocation_->Setup(gardens->CurrentTrophyLocation(), NewTrophies::Show);
}

void MainScreen::CreateDecorLocation(int index) {
    const auto location = Container::Get<IDecorLocationsManager>()->GetLocationByIndex(index);
    const auto file = location ? Template::Load("decor/" + location->ResId) : nullptr;
    // Nothing has changed yet at this point, so a missing location or template leaves the old view
    // in place.
    if (!file) return;
    shown_ = index;
    if (IsActive()) LoadPictures(index);
    if (view_) Destroy(*view_);
    // The placeholder stays in the scene, inactive, because each new view takes its parent and its
    // position among the siblings from it.
    view_ = &Object::Copy(file->Root(), decorPlaceholder_->Parent());
    view_->SetIndex(decorPlaceholder_->Index());
    decorPlaceholder_->SetActive(false);
    // Either may be null, depending on the template. ChangeDecorLocation tells a garden from the
    // trophy room by that.
    decorLocation_ = view_->Get<UiDecorLocation>();
    trophyLocation_ = view_->Get<UiTrophyLocation>();
    Movements().RegisterAll(*view_);
}

std::vector<ResourceLoadTask> MainScreen::GetResourcesForLoading() {
    // Kept as well as returned, so that UnloadPictures can later release what the caller loads.
    return pictures_ = Container::Get<IDecorLocationsManager>()->GetDecorLocationResourcesForLoad(-1);
}

void MainScreen::LoadPictures(int index) {
    // Has to come first: the assignment below replaces the only list of what is to be unloaded.
    UnloadPictures();
    pictures_ = Container::Get<IDecorLocationsManager>()->GetDecorLocationResourcesForLoad(index);
    for (const ResourceLoadTask& task : pictures_) task.LoadAsync().RunDetached();
}

void MainScreen::UnloadPictures() {
    for (const ResourceLoadTask& task : std::exchange(pictures_, {})) task.UnloadResource(LogLevel::Mute);
}

void MainScreen::ChangeDecorLocation(int index) {
    const auto gardens = Container::Get<IDecorLocationsManager>();
    CreateDecorLocation(index);
    if (decorLocation_) {
        decorLocation_->Setup(nullptr);
        if (SetViewMode(ViewMode::DecorViewing)) decorLocation_->PlayAllAnimations().RunDetached();
    } else if (trophyLocation_) {
        if (const auto tutorial = Container::Get<ITutorial>(); tutorial->IsActive()) tutorial->Close();
        trophyLocation_->Setup(std::dynamic_pointer_cast<TrophyLocation>(gardens->GetLocationByIndex(index)),
                               NewTrophies::Show);
        if (!SetViewMode(ViewMode::TrophyViewing)) return;
        trophyMessage_->SetActive(!gardens->AllDecorsCompletedFlag());
        trophyLocation_->PlayAllAnimations().RunDetached();
    }
}

void MainScreen::OnClickBack() {
    if (!IsVisit(mode_) || PanelsAnimCount() > 0) return;  // the garden may only change together with the panels
    // Both are stopped before OnLocationChanged replaces the view that they animate.
    if (decorLocation_) decorLocation_->CancelAnimation();
    if (trophyLocation_) trophyLocation_->CancelAnimation();
    OnLocationChanged();
    SetViewMode(ViewMode::Default);
}

void MainScreen::OnDecorStageCompleted() {
    CallScriptHook("extern_OnDecorStageCompleted");
    Container::Get<ICloudHelper>()->ScheduleUploadProgress(20);
}

// The bars that a prize's currencies are flying to disappear while a trophy is shown.
Task<> MainScreen::ShowTrophyAnimations() {
    while (!Container::Get<UI::ICurrencyUIHandlersManager>()->IsQuiet()) co_await NextFrame();
    // The wait may have taken many frames, so the state is checked after it. SetViewMode comes
    // last, because it already moves the panels.
    if (!trophyLocation_ || mode_ != ViewMode::Default || !trophyLocation_->HasTrophyAnimations()) co_return;
    if (!InFocus()) co_return;
    if (!SetViewMode(ViewMode::TrophyAppear)) co_return;
    hasAnimations_ = true;
    // Runs at the end, and also if the task is destroyed early. The mode may only be restored
    // while the screen still exists.
    const Cleanup shown([this] {
        hasAnimations_ = false;
        if (StillExists()) SetViewMode(ViewMode::Default);
    });
    co_await trophyLocation_->ShowTrophyAnimations();
}

void MainScreen::Describe() {
    Enumeration<ViewMode> modes("Game.ViewMode");
    modes.value("Undefined", ViewMode::Undefined);
    modes.value("Default", ViewMode::Default);
    modes.value("DecorAction", ViewMode::DecorAction);
    modes.value("DecorViewing", ViewMode::DecorViewing);
    modes.value("TrophyViewing", ViewMode::TrophyViewing);
    modes.value("TrophyAppear", ViewMode::TrophyAppear);

    Class<MainScreen> c("Game.MainScreen");
    c.bases<LocationScene>();
    c.parts<&MainScreen::decorPlaceholder_, &MainScreen::trophyMessage_, &MainScreen::topBar_, &MainScreen::eventsAnim_,
            &MainScreen::footerPanel_, &MainScreen::btnBackAnim_, &MainScreen::btnRateUsAnim_, &MainScreen::btnRateUs_,
            &MainScreen::rateUsReward_, &MainScreen::btnPlay_, &MainScreen::btnBack_, &MainScreen::btnCollections_,
            &MainScreen::btnDecorWin_, &MainScreen::collectionsCounter_, &MainScreen::collectionsCount_>();
    c.property("VMode", &MainScreen::VMode);
    c.property("PanelsAnimCount", &MainScreen::PanelsAnimCount);
    // Covers trophies, whatever is reported through SetHasAnimations, and panels on their way,
    // including those that the script moves.
    c.property("HasAnimations",
               +[](const MainScreen& screen) { return screen.hasAnimations_ || screen.PanelsAnimCount() > 0; });
    c.method("StartPanelAnim", &MainScreen::StartPanelAnim);
    c.method("EndPanelAnim", &MainScreen::EndPanelAnim);
    c.method("SetViewMode", &MainScreen::SetViewMode);
    c.method("ChangeDecorLocation", &MainScreen::ChangeDecorLocation);
    c.method("OnClickPlay", &MainScreen::OnClickPlay);
    c.method("CheckTutorial", &MainScreen::CheckTutorial);
    c.method("OnDecorStageCompleted", &MainScreen::OnDecorStageCompleted);
    c.method("ShowTrophyAnimations", &MainScreen::ShowTrophyAnimations);
}

}  // namespace Game
