// Sign-in services that a test controls. Install them as a script's first step.
#pragma once

#include "engine/core/main_thread.h"
#include "framework/social/social_adapter_config.h"
#include "platform/play_games/play_games_client.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

// Its logins wait until the test finishes them, and so do token renewals unless `renews_at_once` is set.
class ScriptedAdapter : public hadrix::SocialAdapterBase {
public:
	// Replaces the authored adapters with one for each id.
	static std::vector<ScriptedAdapter*> install(const std::vector<std::string>& ids)
	{
		auto& listed = hadrix::SocialAdapterConfig::Instance().m_adapters;
		listed.clear();
		std::vector<ScriptedAdapter*> made;
		for (const std::string& id : ids) {
			const auto adapter = std::make_shared<ScriptedAdapter>(id);
			listed.push_back(adapter);
			made.push_back(adapter.get());
		}
		return made;
	}

	explicit ScriptedAdapter(std::string id) : m_id(std::move(id)) {}
	std::string AdapterID() const override { return m_id; }
	bool IsLoggedIn() const override { return m_is_logged_in; }
	void initialize() override {}
	void login() override { set_IsAttemptingLogin(true); }
	void logout() override
	{
		m_is_logged_in = false;
		report_logout();
	}
	void renew_session_token() override
	{
		set_IsRenewingSession(true);
		if (renews_at_once) finish_renewal();
	}

	void finish_login(ErrorCode code)
	{
		m_is_logged_in = code == ErrorCode::None;
		report_login(code);
	}
	void finish_renewal()
	{
		set_IsRenewingSession(false);
		OnRenewSessionTokenEvent(this);
	}

	bool renews_at_once = true;

private:
	std::string m_id;
	bool m_is_logged_in = false;
};

// Answers in the next frame, as its public fields say.
class ScriptedPlayGames : public platform::PlayGamesClient {
public:
	static ScriptedPlayGames& install()
	{
		set_instance(std::make_unique<ScriptedPlayGames>());
		return static_cast<ScriptedPlayGames&>(instance());
	}

	void initialize(const Configuration&) override {}
	void set_debug_logging(bool) override {}
	void activate() override {}
	void show_achievements() override { is_signed_in = is_signed_in && !signs_out_in_achievements; }
	bool is_authenticated() override { return is_signed_in; }
	void authenticate(std::function<void(bool)> callback, bool is_silent) override
	{
		attempts += is_silent ? "silent " : "interactive ";
		engine::call_on_main_thread([this, callback] { callback(is_signed_in = accepts); });
	}
	void sign_out() override { is_signed_in = false; }
	std::optional<Profile> local_user() override { return user; }
	std::string user_display_name() override { return "Shown"; }
	void load_friends(std::function<void(bool)> callback) override { callback(accepts); }
	std::vector<Profile> friends() override { return friend_list; }
	std::string get_id_token() override { return "token"; }
	void get_another_server_auth_code(bool, std::function<void(const std::string&)> callback) override
	{
		const std::string code = gives_codes ? "code-" + std::to_string(++num_codes) : "";
		engine::call_on_main_thread([code, callback] { callback(code); });
	}

	bool accepts = true;
	bool gives_codes = true;
	bool signs_out_in_achievements = false;
	bool is_signed_in = false;
	Profile user{"g1", "ada"};
	std::vector<Profile> friend_list;
	std::string attempts;
	int num_codes = 0;
};
