#pragma once

// What the game offers to parents. The app says when; each of these is a system, and none is there yet: without them
// nothing is shown, and no button leads to them.

#include <functional>

namespace Kestrane {

class IInterstitialAds {
public:
	virtual ~IInterstitialAds() = default;
	virtual void Show(const std::function<void()>& onShow) = 0; // onShow: it has tried
};

// Asks for stars in the store.
class IRateGame {
public:
	virtual ~IRateGame() = default;
	virtual bool ChecksOnChangeScene() const = 0; // scenes are what it counts
	virtual bool IsExceedCounter() const = 0;     // it is time to ask
	virtual bool IsStopShowRate() const = 0;      // it was answered for good
	virtual void AddCount() = 0;
	virtual void Show(bool checkCounter) = 0;
};

// Other games, shown in a strip along the lower edge.
class IBannerCrossPromo {
public:
	virtual ~IBannerCrossPromo() = default;
	virtual bool IsActive() const = 0;
	virtual void Hide() = 0;
};

} // namespace Kestrane
