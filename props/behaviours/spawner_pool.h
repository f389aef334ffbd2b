#pragma once

#include "roleplay/ground/surface.h"

namespace Kestrane::Fablion {

// What a machine has to give: hidden things that wait until it puts them out. No more of them are made: what was eaten
// or thrown away is among them again on the next visit.
struct SpawnerPool {
	std::string m_id;                  // that calls for them
	Ref<SceneObject> m_gameObjectPool; // they wait on it and below it
	std::vector<Ref<FblObject>> ObjectsList;

	void List(Fields& f) { f("m_id", m_id), f("m_gameObjectPool", m_gameObjectPool); }
	void Initialize();
	bool HasMore() const;
	FblObject* Take();    // the next one, for whoever puts it out; none when the pool is empty
	FblObject* TakeAny(); // the same, drawn by lot
	FblObject* PutOut(FblUnmoveColliderPart* tray); // the same, onto the middle of a surface
	void ServeNext(FblUnmoveColliderPart* tray);    // with a puff, and what was there makes room
};

// What an object holds in one of its places, hidden or not.
std::vector<Ref<FblObject>> HeldIn(const SceneObject* place, const FblObject& holder);
// Any one of a stock, which is then no longer part of it; none when it is empty.
FblObject* DrawLot(std::vector<Ref<FblObject>>& stock);
// Puts something onto the middle of a tray, with a puff, and makes room for it.
void Serve(FblObject& next, FblSurfacePart& tray, bool hasPuff = true);

// Marks a thing that machines answer by putting something out.
class FblDragDropSpawnerUnit : public FblComponentActive {
public:
	void Authored(Fields& f) override { f("m_spawnId", m_spawnId); }
	std::string m_spawnId;
};

} // namespace Kestrane::Fablion
