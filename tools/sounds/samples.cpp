#include "tools/sounds/samples.h"
#include <algorithm>
#include <cstdint>
#include <cstring>
#include <fstream>
#include <sstream>
#include <stdexcept>

// ---- Files

void WriteWav(const std::filesystem::path& file, const Channels& channels) {
	std::vector<int16_t> samples;
	for (size_t i = 0; i < channels[0].size(); i++)
		for (const Samples& channel : channels)
			samples.push_back(int16_t(std::lrint(std::clamp(channel[i], -1.0f, 1.0f) * 32767)));
	struct {
		char riff[4] = {'R', 'I', 'F', 'F'};
		uint32_t size = 0;
		char wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
		uint32_t formatSize = 16;
		uint16_t isInteger = 1, channels = 0;
		uint32_t rate = uint32_t(SampleRate), bytesPerSecond = 0;
		uint16_t bytesAtOnce = 0, bitsPerSample = 16;
		char data[4] = {'d', 'a', 't', 'a'};
		uint32_t dataSize = 0;
	} header;
	header.channels = uint16_t(channels.size());
	header.bytesAtOnce = uint16_t(2 * channels.size());
	header.bytesPerSecond = header.rate * header.bytesAtOnce;
	header.dataSize = uint32_t(2 * samples.size());
	header.size = 36 + header.dataSize;
	std::ofstream out(file, std::ios::binary);
	out.write((const char*)&header, sizeof header).write((const char*)samples.data(), header.dataSize);
	if (!out) throw std::runtime_error("can't write " + file.string());
}

Channels ReadWav(const std::filesystem::path& file) {
	std::ostringstream read;
	read << std::ifstream(file, std::ios::binary).rdbuf();
	std::string content = read.str();
	size_t count = 1;
	uint32_t size;
	for (size_t part = 12; part + 8 <= content.size(); part += 8 + size + size % 2) {
		std::memcpy(&size, &content[part + 4], 4);
		if (!content.compare(part, 4, "fmt ")) count = size_t(content[part + 10]);
		if (content.compare(part, 4, "data")) continue;
		std::vector<int16_t> samples(std::min<size_t>(size, content.size() - part - 8) / 2);
		std::memcpy(samples.data(), &content[part + 8], samples.size() * 2);
		Channels channels(count, Samples(samples.size() / count));
		for (size_t i = 0; i < samples.size() / count * count; i++)
			channels[i % count][i / count] = samples[i] / 32768.0f;
		return channels;
	}
	throw std::runtime_error("no sound in " + file.string());
}

// ---- Dice

static uint32_t dice;

void SeedRandom(const std::string& name, double take) {
	dice = 2166136261;
	for (char letter : name) dice = (dice ^ uint8_t(letter)) * 16777619;
	dice = (dice | 1) + uint32_t(take) * 7919;
}

double RandomShare() {
	dice ^= dice << 13;
	dice ^= dice >> 17;
	dice ^= dice << 5;
	return dice / 4294967296.0;
}

double RandomSwing() { return 2 * RandomShare() - 1; }

double Drift::Next(double rate) {
	m_way += rate / SampleRate;
	if (m_way >= 1) {
		m_way -= std::floor(m_way);
		m_from = m_to;
		m_to = RandomSwing();
	}
	return m_from + (m_to - m_from) * m_way * m_way * (3 - 2 * m_way);
}

// ---- Filters

void Filter::Step(double sample, double frequency, double sharpness) {
	double width = 1 / sharpness, speed = std::tan(pi * std::min(frequency, 20000.0) / SampleRate);
	high = (sample - (speed + width) * m_lastBand - m_lastLow) / (1 + speed * (speed + width));
	band = speed * high + m_lastBand;
	m_lastBand = speed * high + band;
	low = speed * band + m_lastLow;
	m_lastLow = speed * band + low;
	band *= width;
}

double FixedFilter::Step(double sample) {
	double heard = m_b[0] * sample + m_next;
	m_next = m_b[1] * sample - m_a[0] * heard + m_later;
	m_later = m_b[2] * sample - m_a[1] * heard;
	return heard;
}

void KeepOnly(double Filter::*part, Samples& samples, double frequency) {
	Filter filter;
	for (float& sample : samples) {
		filter.Step(sample, frequency, 0.7);
		sample = float(filter.*part);
	}
}
