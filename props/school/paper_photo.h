#pragma once

#include "roleplay/model/needs.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Photo paper: the photo machine gives it a picture, which the baths of two trays bring out. Wet it can't be hung up.
class FblPaperPhoto : public FblComponentActive,
					  public IHasNeeds,
					  public IMoveColliderTrigger,
					  public IMoveColliderChecker {
public:
	enum PhotoStage { Blank, Exposed, Wet, Finished };
	int Stage = Blank;

	void Authored(Fields& f) override;
	void Saved(Fields& f) override;
	void OnLoaded() override { ShowStage(); }
	bool HasAllItNeeds() const override;
	void OnStartGame() override { ShowStage(); }

	void SetPhotoIndex(int index) { m_photoIndex = index; } // the film's
	void AddStage();
	void ProcessImage(int trayId); // one step in each tray
	void DisableDrag(bool isDisabled);

	bool IsValidToCollide(FblPlaceColliderPart& place) override;
	void OnPlaceSubmit(const ColliderTriggerData& data) override;
	void OnExitPlace(const ColliderTriggerData&) override { UnHang(); }
	void OnDragged(const ColliderTriggerData&) override { UnHang(); }

private:
	std::string PicturePath() const;
	SpritePtr FaceOf(int stage) const;
	void ShowStage();
	Routine Appear(SpritePtr face);
	void Hang();
	void UnHang();

	std::string m_resourceSpriteFolder, m_filenamePrefix;
	Ref<SpriteRenderer> m_mainSpriteObject, m_switchAnimObject, m_hangedSprite; // the face, what fades in over it
	int m_photoIndex = 0;
	bool m_isHanged = false;
	int LastTrayID = 0;
	RoutineHandle m_appearing;
};

} // namespace Kestrane::Fablion
