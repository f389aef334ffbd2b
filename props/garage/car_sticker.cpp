#include "engine/classes.h"
#include "engine/draw.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/places/collision_controller.h"

namespace Tollmarrow::FablionWorld {
using namespace Kestrane;
using namespace Kestrane::Fablion;

// Sticks to a car, and ends where the car's body ends.
class CarSticker : public FblComponentActive, public IStartDragListener, public IMoveColliderTrigger {
	Ref<SpriteRenderer> m_stickerRenderer;
	bool m_isStickInCar = false;

public:
	void Authored(Fields& f) override { f("m_stickerRenderer", m_stickerRenderer); }
	void Saved(Fields& f) override { f.Flag("m_isStickInCar", m_isStickInCar); }
	void OnLoaded() override { ToggleMask(); }
	void InitComponent() override {
		SceneObject* parent = Object().Parent();
		m_isStickInCar = parent && IsOnCar(parent->name); // the location may begin with some on the car
		ToggleMask();
	}

	void OnPlaceSubmit(const ColliderTriggerData& data) override {
		if (!IsOnCar(data.place)) return;
		m_isStickInCar = true;
		ToggleMask();
	}
	void OnStartDrag() override {
		m_isStickInCar = false;
		ToggleMask();
	}

private:
	static bool IsOnCar(const std::string& place) { return place.starts_with("CarStickerPlacePart"); }
	void ToggleMask() {
		if (!m_stickerRenderer) return;
		m_stickerRenderer->mask = m_isStickInCar ? MaskInteraction::VisibleInside : MaskInteraction::VisibleOutside;
	}
};

COMPONENT(CarSticker)

} // namespace Tollmarrow::FablionWorld
