#pragma once

#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// What is rubbed until it's done: dirt fades, cream appears. Each time that the tool comes is a stroke, however long it
// stays; while one takes effect, the next doesn't count.
class RubbedByStrokes : public FblComponentActive {
public:
	void Authored(Fields& f) override;
	void InitComponent() override { m_collideTimes = m_numberOfCollides; }

protected:
	explicit RubbedByStrokes(int strokes) : m_numberOfCollides(strokes) {}
	bool TakeStroke(std::function<void()> whenDone); // after the last one
	void StartAnew();
	bool IsRubbed() const { return m_collideTimes == 0 && !m_isFading; }
	float Progress() const { return 1 - float(m_collideTimes) / float(m_numberOfCollides); } // 0 to 1
	virtual void Show(float progress) = 0;

	int m_numberOfCollides, m_collideTimes = 0; // strokes: in all, and left

private:
	Routine Stroke(std::function<void()> whenDone);
	bool m_isFading = false;
};

} // namespace Kestrane::Fablion
