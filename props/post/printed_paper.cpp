#include "props/post/printed_paper.h"
#include "engine/classes.h"
#include "engine/resources.h"
#include "props/constants.h"
#include "roleplay/hand/draggable.h"
#include "tween/tweens.h"

namespace Kestrane::Fablion {

SpritePtr LoadDesign(const std::string& path, int number) {
	return LoadSprite(
		Constants::ResourcesSprite + path + std::to_string(number), number > 0 ? Missing::IsProblem : Missing::IsFine);
}

void FblPrintedPaper::Authored(Fields& f) {
	f("m_designNum", m_designNum), f("m_imagePath", m_imagePath);
	f("m_paperImage", m_paperImage), f("m_printedImage", m_printedImage);
}

bool FblPrintedPaper::HasAllItNeeds() const {
	return m_paperImage && m_printedImage && Owner()->GetFblComponent<FblDraggable>();
}

void FblPrintedPaper::InitComponent() { SetImage(m_designNum); }

void FblPrintedPaper::Saved(Fields& f) {
	f("m_designNum", m_designNum);
	f.Flag("m_isPrinting", m_isPrinting);
}

void FblPrintedPaper::OnLoaded() {
	SetImage(m_designNum);
	if (std::exchange(m_isPrinting, false)) Owner()->RootTransform().SetLocalPos({});
	SetMaskOff();
}

void FblPrintedPaper::SetImage(int number) {
	m_designNum = number;
	m_printedImage->sprite = LoadDesign(m_imagePath, number);
}

void FblPrintedPaper::SetMaskOff() { m_paperImage->mask = m_printedImage->mask = MaskInteraction::None; }

void FblPrintedPaper::EnableDrag(bool isOn) { Owner()->GetFblComponent<FblDraggable>()->SetIsActive(isOn); }

void FblPrintedPaper::Print(int number, const std::function<void()>& onDone) {
	if (number >= 0) SetImage(number);
	m_isPrinting = true;
	m_paperImage->mask = m_printedImage->mask = MaskInteraction::VisibleInside; // it is seen only below the slot
	EnableDrag(false);
	MoveData out({0, 0}, 1.5f, TweenType::To, Easing::Linear, 0.5f);
	Owner()->Tweener().PlayOnly({CTweenMove(TargetType::Transform, Object(), out)}, [this, onDone] {
		m_isPrinting = false;
		EnableDrag(true);
		SetMaskOff();
		onDone();
	});
}

COMPONENT(FblPrintedPaper)

} // namespace Kestrane::Fablion
