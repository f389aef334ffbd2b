#pragma once

#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

class FblPersister;

// Makes new scene objects while the child plays: from a template, under a name of its own, in a place or in the drag
// layer.
class FblRuntimeObjectCreator : public Component {
public:
	using OnCreated = std::function<void(FblObject* created)>; // none: there is no such template

	void Authored(Fields& f) override;
	void Init(Fablion::FblPersister* persister);

	// path: below "Prefabs/Objects/".
	FblObject* CloneFblObject(
		const std::string& path, FblUnmoveColliderPart* place, Vector2 localPos, bool useParticle, bool autoRelease);
	FblObject* CloneFblObject(SceneObject* prefab, FblUnmoveColliderPart* place, Vector2 localPos,
		const std::string& nameTag, bool useParticle, bool autoRelease);
	// From inside an update, an initialisation or an event: created after the objects' updates of this step.
	void CreatePendingFblObject(SceneObject* prefab, FblUnmoveColliderPart* place, Vector2 localPos,
		const std::string& nameTag, bool useParticle, bool autoRelease, OnCreated onCreated = {});
	void OnUpdateDone();

	// Whether 40 things that a machine has made lie about in this place: those whose template, below
	// "Prefabs/Objects/", is its own. Each one makes the place slower, so a machine without a stock asks first, and
	// gives no more until some are eaten or thrown away.
	bool IsPlenty(const std::function<bool(const std::string& path)>& isItsOwn) const;

	// For things that aren't scene objects: effects, overlays.
	SceneObject& CloneObject(
		SceneObject& prefab, SceneObject* parent, const std::string& newName, int siblingIndex, bool isAdd);
	void DestroyObject(SceneObject& object, bool sortSortingGroup);
	MaterialPtr CloneMaterial(const MaterialPtr& material) const;
	void DestroyMaterials(MaterialPtr& material) const { material = nullptr; } // goes when nobody else uses it

private:
	struct PendingData {
		Ref<SceneObject> m_prefab;
		Ref<FblUnmoveColliderPart> m_place;
		Vector2 m_localPos;
		std::string m_nameTag;
		bool m_useParticle, m_autoRelease;
		OnCreated m_onCreated;
	};
	void NameAnew(FblObject& object, const std::string& tag);
	void SetUp(FblObject& object);

	Ref<FblGameController> m_gameController;
	Ref<Fablion::FblPersister> m_persister;
	std::vector<PendingData> m_pendingData;
};

} // namespace Kestrane::Fablion
