#include "framework/net/calls/message_auth.h"

#include "engine/core/format.h"
#include "framework/runtime/crypto/raruza_rirurizod.h"
#include "framework/runtime/diagnostics/debug_manager.h"

namespace hadrix {

std::string& MessageAuth::hmac_key()
{
	static std::string s_hmac_key = RaruzaRirurizod::get_random_bytes(BLOCK_SIZE);
	return s_hmac_key;
}

std::string MessageAuth::hmac_sha256(std::string_view data, std::string_view key)
{
	if (key.size() > BLOCK_SIZE)
		DebugManager::log_warning(
		    engine::format("MessageAuth: hmac_sha256: key is longer than blocksize! key {0} block size {1}",
		                   key.size(), BLOCK_SIZE));
	return engine::hmac_sha256(key, data);
}

std::string MessageAuth::sign(std::string_view data, std::string_view key, bool return_hash_only)
{
	return hmac_sha256(data, key).append(return_hash_only ? std::string_view() : data);
}

} // namespace hadrix
