#include "platform/app/drawing.h"

#include "platform/base/log.h"
#include "platform/content/content.h"
#include "platform/render/gles/gles.h"
#include "platform/system_ui/system_ui.h"
#include "platform/ui/canvas.h"
#include "platform/ui/painter.h"

namespace app {

namespace {

std::unique_ptr<gfx::Device> DeviceFor(SDL_Window* window) {
    if (window) return gfx::MakeGles(window);
    return std::make_unique<gfx::Recorder>();
}

}  // namespace

Drawing::Drawing(Content& content, SDL_Window* window)
    : device_(DeviceFor(window)), pages_(*device_), pictures_(content, *device_, pages_) {
    gfx::SetDevice(device_.get());
    gfx::SetSprites([this](std::string_view name) { return pictures_.Find(name); },
                    [this, window](std::string_view name) {
                        if (window) pictures_.Expect(name);
                    });
    try {
        fonts_ = std::make_unique<lettering::Fonts>(pages_, [&content](auto& path) { return content.BuiltIn(path); });
        lettering::SetFonts(fonts_.get());
    } catch (const std::exception& error) {
        LogError(fmt::format("The game has no letters: {}", error.what()));
    }
}

Drawing::~Drawing() {
    lettering::SetFonts(nullptr);
    gfx::SetSprites({});
    gfx::SetDevice(nullptr);
}

void Drawing::Draw() {
    list_.Clear();
    PaintCanvases(list_);
    system_ui::Paint(*device_, list_);
    device_->Draw(list_.vertices, list_.batches, TheScreen().Pixels(), TheScreen().Scale());
}

}  // namespace app
