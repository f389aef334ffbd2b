#include "engine/classes.h"
#include "engine/clock.h"
#include "engine/routines.h"
#include "props/behaviours/spawner_pool.h"
#include "props/kitchen/cooker.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Raw food waits in front of it. A tap, and it flies in, is cooked, and rides out on the belt. What is put onto the
// belt rides along. Where a piece lies says what happens to it next, so what was left in between goes on.
class FblFoodConveyer : public FblCooker,
						public IUpdateableComponent,
						public IUserInputTap,
						public IObjStickIntoPlaceColChecker,
						public IPlaceColliderTrigger {
	using Pieces = std::vector<Ref<FblObject>>;
	static constexpr float m_speed = 0.8f, m_flightTime = 0.4f, m_frameTime = 0.25f;
	static constexpr float m_slotWidth = 0.45f, m_moveUpSpeed = 4;
	static constexpr size_t m_maxCookedAtOnce = 5;
	Ref<SceneObject> m_dropPlace;
	Ref<FblSurfacePart> m_cookPlace; // none: the surface that all cookers have
	Ref<FblSurfacePart> m_conveyerSurface;
	std::vector<Ref<SceneObject>> m_conveyers; // the pictures of the belt
	Pieces m_dropedObject;                     // on their way in
	Pieces m_queueObject;                      // cooked, before the belt
	Pieces m_onSurfaceObject;                  // on the belt
	size_t m_conveyerActive = 0;
	float m_conveyerCtr = 0;

public:
	void Authored(Fields& f) override {
		FblCooker::Authored(f);
		f("m_dropPlace", m_dropPlace), f("m_cookPlace", m_cookPlace), f("m_conveyerSurface", m_conveyerSurface);
		f("m_conveyers", m_conveyers);
	}
	void InitComponent() override {
		FblCooker::InitComponent();
		if (m_cookPlace) m_cookerSurface = m_cookPlace;
	}
	void OnStartGame() override {
		if (!m_dropPlace || !m_conveyerSurface || !CookerSurface()) return;
		CheckIfCanCookOnStartOnly(true);
		m_queueObject = In(CookerSurface()->Object());
		m_onSurfaceObject = In(m_conveyerSurface->Object());
		Owner()->Tweener().PlayTween(In(*m_dropPlace).empty() ? "tw_init" : "tw_blink");
		PlaySounds({SfxData("conveyor", -1, "")}, true);
	}

	// ---- In

	bool IsValidStickingObj(FblObject& food) override {
		return m_dropPlace && In(*m_dropPlace).size() < m_maxCookedAtOnce && food.GetFblComponent<ICookable>();
	}
	bool IsValidFallingObj(FblObject& obj) override {
		auto* mover = obj.GetFblComponent<FblMoveCollider>();
		return mover && mover->HasType(ObjectType::Food);
	}
	void OnSubmitItem(const ColliderTriggerData&) override { Owner()->Tweener().PlayTween("tw_blink"); }
	void OnRemoveItem(const ColliderTriggerData& data) override {
		Pieces waiting = In(*m_dropPlace);
		std::erase(waiting, &data.mover);
		if (waiting.empty()) Calm();
	}
	void OnTap(Collider2D&) override {
		if (!m_dropPlace || !CookerSurface()) return;
		Calm();
		bool isAny = false;
		for (FblObject* food : In(*m_dropPlace)) {
			if (food->IsInAction || Has(m_dropedObject, food)) continue;
			Start(CookInside(food));
			isAny = true;
		}
		if (isAny) PlaySound("button"), PlaySound("machine_press");
	}

	// ---- Out

	void OnObjectLanded(IGravityable& landed) override {
		if (!m_conveyerSurface || !CookerSurface()) return;
		if (IsIn(*landed.Owner(), m_conveyerSurface->Object())) m_onSurfaceObject.push_back(landed.Owner());
		else Start(Cook(landed.Owner())); // put right into the fire
	}
	void UpdateComponent(float dt) override {
		if (!m_conveyerSurface || !CookerSurface()) return;
		if (m_dropPlace) LineUp(dt);
		LoadBelt();
		MoveBelt(dt);
		ShowBelt(dt);
	}

private:
	static bool IsIn(const FblObject& piece, const SceneObject& place) {
		return piece.RootTransform().GetParent() == &place;
	}
	static bool Has(const Pieces& pieces, const FblObject* piece) {
		return std::ranges::find(pieces, piece, &Ref<FblObject>::Get) != pieces.end();
	}
	Pieces In(const SceneObject& place) const { return HeldIn(&place, *Owner()); }
	void Calm() {
		Owner()->Tweener().StopTween("tw_blink");
		Owner()->Tweener().PlayTween("tw_init");
	}

	// They come to rest in the middle, and move up until each can be seen.
	void LineUp(float dt) {
		Pieces waiting = In(*m_dropPlace);
		std::erase_if(waiting, [this](auto& piece) { return piece->IsInAction || Has(m_dropedObject, piece); });
		float slot = -m_slotWidth * (float(waiting.size()) - 1) / 2;
		for (FblObject* piece : waiting) {
			float x = piece->RootTransform().LocalPos().x;
			piece->RootTransform().SetLocalX(x + std::clamp(slot - x, -m_moveUpSpeed * dt, m_moveUpSpeed * dt));
			slot += m_slotWidth;
		}
	}

	Routine CookInside(Ref<FblObject> food) {
		m_dropedObject.push_back(food);
		Vector2 from = food->RootTransform().LocalPos();
		Vector2 to = m_dropPlace->PointToLocal(CookerSurface()->Object().Position().XY());
		for (float left = 1; left > 0 && food && IsIn(*food, *m_dropPlace); left -= StepTime / m_flightTime) {
			food->RootTransform().SetLocalPos(to + (from - to) * (left * left));
			co_await NextStep();
		}
		std::erase_if(m_dropedObject, [&](auto& piece) { return !piece || piece == food; });
		if (!food || !IsIn(*food, *m_dropPlace)) co_return; // the child took it
		GameController()->GetGravityController().ForceAddToSurface(*food, *CookerSurface());
		Start(Cook(food));
	}
	Routine Cook(Ref<FblObject> food) {
		CookAll(*food);
		for (int i = 0; i < 2; i++) co_await NextStep(); // until what it has become is there
		for (FblObject* piece : In(CookerSurface()->Object()))
			if (!Has(m_queueObject, piece)) m_queueObject.push_back(piece);
	}

	float BeltLength() const { return m_conveyerSurface->GetCollider2D()->size.x; }
	static float HalfWidth(const FblObject& piece) { return piece.Parts().Size().x / 2; }
	void LoadBelt() {
		std::erase_if(m_queueObject, [&](auto& piece) { return !piece || !IsIn(*piece, CookerSurface()->Object()); });
		std::erase_if(
			m_onSurfaceObject, [&](auto& piece) { return !piece || !IsIn(*piece, m_conveyerSurface->Object()); });
		if (m_queueObject.empty()) return;
		FblObject& next = *m_queueObject.front();
		for (FblObject* piece : m_onSurfaceObject) {
			float way = piece->RootTransform().LocalPos().x + BeltLength() / 2;
			float one = HalfWidth(*piece), other = HalfWidth(next);
			float room = HasArrived(*piece) ? std::max(one, other) : one + other;
			if (way < room) return; // on a full belt, until the child takes something
		}
		m_queueObject.erase(m_queueObject.begin());
		GameController()->GetGravityController().ForceAddToSurface(next, *m_conveyerSurface);
		next.RootTransform().SetLocalX(-BeltLength() / 2);
		m_onSurfaceObject.push_back(&next);
	}
	// At its end, or so close to the next one that one would hide the other.
	bool HasArrived(const FblObject& piece) const {
		float x = piece.RootTransform().LocalPos().x;
		return x >= BeltLength() / 2 || std::ranges::any_of(m_onSurfaceObject, [&](auto& next) {
			float gap = next->RootTransform().LocalPos().x - x;
			return gap > 0 && gap < std::max(HalfWidth(piece), HalfWidth(*next));
		});
	}
	void MoveBelt(float dt) {
		for (FblObject* piece : m_onSurfaceObject)
			if (!HasArrived(*piece))
				piece->RootTransform().SetLocalX(piece->RootTransform().LocalPos().x + m_speed * dt);
	}
	void ShowBelt(float dt) {
		m_conveyerCtr -= dt;
		if (m_conveyerCtr > 0 || m_conveyers.empty()) return;
		m_conveyerCtr = m_frameTime;
		m_conveyerActive = (m_conveyerActive + 1) % m_conveyers.size();
		for (size_t i = 0; i < m_conveyers.size(); i++)
			if (m_conveyers[i]) m_conveyers[i]->SetActive(i == m_conveyerActive);
	}
};

COMPONENT(FblFoodConveyer)

} // namespace Kestrane::Fablion
