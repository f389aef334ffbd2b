#include "engine/classes.h"
#include "engine/log.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// The short way to write a tween, and what sets it off. Each entry is one stretch of the way: "in 0.2 s to (0, 1)".
//
//	"Moves": { "on": "tap", "sound": "boing", "ease": ["OutQuad", "InQuad"], "at": [[0.2, 0, 1], [0.2, 0, 0]] }
class Moves : public FblComponentActive, public IUserInputTap, public ITween {
	std::string m_on; // "tap", "start" or an event of its object
	std::string m_sound;
	std::string m_id = "tw_moves"; // for whoever else plays it
	Ref<SceneObject> m_part;       // none: the child "Parts", or the object itself when it has none
	int m_rounds = 1;              // -1: without end
	std::vector<Easing> m_ease;    // of the stretches, in turn
	std::vector<Floats> m_at, m_by, m_angle, m_scale, m_alpha; // "by": from where it is
	struct Way {
		TweenRef tween; // one round
		int rounds = 0; // still to come
	};
	std::vector<Way> m_ways;

public:
	void Authored(Fields& f) override {
		f("on", m_on), f("sound", m_sound), f("id", m_id), f("part", m_part), f("rounds", m_rounds), f("ease", m_ease);
		f("at", m_at), f("by", m_by), f("angle", m_angle), f("scale", m_scale), f("alpha", m_alpha);
	}

	// ---- What sets it off

	void InitComponent() override {
		if (!IsPlaying()) AnswerTo("start");
	}
	void OnStartGame() override { InitComponent(); } // a saved state that was shown at once may have ended it
	void OnTap(Collider2D&) override { AnswerTo("tap"); }
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		return scope == EventScope::Internal && AnswerTo(ev.m_eventId);
	}

	// ---- As a tween

	void Setup() override {
		SceneObject& part = *TweenObject();
		auto type = TargetType::Transform;
		m_ways.clear();
		if (!m_at.empty()) m_ways.push_back({CTweenMove(m_id, type, part, Nodes<MoveData>(m_at))});
		if (!m_by.empty()) m_ways.push_back({CTweenMove(m_id, type, part, Nodes<MoveData>(m_by, TweenType::By))});
		if (!m_angle.empty()) m_ways.push_back({CTweenRotation(m_id, type, part, Nodes<RotationData>(m_angle))});
		if (!m_scale.empty()) m_ways.push_back({CTweenScale(m_id, type, part, Nodes<ScaleData>(m_scale))});
		if (!m_alpha.empty())
			m_ways.push_back({CTweenFade(m_id, TargetType::SpriteRenderer, part, Nodes<FadeData>(m_alpha), false)});
	}

	const std::string& TweenId() const override { return m_id; }
	SceneObject* TweenObject() const override {
		SceneObject* parts = Object().FindChild("Parts");
		return m_part ? m_part.Get() : parts ? parts : &Object();
	}
	bool IsPlaying() const override {
		return std::ranges::any_of(m_ways, [](auto& way) { return way.tween->IsPlaying(); });
	}
	bool IsEndless() const override { return m_rounds < 0; }
	void Play() override {
		for (Way& way : m_ways) way.tween->Play(), way.rounds = m_rounds;
	}
	void Stop() override { Each(&ITween::Stop); }
	void FastForward() override { Each(&ITween::FastForward); }
	void ShowRest() override { Each(&ITween::ShowRest); }
	void LeaveRest() override { Each(&ITween::LeaveRest); }
	bool UpdateTween(float dt) override {
		for (Way& way : m_ways) {
			if (!way.tween->IsPlaying() || way.tween->UpdateTween(dt)) continue;
			if (--way.rounds != 0) way.tween->Play(); // from where the last round has ended, or it would jump
		}
		return IsPlaying();
	}

private:
	bool AnswerTo(const std::string& what) {
		if (what != m_on || !IsActive()) return false;
		PlaySound(m_sound);
		if (!IsPlaying()) Owner()->Tweener().PlayOnly({Ref(this)});
		return true;
	}

	void Each(void (ITween::*call)()) {
		for (Way& way : m_ways) (way.tween.Get()->*call)();
	}

	// One number is enough for a size that grows evenly.
	template <class Node>
	std::vector<Node> Nodes(const std::vector<Floats>& way, TweenType type = TweenType::To) const {
		std::vector<Node> nodes;
		for (auto& stretch : way) {
			if (stretch.size() < 2) {
				ReportProblem("a stretch of \"Moves\" is its seconds and where it leads", &Object());
				continue;
			}
			Easing ease = m_ease.empty() ? Easing::Linear : m_ease[nodes.size() % m_ease.size()];
			TweenData tween(type, ease, stretch[0]);
			if constexpr (std::is_constructible_v<Node, Vector2, TweenData>)
				nodes.push_back({Vector2{stretch[1], stretch.back()}, tween});
			else nodes.push_back({stretch[1], tween});
		}
		return nodes;
	}
};

COMPONENT(Moves)

} // namespace Kestrane::Fablion
