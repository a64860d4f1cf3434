// Authenticated encryption for secrets on disk. The layout is an IV, the cipher text, and an HMAC of both.
#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

inline constexpr size_t SEALING_KEY_SIZE = 64; // bytes: half for AES-256, half for the HMAC

std::string seal(std::string_view plain, std::string_view key);
// Returns nullopt if the content was changed or was sealed under another key.
std::optional<std::string> unseal(std::string_view content, std::string_view key);

} // namespace engine
