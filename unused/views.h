/*
 * Showing a screen is split into roles: IView is what can be shown, IViewManager decides whether
 * and how to show it, and IViewListener hears about the change. CScreenManager is the scene's
 * entry point: it creates a CViewManager when the scene controller is initialised, hands it the
 * authored components, and passes on updates and requests. A CScreen then adds itself to that
 * manager in its Setup. From there on the manager reaches it only through IView, so it knows
 * nothing of components or scene objects when it switches.
 */
#pragma once

// Interface screens that appear and disappear with tweens: a screen manager shows them by id, each screen moves itself.

#include "framework/scene_starter.h"
#include "framework/sfx_manager.h"
#include "tween/tween_chainer.h"

namespace Kestrane::inline UI {

// The Will states are sent before the tweens start and the Did states when they have ended; a
// switch without tweens sends neither.
enum class ViewState { WillAppear, DidAppear, WillDisappear, DidDisappear };

struct ViewData {
	std::string m_viewId;
	bool m_isDefault = false; // shown at the start

	ViewData() = default;
	ViewData(std::string id, bool isDefault) : m_viewId(std::move(id)), m_isDefault(isDefault) {}
	void List(Fields& f) { f("m_viewId", m_viewId), f("m_isDefault", m_isDefault); }
};

struct ViewNavigatorData {
	std::string m_viewId;
	bool m_flag = false; // show, or hide
	SfxData m_sfx;

	ViewNavigatorData() = default;
	ViewNavigatorData(std::string id, bool flag, SfxData sfx)
		: m_viewId(std::move(id)), m_flag(flag), m_sfx(std::move(sfx)) {}
	void List(Fields& f) { f("m_viewId", m_viewId), f("m_flag", m_flag), f("m_sfx", m_sfx); }
};

class IView {
public:
	virtual ~IView() = default;
	// UI:: is needed because the method hides the type of the same name inside the class.
	virtual const UI::ViewData& ViewData() const = 0;
	virtual const std::vector<TweenRef>& Tweens() const = 0;
	virtual bool Visible() const = 0;
	virtual void SetVisible(bool flag) = 0;
};

class IViewListener {
public:
	virtual ~IViewListener() = default;
	virtual void OnChangeVisibility(const std::string& viewId, ViewState state) = 0;
};

class IViewManager {
public:
	virtual ~IViewManager() = default;
	virtual bool IsTransitioning() const = 0;
	virtual void AddView(IView& view, bool isDefault) = 0;
	virtual void AddViewListener(IViewListener& listener) = 0;
	virtual bool SwitchView(const std::string& viewId, bool flag) = 0; // false: refused, or nothing to do
	virtual void OnSwitchedView(const std::string& viewId, ViewState state) = 0;
	virtual void UpdateViewManager(float dt) = 0;
};

class IViewComponent {
public:
	virtual ~IViewComponent() = default;
	// Runs before the default screens are shown, so a listener added here hears their tweened
	// appearance too.
	virtual void Setup(ISceneStarter& sceneStarter, IViewManager& viewManager) = 0;
};

class ViewComponent : public Component, public IViewComponent {
public:
	void Setup(ISceneStarter&, IViewManager&) override {}
};

// A screen. The tweens on it and below it with the manager's show or hide id play when it is shown or hidden.
class CScreen : public ViewComponent, public IView {
public:
	void Authored(Fields& f) override;
	void Setup(ISceneStarter& sceneStarter, IViewManager& viewManager) override;

	const UI::ViewData& ViewData() const override { return m_data; }
	const std::vector<TweenRef>& Tweens() const override { return m_tweens; }
	// The object's active flag is the only record of visibility, so a screen being hidden by
	// tweens still counts as visible until they end.
	bool Visible() const override { return Object().IsSelfActive(); }
	void SetVisible(bool flag) override { Object().SetActive(flag); }

private:
	UI::ViewData m_data;
	// Empty until Setup has run.
	std::vector<TweenRef> m_tweens;
};

class CViewManager : public IViewManager {
public:
	CViewManager(TweenerType transitionType, bool isStackable, std::string showTweenId, std::string hideTweenId);
	void SetupViewComponents(ISceneStarter& sceneStarter, const std::vector<Ref<ViewComponent>>& vcs);

	bool IsTransitioning() const override { return m_tweener.IsPlaying(); }
	// isDefault is ignored here; StartView reads it from the view's own data once all views are
	// added.
	void AddView(IView& view, bool isDefault) override;
	void AddViewListener(IViewListener& listener) override { m_viewListeners.Add(&listener); }
	bool SwitchView(const std::string& viewId, bool flag) override;
	void OnSwitchedView(const std::string& viewId, ViewState state) override;
	// Passes the frame time to the tweener, whose IsPlaying blocks further switches unless the
	// manager is stackable.
	void UpdateViewManager(float dt) override { m_tweener.Update(dt); }

private:
	void StartView();
	bool TryShow(IView& view, bool flag);
	void ShowView(IView& view, bool flag);
	void Animate(IView& view, bool flag, std::vector<TweenRef> tweens);

	// Keyed by id; AddView reports a second view with the same id and leaves it out.
	OrderedMap<std::string, Ref<IView>> m_views;
	std::vector<Ref<IView>> m_showings; // the latest last
	OrderedSet<Ref<IViewListener>> m_viewListeners;
	CTweenChainer m_tweener;
	bool m_isStackable; // shows several at once, and switches in the midst of a transition
	std::string m_showTweenId, m_hideTweenId;
};

// Buttons call ShowScreen and HideScreen with a screen's id.
class CScreenManager : public Component, public ISceneController {
public:
	void Authored(Fields& f) override;
	void InitSceneController(ISceneStarter& sceneStarter) override;
	void UpdateSceneController(float dt) override { m_viewManager->UpdateViewManager(dt); }
	void Called(const std::string& what, const std::string& with) override;

	void ShowScreen(const std::string& screenId, bool flag) { m_viewManager->SwitchView(screenId, flag); }
	void ShowScreen(const ViewNavigatorData& navData) { ShowScreen(navData.m_viewId, navData.m_flag); }
	void AddScreenListener(IViewListener& listener) { m_viewManager->AddViewListener(listener); }

private:
	TweenerType m_transitionType = TweenerType::Simultaneous;
	std::vector<Ref<ViewComponent>> m_viewComponents;
	bool m_isStackable = false;
	std::string m_onShowTweenId = "onshowscreen", m_onHideTweenId = "onhidescreen";
	// Null until InitSceneController, so updates, ShowScreen and AddScreenListener must come after
	// it.
	std::unique_ptr<CViewManager> m_viewManager;
};

} // namespace Kestrane::inline UI
