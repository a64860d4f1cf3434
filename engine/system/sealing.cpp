/*
 * Encrypts first and authenticates afterwards, with a new random IV for each call of seal().
 * unseal() checks the HMAC before it decrypts, so content that fails the check never reaches
 * aes_decrypt().
 */
#include "engine/system/sealing.h"

#include "engine/system/cryptography.h"

namespace engine {

static constexpr size_t IV_SIZE = 16, HMAC_SIZE = 32;

static std::string_view cipher_key(std::string_view key) { return key.substr(0, SEALING_KEY_SIZE / 2); }
static std::string_view hmac_key(std::string_view key) { return key.substr(SEALING_KEY_SIZE / 2); }

std::string seal(std::string_view plain, std::string_view key)
{
	std::string content = random_bytes(IV_SIZE);
	// At this point content holds just the IV, so it can be passed as such; the cipher text is
	// appended after the call.
	content += aes_encrypt(plain, cipher_key(key), content).value();
	return content + hmac_sha256(hmac_key(key), content);
}

std::optional<std::string> unseal(std::string_view content, std::string_view key)
{
	// Anything under 48 bytes can't hold both an IV and an HMAC, and the subtraction below would
	// wrap around.
	if (content.size() < IV_SIZE + HMAC_SIZE) return {};
	const std::string_view sealed = content.substr(0, content.size() - HMAC_SIZE);
	if (!equal_secrets(hmac_sha256(hmac_key(key), sealed), content.substr(sealed.size()))) return {};
	return aes_decrypt(sealed.substr(IV_SIZE), cipher_key(key), sealed.substr(0, IV_SIZE));
}

} // namespace engine
