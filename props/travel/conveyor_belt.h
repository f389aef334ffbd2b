#pragma once

#include "framework/timer.h"
#include "roleplay/ground/surface.h"

namespace Kestrane::Fablion {

class FblButtonLight;

// When a thing on a belt has reached the next segment: measured from where that begins, or from the middle of its own.
enum class SwitchConveyerMethod { NONE, H_NEXT, H_CURRENT, V_NEXT, V_CURRENT };
inline std::span<const char* const> NamesOf(SwitchConveyerMethod) {
	static const char* const names[] = {"NONE", "H_NEXT", "H_CURRENT", "V_NEXT", "V_CURRENT"};
	return names;
}

struct ConveyerData {
	Ref<SceneObject> m_parts; // a surface: what lies on it rides
	Vector2 m_direction;      // units per second, at speed 1
	Ref<SceneObject> m_next;  // none: it ends here
	SwitchConveyerMethod m_switchMethod = SwitchConveyerMethod::NONE;
	float m_treshold = 0;
	bool m_reverseSort = false;
	Ref<FblSurfacePart> m_surface;

	void List(Fields& f) {
		f("m_parts", m_parts), f("m_direction", m_direction), f("m_next", m_next);
		f("m_switchMethod", m_switchMethod), f("m_treshold", m_treshold), f("m_reverseSort", m_reverseSort);
	}
};

// A belt in segments. Each carries what lies on it its own way, and hands it on; what runs past an end falls off.
class FblConveyerBelt : public FblComponentActive,
						public IUpdateableComponent,
						public ISurfaceColliderTrigger,
						public ISurfaceColliderRemoved,
						public IUnmoveColliderDisabler {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void OnStartGame() override;
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override;
	std::string ComponentSave(IDataSerializer&, GameDataModel::ObjectData&, bool isEditorSave) override;
	void ComponentJsonRead(const std::string& json, IDataSerializer&) override;
	void UpdateComponent(float dt) override;
	void OnSelectedSurface(IGravityable& falling) override;
	void OnObjectLanded(IGravityable& landed) override;
	void OnObjectRemoved(IGravityable* removed) override;
	bool NeedsAll() const override { return m_preventDropAtEdge; } // nobody's parcel is pushed onto the street

	bool m_preventDropAtEdge = false;                  // they stay on the last segment
	Ref<FblSurfacePart> m_below;                       // what falls off comes to lie there; none: on the ground
	Ref<FblButtonLight> m_buttonSource, m_buttonPause; // one of them is lit, the other one can be pressed
	std::vector<std::string> m_startOnTween, m_startOffTween;

private:
	void LateUpdateComponent(float dt) override;
	void SetRunning(bool isOn);
	void InitButton();
	bool ToggleProgress();
	void PauseButtonCheck();
	void InitConveyerItems();
	std::vector<Ref<FblObject>> ItemsOn(const ConveyerData& segment) const;
	void MoveItems(float dt);
	bool IsAtNext(FblObject& item, const ConveyerData& segment, Vector2 step) const;
	float ShareToEnd(FblObject& item, const ConveyerData& segment, Vector2 step) const;
	bool IsPastEnd(FblObject& item, const ConveyerData& segment) const;
	void DropOff(FblObject& item);
	void SortItems(const ConveyerData& segment);

	static constexpr float m_normalizeSpeed = 0.25f; // seconds that each of the two pictures is seen, at speed 1
	std::vector<ConveyerData> m_conveyerParts;
	Ref<SceneObject> m_conveyerAnimated; // there in every other picture
	bool m_startOn = false;
	bool m_useLocalPosition = false;
	BaseReceiverEv m_eventReciever;
	float m_speed = 0.5f;

	bool m_isOn = false;
	bool m_toggled = false;       // a button was pressed
	bool m_hasChange = false;     // things came or went: their order is to be made anew
	std::optional<Timer> m_timer; // of the picture; none while it stands
	OrderedSet<Ref<FblObject>> m_itemFbl;
	SfxData m_sfxData;
};

// How far an object's root is above its feet.
float RootAboveFeet(const FblObject& object);
// Nothing can be put into what rides, nor into what that holds.
void DisableObjCol(FblObject& item, IUnmoveColliderDisabler& belt);
void EnableObjCol(FblObject& item, IUnmoveColliderDisabler& belt);

} // namespace Kestrane::Fablion
