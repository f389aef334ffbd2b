#pragma once

#include "roleplay/characters/look_slots.h"

namespace Kestrane::Fablion {

class FblMoveableObjectPersister;
class FblObject;
class FblPersister;
class FblSceneObjectCreator;
class FblTrashPersister;
class ObjectProgressSaver;

// A place on the body that holds real things: a hand, the head for a hat, the eyes for glasses. What it holds is saved
// with the person and goes along with them.
class CharacterComponentObject : public Component {
public:
	void Authored(Fields& f) override;
	void InitComponentObject(ISceneStarter& sceneStarter, FblCharacterView& view);
	void OnEventReceive(const BaseSenderEv& ev, EventScope scope);

	void ChangeType(int typeIndex); // what was worn goes into the trash
	void DestroyAllChild(bool skipTrash);
	std::string TemplateOf(int typeIndex) const;
	void LetFall(const FblObject* exceptFor = nullptr);
	void KeepOne(); // their own hat came back from the bin while they wore another: it lies beside them
	bool IsEmpty() const { return Props().empty(); }
	bool CustomablePart() const; // changed in the studio; everything else is only kept there

	std::vector<CharacterObjectData> GetComponentData();
	void SetComponentData(const std::vector<CharacterObjectData>& entries);

	std::string m_saveId, m_loadFolderPath, m_loadFilePrefix;
	std::vector<BaseReceiverEv> m_changeComponentEvent, m_removeComponentEvent;
	bool m_maskClonedObject = false;
	Ref<SceneObject> m_clonePlace; // where they are put instead; there they are neither taken off nor saved

private:
	SceneObject& ClonePlace() const { return m_clonePlace ? *m_clonePlace : Object(); }
	FblObject* ActualClone(SceneObject& prefab);
	void CloneObjectByList(const CharacterObjectData& entry);
	void FitTo(SceneObject& prop, bool atWearArea);
	std::vector<Ref<FblObject>> Props() const;

	std::optional<std::vector<CharacterObjectData>> m_loadedData; // in the studio, until something else is put on
	Ref<FblCharacterView> m_characterView;
	Ref<FblMoveableObjectPersister> m_movedObjectPersister;
	Ref<FblTrashPersister> m_trashPersister;
	Ref<FblPersister> m_settings;
};

} // namespace Kestrane::Fablion
