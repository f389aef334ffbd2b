#include "engine/classes.h"
#include "engine/particles.h"
#include "props/constants.h"
#include "props/garage/cleaning.h"

namespace Kestrane::Fablion {

enum class CleaningToolType { Sponge, Broom };
static std::span<const char* const> NamesOf(CleaningToolType) {
	static const char* const names[] = {"Sponge", "Broom"};
	return names;
}

// Soap or water: whatever has touched it can clean.
class FblCleaningToolActivator : public FblComponentActive {
	std::vector<CleaningToolType> m_activateTool;
	SfxData m_onCollideSfx;

public:
	void Authored(Fields& f) override { f("m_activateTool", m_activateTool), f("m_onCollideSfx", m_onCollideSfx); }
	bool Check(CleaningToolType toolType) {
		if (std::ranges::find(m_activateTool, toolType) == m_activateTool.end()) return false;
		PlaySounds({m_onCollideSfx});
		return true;
	}
};

// Each time that it is moved onto a stain of its type it wipes some of it away.
class FblCleaningTool : public FblComponentActive, public ICleaningTool {
	bool m_canClean = true;
	CleaningToolType m_cleaningToolType = CleaningToolType::Sponge;
	StainType m_toCleanStain = StainType::dirt;
	Ref<ParticleSystem> m_particle;
	SfxData m_onDragSfx;

public:
	void Authored(Fields& f) override {
		f("m_canClean", m_canClean), f("m_cleaningToolType", m_cleaningToolType), f("m_toCleanStain", m_toCleanStain);
		f("m_particle", m_particle), f("m_onDragSfx", m_onDragSfx);
	}
	void InitComponent() override {
		SetParticleActive(false, false);
		SetCanClean(m_canClean);
	}
	void SetParticleActive(bool isActive, bool) override { SetPlaying({m_particle}, isActive); }
	virtual void SetCanClean(bool canClean) { m_canClean = canClean; }

	void OnStartDrag() override {
		PlaySounds({m_onDragSfx});
		SetParticleActive(true, false);
	}
	void OnEndDrag() override {
		StopSound(m_onDragSfx.m_sfxName);
		SetParticleActive(false, false);
	}
	void OnDragged(const ColliderTriggerData& contact) override {
		auto* soap = contact.placeOwner.GetFblComponent<FblCleaningToolActivator>();
		if (!m_canClean && soap && soap->Check(m_cleaningToolType)) SetCanClean(true);
		auto* stain = contact.placeOwner.GetFblComponent<FblCleanable>();
		if (m_canClean && stain && stain->m_stainType == m_toCleanStain) stain->Clean();
	}
};

// Shows by its foam that it can clean.
class FblCleaningToolSponge : public FblCleaningTool {
	Ref<SpriteRenderer> m_bubbleSprite;

public:
	void Authored(Fields& f) override {
		FblCleaningTool::Authored(f);
		f("m_bubbleSprite", m_bubbleSprite);
	}
	void SetCanClean(bool canClean) override {
		FblCleaningTool::SetCanClean(canClean);
		if (!m_bubbleSprite) return;
		m_bubbleSprite->Object().SetActive(canClean);
		m_bubbleSprite->color.a = canClean ? 1 : 0;
	}
};

// Sweeps the ground.
class FblBroom : public FblComponentActive, public ICleaningTool {
	Ref<ParticleSystem> m_particle;

public:
	void Authored(Fields& f) override { f("m_particle", m_particle); }
	void InitComponent() override { SetParticleActive(false, false); }
	void SetParticleActive(bool isActive, bool) override { SetPlaying({m_particle}, isActive); }

	void OnStartDrag() override {
		PlaySounds({SfxData("broom", -1, "")});
		SetParticleActive(true, false);
	}
	void OnEndDrag() override {
		StopSound("broom");
		SetParticleActive(false, false);
	}
	void OnDragged(const ColliderTriggerData& contact) override {
		auto* dirt = contact.placeOwner.GetFblComponent<FblDirt>();
		if (dirt && contact.place.starts_with(Constants::ColliderDirt)) dirt->Clean();
	}
};

COMPONENT(FblCleaningToolActivator)
COMPONENT(FblCleaningTool)
COMPONENT(FblCleaningToolSponge)
COMPONENT(FblBroom)

} // namespace Kestrane::Fablion
