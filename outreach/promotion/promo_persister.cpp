#include "outreach/promotion/promo_persister.h"
#include "engine/classes.h"
#include "engine/log.h"
#include <ctime>

namespace Kestrane::CrossPromo {

std::string GetFileName(const std::string& address) {
	static const std::string suffix = "?raw=1"; // some servers want it
	std::string name = address.substr(address.rfind('/') + 1);
	for (size_t at; (at = name.find(suffix)) != std::string::npos;) name.erase(at, suffix.size());
	// The list comes from outside: no name may lead out of the folder of pictures.
	bool isPlain = name != "." && name != ".." && name.find_first_of("\\:") == std::string::npos;
	return isPlain ? name : "";
}

static CrossPromoPersisterData WithPlainNames(CrossPromoPersisterData data) {
	for (Icons* icons : {&data.banners, &data.popups})
		std::erase_if(*icons, [](const IconData& icon) { return GetFileName(icon.img).empty(); });
	return data;
}

void PromoPersister::Init(IDataSerializer& serializer) {
	m_serializer = &serializer;
	auto text = serializer.LoadContent(GetPath());
	if (auto data = FromText(text.value_or(""))) {
		m_storedData = WithPlainNames(*data);
		return;
	}
	LogInfo("cross promo : cross promo doesnt exist, create new");
	Store({});
}

void PromoPersister::Store(const CrossPromoPersisterData& data) {
	m_storedData = data;
	m_serializer->SaveContent(ToText(data), GetPath());
}

bool PromoPersister::IsIntervalValid(int interval) {
	int now = int(std::time(nullptr));
	if (now - m_lastTimeLoad < interval) return false;
	m_lastTimeLoad = now;
	return true;
}

bool PromoPersister::SetDownloadedData(const std::string& json) {
	auto data = FromText(json);
	if (!data) return LogInfo("cross promo : not a list: " + json.substr(0, 80)), false;
	m_downloadedData = WithPlainNames(*data);
	return true;
}

void PromoPersister::OnLoadSuccess() { Store(m_downloadedData); }

COMPONENT(CrossPromoPersister)
COMPONENT(BannerCrossPromoPersister)

} // namespace Kestrane::CrossPromo
