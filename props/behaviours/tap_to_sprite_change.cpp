#include "engine/classes.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// Pictures that follow one another on a renderer. Another switch may have changed it since: what it shows counts.
struct SpriteGroupData {
	Ref<SceneObject> m_target; // a tap at or below it selects the group
	Ref<SpriteRenderer> m_spriteRenderer;
	std::vector<SpritePtr> m_sprites;
	std::string m_tweenTransitionID, m_tweenRestoreID; // played after a change, one after the other
	int m_currentIndex = 0;                            // -1: what it shows is none of its pictures
	bool m_inTransition = false;

	void List(Fields& f) {
		f("m_target", m_target), f("m_spriteRenderer", m_spriteRenderer), f("m_sprites", m_sprites);
		f("m_tweenTransitionID", m_tweenTransitionID), f("m_tweenRestoreID", m_tweenRestoreID);
	}

	void InitSpriteGroup() {
		auto shown = std::ranges::find(m_sprites, m_spriteRenderer ? m_spriteRenderer->sprite : nullptr);
		m_currentIndex = shown == m_sprites.end() ? -1 : int(shown - m_sprites.begin());
	}
	void ChangeSpriteIndex() {
		InitSpriteGroup();
		SetSpriteIndex(m_currentIndex + 1);
	}
	void SetSpriteIndex(int newIndex) {
		if (m_sprites.empty() || !m_spriteRenderer || newIndex < 0) return;
		m_currentIndex = newIndex % int(m_sprites.size());
		m_spriteRenderer->sprite = m_sprites[m_currentIndex];
	}
};

// A tap shows the next picture.
class FblTapToSpriteChange : public FblComponentActive, public IUserInputTap {
	std::vector<SpriteGroupData> m_groupData;
	std::string m_sfxId;
	std::vector<std::string> m_otherSfxId;

public:
	void Authored(Fields& f) override {
		f("m_groupData", m_groupData), f("m_sfxId", m_sfxId), f("m_otherSfxId", m_otherSfxId);
	}

	void OnTap(Collider2D& pressed) override {
		if (!IsActive()) return;
		std::vector<size_t> hit;
		for (size_t i = 0; i < m_groupData.size(); i++)
			if (m_groupData[i].m_target && pressed.Object().IsBelow(*m_groupData[i].m_target)) hit.push_back(i);
		if (hit.empty() || std::ranges::any_of(hit, [&](size_t i) { return m_groupData[i].m_inTransition; })) return;

		PlaySound(m_sfxId, true);
		for (auto& sound : m_otherSfxId) PlaySound(sound, true);
		for (size_t i : hit) {
			m_groupData[i].m_inTransition = true;
			m_groupData[i].ChangeSpriteIndex();
			PlayTween(m_groupData[i].m_tweenTransitionID, [this, i] {
				PlayTween(m_groupData[i].m_tweenRestoreID, [this, i] { m_groupData[i].m_inTransition = false; });
			});
		}
	}

	void Saved(Fields& f) override {
		std::vector<int> indexes;
		for (auto& group : m_groupData) group.InitSpriteGroup(), indexes.push_back(group.m_currentIndex);
		f("m_spriteIndexs", indexes);
		for (size_t i = 0; i < std::min(m_groupData.size(), indexes.size()); i++)
			m_groupData[i].m_currentIndex = indexes[i];
	}
	void OnLoaded() override {
		for (auto& group : m_groupData) group.SetSpriteIndex(group.m_currentIndex);
	}

private:
	// Groups without a tween go on at once.
	void PlayTween(const std::string& id, std::function<void()> onComplete) {
		if (id.empty()) onComplete();
		else Owner()->Tweener().PlayOrGoOn(id, std::move(onComplete));
	}
};

COMPONENT(FblTapToSpriteChange)

} // namespace Kestrane::Fablion
