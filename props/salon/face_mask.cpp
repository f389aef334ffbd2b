#include "engine/classes.h"
#include "props/nature/animal.h"
#include "roleplay/characters/character.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

enum class ObjectScriptType { CharacterAdult, CharacterKid, Animal };
std::span<const char* const> NamesOf(ObjectScriptType) {
	static const char* const names[] = {"CharacterAdult", "CharacterKid", "Animal"};
	return names;
}

// Who somebody is to a mask.
struct ScriptType {
	ObjectScriptType m_scriptType = ObjectScriptType::CharacterAdult;

	void List(Fields& f) { f("m_scriptType", m_scriptType); }
	bool CheckType(const FblObject& object) const {
		if (auto* person = object.GetFblComponent<FblCharacter>())
			return m_scriptType ==
				(person->m_isAdult ? ObjectScriptType::CharacterAdult : ObjectScriptType::CharacterKid);
		return m_scriptType == ObjectScriptType::Animal && object.GetFblComponent<FblAnimal>();
	}
};

// How a mask sits on one kind of face.
struct FaceMaskAdjustment {
	ScriptType m_type;
	Vector2 m_newPosition;
	float m_newRotation = 0;
	Vector2 m_newScale{1, 1};
	std::string m_stickSfx;

	void List(Fields& f) {
		f("m_type", m_type), f("m_newPosition", m_newPosition), f("m_newRotation", m_newRotation);
		f("m_newScale", m_newScale), f("m_stickSfx", m_stickSfx);
	}
};

// A mask that fits faces of any size.
class FblAdjustableFaceMask : public FblComponentActive, public IMoveColliderTrigger {
	std::vector<FaceMaskAdjustment> m_adjustments{// the first one that fits counts
		{{ObjectScriptType::CharacterAdult}, {}, 0, {0.9f, 0.9f}, "giggle"},
		{{ObjectScriptType::CharacterKid}, {}, 0, {0.84f, 0.84f}, "giggle_kid"},
		{{ObjectScriptType::Animal}, {}, 0, {0.75f, 0.75f}, "boing"}};

public:
	void Authored(Fields& f) override { f("m_adjustments", m_adjustments); }

	void OnStartGame() override {
		SceneObject* place = Owner()->Object().Parent();
		auto* wearer = place ? place->GetAbove<FblObject>() : nullptr;
		if (auto* adjustment = wearer ? AdjustmentFor(*wearer) : nullptr) Adjust(*adjustment);
	}

	// The stick begins right after this.
	void OnPlaceSubmit(const ColliderTriggerData& contact) override {
		auto* adjustment = AdjustmentFor(contact.placeOwner);
		if (!adjustment) return;
		PlaySound(adjustment->m_stickSfx);
		Adjust(*adjustment);
	}

private:
	const FaceMaskAdjustment* AdjustmentFor(const FblObject& wearer) const {
		auto fits = [&](const FaceMaskAdjustment& adjustment) { return adjustment.m_type.CheckType(wearer); };
		auto found = std::ranges::find_if(m_adjustments, fits);
		return found == m_adjustments.end() ? nullptr : &*found;
	}

	void Adjust(const FaceMaskAdjustment& adjustment) {
		auto* stickable = Owner()->GetFblComponent<FblStickable>();
		if (!stickable) return;
		auto isOnFace = [](const StickableEv& ev) {
			return ev.m_eventId.find(Constants::ColliderMaskFace) != std::string::npos;
		};
		auto stick = std::ranges::find_if(stickable->m_stickEvs, isOnFace);
		if (stick == stickable->m_stickEvs.end()) return;
		stick->m_offset = adjustment.m_newPosition;
		stick->m_rotation = adjustment.m_newRotation;
		stick->m_scaleTo = adjustment.m_newScale;
	}
};

// Glasses and sleep masks: folded in the hand, open on the eyes.
class FblEyeMask : public FblComponentActive, public IMoveColliderTrigger {
	Ref<SpriteRenderer> m_mainRenderer;
	SpritePtr m_useSprite, m_defaultSprite;
	bool m_isUse = false;

public:
	void Authored(Fields& f) override { f("m_mainRenderer", m_mainRenderer), f("m_useSprite", m_useSprite); }
	void InitComponent() override {
		if (m_mainRenderer) m_defaultSprite = m_mainRenderer->sprite;
	}
	void Saved(Fields& f) override { f.Flag("m_isInEyes", m_isUse); }
	void OnLoaded() override { SetInEyes(m_isUse); }

	void OnPlaceSubmit(const ColliderTriggerData& contact) override {
		if (IsOnEyes(contact)) SetInEyes(true);
	}
	void OnExitPlace(const ColliderTriggerData& contact) override {
		if (IsOnEyes(contact)) SetInEyes(false);
	}

private:
	static bool IsOnEyes(const ColliderTriggerData& contact) {
		return StringExt::ToLower(contact.place).ends_with("eyeglassplace");
	}
	void SetInEyes(bool value) {
		m_isUse = value && m_useSprite;
		if (m_mainRenderer && m_useSprite) m_mainRenderer->sprite = m_isUse ? m_useSprite : m_defaultSprite;
	}
};

COMPONENT(FblAdjustableFaceMask)
COMPONENT(FblEyeMask)

} // namespace Kestrane::Fablion
