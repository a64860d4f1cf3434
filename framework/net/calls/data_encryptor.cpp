/*
 * Keeps one AES key and IV for the session and builds and opens frames with them, beside the RSA
 * keys of the client and the server. encrypt_data() writes the stored IV into its frame, and
 * decrypt_data() stores the IV of the frame it reads, so the order of calls affects later frames.
 * The RSA keys are only loaded and exported here; the frames do not use them.
 */
#include "framework/net/calls/data_encryptor.h"

#include "engine/values/split.h"
#include "framework/net/calls/big_endian.h"
#include "framework/runtime/crypto/raruza_rirurizod.h"

namespace hadrix {

static constexpr size_t KEY_SIZE = 32, IV_SIZE = 16;

void DataEncryptor::init_crypto_keys(bool force_new_key)
{
	if (force_new_key || !m_aes) m_aes = Aes{engine::random_bytes(KEY_SIZE), engine::random_bytes(IV_SIZE)};
}

const std::string& DataEncryptor::AesKey()
{
	init_crypto_keys();
	return m_aes->key;
}

std::string DataEncryptor::get_aes_key_as_string()
{
	return m_aes ? engine::to_base64(m_aes->key) + ":" + engine::to_base64(m_aes->iv) : std::string();
}

bool DataEncryptor::set_aes_key_from_string(std::string_view text)
{
	// Runs before the text is checked, so a malformed text still leaves a usable random key when
	// there was none.
	init_crypto_keys();
	const std::vector<std::string> parts = engine::split(text, ":");
	if (parts.size() != 2) return false;
	const std::optional<std::string> key = engine::from_base64(parts[0]);
	const std::optional<std::string> iv = engine::from_base64(parts[1]);
	// The sizes are checked after decoding, and both parts must pass before m_aes is touched, so a
	// good key is never paired with a bad IV.
	if (!key || key->size() != KEY_SIZE || !iv || iv->size() != IV_SIZE) return false;
	m_aes = Aes{*key, *iv};
	return true;
}

std::optional<std::string> DataEncryptor::encrypt_data(std::string_view data)
{
	init_crypto_keys();
	const std::optional<std::string> cipher_text = engine::aes_encrypt(data, m_aes->key, m_aes->iv);
	if (!cipher_text) return {};
	// The types set the field widths: 2 bytes of version, 4 of length and 16 of IV put the cipher
	// text at offset 22. Without the cast, size_t would usually write 8 bytes, and counted_bytes()
	// would misread the frame.
	return to_big_endian(SYSTEM_VERSION) + to_big_endian(int32_t(m_aes->iv.size())) + m_aes->iv +
	       *cipher_text;
}

std::optional<std::string> DataEncryptor::decrypt_data(std::string_view frame)
{
	init_crypto_keys();
	try {
		FrameReader reader(frame);
		reader.number<int16_t>(); // the caller checks the version of the enclosing frame
		const std::string_view iv = reader.counted_bytes();
		if (iv.size() != IV_SIZE) return {};
		// Stored before the cipher text is decrypted, so the new IV stays even if that step fails.
		m_aes->iv = iv;
		return engine::aes_decrypt(reader.rest(), m_aes->key, iv);
	} catch (const std::out_of_range&) {
		return {};
	}
}

void DataEncryptor::set_client_key_from_xml(const std::string& xml)
{
	ClientRSA = xml.empty() ? RaruzaRirurizod::create_rsa_keypair()
	                        : RaruzaRirurizod::create_rsa_from_xml_string(xml);
}

std::string DataEncryptor::get_client_key_as_xml()
{
	return RaruzaRirurizod::export_rsa_key_to_xml(ClientRSA, /*include_private_key=*/true);
}

std::string DataEncryptor::get_client_public_key()
{
	const auto key = RaruzaRirurizod::export_rsa_key_to_parameters(ClientRSA);
	return key ? engine::to_base64(key->modulus) + ":" + engine::to_base64(key->exponent) : std::string();
}

void DataEncryptor::set_server_key_from_xml(const std::string& xml)
{
	ServerRSA = xml.empty() ? std::nullopt : RaruzaRirurizod::create_rsa_from_xml_string(xml);
}

std::string DataEncryptor::get_server_key_as_xml()
{
	return RaruzaRirurizod::export_rsa_key_to_xml(ServerRSA);
}

bool DataEncryptor::set_server_public_key(const std::string& base64_modulus,
                                          const std::string& base64_exponent)
{
	const auto key = RaruzaRirurizod::create_rsa_from_public_key(base64_modulus, base64_exponent);
	if (key) ServerRSA = key;
	return key.has_value();
}

bool DataEncryptor::set_server_public_key(std::string_view combined)
{
	// Base64 has no colon, so a well-formed pair splits into exactly two parts.
	const std::vector<std::string> parts = engine::split(combined, ":");
	return parts.size() == 2 && set_server_public_key(parts[0], parts[1]);
}

} // namespace hadrix
