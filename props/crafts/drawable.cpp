#include "engine/classes.h"
#include "engine/clock.h"
#include "engine/random.h"
#include "framework/string_ext.h"
#include "props/crafts/canvas_file.h"
#include "props/crafts/pen.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/scene/particle_pool.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// Marks all pixels that a round tip covers on its way. It replaces what was there, so that a tip without colour wipes.
// Each is written once, however wide the tip: a stroke over a whole board is done within a step.
static bool DrawLine(Texture& t, Vector2 from, Vector2 to, Vector2 tip, Color32 color) {
	struct Span {
		int begin, end;
	};
	std::vector<Span> rows(size_t(t.height), {t.width, 0});
	Vector2 way = to - from, half = tip * 0.5f;
	int steps = std::max(int(std::ceil(std::max(std::abs(way.x), std::abs(way.y)))), 1);
	for (int i = 0; i <= steps; i++) {
		Vector2 at = from + way * (float(i) / float(steps));
		int last = std::min(int(std::floor(at.y + half.y)), t.height - 1);
		for (int y = std::max(int(std::ceil(at.y - half.y)), 0); y <= last; y++) {
			float up = (float(y) - at.y) / half.y, reach = half.x * std::sqrt(std::max(1 - up * up, 0.0f));
			Span& row = rows[size_t(y)];
			row.begin = std::min(row.begin, std::max(int(std::ceil(at.x - reach)), 0));
			row.end = std::max(row.end, std::min(int(std::floor(at.x + reach)) + 1, t.width));
		}
	}
	bool isOnPaper = false;
	for (int y = 0; y < t.height; y++) {
		auto [begin, end] = rows[size_t(y)];
		if (begin >= end) continue;
		std::fill_n(&t.pixels[size_t(y) * size_t(t.width) + size_t(begin)], end - begin, color);
		isOnPaper = true;
	}
	return isOnPaper;
}

// Paper or a board: whatever pen is carried over it leaves a line, and the drawing is still there on the next visit. A
// tap wipes it.
class FblDrawable : public FblComponentActive, public IPlaceColliderTrigger, public IUserInputTap {
	Ref<SpriteRenderer> m_drawableRenderer; // its parent's mask, if there is one, is the paper's shape
	SpritePtr m_firstDrawing;               // what is there before the child's first visit
	bool m_animatedClean = false;           // the sheet flies off; otherwise the drawing is gone in a puff

	Ref<FblPen> m_currentPen;
	Ref<SceneObject> m_maskTrans;
	TexturePtr m_drawTexture;
	bool m_hasTexture = false; // there is something to keep
	CanvasFile m_file;

public:
	void Authored(Fields& f) override {
		f("m_drawableRenderer", m_drawableRenderer), f("m_firstDrawing", m_firstDrawing);
		f("m_animatedClean", m_animatedClean);
	}
	void InitComponent() override {
		SceneObject* parent = m_drawableRenderer ? m_drawableRenderer->Object().Parent() : nullptr;
		if (!parent) return;
		auto* mask = parent->Get<SpriteMask>();
		Vector2 size{1, 1};
		if (mask && mask->sprite) {
			m_maskTrans = parent;
			m_drawableRenderer->mask = MaskInteraction::VisibleInside;
			size = mask->sprite->size;
		}
		GenerateTexture(int(std::lround(size.x * 100)), int(std::lround(size.y * 100)));
		if (m_firstDrawing) CopyFirstDrawing();
	}
	void OnStartGame() override { TellState(); }

	// ---- Pens come and go

	void OnItemDragged(const ColliderTriggerData& data) override {
		auto* pen = data.mover.GetFblComponent<FblPen>();
		if (!pen) return;
		m_currentPen = pen;
		pen->OnMove[this] = [this](Vector2 way) { DrawProgress(way); };
		pen->OnStartDraw(StringExt::ToLower(Owner()->Object().name));
		DrawProgress(pen->LastWay); // a touch is noticed a step late: a fast pen is in the middle of the paper by then
	}
	void OnRemoveItem(const ColliderTriggerData&) override {
		if (!m_currentPen) return;
		m_currentPen->TellMove(); // over the edge
		m_currentPen->OnMove.Erase(this);
		m_currentPen = nullptr;
	}

	void OnTap(Collider2D&) override {
		if (!m_maskTrans || !m_hasTexture) return;
		if (m_animatedClean) ThrowAway();
		else PuffAt(*Owner());
		GenerateTexture(m_drawTexture->width, m_drawTexture->height);
		SetHasTexture(false);
	}

	// ---- The drawing stays

	std::string ComponentSave(IDataSerializer& serializer, GameDataModel::ObjectData&, bool isEditorSave) override {
		if (isEditorSave) return "";
		std::string path = m_file.Save(serializer, *Owner(), m_hasTexture ? m_drawTexture.get() : nullptr);
		return path.empty() && m_firstDrawing ? "wiped" : path; // or the first drawing would come back
	}
	void ComponentJsonRead(const std::string& name, IDataSerializer& serializer) override {
		if (!m_drawTexture || name.empty()) return;
		GenerateTexture(m_drawTexture->width, m_drawTexture->height);
		TexturePtr saved = m_file.Load(serializer, name, *m_drawTexture);
		if (saved) m_drawTexture->pixels = saved->pixels;
		m_hasTexture = saved != nullptr;
	}

private:
	void GenerateTexture(int width, int height) {
		m_drawTexture = std::make_shared<Texture>(width, height);
		std::ranges::fill(m_drawTexture->pixels, Color32{255, 255, 255, 0});
		m_drawableRenderer->sprite = ToSprite(m_drawTexture);
	}
	void CopyFirstDrawing() {
		TexturePtr drawing = ToTexture(*m_firstDrawing);
		Texture& t = *m_drawTexture;
		for (int y = 0; y < t.height; y++)
			for (int x = 0; x < t.width; x++) {
				int fromX = x * drawing->width / t.width, fromY = y * drawing->height / t.height;
				t.pixels[size_t(y) * size_t(t.width) + size_t(x)] =
					drawing->pixels[size_t(fromY) * size_t(drawing->width) + size_t(fromX)];
			}
		m_hasTexture = true;
	}

	void SetHasTexture(bool hasTexture) {
		if (std::exchange(m_hasTexture, hasTexture) != hasTexture) TellState();
	}
	void TellState() { BroadcastEvent(BaseSenderEv(m_hasTexture ? "ev_drawn" : "ev_blank")); }

	void DrawProgress(Vector2 way) {
		if (!m_drawTexture || !m_currentPen || !m_currentPen->CanDraw()) return;
		Vector2 tip = m_currentPen->PointingPosition()->Position().XY();
		Color32 color = ToColor32(m_currentPen->m_color);
		if (!DrawLine(*m_drawTexture, PixelAt(tip - way), PixelAt(tip), m_currentPen->m_tipSize, color)) return;
		m_drawTexture->Apply();
		if (color.a > 0) SetHasTexture(true);
	}
	Vector2 PixelAt(Vector2 world) const {
		Vector2 at = m_drawableRenderer->Object().PointToLocal(world) * 100;
		return {
			std::round(at.x) + float(m_drawTexture->width / 2), std::round(at.y) + float(m_drawTexture->height / 2)};
	}

	void ThrowAway() {
		SceneObject& copy = GameController()->m_runtimeObjectCreator->CloneObject(
			*m_maskTrans, m_maskTrans->Parent(), "Discard_" + Owner()->Object().name, 0, true);
		Start(DiscardAnimation(&copy));
	}
	// Up it flies, and down to where it was.
	Routine DiscardAnimation(Ref<SceneObject> copy) {
		co_await NextStep();
		Vector2 speed{RandomFloat(-1.5f, 1.5f), RandomFloat(2, 5)}, at = copy->LocalPosition().XY();
		float start = at.y;
		do {
			at += speed * StepTime;
			speed.y -= 9.8f * StepTime;
			copy->SetLocalPosition(at);
			co_await NextStep();
		} while (at.y > start);
		auto& particles = *GameController()->m_particlePool;
		for (const char* effect : {"SmokePop", "Sparkle"}) particles.PlayParticle(effect, at, copy->Parent(), true);
		GameController()->m_runtimeObjectCreator->DestroyObject(*copy, true);
	}
};

COMPONENT(FblDrawable)

} // namespace Kestrane::Fablion
