#pragma once

#include "props/behaviours/blinking_button.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

class FblDolphin;

struct AttractAttribute { // one jump
	Ref<SceneObject> m_startPosition, m_endPosition, m_heightPosition;
};

// The pool's dolphins and the ways over it. When asked, all of them jump at once.
class FblPoolShow : public FblComponentActive, public IBlinkingTrigger {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;

	void AddDolphin(FblDolphin& dolphin);
	void RemoveDolphin(FblDolphin& dolphin);
	std::vector<AttractAttribute> GetRandomAttractPosition(int value) const; // so many different ones, or all
	void DoAttraction();

	bool GetActiveTrigger() const override; // all have rested
	void DoTrigger() override { DoAttraction(); }

	SceneObject* WavePrefab() const { return m_wavePrefab; }
	const std::vector<Ref<FblDolphin>>& DolphinList() const { return m_dolphinList; }
	Color m_splashColor;

private:
	static constexpr const char *m_launchID = "launch", *m_dropID = "drop", *m_topID = "top";
	Ref<SceneObject> m_attractTransform; // its children have a "launch", a "drop" and a "top" each
	Ref<SceneObject> m_wavePrefab;
	std::vector<AttractAttribute> m_attractAttributes;
	std::vector<Ref<FblDolphin>> m_dolphinList;
};

} // namespace Kestrane::Fablion
