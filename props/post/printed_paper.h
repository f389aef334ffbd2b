#pragma once

#include "roleplay/hand/drag_listeners.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/needs.h"

namespace Kestrane::Fablion {

// Below "Sprites/". What has no picture yet has number 0, or below; most designs begin with 1.
SpritePtr LoadDesign(const std::string& path, int number);

// A sheet with a picture, as the printer pushes it out. The shirt press irons the picture onto a shirt.
class FblPrintedPaper : public FblComponentActive, public IHasNeeds, public IStartDragListener {
public:
	void Authored(Fields& f) override;
	bool HasAllItNeeds() const override;
	void InitComponent() override;
	void Saved(Fields& f) override;
	void OnLoaded() override;
	void OnStartDrag() override { SetMaskOff(); }

	void Print(int number, const std::function<void()>& onDone); // below 0: the picture that it has
	void EnableDrag(bool isOn);
	int DesignNum() const { return m_designNum; }

private:
	void SetImage(int number);
	void SetMaskOff();

	int m_designNum = 0;
	Ref<SpriteRenderer> m_paperImage, m_printedImage;
	std::string m_imagePath;   // of the pictures, below "Sprites/"; the number follows
	bool m_isPrinting = false; // on its way out
};

} // namespace Kestrane::Fablion
