#include "engine/classes.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// A tap unwraps it, and only then it's eaten.
class FblWrappedFood : public FblComponentActive, public IMoveColliderChecker, public IUserInputTap {
	bool m_startOpen = false, m_isOpen = false;
	std::vector<Ref<SceneObject>> m_closeObject, m_openObject; // are seen when it's closed, and when it's open
	std::vector<SfxData> m_openSfx, m_closeSfx;

public:
	void Authored(Fields& f) override {
		f("m_startOpen", m_startOpen), f("m_closeObject", m_closeObject), f("m_openObject", m_openObject);
		f("m_openSfx", m_openSfx), f("m_closeSfx", m_closeSfx);
	}
	void AfterInitComponent() override {
		m_isOpen = m_startOpen;
		Show();
	}
	void Saved(Fields& f) override { f.Flag("m_isOpen", m_isOpen); }
	void OnLoaded() override { Show(); }
	void OnTap(Collider2D&) override {
		PlaySounds(m_isOpen ? m_closeSfx : m_openSfx, true);
		m_isOpen = !m_isOpen;
		Show();
	}
	bool IsValidToCollide(FblPlaceColliderPart& place) override {
		return m_isOpen || place.Object().name != Constants::ColliderPlaceMouthEatName;
	}

private:
	void Show() {
		for (SceneObject* closed : m_closeObject)
			if (closed) closed->SetActive(!m_isOpen);
		for (SceneObject* open : m_openObject)
			if (open) open->SetActive(m_isOpen);
	}
};

COMPONENT(FblWrappedFood)

} // namespace Kestrane::Fablion
