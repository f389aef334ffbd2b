#pragma once

#include "props/behaviours/strokes.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/places/collision_controller.h"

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
class Stain : public RubbedByStrokes, public ICleanable {
public:
	Stain() : RubbedByStrokes(5) {}
	void Authored(Fields& f) override;
	void InitComponent() override;
	void Clean() override; // one stroke
	void Reset() override;

protected:
	virtual std::string StrokeParticle() const = 0;
	virtual void OnCleaned() {}

private:
	void Show(float progress) override;
	void Vanish();

	SfxData m_sfxData{"clean_dirt", true, 0, ""};
	std::vector<Ref<SpriteRenderer>> m_sprites;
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
