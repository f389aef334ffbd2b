#pragma once

// Small records that carry authored numbers.

#include "engine/fields.h"

namespace Kestrane {

struct RangeData {
	float m_min = 0, m_max = 0;
	bool m_hasClamped = false;

	RangeData() = default;
	RangeData(float def) : RangeData(def, def) {}
	RangeData(float min, float max) : m_min(min), m_max(max) {}
	float GetRand();
	void Clamp(); // once: the ends into 0 to 1000, and in order
	void List(Fields& f) { f("m_min", m_min), f("m_max", m_max), f("m_hasClamped", m_hasClamped); }
};

struct RangeDataInt {
	int m_min = 0, m_max = 0;

	RangeDataInt() = default;
	RangeDataInt(int def) : RangeDataInt(def, def) {}
	RangeDataInt(int min, int max) : m_min(min), m_max(max) {}
	int GetRand() const; // never m_max, unless it is m_min
	void List(Fields& f) { f("m_min", m_min), f("m_max", m_max); }
};

// Seconds.
struct TimeData {
	RangeData m_duration, m_delay;

	TimeData() = default;
	TimeData(float duration, float delay = 0) : m_duration(duration), m_delay(delay) {}
	TimeData(RangeData duration, RangeData delay = 0) : m_duration(duration), m_delay(delay) {}
	void List(Fields& f) { f("m_duration", m_duration), f("m_delay", m_delay); }
};

// A count that stops at its capacity.
struct CapacityData {
	int Max = 0, Cur = 0;
	int m_initCur = 0;

	explicit CapacityData(int max, int cur = 0) : Max(max), Cur(cur), m_initCur(cur) {}
	CapacityData(const CapacityData& other) : CapacityData(other.Max, other.Cur) {}
	CapacityData& operator=(const CapacityData&) = default;
	bool IsAny() const { return Cur > 0; }
	bool IsFull() const { return Cur == Max; }
	bool Add();
	bool Remove();
	void Reset() { Cur = m_initCur; }
};

struct GridData {
	int m_row = 0, m_col = 0;

	GridData() = default;
	GridData(int r, int c) : m_row(r), m_col(c) {}
	bool IsEqual(GridData other) const { return m_row == other.m_row && m_col == other.m_col; }
	int& operator[](int idx) { return idx == 0 ? m_row : m_col; }
	int operator[](int idx) const { return idx == 0 ? m_row : m_col; }
	void List(Fields& f) { f("m_row", m_row), f("m_col", m_col); }
};

struct ImageData {
	std::string m_spriteName;
	Vector2 m_pos, m_size;
	float m_rotation = 0;

	ImageData() = default;
	ImageData(std::string spriteName, Vector2 pos, Vector2 size, float rot)
		: m_spriteName(std::move(spriteName)), m_pos(pos), m_size(size), m_rotation(rot) {}
	ImageData(std::string spriteName, const ImageData& other)
		: ImageData(std::move(spriteName), other.m_pos, other.m_size, other.m_rotation) {}
	void List(Fields& f) {
		f("m_spriteName", m_spriteName), f("m_pos", m_pos), f("m_size", m_size), f("m_rotation", m_rotation);
	}
};

struct SpriteData {
	std::string m_id;
	SpritePtr m_sprite;

	SpriteData() = default;
	SpriteData(std::string id, SpritePtr sprite) : m_id(std::move(id)), m_sprite(std::move(sprite)) {}
	void List(Fields& f) { f("m_id", m_id), f("m_sprite", m_sprite); }
};

} // namespace Kestrane
