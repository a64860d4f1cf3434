// The framework's signatures, ciphers, keys and obfuscated numbers.
#include "engine/system/preferences.h"
#include "engine/system/protected_store.h"
#include "framework/runtime/crypto/raruza_rirurizod.h"
#include "framework/runtime/crypto/santa.h"
#include "framework/runtime/crypto/simple_encoded_int.h"
#include "framework/runtime/device/framework_settings.h"
#include "tests/engine/system/scratch.h"

#include <doctest/doctest.h>

using namespace hadrix;
using R = RaruzaRirurizod;

TEST_CASE("A signature matches only the texts that it was made from, and needs a salt")
{
	const std::string salt = R::generate_crypt_salt();
	CHECK(salt.size() == 3);
	CHECK(salt[2] == '\0');
	const auto signature = R::qv_hash_crypt(salt, {"a", "bc"});
	REQUIRE(signature);
	CHECK(signature->size() == 13);
	CHECK(signature->substr(0, 2) == salt.substr(0, 2));
	CHECK(signature->find_first_not_of("0123456789ABCDEF", 2) == std::string::npos);
	CHECK(R::qv_hash_crypt(*signature, {"a", "bc"}) == signature);
	for (const std::vector<std::string>& other :
	     {std::vector<std::string>{"ab", "c"}, {"bc", "a"}, {"a", "bc", ""}})
		CHECK(R::qv_hash_crypt(*signature, other) != signature);
	for (const std::string& key : {std::string(), std::string("x"), std::string("x\0y", 3)})
		CHECK_FALSE(R::qv_hash_crypt(key, {"a"}));
}

TEST_CASE("RC4 and hexadecimal texts are converted both ways, and malformed ones are refused")
{
	const std::string plain("gr\xC3\xBC\xC3\x9F\0e", 8);
	CHECK(R::qv_rc4_decrypt("key", R::qv_rc4_encrypt("key", plain)) == plain);
	CHECK(R::qv_rc4_encrypt("Key", "Plaintext") == "BBF316E8D940AF0AD3");
	CHECK(R::qv_rc4_encrypt("", "x").empty());
	CHECK(R::qv_rc4_decrypt("key", "no digits").empty());
	std::string buffer = plain;
	CHECK_FALSE(R::qv_rc4_byte_encrypt(buffer, ""));
	CHECK(buffer == plain);
	CHECK(R::qv_rc4_byte_encrypt(buffer, "key"));
	CHECK(buffer != plain);

	CHECK(R::dehexify_string("0aFF") == "\x0A\xFF");
	for (const char* malformed : {"", "gg", "123"}) CHECK_FALSE(R::dehexify_string(malformed));
	CHECK(R::hexify_bytes("\x0A\xFF") == "0AFF");
	CHECK(R::qv_md5("abc") == "900150983cd24fb0d6963f7d28e17f72");
}

TEST_CASE("Public RSA keys are exported as PEM, and made from their modulus and exponent")
{
	const std::pair<int32_t, std::string> lengths[] = {{127, "7F"}, {128, "8180"}, {256, "820100"}};
	for (const auto& [length, digits] : lengths) {
		std::string stream;
		R::der_encode_length(stream, length);
		CHECK(R::hexify_bytes(stream) == digits);
	}
	const std::pair<std::string, std::string> numbers[] = {
	    {{"\0\0\x7F", 3}, "02017F"}, {"\x80", "02020080"}, {"", "020100"}};
	for (const auto& [value, digits] : numbers) {
		std::string stream;
		R::der_encode_integer_big_endian(stream, value);
		CHECK(R::hexify_bytes(stream) == digits);
	}
	const auto key = R::create_rsa_keypair();
	const std::string pem = R::export_rsa_public_key_to_pem(key);
	CHECK(pem.size() == 27 + 216 + 4 + 25);
	const std::string first_line = pem.substr(27, 64);
	CHECK(R::hexify_bytes(*engine::from_base64(first_line))
	          .starts_with("30819F300D06092A864886F70D010101050003818D00308189028181"));

	const engine::RsaParameters parts = key.parameters();
	const auto read =
	    R::create_rsa_from_public_key(engine::to_base64(parts.modulus), engine::to_base64(parts.exponent));
	REQUIRE(read);
	CHECK(key.decrypt(*read->encrypt("hello")) == "hello");
	CHECK_FALSE(R::export_rsa_key_to_parameters(read, true));
	CHECK_FALSE(R::create_rsa_from_public_key("?", "AQAB"));
}

TEST_CASE("The installation key is kept after a restart, and removed from the readable preferences")
{
	const ScratchFolder scratch;
	const std::string suffix = FrameworkSettings::Instance().m_install_key_suffix;
	CHECK(suffix.size() == 4);
	CHECK(in_new_process(scratch.path, [&] {
		engine::Preferences::set_string("qv_internal_id", "old");
		return R::encrypt_key("first") == "old" + suffix && !engine::Preferences::has("qv_internal_id");
	}));
	CHECK(in_new_process(scratch.path, [&] { return R::encrypt_key("second") == "old" + suffix; }));
	const ScratchFolder other;
	CHECK(in_new_process(other.path, [&] { return R::encrypt_key("x") == R::qv_md5("x") + suffix; }));
}

TEST_CASE("An obfuscated number is stored differently each time, and a damaged one gives the default")
{
	const DataFolder scratch;
	const std::string key = std::string(SimpleEncodedInt::VALUE_SAVE_KEY) + "id";
	SimpleEncodedInt number;
	CHECK_THROWS(number.Value());
	number.set_Value(-12345);
	number.save("id");
	const std::string record = engine::Preferences::get_string(key);
	CHECK(record.size() == 88);
	CHECK(number.Value() == -12345);
	number.save("id");
	CHECK(engine::Preferences::get_string(key) != record);

	SimpleEncodedInt loaded;
	loaded.load("id", 7);
	CHECK(loaded.Value() == -12345);
	std::string outside(64, '\0');
	outside[1] = 61;
	for (const std::string& damaged :
	     {std::string("?"), engine::to_base64("short"), engine::to_base64(outside)}) {
		engine::Preferences::set_string(key, damaged);
		loaded.load("id", 7);
		CHECK(loaded.Value() == 7);
	}

	for (const int32_t value : {0, 1, -1, 123456789}) CHECK(Santa::unwrap(Santa::wrap(value)) == value);
	const std::string text(300, 'x');
	CHECK(Santa::wrap(text) != text);
	CHECK(Santa::unwrap(Santa::wrap(text)) == text);
}
