#include "engine/classes.h"
#include "engine/random.h"
#include "props/rides/haunted_house.h"

namespace Kestrane::Fablion {

// Bats that flutter out and away, and are back in their hole for the next time.
class FblBatSpawner : public FblHauntedHouseSpawner {
	Ref<SceneObject> m_batContent; // they rest in it, unseen
	Ref<SceneObject> m_batFlyParent;
	Vector2 m_batChangeLayerPos; // where they come out, seen from where they rest
	int m_minBatSpawn = 3;
	std::vector<Ref<SceneObject>> m_bats;

public:
	void Authored(Fields& f) override {
		FblHauntedHouseSpawner::Authored(f);
		f("m_batContent", m_batContent), f("m_batFlyParent", m_batFlyParent);
		f("m_batChangeLayerPos", m_batChangeLayerPos), f("m_minBatSpawn", m_minBatSpawn);
	}
	void InitComponent() override {
		if (m_batContent) m_bats = m_batContent->Children();
	}

	void TriggerSpawner() override {
		int wanted = RandomInt(m_minBatSpawn, int(m_bats.size()) + 1), count = 0;
		for (SceneObject* bat : m_bats) {
			if (count >= wanted) break;
			if (!bat || bat->IsSelfActive()) continue;
			bat->SetActive(true);
			Start(BatFlight(*bat, 0.08f * float(count++)));
		}
		for (int beat = 0; beat < 4; beat++)
			PlaySounds({SfxData(beat % 2 ? "wing2" : "wing1", false, 0.05f * float(beat), "")}, true);
	}
	void UntriggerSpawner() override {}

private:
	Routine BatFlight(SceneObject& flying, float delay) {
		Ref<SceneObject> bat = &flying;
		co_await Seconds(delay);
		co_await Fly(bat, m_batChangeLayerPos, 0.2f);
		if (!bat) co_return;
		if (m_batFlyParent) bat->SetParent(m_batFlyParent);
		Vector2 away{RandomFloat(-5, 5), 7.5f};
		co_await Fly(bat, bat->LocalPosition().XY() + away, away.Length() / RandomFloat(12, 15));
		if (!bat) co_return;
		bat->SetParent(m_batContent);
		bat->SetLocalPosition({});
		bat->SetActive(false);
	}
	static Wait Fly(Ref<SceneObject> bat, Vector2 end, float seconds) {
		Vector2 start = bat ? bat->LocalPosition().XY() : end;
		return Wait{[=, time = 0.0f](float dt) mutable {
			time += dt;
			if (bat) bat->SetLocalPosition(start + (end - start) * std::min(time / seconds, 1.0f));
			return !bat || time >= seconds;
		}};
	}
};

COMPONENT(FblBatSpawner)

} // namespace Kestrane::Fablion
