#include "engine/classes.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// What the scarecrow can wear.
class ScarecrowMask : public FblComponentActive {
public:
	void Authored(Fields& f) override { f("m_maskIndex", m_maskIndex); }
	int m_maskIndex = 0; // in the lists of its field
};

// One bush. The taps on it are meant for its field: "FblTapArea": { "m_owner": ... }
struct CandyWeedData {
	Ref<FblTapArea> m_weedTapArea;
	Ref<SpriteRenderer> m_weedSprite;
	Ref<FblSurfacePart> m_spawnArea; // the ground that its sweets fall onto
	std::string m_tweenShake;        // of the field
	SpawnerPool m_candies;           // still on the bush, hidden
	bool m_isBusy = false;

	void List(Fields& f) {
		f("m_weedTapArea", m_weedTapArea), f("m_weedSprite", m_weedSprite);
		f("m_candyPool", m_candies.m_gameObjectPool), f("m_spawnArea", m_spawnArea), f("m_tweenShake", m_tweenShake);
	}
	// A bush on the floor stays in front of what was loaded since, and stands farther away.
	void SortIn() {
		auto* bush = m_weedSprite ? m_weedSprite->Object().GetAbove<FblObject>() : nullptr;
		if (bush && bush->Object().Parent()->Get<FblSurfacePart>()) FblLayerController::SortIn(*bush);
	}
	void Spawn() {
		FblObject* candy = m_spawnArea ? m_candies.Take() : nullptr;
		if (candy) LetFall(*candy, m_spawnArea);
	}
};

// A scarecrow among bushes full of sweets: what they bear depends on its mask. A shaken bush lets one of them fall.
class CandyField : public FblComponentActive,
				   public IPlaceColliderTrigger,
				   public IObjStickIntoPlaceColChecker,
				   public IUserInputTap {
	int m_maskIndex = 0;
	Ref<SpriteRenderer> m_scarecrowMask;
	Ref<FblTapArea> m_scarecrowTapArea;
	std::vector<SpritePtr> m_maskSprites, m_weedSprites; // a bush for each mask
	std::vector<CandyWeedData> m_candyWeeds;
	std::string m_tweenReset; // all bushes upright
	SfxData m_bushSfx{"brush", ""};

public:
	void Authored(Fields& f) override {
		f("m_maskIndex", m_maskIndex), f("m_scarecrowMask", m_scarecrowMask);
		f("m_scarecrowTapArea", m_scarecrowTapArea), f("m_maskSprites", m_maskSprites);
		f("m_weedSprites", m_weedSprites), f("m_candyWeeds", m_candyWeeds), f("m_tweenReset", m_tweenReset);
		f("m_bushSfx", m_bushSfx);
	}
	void OnStartGame() override {
		for (auto& bush : m_candyWeeds) bush.m_candies.Initialize(), bush.SortIn();
		Owner()->Tweener().ShowEnd(m_tweenReset);
		ShowMask();
	}

	void Saved(Fields& f) override {
		int saved = m_maskIndex;
		f("m_maskIndex", saved);
		if (HasMask(saved)) m_maskIndex = saved;
	}

	void OnTap(Collider2D& pressed) override {
		if (IsOf(pressed, m_scarecrowTapArea)) return PutOn(HasMask(m_maskIndex + 1) ? m_maskIndex + 1 : 0);
		for (size_t i = 0; i < m_candyWeeds.size(); i++)
			if (IsOf(pressed, m_candyWeeds[i].m_weedTapArea)) return Shake(i);
	}

	bool IsValidStickingObj(FblObject& object) override {
		auto* mask = object.GetFblComponent<ScarecrowMask>();
		return mask && HasMask(mask->m_maskIndex);
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* mask = data.mover.GetFblComponent<ScarecrowMask>();
		auto* head = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (!mask || !head) return;
		m_maskIndex = mask->m_maskIndex;
		GameController()->GetDestructionController().StickAndDestroy(*data.collidedPart1, *head, [field = Ref(this)] {
			if (field) field->PutOn(field->m_maskIndex);
		});
	}

private:
	bool HasMask(int index) const {
		return index >= 0 && index < int(std::min(m_maskSprites.size(), m_weedSprites.size()));
	}

	void PutOn(int maskIndex) {
		m_maskIndex = maskIndex;
		ShowMask();
		if (!m_scarecrowMask) return;
		SceneObject& mask = m_scarecrowMask->Object();
		for (const char* effect : {"smokePop", "Sparkle"})
			GameController()->m_particlePool->PlayParticle(effect, mask.LocalPosition().XY(), mask.Parent(), true);
	}
	void ShowMask() {
		if (!HasMask(m_maskIndex)) return;
		if (m_scarecrowMask) m_scarecrowMask->sprite = m_maskSprites[m_maskIndex];
		for (auto& bush : m_candyWeeds)
			if (bush.m_weedSprite) bush.m_weedSprite->sprite = m_weedSprites[m_maskIndex];
	}

	void Shake(size_t index) {
		if (m_candyWeeds[index].m_isBusy) return;
		m_candyWeeds[index].m_isBusy = true;
		PlaySounds({m_bushSfx});
		Owner()->Tweener().PlayOrGoOn(m_candyWeeds[index].m_tweenShake, [this, index] {
			m_candyWeeds[index].Spawn();
			m_candyWeeds[index].m_isBusy = false;
		});
	}
};

COMPONENT(ScarecrowMask)
COMPONENT(CandyField)

} // namespace Kestrane::Fablion
