#include "engine/classes.h"
#include "props/rides/haunted_house.h"

namespace Kestrane::Fablion {

// A figure that pops up on its pole.
class FblPoleSpawner : public FblHauntedHouseSpawner {
	std::string m_sfxID;
	bool m_isUp = false; // or on its way

public:
	void Authored(Fields& f) override {
		FblHauntedHouseSpawner::Authored(f);
		f("m_sfxID", m_sfxID);
	}
	void OnStartGame() override { Owner()->Tweener().PlayTween("tw_initialize"); }

	void TriggerSpawner() override {
		m_isUp = true;
		PlaySound(m_sfxID, true);
		Owner()->Tweener().StopTween("tw_return");
		Owner()->Tweener().PlayTween("tw_spawn", [this] {
			if (m_isUp) Owner()->Tweener().PlayTween("tw_animate");
		});
	}
	void UntriggerSpawner() override {
		m_isUp = false;
		Owner()->Tweener().StopTween("tw_spawn");
		Owner()->Tweener().StopTween("tw_animate");
		Owner()->Tweener().PlayTween("tw_return");
	}
};

COMPONENT(FblPoleSpawner)

} // namespace Kestrane::Fablion
