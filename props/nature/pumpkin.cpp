#include "engine/classes.h"
#include "engine/resources.h"
#include "framework/list_ext.h"
#include "props/constants.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// Held against a pumpkin, this tool carves its face.
class FblScluptor : public FblComponentActive {
	std::string m_scluptingImagePath; // below "Sprites/"

public:
	void Authored(Fields& f) override { f("m_scluptingImagePath", m_scluptingImagePath); }
	SpritePtr GetSprite() const { return LoadSprite(Constants::ResourcesSprite + m_scluptingImagePath); }
};

// Has the face that was carved last, or none.
class FblPumpkin : public FblComponentActive, public IPlaceColliderTrigger {
	std::string m_path; // of the face, as it is saved

protected:
	Ref<SpriteRenderer> m_scluptingRenderer;

	SpritePtr Face() const { return m_scluptingRenderer ? m_scluptingRenderer->sprite : nullptr; }
	virtual void SetScluptingImage(const SpritePtr& face) {
		if (m_scluptingRenderer) m_scluptingRenderer->sprite = face;
	}

public:
	void Authored(Fields& f) override { f("m_scluptingRenderer", m_scluptingRenderer); }

	void OnItemDragged(const ColliderTriggerData& contact) override {
		if (contact.place != Constants::ColliderChopable || !contact.IsMover(ObjectType::Scluptor)) return;
		auto* tool = contact.mover.GetFblComponent<FblScluptor>();
		SpritePtr face = tool ? tool->GetSprite() : nullptr;
		if (!face || face == Face()) return;
		PuffAt(*Owner());
		SetScluptingImage(face);
	}

	void Saved(Fields& f) override {
		m_path = Face() ? Face()->path : "";
		f("m_path", m_path);
	}
	void OnLoaded() override { SetScluptingImage(m_path.empty() ? nullptr : LoadSprite(m_path, Missing::IsFine)); }
};

// A tap changes its face, too.
class FblTappablePumpkin : public FblPumpkin, public IUserInputTap {
	static constexpr const char *m_changeTween = "tw_change", *m_afterChangeTween = "tw_afterChange";
	SpritePtr m_defaultPath;           // the first face
	std::vector<SpritePtr> m_pathList; // the faces that taps go through
	float m_scaleMod = 1;              // how large a tool's face is that isn't one of them
	bool m_isBusy = false;

public:
	void Authored(Fields& f) override {
		FblPumpkin::Authored(f);
		f("m_defaultPath", m_defaultPath), f("m_pathList", m_pathList), f("m_scaleMod", m_scaleMod);
	}
	void AfterInitComponent() override { SetScluptingImage(m_defaultPath); }

	void OnItemDragged(const ColliderTriggerData& contact) override {
		if (!m_isBusy) FblPumpkin::OnItemDragged(contact);
	}

	void OnTap(Collider2D&) override {
		if (!m_isBusy && !m_pathList.empty()) Start(ChangeFace());
	}

private:
	Routine ChangeFace() {
		m_isBusy = true;
		PlaySound("ghost", true);
		co_await Owner()->Tweener().Played(m_changeTween);
		SetScluptingImage(NextFace());
		co_await Owner()->Tweener().Played(m_afterChangeTween);
		m_isBusy = false;
	}
	bool IsListed(const SpritePtr& face) const { return std::ranges::find(m_pathList, face) != m_pathList.end(); }

	SpritePtr NextFace() const {
		auto shown = std::ranges::find(m_pathList, Face());
		if (shown == m_pathList.end()) return ListExt::PickRandom(m_pathList);
		return ++shown == m_pathList.end() ? m_pathList.front() : *shown;
	}

	void SetScluptingImage(const SpritePtr& face) override {
		FblPumpkin::SetScluptingImage(face);
		if (!m_scluptingRenderer) return;
		float scale = IsListed(face) ? 1 : m_scaleMod;
		m_scluptingRenderer->Object().Parent()->SetLocalScale({scale, scale, 1});
	}
};

COMPONENT(FblScluptor)
COMPONENT(FblPumpkin)
COMPONENT(FblTappablePumpkin)

} // namespace Kestrane::Fablion
