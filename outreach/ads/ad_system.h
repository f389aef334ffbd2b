#pragma once

#include "framework/kes_engine.h"

namespace Kestrane::Monetization {

class IAdsManager {
public:
	virtual ~IAdsManager() = default;
	virtual void UpdateAdManager(float dt) = 0;
};

struct AdmobTestConfig {
	bool m_testOn = false;
	std::string m_testDeviceID;
	void List(Fields& f) { f("m_testOn", m_testOn), f("m_testDeviceID", m_testDeviceID); }
};

// Has the managers of all kinds of advertisements on its object and below it.
class AdSystem : public Component, public ISystem {
public:
	AdmobTestConfig m_admobTestConfig;

	void Authored(Fields& f) override { f("m_admobTestConfig", m_admobTestConfig); }
	void InitSystem() override;
	void UpdateSystem(float dt) override;

	template <class T> T* GetManager() const {
		for (auto& manager : m_adsManagers)
			if (auto* found = dynamic_cast<T*>(manager.Get())) return found;
		return nullptr;
	}

private:
	std::vector<Ref<IAdsManager>> m_adsManagers;
};

// Whoever has an advertisement ready shows it; the lowest order is asked first, then whoever was added first.
template <class Ad, class Show> void ShowFirstReady(std::vector<std::shared_ptr<Ad>> ads, const Show& show) {
	std::ranges::stable_sort(ads, {}, [](auto& ad) { return ad->Order(); });
	std::ranges::any_of(ads, [&](auto& ad) { return show(*ad); });
}

} // namespace Kestrane::Monetization
