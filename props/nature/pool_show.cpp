#include "props/nature/pool_show.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "framework/list_ext.h"
#include "props/nature/dolphin.h"

namespace Kestrane::Fablion {

void FblPoolShow::Authored(Fields& f) {
	f("m_attractTransform", m_attractTransform), f("m_splashColor", m_splashColor);
}

void FblPoolShow::InitComponent() {
	m_wavePrefab = LoadTemplate("Prefabs/NonFblObjects/WaterSurfaceEffect/Wave");
	m_attractAttributes.clear();
	for (size_t i = 0; m_attractTransform && i < m_attractTransform->ChildCount(); i++) {
		SceneObject& way = m_attractTransform->Child(i);
		AttractAttribute jump{way.FindChild(m_launchID), way.FindChild(m_dropID), way.FindChild(m_topID)};
		if (jump.m_startPosition && jump.m_endPosition && jump.m_heightPosition) m_attractAttributes.push_back(jump);
		else ReportProblem("a jump needs a \"launch\", a \"drop\" and a \"top\"", &way);
	}
}

void FblPoolShow::AddDolphin(FblDolphin& dolphin) {
	if (std::ranges::find(m_dolphinList, &dolphin, &Ref<FblDolphin>::Get) == m_dolphinList.end())
		m_dolphinList.push_back(&dolphin);
}

void FblPoolShow::RemoveDolphin(FblDolphin& dolphin) {
	std::erase_if(m_dolphinList, [&](auto& swimming) { return !swimming || swimming == &dolphin; });
}

std::vector<AttractAttribute> FblPoolShow::GetRandomAttractPosition(int value) const {
	return ListExt::PickRandoms(m_attractAttributes, value);
}

void FblPoolShow::DoAttraction() {
	for (FblDolphin* dolphin : m_dolphinList) {
		if (!dolphin) continue;
		PlaySounds({{"whistle", true, 0, ""}});
		dolphin->DoAttract();
	}
}

bool FblPoolShow::GetActiveTrigger() const {
	return !m_dolphinList.empty() &&
		std::ranges::all_of(m_dolphinList, [](auto& dolphin) { return dolphin && dolphin->CanAttract(); });
}

COMPONENT(FblPoolShow)

} // namespace Kestrane::Fablion
