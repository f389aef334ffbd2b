#include "props/kitchen/sauce.h"
#include "engine/classes.h"
#include "framework/string_ext.h"

namespace Kestrane::Fablion {

class FblSauceKetchupAdder : public FblComponentActive {
public:
	void Authored(Fields& f) override { f("m_type", m_type); }
	std::string m_type; // "chocolate"
};

void FblSauceKetchupReceiver::Authored(Fields& f) {
	f("m_ketchupSauceSprite", m_ketchupSauceSprite), f("m_ketchupSauceData", m_ketchupSauceData);
}

void FblSauceKetchupReceiver::OnItemDragged(const ColliderTriggerData& data) {
	auto* bottle = data.mover.GetFblComponent<FblSauceKetchupAdder>();
	if (!bottle) return;
	auto sauce = std::ranges::find_if(
		m_ketchupSauceData, [&](auto& known) { return StringExt::IsEqual(known.m_name, bottle->m_type); });
	if (sauce == m_ketchupSauceData.end()) return;
	m_selectedSauce = int(sauce - m_ketchupSauceData.begin());
	OnLoaded();
	PlaySound("ketchup");
}

void FblSauceKetchupReceiver::OnLoaded() {
	if (m_selectedSauce >= int(m_ketchupSauceData.size())) m_selectedSauce = -1;
	if (m_ketchupSauceSprite && m_selectedSauce >= 0)
		m_ketchupSauceSprite->sprite = m_ketchupSauceData[size_t(m_selectedSauce)].m_sprite;
}

COMPONENT(FblSauceKetchupAdder)
COMPONENT(FblSauceKetchupReceiver)

} // namespace Kestrane::Fablion
