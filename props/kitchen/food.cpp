#include "engine/classes.h"
#include "engine/log.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "props/constants.h"
#include "props/home/garbage_filter.h"
#include "props/kitchen/cooker.h"
#include "roleplay/authoring/pictures.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/model/constants.h"
#include "roleplay/model/prefab_path.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// ---- Cooked

// What a food becomes in one kind of cooker.
struct CookedResult {
	CookerType m_cookWith = CookerType::Grill;
	std::string m_prefabPath; // below "Prefabs/Objects/"
	void List(Fields& f) { f("m_cookWith", m_cookWith), f("m_prefabPath", m_prefabPath); }
};

// Turns into what it becomes in that cooker, or just gets brown.
class FblCookFood : public FblComponentActive, public ICookable {
	static constexpr float m_colorChangeInterval = 0.3f;
	std::vector<Ref<SpriteRenderer>> m_foodSprites; // none: all
	Color32 m_cookedColor{166, 95, 0, 255};
	RoutineHandle m_browning;
	std::vector<int> m_savedColor;
	bool m_isCooking = false;

public:
	std::vector<CookedResult> m_results;

	void Authored(Fields& f) override {
		f("m_foodSprites", m_foodSprites), f("m_cookedColor", m_cookedColor), f("m_results", m_results);
	}
	void InitComponent() override {
		if (!m_foodSprites.empty()) return;
		for (SpriteRenderer* sprite : Object().GetAllBelow<SpriteRenderer>())
			if (sprite->Object().name != "Shade") m_foodSprites.push_back(sprite);
	}
	void Saved(Fields& f) override {
		if (!m_foodSprites.empty() && m_foodSprites[0]) {
			Color32 c = m_browning.IsRunning() ? m_cookedColor : ToColor32(m_foodSprites[0]->color);
			m_savedColor = {c.r, c.g, c.b, c.a};
		}
		f("m_cookedColor", m_savedColor);
	}
	void OnLoaded() override {
		if (m_savedColor.size() != 4) return;
		auto byte = [&](size_t i) { return uint8_t(std::clamp(m_savedColor[i], 0, 255)); };
		SetColor(ToColor(Color32{byte(0), byte(1), byte(2), byte(3)}));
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
		SceneObject* cooked = LoadTemplate(Constants::ResourceObjects + path);
		if (!cooked) return;
		m_isCooking = true;
		bool isInDish = Owner()->Parenting().Parent() != cooker.Owner(); // it stays there
		FblUnmoveColliderPart* place = isInDish ? nullptr : cooker.CookerSurface();
		if (!place) place = Owner()->Parenting().GetUnmoveColliderPart();
		GameController()->m_runtimeObjectCreator->CreatePendingFblObject(cooked, place,
			Owner()->RootTransform().LocalPos(), "", true, false, [food = Ref(this)](FblObject* created) {
				if (food) food->PutInstead(created);
			});
	}
	void PutInstead(FblObject* created) {
		m_isCooking = false;
		if (!created) return;
		created->RootTransform().SetLocalScale({1, 1}); // also in a pot that is still as large as in the hand
		auto* surface = dynamic_cast<FblSurfacePart*>(created->Parenting().GetUnmoveColliderPart());
		if (surface && created->Bottom()) StandOn(*surface->GetCollider2D(), *created);
		Owner()->PuffInto.push_back(created->Object().name);
		GameController()->GetDestructionController().ToTrash(*Owner());
	}
	// Larger than when it was raw, it would hang over the plate's edge.
	static void StandOn(const BoxCollider2D& dish, FblObject& cooked) {
		float room = std::max((dish.size.x - cooked.Bottom()->Box2D()->size.x) / 2, 0.0f);
		float x = std::clamp(cooked.RootTransform().LocalPos().x, dish.offset.x - room, dish.offset.x + room);
		cooked.RootTransform().SetLocalPos({x, std::fabs(cooked.Bottom()->NormalizedBottomPos().y)});
	}

	void Brown() {
		if (Sfx()) Sfx()->PlaySound("cooking_food", nullptr, 1, 0, false, 0.1f); // one for all that brown together
		if (m_foodSprites.empty() || !m_foodSprites[0]) return;
		Restart(m_browning,
			Glide(m_foodSprites[0]->color, ToColor(m_cookedColor), m_colorChangeInterval,
				[this](Color color) { SetColor(color); }));
	}
	void SetColor(Color color) {
		for (SpriteRenderer* sprite : m_foodSprites)
			if (sprite) sprite->color = {color.r, color.g, color.b, sprite->color.a}; // a flame that's out stays out
	}
};

// ---- Cut

enum class CookingUtensil { Knife, Grater, Scissor };
static std::span<const char* const> NamesOf(CookingUtensil) {
	static const char* const names[] = {"Knife", "Grater", "Scissor"};
	return names;
}

class FblCookingUtensil : public FblComponentActive, public IStartDragListener {
public:
	void Authored(Fields& f) override { f("m_utensilType", m_utensilType); }
	void OnStartDrag() override {
		if (m_utensilType == CookingUtensil::Knife) PlaySound("knife_slide");
	}
	CookingUtensil m_utensilType = CookingUtensil::Knife;
};

struct ChopOption {
	CookingUtensil m_utensilType = CookingUtensil::Knife;
	std::string m_chopInto; // a template below "Prefabs/Objects/"
	int m_chopQty = 1;
	void List(Fields& f) { f("m_utensilType", m_utensilType), f("m_chopInto", m_chopInto), f("m_chopQty", m_chopQty); }
};

// Falls apart when something sharp is drawn over it.
class FblChopable : public FblComponentActive, public IPlaceColliderTrigger {
public:
	std::vector<ChopOption> m_chopOptions;

	void Authored(Fields& f) override { f("m_chopOptions", m_chopOptions); }
	void OnItemDragged(const ColliderTriggerData& data) override {
		LogInfo("chopable on dragged");
		auto* utensil = data.IsMover(ObjectType::Knife) ? data.mover.GetFblComponent<FblCookingUtensil>() : nullptr;
		if (utensil && data.place == Constants::ColliderChopable) SpawnCut(utensil->m_utensilType);
	}

private:
	void SpawnCut(CookingUtensil type) {
		auto option = std::ranges::find(m_chopOptions, type, &ChopOption::m_utensilType);
		if (option == m_chopOptions.end() || !GameController() || Owner()->Trashed) return;
		SceneObject* piece = LoadTemplate(Constants::ResourceObjects + option->m_chopInto);
		if (!piece) return;
		FblUnmoveColliderPart* place = Owner()->Parenting().GetUnmoveColliderPart();
		Vector2 at = Owner()->RootTransform().LocalPos();
		GameController()->GetDestructionController().ToTrashParentOnly(*Owner());
		for (int i = 0; i < option->m_chopQty; i++)
			GameController()->m_runtimeObjectCreator->CreatePendingFblObject(piece, place,
				{at.x + RandomFloat(-1, 1), at.y}, "", true, false,
				[food = Ref(Owner()), place = Ref(place)](FblObject* created) {
					if (!created) return;
					if (food) food->PuffInto.push_back(created->Object().name);
					auto* board = dynamic_cast<FblSurfacePart*>(place.Get());
					if (board) LetFall(*created, board); // however full it is
					else LetGo(*created);
				});
	}
};

// ---- The short form

// What becomes of a food in each cooker, and under a knife: templates in Foods/. "any" is for all other cookers;
// without a word for one it gets brown there.
//
//	"Becomes": { "pot": "PotatoBoiled", "any": "PotatoBaked", "knife": "PotatoSlice", "pieces": 3 }
class Becomes : public Builder {
	std::string m_grill, m_pot, m_pan, m_toaster, m_oven, m_conveyor, m_any, m_knife, m_grater, m_scissors;
	int m_pieces = 2;

public:
	void Authored(Fields& f) override {
		f("grill", m_grill), f("pot", m_pot), f("pan", m_pan), f("toaster", m_toaster), f("oven", m_oven);
		f("conveyor", m_conveyor), f("any", m_any), f("knife", m_knife), f("grater", m_grater);
		f("scissors", m_scissors), f("pieces", m_pieces);
	}
	void Build(SceneObject& object) override {
		object.Add<PrefabPath>();
		object.Add<FblGarbageFilter>().m_garbageID = "food"; // for the bin with the apple core
		auto& cooked = object.Add<FblCookFood>();
		if (m_conveyor.empty()) m_conveyor = m_oven.empty() ? m_grill : m_oven;
		const std::string* in[] = {&m_grill, &m_pot, &m_pan, &m_toaster, &m_oven, &m_conveyor}; // as CookerType
		for (size_t i = 0; i < std::size(in); i++) {
			const std::string& result = in[i]->empty() ? m_any : *in[i];
			if (!result.empty()) cooked.m_results.push_back({CookerType(i), "Foods/" + result});
		}

		for (std::string* other : {&m_grater, &m_scissors})
			if (other->empty()) *other = m_knife;
		std::vector<ChopOption> cuts;
		const std::string* by[] = {&m_knife, &m_grater, &m_scissors}; // as CookingUtensil
		for (size_t i = 0; i < std::size(by); i++)
			if (!by[i]->empty()) cuts.push_back({CookingUtensil(i), "Foods/" + *by[i], m_pieces});
		if (cuts.empty()) return;
		object.Add<FblChopable>().m_chopOptions = cuts;
		AddCutPlace(object);
	}

private:
	static void AddCutPlace(SceneObject& object) {
		SceneObject* picture = object.Find("Parts/Picture");
		if (!picture) return;
		SceneObject& part =
			AddChild(object, Constants::ColliderChopable, picture->LocalPosition().XY(), Constants::LayerCollider);
		part.Add<SortingGroup>();
		auto& box = part.Add<BoxCollider2D>();
		box.size = picture->Get<SpriteRenderer>()->sprite->size;
		box.SetEnabled(false); // on while something sharp is dragged
		object.Add<FblPlaceCollider>().m_unmoveCollideableData.push_back(
			UnmoveCollideableData(part.Add<FblPlaceColliderPart>()));
	}
};

COMPONENT(FblCookFood)
COMPONENT(FblCookingUtensil)
COMPONENT(FblChopable)
BUILDER(Becomes)

} // namespace Kestrane::Fablion
