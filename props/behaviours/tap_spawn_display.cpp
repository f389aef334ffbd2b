#include "engine/classes.h"
#include "props/behaviours/display.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/making_room.h"
#include "roleplay/places/colliders.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// Makes the thing whose picture a display shows, a few times each visit.
class FblTapSpawnDisplay : public FblComponentActive, public IUserInputTap {
	Ref<FblDisplay> m_display;
	std::string m_prefabPath; // below "Prefabs/Objects/"; the picture's letter follows: A for 1
	Ref<FblTapArea> m_tapSpawn;
	Ref<FblUnmoveColliderPart> m_spawnPlace;
	int m_spawnLimit = 0;
	SfxData m_canSpawnSfx{"button", ""}, m_cannotSpawnSfx{"block", ""};

public:
	void Authored(Fields& f) override {
		f("m_display", m_display), f("m_prefabPath", m_prefabPath), f("m_tapSpawn", m_tapSpawn),
			f("m_spawnPlace", m_spawnPlace);
		f("m_spawnLimit", m_spawnLimit), f("m_canSpawnSfx", m_canSpawnSfx), f("m_cannotSpawnSfx", m_cannotSpawnSfx);
	}

	void OnTap(Collider2D& pressed) override {
		if (!IsActive() || Owner()->IsInAction || !IsOf(pressed, m_tapSpawn) || !m_display || !GameController()) return;
		auto isItsOwn = [this](const std::string& path) {
			return path.starts_with(m_prefabPath) && path.size() == m_prefabPath.size() + 1;
		};
		bool canSpawn = m_spawnLimit > 0 && !GameController()->m_runtimeObjectCreator->IsPlenty(isItsOwn);
		PlaySounds({canSpawn ? m_canSpawnSfx : m_cannotSpawnSfx});
		Owner()->Tweener().PlayTween(canSpawn ? "tw_blink" : "tw_block");
		if (canSpawn) Spawn(m_display->m_imageNum);
	}

	void Spawn(int num) {
		if (num < 1 || num > 26) return;
		std::string path = m_prefabPath + CharExtensions::IntToAlphabet(num);
		FblObject* created =
			GameController()->m_runtimeObjectCreator->CloneFblObject(path, m_spawnPlace, {}, true, false);
		if (!created) return;
		float bottom = created->Bottom() ? created->Bottom()->NormalizedBottomPos().y : 0;
		created->RootTransform().SetLocalPos({0, std::fabs(bottom)}); // it stands on the place
		MakeRoomFor(*created, *m_spawnPlace);
		m_spawnLimit--;
	}
};

COMPONENT(FblTapSpawnDisplay)

} // namespace Kestrane::Fablion
