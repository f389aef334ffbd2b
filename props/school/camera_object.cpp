#include "engine/classes.h"
#include "engine/clock.h"
#include "engine/routine.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/interaction/collision_controller.h"
#include "roleplay/interaction/draggable.h"

namespace Kestrane::Fablion {

// Put onto its stand it flashes, and a photo slides out: one of those that it has in stock.
class FblCameraObject : public FblComponentActive, public IUpdateableComponent, public IMoveColliderTrigger {
	Ref<SpriteRenderer> m_mainSpriteRenderer, m_flashlight;
	Ref<SceneObject> m_photoResult; // holds the photos
	std::vector<Ref<FblObject>> m_photoList;
	std::string m_savedPhoto;
	Ref<FblObject> m_currentPhoto; // sticks out

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_mainSpriteRenderer", m_mainSpriteRenderer), f("m_flashlight", m_flashlight);
		f("m_photoResult", m_photoResult);
	}
	void Saved(Fields& f) override {
		std::string photo = m_currentPhoto ? m_currentPhoto->Object().name : "";
		f("m_currentPhoto", photo);
		m_savedPhoto = photo;
	}

	void OnStartGame() override {
		if (m_flashlight) m_flashlight->Object().SetActive(false);
		for (FblObject* photo : HeldIn(m_photoResult, *Owner())) {
			bool sticksOut = photo->Object().name == m_savedPhoto;
			photo->Object().SetActive(sticksOut);
			if (sticksOut) Start(Reveal(*photo, 0.9f));
			else m_photoList.push_back(photo);
		}
	}
	void UpdateComponent(float) override {
		if (m_currentPhoto && m_currentPhoto->Object().Parent() != m_photoResult) m_currentPhoto = nullptr;
	}
	void OnPlaceSubmit(const ColliderTriggerData& data) override {
		if (data.place == "CameraPlace") Start(Shoot());
	}

private:
	Routine Shoot() {
		Vector3 before;
		do {
			before = Object().Position();
			co_await NextStep();
		} while (Object().Position() != before);
		if (!m_flashlight) co_return; // no photo without a flash

		PlaySound("camera");
		m_flashlight->Object().SetActive(true);
		for (float t = 0; t < 1; co_await NextStep()) Flash(t = std::min(1.0f, t + StepTime / 0.1f));
		co_await Seconds(0.2f);
		for (float t = 1; t > 0; co_await NextStep()) Flash(t = std::max(0.0f, t - StepTime / 0.1f));
		m_flashlight->Object().SetActive(false);

		if (m_currentPhoto) co_return;
		if (FblObject* photo = DrawLot(m_photoList)) Start(Reveal(*photo, 0));
	}

	void Flash(float t) {
		m_flashlight->color.a = t;
		m_flashlight->Object().SetLocalScale({t, t, 1});
	}

	Routine Reveal(FblObject& out, float t) {
		Ref<FblObject> photo = m_currentPhoto = &out;
		auto setDraggable = [photo](bool isOn) { photo->GetFblComponent<FblDraggable>()->SetIsActive(isOn); };
		photo->Object().SetActive(true);
		setDraggable(false);
		float way = m_mainSpriteRenderer->WorldBounds().size.y / 2;
		while (t < 1 && photo) {
			t = std::min(1.0f, t + StepTime / 0.8f);
			photo->RootTransform().SetLocalPos({0, -way * t});
			co_await NextStep();
		}
		if (photo) setDraggable(true);
	}
};
COMPONENT(FblCameraObject)

} // namespace Kestrane::Fablion
