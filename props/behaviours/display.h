#pragma once

#include "engine/draw.h"
#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// Numbered pictures with a next and a previous button.
class FblDisplay : public FblComponentActive, public IUserInputTap {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void OnTap(Collider2D& pressed) override;
	void AdditionalNum(int num);
	void LoadSprites() {
		if (IsActive()) ShowPicture();
	}
	void PlayTapSound() { PlaySounds({m_buttonSound}); }
	void Saved(Fields& f) override { f("m_imageNum", m_imageNum); }
	void OnLoaded() override;

	int m_imageNum = 1;

private:
	void ShowPicture();

	int m_startImageNum = 1, m_totalImageNum = 1; // the first and the last number
	std::string m_filePath;                       // below "Sprites/"; the number follows
	std::vector<SpritePtr> m_pictures;            // in their place, when they are called otherwise
	Ref<SpriteRenderer> m_display;
	Ref<FblTapArea> m_nextDesignButton, m_prevDesignButton;
	SfxData m_buttonSound{"button", ""};
};

} // namespace Kestrane::Fablion
