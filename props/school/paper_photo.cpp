#include "props/school/paper_photo.h"
#include "engine/classes.h"
#include "engine/resources.h"
#include "props/constants.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/model/constants.h"

namespace Kestrane::Fablion {

void FblPaperPhoto::Authored(Fields& f) {
	f("m_resourceSpriteFolder", m_resourceSpriteFolder), f("m_filenamePrefix", m_filenamePrefix);
	f("m_mainSpriteObject", m_mainSpriteObject), f("m_switchAnimObject", m_switchAnimObject);
	f("m_hangedSprite", m_hangedSprite), f("m_photoIndex", m_photoIndex), f("Stage", Stage);
}

void FblPaperPhoto::Saved(Fields& f) {
	f("m_photoIndex", m_photoIndex), f("Stage", Stage);
	f.Flag("m_isHanged", m_isHanged);
}

bool FblPaperPhoto::HasAllItNeeds() const {
	return m_mainSpriteObject && m_switchAnimObject && m_hangedSprite && Owner()->GetFblComponent<FblDraggable>();
}

void FblPaperPhoto::DisableDrag(bool isDisabled) { Owner()->GetFblComponent<FblDraggable>()->SetIsActive(!isDisabled); }

// ---- The picture comes out

std::string FblPaperPhoto::PicturePath() const {
	return Constants::ResourcesSprite + m_resourceSpriteFolder + "/" + m_filenamePrefix + std::to_string(m_photoIndex);
}

// None before the first bath. A finished photo without a picture of its own looks as it does on the line.
SpritePtr FblPaperPhoto::FaceOf(int stage) const {
	if (stage <= Exposed) return nullptr;
	if (stage == Wet) return LoadSprite(PicturePath() + "_1");
	for (const char* image : {"_3", "_2"})
		if (auto sprite = LoadSprite(PicturePath() + image, Missing::IsFine)) return sprite;
	return LoadSprite(PicturePath());
}

void FblPaperPhoto::ShowStage() {
	Stage = std::clamp(Stage, int(Blank), int(Finished));
	if (auto face = FaceOf(Stage)) m_mainSpriteObject->sprite = face;
	if (Stage == Finished) m_hangedSprite->sprite = LoadSprite(PicturePath());
	if (m_isHanged) Hang();
	else UnHang();
}

void FblPaperPhoto::ProcessImage(int trayId) {
	if (Stage == Blank || LastTrayID == trayId) return;
	LastTrayID = trayId;
	AddStage();
}

void FblPaperPhoto::AddStage() {
	if (Stage == Finished) return;
	Stage++;
	if (Stage == Finished) m_hangedSprite->sprite = LoadSprite(PicturePath());
	if (auto face = FaceOf(Stage)) Restart(m_appearing, Appear(face));
}

Routine FblPaperPhoto::Appear(SpritePtr face) {
	m_switchAnimObject->sprite = face;
	co_await Glide(m_switchAnimObject->color.a, 1, 3, [this](float alpha) { m_switchAnimObject->color.a = alpha; });
	m_mainSpriteObject->sprite = std::exchange(m_switchAnimObject->sprite, nullptr);
	m_switchAnimObject->color.a = 0;
}

// ---- On the line

bool FblPaperPhoto::IsValidToCollide(FblPlaceColliderPart& place) {
	return Stage != Wet || place.Object().name.ends_with(Constants::SurfaceColliderName);
}

void FblPaperPhoto::OnPlaceSubmit(const ColliderTriggerData& data) {
	if (!data.place.ends_with(Constants::SurfaceColliderName)) Hang();
}

void FblPaperPhoto::Hang() {
	if (Stage == Wet) return UnHang();
	m_isHanged = true;
	m_mainSpriteObject->color.a = 0, m_hangedSprite->color.a = 1;
}
void FblPaperPhoto::UnHang() {
	m_isHanged = false;
	m_mainSpriteObject->color.a = 1, m_hangedSprite->color.a = 0;
}

COMPONENT(FblPaperPhoto)

} // namespace Kestrane::Fablion
