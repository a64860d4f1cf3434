// Drives the game platform's client: signs in and out, and keeps the player's record and friends.
#pragma once

#include "engine/core/event.h"
#include "engine/objects/class.h"
#include "engine/values/date.h"

#include <memory>
#include <string>
#include <vector>

namespace hadrix {

class QVGooglePlayGamesFriend;

// Authored in content/data/QVGooglePlayGamesManager.xml. On iOS every operation does nothing.
class QVGooglePlayGamesManager : public engine::Record, public engine::Living {
	RECORD(QVGooglePlayGamesManager, engine::Record)
	using User = std::shared_ptr<QVGooglePlayGamesFriend>;

	static constexpr const char* GAMES_MANAGER_NAME = "QVGooglePlayGamesManager";
	static constexpr double SECONDS_BETWEEN_DATA_REQUESTS = 10.0;
	// A preference: 1 if the last sign-in succeeded, 0 if it failed or the player signed out.
	static constexpr const char* AUTO_SIGN_IN_AVAILABLE_SAVE_KEY =
	    "QVGooglePlayGamesManager.AutoSignInAvailable";

	static inline engine::Event<> on_initialize_complete_event;
	static inline engine::Event<> on_login_attempt_event;
	static inline engine::Event<> on_login_complete_event;
	static inline engine::Event<> on_login_failed_event; // of an interactive attempt only
	static inline engine::Event<> on_logout_complete_event;
	static inline engine::Event<User> on_friend_loaded_event;
	static inline engine::Event<> on_friends_loaded_event;
	static inline engine::Event<User> on_current_user_updated_event;

	static QVGooglePlayGamesManager& Instance();

	const std::string& DefaultUserImage() const { return m_default_user_picture; }
	const User& CurrentUser() const { return m_current_user; } // null while signed out
	const std::vector<User>& Friends() const { return m_friends; }
	std::vector<std::string> FriendIds() const;
	bool FriendsLoaded() const { return m_friends_loaded; }
	bool IsInitialized() const { return m_is_initialized; }
	bool IsOAuthAuthenticated() const { return m_is_oauth_authenticated; }
	// Whether a sign-in is proved by an ID token in place of a server auth code.
	bool UsesIdToken() const;
	bool IsLoggedIn() const;

	void initialize(bool auto_sign_in, bool enable_cloud_save, bool enable_logging, bool use_oauth);
	void login(bool is_silent); // a failed silent attempt is followed by an interactive one
	void logout();
	void load_data();
	void load_current_user();
	void load_friends();
	User get_friend(const std::string& user_id) const; // also finds the player; null if unknown
	std::vector<User> get_friends_sorted_by_name() const;

private:
	User find_in_friends(const std::string& user_id) const;
	void on_login_complete(bool is_success, bool was_silent);
	void on_friends_loaded(bool is_success);
	void on_application_resume_listener(bool is_new_session);

	std::string m_default_user_picture; // a sprite name
	User m_current_user;
	std::vector<User> m_friends;
	engine::Date m_last_data_request;
	bool m_friends_loaded = false;
	bool m_is_initialized = false;
	bool m_is_oauth_authenticated = false;

	FIELDS(m_default_user_picture)
};

} // namespace hadrix
