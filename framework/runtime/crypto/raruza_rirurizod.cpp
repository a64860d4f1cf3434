#include "framework/runtime/crypto/raruza_rirurizod.h"

#include "engine/system/preferences.h"
#include "engine/system/protected_store.h"
#include "framework/runtime/device/framework_settings.h"
#include "framework/runtime/numbers/random_helper.h"

#include <stdexcept>

namespace hadrix {

std::string RaruzaRirurizod::generate_crypt_salt()
{
	const std::string& characters = FrameworkSettings::Instance().m_request_salt_characters;
	std::string salt(SALT_LENGTH, '\0');
	for (size_t i = 0; i < 2; ++i)
		salt[i] = characters.at(size_t(RandomHelper::random(RANDOM_SALT_MIN, RANDOM_SALT_MAX)));
	return salt;
}

std::optional<std::string> RaruzaRirurizod::qv_hash_crypt(const std::string& key,
                                                          const std::vector<std::string>& data)
{
	const std::string salt = std::string(key.c_str()).substr(0, 2);
	if (salt.size() < 2) return {};
	std::string digests = salt; // one digest per string, so that string boundaries affect the result
	for (const std::string& text : data) digests += engine::sha256(text);
	return salt + engine::to_hex(engine::sha256(digests), true).substr(0, 11);
}

std::optional<std::string> RaruzaRirurizod::dehexify_string(std::string_view input)
{
	return input.empty() ? std::nullopt : engine::from_hex(input);
}

std::string RaruzaRirurizod::qv_rc4_encrypt(const std::string& key, std::string decoded)
{
	return qv_rc4_byte_encrypt(decoded, key) ? hexify_bytes(decoded) : std::string();
}

std::string RaruzaRirurizod::qv_rc4_decrypt(const std::string& key, const std::string& encoded)
{
	std::string data = dehexify_string(encoded).value_or("");
	return qv_rc4_byte_decrypt(data, key) ? data : std::string();
}

bool RaruzaRirurizod::qv_rc4_byte_encrypt(std::string& data, const std::string& key)
{
	return !data.empty() && engine::rc4(key, data.data(), data.size());
}

const std::string& RaruzaRirurizod::encrypt_key(const std::string& base_id)
{
	static std::string s_encrypt_key;
	if (!s_encrypt_key.empty()) return s_encrypt_key;
	std::optional<std::string> id = engine::ProtectedStore::get(INTERNAL_SETTINGS_ID);
	if (!id) {
		// Earlier versions stored the id in the unprotected preferences; migrate it.
		id = engine::Preferences::get_string(INTERNAL_SETTINGS_ID, qv_md5(base_id));
		if (engine::ProtectedStore::set(INTERNAL_SETTINGS_ID, *id))
			engine::Preferences::remove(INTERNAL_SETTINGS_ID);
	}
	return s_encrypt_key = *id + FrameworkSettings::Instance().m_install_key_suffix;
}

std::optional<engine::RsaKey> RaruzaRirurizod::create_rsa_from_public_key(const std::string& base64_modulus,
                                                                          const std::string& base64_exponent)
{
	const auto modulus = engine::from_base64(base64_modulus), exponent = engine::from_base64(base64_exponent);
	if (!modulus || !exponent) return {};
	engine::RsaParameters parameters;
	parameters.modulus = *modulus;
	parameters.exponent = *exponent;
	return RsaKey::from_parameters(parameters);
}

std::optional<engine::RsaParameters>
RaruzaRirurizod::export_rsa_key_to_parameters(const std::optional<RsaKey>& rsa, bool include_private_key)
{
	if (!rsa || (include_private_key && !rsa->has_private_part())) return {};
	return rsa->parameters(include_private_key);
}

std::string RaruzaRirurizod::export_rsa_key_to_xml(const std::optional<RsaKey>& rsa, bool include_private_key)
{
	return rsa ? rsa->to_xml(include_private_key) : std::string();
}

static void append_block(std::string& stream, char tag, const std::string& content)
{
	stream += tag;
	RaruzaRirurizod::der_encode_length(stream, int32_t(content.size()));
	stream += content;
}

std::string RaruzaRirurizod::export_rsa_public_key_to_pem(const RsaKey& rsa)
{
	constexpr char SEQUENCE = 0x30, BIT_STRING = 0x03;
	constexpr std::string_view RSA_ENCRYPTION("\x30\x0D\x06\x09\x2A\x86\x48\x86\xF7\x0D\x01\x01\x01\x05\x00",
	                                          15);
	const engine::RsaParameters key = rsa.parameters();
	std::string numbers, bits(1, '\0'), body(RSA_ENCRYPTION), whole;
	der_encode_integer_big_endian(numbers, key.modulus);
	der_encode_integer_big_endian(numbers, key.exponent);
	append_block(bits, SEQUENCE, numbers);
	append_block(body, BIT_STRING, bits);
	append_block(whole, SEQUENCE, body);

	const std::string base64 = engine::to_base64(whole);
	std::string pem = "-----BEGIN PUBLIC KEY-----\n";
	for (size_t at = 0; at < base64.size(); at += 64) pem += base64.substr(at, 64) + '\n';
	return pem + "-----END PUBLIC KEY-----\n";
}

void RaruzaRirurizod::der_encode_length(std::string& stream, int32_t length)
{
	if (length < 0) throw std::invalid_argument("Length must be non-negative");
	if (length < 0x80) {
		stream += char(length);
		return;
	}
	int bytes = 1;
	while (bytes < 4 && length >> (8 * bytes)) ++bytes;
	stream += char(0x80 | bytes);
	while (bytes--) stream += char(length >> (8 * bytes));
}

void RaruzaRirurizod::der_encode_integer_big_endian(std::string& stream, std::string_view value,
                                                    bool force_unsigned)
{
	constexpr char INTEGER = 0x02;
	std::string number(value.substr(std::min(value.find_first_not_of('\0'), value.size())));
	if (number.empty() || (force_unsigned && number[0] & 0x80)) number.insert(0, 1, '\0');
	append_block(stream, INTEGER, number);
}

} // namespace hadrix
