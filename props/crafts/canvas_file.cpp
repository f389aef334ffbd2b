#include "props/crafts/canvas_file.h"
#include "roleplay/game_controller.h"
#include "roleplay/scene/game_persister.h"

namespace Kestrane::Fablion {

static std::string PathOf(const std::string& name) { return "Canvas/" + name; }

// As a part of a path, which it can't leave.
static std::string Plain(std::string name) {
	std::ranges::replace_if(
		name, [](char c) { return c == '/' || c == '\\' || c == '.'; }, '_');
	return name;
}

std::string CanvasFile::Save(IDataSerializer& serializer, const FblObject& surface, const Texture* drawing) {
	std::string path;
	if (drawing) {
		const std::string& home = surface.OriginalScene;
		path = Plain(home.empty() ? surface.SceneController()->FblGamePersister()->SceneName() : home) +
			"/Texture_Of_" + Plain(surface.Object().name) + ".png";
		if (path == m_latestPath && drawing->pixels == m_latest) return path;
		serializer.SaveContent(drawing->ToPng(), PathOf(path));
		m_latest = drawing->pixels;
	} else if (m_latest.empty()) {
		return m_latestPath; // what couldn't be read today may be there tomorrow
	}
	if (!m_latestPath.empty() && m_latestPath != path) serializer.Delete(PathOf(m_latestPath));
	return m_latestPath = path;
}

TexturePtr CanvasFile::Load(IDataSerializer& serializer, const std::string& name, const Texture& canvas) {
	if (!IsInnerPath(name)) return nullptr;
	m_latestPath = name;
	auto png = serializer.LoadContent(PathOf(name));
	TexturePtr drawing = png ? Texture::FromPng(*png) : nullptr;
	bool fits = drawing && drawing->width == canvas.width && drawing->height == canvas.height;
	if (!fits) return nullptr;
	m_latest = drawing->pixels;
	return drawing;
}

} // namespace Kestrane::Fablion
