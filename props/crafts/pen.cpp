#include "props/crafts/pen.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "framework/color_ext.h"
#include "framework/string_ext.h"

namespace Kestrane::Fablion {

void FblPen::Authored(Fields& f) {
	f("m_pointingPosition", m_pointingPosition), f("m_color", m_color), f("m_changeableColor", m_changeableColor);
	f("m_colorIndicator", m_colorIndicator), f("m_tipSize", m_tipSize);
}

void FblPen::InitComponent() {
	if (m_pointingPosition) LastPosition = m_pointingPosition->Position().XY();
	ChangeColorIndicator(false);
}

// The first ink is taken at once, another where the tip stays for a moment, or is let go: not from each pot on the way.
void FblPen::UpdateComponent(float dt) {
	TellMove();
	if (m_touchedWells.empty()) return;
	if (Distance(LastPosition, m_stayPosition) > 0.15f) {
		m_stayPosition = LastPosition;
		m_stayed = 0;
	}
	bool hasDipped = m_stayed >= m_dipInterval;
	m_stayed += dt;
	if (!hasDipped && m_stayed >= m_dipInterval) Dip();
}

void FblPen::OnTouchInk(FblPlaceColliderPart& well) {
	m_touchedWells.push_back(&well);
	m_stayed = 0;
	if (!CanDraw()) Dip();
}
void FblPen::OnLeaveInk(FblPlaceColliderPart& well) {
	std::erase_if(m_touchedWells, [&](auto& touched) { return touched == &well; });
}

void FblPen::Dip() {
	FblPlaceColliderPart* nearest = nullptr;
	auto distance = [&](auto* well) { return Distance(LastPosition, well->Object().Position().XY()); };
	for (FblPlaceColliderPart* well : m_touchedWells)
		if (well && (!nearest || distance(well) < distance(nearest))) nearest = well;
	if (!nearest) return;
	for (IInk* ink : nearest->OwnerObject()->ComponentSystem().GetComponents<IInk>()) ink->OnDip(*Owner(), *nearest);
}

void FblPen::ChangeColor(Color newColor) {
	if (!m_changeableColor) return;
	m_color = newColor;
	HasColor = true;
	ChangeColorIndicator(true);
}

void FblPen::OnStartDraw(const std::string& drawableName) {
	std::string names = drawableName + StringExt::ToLower(Owner()->Object().name); // of the board or the pen
	bool isChalk = StringExt::Contains(names, "chalk");
	if (Sfx()) Sfx()->PlaySound(isChalk ? "chalk" : "pen_paper", nullptr, 1, 0, false, 0.4f);
}

void FblPen::OnEndDrag() {
	StopSound("pen_paper");
	StopSound("chalk");
	if (!m_touchedWells.empty() && m_stayed < m_dipInterval) Dip();
	m_touchedWells.clear();
}

std::string FblPen::ComponentSave(IDataSerializer&, GameDataModel::ObjectData&, bool) {
	return m_changeableColor && HasColor ? "#" + ColorExt::ColorToHex(m_color) : "";
}

void FblPen::ComponentJsonRead(const std::string& text, IDataSerializer&) {
	if (!m_changeableColor) return;
	auto saved = ColorExt::ParseColor(text);
	if (!saved) return LogInfo("No color");
	m_color = *saved;
	HasColor = true;
	ChangeColorIndicator(false);
}

void FblPen::ChangeColorIndicator(bool playSfx) {
	if (playSfx && !m_colorIndicator.empty() && Sfx()) Sfx()->PlaySound("fish_to_water", nullptr, 1, 0, false, 0.2f);
	for (SpriteRenderer* indicator : m_colorIndicator) {
		if (!indicator) continue;
		indicator->Object().SetActive(CanDraw());
		indicator->color = m_color;
	}
}

COMPONENT(FblPen)

} // namespace Kestrane::Fablion
