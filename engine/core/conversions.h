// Converts points between a canvas, the screen and a scene, and volumes between fractions and decibels.
#pragma once
#include <algorithm>
#include <cmath>

#include "platform/base/math.h"

namespace pond {
class Camera;
class Canvas;
}  // namespace pond

namespace DeduzUrazod::Utils {

// Points of a canvas are in the units of its world, points of the screen in pixels from its lower left corner.
Vector2 CanvasToScreenPoint(Vector2 point, const Canvas& canvas);
Vector2 ScreenToCanvasPoint(Vector2 point, const Canvas& canvas);
// A scene is seen by a camera that fills the canvas.
Vector2 CanvasToWorldPoint(Vector2 point, const Canvas& canvas, const Camera& camera);
Vector2 WorldToCanvasPoint(Vector2 point, const Camera& camera, const Canvas& canvas);

// Rotates a point around (0, 0), counter-clockwise by degrees. Both coordinates become whole numbers: 2.6 becomes 3, but
// -2.6 becomes -2.
Vector2 RotatePoint(Vector2 point, float angle);

constexpr float silence = 0.00001f;  // -100 dB
inline float LinearToDb(float volume) { return 20 * std::log10(std::max(volume, silence)); }
inline float DbToLinear(float decibels) { return std::pow(10.0f, decibels / 20); }

}  // namespace DeduzUrazod::Utils
