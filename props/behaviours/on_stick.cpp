#include "engine/classes.h"
#include "engine/particles.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

// The first record whose pattern fits the place's name.
template <class T> static T* RecordFor(std::vector<T>& records, const FblPlaceColliderPart& place) {
	for (T& record : records)
		if (StringExt::Matches(place.Object().name, record.m_placePartName, record.m_comparisonType)) return &record;
	return nullptr;
}

struct OnStickData {
	ComparisonType m_comparisonType = ComparisonType::Match;
	std::string m_placePartName, m_tween;
	std::vector<SfxData> m_sfxData;
	void List(Fields& f) {
		f("m_comparisonType", m_comparisonType), f("m_placePartName", m_placePartName), f("m_tween", m_tween),
			f("m_sfxData", m_sfxData);
	}
};

// Plays a tween when its object has been stuck into a place, and keeps it still meanwhile.
class FblOnStickTween : public FblComponentActive, public IStickedDoneListener, public IUnmoveColliderDisabler {
	std::vector<OnStickData> m_onStickDatas;
	std::string m_tweenReset = "tw_reset";

public:
	void Authored(Fields& f) override { f("m_onStickDatas", m_onStickDatas), f("m_tweenReset", m_tweenReset); }

	void InitComponent() override { Owner()->Tweener().PlayTween(m_tweenReset); }

	void OnSticked(FblPlaceColliderPart& place) override {
		OnStickData* record = RecordFor(m_onStickDatas, place);
		if (!record) return;
		PlaySounds(record->m_sfxData, true);
		if (record->m_tween.empty()) return;
		HoldStill(*Owner(), *this, true);
		Owner()->Tweener().PlayOrGoOn(record->m_tween, [this] { HoldStill(*Owner(), *this, false); });
	}
};

struct OnStickParticleData {
	ComparisonType m_comparisonType = ComparisonType::Match;
	std::string m_placePartName;
	Ref<ParticleSystem> m_particle;
	std::vector<SfxData> m_sfxData;
	void List(Fields& f) {
		f("m_comparisonType", m_comparisonType), f("m_placePartName", m_placePartName);
		f("m_particle", m_particle), f("m_sfxData", m_sfxData);
	}
};

class FblOnStickPlayParticles : public FblComponentActive, public IStickedDoneListener {
	std::vector<OnStickParticleData> m_onStickDatas;

public:
	void Authored(Fields& f) override { f("m_onStickDatas", m_onStickDatas); }

	void OnSticked(FblPlaceColliderPart& place) override {
		OnStickParticleData* record = RecordFor(m_onStickDatas, place);
		if (!record || !record->m_particle || record->m_particle->IsPlaying()) return;
		PlaySounds(record->m_sfxData, true);
		record->m_particle->Play();
	}
};

COMPONENT(FblOnStickTween)
COMPONENT(FblOnStickPlayParticles)

} // namespace Kestrane::Fablion
