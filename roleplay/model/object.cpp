#include "roleplay/model/object.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "roleplay/game_controller.h"
#include "roleplay/model/needs.h"

namespace Kestrane::Fablion {

void FblObject::Authored(Fields& f) { f("m_bottom", m_bottom); }

void FblObject::Setup() {
	m_objectId = Object().name;
	m_sortingGroup = Object().Get<SortingGroup>();
	m_componentSystem = std::make_unique<FblObjectComponentsController>(*this, false);
	m_rootTransform = std::make_unique<FblObjectTransform>(*this);
	m_parts = std::make_unique<FblObjectParts>(*this);
	m_parenting = std::make_unique<FblObjectParenting>(*this);
	m_tweener = std::make_unique<FblTween>();
	m_motion = std::make_unique<FblObjectMotion>(*this);
	if (m_bottom) m_bottomPiece = std::make_unique<FblObjectBottom>(*m_bottom, *this);
	PuffInto.clear();
	Gather(Object());
	GatherBelow(Object());
}

void FblObject::GatherBelow(SceneObject& at) {
	for (size_t i = 0; i < at.ChildCount(); i++) {
		SceneObject& child = at.Child(i);
		if (child.Get<FblObject>()) continue; // a scene object of its own
		Gather(child);
		GatherBelow(child);
	}
}

template <class T> static void AddOnce(std::vector<Ref<T>>& components, IComponent* component) {
	T* wanted = dynamic_cast<T*>(component);
	if (wanted && std::ranges::find(components, wanted, &Ref<T>::Get) == components.end()) components.push_back(wanted);
}

void FblObject::Gather(SceneObject& at) {
	m_tweener->Add(at, false);
	for (IComponent* component : at.GetAll<IComponent>()) {
		component->SetOwner(this);
		m_componentSystem->AddComponent(at, *component);
		AddOnce(m_updateableComps, component);
		AddOnce(m_lateUpdateableComps, component);
	}
}

void FblObject::InitObject(ISceneStarter& sceneStarter, FblSceneController& controller) {
	m_sceneController = &controller;
	m_gameController = dynamic_cast<FblGameController*>(&controller);
	auto& components = m_componentSystem->Components();
	for (size_t i = 0; i < components.size(); i++) {
		IComponent* component = components[i];
		if (!component) continue;
		auto& self = dynamic_cast<Component&>(*component);
		component->SetComponentId(ClassName(self));
		if (auto* needy = As<IHasNeeds>(self); needy && !needy->HasAllItNeeds()) {
			ReportProblem(component->ComponentId() + " lacks what it needs", &self.Object());
			self.DestroyComponent();
			continue;
		}
		component->PrepareComponent(sceneStarter, controller);
		component->InitComponent();
		controller.RetainComponent(*component);
	}
}

void FblObject::AfterInit(FblSceneController& controller) {
	auto& components = m_componentSystem->Components();
	for (size_t i = 0; i < components.size(); i++) {
		IComponent* component = components[i];
		if (!component) continue;
		component->AfterInitComponent();
		controller.AfterRetainedComponent(*component);
	}
	m_isInitialised = true;
}

void FblObject::OnStartGame() {
	auto& components = m_componentSystem->Components();
	for (size_t i = 0; i < components.size(); i++)
		if (components[i]) components[i]->OnStartGame();
}

void FblObject::UpdateObject(float dt) {
	m_isSilent = IsInTrash();
	for (size_t i = 0; i < m_updateableComps.size(); i++)
		if (IUpdateableComponent* component = m_updateableComps[i]) component->UpdateComponent(dt);
	m_tweener->Update(dt);
	m_motion->UpdateMotion(dt);
}

void FblObject::LateUpdateObject(float dt) {
	bool isDone = false;
	for (size_t i = 0; i < m_lateUpdateableComps.size(); i++) {
		IUpdateableComponent* component = m_lateUpdateableComps[i];
		if (component) component->LateUpdateComponent(dt);
		isDone |= !component || !component->m_hasLateUpdate;
	}
	if (isDone)
		std::erase_if(m_lateUpdateableComps, [](auto& component) { return !component || !component->m_hasLateUpdate; });
}

// Every active component is offered every event, also while it is inactive: it may be the one that switches it on.
void FblObject::OnReceiveEvent(BaseSenderEv& ev, EventScope scope) {
	for (size_t i = 0; i < m_componentSystem->Listeners().size(); i++) {
		IActiveComponent* component = m_componentSystem->Listeners()[i];
		if (component) component->SwitchBy(ev, scope), component->OnReceiveEvent(ev, scope);
	}
}

bool FblObject::IsInTrash() const {
	if (Trashed) return true;
	FblObject* holder = Object().IsActive() ? nullptr : m_parenting->Parent(); // nothing in the trash is active
	return holder && holder->IsInTrash();
}

bool FblObject::IsSibling(const FblObject& other) const {
	FblObject* parent = m_parenting->Parent();
	if (FblObject* othersParent = other.m_parenting->Parent()) return this == othersParent || parent == othersParent;
	return parent == &other;
}

void FblObject::SetLayerSortingOrder(int order) {
	if (m_sortingGroup) m_sortingGroup->order = std::max(order, 0);
}

Vector2 FblObject::WorldBottomPos() const {
	return m_bottomPiece ? Object().PointToWorld(m_bottomPiece->NormalizedBottomPos()) : Object().Position().XY();
}

COMPONENT(FblObject)

} // namespace Kestrane::Fablion
