#include "app/tlmrw_fbl_system.h"
#include "app/word_game/minigame_word_persister.h"
#include "engine/classes.h"
#include "engine/resources.h"
#include "engine/sprite.h"
#include "outreach/ads/video_ads.h"
#include "outreach/privacy_policy_manager.h"
#include "outreach/promotion/cross_promo_manager.h"
#include "tests/support/device.h"
#include "tests/support/disk.h"
#include "tests/support/room.h"
#include "tests/support/server.h"
#include <chrono>
#include <ctime>

namespace OutreachTest {
using namespace Kestrane;
using namespace Kestrane::Monetization;
using List = std::vector<std::string>;

// The game as a store would set it up: texts in its templates are replaced.
struct Game : Device {
	std::map<std::string, std::string> authored;

	~Game() {
		CHECK(Problems() == List());
		world.reset();
		for (auto& [path, text] : authored) AddTextResource(path, text);
		ForgetTemplates();
	}
	void Set(const std::string& system, const std::string& old, const std::string& now) {
		std::string path = "Prefabs/Systems/" + system, text = *LoadText(path);
		REQUIRE(text.find(old) != std::string::npos);
		authored.emplace(path, text);
		AddTextResource(path, text.replace(text.find(old), old.size(), now));
		ForgetTemplates();
	}
	void Start() {
		StartIn("Menu");
		KesEngine::OpenedURLs().clear();
		world->Run(0.5f);
	}
	bool IsSeen(const char* object) { return world->Find(object)->IsActive(); }
	void TypeAge(int age) {
		std::time_t now = std::time(nullptr);
		for (char digit : std::to_string(std::localtime(&now)->tm_year + 1900 - age))
			Play(std::string("tap ParentalGateway/Digit") + digit);
	}
};

} // namespace OutreachTest
using namespace OutreachTest;

// ---- As delivered

TEST_CASE("a game without settings offers nothing and asks no network") {
	Game game;
	game.Start();
	CHECK_FALSE(game.IsSeen("MoreGamesButton"));
	for (int visit = 0; visit < 25; visit++) game.world->LoadScene(visit % 2 ? "Menu" : "Map"), game.world->Run(0.1f);
	for (auto* screen : {"RateGame/View/Question", "CrossPromo/View/Bar", "CrossPromo/View/Card",
			 "BannerCrossPromo/View/Strip", "PrivacyPolicy"})
		CHECK_FALSE(KesEngine::Instance()->Object().Find(screen)->IsActive());
	CHECK_FALSE(game.System<Tollmarrow::Fablion::TlmrwFblSystem>().BannerCrossPromoIsActive());
	CHECK(KesEngine::OpenedURLs().empty());
}

// ---- Advertisements

namespace OutreachTest {

// A network that does what the test says, and answers from a thread of its own.
struct Network : AdNetwork {
	static inline List heard;
	static inline std::string consentError, formError, bannerError;
	static inline bool mayAsk = true, hasAds = true;
	static inline std::function<void()> reward, close;
	static inline OnDone bannerAnswer;

	static void FromAnotherThread(const std::function<void()>& answer) { std::thread(answer).join(); }

	struct Ad : FullScreenAd {
		bool CanShow() const override { return true; }
		void Show(std::function<void()> onRewarded, std::function<void()> onClosed) override {
			heard.push_back("show"), reward = std::move(onRewarded), close = std::move(onClosed);
		}
	};
	struct Strip : BannerAd {
		Strip() { heard.push_back("strip"); }
		~Strip() override { heard.push_back("strip gone"); }
		void SetVisible(bool isVisible) override { heard.push_back(isVisible ? "strip seen" : "strip hidden"); }
	};

	void UpdateConsent(const ConsentRequest& request, OnDone done) override {
		heard.push_back("consent " + (request.testDevices.empty() ? "" : request.testDevices[0]));
		FromAnotherThread([&] { done(consentError); });
	}
	void ShowConsentFormIfRequired(OnDone done) override {
		heard.push_back("form");
		FromAnotherThread([&] { done(formError); });
	}
	bool CanRequestAds() const override { return mayAsk; }
	void Start(std::function<void()> done) override {
		heard.push_back("start");
		FromAnotherThread(done);
	}
	void Load(Kind kind, const AdRequest& request, OnLoaded done) override {
		CHECK(request.isForChildren);
		heard.push_back((kind == Rewarded ? "reward " : "between ") + request.unitId);
		FromAnotherThread([&] { done(hasAds ? std::make_shared<Ad>() : nullptr, hasAds ? "" : "none left"); });
	}
	std::unique_ptr<BannerAd> LoadBanner(const AdRequest& request, Edge, OnDone done) override {
		CHECK(request.isForChildren);
		bannerAnswer = done;
		return std::make_unique<Strip>();
	}
};

struct Ads : Game {
	Ads() {
		AdNetwork::Use(std::make_unique<Network>());
		Network::heard.clear();
		Network::consentError = Network::formError = "", Network::mayAsk = Network::hasAds = true;
		Set("App", "\"TlmrwFblSystem\": {}", R"("TlmrwFblSystem": { "m_adsEnabled": true, "m_admobGDPRActive": true,
			"m_interstitialAdmob": { "m_unitIdAndroid": "a", "m_shouldLoad": true },
			"m_rewardAdmob": { "m_unitIdAndroid": "b", "m_shouldLoad": true } })");
		Set("Ads", "\"AdSystem\": {}",
			R"("AdSystem": { "m_admobTestConfig": { "m_testOn": true, "m_testDeviceID": "mine" } })");
	}
	~Ads() {
		world.reset();
		DoWhatWaits();
		Network::reward = Network::close = nullptr, Network::bannerAnswer = nullptr;
		DoWhatWaits();
		AdNetwork::Use(nullptr);
	}
	List Heard() { return std::exchange(Network::heard, {}); }
};

} // namespace OutreachTest

TEST_CASE("nobody is shown an advertisement before parents have consented") {
	const List agreed{"consent mine", "form", "start", "strip", "reward b", "between a"};
	struct Case {
		const char *consentError, *formError;
		bool mayAsk;
		List heard;
	} cases[] = {{"", "", true, agreed}, {"no answer", "", true, {"consent mine"}},
		{"", "closed", true, {"consent mine", "form"}}, {"", "", false, {"consent mine", "form"}}};
	for (auto& c : cases) {
		Ads game;
		Network::consentError = c.consentError, Network::formError = c.formError, Network::mayAsk = c.mayAsk;
		game.Start();
		CHECK(game.Heard() == c.heard);
	}
}

TEST_CASE("the strip stays out of the title menu, and a later failure leaves it there") {
	Ads game;
	game.Start();
	game.Heard();
	auto answer = [&](const char* error) { Network::bannerAnswer(error), game.world->Step(); };
	SUBCASE("it loads in the title menu") {
		answer("");
		CHECK(game.Heard() == List{"strip hidden"});
	}
	SUBCASE("it never comes") {
		answer("no answer");
		CHECK(game.Heard() == List{"strip gone"});
	}
	SUBCASE("it loads on the map") {
		game.world->LoadScene("Map");
		game.Heard();
		answer(""), answer("no answer");
		CHECK(game.Heard() == List());
	}
}

namespace OutreachTest {

// Something to show, or not.
struct Film : IInterstitial, IReward {
	int order;
	bool isReady;
	std::string name;
	List& heard;
	Film(int order, bool isReady, std::string name, List& heard)
		: order(order), isReady(isReady), name(std::move(name)), heard(heard) {}
	int Order() const override { return order; }
	bool ShowInterstitial() override { return heard.push_back(name), isReady; }
	bool ShowReward(IRewardAdListener&) override { return heard.push_back(name), isReady; }
};

} // namespace OutreachTest

TEST_CASE("the lowest order is asked first, and the next one only when it has nothing") {
	Game game;
	game.Start();
	auto& manager = *game.System<AdSystem>().GetManager<AdInterstitialManager>();
	List heard;
	int tries = 0;
	auto show = [&] { heard.clear(), manager.Show([&] { tries++; }); };
	show();
	manager.Init(0), show();
	CHECK(tries == 0); // there is nobody to ask
	auto second = std::make_shared<Film>(2, true, "second", heard),
		 first = std::make_shared<Film>(1, false, "first", heard);
	manager.Add(second), manager.Add(first), manager.Add(std::make_shared<Film>(1, false, "beside", heard));
	manager.Add(first);
	show();
	CHECK(heard == List{"first", "beside", "second"});
	first->isReady = true, show();
	CHECK(heard == List{"first"});
	first->isReady = second->isReady = false, show();
	CHECK(tries == 3);
}

TEST_CASE("advertisements wait for the first location, for each other and for the question about stars") {
	Ads game;
	game.Set("App", "\"m_adsEnabled\"", R"("m_showInterstitialScenePrefixGoogleplay": ["Map"], "m_adsEnabled")");
	game.Set("RateGame", "\"m_rateGameUrlAndroid\": \"\"", R"("m_rateGameUrlAndroid": "https://example.org/stars")");
	game.Set("RateGame", "\"m_showCounter\": 20", R"("m_showCounter": 6)");
	game.Start();
	auto isShownIn = [&](const char* scene) {
		game.Heard();
		game.world->LoadScene(scene);
		game.world->Run(0.1f);
		return std::ranges::find(Network::heard, "show") != Network::heard.end();
	};
	CHECK_FALSE(isShownIn("Map"));
	game.System<Tollmarrow::Fablion::TlmrwFblSystem>().StartInterstititalTimer();
	CHECK_FALSE(isShownIn("Menu"));
	CHECK(isShownIn("Map"));
	Network::close();
	CHECK_FALSE(isShownIn("Map"));
	CHECK(Network::heard[0] == "between a"); // the next one is fetched
	game.world->Run(91);
	CHECK(isShownIn("Map"));
	game.world->Run(91);
	CHECK_FALSE(isShownIn("Map")); // the stars' turn
	CHECK(game.IsSeen("RateGame/View/Question"));
}

TEST_CASE("what an advertisement is watched for comes once, to whom asked last") {
	Ads game;
	game.Start();
	auto& manager = *game.System<AdSystem>().GetManager<AdRewardManager>();
	struct Child : Component, IRewardAdListener {
		int rewards = 0;
		void OnRewarded() override { rewards++; }
	};
	auto& first = game.world->Top().Add<Child>();
	auto& second = game.world->Top().Add<Child>();
	manager.Show(first), manager.Show(second);
	Network::reward();
	game.world->Run(0.05f);
	CHECK(second.rewards == 0);
	game.world->Run(0.2f);
	Network::reward();
	game.world->Run(0.2f);
	CHECK(first.rewards == 0);
	CHECK(second.rewards == 1);
}

TEST_CASE("films of the second network are fetched ahead, and only a whole one is rewarded") {
	struct Films : VideoNetwork {
		List heard;
		AdNetwork::OnDone isHere;
		OnShow onShow;
		bool IsInitialized() const override { return false; }
		void Initialize(const std::string& gameId, bool, AdNetwork::OnDone done) override {
			heard.push_back("start " + gameId), done("");
		}
		void Load(const std::string& placement, AdNetwork::OnDone done) override {
			heard.push_back("load " + placement), isHere = done;
		}
		void Show(const std::string& placement, OnShow show) override {
			heard.push_back("show " + placement), onShow = show;
		}
		void SetMetaData(const std::string&, const std::string& key, const std::string& value) override {
			heard.push_back(key + "=" + value);
		}
	} films;
	struct Child : Component, IRewardAdListener {
		int rewards = 0;
		void OnRewarded() override { rewards++; }
	} child;
	VideoAdsAudienceData{VideoAdsAudienceTarget::Mixed}.Init(films, false);
	VideoAdsAudienceData{VideoAdsAudienceTarget::Mixed}.Init(films, true);
	{
		VideoAdsReward reward(films, {"me", "", 1, true});
		DoWhatWaits();
		CHECK_FALSE(reward.ShowReward(child));
		films.isHere(""), DoWhatWaits();
		CHECK(reward.ShowReward(child));
		films.onShow(VideoNetwork::Started, ""), films.onShow(VideoNetwork::Skipped, ""), DoWhatWaits();
		CHECK(child.rewards == 0);
		films.onShow(VideoNetwork::Completed, ""), films.onShow(VideoNetwork::Completed, ""), DoWhatWaits();
		CHECK(child.rewards == 1);
	}
	CHECK(films.heard ==
		List{"mode=mixed", "nonbehavioral=true", "start me", "load rewardedVideo", "load rewardedVideo",
			"show rewardedVideo", "load rewardedVideo"});
	films.isHere = nullptr, films.onShow = nullptr, DoWhatWaits();
}

TEST_CASE("without advertisements everything is open from the start") {
	RoomTest::heard.clear();
	RoomTest::Room room(RoomTest::Thing("Ball", "[0, -3.7]", R"(, "Ear": {}, "FblAdsRewarded": { "m_shouldWatchEvs": [
		{ "m_eventId": "ev_watch", "m_onRewardedEv": { "m_eventId": "ev_open" } },
		{ "m_eventId": "ev_look", "m_onRewardedEv": { "m_eventId": "ev_shine" } } ] })"));
	CHECK(RoomTest::heard == List{"Ball Internal ev_open", "Ball Internal ev_shine"});
}

// ---- Stars

TEST_CASE("stars are asked for until somebody has answered") {
	Game game;
	game.Set("RateGame", "\"m_rateGameUrlAndroid\": \"\"", R"("m_rateGameUrlAndroid": "https://example.org/stars")");
	game.Set("RateGame", "\"m_showCounter\": 20", R"("m_showCounter": 3)");
	auto& urls = KesEngine::OpenedURLs();
	auto isAsked = [&] { return game.IsSeen("RateGame/View/Question"); };
	auto travel = [&](int scenes) {
		while (scenes--) game.world->LoadScene("Map"), game.world->Run(0.5f);
	};
	game.Start();
	travel(2);
	CHECK_FALSE(isAsked());
	travel(1);
	REQUIRE(isAsked());
	CHECK(game.world->Find("RateGame/View/Question/Words")->Get<Text>()->text.starts_with("For grown-ups"));

	SUBCASE("later") {
		game.Play("tap RateLater\n wait 0.5");
		CHECK_FALSE(isAsked());
		travel(3);
		CHECK_FALSE(isAsked());
		travel(1);
		CHECK(isAsked());
	}
	SUBCASE("no, for good") {
		game.Play("tap RateNo\n wait 0.5");
		travel(5);
		CHECK_FALSE(isAsked());
		game.Start();
		travel(5);
		CHECK_FALSE(isAsked());
	}
	SUBCASE("yes, says a child") {
		game.Play("tap RateYes\n wait 0.5");
		game.TypeAge(6);
		CHECK(urls.empty());
		game.Play("wait 1.5\n tap RateGame/View/ParentalGateway/CloseGate\n wait 0.3");
		CHECK(isAsked());
	}
	SUBCASE("yes, says a grown-up") {
		game.Play("tap RateYes\n wait 0.5");
		game.TypeAge(30);
		CHECK(urls == List{"https://example.org/stars"});
		CHECK_FALSE(isAsked());
	}
}

// ---- Privacy

TEST_CASE("the privacy screen stays until it is accepted, and never comes again") {
	Game game;
	game.Set("App", "\"TlmrwFblSystem\": {}", R"("TlmrwFblSystem": { "m_PPTOSActive": true })");
	game.Set("PrivacyPolicy", "\"m_termsOfServiceURL\": \"\"", R"("m_termsOfServiceURL": "https://example.org/terms")");
	game.Start();
	CHECK(game.IsSeen("PrivacyPolicy"));
	game.Play("wait 1.5\n tap PrivacyPolicy/Content/Terms");
	CHECK(KesEngine::OpenedURLs() == List{"https://example.org/terms"});
	game.Play("tap PrivacyPolicy/Content/Language\n wait 0.1\n tap Language-de\n wait 0.1");
	CHECK(game.world->Find("PrivacyPolicy/Content/Title")->Get<Text>()->text == "Für Eltern");
	game.world->LoadScene("Map");
	game.Start(); // nobody has accepted yet
	REQUIRE(game.IsSeen("PrivacyPolicy"));
	game.Play("wait 1.5\n tap PrivacyPolicy/Content/Accept");
	CHECK(*ReadFile("privacypolicy.txt") == R"({"m_firstStart":false})");
	game.world->Run(1);
	CHECK_FALSE(game.IsSeen("PrivacyPolicy"));
	game.System<GamePersisters>().ResetPersisters();
	game.Start();
	CHECK_FALSE(game.IsSeen("PrivacyPolicy"));
}

// ---- Other games

namespace OutreachTest {

struct Promotion : Game {
	Server server;

	explicit Promotion(const std::string& system) {
		Set(system, "\"m_isActive\": false", "\"m_isActive\": true");
		Set(system, "\"m_loadJsonInterval\": 3600", "\"m_loadJsonInterval\": 0");
		Set(system, "\"m_jsonUrlAndroid\": \"\"", "\"m_jsonUrlAndroid\": \"" + server.Url() + "/list\"");
		Texture picture(8, 8);
		for (auto* name : {"/a.png", "/b.png", "/c.png"}) server.Offer(name, picture.ToPng());
	}
	~Promotion() { world.reset(); } // before its server
	// {"a.png b.png", "c.png"}: what is in the bar, and on cards
	void Offer(const std::string& banners, const std::string& popups) {
		server.Offer("/list", "{\"banners\":[" + Icons(banners) + "],\"popups\":[" + Icons(popups) + "]}");
	}
	std::string Icons(const std::string& names) {
		std::istringstream words(names);
		std::string list, name;
		while (words >> name)
			list += (list.empty() ? "" : ",") + std::string("{\"img\":\"") + server.Url() + "/" + name +
				"\",\"url\":\"https://example.org/" + name + "\"}";
		return list;
	}
	// The next scene asks for the list; the server needs real time.
	void Travel() {
		world->LoadScene("Menu");
		for (int i = 0; i < 300; i++) world->Step(), std::this_thread::sleep_for(std::chrono::microseconds(500));
	}
	void Start() {
		Game::Start();
		Travel(); // the first scene asks nothing
	}
};

} // namespace OutreachTest

TEST_CASE("the title leads grown-ups to more games, once there is a page for them") {
	Game game;
	game.Set("App", "\"TlmrwFblSystem\": {}", R"("TlmrwFblSystem": { "MoreAndroid1": "https://example.org/more" })");
	game.Start();
	game.Play("tap MoreGamesButton");
	game.TypeAge(6);
	CHECK(KesEngine::OpenedURLs().empty());
	game.Play("wait 1.5");
	game.TypeAge(30);
	CHECK(KesEngine::OpenedURLs() == List{"https://example.org/more"});
}

TEST_CASE("our other games are shown when all their pictures have come") {
	Promotion game("CrossPromo");
	game.Offer("a.png b.png?raw=1", "missing.png");
	game.Start();
	game.Travel();
	CHECK_FALSE(game.IsSeen("CrossPromo/View/Bar"));

	game.Offer("a.png b.png?raw=1", "c.png a.png");
	game.Travel();
	REQUIRE(game.IsSeen("CrossPromo/View/Bar"));
	CHECK(game.IsSeen("Bar/Game2"));
	CHECK_FALSE(game.IsSeen("Bar/Game3"));
	float left = game.world->Find("Bar/Game1")->Position().x, right = game.world->Find("Bar/Game2")->Position().x;
	CHECK(left == doctest::Approx(-right));
	CHECK(FileExists("crosspromo/b.png"));

	game.server.Asked();
	game.Travel();
	CHECK(game.server.Asked() == List{"/list"});      // pictures are fetched once
	CHECK_FALSE(game.IsSeen("CrossPromo/View/Card")); // it is an advertisement: the app has them off
}

TEST_CASE("a page opens for grown-ups only, and the next card has another game") {
	Promotion game("CrossPromo");
	game.Offer("a.png", "b.png c.png");
	game.Start();
	game.Travel();
	auto& promo = game.System<CrossPromo::CrossPromoManager>();
	promo.SetAdsStatus(true);
	promo.ShowPopup(0);
	game.Play("wait 0.5\n tap CrossPromo/View/Card/Middle/Game\n wait 0.3");
	CHECK(game.world->Find("CrossPromo/View/ParentalGateway/Question")->Get<Text>()->text.size() > 1);
	game.TypeAge(30);
	CHECK(KesEngine::OpenedURLs() == List{"https://example.org/b.png"});
	CHECK_FALSE(game.IsSeen("CrossPromo/View/Card"));
	promo.ShowPopup(0);
	game.Play("wait 0.5\n tap CrossPromo/View/Card/Middle/Game\n wait 0.3");
	game.TypeAge(30);
	CHECK(KesEngine::OpenedURLs().back() == "https://example.org/c.png");
}

TEST_CASE("a card that comes too late for its scene stays away") {
	Promotion game("CrossPromo");
	game.Offer("a.png", "b.png");
	game.Start();
	game.Travel();
	auto& promo = game.System<CrossPromo::CrossPromoManager>();
	promo.SetAdsStatus(true);
	promo.ShowPopup(2);
	game.Play("tap PlayButton\n wait 6");
	CHECK(game.IsSeen("Map/HomeButton"));
	CHECK_FALSE(game.IsSeen("CrossPromo/View/Card"));
}

TEST_CASE("a bad list harms nobody, and the next one is taken") {
	for (const char* list : {"null", "", "<html>Please log in</html>", "[]"}) {
		Promotion game("CrossPromo");
		game.server.Offer("/list", list);
		game.Start();
		game.Offer("a.png", "");
		game.Travel();
		CHECK(game.IsSeen("CrossPromo/View/Bar"));
	}
	Promotion game("CrossPromo");
	game.server.Offer("/hotel.png", "<html>Please log in</html>");
	game.Offer("hotel.png", "");
	game.Start();
	Disk disk;
	Disk::isFull = [] { return true; };
	game.Offer("a.png", "");
	game.Travel();
	CHECK_FALSE(game.IsSeen("CrossPromo/View/Bar"));
	Disk::Mend();
	game.Travel();
	CHECK(game.IsSeen("CrossPromo/View/Bar"));
}

TEST_CASE("no picture of a list is kept outside its folder") {
	struct Case {
		const char *address, *name;
	} cases[] = {{"https://e.org/x/icon.png?raw=1", "icon.png"}, {"https://e.org/x/", ""}, {"https://e.org/..", ""},
		{"https://e.org/.?raw=1", ""}, {"https://e.org/..\\..\\save.txt", ""}, {"https://e.org/C:save.txt", ""}};
	for (auto& c : cases) CHECK(CrossPromo::GetFileName(c.address) == c.name);

	Promotion game("CrossPromo");
	game.Offer(".. a.png", "");
	game.Start();
	game.Travel();
	CHECK(game.System<CrossPromo::CrossPromoManager>().StoredData().banners.size() == 1);
	WriteFile("crosspromo.txt", R"({"banners":[{"img":"https://e.org/..","url":""}],"popups":[]})");
	game.StartIn("Menu");
	CHECK(game.System<CrossPromo::CrossPromoManager>().StoredData().banners.empty());
}

TEST_CASE("the strip shows another game in each scene, and makes room for the next one") {
	Promotion game("BannerCrossPromo");
	game.Offer("a.png b.png", "");
	game.Start();
	game.Travel();
	REQUIRE(game.IsSeen("BannerCrossPromo/View/Strip"));
	CHECK(*ReadFile("bannercrosspromo.txt") == "{\"banners\":[" + game.Icons("a.png b.png") + "]}");
	std::string shown;
	for (int i = 0; i < 3; i++) {
		game.Play("tap BannerCrossPromo/View/Strip/Game");
		shown += KesEngine::OpenedURLs().back().substr(20, 1);
		game.Travel();
	}
	CHECK((shown == "aba" || shown == "bab"));
	game.System<Tollmarrow::Fablion::TlmrwFblSystem>().OnSceneTransition(0, 1);
	CHECK_FALSE(game.IsSeen("BannerCrossPromo/View/Strip"));
	for (const char* scene : {"Gameplay", "Map", "CharacterCustomization", "Menu"}) {
		INFO(std::string(scene));
		game.world->LoadScene(scene);
		bool isForPlaying = scene == std::string("Gameplay") || scene == std::string("CharacterCustomization");
		CHECK(game.IsSeen("BannerCrossPromo/View/Strip") != isForPlaying);
	}
}

TEST_CASE("the strip lies behind the keys of the map's word") {
	Promotion game("BannerCrossPromo");
	game.Offer("a.png", "");
	game.Start();
	game.Travel();
	game.Persister<Tollmarrow::FablionWorld::MinigameWordPersister>().m_isEnabled = true;
	game.world->LoadScene("Map");
	CHECK(game.IsSeen("BannerCrossPromo/View/Strip"));
	game.Play("wait 1\n tap KeyB");
}
