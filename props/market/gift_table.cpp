#include "engine/classes.h"
#include "props/behaviours/spawner_pool.h"
#include "props/home/gift_box.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/surface.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/places/destruction.h"
#include "roleplay/places/who_carries_whom.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// A thing and a sheet of paper lie on it: they are a present. Of several, the ones that came last.
class FblGiftTable : public FblComponentActive, public ISurfaceColliderTrigger {
	Ref<FblUnmoveColliderPart> m_spawnPlace;
	std::vector<Ref<FblWrapperGift>> m_giftWrapperOnSurface;
	std::vector<Ref<FblObject>> m_giftContentOnSurface;

public:
	void Authored(Fields& f) override { f("m_spawnPlace", m_spawnPlace); }
	void OnStartGame() override {
		for (FblObject* thing : HeldIn(&Object(), *Owner())) Add(*thing);
	}
	bool NeedsAll() const override { return true; }
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override {
		Add(*landed.Owner());
		DoCheck();
	}

protected:
	virtual bool CanBeWrapped(FblObject& thing) const = 0;
	void Remove(FblObject& thing) {
		std::erase(m_giftContentOnSurface, &thing);
		std::erase(m_giftWrapperOnSurface, thing.GetFblComponent<FblWrapperGift>());
	}

private:
	void Add(FblObject& thing) {
		Remove(thing); // it may have hopped
		if (auto* paper = thing.GetFblComponent<FblWrapperGift>()) m_giftWrapperOnSurface.push_back(paper);
		else if (CanBeWrapped(thing)) m_giftContentOnSurface.push_back(&thing);
	}

	void DoCheck() {
		std::erase_if(m_giftContentOnSurface, [](FblObject* thing) { return !thing; });
		std::erase_if(m_giftWrapperOnSurface, [](FblWrapperGift* paper) { return !paper; });
		if (m_giftContentOnSurface.empty() || m_giftWrapperOnSurface.empty()) return;
		FblObject& content = *m_giftContentOnSurface.back();
		FblObject& paper = *m_giftWrapperOnSurface.back()->Owner();
		FblObject* created = SpawnObject(m_giftWrapperOnSurface.back()->m_wrapIntoBoxObjectPath);
		auto* box = created ? created->GetFblComponent<FblGiftBox>() : nullptr;
		if (!box) return;
		created->RootTransform().SetLocalX(content.RootTransform().LocalPos().x); // or it would hide the last one
		box->InsertGift(content);
		DestroyComposition(content, paper);
	}
	void DestroyComposition(FblObject& content, FblObject& paper) {
		Remove(content), Remove(paper);
		GameController()->GetDestructionController().ToTrash(paper);
	}
	FblObject* SpawnObject(const std::string& path) {
		FblObject* box = GameController()->m_runtimeObjectCreator->CloneFblObject(path, m_spawnPlace, {}, true, false);
		if (box && box->Bottom())
			box->RootTransform().SetLocalPos({0, std::fabs(box->Bottom()->NormalizedBottomPos().y)});
		return box;
	}
};

// Wraps what is marked for it.
class FblGiftWrapperSurface : public FblGiftTable, public IOtherStartDragListener {
public:
	void OnOtherObjectDrag(FblObject& dragged) override { Remove(dragged); }

protected:
	bool CanBeWrapped(FblObject& thing) const override { return thing.GetFblComponent<FblWrapableGift>(); }
};

// Wraps everything but presents, and nobody.
class FblGiftWrapperSurfaceAllKind : public FblGiftTable, public ISurfaceColliderRemoved {
public:
	void OnObjectRemoved(IGravityable* removed) override {
		if (removed) Remove(*removed->Owner());
	}

protected:
	bool CanBeWrapped(FblObject& thing) const override {
		return !CarriesSomebody(thing) && !thing.GetFblComponent<FblGiftBox>();
	}
};

COMPONENT(FblGiftWrapperSurface)
COMPONENT(FblGiftWrapperSurfaceAllKind)

} // namespace Kestrane::Fablion
