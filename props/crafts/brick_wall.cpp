#include "engine/classes.h"
#include "framework/canvas_drawing.h"
#include "framework/string_ext.h"
#include "props/crafts/canvas_file.h"
#include "props/crafts/wall_tool.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Takes the colour of whatever tool is moved over it: paint from the roller, cement from the trowel.
class FblDrawableBrickWall : public FblComponentActive, public IPlaceColliderTrigger {
	Ref<SpriteRenderer> m_drawableRenderer; // the layer of paint
	SpritePtr m_originalTexture;            // as large as that layer
	SpritePtr m_brushTexture;
	std::vector<Color32> m_brushPixels;
	std::optional<CanvasDrawing> m_drawController; // none without the pictures
	Ref<IBrickWallDrawingTool> m_currentDrawingTool;
	Color32 m_color{123, 2, 89, 255};
	Vector2 m_lastDragPos;
	bool m_hasPainted = false; // with this touch of the tool
	bool m_hasTexture = false; // there is something to keep
	CanvasFile m_file;

public:
	void Authored(Fields& f) override {
		f("m_drawableRenderer", m_drawableRenderer), f("m_originalTexture", m_originalTexture);
		f("m_brushTexture", m_brushTexture);
	}
	void InitComponent() override {
		if (!m_drawableRenderer || !m_originalTexture || !m_brushTexture) return;
		TexturePtr brush = ToTexture(*m_brushTexture);
		m_brushPixels = brush->pixels;
		m_drawController.emplace(CanvasDrawing::InitOptions{
			m_drawableRenderer, ToTexture(*m_originalTexture), {}, {brush->width, brush->height}});
		m_drawController->Init("Paint Texture");
	}

	// ---- A tool comes and goes

	void OnItemDragged(const ColliderTriggerData& data) override {
		auto* tool = data.mover.GetFblComponent<IBrickWallDrawingTool>();
		if (!tool) return;
		m_currentDrawingTool = tool;
		m_color = ToColor32(tool->SelectedColor());
		tool->OnMove[this] = [this](Vector2) { DrawProgress(); };
		tool->OnColorChange[this] = [this](Color32 color) { m_color = color; };
		tool->OnStartDraw(StringExt::ToLower(Owner()->Object().name));
	}
	void OnRemoveItem(const ColliderTriggerData&) override {
		if (m_currentDrawingTool)
			m_currentDrawingTool->OnMove.Erase(this), m_currentDrawingTool->OnColorChange.Erase(this);
		m_currentDrawingTool = nullptr;
		m_hasPainted = false;
	}

	// ---- The paint stays

	std::string ComponentSave(IDataSerializer& serializer, GameDataModel::ObjectData&, bool isEditorSave) override {
		return isEditorSave ? "" : m_file.Save(serializer, *Owner(), m_hasTexture ? &Paint() : nullptr);
	}
	void ComponentJsonRead(const std::string& name, IDataSerializer& serializer) override {
		if (!m_drawController) return;
		TexturePtr saved = m_file.Load(serializer, name, Paint());
		if (!saved) return;
		Paint().pixels = saved->pixels;
		Paint().Apply();
		m_hasTexture = true;
	}

private:
	Texture& Paint() const { return *m_drawableRenderer->sprite->texture; }

	void DrawProgress() {
		if (!m_drawController || !m_currentDrawingTool || !m_currentDrawingTool->CanDraw()) return;
		CheckPointerAndStamp(m_currentDrawingTool->PointingPosition()->Position().XY());
	}

	// A fast stroke is filled up with stamps, back to where the last one was.
	void CheckPointerAndStamp(Vector2 position) {
		Vector2 back = m_lastDragPos - position;
		if (back == Vector2()) return;
		std::vector<Vector2> positions{position};
		Vector2Int brush = m_drawController->GetOptions().BrushSize;
		float gap = std::hypot(float(brush.x), float(brush.y)) / 500;
		if (m_hasPainted && back.Length() > 5 * gap)
			for (float t = 0, step = gap / back.Length(); t < 1;) {
				t += step;
				positions.push_back(position + back * std::min(t, 1.0f));
			}
		bool isOnWall = m_drawController->Paint(
			positions, [this](Vector2Int) { return m_brushPixels; },
			[this](Color32, int alpha) {
				return Color32{m_color.r, m_color.g, m_color.b, uint8_t(alpha)};
			});
		m_hasTexture |= isOnWall;
		m_hasPainted = true;
		m_lastDragPos = position;
	}
};

COMPONENT(FblDrawableBrickWall)

} // namespace Kestrane::Fablion
