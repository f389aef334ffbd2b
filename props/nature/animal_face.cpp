#include "props/nature/animal_face.h"
#include "engine/classes.h"
#include "engine/random.h"
#include "props/kitchen/drinkable.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/colliders.h"
#include "roleplay/places/collision_controller.h"
#include "tween/tweens.h"

namespace Kestrane::Fablion {

constexpr const char* chewing = "tw_chew";

void AnimalFace::Authored(Fields& f) {
	f("m_picture", m_picture), f("m_mouthOpen", m_mouthOpen), f("m_eyesClosed", m_eyesClosed);
}

void AnimalFace::InitComponent() {
	if (m_picture) m_usual = m_picture->sprite;
	m_untilBlink = RandomFloat(1, 5);
	SceneObject* parts = Owner()->Parts().Trans();
	if (!parts) return;
	std::vector<ScaleData> bite{{{1.02f, 0.96f}, 0.12f, Easing::OutQuad}, {{1, 1}, 0.12f, Easing::InQuad}};
	Owner()->Tweener().AddTween(CTweenScale(chewing, TargetType::Transform, *parts, bite, 3));
}

void AnimalFace::UpdateComponent(float dt) {
	constexpr float shut = 0.14f;
	if (m_isBusy || !m_eyesClosed) return;
	bool wasOpen = m_untilBlink > 0;
	m_untilBlink -= dt;
	if (m_untilBlink < -shut) {
		m_untilBlink = RandomFloat(2, 6);
		Show(m_usual);
	} else if (wasOpen && m_untilBlink <= 0) {
		Show(m_eyesClosed);
	}
}

// What is carried tells the animal that it has come near, gone, or was let go there.
bool AnimalFace::OnReceiveEvent(BaseSenderEv& ev, EventScope scope) {
	auto* contact = scope == EventScope::Internal ? dynamic_cast<CollisionSenderEv*>(&ev) : nullptr;
	if (!contact || !contact->m_data.m_otherColliderData) return false;
	FblUnmoveColliderPart* place = contact->m_data.m_otherColliderData->m_unmoveColliderPart;
	auto* carried = dynamic_cast<FblMoveCollider*>(contact->m_data.m_collider.Get());
	if (!place || place->Object().name != Constants::ColliderPlaceMouthEatName) return false;
	if (!carried || carried->Owner() == Owner()) return false;
	if (auto* bottle = carried->Owner()->GetFblComponent<FblDrinkable>()) return Drink(*bottle, ev);
	if (!carried->HasType(ObjectType::Food)) return false;

	m_chewing.Stop();
	m_isBusy = !ev.m_eventId.ends_with("_exit");
	if (ev.m_eventId.ends_with("_submit")) m_chewing = Start(Chew());
	else Show(m_isBusy && m_mouthOpen ? m_mouthOpen : m_usual);
	return true;
}

bool AnimalFace::Drink(FblDrinkable& bottle, const BaseSenderEv& ev) {
	m_isBusy = bottle.SetDrink(!ev.m_eventId.ends_with("_exit"));
	if (m_isBusy) PlaySound(Constants::DefaultDrinkSound);
	Show(m_isBusy && m_mouthOpen ? m_mouthOpen : m_usual);
	return true;
}

Routine AnimalFace::Chew() {
	PlaySound(Constants::DefaultEatSound);
	Owner()->Tweener().PlayTween(chewing);
	for (int bite = 0; bite < 4; bite++) {
		if (m_mouthOpen) Show(m_mouthOpen);
		co_await Seconds(0.12f);
		Show(m_usual);
		co_await Seconds(0.12f);
	}
	m_isBusy = false;
}

void AnimalFace::Show(const SpritePtr& face) {
	if (m_picture && face) m_picture->sprite = face;
}

COMPONENT(AnimalFace)

} // namespace Kestrane::Fablion
