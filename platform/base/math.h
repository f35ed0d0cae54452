// Vectors, colours, rectangles and 2D transforms. x points right, y points up.
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>

#include "platform/base/namespace.h"

namespace pond {

inline constexpr float Pi = std::numbers::pi_v<float>;

struct Vector2 {
    float x = 0, y = 0;
    constexpr Vector2() = default;
    constexpr Vector2(float x, float y) : x(x), y(y) {}
    friend constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vector2 operator*(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }
    friend constexpr Vector2 operator*(Vector2 a, float s) { return {a.x * s, a.y * s}; }
    friend constexpr Vector2 operator/(Vector2 a, float s) { return {a.x / s, a.y / s}; }
    friend constexpr bool operator==(Vector2, Vector2) = default;
    float Length() const { return std::hypot(x, y); }
};

struct Vector3 {
    float x = 0, y = 0, z = 0;
    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vector3(Vector2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
    constexpr Vector2 XY() const { return {x, y}; }
    friend constexpr Vector3 operator+(Vector3 a, Vector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr Vector3 operator-(Vector3 a, Vector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr Vector3 operator*(Vector3 a, float s) { return {a.x * s, a.y * s, a.z * s}; }
    friend constexpr bool operator==(Vector3, Vector3) = default;
};
constexpr float Dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

// Not premultiplied with alpha; that happens when vertices are created.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    friend constexpr Color operator*(Color p, Color q) { return {p.r * q.r, p.g * q.g, p.b * q.b, p.a * q.a}; }
    friend constexpr bool operator==(Color, Color) = default;
};

// x and y are the lower left corner.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    constexpr float XMax() const { return x + width; }
    constexpr float YMax() const { return y + height; }
    constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    constexpr Vector2 Size() const { return {width, height}; }
    constexpr bool Contains(Vector2 p) const { return p.x >= x && p.x < XMax() && p.y >= y && p.y < YMax(); }
    friend constexpr bool operator==(Rect, Rect) = default;
};

// The smallest rectangle that contains all added points. Without any, its size is negative, and it overlaps nothing.
struct BoundingBox {
    Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    constexpr void Add(Vector2 p) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    constexpr Rect ToRect() const { return {low.x, low.y, high.x - low.x, high.y - low.y}; }
};

constexpr float Lerp(float a, float b, float t) { return a + (b - a) * t; }
constexpr Vector2 Lerp(Vector2 a, Vector2 b, float t) { return {Lerp(a.x, b.x, t), Lerp(a.y, b.y, t)}; }
constexpr Vector3 Lerp(Vector3 a, Vector3 b, float t) {
    return {Lerp(a.x, b.x, t), Lerp(a.y, b.y, t), Lerp(a.z, b.z, t)};
}
constexpr Color Lerp(Color a, Color b, float t) {
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

// A 2D affine transform: (x, y) -> (a x + c y + tx, b x + d y + ty).
struct Matrix2D {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
    constexpr Vector2 Apply(Vector2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // Applies q first, then p.
    friend constexpr Matrix2D operator*(const Matrix2D& p, const Matrix2D& q) {
        return {p.a * q.a + p.c * q.b, p.b * q.a + p.d * q.b,          p.a * q.c + p.c * q.d,
                p.b * q.c + p.d * q.d, p.a * q.tx + p.c * q.ty + p.tx, p.b * q.tx + p.d * q.ty + p.ty};
    }
    constexpr float Determinant() const { return a * d - b * c; }
    // Returns all zeros if there is no inverse (a scale of 0), so that hit tests find nothing.
    constexpr Matrix2D Inverse() const {
        float det = Determinant();
        if (det == 0) return {0, 0, 0, 0, 0, 0};
        return {d / det, -b / det, -c / det, a / det, (c * ty - d * tx) / det, (b * tx - a * ty) / det};
    }
    friend constexpr bool operator==(const Matrix2D&, const Matrix2D&) = default;
};

}  // namespace pond
