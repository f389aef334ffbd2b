#include "props/behaviours/display.h"
#include "engine/classes.h"
#include "engine/resources.h"
#include "props/constants.h"

namespace Kestrane::Fablion {

void FblDisplay::Authored(Fields& f) {
	f("m_imageNum", m_imageNum), f("m_startImageNum", m_startImageNum), f("m_totalImageNum", m_totalImageNum);
	f("m_filePath", m_filePath), f("m_pictures", m_pictures), f("m_display", m_display);
	f("m_nextDesignButton", m_nextDesignButton), f("m_prevDesignButton", m_prevDesignButton),
		f("m_buttonSound", m_buttonSound);
}

void FblDisplay::InitComponent() { LoadSprites(); }

void FblDisplay::OnTap(Collider2D& pressed) {
	if (IsOf(pressed, m_nextDesignButton)) AdditionalNum(1);
	else if (IsOf(pressed, m_prevDesignButton)) AdditionalNum(-1);
}

void FblDisplay::AdditionalNum(int num) {
	if (!IsActive()) return;
	m_imageNum += num;
	if (m_imageNum < m_startImageNum) m_imageNum = m_totalImageNum;
	else if (m_imageNum > m_totalImageNum) m_imageNum = m_startImageNum;
	PlayTapSound();
	LoadSprites();
}

void FblDisplay::ShowPicture() {
	size_t index = size_t(m_imageNum - 1);
	SpritePtr picture = m_pictures.empty()
		? LoadSprite(Constants::ResourcesSprite + m_filePath + std::to_string(m_imageNum))
		: index < m_pictures.size() ? m_pictures[index]
									: nullptr;
	if (picture && m_display) m_display->sprite = picture;
}

void FblDisplay::OnLoaded() {
	if (m_imageNum < m_startImageNum || m_imageNum > m_totalImageNum) m_imageNum = m_startImageNum;
	ShowPicture();
}

COMPONENT(FblDisplay)

} // namespace Kestrane::Fablion
