// Packs small pictures and letters onto the layers of one texture, so that a whole screen is drawn in a few calls.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "platform/render/sprites.h"

namespace pond::gfx {

class Atlas {
  public:
    static constexpr int Side = 1024;         // width and height of a layer
    static constexpr int Largest = Side - 4;  // anything larger needs a texture of its own

    struct Slot {
        int layer = 0, x = 0, y = 0, width = 0, height = 0;
    };

    explicit Atlas(Device& device);

    const std::shared_ptr<Texture>& GetTexture() const { return texture_; }
    Slot Add(const Pixels& pixels);
    // Add() in steps: reserve a slot, then write all rows from 0 to RowsOf(height), some at a time. They are written
    // in multiples of 4 and include the edge: the outermost pixels are repeated around the picture, so that it doesn't
    // fade there when it is stretched.
    Slot Reserve(int width, int height);
    // Makes room for a slot in short steps, since the texture may have to grow. The first step is the longest and
    // returns Decoding: continue in a new frame. Once the result is Ready, Reserve() takes no time.
    SpriteState Prepare(int width, int height);
    static int RowsOf(int height);
    void Write(const Slot& slot, const Pixels& pixels, int from, int to);
    void Free(const Slot& slot);
    void FreeLayers();  // removes empty layers at the end
    // Returns the last layer if its contents should fit onto the others, else 0.
    int SpareLayer() const;
    std::optional<Slot> ReserveBelow(int layer, int width, int height);  // only on layers before `layer`
    // Called before the texture grows, which copies all layers. The owner of the slots frees unused ones in it.
    std::function<void()> makeRoom;

  private:
    Slot Find(int width, int height);
    std::vector<Slot>::iterator FindFree(int width, int height, int layers);
    std::optional<Slot> TakeFree(int width, int height, int layers);
    void AddFree(Slot slot);
    void AddLayer();

    std::shared_ptr<Texture> texture_;
    std::vector<int> used_;   // slots in use on each layer
    std::vector<Slot> free_;  // free areas, which don't overlap
    bool isGrowing_ = false;
};

}  // namespace pond::gfx
