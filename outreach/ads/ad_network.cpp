#include "outreach/ads/ad_network.h"
#include <mutex>

namespace Kestrane::Monetization {

static std::unique_ptr<AdNetwork>& Used() {
	static std::unique_ptr<AdNetwork> network;
	return network;
}
AdNetwork* AdNetwork::Current() { return Used().get(); }
void AdNetwork::Use(std::unique_ptr<AdNetwork> network) { Used() = std::move(network); }

static std::mutex waitingLock;
static std::vector<std::function<void()>> waiting;

void InNextStep(std::function<void()> action) {
	std::lock_guard lock(waitingLock);
	waiting.push_back(std::move(action));
}

void DoWhatWaits() {
	std::vector<std::function<void()>> actions;
	{
		std::lock_guard lock(waitingLock);
		actions.swap(waiting);
	}
	for (auto& action : actions) action();
}

} // namespace Kestrane::Monetization
