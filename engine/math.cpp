#include "engine/math.h"

Vector2 Matrix::ApplyInverse(Vector2 p) const {
	float determinant = xx * yy - xy * yx;
	if (determinant == 0) return {}; // something of no size: everything is at its origin
	p -= origin;
	return {(yy * p.x - yx * p.y) / determinant, (xx * p.y - xy * p.x) / determinant};
}

Matrix Matrix::operator*(const Matrix& inner) const {
	Matrix m;
	m.xx = xx * inner.xx + yx * inner.xy;
	m.xy = xy * inner.xx + yy * inner.xy;
	m.yx = xx * inner.yx + yx * inner.yy;
	m.yy = xy * inner.yx + yy * inner.yy;
	m.origin = Apply(inner.origin);
	return m;
}

float TurnOf(float degrees) {
	if (degrees >= 0 && degrees < 360) return degrees;
	float turn = std::fmod(degrees, 360.0f);
	if (turn < 0) turn += 360;
	return turn < 360 ? turn : 0; // a tiny negative angle rounds up to the full turn
}

Rect Overlap(Rect a, Rect b) {
	float x = std::max(a.x, b.x), right = std::min(a.x + a.width, b.x + b.width);
	float y = std::max(a.y, b.y), top = std::min(a.y + a.height, b.y + b.height);
	return {x, y, std::max(right - x, 0.0f), std::max(top - y, 0.0f)};
}
