#include "engine/classes.h"
#include "engine/grid.h"
#include "framework/scene_starter.h"

namespace Kestrane::Fablion {

// The studio is laid out for 16:9. On a screen of another shape its parts move once, when the scene comes up.
class ICharacterUIScreenController {
public:
	virtual ~ICharacterUIScreenController() = default;
	virtual void AdjustForIPad() = 0;
	virtual void AdjustForIpadMini() = 0;
	virtual void AdjustForAndroidCommon() {}
	virtual void AdjustForIphoneX() {}
	virtual void AdjustForSmallerDevice() = 0;
};

class CharacterUIScreenController : public Component, public ISceneController {
public:
	Ref<SceneObject> m_gameContent;
	Ref<Camera> m_mainCamera, m_characterCamera;

	void Authored(Fields& f) override {
		f("m_gameContent", m_gameContent);
		f("m_mainCamera", m_mainCamera), f("m_characterCamera", m_characterCamera);
	}

	void InitSceneController(ISceneStarter&) override {
		m_controllers = m_gameContent->GetAllBelow<ICharacterUIScreenController>();
		m_screenRatio = ScreenSize().x / ScreenSize().y;
		struct Band {
			float from, cameraSize;
			void (ICharacterUIScreenController::*adjust)();
		};
		static constexpr Band bands[] = {{2.44f, 7, &ICharacterUIScreenController::AdjustForSmallerDevice},
			{2.0f, 7, &ICharacterUIScreenController::AdjustForIphoneX},
			{1.77f, 8, &ICharacterUIScreenController::AdjustForAndroidCommon},
			{1.52f, 8, &ICharacterUIScreenController::AdjustForIpadMini},
			{1.3f, 8, &ICharacterUIScreenController::AdjustForIPad}};
		for (const Band& band : bands)
			if (m_screenRatio >= band.from) return Adjust(band.cameraSize, band.adjust);
	}

private:
	void Adjust(float cameraSize, void (ICharacterUIScreenController::*adjust)()) {
		for (Camera* camera : {m_mainCamera.Get(), m_characterCamera.Get()})
			if (camera) camera->orthographicSize = cameraSize;
		for (auto* canvas : m_gameContent->GetAllBelow<Canvas>()) canvas->LateStep(0); // places count from here on
		for (auto* controller : m_controllers) (controller->*adjust)();
	}

	std::vector<ICharacterUIScreenController*> m_controllers;
	float m_screenRatio = 0;
};

// The stage with its mirror, and who stands on it.
class ScreenControllerModifyCharacters : public Component, public ICharacterUIScreenController {
public:
	Ref<SceneObject> m_charBG, m_adultCustomization, m_kidCustomization;

	void Authored(Fields& f) override {
		f("m_charBG", m_charBG);
		f("m_adultCustomization", m_adultCustomization), f("m_kidCustomization", m_kidCustomization);
	}
	void AdjustForIPad() override { AdjustCharBG({-5.8f, 0.8f}, {1.05f, 1.05f}); }
	void AdjustForIpadMini() override { AdjustForIPad(); }
	void AdjustForSmallerDevice() override {
		AdjustCharX(0.1f);
		AdjustCharBG({-5.8f, 0.8f}, {1, 1});
	}

	void AdjustCharBG(Vector2 position, Vector2 scale) {
		m_charBG->SetPosition({position, m_charBG->Position().z});
		m_charBG->SetLocalScale({scale, m_charBG->LocalScale().z});
	}
	void AdjustCharX(float x) {
		for (SceneObject* section : {m_adultCustomization.Get(), m_kidCustomization.Get()})
			section->SetLocalPosition({x, section->LocalPosition().y, section->LocalPosition().z});
	}
};

// The tiles with everybody. Fewer in a row are larger.
class ScreenControllerSelectCharacter : public Component, public ICharacterUIScreenController {
public:
	Ref<Grid> m_characterScrollContent;

	void Authored(Fields& f) override { f("m_characterScrollContent", m_characterScrollContent); }
	void AdjustForIPad() override { SetColumns(4); }
	void AdjustForIpadMini() override { SetColumns(5); }
	void AdjustForSmallerDevice() override { SetColumns(7); }

private:
	void SetColumns(int columns) {
		Grid& grid = *m_characterScrollContent;
		auto& rect = *grid.Object().Get<RectTransform>();
		float before = rect.SizeDelta().x, width = float(columns) * (grid.cell.x + grid.spacing.x) - grid.spacing.x;
		float scale = std::max(1.0f, before / width);
		grid.columns = columns;
		rect.SetSizeDelta({width, rect.SizeDelta().y});
		grid.Object().SetLocalScale({scale, scale, 1});
		grid.Arrange();
	}
};

// The wardrobes.
class ScreenControllerUIModifyCharacters : public Component, public ICharacterUIScreenController {
public:
	Ref<SceneObject> m_content;
	Ref<RectTransform> m_panelBottomAdult, m_panelBottomKid;

	void Authored(Fields& f) override {
		f("m_content", m_content);
		f("m_panelBottomAdult", m_panelBottomAdult), f("m_panelBottomKid", m_panelBottomKid);
	}
	void AdjustForIPad() override { Adjust(0.9f, 45); }
	void AdjustForIpadMini() override { Adjust(0.95f, 45); }
	void AdjustForSmallerDevice() override { Adjust(0.85f, -25); }

private:
	void Adjust(float scale, float bottom) {
		m_content->SetLocalScale({scale, scale, m_content->LocalScale().z});
		m_panelBottomAdult->SetAnchoredPosition({0, bottom});
		m_panelBottomKid->SetAnchoredPosition({0, bottom});
	}
};

COMPONENT(CharacterUIScreenController)
COMPONENT(ScreenControllerModifyCharacters)
COMPONENT(ScreenControllerSelectCharacter)
COMPONENT(ScreenControllerUIModifyCharacters)

} // namespace Kestrane::Fablion
