#include "engine/classes.h"
#include "framework/timer.h"
#include "props/nature/animal.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/prefab_path.h"
#include "roleplay/places/destruction.h"
#include "roleplay/places/stickable.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

class FblFittingMachine;

// Its table tells the machine who stands there.
class FblFittingMachineSurface : public FblComponentBase,
								 public ISurfaceColliderTrigger,
								 public IOtherStartDragListener {
public:
	Ref<FblFittingMachine> m_fittingMachine;

	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override;
	void OnOtherObjectDrag(FblObject& dragged) override;
};

// Dresses the animal on its table with what its screen shows.
class FblFittingMachine : public FblComponentActive, public IUserInputTap, public IUpdateableComponent {
	static constexpr float m_lightInterval = 0.6f;
	Ref<SpriteRenderer> m_display;
	Ref<FblFittingMachineSurface> m_fittingSurface;
	std::string m_objectBaseName; // in the names of the outfits that it makes
	std::string m_spawnPartName;  // in the name of the animals' place for them
	std::vector<SpritePtr> m_displaySprites;
	std::vector<Ref<SceneObject>> m_prefabs; // one for each picture
	Ref<SceneObject> m_indicator;
	Ref<FblUnmoveColliderPart> m_spawnPlace; // of the animal on the table
	int m_currentDisplay = 0;
	std::optional<Timer> m_lightTimer;

public:
	void Authored(Fields& f) override {
		f("m_display", m_display), f("m_fittingSurface", m_fittingSurface), f("m_objectBaseName", m_objectBaseName);
		f("m_spawnPartName", m_spawnPartName), f("m_displaySprites", m_displaySprites), f("m_prefabs", m_prefabs);
		f("m_indicator", m_indicator);
	}

	void InitComponent() override {
		if (m_fittingSurface) m_fittingSurface->m_fittingMachine = this;
		SetParentArea(nullptr);
		SelectDisplay();
	}
	void AfterInitComponent() override {
		Owner()->Parenting().Loop([this](FblObject& held) {
			if (auto* place = OutfitPlaceOf(held)) SetParentArea(place);
		});
	}

	FblUnmoveColliderPart* OutfitPlaceOf(FblObject& animal) const {
		if (!animal.GetFblComponent<FblAnimal>()) return nullptr;
		for (FblUnmoveColliderPart* part : animal.ComponentSystem().UnmoveColliderPart())
			if (part && StringExt::Contains(part->Object().name, m_spawnPartName)) return part;
		return nullptr;
	}

	FblUnmoveColliderPart* GetParentArea() const { return m_spawnPlace; }
	void SetParentArea(FblUnmoveColliderPart* place) {
		m_spawnPlace = place;
		if (m_indicator) m_indicator->SetActive(place);
		if (place) m_lightTimer.emplace(m_lightInterval);
		else m_lightTimer.reset();
	}

	void UpdateComponent(float dt) override {
		if (!m_lightTimer || m_lightTimer->UpdateTimer(dt)) return;
		m_lightTimer.emplace(m_lightInterval);
		if (m_indicator) m_indicator->SetActive(!m_indicator->IsSelfActive());
	}

	void OnTap(Collider2D& pressed) override {
		const std::string& button = pressed.Object().name;
		if (button == "ButtonNext") Browse(1);
		if (button == "ButtonPrev") Browse(-1);
		if (button == "ButtonSubmit") Dress();
	}

private:
	void Browse(int step) {
		int count = int(std::min(m_displaySprites.size(), m_prefabs.size()));
		if (!count) return;
		m_currentDisplay = (m_currentDisplay + step + count) % count;
		PlaySound("button");
		SelectDisplay();
	}
	void SelectDisplay() {
		if (m_display && size_t(m_currentDisplay) < m_displaySprites.size())
			m_display->sprite = m_displaySprites[m_currentDisplay];
	}

	void Dress() {
		FblObject* animal = m_spawnPlace ? m_spawnPlace->OwnerObject() : nullptr;
		SceneObject* outfit = size_t(m_currentDisplay) < m_prefabs.size() ? m_prefabs[m_currentDisplay].Get() : nullptr;
		if (!animal || !outfit) return;
		std::vector<Ref<FblObject>> worn;
		animal->Parenting().Loop([&](FblObject& held) {
			if (held.Object().Parent() == &m_spawnPlace->Object()) worn.push_back(&held);
		});
		for (FblObject* old : worn)
			if (PathOf(old->Object()) == PathOf(*outfit)) return;
		PlaySound("button");
		for (FblObject* old : worn) TakeOff(old);
		FblObject* created = GameController()->m_runtimeObjectCreator->CloneFblObject(
			outfit, m_spawnPlace, {}, m_objectBaseName, true, false);
		if (created) PutOn(*created);
	}

	static std::string PathOf(const SceneObject& thing) {
		auto* path = thing.Get<PrefabPath>();
		return path ? path->ResourcePath() : "";
	}

	// Its own outfits vanish; what the child has put there falls off.
	void TakeOff(FblObject* old) {
		if (!old) return;
		if (StringExt::Contains(old->Object().name, m_objectBaseName))
			GameController()->GetDestructionController().ToTrashParentOnly(*old);
		else LetFall(*old);
	}

	void PutOn(FblObject& outfit) {
		auto* mover = outfit.GetFblComponent<FblMoveCollider>();
		auto* stickable = outfit.GetFblComponent<FblStickableCore>();
		auto* place = dynamic_cast<FblPlaceColliderPart*>(m_spawnPlace.Get());
		if (!mover || !stickable || !place) return;
		for (CollisionData& rule : mover->m_collisionTriggers) {
			if (!StringExt::Contains(rule.m_otherColliderId, place->Object().name)) continue;
			for (StickableEv& stick : stickable->m_stickEvs)
				if (StringExt::Contains(stick.m_eventId, rule.m_senderEv.m_eventId))
					return stickable->DoStick(stick, *place, *mover->Part());
			return;
		}
	}
};

void FblFittingMachineSurface::OnObjectLanded(IGravityable& landed) {
	auto* place = m_fittingMachine ? m_fittingMachine->OutfitPlaceOf(*landed.Owner()) : nullptr;
	if (place) m_fittingMachine->SetParentArea(place);
}
void FblFittingMachineSurface::OnOtherObjectDrag(FblObject& dragged) {
	FblUnmoveColliderPart* place = m_fittingMachine ? m_fittingMachine->GetParentArea() : nullptr;
	if (place && place->OwnerObject() == &dragged) m_fittingMachine->SetParentArea(nullptr);
}

COMPONENT(FblFittingMachineSurface)
COMPONENT(FblFittingMachine)

} // namespace Kestrane::Fablion
