// The record of the player's account on our server, and its storage together with the session keys.
#pragma once

#include <map>
#include <memory>
#include <string>

namespace hadrix {

// The session token, the password hash and the client's three keys are stored in the protected store; the
// rest goes to the preferences.
class QVAccount {
public:
	static constexpr const char* SAVE_KEY_PREFIX = "AccountsManager::";
	static constexpr const char* SAVE_KEY_QV_ID = "AccountsManager::qv_id";
	static constexpr const char* SAVE_KEY_SESSION_TOKEN = "AccountsManager::session_token";
	static constexpr const char* SAVE_KEY_DISPLAY_NAME = "AccountsManager::display_name";
	static constexpr const char* SAVE_KEY_USERNAME = "AccountsManager::username";
	static constexpr const char* SAVE_KEY_PASSWORD = "AccountsManager::password_hash";
	static constexpr const char* SAVE_KEY_CLIENT_RSA = "AccountsManager::de_c";
	static constexpr const char* SAVE_KEY_SERVER_RSA = "AccountsManager::de_s";
	static constexpr const char* SAVE_KEY_AES = "AccountsManager::de_a";
	static constexpr const char* SAVE_KEY_HMAC = "AccountsManager::de_h";

	static const std::shared_ptr<QVAccount>& Instance();
	static std::string OBFUSCATION_KEY(); // from content/data/AccountsConfig.xml
	// Returns 64 hexadecimal digits that depend only on the user name and OBFUSCATION_KEY.
	static std::string generate_password_hash(const std::string& initial_value);

	const std::string& SessionToken() const { return m_session_token; }
	void set_SessionToken(const std::string& token); // also sets the token of all encrypted calls
	bool IsLoggedIn() const { return !m_session_token.empty() || RenewTokenPending; }

	void link_social_account(const std::string& adapter_id, const std::string& user_id);
	void unlink_social_account(const std::string& adapter_id) { link_social_account(adapter_id, ""); }
	bool is_social_account_linked(const std::string& adapter_id) const;

	void clear_login_credentials(); // keeps the social links; saves if SaveToPrefs is set
	// Copies the credentials and links, and clears RenewTokenPending. `other` may be this record.
	void set(const QVAccount& other);
	void save() const;
	// Does not restore the links. Makes an RSA key pair if none is stored, so call it only while loading.
	void load();

	std::string QVID; // empty until the server has created the account
	std::string QVDisplayName;
	std::string QVUsername;
	std::string QVPasswordHash;
	bool SaveToPrefs = false;
	bool RenewTokenPending = false;
	bool ChangeInProgress = false; // of the display name or a social link

private:
	void load_signing_key();

	std::string m_session_token;
	std::map<std::string, std::string> m_linked_social_accounts; // user ids by adapter id; empty if unlinked
};

using AccountPtr = std::shared_ptr<QVAccount>;

} // namespace hadrix
