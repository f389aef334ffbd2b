#include "engine/classes.h"
#include "engine/resources.h"
#include "props/nature/animal.h"
#include "props/nature/animal_face.h"
#include "roleplay/authoring/pictures.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

// What a movable picture needs to be an animal. It sits wherever people sit, eats, and wears a hat, glasses or a mask and
// a bow; the points are pixels of its picture. One without a point does without.
//
//	"Animal": { "cry": "cry_goat", "mouth": [108, 96], "hat": [109, 34], "eyes": [110, 62], "neck": [109, 112] }
class Animal : public Builder {
	std::string m_cry; // answers a tap; without it, something else does
	Vector2 m_mouth, m_hat, m_eyes, m_neck;

public:
	void Authored(Fields& f) override {
		f("cry", m_cry), f("mouth", m_mouth), f("hat", m_hat), f("eyes", m_eyes), f("neck", m_neck);
	}

	void Build(SceneObject& object) override {
		SceneObject* parts = object.FindChild("Parts");
		SceneObject* picture = parts ? parts->FindChild("Picture") : nullptr;
		if (!picture) return;
		Vector2 size = picture->Get<SpriteRenderer>()->sprite->size;
		object.Add<FblAnimal>().m_animalSound = {m_cry, ""};
		if (!m_cry.empty()) AddWobble(object, *parts, m_cry, size);
		AddFace(object, *picture->Get<SpriteRenderer>());
		AddPlace(*picture, Constants::ColliderPlaceMouthEatName, m_mouth, {0.9f, 1.2f}, 0);
		float worn = std::min(1.0f, size.y / 3); // small ones wear small clothes
		AddPlace(*picture, "ScarfPlace", m_neck, {1.2f, 1}, 1, worn);
		AddPlace(*picture, Constants::ColliderMaskFace, m_eyes, {1.2f, 0.9f}, 1);
		AddPlace(*picture, Constants::ColliderEyeGlassPlace, m_eyes, {1.2f, 0.7f}, 1);
		AddPlace(*picture, Constants::HatPlace, m_hat, {1.2f, 0.9f}, 1);
		Fablion::AddPlace(*parts, "FurPlace", picture->LocalPosition().XY(), size); // for brushes and ointments
		HoldByTheBody(*picture);
		SitLikePeople(object);
	}

private:
	static void SitLikePeople(SceneObject& object) {
		auto* mover = object.Get<FblMoveCollider>();
		auto* stickable = object.Get<FblStickable>();
		if (!mover || !stickable) return;
		mover->m_collisionTriggers.emplace_back(
			"ColPart", Constants::ColliderPlaceChair, "ev_sit", ComparisonType::StartsWith, "", 0.0f, false);
		stickable->m_stickEvs.emplace_back(
			"ev_sit_submit", "ev_sat", Vector2{0, -0.3f}, 0.0f, StickMode::BottomCenterToParent, false);
	}

	// A fist would hide the face.
	void HoldByTheBody(const SceneObject& picture) {
		constexpr float below = 0.6f;
		const Sprite& sprite = *picture.Get<SpriteRenderer>()->sprite;
		Vector2 middle = picture.LocalPosition().XY();
		Vector2 mouth = middle + PointOf(sprite, m_mouth), eyes = middle + PointOf(sprite, m_eyes);
		float lowest = middle.y + sprite.visible.y + 0.1f;
		for (const char* name : {"GripLeft", "GripRight"}) {
			SceneObject* grip = m_mouth == Vector2() ? nullptr : picture.Parent()->FindChild(name);
			if (!grip) continue;
			Vector2 fist = grip->LocalPosition().XY();
			if (std::min(Distance(fist, mouth), Distance(fist, eyes)) > below) continue;
			grip->SetLocalPosition({fist.x, std::max(mouth.y - below, lowest)});
		}
	}

	static void AddFace(SceneObject& object, SpriteRenderer& picture) {
		auto& face = object.Add<AnimalFace>();
		face.m_picture = &picture;
		face.m_mouthOpen = LoadSprite(picture.sprite->path + "-mouth-open", Missing::IsFine);
		face.m_eyesClosed = LoadSprite(picture.sprite->path + "-eyes-closed", Missing::IsFine);
	}

	static void AddPlace(
		SceneObject& picture, const char* name, Vector2 pixel, Vector2 size, int most, float scale = 1) {
		if (pixel == Vector2()) return;
		SceneObject& parts = *picture.Parent();
		Vector2 at = picture.LocalPosition().XY() + PointOf(*picture.Get<SpriteRenderer>()->sprite, pixel);
		auto& place = Fablion::AddPlace(parts, name, at, size / scale);
		place.m_maxFblObjectChild = most, place.m_makesRoom = true;
		place.m_unmoveColliderPart->Object().SetLocalScale({scale, scale, 1});
	}
};

BUILDER(Animal)

} // namespace Kestrane::Fablion
