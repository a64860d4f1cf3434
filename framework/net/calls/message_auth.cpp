/*
 * Signs data with HMAC-SHA256 and checks the implementation against known results. sign() and both
 * self-checks go through hmac_sha256(), so the checks exercise the same path that signing uses.
 */
#include "framework/net/calls/message_auth.h"

#include "engine/values/format.h"
#include "framework/runtime/crypto/raruza_rirurizod.h"
#include "framework/runtime/diagnostics/debug_manager.h"

namespace hadrix {

std::string& MessageAuth::hmac_key()
{
	// Created on first use and kept for the process. Callers get a reference to the key itself, so
	// assigning to it changes later signatures that use it.
	static std::string s_hmac_key = RaruzaRirurizod::get_random_bytes(BLOCK_SIZE);
	return s_hmac_key;
}

std::string MessageAuth::hmac_sha256(std::string_view data, std::string_view key)
{
	if (key.size() > BLOCK_SIZE)
		DebugManager::log_warning(
		    engine::format("MessageAuth: hmac_sha256: key is longer than blocksize! key {0} block size {1}",
		                   key.size(), BLOCK_SIZE));
	// The engine takes the key first, the reverse of this function's order; both are strings, so a
	// swap would compile. A key longer than a block only causes the warning, since HMAC hashes
	// such keys down first.
	return engine::hmac_sha256(key, data);
}

std::string MessageAuth::sign(std::string_view data, std::string_view key, bool return_hash_only)
{
	// The raw hash comes first and has a fixed 32 bytes, so a receiver can split the two without a
	// separator: signing the 7 bytes of "message" gives 39 bytes, with the data at offset 32.
	return hmac_sha256(data, key).append(return_hash_only ? std::string_view() : data);
}

// ---- Self-checks

static bool check(bool has_passed, const std::string& failure)
{
	// Returns the outcome so that checks can be chained with &&, which stops at the first failure.
	if (!has_passed) DebugManager::log_error(failure);
	return has_passed;
}

bool MessageAuth::verify_hmac()
{
	const auto hex_for = [](size_t key_size) {
		return engine::to_hex(hmac_sha256("message", std::string(key_size, 'k')));
	};
	// The first key fills a block exactly, as a session's key does; the second is padded.
	return check(hex_for(BLOCK_SIZE) == "890f3a16e0ca0aaa3bf180f70fa8e3970b3fd6505e98fde157988dcc19d1685c",
	             "verify_hmac failed on key size") &&
	       check(hex_for(OUTPUT_SIZE) == "63a375b8a62b7025b0b00fb07b716b44a608692b5ff609e31bdc7e2219548646",
	             "verify_hmac failed on precalculated hashes");
}

bool MessageAuth::verify_hmac_rfc_4231()
{
	const std::string cases[][3] = {
	    {std::string(20, '\x0B'), "Hi There",
	     "b0344c61d8db38535ca8afceaf0bf12b881dc200c9833da726e9376c2e32cff7"},
	    {"Jefe", "what do ya want for nothing?",
	     "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843"},
	    {std::string(20, '\xAA'), std::string(50, '\xDD'),
	     "773ea91e36800e46854db8ebd09181a72959098b3ef8c122d9635514ced565fe"},
	    {engine::from_hex("0102030405060708090a0b0c0d0e0f10111213141516171819").value(),
	     std::string(50, '\xCD'), "82558a389a443c0ea4cc819899f2083a85f0faa3e578f8077a2e3ff46729665b"}};
	int number = 0;
	// The failure text is built even for a case that passes, so number advances each time and
	// names the right case, counted from 1.
	for (const auto& [key, data, expected] : cases)
		if (!check(engine::to_hex(hmac_sha256(data, key)) == expected,
		           "verify_hmac_rfc_4231 failed on test " + std::to_string(++number)))
			return false;
	return true;
}

} // namespace hadrix
