#pragma once

#include "props/nature/plant.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

class FblPestSpawner;

// Earth in a bed or a pot. It keeps the seed that fell into it; watered, a plant comes out of it.
class FblSoil : public FblComponentActive, public IUpdateableComponent, public IPlaceColliderTrigger {
public:
	void Authored(Fields& f) override;
	void InitComponent() override { Start(Initialize()); }
	void AfterInitComponent() override;
	void Saved(Fields& f) override;
	void OnLoaded() override;
	void UpdateComponent(float) override {}

	virtual bool CanBePlanted() const { return !m_currentTree; }
	void SetPlantSeed(const std::string& plantId);
	virtual void Poured();
	void GrowAtOnce(const std::string& plantId) { m_currentPlantSeed = plantId, Poured(); } // without water
	void CreateInstantPlant(); // what grew while nobody was there

	bool IsGround() const { return m_isGround; } // a bed, not a pot
	const std::string& Seed() const { return m_currentPlantSeed; }
	FblPlant* Plant() const { return m_currentTree; }
	bool IsThirsty() const { return !m_currentPlantSeed.empty() && !m_currentTree; }
	SceneObject& DropArea() const { return m_dropArea->Object(); }

protected:
	virtual void ShowState() { SeedSignCheck(); } // at once
	virtual void OnTreeDestroyed(FblPlant& target);

private:
	Routine Initialize();
	void ReplaceDefaultTree();
	void RemoveDefaultTree();
	FblPlant* CreatePlant(SceneObject* prefab, bool useParticle);
	void ListenToPlant();
	void SeedSignCheck();

	std::string m_currentPlantSeed; // "Tomato": the template in SeedPlant, and the picture on the sign
	Ref<FblUnmoveColliderPart> m_dropArea;
	Ref<FblPlant> m_defaultTree; // grows here on the first visit: a template, or a plant to be cloned
	Ref<SceneObject> m_seedSign;
	Ref<FblPlant> m_currentTree;
	bool m_isGround = true, m_loadedFromSave = false;
	bool m_isDefault = false;
	std::string m_savedTree;
};

// A bed that is dug before it takes a seed. Pests come to what grows there.
class FblAdvanceSoil : public FblSoil {
public:
	void Authored(Fields& f) override;
	void Saved(Fields& f) override;
	void UpdateComponent(float dt) override;

	bool CanBePlanted() const override { return m_isDug && FblSoil::CanBePlanted(); }
	void Poured() override;
	bool Dug() const { return m_isDug; }
	void SetDug(bool value) { m_isDugProgress = value; } // a tool begins or ends
	void DugProgress(float dt);
	SceneObject* PestParent() const { return m_pestParent; }

protected:
	void ShowState() override;
	void OnTreeDestroyed(FblPlant& target) override;

private:
	const char* DigTween() const;
	void CheckCurrentTree();
	void OnTreeStartDestroyed();

	static constexpr float m_dugTime = 1.3f, m_dugRestoreMod = 0.2f;
	static constexpr const char *m_dug = "tw_dug", *m_undug = "tw_undug";
	Ref<SceneObject> m_pestParent;
	float m_dugCtr = 0; // seconds of work
	bool m_isDug = false, m_isDugProgress = false;
	Ref<FblPestSpawner> m_pestSpawner;
};

} // namespace Kestrane::Fablion
