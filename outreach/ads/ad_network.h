#pragma once

// The service that brings advertisements, as the game sees it. The game comes with none, and asks none. Who builds it
// for a store that wants advertisements derives from AdNetwork and hands that over before the game starts:
//
//	AdNetwork::Use(std::make_unique<StoreAds>());
//
// Answers may come from any thread: the game hears of them in its next step.

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace Kestrane::Monetization {

// Fills the screen until it is closed.
class FullScreenAd {
public:
	virtual ~FullScreenAd() = default;
	virtual bool CanShow() const = 0;
	virtual void Show(std::function<void()> onRewarded, std::function<void()> onClosed) = 0;
	virtual std::string ResponseInfo() const { return ""; } // for the log
};

// A strip as wide as the screen. It is seen as soon as it has loaded, and gone when it is destroyed.
class BannerAd {
public:
	virtual ~BannerAd() = default;
	virtual void SetVisible(bool isVisible) = 0;
};

struct AdRequest {
	std::string unitId; // the network's name for the place where it is shown
	bool isForChildren = true;
};

struct ConsentRequest {
	bool isUnderAgeOfConsent = false;
	bool isTestedAsInEurope = false;
	std::vector<std::string> testDevices;
};

class AdNetwork {
public:
	enum Kind { Interstitial, Rewarded };
	enum Edge { Bottom, Top };
	using OnDone = std::function<void(const std::string& error)>; // empty: all went well
	using OnLoaded = std::function<void(std::shared_ptr<FullScreenAd> ad, const std::string& error)>;

	virtual ~AdNetwork() = default;
	virtual void UpdateConsent(const ConsentRequest& request, OnDone done) = 0;
	virtual void ShowConsentFormIfRequired(OnDone done) = 0;
	virtual bool CanRequestAds() const = 0;
	virtual void Start(std::function<void()> done) = 0;
	virtual void Load(Kind kind, const AdRequest& request, OnLoaded done) = 0;
	virtual std::unique_ptr<BannerAd> LoadBanner(const AdRequest& request, Edge edge, OnDone done) = 0;

	static AdNetwork* Current(); // none, as delivered
	static void Use(std::unique_ptr<AdNetwork> network);
};

void InNextStep(std::function<void()> action); // from any thread
void DoWhatWaits();                            // once a step

// Wraps an answer that another thread may give, copy or throw away: whatever the function holds is touched by the
// game's own thread alone.
template <class... A> std::function<void(A...)> Answer(std::function<void(A...)> function) {
	using Function = std::function<void(A...)>;
	std::shared_ptr<Function> kept(
		new Function(std::move(function)), [](Function* f) { InNextStep([f] { delete f; }); });
	return [kept](A... with) { InNextStep([kept, with...] { (*kept)(with...); }); };
}

} // namespace Kestrane::Monetization
