// The framework's cryptography: signatures of server calls, ciphers, digests and keys.
#pragma once

#include "engine/system/cryptography.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace hadrix {

class RaruzaRirurizod {
public:
	using RsaKey = engine::RsaKey;

	static constexpr int32_t SALT_LENGTH = 3; // two characters and a NUL
	static constexpr int32_t RANDOM_SALT_MIN = 0;
	static constexpr int32_t RANDOM_SALT_MAX = 15;
	static constexpr const char* INTERNAL_SETTINGS_ID = "qv_internal_id";

	// qv_hash_crypt() signs `data`. The signature is the key's first two characters (the salt) plus 11 hex
	// digits. To verify one, pass it as the key: the same data reproduces it. Returns nullopt, which matches
	// no signature, if the key is shorter than two characters.
	static std::string generate_crypt_salt();
	static std::optional<std::string> qv_hash_crypt(const std::string& key,
	                                                const std::vector<std::string>& data);

	static std::string hexify_bytes(std::string_view data, bool uppercase = true)
	{
		return engine::to_hex(data, uppercase);
	}
	// Returns nullopt if the input is empty or malformed.
	static std::optional<std::string> dehexify_string(std::string_view input);

	// RC4. Ciphertext strings are hexadecimal; malformed input returns an empty string. The byte variants
	// work in place; with an empty key they return false and leave the data unchanged.
	static std::string qv_rc4_encrypt(const std::string& key, std::string decoded);
	static std::string qv_rc4_decrypt(const std::string& key, const std::string& encoded);
	static bool qv_rc4_byte_encrypt(std::string& data, const std::string& key);
	static bool qv_rc4_byte_decrypt(std::string& data, const std::string& key)
	{
		return qv_rc4_byte_encrypt(data, key);
	}

	// Digests as lower-case hexadecimal strings.
	static std::string qv_md5(std::string_view input) { return engine::to_hex(engine::md5(input)); }
	static std::string md5_hash(std::string_view data) { return qv_md5(data); }
	static std::string hash_sha256(std::string_view data) { return engine::to_hex(engine::sha256(data)); }

	// Returns this installation's permanent encryption key. base_id is used only when the key is first
	// created.
	static const std::string& encrypt_key(const std::string& base_id);
	static std::string get_random_bytes(uint64_t num_bytes) { return engine::random_bytes(num_bytes); }

	static RsaKey create_rsa_keypair(int32_t key_size = 1024) { return RsaKey::generate(key_size); }
	static std::optional<RsaKey> create_rsa_from_public_key(const std::string& base64_modulus,
	                                                        const std::string& base64_exponent);
	static std::optional<RsaKey> create_rsa_from_xml_string(const std::string& xml_data)
	{
		return RsaKey::from_xml(xml_data);
	}
	// Returns nullopt if there is no key, or if the private key is requested and the key is public only.
	static std::optional<engine::RsaParameters>
	export_rsa_key_to_parameters(const std::optional<RsaKey>& rsa, bool include_private_key = false);
	static std::string export_rsa_key_to_xml(const std::optional<RsaKey>& rsa,
	                                         bool include_private_key = false);
	static std::string export_rsa_public_key_to_pem(const RsaKey& rsa);

	static void der_encode_length(std::string& stream, int32_t length);
	static void der_encode_integer_big_endian(std::string& stream, std::string_view value,
	                                          bool force_unsigned = true);
};

} // namespace hadrix
