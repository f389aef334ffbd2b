#include "engine/classes.h"
#include "roleplay/authoring/pictures.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/landing_spot.h"
#include "roleplay/ground/surface.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

// Clothes and towels that hang from a peg or a hand, and lie in a heap when they are dropped, or on somebody's head.
class FblCrumpled : public FblComponentActive,
					public ILandedListener,
					public IStickedDoneListener,
					public IStartDragListener {
	Ref<SpriteRenderer> m_picture;
	SpritePtr m_lying;
	SpritePtr m_hanging; // the picture as it is authored

public:
	void Authored(Fields& f) override { f("m_picture", m_picture), f("m_lying", m_lying); }

	void InitComponent() override {
		if (m_picture) m_hanging = m_picture->sprite;
	}
	void OnStartGame() override { Show(LiesIn(*Object().Parent()) ? m_lying : m_hanging); }
	void OnLanded(FblSurfacePart& surface) override {
		if (!m_picture || m_picture->sprite == m_lying) return; // a heap already when it found its place
		if (!LiesIn(surface.Object())) return;
		Show(m_lying);
		Vector2 foot = Owner()->WorldBottomPos(); // behind somebody the heap would be hidden
		if (FindLandingSpot(*Owner(), foot, surface).foot.y < foot.y - 0.01f) LetFall(*Owner(), &surface);
	}
	void OnSticked(FblPlaceColliderPart& place) override {
		if (LiesIn(place.Object())) Show(m_lying);
	}
	void OnStartDrag() override { Show(m_hanging); }

private:
	static bool LiesIn(SceneObject& place) {
		if (place.name == Constants::HatPlace) return true;
		auto* layer = place.Get<SortingGroup>();
		bool isBehindRim = layer && layer->order < 0; // a bag's or chest's: a heap would vanish there
		return !isBehindRim && (place.Get<FblSurfacePart>() || (layer && place.name.starts_with("ChestPlace")));
	}
	void Show(const SpritePtr& sprite) {
		if (!m_picture || !sprite || !m_hanging) return;
		m_picture->sprite = sprite;
		m_picture->Object().SetLocalPosition({0, (sprite->size.y - m_hanging->size.y) / 2}); // the lower edge stays
		SceneObject* area = Object().Find("Parts/TapArea");
		if (auto* box = area ? area->Get<BoxCollider2D>() : nullptr) box->size = {};
		FitTapArea(Object(), 0.8f);
		Owner()->Parts().ReInit(); // a save knows where the picture lay, not that it was a heap
	}
};

COMPONENT(FblCrumpled)

} // namespace Kestrane::Fablion
