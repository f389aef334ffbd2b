#pragma once

#include "engine/object.h"

namespace Kestrane::Fablion {

class FblCharacter;

// The panel that characters slide out of. It only knows yet who was put into it.
class CharacterPanelUI : public Component {
public:
	bool IsShow() const { return Object().IsActive() && m_isShow; }
	bool SlotViewIsAnimating() const { return false; }
	void AddChar(FblCharacter& character);
	const std::vector<Ref<FblCharacter>>& Characters() const { return m_characters; }
	void Authored(Fields& f) override { f("m_isShow", m_isShow); }

private:
	bool m_isShow = false;
	std::vector<Ref<FblCharacter>> m_characters;
};

} // namespace Kestrane::Fablion
