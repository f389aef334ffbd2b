#pragma once

#include "roleplay/hand/draggable.h"

namespace Kestrane::Fablion {

// Holds a liquid: a picture behind a mask, which sinks while it is poured out. Its level is 0 when it's full, and minus
// the mask's height when it's empty. The short form "Liquid" builds the pictures.
class FblDrinkBase : public FblComponentActive, public IUpdateableComponent {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void UpdateComponent(float dt) override { DoPouring(dt); }
	virtual void SetPouring(bool /*isPouring*/) {}
	virtual bool CanFill() const { return true; } // an empty pitcher can't

	virtual bool IsEmpty() const;
	bool IsFull() const;
	Color32 TextureColor() const { return m_texture ? ToColor32(m_texture->color) : Color32(); }
	void SetTextureColor(Color32 color) {
		if (m_texture) m_texture->color = ToColor(color);
	}
	virtual SpritePtr TexturePattern() const { return m_texture ? m_texture->sprite : nullptr; }
	void MoveTexture(float posY);
	void ForceEmptyPosition() { MoveTexture(TextureEmptyTargetY()); }
	float TextureEmptyTargetY() const;  // the level of an empty one
	void SetDragActive(bool statement); // machines hold it fast while they fill it

	// The pictures, each below the one before: mask, level, liquid.
	virtual void SetPictures(SpriteMask& mask, SpriteRenderer& liquid);

	std::string m_drinkID;
	Ref<SpriteRenderer> m_texture;
	bool IsPouring = false, IsPourDisabled = false;

protected:
	virtual float PourSpeed() const { return 0.1f; } // of its level, a second
	void DoPouring(float dt);
	virtual void DonePour(); // it has run empty
	float Level() const;

	Ref<SpriteMask> m_textureMask;
	Ref<SceneObject> m_texturePlace; // is as high as the liquid
	Ref<SceneObject> m_part;         // tilts

private:
	Ref<FblDraggable> m_draggable;
};

// Can be filled as well. What comes in brings its colour and its pattern.
class FblDrinkBaseRefillable : public FblDrinkBase {
public:
	void Authored(Fields& f) override;
	void Saved(Fields& f) override;
	void OnLoaded() override;
	void UpdateComponent(float dt) override;
	void SetPictures(SpriteMask& mask, SpriteRenderer& liquid) override;

	void SetRefilling(FblDrinkBase& refiller, bool isRefilling);
	void SetRefilling(bool isRefilling, Color32 color, SpritePtr textureSprite, const std::string& drinkID);
	void StopRefilling();
	virtual void DoneRefill(); // it's full, or nothing more comes
	void ChangeColor(Color32 toColor);
	bool IsFilledBy(const FblDrinkBase* refiller) const { return IsRefilling && m_refiller == refiller; }
	bool IsFilledByMachine() const { return IsFilledBy(nullptr); } // which ends it: nobody else may

	std::function<void()> OnGlassFull; // also when nothing more comes

protected:
	virtual void Refilling(bool statement);
	void Show(SpriteRenderer& picture, const SpritePtr& pattern);

	bool IsRefilling = false;
	Ref<FblDrinkBase> m_refiller; // none when a machine gives the values
	RoutineHandle m_blend;        // of the colours

private:
	void DoRefill(float dt);
	void DropBlends();
	Routine SwitchLater();
	Routine SwitchPattern();

	static constexpr float m_refillSpeed = 0.3f, m_textureSwitchSpeed = 0.5f, m_textureSwitchDelay = 1,
						   m_colorChangeInterval = 1;
	Ref<SpriteRenderer> m_textureSwitchAnim; // shows the next pattern while the old one fades
	RoutineHandle m_switchLater, m_switch;
	Color32 m_switchToColor;
	SpritePtr m_switchToPattern;

	// As it is saved.
	std::vector<int> m_drinkColor;
	std::string m_usedSpriteName;
	Vector2 m_texturePlacePos;
};

} // namespace Kestrane::Fablion
