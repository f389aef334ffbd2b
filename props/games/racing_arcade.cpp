#include "engine/classes.h"
#include "engine/draw.h"
#include "engine/random.h"
#include "props/rides/depth_order.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// A tree or a house beside the road. It comes out of the distance, grows and passes by.
struct MovingBackground {
	Ref<SceneObject> background;                         // what it looks like, where it is half way
	Vector3 endPos;                                      // from there to where it passes by
	float hideScale = 0, initialScale = 1, maxScale = 1; // far away, half way, near
	float ctr = 0;                                       // how much of the way it has behind it
	bool obsolate = false;
	Vector3 initialPos;

	void List(Fields& f) {
		f("background", background), f("endPos", endPos), f("hideScale", hideScale);
		f("initialScale", initialScale), f("maxScale", maxScale);
	}
	void Advance(float by) {
		if (ctr >= 1) obsolate = true;
		ctr = std::min(ctr + by, 1.0f);
		Place();
	}
	void Place() {
		if (!background) return;
		bool isFar = ctr < 0.5f;
		float t = isFar ? 2 * ctr : 2 * ctr - 1;
		Vector3 back{-0.125f * endPos.x, 0.25f * endPos.y};
		Vector2 way = isFar ? back.XY() * (1 - t) : endPos.XY() * t;
		float scale = isFar ? std::lerp(hideScale, initialScale, t) : std::lerp(initialScale, maxScale, t);
		background->SetLocalPosition({initialPos.x + way.x, initialPos.y + way.y});
		background->SetLocalScale({scale, scale});
	}
	void SetDepth(float furthest, float nearest) const {
		auto* sortable = background ? background->Get<FblPathTrackSortable>() : nullptr;
		if (sortable) sortable->m_position.z = std::lerp(furthest, nearest, ctr);
	}
};

// The racing cabinet drives for as long as a finger holds it.
class FblRacingArcadeController : public FblComponentActive, public IUpdateableComponent, public IUserInputPress {
	std::vector<Ref<SceneObject>> m_hideOnPressObject;
	std::vector<MovingBackground> m_backgroundSamples;
	float m_distanceOfBackground = 2; // between two rows of scenery
	float m_nearestDepth = -10, m_furthestDepth = 10;
	float m_speed = 2;
	Ref<SceneObject> m_sortParent; // its children are drawn from back to front
	bool m_changeSiblingIndex = true;
	float m_distanceCtr = 0; // since the last row
	std::vector<MovingBackground> m_backgrounds;

public:
	void Authored(Fields& f) override {
		f("m_hideOnPressObject", m_hideOnPressObject), f("m_backgroundSamples", m_backgroundSamples);
		f("m_distanceOfBackground", m_distanceOfBackground), f("m_nearestDepth", m_nearestDepth);
		f("m_furthestDepth", m_furthestDepth), f("m_speed", m_speed), f("m_sortParent", m_sortParent);
		f("m_changeSiblingIndex", m_changeSiblingIndex);
	}
	void InitComponent() override {
		std::erase_if(m_backgroundSamples, [](MovingBackground& sample) { return !sample.background; });
		for (MovingBackground& sample : m_backgroundSamples) sample.background->SetActive(false);
		if (m_distanceOfBackground <= 0) return;
		for (float way = 0; way <= Range(); way += m_distanceOfBackground) CreateBackground(way);
	}

	void OnStartPress() override {
		ShowSigns(false);
		PlaySounds({SfxData("car", -1, "")}, true);
	}
	void OnReleasePress() override {
		ShowSigns(true);
		StopSound("car", true, 0.2f);
	}
	void OnPress(float dt) override {
		for (MovingBackground& piece : m_backgrounds) piece.Advance(dt * m_speed / Range());
		SpawningProgress(dt);
	}
	void UpdateComponent(float) override {}
	void LateUpdateComponent(float) override {
		for (MovingBackground& piece : m_backgrounds)
			if (piece.obsolate && piece.background)
				GameController()->m_runtimeObjectCreator->DestroyObject(*piece.background, true);
		std::erase_if(m_backgrounds, [](MovingBackground& piece) { return piece.obsolate; });
		SortProgress();
	}

private:
	float Range() const { return std::max(std::abs(m_nearestDepth - m_furthestDepth), 0.01f); }
	void ShowSigns(bool isShown) {
		for (SceneObject* sign : m_hideOnPressObject)
			if (sign) sign->SetActive(isShown);
	}

	void SpawningProgress(float dt) {
		m_distanceCtr += dt * m_speed;
		for (; m_distanceOfBackground > 0 && m_distanceCtr >= m_distanceOfBackground;
			 m_distanceCtr -= m_distanceOfBackground)
			CreateBackground(m_distanceCtr - m_distanceOfBackground);
	}

	// A row of scenery that has come so far; each kind is in it or not.
	void CreateBackground(float way) {
		for (const MovingBackground& sample : m_backgroundSamples) {
			if (RandomInt(0, 2) == 0) continue;
			SceneObject& first = *sample.background;
			SceneObject& made = GameController()->m_runtimeObjectCreator->CloneObject(
				first, first.Parent(), first.name + "_clone", int(first.Parent()->ChildCount()), true);
			MovingBackground piece = sample;
			piece.background = &made;
			piece.initialPos = made.LocalPosition();
			piece.ctr = std::min(way / Range(), 1.0f);
			piece.Place();
			made.SetActive(true);
			m_backgrounds.push_back(piece);
		}
	}

	void SortProgress() {
		if (!m_sortParent) return;
		for (MovingBackground& piece : m_backgrounds) piece.SetDepth(m_furthestDepth, m_nearestDepth);
		Sortables sortables = SortablesIn(*m_sortParent);
		std::ranges::stable_sort(sortables, std::greater(), [](auto& sortable) { return sortable->m_position.z; });
		DrawInTurn(sortables, 0, m_changeSiblingIndex);
	}
};

// Its stick: a drag to the side turns the wheel and slides the car.
class FblRacingArcadeDrag : public FblComponentActive, public IUserInputDrag, public IUpdateableComponent {
	Ref<SceneObject> m_car, m_steer;
	float m_center = 0, m_maxMoveDistance = 2; // of the car's road
	float m_maxMovement = 1.8f;                // units per second
	float m_defaultAngle = 0, m_maxAngleDistance = 315;
	float m_maxDragDistance = 500;                  // pixels, for a full turn
	static constexpr float m_referenceHeight = 720; // of the screen on which they were counted
	bool m_isDragging = false;
	float m_initialDragX = 0;
	float m_ctr = 0; // -1: full left, 1: full right

public:
	void Authored(Fields& f) override {
		f("m_car", m_car), f("m_center", m_center), f("m_maxMoveDistance", m_maxMoveDistance);
		f("m_maxMovement", m_maxMovement), f("m_steer", m_steer), f("m_defaultAngle", m_defaultAngle);
		f("m_maxDragDistance", m_maxDragDistance), f("m_maxAngleDistance", m_maxAngleDistance);
	}

	void OnStartSDrag(SwipeEventData ev) override {
		m_isDragging = true;
		m_initialDragX = FingerX(ev) - m_maxDragDistance * m_ctr;
		PlaySound("joystick");
	}
	void OnDrag(SwipeEventData ev) override {
		m_ctr = std::clamp((FingerX(ev) - m_initialDragX) / m_maxDragDistance, -1.0f, 1.0f);
	}
	void OnEndDrag(SwipeEventData) override { m_isDragging = false; }

	void UpdateComponent(float dt) override {
		if (m_steer) {
			if (!m_isDragging) m_ctr = m_ctr > 0 ? std::max(m_ctr - dt, 0.0f) : std::min(m_ctr + dt, 0.0f);
			m_steer->SetLocalAngle(m_defaultAngle - m_maxAngleDistance * m_ctr);
		}
		if (!m_car) return;
		Vector3 at = m_car->LocalPosition();
		float x = at.x + m_ctr * m_maxMovement * dt;
		m_car->SetLocalPosition(
			{std::clamp(x, m_center - m_maxMoveDistance, m_center + m_maxMoveDistance), at.y, at.z});
	}

private:
	static float FingerX(const SwipeEventData& ev) { return ev.Pos.x * m_referenceHeight / ScreenSize().y; }
};

COMPONENT(FblRacingArcadeController)
COMPONENT(FblRacingArcadeDrag)

} // namespace Kestrane::Fablion
