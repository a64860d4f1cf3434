// The requests that link a social sign-in to the account, and two debug requests that undo links.
#pragma once

#include "framework/accounts/account_requests.h"

#include <optional>
#include <vector>

namespace hadrix {

class SocialAdapterBase;

class QVAccountSocialLink : public AccountRequests {
public:
	static inline engine::Event<ErrorCode, const std::string& /*message*/> on_account_attach_event;
	static inline engine::Event<ErrorCode, const std::string& /*message*/> on_account_detach_event;

	static QVAccountSocialLink& Instance();

	// Logs the adapter in, then links its user to the account.
	void attach_new_account(const AccountPtr& account, const std::string& adapter_id);
	// Removes the link on the server and logs the adapter out. The record keeps its link.
	void debug_detach_adapter_from_current_account(const AccountPtr& account, const std::string& adapter_id,
	                                               bool force_detach);
	// Removes the adapter's user from every account on the server. Needs no session.
	void debug_erase_social_id_from_all_accounts(const AccountPtr& account, const std::string& adapter_id);

private:
	struct PendingLink {
		AccountPtr account;
		std::string adapter_id;
	};

	// Sets ChangeInProgress and returns nullopt, or returns the reason why the change cannot start.
	static std::optional<Result> begin_change(QVAccount& account, const std::string& adapter_id);
	static void on_adapter_login_listener(SocialAdapterBase* adapter, ErrorCode code,
	                                      const std::string& message);
	void send_link(const PendingLink& link, const SocialAdapterBase& adapter);
	static void finish_attach(const PendingLink& link, const Result& result);
	static void finish_detach(QVAccount& account, const Result& result);
	// `linked_adapter_id` is empty unless the record had a link to undo.
	static void finish_erase(QVAccount& account, const std::string& linked_adapter_id, const Result& result);

	std::vector<PendingLink> m_pending_links; // waiting for their adapters to log in
};

} // namespace hadrix
