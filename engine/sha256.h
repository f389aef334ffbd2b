#pragma once

// Tells whether a download is whole, and the one that was offered.

#include <array>
#include <cstdint>
#include <string>

std::array<uint32_t, 8> Sha256(std::string bytes); // the first word holds the first four bytes of the hash
