#include "engine/classes.h"
#include "framework/number_ext.h"
#include "props/rides/path_track.h"
#include "roleplay/characters/character.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/places/stickable.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderPathMover = "PathMoverPlaceColliderPart";

struct FblRollerMoverData {
	int m_direction = 1;
	int m_sticking = 0;
	std::vector<double> m_stickPos{0, 0};
	void List(Fields& f) { f("m_direction", m_direction), f("m_sticking", m_sticking), f("m_stickPos", m_stickPos); }
};
struct FblRollerSaveModel {
	std::string m_moverData; // the record above, as a text; empty: it isn't on a track
	std::string m_characterRiding;
	void List(Fields& f) { f("m_moverData", m_moverData), f("m_characterRiding", m_characterRiding); }
};

// A skateboard or a little car. Dropped onto a track it slides into an unseen cart and rides along, with whoever is on
// it. The cart is made for the ride, from the roller's child "Mover".
class FblRoller : public FblComponentActive,
				  public IUpdateableComponent,
				  public IStartDragListener,
				  public IMoveColliderTrigger,
				  public IPlaceColliderTrigger {
	static constexpr float m_stickTime = 0.5f;
	Ref<FblPathMover> m_moverSample, m_moverActive;
	Ref<FblPathTrack> m_activeTrack;
	bool m_sticking = false; // on its way into the cart
	Vector2 m_stickPos;      // its place there
	Ref<FblCharacter> m_characterRiding;

public:
	void Authored(Fields& f) override { f("m_moverSample", m_moverSample); }
	void InitComponent() override {
		if (SceneObject* mover = Owner()->Object().FindChild("Mover")) m_moverSample = mover->Get<FblPathMover>();
	}
	void UpdateComponent(float) override {
		if (m_characterRiding) CharScalingCheck(*m_characterRiding->Owner());
	}

	// ---- Onto a track, and off it

	void OnPlaceSubmit(const ColliderTriggerData& data) override {
		auto* place = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		auto* track = data.placeOwner.GetFblComponent<FblPathTrack>();
		if (!place || !track || !data.place.starts_with(ColliderPathMover)) return;
		if (place->Object().ChildCount() && m_moverSample) OnColPathMover(*data.collidedPart1, *place, *track);
	}

	void OnStartDrag() override {
		if (!m_moverActive) return;
		if (m_activeTrack) m_activeTrack->RemoveObject(m_moverActive->Object());
		GameController()->m_runtimeObjectCreator->DestroyObject(m_moverActive->Object(), true);
		m_moverActive = nullptr;
		m_activeTrack = nullptr;
	}

	// ---- Whoever is on it

	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* character = data.mover.GetFblComponent<FblCharacter>();
		if (!character) return;
		m_characterRiding = character;
		if (m_activeTrack) character->ToggleCharacterDisabler(false, *m_activeTrack); // like those who got on before
		CharScalingCheck(data.mover);
	}
	void OnRemoveItem(const ColliderTriggerData& data) override {
		if (m_characterRiding && m_characterRiding->Owner() == &data.mover) m_characterRiding = nullptr;
	}

	// ---- Tomorrow it rides on

	std::string ComponentSave(IDataSerializer& serializer, GameDataModel::ObjectData&, bool) override {
		FblRollerSaveModel model;
		if (m_characterRiding) model.m_characterRiding = m_characterRiding->Object().name;
		if (m_moverActive) {
			FblRollerMoverData ride;
			ride.m_direction = m_moverActive->MovingDirection();
			ride.m_sticking = m_sticking;
			if (m_sticking)
				ride.m_stickPos = {FloatExt::ToDouble(m_stickPos.x, 3), FloatExt::ToDouble(m_stickPos.y, 3)};
			model.m_moverData = serializer.ToJson(ride);
		}
		return serializer.ToJson(model);
	}

	void ComponentJsonRead(const std::string& json, IDataSerializer& serializer) override {
		auto model = serializer.LoadJsonText<FblRollerSaveModel>(json);
		if (!model) return;
		auto* rider = Object().GetBelow<FblCharacter>(Search::ActiveOnly);
		if (rider && rider->Object().name == model->m_characterRiding) m_characterRiding = rider;

		auto* track = Object().GetAbove<FblPathTrack>();
		SceneObject* cart = Object().Parent();
		if (!track || !cart || cart->name != CartName()) return;
		m_moverActive = cart->Get<FblPathMover>();
		if (!m_moverActive && m_moverSample) ReplaceCart(*cart);
		auto ride = m_moverActive ? serializer.LoadJsonText<FblRollerMoverData>(model->m_moverData) : std::nullopt;
		if (!ride) return;
		if (ride->m_sticking && ride->m_stickPos.size() == 2) {
			auto& root = Owner()->RootTransform();
			root.SetLocalRotation(0);
			root.SetLocalScale({1, 1});
			root.SetLocalPos({float(ride->m_stickPos[0]), float(ride->m_stickPos[1])});
		}
		m_moverActive->m_enable = true;
		track->AddObject(m_moverActive->Object());
		m_moverActive->SetDirection(ride->m_direction < 0 ? -1 : 1);
		BlockHeldPlaces(*Owner(), *track, true);
		m_activeTrack = track;
	}

private:
	void OnColPathMover(FblMoveColliderPart& childArea, FblPlaceColliderPart& parentArea, FblPathTrack& track) {
		BlockHeldPlaces(*Owner(), track, true);
		auto* stickable = Owner()->GetFblComponent<FblStickable>();
		if (stickable) stickable->DoStick(parentArea, childArea, BaseSenderEv("ev_sticked_roller_pathmover"));
		Owner()->IsInAction = true;

		SceneObject& holder = parentArea.Object().Child(0);
		SceneObject& cart = MakeCart(&holder);
		cart.SetPosition(Object().Position());
		track.AddObject(cart);
		m_activeTrack = &track;
		GameController()->GetLayerController().ChangeParent(*Owner(), cart, int(holder.ChildCount()));
		Start(SlideIntoCart());
	}

	std::string CartName() const { return "Mover_" + Owner()->Object().name; }

	SceneObject& MakeCart(SceneObject* holder) {
		SceneObject& cart =
			GameController()->m_runtimeObjectCreator->CloneObject(m_moverSample->Object(), holder, CartName(), 0, true);
		cart.tag.clear(); // unlike other effects it's saved: who rides in it goes on tomorrow
		cart.SetActive(true);
		m_moverActive = cart.Get<FblPathMover>();
		return cart;
	}

	// The location remembers that there was a cart, and where, but not what it was.
	void ReplaceCart(SceneObject& old) {
		SceneObject& cart = MakeCart(old.Parent());
		cart.SetLocalPosition(old.LocalPosition());
		cart.SetLocalAngle(old.LocalAngle());
		cart.SetLocalScale(old.LocalScale());
		Object().SetParent(&cart, Keep::Local);
		GameController()->GetLayerController().ChangeParent(*Owner(), cart, 0);
		GameController()->m_runtimeObjectCreator->DestroyObject(old, true);
	}

	// In an arc, and upright in the end.
	Routine SlideIntoCart() {
		auto& root = Owner()->RootTransform();
		float seat = Owner()->Bottom() ? -Owner()->Bottom()->NormalizedBottomPos().y : 0;
		m_stickPos = {0, seat};
		m_sticking = true;
		Start(Glide(root.LocalRotation(), 0, m_stickTime, [&root](float tilt) { root.SetLocalRotation(tilt); }));
		Start(Glide(root.LocalScale(), {1, 1}, m_stickTime, [&root](Vector2 scale) { root.SetLocalScale(scale); }));
		float rise = std::fabs(seat - root.LocalPos().y) / 2;
		co_await Throw(root.LocalPos(), m_stickPos, rise, m_stickTime, [&root](Vector2 at) { root.SetLocalPos(at); });
		if (m_moverActive) m_moverActive->m_enable = true;
		Owner()->IsInAction = false;
		m_sticking = false;
		PlaySounds({{"skate_to_skatepark", true, 0, ""}});
	}
};

COMPONENT(FblRoller)

} // namespace Kestrane::Fablion
