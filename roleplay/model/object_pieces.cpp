#include "roleplay/model/object_pieces.h"
#include "framework/renderer_ext.h"
#include "framework/transform_ext.h"
#include "roleplay/model/constants.h"
#include "roleplay/model/own_tree.h"
#include "roleplay/places/colliders.h"

namespace Kestrane::Fablion {

// Puts an object straight for as long as it is measured.
class Unturned {
public:
	explicit Unturned(SceneObject* object) : m_object(object), m_angle(object ? object->LocalAngle() : 0) {}
	~Unturned() {
		if (m_object) m_object->SetLocalAngle(m_angle);
	}

private:
	SceneObject* m_object;
	float m_angle;
};

// ---- FblObjectTransform

FblObjectTransform::FblObjectTransform(FblObject& owner) : m_trans(&owner.Object()), m_owner(&owner) {}
void FblObjectTransform::SetPos(Vector2 pos) { TransformExt::SetPos(*m_trans, pos); }
void FblObjectTransform::SetZ(float z) { TransformExt::SetZ(*m_trans, z); }
void FblObjectTransform::SetLocalPos(Vector2 pos) { TransformExt::SetLocalPos(*m_trans, pos); }
float FblObjectTransform::LocalRotation() const { return TransformExt::LocalRotation(*m_trans); }

// ---- FblObjectParenting

FblObjectParenting::FblObjectParenting(FblObject& owner) : m_owner(&owner) {}

// Asked thousands of times a step. Nothing derives from FblObject, so its own type tells it, quicker than Get does.
static FblObject* ObjectAt(const SceneObject& at) {
	for (auto& each : at.Components())
		if (Component& component = *each; &typeid(component) == &typeid(FblObject))
			return static_cast<FblObject*>(&component);
	return nullptr;
}

FblObject* FblObjectParenting::Parent() const {
	for (SceneObject* above = m_owner->Object().Parent(); above; above = above->Parent())
		if (FblObject* parent = ObjectAt(*above)) return parent->IsSetUp() ? parent : nullptr;
	return nullptr;
}

static void Gather(const SceneObject& at, std::vector<Ref<FblObject>>& held) {
	for (size_t i = 0; i < at.ChildCount(); i++) {
		SceneObject& child = at.Child(i);
		FblObject* object = ObjectAt(child);
		if (!object) Gather(child, held);
		else if (object->IsSetUp()) held.push_back(object);
	}
}
std::vector<Ref<FblObject>> FblObjectParenting::Childs() const {
	std::vector<Ref<FblObject>> held;
	Gather(m_owner->Object(), held);
	return held;
}

void FblObjectParenting::TraverseChilds(const std::function<void(FblObject&)>& action) const {
	Loop([&](FblObject& child) {
		action(child);
		child.Parenting().TraverseChilds(action);
	});
}

void FblObjectParenting::Loop(const std::function<void(FblObject&)>& action) const {
	for (FblObject* child : Childs())
		if (child) action(*child);
}

FblUnmoveColliderPart* FblObjectParenting::GetUnmoveColliderPart() const {
	SceneObject* parent = m_owner->Object().Parent();
	return parent ? parent->Get<FblUnmoveColliderPart>() : nullptr;
}

// ---- PartData

PartData::PartData(SceneObject& ownerTransform, const std::vector<SpriteRenderer*>& sprites)
	: PartData(ownerTransform, ownerTransform.FindChild("Parts"), sprites) {}

PartData::PartData(
	SceneObject& ownerTransform, SceneObject* partTransform, const std::vector<SpriteRenderer*>& sprites) {
	Unturned owner(&ownerTransform), parts(partTransform);
	Vector3 scale = ownerTransform.LocalScale();
	ownerTransform.SetLocalScale({1, 1, 1});
	ownerTransform.SetAngle(0);
	if (partTransform) partTransform->SetLocalAngle(0);
	Measure(ownerTransform, sprites);
	ownerTransform.SetLocalScale({scale.x, scale.y, 1});
}

void PartData::Measure(SceneObject& ownerTransform, const std::vector<SpriteRenderer*>& sprites) {
	using namespace SpriteRendererExtensions;
	float left = 9999, bottom = 9999, right = -9999, top = -9999;
	for (SpriteRenderer* sprite : sprites) {
		if (!sprite->sprite || FblUtils::IsSpecialTag(sprite->Object())) continue;
		if (float border = UnscaledWorldTopBorder(*sprite); border > top) top = border, m_spriteTop = sprite;
		if (float border = UnscaledWorldRightBorder(*sprite); border > right) right = border, m_spriteRight = sprite;
		if (float border = UnscaledWorldBottomBorder(*sprite); border < bottom)
			bottom = border, m_spriteBottom = sprite;
		if (float border = UnscaledWorldLeftBorder(*sprite); border < left) left = border, m_spriteLeft = sprite;
	}
	if (!m_spriteTop || !m_spriteRight || !m_spriteBottom || !m_spriteLeft) return;
	m_size = {right - left, top - bottom};
	m_halfSize = m_size * 0.5f;
	m_partMidToObjectGap = ownerTransform.Position().XY() - Vector2{left, bottom} - m_halfSize;
}

float PartData::WorldLeftBorder() const {
	return m_spriteLeft ? SpriteRendererExtensions::UnscaledWorldLeftBorder(*m_spriteLeft) : 0;
}
float PartData::WorldRightBorder() const {
	return m_spriteRight ? SpriteRendererExtensions::UnscaledWorldRightBorder(*m_spriteRight) : 0;
}
float PartData::WorldTopBorder() const {
	return m_spriteTop ? SpriteRendererExtensions::UnscaledWorldTopBorder(*m_spriteTop) : 0;
}
float PartData::WorldBottomBorder() const {
	return m_spriteBottom ? SpriteRendererExtensions::UnscaledWorldBottomBorder(*m_spriteBottom) : 0;
}

// ---- FblObjectParts

FblObjectParts::FblObjectParts(FblObject& owner) : m_trans(owner.Object().FindChild("Parts")), m_owner(&owner) {
	if (!m_trans) return;
	ReInit();
	SceneObject* area = m_trans->FindChild(Constants::UserTapAreaName);
	if (!area) area = m_trans->FindChild("TapAreaG");
	if (area) m_tapArea = area->Get<Collider2D>();
}

void FblObjectParts::ReInit() {
	if (!m_trans) return;
	std::vector<SpriteRenderer*> sprites;
	FblUtils::GetSpritesInTransform(*m_trans, sprites, "sample");
	if (sprites.empty()) return;
	m_data = std::make_unique<PartData>(m_owner->Object(), m_trans, sprites);
	// What opens at a tap has a second side, before all that lies in it.
	if (SceneObject* open = m_owner->Object().FindChild("Open")) FblUtils::GetSpritesInTransform(*open, sprites, "");
	m_sprites.assign(sprites.begin(), sprites.end());
}

void FblObjectParts::SetOnSurfaceWater(const MaterialPtr& material, Color color, Vector3 wavePosition) {
	if (!material) return;
	material->color = color;
	material->point = wavePosition;
	for (SpriteRenderer* sprite : m_sprites) {
		if (!sprite) return;
		sprite->material = material;
	}
}

// The floating object and all that it carries share one material, which goes when the last of them lets go of it.
void FblObjectParts::SetOutOffSurfaceWater(const MaterialPtr& defaultMaterial) {
	for (SpriteRenderer* sprite : m_sprites) {
		if (!sprite || sprite->material == defaultMaterial) return;
		sprite->material = defaultMaterial;
	}
}

void FblObjectParts::SetDeepWater(const MaterialPtr& material, Color color) { SetOnSurfaceWater(material, color, {}); }
void FblObjectParts::SetOutOffDeepWater(const MaterialPtr& defaultMaterial) { SetOutOffSurfaceWater(defaultMaterial); }

// ---- FblObjectBottom

FblObjectBottom::FblObjectBottom(BoxCollider2D& box, FblObject& owner) : m_box2D(&box), m_owner(&owner) { ReInit(); }

void FblObjectBottom::ReInit() {
	SceneObject* parts = m_owner->Parts().Trans();
	Unturned owner(&m_owner->Object()), unturnedParts(parts);
	m_owner->Object().SetAngle(0);
	if (parts) parts->SetLocalAngle(0);
	Vector2 middle = Collider2DExtensions::LocalPos(*m_box2D);
	float scale = TransformExt::ScaleAmount(m_owner->Object().Scale().y);
	float halfHeight = Collider2DExtensions::HalfSize(*m_box2D).y / scale;
	m_normalizedBottomPos = {middle.x, middle.y - halfHeight};
}

// ---- FblObjectMotion

FblObjectMotion::FblObjectMotion(FblObject& owner) : m_owner(&owner) {
	std::vector<FblMotion*> motions;
	FblUtils::GetComponentsInTransform(owner, owner.Object(), motions);
	for (FblMotion* motion : motions) {
		m_motions.push_back(motion);
		motion->Init();
	}
	SetEnableMotionAll(false);
}

void FblObjectMotion::OnStartDrag(Vector2 position) {
	m_lastPosition = position;
	m_isStoping = false;
	if (!m_isInMotion) OverrideMotion(false);
	SetEnableMotionAll(true);
}

void FblObjectMotion::OnDrag(Vector2 position) {
	MoveMotion(position - m_lastPosition);
	m_lastPosition = position;
}

void FblObjectMotion::OnEndDrag() {
	m_isStoping = true;
	m_lastPosition = {};
}

void FblObjectMotion::OnGravityStartFall() { SetEnableMotionAll(true); }
void FblObjectMotion::OnGravityFalling(Vector2 delta) { MoveMotion(delta); }

void FblObjectMotion::UpdateMotion(float dt) {
	if (!m_isInMotion) return;
	for (FblMotion* motion : m_motions)
		if (motion) motion->UpdateMotion(dt);
	if (!m_isStoping || IsMotionPlaying()) return;
	m_isStoping = false;
	SetEnableMotionAll(false);
}

FblMotion* FblObjectMotion::MotionOf(SceneObject& part) const {
	for (FblMotion* motion : m_motions)
		if (motion && &motion->Object() == &part) return motion;
	return nullptr;
}

bool FblObjectMotion::IsLocked(const FblMotion* motion) const {
	return motion && std::ranges::find(m_lockedMotions, motion, &Ref<FblMotion>::Get) != m_lockedMotions.end();
}

void FblObjectMotion::OverrideMotion(bool) {
	for (FblMotion* motion : m_motions)
		if (motion) motion->SetOverride();
}
void FblObjectMotion::OverrideMotionPart(SceneObject& part) {
	if (FblMotion* motion = MotionOf(part)) motion->SetOverride();
}
void FblObjectMotion::MoveMotion(Vector2 delta) {
	for (FblMotion* motion : m_motions)
		if (motion) motion->Moved(delta);
}

void FblObjectMotion::SetEnableMotionAll(bool flag) {
	for (FblMotion* motion : m_motions)
		if (motion && !IsLocked(motion)) motion->SetEnable(flag, false);
	m_isInMotion = flag;
}

void FblObjectMotion::SetEnableMotionPart(SceneObject& part, bool flag) {
	FblMotion* motion = MotionOf(part);
	if (motion && !IsLocked(motion)) motion->SetEnable(flag, true);
}

void FblObjectMotion::SetAllLocked(bool flag) {
	for (FblMotion* motion : m_motions)
		if (motion) SetPartLocked(motion->Object(), flag);
}

void FblObjectMotion::SetPartLocked(SceneObject& part, bool flag) {
	FblMotion* motion = MotionOf(part);
	if (!motion || IsLocked(motion) == flag) return;
	if (flag) m_lockedMotions.push_back(motion);
	else std::erase_if(m_lockedMotions, [&](auto& locked) { return locked == motion; });
}

bool FblObjectMotion::IsPartLocked(SceneObject& part) const { return IsLocked(MotionOf(part)); }

void FblObjectMotion::Reset(bool includeLocked) {
	for (FblMotion* motion : m_motions)
		if (motion && (includeLocked || !IsLocked(motion))) motion->Reset();
}

bool FblObjectMotion::IsMotionPlaying() const {
	return std::ranges::any_of(
		m_motions, [](FblMotion* motion) { return motion && motion->IsEnable() && !motion->InOriginalPosition(); });
}

} // namespace Kestrane::Fablion
