#include "engine/classes.h"
#include "engine/resources.h"
#include "props/nature/fish.h"
#include "roleplay/authoring/pictures.h"

namespace Kestrane::Fablion {

// Makes a swimmer of a "Movable" that looks to the right: its body turns round and bobs, fins and tail beat, and
// bubbles rise from its mouth. Points are pixels of its picture, from the upper left corner.
//
//	"Fish": { "mouth": [100, 40], "fins": [{ "picture": "Sprites/Lake/clownfish-tail", "joint": [28, 38] }] }
class Fish : public Builder {
	struct FinRecord : PictureRecord {
		Vector2 joint;
		float swing = 12; // degrees to each side
		int order = -1;   // 1: in front of the body
		void List(Fields& f) { f("picture", picture), f("joint", joint), f("swing", swing), f("order", order); }
	};
	Vector2 m_mouth;
	std::vector<FinRecord> m_finRecords;
	Ref<SceneObject> m_body;
	std::vector<FblFish::Fin> m_fins;
	Ref<ParticleSystem> m_bubbles;

public:
	void Authored(Fields& f) override { f("mouth", m_mouth), f("fins", m_finRecords); }

	void Build(SceneObject& object) override {
		SceneObject* picture = object.Find("Parts/Picture");
		if (!picture) return;
		Vector2 middle = picture->LocalPosition().XY();
		auto point = [&](Vector2 pixel) { return middle + PointOf(*picture->Get<SpriteRenderer>()->sprite, pixel); };
		m_body = &AddChild(AddChild(*picture->Parent(), "FishContainer"), "Body");
		picture->SetParent(m_body);
		for (auto& record : m_finRecords) {
			SpritePtr sprite = record.LoadFor(object);
			if (!sprite) continue;
			SceneObject& fin = AddChild(*m_body, "Fin" + std::to_string(m_fins.size() + 1), point(record.joint));
			AddPicture(fin, "Picture", sprite, middle - point(record.joint), record.order);
			m_fins.push_back({&fin, record.swing});
		}
		if (m_mouth == Vector2()) return;
		SceneObject* bubbles = LoadTemplate("Prefabs/Particles/FishBubbles");
		if (!bubbles) return;
		SceneObject& rising = m_body->Adopt(CopyForLater(*bubbles));
		rising.SetLocalPosition(point(m_mouth));
		m_bubbles = rising.Get<ParticleSystem>();
	}

	void Finish(SceneObject& object) override {
		auto* fish = object.Get<FblFish>();
		if (!fish) fish = &object.Add<FblFish>();
		fish->m_bodyPart = m_body;
		fish->m_fins = m_fins;
		if (m_bubbles) fish->m_bubbles = {m_bubbles};
	}
};

BUILDER(Fish)

} // namespace Kestrane::Fablion
