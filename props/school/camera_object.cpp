#include "engine/classes.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderCameraPlace = "CameraPlace";

// Put onto its stand it flashes, and a photo slides out: one of those that it has in stock.
class FblCameraObject : public FblComponentActive, public IUpdateableComponent, public IMoveColliderTrigger {
	Ref<SpriteRenderer> m_mainSpriteRenderer, m_flashlight;
	Ref<SceneObject> m_photoResult; // holds the photos
	std::vector<Ref<FblObject>> m_photoList;
	std::string m_savedPhoto;
	Ref<FblObject> m_currentPhoto; // sticks out

public:
	void Authored(Fields& f) override {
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
		if (data.place == ColliderCameraPlace) Start(Shoot());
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
		co_await Glide(0, 1, 0.1f, [this](float t) { Flash(t); });
		co_await Seconds(0.2f);
		co_await Glide(1, 0, 0.1f, [this](float t) { Flash(t); });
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
		auto setDraggable = [photo](bool isOn) {
			if (auto* draggable = photo->GetFblComponent<FblDraggable>()) draggable->SetIsActive(isOn);
		};
		photo->Object().SetActive(true);
		setDraggable(false);
		float way = m_mainSpriteRenderer->WorldBounds().size.y / 2;
		auto move = [photo](float y) {
			if (photo) photo->RootTransform().SetLocalPos({0, y});
		};
		co_await Glide(-way * t, -way, 0.8f * (1 - t), move);
		if (photo) setDraggable(true);
	}
};
COMPONENT(FblCameraObject)

} // namespace Kestrane::Fablion
