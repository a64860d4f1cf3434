// Signs the player in to and out of the platform's game services, through the adapters of
// SocialAdapterConfig.
#pragma once

#include "engine/core/event.h"
#include "framework/net/calls/server_error_code.h"
#include "framework/runtime/lifecycle/singleton.h"

#include <string>

namespace hadrix {

class SocialAdapterBase;

// Refusals are reported through on_login_event and on_logout_event, inside the call.
class SocialManager : public Singleton<SocialManager>, public engine::Living {
public:
	using ErrorCode = ServerErrorCode;
	using ResultEvent = engine::Event<const std::string& /*adapter id*/, ErrorCode, const std::string&>;

	// Raised after every login result, good or bad, that leaves no adapter attempting.
	static inline engine::Event<> on_all_logins_resolved_event;
	static inline ResultEvent on_login_event;
	static inline ResultEvent on_logout_event;
	static inline engine::Event<> on_sessions_renewed_event;

	bool IsInitialized() const { return m_is_initialized; }
	bool IsStarted() const { return m_is_started; } // all logins have resolved at least once
	bool IsEnabled() const { return m_is_enabled; }
	void set_IsEnabled(bool is_enabled) { m_is_enabled = is_enabled; }

	void initialize(); // later calls do nothing
	void login(const std::string& adapter_id);
	void login_all();
	void logout(const std::string& adapter_id);
	void logout_all();
	bool is_logged_in(const std::string& adapter_id) const;
	void renew_all_session_tokens();
	SocialAdapterBase* get_adapter(const std::string& adapter_id) const; // null if there is none

private:
	// Returns the adapter, or null after raising the refusal on `event`.
	SocialAdapterBase* adapter_or_refuse(const std::string& adapter_id, const ResultEvent& event) const;
	void on_login_finished_listener(SocialAdapterBase* adapter, ErrorCode code, const std::string& message);
	void on_logout_finished_listener(SocialAdapterBase* adapter, ErrorCode code, const std::string& message);
	void on_renew_session_finished_listener(SocialAdapterBase* adapter);
	void check_all_logins_finished();
	void check_all_session_renews_finished();

	bool m_is_initialized = false;
	bool m_is_started = false;
	bool m_is_enabled = true;
	bool m_is_starting_renew_sessions = false;
};

} // namespace hadrix
