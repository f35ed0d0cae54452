// Lets a picture be touched only where it has its shape. The polygon is given in shares of the picture, (0, 0) at the
// lower left; where the picture stretches between its corners or is mirrored, the polygon does the same.
#pragma once
#include <span>

#include "platform/ui/visual.h"

namespace DeduzUrazod::UI {

class PolygonRaycastMask final : public Visual {
  public:
    void Reach(PointerSearch& search) const override;
    static void Describe();

  private:
    Vector2 ToPicture(Vector2 local) const;

    std::vector<Vector2> polyPath_;  // empty: the whole rectangle counts
};

// A corner belongs to one of its two edges only, so no place counts twice.
bool IsInPolygon(std::span<const Vector2> corners, Vector2 point);

}  // namespace DeduzUrazod::UI
