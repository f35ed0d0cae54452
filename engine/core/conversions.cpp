/*
 * Describes the canvas, the screen and the camera's view as rectangles and carries a point over by
 * its relative place in them. The four conversions differ only in which two rectangles they pass
 * to Map(), and each pair undoes the other apart from rounding. The rectangles are read anew at
 * each call, so moving or resizing takes effect at once.
 */
#include "engine/core/conversions.h"

#include "platform/objects/object.h"
#include "platform/ui/camera.h"
#include "platform/ui/canvas.h"

namespace DeduzUrazod::Utils {
namespace {

// Converts a point from one rectangle to the same place in another.
Vector2 Map(Vector2 point, const Rect& from, const Rect& to) {
    // With x = 5, a source from 0 to 10 and a target that starts at 100 and is 200 wide, the
    // result is 200. The source needs a width and height other than zero.
    return {to.x + (point.x - from.x) / from.width * to.width, to.y + (point.y - from.y) / from.height * to.height};
}

Rect AreaOf(const Canvas& canvas) {
    const auto corners = canvas.Host().WorldCorners();
    const Vector2 size = corners[2] - corners[0];
    return {corners[0].x, corners[0].y, size.x, size.y};
}

Rect AreaOfScreen() { return {0, 0, TheScreen().Pixels().x, TheScreen().Pixels().y}; }

Rect AreaOf(const Camera& camera) {
    const Vector2 middle = camera.Host().WorldPosition();
    // The camera's size is half the height it sees; the width follows the screen's shape. Size 5
    // on 2000 x 1000 pixels gives a half of 10 x 5, so an area of 20 x 10.
    const Vector2 half{camera.Size() * AreaOfScreen().width / AreaOfScreen().height, camera.Size()};
    return {middle.x - half.x, middle.y - half.y, 2 * half.x, 2 * half.y};
}

}  // namespace

Vector2 CanvasToScreenPoint(Vector2 point, const Canvas& canvas) { return Map(point, AreaOf(canvas), AreaOfScreen()); }
Vector2 ScreenToCanvasPoint(Vector2 point, const Canvas& canvas) { return Map(point, AreaOfScreen(), AreaOf(canvas)); }
Vector2 CanvasToWorldPoint(Vector2 point, const Canvas& canvas, const Camera& camera) {
    return Map(point, AreaOf(canvas), AreaOf(camera));
}
Vector2 WorldToCanvasPoint(Vector2 point, const Camera& camera, const Canvas& canvas) {
    return Map(point, AreaOf(camera), AreaOf(canvas));
}

Vector2 RotatePoint(Vector2 point, float angle) {
    const double radians = angle * 0.017453292f, sine = std::sin(radians), cosine = std::cos(radians);
    return {static_cast<float>(std::trunc(point.x * cosine - point.y * sine + 0.5)),
            static_cast<float>(std::trunc(point.x * sine + point.y * cosine + 0.5))};
}

}  // namespace DeduzUrazod::Utils
