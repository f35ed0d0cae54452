// The game's pictures: read from the content when they are first asked for, and kept as long as they are shown.
#pragma once
#include <map>
#include <string>

#include "platform/content/content.h"
#include "platform/render/decoding.h"
#include "platform/render/pages.h"
#include "platform/render/sprites.h"

namespace gfx {

class Pictures {
  public:
    // All three outlive it.
    Pictures(Content& content, Device& device, Pages& pages);
    ~Pictures();
    Pictures(const Pictures&) = delete;

    // "group:name", in any letters. Null, with one error line, when there is none or it is damaged.
    std::shared_ptr<const Sprite> Find(std::string_view name);
    // Threads decode it until it is asked for.
    void Expect(std::string_view name);
    // One more step of what Find() does at once, of a millisecond at most.
    SpriteState Bring(std::string_view name);
    void DropUnused();

    // A picture may be decoded while the window still opens: Begin() it before there is a device, and Expect() it here.
    static std::shared_ptr<Decoding> Begin(Content& content, const std::string& name);
    void Expect(const std::shared_ptr<Decoding>& begun);

  private:
    // A picture that was read at once, or a page with many.
    struct Sheet {
        std::string picture;                // one of them
        std::optional<Pages::Place> place;  // none for a texture of its own
        std::vector<std::shared_ptr<Sprite>> sprites;
    };
    // An expected picture, and how far it has come.
    struct Arriving;

    void DropUnheld();
    // Empties the last layers of the pages, if there is room for what lies there.
    void MoveTogether();
    bool MoveBelow(int layer, Sheet& sheet);
    void Load(const std::string& name);
    SpriteState Step(Arriving& arriving, int pixelsAtOnce);
    void Receive(Arriving& arriving);
    void FindRoom(Arriving& arriving);
    void ReceivePlanes(Arriving& arriving, Planes& planes);
    void CountLarge(const Pixels& pixels);
    void Show(const Arriving& arriving);

    Content& content_;
    Device& device_;
    Pages& pages_;
    std::map<std::string, std::shared_ptr<const Sprite>, LessIgnoringCase> sprites_;  // null: there is none
    std::map<std::string, Sheet> sheets_;
    size_t largePixels_ = 0;  // in textures of their own, since unheld ones were dropped
    std::map<std::string, std::shared_ptr<Arriving>, LessIgnoringCase> expected_;  // by the names of pictures
};

}  // namespace gfx
