#include "props/nature/dolphin.h"
#include "engine/classes.h"
#include "framework/number_ext.h"
#include "framework/renderer_ext.h"
#include "roleplay/game_controller.h"
#include "roleplay/scene/particle_pool.h"
#include "roleplay/scene/runtime_object_creator.h"
#include <sstream>

namespace Kestrane::Fablion {

void FblDolphin::Authored(Fields& f) {
	FblFish::Authored(f);
	f("m_reselectAttraction", m_reselectAttraction);
}

void FblDolphin::OnStartGame() {
	FblFish::OnStartGame();
	if (DeepWaterArea()) JoinShow(DeepWaterArea()->Object().Get<FblUnmoveColliderPart>());
}

void FblDolphin::OnColDeepWater(FblUnmoveColliderPart& newDeepWaterArea) {
	FblFish::OnColDeepWater(newDeepWaterArea);
	JoinShow(&newDeepWaterArea);
}

void FblDolphin::JoinShow(FblUnmoveColliderPart* water) {
	FblObject* pool = water ? water->OwnerObject() : nullptr;
	m_poolShow = pool ? pool->GetFblComponent<FblPoolShow>() : nullptr;
	if (!m_poolShow) return;
	m_poolShow->AddDolphin(*this);
	constexpr float rim = 0.7f; // who dives isn't seen below the pool's
	for (auto* picture : Object().GetAllBelow<SpriteRenderer>())
		if (picture->material)
			picture->material->ground = Collider2DExtensions::WorldBottomBorder(*DeepWaterArea()) - rim;
}

void FblDolphin::AfterDragCheck() {
	if (m_poolShow) m_poolShow->RemoveDolphin(*this);
	m_currentAttraction.clear();
	if (m_bodyPart) m_bodyPart->SetLocalAngle(0);
	m_isAttract = false;
	m_afterAttractFixing.Stop();
}

// In the middle of a jump only the height is remembered to which it will come back.
std::string FblDolphin::ComponentSave(IDataSerializer&, GameDataModel::ObjectData&, bool) {
	if (!m_isAttract) return "";
	char text[32];
	std::snprintf(text, sizeof text, "%.3f", double(m_launchYPos));
	return text;
}

void FblDolphin::ComponentJsonRead(const std::string& text, IDataSerializer&) {
	float height = 0;
	if (!(std::istringstream(text) >> height)) return;
	Owner()->RootTransform().SetLocalPos({Owner()->RootTransform().LocalPos().x, height});
	if (m_bodyPart) m_bodyPart->SetLocalAngle(0);
}

// ---- The show

void FblDolphin::DoAttract() {
	if (m_poolShow && CanAttract()) m_currentAttraction = m_poolShow->GetRandomAttractPosition(1);
}

void FblDolphin::PulseUpdate(float dt) {
	if (!m_isAttract) FblFish::PulseUpdate(dt);
}

void FblDolphin::TargetingUpdate(float dt) {
	if (!m_currentAttraction.empty()) return;
	FblFish::TargetingUpdate(dt);
	if (DeepWaterArea() && m_poolShow) m_attractionCooldown = std::max(m_attractionCooldown - dt, 0.0f);
}

void FblDolphin::MoveUpdate(float dt) {
	if (m_currentAttraction.empty()) FblFish::MoveUpdate(dt);
	else AttractionUpdate(dt);
	if (!m_currentWave) return;
	m_waveCtr -= dt;
	if (m_waveCtr > 0) return;
	GameController()->m_runtimeObjectCreator->DestroyObject(*m_currentWave, true);
	m_currentWave = nullptr;
}

void FblDolphin::AttractionUpdate(float dt) {
	AttractAttribute& jump = m_currentAttraction.front();
	if (!jump.m_startPosition || !jump.m_endPosition || !jump.m_heightPosition) return m_currentAttraction.clear();
	SceneObject& parent = *Owner()->RootTransform().GetParent();
	auto local = [&](SceneObject& point) { return parent.PointToLocal(point.Position().XY()); };
	float launch = local(*jump.m_startPosition).x, drop = local(*jump.m_endPosition).x;
	Vector2 at = Owner()->RootTransform().LocalPos();
	if (!m_isAttract) return Run(at, launch, drop, local(*jump.m_heightPosition).y, dt);
	if (m_attractionProgress < 1) at = Fly(at, launch, drop, dt);
	else at.y = Dive(at.y, dt);
	Owner()->RootTransform().SetLocalPos(at);
}

void FblDolphin::Run(Vector2 at, float launch, float drop, float top, float dt) {
	float way = launch - at.x, step = m_movementSpeed * dt * m_runToAttractMod;
	LookAlong(way);
	if (step < std::abs(way)) return Owner()->RootTransform().SetLocalX(at.x + std::copysign(step, way));
	m_isAttract = true;
	m_attractionProgress = 0;
	LookAlong(drop >= launch ? 1 : -1);
	m_verticalSpeed = std::sqrt(2 * m_gravity * std::abs(top - at.y));
	m_attractionTime = 2 * m_verticalSpeed / m_gravity;
	m_launchYPos = at.y;
}

Vector2 FblDolphin::Fly(Vector2 at, float launch, float drop, float dt) {
	if (!m_currentWave && m_launchYPos >= at.y - Owner()->Parts().Size().y / 2) MakeWave(at);
	float left = 1 - m_attractionProgress;
	m_attractionProgress += m_attractionTime > 0 ? std::min(left, dt / m_attractionTime) : left;
	Vector2 next{launch + (drop - launch) * m_attractionProgress, at.y + m_verticalSpeed * dt};
	m_verticalSpeed -= m_gravity * dt;
	if (!m_bodyPart) return next;
	float angle = ToDegrees(std::atan2(next.y - at.y, std::abs(next.x - at.x)));
	m_bodyPart->SetLocalAngle(m_bodyPart->LocalScale().x >= 0 ? angle : -angle);
	return next;
}

// Back up to exactly where it jumped: the routine waits for that.
float FblDolphin::Dive(float height, float dt) {
	if (!m_afterAttractFixing.IsRunning()) m_afterAttractFixing = Start(TurnUpright());
	float next = height + m_verticalSpeed * dt;
	if (next >= m_launchYPos) return m_launchYPos;
	m_verticalSpeed += m_gravity * dt * m_attractMod;
	return next;
}

Wait FblDolphin::Righted() {
	float from = m_bodyPart ? FloatExt::WrapAngle(m_bodyPart->LocalAngle()) : 0;
	return {[this, from, share = 0.0f](float dt) mutable {
		share = std::min(share + 2 * dt, 1.0f);
		if (m_bodyPart) m_bodyPart->SetLocalAngle(from * (1 - share));
		return share == 1;
	}};
}

Wait FblDolphin::BackAtLaunchHeight() {
	return Until([this] { return Owner()->RootTransform().LocalPos().y == m_launchYPos; });
}

Routine FblDolphin::TurnUpright() {
	co_await Righted();
	co_await BackAtLaunchHeight();
	m_isAttract = false;
	if (!m_currentAttraction.empty()) m_currentAttraction.erase(m_currentAttraction.begin());
	if (m_currentAttraction.empty()) m_attractionCooldown = m_reselectAttraction.Pick();
}

void FblDolphin::MakeWave(Vector2 at) {
	SceneObject* prefab = m_poolShow ? m_poolShow->WavePrefab() : nullptr;
	if (!prefab) return;
	auto& root = Owner()->RootTransform();
	m_currentWave = &GameController()->m_runtimeObjectCreator->CloneObject(
		*prefab, root.GetParent(), "wave_" + Object().name, root.GetSiblingIndex() + 1, false);
	m_currentWave->SetLocalPosition({at.x, m_launchYPos + Owner()->Parts().Size().y / 2});
	m_waveCtr = m_waveDelay;
	PlaySplash();
	PlaySound(m_verticalSpeed > 0 ? "water_splash" : "heavy_water_splash", true);
}

void FblDolphin::PlaySplash() {
	ParticleSystem* splash =
		GameController()->m_particlePool->PlayParticle("WaterSplash", m_poolShow->m_splashColor, Owner());
	if (!splash || !m_currentWave) return;
	splash->Object().SetLocalPosition(m_currentWave->LocalPosition());
	splash->Object().SetLocalScale(m_currentWave->LocalScale());
}

COMPONENT(FblDolphin)

} // namespace Kestrane::Fablion
