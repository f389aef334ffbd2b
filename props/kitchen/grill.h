#pragma once

#include "props/kitchen/cooker.h"

namespace Kestrane::Fablion {

// Cooks what lies on it. Pots and pans that stand there cook, too.
class FblGrill : public FblCooker {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	bool CanCook() const override { return m_isAlwaysCanCook || FblCooker::CanCook(); }
	void OnObjectLanded(IGravityable& landed) override;

private:
	bool m_isAlwaysCanCook = false;
};

} // namespace Kestrane::Fablion
