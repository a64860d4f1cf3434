/*
 * Passes logins, logouts and renewals to the configured adapters and raises their results again
 * under the adapter's id. initialize() has to come first, since it attaches the listeners through
 * which results return. No count of open operations is kept: after a result the adapters' own
 * flags are polled, and the collective event is raised once none is still set. A disabled manager
 * refuses single logins and logouts, while its collective login and renewal report completion at
 * once.
 */
#include "framework/social/social_manager.h"

#include "framework/social/social_adapter_config.h"

#include <algorithm>

namespace hadrix {

static constexpr const char* ADAPTER_MISSING = "Social adapter missing.";

void SocialManager::initialize()
{
	if (m_is_initialized) return;
	// IsEnabled has to be settled before the first call, since adapters are subscribed and
	// initialized nowhere else.
	if (m_is_enabled) {
		for (const auto& adapter : SocialAdapterConfig::Adapters()) {
			// The listeners are attached before the adapter starts, so an event raised inside its
			// initialize() is heard.
			adapter->OnLogoutCompleteEvent.add<&SocialManager::on_logout_finished_listener>(this);
			adapter->OnLoginCompleteEvent.add<&SocialManager::on_login_finished_listener>(this);
			adapter->OnRenewSessionTokenEvent.add<&SocialManager::on_renew_session_finished_listener>(this);
			adapter->initialize();
		}
	}
	m_is_initialized = true;
}

SocialAdapterBase* SocialManager::get_adapter(const std::string& adapter_id) const
{
	return SocialAdapterConfig::get_social_adapter(adapter_id);
}

bool SocialManager::is_logged_in(const std::string& adapter_id) const
{
	const SocialAdapterBase* const adapter = m_is_enabled ? get_adapter(adapter_id) : nullptr;
	return adapter && adapter->IsLoggedIn();
}

SocialAdapterBase* SocialManager::adapter_or_refuse(const std::string& adapter_id,
                                                    const ResultEvent& event) const
{
	// Tested before the lookup, so a disabled manager reports ClientSystemDisabled even for an
	// unknown id.
	if (!m_is_enabled) {
		event(adapter_id, ErrorCode::ClientSystemDisabled, "SocialManager is disabled.");
		return nullptr;
	}
	SocialAdapterBase* const adapter = get_adapter(adapter_id);
	if (!adapter) event(adapter_id, ErrorCode::ClientInvalidData, ADAPTER_MISSING);
	return adapter;
}

// ---- Logging in

void SocialManager::login(const std::string& adapter_id)
{
	SocialAdapterBase* const adapter = adapter_or_refuse(adapter_id, on_login_event);
	if (!adapter) return;
	if (adapter->IsLoggedIn())
		return on_login_event(adapter_id, ErrorCode::ClientInvalidCall, "Social already logged in.");
	adapter->login();
}

void SocialManager::login_all()
{
	const SocialAdapterConfig::List adapters = SocialAdapterConfig::Adapters();
	// With nothing to log in, the resolved event is raised right away, so callers who wait for it
	// are not left hanging.
	if (!m_is_enabled || adapters.empty()) return check_all_logins_finished();
	// Adapters set IsAttemptingLogin in login() and never finish inside it, so all the flags are
	// up before the first result. With three adapters, the first two results still find a flag set
	// and the third resolves them all.
	for (const auto& adapter : adapters) adapter->login();
}

void SocialManager::on_login_finished_listener(SocialAdapterBase* adapter, ErrorCode code,
                                               const std::string& message)
{
	if (!adapter) return on_login_event({}, ErrorCode::ClientMissingData, ADAPTER_MISSING);
	on_login_event(adapter->AdapterID(), code, message);
	check_all_logins_finished();
}

void SocialManager::check_all_logins_finished()
{
	if (m_is_enabled &&
	    std::ranges::any_of(SocialAdapterConfig::Adapters(), &SocialAdapterBase::IsAttemptingLogin))
		return;
	// Set before the event so that its listeners see IsStarted(). It stays set, while the event
	// comes again after later logins.
	m_is_started = true;
	on_all_logins_resolved_event();
}

// ---- Logging out

void SocialManager::logout(const std::string& adapter_id)
{
	SocialAdapterBase* const adapter = adapter_or_refuse(adapter_id, on_logout_event);
	if (!adapter) return;
	if (!adapter->IsLoggedIn())
		return on_logout_event(adapter_id, ErrorCode::ClientInvalidCall, "Social already logged out.");
	adapter->logout();
}

void SocialManager::logout_all()
{
	if (!m_is_enabled) return;
	for (const auto& adapter : SocialAdapterConfig::Adapters())
		if (adapter->IsLoggedIn()) adapter->logout();
}

void SocialManager::on_logout_finished_listener(SocialAdapterBase* adapter, ErrorCode code,
                                                const std::string& message)
{
	if (!adapter) return on_logout_event({}, ErrorCode::ClientMissingData, ADAPTER_MISSING);
	on_logout_event(adapter->AdapterID(), code, message);
}

// ---- Renewing

void SocialManager::renew_all_session_tokens()
{
	if (m_is_enabled) {
		// An adapter may finish inside renew_session_token(). If the first did so before the
		// second was asked, a check at that moment would find no flag set and report the renewal
		// too early. The flag holds such checks back until the loop is done.
		m_is_starting_renew_sessions = true;
		for (const auto& adapter : SocialAdapterConfig::Adapters()) adapter->renew_session_token();
		m_is_starting_renew_sessions = false;
	}
	check_all_session_renews_finished();
}

// An adapter that finishes inside the loop above is covered by the check after it.
void SocialManager::on_renew_session_finished_listener(SocialAdapterBase* adapter)
{
	if (adapter && !m_is_starting_renew_sessions) check_all_session_renews_finished();
}

void SocialManager::check_all_session_renews_finished()
{
	// An empty adapter list has no match, so the event is raised at once.
	if (m_is_enabled &&
	    std::ranges::any_of(SocialAdapterConfig::Adapters(), &SocialAdapterBase::IsRenewingSession))
		return;
	on_sessions_renewed_event();
}

} // namespace hadrix
