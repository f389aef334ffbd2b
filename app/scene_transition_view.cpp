#include "app/scene_transition_view.h"
#include "app/scene_transition_manager.h"
#include "engine/classes.h"
#include "engine/world.h"
#include "tween/glide.h"

namespace SceneTransition {

void SceneTransitionView::Authored(Fields& f) {
	f("m_group", m_group), f("m_progressBar", m_progressBar), f("m_progressStatus", m_progressStatus);
	f("m_dontScaleBar", m_dontScaleBar), f("m_confirmation", m_confirmation), f("m_header", m_header);
}

void SceneTransitionView::InitSceneTransitionView(SceneTransitionManager& controller) {
	m_controller = &controller;
	if (!m_confirmation) return;
	m_confirmation->Init();
	m_confirmation->m_onConfirmed.push_back([this](int choice) {
		if (!m_choice) m_choice = choice;
	});
}

void SceneTransitionView::Show() {
	FitToCamera();
	Start(Fade(0, 1, &SceneTransitionManager::OnShowDone));
}

void SceneTransitionView::Hide() { Start(Fade(1, 0, &SceneTransitionManager::OnHideDone)); }

Routine SceneTransitionView::Fade(float from, float to, Done done) {
	co_await Kestrane::Glide(from, to, m_fadeTime, [this](float alpha) {
		if (m_group) m_group->alpha = alpha;
	});
	if (m_controller) (m_controller->*done)();
}

// A canvas does so by itself, but only with the next step: the picture before that would show the new scene.
void SceneTransitionView::FitToCamera() {
	if (auto* canvas = Object().Get<Canvas>()) canvas->LateStep(0);
}

// ---- The bar

void SceneTransitionView::StartProgress(bool isActualLoad) {
	m_loadPercent = 0;
	EmptyBar(isActualLoad ? "Game Loading" : "");
}

void SceneTransitionView::EmptyBar(const char* state) {
	m_state = state;
	if (!m_progressBar) return;
	m_progressBar->Object().Parent()->SetActive(true);
	m_progressBar->SetValue(0);
	m_progressStatus->Object().SetActive(!m_state.empty());
}

void SceneTransitionView::Step(float dt) {
	if (!m_progressBar) return;
	float value = m_progressBar->Value();
	m_progressBar->SetValue(value + std::min(m_loadPercent - value, 0.5f * dt));
	auto* fill = m_dontScaleBar && m_progressBar->fill ? m_progressBar->fill->Get<RectTransform>() : nullptr;
	if (fill) fill->SetAnchors({fill->AnchorMax().x - 1, fill->AnchorMin().y}, fill->AnchorMax());
	char percent[20];
	std::snprintf(percent, sizeof percent, " (%.3g %%)", std::round(m_progressBar->Value() * 10000) / 100);
	m_progressStatus->text = m_state + percent;
}

void SceneTransitionView::ProgressBarUpdate(float part) { m_loadPercent = part; }

void SceneTransitionView::LoadComplete(std::shared_ptr<SceneLoad> load) {
	if (m_progressBar) Start(FillBar(std::move(load)));
}

Routine SceneTransitionView::FillBar(std::shared_ptr<SceneLoad> load) {
	load->isAllowed = false;
	std::function<bool()> isFull = [this] { return m_progressBar->Value() >= m_loadPercent; };
	co_await Until(isFull);
	m_progressBar->Object().Parent()->SetActive(false);
	load->isAllowed = true;
}

// ---- A download

void SceneTransitionView::DownloadStart() { m_isDownloading = false; }

void SceneTransitionView::DownloadChange(int current, int total) { m_current = current, m_total = total; }

void SceneTransitionView::ActualDownload(bool isComplete) {
	if (!m_isDownloading) EmptyBar(isComplete ? "" : "Downloading Asset");
	m_isDownloading |= !isComplete;
	DownloadProgress(isComplete);
}

void SceneTransitionView::DownloadProgress(float part) { m_loadPercent = (float(m_current) + part) / float(m_total); }

void SceneTransitionView::DownloadComplete() { Start(EndDownload()); }

Routine SceneTransitionView::EndDownload() {
	co_await NextStep();
	std::function<bool()> isShown = [this] {
		return !m_isDownloading || !m_progressBar || m_progressBar->Value() >= m_loadPercent;
	};
	co_await Until(isShown);
	m_controller->StopDownload();
}

void SceneTransitionView::DownloadFail(const std::string& message) {
	if (m_header) m_header->text = "Download Fail";
	if (!m_confirmation) return m_controller->Exit();
	m_confirmation->SetMessage(message);
	m_confirmation->SetChoice({"Retry", "Exit"});
	Start(Ask());
}

Routine SceneTransitionView::Ask() {
	m_confirmation->Object().SetActive(true);
	auto growing = Start(ScalePanel(0, 1));
	co_await Finished(growing);
	m_choice.reset();
	std::function<bool()> isChosen = [this] { return m_choice.has_value(); };
	co_await Until(isChosen);
	auto shrinking = Start(ScalePanel(1, 0));
	co_await Finished(shrinking);
	m_confirmation->Object().SetActive(false);
	if (*m_choice == 0) m_controller->Retry();
	else m_controller->Exit();
}

Routine SceneTransitionView::ScalePanel(float from, float to) {
	co_await Kestrane::Glide(from, to, m_fadeTime, [this](float scale) {
		m_confirmation->Object().SetLocalScale({scale, scale, 1});
	});
}

COMPONENT(SceneTransitionView)

} // namespace SceneTransition
