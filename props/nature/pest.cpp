#include "props/nature/pest.h"
#include "engine/classes.h"
#include "engine/random.h"
#include "framework/list_ext.h"
#include "props/behaviours/spray.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/scene/runtime_object_creator.h"
#include "tween/interpolation.h"

namespace Kestrane::Fablion {

// ---- FblPestSpawner

void FblPestSpawner::Authored(Fields& f) { f("m_pestToSpawn", m_pestToSpawn); }

void FblPestSpawner::InitSpawnCtr() { m_spawnCtr = RandomFloat(m_minSpawnDelay, m_maxSpawnDelay); }

void FblPestSpawner::Simulate(float dt) {
	if (m_pest || m_spawnProgress.IsRunning()) return;
	if (m_spawnCtr > 0) m_spawnCtr -= dt;
	else if (CurrentSoil) m_spawnProgress = Start(SpawnPest());
}

Routine FblPestSpawner::SpawnPest() {
	co_await NextStep();
	InitSpawnCtr();
	if (m_pestToSpawn.empty() || !CurrentSoil) co_return;
	PestToSpawn chosen = ListExt::PickRandom(m_pestToSpawn);
	if (!chosen.m_object || !chosen.m_place) co_return;
	FblObject* pest = GameController()->m_runtimeObjectCreator->CloneFblObject(
		&chosen.m_object->Object(), chosen.m_place, {}, "", false, false);
	if (SceneObject* parent = pest ? CurrentSoil->PestParent() : nullptr)
		GameController()->GetLayerController().ChangeParent(*pest, *parent, FblLayerController::InFront);
	m_pest = pest ? pest->GetFblComponent<FblPest>() : nullptr;
	if (!m_pest) co_return;
	m_pest->OnKilled = [spawner = Ref(this)](FblPest& killed) {
		if (spawner && spawner->m_pest == &killed) spawner->m_pest = nullptr;
	};
	m_pest->Spawn();
}

void FblPestSpawner::Dismiss() {
	m_spawnProgress.Stop(); // nobody would send away the next one
	if (m_pest) m_pest->Dismiss();
}

// ---- FblPest

void FblPest::Authored(Fields& f) {
	f("m_spawnTween", m_spawnTween), f("m_dismissTween", m_dismissTween), f("m_diedTween", m_diedTween);
}

// It may come while the spray is held there already.
void FblPest::InitComponent() {
	Owner()->Tweener().ShowEnd(m_dismissTween);
	for (FblUnmoveColliderPart* part : Owner()->ComponentSystem().UnmoveColliderPart())
		if (part && part->GetCollider2D()) part->GetCollider2D()->SetEnabled(true);
}

void FblPest::Spawn() { Owner()->Tweener().PlayTween(m_spawnTween); }

void FblPest::Dismiss() { Start(Remove(m_dismissTween)); }

void FblPest::Kill() {
	m_isDead = true;
	PlaySound("boing", true);
	Owner()->Tweener().PlayTween("tw_killed"); // a mole loses its hill
	if (auto tell = std::exchange(OnKilled, nullptr)) tell(*this);
	Restart(m_flight, FallOver());
}

// On its back, beside the plant.
Routine FblPest::FallOver() {
	auto& root = Owner()->RootTransform();
	float height = Owner()->Parts().Data() ? Owner()->Parts().Data()->m_halfSize.y : 0;
	Vector2 to{root.LocalPos().x + RandomFloat(-0.6f, 0.6f), height};
	root.SetLocalScale({1, -1});
	co_await Throw(root.LocalPos(), to, 2, 0.4f, [&root](Vector2 at) { root.SetLocalPos(at); });
	co_await Seconds(m_afterKillDelay);
	Start(Remove(m_diedTween));
}

Routine FblPest::Remove(std::string tween) {
	co_await Owner()->Tweener().Played(tween);
	if (!Owner()->Trashed) GameController()->GetDestructionController().ToTrash(*Owner());
}

// ---- FblPestFlying

// Comes and goes through the air, in a wavering line.
class FblPestFlying : public FblPest {
	float m_arivalAngle = 45, m_leavingAngle = 135, m_angleRange = 35;
	static constexpr float m_distance = 3, m_flightTime = 1.2f;

	Vector2 Away(float angle, float share) const {
		float direction = ToRadians(angle + RandomFloat(-0.5f, 0.5f) * m_angleRange);
		return Vector2{std::cos(direction), std::sin(direction)} * (share * m_distance);
	}
	void Fly(std::vector<Vector2> path) {
		Restart(m_flight, Glide(0, 1, m_flightTime, [this, path = std::move(path)](float gone) {
			Owner()->RootTransform().SetLocalPos(BazierMovement::GetPosition(path, gone));
		}));
	}

public:
	void Authored(Fields& f) override {
		FblPest::Authored(f);
		f("m_arivalAngle", m_arivalAngle), f("m_leavingAngle", m_leavingAngle), f("m_angleRange", m_angleRange);
	}

	void Spawn() override {
		Vector2 rest = Owner()->RootTransform().LocalPos(), start = rest + Away(m_arivalAngle, 1);
		std::vector<Vector2> path{start};
		int count = RandomInt(5, 8);
		for (int i = 0; i < count; i++) path.push_back(rest + Away(m_arivalAngle, 1 - float(i + 1) / float(count + 2)));
		path.push_back(rest);
		Owner()->RootTransform().SetLocalPos(start);
		Fly(path);
		FblPest::Spawn();
	}

	void Dismiss() override {
		Vector2 rest = Owner()->RootTransform().LocalPos();
		std::vector<Vector2> path{rest};
		int count = RandomInt(5, 8);
		for (int i = 0; i < count; i++) path.push_back(rest + Away(m_leavingAngle, float(i + 1) / float(count + 2)));
		path.push_back(rest + Away(m_leavingAngle, 1));
		Fly(path);
		FblPest::Dismiss();
	}
};

// Held to a pest, it makes it fall over.
class FblPestSpray : public Spray, public IMoveColliderTrigger {
public:
	void OnDragged(const ColliderTriggerData& contact) override {
		auto* pest = contact.placeOwner.GetFblComponent<FblPest>();
		if (!pest || pest->IsDead()) return;
		Emit();
		pest->Kill();
	}
};

COMPONENT(FblPestSpawner)
COMPONENT(FblPest)
COMPONENT(FblPestFlying)
COMPONENT(FblPestSpray)

} // namespace Kestrane::Fablion
