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
