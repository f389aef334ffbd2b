#pragma once

// Behaviour is attached to scene objects as components, on the object itself or on any of its parts. Nearly all derive
// from FblComponentActive; what else they can do they say by the interfaces they add.

#include "framework/data_serializer.h"
#include "framework/scene_starter.h"
#include "roleplay/model/events.h"
#include "tween/glide.h"

namespace Kestrane::Fablion {

namespace GameDataModel {
struct ObjectData;
struct ComponentData;
} // namespace GameDataModel
class FblObject;
class FblSceneController;
class FblGameController;

class IComponent {
public:
	virtual ~IComponent() = default;
	virtual const std::string& ComponentId() const = 0; // the name of its class, and its key in saved locations
	virtual void SetComponentId(const std::string& id) = 0;
	virtual FblObject* Owner() const = 0;
	virtual void SetOwner(FblObject* owner) = 0;
	virtual void PrepareComponent(ISceneStarter& sceneStarter, FblSceneController& sceneController) = 0;
	virtual void InitComponent() = 0; // after all is prepared that the component's base offers
	virtual void AfterInitComponent() = 0;
	virtual void OnStartGame() = 0;
};

class IActiveComponent : public virtual IComponent {
public:
	virtual bool IsActive() const = 0;
	virtual void SetIsActive(bool isActive) = 0;
	virtual void SwitchBy(const BaseSenderEv& ev, EventScope scope) = 0; // on or off, before it hears of the event
	virtual bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) = 0; // true: took it
	virtual void BroadcastEvent(BaseSenderEv& ev) = 0;
};

class IUpdateableComponent : public virtual IComponent {
public:
	virtual void UpdateComponent(float dt) = 0;

private:
	friend class FblObject;
	// To be overridden, never called: most have none, and aren't asked again.
	virtual void LateUpdateComponent(float /*dt*/) { m_hasLateUpdate = false; }
	bool m_hasLateUpdate = true;
};

class IComponentSaveable {
public:
	virtual ~IComponentSaveable() = default;
	virtual std::string ComponentSave(
		IDataSerializer& serializer, GameDataModel::ObjectData& ownerData, bool isEditorSave) = 0;
	virtual void ComponentLoad(const GameDataModel::ComponentData& componentData) = 0;
	virtual void ComponentJsonRead(const std::string& jsonData, IDataSerializer& serializer) = 0;
};

// Part of the gameplay controller: looks after one kind of components.
class IComponentController {
public:
	virtual ~IComponentController() = default;
	virtual void RetainComponent(IComponent& /*comp*/) {}        // each component of each object, before ...
	virtual void AfterRetainedComponent(IComponent& /*comp*/) {} // ... and after all were initialised
	virtual void UpdateController(float /*dt*/) {}
	virtual void OnStartGame() {}
	virtual void OnExitGame() {}
};

class FblComponentBase : public Component, public virtual IComponent {
public:
	const std::string& ComponentId() const override { return m_componentId; }
	void SetComponentId(const std::string& id) override { m_componentId = id; }
	FblObject* Owner() const override { return m_owner; }
	void SetOwner(FblObject* owner) override;
	void PrepareComponent(ISceneStarter&, FblSceneController&) override {}
	void InitComponent() override {}
	void AfterInitComponent() override {}
	virtual void OnAwakeGame() {}
	void OnStartGame() override {}

private:
	std::string m_componentId;
	Ref<FblObject> m_owner;
};

class FblComponentActive : public FblComponentBase, public IActiveComponent, public IComponentSaveable {
public:
	void AllAuthored(Fields& f) final;
	void PrepareComponent(ISceneStarter& sceneStarter, FblSceneController& sceneController) final;
	void SwitchBy(const BaseSenderEv& ev, EventScope scope) final;
	bool OnReceiveEvent(BaseSenderEv&, EventScope) override { return false; }

	// What is remembered, listed once for saving and for loading. OnLoaded follows when it was read: it checks numbers
	// against the content, which may be newer, and shows the state at once.
	virtual void Saved(Fields&) {}
	virtual void OnLoaded() {}

	// For what a list can't say.
	std::string ComponentSave(IDataSerializer&, GameDataModel::ObjectData&, bool) override;
	void ComponentJsonRead(const std::string& json, IDataSerializer&) override;
	void ComponentLoad(const GameDataModel::ComponentData& data) final;

	bool IsActive() const final { return m_isActive; }
	void SetIsActive(bool isActive) final { m_isActive = isActive; }
	void BroadcastEvent(BaseSenderEv& ev) final;
	void BroadcastEvent(BaseSenderEv&& ev) { BroadcastEvent(ev); }

protected:
	FblSceneController* SceneController() const { return m_sceneController; }
	FblGameController* GameController() const { return m_gameController; } // none outside locations
	KesEngine* Engine() const;                                             // for the game-wide systems
	SfxManager* Sfx() const { return m_sfxManager; }

	// Sounds at the owner fade with its distance; the others don't.
	void PlaySound(const std::string& name, bool atOwner = false);
	void PlaySounds(const std::vector<SfxData>& sounds, bool atOwner = false);
	// As it was played. What other objects play by that name goes on. fade: seconds.
	void StopSound(const std::string& name, bool atOwner = false, float fade = 0);

private:
	bool m_isInactive = false; // authored: starts inactive
	std::vector<ActivatorEv> m_activateEvs;
	bool m_isActive = false;
	Ref<FblSceneController> m_sceneController;
	Ref<FblGameController> m_gameController;
	Ref<SfxManager> m_sfxManager;
};

} // namespace Kestrane::Fablion
