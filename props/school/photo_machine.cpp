#include "engine/classes.h"
#include "props/school/paper_photo.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/surface.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/needs.h"
#include "roleplay/places/destruction.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderPhotoMachine = "PhotoMachineColliderPart";

class FblFilmPhoto : public FblComponentActive {
public:
	int m_filmIndex = 0; // the number of its picture
	void Authored(Fields& f) override { f("m_filmIndex", m_filmIndex); }
};

class FblPhotoMachine;

// Its table tells the machine when paper comes and goes.
class FblPaperPhotoSurface : public FblComponentBase, public ISurfaceColliderTrigger, public ISurfaceColliderRemoved {
public:
	Ref<FblPhotoMachine> m_controller;

	// Blank paper: there may also be a photo that nobody has taken away yet.
	FblPaperPhoto* StickedPaperPhoto() const {
		auto photos = Object().GetAllBelow<FblPaperPhoto>(Search::ActiveOnly);
		auto blank = std::ranges::find(photos, FblPaperPhoto::Blank, &FblPaperPhoto::Stage);
		return blank == photos.end() ? nullptr : *blank;
	}
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable&) override;
	void OnObjectRemoved(IGravityable*) override;
};

// Shines a film's picture onto the blank photo paper that lies below. Its lamp tells when both are there.
class FblPhotoMachine : public FblComponentActive,
						public IHasNeeds,
						public IPlaceColliderTrigger,
						public IUserInputTap {
	static constexpr float m_filmHideXPos = -0.82f, m_filmStartXPos = 0.5f;
	static constexpr int m_noFilm = -1;

	Ref<FblTapArea> m_tapButton;
	Ref<SceneObject> m_machineLight;       // the beam
	Ref<SpriteRenderer> m_insertedFilmObj; // the strip, inside
	Ref<FblPaperPhotoSurface> m_paperPhotoSurface;
	Ref<SceneObject> m_indicatorLight; // the lamp: its tweens play with the machine's own
	int m_filmIndex = m_noFilm;
	bool m_isBusy = false;
	RoutineHandle m_slide, m_shine;

public:
	void Authored(Fields& f) override {
		f("m_tapButton", m_tapButton), f("m_machineLight", m_machineLight);
		f("m_insertedFilmObj", m_insertedFilmObj), f("m_paperPhotoSurface", m_paperPhotoSurface);
		f("m_indicatorLight", m_indicatorLight);
	}
	void Saved(Fields& f) override { f("m_filmIndex", m_filmIndex); }
	bool HasAllItNeeds() const override { return m_machineLight && m_insertedFilmObj && m_paperPhotoSurface; }
	void InitComponent() override { m_paperPhotoSurface->m_controller = this; }
	void OnStartGame() override {
		ShowFilm(0, m_filmIndex != m_noFilm);
		m_machineLight->SetLocalScale({0, 1, 1}); // who left while it shone
		CheckMachineReady();
	}

	void OnItemDragged(const ColliderTriggerData& data) override {
		auto* film = data.mover.GetFblComponent<FblFilmPhoto>();
		if (data.place != ColliderPhotoMachine || !film || m_isBusy || m_filmIndex != m_noFilm) return;
		m_filmIndex = film->m_filmIndex;
		ShowFilm(m_filmStartXPos, true);
		Restart(m_slide, SlideFilm(0));
		CheckMachineReady();
		GameController()->GetDestructionController().ToTrash(data.mover);
	}

	void OnTap(Collider2D& pressed) override {
		if (IsOf(pressed, m_tapButton) && CanStartMachine()) Restart(m_slide, StartMachine());
	}

	void CheckMachineReady() {
		bool isReady = CanStartMachine();
		Owner()->Tweener().StopTween(isReady ? "tw_indicator_off" : "tw_indicator_on");
		Owner()->Tweener().PlayTween(isReady ? "tw_indicator_on" : "tw_indicator_off");
	}

private:
	bool CanStartMachine() const {
		return !m_isBusy && m_filmIndex != m_noFilm && m_paperPhotoSurface && m_paperPhotoSurface->StickedPaperPhoto();
	}

	Routine StartMachine() {
		PlaySound("button");
		PlaySound("machine_ticket_in");
		Ref<FblPaperPhoto> photo = m_paperPhotoSurface->StickedPaperPhoto();
		photo->DisableDrag(true);
		photo->SetPhotoIndex(std::exchange(m_filmIndex, m_noFilm));
		photo->AddStage();
		m_isBusy = true;
		CheckMachineReady();
		AnimateLight(1);
		co_await SlideFilm(m_filmHideXPos);
		AnimateLight(0);
		ShowFilm(0, false);
		m_isBusy = false;
		if (photo) photo->DisableDrag(false);
		CheckMachineReady(); // there may be another sheet by now
	}

	void ShowFilm(float x, bool isSeen) {
		m_insertedFilmObj->Object().SetLocalPosition({x, 0});
		m_insertedFilmObj->color.a = isSeen ? 1 : 0;
	}
	Wait SlideFilm(float to) {
		SceneObject& film = m_insertedFilmObj->Object();
		return Glide(film.LocalPosition().x, to, 2, [&film](float x) { film.SetLocalPosition({x, 0}); });
	}
	void AnimateLight(float width) {
		float now = m_machineLight->LocalScale().x;
		Restart(m_shine, Glide(now, width, 0.2f, [this](float x) { m_machineLight->SetLocalScale({x, 1, 1}); }));
	}
};

void FblPaperPhotoSurface::OnObjectLanded(IGravityable&) {
	if (m_controller) m_controller->CheckMachineReady();
}
void FblPaperPhotoSurface::OnObjectRemoved(IGravityable*) {
	if (m_controller) m_controller->CheckMachineReady();
}

COMPONENT(FblFilmPhoto)
COMPONENT(FblPaperPhotoSurface)
COMPONENT(FblPhotoMachine)

} // namespace Kestrane::Fablion
