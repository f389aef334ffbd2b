#include "props/nature/pest.h"
#include "engine/classes.h"
#include "engine/random.h"
#include "framework/list_ext.h"
#include "props/behaviours/spray.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/scene/game_controller.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// ---- FblPestSpawner

void FblPestSpawner::Authored(Fields& f) {
	FblComponentActive::Authored(f);
	f("m_pestToSpawn", m_pestToSpawn);
}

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
	FblComponentActive::Authored(f);
	f("m_spawnTween", m_spawnTween), f("m_dismissTween", m_dismissTween), f("m_diedTween", m_diedTween);
}

// It may come while the spray is held there already.
void FblPest::InitComponent() {
	Owner()->Tweener().ShowEnd(m_dismissTween);
	for (FblUnmoveColliderPart* part : Owner()->ComponentSystem().UnmoveColliderPart())
		if (part && part->GetCollider2D()) part->GetCollider2D()->SetEnabled(true);
}

void FblPest::UpdateComponent(float dt) {
	if (auto flight = m_bazier) flight->UpdateBazierMovement(dt); // its end drops it
}

void FblPest::Fly(
	Vector2 from, Vector2 to, const std::vector<Vector2>& through, float seconds, std::function<void()> done) {
	m_bazier = std::make_shared<BazierMovement>(from, to, through);
	m_bazier->m_curveLength = seconds;
	m_bazier->OnLerp = [this](Vector2 at) { Owner()->RootTransform().SetLocalPos(at); };
	m_bazier->OnDone = [this, done = std::move(done)] {
		m_bazier = nullptr;
		if (done) done();
	};
}

void FblPest::Spawn() { Owner()->Tweener().PlayTween(m_spawnTween); }

void FblPest::Dismiss() { Start(Remove(m_dismissTween)); }

// Falls on its back, beside the plant.
void FblPest::Kill() {
	m_isDead = true;
	PlaySound("boing", true);
	Owner()->Tweener().PlayTween("tw_killed"); // a mole loses its hill
	if (auto tell = std::exchange(OnKilled, nullptr)) tell(*this);
	Vector2 from = Owner()->RootTransform().LocalPos();
	float height = Owner()->Parts().Data() ? Owner()->Parts().Data()->m_halfSize.y : 0;
	Vector2 to{from.x + RandomFloat(-0.6f, 0.6f), height};
	Owner()->RootTransform().SetLocalScale({1, -1});
	Fly(from, to, {{(from.x + to.x) / 2, std::max(from.y, to.y) + 2}}, 0.4f,
		[this] { Start(Remove(m_diedTween, m_afterKillDelay)); });
}

Routine FblPest::Remove(std::string tween, float delay) {
	co_await Seconds(delay);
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

public:
	void Authored(Fields& f) override {
		FblPest::Authored(f);
		f("m_arivalAngle", m_arivalAngle), f("m_leavingAngle", m_leavingAngle), f("m_angleRange", m_angleRange);
	}

	void Spawn() override {
		Vector2 rest = Owner()->RootTransform().LocalPos(), start = rest + Away(m_arivalAngle, 1);
		std::vector<Vector2> through;
		int count = RandomInt(5, 8);
		for (int i = 0; i < count; i++)
			through.push_back(rest + Away(m_arivalAngle, 1 - float(i + 1) / float(count + 2)));
		Owner()->RootTransform().SetLocalPos(start);
		Fly(start, rest, through, m_flightTime, {});
		FblPest::Spawn();
	}

	void Dismiss() override {
		Vector2 rest = Owner()->RootTransform().LocalPos();
		std::vector<Vector2> through;
		int count = RandomInt(5, 8);
		for (int i = 0; i < count; i++) through.push_back(rest + Away(m_leavingAngle, float(i + 1) / float(count + 2)));
		Fly(rest, rest + Away(m_leavingAngle, 1), through, m_flightTime, {});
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
