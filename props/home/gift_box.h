#pragma once

#include "roleplay/hand/user_input.h"
#include "roleplay/model/prefab_path.h"
#include "roleplay/model/see_through.h"

namespace Kestrane::Fablion {

// A present. A tap, and it's gone: what was in it is there instead.
class FblGiftBox : public FblComponentActive, public IUserInputTap, public ISeeThroughObject {
public:
	void Authored(Fields& f) override;
	void OnTap(Collider2D&) override;
	void InsertGift(FblObject& gift);
	bool CanSeeThrough() const override { return true; }
	Color GetSeeThroughColor() const override { return SeeThroughColor; }

	std::string m_giftID; // the kind of box

private:
	Ref<SceneObject> m_giftContainer; // inactive, so that nobody sees what is in it
};

// What can be wrapped, and the paper that makes a box of it: for the tables where presents are made.
class FblWrapableGift : public FblComponentActive {
public:
	std::string ObjectPath() const;
};

class FblWrapperGift : public FblComponentBase {
public:
	void Authored(Fields& f) override { f("m_wrapIntoBoxObjectPath", m_wrapIntoBoxObjectPath); }
	std::string m_wrapIntoBoxObjectPath; // the box's template, below "Prefabs/Objects/"
};

} // namespace Kestrane::Fablion
