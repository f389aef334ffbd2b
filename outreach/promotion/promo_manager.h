#pragma once

#include "outreach/fbl_system.h"
#include "outreach/promotion/promo_persister.h"

namespace Kestrane::CrossPromo {

// Shows our other games. Which they are is a list on our server, with a picture and a page for each; where nobody has
// written down its address there is none. A new list counts when all its pictures are on this device.
class PromoManager : public Component, public ISystem {
public:
	void Authored(Fields& f) override;
	void InitSystem() override { m_isGameStart = true; }
	void OnChangeScene(int index) final;

	virtual bool IsActive() const { return m_isActive; }
	void SetAdsStatus(bool isOn) { m_isSystemAdsOn = isOn; }
	void DownloadJson(); // unless it was done a moment ago
	SpritePtr LoadPicture(const IconData& icon) const;
	const CrossPromoPersisterData& StoredData() const { return m_persister->StoredData(); }

protected:
	PromoManager(std::string folder) : m_folderName(std::move(folder)) {}
	void StartPromotion(KesEngine& engine, PromoPersister* persister);
	virtual void OnSceneShown() = 0;
	virtual void OnNewList() = 0;
	virtual bool HasPopups() const { return false; } // a second list, of games on cards of their own
	virtual std::string LogText(const std::string& text, bool isOfPicture) const = 0;

	bool m_isActive = false;
	int m_currentSceneIndex = 0;
	bool m_isAmazon = false;
	std::string m_jsonURL;       // of the store that this game came from
	bool m_isSystemAdsOn = true; // says the app

private:
	void Log(const std::string& text, bool isOfPicture = false) const;
	Routine Download();
	Routine DownloadImages(const Icons& icons);
	void Fail(const std::string& text, bool isOfPicture = false);
	std::string CacheFile(const IconData& icon) const { return m_folderName + "/" + GetFileName(icon.img); }

	std::string m_folderName;
	std::string m_jsonUrlAndroid, m_jsonUrlAmazon, m_jsonUrlIOS;
	int m_loadJsonInterval = 0; // seconds

	Ref<PromoPersister> m_persister;
	bool m_isGameStart = false;
	bool m_isDownloading = false, m_isImagesDownloadFailed = false;
};

} // namespace Kestrane::CrossPromo
