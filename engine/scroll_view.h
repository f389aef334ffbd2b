#pragma once

#include "engine/slider.h"

// A window through which its first child is seen, and moved by the finger. It glides on when it's let go, and comes
// back softly from beyond its ends. What is smaller than the window lies at its upper left. Mostly with a ClipArea:
//
//	{ "name": "List", "RectTransform": { "sizeDelta": [244, 660] }, "ClipArea": {}, "ScrollView": { "knob": "Groove" },
//	  "children": [ { "name": "People", "RectTransform": { "sizeDelta": [244, 0] }, "Grid": {}, ... } ] }
//
// Whatever lies in it and takes drags gets them first. It may hand them over: data.handOver = &list.
class ScrollView : public Component, public PointerHandler {
public:
	bool horizontal = false, vertical = true;
	bool softEnds = true;                          // false: it stops there, for a picture that ends there
	Ref<Slider> knob;                              // shows how far it was scrolled, and scrolls; may be missing
	std::vector<std::function<void()>> onScrolled; // by whomever

	RectTransform* Content() const;
	Vector2 Scrolled() const;                      // from the upper left end, to the right and down
	void ScrollTo(Vector2 scrolled);               // not beyond its ends
	bool GoesAlong(const PointerData& data) const; // the finger moves the way that this scrolls, not across

	bool Takes(PointerEvent event) const override;
	void OnPointer(PointerData& data) override;
	void Created() override;
	void Started() override;
	void SwitchedOff() override { m_speed = {}; }
	void LateStep(float dt) override;
	void Authored(Fields& f) override;

private:
	Rect ContentArea() const; // in this object's own space
	void Put(Vector2 scrolled);
	Vector2 End() const;         // the farthest that it can be scrolled to
	Vector2 NearestRest() const; // where it is, unless that's beyond an end
	void Glide(float dt);
	void ShowKnob();
	void FollowKnob();

	Vector2 m_finger, m_speed;
	Vector2 m_last; // the content's place in the last step
};
