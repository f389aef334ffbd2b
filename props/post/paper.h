#pragma once

#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

// A sheet of paper or a letter: the shredder eats it.
class FblPaper : public FblComponentActive, public IStickedDoneListener {
public:
	void OnStartGame() override;
	void OnSticked(FblPlaceColliderPart& place) override;
};

} // namespace Kestrane::Fablion
