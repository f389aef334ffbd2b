#pragma once

// States that play clips over objects and sprites. A controller is a file in data/, such as
//
//	{
//		"parameters": [{ "name": "IsSleeping", "kind": "Bool" }, { "name": "bark", "kind": "Trigger" }],
//		"clips": [
//			{ "name": "Sit", "loops": true, "parts": [
//				{ "part": "Body/Tail", "angle": [[0, -20], [0.3, 20], [0.6, -20]] },
//				{ "part": "Body", "position": [[0, 0, 1], [0.3, 0, 1.1], [0.6, 0, 1]], "isLinear": true } ] },
//			{ "name": "Bark", "length": 0.5, "parts": [
//				{ "part": "Head/Mouth", "sprite": [{ "time": 0, "sprite": "Sprites/Dog/mouth-open" }] } ] },
//			{ "name": "Sleep", "parts": [{ "part": "Head/Lids", "active": [[0, 1]], "alpha": [[0, 0], [1, 1]] }] }
//		],
//		"states": [{ "name": "Sit" }, { "name": "Bark", "tag": "loud", "speed": 1.5 }, { "name": "Sleep" }],
//		"transitions": [
//			{ "from": "Sit", "to": "Bark", "when": [{ "parameter": "bark" }], "blend": 0.1 },
//			{ "from": "Bark", "to": "Sit" },
//			{ "to": "Sleep", "when": [{ "parameter": "IsSleeping" }] },
//			{ "from": "Sleep", "to": "Sit", "when": [{ "parameter": "IsSleeping", "isOn": false }] }
//		]
//	}
//
// Keys are [time, value], for positions and scales [time, x, y]. What a clip doesn't mention is as it was at the start.
// The first state is the first to play; one without a "clip" plays the clip of its own name. A transition without
// "from" leaves every state; without conditions it comes at the clip's end, with "exit" at that share of it. Numbers
// are asked with "above" and "below".

#include "engine/object.h"

enum class ParameterKind { Bool, Float, Trigger };
inline std::span<const char* const> NamesOf(ParameterKind) {
	static const char* const names[] = {"Bool", "Float", "Trigger"};
	return names;
}

class Animator : public Component {
public:
	std::string controller;     // path of the controller in data/
	bool advancesByStep = true; // or by hand, with Advance
	float speed = 1;

	void SetBool(const std::string& name, bool value);
	void SetFloat(const std::string& name, float value);
	void SetTrigger(const std::string& name); // stays set until a transition uses it
	bool GetBool(const std::string& name) const;
	float GetFloat(const std::string& name) const;
	bool HasParameter(const std::string& name, ParameterKind kind) const;

	// The new state counts as the present one at once; blending fades the old look out.
	void Play(const std::string& state, float start = 0);                   // start as a share of the state's length
	void CrossFade(const std::string& state, float blend, float start = 0); // shares of the state's length
	void CrossFadeSeconds(const std::string& state, float blend, float start = 0);
	void Advance(float dt);

	std::string StateName() const;
	std::string StateTag() const;
	std::string ClipName() const;
	float Progress() const; // above 1 after the first round
	bool IsInTransition() const;

	Animator();
	~Animator() override;
	void Created() override;
	void LateStep(float dt) override;
	void Settle() override;
	void Authored(Fields& f) override;

private:
	struct Body;
	Body& Ready() const; // with the controller that's named now
	std::unique_ptr<Body> m_body;
};
