#include "engine/classes.h"
#include "engine/resources.h"
#include "framework/string_ext.h"
#include "props/constants.h"
#include "roleplay/game_controller.h"
#include "roleplay/places/common_object_collisions.h"
#include "roleplay/scene/particle_pool.h"

// Painting by magic: each colour has its picture, which comes out on the canvas while the brush moves over it.

namespace Kestrane::Fablion {

struct MountainEaselCanvasData {
	std::string m_brushID;   // a colour
	std::string m_brushPath; // its picture, below "Sprites/"
	void List(Fields& f) { f("m_brushID", m_brushID), f("m_brushPath", m_brushPath); }
};

class FblMountainEasel;

class FblPaintBrush : public FblComponentActive, public IUpdateableComponent {
	Vector2 m_lastPosition;

public:
	void Authored(Fields& f) override { f("m_drawID", m_drawID); }
	void UpdateComponent(float dt) override;

	std::string m_drawID;                         // its colour; empty: dry
	std::vector<Ref<FblMountainEasel>> m_touched; // it paints on the last one
};

class FblMountainEasel : public FblComponentActive, public IPlaceColliderTrigger {
	static constexpr float m_alphaIncMod = 0.5f; // of the picture, for each second of brushing
	Ref<SpriteRenderer> m_picture;
	std::vector<MountainEaselCanvasData> m_canvasData;
	std::string m_currentDraw; // the colour of the picture

public:
	void Authored(Fields& f) override { f("m_picture", m_picture), f("m_canvasData", m_canvasData); }
	void AfterInitComponent() override {
		if (m_picture) m_picture->color.a = 0;
	}
	void Saved(Fields& f) override {
		f("m_currentDraw", m_currentDraw);
		if (m_picture) f("m_alpha", m_picture->color.a);
	}
	void OnLoaded() override { SetPic(m_currentDraw); }

	void OnItemDragged(const ColliderTriggerData& data) override {
		auto* brush = data.mover.GetFblComponent<FblPaintBrush>();
		if (!brush || !m_picture) return;
		brush->m_touched.push_back(this);
		CheckPicWithBrush(*brush);
		if (m_picture->color.a < 1 && Sfx()) Sfx()->PlaySound("pen_paper", nullptr, 1, 0, true);
	}
	void OnRemoveItem(const ColliderTriggerData& data) override {
		if (auto* brush = data.mover.GetFblComponent<FblPaintBrush>()) std::erase(brush->m_touched, this);
	}

	const MountainEaselCanvasData* GetDataById(const std::string& id) const {
		auto found = std::ranges::find(m_canvasData, id, &MountainEaselCanvasData::m_brushID);
		return found == m_canvasData.end() ? nullptr : &*found;
	}
	void UpdateAlpha(float dt) {
		float before = m_picture->color.a;
		m_picture->color.a = std::clamp(before + dt * m_alphaIncMod, 0.0f, 1.0f);
		if (before >= 1 || m_picture->color.a < 1) return;
		GameController()->m_particlePool->PlayParticle("WhiteBlink", Owner());
		StopSound("pen_paper");
	}

private:
	// Another colour begins another picture.
	void CheckPicWithBrush(const FblPaintBrush& brush) {
		if (m_currentDraw == brush.m_drawID || !SetPic(brush.m_drawID)) return;
		m_currentDraw = brush.m_drawID;
		if (m_picture->color.a > 0) PuffAt(*Owner());
		m_picture->color.a = 0;
	}
	bool SetPic(const std::string& id) {
		auto* data = GetDataById(id);
		SpritePtr picture = data && m_picture ? LoadSprite(Constants::ResourcesSprite + data->m_brushPath) : nullptr;
		if (picture) m_picture->sprite = picture;
		return picture != nullptr;
	}
};

void FblPaintBrush::UpdateComponent(float dt) {
	Vector2 position = Owner()->RootTransform().LocalPos();
	if (position == m_lastPosition) return;
	FblMountainEasel* easel = m_touched.empty() ? nullptr : m_touched.back();
	if (easel && easel->GetDataById(m_drawID)) easel->UpdateAlpha(dt);
	m_lastPosition = position;
}

// Shows the colour on the brush, and remembers it.
class FblPaintBrushChanger : public FblComponentActive {
	struct BrushColorID {
		std::string m_colorId;
		SpritePtr m_sprite; // the tip in that colour
		void List(Fields& f) { f("m_colorId", m_colorId), f("m_sprite", m_sprite); }
	};
	Ref<SpriteRenderer> m_spriteRenderer;
	std::vector<BrushColorID> m_colorId;
	Ref<FblPaintBrush> m_paintBrush;

public:
	void Authored(Fields& f) override { f("m_spriteRenderer", m_spriteRenderer), f("m_colorId", m_colorId); }
	void AfterInitComponent() override { m_paintBrush = Owner()->GetFblComponent<FblPaintBrush>(); }
	void Saved(Fields& f) override {
		std::string id = m_paintBrush ? m_paintBrush->m_drawID : "";
		f("m_lastColorId", id);
		ChangeColor(id);
	}

	void ChangeColor(const std::string& id) {
		if (m_paintBrush) m_paintBrush->m_drawID = id;
		auto isSame = [&](auto& color) { return StringExt::ToLower(color.m_colorId) == StringExt::ToLower(id); };
		auto found = std::ranges::find_if(m_colorId, isSame);
		if (m_spriteRenderer) m_spriteRenderer->sprite = found == m_colorId.end() ? nullptr : found->m_sprite;
	}
};

// Wells of colour to dip a brush into.
class FblPaintBrushPalleteColor : public FblComponentActive, public IInk, public IPlaceColliderTrigger {
	struct PalleteColor {
		std::string m_colorId;
		Ref<FblPlaceColliderPart> m_collider;
		void List(Fields& f) { f("m_colorId", m_colorId), f("m_collider", m_collider); }
	};
	std::vector<PalleteColor> m_pallete;

public:
	void Authored(Fields& f) override { f("m_pallete", m_pallete); }
	void OnDip(FblObject& pen, FblPlaceColliderPart& touched) override {
		auto* brush = pen.GetFblComponent<FblPaintBrushChanger>();
		auto well = std::ranges::find(m_pallete, &touched, [](auto& color) { return color.m_collider.Get(); });
		if (brush && well != m_pallete.end()) brush->ChangeColor(well->m_colorId);
	}
	void OnItemDragged(const ColliderTriggerData& data) override { // a pen dips its tip
		auto* well = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (well && !data.mover.GetFblComponent<IPen>()) OnDip(data.mover, *well);
	}
};

COMPONENT(FblMountainEasel)
COMPONENT(FblPaintBrush)
COMPONENT(FblPaintBrushChanger)
COMPONENT(FblPaintBrushPalleteColor)

} // namespace Kestrane::Fablion
