#pragma once

#include "framework/game_persisters.h"
#include "outreach/fbl_system.h"
#include "outreach/parental_gateway.h"

namespace Kestrane::Fablion {

struct RatePersisterData {
	bool m_stopRateGame = false; // it was answered for good
	int m_counter = 0;           // moments since it was asked
	void List(Fields& f) { f("m_stopRateGame", m_stopRateGame), f("m_counter", m_counter); }
};

class RatePersister : public Component, public IPersister<RatePersisterData> {
public:
	static std::string GetPath() { return "ratedata.txt"; }
	void Init(IDataSerializer& serializer) override;
	void Save(IDataSerializer& serializer) override { serializer.Save(Data, GetPath()); }
	void Reset(IDataSerializer&) override {}

	RatePersisterData Data; // written whenever the game is saved
};

} // namespace Kestrane::Fablion

namespace Kestrane::RateGameSystem {

// After a while it asks for stars in the store, until that was answered. Without the address of a page it never asks.
class RateGameManager : public Component, public ISystem {
public:
	void Authored(Fields& f) override;
	void StartSystem(KesEngine& engine) override;
	void UpdateSystem(float dt) override;
	void Called(const std::string& what, const std::string& with) override; // by its buttons

	bool ChecksOnChangeScene() const { return m_checkCounterOnChangeScene && !m_url.empty(); }
	bool IsExceedCounter() const { return m_persister->Data.m_counter >= m_showCounter; }
	bool IsStopShowRate() const { return m_persister->Data.m_stopRateGame; }
	void AddCount() { m_persister->Data.m_counter++; }
	void Show(bool checkCounter);
	void Hide();
	void OnButtonPress(const std::string& buttonName); // "ok", "no", or another one: later

private:
	void Answer(const std::string& buttonName);
	void OnConfirmRateGame();

	Ref<SceneObject> m_viewObj, m_buttonClose, m_buttonYes, m_buttonNo;
	int m_showCounter = 0;                    // so many moments until it asks
	bool m_checkCounterOnChangeScene = false; // each scene is one
	Ref<Fablion::ParentalGateway> m_parentalGateway;
	std::string m_rateGameUrlAndroid, m_rateGameUrlAmazon, m_rateGameUrlIOS;

	CTweenChainer m_buttonPressTweener, m_visibilityTweener;
	Ref<SfxManager> m_sfxManager;
	Ref<Fablion::RatePersister> m_persister;
	std::string m_url;
};

} // namespace Kestrane::RateGameSystem
