// Records the events of the accounts manager and its requests to the servers' stand-in.
#pragma once

#include "framework/accounts/accounts_manager.h"
#include "tests/support/game_run.h"
#include "tests/support/servers.h"

#include <doctest/doctest.h>
#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <utility>

namespace account_test {

using Code = hadrix::ServerErrorCode;
using hadrix::AccountsManager;

inline std::string s_events;                                         // such as "name 0 Ada;"
inline std::string s_sent;                                           // the requested actions
inline std::map<std::string, platform::Json> s_last_body;            // the latest request of each action
inline std::map<std::string, platform::ServerError::Code> s_refused; // the actions that get an error

inline void note(const std::string& event, Code code, const std::string& text)
{
	s_events += event + " " + std::to_string(int(code)) + (text.empty() ? "" : " ") + text + ";";
}
inline void note_complete(hadrix::AccountPtr) { s_events += "complete;"; }
inline void note_logout() { s_events += "logout;"; }
inline void note_failed(Code code, const std::string&) { note("failed", code, ""); }
inline void note_name(Code code, const std::string& name) { note("name", code, name); }

// Call it as a script's first step.
inline void watch_accounts()
{
	AccountsManager::on_login_complete_event.add<&note_complete>();
	AccountsManager::on_login_failed_event.add<&note_failed>();
	AccountsManager::on_logout_event.add<&note_logout>();
	AccountsManager::on_display_name_changed_event.add<&note_name>();
	platform::Servers::stand_in().before_action = [](const platform::ServerCall& call) {
		if (call.action.find("account/") == std::string::npos && !call.action.starts_with("session/")) return;
		s_sent += (s_sent.empty() ? "" : " ") + call.action.substr(call.action.rfind('/') + 1);
		s_last_body[call.action] = call.body;
		if (s_refused.contains(call.action)) throw platform::ServerError{s_refused[call.action], "Refused."};
	};
}

// Waits a second for the running requests, and returns the events since the last call.
inline std::string outcome()
{
	run_for(1);
	return std::exchange(s_events, "");
}

// Returns the last word of each action that the game has requested since the last call.
inline std::string sent() { return std::exchange(s_sent, ""); }

inline hadrix::QVAccount& account() { return *AccountsManager::Instance().Account(); }

inline void start_logged_in()
{
	watch_accounts();
	REQUIRE(outcome() == "complete;");
	sent();
}

} // namespace account_test
