#pragma once

#include "framework/game_persisters.h"

namespace Kestrane::CrossPromo {

struct IconData {
	std::string img, url; // where its picture is, and the page that it leads to
	bool operator==(const IconData&) const = default;
	void List(Fields& f) { f("img", img), f("url", url); }
};
using Icons = std::vector<IconData>;

struct CrossPromoPersisterData {
	Icons banners, popups;
	bool operator==(const CrossPromoPersisterData&) const = default;
	void List(Fields& f) { f("banners", banners), f("popups", popups); }
};

struct BannerCrossPromoPersisterData : CrossPromoPersisterData {
	void List(Fields& f) { f("banners", banners); }
};

// Empty for an address whose last part is no plain name of a file.
std::string GetFileName(const std::string& address);

// Keeps the last list of our other games that came with all its pictures.
class PromoPersister : public Component, public IPersister<CrossPromoPersisterData> {
public:
	void Init(IDataSerializer& serializer) override;
	void Save(IDataSerializer&) override {} // the list is written when it comes
	void Reset(IDataSerializer&) override {}

	const CrossPromoPersisterData& StoredData() const { return m_storedData; }
	const CrossPromoPersisterData& DownloadedData() const { return m_downloadedData; }
	bool IsIntervalValid(int interval); // it was long enough ago that a list was asked for; now it is
	bool SetDownloadedData(const std::string& json);
	void OnLoadSuccess(); // it becomes the list
	void OnLoadFailed() { m_lastTimeLoad = 0; }
	void CleanDownloadedData() { m_downloadedData = {}; }

protected:
	virtual std::string GetPath() const = 0;
	virtual std::string ToText(const CrossPromoPersisterData& data) const = 0;
	virtual std::optional<CrossPromoPersisterData> FromText(const std::string& json) const = 0;

private:
	void Store(const CrossPromoPersisterData& data);

	CrossPromoPersisterData m_storedData, m_downloadedData;
	IDataSerializer* m_serializer = nullptr; // the host's
	int m_lastTimeLoad = 0;                  // seconds since 1970
};

// One kind of list with its file.
template <class Data> class PromoPersisterOf : public PromoPersister {
	std::string ToText(const CrossPromoPersisterData& data) const override { return ToJson(Data{data}); }
	std::optional<CrossPromoPersisterData> FromText(const std::string& json) const override {
		return FromJson<Data>(json);
	}
};

class CrossPromoPersister : public PromoPersisterOf<CrossPromoPersisterData> {
	std::string GetPath() const override { return "crosspromo.txt"; }
};
class BannerCrossPromoPersister : public PromoPersisterOf<BannerCrossPromoPersisterData> {
	std::string GetPath() const override { return "bannercrosspromo.txt"; }
};

} // namespace Kestrane::CrossPromo
