// Accounts and their sessions. The ids and tokens of social sign-ins are accepted unchecked.
#include "engine/system/cryptography.h"
#include "platform/servers/server_sessions.h"
#include "platform/servers/servers.h"
#include "platform/servers/services.h"

#include <nlohmann/json.hpp>

namespace platform {

namespace {

// Rows by account id: "username", "password_hash", "player_id", "player_name", and "links", which holds the
// social ids by their field names.
constexpr const char* ACCOUNTS = "accounts";
constexpr size_t AES_KEY_SIZE = 32, HMAC_KEY_SIZE = 64, MAX_NAME_BYTES = 128;

struct SocialService {
	const char* adapter_id;
	const char* id_field;
};
constexpr SocialService SOCIAL_SERVICES[] = {{"GooglePlayGames", "gpgs_id"}, {"GameCenter", "gamecenter_id"}};

// Made on first use, on the worker thread that serves the request.
engine::RsaKey server_key(ServerStore& store)
{
	constexpr const char* TABLE = "server_key";
	if (const auto stored = engine::RsaKey::from_xml(store.load(TABLE).value("xml", ""))) return *stored;
	const engine::RsaKey key = engine::RsaKey::generate();
	store.save(TABLE, {{"xml", key.to_xml(/*with_private_part=*/true)}});
	return key;
}

std::string public_key_text(ServerStore& store)
{
	const engine::RsaParameters key = server_key(store).parameters();
	return engine::to_base64(key.modulus) + ":" + engine::to_base64(key.exponent);
}

// Returns the id of the account with this user name, or an empty string.
std::string find_account(const Json& accounts, const std::string& username)
{
	for (const auto& [id, account] : accounts.items())
		if (account.at("username") == username) return id;
	return {};
}

// Returns the id of the account whose user name and password hash the request holds.
std::string authenticate(const ServerCall& call, const Json& accounts)
{
	const std::string id = find_account(accounts, call.text("username"));
	if (id.empty()) throw ServerError{ServerError::UserDoesntExist, "There is no such user."};
	if (!engine::equal_secrets(accounts.at(id).value("password_hash", ""), call.text("password_hash")))
		throw ServerError{ServerError::NotAllowed, "The password is wrong."};
	return id;
}

Json& account_of_session(const ServerCall& call, Json& accounts)
{
	if (!accounts.contains(call.session->owner))
		throw ServerError{ServerError::UserDoesntExist, "The session's account is gone."};
	return accounts.at(call.session->owner);
}

std::string suggest_username(const Json& accounts, const std::string& taken)
{
	for (int number = 2;; ++number)
		if (const std::string name = taken + std::to_string(number); find_account(accounts, name).empty())
			return name;
}

Json social_ids_in(const Json& fields)
{
	Json ids = Json::object();
	for (const SocialService& service : SOCIAL_SERVICES)
		if (const std::string id = fields.value(service.id_field, ""); !id.empty())
			ids[service.id_field] = id;
	return ids;
}

bool is_linked_to_any(const Json& account, const Json& social_ids)
{
	for (const auto& [field, id] : social_ids.items())
		if (account.at("links").value(field, Json()) == id) return true;
	return false;
}

// ---- Opening and ending sessions

Json open_session(const ServerCall& call, Json& accounts, const std::string& id)
{
	Json& account = accounts.at(id);
	account.at("links").update(social_ids_in(call.body));
	call.store.save(ACCOUNTS, accounts);
	return {{"qv_id", id},
	        {"session_token", ServerSessions(call).open(id).token},
	        {"player_name", account.at("player_name")},
	        {"username", account.at("username")},
	        {"player_id", account.at("player_id")},
	        {"public_key", public_key_text(call.store)}};
}

Json create(const ServerCall& call)
{
	Json accounts = call.store.load(ACCOUNTS);
	const std::string username = call.text("username");
	if (!find_account(accounts, username).empty())
		return {{"suggested", suggest_username(accounts, username)}};
	const std::string id = engine::random_guid();
	accounts[id] = {{"username", username},
	                {"password_hash", call.text("password_hash")},
	                {"player_id", call.text("player_id")},
	                {"player_name", "Keeper " + std::to_string(accounts.size() + 1)},
	                {"links", Json::object()}};
	return open_session(call, accounts, id);
}

Json login(const ServerCall& call)
{
	Json accounts = call.store.load(ACCOUNTS);
	return open_session(call, accounts, authenticate(call, accounts));
}

// The block holds the AES key's length in four bytes, the AES key and the HMAC key.
Json take_keys(const ServerCall& call)
{
	ServerSessions sessions(call);
	ServerSession session = sessions.require(call.text("session_token"));
	const std::string length{0, 0, 0, char(AES_KEY_SIZE)};
	const std::string block =
	    server_key(call.store).decrypt(engine::from_hex(call.text("keys")).value_or("")).value_or("");
	if (block.size() != length.size() + AES_KEY_SIZE + HMAC_KEY_SIZE || !block.starts_with(length))
		throw ServerError{ServerError::FailedToDecrypt, "The keys cannot be decrypted."};
	session.aes_key = block.substr(length.size(), AES_KEY_SIZE);
	session.hmac_key = block.substr(length.size() + AES_KEY_SIZE);
	sessions.save(session);
	return Json::object();
}

void check_owner(const ServerCall& call, const ServerSession& session)
{
	if (session.owner != call.text("qv_id"))
		throw ServerError{ServerError::TokenInvalid, "The token belongs to another account."};
}

Json start_session(const ServerCall& call)
{
	check_owner(call, *call.session);
	return Json::object();
}

Json renew_token(const ServerCall& call)
{
	ServerSessions sessions(call);
	const ServerSession old = sessions.find(call.text("session_token"));
	check_owner(call, old);
	return {{"session_token", sessions.open(old.owner).token}, {"public_key", public_key_text(call.store)}};
}

Json logout(const ServerCall& call)
{
	ServerSessions sessions(call);
	sessions.close(sessions.find(call.text("session_token")).token);
	return Json::object();
}

// ---- Names

Json change_display_name(const ServerCall& call)
{
	const std::string name = call.text("player_name");
	if (name.size() > MAX_NAME_BYTES) throw ServerError{ServerError::InvalidData, "The name is too long."};
	Json accounts = call.store.load(ACCOUNTS);
	account_of_session(call, accounts)["player_name"] = name;
	call.store.save(ACCOUNTS, accounts);
	return {{"player_name", name}};
}

Json check_username(const ServerCall& call)
{
	const Json accounts = call.store.load(ACCOUNTS);
	const std::string username = call.text("username");
	if (find_account(accounts, username).empty()) return {{"valid_user", true}};
	return {{"valid_user", false}, {"suggested", suggest_username(accounts, username)}};
}

// ---- Social links

// Lists, for each social sign-in of the request, the display names of the accounts that are linked to it.
Json check_accounts(const ServerCall& call)
{
	const Json accounts = call.store.load(ACCOUNTS);
	if (call.body.contains("password_hash")) authenticate(call, accounts);
	Json linked = Json::array();
	for (const Json& sign_in : call.body.at("third_party_accounts")) {
		Json names = Json::array();
		for (const Json& account : accounts)
			if (is_linked_to_any(account, social_ids_in(sign_in))) names.push_back(account.at("player_name"));
		linked.push_back(Json::object({{"accounts", names}}));
	}
	return {{"linked_accounts", linked}};
}

Json add_social_link(const ServerCall& call)
{
	const Json social_ids = social_ids_in(call.body.at("target_accounts"));
	if (social_ids.empty()) throw ServerError{ServerError::MissingData, "No social account is named."};
	Json accounts = call.store.load(ACCOUNTS);
	Json& own = account_of_session(call, accounts);
	for (const Json& account : accounts)
		if (&account != &own && is_linked_to_any(account, social_ids))
			throw ServerError{ServerError::UserExists, "The social account is linked to another account."};
	own.at("links").update(social_ids);
	call.store.save(ACCOUNTS, accounts);
	return {{"player_name", own.at("player_name")}};
}

Json remove_social_link(const ServerCall& call)
{
	Json accounts = call.store.load(ACCOUNTS);
	Json& links = account_of_session(call, accounts).at("links");
	for (const Json& adapter_id : call.body.at("target_accounts"))
		for (const SocialService& service : SOCIAL_SERVICES)
			if (adapter_id == service.adapter_id) links.erase(service.id_field);
	call.store.save(ACCOUNTS, accounts);
	return Json::object();
}

Json detach_social_account(const ServerCall& call)
{
	const std::string social_id = call.text("social_account_id");
	Json accounts = call.store.load(ACCOUNTS);
	for (Json& account : accounts)
		for (const SocialService& service : SOCIAL_SERVICES)
			if (Json& links = account.at("links"); links.value(service.id_field, "") == social_id)
				links.erase(service.id_field);
	call.store.save(ACCOUNTS, accounts);
	return Json::object();
}

} // namespace

void add_account_service(Servers& servers)
{
	constexpr const char* PATH = "/accounts";
	constexpr Servers::Access ENCRYPTED = Servers::Access::EncryptedOnly;
	servers.add_action(PATH, "account/create", create);
	servers.add_action(PATH, "account/login", login);
	servers.add_action(PATH, "session/keys", take_keys);
	servers.add_action(PATH, "session/start", start_session, ENCRYPTED);
	servers.add_action(PATH, "account/token_renew", renew_token);
	servers.add_action(PATH, "account/logout", logout);
	servers.add_action(PATH, "account/change_display_name", change_display_name, ENCRYPTED);
	servers.add_action(PATH, "account/username_check", check_username);
	servers.add_action(PATH, "account/account_discrepancy", check_accounts);
	servers.add_action(PATH, "account/add_social_link", add_social_link, ENCRYPTED);
	servers.add_action(PATH, "debug/account/remove_social_link", remove_social_link, ENCRYPTED);
	servers.add_action(PATH, "debug/account/detach_social_account", detach_social_account);
}

} // namespace platform
