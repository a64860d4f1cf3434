// Interface between SocialManager and one sign-in service.
#pragma once

#include "engine/core/event.h"
#include "engine/objects/class.h"
#include "engine/values/value.h"
#include "framework/net/calls/server_error_code.h"

#include <string>

namespace hadrix {

// Adapters are listed in SocialAdapterConfig. SocialManager relies on the contract of the four operations.
class SocialAdapterBase : public engine::Record, public engine::Living {
	RECORD(SocialAdapterBase, engine::Record)
	using ErrorCode = ServerErrorCode;

	engine::Event<SocialAdapterBase*, ErrorCode, const std::string& /*message*/> OnLoginCompleteEvent;
	engine::Event<SocialAdapterBase*, ErrorCode, const std::string& /*message*/> OnLogoutCompleteEvent;
	engine::Event<SocialAdapterBase*> OnRenewSessionTokenEvent;

	virtual std::string AdapterID() const { return {}; }
	virtual bool IsAttemptingLogin() const { return m_is_attempting_login; }
	virtual void set_IsAttemptingLogin(bool is_attempting) { m_is_attempting_login = is_attempting; }
	virtual bool IsLoggedIn() const { return false; }
	virtual std::string Username() const { return {}; }
	virtual std::string UserID() const { return {}; } // empty while nobody is signed in
	virtual std::string DisplayName() const { return {}; }
	virtual std::string SessionToken() const { return {}; } // the proof of sign-in; a secret
	virtual std::string QVServerKey() const { return {}; }  // prefix of the adapter's keys in requests
	virtual bool IsRenewingSession() const { return m_is_renewing_session; }
	virtual void set_IsRenewingSession(bool is_renewing) { m_is_renewing_session = is_renewing; }

	// Subscribes to the service. Later calls do nothing.
	virtual void initialize() = 0;
	// Sets IsAttemptingLogin and ends with one OnLoginCompleteEvent, never inside this call.
	virtual void login() = 0;
	// Ends with OnLogoutCompleteEvent; immediately if nobody is signed in.
	virtual void logout() = 0;
	// Ends with OnRenewSessionTokenEvent, either immediately or after IsRenewingSession was set and cleared.
	virtual void renew_session_token() = 0;

	// The names under which requests carry UserID() and SessionToken().
	std::string server_id_key() const { return QVServerKey() + "_id"; }
	std::string server_token_key() const { return QVServerKey() + "_session_token"; }
	// Returns those two entries, or an empty map if either value is empty.
	engine::ValueMap form_social_account_info_dict() const;

protected:
	// At the next frame update, clears IsAttemptingLogin and raises OnLoginCompleteEvent.
	void report_login(ErrorCode code = ErrorCode::None, std::string message = {});
	void report_logout() { OnLogoutCompleteEvent(this, ErrorCode::None, {}); }

private:
	bool m_is_attempting_login = false;
	bool m_is_renewing_session = false;
};

} // namespace hadrix
