/*
 * Changes the links between an account and its social sign-ins, with ChangeInProgress marking an
 * account as busy. Linking waits twice: the link is parked in m_pending_links while the adapter
 * logs in, and the adapter's login event then sends the server request. The two debug requests go
 * straight to the server. Refusals, failures and successes alike end in a finish function, which
 * clears ChangeInProgress and raises the attach or detach event, so callers learn the outcome
 * there and not from a return value.
 */
#include "framework/accounts/qv_account_social_link.h"

#include "framework/social/social_adapter_config.h"

#include <algorithm>
#include <utility>

namespace hadrix {

static constexpr const char* KEY_TARGET_ACCOUNTS = "target_accounts";
static constexpr const char* CHANGE_IN_PROGRESS = "Account modification already in progress";
static constexpr const char* ADAPTER_MISSING = "Social Adapter missing";

static SocialAdapterBase* adapter_of(const std::string& id)
{
	return SocialAdapterConfig::get_social_adapter(id);
}

QVAccountSocialLink& QVAccountSocialLink::Instance()
{
	static QVAccountSocialLink s_instance;
	return s_instance;
}

std::optional<AccountRequests::Result> QVAccountSocialLink::begin_change(QVAccount& account,
                                                                         const std::string& adapter_id)
{
	if (account.ChangeInProgress) return Result{ErrorCode::ClientSystemBusy, CHANGE_IN_PROGRESS};
	if (!account.IsLoggedIn()) return Result{ErrorCode::ClientNotAllowed, "User is not logged in."};
	if (account.RenewTokenPending) return Result{ErrorCode::ClientSystemBusy, "Renew Token pending."};
	// The adapter is looked up after the flag is set, so a missing adapter leaves ChangeInProgress
	// true and relies on the caller's finish function to clear it.
	account.ChangeInProgress = true;
	if (!adapter_of(adapter_id)) return Result{ErrorCode::ClientMissingData, ADAPTER_MISSING};
	return {};
}

// ---- Linking

void QVAccountSocialLink::attach_new_account(const AccountPtr& account, const std::string& adapter_id)
{
	const PendingLink link{account, adapter_id};
	if (const auto refusal = begin_change(*account, adapter_id)) return finish_attach(link, *refusal);
	// The link is stored and the listener added before login(), because the listener finds its
	// account through m_pending_links. A login that completes inside the call would otherwise be
	// missed.
	m_pending_links.push_back(link);
	SocialAdapterBase* const adapter = adapter_of(adapter_id);
	adapter->OnLoginCompleteEvent.add<&on_adapter_login_listener>();
	adapter->login();
}

// Each pending link has a subscription of its own, and one call ends the oldest link of that adapter.
void QVAccountSocialLink::on_adapter_login_listener(SocialAdapterBase* adapter, ErrorCode code,
                                                    const std::string& message)
{
	std::vector<PendingLink>& pending = Instance().m_pending_links;
	// A null adapter has no id to match, so it ends the oldest link of any adapter. With links for
	// a, b and a waiting, a login of b ends the second entry and leaves both others in place.
	const auto found = std::ranges::find_if(pending, [&](const PendingLink& link) {
		return !adapter || link.adapter_id == adapter->AdapterID();
	});
	// A login that no link waits for is ignored.
	if (found == pending.end()) return;
	// The link is moved out and its entry erased before a finish function runs. A listener of the
	// attach event may start another link and grow the vector, which would invalidate `found`.
	const PendingLink link = std::move(*found);
	pending.erase(found);
	if (SocialAdapterBase* const subscribed = adapter_of(link.adapter_id))
		subscribed->OnLoginCompleteEvent.remove<&on_adapter_login_listener>();

	if (!adapter) return finish_attach(link, {ErrorCode::ClientMissingData, "Service Adapter missing"});
	// A failed login sends nothing to the server. Its code and message go on to the attach event.
	if (code != ErrorCode::None) return finish_attach(link, {code, message});
	Instance().send_link(link, *adapter);
}

void QVAccountSocialLink::send_link(const PendingLink& link, const SocialAdapterBase& adapter)
{
	// The callback holds its own copy of the link, since the pending entry is already gone when
	// the reply comes.
	send({.body = {{KEY_ACTION, "account/add_social_link"},
	               {KEY_SESSION_TOKEN, link.account->SessionToken()},
	               {KEY_TARGET_ACCOUNTS, adapter.form_social_account_info_dict()}},
	      .is_encrypted = true,
	      .repair_for = link.account},
	     [link](const Result& reply) { finish_attach(link, reply); });
}

void QVAccountSocialLink::finish_attach(const PendingLink& link, const Result& result)
{
	QVAccount& account = *link.account;
	if (result.is_ok()) {
		// The adapter is looked up again and must still be logged in, because its user may have
		// signed out while the request was under way. In that case no link is recorded, but the
		// name and the save still follow.
		const SocialAdapterBase* const adapter = adapter_of(link.adapter_id);
		if (adapter && adapter->IsLoggedIn()) account.link_social_account(link.adapter_id, adapter->UserID());
		// An empty name in the reply leaves the current display name alone.
		if (const std::string name = result.text(KEY_DISPLAY_NAME); !name.empty())
			account.QVDisplayName = name;
		account.save();
	}
	// Cleared before the event, so that a listener can start the next change at once.
	account.ChangeInProgress = false;
	on_account_attach_event(result.code, result.is_ok() ? "" : result.message);
}

// ---- Removing one link

void QVAccountSocialLink::debug_detach_adapter_from_current_account(const AccountPtr& account,
                                                                    const std::string& adapter_id,
                                                                    bool force_detach)
{
	if (const auto refusal = begin_change(*account, adapter_id)) return finish_detach(*account, *refusal);
	send({.body = {{KEY_ACTION, "debug/account/remove_social_link"},
	               {KEY_SESSION_TOKEN, account->SessionToken()},
	               {KEY_TARGET_ACCOUNTS, engine::ValueList{adapter_id}},
	               {"force_detach", force_detach}},
	      .is_encrypted = true,
	      .repair_for = account},
	     [account, adapter_id](const Result& reply) {
		     if (reply.code == ErrorCode::CallFailed) // no reply came
			     return finish_detach(*account, {ErrorCode::ClientMissingData, "Missing Response Data"});
		     // The adapter is logged out only on success; if the server refuses, its user stays
		     // signed in.
		     if (SocialAdapterBase* const adapter = adapter_of(adapter_id); adapter && reply.is_ok())
			     adapter->logout();
		     finish_detach(*account, reply);
	     });
}

void QVAccountSocialLink::finish_detach(QVAccount& account, const Result& result)
{
	account.ChangeInProgress = false;
	on_account_detach_event(result.code, result.message);
}

// ---- Removing a social id everywhere

void QVAccountSocialLink::debug_erase_social_id_from_all_accounts(const AccountPtr& account,
                                                                  const std::string& adapter_id)
{
	// Does its own checks instead of calling begin_change, which would demand a logged-in account.
	// The refusals pass an empty adapter id, so finish_erase has no link to undo.
	const auto refuse = [&](ErrorCode code, const char* why) { finish_erase(*account, "", {code, why}); };
	const SocialAdapterBase* const adapter = adapter_of(adapter_id);
	if (account->ChangeInProgress) return refuse(ErrorCode::ClientSystemBusy, CHANGE_IN_PROGRESS);
	if (adapter_id.empty()) return refuse(ErrorCode::ClientInvalidData, "Invalid Social Adapter ID");
	if (!adapter) return refuse(ErrorCode::ClientMissingData, ADAPTER_MISSING);
	if (!adapter->IsLoggedIn()) return refuse(ErrorCode::ClientNotAllowed, "Not logged into Social Adapter.");

	account->ChangeInProgress = true;
	// Whether the record has this link is settled before the request goes out. Without one the id
	// stays empty, and finish_erase leaves the adapter logged in.
	const std::string linked_id = account->is_social_account_linked(adapter_id) ? adapter_id : "";
	send({.body = {{KEY_ACTION, "debug/account/detach_social_account"},
	               {"social_account_id", adapter->UserID()}},
	      .repair_for = account},
	     [account, linked_id](const Result& reply) { finish_erase(*account, linked_id, reply); });
}

void QVAccountSocialLink::finish_erase(QVAccount& account, const std::string& linked_adapter_id,
                                       const Result& result)
{
	// Listeners run before the logout and the unlinking, so they still see the link in the record.
	on_account_detach_event(result.code, result.message);
	if (SocialAdapterBase* const adapter =
	        linked_adapter_id.empty() ? nullptr : adapter_of(linked_adapter_id)) {
		adapter->logout();
		account.unlink_social_account(linked_adapter_id);
	}
	account.ChangeInProgress = false;
}

} // namespace hadrix
