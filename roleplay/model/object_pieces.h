#pragma once

// What every scene object is made of besides its components.

#include "engine/collide.h"
#include "engine/draw.h"
#include "engine/ordered.h"
#include "roleplay/model/motion.h"
#include <limits>

namespace Kestrane::Fablion {

class FblObject;
class FblUnmoveColliderPart;

// The place of the object's root. Angles are degrees.
class FblObjectTransform {
public:
	explicit FblObjectTransform(FblObject& owner);

	SceneObject* Trans() const { return m_trans; }
	SceneObject* GO() const { return m_trans; }
	Vector2 DefaultScale() const { return {1, 1}; } // drags grow an object relative to it
	FblObject* Owner() const { return m_owner; }

	SceneObject* GetParent() const { return m_trans->Parent(); }
	void SetParent(SceneObject* parent) { m_trans->SetParent(parent); }
	void SetAsLastSibling() { m_trans->SetSiblingIndex(std::numeric_limits<int>::max()); }
	void SetAsFirstSibling() { m_trans->SetSiblingIndex(0); }
	void SetSiblingIndex(int index) { m_trans->SetSiblingIndex(index); }
	int GetSiblingIndex() const { return m_trans->SiblingIndex(); }

	Vector2 Pos() const { return m_trans->Position().XY(); }
	void SetPos(Vector2 pos);
	float X() const { return Pos().x; }
	float Y() const { return Pos().y; }
	float Z() const { return m_trans->Position().z; }
	void SetX(float x) { SetPos({x, Y()}); }
	void SetY(float y) { SetPos({X(), y}); }
	void SetZ(float z);
	Vector2 LocalPos() const { return m_trans->LocalPosition().XY(); }
	void SetLocalPos(Vector2 pos);
	void SetLocalX(float x) { SetLocalPos({x, LocalPos().y}); }
	void SetLocalY(float y) { SetLocalPos({LocalPos().x, y}); }
	float LocalRotation() const; // in (-180, 180]
	void SetLocalRotation(float angle) { m_trans->SetLocalAngle(angle); }
	void SetRotation(float angle) { m_trans->SetAngle(angle); }
	Vector2 LocalScale() const { return {m_trans->LocalScale().x, m_trans->LocalScale().y}; }
	void SetLocalScale(Vector2 scale) { m_trans->SetLocalScale({scale.x, scale.y, 1}); }
	Vector2 Scale() const { return m_trans->Scale().XY(); }

private:
	Ref<SceneObject> m_trans;
	Ref<FblObject> m_owner;
};

// In or on what the object rests, and what rests in or on it: the scene's tree knows.
class FblObjectParenting {
public:
	explicit FblObjectParenting(FblObject& owner);

	FblObject* Parent() const;
	std::vector<Ref<FblObject>> Childs() const; // those farthest away first
	bool IsParentDragged() const { return m_isParentDragged; }
	void SetIsParentDragged(bool flag) { m_isParentDragged = flag; }

	void TraverseChilds(const std::function<void(FblObject&)>& action) const; // all that it holds, depth first
	void Loop(const std::function<void(FblObject&)>& action) const;           // the direct children
	FblUnmoveColliderPart* GetUnmoveColliderPart() const; // the place it is stuck in, or the surface it lies on
	void SelfRelease(); // frees the object from where it rests, into the drag layer: see ground/gravityable.cpp

private:
	bool m_isParentDragged = false;
	Ref<FblObject> m_owner;
};

// The box around an object's sprites, measured once at scale 1 and unturned.
class PartData {
public:
	PartData(SceneObject& ownerTransform, const std::vector<SpriteRenderer*>& sprites);
	PartData(SceneObject& ownerTransform, SceneObject* partTransform, const std::vector<SpriteRenderer*>& sprites);

	Ref<SpriteRenderer> m_spriteLeft, m_spriteRight, m_spriteTop, m_spriteBottom;
	Vector2 m_size, m_halfSize;
	Vector2 m_partMidToObjectGap; // from the box's middle to the object's root

	// Where the sprites are now.
	float WorldLeftBorder() const;
	float WorldRightBorder() const;
	float WorldTopBorder() const;
	float WorldBottomBorder() const;
	Vector2 WorldMidPos() const { return {WorldLeftBorder() + m_halfSize.x, WorldBottomBorder() + m_halfSize.y}; }

private:
	void Measure(SceneObject& ownerTransform, const std::vector<SpriteRenderer*>& sprites);
};

// The child "Parts": the object's sprites and its main tap area.
class FblObjectParts {
public:
	explicit FblObjectParts(FblObject& owner);

	PartData* Data() const { return m_data.get(); } // none without "Parts" or without sprites
	SceneObject* Trans() const { return m_trans; }
	Collider2D* TapArea() const { return m_tapArea; }
	void ReInit(); // measures again, after the sprites changed

	// Water paints the sprites; leaving it gives them their own look back.
	void SetOnSurfaceWater(const MaterialPtr& material, Color color, Vector3 wavePosition);
	void SetOutOffSurfaceWater(const MaterialPtr& defaultMaterial);
	void SetDeepWater(const MaterialPtr& material, Color color);
	void SetOutOffDeepWater(const MaterialPtr& defaultMaterial);

	Vector2 Size() const { return m_data ? m_data->m_size : Vector2(); }
	const std::vector<Ref<SpriteRenderer>>& Sprites() const { return m_sprites; }

private:
	std::unique_ptr<PartData> m_data;
	Ref<SceneObject> m_trans;
	std::vector<Ref<SpriteRenderer>> m_sprites;
	Ref<Collider2D> m_tapArea;
	Ref<FblObject> m_owner;
};

// The thin box that stands on surfaces.
class FblObjectBottom {
public:
	FblObjectBottom(BoxCollider2D& box, FblObject& owner);
	void ReInit(); // after the box changed

	BoxCollider2D* Box2D() const { return m_box2D; }
	Vector2 NormalizedBottomPos() const { return m_normalizedBottomPos; } // its lower edge's middle, seen from the root

private:
	Ref<BoxCollider2D> m_box2D;
	Vector2 m_normalizedBottomPos;
	Ref<FblObject> m_owner;
};

// The swinging parts of the object, moved by drags and falls.
class FblObjectMotion {
public:
	explicit FblObjectMotion(FblObject& owner);

	void OnStartDrag(Vector2 position);
	void OnDrag(Vector2 position);
	void OnEndDrag(); // they swing out, then rest
	void OnGravityStartFall();
	void OnGravityFalling(Vector2 delta);
	void UpdateMotion(float dt);

	void OverrideMotion(bool isForce);
	void OverrideMotionPart(SceneObject& part);
	void MoveMotion(Vector2 delta);
	void SetEnableMotionAll(bool flag);
	void SetEnableMotionPart(SceneObject& part, bool flag);
	void SetAllLocked(bool flag);
	void SetPartLocked(SceneObject& part, bool flag);
	bool IsPartLocked(SceneObject& part) const;
	void ClearPartsLocked() { m_lockedMotions.clear(); }
	void Reset(bool includeLocked);
	bool IsMotionPlaying() const;
	bool IsinMotion() const { return m_isInMotion; }
	FblObject* Owner() const { return m_owner; }

private:
	bool IsLocked(const FblMotion* motion) const;
	FblMotion* MotionOf(SceneObject& part) const;

	std::vector<Ref<FblMotion>> m_motions, m_lockedMotions;
	Ref<FblObject> m_owner;
	bool m_isInMotion = false;
	bool m_isStoping = false; // a drag ended: stop once all have come to rest
	Vector2 m_lastPosition;
};

} // namespace Kestrane::Fablion
