#include "engine/classes.h"
#include "engine/resources.h"
#include "props/kitchen/cooker.h"
#include "roleplay/interaction/destruction.h"
#include "roleplay/scene/game_controller.h"
#include "roleplay/scene/runtime_object_creator.h"
#include "tween/interpolation.h"

namespace Kestrane::Fablion {

// What a food becomes in one kind of cooker.
struct CookedResult {
	CookerType m_cookWith = CookerType::Grill;
	std::string m_prefabPath; // below "Prefabs/Objects/"
	void List(Fields& f) { f("m_cookWith", m_cookWith), f("m_prefabPath", m_prefabPath); }
};

// Turns into what it becomes in that cooker, or just gets brown.
class FblCookFood : public FblComponentActive, public IUpdateableComponent, public ICookable {
	static constexpr float m_colorChangeInterval = 0.3f;
	std::vector<Ref<SpriteRenderer>> m_foodSprites; // none: all
	Color32 m_cookedColor{166, 95, 0, 255};
	std::vector<CookedResult> m_results;
	std::shared_ptr<InterpolationColor> m_colorChanger;
	std::vector<int> m_savedColor;
	bool m_isCooking = false;

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_foodSprites", m_foodSprites), f("m_cookedColor", m_cookedColor), f("m_results", m_results);
	}
	void InitComponent() override {
		if (!m_foodSprites.empty()) return;
		for (SpriteRenderer* sprite : Object().GetAllBelow<SpriteRenderer>())
			if (sprite->Object().name != "Shade") m_foodSprites.push_back(sprite);
	}
	void Saved(Fields& f) override {
		if (!m_foodSprites.empty() && m_foodSprites[0]) {
			Color32 c = ToColor32(m_foodSprites[0]->color);
			m_savedColor = {c.r, c.g, c.b, c.a};
		}
		f("m_cookedColor", m_savedColor);
	}
	void OnLoaded() override {
		if (m_savedColor.size() != 4) return;
		auto byte = [&](size_t i) { return uint8_t(std::clamp(m_savedColor[i], 0, 255)); };
		SetColor(ToColor(Color32{byte(0), byte(1), byte(2), byte(3)}));
	}
	void UpdateComponent(float dt) override {
		if (auto browning = m_colorChanger) browning->Run(dt);
	}

	void Cook(CookerType type, FblCooker& cooker) override {
		if (!cooker.CanCook() || !GameController() || m_isCooking) return;
		auto result = std::ranges::find(m_results, type, &CookedResult::m_cookWith);
		if (result == m_results.end()) Brown();
		else TurnInto(result->m_prefabPath, cooker);
	}

private:
	// A cooker may call in the middle of the objects' updates: the new one comes at their end.
	void TurnInto(const std::string& path, FblCooker& cooker) {
		SceneObject* cooked = LoadTemplate("Prefabs/Objects/" + path);
		if (!cooked) return;
		m_isCooking = true;
		FblSurfacePart* surface = cooker.CookerSurface();
		FblUnmoveColliderPart* place = surface ? surface : Owner()->Parenting().GetUnmoveColliderPart();
		GameController()->m_runtimeObjectCreator->CreatePendingFblObject(cooked, place,
			Owner()->RootTransform().LocalPos(), "", true, false,
			[food = Ref(this), isOnSurface = surface != nullptr](FblObject* created) {
				if (food) food->GiveWay(created, isOnSurface);
			});
	}
	void GiveWay(FblObject* created, bool isOnSurface) {
		m_isCooking = false;
		if (!created) return;
		if (isOnSurface && created->Bottom())
			created->RootTransform().SetLocalY(std::fabs(created->Bottom()->NormalizedBottomPos().y));
		Owner()->PuffInto.push_back(created->Object().name);
		GameController()->GetDestructionController().ToTrash(*Owner());
	}

	void Brown() {
		if (Sfx()) Sfx()->PlaySound("cooking_food", nullptr, 1, 0, false, 0.1f); // one for all that brown together
		if (m_foodSprites.empty() || !m_foodSprites[0]) return;
		m_colorChanger = std::make_shared<InterpolationColor>(
			Timing(m_colorChangeInterval), m_foodSprites[0]->color, ToColor(m_cookedColor), true);
		m_colorChanger->OnLerp([this](Color color) { SetColor(color); });
		m_colorChanger->OnDone([this] { m_colorChanger = nullptr; });
	}
	void SetColor(Color color) {
		for (SpriteRenderer* sprite : m_foodSprites)
			if (sprite) sprite->color = color;
	}
};

COMPONENT(FblCookFood)

} // namespace Kestrane::Fablion
