// Draws the frames. Owns the graphics device, its textures with pictures and glyphs, and the draw list.
#pragma once
#include <memory>

#include "platform/render/draw_list.h"
#include "platform/render/pictures.h"
#include "platform/text/fonts.h"

struct SDL_Window;

namespace pond {
class Content;
}

namespace pond::app {

class Drawing {
  public:
    Drawing(Content& content, SDL_Window* window);  // without a window, nothing is really drawn
    ~Drawing();
    Drawing(const Drawing&) = delete;

    void Draw();  // draws the current content of the screen
    // Shows what was drawn. If nothing was, as between two runs, the previous frame stays on the screen.
    void Present() {
        if (!list_.vertices.empty()) device_->Present();
    }
    gfx::Pixels Read() { return device_->Read(); }
    void Preload(const std::shared_ptr<gfx::Decoding>& begun) { pictures_.Preload(begun); }

  private:
    void DrawCover(Color color);

    std::unique_ptr<gfx::Device> device_;
    gfx::Atlas atlas_;
    gfx::Pictures pictures_;
    std::unique_ptr<lettering::Fonts> fonts_;
    gfx::DrawList list_;
    std::shared_ptr<gfx::Texture> white_;  // created on first use
};

}  // namespace pond::app
