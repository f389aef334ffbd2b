#pragma once

#include "framework/game_persisters.h"
#include "roleplay/model/game_data_model.h"
#include <set>

namespace Kestrane::Fablion {

class FblGameController;
class FblMoveableObjectPersister;
class FblObject;
class FblUnmoveColliderPart;
struct FblGamePersisterData;

struct TrashItemData {
	std::string m_itemName;
	std::vector<std::string> m_relatedItem; // what it was turned into, as long as that isn't trashed, too
	void List(Fields& f) { f("m_itemName", m_itemName), f("m_relatedItem", m_relatedItem); }
};

struct FblTrashPersisterData {
	std::vector<TrashItemData> m_items;

	void AddItem(TrashItemData item) { m_items.push_back(std::move(item)); }
	bool HasItem(const std::string& name) const;
	bool RemoveItem(const std::string& name);
	int NumberItem() const { return int(m_items.size()); }
	std::string GetItem(int index) const { return Has(index) ? m_items[size_t(index)].m_itemName : ""; }
	std::vector<std::string> GetRelatedItem(int index) const {
		return Has(index) ? m_items[size_t(index)].m_relatedItem : std::vector<std::string>();
	}
	void List(Fields& f) { f("m_items", m_items); }

private:
	bool Has(int index) const { return index >= 0 && index < NumberItem(); }
};

// What has a home isn't lost when it is thrown away or eaten: it waits here until its home is visited.
class FblTrashPersister : public Component, public IPersister<FblTrashPersisterData> {
public:
	void Init(IDataSerializer& serializer) override;
	void StartPersister(GamePersisters& host) override;
	void Save(IDataSerializer& serializer) override;
	void SaveTrash() { Save(*m_serializer); }
	void Reset(IDataSerializer&) override {}
	void FlushSaveData();

	void SetGameController(FblGameController* controller);
	void LoadTrash();   // and brings home what belongs into this location
	void WaitOutside(); // when, and for what: see FblGameController::StartSceneController
	void SettleIn();

	void AddTrashedObject(const FblObject& object); // with all that it holds, like the next but one
	void AddTrashedName(const std::string& name);
	void RemoveTrashedObject(const FblObject& object);
	void RemoveTrashedName(const std::string& name) { m_pastTrash.RemoveItem(name); }
	// Who waits until one is thrown away waits for what it has turned into from now on; none: for nothing more.
	void TurnInto(const std::string& name, const std::vector<std::string>& next);
	const FblTrashPersisterData& PastTrash() const { return m_pastTrash; }

private:
	using Objects = std::vector<Ref<SceneObject>>;
	std::vector<FblObject*> ThrownAway() const; // on this visit
	void ForgetCostumesTakenOff();
	void VersionCheck(const FblGamePersisterData& defaults, const Objects& loaded);
	bool SetTrashedObjectToWorld(
		const GameDataModel::ObjectData& restored, Objects& parentCheck, SceneObject& gameplayGroup);
	bool PlaceOnGround(GameDataModel::ObjectData restored, Objects& parentCheck);

	static constexpr const char* m_file = "trashlist.json";
	IDataSerializer* m_serializer = nullptr; // the host's
	FblTrashPersisterData m_pastTrash;       // of earlier visits
	std::set<std::string> m_sceneChecked;    // locations that were entered since the game started
	std::vector<std::pair<Ref<FblObject>, Ref<FblUnmoveColliderPart>>> m_cameHome; // and where to
	Ref<FblGameController> m_gameController;
	Ref<FblMoveableObjectPersister> m_moveableObjects;
};

} // namespace Kestrane::Fablion
