/*
 * Builds each frame as a draw list and hands it to the graphics device. The constructor installs
 * the device, the picture functions and the fonts for the whole program, so code that paints needs
 * no Drawing; the destructor takes them back. Draw refills the list, and Present then shows the
 * result.
 */
#include "platform/app/drawing.h"

#include "platform/base/log.h"
#include "platform/content/content.h"
#include "platform/render/gles/gles.h"
#include "platform/render/mesh.h"
#include "platform/system_ui/system_ui.h"
#include "platform/ui/canvas.h"
#include "platform/ui/painter.h"

namespace pond::app {

namespace {

std::unique_ptr<gfx::Device> DeviceFor(SDL_Window* window) {
    if (window) return gfx::MakeGles(window);
    return std::make_unique<gfx::Recorder>();
}

}  // namespace

Drawing::Drawing(Content& content, SDL_Window* window)
    : device_(DeviceFor(window)), atlas_(*device_), pictures_(content, *device_, atlas_) {
    gfx::SetDevice(device_.get());
    // Offscreen, pictures are read when they are drawn, since the time that threads take would change the play.
    gfx::SetSprites([this](std::string_view name) { return pictures_.Find(name); },
                    [this, window](std::string_view name) {
        if (window) pictures_.Preload(name);
    }, [this, window](std::string_view name) { return window ? pictures_.LoadStep(name) : gfx::SpriteState::Ready; },
                    [this](bool keepsExpected) { pictures_.DropUnused(keepsExpected); });
    try {
        fonts_ = std::make_unique<lettering::Fonts>(atlas_, [&content](auto& path) { return content.BuiltIn(path); });
        lettering::SetFonts(fonts_.get());
    } catch (const std::exception& error) {
        // fonts_ stays null and SetFonts isn't called, but the constructor still succeeds.
        LogError("Can't load the fonts: {}", error.what());
    }
}

Drawing::~Drawing() {
    // This comes before the members are destroyed, because the picture functions hold `this` and
    // the pointers lead to members.
    lettering::SetFonts(nullptr);
    gfx::SetSprites({});
    gfx::SetDevice(nullptr);
}

void Drawing::Draw() {
    list_.Clear();
    PaintCanvases(list_);
    // The order is the stacking: the cover lies over the canvases, and system dialogs stay above
    // it.
    if (TheScreen().Cover()) DrawCover(*TheScreen().Cover());
    system_ui::Paint(*device_, list_);
    device_->Draw(list_.vertices, list_.batches, TheScreen().Pixels(), TheScreen().Scale());
}

void Drawing::DrawCover(Color color) {
    if (!white_) {
        gfx::Pixels white(4, 4);
        white.data.assign(16, 0xFFFFFFFF);
        white_ = device_->MakeTexture(4, 4, gfx::TextureUse::Plain);
        white_->Upload(0, 0, 0, white);
    }
    // The origin is the middle of the canvas: at 800 by 600, the corners are at ±400 and ±300.
    const Vector2 corner = TheScreen().CanvasSize() / 2;
    gfx::Vertex* quad = list_.AddQuad(*white_);
    for (const Vector2 side : {Vector2(-1, -1), Vector2(-1, 1), Vector2(1, 1), Vector2(1, -1)}) {
        *quad++ = {
            .x = corner.x * side.x, .y = corner.y * side.y, .u = 0.5f, .v = 0.5f, .color = gfx::Premultiplied(color)};
    }
}

}  // namespace pond::app
