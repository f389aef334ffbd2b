#include "engine/classes.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/characters/character.h"
#include "roleplay/model/constants.h"

namespace Kestrane::Fablion {

// Whoever sits down in it gets fresh air: the mask comes down to the mouth, and goes up when they leave.
class OxygenChair : public FblComponentActive, public IPlaceColliderTrigger {
	static constexpr const char* m_seat = Constants::ColliderPlaceChair;
	Ref<SceneObject> m_masker;
	float m_maskerStickDuration = 0.5f; // seconds, either way
	Ref<SceneObject> m_button;          // a lever
	Vector2 m_buttonStandby, m_buttonActive;
	std::vector<SfxData> m_activeSfx;
	Vector2 m_defaultPos; // of the mask
	RoutineHandle m_slide;

public:
	void Authored(Fields& f) override {
		f("m_masker", m_masker), f("m_maskerStickDuration", m_maskerStickDuration), f("m_button", m_button);
		f("m_buttonStandby", m_buttonStandby), f("m_buttonActive", m_buttonActive), f("m_activeSfx", m_activeSfx);
	}

	void AfterInitComponent() override {
		if (m_masker) m_defaultPos = m_masker->LocalPosition().XY();
	}
	void OnStartGame() override {
		auto* seat = PlaceOf(*Owner(), m_seat);
		if (!seat) return;
		FblCharacter* sitter = nullptr;
		for (FblObject* held : HeldIn(&seat->Object(), *Owner()))
			if (auto* person = held->GetFblComponent<FblCharacter>()) sitter = person;
		ApplyMask(sitter, true);
	}

	void OnSubmitItem(const ColliderTriggerData& data) override {
		if (data.place == m_seat) ApplyMask(data.mover.GetFblComponent<FblCharacter>(), false);
	}
	void OnRemoveItem(const ColliderTriggerData& data) override {
		if (data.place == m_seat) Restart(m_slide, Slide(m_defaultPos, m_buttonStandby));
	}

	void ApplyMask(FblCharacter* character, bool skipAnimation) {
		if (character) Restart(m_slide, ToMouth(character, skipAnimation));
	}

private:
	static FblUnmoveColliderPart* PlaceOf(const FblObject& object, const std::string& name) {
		auto* places = object.GetFblComponent<FblPlaceCollider>();
		if (!places) return nullptr;
		for (auto& place : places->m_unmoveCollideableData)
			if (place.m_unmoveColliderPart && place.m_unmoveColliderPart->Object().name == name)
				return place.m_unmoveColliderPart;
		return nullptr;
	}

	Routine ToMouth(Ref<FblCharacter> character, bool skipAnimation) {
		Ref<FblUnmoveColliderPart> mouth = PlaceOf(*character->Owner(), Constants::ColliderPlaceMouthEatName);
		Ref<FblStickable> stickable = character->Owner()->GetFblComponent<FblStickable>();
		if (!mouth || !stickable || !m_masker) co_return;
		if (!skipAnimation) {
			co_await NextStep();
			while (stickable && stickable->IsSticking()) co_await NextStep();
			if (!mouth) co_return;
		}
		Vector2 target{0, m_masker->Parent()->PointToLocal(mouth->Object().Position().XY()).y};
		if (skipAnimation) {
			m_masker->SetLocalPosition(target);
			if (m_button) m_button->SetLocalPosition(m_buttonActive);
			co_return;
		}
		PlaySounds(m_activeSfx, true);
		m_slide = Start(Slide(target, m_buttonActive));
	}

	Routine Slide(Vector2 maskTo, Vector2 buttonTo) {
		if (!m_masker || !m_button) co_return;
		Vector2 mask = m_masker->LocalPosition().XY(), button = m_button->LocalPosition().XY();
		co_await Glide(0, 1, m_maskerStickDuration, [&](float progress) {
			m_masker->SetLocalPosition(mask + (maskTo - mask) * progress);
			m_button->SetLocalPosition(button + (buttonTo - button) * progress);
		});
	}
};

COMPONENT(OxygenChair)

} // namespace Kestrane::Fablion
