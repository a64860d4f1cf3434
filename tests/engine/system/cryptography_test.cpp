#include "engine/system/cryptography.h"

#include <doctest/doctest.h>

using namespace engine;

static std::string hex(std::string_view digits) { return from_hex(digits).value(); }

TEST_CASE("MD5, SHA-256 and HMAC match the published values")
{
	CHECK(to_hex(md5("")) == "d41d8cd98f00b204e9800998ecf8427e");
	CHECK(to_hex(md5("message digest")) == "f96b697d7cb7938d525a2f31aaf161d0");
	CHECK(to_hex(sha256("abc")) == "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
	CHECK(to_hex(sha256("")) == "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855");
	CHECK(to_hex(hmac_sha256("Jefe", "what do ya want for nothing?")) ==
	      "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
	CHECK(to_hex(hmac_sha256(std::string(131, '\xaa'),
	                         "Test Using Larger Than Block-Size Key - Hash Key First")) ==
	      "60e431591ee0b67f0d8a26aacbf5b77f8e0bc6213728c5140546040f0ee37f54");
	CHECK(to_hex(hmac_sha256("", "")) == "b613679a0814d9ec772f95d778c35fc5ff1697c493715653c6c712144292c5ad");
}

TEST_CASE("Base64 and hexadecimal texts are converted both ways, and malformed ones are refused")
{
	const std::pair<const char*, const char*> pairs[] = {{"", ""},
	                                                     {"f", "Zg=="},
	                                                     {"fo", "Zm8="},
	                                                     {"foo", "Zm9v"},
	                                                     {"foob", "Zm9vYg=="},
	                                                     {"fooba", "Zm9vYmE="},
	                                                     {"foobar", "Zm9vYmFy"}};
	for (const auto& [plain, encoded] : pairs) {
		CHECK(to_base64(plain) == encoded);
		CHECK(from_base64(encoded) == plain);
	}
	CHECK(from_base64(" Zm9v\r\nYg==\n") == "foob");
	CHECK(to_base64("\xfb\xff") == "+/8=");
	for (const char* broken : {"Zg", "Zg=", "Z===", "====", "Zg==Zg==", "Zm9v!", "Zm9vYg==="}) {
		CAPTURE(broken);
		CHECK_FALSE(from_base64(broken));
	}
	CHECK(from_hex("0aFF") == "\x0a\xff");
	CHECK(to_hex("\x0a\xff", true) == "0AFF");
	CHECK_FALSE(from_hex("123"));
	CHECK_FALSE(from_hex("gg"));
}

TEST_CASE("AES and RC4 match the published values, and refuse wrong keys and damaged data")
{
	const std::string key = hex("603deb1015ca71be2b73aef0857d77811f352c073b6108d72d9810a30914dff4");
	const std::string iv = hex("000102030405060708090a0b0c0d0e0f");
	const std::string plain = hex("6bc1bee22e409f96e93d7e117393172aae2d8a571e03ac9c9eb76fac45af8e51");
	const std::string cipher = aes_encrypt(plain, key, iv).value();
	CHECK(cipher.size() == 48); // a whole block of padding
	CHECK(to_hex(cipher.substr(0, 32)) == "f58c4c04d6e5f1ba779eabfb5f7bfbd69cfc4e967edb808d679f777bc6702c7d");
	CHECK(aes_decrypt(cipher, key, iv) == plain);
	CHECK(aes_decrypt(aes_encrypt("", key, iv).value(), key, iv) == "");
	CHECK_FALSE(aes_decrypt(cipher.substr(0, 32), key, iv));
	CHECK_FALSE(aes_decrypt(cipher.substr(0, 33), key, iv));
	CHECK_FALSE(aes_decrypt("", key, iv));
	CHECK_FALSE(aes_encrypt(plain, key.substr(1), iv));
	CHECK_FALSE(aes_encrypt(plain, key, iv + iv));

	std::string text = "Plaintext";
	CHECK(rc4("Key", text.data(), text.size()));
	CHECK(to_hex(text) == "bbf316e8d940af0ad3");
	CHECK(rc4("Key", text.data(), text.size()));
	CHECK(text == "Plaintext");
	CHECK_FALSE(rc4("", text.data(), text.size()));
	CHECK(random_bytes(16) != random_bytes(16));
}

// A published key pair of 1024 bits. Its DQ begins with a zero byte, which must be kept.
static const std::string KEY_PAIR =
    "<RSAKeyValue><Modulus>uTCW0CYe/gALPRcE9QQxYKvT61ZsYeU8dsQB4rZVIbwS1IEhUYPo9GwsqNAK2l39BNz3zzbMWBEF2Z"
    "0qfdlLVnYKZWT+5eiq6wYH4UUZYhCjG37Y3SrzLSnSutbxX/paEdxzXMNiGQIe6NHu7TRjm1qRrGqSZ04YOXDFnVsZbUs=</Modu"
    "lus><Exponent>AQAB</Exponent><P>5/7EdODrMS0ddsuyci76QhBosZHiM7ZORgh/3UV204VVBxk1LhCf5DOsTjWOfChZ66fk"
    "OgTuhZpGNSwSQ6HMbw==</P><Q>zFoC+VV6Y1z15psPKz8uYS4fCrvUvPFpysCE3PS5tDRDp4UjkPgZQZ7BqDh+8E3S231gtAoh+"
    "U9G0ieHSz5S5Q==</Q><DP>q5KLEDVXOyM2ayjya+e6RSmFg+1z8PKeqMSYa7h3zK8K1xkZb1v0I/zjLWQGYGQnPFUKQK5tCHmz+"
    "pcBWutKGQ==</DP><DQ>AIx9VY4VNg8Z2fSwpb0Vss0c6Dp458j+L700niNKHGHHjLuezNTdvH9gpcMBFEQhPNWpXNJqJPFBj27r"
    "vhf8wQ==</DQ><InverseQ>sLG5yyOsKopWNmZpmlJAVL7zgaq9dVUxod+ohdyPmIalWvDjaGORx5doGo/vzyTb2B4DExaZj12Bj"
    "SR22tBt6A==</InverseQ><D>AQfqYa3spekAfFkTSn04/HrzEDrSxKK+45cIvvyD3Hm3Dcl1kttt9w+zxJwlNfz9n8LOewVTkuP"
    "us+eXk8wbYBU/Sgv/Jr5me7zbv24yr6b9FIN/PHm+RMscY4/6XGsXcJqW4ScDC7ERbez95SuwQIQqlNLmdPEXUey5A+4QSEU=</D"
    "></RSAKeyValue>";

TEST_CASE("RSA keys are read from and written to XML, and encrypt with PKCS#1 v1.5 padding")
{
	const RsaKey pair = RsaKey::from_xml(KEY_PAIR).value();
	CHECK(pair.to_xml(true) == KEY_PAIR);
	const std::string cipher = hex(
	    "1591d1ce0fad66d86fd42efdb31e9a028a3157fb0914b247eb3d22d76f9769b0e19f6c064ca1b9890639ee6e37b709224d6b"
	    "58ebb655ae4b69ed4cd75d81292117c06930d42ac4d42ea73514218f49ea07ca97436709683d67a8e9e808da69a50b739c42"
	    "eb0deb94a3498fc5450eb69ace23767661fedf34183a1b6f425dd6a0");
	CHECK(to_hex(pair.decrypt(cipher).value()) == "44e56aa77bd935ac59a9bd323783e12742");

	const RsaKey receiver = RsaKey::from_xml(pair.to_xml()).value();
	CHECK_FALSE(receiver.has_private_part());
	CHECK(receiver.to_xml(true) == receiver.to_xml());
	CHECK(pair.decrypt(receiver.encrypt("a session's key").value()) == "a session's key");
	CHECK(receiver.encrypt(std::string(117, 'x')));
	CHECK_FALSE(receiver.encrypt(std::string(118, 'x')));
	CHECK_FALSE(receiver.decrypt(cipher));
	CHECK_FALSE(pair.decrypt(cipher + 'x'));

	const RsaKey fresh = RsaKey::generate();
	CHECK(fresh.parameters().modulus.size() == 128);
	CHECK(RsaKey::from_parameters(fresh.parameters(true)).value().decrypt(fresh.encrypt("x").value()) == "x");

	for (const char* broken :
	     {"", "<RSAKeyValue/>", "<RSAKeyValue><Modulus>AQAB</Modulus></RSAKeyValue>", "<Modulus>",
	      "<RSAKeyValue><Modulus>!</Modulus><Exponent>AQAB</Exponent></RSAKeyValue>"}) {
		CAPTURE(broken);
		CHECK_FALSE(RsaKey::from_xml(broken));
	}
}
