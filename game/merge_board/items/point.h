// A position or size in whole cells: x counts columns from the left, y rows from the top.
#pragma once
#include "platform/base/math.h"

namespace Game {

struct Point {
    int x = 0, y = 0;
    Point() = default;
    explicit Point(int both) : x(both), y(both) {}
    Point(int x, int y) : x(x), y(y) {}
    explicit Point(Vector2 v) : x(static_cast<int>(v.x)), y(static_cast<int>(v.y)) {}  // drops the fractions
    explicit operator Vector2() const { return {static_cast<float>(x), static_cast<float>(y)}; }
    friend bool operator==(Point, Point) = default;
    friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
    friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
    friend Point operator-(Point a) { return {-a.x, -a.y}; }
    friend Point operator*(Point a, int n) { return {a.x * n, a.y * n}; }
    friend Point operator*(int n, Point a) { return a * n; }
    friend Point operator/(Point a, int n) { return {a.x / n, a.y / n}; }  // drops the fractions
};

}  // namespace Game
