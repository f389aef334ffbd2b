#pragma once

#include "engine/interface.h"
#include "framework/game_persisters.h"
#include "framework/timer.h"
#include "tween/tween_chainer.h"

namespace Kestrane::PrivacyPolicy {

struct PrivacyPolicyPersisterData {
	bool m_firstStart = true; // nobody has accepted yet
	void List(Fields& f) { f("m_firstStart", m_firstStart); }
};

// Outlives "start all over": it was the parents who accepted.
class PrivacyPolicyPersister : public Component, public IPersister<PrivacyPolicyPersisterData> {
public:
	static std::string GetPath() { return "privacypolicy.txt"; }
	void Init(IDataSerializer& serializer) override;
	void Save(IDataSerializer&) override {}
	void Reset(IDataSerializer&) override {}

	bool FirstStart() const { return m_data.m_firstStart; }
	void SetAccepted(); // writes the file

private:
	PrivacyPolicyPersisterData m_data;
	IDataSerializer* m_serializer = nullptr; // the host's
};

// Covers the first scene until somebody has accepted the privacy policy and the terms. The app switches it on
// (m_PPTOSActive).
class PrivacyPolicyManager : public Component, public ISystem {
public:
	void Authored(Fields& f) override;
	void StartSystem(KesEngine& engine) override;
	void UpdateSystem(float dt) override;
	void Called(const std::string& what, const std::string&) override; // by its buttons

private:
	void Play(const std::string& tweenId, const std::function<void()>& then);
	void AcceptClick();

	std::string m_privacyPolicyURL, m_termsOfServiceURL;
	float m_appearDelay = 0; // seconds
	Ref<CanvasGroup> m_content;

	Ref<PrivacyPolicyPersister> m_persister;
	std::optional<Timer> m_appearTimer;
	std::unique_ptr<CTweenChainer> m_tweener; // while it comes or goes
	bool m_lockButton = false;
};

} // namespace Kestrane::PrivacyPolicy
