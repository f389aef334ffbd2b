#pragma once

#include "app/confirmation_panel.h"
#include "engine/slider.h"

struct SceneLoad;

namespace SceneTransition {

class SceneTransitionManager;

// The loading picture: covers the scene while another one comes, and keeps the fingers from it. With a bar it tells how
// far that is, and the next scene waits until the bar is full.
class SceneTransitionView : public Component {
public:
	void Authored(Fields& f) override;
	void InitSceneTransitionView(SceneTransitionManager& controller);
	void Show(); // fades in, then tells the controller
	void Hide(); // fades out, then tells the controller
	void FitToCamera();

	void StartProgress(bool isActualLoad); // false: nothing is known yet
	void ProgressBarUpdate(float part);
	void LoadComplete(std::shared_ptr<SceneLoad> load);

	void DownloadStart();
	void DownloadChange(int current, int total);
	void ActualDownload(bool isComplete);          // isComplete: it was on this device
	void DownloadProgress(float part);             // of the current one
	void DownloadComplete();                       // tells the controller when the bar is there, too
	void DownloadFail(const std::string& message); // asks what to do, and tells the controller

	Ref<Slider> m_progressBar; // may be missing: then scenes come as soon as they can

private:
	using Done = void (SceneTransitionManager::*)();
	Routine Fade(float from, float to, Done done);
	void EmptyBar(const char* state);
	Routine FillBar(std::shared_ptr<SceneLoad> load);
	Routine EndDownload();
	Routine Ask();
	Routine ScalePanel(float from, float to);
	void Step(float dt) override;

	static constexpr float m_fadeTime = 0.1f;
	Ref<CanvasGroup> m_group; // may be missing
	Ref<Text> m_progressStatus;
	bool m_dontScaleBar = false; // its filling comes in from the left as wide as it is
	Ref<ConfirmationPanel> m_confirmation; // only for downloads
	Ref<Text> m_header; // may be missing; says so when a download has failed
	Ref<SceneTransitionManager> m_controller;

	float m_loadPercent = 0; // where the bar is going
	std::string m_state;     // is said below the bar
	int m_current = 0, m_total = 1;
	bool m_isDownloading = false; // not only taken from this device
	std::optional<int> m_choice;
};

} // namespace SceneTransition
