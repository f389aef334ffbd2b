#include "engine/draw.h"
#include "engine/batch.h"
#include "engine/classes.h"
#include "engine/interface.h"
#include "engine/particles.h"
#include "engine/text.h"
#include "engine/world.h"

// ---- Components

void Renderer::Authored(Fields& f) { f("order", order), f("color", color), f("mask", mask); }
void SortingGroup::Authored(Fields& f) { f("order", order); }
void SpriteMask::Authored(Fields& f) { f("sprite", sprite), f("limitsOthers", limitsOthers); }

void SpriteRenderer::Authored(Fields& f) {
	Renderer::Authored(f);
	f("sprite", sprite);
	f("material", material);
}

Bounds SpriteRenderer::WorldBounds() const {
	if (!sprite) return {Object().Position(), {}};
	return BoundsOf(Object(), {-sprite->size.x / 2, -sprite->size.y / 2, sprite->size.x, sprite->size.y});
}

// What is cut or faint hides nothing. What is nearly gone isn't there (a shadow, too), nor is a folded door.
Cover SpriteRenderer::CoverAt(Vector2 worldPoint) const {
	const Matrix& place = Object().ToWorld();
	bool hasSize = place.xx * place.yy != place.xy * place.yx;
	if (!IsRunning() || !sprite || !hasSize || color.a < 0.25f) return Cover::None;
	bool isWhole = mask == MaskInteraction::None && color.a > 0.9f;
	return std::min(sprite->CoverAt(Object().PointToLocal(worldPoint)), isWhole ? Cover::Opaque : Cover::Glass);
}

// Its orders and places in the tree, from the outermost sorting group to the innermost: the larger one is in front.
static std::vector<int> DrawingPlace(const SceneObject& object, int order) {
	std::vector<int> place;
	for (const SceneObject* at = &object; at; at = at->Parent()) {
		if (auto* group = at->Get<SortingGroup>()) place.push_back(std::exchange(order, group->order));
		place.push_back(at->SiblingIndex());
	}
	place.push_back(order);
	std::ranges::reverse(place);
	return place;
}

bool Renderer::IsBehind(const Renderer& other) const {
	return DrawingPlace(Object(), order) < DrawingPlace(other.Object(), other.order);
}
bool Renderer::IsInFrontOf(const SceneObject& group) const {
	return DrawingPlace(group, 0) < DrawingPlace(Object(), order);
}

Bounds BoundsOf(const SceneObject& object, Rect area) {
	const Matrix& m = object.ToWorld();
	Vector2 middle = m.Apply({area.x + area.width / 2, area.y + area.height / 2});
	Vector2 size{std::fabs(m.xx * area.width) + std::fabs(m.yx * area.height),
		std::fabs(m.xy * area.width) + std::fabs(m.yy * area.height)};
	return {{middle, object.Position().z}, size};
}

// ---- Drawing

namespace {

enum class Kind : uint8_t { Other, Sprite, Image, Text, Particles, Mask, SortingGroup, CanvasGroup, ClipArea };

Kind FindKind(const Component& component) {
	if (dynamic_cast<const SpriteRenderer*>(&component)) return Kind::Sprite;
	if (dynamic_cast<const Image*>(&component)) return Kind::Image;
	if (dynamic_cast<const Text*>(&component)) return Kind::Text;
	if (dynamic_cast<const ParticleSystem*>(&component)) return Kind::Particles;
	if (dynamic_cast<const SpriteMask*>(&component)) return Kind::Mask;
	if (dynamic_cast<const SortingGroup*>(&component)) return Kind::SortingGroup;
	if (dynamic_cast<const CanvasGroup*>(&component)) return Kind::CanvasGroup;
	if (dynamic_cast<const ClipArea*>(&component)) return Kind::ClipArea;
	return Kind::Other;
}

// Every component of the scene is asked for every picture, and a cast takes long. So each class is asked once.
Kind KindOf(const Component& component) {
	struct Known {
		const std::type_info* type = nullptr;
		Kind kind = Kind::Other;
	};
	static Known known[1024];
	const std::type_info* type = &typeid(component);
	Known& entry = known[(reinterpret_cast<uintptr_t>(type) >> 4) % std::size(known)];
	if (entry.type != type) entry = {type, FindKind(component)};
	return entry.kind;
}

// What is drawn one after the other: a renderer, or a group within this one.
struct Entry {
	int64_t place; // the order, then the place in the tree
	const Component* component;
	float opacity;
	Kind kind;
	int group;
	int clip;
};

struct Group {
	std::vector<Entry> entries;
	std::vector<std::pair<const SpriteMask*, int>> masks; // with their clips
};

// The stencil's bits of the masks around a renderer: for those with a mask interaction, and for all others.
struct Limits {
	uint8_t masked = 0, others = 0;
};

// Faded together with the groups above it. Colours are clamped here and nowhere else.
Color32 Faded(Color color, float opacity) {
	color.a = std::clamp(color.a, 0.0f, 1.0f) * opacity;
	return ToColor32(color);
}

Rect WholeOf(const Sprite& sprite) { return {-sprite.size.x / 2, -sprite.size.y / 2, sprite.size.x, sprite.size.y}; }

// A stretch of a picture and where it's drawn: starts and lengths.
struct Cut {
	Vector2 from, to;
};

// What lies before and after the two lines keeps its size; without lines nothing does.
std::array<Cut, 3> CutUp(float size, Vector2 lines, float length) {
	if (lines.x == lines.y) lines = {0, size};
	float before = lines.x, after = size - lines.y, between = std::max(length - before - after, 0.0f);
	return {{{{0, before}, {0, before}}, {{before, lines.y - before}, {before, between}},
		{{lines.y, after}, {before + between, after}}}};
}

} // namespace

struct Drawing::Body {
	SDL_Window* window;
	std::shared_ptr<Batch> batch;
	TexturePtr white = std::make_shared<Texture>(1, 1);
	std::vector<Group> groups; // of this picture; they keep their memory for the next
	int groupCount = 0;
	float pixelsPerUnit = 1;
	long scenes = -1;

	int NewGroup() {
		if (groupCount == int(groups.size())) groups.emplace_back();
		groups[groupCount].entries.clear();
		groups[groupCount].masks.clear();
		return groupCount++;
	}

	void AddEntry(int group, int order, Entry entry) {
		auto& entries = groups[group].entries;
		entry.place = (int64_t(order) << 32) + int64_t(entries.size());
		entries.push_back(entry);
	}

	void Gather(const SceneObject& object, int group, float opacity, int clip) {
		if (!object.IsSelfActive()) return;
		bool hasRenderers = false;
		for (auto& component : object.Components()) {
			Kind kind = KindOf(*component);
			if (kind == Kind::Other || !component->IsRunning()) continue;
			if (kind == Kind::CanvasGroup) {
				opacity *= std::clamp(static_cast<CanvasGroup&>(*component).alpha, 0.0f, 1.0f);
			} else if (kind == Kind::ClipArea) {
				auto* rect = object.Get<RectTransform>();
				if (!rect) continue;
				Bounds area = BoundsOf(object, rect->LocalRect());
				clip = batch->AddClip(clip, {area.Min().x, area.Min().y, area.size.x, area.size.y});
			} else if (kind == Kind::SortingGroup) {
				int inner = NewGroup();
				AddEntry(group, static_cast<SortingGroup&>(*component).order, {0, component.get(), 1, kind, inner, 0});
				group = inner;
			} else {
				hasRenderers = true;
			}
		}
		if (opacity <= 0) return;
		if (hasRenderers) GatherRenderers(object, group, opacity, clip);
		for (size_t i = 0; i < object.ChildCount(); i++) Gather(object.Child(i), group, opacity, clip);
	}

	void GatherRenderers(const SceneObject& object, int group, float opacity, int clip) {
		for (auto& component : object.Components()) {
			Kind kind = KindOf(*component);
			if (kind == Kind::Other || kind >= Kind::SortingGroup || !component->IsRunning()) continue;
			if (kind == Kind::Mask) {
				groups[group].masks.emplace_back(static_cast<const SpriteMask*>(component.get()), clip);
				continue;
			}
			auto& renderer = static_cast<const Renderer&>(*component);
			if (renderer.color.a > 0) AddEntry(group, renderer.order, {0, &renderer, opacity, kind, 0, clip});
		}
	}

	// Masks have a bit of the stencil for as long as their group is drawn: it acts on all within and on nothing else.
	// With more than eight groups of masks in each other the innermost share one.
	void DrawGroup(int index, Limits limits, int depth) {
		Group& group = groups[index];
		auto byPlace = [](const Entry& a, const Entry& b) { return a.place < b.place; };
		if (!std::ranges::is_sorted(group.entries, byPlace)) std::ranges::sort(group.entries, byPlace);
		auto bit = uint8_t(1 << std::min(depth, 7));
		DrawMasks(group, {nullptr, Stencil::Set, bit});
		if (!group.masks.empty()) {
			(group.masks.front().first->limitsOthers ? limits.others : limits.masked) |= bit;
			depth++;
		}
		for (const Entry& entry : group.entries) {
			if (entry.kind == Kind::SortingGroup) DrawGroup(entry.group, limits, depth);
			else DrawEntry(entry, limits);
		}
		DrawMasks(group, {nullptr, Stencil::Clear, bit});
	}

	void DrawMasks(const Group& group, Look look) {
		for (auto& [mask, clip] : group.masks) {
			look.clip = clip;
			if (mask->sprite) batch->Add(*mask->sprite, mask->Object().ToWorld(), {}, look);
		}
	}

	void DrawEntry(const Entry& entry, Limits limits) {
		auto& renderer = static_cast<const Renderer&>(*entry.component);
		Look look{.clip = entry.clip};
		if (renderer.mask == MaskInteraction::VisibleInside) {
			if (!limits.masked) return;
			look.stencil = Stencil::Inside, look.bits = limits.masked;
		} else if (renderer.mask == MaskInteraction::VisibleOutside && limits.masked) {
			look.stencil = Stencil::Outside, look.bits = limits.masked;
		} else if (renderer.mask == MaskInteraction::None && limits.others) {
			look.stencil = Stencil::Inside, look.bits = limits.others;
		}
		if (entry.kind == Kind::Sprite) {
			auto& it = static_cast<const SpriteRenderer&>(renderer);
			if (it.material && it.material->kind != Material::Default) look.material = it.material.get();
			if (it.sprite) batch->Add(*it.sprite, it.Object().ToWorld(), Faded(it.color, entry.opacity), look);
		} else if (entry.kind == Kind::Image) {
			DrawImage(static_cast<const Image&>(renderer), entry.opacity, look);
		} else if (entry.kind == Kind::Text) {
			DrawText(static_cast<const Text&>(renderer), entry.opacity, look);
		} else {
			DrawParticles(static_cast<const ParticleSystem&>(renderer), entry.opacity, look);
		}
	}

	// Stretched over its rectangle; without a picture the rectangle itself.
	void DrawImage(const Image& image, float opacity, Look look) {
		auto* rect = image.Object().Get<RectTransform>();
		if (!rect) return;
		Rect area = rect->LocalRect();
		Color32 color = Faded(image.color, opacity);
		if (!image.sprite) return batch->Add(white, {0, 0, 1, 1}, image.Object().ToWorld(), area, color, look);
		if (image.stretchX != Vector2() || image.stretchY != Vector2()) return DrawFrame(image, area, color, look);
		DrawPart(image, WholeOf(*image.sprite), area, color, look);
	}

	void DrawPart(const Image& image, Rect from, Rect to, Color32 color, Look look) {
		Matrix stretch;
		stretch.xx = to.width / from.width;
		stretch.yy = to.height / from.height;
		stretch.origin = {to.x - from.x * stretch.xx, to.y - from.y * stretch.yy};
		batch->Add(*image.sprite, image.Object().ToWorld() * stretch, color, look, &from);
	}

	// In nine parts: what lies outside the lines keeps its size.
	void DrawFrame(const Image& image, Rect area, Color32 color, Look look) {
		const Sprite& sprite = *image.sprite;
		Vector2 size = sprite.pixelSize, x = image.stretchX, y{size.y - image.stretchY.y, size.y - image.stretchY.x};
		Rect whole = WholeOf(sprite);
		float unit = whole.width / size.x;
		for (Cut column : CutUp(size.x, x, area.width)) {
			for (Cut row : CutUp(size.y, y, area.height)) {
				if (column.from.y <= 0 || row.from.y <= 0) continue;
				Rect from{whole.x + column.from.x * unit, whole.y + row.from.x * unit, column.from.y * unit,
					row.from.y * unit};
				Rect to{area.x + column.to.x, area.y + row.to.x, column.to.y, row.to.y};
				DrawPart(image, from, to, color, look);
			}
		}
	}

	void DrawText(const Text& text, float opacity, Look look) {
		const Matrix& place = text.Object().ToWorld();
		const TextLayout& layout = LayOut(text);
		Color32 color = Faded(text.color, opacity);
		float pixels = layout.letterSize * std::hypot(place.yx, place.yy) * pixelsPerUnit;
		for (const Letter& letter : layout.letters) {
			const LetterPicture& picture = PictureOf(letter, pixels);
			if (!picture.texture) continue;
			float unit = layout.letterSize;
			Rect area{letter.pen.x + picture.area.x * unit, letter.pen.y + picture.area.y * unit,
				picture.area.width * unit, picture.area.height * unit};
			batch->Add(picture.texture, picture.uv, place, area, color, look);
		}
	}

	void DrawParticles(const ParticleSystem& system, float opacity, Look look) {
		if (system.sprites.empty() || system.Particles().empty()) return;
		Matrix space = system.Space();
		for (const auto& particle : system.Particles()) {
			const SpritePtr& sprite = system.sprites[size_t(particle.sprite) % system.sprites.size()];
			if (!sprite) continue;
			float scale = particle.size / std::max(sprite->size.x, sprite->size.y);
			float cosine = std::cos(ToRadians(particle.angle)) * scale,
				  sine = std::sin(ToRadians(particle.angle)) * scale;
			Matrix place{cosine, sine, -sine, cosine, particle.position};
			batch->Add(*sprite, space * place, Faded(particle.color, opacity), look);
		}
	}
};

Drawing::Drawing(SDL_Window* window) : m_body(std::make_unique<Body>()) { m_body->window = window; }
Drawing::~Drawing() = default;

Color Drawing::Gather(float width, float height) {
	Body& body = *m_body;
	if (!body.batch) body.batch = Batch::For(body.window);
	Camera* camera = World::Exists() ? Camera::Main() : nullptr;
	float viewHeight = camera ? 2 * camera->orthographicSize : 10, viewWidth = viewHeight * width / height;
	Vector2 middle = camera ? camera->Object().Position().XY() : Vector2();
	body.pixelsPerUnit = height / viewHeight;
	if (World::Exists() && std::exchange(body.scenes, World::Current().scenes) != World::Current().scenes)
		body.batch->ForgetPictures(); // those of the last place
	body.batch->Begin({middle.x - viewWidth / 2, middle.y - viewHeight / 2, viewWidth, viewHeight}, body.pixelsPerUnit);
	if (!camera) return {0, 0, 0, 1}; // nobody looks

	body.groupCount = 0;
	int all = body.NewGroup();
	body.Gather(World::Current().Top(), all, 1, 0);
	body.Gather(World::Current().Kept(), all, 1, 0);
	body.DrawGroup(all, {}, 0);
	if (overlay) overlay(*this);
	return camera->background;
}

void Drawing::Draw(bool isLost) {
	if (!m_body->window) return;
	Vector2 size = ScreenSize();
	Color background = Gather(size.x, size.y);
	m_body->batch->PaintWindow(background, isLost);
}

TexturePtr Drawing::Picture(int width, int height) {
	if (width <= 0 || height <= 0) width = int(ScreenSize().x), height = int(ScreenSize().y);
	Color background = Gather(float(width), float(height));
	return m_body->batch->PaintPicture(background, width, height);
}

void Drawing::Write(const Text& text) { m_body->DrawText(text, 1, {}); }

void Drawing::Line(Vector2 from, Vector2 to, Color color, float width) {
	Vector2 along = to - from;
	float length = along.Length();
	if (length == 0) return;
	along = along / length;
	Matrix place{along.x, along.y, -along.y, along.x, from};
	m_body->batch->Add(m_body->white, {0, 0, 1, 1}, place, {0, -width / 2, length, width}, ToColor32(color));
}

COMPONENT(SpriteRenderer)
COMPONENT(SortingGroup)
COMPONENT(SpriteMask)
