/*
 * Puts a blurred picture of the current garden behind a screen or window while the component is
 * enabled. IsWanted is asked once, on enabling, so a window that opens later doesn't take the
 * picture away. Show swaps the image's picture and colour, and OnDisabled removes the picture and
 * brings the old colour back. The finished picture is kept in the manager's BlurBack under a text
 * id, so backgrounds share it.
 */
#include "game/decor/area_background.h"

#include <fmt/format.h>

#include "engine/core/container.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/decor/ui_decor_location.h"
#include "game/decor/ui_trophy_location.h"
#include "platform/objects/template.h"
#include "platform/types/describe.h"
#include "platform/ui/painter.h"

namespace Game {
namespace {

// Returns the blurred picture of the garden. It is drawn from a temporary copy, once per garden and screen size.
std::shared_ptr<const gfx::Sprite> BlurredGarden(const Object& screen) {
    const auto gardens = Container::Get<IDecorLocationsManager>();
    const auto location = gardens->GetLocationByIndex(-1);
    if (!location) return {};
    const Vector2 size = TheScreen().CanvasSize();
    std::string id = fmt::format("{} {}x{}", location->ResId, size.x, size.y);
    if (const auto trophies = gardens->CurrentTrophyLocation())  // each trophy changes the picture
        id += fmt::format(" {}", gardens->GetReceivedTrophyItemsShown(*trophies));
    // The id is stored before the picture is made, so a template that can't be loaded leaves a
    // null picture, which is returned for the same id without another try. A garden "park" on a
    // canvas of 1920 by 1080 has the id "park 1920x1080"; after a rotation it is "park 1080x1920"
    // and a new picture is taken.
    if (std::exchange(gardens->BlurBack.id, id) == id) return gardens->BlurBack.picture;
    const auto file = Template::Load("decor/" + location->ResId);
    if (!file) return gardens->BlurBack.picture = nullptr;
    Object& garden = Object::Copy(file->Root(), &Canvas::RootAbove(screen)->Host());
    if (auto* view = garden.Get<UiDecorLocation>()) view->Setup(nullptr);
    if (auto* view = garden.Get<UiTrophyLocation>()) view->Setup(gardens->CurrentTrophyLocation(), NewTrophies::Hide);
    gardens->BlurBack.picture = TakeBlurredPicture(garden);
    Destroy(garden);
    return gardens->BlurBack.picture;
}

}  // namespace

bool AreaBackground::IsWanted() const {
    if (blurBack_ != BlurBackBehavior::Default) return blurBack_ == BlurBackBehavior::Always;
    return Container::Get<IScenesManager>()->CurSceneName() != "main_screen" &&
           !Container::Get<IWindowsManager>()->IsModalWindowOpened();
}

void AreaBackground::OnEnabled() {
    if (IsWanted()) Show();
}

void AreaBackground::OnSizeChanged() {
    // A set plain_ means that the picture is showing, so a background that wasn't wanted stays as
    // it is.
    if (plain_) Show();
}

void AreaBackground::Show() {
    const auto picture = BlurredGarden(Host());
    if (!picture) return;
    // Show runs again after a size change, when the image already has color_; saving that would
    // lose the plain colour.
    if (!plain_) plain_ = backImage_->GetColor();
    backImage_->SetPicture(picture);
    backImage_->SetColor(color_);
}

void AreaBackground::OnDisabled() {
    backImage_->SetPicture(nullptr);
    if (plain_) backImage_->SetColor(*std::exchange(plain_, {}));
}

void AreaBackground::Describe() {
    Enumeration<BlurBackBehavior> when("Game.BlurBackBehavior");
    when.value("Default", BlurBackBehavior::Default);
    when.value("Always", BlurBackBehavior::Always);
    when.value("Never", BlurBackBehavior::Never);

    Class<AreaBackground> c("Game.AreaBackground");
    c.bases<Component>();
    c.parts<&AreaBackground::backImage_, &AreaBackground::color_, &AreaBackground::blurBack_>();
}

}  // namespace Game
