#pragma once

#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// What leads away from here.
class IWayOut : public virtual IComponent {
public:
	virtual std::string Location() const { return ""; } // none: to the map, or another scene
};

// A door or a sign that leads to another location when it is tapped.
class FblGameNavigation : public FblComponentActive, public IUpdateableComponent, public IUserInputTap, public IWayOut {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void UpdateComponent(float) override {}
	std::string Location() const override { return m_sceneID; }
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
