#pragma once

#include "engine/animator.h"
#include "engine/draw.h"
#include "engine/interface.h"
#include "framework/sfx_manager.h"
#include "tween/tween_chainer.h"

namespace Tollmarrow::FablionWorld {

// Shows an animal; the child types its name. Whoever offers the game puts a copy of Prefabs/Interface/WordGame on the
// screen.
class MinigameWord : public Component {
public:
	void Authored(Fields& f) override;
	void Step(float dt) override { m_tweens.Update(dt); }
	void Called(const std::string& what, const std::string& with) override; // by the keys

	void InitMinigameWord(std::function<void()> onDone);
	void OnInputLetter(const std::string& letter);
	void BackSpace();
	void PlayTween(const std::string& id, const std::function<void()>& onDone = {}); // comes to its end in every case
	void PlayIntro();

	std::string m_folderName = "SetAnimal"; // each picture is named after its word
	Ref<Image> m_display;
	std::vector<Ref<Text>> m_texts; // of the letters, each on a slot of its own
	Ref<Animator> m_girl, m_dog;

private:
	void ShowSlots();
	void OnDoneGame();
	void PlayKeyboardSound();
	void Reset();
	void ShowLetter(size_t index, const std::string& letter);
	void TellFriends(const char* trigger);

	Ref<Kestrane::SfxManager> m_sfxManager;
	Kestrane::CTweenChainer m_tweens;
	std::function<void()> m_onDone;
	std::string m_selectedLetter, m_typedLetter; // the word, and what is typed of it
	bool m_isDone = false, m_isBusy = false;     // busy: a wrong word is shown
};

} // namespace Tollmarrow::FablionWorld
