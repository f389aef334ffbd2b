#include "engine/classes.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

struct MachineTapCreatorData {
	SpritePtr m_sprite; // shows what is chosen
	SpawnerPool m_pool;
	void List(Fields& f) { f("m_sprite", m_sprite), f("m_pool", m_pool.m_gameObjectPool); }
};

// Two buttons choose a drink, a third one gives it out.
class FblMachineTapCreator : public FblComponentActive, public IUpdateableComponent, public IUserInputTap {
	Ref<SpriteRenderer> m_display;
	std::vector<MachineTapCreatorData> m_data;
	Ref<FblUnmoveColliderPart> m_spawnPlace;
	std::vector<Ref<SceneObject>> m_onSubmitAnimatedObjs; // move before the drink comes
	bool m_multipleButtonSubmit = false;                  // "ButtonSubmit2" gives out choice 2
	CTweenChainer m_tweener;
	bool m_hasSubmitAnimation = false, m_delaying = false;
	int m_activeIndex = 0;

public:
	void Authored(Fields& f) override {
		f("m_display", m_display), f("m_data", m_data), f("m_spawnPlace", m_spawnPlace);
		f("m_onSubmitAnimatedObjs", m_onSubmitAnimatedObjs), f("m_multipleButtonSubmit", m_multipleButtonSubmit);
	}
	void InitComponent() override {
		for (auto& choice : m_data) choice.m_pool.Initialize();
		m_tweener.Add(m_onSubmitAnimatedObjs, true);
		m_hasSubmitAnimation = !m_onSubmitAnimatedObjs.empty();
		SelectDisplay();
	}
	void UpdateComponent(float dt) override { m_tweener.Update(dt); }

	void OnTap(Collider2D& pressed) override {
		const std::string& button = pressed.Object().name;
		if (button == "ButtonNext") Choose(m_activeIndex + 1);
		else if (button == "ButtonPrev") Choose(m_activeIndex - 1);
		else if (button.starts_with(m_submit)) Submit(button.substr(m_submit.size()));
	}

private:
	static constexpr std::string_view m_submit = "ButtonSubmit";

	void Choose(int index) {
		if (m_data.empty()) return;
		m_activeIndex = (index + int(m_data.size())) % int(m_data.size());
		PlaySound("select_drink");
		SelectDisplay();
	}
	void SelectDisplay() {
		if (m_display && !m_data.empty()) m_display->sprite = m_data[m_activeIndex].m_sprite;
	}
	void Submit(const std::string& number) {
		if (m_multipleButtonSubmit) m_activeIndex = std::atoi(number.c_str());
		if (!m_spawnPlace || m_activeIndex < 0 || m_activeIndex >= int(m_data.size())) return;
		if (!m_data[m_activeIndex].m_pool.HasMore() || m_delaying || m_tweener.IsPlaying()) return;
		if (m_hasSubmitAnimation) {
			PlaySound("drink_machine_lever");
			m_tweener.PlayAllThatEnd([this] { Spawn(); });
		} else {
			PlaySound("drink_machine");
			Start(SpawnSoon());
		}
	}
	Routine SpawnSoon() {
		m_delaying = true;
		co_await Seconds(0.2f);
		m_delaying = false;
		Spawn();
	}
	void Spawn() { m_data[m_activeIndex].m_pool.ServeNext(m_spawnPlace); }
};

COMPONENT(FblMachineTapCreator)

} // namespace Kestrane::Fablion
