#include "engine/classes.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// A board with windows. A tap on one slides the next picture into it.
class AnimalDisplay : public FblComponentActive, public IUserInputTap {
	struct AnimalDisplayData {
		int m_index = 0;
		std::string m_spriteObjPrefix; // the window's part in the names of its tweens
		Ref<FblTapArea> m_tapArea;
		Ref<SceneObject> m_spritesGroup; // its pictures

		void List(Fields& f) {
			f("m_index", m_index), f("m_spriteObjPrefix", m_spriteObjPrefix), f("m_tapArea", m_tapArea);
			f("m_spritesGroup", m_spritesGroup);
		}
		int Count() const { return m_spritesGroup ? int(m_spritesGroup->ChildCount()) : 0; }
		std::string Picture() const { return m_spriteObjPrefix + std::to_string(m_index + 1); }
		void NextImage() { m_index = (m_index + 1) % Count(); }
	};
	std::string m_tweenShowPrefix = "tw_show_", m_tweenHidePrefix = "tw_hide_", m_tweenResetPrefix = "tw_reset_";
	std::string m_tweenResetAll = "tw_reset_all";
	std::vector<AnimalDisplayData> m_animalDisplayData;
	SfxData m_buttonSound{"button", ""};
	bool m_isBusy = false;

public:
	void Authored(Fields& f) override {
		f("m_tweenShowPrefix", m_tweenShowPrefix), f("m_tweenHidePrefix", m_tweenHidePrefix);
		f("m_tweenResetPrefix", m_tweenResetPrefix), f("m_tweenResetAll", m_tweenResetAll);
		f("m_animalDisplayData", m_animalDisplayData), f("m_buttonSound", m_buttonSound);
	}
	void Saved(Fields& f) override {
		std::vector<int> shown;
		for (auto& window : m_animalDisplayData) shown.push_back(window.m_index);
		f("m_defaultSpriteIndex", shown);
		for (size_t i = 0; i < std::min(shown.size(), m_animalDisplayData.size()); i++)
			if (shown[i] >= 0 && shown[i] < m_animalDisplayData[i].Count()) m_animalDisplayData[i].m_index = shown[i];
	}
	void OnLoaded() override {
		Owner()->Tweener().ShowEnd(m_tweenResetAll);
		for (auto& window : m_animalDisplayData) Owner()->Tweener().ShowEnd(m_tweenShowPrefix + window.Picture());
	}

	void OnTap(Collider2D& pressed) override {
		if (m_isBusy) return;
		for (auto& window : m_animalDisplayData)
			if (IsOf(pressed, window.m_tapArea) && window.Count() > 0) return SlideNext(window);
	}

private:
	void SlideNext(AnimalDisplayData& window) {
		m_isBusy = true;
		PlaySounds({m_buttonSound});
		PlaySound("close_slide_door", true);
		std::string old = window.Picture();
		window.NextImage();
		Owner()->Tweener().PlayOrGoOn(
			m_tweenHidePrefix + old, [this, old] { Owner()->Tweener().PlayTween(m_tweenResetPrefix + old); });
		Owner()->Tweener().PlayOrGoOn(m_tweenShowPrefix + window.Picture(), [this] { m_isBusy = false; });
	}
};

COMPONENT(AnimalDisplay)

} // namespace Kestrane::Fablion
