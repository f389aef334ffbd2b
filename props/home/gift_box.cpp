#include "props/home/gift_box.h"
#include "engine/classes.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/hand/user_input_controller.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

void FblGiftBox::Authored(Fields& f) { f("m_giftContainer", m_giftContainer), f("m_giftID", m_giftID); }

void FblGiftBox::OnTap(Collider2D&) {
	FblObject& box = *Owner();
	if (!IsActive() || box.IsInAction || !GameController()) return;
	FblObject* gift = m_giftContainer ? m_giftContainer->GetBelow<FblObject>() : nullptr;
	FblSurfacePart* there = GameController()->GetGravityController().GetSurfacePart(box);
	bool hopsOff = there && there->NeedsAll(); // a gift table would wrap it again
	if (gift) {
		hopsOff ? LetGo(*gift, GameController()->GroundSurface()) : gift->Parenting().SelfRelease();
		box.PuffInto.push_back(gift->Object().name);
	}
	PuffAt(box);
	GameController()->GetDestructionController().ToTrashParentOnly(box);
	if (gift && !hopsOff) LetGo(*gift, there); // now there is room, also in a basket
}

void FblGiftBox::InsertGift(FblObject& gift) {
	if (!m_giftContainer || !GameController()) return;
	auto& input = GameController()->GetUserInputController();
	if (input.GetCurrentActive() == &gift) input.SetSelected(nullptr, nullptr); // its next move would pull it out
	gift.Parenting().SelfRelease();
	GameController()->GetLayerController().ChangeParent(gift, *m_giftContainer, 0);
	gift.RootTransform().SetLocalPos({});
}

std::string FblWrapableGift::ObjectPath() const {
	auto* path = Owner()->Object().Get<PrefabPath>();
	return path ? path->m_path : "";
}

COMPONENT(FblGiftBox)
COMPONENT(FblWrapableGift)
COMPONENT(FblWrapperGift)

} // namespace Kestrane::Fablion
