#include "engine/classes.h"
#include "engine/draw.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/object.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

class FblThread : public FblComponentActive {
public:
	void Authored(Fields& f) override { f("m_colorID", m_colorID); }

	std::string m_colorID;
};

struct SewableSpriteData {
	std::string m_id; // of the colour
	SpritePtr m_sprite;
	void List(Fields& f) { f("m_id", m_id), f("m_sprite", m_sprite); }
};

// A hat, or any cloth, that was drawn in several colours. Saves know it by this name.
class FblSewableHat : public FblComponentActive {
	std::vector<SewableSpriteData> m_spriteData;
	Ref<SpriteRenderer> m_renderer;

public:
	void Authored(Fields& f) override { f("m_spriteData", m_spriteData), f("m_renderer", m_renderer); }
	void AfterInitComponent() override {
		auto shown = std::ranges::find_if(
			m_spriteData, [&](auto& data) { return m_renderer && data.m_sprite == m_renderer->sprite; });
		if (shown != m_spriteData.end()) CurrentID = shown->m_id;
	}
	void Saved(Fields& f) override { f("m_currentId", CurrentID); }
	void OnLoaded() override { ChangeSprite(CurrentID); }

	bool ChangeSprite(const std::string& id) {
		auto data = std::ranges::find(m_spriteData, id, &SewableSpriteData::m_id);
		if (!m_renderer || data == m_spriteData.end()) return false;
		CurrentID = id;
		m_renderer->sprite = data->m_sprite;
		return true;
	}

	std::string CurrentID;
};

// Sews the hat under its needle anew, in the colour of the thread on its pin.
class FblSewingMachine : public FblComponentActive, public IPlaceColliderTrigger, public IUserInputTap {
	Ref<BoxCollider2D> m_hatCollider, m_threadCollider;
	bool m_autoTrigger = false; // without a tap

	Ref<FblSewableHat> m_hat;
	Ref<FblThread> m_thread;

public:
	void Authored(Fields& f) override {
		f("m_hatCollider", m_hatCollider), f("m_threadCollider", m_threadCollider), f("m_autoTrigger", m_autoTrigger);
	}

	void OnStartGame() override {
		m_hat = FindIn<FblSewableHat>(m_hatCollider);
		m_thread = FindIn<FblThread>(m_threadCollider);
	}

	void OnSubmitItem(const ColliderTriggerData& data) override {
		bool isHat = IsPlace(data, m_hatCollider), isThread = IsPlace(data, m_threadCollider);
		auto* hat = isHat ? data.mover.GetFblComponent<FblSewableHat>() : nullptr;
		auto* thread = isThread ? data.mover.GetFblComponent<FblThread>() : nullptr;
		if ((isHat && !hat) || (isThread && !thread)) return; // something else was put there
		if (hat) m_hat = hat;
		if (thread) m_thread = thread;
		if (m_autoTrigger) ChangeAttachedHat();
	}

	void OnRemoveItem(const ColliderTriggerData& data) override {
		if (IsPlace(data, m_hatCollider) && m_hat && m_hat->Owner() == &data.mover) m_hat = nullptr;
		if (IsPlace(data, m_threadCollider) && m_thread && m_thread->Owner() == &data.mover) m_thread = nullptr;
	}

	void OnTap(Collider2D&) override { ChangeAttachedHat(); }

private:
	void ChangeAttachedHat() {
		if (!m_hat || !m_thread || m_hat->CurrentID == m_thread->m_colorID) return;
		PuffAt(*m_hat->Owner());
		m_hat->ChangeSprite(m_thread->m_colorID);
	}

	static bool IsPlace(const ColliderTriggerData& data, const BoxCollider2D* place) {
		return place && data.collidedPart2 && data.collidedPart2->GetCollider2D() == place;
	}

	// What was left there, standing on its lower edge.
	template <class Item> static Item* FindIn(const BoxCollider2D* place) {
		Item* item = place ? place->Object().GetBelow<Item>() : nullptr;
		if (item) item->Owner()->Object().SetLocalPosition({0, item->Owner()->Parts().Size().y / 2});
		return item;
	}
};

COMPONENT(FblThread)
COMPONENT(FblSewableHat)
COMPONENT(FblSewingMachine)

} // namespace Kestrane::Fablion
