#include "engine/sha256.h"
#include <bit>
#include <cmath>

// The method takes its constants from the first primes: the first 32 bits behind the point of their roots.
template <size_t Count> static std::array<uint32_t, Count> RootsOfPrimes(double (*root)(double)) {
	auto isPrime = [](int number) {
		for (int i = 2; i * i <= number; i++)
			if (number % i == 0) return false;
		return true;
	};
	std::array<uint32_t, Count> parts;
	int number = 1;
	for (uint32_t& part : parts) {
		while (!isPrime(++number)) {
		}
		part = uint32_t(std::fmod(root(number), 1) * 0x1p32);
	}
	return parts;
}

static void AddBlock(std::array<uint32_t, 8>& hash, const char* block) {
	static const auto constants = RootsOfPrimes<64>(std::cbrt);
	std::array<uint32_t, 64> words{};
	for (int i = 0; i < 64; i++) words[i / 4] = words[i / 4] << 8 | uint8_t(block[i]);
	for (int i = 16; i < 64; i++) {
		uint32_t x = words[i - 15], y = words[i - 2];
		words[i] = words[i - 16] + words[i - 7] + (std::rotr(x, 7) ^ std::rotr(x, 18) ^ x >> 3) +
			(std::rotr(y, 17) ^ std::rotr(y, 19) ^ y >> 10);
	}
	auto [a, b, c, d, e, f, g, h] = hash;
	for (int i = 0; i < 64; i++) {
		uint32_t one = h + constants[i] + words[i] + (std::rotr(e, 6) ^ std::rotr(e, 11) ^ std::rotr(e, 25)) +
			((e & f) ^ (~e & g));
		uint32_t two = (std::rotr(a, 2) ^ std::rotr(a, 13) ^ std::rotr(a, 22)) + ((a & b) ^ (a & c) ^ (b & c));
		h = g, g = f, f = e, e = d + one, d = c, c = b, b = a, a = one + two;
	}
	std::array<uint32_t, 8> added{a, b, c, d, e, f, g, h};
	for (int i = 0; i < 8; i++) hash[i] += added[i];
}

std::array<uint32_t, 8> Sha256(std::string bytes) {
	uint64_t bits = uint64_t(bytes.size()) * 8;
	bytes += char(0x80);
	bytes.resize((bytes.size() + 8 + 63) / 64 * 64);
	for (size_t i = 1; i <= 8; i++, bits >>= 8) bytes[bytes.size() - i] = char(bits);
	auto hash = RootsOfPrimes<8>(std::sqrt);
	for (size_t at = 0; at < bytes.size(); at += 64) AddBlock(hash, &bytes[at]);
	return hash;
}
