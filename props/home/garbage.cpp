#include "props/home/garbage.h"
#include "roleplay/authoring/fixture.h"
#include "roleplay/scene_controller.h"
#include "tween/tweens.h"

namespace Kestrane::Fablion {

void FblGarbage::InitComponent() {
	m_sfxManager = AudioSystem::ManagerOf<SfxManager>(Owner()->SceneController()->SceneStarter()->Engine());
	m_part = Owner()->Parts().Trans();
	if (!m_part) return;
	Vector2 pos = m_defaultPos = m_part->LocalPosition().XY();
	Vector2 scale = m_defaultScale = {m_part->LocalScale().x, m_part->LocalScale().y};

	MoveData up({pos.x, pos.y + 0.2f}, m_interval, TweenType::To, Easing::OutQuad),
		down(pos, m_interval, TweenType::To, Easing::InQuad);
	ScaleData stretch({scale.x - 0.2f, scale.y + 0.2f}, m_interval), back(scale, m_interval);
	Owner()->Tweener().AddTween(CTweenMove(m_twGarbage, TargetType::Transform, *m_part, {up, down}));
	Owner()->Tweener().AddTween(CTweenScale(m_twGarbage, TargetType::Transform, *m_part, {stretch, back}));
}

void FblGarbage::OnTrashed() {
	if (m_sfxManager) m_sfxManager->PlaySound("garbage"), m_sfxManager->PlaySound("garbage_jump");
	if (!m_part) return;
	Owner()->Tweener().Stop();
	m_part->SetLocalPosition({m_defaultPos, m_part->LocalPosition().z});
	m_part->SetLocalScale({m_defaultScale.x, m_defaultScale.y, 1});
	Owner()->Tweener().PlayExistingAll({});
}

// A bin needs no more than its picture:
//
//	"Bin": { "picture": "Sprites/Street/street-bin", "sound": "garbage" }
class Bin : public Fixture {
public:
	Bin() { m_stands = true, m_sound = "pop"; }

	void Build(SceneObject& object) override {
		Fixture::Build(object);
		AddOpening(object);
	}

	void Finish(SceneObject& object) override {
		Fixture::Finish(object);
		if (!object.Get<FblGarbage>()) object.Add<FblGarbage>(); // one that sorts says so itself
	}
};

COMPONENT(FblGarbage)
BUILDER(Bin)

} // namespace Kestrane::Fablion
