#include "props/post/shredder.h"
#include "engine/classes.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/surface.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

void FblShredder::Authored(Fields& f) {
	f("m_container", m_container), f("m_shredderedPapper", m_shredderedPapper), f("m_surfacePart", m_surfacePart);
}

bool FblShredder::HasAllItNeeds() const { return m_container; }

void FblShredder::InitComponent() {
	m_tweenShake = std::make_unique<CAutoTweenShake>(0.05f, 0.05f, 0.1f, *m_container, LoopData(-1));
	Owner()->Tweener().Add(m_tweenShake->TweenPlay).Add(m_tweenShake->TweenStop);
}

void FblShredder::StartShake() {
	PlaySound("shredder", true);
	Owner()->Tweener().PlayTween(m_tweenShake->TweenPlayID());
}

void FblShredder::StopShake() {
	Owner()->Tweener().StopTween(m_tweenShake->TweenPlayID());
	Owner()->Tweener().PlayTween(m_tweenShake->TweenStopID());
}

void FblShredder::TrashPaper(FblObject& paper) {
	GameController()->GetDestructionController().ToTrash(paper);
	GameController()->m_runtimeObjectCreator->CreatePendingFblObject(
		m_shredderedPapper, m_surfacePart, {}, "", true, false, [](FblObject* shreds) {
			if (shreds) shreds->RootTransform().SetLocalPos(-shreds->Bottom()->NormalizedBottomPos());
		});
}

COMPONENT(FblShredder)

} // namespace Kestrane::Fablion
