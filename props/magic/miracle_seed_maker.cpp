#include "engine/classes.h"
#include "framework/color_ext.h"
#include "props/kitchen/liquid.h"
#include "props/magic/witchcraft_material.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/particle_pool.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// The bottle that the machine fills.
class FblEmptyMiracleSeed : public FblDrinkBase {
public:
	void Authored(Fields& f) override {
		FblDrinkBase::Authored(f);
		f("m_mask", m_textureMask);
	}
	void SetFill(float value) { MoveTexture((1 - value) * TextureEmptyTargetY()); } // 0: empty, 1: full
	void SetColor(Color color) {
		if (m_texture) m_texture->color = color;
	}
};

class FblMiracleSeedMakerMaterialPlace;

// Makes seeds out of magic ingredients. One is enough for three bottles; the next one may bring other seeds.
class FblMiracleSeedMaker : public FblComponentActive,
							public IPlaceColliderTrigger,
							public IObjStickIntoPlaceColChecker,
							public IUserInputTap {
	static constexpr float m_fillTime = 1.5f;
	static constexpr int m_maxProduction = 3;
	Ref<FblMiracleSeedMakerMaterialPlace> m_materialReciever;
	Ref<FblPlaceColliderPart> m_bottlePlace;
	std::vector<Ref<SceneObject>> m_lamps; // a lit one for each bottle that it can still fill

	std::string m_currentPath; // of the seeds, below "Prefabs/Objects/"; empty: it has had no ingredient yet
	int m_produceLeft = 0;
	Color m_color;
	bool m_inProgress = false;
	Ref<FblEmptyMiracleSeed> m_emptyMiracleSeed; // in the bottle place

public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void Saved(Fields& f) override {
		std::string color = "#" + ColorExt::ColorToHex(m_color);
		f("m_path", m_currentPath), f("m_color", color), f.Flag("m_inProgress", m_inProgress);
		f("m_produceLeft", m_produceLeft);
		m_color = ColorExt::ParseColor(color).value_or(m_color);
	}
	void OnLoaded() override { m_produceLeft = std::clamp(m_produceLeft, 0, m_maxProduction); }

	// A bottle that was being filled when the game was left is full by now.
	void OnStartGame() override {
		m_emptyMiracleSeed = nullptr;
		Owner()->Parenting().Loop([&](FblObject& held) {
			if (!m_emptyMiracleSeed) m_emptyMiracleSeed = held.GetFblComponent<FblEmptyMiracleSeed>();
		});
		if (std::exchange(m_inProgress, false) && m_emptyMiracleSeed) CreateMiracleSeed();
		ShowLamps();
	}

	// ---- What goes in

	bool InProgress() const { return m_inProgress; }
	void SetProp(const WitchcraftMaterialData& data) {
		m_color = data.m_color;
		m_currentPath = data.m_prefabChangePath;
		m_produceLeft = m_maxProduction;
		ShowLamps();
	}

	bool IsValidStickingObj(FblObject& object) override {
		return object.GetFblComponent<FblEmptyMiracleSeed>() && m_bottlePlace && !m_bottlePlace->FblObjectCount();
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		if (auto* bottle = data.mover.GetFblComponent<FblEmptyMiracleSeed>()) m_emptyMiracleSeed = bottle;
	}
	void OnRemoveItem(const ColliderTriggerData& data) override {
		if (m_emptyMiracleSeed && m_emptyMiracleSeed->Owner() == &data.mover) m_emptyMiracleSeed = nullptr;
	}

	// ---- What comes out

	void OnTap(Collider2D&) override {
		if (m_inProgress || !m_emptyMiracleSeed || m_currentPath.empty() || m_produceLeft <= 0) return;
		m_inProgress = true;
		m_produceLeft--;
		m_emptyMiracleSeed->SetDragActive(false);
		PlaySound("drink_machine_lever", true);
		PlaySound("drink_machine", true);
		Start(Fill());
	}

private:
	Routine Fill() {
		co_await Owner()->Tweener().Played("tw_start");
		PlaySound("pour", true);
		if (m_emptyMiracleSeed) m_emptyMiracleSeed->SetColor(m_color);
		co_await Glide(0, 1, m_fillTime, [this](float fill) {
			if (m_emptyMiracleSeed) m_emptyMiracleSeed->SetFill(fill);
		});
		if (FblObject* seeds = m_emptyMiracleSeed ? CreateMiracleSeed() : nullptr) PuffAt(*seeds);
		ShowLamps();
		Owner()->Tweener().PlayTween("tw_stop");
		m_inProgress = false;
	}

	// The seeds stand where the bottle stood.
	FblObject* CreateMiracleSeed() {
		FblObject& bottle = *m_emptyMiracleSeed->Owner();
		FblObject* seeds =
			GameController()->m_runtimeObjectCreator->CloneFblObject(m_currentPath, m_bottlePlace, {}, false, false);
		if (!seeds) {
			m_emptyMiracleSeed->SetDragActive(true);
			return nullptr;
		}
		Vector2 foot = bottle.RootTransform().LocalPos() + bottle.Bottom()->NormalizedBottomPos();
		seeds->RootTransform().SetLocalPos(foot - seeds->Bottom()->NormalizedBottomPos());
		bottle.PuffInto.push_back(seeds->Object().name);
		m_emptyMiracleSeed = nullptr;
		GameController()->GetDestructionController().ToTrash(bottle);
		return seeds;
	}

	void ShowLamps() {
		for (int i = 0; i < int(m_lamps.size()); i++)
			if (m_lamps[i]) m_lamps[i]->SetActive(i < m_produceLeft);
	}
};

// Its funnel, which swallows the ingredients.
class FblMiracleSeedMakerMaterialPlace : public FblComponentActive,
										 public IPlaceColliderTrigger,
										 public IObjStickIntoPlaceColChecker {
	static constexpr const char* m_materialID = "MiracleSeedMaker";

	static const WitchcraftMaterialData* DataOf(FblObject& object) {
		auto* material = object.GetFblComponent<FblWitchcraftMaterial>();
		return material ? material->GetMaterialData(m_materialID) : nullptr;
	}

public:
	Ref<FblMiracleSeedMaker> m_maker; // sets itself

	bool IsValidStickingObj(FblObject& object) override { return m_maker && !m_maker->InProgress() && DataOf(object); }
	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* material = DataOf(data.mover);
		auto* mouth = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (!m_maker || !material || !mouth) return;
		m_maker->SetProp(*material);
		PlaySound("garbage", true);
		GameController()->GetDestructionController().StickAndDestroy(*data.collidedPart1, *mouth, {}, "halo");
	}
};

void FblMiracleSeedMaker::Authored(Fields& f) {
	f("m_materialReciever", m_materialReciever), f("m_bottlePlace", m_bottlePlace), f("m_lamps", m_lamps);
}

void FblMiracleSeedMaker::InitComponent() {
	if (m_materialReciever) m_materialReciever->m_maker = this;
}

COMPONENT(FblEmptyMiracleSeed)
COMPONENT(FblMiracleSeedMaker)
COMPONENT(FblMiracleSeedMakerMaterialPlace)

} // namespace Kestrane::Fablion
