#pragma once

#include "roleplay/interaction/user_input.h"

namespace Kestrane::Fablion {

// A door or a sign that leads to another location when it is tapped.
class FblGameNavigation : public FblComponentActive, public IUpdateableComponent, public IUserInputTap {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void UpdateComponent(float) override {}
	void OnTap(Collider2D& pressedCol2D) override;

	void SetActive(bool flag); // with all its tap areas
	bool IsTappable() const { return IsActive(); }

	std::string m_sceneID; // the location's id, in any case
	std::string m_tapSfx;

private:
	std::vector<Ref<FblTapArea>> m_tapAreas;
};

// To that location, or, when it isn't built yet, to the popup that says so.
void GoToScene(FblGameController& gameController, const std::string& sceneID);

} // namespace Kestrane::Fablion
