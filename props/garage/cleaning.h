#pragma once

#include "roleplay/interaction/collision_controller.h"
#include "roleplay/interaction/drag_listeners.h"
#include "tween/interpolation.h"

namespace Kestrane::Fablion {

// What spoils a car or the ground until somebody has cleaned it away. It's back on the next visit.
class ICleanable {
public:
	virtual ~ICleanable() = default;
	virtual void Clean() = 0;
	virtual void Reset() = 0; // as at the start of the visit

	bool IsClean = false;
	std::function<void()> OnDoneClean;
};

// Every stroke fades it a little, and the last one takes it away.
class Stain : public FblComponentActive, public IUpdateableComponent, public ICleanable {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void UpdateComponent(float dt) override;
	void Clean() override; // one stroke; none while the last one still fades it
	void Reset() override;

protected:
	virtual std::string StrokeParticle() const = 0;
	virtual void OnCleaned() {}

private:
	void Fade();
	void SetAlpha(float alpha);

	int m_numberOfCollides = 5, m_collideTimes = 0; // strokes: in all, and left
	SfxData m_sfxData{"clean_dirt", true, 0, ""};
	std::vector<Ref<SpriteRenderer>> m_sprites;
	std::shared_ptr<InterpolationFloat> m_fade;
};

enum class StainType { dirt, piss };
inline std::span<const char* const> NamesOf(StainType) {
	static const char* const names[] = {"dirt", "piss"};
	return names;
}

// For the cleaning tools of its type.
class FblCleanable : public Stain {
public:
	void Authored(Fields& f) override;
	StainType m_stainType = StainType::dirt;

private:
	std::string StrokeParticle() const override { return m_generalCleanParticleName; }
	void OnCleaned() override;
	std::string m_generalCleanParticleName;
};

// For the broom.
class FblDirt : public Stain {
	std::string StrokeParticle() const override { return "smokePop"; }
};
class FblCarDirt : public FblDirt {};

// What is rubbed over things to clean them.
class ICleaningTool : public IMoveColliderTrigger, public IStartDragListener, public IEndDragListener {
public:
	virtual void SetParticleActive(bool isActive, bool isPlaySfx) = 0;
};

} // namespace Kestrane::Fablion
