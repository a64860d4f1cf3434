// The signing key of the current server session, and HMAC-SHA256.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace hadrix {

class MessageAuth {
public:
	static constexpr size_t BLOCK_SIZE = 64;
	static constexpr size_t OUTPUT_SIZE = 32;

	// BLOCK_SIZE random bytes until the accounts set or restore a session's key.
	static const std::string& SigningKey() { return hmac_key(); }
	static void set_SigningKey(std::string key) { hmac_key() = std::move(key); }

	static std::string hmac_sha256(std::string_view data, std::string_view key);
	// Returns the HMAC, followed by the data unless return_hash_only is set.
	static std::string sign(std::string_view data, std::string_view key, bool return_hash_only);

	// Self-checks against stored results. On a mismatch they log an error and return false.
	static bool verify_hmac();
	static bool verify_hmac_rfc_4231();

private:
	static std::string& hmac_key();
};

} // namespace hadrix
