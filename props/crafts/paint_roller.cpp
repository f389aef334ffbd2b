#include "engine/classes.h"
#include "engine/resources.h"
#include "props/constants.h"
#include "props/crafts/paint_bucket.h"
#include "props/crafts/wall_tool.h"
#include "props/garage/cleaning.h"
#include "props/travel/airplane.h"
#include "roleplay/game_controller.h"
#include "roleplay/model/constants.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderPaintBucket = "PaintBucketColliderPart";

// Takes up the paint of the bucket that it's dipped into, and paints the airliner and the brick wall. It never runs
// dry.
class FblPaintRoller : public FblComponentActive,
					   public IUpdateableComponent,
					   public ICleaningTool,
					   public IBrickWallDrawingTool {
	int m_colorIndex = 0; // as the buckets count
	std::vector<Color> m_colors;
	Ref<SpriteRenderer> m_colorSprite; // the paint on the roll; unseen: none
	std::string m_rollerColorResourcesPathPrefix;
	Vector2 m_particlePos{0, 1.8f};
	Ref<SceneObject> m_pointingPosition;
	bool m_canAlsoClean = false;
	Ref<ParticleSystem> m_particle; // while it cleans

public:
	void Authored(Fields& f) override {
		f("m_colorIndex", m_colorIndex), f("m_colors", m_colors), f("m_colorSprite", m_colorSprite);
		f("m_rollerColorResourcesPathPrefix", m_rollerColorResourcesPathPrefix);
		f("m_particlePos", m_particlePos), f("m_pointingPosition", m_pointingPosition);
		f("m_canAlsoClean", m_canAlsoClean), f("m_particle", m_particle);
	}
	void Saved(Fields& f) override {
		int index = m_colorIndex;
		float alpha = HasPaint() ? m_colorSprite->color.a : 0;
		f("m_colorIndex", index), f("m_spriteAlpha", alpha);
		if (m_colorSprite) m_colorSprite->color.a = alpha;
		if (HasPaint() && index != m_colorIndex) ShowPaint(index);
	}

	void OnDragged(const ColliderTriggerData& data) override {
		if (data.IsMover(ObjectType::PaintRoller)) DipOrPaint(data);
		auto* dirt = IsCleaning(data) ? data.placeOwner.GetFblComponent<FblCarDirt>() : nullptr;
		if (!dirt) return;
		SetParticleActive(true, false);
		dirt->Clean();
	}
	void OnExitPlace(const ColliderTriggerData& data) override {
		if (IsCleaning(data)) SetParticleActive(false, false);
	}
	void OnStartDrag() override {}
	void OnEndDrag() override {
		StopSound(Constants::DefaultStickedSound);
		SetParticleActive(false, false);
	}
	void SetParticleActive(bool isActive, bool) override { SetPlaying({m_particle}, isActive); }
	void UpdateComponent(float) override { TellMove(); }

	// For the wall.
	Color SelectedColor() const override {
		return size_t(m_colorIndex) < m_colors.size() ? m_colors[size_t(m_colorIndex)] : Color();
	}
	SceneObject* PointingPosition() const override { return m_pointingPosition; }
	bool CanDraw() const override { return HasPaint(); }
	void OnStartDraw(const std::string&) override { PlaySound(Constants::DefaultStickedSound); }

private:
	bool HasPaint() const { return m_colorSprite && m_colorSprite->color.a > 0; }

	bool IsCleaning(const ColliderTriggerData& data) const {
		return m_canAlsoClean && data.place.starts_with(Constants::ColliderDirt) &&
			data.IsMover(ObjectType::CleaningTool);
	}
	void DipOrPaint(const ColliderTriggerData& data) {
		if (data.place == ColliderPaintBucket)
			if (auto* bucket = data.placeOwner.GetFblComponent<FblPaintBucket>()) ChangeColor(bucket->m_colorIndex);
		if (!data.place.starts_with(Constants::ColliderAirplane) || !HasPaint()) return;
		auto* airplane = data.placeOwner.GetFblComponent<FblAirplane>();
		if (airplane) airplane->ChangeColor(SelectedColor(), m_particlePos, *Owner()->Parts().Trans());
	}
	void ChangeColor(int index) {
		if (!ShowPaint(index)) return;
		for (auto& [wall, change] : OnColorChange)
			if (wall) change(ToColor32(SelectedColor()));
		if (!HasPaint()) m_colorSprite->color.a = 1;
		for (const char* effect : {"smokePop", "Sparkle"})
			GameController()->m_particlePool->PlayParticle(effect, m_particlePos, Owner()->Parts().Trans(), true);
	}
	// False for a colour that it doesn't have, such as one from an older save.
	bool ShowPaint(int index) {
		SpritePtr paint = LoadSprite(
			Constants::ResourcesSprite + m_rollerColorResourcesPathPrefix + std::to_string(index + 1), Missing::IsFine);
		if (!paint || !m_colorSprite || size_t(index) >= m_colors.size()) return false;
		m_colorIndex = index;
		m_colorSprite->sprite = paint;
		return true;
	}
};

COMPONENT(FblPaintRoller)

} // namespace Kestrane::Fablion
