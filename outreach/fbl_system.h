#pragma once

#include "framework/kes_engine.h"

namespace Kestrane::Fablion {

// What every app of ours is: from which store it came, and what its parents are asked.
class FblSystem : public Component, public ISystem {
public:
	bool IsAmazon = false;          // else Google's store
	bool m_PPTOSActive = false;     // asks them to accept the privacy policy and the terms
	bool m_admobGDPRActive = false; // asks them before the first advertisement

	void Authored(Fields& f) override { f("m_PPTOSActive", m_PPTOSActive), f("m_admobGDPRActive", m_admobGDPRActive); }
	void StartSystem(KesEngine& engine) override;
	virtual void OnSceneTransition(int /*from*/, int /*to*/) {} // one begins; -1: no scene of the list
};

} // namespace Kestrane::Fablion
