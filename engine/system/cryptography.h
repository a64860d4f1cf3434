// Digests, ciphers and encodings. Bytes are held in std::string throughout, here and by all callers.
#pragma once

#include <cstddef>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

struct evp_pkey_st;

namespace engine {

std::string md5(std::string_view data);    // 16 bytes
std::string sha256(std::string_view data); // 32 bytes
std::string hmac_sha256(std::string_view key, std::string_view data);
bool equal_secrets(std::string_view a, std::string_view b); // takes as long whatever differs

std::string random_bytes(size_t count); // from the secure source; throws when that fails
std::string random_guid();              // 36 characters, lower case

std::string to_hex(std::string_view bytes, bool is_upper_case = false);
std::optional<std::string> from_hex(std::string_view digits); // either case; none when malformed
std::string to_base64(std::string_view bytes);                // the standard alphabet, padded, one line
std::optional<std::string>
from_base64(std::string_view text); // white space is passed over; none when malformed

// AES-256-CBC with PKCS#7 padding: a key of 32 bytes, an initial vector of 16. None for other
// sizes, and for a cipher text that this key did not make.
std::optional<std::string> aes_encrypt(std::string_view plain, std::string_view key, std::string_view iv);
std::optional<std::string> aes_decrypt(std::string_view cipher, std::string_view key, std::string_view iv);

// RC4 in place; the same call encrypts and decrypts. Up to 256 bytes of the key count. False without a key.
bool rc4(std::string_view key, char* data, size_t size);

// Big-endian numbers; all but the first two are empty in a public key.
struct RsaParameters {
	std::string modulus, exponent, p, q, dp, dq, inverse_q, d;
};

// An RSA key, public or whole. Copies share it; it never changes.
class RsaKey {
public:
	static RsaKey generate(int bits = 1024);
	static std::optional<RsaKey> from_parameters(const RsaParameters& parameters);
	static std::optional<RsaKey> from_xml(const std::string& xml); // <RSAKeyValue><Modulus>...

	bool has_private_part() const;
	RsaParameters parameters(bool with_private_part = false) const;
	std::string to_xml(bool with_private_part = false) const;

	// PKCS#1 v1.5. None when the text is too long, the private part missing or the cipher text damaged.
	std::optional<std::string> encrypt(std::string_view plain) const;
	std::optional<std::string> decrypt(std::string_view cipher) const;

private:
	explicit RsaKey(evp_pkey_st* key);
	std::shared_ptr<evp_pkey_st> m_key;
};

} // namespace engine
