// The game's pictures: read from the content on first use, and kept as long as they are shown.
#pragma once
#include <cstddef>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/content/content.h"
#include "platform/render/atlas.h"
#include "platform/render/decoding.h"
#include "platform/render/sprites.h"

namespace pond::gfx {

class Pictures {
  public:
    // All three must outlive this object.
    Pictures(Content& content, Device& device, Atlas& atlas);
    ~Pictures();
    Pictures(const Pictures&) = delete;

    // `name` is "group:name", in upper or lower case. Logs one error and returns null if it is missing or damaged.
    std::shared_ptr<const Sprite> Find(std::string_view name);
    // Starts decoding a picture on other threads, since it will be needed soon.
    void Preload(std::string_view name);
    // Does the next step of what Find() does at once. Takes a millisecond at most.
    SpriteState LoadStep(std::string_view name);
    void DropUnused(bool keepsExpected = false);  // see FreeSprites()

    // A picture can be decoded while the window is still opening: Begin() it without a device, and Preload() it here.
    static std::shared_ptr<Decoding> Begin(Content& content, const std::string& name);
    void Preload(const std::shared_ptr<Decoding>& begun);

  private:
    // The contents of one file: a single picture, or a page with many.
    struct Sheet {
        std::string picture;              // name of one of them
        std::optional<Atlas::Slot> slot;  // empty for a texture of its own
        std::vector<std::shared_ptr<Sprite>> sprites;
    };
    // An expected picture, and its progress.
    struct Arriving;

    void DropUnheld();
    void DropExpected(bool onlyOld);
    // Moves the pictures on the last layers of the atlas to others, if these have room.
    void CompactAtlas();
    bool MoveToLowerLayer(int layer, Sheet& sheet);
    void Load(const std::string& name);
    SpriteState Step(Arriving& arriving);
    void Receive(Arriving& arriving);
    void FindRoom(Arriving& arriving);
    void ReceivePlanes(Arriving& arriving, Planes& planes);
    void CountLarge(const Pixels& pixels);
    void Show(const Arriving& arriving);

    Content& content_;
    Device& device_;
    Atlas& atlas_;
    std::map<std::string, std::shared_ptr<const Sprite>, LessIgnoringCase> sprites_;  // null if it doesn't exist
    std::map<std::string, Sheet> sheets_;
    size_t largePixels_ = 0;  // loaded into textures of their own since the last DropUnheld()
    std::map<std::string, std::shared_ptr<Arriving>, LessIgnoringCase> expected_;  // by picture name
};

}  // namespace pond::gfx
