#include "engine/classes.h"
#include "engine/log.h"
#include "framework/string_ext.h"
#include "roleplay/characters/character.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// Rolled up, until it's put over somebody: they sleep in it, and wake when it's taken off.
class FblSleepingBag : public FblComponentActive, public IMoveColliderTrigger {
	Ref<SpriteRenderer> m_mainRenderer;
	SpritePtr m_openSprite, m_defaultSprite;
	Vector2 m_defaultTapAreaSize, m_openTapAreaSize;
	Vector2 m_scaleDown{0.7f, 0.7f}; // over a child
	RoutineHandle m_shrinking;
	bool m_isOpen = false;

public:
	void Authored(Fields& f) override {
		f("m_mainRenderer", m_mainRenderer), f("m_openSprite", m_openSprite), f("m_scaleDown", m_scaleDown);
		f("m_defaultTapAreaSize", m_defaultTapAreaSize), f("m_openTapAreaSize", m_openTapAreaSize);
	}
	void InitComponent() override {
		if (m_mainRenderer) m_defaultSprite = m_mainRenderer->sprite;
	}

	void Saved(Fields& f) override {
		int isOpen = m_isOpen;
		f("m_isOpen", isOpen);
		m_isOpen = isOpen == 1; // a damaged save leaves it rolled up
		f("m_defaultTapAreaSizeX", m_defaultTapAreaSize.x), f("m_defaultTapAreaSizeY", m_defaultTapAreaSize.y);
		f("m_openTapAreaSizeX", m_openTapAreaSize.x), f("m_openTapAreaSizeY", m_openTapAreaSize.y);
	}
	void OnStartGame() override { // the sleeper's own start, which wakes them, came before
		if (!m_isOpen) return;
		Show();
		FblObject* sleeper = Owner()->Parenting().Parent();
		auto* person = sleeper ? sleeper->GetFblComponent<FblCharacter>() : nullptr;
		if (!person || !sleeper->Parenting().Parent()) return;
		SetSleepingBag(*person, true);
		if (!person->m_isAdult)
			Owner()->RootTransform().SetLocalScale(m_scaleDown); // it may have been on the way there
	}

	void OnPlaceSubmit(const ColliderTriggerData& data) override {
		if (!StringExt::ToLower(data.place).ends_with("outerbodycollider")) return;
		SetOpen(true);
		auto* person = data.placeOwner.GetFblComponent<FblCharacter>();
		if (!person) return;
		SetSleepingBag(*person, true);
		if (!person->m_isAdult) Restart(m_shrinking, Shrink());
		PuffAt(*Owner());
	}
	void OnExitPlace(const ColliderTriggerData& data) override {
		auto* person = data.placeOwner.GetFblComponent<FblCharacter>();
		if (!m_isOpen || !person) return;
		m_shrinking.Stop();
		SetOpen(false);
		SetSleepingBag(*person, false);
	}

private:
	void SetOpen(bool isOpen) {
		if (!m_openSprite || m_isOpen == isOpen) return;
		m_isOpen = isOpen;
		PlaySound(isOpen ? "sleepingbag_open" : "sleepingbag_close");
		Show();
	}
	void Show() {
		if (m_mainRenderer) m_mainRenderer->sprite = m_isOpen ? m_openSprite : m_defaultSprite;
		if (auto* area = dynamic_cast<BoxCollider2D*>(Owner()->Parts().TapArea()))
			area->size = m_isOpen ? m_openTapAreaSize : m_defaultTapAreaSize;
	}

	static void SetSleepingBag(FblCharacter& person, bool isAsleep) {
		person.ToggleCharacterDisabler(!isAsleep, person); // nobody hands a sleeper anything
		if (person.View()) person.View()->SetSleep(isAsleep);
	}

	Routine Shrink() {
		co_await Seconds(0.125f);
		FblObjectTransform& root = Owner()->RootTransform();
		co_await Glide(root.LocalScale(), m_scaleDown, 0.25f, [&root](Vector2 scale) {
			LogInfo("START INTERPOLATION");
			root.SetLocalScale(scale);
		});
	}
};

COMPONENT(FblSleepingBag)

} // namespace Kestrane::Fablion
