#pragma once

// Boxes that notice each other. Nothing here pushes: all are triggers. A touch is told to the components on the own
// object of either box that answer HearsTouches (enabled or not); boxes that nobody listens to cost nearly nothing.
//
// Shapes are exact, without a skin. Boxes that merely share an edge or a corner touch. One without an area (scale 0)
// meets nothing, and boxes on the same object don't meet each other.

#include "engine/object.h"

class Collider2D : public Component {
public:
	Vector2 offset;             // in the object's own units
	bool isTrigger = true;      // a mark for the game; it changes nothing here
	Bounds WorldBounds() const; // right for disabled colliders and inactive objects too
	bool Contains(Vector2 worldPoint) const;
	virtual std::vector<std::vector<Vector2>> Parts() const = 0; // convex parts in world space, counter-clockwise
	void Authored(Fields& f) override;
	void SwitchedOn() override;
	void SwitchedOff() override; // its touches end inside this call

protected:
	std::vector<Vector2> ToWorld(
		std::vector<Vector2> points) const; // adds the offset; a mirrored shape is turned round

private:
	friend class Contacts;
	// Differs whenever Parts() would for another reason than offset and place. Asked every step.
	virtual Vector2 Shape() const = 0;
	int m_slot = -1; // in the list of contacts, while it is switched on
};

class BoxCollider2D : public Collider2D {
public:
	Vector2 size{1, 1};
	std::vector<std::vector<Vector2>> Parts() const override;
	void Authored(Fields& f) override;

private:
	Vector2 Shape() const override { return size; }
};

// Stays round when its object is stretched: the larger scale counts.
class CircleCollider2D : public Collider2D {
public:
	float radius = 0.5f;
	std::vector<std::vector<Vector2>> Parts() const override; // as a polygon of 24 corners
	void Authored(Fields& f) override;

private:
	Vector2 Shape() const override { return {radius, 0}; }
};

class PolygonCollider2D : public Collider2D {
public:
	std::vector<Vector2> points; // may be concave; when empty, the visible part of the object's sprite
	std::vector<std::vector<Vector2>> Parts() const override;
	void Authored(Fields& f) override;

private:
	Vector2 Shape() const override;
	void Cut() const;
	mutable std::vector<Vector2> m_outline; // what m_convex was cut from
	mutable std::vector<std::vector<Vector2>> m_convex;
	mutable int m_cuts = 0;
};

struct CastHit {
	Ref<Collider2D> collider;
	float distance = 0;
};

// All enabled colliders on active objects under a world point, whatever their shape, except on the "Ignore Raycast"
// layer; in the order of the tree.
std::vector<Collider2D*> CollidersAt(Vector2 worldPoint);
// A box moved along a direction: what it meets on one layer, nearest first, equally near ones in the order of the tree;
// what it overlaps already at distance 0.
std::vector<CastHit> BoxCast(Vector2 center, Vector2 size, Vector2 direction, float length, int layer);

// One step: all touches that ended, then those that began, then those that last.
class Contacts {
public:
	Contacts();
	~Contacts();
	void Step();
	void Forget(); // everything, without a word: the world is going

private:
	friend class Collider2D;
	friend std::vector<Collider2D*> CollidersAt(Vector2);
	friend std::vector<CastHit> BoxCast(Vector2, Vector2, Vector2, float, int);
	struct Body;
	std::unique_ptr<Body> m_body;
};
