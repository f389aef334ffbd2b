#pragma once

#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// What lies in a basket is seen and taken through its front. Not so who sits in a car, nor what they wear.
bool IsOpenTo(const FblObject& holder, const SceneObject& held);

// Every touch enters the game here: finds the object under the finger and tells its components what the finger does.
class FblUserInputController : public IComponentController {
public:
	explicit FblUserInputController(FblGameController& gameController);

	void RetainComponent(IComponent& comp) override;
	void UpdateController(float dt) override;

	Vector2 LastPos() const { return m_lastPos; } // the finger's, on the screen
	FblObject* GetCurrentActive() const { return m_activeObject; }
	Collider2D* TouchedAt(Vector2 worldPoint) const; // the tap area that a finger there gets, or none
	void SetUIPointerDown(bool isUIPointerDown) { m_uiPointerDown = isUIPointerDown; }
	bool Disable() const { return m_disable; }
	void SetDisable(bool disable) { m_disable = disable; }
	void ForceSetDrag(FblObject& obj, Collider2D* col, Vector2 screenPos); // the held finger drags obj from now on
	void ForceRelease(FblObject& releaseObj);
	void SetInputDown(Vector2 screenPos, Vector2 startPressPos);
	void SetSelected(FblObject* obj, Collider2D* col);

	static constexpr float m_tap_max_interval = 0.22f;        // seconds
	static constexpr float m_swipe_distance_treshold = 20.0f; // pixels

private:
	struct AllUserInputData {
		Ref<IUserInputDrag> m_dragInput;
		Ref<IUserInputPress> m_pressInput;
		std::vector<Ref<IUserInputTap>> m_tapInput;
	};

	std::vector<Collider2D*> TapAreasAt(Vector2 worldPoint) const; // the nearest to the viewer first
	void InputDown(Vector2 pos);
	void InputUp(Vector2 pos);
	void InputPress(float dt);
	void InputMove(Vector2 pos);
	void StartPress();
	void Release();
	void Tap();
	void BeginDrag(Vector2 pos);
	FblObject* DraggedInstead(); // by a finger that began on what can't be taken
	void Drag(Vector2 pos);
	void EndDrag(Vector2 pos);
	AllUserInputData* ActiveInput();

	Ref<FblGameController> m_gameController;
	OrderedMap<Ref<FblObject>, AllUserInputData> m_allUserInputObjects;
	OrderedMap<Ref<SceneObject>, Ref<FblTapArea>> m_allTapAreas;
	Ref<FblObject> m_camMover;
	bool m_uiPointerDown = false, m_disable = false;
	bool m_isPress = false, m_isDrag = false;
	Vector2 m_startPressPos, m_lastPos;
	double m_beginPressTime = 0;
	Ref<FblObject> m_activeObject;
	Ref<Collider2D> m_pressedCol2D;
};

} // namespace Kestrane::Fablion
