#include "engine/classes.h"
#include "framework/string_ext.h"
#include "props/home/garbage_filter.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// Clean and folded until it has been on a bed; then it's for the bin.
class FblBedSheet : public FblComponentActive {
	Ref<SpriteRenderer> m_baseSprite;
	SpritePtr m_wornOffSprite;

public:
	std::string m_sheetId; // its colour
	bool Worn = false;

	void Authored(Fields& f) override {
		f("m_sheetId", m_sheetId), f("m_baseSprite", m_baseSprite), f("m_wornOffSprite", m_wornOffSprite);
	}
	void AfterInitComponent() override { SetCanTrash(Worn); }
	void Saved(Fields& f) override { f.Flag("m_isWornOff", Worn); }
	void OnLoaded() override {
		if (Worn) SetWornOff();
	}

	void SetWornOff() {
		Worn = true;
		if (m_baseSprite && m_wornOffSprite) m_baseSprite->sprite = m_wornOffSprite;
		SetCanTrash(true);
	}

private:
	void SetCanTrash(bool canTrash) {
		if (auto* filter = Owner()->GetFblComponent<FblGarbageFilter>()) filter->CanTrash = canTrash;
	}
};

struct BedSheetData {
	std::string m_sheetId;
	SpritePtr m_sprite; // of the blanket
	void List(Fields& f) { f("m_sheetId", m_sheetId), f("m_sprite", m_sprite); }
};

// A bed that is made anew with a clean sheet: its blanket takes that colour, and the old sheet jumps out. The sheet
// that is on it lies hidden in it.
class FblBedSheetReciever : public FblComponentActive, public IPlaceColliderTrigger {
	std::vector<BedSheetData> m_sheetData;
	Ref<SpriteRenderer> m_blanketRenderer;
	Ref<SceneObject> m_hiddenBlanket;
	bool m_allowSameColor = false;
	Ref<FblBedSheet> m_currentSheet;

public:
	void Authored(Fields& f) override {
		f("m_sheetData", m_sheetData), f("m_blanketRenderer", m_blanketRenderer);
		f("m_hiddenBlanket", m_hiddenBlanket), f("m_allowSameColor", m_allowSameColor);
	}

	void OnStartGame() override {
		std::vector<Ref<FblBedSheet>> hidden;
		Owner()->Parenting().Loop([&](FblObject& held) {
			auto* sheet = held.GetFblComponent<FblBedSheet>();
			if (sheet && m_hiddenBlanket && held.Object().IsBelow(*m_hiddenBlanket)) hidden.push_back(sheet);
		});
		if (hidden.empty()) return;
		m_currentSheet = hidden[0];
		ShowBlanket(m_currentSheet->m_sheetId);
		m_currentSheet->SetWornOff();
		for (size_t i = 1; i < hidden.size(); i++) LetFall(*hidden[i]->Owner());
	}

	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* sheet = data.mover.GetFblComponent<FblBedSheet>();
		if (!sheet || !StringExt::IsEqual(data.place, "BedSheetPlace")) return;
		if (sheet->Worn || !ChangeBlanket(sheet->m_sheetId)) return LetFall(data.mover);
		PutIn(*sheet);
		Puff();
		if (FblBedSheet* old = std::exchange(m_currentSheet, sheet)) LetGo(*old->Owner());
	}

private:
	bool ChangeBlanket(const std::string& id) {
		if (!m_allowSameColor && m_currentSheet && m_currentSheet->m_sheetId == id) return false;
		return ShowBlanket(id);
	}

	bool ShowBlanket(const std::string& id) {
		auto found =
			std::ranges::find_if(m_sheetData, [&](auto& data) { return StringExt::IsEqual(data.m_sheetId, id); });
		if (id.empty() || found == m_sheetData.end()) return false;
		if (m_blanketRenderer) m_blanketRenderer->sprite = found->m_sprite;
		return true;
	}

	void PutIn(FblBedSheet& sheet) {
		FblObject& object = *sheet.Owner();
		if (m_hiddenBlanket) GameController()->GetLayerController().ChangeParent(object, *m_hiddenBlanket, 0);
		object.RootTransform().SetLocalPos({});
		object.RootTransform().SetLocalScale({1, 1});
		sheet.SetWornOff();
	}

	void Puff() {
		auto* particles = GameController()->m_particlePool.Get();
		if (!particles) return;
		for (const char* id : {"SmokePop", "Sparkle"})
			particles->PlayParticle(
				id, Owner()->RootTransform().LocalPos(), Owner()->RootTransform().GetParent(), true);
	}
};

COMPONENT(FblBedSheet)
COMPONENT(FblBedSheetReciever)

} // namespace Kestrane::Fablion
