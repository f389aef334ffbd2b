#pragma once

// Small values: vectors, colours, boxes and the matrix that places an object in its parent.

#include <algorithm>
#include <cmath>
#include <cstdint>

struct Vector2 {
	float x = 0, y = 0;

	Vector2& operator+=(Vector2 o) { return x += o.x, y += o.y, *this; }
	Vector2& operator-=(Vector2 o) { return x -= o.x, y -= o.y, *this; }
	float Length() const { return std::hypot(x, y); }
	bool operator==(const Vector2&) const = default;
};
inline Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
inline Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
inline Vector2 operator-(Vector2 a) { return {-a.x, -a.y}; }
inline Vector2 operator*(Vector2 a, float f) { return {a.x * f, a.y * f}; }
inline Vector2 operator*(float f, Vector2 a) { return a * f; }
inline Vector2 operator/(Vector2 a, float f) { return {a.x / f, a.y / f}; }
inline float Distance(Vector2 a, Vector2 b) { return (a - b).Length(); }

struct Vector3 {
	float x = 0, y = 0, z = 0;

	Vector3() = default;
	Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
	Vector3(Vector2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
	Vector2 XY() const { return {x, y}; }
	bool operator==(const Vector3&) const = default;
};
inline Vector3 operator+(Vector3 a, Vector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
inline Vector3 operator-(Vector3 a, Vector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
inline Vector3 operator*(Vector3 a, float f) { return {a.x * f, a.y * f, a.z * f}; }

struct Vector2Int {
	int x = 0, y = 0;
	bool operator==(const Vector2Int&) const = default;
};

// Nominally 0 to 1, but kept as set: props write 255 or negative alphas and compare them later.
struct Color {
	float r = 1, g = 1, b = 1, a = 1;
	bool operator==(const Color&) const = default;
};
inline Color operator+(Color a, Color b) { return {a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a}; }
inline Color operator-(Color a, Color b) { return {a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a}; }
inline Color operator*(Color c, float f) { return {c.r * f, c.g * f, c.b * f, c.a * f}; }

struct Color32 {
	uint8_t r = 255, g = 255, b = 255, a = 255;
	bool operator==(const Color32&) const = default;
};

// Halves go to the even neighbour.
inline Color32 ToColor32(Color c) {
	auto byte = [](float v) { return uint8_t(std::nearbyint(std::clamp(v, 0.0f, 1.0f) * 255)); };
	return {byte(c.r), byte(c.g), byte(c.b), byte(c.a)};
}
inline Color ToColor(Color32 c) { return {c.r / 255.0f, c.g / 255.0f, c.b / 255.0f, c.a / 255.0f}; }

// x and y are the lower left corner.
struct Rect {
	float x = 0, y = 0, width = 0, height = 0;
	bool Contains(Vector2 p) const { return p.x >= x && p.y >= y && p.x <= x + width && p.y <= y + height; }
	bool operator==(const Rect&) const = default;
};

Rect Overlap(Rect a, Rect b); // of no size when they don't

struct Bounds {
	Vector3 center, size;

	Vector3 Min() const { return center - size * 0.5f; }
	Vector3 Max() const { return center + size * 0.5f; }
	static Bounds FromMinMax(Vector3 min, Vector3 max) { return {(min + max) * 0.5f, max - min}; }
	bool operator==(const Bounds&) const = default;
};

// Turns points of an object's own space into its parent's (or the world's).
struct Matrix {
	float xx = 1, xy = 0, yx = 0, yy = 1; // the images of the x axis (xx, xy) and of the y axis (yx, yy)
	Vector2 origin;

	Vector2 Apply(Vector2 p) const { return {xx * p.x + yx * p.y + origin.x, xy * p.x + yy * p.y + origin.y}; }
	Vector2 ApplyInverse(Vector2 p) const;
	Matrix operator*(const Matrix& inner) const; // first inner, then this
};

constexpr float Pi = 3.14159265358979f;
inline float ToRadians(float degrees) { return degrees * (Pi / 180); }
inline float ToDegrees(float radians) { return radians * (180 / Pi); }
float TurnOf(float degrees); // the same turn in [0, 360)

// Equal but for rounding: what "approximately" means everywhere in the game.
inline bool Approximately(float a, float b) {
	return std::fabs(b - a) < std::max(0.000001f * std::max(std::fabs(a), std::fabs(b)), 8 * 1.401298e-45f);
}
