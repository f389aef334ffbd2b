#include "engine/classes.h"
#include "props/magic/character_machine.h"

namespace Kestrane::Fablion {

// Puts a helmet on whoever sits in it and turns them into a monster, or a monster back into themselves.
class ZombifyChair : public CharacterMachine {
	std::vector<SfxData> m_onHelmetSfx, m_offHelmetSfx;

public:
	void Authored(Fields& f) override { f("m_onHelmetSfx", m_onHelmetSfx), f("m_offHelmetSfx", m_offHelmetSfx); }

protected:
	void Run() override { Start(Electrify()); }

private:
	Routine Electrify() {
		PlaySounds(m_onHelmetSfx, true);
		co_await Owner()->Tweener().Played("tw_on");
		co_await Owner()->Tweener().Played("tw_electric");
		Change();
		PlaySounds(m_offHelmetSfx, true);
		co_await Owner()->Tweener().Played("tw_off");
		Finish();
	}
	void Change() {
		FblCharacterView* view = m_currentCharacter ? m_currentCharacter->View() : nullptr;
		CharacterMonsterification* monster = view ? view->m_monsterificationHandler.Get() : nullptr;
		if (!monster) return;
		if (monster->TypeIndex() > 0) monster->Monsterify(0, false, true);
		else monster->RandomMonsterify(false, true);
	}
};

COMPONENT(ZombifyChair)

} // namespace Kestrane::Fablion
