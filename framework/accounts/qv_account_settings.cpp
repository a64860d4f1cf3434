#include "framework/accounts/qv_account_settings.h"

#include "framework/social/social_adapter_config.h"

#include <utility>

namespace hadrix {

using engine::Value;
using engine::ValueList;

QVAccountSettings& QVAccountSettings::Instance()
{
	static QVAccountSettings s_instance;
	return s_instance;
}

// ---- The display name

void QVAccountSettings::set_display_name(const AccountPtr& account, const std::string& name)
{
	if (account->ChangeInProgress) return finish_display_name(account, {ErrorCode::ClientSystemBusy});
	account->ChangeInProgress = true;
	if (!account->IsLoggedIn()) return finish_display_name(account, {ErrorCode::ClientNotAllowed});
	if (account->RenewTokenPending) return finish_display_name(account, {ErrorCode::ClientSystemBusy});
	if (name.empty()) return finish_display_name(account, {ErrorCode::ClientMissingData});
	send({.body = {{KEY_ACTION, "account/change_display_name"},
	               {KEY_SESSION_TOKEN, account->SessionToken()},
	               {KEY_DISPLAY_NAME, name}},
	      .is_encrypted = true,
	      .repair_for = account},
	     [account](const Result& reply) { finish_display_name(account, reply); });
}

void QVAccountSettings::finish_display_name(const AccountPtr& account, const Result& result)
{
	if (const std::string name = result.text(KEY_DISPLAY_NAME); result.is_ok() && !name.empty()) {
		account->QVDisplayName = name;
		account->save();
	}
	account->ChangeInProgress = false;
	on_display_name_change_event(result.code, std::string(account->QVDisplayName));
}

// ---- The user name

void QVAccountSettings::check_username(const AccountPtr& account, const std::string& username)
{
	if (username.empty())
		return on_account_exists_event(ErrorCode::ClientMissingData, "Username missing", "");
	send({.body = {{KEY_ACTION, "account/username_check"}, {KEY_USERNAME, username}}, .repair_for = account},
	     &finish_username_check);
}

void QVAccountSettings::finish_username_check(const Result& reply)
{
	if (!reply.is_ok() && reply.code != ErrorCode::ServerUserExists)
		return on_account_exists_event(reply.code, reply.message, "");
	const Value* const is_free = reply.data.find("valid_user");
	const std::string suggestion = reply.text(KEY_SUGGESTED_USERNAME);
	if (is_free && is_free->get_or(false))
		on_account_exists_event(ErrorCode::None, "", "");
	else if (!suggestion.empty())
		on_account_exists_event(ErrorCode::ClientUserExists, "", suggestion);
	else
		on_account_exists_event(ErrorCode::ClientMissingData, "No valid data found in response", "");
}

// ---- The social sign-ins

void QVAccountSettings::perform_accounts_check(const AccountPtr& account)
{
	ValueList social_accounts;
	for (const auto& adapter : SocialAdapterConfig::get_logged_in_social_services())
		social_accounts.emplace_back(adapter->form_social_account_info_dict());
	if (social_accounts.empty()) return on_accounts_check_event(ErrorCode::None, "", {});

	engine::ValueMap body{{KEY_ACTION, "account/account_discrepancy"}};
	if (!account->QVUsername.empty()) {
		body.set(KEY_USERNAME, account->QVUsername);
		if (!account->QVPasswordHash.empty()) body.set(KEY_PASSWORD_HASH, account->QVPasswordHash);
	}
	body.set("third_party_accounts", std::move(social_accounts));
	send({.body = std::move(body), .repair_for = account}, [](const Result& reply) {
		const Result result = check_linked_accounts(reply);
		on_accounts_check_event(result.code, result.message, {});
	});
}

// An error reply has no data, so every error is reported as missing data.
AccountRequests::Result QVAccountSettings::check_linked_accounts(const Result& reply)
{
	if (reply.data.empty()) return {ErrorCode::ClientMissingData, "ResponseData missing"};
	const Value* const linked = reply.data.find("linked_accounts");
	if (!linked) return {ErrorCode::ClientMissingData, "ResponseData missing linked accounts field."};
	if (linked->get_or(ValueList()).empty())
		return {ErrorCode::ClientMissingData, "ResponseData missing linked accounts data."};
	return {};
}

} // namespace hadrix
