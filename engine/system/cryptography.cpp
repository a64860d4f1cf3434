#include "engine/system/cryptography.h"

#include <algorithm>
#include <array>
#include <climits>
#include <cstdint>
#include <numeric>
#include <openssl/bn.h>
#include <openssl/core_names.h>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/param_build.h>
#include <openssl/rand.h>
#include <openssl/rsa.h>
#include <pugixml.hpp>
#include <span>
#include <stdexcept>
#include <vector>

namespace engine {

namespace {

template<auto Free> struct Deleter {
	template<class T> void operator()(T* object) const { Free(object); }
};
template<class T, auto Free> using Owned = std::unique_ptr<T, Deleter<Free>>;
using CipherContext = Owned<EVP_CIPHER_CTX, EVP_CIPHER_CTX_free>;
using KeyContext = Owned<EVP_PKEY_CTX, EVP_PKEY_CTX_free>;
using Number = Owned<BIGNUM, BN_clear_free>;

const unsigned char* bytes(std::string_view data)
{
	return reinterpret_cast<const unsigned char*>(data.data());
}
unsigned char* bytes(std::string& data) { return reinterpret_cast<unsigned char*>(data.data()); }

// Checks calls that fail only if the library is broken or memory runs out.
void require(bool succeeded, const char* what)
{
	if (!succeeded) throw std::runtime_error(std::string("cryptography: ") + what + " failed");
}

std::string digest(const EVP_MD* kind, std::string_view data)
{
	std::string result(size_t(EVP_MD_get_size(kind)), '\0');
	require(EVP_Digest(data.data(), data.size(), bytes(result), nullptr, kind, nullptr), "digest");
	return result;
}

std::optional<std::string> run_aes(bool encrypts, std::string_view data, std::string_view key,
                                   std::string_view iv)
{
	if (key.size() != 32 || iv.size() != 16 || data.size() > INT_MAX - 16) return {};
	const CipherContext context(EVP_CIPHER_CTX_new());
	std::string result(data.size() + 16, '\0');
	int size = 0, rest = 0;
	require(EVP_CipherInit_ex2(context.get(), EVP_aes_256_cbc(), bytes(key), bytes(iv), encrypts, nullptr),
	        "AES");
	if (!EVP_CipherUpdate(context.get(), bytes(result), &size, bytes(data), int(data.size()))) return {};
	if (!EVP_CipherFinal_ex(context.get(), bytes(result) + size, &rest)) return {};
	result.resize(size_t(size + rest));
	return result;
}

int hex_value(char c)
{
	if (c >= '0' && c <= '9') return c - '0';
	if (c >= 'a' && c <= 'f') return c - 'a' + 10;
	if (c >= 'A' && c <= 'F') return c - 'A' + 10;
	return -1;
}

constexpr std::string_view BASE64_DIGITS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr std::array<int8_t, 256> BASE64_VALUES = [] {
	std::array<int8_t, 256> values;
	values.fill(-1);
	for (size_t i = 0; i < BASE64_DIGITS.size(); ++i) values[uint8_t(BASE64_DIGITS[i])] = int8_t(i);
	return values;
}();

} // namespace

std::string md5(std::string_view data) { return digest(EVP_md5(), data); }
std::string sha256(std::string_view data) { return digest(EVP_sha256(), data); }

std::string hmac_sha256(std::string_view key, std::string_view data)
{
	std::string result(32, '\0');
	const char* key_start = key.empty() ? "" : key.data(); // null would reuse the previous call's key
	require(HMAC(EVP_sha256(), key_start, int(key.size()), bytes(data), data.size(), bytes(result), nullptr),
	        "HMAC");
	return result;
}

bool equal_secrets(std::string_view a, std::string_view b)
{
	return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

std::string random_bytes(size_t count)
{
	std::string result(count, '\0');
	require(count <= INT_MAX && RAND_bytes(bytes(result), int(count)) == 1, "the random source");
	return result;
}

std::string random_guid()
{
	// Each call of the random source has a high fixed cost, and every new saved object needs a GUID.
	constexpr size_t GUID_BYTES = 16, BATCH = 256;
	thread_local std::string s_stock;
	if (s_stock.empty()) s_stock = random_bytes(GUID_BYTES * BATCH);
	std::string guid = s_stock.substr(s_stock.size() - GUID_BYTES);
	s_stock.resize(s_stock.size() - GUID_BYTES);
	guid[6] = char((guid[6] & 0x0f) | 0x40); // version 4 (random)
	guid[8] = char((guid[8] & 0x3f) | 0x80);
	guid = to_hex(guid);
	for (const size_t place : {8, 13, 18, 23}) guid.insert(place, "-");
	return guid;
}

std::string to_hex(std::string_view data, bool is_upper_case)
{
	const char* digits = is_upper_case ? "0123456789ABCDEF" : "0123456789abcdef";
	std::string text;
	text.reserve(data.size() * 2);
	for (const char c : data) {
		text += digits[uint8_t(c) >> 4];
		text += digits[uint8_t(c) & 15];
	}
	return text;
}

std::optional<std::string> from_hex(std::string_view digits)
{
	if (digits.size() % 2 != 0) return {};
	std::string data;
	for (size_t i = 0; i < digits.size(); i += 2) {
		const int high = hex_value(digits[i]), low = hex_value(digits[i + 1]);
		if (high < 0 || low < 0) return {};
		data += char(high * 16 + low);
	}
	return data;
}

std::string to_base64(std::string_view data)
{
	std::string text;
	text.reserve((data.size() + 2) / 3 * 4);
	for (size_t i = 0; i < data.size(); i += 3) {
		const std::string_view group = data.substr(i, 3);
		uint32_t bits = 0;
		for (size_t k = 0; k < 3; ++k) bits = bits << 8 | (k < group.size() ? uint8_t(group[k]) : 0);
		for (size_t k = 0; k < 4; ++k)
			text += k <= group.size() ? BASE64_DIGITS[bits >> (18 - 6 * k) & 63] : '=';
	}
	return text;
}

std::optional<std::string> from_base64(std::string_view text)
{
	std::string data;
	uint32_t bits = 0;
	size_t digits = 0, padding = 0;
	for (const char c : text) {
		if (c == ' ' || c == '\t' || c == '\r' || c == '\n') continue;
		const int value = BASE64_VALUES[uint8_t(c)];
		if (c == '=')
			++padding;
		else if (value < 0 || padding > 0)
			return {};
		bits = bits << 6 | (c == '=' ? 0 : uint32_t(value));
		if (++digits % 4 != 0) continue;
		for (int shift = 16; shift >= 0; shift -= 8) data += char(bits >> shift);
	}
	if (digits % 4 != 0 || padding > 2) return {};
	data.resize(data.size() - padding);
	return data;
}

std::optional<std::string> aes_encrypt(std::string_view plain, std::string_view key, std::string_view iv)
{
	return run_aes(true, plain, key, iv);
}

std::optional<std::string> aes_decrypt(std::string_view cipher, std::string_view key, std::string_view iv)
{
	return run_aes(false, cipher, key, iv);
}

bool rc4(std::string_view key, char* data, size_t size)
{
	if (key.empty()) return false;
	std::array<uint8_t, 256> state;
	std::iota(state.begin(), state.end(), uint8_t(0));
	uint8_t j = 0;
	for (size_t i = 0; i < state.size(); ++i) {
		j = uint8_t(j + state[i] + uint8_t(key[i % key.size()]));
		std::swap(state[i], state[j]);
	}
	uint8_t i = 0;
	j = 0;
	for (char* byte = data; byte != data + size; ++byte) {
		j = uint8_t(j + state[++i]);
		std::swap(state[i], state[j]);
		*byte = char(uint8_t(*byte) ^ state[uint8_t(state[i] + state[j])]);
	}
	return true;
}

// The names of an RSA key's numbers in OpenSSL and in XML. The public ones come first.
struct RsaPart {
	const char *library_name, *xml_name;
	std::string RsaParameters::* text;
};
static constexpr RsaPart RSA_PARTS[] = {
    {OSSL_PKEY_PARAM_RSA_N, "Modulus", &RsaParameters::modulus},
    {OSSL_PKEY_PARAM_RSA_E, "Exponent", &RsaParameters::exponent},
    {OSSL_PKEY_PARAM_RSA_FACTOR1, "P", &RsaParameters::p},
    {OSSL_PKEY_PARAM_RSA_FACTOR2, "Q", &RsaParameters::q},
    {OSSL_PKEY_PARAM_RSA_EXPONENT1, "DP", &RsaParameters::dp},
    {OSSL_PKEY_PARAM_RSA_EXPONENT2, "DQ", &RsaParameters::dq},
    {OSSL_PKEY_PARAM_RSA_COEFFICIENT1, "InverseQ", &RsaParameters::inverse_q},
    {OSSL_PKEY_PARAM_RSA_D, "D", &RsaParameters::d},
};
static constexpr size_t PUBLIC_PARTS = 2;

RsaKey::RsaKey(evp_pkey_st* key) : m_key(key, EVP_PKEY_free) {}

RsaKey RsaKey::generate(int bits)
{
	EVP_PKEY* key = EVP_PKEY_Q_keygen(nullptr, nullptr, "RSA", size_t(bits));
	require(key != nullptr, "making an RSA key");
	return RsaKey(key);
}

std::optional<RsaKey> RsaKey::from_parameters(const RsaParameters& parameters)
{
	const size_t parts = parameters.d.empty() ? PUBLIC_PARTS : std::size(RSA_PARTS);
	const Owned<OSSL_PARAM_BLD, OSSL_PARAM_BLD_free> builder(OSSL_PARAM_BLD_new());
	std::vector<Number> numbers; // kept until OSSL_PARAM_BLD_to_param() has copied them
	for (const RsaPart& part : std::span(RSA_PARTS, parts)) {
		const std::string& text = parameters.*part.text;
		numbers.emplace_back(BN_bin2bn(bytes(std::string_view(text)), int(text.size()), nullptr));
		if (!numbers.back() || BN_is_zero(numbers.back().get())) return {};
		require(OSSL_PARAM_BLD_push_BN(builder.get(), part.library_name, numbers.back().get()),
		        "reading an RSA key");
	}
	const Owned<OSSL_PARAM, OSSL_PARAM_free> list(OSSL_PARAM_BLD_to_param(builder.get()));
	const KeyContext context(EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr));
	EVP_PKEY* key = nullptr;
	const int selection = parts == PUBLIC_PARTS ? EVP_PKEY_PUBLIC_KEY : EVP_PKEY_KEYPAIR;
	require(EVP_PKEY_fromdata_init(context.get()) == 1, "reading an RSA key");
	if (EVP_PKEY_fromdata(context.get(), &key, selection, list.get()) != 1) return {};
	return RsaKey(key);
}

std::optional<RsaKey> RsaKey::from_xml(const std::string& xml)
{
	pugi::xml_document document;
	if (!document.load_buffer(xml.data(), xml.size())) return {};
	const pugi::xml_node element = document.child("RSAKeyValue");
	RsaParameters parameters;
	for (const RsaPart& part : RSA_PARTS) {
		const std::optional<std::string> number = from_base64(element.child_value(part.xml_name));
		if (!number) return {};
		parameters.*part.text = *number;
	}
	return from_parameters(parameters);
}

bool RsaKey::has_private_part() const
{
	BIGNUM* number = nullptr;
	EVP_PKEY_get_bn_param(m_key.get(), OSSL_PKEY_PARAM_RSA_D, &number);
	return Number(number) != nullptr;
}

RsaParameters RsaKey::parameters(bool with_private_part) const
{
	RsaParameters result;
	const size_t parts = with_private_part && has_private_part() ? std::size(RSA_PARTS) : PUBLIC_PARTS;
	for (const RsaPart& part : std::span(RSA_PARTS, parts)) {
		BIGNUM* read = nullptr;
		require(EVP_PKEY_get_bn_param(m_key.get(), part.library_name, &read), "reading an RSA key");
		const Number number(read);
		// Readers of the XML form expect the private numbers as long as the modulus, or half of it.
		const size_t modulus = result.modulus.size();
		const bool is_whole = part.text == &RsaParameters::d;
		const size_t least = &part < RSA_PARTS + PUBLIC_PARTS ? 0 : is_whole ? modulus : (modulus + 1) / 2;
		std::string& text = result.*part.text;
		text.resize(std::max(size_t(BN_num_bytes(read)), least));
		BN_bn2binpad(read, bytes(text), int(text.size()));
	}
	return result;
}

std::string RsaKey::to_xml(bool with_private_part) const
{
	const RsaParameters numbers = parameters(with_private_part);
	std::string xml = "<RSAKeyValue>";
	for (const RsaPart& part : RSA_PARTS) {
		const std::string name = part.xml_name;
		if (const std::string& text = numbers.*part.text; !text.empty())
			xml += "<" + name + ">" + to_base64(text) + "</" + name + ">";
	}
	return xml + "</RSAKeyValue>";
}

using RsaStep = int(EVP_PKEY_CTX*, unsigned char*, size_t*, const unsigned char*, size_t);

static std::optional<std::string> run_rsa(EVP_PKEY* key, int (*start)(EVP_PKEY_CTX*), RsaStep* step,
                                          std::string_view data)
{
	const KeyContext context(EVP_PKEY_CTX_new_from_pkey(nullptr, key, nullptr));
	if (!context || start(context.get()) != 1) return {};
	require(EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) == 1, "RSA");
	std::string result(size_t(EVP_PKEY_get_size(key)), '\0');
	size_t size = result.size();
	if (step(context.get(), bytes(result), &size, bytes(data), data.size()) != 1) return {};
	result.resize(size);
	return result;
}

std::optional<std::string> RsaKey::encrypt(std::string_view plain) const
{
	return run_rsa(m_key.get(), EVP_PKEY_encrypt_init, EVP_PKEY_encrypt, plain);
}

std::optional<std::string> RsaKey::decrypt(std::string_view cipher) const
{
	return run_rsa(m_key.get(), EVP_PKEY_decrypt_init, EVP_PKEY_decrypt, cipher);
}

} // namespace engine
