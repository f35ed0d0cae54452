// Small pictures and letters side by side on the layers of one texture, so that a whole screen is drawn in a few calls.
#pragma once
#include <functional>
#include <optional>

#include "platform/render/sprites.h"

namespace gfx {

class Pages {
  public:
    static constexpr int Side = 1024;         // of a layer
    static constexpr int Largest = Side - 4;  // what is larger needs a texture of its own

    struct Place {
        int layer = 0, x = 0, y = 0, width = 0, height = 0;
    };

    explicit Pages(Device& device);

    const std::shared_ptr<Texture>& GetTexture() const { return texture_; }
    Place Add(const Pixels& pixels);
    // The same in steps: a place, then all rows from 0 to the number for its height, some at a time. They are counted in
    // multiples of 4 and begin with the edge: the outermost pixels are repeated around the picture, so that a stretched
    // one doesn't fade there.
    Place Reserve(int width, int height);
    // A short step towards a place, since the texture may have to grow. The first one is the longest and wants a new frame
    // (Decoding); when the answer is Ready, reserving takes no time any more.
    SpriteState Prepare(int width, int height);
    static int RowsOf(int height);
    void Write(const Place& place, const Pixels& pixels, int from, int to);
    void Free(const Place& place);
    void FreeLayers();  // the last ones, as long as nothing lies there
    // The last layer, if what lies there finds room on the others; 0 if not.
    int SpareLayer() const;
    std::optional<Place> ReserveBelow(int layer, int width, int height);  // only on those before it
    // Called before the texture grows, for which it copies all pages: whoever holds places frees what nobody needs.
    std::function<void()> makeRoom;

  private:
    Place Find(int width, int height);
    std::vector<Place>::iterator FindFree(int width, int height, int layers);
    std::optional<Place> TakeFree(int width, int height, int layers);
    void AddFree(Place place);
    void AddLayer();

    std::shared_ptr<Texture> texture_;
    std::vector<int> used_;    // places of each layer
    std::vector<Place> free_;  // they don't overlap
    bool isGrowing_ = false;
};

}  // namespace gfx
