#include "framework/accounts/qv_account.h"

#include "engine/content/templates.h"
#include "engine/objects/class.h"
#include "engine/system/preferences.h"
#include "engine/system/protected_store.h"
#include "framework/accounts/user_ids.h"
#include "framework/net/calls/data_encryptor.h"
#include "framework/net/calls/message_auth.h"
#include "framework/net/calls/qv_server_call.h"
#include "framework/runtime/crypto/raruza_rirurizod.h"

namespace hadrix {

using engine::Preferences;
using engine::ProtectedStore;

class AccountsConfig : public engine::Record {
	RECORD(AccountsConfig, engine::Record)
	std::string m_obfuscation_key;
	FIELDS(m_obfuscation_key)
};

const AccountPtr& QVAccount::Instance()
{
	static const AccountPtr s_instance = std::make_shared<QVAccount>();
	return s_instance;
}

std::string QVAccount::OBFUSCATION_KEY()
{
	const auto config = engine::load_record<AccountsConfig>("data/AccountsConfig");
	return config ? config->m_obfuscation_key : "";
}

std::string QVAccount::generate_password_hash(const std::string& initial_value)
{
	return RaruzaRirurizod::hash_sha256(RaruzaRirurizod::qv_rc4_encrypt(OBFUSCATION_KEY(), initial_value));
}

void QVAccount::set_SessionToken(const std::string& token)
{
	m_session_token = token;
	QVServerCall::SessionToken = token;
}

void QVAccount::link_social_account(const std::string& adapter_id, const std::string& user_id)
{
	m_linked_social_accounts[adapter_id] = user_id;
}

bool QVAccount::is_social_account_linked(const std::string& adapter_id) const
{
	const auto link = m_linked_social_accounts.find(adapter_id);
	return link != m_linked_social_accounts.end() && !link->second.empty();
}

void QVAccount::clear_login_credentials()
{
	QVID.clear();
	QVDisplayName.clear();
	QVUsername.clear();
	QVPasswordHash.clear();
	set_SessionToken("");
	DataEncryptor::clear_server_keys();
	RenewTokenPending = false;
	if (SaveToPrefs) save();
}

void QVAccount::set(const QVAccount& other)
{
	QVID = other.QVID;
	QVDisplayName = other.QVDisplayName;
	QVUsername = other.QVUsername;
	QVPasswordHash = other.QVPasswordHash;
	set_SessionToken(other.m_session_token);
	m_linked_social_accounts = other.m_linked_social_accounts;
	RenewTokenPending = false;
}

// ---- Storage

// Earlier versions kept the secrets in the preferences, under the same keys.
static std::string read_secret(const char* key)
{
	const std::optional<std::string> secret = ProtectedStore::get(key);
	return secret ? *secret : Preferences::get_string(key);
}

// A start that finds a token reuses its session without asking the server. The secrets are therefore written
// last, and together: a crash must not leave a token without its account id or its keys.
void QVAccount::save() const
{
	for (const auto& [adapter_id, user_id] : m_linked_social_accounts)
		Preferences::set_string(SAVE_KEY_PREFIX + adapter_id + "user_id", user_id);
	Preferences::set_string(SAVE_KEY_QV_ID, QVID);
	Preferences::set_string(SAVE_KEY_DISPLAY_NAME, QVDisplayName);
	Preferences::set_string(SAVE_KEY_USERNAME, QVUsername);
	Preferences::set_string(SAVE_KEY_SERVER_RSA, DataEncryptor::get_server_key_as_xml());
	Preferences::flush();

	const std::map<std::string, std::string> secrets{
	    {SAVE_KEY_SESSION_TOKEN, m_session_token},
	    {SAVE_KEY_PASSWORD, QVPasswordHash},
	    {SAVE_KEY_CLIENT_RSA, DataEncryptor::get_client_key_as_xml()},
	    {SAVE_KEY_AES, DataEncryptor::get_aes_key_as_string()},
	    {SAVE_KEY_HMAC, engine::to_base64(MessageAuth::SigningKey())}};
	if (!ProtectedStore::set_all(secrets)) return; // an earlier version's copies are still the only ones
	for (const auto& [key, secret] : secrets) Preferences::remove(key);
	Preferences::flush();
}

void QVAccount::load()
{
	QVID = Preferences::get_string(SAVE_KEY_QV_ID);
	set_SessionToken(read_secret(SAVE_KEY_SESSION_TOKEN));
	QVDisplayName = Preferences::get_string(SAVE_KEY_DISPLAY_NAME);
	QVUsername = Preferences::get_string(SAVE_KEY_USERNAME);
	QVPasswordHash = read_secret(SAVE_KEY_PASSWORD);

	DataEncryptor::set_client_key_from_xml(read_secret(SAVE_KEY_CLIENT_RSA));
	DataEncryptor::set_server_key_from_xml(Preferences::get_string(SAVE_KEY_SERVER_RSA));
	DataEncryptor::set_aes_key_from_string(read_secret(SAVE_KEY_AES));
	load_signing_key();

	// The two stores are written one after the other, and either can be lost. Half an account must still be
	// able to log in.
	if (QVID.empty() || QVPasswordHash.empty()) set_SessionToken("");
	if (QVUsername.empty())
		QVPasswordHash.clear(); // it belongs to the lost name
	else if (QVPasswordHash.empty())
		QVPasswordHash = generate_password_hash(QVUsername);
	if (!QVID.empty()) UserIDs::set_user_id(UserIDType::QVID, QVID);
}

// A session whose signing key is unreadable is dropped, so that the next login exchanges new keys.
void QVAccount::load_signing_key()
{
	const std::string stored = read_secret(SAVE_KEY_HMAC);
	if (stored.empty()) return;
	const std::string key = engine::from_base64(stored).value_or("");
	if (key.empty())
		set_SessionToken("");
	else
		MessageAuth::set_SigningKey(key);
}

} // namespace hadrix
