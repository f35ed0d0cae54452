/*
 * Registers the classes of scenes with the type descriptions through which scripts use them. Most
 * classes describe themselves, and this function only calls them one after another. Nothing is
 * found automatically, so a new class needs a call here or inside a Describe that is already
 * called.
 */
#include "engine/scenes/camera_effects.h"
#include "engine/scenes/camera_manager.h"
#include "engine/scenes/chapters.h"
#include "engine/scenes/closeups.h"
#include "engine/scenes/flashlight.h"
#include "engine/scenes/items/frame_animation.h"
#include "engine/scenes/items/game_cursor.h"
#include "engine/scenes/items/item_found.h"
#include "engine/scenes/items/items_collection.h"
#include "engine/scenes/items/layout_position.h"
#include "engine/scenes/items/playing_items.h"
#include "engine/scenes/items/polygons.h"
#include "engine/scenes/items/scene_item_button.h"
#include "engine/scenes/location_messages.h"
#include "engine/scenes/location_scene.h"
#include "engine/scenes/particles_manager.h"
#include "engine/scenes/scene_res_loader.h"
#include "engine/scenes/scene_tools.h"
#include "engine/scenes/scenes_service.h"
#include "engine/scenes/touch/input_manager.h"
#include "platform/types/describe.h"

using namespace DeduzUrazod;

void DescribeScenes() {
    AnimationHandler::Describe();
    BackButtonHandler::Describe();
    CamFittedScene::Describe();
    // Also registers CanvasCameraSetup, which therefore has no line of its own.
    CameraManager::Describe();
    // Covers the effect classes CameraEffectAbstract and GrayscaleEffect as well.
    CameraEffects::Describe();
    FlashlightEffect::Describe();
    FrameCloseupHandler::Describe();
    FullScreenCloseupHandler::Describe();
    InputSystem::InputManager::Describe();
    LayoutPosition::Describe();
    LayoutPositionSetter::Describe();
    ParticlesGroup::Describe();
    ParticlesManager::Describe();
    SceneTools::Describe();
    AnimationHelper::Describe();
    Polygon::Describe();
    PolygonsController::Describe();
    SceneItemAbstract::Describe();
    SceneItemAnimation::Describe();
    SceneItemButton::Describe();
    SceneItemParticle::Describe();
    SceneItemVideo::Describe();
    DescribeGameCursor();
    SceneItemsCollection::Describe();
    SceneResLoader::Describe();
    SortingOrderProvider::Describe();
    TheoraVideoPlayerAbstract::Describe();
    TheoraVideoPlayer::Describe();
    TheoraVideoPlayerUi::Describe();

    // Registers IChapter too, the type of the chapters that the manager hands to scripts.
    IChaptersManager::Describe();

    // This interface is described in place. Scripts can send and cancel messages through it, and a
    // further method would have to be added here before they could call it by name.
    Class<ILocationMessageDispatcher> messages("DeduzUrazod.ILocationMessageDispatcher");
    messages.method("SendMessage", &ILocationMessageDispatcher::SendMessage);
    messages.method("CancelMessage", &ILocationMessageDispatcher::CancelMessage);
    messages.method("CancelMessages", &ILocationMessageDispatcher::CancelMessages);

    FadeScreen::Describe();
    ScenesManager::Describe();
    SceneBase::Describe();
    LocationScene::Describe();
}
