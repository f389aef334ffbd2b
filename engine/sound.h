#pragma once

// Sounds: a source plays a clip once, from its beginning. Repeats, delays, fades and distance are the game's own.

#include "engine/object.h"

constexpr int SoundRate = 44100;   // sample pairs a second, of every clip and of the mixer
inline uint16_t soundBuffer = 512; // as many pairs are mixed at once; a page needs more

struct AudioClip {
	std::string name, path;
	int64_t length = 0; // in sample pairs
	float Length() const { return float(length) / SoundRate; }

	// The mixer's own
	std::shared_ptr<class DecodedClip> Decoded();
	std::shared_ptr<DecodedClip> kept; // none for a tune: it's large, and goes when it has been played
	std::weak_ptr<DecodedClip> lastPlayed;
};
void ForgetSamples(); // the kept ones; they are decoded again when they are needed

// Groups of sounds with a volume each, set as named parameters in decibels: "MasterVolume", "MusicVolume" ...
class AudioMixer : public Component {
public:
	bool SetParameter(const std::string& name, float decibels); // false: no such parameter
	bool GetParameter(const std::string& name, float& decibels) const;
	float GroupVolume(const std::string& group) const; // 0 to 1, the master's included
	void Authored(Fields& f) override;

	// "groups": [{ "name": "Music", "parameter": "MusicVolume" }]; the master's parameter is "MasterVolume".
	struct Group {
		std::string name, parameter;
		float decibels = 0;
		void List(Fields& f) { f("name", name), f("parameter", parameter), f("decibels", decibels); }
	};
	std::vector<Group> groups{{"Master", "MasterVolume", 0}};
};

struct AudioMixerGroup {
	Ref<AudioMixer> mixer;
	std::string name; // of the group
	void List(Fields& f) { f("mixer", mixer), f("name", name); }
};

class AudioSource : public Component {
public:
	AudioClipPtr clip;
	float volume = 1;
	AudioMixerGroup output;
	void Play(); // from the beginning, also when it plays; it's heard from this step's end on
	void Stop();
	bool IsPlaying() const;
	void SwitchedOff() override;
	void Authored(Fields& f) override;

private:
	friend class Sound;
	float Gain() const;
	std::shared_ptr<struct Voice> m_voice; // the last play
};

// The mixer behind all sources. With a device the device's clock drives it; without one, and in tests, the steps do,
// so that sounds still end.
class Sound {
public:
	explicit Sound(bool openDevice);
	~Sound();
	void Step(float dt);
	void Pause(bool pause);               // the app is in the background
	void Mix(float* pairs, int count);    // the next piece of what is heard; without a place for it, time just passes
	void Record(const std::string& file); // all that is heard from now on, as WAV; only without a device
	struct Played {
		double time; // game time
		std::string clip;
		float volume; // as heard, with its group's; 0 if the same sound had just begun elsewhere
	};
	std::vector<Played> played; // what was started, for tests (the last 1000)

private:
	friend class AudioSource;
	struct Body;
	std::unique_ptr<Body> m_body;
};
