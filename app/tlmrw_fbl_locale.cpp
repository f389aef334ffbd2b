#include "engine/classes.h"
#include "framework/localization.h"

namespace Tollmarrow::Fablion {

// The game's languages. Its own object is the chooser: data/Prefabs/Systems/Localization.json
class TlmrwFblLocale : public Kestrane::LocalizationManager {
public:
	void InitSystem() override {
		LocalizationManager::InitSystem();
		Show(false);
	}

	void Show(bool flag) override { Object().SetActive(flag); }

	void SetLanguage(const std::string& id) {
		SetLang(id);
		Show(false);
	}

	void Called(const std::string& what, const std::string& with) override {
		if (what == "SetLanguage") SetLanguage(with);
		if (what == "Close") Show(false);
	}
};
COMPONENT(TlmrwFblLocale)

} // namespace Tollmarrow::Fablion
