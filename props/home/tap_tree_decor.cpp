#include "engine/classes.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// A tap takes the tree's decoration off and puts on the next one of three.
class TapTreeDecor : public FblComponentActive, public IUserInputTap {
	static constexpr int count = 3;
	int m_index = 0;
	std::string m_tweenShowPrefix = "tw_show", m_tweenHide = "tw_hide"; // the number follows the first
	SfxData m_buttonSfx{"button", ""};
	bool m_isBusy = false;

public:
	void Authored(Fields& f) override {
		f("m_tweenShowPrefix", m_tweenShowPrefix), f("m_tweenHide", m_tweenHide), f("m_buttonSfx", m_buttonSfx);
	}
	void AfterInitComponent() override { ShowAtOnce(); }

	void OnTap(Collider2D&) override {
		if (!m_isBusy) Start(ShowNext());
	}

	void Saved(Fields& f) override { f("m_index", m_index); }
	void OnLoaded() override {
		if (m_index < 0 || m_index >= count) m_index = 0;
		ShowAtOnce();
	}

private:
	Routine ShowNext() {
		m_isBusy = true;
		PlaySounds({m_buttonSfx});
		m_index = (m_index + 1) % count;
		co_await Owner()->Tweener().Played(m_tweenHide);
		co_await Owner()->Tweener().Played(ShownBy());
		m_isBusy = false;
	}
	std::string ShownBy() const { return m_tweenShowPrefix + std::to_string(m_index); }
	void ShowAtOnce() {
		Owner()->Tweener().ShowEnd(m_tweenHide);
		Owner()->Tweener().ShowEnd(ShownBy());
	}
};

COMPONENT(TapTreeDecor)

} // namespace Kestrane::Fablion
