#include "roleplay/ground/water_area.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "framework/renderer_ext.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/ground/surroundings.h"
#include "roleplay/model/constants.h"
#include "roleplay/scene/runtime_object_creator.h"
#include "tween/tweens.h"

namespace Kestrane::Fablion {

FblWaterAreaController::FblWaterAreaController(FblGameController& gameController)
	: m_gameController(&gameController), m_wavePrefab(LoadTemplate("Prefabs/NonFblObjects/WaterSurfaceEffect/Wave")),
	  m_waterSurfaceMaterial(LoadMaterial("Materials/WaterSurface")),
	  m_deepWaterMaterial(LoadMaterial("Materials/DeepWater")), m_defaultSpriteMaterial(std::make_shared<Material>()) {
	auto* picture = m_wavePrefab && m_wavePrefab->ChildCount() ? m_wavePrefab->Child(0).Get<SpriteRenderer>() : nullptr;
	if (picture && picture->sprite) m_waveDefaultSize = picture->sprite->size;
}

void FblWaterAreaController::UpdateController(float dt) {
	for (auto& [object, wave] : m_waveOwner) wave.m_waveTweeener->Update(dt);
}

void FblWaterAreaController::AddToSurface(FblObject& obj, FblSurfacePart& surfacePart) {
	if (!m_objSurfaceMapping.Has(&obj)) m_objSurfaceMapping[&obj] = &surfacePart;
}

// Where the deepest water of a pond or table ends.
static float GroundBelow(FblSurfacePart& surface) {
	float ground = 1e30f;
	for (FblUnmoveCollider* collider : surface.OwnerObject()->ComponentSystem().UnmoveCollider())
		for (auto& data : collider->m_unmoveCollideableData) {
			FblUnmoveColliderPart* water = data.m_isWaterSurface ? data.m_unmoveColliderPart.Get() : nullptr;
			if (water && water->GetCollider2D())
				ground = std::min(ground, Collider2DExtensions::WorldBottomBorder(*water->GetCollider2D()));
		}
	return ground;
}

// What is flat floats on the water rather than in it, or its own wave would hide it. Nobody's face is under water.
static float LiftOf(const FblObject& obj) {
	constexpr float seen = 0.5f, belowMouth = 0.3f;
	PartData* parts = obj.Parts().Data();
	if (!parts) return 0;
	float lift = seen - (parts->m_size.y / 2 - parts->m_partMidToObjectGap.y);
	for (Vector2 point : FaceOf(obj)) lift = std::max(lift, belowMouth - point.y);
	return std::max(lift, 0.0f);
}

// With all that it carries: what doesn't hang on the picture itself, like a baby's hat, is lifted by its own.
static void Raise(FblObject& obj, float height) {
	SceneObject* picture = obj.Parts().Trans();
	if (!picture) return;
	picture->SetLocalPosition(Vector2{0, height});
	obj.Parenting().Loop([&](FblObject& held) {
		if (!held.Object().IsBelow(*picture)) Raise(held, height);
	});
}

// The bottom has reached the water: a wave in front of the object, and the water's colour on what is below it.
void FblWaterAreaController::OnFirstTouchSurface(FblObject& obj, Vector2 pos, bool isGameStart) {
	auto* part = m_objSurfaceMapping.Find(&obj);
	if (!part || !*part || !m_wavePrefab || !m_waterSurfaceMaterial || m_waveOwner.Has(&obj)) return;
	auto& creator = *m_gameController->m_runtimeObjectCreator;
	SceneObject& wave = creator.CloneObject(*m_wavePrefab, obj.RootTransform().GetParent(), "wave_" + obj.Object().name,
		obj.RootTransform().GetSiblingIndex() + 1, false);
	if (auto* splash = wave.Get<IWave>()) splash->InitWave(**part, isGameStart);
	wave.SetPosition({pos, 0});
	wave.SetLocalScale({obj.Parts().Size().x / m_waveDefaultSize.x + 0.02f, 1, 1});

	MaterialPtr material = creator.CloneMaterial(m_waterSurfaceMaterial);
	material->ground = GroundBelow(**part);
	SetWaterSurfaceMaterial(material, obj, **part, {pos, 0});
	auto tweener = std::make_shared<CTweenChainer>();
	tweener->Add(wave, true);
	tweener->PlayExistingTween({"tw_wave"}, {});
	float lift = LiftOf(obj);
	m_waveOwner[&obj] = {&wave, material, tweener, lift};
	Raise(obj, lift);
}

void FblWaterAreaController::SetWaterSurfaceMaterial(
	const MaterialPtr& material, FblObject& obj, FblSurfacePart& surfacePart, Vector3 wavePos) {
	Color color = ToColor(surfacePart.GetUnmoveCollideableData()->m_waterColor);
	color.a = m_waterCoverAlpha;
	auto tint = [&](FblObject& object) {
		AddToSurface(object, surfacePart);
		object.Parts().SetOnSurfaceWater(material, color, wavePos);
	};
	tint(obj);
	obj.Parenting().TraverseChilds(tint);
}

void FblWaterAreaController::OnFallDone(FblObject& obj) {
	if (!m_waveOwner.Has(&obj)) return;
	float depth = RandomInt(m_floatingMin, m_floatingMax) * 0.0001f;
	float leg = RandomInt(m_floatingSpeedMin, m_floatingSpeedMax) * 0.001f;
	StartBobbing(obj, Constants::TwWaterSurfaceFloating, depth, leg);
}

void StartBobbing(FblObject& obj, const std::string& id, float depth, float leg) {
	Vector2 pos = obj.RootTransform().LocalPos();
	FblTween& tweener = obj.Tweener();
	for (auto& earlier : tweener.GetExistingTweens(id)) tweener.Remove(earlier);
	MoveData down({pos.x, pos.y - depth}, leg, TweenType::To, Easing::InOutQuad),
		up(pos, leg, TweenType::To, Easing::InOutQuad);
	tweener.AddTween(CTweenMove(id, TargetType::Transform, obj.Object(), {down, up}, -1));
	tweener.PlayTween(id);
}

void FblWaterAreaController::RemoveFromWaterSurface(FblObject& obj) {
	if (!m_objSurfaceMapping.Has(&obj)) return;
	obj.Tweener().StopMoveTweens();
	m_objSurfaceMapping.Erase(&obj);
	if (auto* found = m_waveOwner.Find(&obj)) {
		WaveData wave = *found;
		m_waveOwner.Erase(&obj);
		wave.m_waveTweeener->Stop();
		if (wave.m_wave) m_gameController->m_runtimeObjectCreator->DestroyObject(*wave.m_wave, true);
	}
	Raise(obj, 0);
	obj.Parts().SetOutOffSurfaceWater(m_defaultSpriteMaterial);
	obj.Parenting().TraverseChilds(
		[&](FblObject& held) { held.Parts().SetOutOffSurfaceWater(m_defaultSpriteMaterial); });
}

void FblWaterAreaController::AddChildOnWaterSurface(FblObject& parent, FblObject& obj) {
	auto* wave = m_waveOwner.Find(&parent);
	FblObject* holder = parent.Parenting().Parent();
	if (!wave && holder) return AddChildOnWaterSurface(*holder, obj); // given to somebody in a boat
	auto* part = m_objSurfaceMapping.Find(&parent);
	if (!wave || !wave->m_wave || !part || !*part) return;
	SetWaterSurfaceMaterial(wave->m_material, obj, **part, wave->m_wave->Position());
	Raise(parent, wave->m_lift);
}

Vector2 FblWaterAreaController::WavePos(FblObject& obj) const {
	auto* wave = m_waveOwner.Find(&obj);
	return wave && wave->m_wave ? wave->m_wave->Position().XY() : Vector2();
}

void FblWaterAreaController::AddDeepWaterMaterial(FblObject& owner, Color32 color) {
	if (!m_deepWaterMaterial) return;
	Color tint = ToColor(color);
	tint.a = 0.35f; // what swims is seen clearly
	owner.Parts().SetDeepWater(m_gameController->m_runtimeObjectCreator->CloneMaterial(m_deepWaterMaterial), tint);
}

void FblWaterAreaController::RemoveDeepWaterMaterial(FblObject& owner) {
	owner.Parts().SetOutOffDeepWater(m_defaultSpriteMaterial);
}

// ---- What floats or swims when the location starts

template <class T> static UnmoveCollideableData* RestsIn(FblObject& object, FblUnmoveCollider& collider) {
	SceneObject* parent = object.RootTransform().GetParent();
	T* part = parent ? parent->Get<T>() : nullptr;
	return part && part->GetFblUnmoveCollider() == &collider ? part->GetUnmoveCollideableData() : nullptr;
}

void FblWaterAreaController::AfterRetainedComponent(IComponent& comp) {
	if (auto* surface = dynamic_cast<FblSurface*>(&comp))
		comp.Owner()->Parenting().TraverseChilds([&](FblObject& object) {
			UnmoveCollideableData* data = RestsIn<FblSurfacePart>(object, *surface);
			if (!data || !data->m_isWaterSurface) return;
			AddToSurface(object, dynamic_cast<FblSurfacePart&>(*data->m_unmoveColliderPart));
			OnFirstTouchSurface(object, object.RootTransform().Pos(), true);
			OnFallDone(object);
		});
	if (auto* place = dynamic_cast<FblPlaceCollider*>(&comp))
		comp.Owner()->Parenting().TraverseChilds([&](FblObject& object) {
			UnmoveCollideableData* data = RestsIn<FblPlaceColliderPart>(object, *place);
			if (data && data->m_isWaterSurface && object.GetFblComponent<ISwimmer>())
				AddDeepWaterMaterial(object, data->m_waterColor);
		});
}

// Whoever showed its saved state at once has ended all tweens of its object.
void FblWaterAreaController::OnStartGame() {
	for (auto& [object, wave] : m_waveOwner)
		if (object && !object->Tweener().IsTweenPlaying(Constants::TwWaterSurfaceFloating))
			object->Tweener().PlayTween(Constants::TwWaterSurfaceFloating);
}

} // namespace Kestrane::Fablion
