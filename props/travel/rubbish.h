#pragma once

#include "roleplay/hand/draggable.h"

namespace Kestrane::Fablion {

// A piece of rubbish that the garbage truck collects: it jumps onto the truck, and is gone with it.
class FblRubbish : public FblComponentActive {
public:
	void Saved(Fields& f) override { f.Flag("m_isTrashing", m_isTrashing); }
	void OnStartGame() override;

	bool IsTakable() const; // also out of somebody's hand, but not from under the child's finger
	void OnTrashedRubbish(Vector2 target) { Start(JumpTo(target)); }
	void DisableDrag();

private:
	Routine JumpTo(Vector2 target);
	bool m_isTrashing = false;
};

} // namespace Kestrane::Fablion
