#include "engine/classes.h"
#include "props/rides/haunted_house.h"

namespace Kestrane::Fablion {

// Spiders that drop on their threads and bounce there.
class FblSpiderSpawner : public FblHauntedHouseSpawner, public IUpdateableComponent {
	std::vector<Ref<SceneObject>> m_spiders; // each with a "body" that hangs at its "Web/anchor"
	bool m_isDown = false;                   // or on their way

public:
	void Authored(Fields& f) override {
		FblHauntedHouseSpawner::Authored(f);
		f("m_spiders", m_spiders);
	}
	void UpdateComponent(float) override {}
	void LateUpdateComponent(float) override {
		for (SceneObject* spider : m_spiders) {
			SceneObject* body = spider ? spider->FindChild("body") : nullptr;
			SceneObject* anchor = spider ? spider->Find("Web/anchor") : nullptr;
			if (body && anchor) body->SetPosition(anchor->Position());
		}
	}

	void TriggerSpawner() override {
		m_isDown = true;
		ForEach([this](const std::string& number) {
			Owner()->Tweener().StopTween("tw_spiderReturn" + number);
			Owner()->Tweener().PlayTween("tw_spiderDrop" + number, [this, number] {
				if (m_isDown) Owner()->Tweener().PlayTween("tw_spiderBounce" + number);
			});
		});
	}
	void UntriggerSpawner() override {
		m_isDown = false;
		ForEach([this](const std::string& number) {
			Owner()->Tweener().StopTween("tw_spiderDrop" + number);
			Owner()->Tweener().StopTween("tw_spiderBounce" + number);
			Owner()->Tweener().PlayTween("tw_spiderReturn" + number);
		});
	}

private:
	void ForEach(const std::function<void(const std::string& number)>& action) {
		for (size_t i = 1; i <= m_spiders.size(); i++) action(std::to_string(i));
	}
};

COMPONENT(FblSpiderSpawner)

} // namespace Kestrane::Fablion
