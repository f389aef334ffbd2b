#pragma once

#include "engine/draw.h"
#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

class FblSafeBox;
class FblStamp;

// What can be stamped: a letter, a parcel, a travel book. What opens is stamped only while it is shut.
class FblStampable : public FblComponentActive, public IUserInputTap {
public:
	void Authored(Fields& f) override;
	void AfterInitComponent() override;
	void OnTap(Collider2D&) override { Start(AfterBoxStateChange()); }
	void OnStartGame() override { SetStampEnable(); }
	void Saved(Fields& f) override { f("m_assignStampPath", m_assignStampPath); }
	void OnLoaded() override;

	void BeginStamp() { HoldStill(true); }
	void SetStamp(const std::string& path);
	void EndStamp() { HoldStill(false); }

private:
	Routine AfterBoxStateChange();
	void SetStampEnable();
	void HoldStill(bool isStill);

	std::vector<Ref<SceneObject>> m_stampPart; // the places for stamps
	Ref<SpriteRenderer> m_stampSpriteRenderer; // shows what the last one left
	std::string m_assignStampPath;
	Ref<FblSafeBox> m_safeBox; // none: it doesn't open
};

} // namespace Kestrane::Fablion
