#include "engine/classes.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// A tap, and there are fries, as long as there are any.
class FblFriesMaker : public FblComponentActive, public IUserInputTap {
	SpawnerPool m_inPool;
	Ref<FblSurfacePart> m_friesSurface;

public:
	void Authored(Fields& f) override { f("m_pool", m_inPool.m_gameObjectPool), f("m_friesSurface", m_friesSurface); }
	void OnStartGame() override { m_inPool.Initialize(); }
	void OnTap(Collider2D&) override { m_inPool.ServeNext(m_friesSurface); }
};

COMPONENT(FblFriesMaker)

} // namespace Kestrane::Fablion
