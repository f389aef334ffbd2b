#include "engine/classes.h"
#include "engine/draw.h"
#include "engine/particles.h"
#include "engine/random.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/scene/particle_pool.h"
#include "roleplay/scene/runtime_object_creator.h"
#include "tween/interpolation.h"
#include <numbers>

namespace Kestrane::Fablion {

struct FblSeafoodMaterial {
	std::string m_path; // below "Prefabs/Objects/"
	SpritePtr m_spritePreview;
	void List(Fields& f) { f("m_path", m_path), f("m_spritePreview", m_spritePreview); }
};

// The arrows choose an animal, the lever puts it onto the belt, and at the belt's end it hops into the water. So does
// any food.
class FblSeafoodWasher : public FblComponentActive,
						 public IUpdateableComponent,
						 public IUserInputTap,
						 public ISurfaceColliderTrigger,
						 public IObjFallIntoSurfaceChecker {
	struct InWasherObject {
		Ref<FblObject> m_target;
		std::shared_ptr<BazierMovement> m_hop; // none once it bobs in the water
		float m_currentDiff = 0, m_periode = 1;
		float m_spot = 0; // in the basin, from its middle
	};
	static constexpr float m_speed = 0.8f, m_conveyerSpeedMod = 2, m_maxRange = 0.02f;

	Ref<SceneObject> m_spawnSwitch, m_leftButton, m_rightButton;
	Ref<SpriteRenderer> m_seafoodPreview;
	std::vector<FblSeafoodMaterial> m_seafoodMaterials;
	Ref<FblSurfacePart> m_spawnSurface;
	Ref<SceneObject> m_washArea, m_washMask, m_conveyerParent; // whose children are the pictures of the moving belt
	Ref<ParticleSystem> m_washParticle;

	int m_currentIndex = 0;
	bool m_switchOn = false;
	std::vector<Ref<FblObject>> m_onSurfaceObject;
	std::vector<InWasherObject> m_inWasherObjects;
	size_t m_conveyerActive = 0;
	float m_conveyerCtr = 0;

public:
	void Authored(Fields& f) override {
		f("m_spawnSwitch", m_spawnSwitch), f("m_leftButton", m_leftButton), f("m_rightButton", m_rightButton);
		f("m_seafoodPreview", m_seafoodPreview), f("m_seafoodMaterials", m_seafoodMaterials);
		f("m_spawnSurface", m_spawnSurface), f("m_washArea", m_washArea), f("m_washMask", m_washMask);
		f("m_conveyerParent", m_conveyerParent), f("m_washParticle", m_washParticle);
		f("m_currentIndex", m_currentIndex);
	}

	void OnStartGame() override {
		ShowPreview();
		Owner()->Tweener().ShowEnd("tw_refresh"); // the lever may have been down
		if (m_spawnSurface) m_onSurfaceObject = HeldIn(&m_spawnSurface->Object(), *Owner());
		for (FblObject* piece : HeldIn(m_washArea, *Owner())) {
			float phase = RandomFloat(0, 2 * std::numbers::pi_v<float>);
			m_inWasherObjects.push_back({piece, nullptr, phase, RandomPeriod(), piece->RootTransform().LocalPos().x});
		}
		PlaySounds({SfxData("conveyor", -1, Owner()->Object().name)}, true);
	}

	void Saved(Fields& f) override { f("m_index", m_currentIndex); }
	void OnLoaded() override { MoveIndex(0); }

	void OnTap(Collider2D& pressed) override {
		auto isOn = [&](const SceneObject* button) { return button && pressed.Object().IsBelow(*button); };
		if (m_switchOn || !IsActive()) return;
		if (isOn(m_spawnSwitch)) m_switchOn = true, Start(PullLever());
		else if (isOn(m_leftButton)) PlaySound("button", true), MoveIndex(-1);
		else if (isOn(m_rightButton)) PlaySound("button", true), MoveIndex(1);
	}

	bool IsValidFallingObj(FblObject& thing) override {
		auto* mover = thing.GetFblComponent<FblMoveCollider>();
		return mover && mover->HasType(ObjectType::Food);
	}
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override {
		if (std::ranges::find(m_onSurfaceObject, landed.Owner(), &Ref<FblObject>::Get) == m_onSurfaceObject.end())
			m_onSurfaceObject.push_back(landed.Owner());
	}

	void UpdateComponent(float dt) override {
		Swim(dt);
		MoveBelt(dt);
		m_conveyerCtr -= dt;
		if (m_conveyerCtr <= 0) UpdateConveyer();
	}

private:
	// ---- The animal that is chosen

	void MoveIndex(int direction) {
		int count = int(m_seafoodMaterials.size());
		if (count == 0) return;
		m_currentIndex += direction;
		if (m_currentIndex < 0) m_currentIndex = count - 1;
		if (m_currentIndex >= count) m_currentIndex = 0;
		ShowPreview();
	}
	const FblSeafoodMaterial* Chosen() const {
		bool isThere = m_currentIndex >= 0 && m_currentIndex < int(m_seafoodMaterials.size());
		return isThere ? &m_seafoodMaterials[size_t(m_currentIndex)] : nullptr;
	}
	void ShowPreview() {
		if (m_seafoodPreview && Chosen()) m_seafoodPreview->sprite = Chosen()->m_spritePreview;
	}

	Routine PullLever() {
		FblTween& tweener = Owner()->Tweener();
		PlaySound("drink_machine_lever", true), PlaySound("machine_press", true);
		co_await tweener.Played("tw_switch_on");
		SpawnSeaFood();
		co_await tweener.Played("tw_refresh");
		m_switchOn = false;
	}
	void SpawnSeaFood() {
		if (!Chosen() || !m_spawnSurface) return;
		auto& creator = *GameController()->m_runtimeObjectCreator;
		auto isItsOwn = [this](const std::string& path) {
			return std::ranges::find(m_seafoodMaterials, path, &FblSeafoodMaterial::m_path) != m_seafoodMaterials.end();
		};
		if (creator.IsPlenty(isItsOwn)) return PlaySound("wrong", true);
		FblObject* piece = creator.CloneFblObject(Chosen()->m_path, m_spawnSurface, {}, false, false);
		if (!piece) return;
		GameController()->GetGravityController().ForceAddToSurface(*piece, *m_spawnSurface);
		piece->RootTransform().SetLocalX(-BeltEnd());
		PuffAt(*piece);
		m_onSurfaceObject.push_back(piece);
	}

	// ---- The belt

	float BeltEnd() const { return m_spawnSurface->GetCollider2D()->size.x / 2; }
	void MoveBelt(float dt) {
		if (!m_spawnSurface) return;
		std::erase_if(m_onSurfaceObject, [&](FblObject* piece) {
			return !piece || piece->RootTransform().GetParent() != &m_spawnSurface->Object();
		});
		std::vector<Ref<FblObject>> arrived;
		for (FblObject* piece : m_onSurfaceObject) {
			piece->RootTransform().SetLocalX(piece->RootTransform().LocalPos().x + m_speed * dt);
			if (piece->RootTransform().LocalPos().x >= BeltEnd()) arrived.push_back(piece);
		}
		for (FblObject* piece : arrived) AddToWasher(*piece);
	}
	void UpdateConveyer() {
		m_conveyerCtr = 1 / (m_speed * m_conveyerSpeedMod);
		if (!m_conveyerParent || m_conveyerParent->ChildCount() == 0) return;
		m_conveyerActive = (m_conveyerActive + 1) % size_t(m_conveyerParent->ChildCount());
		for (size_t i = 0; auto& picture : m_conveyerParent->Children()) picture->SetActive(i++ == m_conveyerActive);
	}

	// ---- The water

	static float RandomPeriod() { return RandomFloat(1, 2); }
	void AddToWasher(FblObject& piece) {
		if (!m_washArea) return;
		GameController()->GetLayerController().ChangeParent(piece, *m_washArea, FblLayerController::InFront);
		PlaySound("slide");
		Vector2 from = piece.RootTransform().LocalPos();
		std::vector<Vector2> above{{from.x / 2, std::max(from.y, 0.0f) + 2}};
		constexpr float spots[] = {0, -0.3f, 0.35f};
		float spot = spots[m_inWasherObjects.size() % std::size(spots)];
		m_inWasherObjects.push_back(
			{&piece, std::make_shared<BazierMovement>(from, Vector2{spot, 0}, above), 0, RandomPeriod(), spot});
	}

	void Swim(float dt) {
		std::erase_if(m_inWasherObjects, [&](InWasherObject& swimmer) {
			return !swimmer.m_target || swimmer.m_target->RootTransform().GetParent() != m_washArea;
		});
		for (InWasherObject& swimmer : m_inWasherObjects)
			if (swimmer.m_hop) Hop(swimmer, dt);
			else Bob(swimmer, dt);
		WashMaskCheck();
	}
	void WashMaskCheck() {
		bool isInUse = std::ranges::any_of(m_inWasherObjects, [](auto& swimmer) { return !swimmer.m_hop; });
		if (m_washMask && m_washMask->IsSelfActive() != isInUse) m_washMask->SetActive(isInUse);
	}
	void Hop(InWasherObject& swimmer, float dt) {
		auto hop = swimmer.m_hop;
		hop->OnLerp = [&](Vector2 at) { swimmer.m_target->RootTransform().SetLocalPos(at); };
		hop->OnDone = [&] { swimmer.m_hop = nullptr; };
		hop->UpdateBazierMovement(dt);
		if (swimmer.m_hop) return;
		if (m_washParticle) m_washParticle->Play();
		PlaySound("water_splash", true);
	}
	static void Bob(InWasherObject& swimmer, float dt) {
		swimmer.m_target->RootTransform().SetLocalPos({swimmer.m_spot, std::sin(swimmer.m_currentDiff) * m_maxRange});
		swimmer.m_currentDiff += dt * 2 * std::numbers::pi_v<float> / swimmer.m_periode;
	}
};

COMPONENT(FblSeafoodWasher)

} // namespace Kestrane::Fablion
