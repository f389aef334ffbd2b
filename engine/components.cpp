#include "engine/animator.h"
#include "engine/classes.h"
#include "engine/collide.h"
#include "engine/grid.h"
#include "engine/interface.h"
#include "engine/particles.h"
#include "engine/scroll_view.h"
#include "engine/sound.h"

template <class T> static void Add(const char* name) {
	AddClass(typeid(T), {name, [] { return std::unique_ptr<Component>(new T); }, nullptr});
}

void RegisterEngine() {
	Add<SpriteRenderer>("SpriteRenderer");
	Add<SortingGroup>("SortingGroup");
	Add<SpriteMask>("SpriteMask");
	Add<Text>("Text");
	Add<Camera>("Camera");
	Add<ParticleSystem>("ParticleSystem");
	Add<Animator>("Animator");

	Add<BoxCollider2D>("BoxCollider2D");
	Add<CircleCollider2D>("CircleCollider2D");
	Add<PolygonCollider2D>("PolygonCollider2D");

	Add<RectTransform>("RectTransform");
	Add<Canvas>("Canvas");
	Add<CanvasGroup>("CanvasGroup");
	Add<Image>("Image");
	Add<Button>("Button");
	Add<EventTrigger>("EventTrigger");
	Add<ClipArea>("ClipArea");
	Add<Grid>("Grid");
	Add<ScrollView>("ScrollView");
	Add<Slider>("Slider");

	Add<AudioMixer>("AudioMixer");
	Add<AudioSource>("AudioSource");
}
