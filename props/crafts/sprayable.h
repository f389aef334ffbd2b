#pragma once

#include "engine/particles.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

class FblSprayPaint;

// A picture that comes in numbered looks: "Street/house-roof-" is followed by 1, 2, 3 ...
struct SprayList {
	std::string m_spriteResourceFilePath;
	Ref<SpriteRenderer> m_sprite;
	void List(Fields& f) { f("m_spriteResourceFilePath", m_spriteResourceFilePath), f("m_sprite", m_sprite); }
};

// The cloud of paint for things that are at least that large.
struct SpraySizeData {
	float m_size = 0;
	std::string m_sprayID;
	void List(Fields& f) { f("m_size", m_size), f("m_sprayID", m_sprayID); }
};

// Takes another look when a spray can that is meant for it is carried over it.
class FblSprayable : public FblComponentActive {
public:
	void Authored(Fields& f) override;
	void Saved(Fields& f) override;
	void OnLoaded() override;
	void ComponentJsonRead(const std::string& text, IDataSerializer& serializer) override;

	std::string GetSprayID(float size) const; // empty when it's smaller than all
	void ChangeColor(const FblSprayPaint& sprayPaint);
	void SetActive(bool statement, bool withParticle);
	void ResetColor();

private:
	std::string m_sprayableObjectId; // cans name it
	std::vector<SprayList> m_sprayList;
	int m_defaultSpriteIndex = 1;
	std::vector<SpraySizeData> m_spraySizeList{{4, "SprayBig"}, {2, "SprayMed"}, {0, "Spray"}}; // largest first
	int m_spriteIndex = -1;                                                                     // never sprayed
};

// Gives a cloud of paint its colour, with some lighter and some darker drops.
void TintSpray(ParticleSystem& spray, Color color);

} // namespace Kestrane::Fablion
