#pragma once

#include "props/rides/depth_order.h"
#include "roleplay/characters/character.h"

namespace Kestrane::Fablion {

class FblCarousel;

// A seat of the carousel, or what is drawn between its seats.
class FblCarouselSortable : public FblPathTrackSortable {};

// Moves the seats besides: up and down, to and fro.
class FblCarouselMovingObject : public Component {
public:
	virtual void Init(FblCarousel& controller) { m_controller = &controller; }
	virtual void Simulate(float dt) = 0;
	virtual void SetWeight(int /*seat*/, float /*weight*/) {}
	virtual void SetRadian(int /*seat*/, float /*rad*/) {}

protected:
	Ref<FblCarousel> m_controller;
};

// Turns for ever. Its seats go round an ellipse, since one sees it from a little above.
class FblCarousel : public FblComponentActive, public IUpdateableComponent, public IRide {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void OnStartGame() override;
	void UpdateComponent(float dt) override;
	void LateUpdateComponent(float dt) override;
	bool TakesHands() const override { return m_isRotatedChair; }

	float RPM() const { return m_rpm; }
	void SetRPM(float rpm) { m_rpm = rpm; }

private:
	void UpdateSpinningObjectPosition();

	bool m_isRotatedChair = false;
	std::vector<Ref<FblCarouselSortable>> m_spiningObjects; // the seats
	Ref<SceneObject> m_sortingPart;                         // its children are drawn from back to front
	float m_rpm = 30;                                       // below 0: the other way round
	float m_rangeX = 4.8f, m_rangeY = 2.1f;
	Vector3 m_center;
	bool m_changeSiblingIndex = true;
	Ref<FblCarouselMovingObject> m_mover;
	float m_angle = 0;
	int m_lowestSortableIndex = -1;
	Sortables m_sortableData;
};

} // namespace Kestrane::Fablion
