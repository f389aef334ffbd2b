#include "app/word_game/minigame_word.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "framework/kes_engine.h"

namespace Tollmarrow::FablionWorld {

using namespace Kestrane;

void MinigameWord::Authored(Fields& f) {
	f("m_folderName", m_folderName), f("m_display", m_display), f("m_texts", m_texts);
	f("m_girl", m_girl), f("m_dog", m_dog);
}

void MinigameWord::InitMinigameWord(std::function<void()> onDone) {
	m_sfxManager = KesEngine::Instance()->GetSystem<AudioSystem>()->GetManager<SfxManager>();
	m_onDone = std::move(onDone);
	m_tweens.Add(Object(), true);
	std::vector<SpritePtr> words = LoadSprites("Sprites/" + m_folderName);
	if (words.empty()) {
		ReportProblem("no words in Sprites/" + m_folderName, &Object());
		return OnDoneGame(); // a child can't solve what isn't there, and would be locked out
	}
	m_display->sprite = words[RandomInt(0, int(words.size()))];
	m_display->SetNativeSize();
	m_selectedLetter = m_display->sprite->name;
	ShowSlots();
}

// One for each letter, in the middle of the board.
void MinigameWord::ShowSlots() {
	size_t count = std::min(m_selectedLetter.size(), m_texts.size());
	auto slot = [this](size_t i) { return m_texts[i]->Object().Parent(); };
	Vector3 middle{count ? (slot(0)->LocalPosition().x + slot(count - 1)->LocalPosition().x) / 2 : 0, 0, 0};
	for (size_t i = 0; i < m_texts.size(); i++) {
		slot(i)->SetActive(i < count);
		slot(i)->SetLocalPosition(slot(i)->LocalPosition() - middle);
	}
}

// ---- The keys

void MinigameWord::Called(const std::string& what, const std::string& with) {
	if (what == "OnInputLetter") OnInputLetter(with);
	if (what == "BackSpace") BackSpace();
}

void MinigameWord::PlayKeyboardSound() { m_sfxManager->PlaySound("keyboard" + std::to_string(RandomInt(1, 5))); }

void MinigameWord::OnInputLetter(const std::string& letter) {
	if (m_isDone || m_isBusy) return;
	PlayKeyboardSound();
	ShowLetter(m_typedLetter.size(), letter);
	m_typedLetter += letter;
	if (m_typedLetter.size() < m_selectedLetter.size()) return;
	if (m_typedLetter == m_selectedLetter) return OnDoneGame();
	m_isBusy = true;
	m_sfxManager->PlaySound("wrong");
	PlayTween("tw_wrong", [this] { Reset(); });
}

void MinigameWord::BackSpace() {
	if (m_isDone || m_typedLetter.empty()) return;
	PlayKeyboardSound();
	m_typedLetter.pop_back();
	ShowLetter(m_typedLetter.size(), "");
}

void MinigameWord::ShowLetter(size_t index, const std::string& letter) {
	if (index >= m_texts.size()) return;
	m_texts[index]->text = letter;
	for (char& c : m_texts[index]->text) c = char(std::toupper(c));
}

void MinigameWord::Reset() {
	m_typedLetter.clear();
	for (size_t i = 0; i < m_texts.size(); i++) ShowLetter(i, "");
	m_isBusy = false;
}

// ---- What is seen

void MinigameWord::PlayIntro() {
	m_sfxManager->PlaySound("bubble", nullptr, 1, 0.5f);
	PlayTween("tw_intro");
	TellFriends("IsTalk");
}

void MinigameWord::OnDoneGame() {
	m_isDone = true;
	m_sfxManager->PlaySound("cling");
	TellFriends("IsHappy");
	PlayTween("tw_solve", m_onDone);
}

void MinigameWord::TellFriends(const char* trigger) {
	for (Animator* friendly : {m_girl.Get(), m_dog.Get()})
		if (friendly) friendly->SetTrigger(trigger);
}

void MinigameWord::PlayTween(const std::string& id, const std::function<void()>& onDone) {
	m_tweens.PlayOrGoOn(id, [onDone] {
		if (onDone) onDone();
	});
}

COMPONENT(MinigameWord)

} // namespace Tollmarrow::FablionWorld
