#pragma once

#include "roleplay/hand/draggable.h"
#include "tween/interpolation.h"

namespace Kestrane::Fablion {

// A piece of rubbish that the garbage truck collects: it jumps onto the truck, and is gone with it.
class FblRubbish : public FblComponentActive, public IUpdateableComponent {
public:
	void Saved(Fields& f) override { f.Flag("m_isTrashing", m_isTrashing); }
	void OnStartGame() override;
	void UpdateComponent(float dt) override;

	bool IsTakable() const; // it lies still, and nobody holds it
	void OnTrashedRubbish(Vector2 target);
	void DisableDrag();

private:
	std::shared_ptr<BazierMovement> m_bazierMovement;
	bool m_isTrashing = false;
};

} // namespace Kestrane::Fablion
