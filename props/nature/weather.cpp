#include "engine/classes.h"
#include "engine/log.h"
#include "engine/particles.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

struct WeatherData {
	std::string m_weatherID;
	Color m_skyColor, m_vibranceColor;
	std::vector<Ref<SceneObject>> m_weatherObjects;
	std::vector<Ref<ParticleSystem>> m_weatherParticles;
	std::string m_tweenResetWeather = "tw_reset", m_tweenShowWeather = "tw_show";

	void List(Fields& f) {
		f("m_weatherID", m_weatherID), f("m_skyColor", m_skyColor), f("m_vibranceColor", m_vibranceColor);
		f("m_weatherObjects", m_weatherObjects), f("m_weatherParticles", m_weatherParticles);
		f("m_tweenResetWeather", m_tweenResetWeather), f("m_tweenShowWeather", m_tweenShowWeather);
	}
	void ShowObjects() const {
		for (SceneObject* object : m_weatherObjects)
			if (object) object->SetActive(true);
	}
	void PlayParticles() const { SetPlaying(m_weatherParticles, true); }
};

// A location's sky and the light on its scenery. Between two weathers the sky is cleared while the reset tween plays.
class FblWeatherControl : public FblComponentActive {
	std::string m_defaultWeatherID;
	Ref<SpriteRenderer> m_sky;
	std::vector<Ref<SpriteRenderer>> m_vibranceObjects; // take the weather's light
	std::vector<WeatherData> m_weatherData;
	std::vector<Ref<SceneObject>> m_allWeatherObjects;
	std::vector<Ref<ParticleSystem>> m_allWeatherParticles;
	const WeatherData* m_currentWeather = nullptr; // one of m_weatherData
	std::string m_savedID;

public:
	void Authored(Fields& f) override {
		f("m_defaultWeatherID", m_defaultWeatherID), f("m_sky", m_sky), f("m_vibranceObjects", m_vibranceObjects);
		f("m_weatherData", m_weatherData);
	}
	void Saved(Fields& f) override {
		m_savedID = m_currentWeather ? m_currentWeather->m_weatherID : m_defaultWeatherID;
		f("m_weatherID", m_savedID);
	}
	void OnLoaded() override { ChangeWeather(m_savedID); }

	void InitComponent() override {
		m_allWeatherObjects.clear(), m_allWeatherParticles.clear();
		for (WeatherData& weather : m_weatherData) {
			CachingData(weather.m_weatherObjects, m_allWeatherObjects);
			CachingData(weather.m_weatherParticles, m_allWeatherParticles);
			if (!Owner()->Tweener().GetExistingTween(weather.m_tweenResetWeather))
				ReportProblem(
					"without its reset tween the weather \"" + weather.m_weatherID + "\" never comes", &Object());
		}
		ChangeWeather(m_defaultWeatherID);
	}

	void ChangeWeather(const std::string& id) {
		if (m_currentWeather) Owner()->Tweener().StopTween(m_currentWeather->m_tweenShowWeather);
		m_currentWeather = Find(id);
		if (!m_currentWeather) m_currentWeather = Find(m_defaultWeatherID);
		for (SceneObject* object : m_allWeatherObjects)
			if (object) object->SetActive(false);
		for (ParticleSystem* particles : m_allWeatherParticles)
			if (particles) particles->Stop(), particles->Clear(); // snow takes ten seconds to the ground
		if (m_currentWeather) Owner()->Tweener().PlayTween(m_currentWeather->m_tweenResetWeather, [this] { Show(); });
	}

private:
	const WeatherData* Find(const std::string& id) const {
		auto found = std::ranges::find(m_weatherData, id, &WeatherData::m_weatherID);
		return found == m_weatherData.end() ? nullptr : &*found;
	}

	template <class T> static void CachingData(const std::vector<Ref<T>>& objectsToCache, std::vector<Ref<T>>& cache) {
		for (auto& object : objectsToCache)
			if (std::ranges::find(cache, object.Get(), &Ref<T>::Get) == cache.end()) cache.push_back(object);
	}

	void Show() { // the newest, whichever was asked for when the sky was cleared
		if (!m_currentWeather) return;
		Owner()->Tweener().PlayTween(m_currentWeather->m_tweenShowWeather);
		if (m_sky) m_sky->color = m_currentWeather->m_skyColor;
		for (SpriteRenderer* lit : m_vibranceObjects)
			if (lit) lit->color = m_currentWeather->m_vibranceColor;
		m_currentWeather->ShowObjects();
		m_currentWeather->PlayParticles();
	}
};

class FblWeatherCard : public FblComponentActive, public IStartDragListener {
public:
	std::string m_weatherID;
	Vector2 m_takenFrom;

	void Authored(Fields& f) override { f("m_weatherID", m_weatherID); }
	void OnStartDrag() override { m_takenFrom = Owner()->RootTransform().Pos(); }
};

// Brings the weather of the card that is put into it. It stays when the card is taken out again.
class FblWeatherChanger : public FblComponentActive, public IPlaceColliderTrigger, public IObjStickIntoPlaceColChecker {
	Ref<FblWeatherControl> m_control;
	std::string m_currentWeather; // the last card's

public:
	void Authored(Fields& f) override { f("m_control", m_control); }
	bool IsValidStickingObj(FblObject& object) override { return object.GetFblComponent<FblWeatherCard>(); }
	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* card = data.mover.GetFblComponent<FblWeatherCard>();
		if (!card) return;
		PutBackTheOneBefore(*card, *data.placeOwner.Object().FindChild(data.place));
		if (card->m_weatherID == m_currentWeather) return;
		m_currentWeather = card->m_weatherID;
		if (m_control) m_control->ChangeWeather(m_currentWeather);
	}
	void OnRemoveItem(const ColliderTriggerData&) override {}

private:
	// The card before goes where this one lay, so that none hides another; but not out of sight.
	void PutBackTheOneBefore(FblWeatherCard& next, SceneObject& frame) {
		constexpr float reach = 8;
		float x = frame.Position().x;
		Vector2 free{std::clamp(next.m_takenFrom.x, x - reach, x + reach), next.m_takenFrom.y};
		for (size_t i = frame.ChildCount(); i-- > 0;) {
			auto* before = frame.Child(i).Get<FblObject>();
			if (!before || before == next.Owner()) continue;
			before->RootTransform().SetPos(free);
			PuffAt(*before);
			LetGo(*before);
		}
	}
};

COMPONENT(FblWeatherControl)
COMPONENT(FblWeatherCard)
COMPONENT(FblWeatherChanger)

} // namespace Kestrane::Fablion
