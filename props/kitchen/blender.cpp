#include "engine/classes.h"
#include "props/behaviours/auto_tween.h"
#include "props/kitchen/drink_pitcher.h"
#include "props/kitchen/food_marks.h"
#include "props/kitchen/knob.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/places/destruction.h"

namespace Kestrane::Fablion {

// A jug that makes juice of the fruit in it, in the colour of all that went in since it was last empty. It pours like
// any other jug. The mask of its juice cuts the fruit, too.
class FblJuicer : public FblDrinkRefillPitcher,
				  public IUserInputTap,
				  public ISurfaceColliderTrigger,
				  public ISurfaceColliderRemoved,
				  public IObjFallIntoSurfaceChecker,
				  public IUnmoveColliderDisabler {
	static constexpr float m_blenderTime = 1.2f;
	Ref<FblTapArea> m_button;
	Ref<FblAutoTween> m_shaker;
	std::vector<Ref<FblFruit>> m_fruitInside; // in the order in which they came
	std::vector<std::string> m_colorCombined; // of all fruit in the present juice: "255#128#0"
	bool m_isBlending = false;
	bool m_wasGrinding = false; // fruit, when it was left

public:
	void Authored(Fields& f) override {
		FblDrinkRefillPitcher::Authored(f);
		f("m_button", m_button), f("m_shaker", m_shaker);
	}
	void InitComponent() override {
		FblDrinkRefillPitcher::InitComponent();
		m_isUnlimited = m_isRefillable = false;
		ForceEmptyPosition();
		if (m_shaker) m_shaker->InitAutoTween(*Owner());
	}

	void Saved(Fields& f) override {
		FblDrinkRefillPitcher::Saved(f);
		m_wasGrinding = m_isBlending && !m_fruitInside.empty();
		f("m_colorCombined", m_colorCombined), f.Flag("m_isBlending", m_wasGrinding);
	}
	void OnStartGame() override {
		ShowKnob(m_button, false);
		if (m_wasGrinding && !m_colorCombined.empty()) {
			MoveTexture(0);
			m_texture->color = ToColor(JuiceColor());
		}
		Owner()->Parenting().Loop([this](FblObject& held) { Take(held); });
	}

	// ---- Fruit

	bool IsValidFallingObj(FblObject& object) override { return !m_isBlending && object.GetFblComponent<FblFruit>(); }
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override { Take(*landed.Owner()); }
	void OnObjectRemoved(IGravityable* removed) override {
		auto* fruit = removed ? removed->Owner()->GetFblComponent<FblFruit>() : nullptr;
		if (!fruit) return;
		fruit->ExitJuicer();
		if (!m_isBlending) std::erase(m_fruitInside, fruit);
	}

	// ---- Juice

	void OnTap(Collider2D&) override {
		if (!m_isBlending && m_texture) Start(Blend());
	}

protected:
	float PourSpeed() const override { return 0.2f; }
	// By a machine: from then on its colour counts as it is seen.
	void Refilling(bool isRefill) override {
		FblDrinkRefillPitcher::Refilling(isRefill);
		m_colorCombined.clear();
	}
	void DonePour() override {
		FblDrinkRefillPitcher::DonePour();
		m_colorCombined.clear();
		m_drinkID.clear();
	}

private:
	void Take(FblObject& object) {
		auto* fruit = object.GetFblComponent<FblFruit>();
		if (!fruit || std::ranges::find(m_fruitInside, fruit, &Ref<FblFruit>::Get) != m_fruitInside.end()) return;
		fruit->EnterJuicer();
		if (!m_isBlending) m_fruitInside.push_back(fruit); // what falls in meanwhile waits for the next time
	}

	Routine Blend() {
		std::erase_if(m_fruitInside, [](FblFruit* fruit) { return !fruit; });
		bool isEmpty = IsEmpty();
		if (!isEmpty && m_colorCombined.empty()) CountColor(TextureColor());
		if (!m_fruitInside.empty()) m_drinkID = m_fruitInside[0]->m_fruitID;
		SetPouring(false);
		IsPourDisabled = true;
		SwitchOn(true);
		BlockPlaces(*Owner(), *this, true, false);
		for (FblFruit* fruit : m_fruitInside)
			if (auto* draggable = fruit->Owner()->GetFblComponent<FblDraggable>()) draggable->SetIsActive(false);

		if (isEmpty) m_texture->color = ToColor(JuiceColor());
		else ChangeColor(JuiceColor());
		for (FblFruit* fruit : m_fruitInside) CountAsJuice(*fruit);
		float level = isEmpty ? TextureEmptyTargetY() : Level();
		std::vector<Vector2> places;
		for (FblFruit* fruit : m_fruitInside) places.push_back(fruit->Owner()->RootTransform().LocalPos());
		auto grind = [=, this](float share) {
			if (m_fruitInside.empty()) return;
			for (size_t i = 0; i < m_fruitInside.size(); i++)
				if (FblFruit* fruit = m_fruitInside[i])
					fruit->Owner()->RootTransform().SetLocalPos(places[i] + Vector2{0, TextureEmptyTargetY() * share});
			MoveTexture(level * (1 - share));
		};
		m_isBlending = true;
		co_await Glide(0, 1, m_blenderTime, grind);
		m_isBlending = false;
		DoneBlending();
	}
	// Who leaves now finds the juice, and the fruit where it was at first.
	void CountAsJuice(FblFruit& fruit) {
		CountColor(fruit.GetColor());
		GameController()->GetDestructionController().AddTrashProgressing(*fruit.Owner());
	}
	void CountColor(Color32 color) {
		m_colorCombined.push_back(
			std::to_string(color.r) + "#" + std::to_string(color.g) + "#" + std::to_string(color.b));
	}
	void DoneBlending() {
		IsPourDisabled = false;
		SwitchOn(false);
		auto& destruction = GameController()->GetDestructionController();
		for (FblFruit* fruit : std::exchange(m_fruitInside, {})) {
			if (!fruit) continue;
			fruit->ExitJuicer();
			destruction.RemoveTrashProgressing(*fruit->Owner());
			destruction.ToTrash(*fruit->Owner());
		}
		Owner()->Parenting().Loop([this](FblObject& held) { Take(held); });
		BlockPlaces(*Owner(), *this, false);
	}

	void SwitchOn(bool isOn) {
		TurnKnob(m_button, isOn);
		if (m_shaker) isOn ? m_shaker->PlayAutoTween() : m_shaker->StopAutoTween();
		if (!isOn) return StopSound("blender", true);
		PlaySound("button");
		PlaySounds({{"blender", false, 0.05f, ""}}, true);
	}

	// The mean of all fruit, blended or not.
	Color32 JuiceColor() const {
		int red = 0, green = 0, blue = 0, count = 0;
		auto add = [&](int r, int g, int b) { red += r, green += g, blue += b, count++; };
		for (auto& text : m_colorCombined) {
			int r = 0, g = 0, b = 0;
			if (std::sscanf(text.c_str(), "%d#%d#%d", &r, &g, &b) == 3) add(r, g, b);
		}
		for (FblFruit* fruit : m_fruitInside)
			if (fruit) add(fruit->GetColor().r, fruit->GetColor().g, fruit->GetColor().b);
		if (count == 0) return TextureColor();
		auto mean = [&](int sum) { return uint8_t(std::clamp(sum / count, 0, 255)); };
		return {mean(red), mean(green), mean(blue), 255};
	}
};

void FblFruit::OnTap(Collider2D& pressed) {
	FblObject* holder = Owner()->Parenting().Parent();
	if (auto* blender = holder ? holder->GetFblComponent<FblJuicer>() : nullptr) blender->OnTap(pressed);
}

COMPONENT(FblJuicer)

} // namespace Kestrane::Fablion
