/*
 * Connects the frames of close-ups to the scenes manager. Each frame registers itself under a
 * fixed name when created and then hides until it is activated. SetRect fits it to the scene
 * shown, and a click on a close button is passed on through OnClickClose.
 */
#include "engine/scenes/closeups.h"

#include "engine/core/container.h"
#include "engine/scenes/camera_manager.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/scenes/touch/input_manager.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

void FrameCloseupHandler::OnCreated() {
    Container::Get<IScenesManager>()->RegisterCloseupHandler("default", this);
    // Either button may be missing, so null ones are skipped.
    for (const Ref<Button>& button : {backCloseButton_, closeButton_}) {
        if (button) button->OnClick.Add(*this, &FrameCloseupHandler::OnClickCloseHandler);
    }
    Host().SetActive(false);
}

void FrameCloseupHandler::OnClickCloseHandler() {
    // The input is reset before the listeners of OnClickClose run, so they do not start with
    // leftover touch state.
    if (const auto input = InputSystem::InputManager::Instance()) input->ResetInput();
    OnClickClose();
}

void FrameCloseupHandler::SetRect(Camera& camera, Vector2 middle, Vector2 size) {
    constexpr float above = 30;  // offset by which the scene is shown above the centre of the screen
    // Lowering the camera raises the picture: for a middle at y = 400 the camera goes to 370.
    camera.Host().SetWorldPosition({middle.x, middle.y - above});
    frame_->SetSize(size);
    blockerCollider_->SetSize(size);
}

void FullScreenCloseupHandler::OnCreated() {
    Container::Get<IScenesManager>()->RegisterCloseupHandler("full_screen", this);
    Host().SetActive(false);
}

void FullScreenCloseupHandler::SetRect(Camera& camera, Vector2, Vector2) {
    // Middle and size are ignored, and the blocker covers what the camera shows. The camera's size
    // and viewport must therefore be set before this call.
    blockerCollider_->SetSize(CameraManager::GetCameraWorldRect(camera).Size());
}

void BackButtonHandler::OnCreated() {
    // The object must have a Button. The switch runs detached, so the click handler returns
    // without waiting for it.
    Host().Get<Button>()->OnClick.Add(*this,
                                      [] { Container::Get<IScenesManager>()->SwitchSceneBackward().RunDetached(); });
}

void FrameCloseupHandler::Describe() {
    Class<FrameCloseupHandler> c("DeduzUrazod.FrameCloseupHandler");
    c.bases<Component>();
    c.parts<&FrameCloseupHandler::blockerCollider_, &FrameCloseupHandler::frame_>();
    c.field("backCloseButton", &FrameCloseupHandler::backCloseButton_).hidden().optional();
    c.field("closeButton", &FrameCloseupHandler::closeButton_).hidden();
}

void FullScreenCloseupHandler::Describe() {
    Class<FullScreenCloseupHandler> c("DeduzUrazod.FullScreenCloseupHandler");
    c.bases<Component>();
    c.field("blockerCollider", &FullScreenCloseupHandler::blockerCollider_).hidden();
}

void BackButtonHandler::Describe() {
    Class<BackButtonHandler> c("DeduzUrazod.BackButtonHandler");
    c.bases<Component>();
}

}  // namespace DeduzUrazod
