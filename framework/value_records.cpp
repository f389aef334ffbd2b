#include "framework/value_records.h"
#include "framework/number_ext.h"

namespace Kestrane {

void RangeData::Clamp() {
	if (m_hasClamped) return;
	m_min = MathExtensions::Clamp(m_min, 0.0f, 1000.0f);
	m_max = MathExtensions::Clamp(m_max, m_min, 1000.0f);
	m_hasClamped = true;
}

float RangeData::GetRand() {
	Clamp();
	return Approximately(m_min, m_max) ? m_max : m_min + (m_max - m_min) * float(RandomDouble());
}

int RangeDataInt::GetRand() const { return RandomInt(m_min, m_max); }

bool CapacityData::Add() {
	if (IsFull()) return false;
	Cur++;
	return true;
}

bool CapacityData::Remove() {
	bool wasAny = IsAny();
	Cur = std::max(Cur - 1, 0);
	return wasAny;
}

} // namespace Kestrane
