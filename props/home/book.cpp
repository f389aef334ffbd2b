#include "engine/classes.h"
#include "engine/draw.h"
#include "props/home/safe_box.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Open for as long as somebody holds it in a hand. Umbrellas do the same. What opens at a tap, too, has "Pages".
class FblBook : public FblComponentActive, public IMoveColliderTrigger {
	Ref<SpriteRenderer> m_mainRenderer;
	Vector2 m_openAt{0, -0.3f}; // where the open picture lies
	SpritePtr m_openSprite, m_defaultSprite;
	Ref<FblSafeBox> m_pages;
	bool m_isOpen = false;

public:
	void Authored(Fields& f) override {
		f("m_mainRenderer", m_mainRenderer), f("m_openSprite", m_openSprite), f("m_openAt", m_openAt);
	}
	void InitComponent() override {
		if (m_mainRenderer) m_defaultSprite = m_mainRenderer->sprite;
		m_pages = Owner()->GetFblComponent<FblSafeBox>();
	}

	void OnPlaceSubmit(const ColliderTriggerData& data) override {
		if (IsHand(data.place)) SetOpen(true);
	}
	void OnExitPlace(const ColliderTriggerData& data) override {
		if (IsHand(data.place)) SetOpen(false);
	}

	void Saved(Fields& f) override { f.Flag("m_isOpen", m_isOpen); }
	void OnLoaded() override {
		if (m_pages) m_pages->m_isOpen |= std::exchange(m_isOpen, false); // as it was left before it had pages
		else if (m_isOpen) Show();
	}

private:
	static bool IsHand(const std::string& place) {
		std::string name = StringExt::ToLower(place);
		return name.ends_with("handleftcollider") || name.ends_with("handrightcollider");
	}
	void SetOpen(bool isOpen) {
		if (m_pages) return m_pages->SetOpen(isOpen);
		if (!m_openSprite || isOpen == m_isOpen) return;
		m_isOpen = isOpen;
		PlaySound(isOpen ? "book_open" : "book_close");
		Show();
	}
	void Show() {
		if (!m_openSprite || !m_mainRenderer) return;
		m_mainRenderer->sprite = m_isOpen ? m_openSprite : m_defaultSprite;
		m_mainRenderer->Object().SetLocalPosition(m_isOpen ? m_openAt : Vector2());
	}
};

COMPONENT(FblBook)

} // namespace Kestrane::Fablion
