// The keys of the current server session, and the encrypted frames made with them.
#pragma once

#include "engine/system/cryptography.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace hadrix {

// A frame holds the version, the IV's length, the IV and the AES-256-CBC cipher text. Main thread only.
class DataEncryptor {
public:
	static constexpr int16_t SYSTEM_VERSION = 1;

	// ---- The session's AES key and IV. Every operation that needs them creates random ones if there are
	// none.
	static void init_crypto_keys(bool force_new_key = false);
	static void uninit_crypto_keys() { m_aes.reset(); }
	static const std::string& AesKey();
	static std::string get_aes_key_as_string(); // "key:IV" in Base64; empty if there is no key
	// Returns false and keeps the old key if the text is malformed.
	static bool set_aes_key_from_string(std::string_view text);

	// These return nullopt on any failure. Decrypting adopts the frame's IV for later encryptions.
	static std::optional<std::string> encrypt_data(std::string_view data);
	static std::optional<std::string> decrypt_data(std::string_view frame);
	// Despite their names, these three use the AES key too.
	static auto encrypt_data_with_server_public_key(std::string_view data) { return encrypt_data(data); }
	static auto decrypt_data_with_client_private_key(std::string_view frame) { return decrypt_data(frame); }
	static auto decrypt_data_with_server_public_key(std::string_view frame) { return decrypt_data(frame); }

	// ---- RSA. Making a key pair takes tens of milliseconds; XML that is malformed leaves no key.
	static inline std::optional<engine::RsaKey> ClientRSA;
	static inline std::optional<engine::RsaKey> ServerRSA;

	// Both load the client's key pair from the XML, or make a new pair if it is empty.
	static void generate_new_client_rsa_keys(const std::string& xml = {}) { set_client_key_from_xml(xml); }
	static void set_client_key_from_xml(const std::string& xml);
	static std::string get_client_key_as_xml(); // with the private part; empty if there is no key
	static std::string get_client_public_key(); // "modulus:exponent" in Base64; empty if there is no key
	static void clear_client_keys() { ClientRSA.reset(); }

	static void set_server_key_from_xml(const std::string& xml); // empty XML clears the key
	static std::string get_server_key_as_xml();
	// Both return false and keep the old key if the text is malformed.
	static bool set_server_public_key(const std::string& base64_modulus, const std::string& base64_exponent);
	static bool set_server_public_key(std::string_view combined); // "modulus:exponent"
	static void clear_server_keys() { ServerRSA.reset(); }

	static void debug_log_error(const std::string&) {} // deliberately silent: messages could reveal keys

private:
	struct Aes {
		std::string key;
		std::string iv;
	};
	static inline std::optional<Aes> m_aes;
};

} // namespace hadrix
