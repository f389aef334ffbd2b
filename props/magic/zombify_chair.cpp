#include "engine/classes.h"
#include "props/magic/character_machine.h"

namespace Kestrane::Fablion {

// Puts a helmet on whoever sits in it and turns them into a monster, or a monster back into themselves.
class ZombifyChair : public CharacterMachine {
	std::vector<SfxData> m_onHelmetSfx, m_offHelmetSfx;

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_onHelmetSfx", m_onHelmetSfx), f("m_offHelmetSfx", m_offHelmetSfx);
	}

protected:
	void Run() override {
		PlaySounds(m_onHelmetSfx, true);
		Owner()->Tweener().PlayOrGoOn("tw_on", [this] {
			Owner()->Tweener().PlayOrGoOn("tw_electric", [this] {
				Change();
				PlaySounds(m_offHelmetSfx, true);
				Owner()->Tweener().PlayOrGoOn("tw_off", [this] { Finish(); });
			});
		});
	}

private:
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
