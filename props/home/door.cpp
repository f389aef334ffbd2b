#include "props/home/door.h"
#include "engine/classes.h"
#include "engine/particles.h"
#include "roleplay/ground/surroundings.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

void DoorData::List(Fields& f) {
	f("m_doorObject", m_doorObject), f("m_isOpen", m_isOpen);
	f("m_doorCloseTapAreas", m_doorCloseTapAreas), f("m_doorOpenTapAreas", m_doorOpenTapAreas);
	f("m_coveredArea", m_coveredArea);
}

// So high the leaf may be that a finger finds the thing above it. Of who has eyes it must show them: ears don't do.
static float HighestLeafBefore(const FblObject& thing) {
	constexpr float forFinger = 0.3f;
	float highest = thing.Parts().Size().y - forFinger;
	auto face = FaceOf(thing);
	if (face.empty() || !thing.Bottom()) return highest;
	return std::min(highest, face.front().y - thing.Bottom()->NormalizedBottomPos().y);
}

bool DoorData::WouldHide(const FblObject& thing, float x) const {
	return !m_isOpen && std::ranges::any_of(m_doorOpenTapAreas, [&](FblTapArea* area) {
		if (!area) return false;
		const SceneObject& leaf = area->Object(); // which may still be on its way
		auto& box = *leaf.Get<BoxCollider2D>();
		float middle = leaf.Parent()->PointToWorld(leaf.LocalPosition().XY() + box.offset).x;
		return std::abs(x - middle) < box.size.x / 2 && HighestLeafBefore(thing) < box.size.y;
	});
}

void FblDoor::Authored(Fields& f) {
	f("m_isControlledViaOtherScript", m_isControlledViaOtherScript), f("m_doorDatas", m_doorDatas);
	f("m_openSfx", m_openSfx), f("m_closeSfx", m_closeSfx);
	f("m_hideCoverAreaWhenClose", m_hideCoverAreaWhenClose);
}

void FblDoor::InitComponent() {
	for (DoorData& door : m_doorDatas) {
		door.m_tweener = std::make_shared<CTweenChainer>();
		door.m_tweener->Add(door.m_doorObject, true);
	}
}

void FblDoor::AfterInitComponent() {
	for (DoorData& door : m_doorDatas) ShowAtOnce(door);
}

void FblDoor::Saved(Fields& f) {
	std::vector<bool> isOpen;
	for (DoorData& door : m_doorDatas) isOpen.push_back(door.m_isOpen);
	f("m_isOpen", isOpen);
	for (size_t i = 0; i < std::min(m_doorDatas.size(), isOpen.size()); i++) m_doorDatas[i].m_isOpen = isOpen[i];
}

void FblDoor::OnLoaded() {
	for (DoorData& door : m_doorDatas) {
		ShowAtOnce(door);
		BroadcastDoorEv(door, "start");
		BroadcastDoorEv(door, "done");
	}
}

void FblDoor::UpdateComponent(float dt) {
	for (DoorData& door : m_doorDatas) door.m_tweener->Update(dt);
}

// A tap beside all free doors lets the last of them answer in the state that it has.
void FblDoor::OnTap(Collider2D& pressed) {
	if (m_isControlledViaOtherScript || m_isBusy || !IsActive()) return;
	DoorData* answering = nullptr;
	for (DoorData& door : m_doorDatas) {
		if (door.IsLock && Sfx()) Sfx()->PlaySound(SfxData("door_locked", true, 0, ""));
		if (door.m_isAnimating || door.IsLock || door.IsKeyAnimating) continue;
		answering = &door;
		if (!IsOfAny(pressed, door.m_isOpen ? door.m_doorCloseTapAreas : door.m_doorOpenTapAreas)) continue;
		door.m_isOpen = !door.m_isOpen;
		break;
	}
	if (answering) SetDoorState(*answering);
}

static bool IsBehind(const DoorData& door, const FblUnmoveColliderPart& there) {
	return std::ranges::any_of(door.m_coveredArea, [&](FblUnmoveCollider* covered) {
		return covered && std::ranges::any_of(covered->m_unmoveCollideableData, [&](auto& data) {
			return data.m_unmoveColliderPart && there.Object().IsBelow(data.m_unmoveColliderPart->Object());
		});
	});
}

// One leaf may be open, and so the place free, while another one is shut.
bool FblDoor::WouldHide(const FblObject& thing, float x, const FblUnmoveColliderPart& there) const {
	return std::ranges::any_of(
		m_doorDatas, [&](const DoorData& door) { return door.WouldHide(thing, x) && IsBehind(door, there); });
}

void FblDoor::SetOpen(int index, bool isOpen) {
	if (index < 0 || index >= int(m_doorDatas.size())) return;
	m_doorDatas[index].m_isOpen = isOpen;
	SetDoorState(m_doorDatas[index]);
}

void FblDoor::SetDoorState(DoorData& door) {
	PlaySound(door.m_isOpen ? m_openSfx : m_closeSfx, true);
	SetReach(door);
	Animate(door);
}

// What can be touched, and what can be put where. Areas that both open and close are always there.
void FblDoor::SetReach(DoorData& door) {
	for (FblTapArea* area : door.m_isOpen ? door.m_doorOpenTapAreas : door.m_doorCloseTapAreas)
		if (area) area->SetIsActive(false);
	for (FblTapArea* area : door.m_isOpen ? door.m_doorCloseTapAreas : door.m_doorOpenTapAreas)
		if (area) area->SetIsActive(true);
	for (FblUnmoveCollider* covered : door.m_coveredArea)
		if (covered) BlockBehind(*covered, *this, !IsAnyOpenBefore(*covered));
}

bool FblDoor::IsAnyOpenBefore(const FblUnmoveCollider& covered) const {
	return std::ranges::any_of(m_doorDatas, [&](const DoorData& door) {
		auto& behind = door.m_coveredArea;
		return door.m_isOpen && std::ranges::find(behind, &covered, &Ref<FblUnmoveCollider>::Get) != behind.end();
	});
}

// Once they are shut: what is too tall for the cupboard would look out above them.
void FblDoor::ShowBehind(const DoorData& door) {
	if (!m_hideCoverAreaWhenClose) return;
	bool isSeen = std::ranges::any_of(m_doorDatas, [](auto& leaf) { return leaf.m_isOpen || leaf.m_isAnimating; });
	for (FblUnmoveCollider* covered : door.m_coveredArea) {
		if (!covered) continue;
		for (auto& place : covered->m_unmoveCollideableData)
			if (place.m_unmoveColliderPart) place.m_unmoveColliderPart->Object().SetActive(isSeen);
	}
}

void FblDoor::ShowAtOnce(DoorData& door) {
	SetReach(door);
	door.m_isAnimating = false;
	door.m_tweener->Stop();
	door.m_tweener->PlayExistingTween({door.m_isOpen ? "tw_open" : "tw_close"});
	door.m_tweener->FastForward();
	ShowBehind(door);
}

void FblDoor::Animate(DoorData& door) {
	std::string tween = door.m_isOpen ? "tw_open" : "tw_close";
	if (!door.m_tweener->IsTweenPlaying(tween)) {
		door.m_tweener->Stop(); // it may still go the other way
		door.m_isAnimating = true;
		door.m_tweener->PlayOrGoOn(tween, [this, &door] {
			door.m_isAnimating = false;
			ShowBehind(door);
			BroadcastDoorEv(door, "done");
		});
	}
	ShowBehind(door);
	BroadcastDoorEv(door, "start");
}

void FblDoor::BroadcastDoorEv(const DoorData& door, const std::string& condition) {
	for (SceneObject* leaf : door.m_doorObject)
		if (leaf) BroadcastEvent(BaseSenderEv("ev_" + leaf->name + (door.m_isOpen ? "_open_" : "_close_") + condition));
}

// A puff of wings when the first door is opened by a tap.
class FblDoorSpawner : public FblComponentActive, public IUserInputTap {
	Ref<ParticleSystem> m_particle;
	Ref<FblDoor> m_door;

public:
	void Authored(Fields& f) override { f("m_particle", m_particle); }
	void AfterInitComponent() override { m_door = Owner()->GetFblComponent<FblDoor>(); }
	void OnTap(Collider2D&) override { Start(DoorStateChange()); }

private:
	bool IsOpen() const { return m_door && !m_door->m_doorDatas.empty() && m_door->m_doorDatas[0].m_isOpen; }

	// Whether the door hears of the tap before this or after it.
	Routine DoorStateChange() {
		bool wasOpen = IsOpen();
		co_await NextStep();
		if (wasOpen || !IsOpen()) co_return;
		if (m_particle) m_particle->Play();
		for (int i = 0; i < 4; i++) PlaySounds({{i % 2 ? "wing2" : "wing1", false, 0.05f * float(i), ""}}, true);
	}
};

COMPONENT(FblDoor)
COMPONENT(FblDoorSpawner)

} // namespace Kestrane::Fablion
