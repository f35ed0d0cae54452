// Limits touches on a picture to its shape. The polygon is given in fractions of the picture's size, with (0, 0) at the
// lower left. It is stretched and mirrored like the picture.
#pragma once
#include <span>
#include <vector>

#include "platform/ui/visual.h"

namespace DeduzUrazod::UI {

class PolygonRaycastMask final : public Visual {
  public:
    void HitTest(PointerSearch& search) const override;
    std::vector<Vector2> Polygon() const;  // where it is now, in world units
    // A corner of the polygon, mirrored like the picture.
    Vector2 GetPathPoint(int index) const;
    void SetPathPoint(int index, Vector2 point);
    static void Describe();

  private:
    Vector2 ToPicture(Vector2 local) const;
    Vector2 Mirrored(Vector2 point) const;

    std::vector<Vector2> polyPath_;  // empty: the whole rectangle
};

// Each corner belongs to only one of its two edges, so that no crossing is counted twice.
bool IsInPolygon(std::span<const Vector2> corners, Vector2 point);

}  // namespace DeduzUrazod::UI
