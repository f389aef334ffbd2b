#pragma once

#include "engine/classes.h"
#include "roleplay/authoring/pictures.h"

namespace Kestrane::Fablion {

// A thing that stays where it is: a scene object with a picture and, when asked, a tap area as large as what is seen.
//
//	{ "name": "Lamp", "Fixture": { "picture": "Sprites/Playroom/lamp", "tap": true }, "FblTappable": { ... } }
class Fixture : public Builder {
public:
	void Authored(Fields& f) override;
	void Build(SceneObject& object) override;
	void Finish(SceneObject& object) override { FitTapArea(object); }

protected:
	// Takes what is held over it, or before its upper half; not what is put down beside it.
	static void AddOpening(SceneObject& object);

	PictureRecord m_picture;
	bool m_hasPicture = true, m_tap = false;
	bool m_stands = false, m_hangs = false; // a shade on the floor; a shadow on the wall
	std::string m_sound;                    // a tap makes it wobble with this sound; empty: no answer of its own
};

} // namespace Kestrane::Fablion
