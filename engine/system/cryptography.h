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
bool equal_secrets(std::string_view a, std::string_view b); // constant-time comparison

std::string random_bytes(size_t count); // from the secure source; throws when that fails
std::string random_guid();              // 36 characters, lower case

std::string to_hex(std::string_view bytes, bool is_upper_case = false);
std::optional<std::string> from_hex(std::string_view digits); // either case; nullopt if malformed
std::string to_base64(std::string_view bytes);                // the standard alphabet, padded, one line
// Ignores white space; returns nullopt if the text is malformed.
std::optional<std::string> from_base64(std::string_view text);

// AES-256-CBC with PKCS#7 padding, a 32-byte key and a 16-byte IV. Returns nullopt for other sizes or if
// decryption fails.
std::optional<std::string> aes_encrypt(std::string_view plain, std::string_view key, std::string_view iv);
std::optional<std::string> aes_decrypt(std::string_view cipher, std::string_view key, std::string_view iv);

// RC4 in place; the same call encrypts and decrypts. Uses at most 256 key bytes. Returns false for an empty
// key.
bool rc4(std::string_view key, char* data, size_t size);

// Big-endian numbers; all but the first two are empty in a public key.
struct RsaParameters {
	std::string modulus;
	std::string exponent;
	std::string p;
	std::string q;
	std::string dp;
	std::string dq;
	std::string inverse_q;
	std::string d;
};

// An immutable RSA public key or key pair. Copies share the underlying key.
class RsaKey {
public:
	static RsaKey generate(int bits = 1024);
	static std::optional<RsaKey> from_parameters(const RsaParameters& parameters);
	static std::optional<RsaKey> from_xml(const std::string& xml); // <RSAKeyValue><Modulus>...

	bool has_private_part() const;
	RsaParameters parameters(bool with_private_part = false) const;
	std::string to_xml(bool with_private_part = false) const;

	// PKCS#1 v1.5. Returns nullopt if the plain text is too long or the private key is missing. An invalid
	// cipher text gives nullopt or, from OpenSSL 3.2 on, random bytes: check what decrypt() returns.
	std::optional<std::string> encrypt(std::string_view plain) const;
	std::optional<std::string> decrypt(std::string_view cipher) const;

private:
	explicit RsaKey(evp_pkey_st* key);
	std::shared_ptr<evp_pkey_st> m_key;
};

} // namespace engine
