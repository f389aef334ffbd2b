#pragma once

#include "roleplay/ground/surface.h"
#include "roleplay/model/constants.h"
#include "tween/tweens.h"

namespace Kestrane::Fablion {

class GravityFallMovement;
class GravityableScaleLogic;
class GravityableRotateLogic;

struct GravityBottomData {
	std::vector<std::string> m_ignoreSurfaceType; // words in the names of objects that it never lands on
	Ref<BoxCollider2D> m_box2D;

	SceneObject* Box2DTrans() const { return m_box2D ? &m_box2D->Object() : nullptr; }
	BoxCollider2D* Box2D() const { return m_box2D; }
	void InitGravityBottomData(BoxCollider2D* box);
	void List(Fields& f) { f("m_ignoreSurfaceType", m_ignoreSurfaceType); }
};

class IGravityable : public virtual IComponent {
public:
	virtual void SetFall(Vector2 targetPos, Vector2 outOfBGOffset, const std::string& surfaceType) = 0;
	virtual void OnMove(float dt) = 0;
	virtual GravityBottomData& BottomPart() = 0;
	virtual void SetBottomPart(const GravityBottomData& bottomPart) = 0;
	virtual SceneObject& Trans() = 0;
	virtual std::vector<CastHit> GetLandedAreaCandidates(int castLayer, int ignoreCastLayer, Vector2 outOfBgOffset) = 0;
};
class IGravityTrigger : public virtual IComponent {
public:
	virtual void OnInitFall() = 0;
};
class ILandedListener : public virtual IComponent {
public:
	virtual void OnLanded(FblSurfacePart& surfacePart) = 0;
};

// Lets an object fall. Needs a bottom box.
class FblGravityable : public FblComponentActive, public IGravityable, public IUpdateableComponent {
public:
	FblGravityable();
	~FblGravityable() override;
	void Authored(Fields& f) override;
	void InitComponent() override;
	void Settle() override;

	void SetFall(Vector2 targetPos, Vector2 outOfBGOffset, const std::string& surfaceType) override;
	void OnMove(float dt) override;
	void UpdateComponent(float dt) override;
	GravityBottomData& BottomPart() override { return m_bottomPart; }
	void SetBottomPart(const GravityBottomData& bottomPart) override { m_bottomPart = bottomPart; }
	SceneObject& Trans() override { return Object(); }
	std::vector<CastHit> GetLandedAreaCandidates(int castLayer, int ignoreCastLayer, Vector2 outOfBgOffset) override;

	void CheckFallDone(bool isWaterSurface);
	void OnFirstTouchSurface(Vector2 targetPos, const std::string& surfaceType, bool isWaterSurface);
	void PlayLandedSfx(const std::string& type);
	void PlayLowLandedSfx(const std::string& type);
	void PlayWaterLandedSfx();
	void ForceStop();
	void OnObjectStartDrag() { ForceStop(); }
	void Jump(FblSurfacePart* onto = nullptr); // hops off where it is; the drop decision places it anew
	void JumpRelease(bool isWaterSurface, Vector2 targetLandedPos, std::function<void()> onCompleted);
	void HopFrom(Vector2 start); // the hop that just began elsewhere
	bool IsMoving() const;
	Vector2 FinalPos() const;
	Vector2 WayToRest() const; // that it still has to hop and fall
	Vector2 FinalScale() const;
	float FinalRot() const;
	bool IsFoodStacker() const { return m_isFoodStacker; }

	static const float BoardFront; // so thick are boards drawn: who aims at one aims at its front, too
	bool IsJumpReleasing = false;  // it hops, and falls then
	std::unique_ptr<GravityableScaleLogic> m_scaleLogic;
	std::unique_ptr<GravityableRotateLogic> m_rotateLogic;
	std::unique_ptr<GravityFallMovement> m_movement;

protected:
	GravityBottomData m_bottomPart;
	bool m_isFoodStacker = false;
	std::string m_landedSfx = Constants::DefaultLandedSound, m_landedLowerSfx = Constants::DefaultLandedLowSound,
				m_waterLandedSfx = Constants::DefaultLandedWaterSound;

private:
	bool IsOnItsWay() const { return IsMoving() || IsJumpReleasing; }

	TweenRef m_twJump;
	std::function<void()> m_whenHopped;
};

// Takes an object from where it rests and lets the drop decision place it anew: on that surface, if it can.
void LetGo(FblObject& object, FblSurfacePart* onto = nullptr);
// Takes it from where it rests, too, but it drops onto what is below it: no hop, and no place catches it. Onto: not
// onto the floor around a pond or a sand pit, which would catch it first.
void LetFall(FblObject& object, FblSurfacePart* onto = nullptr);

} // namespace Kestrane::Fablion
