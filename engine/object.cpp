#include "engine/object.h"
#include "engine/world.h"

// ---- Components

void Component::SetEnabled(bool enabled) {
	m_enabled = enabled;
	Refresh();
}

void Component::Refresh() {
	bool on = m_created && m_enabled && m_object->IsActive();
	if (on == m_on) return;
	m_on = on;
	if (on && !m_started) World::Current().m_new.push_back(this);
	if (on) SwitchedOn();
	else SwitchedOff();
}

void Component::DestroyComponent() {
	if (m_object->m_isDestroyed) return; // it goes with its object
	auto& siblings = m_object->m_components;
	auto find = [&] { return std::ranges::find(siblings, this, [](auto& component) { return component.get(); }); };
	if (find() == siblings.end()) return;
	World* world = m_object->m_world;
	if (world) world->Leave(*this);
	auto at = find(); // the hooks may have moved it
	auto self = std::move(*at);
	siblings.erase(at);
	m_object->m_componentChanges++;
	Unlink();
	if (world) world->m_graveComponents.push_back(std::move(self));
}

// ---- Objects

SceneObject::~SceneObject() = default;

bool SceneObject::IsActive() const { return m_active && m_activeAbove; }

void SceneObject::SetActive(bool active) {
	if (active == m_active) return;
	m_active = active;
	Refresh(m_activeAbove);
}

void SceneObject::Refresh(bool activeAbove) {
	m_activeAbove = activeAbove;
	Ref<SceneObject> self = this;
	for (auto& component : ComponentsNow())
		if (component) component->Refresh();
	for (auto& child : Children()) {
		if (!self) return;
		if (child && child->m_parent == this && child->m_activeAbove != IsActive()) child->Refresh(IsActive());
	}
}

void SceneObject::Invalidate() {
	if (!m_worldKnown) return; // then nothing below is known either
	m_worldKnown = false;
	for (auto& child : m_children) child->Invalidate();
}

const Matrix& SceneObject::ToWorld() const {
	if (m_worldKnown) return m_toWorld;
	float sine = 0, cosine = 1;
	if (m_angle != 0) sine = std::sin(ToRadians(m_angle)), cosine = std::cos(ToRadians(m_angle));
	Matrix local{cosine * m_scale.x, sine * m_scale.x, -sine * m_scale.y, cosine * m_scale.y, m_position.XY()};
	m_toWorld = m_parent ? m_parent->ToWorld() * local : local;
	m_worldKnown = true;
	return m_toWorld;
}

void SceneObject::SetLocalPosition(Vector3 position) {
	if (position == m_position) return;
	m_position = position;
	Invalidate();
}

void SceneObject::SetLocalAngle(float degrees) {
	m_angle = TurnOf(degrees);
	Invalidate();
}

void SceneObject::SetLocalScale(Vector3 scale) {
	m_scale = scale;
	Invalidate();
}

Vector3 SceneObject::Position() const {
	if (!m_parent) return m_position;
	return {m_parent->PointToWorld(m_position.XY()), m_parent->Position().z + m_position.z};
}

void SceneObject::SetPosition(Vector3 position) {
	if (!m_parent) return SetLocalPosition(position);
	SetLocalPosition({m_parent->PointToLocal(position.XY()), position.z - m_parent->Position().z});
}

Vector3 SceneObject::Scale() const {
	if (!m_parent) return m_scale;
	Vector3 above = m_parent->Scale();
	return {above.x * m_scale.x, above.y * m_scale.y, above.z * m_scale.z};
}

// Below a mirrored parent a turn to the left looks like one to the right.
static float Handedness(const SceneObject& parent) {
	Vector3 scale = parent.Scale();
	return scale.x * scale.y < 0 ? -1 : 1;
}

float SceneObject::Angle() const {
	if (!m_parent) return m_angle;
	return TurnOf(m_parent->Angle() + Handedness(*m_parent) * m_angle);
}

void SceneObject::SetAngle(float degrees) {
	SetLocalAngle(m_parent ? Handedness(*m_parent) * (degrees - m_parent->Angle()) : degrees);
}

// ---- The tree

SceneObject& SceneObject::Root() {
	SceneObject* at = this;
	while (at->Parent()) at = at->Parent();
	return *at;
}

std::vector<Ref<SceneObject>> SceneObject::Children() const {
	std::vector<Ref<SceneObject>> children;
	children.reserve(m_children.size());
	for (auto& child : m_children) children.emplace_back(child.get());
	return children;
}

int SceneObject::SiblingIndex() const {
	if (!m_parent) return 0;
	auto& siblings = m_parent->m_children;
	return int(std::ranges::find(siblings, this, [](auto& child) { return child.get(); }) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
	if (!m_parent) return;
	auto& siblings = m_parent->m_children;
	auto from = siblings.begin() + SiblingIndex();
	auto to = siblings.begin() + std::clamp(index, 0, int(siblings.size()) - 1);
	if (from < to) std::rotate(from, from + 1, to + 1);
	else std::rotate(to, from, from + 1);
}

std::unique_ptr<SceneObject> SceneObject::TakeFromParent() {
	auto& siblings = m_parent->m_children;
	auto at = siblings.begin() + SiblingIndex();
	auto self = std::move(*at);
	siblings.erase(at);
	return self;
}

void SceneObject::SetParent(SceneObject* parent, Keep keep) {
	if (!parent && m_world) parent = m_world->m_top.get();
	if (!parent || !m_parent || parent->IsBelow(*this)) return; // an object can't lie in itself
	if (parent->m_world != m_world) return;                     // nor in a template, or in one that is gone
	Vector3 position = Position(), scale = Scale();
	float angle = Angle();

	auto self = TakeFromParent();
	m_parent = parent;
	parent->m_children.push_back(std::move(self));
	Invalidate();

	if (keep == Keep::World) {
		Vector3 above = parent->Scale();
		SetLocalScale({scale.x / (above.x == 0 ? 1 : above.x), scale.y / (above.y == 0 ? 1 : above.y), m_scale.z});
		SetAngle(angle);
		SetPosition(position);
	}
	if (m_activeAbove != parent->IsActive()) Refresh(parent->IsActive());
}

bool SceneObject::IsBelow(const SceneObject& other) const {
	for (const SceneObject* at = this; at; at = at->m_parent)
		if (at == &other) return true;
	return false;
}

SceneObject* SceneObject::FindChild(const std::string& childName) const {
	for (auto& child : m_children)
		if (child->name == childName) return child.get();
	return nullptr;
}

SceneObject* SceneObject::Find(const std::string& path) const {
	const SceneObject* at = this;
	for (size_t start = 0; at && start < path.size();) {
		size_t end = std::min(path.find('/', start), path.size());
		if (end > start) at = at->FindChild(path.substr(start, end - start));
		start = end + 1;
	}
	return const_cast<SceneObject*>(at);
}

std::string SceneObject::Path() const { return Parent() ? Parent()->Path() + "/" + name : name; }

std::vector<Ref<Component>> SceneObject::ComponentsNow() const {
	std::vector<Ref<Component>> components;
	components.reserve(m_components.size());
	for (auto& component : m_components) components.emplace_back(component.get());
	return components;
}

Component& SceneObject::Attach(std::unique_ptr<Component> component) {
	Component& added = *component;
	added.m_object = this;
	m_components.push_back(std::move(component));
	m_componentChanges++;
	if (m_world) m_world->Enter({&added});
	return added;
}

SceneObject& SceneObject::Adopt(std::unique_ptr<SceneObject> child) {
	SceneObject& added = *child;
	added.m_parent = this;
	m_children.push_back(std::move(child));
	added.Invalidate();
	added.Join(m_world);
	if (m_world) m_world->Enter(added.GetAllBelow<Component>());
	return added;
}

void SceneObject::Join(World* world) {
	m_world = world;
	m_activeAbove = m_parent->IsActive();
	for (auto& child : m_children) child->Join(world);
}

void SceneObject::Destroy() {
	if (m_isDestroyed || !m_parent || m_isTop) return;
	m_isDestroyed = true;
	World* world = m_world;
	auto leave = [&] {
		for (Component* component : GetAllBelow<Component>())
			if (world && component->Object().IsBelow(*this)) world->Leave(*component);
	};
	leave(); // who hears of it may take things out, or put others in
	Close();
	leave(); // what they have put in
	auto self = TakeFromParent();
	m_parent = nullptr;
	if (world) world->m_graveObjects.push_back(std::move(self));
}

// From now on nothing goes out any more, what is put in doesn't come to life, and nobody finds it.
void SceneObject::Close() {
	m_isDestroyed = true;
	m_world = nullptr;
	Unlink();
	for (auto& component : m_components) component->Unlink();
	for (auto& child : m_children) child->Close();
}

void SceneObject::KeepAcrossScenes() {
	if (m_world) SetParent(m_world->m_kept.get());
}

SceneObject& CreateObject(const std::string& name, SceneObject* parent) {
	return (parent ? *parent : World::Current().Top()).Adopt(std::make_unique<SceneObject>(name));
}
