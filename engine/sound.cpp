#include "engine/sound.h"
#include "engine/classes.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/world.h"
#include <atomic>
#include <fstream>
#include <map>
#include <mutex>
#include <SDL.h>
#include <sstream>
#include <stdexcept>
#define STB_VORBIS_HEADER_ONLY
#include <stb/stb_vorbis.h>

// ---- Clips

// A clip's samples, decoded as they are needed: a whole tune at once would make the game stumble.
class DecodedClip {
public:
	explicit DecodedClip(const std::string& file) {
		std::ostringstream content;
		content << std::ifstream(file, std::ios::binary).rdbuf();
		m_file = content.str();
		m_decoder = stb_vorbis_open_memory((const unsigned char*)m_file.data(), int(m_file.size()), nullptr, nullptr);
		if (!m_decoder) return;
		rate = int(stb_vorbis_get_info(m_decoder).sample_rate);
		length = stb_vorbis_stream_length_in_samples(m_decoder);
		m_pairs = std::make_unique_for_overwrite<int16_t[]>(2 * length);
	}
	~DecodedClip() { Close(); }
	DecodedClip(const DecodedClip&) = delete;

	const int16_t* Pairs(int64_t end) {
		while (m_ready < std::min(end, length)) {
			int16_t* next = &m_pairs[2 * m_ready];
			int count = 2 * int(std::min<int64_t>(length - m_ready, 4096));
			int got = m_decoder ? stb_vorbis_get_samples_short_interleaved(m_decoder, 2, next, count) : 0;
			if (!got) std::fill_n(next, count, int16_t(0)); // a damaged file ends in silence
			m_ready += got ? got : count / 2;
		}
		if (m_ready == length) Close();
		return m_pairs.get();
	}

	int rate = 0;
	int64_t length = 0;

private:
	void Close() {
		if (m_decoder) stb_vorbis_close(std::exchange(m_decoder, nullptr));
		m_file = {};
	}

	std::string m_file;
	stb_vorbis* m_decoder;
	std::unique_ptr<int16_t[]> m_pairs;
	int64_t m_ready = 0;
};

static std::map<std::string, std::weak_ptr<AudioClip>>& Clips() {
	static std::map<std::string, std::weak_ptr<AudioClip>> clips;
	return clips;
}

AudioClipPtr LoadClip(const std::string& path, Missing missing) {
	if (auto known = Clips()[path].lock()) return known;
	auto clip = std::make_shared<AudioClip>();
	clip->path = path;
	clip->name = path.substr(path.rfind('/') + 1);
	std::string file = ResourceFile(path, ".ogg");
	if (!file.empty() && !isHere(file, 0, WholeFile)) {
		Clips()[path] = clip; // it's read when it's played
		return clip;
	}
	auto decoded = file.empty() ? nullptr : std::make_shared<DecodedClip>(file);
	if (!decoded || !decoded->length) {
		if (missing == Missing::IsProblem || decoded) ReportProblem("no sound \"" + path + "\"");
		return nullptr;
	}
	if (decoded->rate != SoundRate) ReportProblem("the sound \"" + path + "\" should have 44100 samples a second");
	clip->length = decoded->length;
	Clips()[path] = clip;
	return clip;
}

std::shared_ptr<DecodedClip> AudioClip::Decoded() {
	auto decoded = kept ? kept : lastPlayed.lock();
	if (!decoded) lastPlayed = decoded = std::make_shared<DecodedClip>(ResourceFile(path, ".ogg"));
	length = decoded->length;
	if (Length() < 15) kept = decoded;
	return decoded;
}

void ForgetSamples() {
	for (auto& [path, known] : Clips())
		if (auto clip = known.lock()) clip->kept = nullptr;
}

// ---- Groups

void AudioMixer::Authored(Fields& f) { f("groups", groups); }

bool AudioMixer::SetParameter(const std::string& name, float decibels) {
	auto group = std::ranges::find(groups, name, &Group::parameter);
	if (group == groups.end()) return false;
	group->decibels = decibels;
	return true;
}

bool AudioMixer::GetParameter(const std::string& name, float& decibels) const {
	auto group = std::ranges::find(groups, name, &Group::parameter);
	if (group == groups.end()) return false;
	decibels = group->decibels;
	return true;
}

float AudioMixer::GroupVolume(const std::string& name) const {
	float decibels = 0;
	for (auto& group : groups)
		if (group.name == name || group.parameter == "MasterVolume") decibels += group.decibels;
	return decibels <= -80 ? 0 : std::min(1.0f, std::pow(10.0f, decibels / 20));
}

// ---- Sources

// One play of a clip. How far it is and how loud belongs to whoever holds the lock, the rest to the game.
struct Voice {
	Ref<AudioSource> source; // none once it was stopped
	AudioClipPtr clip;
	std::shared_ptr<DecodedClip> sound; // none before the step that starts it
	std::shared_ptr<Voice> before;      // the same source's last round, whose end may still be heard
	bool isStopped = false;
	std::atomic<bool> isOver = false;

	int64_t position = 0;       // below 0 it waits for the end of the round before
	float gain = 0, target = 0; // it gets there within one piece of sound: a jump would click

	int64_t Left() const { return sound->length - position; }
	bool Drowns(const Voice& other) const; // the same sound twice at once isn't richer, only louder
	bool Decode();                         // false as long as a page fetches the clip
	void Begin();
	void Mix(float* pairs, int count);
};

bool Voice::Decode() {
	if (!clip->length && !isHere(ResourceFile(clip->path, ".ogg"), 0, WholeFile)) return false;
	sound = clip->Decoded();
	return true;
}

bool Voice::Drowns(const Voice& other) const {
	return target > 0 && clip == other.clip && std::abs(position - other.position) < SoundRate / 20;
}

void Voice::Begin() {
	gain = target;
	if (before) position = std::min<int64_t>(0, -before->Left());
	before = nullptr;
}

void Voice::Mix(float* pairs, int count) {
	if (!count) return;
	int begin = int(std::clamp<int64_t>(-position, 0, count)), end = int(std::clamp<int64_t>(Left(), 0, count));
	const int16_t* samples = pairs && begin < end ? sound->Pairs(position + end) : nullptr;
	for (int i = begin; samples && i < end; i++) {
		float volume = (gain + (target - gain) * float(i) / float(count)) / 32768;
		pairs[2 * i] += volume * samples[2 * (position + i)];
		pairs[2 * i + 1] += volume * samples[2 * (position + i) + 1];
	}
	gain = target;
	position += count;
}

struct Sound::Body {
	SDL_AudioDeviceID device = 0;
	std::mutex lock;
	std::vector<std::shared_ptr<Voice>> voices;
	std::vector<std::shared_ptr<Voice>> starting; // since the last step
	// With a device, sounds count as over a moment early: then the next round is there in time to join the last one.
	int64_t margin = 0;
	float limit = 1; // by how much the whole is turned down at the moment
	std::ofstream recording;

	void HushTwins();
	void Level(float* pairs, int count);
};

void Sound::Body::HushTwins() {
	std::ranges::stable_sort(voices, std::greater(), [](auto& voice) { return voice->target; });
	for (auto voice = voices.begin(); voice != voices.end(); ++voice)
		if (std::any_of(voices.begin(), voice, [&](auto& louder) { return louder->Drowns(**voice); }))
			(*voice)->target = 0;
}

// Clips are soft, so that many fit together. Where that is still too much, the whole goes down at once, and up again
// within half a second.
void Sound::Body::Level(float* pairs, int count) {
	constexpr float gain = 1.7f, highest = 0.89f, recovery = 2.0f / SoundRate;
	for (float* pair = pairs; pair < pairs + 2 * count; pair += 2) {
		float peak = gain * std::max(std::fabs(pair[0]), std::fabs(pair[1]));
		limit = std::min({limit + recovery, 1.0f, highest / std::max(peak, highest)});
		pair[0] *= gain * limit, pair[1] *= gain * limit;
	}
}

void AudioSource::Authored(Fields& f) { f("clip", clip), f("volume", volume), f("output", output); }
void AudioSource::SwitchedOff() { Stop(); }
bool AudioSource::IsPlaying() const { return m_voice && !m_voice->isOver; }
float AudioSource::Gain() const { return volume * (output.mixer ? output.mixer->GroupVolume(output.name) : 1); }

void AudioSource::Play() {
	auto before = m_voice && m_voice->isOver ? m_voice : nullptr;
	Stop();
	if (!clip || !IsRunning()) return;
	m_voice = std::make_shared<Voice>();
	m_voice->source = this;
	m_voice->clip = clip;
	m_voice->before = before;
	World::Current().sound.m_body->starting.push_back(m_voice);
}

void AudioSource::Stop() {
	if (!m_voice) return;
	m_voice->source = nullptr;
	if (!m_voice->isOver) m_voice->isStopped = m_voice->isOver = true; // else its last moment may still sound
	m_voice = nullptr;
}

// ---- The mixer

Sound::Sound(bool openDevice) : m_body(std::make_unique<Body>()) {
	if (!openDevice) return;
	SDL_AudioSpec wanted{}, got{};
	wanted.freq = SoundRate;
	wanted.format = AUDIO_F32SYS;
	wanted.channels = 2;
	wanted.samples = soundBuffer;
	wanted.userdata = this;
	wanted.callback = [](void* sound, Uint8* bytes, int size) {
		static_cast<Sound*>(sound)->Mix(reinterpret_cast<float*>(bytes), size / int(2 * sizeof(float)));
	};
	if (!SDL_InitSubSystem(SDL_INIT_AUDIO)) m_body->device = SDL_OpenAudioDevice(nullptr, false, &wanted, &got, 0);
	if (!m_body->device) {
		LogInfo(std::string("no sound device: ") + SDL_GetError());
		return;
	}
	m_body->margin = got.samples + 3 * SoundRate / 60;
	Pause(false);
}

Sound::~Sound() {
	if (m_body->device) SDL_CloseAudioDevice(m_body->device);
}

void Sound::Pause(bool pause) {
	if (m_body->device) SDL_PauseAudioDevice(m_body->device, pause);
}

void Sound::Mix(float* pairs, int count) {
	if (pairs) std::fill_n(pairs, 2 * count, 0.0f);
	std::lock_guard guard(m_body->lock);
	for (auto& voice : m_body->voices) {
		voice->Mix(pairs, count);
		if (voice->Left() <= m_body->margin) voice->isOver = true;
	}
	if (pairs) m_body->Level(pairs, count);
}

void Sound::Step(float dt) {
	auto starting = std::exchange(m_body->starting, {});
	std::erase_if(starting, [](auto& voice) { return voice->isStopped; });
	auto coming = std::ranges::stable_partition(starting, [](auto& voice) { return voice->Decode(); });
	m_body->starting.assign(coming.begin(), coming.end());
	starting.erase(coming.begin(), coming.end());
	{
		std::lock_guard guard(m_body->lock);
		auto& voices = m_body->voices;
		std::erase_if(voices, [](auto& voice) { return voice->Left() <= 0 || (voice->isStopped && !voice->gain); });
		voices.insert(voices.end(), starting.begin(), starting.end());
		for (auto& voice : voices) {
			if (voice->isStopped) voice->target = 0;
			else if (voice->source) voice->target = voice->source->Gain();
		}
		m_body->HushTwins();
		for (auto& voice : starting) voice->Begin();
	}
	for (auto& voice : starting) played.push_back({GameTime(), voice->clip->name, voice->target});
	if (played.size() > 1000) played.erase(played.begin(), played.end() - 1000);
	if (m_body->device) return;
	int count = int(std::lround(dt * SoundRate));
	std::vector<float> heard(m_body->recording.is_open() ? 2 * count : 0);
	Mix(heard.empty() ? nullptr : heard.data(), count);
	if (heard.empty()) return;
	m_body->recording.write((const char*)heard.data(), std::streamsize(heard.size() * sizeof(float))).flush();
	if (!m_body->recording) throw std::runtime_error("the sound can't be written");
}

void Sound::Record(const std::string& file) {
	struct {
		char riff[4] = {'R', 'I', 'F', 'F'};
		uint32_t size = UINT32_MAX; // as of a stream: nobody knows yet
		char wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
		uint32_t formatSize = 16;
		uint16_t isFloat = 3, channels = 2;
		uint32_t rate = SoundRate, bytesPerSecond = SoundRate * 8;
		uint16_t bytesPerPair = 8, bitsPerSample = 32;
		char data[4] = {'d', 'a', 't', 'a'};
		uint32_t dataSize = UINT32_MAX;
	} header;
	m_body->recording.open(file, std::ios::binary);
	if (!m_body->recording) throw std::runtime_error("can't write " + file);
	m_body->recording.write((const char*)&header, sizeof header);
}

COMPONENT(AudioMixer)
COMPONENT(AudioSource)
