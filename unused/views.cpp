/*
 * Screens register with a manager by id, and the manager shows or hides them by playing their
 * matching tweens. Setup gathers each screen's tweens, then the default screens are shown and the
 * others switched off. Later requests come in through Called or ShowScreen, pass the checks in
 * TryShow and end in ShowView, which switches at once or animates. When an animation ends, a
 * callback tells the listeners and turns a hidden screen off.
 */
#include "unused/views.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "framework/string_ext.h"

namespace Kestrane {

// ---- CScreen

void CScreen::Authored(Fields& f) { f("m_data", m_data); }

void CScreen::Setup(ISceneStarter&, IViewManager& viewManager) {
	// Cleared first so that a second Setup does not list the same tweens twice.
	m_tweens.clear();
	for (ITween* tween : Object().GetAllBelow<ITween>()) m_tweens.push_back(Ref(tween));
	// Comes after the tweens are gathered, since AddView sets up whatever Tweens() holds at that
	// moment.
	viewManager.AddView(*this, m_data.m_isDefault);
}

// ---- CViewManager

CViewManager::CViewManager(
	TweenerType transitionType, bool isStackable, std::string showTweenId, std::string hideTweenId)
	: m_tweener(transitionType), m_isStackable(isStackable), m_showTweenId(std::move(showTweenId)),
	  m_hideTweenId(std::move(hideTweenId)) {}

void CViewManager::SetupViewComponents(ISceneStarter& sceneStarter, const std::vector<Ref<ViewComponent>>& vcs) {
	for (auto& component : vcs)
		if (component) component->Setup(sceneStarter, *this);
	StartView();
}

void CViewManager::AddView(IView& view, bool) {
	const std::string& id = view.ViewData().m_viewId;
	if (m_views.Has(id)) return ReportProblem("there are two screens with the id \"" + id + "\"");
	m_views[id] = &view;
	for (auto& tween : view.Tweens()) tween->Setup();
}

void CViewManager::StartView() {
	for (auto& [id, view] : m_views) {
		// ShowView is called directly, since TryShow would refuse a default screen that is already
		// active.
		if (view->ViewData().m_isDefault) ShowView(*view, true);
		else view->SetVisible(false);
	}
}

bool CViewManager::SwitchView(const std::string& viewId, bool flag) {
	auto* view = m_views.Find(viewId);
	return view && *view && TryShow(**view, flag);
}

bool CViewManager::TryShow(IView& view, bool flag) {
	if (flag == view.Visible()) return false;
	if (IsTransitioning() && !m_isStackable) return false;
	// One at a time: with A showing, a call for B hides A first, so m_showings goes from [A] to []
	// to [B].
	if (flag && !m_isStackable && !m_showings.empty() && m_showings.back()) ShowView(*m_showings.back(), false);
	ShowView(view, flag);
	return true;
}

void CViewManager::ShowView(IView& view, bool flag) {
	const std::string& id = flag ? m_showTweenId : m_hideTweenId;
	std::vector<TweenRef> tweens;
	for (auto& tween : view.Tweens())
		if (tween && StringExt::IsEqual(tween->TweenId(), id)) tweens.push_back(tween);

	// Without a matching tween the switch is immediate and listeners get no call.
	if (tweens.empty()) view.SetVisible(flag);
	else Animate(view, flag, std::move(tweens));

	if (flag) m_showings.push_back(&view);
	else if (!m_showings.empty()) m_showings.pop_back();
}

void CViewManager::Animate(IView& view, bool flag, std::vector<TweenRef> tweens) {
	const std::string& id = view.ViewData().m_viewId;
	if (flag) view.SetVisible(true);
	OnSwitchedView(id, flag ? ViewState::WillAppear : ViewState::WillDisappear);
	// The callback holds its own copy of id, so it does not rely on the view still being there at
	// the end.
	m_tweener.PlayOnly(std::move(tweens), [this, view = Ref(&view), id, flag] {
		OnSwitchedView(id, flag ? ViewState::DidAppear : ViewState::DidDisappear);
		if (!flag && view) view->SetVisible(false);
	});
}

void CViewManager::OnSwitchedView(const std::string& viewId, ViewState state) {
	for (auto& listener : m_viewListeners)
		if (listener) listener->OnChangeVisibility(viewId, state);
}

// ---- CScreenManager

void CScreenManager::Authored(Fields& f) {
	f("m_transitionType", m_transitionType), f("m_viewComponents", m_viewComponents), f("m_isStackable", m_isStackable);
	f("m_onShowTweenId", m_onShowTweenId), f("m_onHideTweenId", m_onHideTweenId);
}

void CScreenManager::InitSceneController(ISceneStarter& sceneStarter) {
	m_viewManager = std::make_unique<CViewManager>(m_transitionType, m_isStackable, m_onShowTweenId, m_onHideTweenId);
	m_viewManager->SetupViewComponents(sceneStarter, m_viewComponents);
}

void CScreenManager::Called(const std::string& what, const std::string& with) {
	if (what == "ShowScreen") ShowScreen(with, true);
	if (what == "HideScreen") ShowScreen(with, false);
}

COMPONENT(CScreen)
COMPONENT(CScreenManager)

} // namespace Kestrane
