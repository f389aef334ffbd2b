#include "outreach/promotion/promo_manager.h"
#include "engine/fetch.h"
#include "engine/log.h"
#include "engine/routine.h"
#include "engine/sprite.h"

namespace Kestrane::CrossPromo {

void PromoManager::Authored(Fields& f) {
	f("m_isActive", m_isActive), f("m_loadJsonInterval", m_loadJsonInterval);
	f("m_jsonUrlAndroid", m_jsonUrlAndroid), f("m_jsonUrlAmazon", m_jsonUrlAmazon);
	f("m_jsonUrlIOS", m_jsonUrlIOS);
}

void PromoManager::StartPromotion(KesEngine& engine, PromoPersister* persister) {
	auto* system = engine.GetSystem<Fablion::FblSystem>();
	m_isAmazon = system && system->IsAmazon;
	m_jsonURL = m_isAmazon ? m_jsonUrlAmazon : m_jsonUrlAndroid;
	m_persister = persister;
}

void PromoManager::OnChangeScene(int index) {
	if (!IsActive() || std::exchange(m_isGameStart, false)) return;
	m_currentSceneIndex = index;
	DownloadJson();
	OnSceneShown();
}

SpritePtr PromoManager::LoadPicture(const IconData& icon) const {
	auto bytes = ReadFile(CacheFile(icon));
	auto texture = bytes ? Texture::FromPng(*bytes) : nullptr;
	return texture ? ToSprite(texture) : nullptr;
}

void PromoManager::Log(const std::string& text, bool isOfPicture) const { LogInfo(LogText(text, isOfPicture)); }

// ---- A new list

void PromoManager::DownloadJson() {
	if (!IsActive()) return;
	if (m_isDownloading) return Log("try to load json, but still downloading last request");
	if (m_jsonURL.empty()) return Log("empty json url");
	if (!m_persister->IsIntervalValid(m_loadJsonInterval)) return Log("try to load json, but interval too short");
	Start(Download());
}

static std::string TextOf(FetchFailure failure) {
	if (failure == FetchFailure::None) return ": it can't be used";
	return failure == FetchFailure::NoNetwork ? ": no network" : ": no answer";
}

Routine PromoManager::Download() {
	m_isDownloading = true, m_isImagesDownloadFailed = false;
	Log("try to load json ");
	Fetch list(m_jsonURL);
	while (!list.IsDone()) co_await NextStep();
	if (list.Failure() != FetchFailure::None) {
		Fail((HasPopups() ? "Json Load Failed" : "Load Failed") + TextOf(list.Failure()));
	} else if (Log("load json  success"); m_persister->SetDownloadedData(list.Content())) {
		auto& downloaded = m_persister->DownloadedData();
		Log("Start downloading, Image banner total : " + std::to_string(downloaded.banners.size()));
		auto banners = Start(DownloadImages(downloaded.banners));
		co_await Finished(banners);
		if (HasPopups() && !m_isImagesDownloadFailed)
			Log("Start downloading, Image popup total : " + std::to_string(downloaded.popups.size()));
		auto popups = Start(DownloadImages(downloaded.popups));
		co_await Finished(popups);
		if (!m_isImagesDownloadFailed && downloaded != m_persister->StoredData()) {
			Log("refresh stored json");
			m_persister->OnLoadSuccess();
			OnNewList();
		} else if (!m_isImagesDownloadFailed && !HasPopups()) Log("same version");
	}
	m_persister->CleanDownloadedData();
	m_isDownloading = false;
}

// What is here already is never fetched again.
Routine PromoManager::DownloadImages(const Icons& icons) {
	for (size_t i = 0; i < icons.size() && !m_isImagesDownloadFailed; i++) {
		if (FileExists(CacheFile(icons[i]))) continue;
		Log("Load Icon " + std::to_string(i) + " - fileName : " + GetFileName(icons[i].img), true);
		Fetch picture(icons[i].img);
		while (!picture.IsDone()) co_await NextStep();
		bool hasCome = picture.Failure() == FetchFailure::None;
		auto texture = hasCome ? Texture::FromPng(picture.Content()) : nullptr; // a hotel's log-in page is none
		if (!texture || !WriteFile(CacheFile(icons[i]), texture->ToPng()))
			Fail("Load Failed" + TextOf(picture.Failure()), true);
	}
}

// The next scene tries it again.
void PromoManager::Fail(const std::string& text, bool isOfPicture) {
	Log(text, isOfPicture);
	m_isImagesDownloadFailed = true;
	m_persister->OnLoadFailed();
}

} // namespace Kestrane::CrossPromo
