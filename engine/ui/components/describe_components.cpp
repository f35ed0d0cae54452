/*
 * Gathers the script descriptions of the engine's UI components into one call. Each Describe() is
 * static, so no component has to exist yet. Those of DragHelper or OptimizedScrollView, for
 * example, build a Class object under a "DeduzUrazod." name and add members to it under the names
 * that scripts use.
 */
#include "engine/ui/components/badges.h"
#include "engine/ui/components/drag_helper.h"
#include "engine/ui/components/optimized_scroll_view.h"
#include "engine/ui/components/polygon_raycast_mask.h"
#include "engine/ui/components/popup_info_prefab.h"
#include "engine/ui/components/res_loaders.h"
#include "engine/ui/components/resource_task_rect_layout.h"
#include "engine/ui/components/small_helpers.h"
#include "engine/ui/components/tavro_button.h"
#include "engine/ui/components/tavro_controls.h"
#include "engine/ui/components/tavro_image.h"
#include "engine/ui/components/warp_text.h"

using namespace DeduzUrazod;

// A component such as DragHelper doesn't call its own Describe(), so a new one needs a line here
// as well.
void DescribeComponents() {
    Badge::Describe();
    BadgeHandler::Describe();
    BadgeMultiple::Describe();
    DragHelper::Describe();
    UI::ButtonAutoClick::Describe();
    UI::EventSound::Describe();
    UI::FlipImage::Describe();
    UI::OptimizedScrollView::Describe();
    UI::OffTheEdge::Describe();
    UI::PiecesProgress::Describe();
    UI::PolygonRaycastMask::Describe();
    UI::PopupInfoPrefab::Describe();
    UI::ResourceTaskRectLayout::Describe();
    UI::SingleSpriteLoaderHelper::Describe();
    UI::TavroButton::Describe();
    UI::TavroDropDown::Describe();
    UI::TavroImage::Describe();
    UI::TavroImageResLoader::Describe();
    UI::TavroSoftMask::Describe();
    UI::TavroTextButton::Describe();
    UI::TavroToggle::Describe();
    UI::UiInputEventsBlocker::Describe();
    UI::WarpText::Describe();
}
