// Building and sending the request.
#include "framework/net/calls/qv_server_call.h"

#include "engine/core/loop.h"
#include "engine/system/languages.h"
#include "framework/accounts/user_ids.h"
#include "framework/net/calls/big_endian.h"
#include "framework/net/calls/data_encryptor.h"
#include "framework/net/calls/message_auth.h"
#include "framework/net/http/http_call_request.h"
#include "framework/net/http/http_call_response.h"
#include "framework/runtime/crypto/raruza_rirurizod.h"
#include "framework/runtime/device/app_ids.h"
#include "framework/runtime/device/app_info.h"
#include "framework/runtime/device/framework_settings.h"
#include "framework/runtime/lifecycle/coroutine_manager.h"
#include "framework/runtime/numbers/date_time_utilities.h"
#include "framework/runtime/text/json_utility.h"
#include "framework/services/session/network_time.h"

namespace hadrix {

static constexpr const char* TOKEN_IS_EMPTY = "Session token is empty.";

// "account/login" gives "account"; debug actions keep their second segment.
static std::string source_of(const std::string& action)
{
	const size_t slash = action.find('/');
	const bool is_debug = slash != action.npos && engine::to_lower(action.substr(0, slash)) == "debug";
	return action.substr(0, is_debug ? action.find('/', slash + 1) : slash);
}

QVServerCall::QVServerCall(const std::string& server_url, SharedMap query_params, SharedMap server_data,
                           bool encrypt_data, int32_t system_version, std::string secure_call_nonce)
    : BaseUrl(server_url.empty() ? FrameworkSettings::Instance().m_default_server_url : server_url),
      QueryParams(query_params ? std::move(query_params) : share({})),
      Data(server_data ? std::move(server_data) : share({})),
      SecureCallNonce(std::move(secure_call_nonce)),
      m_system_version(system_version),
      m_encrypt_data(encrypt_data)
{}

void QVServerCall::connect()
{
	const engine::Value* const action = Data->find("action");
	Action = action ? action->get_or(std::string()) : "Unknown";
	if (SessionTokenRenewPending && m_encrypt_data && SecureCallNonce.empty()) {
		CoroutineManager::Instance().start_coroutine(this, Action + "_wait_for_session",
		                                             wait_for_session_routine(shared_from_this()));
		return;
	}
	add_protocol_fields();
	Source = source_of(Action);
	log_send();
	SendTime = engine::Loop::current().time().unscaled_now;

	const auto request = std::make_shared<HttpCallRequest>();
	request->HttpMethod = HttpCallRequest::HttpMethods::POST;
	if (m_encrypt_data && SessionToken.empty())
		return early_fail_server_connect(request, TOKEN_IS_EMPTY, ErrorCode::InvalidSessionToken);
	if (m_encrypt_data && SecureCallNonce.empty()) Data->erase(KEY_SESSION_TOKEN);
	const std::optional<std::string> body = JSONUtility::encode_json_in_order(*Data);
	if (!body)
		return early_fail_server_connect(request, "The data cannot be written as JSON.",
		                                 ErrorCode::UnknownError);
	request->Data = *body;
	m_encrypt_data ? set_encrypted_body(*request) : set_signed_body(*request);

	request->set_UrlStr(BaseUrl + QUERY_DELIMITER + build_query_params());
	request->set_header(HEADER_ACCEPT, TYPE_APP_JSON);
	const auto self = shared_from_this();
	request->on_call_failed_event.add([self](HttpCallResponse* response) {
		if (response->is_refusal_with_reply())
			self->server_call_succeeded(response);
		else
			self->server_call_failed(response, ErrorCode::CallFailed);
	});
	request->on_call_succeeded_event.add(
	    [self](HttpCallResponse* response) { self->server_call_succeeded(response); });
	request->Connect();
}

engine::Routine QVServerCall::wait_for_session_routine(std::shared_ptr<QVServerCall> /*keep_alive*/)
{
	for (float left = MAX_SESSION_RENEWED_DELAY; SessionTokenRenewPending && left > 0;
	     left -= SESSION_RENEW_DELAY_CHECK_TIME)
		co_await engine::after(SESSION_RENEW_DELAY_CHECK_TIME);
	if (SessionTokenRenewPending || SessionToken.empty())
		early_fail_server_connect(std::make_shared<HttpCallRequest>(), TOKEN_IS_EMPTY,
		                          ErrorCode::InvalidSessionToken);
	else
		connect();
}

void QVServerCall::add_protocol_fields()
{
	engine::ValueMap& query = *QueryParams;
	query[m_system_version == SYSTEM_VERSION ? KEY_APP_ID_V2 : KEY_APPID] =
	    AppIDs::InternalCrossPromotionID();
	if (!SecureCallNonce.empty() && !AppIDs::AppGroupID().empty())
		query[KEY_APP_GROUP_ID] = AppIDs::AppGroupID();
	query[KEY_NONCE] =
	    RaruzaRirurizod::qv_md5(UserIDs::VendorID() + DateTimeUtilities::get_epoch_utc_timestamp());
	query[KEY_REVISION] = AppInfo::Instance() ? AppInfo::Instance()->ReleaseNumber() : 0;
	if (!Data->contains(KEY_DEVICE_TIME))
		Data->set(KEY_DEVICE_TIME, NetworkTime::ProjectedDate().text(DateTimeUtilities::DATE_TIME_FORMAT));
}

void QVServerCall::set_encrypted_body(HttpCallRequest& request)
{
	request.Data = DataEncryptor::encrypt_data_with_server_public_key(request.Data).value_or("");
	const std::string signature =
	    to_big_endian(DataEncryptor::SYSTEM_VERSION) +
	    MessageAuth::sign(request.Data, MessageAuth::SigningKey(), /*return_hash_only=*/true);
	const std::string& credential = SecureCallNonce.empty() ? SessionToken : SecureCallNonce;
	request.set_header(HEADER_AUTH, "qvst=" + credential + ";qvv=" + engine::to_base64(signature));
	request.set_header(HEADER_CONTENT_TYPE, TYPE_APP_X_BINARY);
}

void QVServerCall::set_signed_body(HttpCallRequest& request)
{
	request.set_header(HEADER_CONTENT_TYPE, TYPE_APP_JSON);
	std::vector<std::string> hashed;
	for (const auto& [name, value] : *Data) hashed.push_back(name);
	hashed.push_back(RaruzaRirurizod::qv_md5(request.Data));
	for (const auto& [name, value] : *QueryParams) hashed.push_back(value.text());
	QueryParams->set(
	    KEY_KEY, RaruzaRirurizod::qv_hash_crypt(RaruzaRirurizod::generate_crypt_salt(), hashed).value_or(""));
}

std::string QVServerCall::build_query_params() const
{
	std::string query;
	for (const auto& [name, value] : *QueryParams)
		query += QUERY_PARAM_DELIMITER + name + QUERY_PARAM_ASSIGN + value.text();
	return query;
}

void QVServerCall::early_fail_server_connect(std::shared_ptr<HttpCallRequest> request, std::string message,
                                             ErrorCode code)
{
	HttpCallResponse response(std::move(request));
	response.ErrorStr = std::move(message);
	server_call_failed(&response, code);
}

} // namespace hadrix
