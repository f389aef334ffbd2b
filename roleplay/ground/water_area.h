#pragma once

#include "roleplay/ground/surface.h"
#include "tween/tween_chainer.h"

namespace Kestrane::Fablion {

// The wave in front of a floating object.
class IWave {
public:
	virtual ~IWave() = default;
	virtual void InitWave(FblSurfacePart& surface, bool ignoreParticle) = 0; // without its splash, or with it
};
class ISwimmer : public virtual IComponent {}; // is at home in deep water, and has its colour there

// Makes objects float: a wave in front of them, a tint below it, and bobbing. How deep each lies is the `waterline` of
// its "Movable" in data/: the higher, the deeper.
class FblWaterAreaController : public IComponentController {
public:
	explicit FblWaterAreaController(FblGameController& gameController);
	void AfterRetainedComponent(IComponent& comp) override;
	void UpdateController(float dt) override;
	void OnStartGame() override;

	void OnObjectStartDrag(FblObject& obj) { RemoveFromWaterSurface(obj); }
	void RemoveFromWaterSurface(FblObject& obj);
	void AddToSurface(FblObject& obj, FblSurfacePart& surfacePart);
	void OnFirstTouchSurface(FblObject& obj, Vector2 pos, bool isGameStart);
	void OnFallDone(FblObject& obj);
	void AddChildOnWaterSurface(FblObject& parent, FblObject& obj);
	bool IsOnWaterSurface(FblObject& obj) const { return m_waveOwner.Has(&obj); }
	Vector2 WavePos(FblObject& obj) const;
	void AddDeepWaterMaterial(FblObject& owner, Color32 color);
	void RemoveDeepWaterMaterial(FblObject& owner);
	void SetWaterSurfaceMaterial(
		const MaterialPtr& material, FblObject& obj, FblSurfacePart& surfacePart, Vector3 wavePos);

private:
	struct WaveData {
		Ref<SceneObject> m_wave;
		MaterialPtr m_material;
		std::shared_ptr<CTweenChainer> m_waveTweeener;
		float m_lift = 0;
	};
	static constexpr int m_floatingMin = 800, m_floatingMax = 1400, m_floatingSpeedMin = 400, m_floatingSpeedMax = 600;
	static constexpr float m_waterCoverAlpha = 1;

	Ref<FblGameController> m_gameController;
	OrderedMap<Ref<FblObject>, Ref<FblSurfacePart>> m_objSurfaceMapping;
	OrderedMap<Ref<FblObject>, WaveData> m_waveOwner;
	Ref<SceneObject> m_wavePrefab;
	Vector2 m_waveDefaultSize{1, 1};
	MaterialPtr m_waterSurfaceMaterial, m_deepWaterMaterial, m_defaultSpriteMaterial;
};

// Up and down for ever, around the place where the object is now.
void StartBobbing(FblObject& obj, const std::string& id, float depth, float leg);

} // namespace Kestrane::Fablion
